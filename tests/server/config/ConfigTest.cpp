#include "server/ServerApiDummies.h"
#include "server/accounts/RegistrationService.h"
#include "server/status/ServerStatus.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct ConfigTest : testing::Test
{
    ConfigTest() { road.SignIn(); }
    // An empty reply stands for a failed fetch and is answered with 404. The rule refers to the
    // argument instead of copying it, so the fetch has to finish within the 0.1 seconds given
    // here; a test that sends other requests afterwards sets its own rule.
    void Fetch(const QByteArray& reply)
    {
        road.http.rule = [&](FakeHttp::Exchange& e) { reply.isEmpty() ? e.Answer("no", 404) : e.Answer(reply); };
        Forget(config.FetchAsync({}));
        road.frames.Advance(0.1);
    }
    // Comes first because members are built in the order of their declaration, and both the api
    // and the service take parts of it.
    ServerRoad road;
    ConfigGameServerApi api{road.services};
    ConfigService config{api, road.preferences, road.logger};
};
}

TEST_F(ConfigTest, TheLastBundleServesBeforeAndWithoutAFetch)
{
    // Nothing has been stored yet, so a failure leaves no bundle at all and the log says
    // usingCached=False.
    Fetch({});
    EXPECT_FALSE(config.Current());
    EXPECT_EQ(road.logger.Count("[Config] fetch failed (common.not_found); usingCached=False."), 1);
    Fetch(R"({"revision":7,"config":{"pricing":{"actions":{"changeClubName":300,"more":1}},
              "assetPrefetch":{"playerPhotoBatchSize":{"a":1},"none":null},"splash":null}})");
    EXPECT_EQ(config.TryGetValue<ActionPrices>("pricing", "actions")->ChangeClubName, 300);
    EXPECT_FALSE(config.TryGetValue<int>("assetPrefetch", "none"));
    EXPECT_FALSE(config.TryGetValue<int>("pricing", "none"));
    EXPECT_FALSE(config.Group("splash"));
    // Read twice on purpose: an object is no int either time, but the log below holds the
    // complaint once.
    EXPECT_FALSE(config.TryGetValue<int>("assetPrefetch", "playerPhotoBatchSize"));
    EXPECT_FALSE(config.TryGetValue<int>("assetPrefetch", "playerPhotoBatchSize"));
    EXPECT_EQ(road.logger.Count("[Config] failed to read assetPrefetch.playerPhotoBatchSize as int"), 1);

    // This service has fetched nothing itself, so the 300 has to come out of the preferences it
    // shares with the first one.
    ConfigService next(api, road.preferences, road.logger);
    EXPECT_EQ(next.TryGetValue<ActionPrices>("pricing", "actions")->ChangeClubName, 300);
    // A new bundle under the same revision counts all the same.
    Fetch(R"({"revision":7,"config":{"pricing":{"actions":{"changeClubName":400}}}})");
    EXPECT_EQ(config.TryGetValue<ActionPrices>("pricing", "actions")->ChangeClubName, 400);
}

TEST_F(ConfigTest, TheServersVerdictAboutThisBuildIsTakenByTheLetter)
{
    // The word is compared with its case: "hard" blocks, while "Hard" and an empty action let the
    // player go on.
    for (const auto& [action, decision] :
         std::map<QString, UpdateGateDecision>{{"hard", UpdateGateDecision::BlockHard},
                                               {"soft", UpdateGateDecision::ShowSoftThenContinue},
                                               {"Hard", UpdateGateDecision::Continue},
                                               {"", UpdateGateDecision::Continue}})
        EXPECT_EQ(UpdateGate::Decide({.Action = action}), decision);
}

TEST(ProfanityTest, ForbiddenWordsAreFoundHoweverTheyAreWritten)
{
    // The first list holds forbidden words, the second allowed words that happen to contain one,
    // as "xaby" contains "ab".
    const ProfanityMatcher matcher({{"بدک", "ab"}, {"آبدکان", "xaby"}});
    // Blanks, marks, digits, the Arabic form of a letter and letters around the word do not hide
    // it. An allowed word excuses only itself: with one more letter at its end it matches, and so
    // does a word whose pieces stand on both sides of it.
    for (const char* text : {"بدک", "بدك", "ب د‌ ک", "ب.د1ک", "خبدکخ", "آبدکانی", "A-B", "ب آبدکان دک"})
        EXPECT_TRUE(matcher.IsMatch(text)) << text;
    // A foreign letter inside the word does break it, unlike a digit or a full stop. Allowed words
    // pass in their other spelling too.
    for (const char* text : {"", "بد", "آبدکان", "یک ابدكان سبز", "xaby", "بدخک"})
        EXPECT_FALSE(matcher.IsMatch(text)) << text;
    EXPECT_FALSE(ProfanityMatcher({}).IsMatch("بدک"));
    // With an empty list the names below would pass without proving anything.
    EXPECT_FALSE(ProfanityGuard::BuiltInWordList().SwearWords.empty());
    const ProfanityGuard builtIn(ProfanityGuard::BuiltInWordList());
    for (const char* name :
         {"تلوار", "ستاره شمال", "سکون", "شکیرا", "پرسپولیس", "علی دایی", "کوروش", "سکوی قهرمانی", "Falcon"})
        EXPECT_FALSE(builtIn.IsProfane(name)) << name;
}

