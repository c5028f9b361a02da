/*
 * Checks the shapes behind the walkout's light and its breaking pack as plain numbers, without a
 * screen. The light classes write strips into a GlowMesh, whose vertices are counted and measured
 * here; the shards are cut by Prepare, which must come before cells or flights are asked for.
 * Chance is either switched off, seeded, or met with conditions that hold for any draw.
 */
#include "engine/random/Random.h"
#include "ui/packs/walkout/light/CircuitTraces.h"
#include "ui/packs/walkout/light/HelixRibbons.h"
#include "ui/packs/walkout/light/OutlineTrace.h"
#include "ui/packs/walkout/shatter/PackShards.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {
void ExpectNear(QPointF point, QPointF wanted, double tolerance = 0.1)
{
    EXPECT_NEAR(point.x(), wanted.x(), tolerance);
    EXPECT_NEAR(point.y(), wanted.y(), tolerance);
}
// Positive when b turns from a in one sense, negative in the other. Half of it is the signed area
// of the triangle between a, b and the origin.
double Cross(QPointF a, QPointF b)
{
    return a.x() * b.y() - a.y() * b.x();
}
}

TEST(WalkoutGeometryTest, AStripFadesAtItsCaps)
{
    GlowMesh mesh;
    // One point has no direction, so it adds nothing.
    mesh.AddStrip({{{0, 0}, 10, qRgb(1, 2, 3)}}, 6);
    EXPECT_TRUE(mesh.Vertices().empty());
    // Two points and two caps are four stations of two vertices each, 8 in all, with three quads
    // of two triangles between them. Width 10 puts the edges at -5 and 5, and caps of 6 stretch
    // the strip from -6 to 106.
    mesh.AddStrip({{{0, 0}, 10, qRgb(1, 2, 3)}, {{100, 0}, 10, qRgb(1, 2, 3)}}, 6);
    ASSERT_EQ(mesh.Vertices().size(), 8u);
    EXPECT_EQ(mesh.Triangles().size(), 6u);
    ExpectNear(mesh.Vertices().front().Position, {-6, -5});
    EXPECT_EQ(mesh.Vertices().front().Color, qRgba(1, 2, 3, 0));
    ExpectNear(mesh.Vertices().back().Position, {106, 5});
    ExpectNear(mesh.Vertices().back().Texture, {1, 1});
    // The first station is the clear cap; the second, from vertex 2 on, has the full colour.
    EXPECT_EQ(mesh.Vertices()[2].Color, qRgb(1, 2, 3));
}

TEST(WalkoutGeometryTest, CircuitsGrowByTheirLength)
{
    std::vector<QPointF> path;
    // Points are fractions of the area, so the pieces are 10 and 20 long. Half of 30 is 15: the
    // whole first piece and 5 of the second.
    CircuitTraces::BuildGrownPath({{0, 0}, {0.1, 0}, {0.3, 0}}, {0, 0, 100, 100}, 0.5, path);
    ASSERT_EQ(path.size(), 3u);
    ExpectNear(path.back(), {15, 0});

    CircuitTraces circuits;
    GlowMesh mesh;
    const auto count = [&](double growEnd, double fadeEnd, double playhead) {
        // Growth begins at 0.5. Ending there as well leaves no time to grow, so the trace is whole
        // at once. Counts don't add up from call to call, since Build starts the mesh afresh.
        circuits.traces = {{{{0, 0}, {1, 0}}, 0.5, growEnd, 1, fadeEnd}};
        circuits.Build(mesh, {0, 0, 100, 100}, playhead, 1);
        return mesh.Vertices().size();
    };
    EXPECT_EQ(count(0.5, 0, 0), 16u) << "whole from the first frame: a glow and a core of four stations each";
    EXPECT_EQ(count(1.0, 0, 0.5), 0u);
    EXPECT_EQ(count(1.0, 0, 0.6), 16u);
    EXPECT_EQ(count(1.0, 2, 2), 0u) << "faded";
}

TEST(WalkoutGeometryTest, ACometRunsAroundTheOutline)
{
    GlowMesh mesh;
    OutlineTrace trace;
    // Has to come before Sample, which takes no area of its own and follows the outline laid here.
    trace.Build(mesh, {0, 0, 100, 40}, {.Head = 0.5, .Length = 0.001, .Intensity = 1}, 0);
    EXPECT_EQ(mesh.Vertices().size(), 2u * 10u) << "three points and two caps, twice";
    ASSERT_EQ(trace.Outline().size(), 180u);
    ExpectNear(trace.Sample(0), {50, 0});
    ExpectNear(trace.Sample(1), trace.Sample(0));
    EXPECT_LT(trace.Sample(0.1).x(), 50) << "to the left first";
    double least = 100;
    for (const QPointF point : trace.Outline())
        least = std::min(least, point.x());
    EXPECT_NEAR(least, 0, 0.1);
    // The way round is 120 + 40π = 245.7, a quarter of it 61.4. From the top middle that is 30 of
    // straight edge and 31.4 of arc, which ends at the leftmost point.
    ExpectNear(trace.Sample(0.25), {0, 20}, 1); // its ends are half circles: the radius is half the height
    trace.reverse = true;
    EXPECT_GT(trace.Sample(0.1).x(), 50);
    // A closed ring has no caps: its 180 points and the first one again make 181 stations, drawn
    // twice.
    trace.Build(mesh, {0, 0, 100, 40}, {}, 1);
    EXPECT_EQ(mesh.Vertices().size(), 2u * 2u * 181u) << "the loop closes";
}

