#pragma once

#include "simulation/data/SimulationStep.h"
#include "simulation/visuals/PlayerAIController.h"

#include <map>

struct MatchVisualContext;

struct ReceiverAssignment
{
    PlayerPointer Receiver;
    QPointF Spot;        // where he should be when the pass arrives
    double Deadline = 0; // game time
    bool StartsOffside = false;
};

/// Knows the coming passes and chooses who will receive them, so that he runs before the ball is played.
class ReceiverAnticipator
{
public:
    explicit ReceiverAnticipator(MatchVisualContext& context) : context(context) {}

    void Tick(const SimulationStep& currentStep);
    /// Null for who is not to receive anything.
    const ReceiverAssignment* TryGetAssignment(const PlayerAIController& player) const;
    PlayerPointer TryGetReceiverFor(const SimulationStep& step) const;

private:
    QPointF RollSpot(const SimulationStep& step, bool startsOffside) const;
    PlayerPointer Choose(const SimulationStep& step, QPointF spot, bool startsOffside) const;
    bool IsFree(const PlayerPointer& player, MatchTime forStep) const;
    bool IsOffside(FieldSide ownSide, const PlayerAIController& player) const;

    static constexpr double SPOT_INSET = 0.25; // of a zone, to each side of its middle

    MatchVisualContext& context;
    std::map<MatchTime, ReceiverAssignment> assignments; // by the time of their steps
};
