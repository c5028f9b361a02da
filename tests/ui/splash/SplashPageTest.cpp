/*
 * Drives the splash page against fakes. The fixture binds the services, shows the page and keeps
 * its view; the tests then report start-up steps, change the configuration or tap, let time pass,
 * and read the view's texts or what the fakes recorded. The weighted draw of hints is tested by
 * itself, without a page.
 */
#include "ui/splash/SplashPage.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"

namespace {
struct SplashPageTest : testing::Test, ScreenStage
{
    SplashPageTest()
    {
        world.container.Instance<IStartupProgressReader>(progress);
        world.container.Instance(config.service);
        world.container.Instance<ISessionStore>(sessions);
        world.container.Instance(world.popups);
        world.container.Instance<IAnalyticsReporter>(analytics);
        world.container.Instance<IRestLogger>(world.logger);
        world.container.Instance<IPlatform>(platform);
        world.container.Instance<IRandom>(world.random);
        ScreensInstaller::InstallBindings(world.container);
        progress.Configure(8);
        // The null entry has to be skipped, and the one with type 1 passed over despite its
        // greater weight, which leaves a single hint to show.
        config.Set(
            R"({"splash":{"hints":[null,{"message":"بازیکن خسته زودتر مصدوم می‌شود","weight":3},
                                              {"message":"بعدی","weight":9,"type":1}]}})");
        Forget(world.pages.ShowAsync(std::make_shared<SplashPageDataModel>()));
        Pass(0.5);
        view = Find<SplashPageView>();
    }
    StartupProgressService progress;
    FakeConfig config;
    MemoryPreferences preferences;
    // Built from preferences, so it must stay declared below it: members are initialised in the
    // order of their declaration.
    SessionStore sessions{preferences};
    FakeAnalytics analytics;
    FakePlatform platform;
    SplashPageView* view = nullptr;
};
}

TEST_F(SplashPageTest, TheBarFollowsStartUpAndHintsFollowTheConfiguration)
{
    ASSERT_TRUE(view);
    EXPECT_EQ(view->hintText->Text(), "بازیکن خسته زودتر مصدوم می‌شود");
    // One step of eight is 12.5%, shown as 12%, and three are 37.5%, shown as 38%.
    for (const char* shown : {"12%", "25%", "38%"})
    {
        progress.ReportStepCompleted();
        world.frames.Advance(0.4);
        EXPECT_EQ(view->progressText->Text(), shown);
    }
    Save("splash");
    SaveShortAndLong("splash");
    config.Set("{}");
    world.frames.Advance(4);
    EXPECT_EQ(view->hintText->Text(), "");
    view->Presenter()->Hide();
    // A fourth step would read 50%, but a hidden page must leave its text alone.
    progress.ReportStepCompleted();
    world.frames.Advance(0.4);
    EXPECT_EQ(view->progressText->Text(), "38%");
}

TEST_F(SplashPageTest, SupportOpensAfterAYesAndKnowsThePlayer)
{
    GameServerSession session;
    session.AuthToken = "token";
    session.UserId = "u1";
    sessions.Save(std::make_shared<GameServerSession>(session));
    // Each round taps twice, yet one answer must leave no popup behind. The refusal accounts for
    // the log line, the consent for the one link and event.
    for (const bool agrees : {false, true})
    {
        Tap(view->supportButton);
        view->supportButton->Click(); // a second tap while the question comes
        Pass(0.6);
        const auto* question = Find<ConfirmPopupView>();
        ASSERT_TRUE(question);
        Tap(agrees ? question->yesButton : question->noButton);
        Pass(0.5);
        EXPECT_FALSE(Find<ConfirmPopupView>());
    }
    EXPECT_EQ(platform.opened, QStringList{"https://tolvar.example/support?userId=u1&deviceName=Model%207"});
    ASSERT_EQ(analytics.events.size(), 1u);
    EXPECT_EQ(analytics.events[0].ToString(), "splash_support Design {action:open, has_user_id:yes}");
    EXPECT_EQ(world.logger.Count("[Splash] Support prompt declined."), 1);
}

TEST(SplashServiceTest, HintsComeByTheirWeight)
{
    const std::vector<SplashHints> hints{{"a", 3}, {"b", 0}, {"c", -2}};
    SeededRandom random(5);
    std::map<QString, int> drawn;
    for (int i = 0; i < 5000; ++i)
        ++drawn[SplashHints::Pick(hints, random)->Message];
    // Weights below 1 count as 1: 3 + 1 + 1 = 5, so of 5000 draws "a" gets 3/5, about 3000, and
    // "b" 1/5, about 1000.
    EXPECT_NEAR(drawn["a"], 3000, 150);
    EXPECT_NEAR(drawn["b"], 1000, 120);
    EXPECT_FALSE(SplashHints::Pick({}, random));
}
