/*
 * Puts match events to small hand-made states and checks their rules: when an event may follow,
 * which state it leads to, how much weight and time it has and whose statistics it changes. The
 * events come from one registry. A state holds the event that led to it, so a rule can depend on
 * that last event as well as on possession, zone and phase. Home stands on the left in the states
 * built here, so Home moves towards higher columns and Away towards lower ones.
 */
#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchEventRegistry.h"
#include "simulation/events/MatchStateUtils.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

#include <gtest/gtest.h>

using enum FieldZone;
using enum Phase;

/// The home team defends the left goal in all these cases: it attacks right.
class MatchEventsTest : public testing::Test
{
protected:
    template <class T = MatchEvent>
    MatchState State(Possession possession, FieldZone zone, Phase phase) const
    {
        // The default type, MatchEvent, means that there is no last event. Both branches are
        // compiled even then, so Get must accept the base type although it is not called with it.
        return {possession, zone, phase, std::is_same_v<T, MatchEvent> ? nullptr : registry.Get<T>(), FieldSide::Left};
    }
    template <class T>
    bool IsValid(const MatchState& state) const
    {
        return registry.Get<T>()->IsValid(state);
    }
    template <class T>
    void ExpectLeadsTo(const MatchState& from, Possession possession, FieldZone zone, Phase phase) const
    {
        const MatchEventPointer event = registry.Get<T>();
        EXPECT_TRUE(event->IsValid(from)) << qPrintable(event->ToString());
        // The applied event itself must be the last event of the new state, and the home side must
        // not change.
        EXPECT_EQ(event->Apply(from), (MatchState{possession, zone, phase, event, FieldSide::Left}))
            << qPrintable(event->Apply(from).ToString());
    }

    SeededRandom random{1};
    MatchEventRegistry registry{random};
    SimulationPhysicsConfig config;
    static constexpr Possession home = Possession::Home;
    static constexpr Possession away = Possession::Away;
};

TEST_F(MatchEventsTest, ZonesCountFromTheTopLeft)
{
    // The first digit of a zone is its row and becomes y, the second is its column and becomes x:
    // F_40 gives (0, 4).
    EXPECT_EQ(MatchStateUtils::ToCoord(F_40_LeftWingHigh), QPoint(0, 4));
    EXPECT_EQ(MatchStateUtils::ToCoord(F_04_RightWingLow), QPoint(4, 0));
    // The 25 zones form a grid of five by five, and turning one into a point and back must return
    // the same zone.
    for (int zone = 0; zone < 25; ++zone)
        EXPECT_EQ(MatchStateUtils::FromCoord(MatchStateUtils::ToCoord(FieldZone(zone))), FieldZone(zone));
    // At the edge of the pitch a move leads back to the zone it started from instead of leaving
    // the grid.
    EXPECT_EQ(MatchStateUtils::GetUpZone(F_44_RightWingHigh), F_44_RightWingHigh);
    EXPECT_EQ(MatchStateUtils::GetDownZone(F_02_BottomCenter), F_02_BottomCenter);
    // Home on the right attacks towards lower columns, so forward from column 3 is column 2.
    EXPECT_EQ(MatchStateUtils::GetForwardZone(F_23_RightHalfSpaceMid, FieldSide::Right, home), F_22_Mid);
    EXPECT_EQ(MatchStateUtils::ResolvePhase(FieldSide::Left, home, F_22_Mid), BuildUp);
    // The neighbour lies one step nearer the centre on both axes, from (0, 4) to (1, 3). The
    // centre itself has nothing nearer and moves up a row instead.
    EXPECT_EQ(MatchStateUtils::GetCenterBiasedNeighbor(F_40_LeftWingHigh), F_31_LeftHalfSpaceUpperMid);
    EXPECT_EQ(MatchStateUtils::GetCenterBiasedNeighbor(F_22_Mid), F_32_UpperMidCenter);
}

