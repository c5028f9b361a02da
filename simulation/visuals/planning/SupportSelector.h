#pragma once

#include "simulation/visuals/PlayerAIController.h"

struct MatchVisualContext;

/// The few men near the ball carrier: those who offer him help, and those who mark him. Both groups change only as much
/// as they must.
class SupportSelector
{
public:
    explicit SupportSelector(MatchVisualContext& context) : context(context) {}

    void Tick();
    const PlayerList& Supporters() const { return supporters; }
    const PlayerList& Markers() const { return markers; }
    bool IsSupporting(const PlayerAIController& player) const;

private:
    void Rebuild(PlayerList& members, const PlayerList& team, const SupportGroupParams& group) const;
    bool IsEligible(const PlayerPointer& player) const;

    MatchVisualContext& context;
    PlayerList supporters;
    PlayerList markers;
};
