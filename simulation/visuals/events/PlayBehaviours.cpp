/*
 * Animates open play as coroutines that spread one simulation step over its duration: completed
 * passes, passes that are cut out, dribbles and lost duels. A Play builds a StepRun, picks the
 * men, gives them and the ball targets with deadlines in step seconds, and awaits those moments.
 * The events are linked by context.Carrier: it says who has the ball when an event begins, and
 * passes and duels hand it over there for the next one. PreparePassAsync is the common first part
 * of a pass and may come back without a receiver, so its callers test for that before they go on.
 */
#include "simulation/visuals/events/EventVisualBehaviour.h"

#include "engine/log/EnumName.h"
#include "simulation/visuals/MatchFieldViewer.h"

#include <algorithm>

// Open play: passes, dribbles and duels.

namespace {
/// A random point around him, as far as the zone goes.
QPointF RollNear(QPointF origin, double least, double most, const QRectF& zone, IRandom& random)
{
    // The distance is drawn evenly between least and most, so points lie denser near the inner
    // radius. Clamping comes last, which means that at the edge of the zone the result can be
    // closer to the origin than least.
    const double angle = random.Range(0.0, 2 * M_PI);
    return ClampInto(origin + QPointF(std::cos(angle), std::sin(angle)) * random.Range(least, most), zone);
}

/// Those who may receive the ball where they stand. Nobody: then anybody may.
PlayerList FilterOnside(const MatchVisualContext& context, FieldSide side, const PlayerList& players)
{
    PlayerList onside;
    std::ranges::copy_if(players, std::back_inserter(onside), [&](const PlayerPointer& player) {
        return !context.OffsideLines.IsBeyond(side, player->Position(), 0);
    });
    // The fallback means that a caller can still get a man beyond the line; only an empty input
    // gives an empty list.
    return onside.empty() ? players : onside;
}
}

PlayerPointer PassVisualBehaviour::ChooseReceiver(const MatchVisualContext& context, FieldSide side, const QRectF& zone)
{
    // Drawn once, so that the supporters and then the whole side are measured against the same
    // point. The side is searched only when the supporters yield nobody.
    const QPointF somewhere = PitchGeometry::RandomPointIn(zone, context.Random);
    for (const PlayerList* players : {&context.Support.Supporters(), &context.Players(side)})
        if (const PlayerPointer found = EngagementSelector::PickNearest(FilterOnside(context, side, *players),
                                                                        somewhere, context.Carrier.get()))
            return found;
    return nullptr;
}

// Chooses the receiver, lets the passer step up and fixes the target only afterwards. Arrival is
// the moment at which the ball is due; if it is not positive, or nobody is found, the plan has a
// null Receiver and no move has been ordered. Rolling the ball and moving the receiver are left to
// the caller.
Task<PassVisualBehaviour::PassPlan> PassVisualBehaviour::PreparePassAsync(StepRun& run, SimulationStep step,
                                                                          double arrival, bool possessionAlreadyFlipped)
{
    MatchVisualContext& context = run.Context;
    // After an interception or an offside the state already gives possession to the other team.
    // Callers pass true then, so that the receiver is still sought in the team that passes.
    const FieldSide side = MatchStateGeometry::GetActingSide(step.matchState, possessionAlreadyFlipped);
    const QRectF zone = PitchGeometry::ZoneArea(step.matchState.fieldZone);
    const PlayerPointer passer = context.Carrier;
    PassPlan plan;
    if (arrival <= 0)
        co_return plan;
    plan.Receiver = context.Receivers.TryGetReceiverFor(step);
    // A planned receiver who is the passer himself counts as none, and the fallback chooses
    // somebody.
    plan.Committed = plan.Receiver && plan.Receiver != passer;
    if (!plan.Committed)
        plan.Receiver = ChooseReceiver(context, side, zone);
    if (!plan.Receiver)
        co_return plan;

    if (passer)
    {
        // With a fraction of 0.3 and an arrival at 2 s the ball leaves at 0.6 s and has 1.4 s to
        // fly. A fraction of 1 leaves no time to fly, so a caller that divides up the flight has
        // to check it. Without a passer the release stays 0.
        plan.Release = arrival * std::clamp(double(context.Physics.BallReachCatchUpFraction), 0.0, 1.0);
        const QPointF forward = PitchGeometry::AttackDirection(side);
        const QPointF atBall = CarrierHoldPoint(passer, context.Ball.BallPosition(), forward, context);
        run.MakeTime(run.SprintTime(passer, atBall), plan.Release);
        run.Move(passer, atBall, plan.Release);
        co_await run.Until(plan.Release);
    }
    // Read after the wait, because he may have run on while the passer stepped up.
    const QPointF place = plan.Receiver->Position();
    const double reach = (arrival - plan.Release) * context.RunSpeed();
    // A committed man gets the ball in a ring around him, one chosen just now at a random point of
    // the zone. Both are then limited to what he can run during the flight: 1.4 s at a speed of 7
    // gives 9.8.
    const QPointF wanted = plan.Committed ? RollNear(place, context.Physics.ReceiverPassRingMin,
                                                     context.Physics.ReceiverPassRingMax, zone, context.Random)
                                          : PitchGeometry::RandomPointIn(zone, context.Random);
    plan.Target = PitchGeometry::ClampReachableInRect(place, wanted, zone, reach);
    co_return plan;
}

