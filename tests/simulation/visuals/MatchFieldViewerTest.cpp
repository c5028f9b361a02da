/*
 * Plays single events and whole halves on a pitch without a window, and checks what the men, the
 * ball and the holds do. Most tests set the state of a rig, play a pass so that somebody has the
 * ball, show the event in question and advance the frames to the moment of interest. Play lets
 * time pass for the event, while Show only starts it and leaves the advancing to the test. HeldBy
 * is looked at again and again, because a hold that is never given back would stop the match.
 */
#include "simulation/visuals/MatchFieldViewer.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/visuals/events/EventVisualBehaviour.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/simulation/support/PitchRig.h"
#include "tests/simulation/support/PitchSurvey.h"

#include <gtest/gtest.h>

#include <set>

namespace {
constexpr FieldSide home = FieldSide::Left;
constexpr FieldSide away = FieldSide::Right;
}

class MatchFieldViewerTest : public testing::Test
{
protected:
    /// Home attacks in front of the goal.
    void Attack(PitchRig& rig)
    {
        rig.state.fieldZone = FieldZone::F_24_RightWingMid;
        rig.state.phase = Phase::Attack;
    }
    void BuildUp(PitchRig& rig)
    {
        // The pass gives somebody the ball, so tests may use the carrier after this.
        rig.state.phase = Phase::BuildUp;
        rig.Play<PassHorizontalEvent>(0.5);
    }
    // Needs a carrier; there is no check for null.
    double Gap(const PitchRig& rig) const { return Distance(rig.Carrier()->Position(), rig.Ball()); }
    // The distance at which a man holds the ball, with 0.1 to spare.
    const double atFeet = PlayerAIController::HoldDistance(0.5) + 0.1;
};

// Who stands where.

TEST_F(MatchFieldViewerTest, BothTeamsStandMirroredWithNumbersFromTheBack)
{
    PitchRig rig;
    // Duplicates fall together in a set, so eleven entries mean eleven different numbers.
    std::set<int> numbers;
    for (int slot = 0; slot < 11; ++slot)
    {
        const PlayerPointer man = rig.Man(home, slot);
        numbers.insert(man->Number);
        // Both coordinates change sign: a man at (-20, 5) faces one at (20, -5).
        EXPECT_EQ(man->StartingPosition(), -rig.Man(away, slot)->StartingPosition());
    }
    EXPECT_EQ(numbers.size(), 11u);
    EXPECT_EQ(rig.Man(home, 0)->Number, 1);
    EXPECT_LT(rig.Man(home, 0)->StartingPosition().x(), -45);
    EXPECT_EQ(rig.pitch->Frame().Discs.size(), 22u);
}

TEST_F(MatchFieldViewerTest, AWalkOnThatIsLeftEndsAsCancelled)
{
    PitchRig rig;
    int entered = 0;
    const Subscription entering = rig.pitch->PlayerEnteredPitch.Subscribe([&](Possession) { ++entered; });
    CancellationSource page;
    // Slot 3 of Home is left out, so ten men of Home walk on.
    const MatchVisualConfig config{
        {.FormationId = 7, .ExcludedSlots = [] { return std::vector<int>{3}; }}, {.FormationId = 7}, rig.state, true};
    const Task<> walk = rig.pitch->BeginMatchAsync(config, page.Token(), 1);
    rig.frames.Advance(1);
    // Some have entered but the walk is not over, so the cancellation strikes in the middle of it.
    EXPECT_GT(entered, 2);
    EXPECT_EQ(rig.Context().Players(home).size(), 10u); // One was sent off in the first half.
    page.Cancel();
    rig.frames.Advance(0.1);
    // A cancelled task counts as failed, and whoever awaits it gets the exception.
    EXPECT_TRUE(walk.HasFailed());
}

TEST_F(MatchFieldViewerTest, WithoutAFormationTheHalfGoesOnWithoutMen)
{
    PitchRig rig;
    // Formation 7 exists and 99 does not. One missing formation is enough to end the walk-on, and
    // the log names only the side that lacks its own.
    const MatchVisualConfig config{{.FormationId = 7}, {.FormationId = 99}, rig.state, true};
    const Task<> walk = rig.pitch->BeginMatchAsync(config, {}, 1);
    rig.frames.Advance(0.1);
    EXPECT_TRUE(walk.IsDone());
    EXPECT_EQ(rig.logger.Count("error Failed to load match formations: home= away=no formation 99"), 1);
}

