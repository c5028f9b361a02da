/*
 * Checks how failures are classified and put into words. An HTTP error status becomes an exception
 * carrying a GameServerError, an error envelope inside a good reply is parsed into the same type,
 * and the catalog turns that error into a sentence for the player. The last test ties the catalog
 * to the local server: it gathers the quoted keys from the sources below TOLVAR_SOURCE and wants a
 * sentence for them, so a new refusal without one fails here.
 */
#include "server/errors/ErrorCatalog.h"
#include "server/errors/GameServerExceptions.h"

#include <gtest/gtest.h>

#include <QDirIterator>
#include <QRegularExpression>

#include <typeinfo>

TEST(GameServerErrorTest, MissingPartsGetTheirDefaultsAndTheCodeSaysWhetherToRetry)
{
    const GameServerError none;
    EXPECT_EQ(none.Code, "CLIENT");
    EXPECT_FALSE(none.IsRetryable || none.IsNetwork());
    // The key is the same throughout, so the code alone decides whether a retry makes sense.
    for (const char* code : {"NETWORK", "RESOURCE_EXHAUSTED", "INTERNAL"})
        EXPECT_TRUE(GameServerError("k", code).IsRetryable) << code;
    for (const char* code : {"CONFLICT", "CLIENT", "VALIDATION_ERROR"})
        EXPECT_FALSE(GameServerError("k", code).IsRetryable) << code;
    // A failed result still hands out a default value, so a caller must ask for success before
    // trusting the 0.
    EXPECT_EQ(Result<int>::Fail(none).Value(), 0);
    EXPECT_TRUE(Result<>::Ok().IsSuccess());
}

TEST(GameServerErrorTest, AnErrorReplyBecomesItsException)
{
    struct Case
    {
        // The status that came in and the one the exception carries can differ: 403 is thrown as
        // 401, and 429 as 0.
        int status, thrownStatus;
        // A type_info cannot be copied, but the object typeid yields lasts until the program ends,
        // so a reference may be kept.
        const std::type_info& type;
        const char *code, *key;
    };
    // 401 and 403 share type, status and key, so only the code tells them apart. 402 ends as
    // INTERNAL, and 409 brings no key.
    for (const Case& c : {
             Case{401, 401, typeid(GameServerAuthException), "UNAUTHENTICATED", "common.unauthenticated"},
             Case{403, 401, typeid(GameServerAuthException), "PERMISSION_DENIED", "common.unauthenticated"},
             Case{404, 404, typeid(GameServerNotFoundException), "NOT_FOUND", "common.not_found"},
             Case{409, 409, typeid(GameServerException), "CONFLICT", ""},
             Case{429, 0, typeid(GameServerServerException), "RESOURCE_EXHAUSTED", "common.rate_limited"},
             Case{402, 0, typeid(GameServerServerException), "INTERNAL", "common.internal"},
             Case{400, 0, typeid(GameServerServerException), "VALIDATION_ERROR", "common.validation"},
         })
    {
        try
        {
            ExceptionMapper::Throw(ApiResponseException(c.status, "why"));
        }
        catch (const GameServerException& e)
        {
            // The exception is caught by reference, so typeid sees the type that was thrown;
            // caught by value, each would look like the base class.
            EXPECT_EQ(typeid(e), c.type) << c.status;
            EXPECT_EQ(e.StatusCode, c.thrownStatus) << c.status;
            EXPECT_EQ(e.Error->Code, c.code);
            EXPECT_EQ(e.Error->Key, c.key);
            EXPECT_EQ(e.Error->DebugMessage, "why");
        }
    }
}

