#pragma once

#include "simulation/events/MatchEvent.h"
#include "simulation/events/MatchEventRegistry.h"

#include <deque>
#include <vector>

struct MatchTransitionEdge;

struct MatchStateNode
{
    MatchState State;
    int Index = 0;                                    // in `MatchStateGraph::Nodes`
    std::vector<const MatchTransitionEdge*> Outgoing; // in the registry's order of events
    std::vector<const MatchTransitionEdge*> Incoming;
};

struct MatchTransitionEdge
{
    MatchEventPointer Event;
    double TimeLength = 0;  // minutes that the event takes from here
    double Probability = 0; // its weight beside the other edges of `From`
    bool IsHighlightOnly = false;
    const MatchStateNode* From = nullptr;
    const MatchStateNode* To = nullptr;
};

/// Every situation that play can reach from a kick-off, and every event that leads from one to another. A state names
/// the event before it, so two nodes have at most one edge between them. Once built, it never changes.
class MatchStateGraph
{
public:
    MatchStateGraph(const MatchState& initialState, const MatchEventRegistry& registry,
                    const SimulationPhysicsConfig& config);
    MatchStateGraph(const MatchStateGraph&) = delete;

    // Deques, since nodes and edges point at each other.
    std::deque<MatchStateNode> Nodes; // in the order in which they were found
    std::deque<MatchTransitionEdge> Edges;

    /// Throws for a state that play cannot reach.
    const MatchStateNode& GetNode(const MatchState& state) const;
    /// The whole graph as text, one line for each node and each edge.
    QString ToString() const;
};