TEST_F(MatchFieldViewerTest, WithoutAGoalkeeperTheDeepestManTakesTheGoal)
{
    PitchRig rig;
    BuildUp(rig);
    // Taken before the sending-off, to compare with the place of the man who steps in.
    const QPointF goal = rig.Man(home, 0)->StartingPosition();
    rig.pitch->SendOff(home, 0, 0);
    // He leaves the team at once, but his disc stays in the picture until he has walked off, which
    // is why the discs are counted later.
    EXPECT_EQ(rig.Context().Players(home).size(), 10u);
    const PlayerPointer cover =
        EngagementSelector::PickNearestWithRole(rig.Context().Players(home), goal, PlayerRole::Goalkeeper);
    ASSERT_TRUE(cover);
    EXPECT_EQ(cover->StartingPosition(), goal);
    EXPECT_NE(cover->Number, 1);
    rig.frames.Advance(2);
    EXPECT_EQ(rig.pitch->Frame().Discs.size(), 21u); // He has gone.

    // Slot 0 is free, slot 5 is taken and 11 lies beyond the last slot, 10. The new goalkeeper
    // also takes the role back from the man who covered.
    EXPECT_EQ(rig.pitch->SendOnMany(true, {0, 5, 11}), 1); // Only one place is free.
    EXPECT_EQ(rig.Man(home, 0)->Role(), PlayerRole::Goalkeeper);
    EXPECT_NE(cover->Role(), PlayerRole::Goalkeeper);
}

TEST_F(MatchFieldViewerTest, ANewFormationLeavesTheManWithTheBallAlone)
{
    PitchRig rig(4);
    rig.state.phase = Phase::BuildUp;
    rig.Play<PassHorizontalEvent>(0.2);
    // The dribble is only started here, so the new formation arrives while the ball is moving.
    rig.Show(rig.Next<DribbleForwardEvent>(0.15));
    const PlayerPointer carrier = rig.Carrier();
    const bool isHome = carrier->Side() == home;
    const Task<> change = rig.pitch->RepositionTeamAsync(isHome, rig.formations.Of(1), {});
    rig.frames.Advance(0.15);
    EXPECT_EQ(rig.Carrier(), carrier);
    EXPECT_LE(Gap(rig), atFeet);
    rig.frames.Advance(1);
    EXPECT_TRUE(change.IsDone());
    // He was not pulled away to his new place in the formation.
    EXPECT_NE(carrier->Position(), carrier->StartingPosition());
}

TEST_F(MatchFieldViewerTest, NobodyComesBackOntoThePitchAfterTheHalf)
{
    PitchRig rig;
    BuildUp(rig);
    rig.pitch->FreezeBrains();
    const MatchExitHandle walkOff = rig.pitch->StartExit(1, {});
    rig.frames.Advance(1);
    // Once the walk-off has begun, a new formation must not call the men back, and a substitute is
    // refused.
    Forget(rig.pitch->RepositionTeamAsync(true, rig.formations.Of(1), {}));
    EXPECT_EQ(rig.pitch->SendOnMany(true, {3}), 0);
    // Together with the 1 above this ends 0.1 after the whole duration: a walk-off of 5 is looked
    // at after 5.1.
    rig.frames.Advance(double(walkOff.TotalDuration) - 0.9);
    EXPECT_TRUE(walkOff.Completion.IsDone());
    // Everybody has to be beyond the touchline on the side of negative y.
    for (const PitchFrame::Disc& disc : rig.pitch->Frame().Discs)
        EXPECT_LT(disc.Place.y(), -PitchMeasures::Width / 2);
}

