#pragma once

#include "engine/motion/Ease.h"
#include "engine/motion/Motion.h"
#include "engine/motion/TweenEngine.h"

#include <QColor>
#include <QPointF>
#include <QSizeF>

#include <cmath>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

class IRandom;
class QQuickItem;

enum class PathKind
{
    Straight,
    CatmullRom, // A smooth curve through every point.
};

/// Values that a tween can go through. `Between` may go beyond both ends, `Distance` serves tweens with a speed, `Sum`
/// relative ones.
template <class T>
struct TweenValue
{
    static T Between(const T& from, const T& to, double part) { return from + (to - from) * part; }
    static T Sum(const T& a, const T& b) { return a + b; }
    static double Distance(const T& from, const T& to) { return std::abs(double(to - from)); }
};
template <>
struct TweenValue<int>
{
    static int Between(int from, int to, double part) { return int(std::lround(from + (double(to) - from) * part)); }
    static int Sum(int a, int b) { return a + b; }
    static double Distance(int from, int to) { return std::abs(double(to) - from); }
};
template <>
struct TweenValue<QPointF>
{
    static QPointF Between(QPointF from, QPointF to, double part) { return from + (to - from) * part; }
    static QPointF Sum(QPointF a, QPointF b) { return a + b; }
    static double Distance(QPointF from, QPointF to) { return std::hypot(to.x() - from.x(), to.y() - from.y()); }
};
template <>
struct TweenValue<QSizeF>
{
    static QSizeF Between(QSizeF from, QSizeF to, double part) { return from + (to - from) * part; }
    static QSizeF Sum(QSizeF a, QSizeF b) { return a + b; }
    static double Distance(QSizeF from, QSizeF to)
    {
        return std::hypot(to.width() - from.width(), to.height() - from.height());
    }
};
template <>
struct TweenValue<QColor>
{
    static QColor Between(const QColor& from, const QColor& to, double part);
    static QColor Sum(const QColor& a, const QColor& b);
    static double Distance(const QColor& from, const QColor& to);
};

/// A running change of something over time. It starts by itself in the next frame with the values of that moment. The
/// handle is a cheap copy that may outlive all it names. The default ease is out-quad.
///
///     Tween::Opacity(panel, 1, 0.3).SetDelay(0.1).OnComplete([] { ... });
///     co_await Tween::Scale(card, 1, 0.25).SetEase(Ease::OutBack(1.2)).Finished();
class Tween
{
    using Callbacks = detail::Motion::Callbacks;

public:
    /// No tween; every operation on it does nothing.
    Tween() = default;

    /// Any value, from one to another.
    template <class T>
    static Tween Value(T from, T to, double seconds, std::function<void(const T&)> set)
    {
        return Make<T>([from] { return from; }, std::move(set), std::move(to), seconds);
    }
    /// Any value, from what `get` says when the tween starts.
    template <class T>
    static Tween To(std::function<T()> get, std::function<void(const T&)> set, T to, double seconds)
    {
        return Make<T>(std::move(get), std::move(set), std::move(to), seconds);
    }
    static Tween Float(double from, double to, double seconds, std::function<void(const double&)> set)
    {
        return Value<double>(from, to, seconds, std::move(set));
    }
    static Tween Integer(int from, int to, double seconds, std::function<void(const int&)> set)
    {
        return Value<int>(from, to, seconds, std::move(set));
    }

    // Of an item, from its state when the tween starts. These die with the item.
    /// Away from the place that its template gives it, and with {0, 0} back to it: what floats, rises or slides in.
    static Tween Offset(QQuickItem* item, QPointF to, double seconds);
    /// To a place in its parent, whoever lays it out.
    static Tween Position(QQuickItem* item, QPointF to, double seconds);
    static Tween X(QQuickItem* item, double to, double seconds);
    static Tween Y(QQuickItem* item, double to, double seconds);
    static Tween Scale(QQuickItem* item, double to, double seconds);
    static Tween Rotation(QQuickItem* item, double degrees, double seconds);
    static Tween Opacity(QQuickItem* item, double to, double seconds);
    static Tween Size(QQuickItem* item, QSizeF to, double seconds);
    /// Any colour property of any object.
    static Tween Color(QObject* object, QColor to, double seconds, const char* property = "color");
    static Tween Path(QQuickItem* item, std::vector<QPointF> points, double seconds,
                      PathKind kind = PathKind::CatmullRom);

