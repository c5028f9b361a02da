/*
 * Checks the pitch's calculations by feeding in fixed positions in metres and comparing the points
 * that come back. Geometry, role behaviours and solvers are called directly with hand-made values.
 * Where a plan depends on both teams, a PitchRig supplies the men, the match state and the
 * context, and the offside tests let a frame pass before they read the line. The origin is the
 * centre spot, with goal lines at x -52.5 and 52.5 and touchlines at y -34 and 34.
 */
#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/visuals/events/EventVisualBehaviour.h"
#include "tests/simulation/support/PitchRig.h"

#include <gtest/gtest.h>

#include <limits>

// What the pitch works out without moving anybody.

namespace {
// Measures the straight distance between the points, not each axis, so the default allows one
// centimetre of error in whatever direction.
void ExpectNear(QPointF a, QPointF b, double tolerance = 0.01)
{
    EXPECT_LE(Distance(a, b), tolerance) << a.x() << ", " << a.y() << " instead of " << b.x() << ", " << b.y();
}
constexpr QPointF right(1, 0);
}

TEST(PitchGeometryTest, ZonesLieInRowsFromTheUpperLeftCorner)
{
    // The 105 by 68 metres are cut into five by five zones of 21 by 13.6, and a centre lies half a
    // zone inside: -52.5 + 10.5 = -42 and 34 - 6.8 = 27.2.
    ExpectNear(PitchGeometry::GetZoneCenter(FieldZone::F_40_LeftWingHigh), {-42, 27.2});
    ExpectNear(PitchGeometry::GetZoneCenter(FieldZone::F_22_Mid), {0, 0});
    ExpectNear(PitchGeometry::GetZoneCenter(FieldZone::F_04_RightWingLow), {42, -27.2});
}

TEST(PitchGeometryTest, AWayEndsWhereItMust)
{
    const QRectF area(QPointF(0, 0), QPointF(20, 10));
    // The margin counts from the touchline: 34 - 2 = 32.
    ExpectNear(PitchGeometry::ClampPlayerPath({0, 0}, {0, 68}, 2), {0, 32});
    ExpectNear(PitchGeometry::ClampPlayerPath({51, 0}, {60, 0}, 2), {51, 0}); // He stands there already.
    ExpectNear(PitchGeometry::ClampReachableInRect({5, 5}, {15, 5}, area, 4), {9, 5});
    ExpectNear(PitchGeometry::ClampReachableInRect({-10, 5}, {15, 5}, area, 12), {2, 5});
    // A reach of 3 would end at x -7, still outside the area. Being inside wins over the reach, so
    // the nearest edge is the answer.
    ExpectNear(PitchGeometry::ClampReachableInRect({-10, 5}, {15, 5}, area, 3), {0, 5});
    // The margin of 40 is more than half the height, so y falls back to the middle, while x still
    // has 52.5 - 40 = 12.5 and keeps its 10.
    EXPECT_EQ(PitchGeometry::ClampToField({10, 90}, 40), QPointF(10, 0)); // Nothing is left of its width.
}

TEST(PitchGeometryTest, AStateTellsWhoAttacksWhichGoal)
{
    // The side passed in is the one that does not kick off here: Left gets the ball and attacks to
    // the right.
    MatchState state = MatchState::AwayKickOff(FieldSide::Right);
    EXPECT_EQ(MatchStateGeometry::GetPossessingSide(state), FieldSide::Left);
    EXPECT_EQ(MatchStateGeometry::GetForwardDirection(state), right);
    EXPECT_EQ(MatchStateGeometry::GetCarryDirection(state, true), -right);
    // The depth is a share of a zone's 21 metres: 52.5 - 0.75 * 21 = 36.75.
    EXPECT_EQ(MatchStateGeometry::GetPenaltyBoxRect(state, 0.75), QRectF(QPointF(36.75, -20.4), QPointF(52.5, 20.4)));
    // Shares above one are cut to one, so this is 21 and not 42.
    EXPECT_EQ(MatchStateGeometry::GetPenaltyBoxRect(state, 2).width(), 21);
    EXPECT_EQ(MatchStateGeometry::GetPenaltySpot(state), QPointF(41.5, 0));
}

