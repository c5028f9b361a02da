/*
 * Moves one man over the pitch and lets him choose his own targets while nobody else directs him.
 * Moves ordered through MoveTo, MoveAtSpeed or SetPath and the walks started by Think write the
 * same position, so a new order has to end the earlier one. Tick drives the thinking and keeps a
 * man engaged for a short time after a move. SetupBrain comes before any thought, since it creates
 * the behaviours that Think picks from.
 */
#include "simulation/visuals/PlayerAIController.h"

#include "engine/frames/FrameLoop.h"
#include "engine/random/Random.h"
#include "simulation/visuals/brains/PlayerBrainContext.h"
#include "simulation/visuals/show/PlayerSpeedMonitor.h"

#include <QFileInfo>

#include <algorithm>

QString SourceLabel(const std::source_location& site)
{
    // "Task<> Pass::Play(Context &, Step)" is known as "Play".
    const QString signature = QString::fromUtf8(site.function_name()).section('(', 0, 0);
    const QString member = signature.section("::", -1).section(' ', -1);
    return QStringLiteral("%1.%2:%3").arg(QFileInfo(site.file_name()).baseName(), member).arg(site.line());
}

double PlayerAIController::PlayerRunSpeed() const
{
    return context.Physics().PlayerRunSpeed;
}

double PlayerAIController::PlayerWalkSpeed() const
{
    return context.Physics().PlayerWalkSpeed;
}

void PlayerAIController::SetupBrain(PlayerRole newRole, FieldSide newSide)
{
    role = newRole;
    side = newSide;
    behaviours = PlayerBehaviourFactory::Create(role, context.Tuning());
    receiverBehaviour = std::make_unique<ReceiverRunBehaviour>(context.Tuning());
    StopBrainMovement();
    hasBrain = true;
    thinksAt = FrameLoop::Current().GameTime() + context.NextThought();
}

// Neither registers nor reports the move: MoveTo hands it to Register, while Think keeps it as
// brainMove.
Tween PlayerAIController::Walk(QPointF target, double seconds)
{
    return Tween::To<QPointF>([this] { return position; }, [this](const QPointF& place) { position = place; }, target,
                              std::max(seconds, 0.0))
        .SetEase(QEasingCurve::Linear);
}

Tween PlayerAIController::MoveTo(QPointF target, double seconds, CallSite site)
{
    // The label is built only while speeds are watched, which spares the string work otherwise.
    if (context.SpeedMonitor())
        Report(Distance(position, target), seconds, false, SourceLabel(site));
    const Tween move = Walk(target, seconds);
    Register(move);
    return move;
}

Tween PlayerAIController::MoveAtSpeed(QPointF target, double speed, CallSite site)
{
    return SetPath({target}, speed, site);
}

// The path needs at least one point, as the tween reads the leg from the current position to it.
// The speed is used as given; MatchSpeed is not applied here, unlike in Think.
Tween PlayerAIController::SetPath(std::vector<QPointF> path, double speed, CallSite site)
{
    path.insert(path.begin(), position);
    double length = 0;
    for (std::size_t i = 1; i < path.size(); ++i)
        length += Distance(path[i - 1], path[i]);
    if (context.SpeedMonitor())
        Report(length, speed, true, SourceLabel(site));
    // The tween runs over metres walked, so the speed stays even across legs of different length.
    // On (0, 0), (3, 0), (3, 4), 5 m walked leaves 2 m for the second leg: (3, 2).
    const Tween move = Tween::Float(0, length, length / std::max(speed, 0.01), [this, path](const double& walked) {
                           double left = walked;
                           std::size_t next = 1;
                           // Stops at the last leg, so that rounding at the end cannot lead past
                           // the final point.
                           while (next + 1 < path.size() && left > Distance(path[next - 1], path[next]))
                           {
                               left -= Distance(path[next - 1], path[next]);
                               ++next;
                           }
                           position = ClampDistance(path[next - 1], path[next], left);
                       }).SetEase(QEasingCurve::Linear);
    Register(move);
    return move;
}

void PlayerAIController::Register(const Tween& move)
{
    StopBrainMovement();
    // Without this the old tween would go on writing the position, and its handle would be lost
    // below.
    externalMove.Kill();
    externalMove = move;
}

void PlayerAIController::Freeze()
{
    brainMove.Kill();
    externalMove.Kill();
}

bool PlayerAIController::IsEngaged() const
{
    return IsMoving() || FrameLoop::Current().GameTime() < engagedUntil;
}

// Callers check first that there is a speed monitor. The second number is seconds for MoveTo and
// metres a second for the others, which the flag tells apart.
void PlayerAIController::Report(double distance, double durationOrSpeed, bool isSpeedBased, const QString& source)
{
    lastMoveSource = source;
    context.SpeedMonitor()->ReportMoveIssued(*this, source, float(distance), float(durationOrSpeed), isSpeedBased);
}

void PlayerAIController::Tick()
{
    const double now = FrameLoop::Current().GameTime();
    // Renewed in each tick of a move, before the brain is looked at. With a grace of 0.5, a man
    // last seen moving at 10.0 stays engaged until 10.5.
    if (IsMoving())
        engagedUntil = now + context.Tuning().EngageGraceSeconds;
    if (!hasBrain || now < thinksAt)
        return;
    // Set before the checks below, so a thought that is not allowed now is dropped, and the next
    // chance comes one interval later.
    thinksAt = now + context.NextThought();
    if (!context.IsPaused() && !IsEngaged() && context.Carrier().get() != this)
        Think();
}

void PlayerAIController::Think()
{
    const PlayerBrainState state = context.StateOf(*this);
    // A receiver's run goes before everything else, whatever the role or the team in possession.
    const IPlayerMovementBehaviour& behaviour = state.HasReceiverRun               ? *receiverBehaviour
                                                : context.IsTeamInPossession(side) ? *behaviours.Attacking
                                                                                   : *behaviours.Defending;
    QPointF target = behaviour.GetTargetPosition(state);
    // A receiver keeps his exact target because he has to meet the ball there; the goalkeeper is
    // not pushed aside either.
    if (!state.HasReceiverRun && role != PlayerRole::Goalkeeper)
        target = context.MakeRoom(*this, target);
    const double distance = Distance(position, target);
    // Tiny corrections are left out, and a walk already under way goes on to its old target.
    if (distance <= context.Tuning().Deadzone)
        return;
    double speed = PlayerWalkSpeed();
    if (state.HasReceiverRun)
    {
        // Just fast enough for the deadline: 12 m with 2 seconds left asks for 6 m/s, kept between
        // walking and running speed. After the deadline the floor of 0.01 avoids a division by
        // zero and leads to running speed. The walking speed must not exceed the running speed, as
        // std::clamp requires.
        const double left = std::max(state.ReceiverDeadline - FrameLoop::Current().GameTime(), 0.01);
        speed = std::clamp(distance / left, PlayerWalkSpeed(), PlayerRunSpeed());
    }
    // Applied after the clamp, so both limits grow with the speed of the match.
    speed *= context.MatchSpeed();
    if (context.SpeedMonitor())
        Report(distance, speed, true,
               state.HasReceiverRun ? QStringLiteral("PlayerAIController.BrainLoop(receiver-run)")
                                    : QStringLiteral("PlayerAIController.BrainLoop(walk)"));
    brainMove.Kill();
    brainMove = Walk(target, distance / std::max(speed, 0.01));
}
