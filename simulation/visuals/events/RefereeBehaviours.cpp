/*
 * Animates whistles and restarts: offside, fouls, free kicks, penalties, balls that go out,
 * corners, and incidents such as cards and injuries. A Play cuts its step into phases at moments
 * counted in step seconds; before a restart these are usually a move into position and then
 * standing still. The context carries the result on: Carrier names who has the ball next, and the
 * wall that a foul puts into WallMembers is cleared when the free kick ends. What must not outlast
 * an event, such as the offside line or the spotlight, is undone by an ending registered with the
 * run, so it should be registered before the next wait.
 */
#include "simulation/visuals/events/EventVisualBehaviour.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/visuals/MatchFieldViewer.h"

#include <algorithm>

// What the referee whistles for, and how play goes on.

namespace {
using Places = std::vector<std::pair<PlayerPointer, QPointF>>;

// The man with the longest way decides how much time the regrouping needs. No places give 0.
double LongestRun(const MatchVisualContext& context, const Places& places)
{
    double longest = 0;
    for (const auto& [player, place] : places)
        longest = std::max(longest, EventVisualBehaviour::SecondsToRun(context, player, place));
    return longest;
}
}

// Turns the depth of the line back into an x of the pitch. This relies on the attack direction
// being a unit step along x: a depth of 30 for a side that attacks towards negative x gives x =
// -30. A depth that is not finite means that there is no line, and the caller whistles instead.
std::optional<double> OffsideVisualBehaviour::ShowOffsideLineFor(const MatchVisualContext& context,
                                                                 const PlayerAIController& flagged)
{
    const OffsideLinePlanner::Line& line = context.OffsideLines.Of(flagged.Side());
    if (!std::isfinite(line.Depth))
        return std::nullopt;
    const QPointF forward = PitchGeometry::AttackDirection(flagged.Side());
    const double x = line.Depth * forward.x();
    const double depth = QPointF::dotProduct(flagged.Position(), forward);
    const auto number = [](double value) { return QString::number(value, 'f', 2); };
    context.Logger.Info(QStringLiteral("[OffsideLine] player=#%1 side=%2 attackDirX=%3 posX=%4 radius=%5 lineX=%6 "
                                       "lineDepth=%7 playerDepth=%8 margin=%9 ")
                            .arg(flagged.Number)
                            .arg(EnumName(flagged.Side()))
                            .arg(forward.x(), 0, 'f', 0)
                            .arg(number(flagged.Position().x()), number(PlayerAIController::VisualRadius), number(x),
                                 number(line.Depth), number(depth), number(depth - line.Depth)) +
                        "source=" + EnumName(line.Source));
    context.Field.ShowOffsideLineAt(x, flagged.Position().y());
    return x;
}

