#include "simulation/visuals/events/EventVisualBehaviour.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/visuals/MatchFieldViewer.h"

#include <algorithm>

// Shots and what comes of them. The match leaves a shot less time than an eye needs, so its clock rests from the moment
// in which the outcome begins until it has been seen.

namespace {
/// Somewhere on the goal line, up to that far from its middle.
QPointF OnGoalLine(FieldSide side, double nearest, double furthest, IRandom& random)
{
    return PitchGeometry::GoalCenter(side) + QPointF(0, random.Range(nearest, furthest));
}
constexpr double halfGoal = PitchMeasures::GoalWidth / 2;

/// He dives for the wrong corner. Where he stood the ball would fly through him, and look saved.
void DeceiveGoalkeeper(StepRun& run, FieldSide savers, QPointF net, double arrival)
{
    const PlayerPointer goalkeeper = EngagementSelector::PickGoalkeeper(run.Context.Players(savers), net);
    if (!goalkeeper)
        return;
    constexpr double clear = PlayerAIController::VisualRadius + PitchMeasures::BallRadius;
    const QPointF place = goalkeeper->Position();
    const QPointF ball = run.Context.Ball.BallPosition();
    const QPointF way = Unit(net - ball);
    const QPointF across(-way.y(), way.x());
    const double beside = QPointF::dotProduct(place - ball, across);
    if (std::abs(beside) >= clear)
        return;
    // The shorter way, unless it leads behind his line.
    const auto diveTo = [&](double side) { return place + across * (side * clear - beside); };
    const double shorter = beside < 0 ? -1 : 1;
    const bool hasRoom = PitchGeometry::FieldWithin(1).contains(diveTo(shorter));
    run.Move(goalkeeper, ClampDistance(place, diveTo(hasRoom ? shorter : -shorter), run.Reach(arrival)), arrival);
}
}

Task<> ShootVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer shooter = context.Carrier;
    if (!shooter || run.Duration <= 0)
        co_return;
    const QPointF forward = MatchStateGeometry::GetForwardDirection(step.matchState);
    // The half of the zone that lies nearer to the goal.
    QRectF area = PitchGeometry::ZoneArea(step.matchState.fieldZone);
    area.setWidth(area.width() / 2);
    if (forward.x() > 0)
        area.translate(area.width(), 0);

    const double onBall = run.Duration * std::clamp(double(context.Physics.BallReachCatchUpFraction), 0.0, 1.0);
    const QPointF atBall = CarrierHoldPoint(shooter, context.Ball.BallPosition(), forward, context);
    run.MakeTime(run.SprintTime(shooter, atBall), onBall);
    run.Move(shooter, atBall, onBall);
    co_await run.Until(onBall);
    run.Dribble(shooter,
                PitchGeometry::RollReachableInRect(shooter->Position(), area,
                                                   (run.Duration - onBall) * context.RunSpeed(), context.Random),
                run.Duration);
    co_await run.Until(run.Duration);
}