TEST(WalkoutGeometryTest, RibbonsWindUpAroundTheCard)
{
    HelixRibbons ribbons;
    double depth;
    ExpectNear(ribbons.Evaluate(ribbons.paths[0], {}, 0, depth), {996.1, -552.2});
    EXPECT_NEAR(depth, -0.342, 0.001);
    ExpectNear(ribbons.Evaluate(ribbons.paths[0], {}, 0.5, depth), {-603.7, -175.4});
    EXPECT_NEAR(depth, -0.423, 0.001);
    // The second ribbon mirrors the first, with the same distance on the other side.
    EXPECT_NEAR(ribbons.Evaluate(ribbons.paths[1], {}, 0.5, depth).x(), 603.7, 0.1);
    // Fades between 1.45 and 1.8 s; 1.625 is halfway.
    for (const auto& [playhead, visible] :
         {std::pair(0.0, 1.0), std::pair(1.45, 1.0), std::pair(1.625, 0.5), std::pair(1.8, 0.0)})
        EXPECT_NEAR(ribbons.RibbonVisibility(ribbons.paths[0], playhead), visible, 1e-6) << playhead;

    const auto height = [&](double playhead) { // of what can be seen of both halves
        double low = 1e9, high = -1e9;
        for (const bool front : {false, true})
        {
            GlowMesh mesh;
            ribbons.front = front;
            ribbons.Build(mesh, {}, playhead, 1);
            // Clear vertices still have a place but can't be seen, and would make the trail seem
            // longer.
            for (const GlowMesh::Vertex& vertex : mesh.Vertices())
                if (qAlpha(vertex.Color) > 0)
                {
                    low = std::min(low, vertex.Position.y());
                    high = std::max(high, vertex.Position.y());
                }
        }
        return high - low;
    };
    EXPECT_GT(height(1.2), 1.2 * height(1.7)) << "the trail grows shorter";
}

TEST(WalkoutGeometryTest, ThePackBreaksIntoCellsWithoutGaps)
{
    UnseededRandom random;
    PackShards pack;
    const QRectF area(0, 0, 1000, 1400);
    for (const int count : {10, 15, 21})
    {
        pack.Prepare(area, count, random);
        ASSERT_EQ(pack.Count(), count);
        double sum = 0;
        for (int i = 0; i < count; ++i)
        {
            const PackShards::Polygon& cell = pack.Cell(i);
            ASSERT_GE(cell.size(), 3u);
            QPointF mean;
            for (std::size_t k = 0; k < cell.size(); ++k)
            {
                const QPointF a = cell[k], b = cell[(k + 1) % cell.size()], c = cell[(k + 2) % cell.size()];
                // Summed over a cell's edges this gives its area, wherever the origin lies. Over
                // all cells it must come to the visible area; a gap would leave it short.
                sum += Cross(a, b) / 2;
                mean += a / double(cell.size());
                // Two edges in a row must turn the same way, or stay straight, for a cell to be
                // convex. The small tolerance is for rounding.
                EXPECT_GE(Cross(b - a, c - b), -1e-6) << "a corner leads inwards";
            }
            // The centroid is the plain mean of the corners, not the centre of the area.
            ExpectNear(pack.Centroid(i), mean, 1e-6);
        }
        const QRectF visible = pack.VisibleArea();
        EXPECT_NEAR(sum, visible.width() * visible.height(), 1);
    }
    // Without jitter the order of the rows doesn't hang on chance.
    pack.jitter = 0;
    pack.Prepare(area, 15, random);
    EXPECT_LT(pack.Centroid(0).y(), pack.Centroid(14).y()) << "rows count from the bottom";
    const QPointF former = pack.Cell(3)[0];
    pack.jitter = 0.38;
    pack.Prepare(area, 15, random);
    EXPECT_NE(pack.Cell(3)[0], former) << "no show like the one before";
}

TEST(WalkoutGeometryTest, ShardsCrackAsideAndFlyOutwards)
{
    SeededRandom random(4);
    PackShards pack;
    pack.jitter = 0;
    pack.Prepare({0, 0, 1000, 1400}, 15, random);
    for (int i = 0; i < pack.Count(); ++i)
    {
        const PackShards::Flight flight = pack.Throw(i, random);
        const QPointF crack = flight.CrackPoint - flight.From, way = flight.End - flight.CrackPoint;
        const double gap = std::hypot(crack.x(), crack.y()), distance = std::hypot(way.x(), way.y());
        EXPECT_TRUE(gap >= 20 && gap <= 50) << gap;
        EXPECT_TRUE(distance >= 2200 && distance <= 3200) << distance;
        // Flights are measured from the middle of the pack. Near the centre line there is no side
        // to move to, so the sign says nothing.
        if (std::abs(flight.From.x()) > 1)
            EXPECT_GT(crack.x() * flight.From.x(), 0) << i;
        // Cracks run outwards: no delay in the middle, 0.045 s at half of 475.55 and 0.09 s at the
        // full distance.
        EXPECT_NEAR(flight.CrackDelay, 0.09 * std::abs(flight.From.x()) / 475.55, 1e-6);
        // Of 15 shards, 0 to 14, number 7 lies in the centre without jitter, so no direction leads
        // outwards from it.
        if (i != 7) // the one in the middle flies anywhere
            EXPECT_GT(QPointF::dotProduct(way, flight.From), 0) << i;
        EXPECT_TRUE(flight.Shade(0.3) >= 0.55 && flight.Shade(0.3) <= 1);
    }
    EXPECT_DOUBLE_EQ(PackShards::Flight::Alpha(0.6), 1);
    EXPECT_DOUBLE_EQ(PackShards::Flight::Alpha(1), 0);
}