Task<> OffsideVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    if (run.Duration <= 0)
        co_return;
    // The multiplier says how much longer the step is than its play. With 4 and a step of 8 s the
    // pass ends at 2 s and 6 s are left for the restart. The floor of 1 keeps the pass within the
    // step.
    const double passEnd = run.Duration / std::max(double(context.Physics.RestartHoldMultiplier), 1.0);
    const PassVisualBehaviour::PassPlan plan = co_await PassVisualBehaviour::PreparePassAsync(run, step, passEnd, true);
    const PlayerPointer flagged = plan.Receiver;

    // The moment in which the ball leaves the foot decides, so everybody freezes in it.
    run.AtEnd([&context] { context.Field.HideOffsideLine(); });
    run.HoldBrains();
    std::optional<double> line;
    if (flagged)
    {
        // He is the carrier only until the taker of the restart replaces him below.
        context.Carrier = flagged;
        PassVisualBehaviour::LogReceiver(context, flagged->Side(), plan);
        line = ShowOffsideLineFor(context, *flagged);
        context.Contests.ReleaseJog();
        context.InSpotlight = flagged;
        run.AtEnd([&context] { context.InSpotlight = nullptr; });
        const QPointF forward = PitchGeometry::AttackDirection(flagged->Side());
        // The ball is brought to him and not he to the ball: if he moved now, he would no longer
        // stand where the line was measured.
        const QPointF feet = PitchGeometry::ClampToField(
            flagged->Position() + forward * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap));
        run.MakeTime(run.FlightTime(feet), passEnd);
        run.Roll(feet, passEnd);
        co_await run.Until(passEnd);
    }
    const QPointF ballSpot = context.Ball.BallPosition();
    // Reached both without a flagged man and with a line that could not be drawn.
    if (!line)
    {
        context.Logger.Warn(QStringLiteral("[OffsideLine] no line drawn; falling back to the whistle"));
        context.Field.FlashWhistleAt(WhistleType::Double, ballSpot);
    }
    // A wall left from an earlier foul has no place in this restart.
    context.WallMembers.clear();
    const StepRun::Ending pause = run.PauseEngine();
    // Held for 1.2 s at nominal speed, 0.6 s at double speed, and at fourfold speed 0.5 s instead
    // of 0.3 s, so that it can still be read. The window for the restart below is still
    // run.Duration - passEnd: the hold is not deducted from it.
    co_await run.WaitAside(std::max(FLAG_HOLD_SECONDS / std::max(context.MatchSpeed, 0.01), LEAST_HOLD_SECONDS));
    // Hidden and faded out while the engine still rests, so that nobody moves under a visible
    // line. The ending registered above covers a run that does not get this far.
    context.Field.HideOffsideLine();
    co_await run.WaitAside(context.Field.OffsideLineFadeOutDuration());
    // Ended here and not with the run, because the taker and the flagged man still have to move in
    // this step.
    StepRun::Now(pause);

    const PlayerPointer taker = EngagementSelector::PickNearest(
        context.Players(MatchStateGeometry::GetPossessingSide(step.matchState)), ballSpot);
    if (!taker)
        co_return;
    context.Carrier = taker;
    const QPointF place =
        CarrierHoldPoint(taker, ballSpot, MatchStateGeometry::GetForwardDirection(step.matchState), context);
    // Only the moving part is needed: for the rest of the window the taker stands at the ball.
    const double move = SplitRestartWindow(context, run.Duration - passEnd, SecondsToRun(context, taker, place)).first;
    run.Move(taker, place, passEnd + move);
    if (flagged && line)
    {
        const QPointF forward = PitchGeometry::AttackDirection(flagged->Side());
        // Back to his own side of the line, at the same y. With a line at 30, an attack towards
        // positive x and a radius of 1 he goes to 30 - (1 + 1.5) = 27.5. He gets as much time as
        // the taker and may stop short of it.
        const QPointF behind(*line - forward.x() * (PlayerAIController::VisualRadius + RETREAT_CLEARANCE),
                             flagged->Position().y());
        run.Move(flagged,
                 PitchGeometry::ClampToField(ClampDistance(flagged->Position(), behind, context.RunSpeed() * move)),
                 passEnd + move);
    }
    co_await run.Until(run.Duration);
}

// For a penalty foul the box is shrunk by the ball's radius before clamping, so that the whole
// ball lies inside. For a plain foul a spot outside the box stays as it is, and one inside is
// moved out through the front edge.
QPointF FoulVisualBehaviour::ConstrainFoulSpot(const MatchVisualContext& context, const MatchState& state, QPointF spot)
{
    const QRectF box = MatchStateGeometry::GetPenaltyBoxRect(state, context.Physics.PenaltyAreaDepthFraction);
    constexpr double ball = PitchMeasures::BallRadius;
    if (Is<PenaltyFoulEvent>(state.LastEvent))
        return ClampInto(spot, box.adjusted(ball, ball, -ball, -ball));
    if (!box.contains(spot))
        return spot;
    const double forward = MatchStateGeometry::GetForwardDirection(state).x();
    // The front edge is the one that the attackers reach first. With an attack towards positive x,
    // a box that begins at 36 and a ball radius of 0.1, the spot goes to x = 35.9; y stays.
    return {(forward < 0 ? box.right() : box.left()) - forward * ball, spot.y()};
}