    /// Swings out in a direction and back, on top of whatever else moves the item. `vibration`: swings in a second;
    /// `elasticity`: how far it swings to the other side, 0 not at all, 1 as far.
    struct Swing
    {
        int vibration = 10;
        double elasticity = 1;
    };
    static Tween PunchPosition(QQuickItem* item, QPointF by, double seconds, Swing swing);
    static Tween PunchScale(QQuickItem* item, double by, double seconds, Swing swing);
    static Tween PunchRotation(QQuickItem* item, double degrees, double seconds, Swing swing);
    /// Trembles around its place, wherever that goes. With `fades` it grows calm towards the end.
    struct Tremble
    {
        int vibration = 10;
        bool fades = true;
    };
    static Tween ShakePosition(QQuickItem* item, double strength, double seconds, Tremble tremble, IRandom& random);
    static Tween ShakeRotation(QQuickItem* item, double degrees, double seconds, Tremble tremble, IRandom& random);

    // Settings, before the first frame.
    /// Of values; a sequence leaves the ease to its tweens.
    Tween& SetEase(Ease ease);
    Tween& SetDelay(double seconds);
    /// 0 repeats for ever.
    Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);
    /// The length given at the start was a speed, in units of the value for each second. How long it takes is known
    /// when it starts; what follows it in a sequence moves along.
    Tween& SetSpeedBased();
    /// The goal counts from where the tween starts.
    Tween& SetRelative();
    /// Follows real time, also while the game stands still.
    Tween& SetUnscaled();
    /// What it changes. It dies with that object, whatever else it is linked to.
    Tween& SetSubject(QObject* object);
    /// Dies with the object, without any callback.
    Tween& SetLink(QObject* object);
    /// Rests while what it is linked to is out of sight. When that is back the tween goes on, even after a `Pause`.
    Tween& SetPausesWhileHidden();
    /// One more thing that it belongs to for `KillAllOf`, beside its subject and its link.
    Tween& SetTarget(const void* target);
    Tween& OnStart(std::function<void()> action) { return On(&Callbacks::start, std::move(action)); }
    Tween& OnUpdate(std::function<void()> action) { return On(&Callbacks::update, std::move(action)); }
    Tween& OnStepComplete(std::function<void()> action) { return On(&Callbacks::stepComplete, std::move(action)); }
    Tween& OnComplete(std::function<void()> action) { return On(&Callbacks::complete, std::move(action)); }
    Tween& OnKill(std::function<void()> action) { return On(&Callbacks::kill, std::move(action)); }

    // At any time, also inside its own callbacks: there a jump waits until everything of that instant has run. In a
    // sequence a tween can still be killed and completed; the sequence goes on without it.
    Tween& SetTimeScale(double scale);
    void Pause();
    void Resume();
    /// Ends it where it is; `OnComplete` does not run.
    void Kill();
    /// Jumps to the end; every callback that lies ahead runs.
    void Complete();
    /// Forwards, every callback on the way runs once and in order. Backwards, none does; they will run again.
    void GoTo(double seconds);
    /// From the beginning; the last time to do so is its own `OnComplete`.
    void Restart();

    /// Until it has ended, also while it is paused or waits for its turn.
    bool IsRunning() const { return motion && !motion->ended && !motion->completed; }
    bool IsPaused() const { return motion && motion->paused; }
    bool IsComplete() const { return motion && motion->completed; }
    /// Own time since its start, delay included.
    double Elapsed() const { return motion ? std::max(motion->position, 0.0) : 0; }
    /// Delay and all loops; infinite when it runs for ever.
    double Duration() const;
    /// True at its end, false when it was killed; cancelled when its object is gone.
    Task<bool> Finished() const;

    /// All that change the object, are linked to it or have it as their target, also inside sequences.
    static void KillAllOf(const void* target) { TweenEngine::Current().KillAllOf(target); }
    static void CompleteAllOf(const void* target) { TweenEngine::Current().CompleteAllOf(target); }

