#include "simulation/visuals/events/EventVisualBehaviour.h"

#include "engine/frames/FrameLoop.h"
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

/// Told when the ball has arrived, or when nobody sees it arrive any more.
StepRun::Ending TellOfLostShot(StepRun& run)
{
    return run.AtEnd([&context = run.Context] { context.Field.NotifyShotLost(); });
}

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
    const auto besideBall = [&](QPointF at) { return QPointF::dotProduct(at - ball, across); };
    const double beside = besideBall(place);
    if (std::abs(beside) >= clear)
        return;
    // Never behind his line, so that he may have to take the longer way.
    const auto diveTo = [&](double side) {
        return PitchGeometry::ClampToField(place + across * (side * clear - beside), 1);
    };
    const double shorter = beside < 0 ? -1 : 1;
    const QPointF near = diveTo(shorter), far = diveTo(-shorter);
    const QPointF dive = std::abs(besideBall(near)) < clear - 0.5 ? far : near;
    run.Move(goalkeeper, ClampDistance(place, dive, run.Reach(arrival)), arrival);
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
    // From the goal line itself every shot would look like a goal.
    area = area.intersected(PitchGeometry::FieldWithin(7));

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
    const QPointF start = context.Ball.BallPosition();
    if (start == target)
        co_return;
    const StepRun::Ending rest = run.RestClock();
    const StepRun::Ending lost = TellOfLostShot(run);
    // There is room for him between the ball and his line.
    const double room = 4 / std::max(std::abs(target.x() - start.x()), 4.0);
    const QPointF catchPoint = start + (target - start) * std::min(CATCH_FRACTION, 1 - room);
    double caught = SHOT_SECONDS;
    run.Roll(catchPoint, caught);
    co_await run.Until(REACTION_SECONDS);
    const PlayerPointer catcher = EngagementSelector::PickNearest(context.Players(savers), catchPoint, nullptr, true);
    if (!catcher)
        co_return;
    context.Carrier = catcher;
    // He is behind the ball, but never behind his own line: it would look like a goal.
    const QPointF place = PitchGeometry::ClampToField(
        catchPoint - forward * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap), 1);
    const double dived = REACTION_SECONDS + run.SprintTime(catcher, place);
    if (dived > caught)
        run.Roll(catchPoint, caught = dived);
    run.Move(catcher, place, caught);
    co_await run.Until(caught);
    StepRun::Now(lost);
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
    run.Roll(net, SHOT_SECONDS);
    co_await run.Until(REACTION_SECONDS);
    DeceiveGoalkeeper(run, PitchGeometry::Opposite(scorers), net, 0.75 * SHOT_SECONDS); // before it comes past him
    co_await run.Until(SHOT_SECONDS);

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
    // The others leave them alone.
    for (const PlayerPointer& player : context.Players(PitchGeometry::Opposite(scorers)))
        if (const QPointF away = player->Position() - meeting; Length(away) < DISTANCE_TO_HEAP)
            run.Send(player, PitchGeometry::ClampToField(meeting + Unit(away) * DISTANCE_TO_HEAP),
                     context.RunSpeed() / 2);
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
    const QPointF forward = PitchGeometry::AttackDirection(side);
    // Past the post and over the line, clear of the net.
    const QPointF above = OnGoalLine(side, halfGoal + 2, PitchMeasures::GoalWidth + 2, context.Random) - forward * 2.5;
    // From the side it goes past the nearer post: on its way to the other it would cross the whole goal.
    const double from = context.Ball.BallPosition().y();
    const bool isAbove = std::abs(from) > PitchMeasures::GoalWidth ? from > 0 : context.Random.Chance(0.5);
    const QPointF wide = isAbove ? above : QPointF(above.x(), -above.y());
    const StepRun::Ending rest = run.RestClock();
    const StepRun::Ending lost = TellOfLostShot(run);
    run.Roll(wide, SHOT_SECONDS);
    co_await run.Until(REACTION_SECONDS);
    const PlayerPointer goalkeeper = EngagementSelector::PickGoalkeeper(context.Players(side), wide);
    if (goalkeeper)
    {
        // He goes for it as for any other, but stays in his goal.
        const QPointF post(goalkeeper->Position().x(), std::clamp(wide.y(), -halfGoal, halfGoal));
        run.Move(goalkeeper, ClampDistance(goalkeeper->Position(), post, run.Reach(SHOT_SECONDS)), SHOT_SECONDS);
    }
    co_await run.Until(SHOT_SECONDS);
    StepRun::Now(lost);
    StepRun::Now(rest);

    const QPointF spot = OnGoalLine(side, -halfGoal, halfGoal, context.Random) + forward * 5.5;
    context.Ball.SetToPosition(spot);
    if (!goalkeeper)
        co_return;
    // Nobody brought it there: it is seen again at his feet.
    context.Ball.SetVisible(false);
    run.AtEnd([&context] { context.Ball.SetVisible(true); });
    context.Carrier = goalkeeper;
    const double there = SHOT_SECONDS + run.Duration / 2;
    run.Move(goalkeeper, spot - forward * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap), there);
    co_await run.Until(there);
}
