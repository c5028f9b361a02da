#pragma once

#include "simulation/visuals/events/StepRun.h"

#include <utility>

// How each kind of event looks. A behaviour keeps nothing: all that it knows is in its run.

/// What they share.
struct EventVisualBehaviour
{
    static constexpr double MAX_RESTART_MOVE_SHARE = 0.75;
    /// Every shot flies for that long, at any speed of the match: nobody can tell a goal from its flight.
    static constexpr double SHOT_SECONDS = 0.4;
    static constexpr double REACTION_SECONDS = 0.15; // until the goalkeeper sees where it goes
    /// What has arrived lies there for at least that long.
    static constexpr double SEEN_SECONDS = 0.15;

    /// Divides the time before a restart into moving there and standing still.
    static std::pair<double, double> SplitRestartWindow(const MatchVisualContext& context, double positioningWindow,
                                                        double requiredMoveDuration);
    /// Where he stands when the ball that he holds lies on the spot. He comes from where he is now.
    static QPointF CarrierHoldPoint(const PlayerPointer& carrier, QPointF ballSpot, QPointF fallbackDirection,
                                    const MatchVisualContext& context);
    static double SecondsToRun(const MatchVisualContext& context, const PlayerPointer& player, QPointF target)
    {
        return Distance(player->Position(), target) / std::max(context.RunSpeed(), 0.01);
    }
    /// On the screen.
    static double RollShotSpeed(const MatchVisualContext& context);
};

struct PassVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);

    struct PassPlan
    {
        PlayerPointer Receiver; // Nobody: there is no pass.
        QPointF Target;
        double Release = 0;     // when the ball leaves the passer
        bool Committed = false; // He has known for a while that it will come to him.
    };
    /// The passer steps onto the ball, which leaves him at the plan's release.
    static Task<PassPlan> PreparePassAsync(StepRun& run, SimulationStep step, double arrival,
                                           bool possessionAlreadyFlipped);
    static void LogReceiver(const MatchVisualContext& context, FieldSide side, const PassPlan& plan);

private:
    static PlayerPointer ChooseReceiver(const MatchVisualContext& context, FieldSide side, const QRectF& zone);
};
struct InterceptedPassVisualBehaviour : EventVisualBehaviour
{
    static constexpr double PASS_LEG_SHARE = 0.6;
    static constexpr double CUT_OUT_GAP_RADII = 2;
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct DribbleVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct LoseBallVisualBehaviour : EventVisualBehaviour
{
    static constexpr double MIN_APPROACH_SHARE = 0.35;
    static constexpr double MAX_APPROACH_SHARE = 0.65;
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};

struct OffsideVisualBehaviour : EventVisualBehaviour
{
    static constexpr double RETREAT_CLEARANCE = 1.5;
    static constexpr double FLAG_HOLD_SECONDS = 1.2; // at nominal speed
    static constexpr double LEAST_HOLD_SECONDS = 0.5;
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);

private:
    /// The line's x; none when there is nothing to draw.
    static std::optional<double> ShowOffsideLineFor(const MatchVisualContext& context,
                                                    const PlayerAIController& flagged);
};

struct ShootVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct SaveVisualBehaviour : EventVisualBehaviour
{
    static constexpr double CATCH_FRACTION = 0.8; // of the way to the goal line
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct GoalVisualBehaviour : EventVisualBehaviour
{
    static constexpr double celebrationShakeDuration = 1.5; // at nominal speed
    static constexpr double MIN_CELEBRATION_PACE_FACTOR = 0.75;
    static constexpr double MAX_CELEBRATION_PACE_FACTOR = 1;
    static constexpr double DISTANCE_TO_HEAP = 13.5; // that the others keep
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);

private:
    static QPointF ChooseMeeting(const MatchVisualContext& context, FieldSide scorers);
    static void Tremble(const PlayerPointer& player, double seconds, IRandom& random);
};
struct KickOffVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
    /// Sends everybody to his place; how long the last one takes.
    static double LineUp(StepRun& run, const MatchState& state);
};

struct FoulVisualBehaviour : EventVisualBehaviour
{
    static constexpr double INTERCEPTOR_RETREAT_DISTANCE = 10;
    static constexpr double CARRIER_RETREAT_DISTANCE = 8;
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
    /// A plain foul happens outside the penalty box, the other kind inside.
    static QPointF ConstrainFoulSpot(const MatchVisualContext& context, const MatchState& state, QPointF spot);

private:
    static PlayerPointer ChooseFouler(const MatchVisualContext& context, const SimulationStep& step, QPointF foulSpot,
                                      double seconds);
};
struct FreeKickVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct PenaltyKickVisualBehaviour : EventVisualBehaviour
{
    static constexpr double CLEARANCE_MARGIN = 2;
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};

/// The ball leaves the pitch over a line and is put down again: what throw-ins and corners share.
struct OutVisualBehaviour : EventVisualBehaviour
{
    static constexpr double MIN_FLIGHT_FRACTION = 0.25;
    static constexpr double MAX_FLIGHT_FRACTION = 0.5;
    static constexpr double OUT_OVERSHOOT_FRACTION = 0.35; // of a zone's width
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
    /// When the ball lands there, in seconds of the step.
    static double LandingMoment(const StepRun& run, QPointF landing);
};
struct CornerVisualBehaviour : EventVisualBehaviour
{
    static constexpr double OUT_OVERSHOOT_FRACTION = 0.25; // of a zone's length
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};
struct GoalKickOutVisualBehaviour : EventVisualBehaviour
{
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);
};

struct IncidentVisualBehaviour : EventVisualBehaviour
{
    static constexpr double CARD_SHARE = 1.0 / 3; // of the step, before he goes
    static Task<> Play(MatchVisualContext& context, SimulationStep step, CancellationToken token);

private:
    static void SendOff(MatchVisualContext& context, const PlayerPointer& body, double walkSeconds);
};

struct EventVisualBehaviourRegistry
{
    using Behaviour = Task<> (*)(MatchVisualContext&, SimulationStep, CancellationToken);
    /// An event of an unknown kind shows nothing.
    static Behaviour GetFor(const MatchEvent& event);
};
