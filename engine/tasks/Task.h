#pragma once

#include "engine/tasks/Cancellation.h"

#include <atomic>
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

/// Receives the error of a task that nobody awaited. Start-up points it at the log. Cancellations are no errors.
inline std::function<void(std::exception_ptr)> onLostError;

template <class T>
class Task;

namespace detail {
void ReportLostError(const std::exception_ptr& error);

/// What the state of every task has, whatever its value. All that needs no type stands in Task.cpp: each file with a
/// coroutine would compile it again for each type that it awaits.
struct TaskStateBase
{
    std::exception_ptr error;
    bool seen = false;
    std::vector<std::coroutine_handle<>> waiters;
    std::atomic<int> owners = 0;

    TaskStateBase() = default;
    TaskStateBase(const TaskStateBase&) = delete;
    TaskStateBase& operator=(const TaskStateBase&) = delete;
    virtual ~TaskStateBase();
};

template <class T>
struct TaskState : TaskStateBase
{
    std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> value;

    bool IsDone() const { return value || error; }
};

/// Keeps a state alive, as a `shared_ptr` would.
class StateOwner
{
public:
    StateOwner() = default;
    explicit StateOwner(TaskStateBase* state);
    StateOwner(const StateOwner& other);
    StateOwner(StateOwner&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    StateOwner& operator=(StateOwner other) noexcept
    {
        std::swap(state, other.state);
        return *this;
    }
    ~StateOwner();

    explicit operator bool() const { return state != nullptr; }
    TaskStateBase* operator->() const { return state; }

protected:
    TaskStateBase* state = nullptr;
};

template <class T>
class StatePointer : public StateOwner
{
public:
    using StateOwner::StateOwner;
    TaskState<T>* operator->() const { return static_cast<TaskState<T>*>(state); }
    TaskState<T>& operator*() const { return static_cast<TaskState<T>&>(*state); }
};

/// What a coroutine ends with: its object, and what it was given besides.
struct Guard
{
    CancellationToken life;
    CancellationToken until;
};

/// One wait of a coroutine for a task. Both it and the guard live in the coroutine's frame.
class Wait
{
public:
    Wait(StateOwner state, const Guard& guard) : state(std::move(state)), guard(guard) {}
    void await_suspend(std::coroutine_handle<> waiter) const;

protected:
    /// Throws when the guard has fired meanwhile, or what the task failed with.
    void Check() const;

    StateOwner state;

private:
    const Guard& guard;
};

template <class T>
struct WaitFor : Wait
{
    using Wait::Wait;
    bool await_ready() const { return State().IsDone(); }
    T await_resume() const
    {
        Check();
        if constexpr (std::is_void_v<T>)
            return;
        else if constexpr (std::is_copy_constructible_v<T>)
            return *State().value;
        else
            return std::move(*State().value); // A value that can only be moved has one awaiter.
    }

private:
    TaskState<T>& State() const { return static_cast<TaskState<T>&>(*state.operator->()); }
};

struct TaskPromiseBase
{
    explicit TaskPromiseBase(TaskStateBase* state) : state(state) {}
    /// One that is thrown away while it waits takes along who waits for it.
    ~TaskPromiseBase();

    struct End
    {
        StateOwner state;
        bool await_ready() noexcept { return false; }
        void await_resume() noexcept {}
        void await_suspend(std::coroutine_handle<> self) noexcept;
    };
    std::suspend_never initial_suspend() noexcept { return {}; }
    End final_suspend() noexcept { return End{std::move(state)}; }
    void unhandled_exception();

    template <class T>
    WaitFor<T> await_transform(const Task<T>& task) const
    {
        return WaitFor<T>(task.state, guard);
    }
    template <class T>
    WaitFor<T> await_transform(Task<T>&& task) const
    {
        return WaitFor<T>(std::move(task.state), guard);
    }

    StateOwner state;
    Guard guard;
};

template <class T>
struct TaskPromise : TaskPromiseBase
{
    TaskPromise() : TaskPromiseBase(new TaskState<T>) {}
    template <class U = T>
    void return_value(U&& value)
    {
        static_cast<TaskState<T>*>(state.operator->())->value.emplace(std::forward<U>(value));
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase
{
    TaskPromise();
    void return_void();
};
}

/// A class whose member coroutines end with it. QObjects do so without saying it.
template <class T>
concept Living = requires(const T& object)
{
    {
        object.Life()
        } -> std::convertible_to<CancellationToken>;
};

/// What a coroutine ends with besides its object, as one of its parameters: `Task<> SellAsync(Until closed)`.
struct Until : CancellationToken
{
    Until() = default;
    Until(const CancellationToken& token) : CancellationToken(token) {}
};

namespace detail {
template <class T>
CancellationToken LifeOf(T& object)
{
    if constexpr (Living<T>)
        return object.Life();
    else
        return CancellationToken::Of(const_cast<std::remove_const_t<T>*>(&object));
}

template <class T>
void TakeUntil(CancellationToken& until, const T& argument)
{
    if constexpr (std::is_same_v<T, Until>)
        until = argument;
}
}

/// A running piece of work. It starts at once and runs inline to its first real wait. Copies share one result, and
/// several may await it. A coroutine takes its parameters by value, and a coroutine lambda captures nothing.
///
/// A member coroutine of a QObject, or of a class with a `Life()`, ends with its object: after a wait that the object
/// did not outlive, it throws `Cancelled`. While it unwinds, the object is gone: a guard among its locals holds what it
/// needs itself.
template <class T = void>
class [[nodiscard]] Task
{
public:
    struct promise_type : detail::TaskPromise<T>
    {
        promise_type() = default;
        /// The compiler hands over what the coroutine takes: first the object that it is a member of.
        template <class Self, class... Arguments>
        requires(Living<Self> || std::is_base_of_v<QObject, Self>) explicit promise_type(Self& self, const Arguments&... arguments)
        {
            this->guard.life = detail::LifeOf(self);
            if constexpr ((std::is_same_v<Arguments, Until> || ...))
                (detail::TakeUntil(this->guard.until, arguments), ...);
        }

        Task get_return_object() { return Task(detail::StatePointer<T>(this->state.operator->())); }
    };

    explicit Task(detail::StatePointer<T> state) : state(std::move(state)) {}

    bool IsDone() const { return state->IsDone(); }
    bool HasFailed() const { return state->error != nullptr; }

private:
    friend detail::TaskPromiseBase;
    detail::StatePointer<T> state;
};

/// Lets a task go on by itself. What it throws still reaches the log.
template <class T>
void Forget(Task<T>)
{
}

/// A task that is over already.
template <class T>
Task<std::decay_t<T>> Done(T value)
{
    co_return std::move(value);
}
Task<> Done();