Task<> SaveVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const FieldSide savers = MatchStateGeometry::GetPossessingSide(step.matchState);
    const QPointF forward = MatchStateGeometry::GetForwardDirection(step.matchState);
    const QPointF target = OnGoalLine(savers, -halfGoal, halfGoal, context.Random);
    const double distance = Distance(context.Ball.BallPosition(), target);
    if (distance <= 0)
        co_return;
    const StepRun::Ending rest = run.RestClock();
    const double flight = CATCH_FRACTION * distance / std::max(RollShotSpeed(context), 0.01);
    const double shot = std::max(run.Duration - flight, 0.0);
    if (shot > 0 && Is<PenaltyKickEvent>(context.PreviousEvent))
    {
        // He stands at the ball already, and everybody waits for him.
        const StepRun::Ending hold = run.HoldBrains();
        co_await run.Until(shot);
        StepRun::Now(hold);
    }
    else if (const PlayerPointer shooter = context.Carrier; shot > 0 && shooter)
    {
        const QRectF zone = PitchGeometry::ZoneArea(step.matchState.fieldZone);
        const QPointF wanted =
            PitchGeometry::RollReachableInRect(shooter->Position(), zone, shot * context.RunSpeed(), context.Random);
        const QPointF spot = ClampDistance(shooter->Position(), wanted, run.Reach(shot));
        const QPointF behind = CarrierHoldPoint(shooter, spot, forward, context);
        run.MakeTime(run.SprintTime(shooter, behind), shot);
        run.Roll(spot, shot);
        run.Move(shooter, behind, shot);
        co_await run.Until(shot);
    }

    const QPointF start = context.Ball.BallPosition();
    const QPointF catchPoint = start + (target - start) * CATCH_FRACTION;
    double caught = shot + std::max(run.Duration - shot, SEEN_SECONDS);
    run.Roll(catchPoint, caught);
    // Nobody knows where it goes before it is half-way there.
    const double half = std::lerp(shot, caught, 0.5 / CATCH_FRACTION);
    co_await run.Until(half);
    const PlayerPointer catcher = EngagementSelector::PickNearest(context.Players(savers), catchPoint, nullptr, true);
    if (!catcher)
        co_return;
    context.Carrier = catcher;
    // Behind his own line it would look like a goal.
    const QPointF place = PitchGeometry::ClampToField(CarrierHoldPoint(catcher, catchPoint, forward, context), 1);
    const double dived = half + run.SprintTime(catcher, place);
    if (dived > caught)
        run.Roll(catchPoint, caught = dived);
    run.Move(catcher, place, caught);
    co_await run.Until(caught);
    // What is left of the step shows the ball in his hands.
    if (run.Duration < SEEN_SECONDS)
        co_await run.WaitAside(SEEN_SECONDS - run.Duration);
}

Task<> KickOffVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    co_await run.WaitAside(LineUp(run, step.matchState));
}

double KickOffVisualBehaviour::LineUp(StepRun& run, const MatchState& state)
{
    MatchVisualContext& context = run.Context;
    const FieldSide kicking = MatchStateGeometry::GetPossessingSide(state);
    if (context.Players(kicking).empty())
        return 0;
    const QPointF center = PitchGeometry::GetZoneCenter(FieldZone::F_22_Mid);
    context.Ball.SetToPosition(center);
    PlayerPointer taker =
        EngagementSelector::PickNearestWithRole(context.Players(kicking), center, PlayerRole::Attacker);
    if (!taker)
        taker = EngagementSelector::PickNearest(context.Players(kicking), center);
    if (!taker)
        return 0;
    context.Carrier = taker;
    const QPointF takersSpot = CarrierHoldPoint(taker, center, MatchStateGeometry::GetForwardDirection(state), context);
    double longest = 0;
    for (const FieldSide side : {FieldSide::Left, FieldSide::Right})
        for (const PlayerPointer& player : context.Players(side))
        {
            // From a celebration eleven men would run back in one line.
            const double pace = player == taker ? 1 : context.Random.Range(0.75, 1.0);
            longest = std::max(longest, run.Send(player, player == taker ? takersSpot : player->StartingPosition(),
                                                 pace * context.RunSpeed()));
        }
    return longest;
}

QPointF GoalVisualBehaviour::ChooseMeeting(const MatchVisualContext& context, FieldSide scorers)
{
    const double deep = PitchMeasures::Length / 2 * PitchGeometry::AttackDirection(scorers).x();
    const double zone = PitchGeometry::ZoneSize().height();
    const QPointF top(deep / 2, PitchMeasures::Width / 2 - zone / 2);
    const QPointF bottom(top.x(), -top.y());
    const QPointF from = context.Carrier ? context.Carrier->Position() : top;
    const double side = Distance(from, top) <= Distance(from, bottom) ? 1 : -1;
    const double x = context.Random.Range(std::min(deep, 0.0), std::max(deep, 0.0));
    constexpr double heap = 8; // metres that eleven men need around it
    return PitchGeometry::ClampToField({x, side * (PitchMeasures::Width / 2 - context.Random.Range(0.0, zone))}, heap);
}