TEST(RoleBehavioursTest, MenStandWhereTheirRoleBelongs)
{
    const RoleBehaviourTuning tuning;
    PlayerBrainState state{.AnchorPosition = {-40, 10},
                           .BallPosition = {-20, 0},
                           .AttackDirection = right,
                           .OwnGoalPosition = {-52.5, 0},
                           .BallClearance = 3.8,
                           .DeepestOpponentDepth = -30};
    const auto defender = PlayerBehaviourFactory::Create(PlayerRole::Defender, tuning);
    const auto attacker = PlayerBehaviourFactory::Create(PlayerRole::Attacker, tuning);
    ExpectNear(defender.Defending->GetTargetPosition(state), {-29, 6.5});

    // The line matters less than the ball: nobody steps up past it.
    state.DeepestOpponentDepth = -10;
    // The opponents' depth of -10 would allow more, but with the ball at -20 he stops two metres
    // behind it.
    ExpectNear(defender.Defending->GetTargetPosition(state), {-22, 6.5});

    // Turning positions and attack direction round must turn the answer round, so a behaviour has
    // to reckon along AttackDirection and not along x. DeepestOpponentDepth keeps its value
    // because it is already measured in that direction.
    PlayerBrainState mirrored = state;
    mirrored.AnchorPosition = -state.AnchorPosition;
    mirrored.BallPosition = -state.BallPosition;
    mirrored.AttackDirection = -right;
    mirrored.OwnGoalPosition = -state.OwnGoalPosition;
    ExpectNear(defender.Defending->GetTargetPosition(mirrored), {22, -6.5});

    state.AnchorPosition = {10, 0};
    state.OffsideLineDepth = 12;
    // He keeps 1.5 metres short of the line at 12.
    EXPECT_DOUBLE_EQ(attacker.Attacking->GetTargetPosition(state).x(), 10.5); // On this side of the line.

    state.IsSupporting = true;
    state.SupportOrigin = {-20, 20};
    EXPECT_NEAR(Distance(attacker.Attacking->GetTargetPosition(state), state.SupportOrigin), 12, 0.01);
}

TEST(RoleBehavioursTest, AGoalkeeperStandsBetweenBallAndGoal)
{
    const RoleBehaviourTuning tuning;
    const PlayerBrainState state{.BallPosition = {0, 20}, .AttackDirection = right, .OwnGoalPosition = {-52.5, 0}};
    // The point lies on the way from the goal's centre to the ball, about 7.1 metres out: 6.65
    // forward and 2.53 sideways have the same slope as 52.5 and 20.
    ExpectNear(GoalkeeperBehaviour(tuning).GetTargetPosition(state), {-45.85, 2.53});
}

TEST(RoleBehavioursTest, AReceiverLeansTowardsTheBallAndMindsTheLine)
{
    const RoleBehaviourTuning tuning;
    PlayerBrainState state{.BallPosition = {10, 0}, .AttackDirection = right, .ReceiverSpot = {30, 10}};
    const ReceiverRunBehaviour run(tuning);
    // He gives up 12 percent of the way to the ball: 30 - 0.12 * 20 = 27.6 and 10 - 0.12 * 10 =
    // 8.8.
    ExpectNear(run.GetTargetPosition(state), {27.6, 8.8});
    state.OffsideLineDepth = 25;
    // The line limits x alone; the sideways lean stays.
    ExpectNear(run.GetTargetPosition(state), {25, 8.8});
    state.ReceiverStartsOffside = true; // That he is too far ahead must be seen.
    // Now he is put three metres past the line, 25 + 3 = 28, which is even further than the 27.6
    // he would take without one.
    ExpectNear(run.GetTargetPosition(state), {28, 8.8});
}

TEST(CutOutSolverTest, AnInterceptorMeetsThePassWhereHeCan)
{
    struct
    {
        QPointF interceptor;
        // The most he can run: from y 9 a reach of 5 ends at y 4, off the straight pass.
        double reach;
        // Kept free at both ends of the pass, so 20 - 4 = 16 is the last point allowed. Twice 11
        // is more than the 20 metres there are, and the middle is taken instead.
        double gap;
        QPointF point;
    } const cases[] = {
        {{10, 3}, 5, 4, {10, 0}},  // On the way.
        {{1, 3}, 9, 4, {7, 0}},    // Never at the passer's feet,
        {{30, 0}, 15, 4, {16, 0}}, // nor at the receiver's.
        {{10, 9}, 5, 4, {10, 4}},  // The ball comes to meet him.
        {{2, 3}, 20, 11, {10, 0}}, // Too short a pass for any gap.
    };
    for (const auto& [interceptor, reach, gap, point] : cases)
        ExpectNear(CutOutSolver::Solve({0, 0}, {20, 0}, interceptor, reach, gap), point);
}

TEST(RestartTest, MostOfTheWaitingIsStandingStill)
{
    const PitchRig rig;
    struct
    {
        double window;
        double needed;
        double move;
    } const cases[] = {{6, 1, 2}, {6, 3, 3}, {6, 5, 4.5}, {-1, 2, 0}};
    for (const auto& [window, needed, move] : cases)
    {
        // Of six seconds, moving gets what it needs, but no less than 2 and no more than 4.5.
        // Standing gets the rest, so both parts add up to the window, and a negative window gives
        // nothing to either.
        const auto split = EventVisualBehaviour::SplitRestartWindow(rig.Context(), window, needed);
        EXPECT_DOUBLE_EQ(split.first, move);
        EXPECT_DOUBLE_EQ(split.first + split.second, std::max(window, 0.0));
    }
}

