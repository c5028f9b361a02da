#pragma once

#include "engine/tasks/CompletionSource.h"
#include "engine/tasks/Task.h"

#include <cstddef>
#include <exception>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

/// Waits for every task, also after one has failed; then the first error in the given order is thrown.
template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks)
{
    std::vector<T> values;
    std::exception_ptr error;
    values.reserve(tasks.size());
    for (Task<T>& task : tasks)
    {
        try
        {
            values.push_back(co_await task);
        }
        catch (...)
        {
            if (!error)
                error = std::current_exception();
        }
    }
    if (error)
        std::rethrow_exception(error);
    co_return values;
}

inline Task<> WhenAll(std::vector<Task<>> tasks)
{
    std::exception_ptr error;
    for (Task<>& task : tasks)
    {
        try
        {
            co_await task;
        }
        catch (...)
        {
            if (!error)
                error = std::current_exception();
        }
    }
    if (error)
        std::rethrow_exception(error);
}

namespace detail {
template <class T>
Task<> Watch(Task<T> task, std::size_t index, std::shared_ptr<CompletionSource<std::size_t>> first)
{
    try
    {
        (void)co_await task;
    }
    catch (...)
    {
        // The caller looks at the task itself and finds the error there.
    }
    first->TryComplete(index);
}
}

/// The index of the task that ends first, whether well or not. The others go on.
template <class... T>
Task<std::size_t> WhenAny(Task<T>... tasks)
{
    const auto first = std::make_shared<CompletionSource<std::size_t>>();
    std::size_t index = 0;
    (Forget(detail::Watch(tasks, index++, first)), ...);
    const std::size_t winner = co_await first->Task();
    co_return winner;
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