TEST_F(MatchFieldViewerTest, NobodyGoesWhereATeamMateStands)
{
    PitchRig rig;
    const PlayerPointer there = rig.Man(home, 6);
    const PlayerPointer other = rig.Man(home, 7);
    const QPointF place = there->Position() + QPointF(2, 1);
    // The wanted place is only (2, 1) from the man in slot 6. As x is kept, y has to give way:
    // with 2 along x, a distance above 6.9 needs more than 6.6 along y.
    const QPointF beside = rig.Context().Brains.MakeRoom(*other, place);
    EXPECT_EQ(beside.x(), place.x()); // His line is kept.
    EXPECT_GT(beside.y(), place.y());
    EXPECT_GT(Distance(beside, there->Position()), 6.9);
    // A man is not in his own way, so his place comes back unchanged.
    EXPECT_EQ(rig.Context().Brains.MakeRoom(*there, place), place);
}

// Pauses and holds.

TEST_F(MatchFieldViewerTest, PausesAndHoldsAreCountedApart)
{
    PitchRig rig;
    BuildUp(rig);
    // Two pauses and one hold now stand. The first resume leaves one of each, the second leaves
    // the hold alone, and only the release frees the men.
    rig.pitch->PauseEngine();
    rig.pitch->PauseEngine();
    rig.pitch->HoldBrains();
    rig.pitch->ResumeEngine();
    EXPECT_TRUE(rig.pitch->BrainsHeld());
    rig.pitch->ResumeEngine();
    EXPECT_TRUE(rig.pitch->BrainsHeld());
    rig.pitch->ReleaseBrains();
    // The count must not fall below zero, or the next hold would have no effect.
    rig.pitch->ReleaseBrains(); // One too many leaves nothing behind.
    EXPECT_FALSE(rig.pitch->BrainsHeld());
    rig.pitch->RestClock();
    EXPECT_FALSE(rig.pitch->BrainsHeld()); // The men go on.
    rig.pitch->WakeClock();
    rig.pitch->FreezeBrains();
    // A freeze is no counted hold, so a release does not lift it.
    rig.pitch->ReleaseBrains();
    EXPECT_TRUE(rig.pitch->BrainsHeld());
}

TEST_F(MatchFieldViewerTest, ASkipDuringTheKickOffLeavesNoPauseBehind)
{
    PitchRig rig;
    rig.Show({.matchState = rig.state});
    rig.frames.Advance(0.05);
    // The kick-off holds the match while it is being set up.
    EXPECT_EQ(rig.pitch->HeldBy(), 1);
    rig.pitch->SetSkipPresentation(true);
    rig.pitch->StopSimulationVisuals();
    // The kick-off was cut off before its own end, so stopping it has to give back its hold.
    EXPECT_EQ(rig.pitch->HeldBy(), 0);
    rig.frames.Advance(0.1);
    EXPECT_TRUE(rig.pitch->Frame().IsBlurred);
    EXPECT_TRUE(rig.pitch->Frame().Discs.empty());
}

TEST_F(MatchFieldViewerTest, AFormationConfirmedDuringTheKickOffHoldsNothingUp)
{
    PitchRig rig;
    rig.Show({.matchState = rig.state});
    rig.frames.Advance(0.05);
    // The new formation comes while the kick-off still has its hold. That hold must be given back
    // all the same, with the ball on the centre spot and at a man's feet.
    const Task<> change = rig.pitch->RepositionTeamAsync(true, rig.formations.Of(1), {});
    rig.frames.Advance(2);
    EXPECT_TRUE(change.IsDone());
    EXPECT_EQ(rig.pitch->HeldBy(), 0);
    EXPECT_EQ(rig.Ball(), QPointF(0, 0));
    EXPECT_LE(Gap(rig), atFeet);
}

