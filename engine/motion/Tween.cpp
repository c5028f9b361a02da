#include "engine/motion/Tween.h"

#include "engine/motion/Offset.h"
#include "engine/random/Random.h"

#include <QLineF>
#include <QQuickItem>

#include <algorithm>

using detail::Motion;

QColor TweenValue<QColor>::Between(const QColor& from, const QColor& to, double part)
{
    const auto mix = [part](float a, float b) { return std::clamp(float(a + (b - a) * part), 0.0f, 1.0f); };
    return QColor::fromRgbF(mix(from.redF(), to.redF()), mix(from.greenF(), to.greenF()), mix(from.blueF(), to.blueF()),
                            mix(from.alphaF(), to.alphaF()));
}

QColor TweenValue<QColor>::Sum(const QColor& a, const QColor& b)
{
    const auto add = [](float x, float y) { return std::min(x + y, 1.0f); };
    return QColor::fromRgbF(add(a.redF(), b.redF()), add(a.greenF(), b.greenF()), add(a.blueF(), b.blueF()),
                            add(a.alphaF(), b.alphaF()));
}

double TweenValue<QColor>::Distance(const QColor& from, const QColor& to)
{
    return std::max({std::abs(to.redF() - from.redF()), std::abs(to.greenF() - from.greenF()),
                     std::abs(to.blueF() - from.blueF()), std::abs(to.alphaF() - from.alphaF())});
}

namespace {
/// The way of a punch or a tremble: from the place, through its turning points, back to the place.
struct Wander
{
    std::vector<double> times;   // when each turning point is reached, 0 to 1
    std::vector<QPointF> points; // offsets

    QPointF At(double time) const
    {
        const std::size_t next = std::size_t(std::ranges::lower_bound(times, time) - times.begin());
        if (next >= times.size())
            return points.back();
        const double begin = next == 0 ? 0 : times[next - 1];
        const QPointF from = next == 0 ? QPointF() : points[next - 1];
        const double part = times[next] > begin ? (time - begin) / (times[next] - begin) : 1;
        return from + (points[next] - from) * part * (2 - part);
    }
};

Wander PunchWay(QPointF by, double seconds, const Tween::Swing& swing)
{
    const int count = std::max(int(swing.vibration * seconds), 2);
    Wander way;
    double sum = 0;
    for (int i = 0; i < count; ++i)
        way.times.push_back(sum += double(i + 1) / count); // Swings grow slower as they grow smaller.
    for (double& time : way.times)
        time /= sum;
    for (int i = 0; i < count - 1; ++i)
    {
        const double left = 1 - double(i) / count;
        way.points.push_back(by * (i % 2 == 0 ? left : -left * swing.elasticity));
    }
    way.points.emplace_back();
    return way;
}

Wander ShakeWay(double strength, double seconds, const Tween::Tremble& tremble, IRandom& random)
{
    const int count = std::max(int(tremble.vibration * seconds), 2);
    Wander way;
    double angle = random.Range(0.0, 360.0);
    for (int i = 1; i <= count; ++i)
    {
        way.times.push_back(double(i) / count);
        const double left = tremble.fades ? 1 - double(i - 1) / count : 1;
        way.points.push_back(i == count ? QPointF() : QLineF::fromPolar(strength * left, angle).p2());
        angle += 180 + random.Range(-60.0, 60.0); // Across the place, never twice the same way.
    }
    return way;
}

/// The point at a share of the length of a way, so that the speed is even whatever the distances between the points.
class Route
{
public:
    Route(std::vector<QPointF> given, PathKind kind) : points(std::move(given))
    {
        if (kind == PathKind::CatmullRom && points.size() > 2)
            points = Smooth(points);
        for (std::size_t i = 0; i < points.size(); ++i)
            lengths.push_back(i == 0 ? 0 : lengths.back() + QLineF(points[i - 1], points[i]).length());
    }
    QPointF At(double part) const
    {
        const double wanted = std::clamp(part, 0.0, 1.0) * lengths.back();
        const auto next = std::size_t(std::ranges::lower_bound(lengths, wanted) - lengths.begin());
        if (next == 0)
            return points.front();
        const double span = lengths[next] - lengths[next - 1];
        const double inside = span > 0 ? (wanted - lengths[next - 1]) / span : 1;
        return points[next - 1] + (points[next] - points[next - 1]) * inside;
    }
    double Length() const { return lengths.back(); }

private:
    static std::vector<QPointF> Smooth(const std::vector<QPointF>& corners)
    {
        constexpr int steps = 16;
        std::vector<QPointF> result{corners.front()};
        const auto corner = [&](int i) { return corners[std::size_t(std::clamp(i, 0, int(corners.size()) - 1))]; };
        for (int i = 0; i + 1 < int(corners.size()); ++i)
            for (int step = 1; step <= steps; ++step)
            {
                const double t = double(step) / steps;
                const QPointF a = corner(i - 1), b = corner(i), c = corner(i + 1), d = corner(i + 2);
                result.push_back(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t +
                                        (3 * b - a - 3 * c + d) * t * t * t));
            }
        return result;
    }

