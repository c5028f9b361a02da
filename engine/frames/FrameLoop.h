#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/Task.h"

#include <QString>

#include <coroutine>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

class FrameLoop;
class TweenEngine;

/// A wait that somebody ends by hand. It ends with the loop in which it was made.
class OpenWait
{
public:
    OpenWait();
    OpenWait(const OpenWait&) = delete;
    OpenWait& operator=(const OpenWait&) = delete;
    virtual ~OpenWait();

private:
    friend class FrameLoop;
    /// Settles the wait as cancelled and hands over who waits.
    virtual std::vector<std::coroutine_handle<>> Cancel() = 0;

    FrameLoop* loop = nullptr;
    std::list<OpenWait*>::iterator place;
};

/// Which clock a wait follows. Game time stands still while `TimeScale` is 0; real time never does.
enum class TimeKind
{
    Game,
    Real,
};

/// The one clock of the program. `Update` runs a frame in fixed stages, on the main thread:
/// 1. posted actions, then everything due (waits by time and by frames, waiters of completed sources), then `FixedStep`
///    once for every fiftieth of a second of game time that has passed, then `Updating`;
/// 2. tweens; 3. `LateUpdating`; 4. `Drawing`; 5. `FrameEnded` and the waits for the end of the frame.
/// The window drives it with measured time; a test calls `Advance`.
class FrameLoop
{
public:
    FrameLoop();
    ~FrameLoop();
    FrameLoop(const FrameLoop&) = delete;
    FrameLoop& operator=(const FrameLoop&) = delete;

    /// Throws away every coroutine that still waits, without running any more of it than its destructors. For the end
    /// of a game, while all that they use is still there. A wait that begins later ends as cancelled at once.
    void End();
    bool HasEnded() const { return hasEnded; }

    /// The loop made last and still alive.
    static FrameLoop& Current();
    static bool Exists();

    void Update(double realSeconds);
    /// Runs as many frames of a sixtieth of a second as fit, and one for the rest.
    void Advance(double realSeconds);

    double GameTime() const { return gameTime; }
    double RealTime() const { return realTime; }
    /// Length of the running frame in game time, and in real time.
    double DeltaTime() const { return gameDelta; }
    double RealDeltaTime() const { return realDelta; }
    qint64 FrameCount() const { return frameCount; }
    double TimeScale() const { return timeScale; }
    void SetTimeScale(double scale) { timeScale = scale < 0 ? 0 : scale; }

    /// Milliseconds since 1970 in UTC: the machine's clock, or after `SetWallTime` a clock that only frames move.
    qint64 WallTimeMs() const;
    void SetWallTime(qint64 utcMilliseconds);

    /// The stages, each with the frame's game time.
    Event<double> FixedStep;
    Event<double> Updating;
    Event<double> LateUpdating;
    Event<double> Drawing;
    Event<> FrameEnded;

    /// Ends that many seconds later, in the due stage of a frame; 0 and less means the next frame.
    Task<> Delay(double seconds, CancellationToken token = {}, TimeKind kind = TimeKind::Game);
    Task<> DelayFrames(int frames, CancellationToken token = {});
    Task<> NextFrame(CancellationToken token = {}) { return DelayFrames(1, std::move(token)); }
    Task<> EndOfFrame(CancellationToken token = {});
    /// Asks once a frame, in the due stage; the first time at once.
    Task<> WaitUntil(std::function<bool()> condition, CancellationToken token = {});

    /// Resumes the coroutine in the next due stage.
    void Next(std::coroutine_handle<> waiter)
    {
        next.push_back(waiter);
        if (!isUpdating && Hurry)
            Hurry();
    }
    /// Told when something arrives between two frames, such as a reply. Whoever drives the frames may come sooner.
    std::function<void()> Hurry;
    /// Everything that moves by itself; stepped in the second stage.
    TweenEngine& Tweens() { return *tweens; }
    /// Takes actions from any thread; they run on the main thread at the start of the next frame. It may outlive the
    /// loop, and then keeps what it gets.
    class Mailbox
    {
    public:
        void Post(std::function<void()> action);

    private:
        friend class FrameLoop;
        std::mutex guard;
        std::vector<std::function<void()>> actions;
    };
    const std::shared_ptr<Mailbox>& Mail() const { return mailbox; }
    void Post(std::function<void()> action) { mailbox->Post(std::move(action)); }

private:
    friend class OpenWait;
    struct Wait;
    using WaitPointer = std::shared_ptr<Wait>;
    Task<> Start(const WaitPointer& wait, const CancellationToken& token);
    void Finish(const WaitPointer& wait, bool cancelled);
    /// Everything that waits, its wait settled.
    std::vector<std::coroutine_handle<>> TakeWaiters();
    void RunDue(std::multimap<double, WaitPointer>& waits, double now);
    void RunPosted();
    /// One that fails must not take the others, or the frame, with it.
    void ReportFailure();

    double gameTime = 0;
    double realTime = 0;
    double gameDelta = 0;
    double realDelta = 0;
    double timeScale = 1;
    double fixedTime = 0;
    qint64 frameCount = 0;
    std::optional<qint64> steppedWallStart;
    double steppedWallSince = 0;

    bool isUpdating = false;
    bool hasEnded = false;
    QString lastFailure;
    qint64 lastFailureFrame = 0;
    std::vector<std::coroutine_handle<>> next;
    std::multimap<double, WaitPointer> gameWaits;
    std::multimap<double, WaitPointer> realWaits;
    std::multimap<double, WaitPointer> frameWaits;
    std::vector<WaitPointer> endOfFrameWaits;
    std::list<OpenWait*> openWaits;
    std::shared_ptr<Mailbox> mailbox = std::make_shared<Mailbox>();
    std::unique_ptr<TweenEngine> tweens;
    FrameLoop* former = nullptr;
};