/// Whatever is shown, leaving it at any moment gives back all it holds, and nothing of it runs afterwards.
TEST_F(MatchFieldViewerTest, AnyEventCanBeLeftAtAnyMoment)
{
    SeededRandom random(1);
    // Serves only to list the events. Every rig has a registry of its own, in which the same event
    // is looked up by its text.
    const MatchEventRegistry all(random);
    for (const MatchEventPointer& event : all.Events())
        for (const double moment : {0.0, 0.1, 0.3, 0.6, 1.2, 2.5, 4.0})
        {
            PitchRig rig;
            BuildUp(rig);
            const MatchEventPointer own =
                *std::ranges::find(rig.events.Events(), event->ToString(), &MatchEvent::ToString);
            // Any highlight id leads to the same man, so that injuries and cards have somebody to
            // act on.
            rig.pitch->SetSlotResolver([](int) { return IncidentTarget{Possession::Away, 4}; });
            rig.Show({.Time = MatchMinutes(1), .matchState = own->Apply(rig.state), .HighlightId = 1},
                     {{.Time = MatchMinutes(1) + MatchSeconds(60), .matchState = rig.state}});
            rig.frames.Advance(moment);
            // Shared ownership keeps the counter alive after the pitch is gone, so it can still be
            // read below.
            const std::shared_ptr<int> open = rig.Context().OpenRuns;
            // Applies to 2.5 and 4.0: freezing has to give back whatever the event still holds.
            if (moment > 2)
            {
                rig.pitch->FreezeBrains();
                EXPECT_EQ(rig.pitch->HeldBy(), 0) << qPrintable(event->ToString()) << " at " << moment;
            }
            rig.pitch.reset();
            // Gives anything left over a chance to wake after the pitch has been destroyed.
            rig.frames.Advance(1);
            EXPECT_EQ(*open, 0) << qPrintable(event->ToString()) << " at " << moment;
        }
}

// Events.

TEST_F(MatchFieldViewerTest, ThePassArrivesAtItsMansFeetInTime)
{
    for (const float speed : {1.0f, 4.0f})
    {
        PitchRig rig(speed);
        rig.state.phase = Phase::BuildUp;
        // Every third event is a dribble, so 14 passes and 6 dribbles follow one another. At speed
        // 4 each has only 0.15 instead of 0.6.
        for (int i = 0; i < 20; ++i)
        {
            if (i % 3 == 2)
                rig.Play<DribbleHorizontalEvent>(0.6 / double(speed));
            else
                rig.Play<PassHorizontalEvent>(0.6 / double(speed));
            // Stops the test before Gap would use a carrier that is not there.
            ASSERT_TRUE(rig.Carrier());
            EXPECT_LE(Gap(rig), atFeet) << i;
        }
    }
}

TEST_F(MatchFieldViewerTest, AnInterceptedPassBelongsToTheOthersHoweverItEnds)
{
    // All four moments lie before the 0.6 of the interception, so the next event always cuts it
    // off. The ball must have changed sides even at 0.0, when nothing of it has been seen.
    for (const double moment : {0.0, 0.05, 0.2, 0.5})
    {
        PitchRig rig;
        BuildUp(rig);
        const FieldSide passers = rig.Carrier()->Side();
        rig.Show(rig.Next<InterceptedPassEvent>(0.6));
        rig.frames.Advance(moment);
        rig.Show(rig.Next<DribbleHorizontalEvent>(0.6));
        EXPECT_NE(rig.Carrier()->Side(), passers) << moment;
    }
}

TEST_F(MatchFieldViewerTest, ASaveIsSeenAtEverySpeed)
{
    PitchRig rig(4);
    Attack(rig);
    rig.Play<PassHorizontalEvent>(0.3);
    rig.Play<ShootEvent>(0.1);
    int arrivals = 0;
    const Subscription lost = rig.pitch->ShotLost.Subscribe([&] { ++arrivals; });
    // The step lasts 0.06, far too short to see a save. The hold stretches it: after 0.35 the ball
    // is still on its way, after 0.65 it has been caught, once.
    rig.Show(rig.Next<SaveEvent>(0.06));
    EXPECT_EQ(rig.pitch->HeldBy(), 1); // The next event has to wait,
    rig.frames.Advance(0.35);
    EXPECT_EQ(rig.pitch->HeldBy(), 1);
    EXPECT_EQ(arrivals, 0);
    rig.frames.Advance(0.3);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(rig.pitch->HeldBy(), 0); // until he has it.
    EXPECT_EQ(rig.Carrier()->Side(), away);
    EXPECT_LE(Gap(rig), atFeet);
    EXPECT_TRUE(PitchGeometry::Field().contains(rig.Carrier()->Position()));
}

