/*
 * Builds the whole analytics service from JSON settings and checks what reaches the recording
 * clients, the log and the preferences. Start-up progress and panel visits go in at one end and
 * complete funnel steps, whose events come out at the transports. Purchases and advert revenue
 * take another path, to reporters that the fixture plays itself, so they still arrive when
 * analytics are switched off.
 */
#include "services/analytics/AnalyticsMain.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/funnels/OnboardingMilestoneStorage.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

namespace {
// The order of the members matters, since later ones are built from earlier ones: events from api
// and logger, gameState from preferences, panels from gameState. The preferences outlast a single
// AnalyticsMain, so a second Make finds what the first one stored.
struct AnalyticsMainTest : testing::Test, IPurchaseRevenueReporter, IAdRevenueReporter
{
    std::unique_ptr<AnalyticsMain> Make(const char* settings)
    {
        return std::make_unique<AnalyticsMain>(ParseJson(QByteArray(settings)).get<AnalyticsSettings>(), gameState,
                                               AnalyticsBackends{clients, clients, clients, events}, preferences,
                                               logger, progress, panels);
    }
    void ReportPurchase(DecimalAmount price, const QString&, const QString&, const QString&) override
    {
        money << price.ToString();
    }
    void ReportAdRevenue(DecimalAmount amount, const QString&, const QString&, const QString&, const QString&) override
    {
        money << amount.ToString();
    }
    FrameLoop frames;
    LogCapture log;
    FakeLogger logger;
    MemoryPreferences preferences;
    FakeAnalyticsClients clients;
    AnalyticsEventsApiDummy api;
    AnalyticsEventsService events{api, logger};
    GameStateMain gameState{preferences};
    StartupProgressService progress;
    PanelVisitTracker panels{gameState.GetLiveEvents(), logger};
    QStringList money;
};
}

TEST_F(AnalyticsMainTest, SwitchedOffItDropsEventsButNeverMoney)
{
    const auto main = Make(R"({"analyticsEnabled":false,"enabledTransports":["AppStats"]})");
    EXPECT_FALSE(main->IsFeatureOn());
    EXPECT_FALSE(main->IsInitialized());
    EXPECT_FALSE(main->Dispatcher());
    EXPECT_FALSE(main->TriggerState());
    EXPECT_EQ(log.lines, QStringList{"warning AnalyticsMain: Analytics configuration is disabled."});
    AnalyticsReporter reporter(*main, *this, *this);
    reporter.Track({"menu", AnalyticsCategory::Design});
    reporter.ReportPurchase({5, 0}, "IRR", "p", "");
    // An amount is a whole number and its count of decimal places: {25, 1} is 2.5 and {5, 0} is 5.
    reporter.ReportAdRevenue({25, 1}, "IRR", "net", "unit", "estimated");
    EXPECT_TRUE(clients.calls.isEmpty());
    EXPECT_EQ(money, (QStringList{"5", "2.5"}));
}

TEST_F(AnalyticsMainTest, FunnelsFollowStartUpAndPanels)
{
    const char* const settings = R"({"enabledTransports":["AppStats","EngineDebug"],"version":3,"activeFunnels":[
        {"funnelId":"f","enablePersistence":true,"steps":[
            {"type":"StartupProgressMilestoneStepData","targetPercent":50,"analyticsEvent":{"eventName":"half"}},
            {"type":"PanelVisitStepData","targetPanelName":"MainMenu",
             "analyticsEvent":{"category":"Design","eventName":"menu","parameters":{"Tab":"Play"}}}]}]})";
    auto main = Make(settings);
    EXPECT_TRUE(main->IsInitialized());
    // With four steps, one completed step is 25 percent and sends nothing; the second reaches the
    // 50 percent that the funnel waits for.
    progress.Configure(4);
    progress.ReportStepCompleted();
    EXPECT_TRUE(clients.calls.isEmpty());
    progress.ReportStepCompleted();
    PresenterBase menu;
    panels.Register(&menu, PanelKind::Page, "Page/MainMenu");
    menu.Show();
    EXPECT_EQ(clients.TakeCalls(), (QStringList{"appStats event half", R"(appStats event menu {"Tab":"play"})"}));
    ASSERT_EQ(log.lines.size(), 2);
    EXPECT_TRUE(
        log.lines[1].startsWith("plain [Analytics Debug] Event: menu Design {Tab:play}\nContext:\n  SessionId: "));
    EXPECT_TRUE(log.lines[1].endsWith("\n  AnalyticsGlobalVersion: 3\n"));

    // Cuts off the closing brace to append one more setting, then closes the object again.
    main = Make((QByteArray(settings).chopped(1) + R"(,"resetAllFunnelsUponEachStart":true})").constData());
    // The default of -1 tells a step that was reset to 0 from one that was never written.
    EXPECT_EQ(preferences.GetInt("Funnel_f_Step_1_Completed", -1), 0);
    progress.ReportStepCompleted();
    EXPECT_TRUE(clients.calls.isEmpty()); // They rest for this launch.
}

TEST(OnboardingMilestoneStorageTest, TheFirstWinIsReportedOnce)
{
    MemoryPreferences preferences;
    OnboardingMilestoneStorage milestones(preferences);
    EXPECT_FALSE(milestones.HasReportedFirstLeagueWin());
    // A stored 2 does not count as reported. The last check uses a new storage object, so the mark
    // must have come from the preferences.
    preferences.SetInt("Onboarding_FirstLeagueWinReported", 2);
    EXPECT_FALSE(milestones.HasReportedFirstLeagueWin());
    milestones.MarkFirstLeagueWinReported();
    EXPECT_TRUE(OnboardingMilestoneStorage(preferences).HasReportedFirstLeagueWin());
}