TEST_F(MatchEventsTest, TheRegistryKeepsItsOrder)
{
    QStringList names;
    for (const MatchEventPointer& event : registry.Events())
        names << event->ToString();
    // The order matters beyond this list: the state graph keeps a node's outgoing edges in the
    // order of the registry.
    EXPECT_EQ(names.join(' '),
              "PassForwardEvent PassBackwardEvent PassHorizontalEvent DribbleForwardEvent DribbleBackwardEvent "
              "DribbleHorizontalEvent LoseBallEvent InterceptedPassEvent ShootEvent GoalEvent FoulEvent FreeKickEvent "
              "PenaltyFoulEvent PenaltyKickEvent OffsideEvent SaveEvent OutEvent GoalKickOutEvent CornerEvent "
              "YellowCardEvent RedCardEvent InjuryEvent");
}

TEST_F(MatchEventsTest, EventsLeadWhereTheyShould)
{
    ExpectLeadsTo<PassForwardEvent>(State(home, F_23_RightHalfSpaceMid, BuildUp), home, F_24_RightWingMid, Attack);
    // Away attacks towards lower columns, so its pass back goes from column 0 to column 1 and
    // turns the attack into build-up.
    ExpectLeadsTo<PassBackwardEvent>(State(away, F_20_LeftWingMid, Attack), away, F_21_LeftHalfSpaceMid, BuildUp);
    // The ball stays where it was lost, but the phase is judged anew for the winner: Home's
    // build-up at its own end becomes Away's attack.
    ExpectLeadsTo<LoseBallEvent>(State(home, F_20_LeftWingMid, BuildUp), away, F_20_LeftWingMid, Attack);
    ExpectLeadsTo<OutEvent>(State(home, F_42_TopCenter, BuildUp), away, F_42_TopCenter, SetPiece);
    ExpectLeadsTo<ShootEvent>(State(home, F_34_RightWingUpperMid, Attack), home, F_34_RightWingUpperMid, Shooting);
    // The side that conceded gets the ball on the centre spot, whichever zone the shot came from.
    ExpectLeadsTo<GoalEvent>(State(away, F_20_LeftWingMid, Shooting), home, F_22_Mid, KickOff);
    ExpectLeadsTo<SaveEvent>(State(home, F_14_RightWingLowerMid, Shooting), away, F_14_RightWingLowerMid, SetPiece);
    // A save gives the ball to the keeper's side, and the corner gives it back to the side that
    // shot. The corner is taken on the side of the shot: row 1 leads to F_04, and row 3, in the
    // next case, to F_44.
    ExpectLeadsTo<CornerEvent>(State<SaveEvent>(away, F_14_RightWingLowerMid, SetPiece), home, F_04_RightWingLow,
                               SetPiece);
    ExpectLeadsTo<CornerEvent>(State<SaveEvent>(away, F_34_RightWingUpperMid, SetPiece), home, F_44_RightWingHigh,
                               SetPiece);
    // The goal kick is taken from the middle row, though the shot came from row 1; the penalty
    // kick below is moved to the middle row in the same way.
    ExpectLeadsTo<GoalKickOutEvent>(State(away, F_10_LeftWingLowerMid, Shooting), home, F_20_LeftWingMid, SetPiece);
    ExpectLeadsTo<PenaltyKickEvent>(State<PenaltyFoulEvent>(home, F_14_RightWingLowerMid, SetPiece), home,
                                    F_24_RightWingMid, Shooting);
    // The other side gets the ball where the forward pass would have arrived, one column ahead of
    // the passer.
    ExpectLeadsTo<OffsideEvent>(State(home, F_23_RightHalfSpaceMid, BuildUp), away, F_24_RightWingMid, SetPiece);
    ExpectLeadsTo<FreeKickEvent>(State<RedCardEvent>(home, F_34_RightWingUpperMid, SetPiece), home,
                                 F_34_RightWingUpperMid, Attack);
    // An injury leaves the ball, zone and phase as the foul set them, so only the last event
    // differs.
    ExpectLeadsTo<InjuryEvent>(State<FoulEvent>(home, F_22_Mid, SetPiece), home, F_22_Mid, SetPiece);
}

