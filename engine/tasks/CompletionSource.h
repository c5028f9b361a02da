#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Task.h"

#include <exception>
#include <memory>
#include <utility>

namespace detail {
template <class T>
struct SourceState final : TaskState<T>, OpenWait
{
    SourceState()
    {
        if (FrameLoop::Exists() && FrameLoop::Current().HasEnded())
            Cancel();
    }
    std::vector<std::coroutine_handle<>> Cancel() override
    {
        if (!this->IsDone())
            this->error = std::make_exception_ptr(Cancelled{});
        return std::exchange(this->waiters, {});
    }
};
}

/// A task that somebody ends by hand. The first ending wins. Waiters go on in the next update, never inside the call
/// that ended it. A source that dies without an ending cancels its waiters, so that nobody waits for ever.
template <class T = void>
class CompletionSource
{
public:
    CompletionSource() = default;
    CompletionSource(CompletionSource&&) noexcept = default;
    CompletionSource& operator=(CompletionSource&& other) noexcept
    {
        if (this != &other)
        {
            TryCancel();
            state = std::move(other.state);
        }
        return *this;
    }
    ~CompletionSource() { TryCancel(); }

    template <class... Args>
    bool TryComplete(Args&&... args)
    {
        return Finish([&](auto& result) { result.value.emplace(std::forward<Args>(args)...); });
    }
    bool TryFail(std::exception_ptr error)
    {
        return Finish([&](auto& result) { result.error = std::move(error); });
    }
    bool TryCancel()
    {
        return Finish([](auto& result) { result.error = std::make_exception_ptr(Cancelled{}); });
    }

    bool IsDone() const { return !state || state->IsDone(); }
    ::Task<T> Task() const { return ::Task<T>(state); }

private:
    template <class Set>
    bool Finish(Set set)
    {
        if (IsDone())
            return false;
        const auto keep = state;
        set(*keep);
        const auto waiters = std::exchange(keep->waiters, {});
        for (const auto waiter : waiters)
        {
            if (FrameLoop::Exists())
                FrameLoop::Current().Next(waiter);
            else
                waiter.resume(); // The last loop has gone: this is the only chance to end the waiter.
        }
        return true;
    }

    detail::StatePointer<T> state{new detail::SourceState<T>};
};
