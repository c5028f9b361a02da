#include "engine/motion/Tween.h"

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

Tween Wandering(QQuickItem* item, Wander way, double seconds, std::function<QPointF()> home,
                std::function<void(QPointF)> set)
{
    // Where the item stood when the wandering began is where it must end, whatever lies between.
    const auto start = std::make_shared<QPointF>();
    return Tween::Float(
               0, 1, seconds,
               [way = std::move(way), start, set = std::move(set)](double time) { set(*start + way.At(time)); })
        .SetEase(QEasingCurve::Linear)
        .SetSubject(item)
        .OnStart([start, home = std::move(home)] { *start = home(); });
}
}

Tween Tween::Start(std::shared_ptr<Motion> motion)
{
    TweenEngine::Current().Add(motion);
    return Tween(std::move(motion));
}

Tween Tween::Position(QQuickItem* item, QPointF to, double seconds)
{
    return To<QPointF>([item] { return item->position(); }, [item](const QPointF& at) { item->setPosition(at); }, to,
                       seconds)
        .SetSubject(item);
}

Tween Tween::X(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return item->x(); }, [item](const double& x) { item->setX(x); }, to, seconds)
        .SetSubject(item);
}

Tween Tween::Y(QQuickItem* item, double to, double seconds)
{
    return To<double>([item] { return item->y(); }, [item](const double& y) { item->setY(y); }, to, seconds)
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
    const auto route = std::make_shared<std::optional<Route>>();
    return Float(0, 1, seconds, [item, route](double part) { item->setPosition((*route)->At(part)); })
        .SetSubject(item)
        .OnStart([item, route, kind, points = std::move(points)] {
            std::vector<QPointF> way{item->position()};
            way.insert(way.end(), points.begin(), points.end());
            route->emplace(std::move(way), kind);
        });
}

Tween Tween::PunchPosition(QQuickItem* item, QPointF by, double seconds, Swing swing)
{
    return Wandering(
        item, PunchWay(by, seconds, swing), seconds, [item] { return item->position(); },
        [item](QPointF at) { item->setPosition(at); });
}

Tween Tween::PunchScale(QQuickItem* item, double by, double seconds, Swing swing)
{
    return Wandering(
        item, PunchWay({by, 0}, seconds, swing), seconds, [item] { return QPointF(item->scale(), 0); },
        [item](QPointF at) { item->setScale(at.x()); });
}

Tween Tween::PunchRotation(QQuickItem* item, double degrees, double seconds, Swing swing)
{
    return Wandering(
        item, PunchWay({degrees, 0}, seconds, swing), seconds, [item] { return QPointF(item->rotation(), 0); },
        [item](QPointF at) { item->setRotation(at.x()); });
}

Tween Tween::ShakePosition(QQuickItem* item, double strength, double seconds, Tremble tremble, IRandom& random)
{
    return Wandering(
        item, ShakeWay(strength, seconds, tremble, random), seconds, [item] { return item->position(); },
        [item](QPointF at) { item->setPosition(at); });
}

Tween Tween::ShakeRotation(QQuickItem* item, double degrees, double seconds, Tremble tremble, IRandom& random)
{
    return Wandering(
        item, ShakeWay(degrees, seconds, tremble, random), seconds, [item] { return QPointF(item->rotation(), 0); },
        [item](QPointF at) { item->setRotation(at.x()); });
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
        motion->loops = std::max(count, 0);
        motion->loopKind = kind;
    }
    return *this;
}

Tween& Tween::SetSpeedBased()
{
    if (auto* eased = dynamic_cast<detail::EasedMotion*>(motion.get()))
        eased->speedBased = true;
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
        motion->target = object;
    }
    return *this;
}

Tween& Tween::SetLink(QObject* object)
{
    if (motion)
    {
        motion->link = object;
        motion->linked = true;
        motion->target = object;
    }
    return *this;
}

Tween& Tween::SetTarget(const void* target)
{
    if (motion)
        motion->target = target;
    return *this;
}

detail::Motion::Callbacks& Tween::Callbacks()
{
    if (!motion->callbacks)
        motion->callbacks = std::make_unique<Motion::Callbacks>();
    return *motion->callbacks;
}

namespace {
/// A second action of a kind runs after the first: a ready tween may need its own.
void Chain(std::function<void()>& slot, std::function<void()> action)
{
    if (!slot)
        slot = std::move(action);
    else
        slot = [first = std::move(slot), second = std::move(action)] {
            first();
            second();
        };
}
}

Tween& Tween::OnStart(std::function<void()> action)
{
    if (motion)
        Chain(Callbacks().start, std::move(action));
    return *this;
}

Tween& Tween::OnUpdate(std::function<void()> action)
{
    if (motion)
        Chain(Callbacks().update, std::move(action));
    return *this;
}

Tween& Tween::OnStepComplete(std::function<void()> action)
{
    if (motion)
        Chain(Callbacks().stepComplete, std::move(action));
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> action)
{
    if (motion)
        Chain(Callbacks().complete, std::move(action));
    return *this;
}

Tween& Tween::OnKill(std::function<void()> action)
{
    if (motion)
        Chain(Callbacks().kill, std::move(action));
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
    if (!motion || motion->killed)
        return;
    motion->Jump(Motion::notBegun);
    motion->paused = false;
    TweenEngine::Current().Add(motion);
}

double Tween::Duration() const
{
    if (!motion)
        return 0;
    motion->Prepare();
    return motion->Total();
}

Task<bool> Tween::Finished() const
{
    if (!motion || motion->killed || motion->completed)
        return Done(motion && motion->completed);
    if (!motion->finished)
        motion->finished = std::make_unique<CompletionSource<bool>>();
    return motion->finished->Task();
}

Sequence::Sequence() : Tween(std::make_shared<detail::SequenceMotion>())
{
    TweenEngine::Current().Add(motion);
}

Sequence& Sequence::Insert(double at, const Tween& tween)
{
    if (!tween.motion || tween.motion == motion)
        return *this;
    if (tween.motion->engine)
        tween.motion->engine->Release(*tween.motion);
    Motion().Insert({.at = at, .motion = tween.motion});
    return *this;
}

Sequence& Sequence::InsertCallback(double at, std::function<void()> action)
{
    Motion().Insert({.at = at, .callback = std::move(action)});
    return *this;
}

Sequence& Sequence::AppendInterval(double seconds)
{
    motion->length += std::max(seconds, 0.0);
    return *this;
}