TEST_F(MatchFieldViewerTest, NoShotGivesItselfAwayByItsFlight)
{
    // Measures a flight in steps of 0.01. The argument only carries the type of the event, and the
    // result is the number of frames divided by 100.
    const auto flightOf = [this](auto outcome, float speed) {
        PitchRig rig(speed);
        Attack(rig);
        rig.Play<PassHorizontalEvent>(0.6);
        rig.Play<ShootEvent>(0.3);
        // A rise of this count means that the ball was put somewhere and did not fly there, which
        // ends the measurement.
        const int placements = rig.Context().Ball.Placements();
        rig.Show(rig.Next<decltype(outcome)>(0.25));
        int frames = 0;
        auto flies = [&, before = rig.Ball()]() mutable {
            const QPointF from = std::exchange(before, rig.Ball());
            // The first three frames count in any case, as the ball may not have left yet. After
            // that the flight ends when the ball rests, a goal is shown or the ball is placed
            // anew.
            return frames < 3 ||
                   (from != before && !rig.pitch->Frame().Goal && rig.Context().Ball.Placements() == placements);
        };
        for (; flies(); ++frames)
            rig.frames.Update(0.01);
        return frames / 100.0;
    };
    for (const float speed : {1.0f, 4.0f})
    {
        // Between 37 and 43 frames for each outcome and at both speeds, so the time in the air
        // does not tell goal from save.
        EXPECT_NEAR(flightOf(GoalEvent(), speed), 0.4, 0.03) << speed;
        EXPECT_NEAR(flightOf(SaveEvent(), speed), 0.4, 0.03) << speed;
        EXPECT_NEAR(flightOf(GoalKickOutEvent(), speed), 0.4, 0.03) << speed;
    }
}

TEST_F(MatchFieldViewerTest, AGoalPassesTheGoalkeeper)
{
    for (const float speed : {1.0f, 4.0f})
    {
        PitchRig rig(speed);
        int goals = 0;
        // Runs at the very moment the ball crosses the line. The goalkeeper must neither cover the
        // ball nor have left the field.
        const Subscription net = rig.pitch->BallEnteredNet.Subscribe([&] {
            ++goals;
            const QPointF goalkeeper = rig.Man(away, 0)->Position();
            EXPECT_GE(Distance(goalkeeper, rig.Ball()), PlayerAIController::VisualRadius) << speed;
            EXPECT_TRUE(PitchGeometry::Field().contains(goalkeeper)) << speed;
        });
        for (int shots = 0; shots < 10; ++shots)
        {
            // A goal gives the kick-off to the others, so each round starts again with Home.
            rig.state = MatchState::HomeKickOff(home);
            Attack(rig);
            rig.Play<PassHorizontalEvent>(0.6);
            rig.Play<ShootEvent>(0.3);
            // Long enough for the celebration to end before the next shot.
            rig.Play<GoalEvent>(8);
        }
        // Each goal has to report the net exactly once.
        EXPECT_EQ(goals, 10);
    }
}

TEST_F(MatchFieldViewerTest, AGoalHoldsTheMatchUntilAllAreReady)
{
    PitchRig rig;
    QStringList order;
    const Subscription net = rig.pitch->BallEnteredNet.Subscribe([&] {
        order << QStringLiteral("net, %1 held").arg(rig.pitch->HeldBy());
        // Plays the part of the page that opens the scorer's picture as soon as the ball is in the
        // net.
        rig.gate.NotifyShown();
    });
    Attack(rig);
    rig.Play<PassHorizontalEvent>(0.6);
    rig.Play<ShootEvent>(0.3);
    rig.Show(rig.Next<GoalEvent>(0.25));
    EXPECT_TRUE(order.isEmpty()); // Those who count it are told of it only now.
    rig.frames.Advance(0.6);
    EXPECT_EQ(order, QStringList{"net, 1 held"});
    ASSERT_TRUE(rig.pitch->Frame().Goal);
    EXPECT_EQ(rig.pitch->Frame().Goal->Scorers, home);
    EXPECT_GT(rig.Ball().x(), PitchMeasures::Length / 2 - 0.1);
    Forget(rig.pitch->RepositionTeamAsync(true, rig.formations.Of(1), {})); // In the middle of the celebration.
    rig.frames.Advance(8);
    // The celebration is over and the ball is back on the centre spot, but the hold stays until
    // the gate hears that the page was dismissed.
    EXPECT_EQ(rig.pitch->HeldBy(), 1); // The page still shows the scorer.
    EXPECT_EQ(rig.Ball(), QPointF(0, 0));
    EXPECT_EQ(rig.Carrier()->Side(), away);
    rig.gate.NotifyDismissed();
    rig.frames.Advance(0.1);
    EXPECT_EQ(rig.pitch->HeldBy(), 0);
    EXPECT_FALSE(rig.pitch->Frame().Goal);
}

