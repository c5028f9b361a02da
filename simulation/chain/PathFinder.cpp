/*
 * Finds ways through the state graph and lengthens them to fill a given time. Shortest ways are
 * searched by minutes or by number of events and use no random draws, while detours and free play
 * are drawn by edge weight. Padding swaps one edge of a path for a detour between the same two
 * nodes, again and again, until the time is nearly filled or it gives up.
 */
#include "simulation/chain/PathFinder.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <queue>
#include <stdexcept>
#include <tuple>

namespace {
using Edges = std::vector<const MatchTransitionEdge*>;

// A highlight-only edge counts only as the last one into the goal. Without a goal none of them may
// be followed.
bool MayFollow(const MatchTransitionEdge& edge, const MatchStateNode* goal)
{
    return !edge.IsHighlightOnly || edge.To == goal;
}

/// `arrivals` holds, for each node, the edge by which it was reached.
MatchPath ReconstructPath(const Edges& arrivals, const MatchStateNode& from, const MatchStateNode& to)
{
    MatchPath path;
    // Walks back from the end, so each node on the way needs an arrival. When both nodes are the
    // same, the path is empty.
    for (const MatchStateNode* node = &to; node != &from; node = path.back()->From)
        path.push_back(arrivals[std::size_t(node->Index)]);
    std::ranges::reverse(path);
    return path;
}

Edges FreeEdges(const MatchStateNode& node)
{
    Edges edges;
    std::ranges::copy_if(node.Outgoing, std::back_inserter(edges), [](auto* edge) { return !edge->IsHighlightOnly; });
    return edges;
}
}

// The graph must hold at least one edge, for the shortest is looked up at once. It later serves as
// the tolerance of the padding.
PathFinder::PathFinder(const MatchStateGraph& graph, IRandom& random, IRestLogger* logger)
    : graph(graph),
      random(random),
      logger(logger),
      shortestEdge(std::ranges::min(graph.Edges, {}, &MatchTransitionEdge::TimeLength).TimeLength)
{
}

PathFinder::Reach PathFinder::Explore(const MatchStateNode& from, const MatchStateNode* to) const
{
    // Equal distances come out in the order in which they went in, so that a graph gives one answer only.
    using Entry = std::tuple<double, int, const MatchStateNode*>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> queue;
    Reach reach{std::vector(graph.Nodes.size(), std::numeric_limits<double>::infinity()), Edges(graph.Nodes.size())};
    // Differs for each entry, so the comparison never gets as far as the node's address.
    int sequence = 0;
    reach.minutes[std::size_t(from.Index)] = 0;
    queue.emplace(0, sequence, &from);
    while (!queue.empty())
    {
        // A node may be queued more than once. Its outdated entry changes nothing, as lengths are
        // read from `reach` and must improve.
        const MatchStateNode* node = std::get<2>(queue.top());
        queue.pop();
        // The goal's minutes are final once it comes out; those of nodes still queued may not be.
        if (node == to)
            break;
        for (const MatchTransitionEdge* edge : node->Outgoing)
        {
            const auto next = std::size_t(edge->To->Index);
            const double length = reach.minutes[std::size_t(node->Index)] + edge->TimeLength;
            if (!MayFollow(*edge, to) || length >= reach.minutes[next])
                continue;
            reach.minutes[next] = length;
            reach.arrivals[next] = edge;
            queue.emplace(length, ++sequence, edge->To);
        }
    }
    return reach;
}

MatchPath PathFinder::FindBasePath(const MatchStateNode& from, const MatchStateNode& to) const
{
    const Reach reach = Explore(from, &to);
    if (std::isinf(reach.minutes[std::size_t(to.Index)]))
        throw std::logic_error(QStringLiteral("FindBasePath: no path from %1 to %2 — graph is broken")
                                   .arg(from.State.ToString(), to.State.ToString())
                                   .toStdString());
    return ReconstructPath(reach.arrivals, from, to);
}

MatchPath PathFinder::BfsShortestPath(const MatchStateNode& from, const MatchStateNode& to) const
{
    Edges arrivals(graph.Nodes.size());
    std::vector<const MatchStateNode*> queue{&from};
    for (std::size_t next = 0; next < queue.size(); ++next)
    {
        const MatchStateNode* node = queue[next];
        if (node == &to)
            return ReconstructPath(arrivals, from, to);
        for (const MatchTransitionEdge* edge : node->Outgoing)
        {
            const MatchTransitionEdge*& arrival = arrivals[std::size_t(edge->To->Index)];
            // An arrival marks a node as seen. The start has none and is tested by itself, or it
            // would be queued again.
            if (arrival || edge->To == &from || !MayFollow(*edge, &to))
                continue;
            arrival = edge;
            queue.push_back(edge->To);
        }
    }
    throw std::logic_error(QStringLiteral("BfsShortestPath: %1 is unreachable from %2 — graph may be disconnected")
                               .arg(to.State.ToString(), from.State.ToString())
                               .toStdString());
}

double PathFinder::StampedSpan(const MatchPath& path)
{
    double span = 0;
    // Leaves out the last edge, as the stamps do: 0.2, 0.3 and 0.4 give 0.5. Writing `i + 1` keeps
    // the unsigned size of an empty path from wrapping.
    for (std::size_t i = 0; i + 1 < path.size(); ++i)
        span += path[i]->TimeLength;
    return span;
}

