#include "engine/tasks/Task.h"

#include "engine/log/EngineLog.h"

void detail::ReportLostError(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Cancelled&)
    {
        return;
    }
    catch (...)
    {
    }
    if (onLostError)
        onLostError(error);
    else
        EngineLog::Error(QStringLiteral("Unobserved task error: ") + Describe(error));
}

namespace detail {
TaskStateBase::~TaskStateBase()
{
    if (error && !seen)
        ReportLostError(error);
}

StateOwner::StateOwner(TaskStateBase* state) : state(state)
{
    if (state)
        state->owners.fetch_add(1, std::memory_order_relaxed);
}
StateOwner::StateOwner(const StateOwner& other) : StateOwner(other.state) {}
StateOwner::~StateOwner()
{
    if (state && state->owners.fetch_sub(1, std::memory_order_acq_rel) == 1)
        delete state;
}

void Wait::await_suspend(std::coroutine_handle<> waiter) const
{
    state->waiters.push_back(waiter);
}
void Wait::Check() const
{
    state->seen = true; // A failure is not lost when its waiter has gone.
    if (guard.life.IsCancelled() || guard.until.IsCancelled())
        throw Cancelled{};
    if (state->error)
        std::rethrow_exception(state->error);
}

TaskPromiseBase::~TaskPromiseBase()
{
    if (state)
        for (const auto waiter : std::exchange(state->waiters, {}))
            waiter.destroy();
}
void TaskPromiseBase::unhandled_exception()
{
    state->error = std::current_exception();
}
/// Never inlined: the compiler would keep the locals in the frame, which ends here.
void TaskPromiseBase::End::await_suspend(std::coroutine_handle<> self) noexcept
{
    // This object lives in the frame that is destroyed here: only locals may be used afterwards.
    // Parameters die before the awaiter goes on, as after an ordinary call.
    const auto waiters = std::move(state->waiters);
    {
        const StateOwner last = std::move(state);
        self.destroy();
    }
    for (const auto waiter : waiters)
        waiter.resume();
}

TaskPromise<void>::TaskPromise() : TaskPromiseBase(new TaskState<void>) {}
void TaskPromise<void>::return_void()
{
    static_cast<TaskState<void>*>(state.operator->())->value.emplace();
}
}

Task<> Done()
{
    co_return;
}