TEST_F(MatchEventsTest, SomeThingsMayNotFollow)
{
    EXPECT_FALSE(IsValid<OffsideEvent>(State(home, F_24_RightWingMid, Attack))); // Nowhere left to pass forward to.
    EXPECT_FALSE(IsValid<OffsideEvent>(State(home, F_21_LeftHalfSpaceMid, BuildUp))); // Not beyond the centre.
    EXPECT_FALSE(IsValid<PassForwardEvent>(State<CornerEvent>(home, F_04_RightWingLow, SetPiece)));
    // The same state that rules out a forward pass allows a sideways one, so play can go on from a
    // corner.
    EXPECT_TRUE(IsValid<PassHorizontalEvent>(State<CornerEvent>(home, F_04_RightWingLow, SetPiece)));
    // A penalty foul is closed to the free kick and to the yellow card, unlike the card and the
    // plain foul in the test above, which open the way to a free kick and an injury.
    EXPECT_FALSE(IsValid<FreeKickEvent>(State<PenaltyFoulEvent>(home, F_24_RightWingMid, SetPiece)));
    EXPECT_FALSE(IsValid<YellowCardEvent>(State<PenaltyFoulEvent>(home, F_24_RightWingMid, SetPiece)));
    EXPECT_FALSE(IsValid<PenaltyFoulEvent>(State(home, F_44_RightWingHigh, Attack)));
    // F_40 and F_44 are the two ends of the top row; from its middle, F_42, the ball may go out,
    // as the test above shows.
    EXPECT_FALSE(IsValid<OutEvent>(State(home, F_40_LeftWingHigh, BuildUp)));
    EXPECT_FALSE(IsValid<OutEvent>(State(home, F_44_RightWingHigh, Attack)));
}

TEST_F(MatchEventsTest, TheWeightOfAFoulIsSharedWithThePenalty)
{
    const auto weight = [&](const MatchEventPointer& event, FieldZone zone, Phase phase) {
        return event->ProbabilityIn(State(home, zone, phase), config);
    };
    // In front of goal the total of 0.2 is split into 0.05 for the plain foul and 0.15 for the
    // penalty foul. In a corner zone, or in build-up, the plain foul keeps the whole 0.2.
    EXPECT_NEAR(weight(registry.Get<FoulEvent>(), F_24_RightWingMid, Attack), 0.05, 1e-9);
    EXPECT_NEAR(weight(registry.Get<PenaltyFoulEvent>(), F_24_RightWingMid, Attack), 0.15, 1e-9);
    EXPECT_NEAR(weight(registry.Get<FoulEvent>(), F_44_RightWingHigh, Attack), 0.2, 1e-9);
    EXPECT_NEAR(weight(registry.Get<FoulEvent>(), F_24_RightWingMid, BuildUp), 0.2, 1e-9);
    // Weights are not chances out of 1; a shot with 12 is 60 times as heavy as the two fouls
    // together.
    EXPECT_NEAR(weight(registry.Get<ShootEvent>(), F_24_RightWingMid, Attack), 12, 1e-9);
}

TEST_F(MatchEventsTest, DurationsFollowTheDistance)
{
    const auto seconds = [&](const MatchEventPointer& event, FieldZone zone) {
        // These are physical seconds, before they are stretched for the match clock.
        return ToSeconds(event->CalculateDuration(State(home, zone, BuildUp), config));
    };
    EXPECT_NEAR(seconds(registry.Get<PassForwardEvent>(), F_22_Mid), 3.5, 1e-6);
    EXPECT_NEAR(seconds(registry.Get<PassForwardEvent>(), F_24_RightWingMid), 2, 1e-6); // It cannot go further.
    // The width of 13.6 covered at 6 per second gives about 2.27 seconds, less than the 3.5 of a
    // pass forward.
    EXPECT_NEAR(seconds(registry.Get<PassHorizontalEvent>(), F_22_Mid), 13.6 / 6, 1e-6);
    // From the top row the sideways pass takes the same 2 seconds as a forward pass at the end of
    // the pitch, so it is never instant.
    EXPECT_NEAR(seconds(registry.Get<PassHorizontalEvent>(), F_42_TopCenter), 2, 1e-6);
    EXPECT_NEAR(seconds(registry.Get<OffsideEvent>(), F_23_RightHalfSpaceMid), 10.5, 1e-6);
    EXPECT_NEAR(seconds(registry.Get<PenaltyKickEvent>(), F_24_RightWingMid), 9, 1e-6);
    EXPECT_NEAR(seconds(registry.Get<RedCardEvent>(), F_22_Mid), 12, 1e-6);
    EXPECT_NEAR(seconds(registry.Get<YellowCardEvent>(), F_22_Mid), 6, 1e-6);
}