TEST_F(MatchFieldViewerTest, OffsideFreezesEverybodyForAMoment)
{
    PitchRig rig(4);
    BuildUp(rig);
    rig.Show(rig.Next<OffsideEvent>(0.45));
    rig.frames.Advance(0.2);
    // The line appears at 0.2, both holds stand at 0.6, and at 1.5 all is cleared away and the
    // others have the ball.
    EXPECT_TRUE(rig.pitch->OffsideLine().Line().IsShown);
    EXPECT_TRUE(rig.pitch->BrainsHeld());
    rig.frames.Advance(0.4);
    EXPECT_EQ(rig.pitch->HeldBy(), 2); // A hold and a pause, also at full speed.
    rig.frames.Advance(0.9);
    EXPECT_EQ(rig.pitch->HeldBy(), 0);
    EXPECT_FALSE(rig.pitch->OffsideLine().Line().IsShown);
    EXPECT_EQ(rig.Carrier()->Side(), away);
    EXPECT_LE(Gap(rig), atFeet);
}

TEST_F(MatchFieldViewerTest, AFoulEmptiesItsSpotAndTheFreeKickItsWall)
{
    PitchRig rig;
    BuildUp(rig);
    rig.state.fieldZone = FieldZone::F_23_RightHalfSpaceMid;
    rig.Play<PassHorizontalEvent>(0.6);
    // Set again, since the pass may have moved play to another zone.
    rig.state.fieldZone = FieldZone::F_23_RightHalfSpaceMid;
    const PlayerPointer victim = rig.Carrier();
    rig.Show(rig.Next<FoulEvent>(1));
    rig.frames.Advance(0.3);
    EXPECT_TRUE(rig.pitch->Whistle().Look().IsShown);
    // Brings the time to 0.98, just before the foul ends at 1: the victim is ready to shoot and
    // three men stand in the wall.
    rig.frames.Advance(0.68);
    EXPECT_EQ(rig.Carrier(), victim);
    EXPECT_EQ(rig.Context().WallMembers.size(), 3u);
    EXPECT_GT(Gap(rig), 5); // He takes a run-up.
    EXPECT_TRUE(rig.pitch->BrainsHeld());
    rig.Play<FreeKickEvent>(0.5);
    rig.Play<PassHorizontalEvent>(0.5);
    // The wall has to be gone once play runs again, or its men would stay out of the game.
    EXPECT_TRUE(rig.Context().WallMembers.empty());
    EXPECT_FALSE(rig.pitch->BrainsHeld());
}

TEST_F(MatchFieldViewerTest, FoulsKeepToTheirSideOfThePenaltyBox)
{
    PitchRig rig;
    Attack(rig);
    // The constraint depends on the state after the event, so each kind of foul is applied first.
    const MatchState foul = rig.events.Get<FoulEvent>()->Apply(rig.state);
    const MatchState penalty = rig.events.Get<PenaltyFoulEvent>()->Apply(rig.state);
    const QPointF inside(45, 10);
    const QPointF outside(30, 10);
    constexpr double ball = PitchMeasures::BallRadius;
    const auto spot = [&](const MatchState& state, QPointF at) {
        return FoulVisualBehaviour::ConstrainFoulSpot(rig.Context(), state, at);
    };
    // Only x moves, and only when the spot is on the wrong side of the edge at 36.75. A foul at 45
    // goes back to just outside the box, a penalty at 30 goes forward to just inside; the radius
    // keeps the ball off the line itself.
    EXPECT_EQ(spot(foul, inside), QPointF(36.75 - ball, 10));
    EXPECT_EQ(spot(foul, outside), outside);
    EXPECT_EQ(spot(penalty, inside), inside);
    EXPECT_EQ(spot(penalty, outside), QPointF(36.75 + ball, 10));
}

