/*
 * Advances the running motions once per frame and decides how each of them ends. Step walks the
 * list and hands each motion's move to Drive, which deals with exceptions, completion and an end
 * that came during the move. Kill, which tells listeners, and Abandon, which does not, both mark
 * the motion ended and clear its engine pointer through Leave. The list entry itself stays until
 * Step has finished its loop, so indices hold while callbacks run.
 */
#include "engine/motion/TweenEngine.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

#include <QQuickItem>

#include <algorithm>
#include <utility>

using detail::Motion;

namespace {
/// What the motion belongs to has left the screen. When it is back, the motion goes on, even if it was paused by hand.
bool IsOutOfSight(Motion& motion)
{
    const auto* item = qobject_cast<QQuickItem*>(motion.linked ? motion.link : motion.subject);
    if (item && !item->isVisible())
        return motion.wasHidden = true;
    // Only the first check after a hidden spell gets here with the flag set, so a pause made while
    // the item is visible is kept.
    if (std::exchange(motion.wasHidden, false))
        motion.paused = false;
    return false;
}
}

TweenEngine& TweenEngine::Current()
{
    return FrameLoop::Current().Tweens();
}

void TweenEngine::Add(const std::shared_ptr<Motion>& motion)
{
    motion->engine = this;
    running.push_back(motion);
}

void TweenEngine::Leave(Motion& motion)
{
    // Clearing the pointer is what takes a motion out; a second call finds null and does nothing.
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
    // The second bound matters when a callback shortens the list, through Release or AbandonAll.
    for (std::size_t i = 0; i < count && i < running.size(); ++i)
    {
        Motion& motion = *running[i];
        // The order counts: IsOutOfSight may clear `paused`, so it has to run before `paused` is
        // read.
        if (motion.engine != this || (motion.pausesWhileHidden && IsOutOfSight(motion)) || motion.paused)
            continue;
        if (!motion.IsAlive())
        {
            Abandon(motion);
            continue;
        }
        // With 0.02 game seconds and a time scale of 2, the motion advances by 0.04; an unscaled
        // one starts from the real seconds instead.
        const double seconds = (motion.unscaled ? realSeconds : gameSeconds) * motion.timeScale;
        // A position below zero counts as zero before the step is added. When Glide returns true,
        // Travel runs only if a wish is pending, and from the current position.
        Drive(motion, [&motion, seconds] {
            if (!motion.Glide(seconds))
                motion.Travel(std::max(motion.position, 0.0) + seconds, {motion, false});
            else if (motion.wish)
                motion.Travel(motion.position, {motion, false});
        });
    }
    if (std::exchange(someLeft, false))
        std::erase_if(running, [this](const auto& motion) { return motion->engine != this; });
}

template <class Move>
void TweenEngine::Drive(Motion& motion, Move move)
{
    try
    {
        move();
    }
    catch (...)
    {
        EngineLog::Error(QStringLiteral("Tween callback failed: ") + Describe(std::current_exception()));
        // The exception cut the move short, so the flag is cleared here before the motion is
        // killed.
        motion.busy = false;
        Kill(motion);
    }
    // A motion completed inside a sequence is not killed here; that happens when its sequence
    // ends.
    if (motion.ended)
        motion.LetGo();
    else if (motion.completed && !motion.sequence)
        Kill(motion);
}

void TweenEngine::GoTo(Motion& motion, double seconds)
{
    // The time of what stands in a sequence belongs to the sequence. It can only be over sooner.
    if (motion.ended || (motion.sequence && seconds != Motion::endless))
        return;
    const auto keep = motion.shared_from_this();
    // While the motion is busy, the wish is just stored, because a nested Travel would run inside
    // the callback that asked for it.
    motion.wish = seconds;
    if (!motion.busy)
        Drive(motion, [&motion] { motion.Travel(motion.position, {motion, true}); });
}

void TweenEngine::Kill(Motion& motion)
{
    if (motion.ended)
        return;
    if (!motion.IsAlive())
        return Abandon(motion);
    const auto keep = motion.shared_from_this();
    // Set before any callback, so that a Kill from inside one returns at once.
    motion.ended = true;
    Leave(motion);
    // A completed sequence drops its inner motions silently; one that is stopped midway kills
    // them, with their kill callbacks.
    for (const auto& inner : motion.Inside())
        motion.completed ? Abandon(*inner) : Kill(*inner);
    if (!motion.completed && motion.callbacks && motion.callbacks->kill)
    {
        // Called through a copy, which outlives a change that the callback makes to
        // `motion.callbacks`.
        const auto callback = motion.callbacks->kill;
        callback();
    }
    if (motion.finished)
        motion.finished->TryComplete(motion.completed);
    motion.LetGo();
}

void TweenEngine::Abandon(Motion& motion)
{
    if (std::exchange(motion.ended, true))
        return;
    const auto keep = motion.shared_from_this();
    Leave(motion);
    motion.finished.reset();
    for (const auto& inner : motion.Inside())
        Abandon(*inner);
    motion.LetGo();
}

void TweenEngine::AbandonAll()
{
    // The list is emptied first, so the loop walks its own copy.
    for (const auto& motion : std::exchange(running, {}))
        Abandon(*motion);
}

template <class Action>
void TweenEngine::ForEachOf(const void* target, Action action)
{
    if (!target)
        return;
    // The search stops at the first match on each branch: a sequence that belongs to the target
    // gets the action as a whole, and its inner motions are not visited one by one.
    const auto visit = [target, action](const auto& self, const std::shared_ptr<Motion>& motion) -> void {
        if (motion->ended)
            return;
        if (motion->BelongsTo(target))
            return action(*motion);
        for (const auto& inner : motion->Inside())
            self(self, inner);
    };
    const auto snapshot = running; // Callbacks may make and end others.
    for (const auto& motion : snapshot)
        if (motion->engine == this)
            visit(visit, motion);
}

void TweenEngine::KillAllOf(const void* target)
{
    ForEachOf(target, [](Motion& motion) { Kill(motion); });
}

void TweenEngine::CompleteAllOf(const void* target)
{
    ForEachOf(target, [](Motion& motion) { Complete(motion); });
}