// Three choices in order: the man whom a following incident names, the planned opponent if he can
// sprint there in time, and the nearest defender. The first is taken however far away he is, which
// is why the caller makes time for the slowest. The result may be null.
PlayerPointer FoulVisualBehaviour::ChooseFouler(const MatchVisualContext& context, const SimulationStep& step,
                                                QPointF foulSpot, double seconds)
{
    const FieldSide side = MatchStateGeometry::GetDefendingSide(step.matchState);
    // Who is booked for it should be seen doing it.
    const PlayerPointer culprit = context.IncidentBodyAfter(step, side);
    if (culprit)
        return culprit;
    const PlayerPointer planned = context.Contests.TryGetEngagerFor(step);
    if (planned && context.CanReachInTime(*planned, foulSpot, StepRun::SPRINT * seconds))
        return planned;
    return EngagementSelector::PickNearest(context.Players(side), foulSpot);
}

Task<> FoulVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const MatchState& state = step.matchState;
    // Who is hurt in it had the ball. When that comes out only now, it is played to him first.
    if (const PlayerPointer hurt = context.IncidentBodyAfter(step, MatchStateGeometry::GetPossessingSide(state)))
        context.Carrier = hurt;
    const PlayerPointer victim = context.Carrier;
    if (!victim || run.Duration <= 0)
        co_return;
    const QPointF forward = MatchStateGeometry::GetForwardDirection(state);
    const QPointF ballStart = context.Ball.BallPosition();
    const QPointF center = PitchGeometry::GetZoneCenter(state.fieldZone);
    const QSizeF zone = PitchGeometry::ZoneSize();
    const double onwards = context.Random.Range(0.0, zone.width() / 2);
    const double aside = context.Random.Range(-zone.height() / 2, zone.height() / 2);
    // The middle between the victim and a random point level with or ahead of the zone's centre.
    // That keeps his way short and still takes him towards the zone.
    const QPointF candidate = (victim->Position() + center + QPointF(forward.x() * onwards, aside)) / 2;
    // Half of the time for play; the ball rolls on in the other half. With a multiplier of 4 and a
    // step of 8 s the contact comes at 1 s, the ball rolls until 2 s, and 6 s are left for the
    // restart.
    const double contest = run.Duration / (2 * std::max(1.0, double(context.Physics.RestartHoldMultiplier)));
    const QPointF spot =
        ConstrainFoulSpot(context, state, ClampDistance(victim->Position(), candidate, run.Reach(contest)));
    const PlayerPointer fouler = ChooseFouler(context, step, spot, contest);
    if (!fouler)
        co_return;
    // Fouler, victim and ball are all due at the same moment, so the slowest of them counts.
    run.MakeTime(std::max({run.SprintTime(fouler, spot), run.SprintTime(victim, spot), run.FlightTime(spot)}), contest);
    run.Roll(spot, contest);
    run.Move(victim, CarrierHoldPoint(victim, spot, forward, context), contest);
    run.Move(fouler, CarrierHoldPoint(fouler, spot, -forward, context), contest);
    co_await run.Until(contest);

    context.Field.FlashWhistleAt(WhistleType::Long, spot);
    // It rolls on in its old direction for half the way that it has come, 4 after a way of 8,
    // unless that is more than it can cover in half the contact time. The curve lets it slow down.
    run.Roll(ClampDistance(spot, spot + (spot - ballStart) / 2, StepRun::BALL_SPEED * context.MatchSpeed * contest / 2),
             2 * contest, QEasingCurve::OutSine);
    co_await run.Until(2 * contest);

    // Put back after rolling on, since the free kick is taken where the foul happened.
    context.Ball.SetToPosition(spot);
    context.WallMembers = DefensiveWallPlanner::Plan(context, state, spot, fouler);
    // The victim goes 8 back behind the ball. The fouler, if he is not in the wall, goes 10 the
    // other way, towards his own goal.
    Places places{{victim, PitchGeometry::ClampPlayerPath(spot, spot - forward * CARRIER_RETREAT_DISTANCE, 2)}};
    for (const WallAssignment& member : context.WallMembers)
        places.emplace_back(member.Player, member.Slot);
    // A fouler in the wall already has his slot; a second entry would send him to two places.
    if (std::ranges::find(context.WallMembers, fouler, &WallAssignment::Player) == context.WallMembers.end())
        places.emplace_back(fouler,
                            PitchGeometry::ClampPlayerPath(spot, spot + forward * INTERCEPTOR_RETREAT_DISTANCE, 2));
    // One moment for all of them, taken from the longest way, so that they come to rest together.
    const double move = SplitRestartWindow(context, run.Duration - 2 * contest, LongestRun(context, places)).first;
    for (const auto& [player, place] : places)
        run.Move(player, place, 2 * contest + move);
    run.HoldBrains();
    co_await run.Until(run.Duration);
}