// Depth is measured along the attack direction, so a larger value is further forward for either
// side. A depth of 30.5 against a line at 29 gives a margin of 1.5 and a warning. The plan must
// have a receiver.
void PassVisualBehaviour::LogReceiver(const MatchVisualContext& context, FieldSide side, const PassPlan& plan)
{
    if (!context.LogOffside)
        return;
    const OffsideLinePlanner::Line& line = context.OffsideLines.Of(side);
    const double depth = QPointF::dotProduct(plan.Receiver->Position(), PitchGeometry::AttackDirection(side));
    const double margin = depth - line.Depth;
    const QString text =
        QStringLiteral("[Offside] receiver=#%1 beyond=%2 depth=%3 line=%4 margin=%5 source=%6 origin=%7")
            .arg(plan.Receiver->Number)
            .arg(margin > 0 ? QStringLiteral("True") : QStringLiteral("False"))
            .arg(depth, 0, 'f', 1)
            .arg(line.Depth, 0, 'f', 1)
            .arg(margin, 0, 'f', 1)
            .arg(EnumName(line.Source), plan.Committed ? QStringLiteral("committed") : QStringLiteral("fallback"));
    if (margin > 0)
        context.Logger.Warn(text);
    else
        context.Logger.Info(text);
}

Task<> PassVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PassPlan plan = co_await PreparePassAsync(run, step, run.Duration, false);
    if (!plan.Receiver)
        co_return;
    context.Carrier = plan.Receiver; // The ball is his, even in flight.
    LogReceiver(context, plan.Receiver->Side(), plan);
    const QPointF forward = MatchStateGeometry::GetForwardDirection(step.matchState);
    const QPointF wanted = CarrierHoldPoint(plan.Receiver, plan.Target, forward, context);
    // Too far away to get there, he has the ball played shorter.
    const QPointF reached = ClampDistance(plan.Receiver->Position(), wanted, run.Reach(run.Duration));
    // Shifted by as much as he falls short, so that the ball still ends at his feet: if he wanted
    // x = 20 and reaches 17, a target at 20.5 becomes 17.5.
    const QPointF target = plan.Target + (reached - wanted);
    run.MakeTime(run.FlightTime(target), run.Duration);
    run.Roll(target, run.Duration);
    run.Move(plan.Receiver, reached, run.Duration);
    co_await run.Until(run.Duration);
}

Task<> InterceptedPassVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const FieldSide winners = MatchStateGeometry::GetPossessingSide(step.matchState);
    if (run.Duration <= 0 || context.Players(winners).empty())
        co_return;
    // However it ends, the ball is theirs.
    run.AtEnd([&context, winners] {
        // Registered before the first wait, so that it also covers the returns below, when there
        // is no receiver or no interceptor. An interceptor who already has the ball keeps it.
        if (!context.Carrier || context.Carrier->Side() != winners)
            context.Carrier = EngagementSelector::PickNearest(context.Players(winners), context.Ball.BallPosition());
    });
    // Of a step of 2 s the pass takes 1.2 s; in the other 0.8 s the interceptor carries the ball
    // away.
    const double passEnd = PASS_LEG_SHARE * run.Duration;
    const PassVisualBehaviour::PassPlan plan = co_await PassVisualBehaviour::PreparePassAsync(run, step, passEnd, true);
    const double flight = passEnd - plan.Release;
    if (!plan.Receiver || flight <= 0)
        co_return;

    const double legalSpeed = context.RunSpeed();
    const double reach = flight * legalSpeed;
    const QPointF ballStart = context.Ball.BallPosition();
    const QPointF carryDirection = MatchStateGeometry::GetCarryDirection(step.matchState, true);
    // Whoever is planned for this duel goes first. Otherwise one is sought around the middle of
    // the pass.
    PlayerPointer interceptor = context.Contests.TryGetEngagerFor(step);
    if (!interceptor)
        interceptor = EngagementSelector::PickInterceptor(context.Players(winners), (ballStart + plan.Target) / 2,
                                                          carryDirection, reach);
    if (!interceptor)
        co_return;
    context.Carrier = interceptor;

    const QPointF cutOut = PitchGeometry::ClampToField(CutOutSolver::Solve(
        ballStart, plan.Target, interceptor->Position(), reach, CUT_OUT_GAP_RADII * PlayerAIController::VisualRadius));
    // Limited once more, since the place where he stands is not the cut-out point itself and may
    // lie beyond his reach.
    const QPointF atBall =
        ClampDistance(interceptor->Position(), CarrierHoldPoint(interceptor, cutOut, -carryDirection, context), reach);
    run.MakeTime(run.FlightTime(cutOut), passEnd);
    run.Roll(cutOut, passEnd);
    run.Move(interceptor, atBall, passEnd);
    // He still runs onto a pass that never arrives.
    const QPointF vain = CarrierHoldPoint(plan.Receiver, plan.Target, carryDirection, context);
    run.Move(plan.Receiver, ClampDistance(plan.Receiver->Position(), vain, run.Reach(passEnd)), passEnd);
    co_await run.Until(passEnd);

    const QPointF forward = MatchStateGeometry::GetForwardDirection(step.matchState);
    // Ball and man share this limit, so that the ball does not run away from him.
    const double carryReach = legalSpeed * (run.Duration - passEnd);
    const QPointF ballEnd = PitchGeometry::ClampPlayerPath(cutOut, cutOut + forward * carryReach, 2);
    run.Roll(ballEnd, run.Duration);
    run.Move(
        interceptor,
        ClampDistance(interceptor->Position(), CarrierHoldPoint(interceptor, ballEnd, forward, context), carryReach),
        run.Duration);
    co_await run.Until(run.Duration);
}

