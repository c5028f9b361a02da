#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/CompletionSource.h"
#include "engine/tasks/Task.h"

#include <cstddef>
#include <exception>
#include <memory>
#include <utility>
#include <vector>

namespace detail {
/// Several tasks that end one wait.
struct Joint
{
    std::size_t open = 0;
    std::size_t winner = 0;
    StatePointer<void> state{new SourceState<void>};

    void End(std::exception_ptr error)
    {
        if (state->IsDone())
        {
            // The wait ended earlier with another's error, and nobody will ask for this one.
            if (error)
                ReportLostError(error);
            return;
        }
        if (error)
            state->error = std::move(error);
        else
            state->value.emplace();
        const auto keep = state;
        for (const auto waiter : std::exchange(keep->waiters, {}))
            waiter.resume();
    }
};

template <class T>
Task<> FollowAll(Task<T> task, std::shared_ptr<Joint> joint)
{
    std::exception_ptr error;
    try
    {
        (void)co_await task;
    }
    catch (...)
    {
        error = std::current_exception();
    }
    if (error || --joint->open == 0)
        joint->End(error);
}

template <class T>
Task<> FollowAny(Task<T> task, std::size_t index, std::shared_ptr<Joint> joint)
{
    try
    {
        (void)co_await task;
    }
    catch (...)
    {
        // The caller looks at the task itself and finds the error there.
    }
    if (joint->state->IsDone())
        co_return;
    joint->winner = index;
    joint->End(nullptr);
}

template <class T>
Task<> JoinAll(std::vector<Task<T>> tasks)
{
    if (tasks.empty())
        return Done();
    const auto joint = std::make_shared<Joint>();
    joint->open = tasks.size();
    for (const Task<T>& task : tasks)
        Forget(FollowAll(task, joint));
    return Task<>(joint->state);
}
}

/// Ends when every task has, with the values in the given order, or at once with the first error. After an error the
/// other tasks go on by themselves.
inline Task<> WhenAll(std::vector<Task<>> tasks)
{
    return detail::JoinAll(std::move(tasks));
}
template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks)
{
    co_await detail::JoinAll(tasks);
    std::vector<T> values;
    values.reserve(tasks.size());
    for (const Task<T>& task : tasks)
        values.push_back(co_await task);
    co_return values;
}

/// The index of the task that ends first, whether well or not. The others go on.
template <class... T>
Task<std::size_t> WhenAny(Task<T>... tasks)
{
    const auto joint = std::make_shared<detail::Joint>();
    std::size_t index = 0;
    (Forget(detail::FollowAny(tasks, index++, joint)), ...);
    co_await Task<>(joint->state);
    co_return joint->winner;
}

/// True when the task ended within the time. The task itself goes on and can be awaited for its result.
template <class T>
Task<bool> EndsWithin(Task<T> task, double seconds, TimeKind kind = TimeKind::Real)
{
    CancellationSource timer;
    const Task<> limit = FrameLoop::Current().Delay(seconds, timer.Token(), kind);
    const std::size_t winner = co_await WhenAny(task, limit);
    timer.Cancel();
    co_return winner == 0;
}

/// Waits for the task, but ends as cancelled when the token fires first. The task itself goes on.
template <class T>
Task<T> UntilCancelled(Task<T> task, CancellationToken token)
{
    token.ThrowIfCancelled();
    CompletionSource<> stop;
    const Subscription link = token.Register([&stop] { stop.TryCancel(); });
    co_await WhenAny(task, stop.Task());
    token.ThrowIfCancelled();
    co_return co_await task;
}
