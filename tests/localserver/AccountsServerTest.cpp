/*
 * Puts a running local server to the test over HTTP: tokens, phone codes, repeated requests, its
 * test switches, nonsense input and sudden kills. SignIn yields a token, Rpc calls a procedure
 * with it, and Post reaches the session and test paths. The order inside a test matters, since
 * each call builds on accounts, codes, cooldowns and clock shifts left by earlier ones. A request
 * id marks a call as the repeat of an earlier one, and the payment test rests on it. The kill
 * tests draw their delays from fixed seeds, yet what a kill interrupts still depends on the
 * machine.
 */
#include "engine/random/Random.h"
#include "localserver/core/Database.h"
#include "localserver/core/Procedures.h"
#include "tests/localserver/ServerTest.h"

#include <set>

namespace {
const char* const phone = "+989121234567";
}

TEST_F(ServerTest, OnlyItsOwnUnspoiltTokensOpenADoor)
{
    const QByteArray token = SignIn("install-0001");
    EXPECT_EQ(Rpc(token, "config_get_public").status, 200);
    EXPECT_EQ(Rpc(token, "unknown_procedure").status, 404);
    QByteArray forged = token;
    // Changes one character and makes sure that it differs: an A becomes a B, and anything else
    // becomes an A.
    forged[3] = forged[3] == 'A' ? 'B' : 'A';
    // In turn: no token, an altered one, one cut off after its first dot, and one of the right
    // look but without content.
    for (const QByteArray& bad : {QByteArray(), forged, token.split('.').first() + ".", QByteArray("a.b")})
        EXPECT_EQ(Rpc(bad, "config_get_public").status, 401) << bad.toStdString();
    const QByteArray refresh =
        Post("/session/custom", {{"id", "install-0001"}}).body["refreshToken"].get<QString>().toUtf8();
    EXPECT_EQ(Rpc(refresh, "config_get_public").status, 401) << "a refresh token opens no procedure";
    EXPECT_EQ(Post("/session/refresh", {{"refreshToken", QString(refresh)}}).status, 200);
    // The two kinds do not stand in for each other: the session token cannot refresh, just as the
    // refresh token above opens no procedure.
    EXPECT_EQ(Post("/session/refresh", {{"refreshToken", QString(token)}}).status, 401);
    // With create off, an unknown id is reported as missing and no account is made for it.
    EXPECT_EQ(Post("/session/custom", {{"id", "install-0002"}, {"create", false}}).status, 404);
    // The id is known from the custom sign-in, but no device has been linked to it, and the two
    // are looked up apart.
    EXPECT_EQ(Post("/session/device", {{"id", "install-0001"}}).status, 404);
    // 3601 seconds, one more than an hour. It stands last because the shifted clock would spoil
    // the token for any check after it.
    Post("/test/clock", {{"offsetMs", 3601000}});
    EXPECT_EQ(Rpc(token, "config_get_public").status, 401) << "over after an hour";
}

