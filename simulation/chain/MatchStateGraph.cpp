/*
 * Explores the play that can follow from one state and stores it as nodes and edges. Beginning
 * with the initial state, it applies the valid events to each node in turn; a result not seen
 * before becomes a new node with a turn of its own, until no more turn up. Each edge keeps the
 * length and weight that its event has in the state it leaves.
 */
#include "simulation/chain/MatchStateGraph.h"

#include "engine/log/EnumName.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

MatchStateGraph::MatchStateGraph(const MatchState& initialState, const MatchEventRegistry& registry,
                                 const SimulationPhysicsConfig& config)
{
    std::unordered_map<MatchState, MatchStateNode*> known;
    const auto find = [&](const MatchState& state) {
        // The lookup adds a null entry for an unknown state, which is then filled through the
        // reference. The index is the size of the list before adding, so it equals the node's
        // place: the initial state has 0.
        MatchStateNode*& node = known[state];
        if (!node)
            node = &Nodes.emplace_back(MatchStateNode{state, int(Nodes.size())});
        return node;
    };
    find(initialState);
    // Nodes found on the way join the end of the list, and so each has its turn once.
    for (std::size_t next = 0; next < Nodes.size(); ++next)
    {
        // Stays valid while `find` adds nodes, as a deque does not move its elements when it grows
        // at the end.
        MatchStateNode& from = Nodes[next];
        for (const MatchEventPointer& event : registry.Events())
        {
            if (!event->IsValid(from.State))
                continue;
            MatchStateNode* to = find(event->Apply(from.State));
            const MatchTransitionEdge& edge = Edges.emplace_back(MatchTransitionEdge{
                event, ToMinutes(event->CalculateDuration(from.State, config)),
                event->ProbabilityIn(from.State, config), event->OccuresAsHighlightOnly(), &from, to});
            to->Incoming.push_back(&edge);
            from.Outgoing.push_back(&edge);
        }
    }
}

const MatchStateNode& MatchStateGraph::GetNode(const MatchState& state) const
{
    const auto node = std::ranges::find(Nodes, state, &MatchStateNode::State);
    if (node == Nodes.end())
        throw std::out_of_range("no play leads to the state " + state.ToString().toStdString());
    return *node;
}

QString MatchStateGraph::ToString() const
{
    QString text =
        QStringLiteral("=== MATCH STATE GRAPH ===\nNodes: %1\nEdges: %2\n\n").arg(Nodes.size()).arg(Edges.size());
    for (const MatchStateNode& node : Nodes)
    {
        const MatchState& state = node.State;
        text +=
            QStringLiteral("Node %1 | Possession=%2, Zone=%3, Phase=%4, LastEvent=%5, HomeSide=%6\n")
                .arg(node.Index)
                .arg(EnumName(state.possession), EnumName(state.fieldZone), EnumName(state.phase),
                     state.LastEvent ? state.LastEvent->ToString() : QStringLiteral("None"), EnumName(state.HomeSide));
        for (const MatchTransitionEdge* edge : node.Outgoing)
            text += QStringLiteral("  -> (%1) Node %2\n").arg(edge->Event->ToString()).arg(edge->To->Index);
        text += '\n';
    }
    return text;
}