protected:
    friend class Sequence;
    explicit Tween(std::shared_ptr<detail::Motion> motion) : motion(std::move(motion)) {}
    Tween& On(std::function<void()> Callbacks::*event, std::function<void()> action);

    template <class T>
    static Tween Make(std::function<T()> get, std::function<void(const T&)> set, T to, double seconds);
    static Tween Start(std::shared_ptr<detail::Motion> motion);

    std::shared_ptr<detail::Motion> motion;
};

/// Tweens and callbacks on one time line. What is added belongs to the sequence and no longer runs by itself.
///
///     Sequence().Append(Tween::Y(card, 0, 0.3)).Join(Tween::Opacity(card, 1, 0.2)).InsertCallback(0.1, whistle);
class Sequence : public Tween
{
public:
    Sequence();
    /// None yet, for a member that is filled later.
    static Sequence None() { return Sequence(nullptr); }

    Sequence& Append(const Tween& tween) { return Add({.start = Start::After, .motion = tween.motion}); }
    /// Starts together with what was added last, be it a pause.
    Sequence& Join(const Tween& tween) { return Add({.start = Start::With, .motion = tween.motion}); }
    Sequence& Insert(double at, const Tween& tween) { return Add({.at = at, .motion = tween.motion}); }
    Sequence& AppendCallback(std::function<void()> action)
    {
        return Add({.start = Start::After, .callback = std::move(action)});
    }
    Sequence& InsertCallback(double at, std::function<void()> action)
    {
        return Add({.at = at, .callback = std::move(action)});
    }
    Sequence& AppendInterval(double seconds) { return Add({.start = Start::After, .length = std::max(seconds, 0.0)}); }
    /// Of one loop, without the delay.
    double Length() const { return motion->length; }

private:
    using Start = detail::SequenceMotion::Start;
    explicit Sequence(std::nullptr_t) {}
    Sequence& Add(detail::SequenceMotion::Item item);
};

namespace detail {
class EasedMotion : public Motion
{
public:
    explicit EasedMotion(double seconds)
    {
        length = std::max(seconds, 0.0);
        hasOnlyValues = true;
    }
    void UseSpeed() { speed = length; }

    Ease ease;
    bool relative = false;

protected:
    bool HasSpeed() const { return speed.has_value(); }
    void SetDistance(double distance)
    {
        if (speed)
            length = *speed > 0 ? distance / *speed : 0;
    }
    /// How much of the way is done: 0 to 1, perhaps swinging beyond both, and one more for each loop that adds. Both
    /// ends are met exactly, whatever the sums of frame times say.
    double PartAt(double time) const
    {
        return ease.At(time < 0 ? 0 : time >= length - tolerance ? 1 : time / length) + Additions();
    }

private:
    std::optional<double> speed;
};

template <class T>
class ValueMotion final : public EasedMotion
{
public:
    ValueMotion(std::function<T()> get, std::function<void(const T&)> set, T to, double seconds)
        : EasedMotion(seconds), set(std::move(set)), given(std::move(to)), get(std::move(get))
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
        from = get();
        to = relative ? TweenValue<T>::Sum(from, given) : given;
        SetDistance(TweenValue<T>::Distance(from, to));
    }
    void Forget() override
    {
        set = nullptr;
        get = nullptr;
    }
    void Show(double time, const Run*) override
    {
        const double part = PartAt(time);
        set(part == 1 ? to : TweenValue<T>::Between(from, to, part));
    }
    void ShowWithin(double time) override
    {
        set(TweenValue<T>::Between(from, to, ease.At(time / length) + Additions()));
    }

private:
    // What each frame needs stands together.
    std::function<void(const T&)> set;
    T from{};
    T to{};
    T given;
    std::function<T()> get;
};
}

template <class T>
Tween Tween::Make(std::function<T()> get, std::function<void(const T&)> set, T to, double seconds)
{
    return Start(detail::MakeMotion<detail::ValueMotion<T>>(std::move(get), std::move(set), std::move(to), seconds));
}