TEST_F(ServerTest, ACodeIsGoodOnceForItsPhoneAndNobodyGuessesIt)
{
    const QByteArray token = SignIn("install-0001");
    EXPECT_EQ(Rpc(token, "auth_request_otp", {{"phone", "0912"}}).Error(), "auth.phone_invalid");
    // No code has been requested yet, and the server answers this as it does for an expired one.
    EXPECT_EQ(Rpc(token, "auth_verify_otp", {{"phone", phone}, {"code", "1"}}).Error(), "auth.otp_expired");
    EXPECT_EQ(Rpc(token, "auth_request_otp", {{"phone", phone}}).body["cooldownSeconds"], 60);
    const Reply tooSoon = Rpc(token, "auth_request_otp", {{"phone", phone}});
    EXPECT_EQ(tooSoon.Error(), "auth.otp_cooldown");
    // Of the 60 seconds more than 50 must be left, which allows the test some ten seconds of delay
    // between the two calls.
    EXPECT_GT(tooSoon.body["__error"]["params"]["seconds"], 50);
    const QString code = Code();
    // The first four wrong codes count as incorrect and the fifth uses up the attempts. After that
    // even the right code, read before the loop, is refused.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Rpc(token, "auth_verify_otp", {{"phone", phone}, {"code", "x"}}).Error(),
                  i < 4 ? "auth.otp_incorrect" : "auth.otp_max_attempts");
    EXPECT_EQ(Rpc(token, "auth_verify_otp", {{"phone", phone}, {"code", code}}).Error(), "auth.otp_max_attempts");

    // Without this the next request would still run into the cooldown of the first. It also lets
    // verify below ask again at once for the same phone.
    Post("/test/lifetimes", {{"otpCooldown", 0}});
    Rpc(token, "auth_request_otp", {{"phone", phone}});
    const Reply verified = Rpc(token, "auth_verify_otp", {{"phone", phone}, {"code", Code()}});
    // The same proof serves several calls. The refusals that follow must not use it up, the
    // successful upgrade does, and so the upgrade after that is refused.
    const Json proof{
        {"phone", phone}, {"verificationToken", verified.body["verificationToken"]}, {"deviceId", "install-0001"}};
    EXPECT_EQ(verified.body["isExistingUser"], false);
    // Another player sends the proof unchanged and is refused: it counts only for the one who
    // verified the code.
    EXPECT_EQ(Rpc(SignIn("install-0002"), "auth_upgrade_guest", proof).Error(), "auth.verification_required");
    EXPECT_EQ(Rpc(token, "auth_login", {{"phone", phone}, {"verificationToken", nullptr}}).Error(),
              "auth.verification_required");
    // The proof is good, but no account has this number yet, so there is nothing to log in to.
    EXPECT_EQ(Rpc(token, "auth_login", proof).Error(), "auth.phone_not_registered");
    const Reply upgraded = Rpc(token, "auth_upgrade_guest", proof);
    EXPECT_EQ(upgraded.body["accountType"], "registered") << "a refusal leaves the proof good";
    EXPECT_EQ(Rpc(token, "auth_upgrade_guest", proof).Error(), "auth.verification_required");

    // A number leads back to a club, not to an account that has none yet.
    const auto verify = [&](const QByteArray& player) {
        Rpc(player, "auth_request_otp", {{"phone", phone}});
        return Rpc(player, "auth_verify_otp", {{"phone", phone}, {"code", Code()}}).body;
    };
    // The number already belongs to a registered account here, but one without a club. Once the
    // profile is saved, the same question gets a yes.
    EXPECT_EQ(verify(token)["isExistingUser"], false);
    Rpc(token, "player_save_club_profile",
        {{"coachName", "سارا"}, {"clubName", "ستاره شمال"}, {"logoId", 2}, {"kitId", 5}});

    // The same phone on a second install opens the first one's account from then on.
    const QByteArray second = SignIn("install-0002");
    Json login = verify(second);
    EXPECT_EQ(login["isExistingUser"], true);
    // The answer to the verification is reused as the next request, so the phone and later the
    // device id are added to it. The conflict does not spend its token, since the login right
    // after succeeds with it.
    login["phone"] = phone;
    EXPECT_EQ(Rpc(second, "auth_upgrade_guest", login).Error(), "auth.phone_conflict");
    login["deviceId"] = "install-0002";
    const Reply moved = Rpc(second, "auth_login", login);
    EXPECT_EQ(moved.body["userId"], upgraded.body["userId"]);
    EXPECT_EQ(moved.body["deviceLinked"], true);
    // The login has linked this install, so it can now sign in as a device and lands in the first
    // account. After the unlinking below, the same sign-in finds nothing.
    const QByteArray linked = SignIn("install-0002", "device");
    const Reply refreshed = Rpc(linked, "auth_refresh_token");
    EXPECT_EQ(refreshed.body["userId"], upgraded.body["userId"]);
    EXPECT_EQ(refreshed.body["deviceLinked"], true);
    Post("/test/unlink", {{"deviceId", "install-0002"}});
    EXPECT_EQ(Post("/session/device", {{"id", "install-0002"}}).status, 404);
}

TEST_F(ServerTest, ARepeatedRequestGetsItsFirstAnswerAndActsOnce)
{
    const QByteArray token = SignIn("install-0001");
    const Reply first = Rpc(token, "auth_request_otp", {{"phone", phone}}, "r-1");
    EXPECT_EQ(first.Error(), "");
    // A fresh request would meet the cooldown here. The same id gets the first answer back, word
    // for word.
    EXPECT_EQ(Rpc(token, "auth_request_otp", {{"phone", phone}}, "r-1").text, first.text);
    const Reply refused = Rpc(token, "auth_request_otp", {{"phone", phone}}, "r-2");
    // 61 seconds, one past the cooldown, so a new request would succeed. The repeat of r-2 still
    // has to bring its old refusal.
    Post("/test/clock", {{"offsetMs", 61000}});
    EXPECT_EQ(Rpc(token, "auth_request_otp", {{"phone", phone}}, "r-2").text, refused.text);
    EXPECT_EQ(Rpc(SignIn("install-0002"), "auth_request_otp", {{"phone", "+989121234568"}}, "r-1").Error(), "")
        << "another player's ids are his own";
}

