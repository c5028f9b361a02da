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
    ~TweenEngine();

    static TweenEngine& Current();

    void Step(double gameSeconds, double realSeconds);
    void Add(const std::shared_ptr<detail::Motion>& motion);
    /// Leaves the motion to its sequence.
    void Release(detail::Motion& motion);
    void KillAll();
    void KillAllOf(const void* target);
    void CompleteAllOf(const void* target);
    int RunningCount() const { return int(running.size()); }

    static void Kill(detail::Motion& motion);
    static void Complete(detail::Motion& motion);
    /// Forwards with every callback on the way, backwards with none.
    static void GoTo(detail::Motion& motion, double seconds);

private:
    static void SettleIfComplete(detail::Motion& motion);
    static void Leave(detail::Motion& motion);
    template <class Action>
    void ForEachOf(const void* target, Action action);
    std::vector<std::shared_ptr<detail::Motion>> running;
    bool someLeft = false;
};
