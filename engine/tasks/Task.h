#pragma once

#include "engine/tasks/Cancellation.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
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

template <class T>
struct TaskState
{
    std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> value;
    std::exception_ptr error;
    bool seen = false;
    std::vector<std::coroutine_handle<>> waiters;

    bool IsDone() const { return value || error; }
    ~TaskState()
    {
        if (error && !seen)
            ReportLostError(error);
    }
};

template <class T>
struct TaskPromiseBase
{
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();

    /// One that is thrown away while it waits takes along who waits for it.
    ~TaskPromiseBase()
    {
        if (state)
            for (const auto waiter : std::exchange(state->waiters, {}))
                waiter.destroy();
    }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept
    {
        struct End
        {
            std::shared_ptr<TaskState<T>> state;
            bool await_ready() noexcept { return false; }
            void await_resume() noexcept {}
            /// Never inlined: the compiler would keep the locals in the frame, which ends here.
            [[gnu::noinline]] void await_suspend(std::coroutine_handle<> self) noexcept
            {
                // This object lives in the frame that is destroyed here: only locals may be used afterwards.
                // Parameters die before the awaiter goes on, as after an ordinary call.
                const auto waiters = std::move(state->waiters);
                auto last = std::move(state);
                self.destroy();
                last.reset();
                for (const auto waiter : waiters)
                    waiter.resume();
            }
        };
        return End{std::move(state)};
    }
    void unhandled_exception() { state->error = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskPromiseBase<T>
{
    template <class U = T>
    void return_value(U&& value)
    {
        this->state->value.emplace(std::forward<U>(value));
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase<void>
{
    void return_void() { state->value.emplace(); }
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

/// Looks after each wait whether the coroutine's object is still there, and what else it ends with.
template <class Awaiter>
struct GuardedAwaiter
{
    Awaiter inner;
    CancellationToken life;
    CancellationToken until;

    bool await_ready() { return inner.await_ready(); }
    auto await_suspend(std::coroutine_handle<> waiter) { return inner.await_suspend(waiter); }
    decltype(auto) await_resume()
    {
        if (life.IsCancelled() || until.IsCancelled())
        {
            if constexpr (requires { inner.Seen(); }) // A failure is not lost when its waiter has gone.
                inner.Seen();
            throw Cancelled{};
        }
        return inner.await_resume();
    }
};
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
            : life(detail::LifeOf(self))
        {
            (detail::TakeUntil(until, arguments), ...);
        }

        Task get_return_object() { return Task(this->state); }

        template <class Awaited>
        auto await_transform(Awaited&& awaited)
        {
            if constexpr (requires { std::forward<Awaited>(awaited).operator co_await(); })
                return detail::GuardedAwaiter<decltype(std::forward<Awaited>(awaited).operator co_await())>{
                    std::forward<Awaited>(awaited).operator co_await(), life, until};
            else
                return detail::GuardedAwaiter<std::remove_cvref_t<Awaited>>{std::forward<Awaited>(awaited), life, until};
        }

    private:
        CancellationToken life;
        CancellationToken until;
    };

    explicit Task(std::shared_ptr<detail::TaskState<T>> state) : state(std::move(state)) {}

    bool IsDone() const { return state->IsDone(); }
    bool HasFailed() const { return state->error != nullptr; }

    auto operator co_await() const
    {
        struct Awaiter
        {
            std::shared_ptr<detail::TaskState<T>> state;
            bool await_ready() const { return state->IsDone(); }
            void await_suspend(std::coroutine_handle<> waiter) { state->waiters.push_back(waiter); }
            void Seen() { state->seen = true; }
            T await_resume()
            {
                state->seen = true;
                if (state->error)
                    std::rethrow_exception(state->error);
                if constexpr (std::is_void_v<T>)
                    return;
                else if constexpr (std::is_copy_constructible_v<T>)
                    return *state->value;
                else
                    return std::move(*state->value); // A value that can only be moved has one awaiter.
            }
        };
        return Awaiter{state};
    }

private:
    std::shared_ptr<detail::TaskState<T>> state;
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
inline Task<> Done()
{
    co_return;
}
