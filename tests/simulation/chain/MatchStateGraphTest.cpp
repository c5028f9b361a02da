/*
 * Grows a graph of match states from one kick-off and checks its shape: nodes joined by edges,
 * where an edge carries the event that leads from one state to the next. The tests share the
 * graph's registry, so an edge's event can be looked up directly among the registered ones.
 */
#include "simulation/chain/MatchStateGraph.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

class MatchStateGraphTest : public testing::Test
{
protected:
    SeededRandom random{1};
    MatchEventRegistry registry{random};
    SimulationPhysicsConfig config;
    MatchState kickOff = MatchState::HomeKickOff(FieldSide::Left);
    MatchStateGraph graph{kickOff, registry, config};
};

TEST_F(MatchStateGraphTest, AKickOffIsPassedSideways)
{
    const MatchStateNode& first = graph.Nodes.front();
    EXPECT_EQ(first.State, kickOff);
    ASSERT_EQ(first.Outgoing.size(), 1u);
    EXPECT_TRUE(Is<PassHorizontalEvent>(first.Outgoing.front()->Event));
    EXPECT_TRUE(graph.ToString().contains("Node 0 | Possession=Home, Zone=F_22_Mid, Phase=KickOff, LastEvent=None, "
                                          "HomeSide=Left\n  -> (PassHorizontalEvent) Node 1\n"));
}

TEST_F(MatchStateGraphTest, EveryEdgeStandsInItsPlace)
{
    std::size_t outgoing = 0;
    for (const MatchStateNode& node : graph.Nodes)
    {
        outgoing += node.Outgoing.size();
        EXPECT_FALSE(node.Outgoing.empty()) << "play stops at " << qPrintable(node.State.ToString());
        // Starting at -1 lets the event at position 0 pass. Since the order must rise strictly,
        // the same event cannot leave a node twice.
        std::ptrdiff_t last = -1;
        for (const MatchTransitionEdge* edge : node.Outgoing)
        {
            const auto order = std::ranges::find(registry.Events(), edge->Event) - registry.Events().begin();
            EXPECT_GT(order, last);
            last = order;
            EXPECT_EQ(edge->From, &node);
            EXPECT_EQ(std::ranges::count(edge->To->Incoming, edge), 1);
            EXPECT_GE(edge->TimeLength, 0.025 - 1e-9);
        }
    }
    // Edges were counted from the nodes' side; an equal total means that none is stored without
    // being listed at its source.
    EXPECT_EQ(outgoing, graph.Edges.size());
}

TEST_F(MatchStateGraphTest, AllGoalsOfASideLeadToOneKickOff)
{
    // Keyed by the scoring side, taken from the state before the goal. A side without any goal
    // edge would get an empty set here and fail the size check.
    std::map<Possession, std::set<const MatchStateNode*>> kickOffs;
    for (const MatchTransitionEdge& edge : graph.Edges)
        if (Is<GoalEvent>(edge.Event))
            kickOffs[edge.From->State.possession].insert(edge.To);
    EXPECT_EQ(kickOffs[Possession::Home].size(), 1u);
    EXPECT_EQ(kickOffs[Possession::Away].size(), 1u);
}

TEST_F(MatchStateGraphTest, StatesOfTheOtherHalfAreNotInIt)
{
    EXPECT_THROW(graph.GetNode(MatchState::HomeKickOff(FieldSide::Right)), std::out_of_range);
    // The addresses are compared because GetNode must return the graph's own node and not an equal
    // copy.
    EXPECT_EQ(&graph.GetNode(graph.Nodes.back().State), &graph.Nodes.back());
}