    std::vector<QPointF> points;
    std::vector<double> lengths;
};

class PathMotion final : public detail::EasedMotion
{
public:
    PathMotion(QQuickItem* item, std::vector<QPointF> points, double seconds, PathKind kind)
        : EasedMotion(seconds), mover(item), points(std::move(points)), kind(kind)
    {
    }

protected:
    void Estimate() override
    {
        if (HasSpeed())
            ReadValues();
    }
    void ReadValues() override
    {
        const QPointF start = mover.Place();
        std::vector<QPointF> way{start};
        for (const QPointF& point : points)
            way.push_back(relative ? start + point : point);
        lap = way.back() - start;
        route.emplace(std::move(way), kind);
        SetDistance(route->Length());
    }
    void Show(double time, const Run*) override
    {
        mover.SetPlace(route->At(PartAt(time) - Additions()) + lap * Additions());
    }

private:
    ItemMover mover;
    std::vector<QPointF> points;
    PathKind kind;
    std::optional<Route> route;
    QPointF lap;
};

/// Along a way that ends where it began, on top of whatever else moves the item. Killed, it leaves nothing behind.
Tween Wandering(QQuickItem* item, Wander way, double seconds, void (*set)(ItemOffset&, QPointF))
{
    return Tween::Float(0, 1, seconds,
                        [way = std::move(way), offset = std::make_shared<ItemOffset>(item), set](double time) {
                            set(*offset, way.At(time));
                        })
        .SetEase(QEasingCurve::Linear)
        .SetSubject(item);
}
void Shift(ItemOffset& offset, QPointF by)
{
    offset.Set(by);
}
void Grow(ItemOffset& offset, QPointF by)
{
    offset.SetGrowth(by.x());
}
void Turn(ItemOffset& offset, QPointF by)
{
    offset.SetTurn(by.x());
}
}

Tween Tween::Start(std::shared_ptr<Motion> motion)
{
    TweenEngine::Current().Add(motion);
    return Tween(std::move(motion));
}