TEST_F(ServerTest, ItsSwitchesWorkWhileItRuns)
{
    const QByteArray token = SignIn("install-0001");
    Post("/test/next", {{"procedure", "config_get_public"}, {"error", {{"code", "CONFLICT"}, {"key", "x.y"}}}});
    // The planned error is used up by one call, so the second goes through as usual.
    EXPECT_EQ(Rpc(token, "config_get_public").Error(), "x.y");
    EXPECT_EQ(Rpc(token, "config_get_public").Error(), "");
    Post("/test/next", {{"procedure", "auth_request_otp"}, {"drop", true}});
    // The answer is lost on the line. Whether Qt itself asks again or the game does: the id is the same.
    const Headers headers{{"Authorization", "Bearer " + token}, {"X-Request-Id", "q"}};
    Raw("/rpc/auth_request_otp", {{"phone", phone}}, headers);
    // If the lost call had not been remembered under its id, this one would be a second request
    // and fail on the cooldown.
    EXPECT_EQ(Rpc(token, "auth_request_otp", {{"phone", phone}}, "q").Error(), "");
    // The server's output arrives with a delay, so the line is awaited before the count below can
    // mean anything.
    EXPECT_TRUE(server.WaitFor("code for"));
    EXPECT_EQ(server.output.count("code for"), 1) << "it happened once";
    Post("/test/next", {{"procedure", "session/custom"}, {"status", 409}});
    EXPECT_EQ(Post("/session/custom", {{"id", "install-0001"}}).status, 409);
    EXPECT_EQ(Post("/session/custom", {{"id", "install-0001"}}).status, 200);
    Post("/test/builds", {{"minimum", 5}, {"latest", 9}});
    // Below the minimum of 5 the update is forced, from 5 up to 8 it is only advised, and at 9
    // nothing is left to do.
    EXPECT_EQ(Rpc(token, "config_check_update", {{"version", 4}}).body["action"], "hard");
    EXPECT_EQ(Rpc(token, "config_check_update", {{"version", 5}}).body["action"], "soft");
    EXPECT_EQ(Rpc(token, "config_check_update", {{"version", 9}}).body["action"], "ok");
}

TEST_F(ServerTest, KilledAtAnyMomentItKeepsEveryAcknowledgedChangeAndNoHalfOne)
{
    SeededRandom random(11);
    std::set<QString> acknowledged;
    // Runs on through the rounds, so no id comes twice: 12 rounds of 40 give install-000000 to
    // install-000479.
    int next = 0;
    for (int round = 0; round < 12; ++round)
    {
        std::vector<Task<HttpReply>> running;
        std::vector<QString> ids;
        for (int i = 0; i < 40; ++i)
        {
            ids.push_back(QStringLiteral("install-%1").arg(next++, 6, 10, QLatin1Char('0')));
            running.push_back(http.SendAsync(Request("/session/custom", {{"id", ids.back()}, {"create", true}})));
        }
        // Counted in answers: a busy machine needs long for its first account.
        const int answers = random.Range(0, 20);
        // Waits for a random number of answers and then up to 20 milliseconds more, so that the
        // kill hits the server at different points of its work.
        RunUntil(
            [&] { return std::ranges::count_if(running, [](const auto& task) { return task.IsDone(); }) >= answers; });
        const double killAt = frames.RealTime() + random.Range(0.0, 0.02);
        RunUntil([&] { return frames.RealTime() >= killAt; });
        server.Kill();
        // The calls cut off by the kill have to end too, before their replies are read below.
        RunUntil([&] { return std::ranges::all_of(running, [](const auto& task) { return task.IsDone(); }); });
        for (std::size_t i = 0; i < ids.size(); ++i)
            Forget([](Task<HttpReply> task, QString id, std::set<QString>* acknowledged) -> Task<> {
                // Task, id and set come in as parameters because a coroutine keeps copies of
                // those. Captures would live in the lambda object, which is gone at the end of
                // this statement.
                const HttpReply reply = co_await task;
                if (reply.IsSuccess())
                    acknowledged->insert(id);
            }(running[i], ids[i], &acknowledged));
        server.Start(TOLVAR_SERVER, 0);
    }
    // With hardly any acknowledged accounts the loop below would pass without proving much.
    EXPECT_GT(acknowledged.size(), 20u);
    // With create off, a lost account shows up as a 404 instead of being quietly made anew.
    for (const QString& id : acknowledged)
        EXPECT_EQ(Post("/session/custom", {{"id", id}, {"create", false}}).status, 200) << id.toStdString();
    // An account is two rows in two tables: either both are there or neither.
    server.Kill();
    // Opened directly, and only after the kill, so no running server changes the rows between the
    // two counts.
    Database data(server.dataFile);
    EXPECT_EQ(data.First("SELECT count(*) AS n FROM accounts")->Number("n"),
              data.First("SELECT count(*) AS n FROM custom_ids")->Number("n"));
}