Task<> DribbleVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer carrier = context.Carrier;
    if (!carrier || run.Duration <= 0)
        co_return;
    const QRectF zone = PitchGeometry::ZoneArea(step.matchState.fieldZone);
    // The target lies in the step's zone and no further than he can run in the step. The carrier
    // stays the same.
    run.Dribble(carrier,
                PitchGeometry::RollReachableInRect(carrier->Position(), zone, run.Duration * context.RunSpeed(),
                                                   context.Random),
                run.Duration);
    co_await run.Until(run.Duration);
}

Task<> LoseBallVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer loser = context.Carrier;
    const PlayerList& winners = context.Players(MatchStateGeometry::GetPossessingSide(step.matchState));
    if (!loser || winners.empty() || run.Duration <= 0)
        co_return;
    // The loser's direction. The winner gets its opposite, as he takes the ball back the other
    // way.
    const QPointF carry = MatchStateGeometry::GetCarryDirection(step.matchState, true);
    const QPointF start = loser->Position();
    const QPointF center = PitchGeometry::GetZoneCenter(step.matchState.fieldZone);
    const QSizeF zone = PitchGeometry::ZoneSize();
    const double onwards = context.Random.Range(0.0, zone.width() / 2);
    const double aside = context.Random.Range(-zone.height() / 2, zone.height() / 2);
    // Where he would have gone, and still goes.
    const QPointF loserEnd =
        PitchGeometry::ClampPlayerPath(start, {center.x() + carry.x() * onwards, center.y() + aside}, 2);

    const double legalSpeed = context.RunSpeed();
    // Counts on the longest approach allowed: 2 s at a speed of 7 gives 2 * 7 * 0.65 = 9.1.
    const double reach = run.Duration * legalSpeed * MAX_APPROACH_SHARE;
    PlayerPointer winner = context.Contests.TryGetEngagerFor(step);
    if (!winner)
        winner = EngagementSelector::PickInterceptor(winners, start, carry, reach);
    if (!winner)
        co_return;
    context.Carrier = winner;

    // Halfway along the loser's path, but pulled towards the winner if that is out of his reach.
    const QPointF contest = ClampDistance(winner->Position(), (start + loserEnd) / 2, reach);
    const QPointF winnerSpot = CarrierHoldPoint(winner, contest, -carry, context);
    // The winner's run decides when they meet, within 35 to 65 percent of the step. In a step of 2
    // s a run of 0.3 s is stretched to 0.7 s, and one of 1.8 s is cut to 1.3 s, so that time is
    // left for the carry.
    const double contestEnd = std::clamp(SecondsToRun(context, winner, winnerSpot), MIN_APPROACH_SHARE * run.Duration,
                                         MAX_APPROACH_SHARE * run.Duration);
    const double carryReach = legalSpeed * (run.Duration - contestEnd);
    run.Roll(contest, contestEnd);
    run.Move(loser, ClampDistance(start, CarrierHoldPoint(loser, contest, carry, context), contestEnd * legalSpeed),
             contestEnd);
    run.Move(winner, winnerSpot, contestEnd);
    co_await run.Until(contestEnd);

    const QPointF ballEnd = PitchGeometry::ClampPlayerPath(contest, contest - carry * carryReach, 2);
    // Measured from where he stands after the duel, not from his start, so that the second leg
    // keeps to the running speed too.
    run.Move(loser, ClampDistance(loser->Position(), loserEnd, carryReach), run.Duration);
    run.Move(winner, ClampDistance(winner->Position(), CarrierHoldPoint(winner, ballEnd, -carry, context), carryReach),
             run.Duration);
    run.Roll(ballEnd, run.Duration);
    co_await run.Until(run.Duration);
}
