/*
 * Moves the program's clocks and resumes whoever waits for them. Delay, DelayFrames and EndOfFrame
 * fill queues that Update empties between the stage events; Start ties a wait to its token, and
 * Finish settles it as done or cancelled. A queue gives up its due entries before their waiters
 * run, so that these can ask for new waits on the way. Only the mailbox has a lock; the rest
 * belongs to the thread that calls Update.
 */
#include "engine/frames/FrameLoop.h"

#include "engine/log/EngineLog.h"
#include "engine/motion/TweenEngine.h"

#include <QScopeGuard>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace {
FrameLoop* current = nullptr;
constexpr double frameLength = 1.0 / 60;
constexpr double fixedLength = 1.0 / 50;
// Sums of frame lengths miss a round due time by a few units in the last place.
constexpr double tolerance = 1e-9;
}

struct FrameLoop::Wait
{
    detail::StatePointer<void> state{new detail::TaskState<void>};
    Subscription cancellation;
};

FrameLoop::FrameLoop() : tweens(std::make_unique<TweenEngine>()), former(std::exchange(current, this)) {}

FrameLoop::~FrameLoop()
{
    tweens->AbandonAll();
    // Whoever still waits ends as cancelled. It may start new waits while it ends, so go on until none is left.
    for (auto waiters = TakeWaiters(); !waiters.empty(); waiters = TakeWaiters())
        for (const auto waiter : waiters)
            waiter.resume();
    if (current == this)
        current = former;
}

void FrameLoop::End()
{
    // Set first, because destroying a coroutine runs destructors: a wait begun by one of them must
    // end at once in Start.
    hasEnded = true;
    tweens->AbandonAll();
    for (auto waiters = TakeWaiters(); !waiters.empty(); waiters = TakeWaiters())
        for (const auto waiter : waiters)
            waiter.destroy();
}

// Settles the open waits as cancelled and only collects their waiters. The destructor resumes
// these, so they meet the cancellation; End destroys them instead.
std::vector<std::coroutine_handle<>> FrameLoop::TakeWaiters()
{
    std::vector<std::coroutine_handle<>> waiters = std::exchange(next, {});
    const auto take = [&waiters](std::vector<std::coroutine_handle<>> more) {
        waiters.insert(waiters.end(), more.begin(), more.end());
    };
    const auto cancel = [&take](const WaitPointer& wait) {
        if (wait->state->IsDone())
            return;
        wait->state->error = std::make_exception_ptr(Cancelled{});
        wait->cancellation.Detach();
        take(std::exchange(wait->state->waiters, {}));
    };
    for (auto* waits : {&gameWaits, &realWaits, &frameWaits})
        for (const auto& [time, wait] : std::exchange(*waits, {}))
            cancel(wait);
    for (const WaitPointer& wait : std::exchange(endOfFrameWaits, {}))
        cancel(wait);
    while (!openWaits.empty())
    {
        OpenWait* wait = openWaits.front();
        openWaits.pop_front();
        // The wait has left the list already; with loop still set, its destructor would erase the
        // same place again.
        wait->loop = nullptr;
        take(wait->Cancel());
    }
    return waiters;
}

OpenWait::OpenWait()
{
    if (!current)
        return;
    loop = current;
    place = loop->openWaits.insert(loop->openWaits.end(), this);
}

OpenWait::~OpenWait()
{
    if (loop)
        loop->openWaits.erase(place);
}

FrameLoop& FrameLoop::Current()
{
    if (!current)
        throw std::logic_error("no frame loop is running");
    return *current;
}

bool FrameLoop::Exists()
{
    return current != nullptr;
}

// 0.04 seconds run as two frames of 1/60 and one of about 0.0067. The tolerance keeps a rounding
// remainder from becoming a frame of its own.
void FrameLoop::Advance(double realSeconds)
{
    for (; realSeconds > tolerance; realSeconds -= frameLength)
        Update(std::min(realSeconds, frameLength));
}

void FrameLoop::Update(double realSeconds)
{
    isUpdating = true;
    const auto end = qScopeGuard([this] { isUpdating = false; });
    realDelta = realSeconds;
    gameDelta = realSeconds * timeScale;
    realTime += realDelta;
    gameTime += gameDelta;
    ++frameCount;

    const auto report = [this] { ReportFailure(); };
    RunPosted();
    for (const auto waiter : std::exchange(next, {}))
        waiter.resume();
    RunDue(frameWaits, double(frameCount));
    RunDue(gameWaits, gameTime);
    RunDue(realWaits, realTime);
    // Steps catch up with game time and the rest is carried over: a first frame of 0.05 seconds
    // gives two steps, and the 0.01 left counts towards the next one.
    for (; fixedTime + fixedLength <= gameTime + tolerance; fixedTime += fixedLength)
        FixedStep.RaiseToEach(report, fixedLength);
    Updating.RaiseToEach(report, gameDelta);
    tweens->Step(gameDelta, realDelta);
    LateUpdating.RaiseToEach(report, gameDelta);
    Drawing.RaiseToEach(report, gameDelta);
    for (const WaitPointer& wait : std::exchange(endOfFrameWaits, {}))
        Finish(wait, false);
    FrameEnded.RaiseToEach(report);
}

