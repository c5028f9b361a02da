/*
 * Checks the plain data the simulation works with: how times, states and highlights are written as
 * text, what makes them equal, how success rates are worked out and which tuning values a default
 * config holds.
 */
#include "simulation/data/MatchHighlight.h"
#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/data/TeamStatistics.h"
#include "simulation/events/MatchEventRegistry.h"
#include "simulation/events/PlayEvents.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(MatchDataTest, TimesAreWrittenAsSpans)
{
    EXPECT_EQ(ToText(MatchMinutes(5)), "00:05:00");
    // Minutes carry over into hours, and a fraction of a second is written with seven digits;
    // whole seconds have none.
    EXPECT_EQ(ToText(MatchMinutes(90) + MatchSeconds(2.5)), "01:30:02.5000000");
    EXPECT_EQ(ToText(-MatchSeconds(1)), "-00:00:01");
}

TEST(MatchDataTest, StatesDifferByTheirLastEvent)
{
    SeededRandom random(1);
    const MatchEventRegistry registry(random);
    const MatchState kickOff = MatchState::HomeKickOff(FieldSide::Left);
    EXPECT_EQ(kickOff, (MatchState{Possession::Home, FieldZone::F_22_Mid, Phase::KickOff, nullptr, FieldSide::Left}));
    MatchState later = kickOff;
    later.LastEvent = registry.Get<PassForwardEvent>();
    EXPECT_NE(later, kickOff);
    // Without a last event its place in the text stays empty, which leaves two spaces before the
    // dash.
    EXPECT_EQ(kickOff.ToString(),
              "Possession: Home - FieldZone: F_22_Mid -  Phase: KickOff - LastEvent:  - HomeSide: Left");
    EXPECT_EQ(later.ToString(),
              "Possession: Home - FieldZone: F_22_Mid -  Phase: KickOff - LastEvent: PassForwardEvent "
              "- HomeSide: Left");
}

TEST(MatchDataTest, HighlightsCompareByValue)
{
    const MatchHighlight card{MatchMinutes(5), Possession::Away, MatchHighlight::HighlightType::YellowCard, 7};
    EXPECT_EQ(card, MatchHighlight(card));
    EXPECT_TRUE(card.IsIncident());
    // A default highlight counts as no incident, so it can serve as an empty value.
    EXPECT_FALSE(MatchHighlight{}.IsIncident());
    EXPECT_EQ(card.ToString(),
              "MatchHighlight { IsIncident = True, Time = 00:05:00, Team = Away, Type = YellowCard, Id = 7 }");
}

TEST(MatchDataTest, ASideWithoutPassesHasLostNone)
{
    TeamStatistics statistics;
    statistics.PassCount.HomeValue = 4;
    statistics.CorrectPassCount.HomeValue = 3;
    // Three of four passes give 0.75. Away has tried none and gets 1, where a plain division would
    // be zero by zero.
    EXPECT_FLOAT_EQ(statistics.PassSuccessRate().HomeValue, 0.75f);
    EXPECT_FLOAT_EQ(statistics.PassSuccessRate().AwayValue, 1);
    // The shot rate has no such fallback: with no shots it is not finite.
    EXPECT_FALSE(std::isfinite(statistics.ShootsSuccessRate().HomeValue));
}

TEST(MatchDataTest, TheTuningIsComplete)
{
    const SimulationPhysicsConfig config;
    // Other tests build on these defaults; the scale of 10 is the factor between an event's
    // physical length and the match clock.
    EXPECT_FLOAT_EQ(config.PenaltyGoalShare, 0.08f);
    EXPECT_FLOAT_EQ(config.DurationScale, 10);
    EXPECT_FLOAT_EQ(config.RoleTuning.AttackerDefending.DepthFloorFromOwnGoal, 45);
    EXPECT_EQ(config.RoleTuning.Marking.Count, 3);
}