Task<> FreeKickVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer taker = context.Carrier;
    const PlayerList& team = context.Players(MatchStateGeometry::GetPossessingSide(step.matchState));
    // It takes a taker and another man to play to.
    if (!taker || team.size() < 2 || run.Duration <= 0)
        co_return;
    const QPointF forward = MatchStateGeometry::GetForwardDirection(step.matchState);
    const QPointF target =
        PitchGeometry::RandomPointIn(PitchGeometry::ZoneArea(step.matchState.fieldZone), context.Random);
    PlayerPointer receiver = EngagementSelector::PickNearest(context.Support.Supporters(), target, taker.get());
    if (!receiver)
        receiver = EngagementSelector::PickNearest(team, target, taker.get());
    if (!receiver)
        co_return;
    run.AtEnd([&context] { context.WallMembers.clear(); });
    run.HoldBrains();
    // In the first half the taker steps onto the resting ball and the receiver runs to his place;
    // in the second half the ball travels to him.
    const double kick = run.Duration / 2;
    const QPointF wanted = CarrierHoldPoint(receiver, target, forward, context);
    // Too far away to get there, he has the ball played shorter.
    const QPointF reached = ClampDistance(receiver->Position(), wanted, run.Reach(kick));
    run.Move(taker, CarrierHoldPoint(taker, context.Ball.BallPosition(), forward, context), kick);
    run.Move(receiver, reached, kick);
    co_await run.Until(kick);
    // Changed only at the kick, because until then the ball is the taker's.
    context.Carrier = receiver;
    run.Roll(target + (reached - wanted), run.Duration);
    run.Move(receiver, reached, run.Duration); // He may have been called elsewhere.
    co_await run.Until(run.Duration);
}