TEST_F(MatchFieldViewerTest, AHurtManGoesEvenWhenPlayGoesOn)
{
    PitchRig rig;
    BuildUp(rig);
    rig.Play<FoulEvent>(1);
    const PlayerPointer hurt = rig.Carrier();
    const bool isHome = hurt->Side() == home;
    // The man who was fouled is also the one who is hurt.
    rig.pitch->SetSlotResolver([&](int) {
        return IncidentTarget{isHome ? Possession::Home : Possession::Away, hurt->SlotIndex};
    });
    SimulationStep injury = rig.Next<InjuryEvent>(2);
    injury.HighlightId = 5;
    rig.Show(injury);
    // The substitute is accepted now but waits: the slot still belongs to the hurt man, as the
    // next line shows.
    EXPECT_EQ(rig.pitch->SendOnMany(isHome, {hurt->SlotIndex}), 1); // He still lies there.
    EXPECT_EQ(rig.Man(hurt->Side(), hurt->SlotIndex), hurt);
    rig.frames.Advance(0.2);
    // The next event does not wait for the injury to play out. The change has to be made at once,
    // and the ball goes to another man of the same side.
    rig.Show(rig.Next<FreeKickEvent>(0.5));
    EXPECT_NE(rig.Man(hurt->Side(), hurt->SlotIndex), hurt);
    EXPECT_NE(rig.Carrier(), hurt);
    EXPECT_EQ(rig.Carrier()->Side(), hurt->Side());
    EXPECT_EQ(rig.Context().Players(hurt->Side()).size(), 11u);
}

TEST_F(MatchFieldViewerTest, ACardNamesItsMan)
{
    PitchRig rig;
    BuildUp(rig);
    rig.Play<FoulEvent>(1);
    rig.pitch->SetSlotResolver([](int) { return IncidentTarget{Possession::Away, 4}; });
    SimulationStep card = rig.Next<YellowCardEvent>(1);
    // The id makes the pitch ask the resolver, which points to slot 4 of Away; the spotlight must
    // stand on him.
    card.HighlightId = 5;
    rig.Show(card);
    rig.frames.Advance(0.3);
    EXPECT_EQ(rig.pitch->Card().Color(), CardColor::Yellow);
    EXPECT_EQ(rig.pitch->Frame().Spotlight, rig.Man(away, 4)->Position());
    // Without a resolver nobody can be named. The card is then reduced to the whistle and a
    // warning, and the step goes on.
    rig.pitch->SetSlotResolver(nullptr);
    rig.Show(rig.Next<YellowCardEvent>(1));
    EXPECT_EQ(rig.logger.Count("warn [IncidentVisual] YellowCardEvent id= names no body on the pitch — whistle only"),
              1);
}

/// Whole halves with the match's own steps. `tolvar-survey --pitch 1` looks at more of them.
TEST(PitchSurveyTest, WholeHalvesArePlayedSoundly)
{
    // Three mixtures: normal speed, speed 4, and speed 4 at 30 frames a second with pauses and
    // changes thrown in. The starting seeds differ so that the runs do not all begin with the same
    // half.
    for (const PitchSurvey::Options& options :
         {PitchSurvey::Options{.halves = 40, .speed = 1},
          PitchSurvey::Options{.halves = 40, .speed = 4, .firstSeed = 50},
          PitchSurvey::Options{.halves = 60, .speed = 4, .framesPerSecond = 30, .firstSeed = 100, .isRestless = true}})
    {
        const PitchSurvey survey = PitchSurvey::Of(options);
        EXPECT_TRUE(survey.IsSound()) << qPrintable(survey.ToString());
        // Makes sure that enough goals fell for their handling to have been tried at all.
        EXPECT_GT(survey.goals, 30);
    }
}
