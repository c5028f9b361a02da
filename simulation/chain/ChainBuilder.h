#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "simulation/chain/MatchStateGraph.h"
#include "simulation/chain/PathFinder.h"
#include "simulation/data/SimulationStep.h"

/// Turns the server's highlights into a believable chain of events that passes through each of them at its minute.
///
/// It works on a clock that is `DurationScale` times shorter than the match clock, called raw time here, on which
/// events last as long as they do on a real pitch. The finished chain is stretched back.
class ChainBuilder
{
public:
    static constexpr double MIN_CHAIN_WARP = 0.8;
    static constexpr double MAX_CHAIN_WARP = 1.25;
    static constexpr float GOAL_TRAVEL_SAFETY = 1.15f;

    /// The random source is the match's own. The order in which it is asked fixes the chain of a seed: never change it.
    ChainBuilder(const MatchStateGraph& graph, const SimulationPhysicsConfig& config, IRandom& random,
                 IRestLogger* logger);

    SimulationOutput Simulate(const MatchState& initialState, MatchTime initialTime, MatchTime duration,
                              std::vector<MatchHighlight> highlights);

private:
    using Steps = std::vector<SimulationStep>;

    const MatchStateNode* FindGoalNode(Possession team) const;
    const MatchStateNode* FindPenaltyShotNode(Possession team) const;
    const MatchStateNode* FindIncidentNode(const MatchHighlight& highlight, const MatchStateNode& from, MatchTime time);
    /// A way that fills the time up to where its last event begins. `via` is dropped when there is no time for it.
    Steps SimulateFromTo(const MatchStateNode& from, const MatchStateNode& to, MatchTime exactDuration,
                         MatchTime startingTime, const MatchStateNode* via);
    MatchTime GoalBallTravelGap(const MatchState& shotFrom) const;
    void ReportConsistency(const Steps& steps, const std::vector<MatchHighlight>& highlights, MatchTime from,
                           MatchTime to) const;

    const MatchStateGraph& graph;
    const SimulationPhysicsConfig& config;
    IRandom& random;
    IRestLogger* logger;
    PathFinder paths;
    double scale;
};
