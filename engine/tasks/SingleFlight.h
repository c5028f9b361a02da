#pragma once

#include "engine/tasks/CompletionSource.h"

#include <functional>
#include <memory>
#include <utility>

/// Work that many may ask for at once, and that then runs once. Who comes while it runs waits for its end, however it
/// ends; only who started it hears its error. Who still waits when this dies is cancelled.
class SingleFlight
{
public:
    SingleFlight() = default;
    SingleFlight(const SingleFlight&) = delete;
    ~SingleFlight()
    {
        if (*running)
            (*running)->TryCancel();
    }

    Task<> Run(std::function<Task<>()> work)
    {
        if (*running)
            return (*running)->Task();
        return Start(running, std::move(work));
    }
    bool IsRunning() const { return *running != nullptr; }

private:
    using Landing = std::shared_ptr<CompletionSource<>>;

    static Task<> Start(std::shared_ptr<Landing> running, std::function<Task<>()> work)
    {
        struct End
        {
            Landing& running;
            ~End() { std::exchange(running, nullptr)->TryComplete(); }
        } end{*running};
        *running = std::make_shared<CompletionSource<>>();
        const Task<> task = work();
        co_await task;
    }

    std::shared_ptr<Landing> running = std::make_shared<Landing>();
};
