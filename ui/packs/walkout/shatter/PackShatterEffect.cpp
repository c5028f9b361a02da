/*
 * Tears a picture of the pack into shards and moves them along a timeline, with glowing lines on
 * the torn edges. Prepare comes first, since it fixes the cells that the rest reads by index; Bind
 * then gives each shard its piece and shows it, and Cut may do that work beforehand, one shard at
 * a time. Insert puts the flights on the timeline, whose callbacks pose the shards and ask for a
 * redraw. Shine reads those poses back to draw the edges where the shards are now.
 */
#include "ui/packs/walkout/shatter/PackShatterEffect.h"

#include <cmath>

// The place in this list is the index of the shard's cell in `pack`, so the children must keep
// their order and number from Prepare on.
std::vector<ShardGraphic*> PackShatterEffect::Shards() const
{
    std::vector<ShardGraphic*> all;
    for (QQuickItem* child : shards->childItems())
        if (auto* shard = qobject_cast<ShardGraphic*>(child))
            all.push_back(shard);
    return all;
}

void PackShatterEffect::Prepare()
{
    const std::vector<ShardGraphic*> all = Shards();
    for (ShardGraphic* shard : all)
    {
        shard->SetActive(false);
        shard->SetPose({});
        shard->SetColor(1, 1);
    }
    pack.visibleRect = visibleRect;
    pack.Prepare(Area(), int(all.size()), random);
    // The cells are new, so the old shapes no longer fit; 0 makes the next Cut with a picture
    // shape the shard again.
    cutFrom.assign(all.size(), 0);
    Redraw();
}

void PackShatterEffect::Cut(const QImage& picture, int index)
{
    const auto i = std::size_t(index);
    // The new key is stored and the old one compared in one go, so Bind does not cut a shard again
    // that already comes from this picture.
    if (std::exchange(cutFrom[i], picture.cacheKey()) != picture.cacheKey())
        Shards()[i]->SetShape(picture, Area(), pack.Cell(index), pack.Centroid(index));
}

void PackShatterEffect::Bind(const QImage& picture)
{
    QImage shown = picture;
    if (shown.isNull())
    {
        // SetShape scales any picture to the area, so a small one is enough for a plain colour.
        shown = QImage(100, 100, QImage::Format_RGB32);
        shown.fill(Qt::white);
    }
    const std::vector<ShardGraphic*> all = Shards();
    for (int i = 0; i < pack.Count(); ++i)
    {
        Cut(shown, i);
        ShardGraphic* shard = all[std::size_t(i)];
        shard->SetPose({.Position = pack.Centroid(i) - Area().center()});
        shard->SetActive(true);
    }
    Redraw();
}

void PackShatterEffect::Insert(const WalkoutTimeline& timeline, double crackAt, double burstAt)
{
    const std::vector<ShardGraphic*> all = Shards();
    for (int i = 0; i < pack.Count(); ++i)
    {
        ShardGraphic* shard = all[std::size_t(i)];
        // Both parts of the way share this one throw, copied into the callbacks, as Fly has to
        // start at the point and spin where Crack ends. With crackAt 1, a delay of 0.2 and burstAt
        // 1.5, the shard cracks for 0.3 and then flies.
        const PackShards::Flight flight = pack.Throw(i, random);
        const double begin = crackAt + flight.CrackDelay;
        timeline.Float(
            begin, burstAt - begin, 0, 1, [=, this](double part) { Crack(shard, flight, part); },
            QEasingCurve::OutQuad);
        timeline.Float(
            burstAt, flight.Duration, 0, 1, [=, this](double part) { Fly(shard, flight, part); }, QEasingCurve::Linear);
        timeline.Call(burstAt + flight.Duration, [=, this] {
            shard->SetActive(false);
            Redraw();
        });
    }
}

void PackShatterEffect::Crack(ShardGraphic* shard, const PackShards::Flight& flight, double part)
{
    shard->SetPose(
        {.Position = flight.From + (flight.CrackPoint - flight.From) * part, .Spin = flight.CrackSpin * part});
    Redraw();
}

void PackShatterEffect::Fly(ShardGraphic* shard, const PackShards::Flight& flight, double part)
{
    // The scale goes with the square of `part`: with an EndScale of 2 it is 1.25 halfway, when the
    // position is already half there.
    shard->SetPose({.Position = flight.CrackPoint + (flight.End - flight.CrackPoint) * part,
                    .TumbleX = flight.TumbleX * part,
                    .TumbleY = flight.TumbleY * part,
                    .Spin = flight.CrackSpin + flight.Spin * part,
                    .Scale = 1 + (flight.EndScale - 1) * part * part});
    shard->SetColor(flight.Shade(part), PackShards::Flight::Alpha(part));
    Redraw();
}

void PackShatterEffect::Shine()
{
    const std::vector<ShardGraphic*> all = Shards();
    const QRectF visible = pack.VisibleArea();
    const QPointF middle = Area().center(), here(width() / 2, height() / 2);
    const auto onRim = [&](QPointF a, QPointF b) {
        // Both ends have to lie on the same line: distances of 0.1 and 0.2 pass, while an edge
        // that only touches the rim with one corner does not.
        const auto both = [](double x, double y, double line) { return std::abs(x - line) + std::abs(y - line) < 0.5; };
        return both(a.x(), b.x(), visible.left()) || both(a.x(), b.x(), visible.right()) ||
               both(a.y(), b.y(), visible.top()) || both(a.y(), b.y(), visible.bottom());
    };
    for (int i = 0; i < pack.Count(); ++i)
    {
        const ShardGraphic* shard = all[std::size_t(i)];
        if (!shard->IsActive())
            continue;
        const PackShards::Polygon& cell = pack.Cell(i);
        for (std::size_t k = 0; k < cell.size(); ++k)
        {
            const QPointF a = cell[k], b = cell[(k + 1) % cell.size()];
            if (onRim(a, b))
                continue; // Only what has been torn is hot.
            const auto pass = [&](double width, const QColor& color) {
                const auto end = [&](QPointF corner) {
                    // In the middle the 1.2 is clamped to 1; at 0.6 of half the height the heat is
                    // 0.6, and from 0.9 on it stays at 0.3.
                    const QPointF way = corner - middle;
                    // Hottest where the pack breaks open.
                    const double heat = std::clamp(1.2 - std::hypot(way.x(), way.y()) / middle.y(), 0.3, 1.0);
                    QColor shade = color;
                    shade.setAlphaF(float(color.alphaF() * heat * shard->opacity()));
                    // Map gives an offset from the middle of the area, so `here` brings it into
                    // this item. A width of 26 becomes 41.6 at full heat and 23.4 at the least.
                    return Point{here + shard->Map(corner - pack.Centroid(i)), width * (0.6 + heat), shade};
                };
                Strip({end(a), end(b)});
            };
            pass(26, edgeColor);
            pass(7, edgeCore);
        }
    }
}