TEST_F(ServerTest, KilledUnderPaymentsItTakesAndGivesExactlyOnce)
{
    // Each player makes 12 * 8 = 96 conversions of one coin, and each of them is sent twice under
    // the same id.
    constexpr int players = 6, rounds = 12, callsInRound = 8;
    SeededRandom random(7);
    std::vector<QByteArray> tokens;
    for (int i = 0; i < players; ++i)
        tokens.push_back(SignInRich(QStringLiteral("install-%1").arg(i, 4, 10, QLatin1Char('0'))));
    // Only the first player's wallet is read, but all are compared with it at the end, so they
    // must start with the same amounts.
    const Json before = Rpc(tokens[0], "wallet_get").body;
    int cut = 0;
    for (int round = 0; round < rounds; ++round)
    {
        // Builds the same requests whenever it is called within a round: call 5 of round 3 has the
        // id 3-5. Players share these ids, which works because they count for each player
        // separately.
        const auto send = [&] {
            std::vector<Task<HttpReply>> running;
            for (int call = 0; call < callsInRound; ++call)
                for (const QByteArray& token : tokens)
                    running.push_back(http.SendAsync(
                        Request("/rpc/wallet_convert", {{"from", "coin"}, {"to", "money"}, {"amount", 1}},
                                {{"Authorization", "Bearer " + token},
                                 {"X-Request-Id", QByteArray::number(round) + '-' + QByteArray::number(call)}})));
            return running;
        };
        const auto allDone = [](const auto& running) {
            return RunUntil(
                [&] { return std::ranges::all_of(running, [](const auto& task) { return task.IsDone(); }); });
        };
        const std::vector<Task<HttpReply>> first = send();
        const double killAt = frames.RealTime() + random.Range(0.001, 0.04);
        RunUntil([&] { return frames.RealTime() >= killAt; });
        server.Kill();
        allDone(first);
        // Adds one for each call without a success, so the test can tell afterwards whether the
        // kills hit anything.
        for (const Task<HttpReply>& task : first)
            Forget([](Task<HttpReply> task, int* cut) -> Task<> { *cut += !(co_await task).IsSuccess(); }(task, &cut));
        server.Start(TOLVAR_SERVER, 0);
        // As the game does: whoever got no answer asks again, with the same id. Here everybody does.
        allDone(send());
    }
    EXPECT_GT(cut, 0) << "no call was ever interrupted";
    for (const QByteArray& token : tokens)
    {
        const Json after = Rpc(token, "wallet_get").body;
        // 96 coins less and 96 * 20 = 1920 money more. A payment lost or made twice, or one with
        // only half of it written, breaks one of the two sums.
        EXPECT_EQ(after["coin"], before["coin"].get<int>() - rounds * callsInRound);
        EXPECT_EQ(after["money"], before["money"].get<int>() + rounds * callsInRound * 20);
    }
}