// Only prepares the penalty: clears the area, places ball and taker, and whistles. The shot is not
// part of it, so the step ends with the taker at the ball.
Task<> PenaltyKickVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer taker = context.Carrier;
    if (!taker || run.Duration <= 0)
        co_return;
    const MatchState& state = step.matchState;
    const FieldSide attackers = MatchStateGeometry::GetPossessingSide(state);
    const FieldSide defenders = PitchGeometry::Opposite(attackers);
    const QPointF spot = MatchStateGeometry::GetPenaltySpot(state);
    const double forward = MatchStateGeometry::GetForwardDirection(state).x();
    // The edge of the zone that faces away from the goal. With a zone centre at x = 44, a width of
    // 17 and an attack towards positive x it lies at 44 - 8.5 = 35.5; for the other direction it
    // is mirrored to -35.5.
    const double line =
        PitchGeometry::GetZoneCenter(state.fieldZone).x() - forward * PitchGeometry::ZoneSize().width() / 2;
    const PlayerPointer goalkeeper =
        EngagementSelector::PickGoalkeeper(context.Players(defenders), PitchGeometry::GoalCenter(defenders));

    Places places;
    // Multiplying by forward makes one test fit both directions: a positive product means past the
    // line, on the goal's side. Those men step straight back to 2 behind it, at their own y. Taker
    // and goalkeeper are exempt; if no goalkeeper was found, that exempts nobody.
    for (const FieldSide side : {attackers, defenders})
        for (const PlayerPointer& player : context.Players(side))
            if (player != taker && player != goalkeeper && (player->Position().x() - line) * forward > 0)
                places.emplace_back(player, QPointF(line - forward * CLEARANCE_MARGIN, player->Position().y()));
    // The taker is in the list as well, so that his way counts towards the longest run.
    places.emplace_back(taker, CarrierHoldPoint(taker, spot, {forward, 0}, context));
    const double move = SplitRestartWindow(context, run.Duration, LongestRun(context, places)).first;
    run.HoldBrains();
    for (const auto& [player, place] : places)
        run.Move(player, place, move);
    run.Roll(spot, move);
    co_await run.Until(move);
    // Whistled when the time for moving is over; what is left of the step is the standstill before
    // the shot.
    context.Field.FlashWhistleAt(WhistleType::Single, spot);
    co_await run.Until(run.Duration);
}

// The time at the speed of a shot, held between a quarter and half of the step: in a step of 8 s
// the ball lands between 2 s and 4 s, and the rest is left for the restart. It measures from the
// ball's present position, so it must be called before the ball is rolled. Without a duration
// there are no bounds to apply and the plain time is returned.
double OutVisualBehaviour::LandingMoment(const StepRun& run, QPointF landing)
{
    const MatchVisualContext& context = run.Context;
    const double seconds = Distance(context.Ball.BallPosition(), landing) / std::max(RollShotSpeed(context), 0.01);
    return run.Duration > 0
               ? std::clamp(seconds, MIN_FLIGHT_FRACTION * run.Duration, MAX_FLIGHT_FRACTION * run.Duration)
               : seconds;
}

Task<> OutVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer kicker = context.Carrier;
    if (!kicker)
        co_return;
    const FieldSide throwers = MatchStateGeometry::GetPossessingSide(step.matchState);
    const QPointF center = PitchGeometry::GetZoneCenter(step.matchState.fieldZone);
    // The touchline on the side of the zone's centre; a centre at y = 0 counts as the negative
    // side.
    const QPointF outward(0, center.y() > 0 ? 1 : -1);
    const QPointF spot(center.x(), outward.y() * PitchMeasures::Width / 2);
    // Beyond the line, so that the ball is clearly out: with a zone 20 high it lands 7 outside.
    const QPointF landing = spot + outward * PitchGeometry::ZoneSize().height() * OUT_OVERSHOOT_FRACTION;
    const QPointF ballStart = context.Ball.BallPosition();
    const double out = LandingMoment(run, landing);

    run.Roll(landing, out);
    // Somebody runs after it, in vain.
    if (const PlayerPointer chaser = EngagementSelector::PickNearest(context.Players(PitchGeometry::Opposite(throwers)),
                                                                     (ballStart + landing) / 2, kicker.get()))
    {
        // He heads for a point that the ball has already passed. With a part of 0.5 and a landing
        // at 2 s, a ball at even pace is there after 1 s and he after 1.3 to 1.6 s. At most he
        // takes 0.6 * 1.6 = 0.96 of the flight, so his run is over before the ball lands.
        const double part = context.Random.Range(0.4, 0.6);
        const double seconds = part * out * context.Random.Range(1.3, 1.6);
        const QPointF end = PitchGeometry::ClampPlayerPath(ballStart, ballStart + (landing - ballStart) * part, 2);
        run.Move(chaser, ClampDistance(chaser->Position(), end, seconds * context.RunSpeed()), seconds);
    }
    co_await run.Until(out);

    context.Ball.SetToPosition(spot);
    // Chosen only after the flight, from where the throwers stand by then.
    const PlayerPointer taker = EngagementSelector::PickNearest(context.Players(throwers), spot);
    if (!taker)
        co_return;
    context.Carrier = taker;
    // Outside the line, so that the ball lies between him and the pitch.
    const QPointF place = spot + outward * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap);
    run.Move(taker, place,
             out + SplitRestartWindow(context, run.Duration - out, SecondsToRun(context, taker, place)).first);
    co_await run.Until(run.Duration);
}