qint64 FrameLoop::WallTimeMs() const
{
    // Set to 1000 at real time 2, the clock shows 1500 at real time 2.5, whatever the machine's
    // clock says.
    if (steppedWallStart)
        return *steppedWallStart + std::llround((realTime - steppedWallSince) * 1000);
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void FrameLoop::SetWallTime(qint64 utcMilliseconds)
{
    steppedWallStart = utcMilliseconds;
    steppedWallSince = realTime;
}

Task<> FrameLoop::Delay(double seconds, CancellationToken token, TimeKind kind)
{
    if (seconds <= 0)
        return NextFrame(std::move(token));
    const auto wait = std::make_shared<Wait>();
    if (kind == TimeKind::Game)
        gameWaits.emplace(gameTime + seconds, wait);
    else
        realWaits.emplace(realTime + seconds, wait);
    return Start(wait, token);
}

Task<> FrameLoop::DelayFrames(int frames, CancellationToken token)
{
    const auto wait = std::make_shared<Wait>();
    // Due by frame number: asked for during frame 10, a wait of one frame ends in frame 11. Zero
    // and less count as one.
    frameWaits.emplace(double(frameCount + std::max(frames, 1)), wait);
    return Start(wait, token);
}

Task<> FrameLoop::EndOfFrame(CancellationToken token)
{
    const auto wait = std::make_shared<Wait>();
    endOfFrameWaits.push_back(wait);
    return Start(wait, token);
}

Task<> FrameLoop::WaitUntil(std::function<bool()> condition, CancellationToken token)
{
    // A token cancelled beforehand ends this before the condition is asked even once; a later
    // cancellation arrives through NextFrame.
    token.ThrowIfCancelled();
    while (!condition())
        co_await NextFrame(token);
}

void FrameLoop::Mailbox::Post(std::function<void()> action)
{
    const std::lock_guard lock(guard);
    actions.push_back(std::move(action));
}

Task<> FrameLoop::Start(const WaitPointer& wait, const CancellationToken& token)
{
    if (token.IsCancelled() || hasEnded)
        wait->state->error = std::make_exception_ptr(Cancelled{});
    else if (token.CanBeCancelled())
        wait->cancellation = token.Register([this, weak = std::weak_ptr(wait)] {
            // Held weakly, because the wait owns the subscription that keeps this callback: a
            // strong pointer would make the two hold each other.
            if (const auto strong = weak.lock())
                Finish(strong, true);
        });
    return Task<>(wait->state);
}

void FrameLoop::Finish(const WaitPointer& wait, bool cancelled)
{
    // A wait that its token cancelled stays queued until it is due. This check keeps it from being
    // settled a second time.
    if (wait->state->IsDone())
        return;
    const auto waiters = std::exchange(wait->state->waiters, {});
    if (cancelled)
    {
        wait->state->error = std::make_exception_ptr(Cancelled{});
        // Whoever cancels is in the middle of its own work: the waiters go on in the next frame.
        next.insert(next.end(), waiters.begin(), waiters.end());
        return;
    }
    wait->state->value.emplace();
    wait->cancellation.Detach();
    for (const auto waiter : waiters)
        waiter.resume();
}

void FrameLoop::RunDue(std::multimap<double, WaitPointer>& waits, double now)
{
    // What is asked for on the way waits for the next frame, however short it is.
    const auto end = waits.upper_bound(now + tolerance);
    std::vector<WaitPointer> due;
    std::transform(waits.begin(), end, std::back_inserter(due), [](const auto& wait) { return wait.second; });
    // Taken out before any waiter runs, since a waiter may add waits or end the loop; due keeps
    // the waits themselves alive meanwhile.
    waits.erase(waits.begin(), end);
    for (const WaitPointer& wait : due)
        Finish(wait, false);
}

void FrameLoop::RunPosted()
{
    std::vector<std::function<void()>> actions;
    {
        // The lock covers only the swap, so an action may post again without blocking on itself.
        // What it posts runs in the next frame.
        const std::lock_guard lock(mailbox->guard);
        actions.swap(mailbox->actions);
    }
    for (const auto& action : actions)
    {
        try
        {
            action();
        }
        catch (...)
        {
            ReportFailure();
        }
    }
}

void FrameLoop::ReportFailure()
{
    const QString failure = Describe(std::current_exception());
    // Whoever fails in every frame would bury all else in the log.
    const bool isKnown = failure == lastFailure && frameCount <= lastFailureFrame + 1;
    lastFailure = failure;
    lastFailureFrame = frameCount;
    // The same failure in frames 7 and 8 is logged once; if frame 9 is quiet, it is logged again
    // in frame 10.
    if (!isKnown)
        EngineLog::Error(QStringLiteral("Action in a frame failed: ") + failure);
}
