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
    std::shared_ptr<detail::TaskState<void>> state = std::make_shared<detail::TaskState<void>>();
    Subscription cancellation;
};

FrameLoop::FrameLoop() : tweens(std::make_unique<TweenEngine>()), former(std::exchange(current, this)) {}

FrameLoop::~FrameLoop()
{
    tweens->KillAll();
    // Whoever still waits ends as cancelled. It may start new waits while it ends, so go on until none is left.
    const auto drain = [](auto& waits, auto of) {
        while (!waits.empty())
        {
            const WaitPointer wait = of(*waits.begin());
            waits.erase(waits.begin());
            if (wait->state->IsDone())
                continue;
            wait->state->error = std::make_exception_ptr(Cancelled{});
            wait->cancellation.Detach();
            for (const auto waiter : std::exchange(wait->state->waiters, {}))
                waiter.resume();
        }
    };
    const auto second = [](const auto& pair) { return pair.second; };
    while (!next.empty() || !gameWaits.empty() || !realWaits.empty() || !frameWaits.empty() || !endOfFrameWaits.empty())
    {
        for (const auto waiter : std::exchange(next, {}))
            waiter.resume();
        drain(gameWaits, second);
        drain(realWaits, second);
        drain(frameWaits, second);
        drain(endOfFrameWaits, [](const auto& wait) { return wait; });
    }
    if (current == this)
        current = former;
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

    RunPosted();
    for (const auto waiter : std::exchange(next, {}))
        waiter.resume();
    RunDue(frameWaits, double(frameCount));
    RunDue(gameWaits, gameTime);
    RunDue(realWaits, realTime);
    for (; fixedTime + fixedLength <= gameTime + tolerance; fixedTime += fixedLength)
        FixedStep.Raise(fixedLength);
    Updating.Raise(gameDelta);
    tweens->Step(gameDelta, realDelta);
    LateUpdating.Raise(gameDelta);
    Drawing.Raise(gameDelta);
    for (const WaitPointer& wait : std::exchange(endOfFrameWaits, {}))
        Finish(wait, false);
    FrameEnded.Raise();
}

qint64 FrameLoop::WallTimeMs() const
{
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
    if (token.IsCancelled())
        wait->state->error = std::make_exception_ptr(Cancelled{});
    else if (token.CanBeCancelled())
        wait->cancellation = token.Register([this, weak = std::weak_ptr(wait)] {
            if (const auto strong = weak.lock())
                Finish(strong, true);
        });
    return Task<>(wait->state);
}

void FrameLoop::Finish(const WaitPointer& wait, bool cancelled)
{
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
    while (!waits.empty() && waits.begin()->first <= now + tolerance)
    {
        const WaitPointer wait = waits.begin()->second;
        waits.erase(waits.begin());
        Finish(wait, false);
    }
}

void FrameLoop::RunPosted()
{
    std::vector<std::function<void()>> actions;
    {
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
            // One failed action must not take the others, or the frame, with it.
            EngineLog::Error(QStringLiteral("Posted action failed: ") + Describe(std::current_exception()));
        }
    }
}