Tween Tween::Offset(QQuickItem* item, QPointF to, double seconds)
{
    return To<QPointF>([item] { return ItemOffset::Of(item); },
                       [item](const QPointF& offset) { ItemOffset::Put(item, offset); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::Position(QQuickItem* item, QPointF to, double seconds)
{
    return To<QPointF>([item] { return ItemMover(item).Place(); },
                       [mover = ItemMover(item)](const QPointF& place) mutable { mover.SetPlace(place); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::X(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return ItemMover(item).Place().x(); },
                      [mover = ItemMover(item)](const double& x) mutable { mover.SetX(x); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::Y(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return ItemMover(item).Place().y(); },
                      [mover = ItemMover(item)](const double& y) mutable { mover.SetY(y); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::Scale(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return item->scale(); }, [item](const double& scale) { item->setScale(scale); }, to,
                      seconds)
        .SetSubject(item);
}

Tween Tween::Rotation(QQuickItem* item, double degrees, double seconds)
{
    return To<double>([item] { return item->rotation(); }, [item](const double& angle) { item->setRotation(angle); },
                      degrees, seconds)
        .SetSubject(item);
}

Tween Tween::Opacity(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return item->opacity(); }, [item](const double& part) { item->setOpacity(part); }, to,
                      seconds)
        .SetSubject(item);
}

Tween Tween::Size(QQuickItem* item, QSizeF to, double seconds)
{
    return To<QSizeF>([item] { return item->size(); }, [item](const QSizeF& size) { item->setSize(size); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::Color(QObject* object, QColor to, double seconds, const char* property)
{
    return To<QColor>([object, property] { return object->property(property).value<QColor>(); },
                      [object, property](const QColor& color) { object->setProperty(property, color); }, to, seconds)
        .SetSubject(object);
}

Tween Tween::Path(QQuickItem* item, std::vector<QPointF> points, double seconds, PathKind kind)
{
    return Start(detail::MakeMotion<PathMotion>(item, std::move(points), seconds, kind)).SetSubject(item);
}

Tween Tween::PunchPosition(QQuickItem* item, QPointF by, double seconds, Swing swing)
{
    return Wandering(item, PunchWay(by, seconds, swing), seconds, Shift);
}

Tween Tween::PunchScale(QQuickItem* item, double by, double seconds, Swing swing)
{
    return Wandering(item, PunchWay({by, 0}, seconds, swing), seconds, Grow);
}

Tween Tween::PunchRotation(QQuickItem* item, double degrees, double seconds, Swing swing)
{
    return Wandering(item, PunchWay({degrees, 0}, seconds, swing), seconds, Turn);
}

Tween Tween::ShakePosition(QQuickItem* item, double strength, double seconds, Tremble tremble, IRandom& random)
{
    return Wandering(item, ShakeWay(strength, seconds, tremble, random), seconds, Shift);
}

Tween Tween::ShakeRotation(QQuickItem* item, double degrees, double seconds, Tremble tremble, IRandom& random)
{
    return Wandering(item, ShakeWay(degrees, seconds, tremble, random), seconds, Turn);
}

Tween& Tween::SetEase(Ease ease)
{
    if (auto* eased = dynamic_cast<detail::EasedMotion*>(motion.get()))
        eased->ease = std::move(ease);
    return *this;
}

Tween& Tween::SetDelay(double seconds)
{
    if (motion)
        motion->delay = std::max(seconds, 0.0);
    return *this;
}

Tween& Tween::SetLoops(int count, LoopKind kind)
{
    if (motion)
    {
        motion->loops = std::max(count, motion->sequence ? 1 : 0);
        motion->loopKind = kind;
    }
    return *this;
}

Tween& Tween::SetSpeedBased()
{
    if (auto* eased = dynamic_cast<detail::EasedMotion*>(motion.get()))
        eased->UseSpeed();
    return *this;
}

Tween& Tween::SetRelative()
{
    if (auto* eased = dynamic_cast<detail::EasedMotion*>(motion.get()))
        eased->relative = true;
    return *this;
}

Tween& Tween::SetUnscaled()
{
    if (motion)
        motion->unscaled = true;
    return *this;
}

Tween& Tween::SetSubject(QObject* object)
{
    if (motion)
    {
        motion->subject = object;
        motion->hasSubject = true;
    }
    return *this;
}

Tween& Tween::SetLink(QObject* object)
{
    if (motion)
    {
        motion->link = object;
        motion->linked = true;
    }
    return *this;
}

Tween& Tween::SetPausesWhileHidden()
{
    if (motion)
        motion->pausesWhileHidden = true;
    return *this;
}

Tween& Tween::SetTarget(const void* target)
{
    if (motion)
        motion->target = target;
    return *this;
}

Tween& Tween::On(std::function<void()> Callbacks::*event, std::function<void()> action)
{
    if (!motion || motion->ended)
        return *this;
    if (!motion->callbacks)
        motion->callbacks = std::make_unique<Callbacks>();
    std::function<void()>& slot = (*motion->callbacks).*event;
    if (!slot)
        slot = std::move(action);
    else
        // A ready tween may need its own.
        slot = [first = std::move(slot), second = std::move(action)] {
            first();
            second();
        };
    motion->Settle();
    return *this;
}

Tween& Tween::SetTimeScale(double scale)
{
    if (motion)
        motion->timeScale = std::max(scale, 0.0);
    return *this;
}

void Tween::Pause()
{
    if (motion)
        motion->paused = true;
}

void Tween::Resume()
{
    if (motion)
        motion->paused = false;
}

void Tween::Kill()
{
    if (motion)
        TweenEngine::Kill(*motion);
}

void Tween::Complete()
{
    if (motion)
        TweenEngine::Complete(*motion);
}

void Tween::GoTo(double seconds)
{
    if (motion)
        TweenEngine::GoTo(*motion, seconds);
}

void Tween::Restart()
{
    if (!motion)
        return;
    motion->paused = false;
    TweenEngine::GoTo(*motion, Motion::notBegun);
}

double Tween::Duration() const
{
    if (!motion)
        return 0;
    motion->Measure();
    return motion->Total();
}

Task<bool> Tween::Finished() const
{
    if (!motion || motion->ended || motion->completed)
        return Done(motion && motion->completed);
    if (!motion->finished || motion->finished->IsDone())
        motion->finished = std::make_unique<CompletionSource<bool>>();
    return motion->finished->Task();
}

Sequence::Sequence() : Tween(detail::MakeMotion<detail::SequenceMotion>())
{
    TweenEngine::Current().Add(motion);
}

Sequence& Sequence::Add(detail::SequenceMotion::Item item)
{
    if (!motion || motion->ended || (item.motion && (item.motion == motion || item.motion->ended)))
        return *this;
    if (item.motion && item.motion->engine)
        item.motion->engine->Release(*item.motion);
    static_cast<detail::SequenceMotion&>(*motion).Add(std::move(item));
    return *this;
}
