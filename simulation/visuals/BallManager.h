#pragma once

#include "engine/motion/Tween.h"
#include "simulation/visuals/PlayerAIController.h"

class PlayerSpeedMonitor;
struct SimulationPhysicsConfig;

/// The one ball.
class BallManager
{
public:
    ~BallManager() { Stop(); }

    void Initialize() { exists = true; }
    bool Exists() const { return exists; }
    void Dispose() { exists = false, Stop(); }
    void SetSpeedMonitor(PlayerSpeedMonitor* monitor) { speedMonitor = monitor; }

    QPointF BallPosition() const { return position; }
    /// Grows with every `SetToPosition`.
    int Placements() const { return placements; }

    /// Puts it down without rolling it there.
    void SetToPosition(QPointF place, std::source_location site = std::source_location::current());
    Tween MoveTo(QPointF target, double seconds, Ease ease = QEasingCurve::Linear);
    /// The carrier walks to the target, kept so far inside the lines that the ball stays on the pitch, and kicks the
    /// ball ahead of him again and again. Ball and man arrive together.
    void Dribble(PlayerAIController& carrier, QPointF target, double seconds, const SimulationPhysicsConfig& physics);
    const Tween& CurrentMove() const { return move; }
    /// The referee has it, between a whistle and the place where play goes on.
    void SetVisible(bool value) { isVisible = value; }
    bool IsVisible() const { return isVisible; }
    void Stop() { move.Kill(); }

    /// How the ball runs during one touch: away from the foot, and slower until he has caught up.
    static Ease BuildKickEase(double kickSpeed);
    static int CountTouches(double distance, double touchDistance);

private:
    QPointF position;
    int placements = 0;
    bool exists = false;
    bool isVisible = true;
    Tween move;
    PlayerSpeedMonitor* speedMonitor = nullptr;
};
