#pragma once

#include "engine/events/Event.h"
#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "engine/tasks/Task.h"
#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/match/MatchEventInfoMapper.h"

#include <memory>
#include <optional>
#include <vector>

class MatchSimulationEngine;

/// Stands between the engine and everything that watches a match. One engine plays one half; its steps come out here,
/// each first as it is and then as a typed notice.
class MatchSimulationService
{
public:
    /// The random source decides what does not matter to the result; the match itself follows its seed.
    MatchSimulationService(const SimulationPhysicsConfig& config, IRandom& random, IRestLogger& logger);
    ~MatchSimulationService();

    /// The step that begins now and the few that follow it.
    Event<const SimulationStep&, const std::vector<SimulationStep>&> NextStepReached;
    Event<const SimulationOutput&> SimulationFinished;
    Event<const MatchEventInfo&> MatchEventOccurred;

    /// Makes a new engine for a half. A run that still plays on the former one goes on unheard.
    void StartMatch(const MatchState& initialState, int seed);
    /// Plays a stretch of the half. A continuation begins with a state that was shown already, and keeps quiet about
    /// it.
    Task<> PlayAsync(MatchState state, MatchTime from, MatchTime duration, std::vector<MatchHighlight> highlights,
                     float speed, CancellationToken token, bool isContinuation);
    void Pause();
    void Resume();
    /// In match seconds for each real second.
    void UpdateMatchSpeed(float speed);
    float MatchSpeed() const;
    MatchTime CurrentMatchTime() const;

private:
    void OnStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming);

    const SimulationPhysicsConfig& config;
    IRandom& random;
    IRestLogger& logger;
    MatchEventInfoMapper mapper;
    std::shared_ptr<MatchSimulationEngine> engine;
    Subscriptions relays;
    std::optional<SimulationStep> previousStep;
    bool swallowNextStep = false;
};