void PathFinder::ExpandPath(MatchPath& path, double minutes, int lockedTailCount, double toleratedLack)
{
    const MatchStateNode& target = *path.back()->To;
    const int locked = std::max(1, lockedTailCount);
    int rejections = 0;
    for (int iteration = 0; iteration < MAX_EXPANSION_ITERATIONS; ++iteration)
    {
        const double span = StampedSpan(path);
        // The last `locked - 1` edges are left alone. With 5 edges and 2 locked there are 4
        // places, 0 to 3; with 1 locked even the last edge may be swapped, for a detour that ends
        // at the same node.
        const int places = int(path.size()) + 1 - locked;
        if (minutes - span <= shortestEdge || places <= 0)
            return;
        const auto place = path.begin() + random.Range(0, places);
        const MatchPath detour = FindDetour(*(*place)->From, *(*place)->To, target, minutes - span);
        if (detour.size() > 1)
        {
            MatchPath longer(path.begin(), place);
            longer.insert(longer.end(), detour.begin(), detour.end());
            longer.insert(longer.end(), place + 1, path.end());
            // The new span may exceed the time by one shortest edge at most; otherwise the old
            // path stays.
            if (StampedSpan(longer) <= minutes + shortestEdge)
            {
                path = std::move(longer);
                rejections = 0;
                continue;
            }
        }
        if (++rejections < MAX_DETOUR_REJECTIONS)
            continue;
        rejections = 0;
        // A full run of rejections ends the padding only if the lack is tolerable. With 5.5
        // minutes to fill and 1.5 tolerated, a span of 4.2 is accepted, while one of 3.5 starts a
        // new count.
        if (minutes - span > toleratedLack)
            continue;
        if (logger && detour.size() > 1)
            logger->Warn(
                QStringLiteral("[SimEngine] padding gave up after %1 rejected detours, leaving the chain short: "
                               "span %2 raw-min vs budget %3 (%4)")
                    .arg(MAX_DETOUR_REJECTIONS)
                    .arg(span, 0, 'f', 3)
                    .arg(minutes, 0, 'f', 3)
                    .arg(span - minutes, 0, 'f', 3));
        return;
    }
    if (logger)
        logger->Error(
            QStringLiteral("[SimEngine] ExpandPath: could not reach %1 min after %2 iterations — graph may lack "
                           "enough cycles to fill this duration; the chain stays short")
                .arg(minutes, 0, 'f', 3)
                .arg(MAX_EXPANSION_ITERATIONS));
}

MatchPath PathFinder::FindDetour(const MatchStateNode& from, const MatchStateNode& to, const MatchStateNode& bannedNode,
                                 double slack)
{
    MatchPath path;
    const MatchStateNode* node = &from;
    double walked = 0;
    for (int step = 0; step < MAX_DETOUR_STEPS; ++step)
    {
        if (node == &to)
            return path;
        const Edges all = FreeEdges(*node);
        Edges candidates = all;
        // Otherwise the first step could be the very edge that is to be replaced.
        if (step == 0 && candidates.size() >= 2)
            std::erase_if(candidates, [&](auto* edge) { return edge->To == &to; });
        // Keeps the walk from passing through the end of the whole path too early. If the bans
        // leave no edge, the pick below ignores them.
        if (&bannedNode != &to)
            std::erase_if(candidates, [&](auto* edge) { return edge->To == &bannedNode; });
        const MatchTransitionEdge& edge = WeightedPick(candidates.empty() ? all : candidates);
        walked += edge.TimeLength;
        // The edge that exceeds the slack is not taken, and the way is closed from the node before
        // it. If this happens at once, the result may be just the old edge, which the caller
        // rejects.
        if (walked > slack)
            break;
        path.push_back(&edge);
        node = edge.To;
    }
    const MatchPath rest = BfsShortestPath(*node, to);
    path.insert(path.end(), rest.begin(), rest.end());
    return path;
}

const MatchTransitionEdge& PathFinder::PickFreeRunEdge(const MatchStateNode& node)
{
    const Edges free = FreeEdges(node);
    // Highlight-only edges are taken only when nothing else leaves the node.
    return WeightedPick(free.empty() ? node.Outgoing : free);
}

const MatchTransitionEdge& PathFinder::WeightedPick(const Edges& candidates)
{
    double sum = 0;
    for (const MatchTransitionEdge* edge : candidates)
        sum += edge->Probability;
    // Without weights each edge is equally likely. The list must not be empty.
    if (sum <= 0)
        return *candidates[std::size_t(random.Range(0, int(candidates.size())))];
    const double drawn = sum * random.Value();
    double passed = 0;
    for (const MatchTransitionEdge* edge : candidates)
    {
        passed += edge->Probability;
        // With weights 1 and 3 and a random value of 0.5, 2 is drawn: the running sum 1 does not
        // pass it, 4 does, and the second edge is taken.
        if (passed > drawn)
            return *edge;
    }
    // Catches a draw that no running sum has passed, as rounding may cause.
    return *candidates.back();
}