TEST_F(ConfigTest, ANewClubIsCheckedInTheAgreedOrder)
{
    ProfanityGuard guard({{"بدک"}, {}});
    ProfanityConfigSync sync(config, guard, road.logger);
    const ClubIdentityValidator validator(sync);
    struct Case
    {
        QString coach, club;
        int logo, kit;
        const char* part;
    };
    // Twenty letters are the most a name may have, so these two stand on either side of the limit.
    const QString twenty(20, u'آ'), tooLong(21, u'آ');
    // The cases break several rules at once, and the expected part shows which is reported first:
    // coach before club, for lengths as for words, then the logo, then the kit. The first coach
    // has four characters with his blanks but two without them, and so falls short of 3.
    for (const Case& c :
         {Case{" آل ", tooLong, 0, 0, "سرمربی باید حداقل 3"},
          Case{tooLong, "", 0, 0, "سرمربی نمی‌تواند"}, Case{twenty, "تی", 0, 0, "باشگاه باید حداقل 3"},
          Case{"آرش", tooLong, 0, 0, "باشگاه نمی‌تواند"}, Case{"آ بدک", "بدک", 0, 0, "سرمربی حاوی"},
          Case{"آرش", "بدک", 0, 0, "باشگاه حاوی"}, Case{"آرش", "تلوار", 0, 0, "لوگوی"},
          Case{"آرش", "تلوار", 2, 0, "کیت"}})
    {
        const auto problem = validator.Validate(c.coach, c.club, c.logo, c.kit);
        ASSERT_TRUE(problem);
        EXPECT_TRUE(problem->contains(c.part)) << problem->toStdString();
    }
    EXPECT_FALSE(validator.Validate(twenty, "تلوار", 2, 5));
    // The validator is not built anew. The coach refused above now passes, and the club accepted
    // one line earlier is refused.
    Fetch(R"({"revision":8,"config":{"moderation":{"word_list":{"swearWords":["تلوار"]}}}})");
    EXPECT_TRUE(validator.Validate("آ بدک", "تلوار", 2, 5)->contains("باشگاه حاوی")) << "the new list replaces the old";
}

TEST_F(ConfigTest, TheStatusDocumentIsReadAsItComes)
{
    ServerStatusEngineApi api(road.http, road.endpoint, road.logger);
    struct Case
    {
        const char* body;
        bool success, active;
    };
    // An empty object is a good reply with maintenance off; null and a web page are failures,
    // whose value can still be read and says the same.
    for (const Case& c :
         {Case{R"({"maintenanceActive":true,"message":null,"endsAt":"2026-01-01T12:30:00Z"})", true, true},
          Case{"{}", true, false}, Case{"null", false, false}, Case{"<html>", false, false}})
    {
        road.http.rule = [&](FakeHttp::Exchange& e) { e.Answer(c.body); };
        const auto status = road.Get(api.GetStatus({}));
        EXPECT_EQ(status.IsSuccess(), c.success) << c.body;
        EXPECT_EQ(status.Value().MaintenanceActive, c.active);
        // 12:30 UTC is 45000 seconds after the midnight at 1767225600, which makes 1767270600
        // seconds, here in milliseconds.
        if (c.active)
            EXPECT_EQ(status.Value().EndsAt->toMSecsSinceEpoch(), 1767270600000);
    }
}

TEST_F(ConfigTest, AGameWithoutAServerHasPricesAClubAndAnAccount)
{
    ConfigApiDummy offline;
    ConfigService offlineConfig(offline, road.preferences, road.logger);
    // No frame passes before the prices are read, so the dummy has to answer at once.
    Forget(offlineConfig.FetchAsync({}));
    EXPECT_EQ(offlineConfig.TryGetValue<ActionPrices>("pricing", "actions")->ChangeClubName, 300);
    EXPECT_EQ(offlineConfig.TryGetValue<EconomyRatesConfig>("economy", "rates")->CoinMoney, 20);
    EXPECT_EQ(offlineConfig.TryGetValue<KitConversionConfig>("economy", "kit_conversion")->Health->Kits, 7);
    EXPECT_EQ(UpdateGate::Decide(road.Get(offline.CheckUpdate({57}, {})).Value()), UpdateGateDecision::Continue);
    RegistrationApiDummy accounts;
    PlayerProfileApiDummy profiles;
    DeviceIdProvider device(road.preferences);
    OnboardingStatus onboarding(road.preferences);
    RegistrationService registration(accounts, profiles, device, onboarding, road.logger);
    EXPECT_TRUE(road.Get(registration.RegisterAsync("سارا", "ستاره", 2, 5, {})).IsSuccess());
    EXPECT_TRUE(onboarding.IsOnboarded());
    EXPECT_EQ(road.Get(profiles.RenameClubAsync("تازه", {})).Value().ClubName, "تازه");
}