/// Nobody waits for a corner where he happens to be: attackers go to the posts and the spot, each with a man who marks
/// him from the goal's side.
static void FillTheBox(StepRun& run, FieldSide attackers, double nearSide, const PlayerPointer& taker)
{
    MatchVisualContext& context = run.Context;
    const double forward = PitchGeometry::AttackDirection(attackers).x();
    // Working lists from which each chosen man is removed, so that nobody is sent to two places.
    // The attackers keep their defenders and goalkeeper back; of the other side only the
    // goalkeeper is left out.
    PlayerList free, markers;
    for (const PlayerPointer& player : context.Players(attackers))
        if (player != taker && player->Role() != PlayerRole::Goalkeeper && player->Role() != PlayerRole::Defender)
            free.push_back(player);
    std::ranges::copy_if(context.Players(PitchGeometry::Opposite(attackers)), std::back_inserter(markers),
                         [](const PlayerPointer& player) { return player->Role() != PlayerRole::Goalkeeper; });
    // The list must not be empty, because the result of the search is dereferenced at once; both
    // calls below are guarded. The man is copied before the erase, which invalidates the iterator.
    const auto takeNearest = [](PlayerList& from, QPointF spot) {
        const auto nearest = std::ranges::min_element(
            from, {}, [&](const PlayerPointer& man) { return Distance(man->Position(), spot); });
        const PlayerPointer taken = *nearest;
        from.erase(nearest);
        return taken;
    };
    // Metres from the goal line, and across towards the corner.
    for (const QPointF place : {QPointF(5, 5), QPointF(11, 1), QPointF(6, -5), QPointF(14, -7), QPointF(18, 8)})
    {
        // The places are filled in their order, so with fewer than five men the last ones stay
        // empty.
        if (free.empty())
            return;
        // Counted back from the goal line, with y mirrored to the side of the corner. On a pitch
        // 105 long, with an attack towards positive x and the corner at negative y, the place (6,
        // -5) becomes (46.5, 5) before the random shift, which is the far side.
        const QPointF spot(forward * (PitchMeasures::Length / 2 - place.x() - context.Random.Range(-1.0, 1.0)),
                           nearSide * (place.y() + context.Random.Range(-1.0, 1.0)));
        const auto send = [&run](const PlayerPointer& man, QPointF to) {
            run.Move(man, ClampDistance(man->Position(), to, run.Reach(run.Duration)), run.Duration);
        };
        send(takeNearest(free, spot), spot);
        // The marker stands 3.2 nearer to the goal line. Even at the foremost place with the
        // largest shift, 4 from the line, he stays 0.8 in front of it. When the markers run out,
        // the attackers still go.
        if (!markers.empty())
            send(takeNearest(markers, spot), spot + QPointF(forward * 3.2, 0));
    }
}

