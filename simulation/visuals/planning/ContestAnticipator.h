#pragma once

#include "simulation/data/SimulationStep.h"
#include "simulation/visuals/PlayerAIController.h"

#include <map>
#include <optional>

struct MatchVisualContext;

struct ContestAssignment
{
    PlayerPointer Engager;
    QPointF Spot;        // where he waits for the ball
    double Deadline = 0; // game time
};

/// Knows the next duel for the ball and sends a challenger there before it begins, so that he who closes in is he who
/// then tackles.
class ContestAnticipator
{
public:
    explicit ContestAnticipator(MatchVisualContext& context) : context(context) {}

    void Tick(const SimulationStep& currentStep);
    /// The challenger of this duel, unless he has the ball himself by now.
    PlayerPointer TryGetEngagerFor(const SimulationStep& step) const;
    bool IsCommitted(const PlayerAIController& player) const;
    /// Lets him stop where he is.
    void ReleaseJog();

private:
    /// False when nobody is sent anywhere.
    bool SendSomebody(const SimulationStep& currentStep);
    const SimulationStep* UpcomingContest() const;
    PlayerPointer Choose(FieldSide side, QPointF center, QPointF direction, MatchTime step) const;
    bool IsInWall(const PlayerPointer& player) const;
    bool DriveTowards(const ContestAssignment& assignment);

    static constexpr double PACE_DRIFT_TOLERANCE = 0.2; // Nobody breaks his stride for less.

    MatchVisualContext& context;
    std::map<MatchTime, ContestAssignment> assignments; // by the time of their steps
    PlayerPointer activeEngager;
    Tween activeJog;
    double activePace = 0;
};
