/*
 * Cuts a rectangle into cells around scattered seeds and makes up a flight for each cell. Prepare
 * must come first: it stores the area, sets the seeds and clips the cells, whose centroids Throw
 * then starts from. Throw changes nothing here and draws anew on each call, so the caller has to
 * keep the Flight and ask it for Shade and Alpha as time passes.
 */
#include "ui/packs/walkout/shatter/PackShards.h"

#include "engine/random/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace {
double Draw(const PackShards::Range& range, IRandom& random)
{
    return random.Range(range.Min, range.Max);
}
double DrawSigned(const PackShards::Range& range, IRandom& random)
{
    const double value = Draw(range, random);
    return random.Value() < 0.5 ? -value : value;
}
QPointF InDisc(IRandom& random)
{
    const double angle = random.Range(0.0, 2 * std::numbers::pi);
    // The root spreads the points evenly over the disc; without it they would crowd in the middle.
    const double distance = std::sqrt(random.Value());
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}
QPointF Unit(QPointF way)
{
    const double length = std::hypot(way.x(), way.y());
    return length > 1e-5 ? way / length : QPointF();
}
}

QRectF PackShards::VisibleArea() const
{
    return {area.x() + visibleRect.x() * area.width(), area.y() + visibleRect.y() * area.height(),
            area.width() * visibleRect.width(), area.height() * visibleRect.height()};
}

void PackShards::Prepare(const QRectF& place, int count, IRandom& random)
{
    area = place;
    BuildSeeds(count, random);
    BuildCells();
}

void PackShards::BuildSeeds(int count, IRandom& random)
{
    const QRectF visible = VisibleArea();
    seeds.clear();
    for (int i = 0; i < std::min(columns * rows, count); ++i)
    {
        // With a jitter of 0.38 a seed stays between 0.12 and 0.88 of its own field. Index 7 in 3
        // columns goes to column 1 and row 2, both counted from 0.
        const double x = random.Range(-jitter, jitter), y = random.Range(-jitter, jitter);
        seeds.emplace_back(visible.x() + visible.width() * (i % columns + 0.5 + x) / columns,
                           visible.y() + visible.height() * (i / columns + 0.5 + y) / rows);
    }
    while (int(seeds.size()) < count)
    {
        const QPointF place = InDisc(random) * centerSeedRadius;
        seeds.push_back(visible.center() + QPointF(visible.width() * place.x(), visible.height() * place.y()));
    }
}

void PackShards::BuildCells()
{
    const QRectF visible = VisibleArea();
    cells.resize(seeds.size());
    centroids.assign(seeds.size(), {});
    for (std::size_t k = 0; k < seeds.size(); ++k)
    {
        Polygon& cell = cells[k];
        // Each cell begins as the whole visible area and loses whatever lies nearer to another
        // seed.
        cell.assign({visible.topLeft(), visible.topRight(), visible.bottomRight(), visible.bottomLeft()});
        for (std::size_t j = 0; j < seeds.size() && !cell.empty(); ++j)
            if (j != k)
                ClipToBisector(cell, seeds[k], seeds[j]);
        // This is the mean of the corners, not the centre of the surface. A cell that was clipped
        // away keeps (0, 0).
        if (!cell.empty())
            centroids[k] = std::accumulate(cell.begin(), cell.end(), QPointF()) / double(cell.size());
    }
}

void PackShards::ClipToBisector(Polygon& polygon, QPointF own, QPointF other)
{
    const QPointF middle = (own + other) / 2, normal = other - own;
    const auto beyond = [&](QPointF point) { return QPointF::dotProduct(normal, point - middle); };
    clipBuffer.clear();
    for (std::size_t i = 0; i < polygon.size(); ++i)
    {
        const QPointF a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        const double va = beyond(a), vb = beyond(b);
        if (va <= 0)
            clipBuffer.push_back(a);
        // With own (0, 0) and other (10, 0), an edge from (0, 0) to (20, 0) has va = -50 and vb =
        // 150 and is cut at x = 5. A corner right on the line makes the product 0, so it is not
        // added twice.
        if (va * vb < 0)
            clipBuffer.push_back(a + (b - a) * va / (va - vb));
    }
    polygon.swap(clipBuffer);
}

PackShards::Flight PackShards::Throw(int index, IRandom& random) const
{
    Flight flight;
    flight.From = Centroid(index) - area.center();
    // Within 30 units of the middle the shard has no clear way out, so one is drawn at random.
    const bool hasDirection = QPointF::dotProduct(flight.From, flight.From) > 900;
    QPointF direction = Unit(hasDirection ? flight.From : InDisc(random));
    // This turns the direction by at most about 14 degrees, so shards still fly outwards.
    direction = Unit(direction + InDisc(random) * 0.25);

    const double aside = flight.From.x() != 0 ? std::copysign(1.0, flight.From.x()) : random.Value() < 0.5 ? -1.0 : 1.0;
    const QPointF crack = Unit({aside, random.Range(-0.35, 0.35)});
    flight.CrackPoint = flight.From + crack * Draw(crackGap, random);
    flight.CrackSpin = random.Range(-4.0, 4.0);
    // The crack runs from the middle to the sides: a shard halfway out starts 0.045 s late by
    // default.
    flight.CrackDelay = std::clamp(std::abs(flight.From.x()) / (VisibleArea().width() / 2), 0.0, 1.0) * crackSpread;

    flight.Duration = Draw(burstDuration, random);
    // The burst goes on from where the crack left the shard, so the two movements join without a
    // jump.
    flight.End = flight.CrackPoint + direction * Draw(burstDistance, random);
    flight.TumbleX = DrawSigned(tumbleDegrees, random);
    flight.TumbleY = DrawSigned(tumbleDegrees, random);
    flight.Spin = DrawSigned(spinDegrees, random);
    flight.Phase = random.Value() * std::numbers::pi;
    flight.EndScale = Draw(endScale, random);
    return flight;
}

double PackShards::Flight::Shade(double share) const
{
    // The absolute value lets both faces catch light. It is 1 when the cosine is 1 or -1, and 0.55
    // a quarter turn later.
    return 0.55 + 0.45 * std::abs(std::cos(Phase + share * TumbleX * std::numbers::pi / 180));
}

double PackShards::Flight::Alpha(double share)
{
    // Opaque for the first 60% of the flight, half gone at 0.8 and gone at the end.
    return 1 - std::clamp((share - 0.6) / 0.4, 0.0, 1.0);
}
