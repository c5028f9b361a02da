#pragma once

#include "engine/motion/Motion.h"

#include <memory>
#include <vector>

/// Moves every running tween once a frame, in the order in which they were made. One for each frame loop.
class TweenEngine
{
public:
    TweenEngine() = default;
    TweenEngine(const TweenEngine&) = delete;
    ~TweenEngine() { AbandonAll(); }

    static TweenEngine& Current();

    void Step(double gameSeconds, double realSeconds);
    void Add(const std::shared_ptr<detail::Motion>& motion);
    /// Leaves the motion to its sequence.
    void Release(detail::Motion& motion);
    /// Everything that belongs to the object, also inside sequences. A sequence goes on without what is killed in it.
    void KillAllOf(const void* target);
    void CompleteAllOf(const void* target);
    /// Everything stops where it is, and nobody is called any more.
    void AbandonAll();
    int RunningCount() const { return int(running.size()); }

    static void Kill(detail::Motion& motion);
    static void Complete(detail::Motion& motion) { GoTo(motion, detail::Motion::endless); }
    /// Forwards with every callback on the way, backwards with none. Inside a callback of the motion itself it happens
    /// as soon as everything of that instant has run.
    static void GoTo(detail::Motion& motion, double seconds);

private:
    /// One whose objects are gone. Nobody is called, and whoever awaits it is cancelled.
    static void Abandon(detail::Motion& motion);
    template <class Move>
    static void Drive(detail::Motion& motion, Move move);
    static void Leave(detail::Motion& motion);
    template <class Action>
    void ForEachOf(const void* target, Action action);

    std::vector<std::shared_ptr<detail::Motion>> running;
    bool someLeft = false;
};