void GoalVisualBehaviour::Tremble(const PlayerPointer& player, double seconds, IRandom& random)
{
    constexpr double strength = 0.3;
    constexpr double vibrations = 10; // a second
    const double angle = random.Range(0.0, 2 * M_PI);
    const QPointF direction(std::cos(angle) * strength, std::sin(angle) * strength);
    // It may outlast him on the pitch, and then shakes nobody.
    Tween::Float(seconds, 0, seconds, [weak = std::weak_ptr(player), direction, seconds](double left) {
        if (const PlayerPointer player = weak.lock())
            player->Tremor = direction * (left / seconds * std::sin(2 * M_PI * vibrations * left));
    }).SetEase(QEasingCurve::Linear);
}

Task<> GoalVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    // The ball belongs to the other side by now.
    const FieldSide scorers = MatchStateGeometry::GetDefendingSide(step.matchState);
    const QPointF forward = PitchGeometry::AttackDirection(scorers);
    const QPointF net = OnGoalLine(PitchGeometry::Opposite(scorers), -halfGoal, halfGoal, context.Random);
    const StepRun::Ending rest = run.RestClock();
    const double flight =
        std::max(Distance(context.Ball.BallPosition(), net) / std::max(RollShotSpeed(context), 0.01), SEEN_SECONDS);
    run.Roll(net, flight);
    DeceiveGoalkeeper(run, PitchGeometry::Opposite(scorers), net, flight);
    co_await run.Until(flight);

    context.Field.NotifyBallEnteredNet();
    run.PauseEngine();
    StepRun::Now(rest);
    const QPointF meeting = ChooseMeeting(context, scorers);
    context.Celebration = {.Scorers = scorers, .Net = net, .Meeting = meeting};
    run.AtEnd([&context] { context.Celebration.reset(); });
    // The net stops it, between the posts.
    constexpr double besidePost = halfGoal - PitchMeasures::BallRadius;
    context.Ball.MoveTo(
        {net.x() + forward.x() * PitchMeasures::BallRadius, std::clamp(net.y(), -besidePost, besidePost)}, SEEN_SECONDS,
        QEasingCurve::OutQuad);

    double longest = 0;
    for (const PlayerPointer& player : context.Players(scorers))
        longest = std::max(longest, run.Send(player, meeting,
                                             context.RunSpeed() * context.Random.Range(MIN_CELEBRATION_PACE_FACTOR,
                                                                                       MAX_CELEBRATION_PACE_FACTOR)));
    co_await run.WaitAside(longest);
    const double tremor = celebrationShakeDuration / std::max(context.MatchSpeed, 0.01);
    for (const PlayerPointer& player : context.Players(scorers))
        Tremble(player, tremor, context.Random);
    co_await run.WaitAside(tremor);

    context.Celebration->IsOver = true;
    co_await run.WaitAside(KickOffVisualBehaviour::LineUp(run, step.matchState));
    co_await context.GoalOverlayGate.WaitUntilDismissedAsync(token);
}

Task<> GoalKickOutVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const FieldSide side = MatchStateGeometry::GetPossessingSide(step.matchState);
    if (run.Duration <= 0)
        co_return;
    const QPointF above = OnGoalLine(side, halfGoal, PitchMeasures::GoalWidth, context.Random);
    const QPointF wide = context.Random.Chance(0.5) ? above : QPointF(above.x(), -above.y());
    const StepRun::Ending rest = run.RestClock();
    const double out = std::max({run.Duration / 2, SEEN_SECONDS, run.FlightTime(wide)});
    run.Roll(wide, out);
    co_await run.Until(out);
    StepRun::Now(rest);

    const QPointF forward = PitchGeometry::AttackDirection(side);
    const QPointF spot = OnGoalLine(side, -halfGoal, halfGoal, context.Random) + forward * 5.5;
    context.Ball.SetToPosition(spot);
    const PlayerPointer goalkeeper = EngagementSelector::PickGoalkeeper(context.Players(side), spot);
    if (!goalkeeper)
        co_return;
    // Nobody brought it there: it is seen again at his feet.
    context.Ball.SetVisible(false);
    run.AtEnd([&context] { context.Ball.SetVisible(true); });
    context.Carrier = goalkeeper;
    const double there = out + run.Duration / 2;
    run.Move(goalkeeper, spot - forward * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap), there);
    co_await run.Until(there);
}