Task<> CornerVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const FieldSide attackers = MatchStateGeometry::GetPossessingSide(step.matchState);
    const QPointF forward = PitchGeometry::AttackDirection(attackers);
    const double side = PitchGeometry::GetZoneCenter(step.matchState.fieldZone).y() > 0 ? 1 : -1;
    // Between post and corner, so that the ball never crosses the line inside the goal: a goal 8
    // wide on a pitch 68 wide gives 4 to 34 from the middle.
    const double exit = context.Random.Range(PitchMeasures::GoalWidth / 2, PitchMeasures::Width / 2);
    const QPointF flag(forward.x() * PitchMeasures::Length / 2, side * PitchMeasures::Width / 2);
    // Chosen before the box is filled, as he has to be left out there.
    const PlayerPointer taker = EngagementSelector::PickNearest(context.Players(attackers), flag);
    if (!taker)
        co_return;
    const QPointF landing =
        QPointF(flag.x(), side * exit) + forward * PitchGeometry::ZoneSize().width() * OUT_OVERSHOOT_FRACTION;
    const double out = OutVisualBehaviour::LandingMoment(run, landing);
    run.Roll(landing, out);
    // Ordered before the wait, so that the men have the whole step for their ways and not only the
    // time after the ball has landed.
    FillTheBox(run, attackers, side, taker);
    co_await run.Until(out);

    context.Ball.SetToPosition(flag);
    context.Carrier = taker;
    const QPointF place = CarrierHoldPoint(taker, flag, forward, context);
    run.Move(taker, place,
             out + SplitRestartWindow(context, run.Duration - out, SecondsToRun(context, taker, place)).first);
    co_await run.Until(run.Duration);
}

void IncidentVisualBehaviour::SendOff(MatchVisualContext& context, const PlayerPointer& body, double walkSeconds)
{
    const PlayerList& team = context.Players(body->Side());
    // The ball has to pass to a teammate before he goes, or the next event would begin with a
    // carrier who is leaving. The second search, with its last argument set, is made only when the
    // first finds nobody.
    if (context.Carrier == body)
    {
        const QPointF ball = context.Ball.BallPosition();
        context.Carrier = EngagementSelector::PickNearest(team, ball, body.get());
        if (!context.Carrier)
            context.Carrier = EngagementSelector::PickNearest(team, ball, body.get(), true);
    }
    context.Field.SendOff(body->Side(), body->SlotIndex, walkSeconds);
}

Task<> IncidentVisualBehaviour::Play(MatchVisualContext& context, SimulationStep step, CancellationToken token)
{
    StepRun run(context, token);
    const PlayerPointer body = context.TryResolveIncident(step);
    // Throws std::bad_cast for an event of another kind, even when no body was found, so only
    // incidents may be played here.
    const auto& event = dynamic_cast<const IncidentEvent&>(*step.LastEvent());
    if (!body)
    {
        context.Logger.Warn(
            QStringLiteral("[IncidentVisual] %1 id=%2 names no body on the pitch — whistle only")
                .arg(event.ToString(), step.HighlightId ? QString::number(*step.HighlightId) : QString()));
        context.Field.FlashWhistleAt(WhistleType::Single, context.Ball.BallPosition());
        co_return;
    }
    run.HoldBrains();
    context.InSpotlight = body;
    run.AtEnd([&context] { context.InSpotlight = nullptr; });
    context.Field.FlashWhistleAt(WhistleType::Single, body->Position());
    // An injury shows no card, but it can still take the player off below.
    if (event.HighlightType() != MatchHighlight::HighlightType::Injury)
        context.Field.FlashCardAt(event.RemovesPlayer() ? CardColor::Red : CardColor::Yellow, body);
    if (event.RemovesPlayer())
    {
        body->IsLeaving = true;
        // In a step of 6 s the card is up for 2 s, and the remaining 4 s are handed to SendOff for
        // his walk. The ending holds its own copy of the body and of that time, so it does not
        // depend on the variables here.
        const double card = run.Duration * CARD_SHARE;
        // He goes in any case, also when the next event comes early.
        const StepRun::Ending leaving =
            run.AtEnd([&context, body, seconds = run.Duration - card] { SendOff(context, body, seconds); });
        co_await run.Until(card);
        StepRun::Now(leaving);
    }
    co_await run.Until(run.Duration);
}