TEST_F(ServerTest, NonsenseIsRefusedByEveryProcedureAndHurtsNone)
{
    const QByteArray token = SignIn("install-0001");
    // Each request carries all these members with the same value, so a procedure finds nonsense
    // under whichever of them it reads.
    const char* const members[] = {"instanceId", "instanceIds", "cardId",  "id",          "formationId",  "members",
                                   "page",       "pageSize",    "steps",   "tokenAmount", "staminaSteps", "amount",
                                   "from",       "to",          "logoId",  "kitId",       "clubName",     "coachName",
                                   "phone",      "code",        "version", "category",    "position",     "deviceId"};
    // Wrong types, a negative number, the largest 64-bit integer, a number beyond any integer
    // type, an empty text, one with SQL in it, and nested values.
    const Json values[] = {nullptr,
                           true,
                           -1,
                           9223372036854775807,
                           1e300,
                           "",
                           "'; DROP TABLE cards; --",
                           Json::array({Json::object()}),
                           Json::object({{"a", Json::array({1})}})};
    const Json club = Rpc(token, "userclub_get").body;
    int asked = 0;
    // Takes the procedures from the server's own list, so one that is added there is tested here
    // without a change.
    for (const Feature::Parts& feature : Feature::All())
        for (const auto& [name, handler] : feature.procedures)
            for (const Json& value : values)
            {
                Json body = Json::object();
                for (const char* member : members)
                    body[member] = value;
                const Reply reply = Rpc(token, name, body);
                // A refusal counts as 200 as well, since the error travels in the body. Another
                // status means that the call did not end in a regular answer.
                EXPECT_EQ(reply.status, 200) << name.toStdString() << ' ' << value.dump() << ' ' << reply.text.data();
                ++asked;
            }
    // Guards against a list that is empty or too short: with nine values, it takes at least 34
    // procedures to pass 300.
    EXPECT_GT(asked, 300);
    const Json after = Rpc(token, "userclub_get").body;
    EXPECT_EQ(after["club"], club["club"]);
    EXPECT_EQ(after["squad"].size(), club["squad"].size());
    // Valid JSON that is no object, JSON that breaks off, and bytes that are no UTF-8.
    for (const char* text : {"[]", "7", "\"x\"", "{", "\xff\xfe"})
    {
        HttpRequest request = Request("/rpc/userclub_set_squad", {}, {{"Authorization", "Bearer " + token}});
        request.body = text;
        // Empty until the reply is there. The coroutine writes through a pointer to this local, so
        // the wait below has to come before it goes out of scope.
        std::optional<HttpReply> reply;
        Forget([](Task<HttpReply> task, std::optional<HttpReply>* reply) -> Task<> {
            *reply = co_await task;
        }(http.SendAsync(request), &reply));
        EXPECT_TRUE(RunUntil([&] { return reply.has_value(); }, 15));
        EXPECT_LT(reply->status, 500) << text;
    }
}

TEST_F(ServerTest, HugeAndBottomlessBodiesAreRefused)
{
    const QByteArray token = SignIn("install-0001");
    const auto send = [&](const QByteArray& body) {
        HttpRequest request = Request("/rpc/userclub_get", {}, {{"Authorization", "Bearer " + token}});
        request.body = body;
        std::optional<HttpReply> reply;
        Forget([](Task<HttpReply> task, std::optional<HttpReply>* reply) -> Task<> {
            *reply = co_await task;
        }(http.SendAsync(request), &reply));
        EXPECT_TRUE(RunUntil([&] { return reply.has_value(); }, 15));
        return *reply;
    };
    // Small in bytes but 80,000 levels deep, so it is the depth that gets it refused.
    EXPECT_EQ(send(QByteArray(80'000, '[') + QByteArray(80'000, ']')).status, 400);
    // The brackets stand inside a string, where they open nothing, and the escaped quote does not
    // end that string. A depth check that merely counts brackets would go wrong here.
    EXPECT_EQ(send(R"({"a":"[[[[ \" {{{{"})").status, 200);
    // Any failure will do, as the server may answer with a refusal or just close the connection.
    EXPECT_FALSE(send('"' + QByteArray(8'000'000, 'x') + '"').IsSuccess());
    for (int i = 0; i < 3; ++i) // on one connection, each counts for itself
        EXPECT_EQ(send("{\"a\":\"" + QByteArray(500'000, 'x') + "\"}").status, 200);
}

TEST_F(ServerTest, NobodyElseReadsItsDataFile)
{
    // Signing in makes the server write, so that the data file and its two companions exist when
    // they are looked at.
    SignIn("install-0001");
    for (const char* part : {"", "-wal", "-shm"})
    {
        // SQLite keeps recent changes in the -wal file, so closing the main file to others would
        // not be enough.
        const QFileInfo file(server.dataFile + part);
        ASSERT_TRUE(file.exists()) << part;
        EXPECT_FALSE(file.permissions() & (QFile::ReadGroup | QFile::ReadOther)) << part;
    }
}