TEST_F(MatchEventsTest, StatisticsCreditTheRightSide)
{
    // The statistics start out empty, so the numbers are the share of one event. Home has the ball
    // beforehand, and 0.5 is the time to be credited.
    const auto after = [&](const MatchEventPointer& event) {
        return event->UpdateTeamStatistics({}, State(home, F_23_RightHalfSpaceMid, BuildUp), 0.5);
    };
    const TeamStatistics pass = after(registry.Get<PassForwardEvent>());
    EXPECT_EQ(pass.CorrectPassCount.HomeValue, 1);
    EXPECT_EQ(pass.Possession.HomeValue, 0.5);
    const TeamStatistics intercepted = after(registry.Get<InterceptedPassEvent>());
    EXPECT_EQ(intercepted.PassCount.HomeValue, 1);
    // The pass counts as tried but not as correct, which lowers the success rate.
    EXPECT_EQ(intercepted.CorrectPassCount.HomeValue, 0);
    // The duel's time belongs to its winner, and a foul's to nobody.
    EXPECT_EQ(after(registry.Get<LoseBallEvent>()).Possession.AwayValue, 0.5);
    const TeamStatistics foul = after(registry.Get<FoulEvent>());
    EXPECT_EQ(foul.Tackles.HomeValue, 1);
    EXPECT_EQ(foul.Possession, StatisticProperty<double>{});
    const TeamStatistics save = after(registry.Get<SaveEvent>());
    // The save is credited to the defending side, while the time of the shot still belongs to
    // Home, who had the ball.
    EXPECT_EQ(save.Saves.AwayValue, 1);
    EXPECT_EQ(save.Possession.HomeValue, 0.5);
    // A penalty counts as a shot, like one from open play.
    EXPECT_EQ(after(registry.Get<PenaltyKickEvent>()).ShootsCount.HomeValue, 1);
}

TEST_F(MatchEventsTest, ThePitchIsToldWhatItMustShow)
{
    // Names are collected in registry order, so the expected texts below depend on that order as
    // well.
    QStringList reach;
    QStringList turnover;
    QStringList highlightOnly;
    for (const MatchEventPointer& event : registry.Events())
    {
        if (event->ReceiverMustReachBall())
            reach << event->ToString();
        if (event->ChangesPossession())
            turnover << event->ToString();
        if (event->OccuresAsHighlightOnly())
            highlightOnly << event->ToString();
        // Checked for each event in turn, so the offside must say yes and the others no.
        EXPECT_EQ(event->ReceiverStartsOffside(), Is<OffsideEvent>(event));
    }
    EXPECT_EQ(reach.join(' '),
              "PassForwardEvent PassBackwardEvent PassHorizontalEvent InterceptedPassEvent OffsideEvent");
    // Fouls and cards are missing here because the fouled side keeps the ball. The corner is
    // included, as it returns the ball to the side that shot.
    EXPECT_EQ(turnover.join(' '), "LoseBallEvent InterceptedPassEvent GoalEvent OffsideEvent SaveEvent OutEvent "
                                  "GoalKickOutEvent CornerEvent");
    // Goals are on this list, which agrees with the chain tests, where the final score equals the
    // number of goals asked for.
    EXPECT_EQ(highlightOnly.join(' '), "GoalEvent YellowCardEvent RedCardEvent InjuryEvent");
}
