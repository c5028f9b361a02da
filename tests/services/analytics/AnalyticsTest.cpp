/*
 * Covers how events are built, held back and timed. An event keeps its parameters in the order
 * they were added, a deferred reporter holds events until it gets a target, and PanelTimeAnalytics
 * turns the panel visits seen by the tracker into start and complete events. Time moves through
 * frames.Update.
 */
#include "services/analytics/PanelVisitTracker.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

// With ignores an empty key and a key that is already there, so "won" stays yes. SetParameter also
// ignores an empty key but replaces an existing value in its old place, and adds a new key at the
// end.
TEST(AnalyticsEventTest, OfARepeatedKeyTheFirstValueCounts)
{
    AnalyticsEvent event = AnalyticsEventBuilder("match")
                               .With("", "nobody")
                               .With("won", true)
                               .With("goals", -5)
                               .With("won", false)
                               .With("rival", QString())
                               .Build();
    EXPECT_EQ(event.ToString(), "match Design {won:yes, goals:-5, rival:}");
    event.SetParameter("goals", "3");
    event.SetParameter("", "nobody");
    event.SetParameter("league", "gold");
    EXPECT_EQ(event.ToString(), "match Design {won:yes, goals:3, rival:, league:gold}");
    EXPECT_EQ(AnalyticsEvent({}, AnalyticsCategory::Progression).ToString(), "Progression {}");
}

// When the store is full the newest event is lost, so 1 to 64 arrive and 65 does not. Purchases
// are not held at all. Setting the same target again sends nothing twice: 64 held events and "now"
// make 65.
TEST(DeferredAnalyticsReporterTest, TheFirstSixtyFourEventsWaitForTheirReporter)
{
    DeferredAnalyticsReporter deferred;
    FakeAnalytics real;
    for (int i = 1; i <= 65; ++i)
        deferred.Track(AnalyticsEventBuilder(QString::number(i)).Build());
    deferred.ReportPurchase({1250, 2}, "IRT", "coins", "receipt");
    deferred.SetTarget(&real);
    ASSERT_EQ(real.events.size(), 64u);
    EXPECT_EQ(real.events.front().EventName, "1");
    EXPECT_EQ(real.events.back().EventName, "64");
    EXPECT_TRUE(real.purchases.isEmpty());
    deferred.SetTarget(&real);
    deferred.Track(AnalyticsEventBuilder("now").Build());
    deferred.ReportPurchase({1250, 2}, "IRT", "coins", "receipt");
    EXPECT_EQ(real.events.size(), 65u);
    EXPECT_EQ(real.purchases, QStringList{"12.50 IRT coins"});
}

// The last non-empty part of the address counts, less characters such as spaces and "!". If
// nothing is left, the name is "unknown".
TEST(PanelVisitTrackerTest, NamesComeFromTheAddress)
{
    const std::pair<const char*, const char*> cases[] = {
        {"Page/MainMenu", "MainMenu"}, {"Page/", "Page"}, {"Popup/My card!_-1", "Mycard_-1"},
        {"Page/خانه", "unknown"},      {"", "unknown"},   {"Squad", "Squad"}};
    for (const auto& [address, name] : cases)
        EXPECT_EQ(PanelVisitTracker::ResolveName(address), name);
}

namespace {
struct PanelTimeTest : testing::Test
{
    QStringList Reported()
    {
        QStringList lines;
        for (const AnalyticsEvent& event : std::exchange(analytics.events, {}))
        {
            QStringList values;
            for (const AnalyticsParameter& parameter : event.OrderedParameters())
                values << parameter.Value;
            lines << values.join(' ');
        }
        return lines;
    }
    FrameLoop frames;
    FakeLogger logger;
    GameLiveEventsUpdater state;
    FakeAnalytics analytics;
    PanelVisitTracker tracker{state, logger};
    PresenterBase page;
    std::unique_ptr<PresenterBase> popup = std::make_unique<PresenterBase>();
};
}

TEST_F(PanelTimeTest, TimeInTheBackgroundDoesNotCount)
{
    tracker.Register(&page, PanelKind::Page, "Page/MainMenu");
    page.Show();
    tracker.Register(popup.get(), PanelKind::Popup, "Popup/Confirm");
    PanelTimeAnalytics panelTime(analytics, tracker);
    EXPECT_EQ(Reported(), QStringList{"start page MainMenu"}) << "it was open before the analytics were";
    frames.Update(2.5);
    state.SetApplicationPaused(true);
    EXPECT_EQ(Reported(), QStringList{"complete page MainMenu 2 2500"});
    frames.Update(100);
    popup->Show();
    EXPECT_TRUE(Reported().isEmpty());
    state.SetApplicationPaused(false);
    EXPECT_EQ(Reported(), (QStringList{"start page MainMenu", "start popup Confirm"}));
    frames.Update(0.2);
    popup.reset();
    frames.Update(3.3);
    page.Hide();
    // The last two values are seconds and milliseconds. The popup's 0.2 seconds are given as 1,
    // and the page's 0.2+3.3=3.5 as 4, while 2.5 gave 2 above. Destroying an open popup ends its
    // visit like Hide.
    EXPECT_EQ(Reported(), (QStringList{"complete popup Confirm 1 200", "complete page MainMenu 4 3500"}));
}

// The first name stays, a null screen is ignored, and a screen already open when it is registered
// starts its visit then.
TEST_F(PanelTimeTest, AScreenIsRegisteredOnce)
{
    PanelTimeAnalytics panelTime(analytics, tracker);
    page.Show();
    for (const char* name : {"Squad", "Other"})
        tracker.Register(&page, PanelKind::Tab, name);
    tracker.Register(nullptr, PanelKind::Tab, "Nobody");
    page.Hide();
    EXPECT_EQ(Reported(), (QStringList{"start tab Squad", "complete tab Squad 1 0"}));
}
