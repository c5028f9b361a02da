#include "engine/motion/TweenEngine.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

#include <algorithm>
#include <utility>

using detail::Motion;

TweenEngine::~TweenEngine()
{
    KillAll();
    for (const auto& motion : running)
        motion->engine = nullptr;
}

TweenEngine& TweenEngine::Current()
{
    return FrameLoop::Current().Tweens();
}

void TweenEngine::Add(const std::shared_ptr<Motion>& motion)
{
    if (motion->engine)
        return;
    motion->engine = this;
    // One that starts again inside its own last callback still stands in the list.
    if (motion->started && std::ranges::find(running, motion) != running.end())
        return;
    running.push_back(motion);
}

void TweenEngine::Leave(Motion& motion)
{
    if (TweenEngine* engine = std::exchange(motion.engine, nullptr))
        engine->someLeft = true;
}

void TweenEngine::Release(Motion& motion)
{
    Leave(motion);
    // The list may be in use; a stranger in it is passed over and dropped at the end of the step.
    if (!running.empty() && running.back().get() == &motion)
        running.pop_back();
}

void TweenEngine::Step(double gameSeconds, double realSeconds)
{
    // Tweens that are made on the way begin in the next frame.
    const std::size_t count = running.size();
    for (std::size_t i = 0; i < count && i < running.size(); ++i)
    {
        Motion& motion = *running[i];
        if (motion.paused || motion.engine != this)
            continue;
        if (!motion.IsAlive())
        {
            // Its object is gone: nobody may be called, and whoever awaits it is cancelled.
            motion.killed = true;
            motion.finished.reset();
            Leave(motion);
            continue;
        }
        const double seconds = (motion.unscaled ? realSeconds : gameSeconds) * motion.timeScale;
        try
        {
            if (motion.Glide(seconds))
                continue;
            motion.Travel(std::max(motion.position, 0.0) + seconds, {motion, false});
        }
        catch (...)
        {
            EngineLog::Error(QStringLiteral("Tween callback failed: ") + Describe(std::current_exception()));
            Kill(motion);
        }
        SettleIfComplete(motion);
    }
    if (std::exchange(someLeft, false))
        std::erase_if(running, [this](const auto& motion) { return motion->engine != this; });
}

void TweenEngine::Kill(Motion& motion)
{
    if (motion.killed)
        return;
    const auto keep = motion.shared_from_this();
    motion.killed = true;
    Leave(motion);
    if (motion.callbacks && motion.callbacks->kill)
        motion.callbacks->kill();
    if (motion.finished)
        motion.finished->TryComplete(false);
}

void TweenEngine::Complete(Motion& motion)
{
    if (motion.killed || motion.completed)
        return;
    const auto keep = motion.shared_from_this();
    motion.Prepare();
    if (motion.loops == 0)
        motion.loops = motion.currentLoop + 1; // What runs for ever ends with the loop it is in.
    motion.Travel(motion.Total(), {motion, true});
    SettleIfComplete(motion);
}

void TweenEngine::GoTo(Motion& motion, double seconds)
{
    if (motion.killed)
        return;
    const auto keep = motion.shared_from_this();
    if (seconds < motion.position)
        motion.Jump(seconds);
    else
        motion.Travel(seconds, {motion, true});
    SettleIfComplete(motion);
    if (!motion.completed && !motion.killed)
        Current().Add(keep);
}

void TweenEngine::SettleIfComplete(Motion& motion)
{
    if (!motion.completed || motion.killed)
        return;
    Leave(motion);
    if (motion.finished)
        motion.finished->TryComplete(true);
}

template <class Action>
void TweenEngine::ForEachOf(const void* target, Action action)
{
    const auto snapshot = running; // Callbacks may make and end others.
    for (const auto& motion : snapshot)
        if (motion->engine == this && (!target || motion->target == target))
            action(*motion);
}

void TweenEngine::KillAll()
{
    ForEachOf(nullptr, [](Motion& motion) { Kill(motion); });
}

void TweenEngine::KillAllOf(const void* target)
{
    ForEachOf(target, [](Motion& motion) { Kill(motion); });
}

void TweenEngine::CompleteAllOf(const void* target)
{
    ForEachOf(target, [](Motion& motion) { Complete(motion); });
}
