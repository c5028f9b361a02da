#pragma once

#include "engine/tasks/CompletionSource.h"

#include <deque>
#include <memory>
#include <utility>

/// One holder at a time, in the order of asking. A lock that dies cancels who still waits.
class AsyncLock
{
    struct Gate
    {
        bool taken = false;
        std::deque<std::shared_ptr<CompletionSource<>>> waiting;

        void PassOn()
        {
            while (!waiting.empty())
            {
                const auto following = waiting.front();
                waiting.pop_front();
                if (following->TryComplete())
                    return; // The gate stays taken, now for this one.
            }
            taken = false;
        }
    };

public:
    class [[nodiscard]] Holder
    {
    public:
        Holder() = default;
        explicit Holder(std::shared_ptr<Gate> gate) : gate(std::move(gate)) {}
        Holder(Holder&& other) noexcept : gate(std::exchange(other.gate, nullptr)) {}
        Holder& operator=(Holder&& other) noexcept
        {
            std::swap(gate, other.gate);
            return *this;
        }
        ~Holder() { Release(); }
        void Release()
        {
            if (const auto held = std::exchange(gate, nullptr))
                held->PassOn();
        }

    private:
        std::shared_ptr<Gate> gate;
    };

    AsyncLock() = default;
    AsyncLock(const AsyncLock&) = delete;
    ~AsyncLock() { gate->waiting.clear(); }

    /// `const auto held = co_await lock.Acquire(token);`
    Task<Holder> Acquire(CancellationToken token = {}) { return Enter(gate, std::move(token)); }
    bool IsTaken() const { return gate->taken; }

private:
    static Task<Holder> Enter(std::shared_ptr<Gate> gate, CancellationToken token)
    {
        token.ThrowIfCancelled();
        if (gate->taken)
        {
            auto turn = std::make_shared<CompletionSource<>>();
            gate->waiting.push_back(turn);
            const Subscription link = token.Register([weak = std::weak_ptr(turn)] {
                if (const auto strong = weak.lock())
                    strong->TryCancel();
            });
            const Task<> task = turn->Task();
            // The queue alone keeps the turn: when the lock dies, the turn dies and cancels this wait.
            turn.reset();
            co_await task;
        }
        gate->taken = true;
        co_return Holder(std::move(gate));
    }

    std::shared_ptr<Gate> gate = std::make_shared<Gate>();
};
