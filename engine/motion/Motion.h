#pragma once

#include "engine/tasks/CompletionSource.h"

#include <QObject>
#include <QPointer>

#include <functional>
#include <limits>
#include <memory>
#include <vector>

class TweenEngine;

enum class LoopKind
{
    Restart,
    BackAndForth, // Every second loop runs backwards.
    Add,          // Each loop goes on from where the last one ended.
};

namespace detail {
/// Something that moves along its own time line: a start delay, then its loops. `Tween` and `Sequence` are its handles.
class Motion : public std::enable_shared_from_this<Motion>
{
public:
    virtual ~Motion() = default;

    struct Callbacks
    {
        std::function<void()> start;
        std::function<void()> update;
        std::function<void()> stepComplete;
        std::function<void()> complete;
        std::function<void()> kill;
    };
    /// Who drives a move can be told to stop inside any callback of it.
    struct Run
    {
        const Motion& root;
        bool force; // A jump goes through pauses.
        bool IsStopped() const { return root.killed || (root.paused && !force); }
    };

    static constexpr double endless = std::numeric_limits<double>::infinity();
    static constexpr double tolerance = 1e-9;
    /// Just before the beginning: what stands at time 0 is still ahead.
    static constexpr double notBegun = -1e-6;

    double delay = 0;
    double length = 0; // of one loop
    int loops = 1;     // 0: for ever
    LoopKind loopKind = LoopKind::Restart;
    double timeScale = 1;
    double position = notBegun;
    int currentLoop = 0;
    int shift = 0; // How many loops that add lie behind, in the sequences around this one.
    bool unscaled = false;
    bool paused = false;
    bool killed = false;
    bool prepared = false;
    bool started = false;
    bool completed = false;
    bool linked = false;
    bool hasSubject = false;
    bool hasOnlyValues = false;    // nothing inside that could run
    TweenEngine* engine = nullptr; // Null while a sequence, or nobody, moves it.
    std::unique_ptr<Callbacks> callbacks;
    QPointer<QObject> link;
    QPointer<QObject> subject;
    const void* target = nullptr;
    std::unique_ptr<CompletionSource<bool>> finished;

    /// False once the object that this belongs to is gone: nothing of it may be touched any more.
    bool IsAlive() const { return (!linked || link) && (!hasSubject || subject); }
    double Total() const { return loops > 0 ? delay + length * loops : endless; }

    /// Goes to a time, running on the way, once and in order, all that lies between.
    void Travel(double to, const Run& run);
    /// The everyday frame, made short: a step within a loop, with nothing on the way but the new value. False when
    /// there is more to it, and then nothing has changed.
    bool Glide(double seconds)
    {
        const double begin = delay + currentLoop * length;
        const double to = position + seconds;
        if (!started || !hasOnlyValues || (callbacks && callbacks->update) || position < begin || seconds <= 0 ||
            to >= begin + length - tolerance)
            return false;
        position = to;
        Show(RunsBackwards() ? begin + length - to : to - begin, nullptr);
        return true;
    }
    /// Goes to a time without running anything.
    void Jump(double to);
    /// The next time, beyond `position`, at which something happens.
    double NextStop(bool forward) const;
    /// Takes the values, and with them perhaps the length, as they are now.
    void Prepare();

protected:
    virtual void ReadValues() {}
    /// `time` lies within one loop. Without a run, nothing but values may change.
    virtual void Show(double time, const Run* run) = 0;
    /// How far inside a loop the next event lies.
    virtual double NextInside(bool /*forward*/) const { return endless; }
    int Additions() const { return shift + (loopKind == LoopKind::Add ? currentLoop : 0); }

private:
    bool RunsBackwards() const { return loopKind == LoopKind::BackAndForth && currentLoop % 2 == 1; }
    double Inside() const;
    void TurnIfAtEdge(bool forward);
    void Place(double to, const Run& run);
};

class SequenceMotion : public Motion
{
public:
    struct Item
    {
        double at = 0;
        std::shared_ptr<Motion> motion; // Null: a callback.
        std::function<void()> callback;
        double length = 0;
        double End() const { return at + length; }
    };
    void Insert(Item item);
    double LastStart() const { return lastStart; }

protected:
    void Show(double time, const Run* run) override;
    double NextInside(bool forward) const override;

private:
    void JumpInside(double to);

    std::vector<Item> items; // in order of time
    double inner = notBegun;
    double lastStart = 0;
};
}