TEST(BallManagerTest, ADribbleHasATouchForEachFewMetres)
{
    // Halves go to the even number: 12.5 / 5 = 2.5 becomes 2, while 17.5 / 5 = 3.5 becomes 4. One
    // metre would round to zero and is raised to one touch.
    const std::map<double, int> touches{{12.5, 2}, {17.5, 4}, {1, 1}};
    for (const auto& [distance, count] : touches)
        EXPECT_EQ(BallManager::CountTouches(distance, 5), count) << distance;
    // The steepness at the very start, taken over a tiny step from zero. It equals the kick speed,
    // held between 1 and 3.5.
    const auto slope = [](double kickSpeed) { return BallManager::BuildKickEase(kickSpeed).At(0.0001) / 0.0001; };
    EXPECT_NEAR(slope(0.5), 1, 0.01);
    EXPECT_NEAR(slope(3), 3, 0.01);
    EXPECT_NEAR(slope(10), 3.5, 0.01);
}

class OffsideLineTest : public testing::Test
{
protected:
    // Lets a frame pass first, so that men moved since the last call are taken into account. Time
    // therefore goes on by 0.02 seconds with every call.
    const OffsideLinePlanner::Line& Line()
    {
        rig.frames.Advance(0.02);
        return rig.Context().OffsideLines.Of(FieldSide::Left);
    }
    PitchRig rig;
};

TEST_F(OffsideLineTest, ItIsTheFurtherOfSecondLastManAndBall)
{
    // All but the goalkeeper stand in front of their four defenders.
    const double secondLast = rig.Man(FieldSide::Right, 2)->Position().x() + PlayerAIController::VisualRadius;
    EXPECT_EQ(Line().Source, OffsideLineSource::SecondLastDefender);
    EXPECT_NEAR(Line().Depth, secondLast, 3);

    // Slot 0, the goalkeeper, stays back. With the others at -30 the second last man is behind the
    // ball, so the ball sets the line. A duration of 0 puts them there without a run.
    for (int slot = 1; slot < 11; ++slot)
        rig.Man(FieldSide::Right, slot)->MoveTo({-30, double(slot)}, 0);
    EXPECT_EQ(Line().Source, OffsideLineSource::Ball); // It lies on the centre spot.
    EXPECT_EQ(Line().Depth, 0);
    // The goalkeeper is left out of this depth, or it would lie near his goal.
    EXPECT_NEAR(Line().DeepestOpponentDepth, -30, 0.01);
}

TEST_F(OffsideLineTest, ThereIsNoneAfterAThrowIn)
{
    rig.state.fieldZone = FieldZone::F_42_TopCenter;
    rig.state.phase = Phase::BuildUp;
    rig.Show(rig.Next<OutEvent>(1));
    EXPECT_EQ(Line().Source, OffsideLineSource::None);
    EXPECT_FALSE(rig.Context().OffsideLines.IsBeyond(FieldSide::Left, {50, 0}, 0));
}

TEST(DefensiveWallTest, ThreeMenStandBetweenBallAndGoal)
{
    PitchRig rig;
    rig.state.fieldZone = FieldZone::F_23_RightHalfSpaceMid;
    rig.state.phase = Phase::BuildUp;
    const SimulationStep foul = rig.Next<FoulEvent>(1);
    const PlayerPointer fouler = rig.Man(FieldSide::Right, 10);
    const QPointF spot(25, 0);
    const auto wall = DefensiveWallPlanner::Plan(rig.Context(), foul.matchState, spot, fouler);
    ASSERT_EQ(wall.size(), 3u);
    EXPECT_EQ(wall.front().Player, fouler);
    // The spot faces the goal straight on, so the wall stands square to x and its men share one
    // depth.
    for (const WallAssignment& member : wall)
        EXPECT_NEAR(member.Slot.x(), spot.x() + DefensiveWallPlanner::WALL_DISTANCE, 0.01);

    // At the touchline it slides along itself.
    for (const WallAssignment& member : DefensiveWallPlanner::Plan(rig.Context(), foul.matchState, {51, 33}, fouler))
        EXPECT_TRUE(PitchGeometry::FieldWithin(1.99).contains(member.Slot));

    // The zone in the state decides whether a wall is built: the spot is still 25 metres up the
    // field, but a midfield zone gives none.
    MatchState far = foul.matchState;
    far.fieldZone = FieldZone::F_22_Mid;
    EXPECT_TRUE(DefensiveWallPlanner::Plan(rig.Context(), far, spot, fouler).empty());
}
