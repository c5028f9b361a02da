#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "simulation/chain/MatchStateGraph.h"

#include <vector>

/// A way through the state graph: the events taken, each beginning where the one before it led.
using MatchPath = std::vector<const MatchTransitionEdge*>;

/// Finds ways through the state graph, and makes them longer by chance until they fill their time.
class PathFinder
{
public:
    static constexpr int MAX_DETOUR_STEPS = 20;
    static constexpr int MAX_EXPANSION_ITERATIONS = 1000;
    static constexpr int MAX_DETOUR_REJECTIONS = 25;

    PathFinder(const MatchStateGraph& graph, IRandom& random, IRestLogger* logger);

    /// The quickest way. Events that only highlights bring stand on it at most as its last. Throws when there is none.
    MatchPath FindBasePath(const MatchStateNode& from, const MatchStateNode& to) const;
    /// How many minutes of play each node lies away, by the node's index.
    std::vector<double> MinutesFrom(const MatchStateNode& from) const { return Explore(from, nullptr).minutes; }
    /// The same by the number of events.
    MatchPath BfsShortestPath(const MatchStateNode& from, const MatchStateNode& to) const;

    /// Puts detours into a path until its last event begins after `minutes`, more or less. The last `lockedTailCount`
    /// nodes stay as they are. A path that keeps refusing detours stays short, by no more than `toleratedLack` where
    /// that can be had.
    void ExpandPath(MatchPath& path, double minutes, int lockedTailCount, double toleratedLack);
    /// An event of the free play that nobody has planned.
    const MatchTransitionEdge& PickFreeRunEdge(const MatchStateNode& node);

    /// Minutes until the path's last event begins.
    static double StampedSpan(const MatchPath& path);

private:
    struct Reach
    {
        std::vector<double> minutes;
        std::vector<const MatchTransitionEdge*> arrivals; // the edge by which a node is reached
    };
    /// Looks no further than `to`, if there is one.
    Reach Explore(const MatchStateNode& from, const MatchStateNode* to) const;
    MatchPath FindDetour(const MatchStateNode& from, const MatchStateNode& to, const MatchStateNode& bannedNode,
                         double slack);
    const MatchTransitionEdge& WeightedPick(const std::vector<const MatchTransitionEdge*>& candidates);

    const MatchStateGraph& graph;
    IRandom& random;
    IRestLogger* logger;
    double shortestEdge = 0;
};
