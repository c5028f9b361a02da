#pragma once

#include "engine/tasks/CompletionSource.h"

#include <QObject>
#include <QPointer>

#include <functional>
#include <limits>
#include <memory>
#include <memory_resource>
#include <optional>
#include <utility>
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
        bool IsOver() const { return root.ended || !root.IsAlive(); }
    };

    static constexpr double endless = std::numeric_limits<double>::infinity();
    static constexpr double tolerance = 1e-9;
    /// Just before the beginning: what stands at time 0 is still ahead.
    static constexpr double notBegun = -1e-6;
    /// What repeats for ever in less time than this would keep a frame busy for ever.
    static constexpr double shortestEndlessLoop = 0.001;

    double delay = 0;
    double length = 0; // of one loop; of a tween with a speed only a guess until it starts
    int loops = 1;     // 0: for ever
    LoopKind loopKind = LoopKind::Restart;
    double timeScale = 1;
    double position = notBegun;
    int currentLoop = 0;
    int shift = 0; // How many loops that add lie behind, in the sequences around this one.
    bool unscaled = false;
    bool paused = false;
    bool started = false;
    bool completed = false;
    bool ended = false; // Over for good: killed, or complete and not started again by its own last callback.
    bool busy = false;  // Its values or callbacks are running at this moment.
    bool linked = false;
    bool hasSubject = false;
    bool hasOnlyValues = false; // nothing inside that could run
    bool pausesWhileHidden = false;
    bool wasHidden = false;
    /// Own time in which a frame brings nothing but a new value.
    struct Quiet
    {
        double end = notBegun;
        double offset = 0; // of the time in the loop, which may run backwards
        double direction = 1;
    };
    Quiet quiet;
    std::optional<double> wish;    // Where a callback wants it to go, once all of this instant has run.
    TweenEngine* engine = nullptr; // Null while a sequence, or nobody, moves it.
    Motion* sequence = nullptr;    // The one that it stands in.
    std::unique_ptr<Callbacks> callbacks;
    QPointer<QObject> link;
    QPointer<QObject> subject;
    const void* target = nullptr;
    std::unique_ptr<CompletionSource<bool>> finished;

    /// False once the object that this belongs to is gone: nothing of it may be touched any more.
    bool IsAlive() const { return (!linked || link) && (!hasSubject || subject); }
    bool BelongsTo(const void* object) const { return target == object || link == object || subject == object; }
    double Total() const { return loops > 0 ? delay + length * loops : endless; }

    /// Goes to a time, running on the way, once and in order, all that lies between.
    void Travel(double to, Run run);
    /// The everyday frame, made short: a step within a stretch of quiet. False when there is more to it, and then
    /// nothing has changed.
    bool Glide(double seconds)
    {
        const double to = position + seconds;
        if (to >= quiet.end || seconds <= 0)
            return false;
        position = to;
        busy = true;
        ShowWithin(quiet.offset + quiet.direction * to);
        busy = false;
        return true;
    }
    /// Finds out how far it can glide from here.
    void Settle();
    /// Goes to a time without running anything.
    void Jump(double to);
    /// As if it had never been anywhere.
    void Rewind()
    {
        position = notBegun;
        quiet = {};
        currentLoop = 0;
        started = completed = false;
    }
    /// The next time, beyond `position`, at which something happens.
    double NextStop(bool forward) const;
    /// The length, as well as it can be known now.
    void Measure();
    virtual std::vector<std::shared_ptr<Motion>> Inside() const { return {}; }

    /// What is over lets go of all that it was given, which may hold this very motion.
    void LetGo();

protected:
    virtual void Estimate() {}
    virtual void ReadValues() {}
    virtual void Forget() {}
    /// `time` lies within one loop. Without a run, nothing but values may change.
    virtual void Show(double time, const Run* run) = 0;
    /// The same for an everyday frame: the time lies between both ends of the loop.
    virtual void ShowWithin(double time) { Show(time, nullptr); }
    /// How far inside a loop the next event lies.
    virtual double NextInside(bool /*forward*/) const { return endless; }
    int Additions() const { return shift + (loopKind == LoopKind::Add ? currentLoop : 0); }

private:
    bool RunsBackwards() const { return loopKind == LoopKind::BackAndForth && currentLoop % 2 == 1; }
    double InLoop() const;
    void TurnIfAtEdge(bool forward);
    void Place(double to, const Run& run);
};

/// Motions stand side by side however scattered free memory has become, because every frame goes through all of them.
std::pmr::memory_resource* MotionMemory();

template <class T, class... Arguments>
std::shared_ptr<T> MakeMotion(Arguments&&... arguments)
{
    return std::allocate_shared<T>(std::pmr::polymorphic_allocator<T>(MotionMemory()),
                                   std::forward<Arguments>(arguments)...);
}

class SequenceMotion : public Motion
{
public:
    ~SequenceMotion() override { Forget(); }

    /// When something begins. What follows a tween with a speed moves along when its length turns out to be another.
    enum class Start
    {
        At,    // at a time of its own
        After, // after all that stands there already
        With,  // together with what was added last
    };
    struct Item
    {
        Start start = Start::At;
        double at = 0;
        double length = 0;
        std::shared_ptr<Motion> motion; // Neither this nor a callback: a pause.
        std::function<void()> callback;
        double timeScale = 1;
        double End() const { return at + length; }
    };
    void Add(Item item);
    std::vector<std::shared_ptr<Motion>> Inside() const override;

protected:
    void Forget() override;
    void Show(double time, const Run* run) override;
    double NextInside(bool forward) const override;

private:
    void SetTime(Item& item);
    void LayOut();
    void RunItem(std::size_t index, double from, double to, const Run& run);
    void JumpInside(double to);

    std::vector<Item> items;        // as they were added
    std::vector<std::size_t> order; // their places in `items`, in order of time
    std::ptrdiff_t running = -1;    // the place in `order` whose turn it is
    double inner = notBegun;
    double lastStart = 0;
};
}