TEST(GameServerErrorTest, AnErrorInsideAGoodReplyIsFoundAndNothingElseIs)
{
    // Without a message of its own the envelope keeps the whole payload as its debug text.
    const QByteArray bare = R"({"__error":{"code":"X"}})";
    const auto simple = GameServerErrorParser::TryParseEnvelope(bare);
    ASSERT_TRUE(simple);
    EXPECT_EQ(simple->Code, "X");
    EXPECT_EQ(simple->Key, "");
    EXPECT_EQ(simple->DebugMessage, QString(bare));

    // Parameters end up as text whatever their JSON type: 42 becomes "42" and null an empty
    // string.
    const auto full = GameServerErrorParser::TryParseEnvelope(
        R"({"__error":{"code":"RESOURCE_EXHAUSTED","key":"auth.otp_cooldown","message":"wait","params":{"seconds":42,"who":"a","none":null}}})");
    ASSERT_TRUE(full);
    EXPECT_TRUE(full->IsRetryable);
    EXPECT_EQ(full->DebugMessage, "wait");
    EXPECT_EQ(full->Params, (GameServerError::Parameters{{"none", ""}, {"seconds", "42"}, {"who", "a"}}));
    // A code that is present but null counts as CLIENT, while an envelope with no code, as in the
    // list below, is no error at all.
    EXPECT_EQ(GameServerErrorParser::TryParseEnvelope(R"({"__error":{"code":null}})")->Code, "CLIENT");

    // The mark counts only as a member that holds an object; as a value, in an array or in front
    // of a string it means nothing. Broken JSON gives an empty result.
    for (const char* payload : {"", "{}", R"({"note":"__error"})", R"(["__error"])", R"({"__error":"no"})",
                                R"({"__error":{"key":"k"}})", R"({"__error":{"code")"})
        EXPECT_FALSE(GameServerErrorParser::TryParseEnvelope(payload)) << payload;
}

TEST(ErrorCatalogTest, AnErrorIsWordedByItsKeyThenItsCodeThenInGeneral)
{
    struct Case
    {
        GameServerError error;
        const char* message;
    };
    // The sentence for the cooldown needs its seconds. With 42 it is filled in; without them the
    // catalog passes over the key and words the code, and an unknown code such as "X" leaves the
    // general sentence.
    for (const Case& c : {Case{{"auth.otp_cooldown", "X", {}, {{"seconds", "42"}}}, "لطفا 42 ثانیه صبر کنید."},
                          Case{{"auth.otp_cooldown", "RESOURCE_EXHAUSTED"},
                               "تعداد درخواست‌ها زیاد است. کمی صبر کنید."},
                          Case{{"auth.otp_cooldown", "X"}, "خطایی رخ داد. لطفا دوباره تلاش کنید."},
                          Case{{"client.currency_cap_exceeded", "CLIENT"},
                               " با این خرید، موجودی شما از سقف مجاز رد می‌شود."},
                          Case{{"new.key", "NETWORK"}, "اتصال به سرور برقرار نشد. اینترنت خود را بررسی کنید."},
                          Case{{}, "خطایی رخ داد. لطفا دوباره تلاش کنید."}})
        EXPECT_EQ(ErrorCatalog::ToMessage(c.error), c.message);
}

TEST(ErrorCatalogTest, EveryRefusalOfTheServerHasASentenceOfItsOwn)
{
    // Group 1 is the key without its quotes. Only the prefixes listed here are seen, so a new
    // family of keys has to be added or its refusals go unchecked.
    const QRegularExpression refusal(
        QStringLiteral("\"((?:ad|auth|assistant|cards|common|condition|daily_login|economy|"
                       "feedback|leagues|lucky_box|owned_cards|packs|player|progression|"
                       "quests|shop|trophies|userclub)\\.[a-z_]+)\""));
    QSet<QString> keys;
    for (QDirIterator files(TOLVAR_SOURCE "/localserver", {"*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();)
    {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        const QString text = QString::fromUtf8(file.readAll());
        for (auto found = refusal.globalMatch(text); found.hasNext();)
            keys << found.next().captured(1);
    }
    // Guards against an empty search: with a wrong folder the loop below would have nothing to
    // check and would pass.
    EXPECT_GT(keys.size(), 40);
    keys.remove("common.forbidden"); // for programs that cheat
    // "X" has no sentence, so only the key can save an error from the general one. The seconds are
    // there for sentences that need them.
    for (const QString& key : keys)
        EXPECT_NE(ErrorCatalog::ToMessage({key, "X", {}, {{"seconds", "9"}}}), ErrorCatalog::Generic)
            << key.toStdString();
}
