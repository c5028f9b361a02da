/*
 * Runs queued functions from the frame loop: one process-wide queue that any thread may fill, and
 * a job queue with a list for each of three frame phases. Both take one item under a mutex and run
 * it after the lock is released, so a running item may queue more. An exception is logged and
 * passed over by the dispatcher, but leaves the job queue's drain.
 */
#include "foundation/tasks/JobQueues.h"

#include "engine/log/EngineLog.h"

#include <stdexcept>
#include <utility>

namespace {
std::mutex executionGuard;
std::deque<std::function<void()>> executionQueue;
EngineMainThreadDispatcher* registered = nullptr;

/// Taken under the lock, run outside it: an action may wait for a thread that is about to queue another.
template <class Queue>
std::function<void()> TakeOldest(std::mutex& guard, Queue& queue)
{
    const std::lock_guard lock(guard);
    if (queue.empty())
        return {};
    auto action = std::move(queue.front());
    queue.pop_front();
    return action;
}
}

EngineMainThreadDispatcher::EngineMainThreadDispatcher()
    : updating(FrameLoop::Current().Updating.Subscribe([this](double) { Drain(); }))
{
    if (!registered)
        registered = this;
}

EngineMainThreadDispatcher::~EngineMainThreadDispatcher()
{
    // Only the registered dispatcher may clear the pointer; a second one going away leaves the
    // first in place.
    if (registered == this)
        registered = nullptr;
}

void EngineMainThreadDispatcher::Enqueue(std::function<void()> action)
{
    // An empty function is how `TakeOldest` reports an empty queue, so one stored here would end
    // the drain early.
    if (!action)
        return;
    const std::lock_guard lock(executionGuard);
    executionQueue.push_back(std::move(action));
}

bool EngineMainThreadDispatcher::Exists()
{
    return registered != nullptr;
}

EngineMainThreadDispatcher& EngineMainThreadDispatcher::Instance()
{
    if (!registered)
        throw std::logic_error("There is no main-thread dispatcher. Start-up creates it before any outside service.");
    return *registered;
}

void EngineMainThreadDispatcher::Drain()
{
    while (const auto action = TakeOldest(executionGuard, executionQueue))
    {
        try
        {
            action();
        }
        catch (...)
        {
            EngineLog::Error(QStringLiteral("Dispatched action failed: ") + Describe(std::current_exception()));
        }
    }
}

JobQueue* JobQueue::Instance()
{
    JobQueue* queue = Singleton::Instance();
    if (queue)
        queue->Follow();
    return queue;
}

void JobQueue::Follow()
{
    FrameLoop& frames = FrameLoop::Current();
    // A loop that is gone locks to null, so a new one is never mistaken for it. Without this
    // return each `Instance()` call would rebuild the subscriptions.
    if (followed.lock() == frames.Mail())
        return;
    followed = frames.Mail();
    // Only subscriptions are dropped. Jobs still queued stay and run in the new loop's phases.
    phases.Clear();
    phases += frames.Updating.Subscribe([this](double) { ExecuteJobs(EngineEventFunction::OnFrame); });
    phases += frames.FixedStep.Subscribe([this](double) { ExecuteJobs(EngineEventFunction::OnPhysicsStep); });
    phases += frames.LateUpdating.Subscribe([this](double) { ExecuteJobs(EngineEventFunction::OnLateFrame); });
}

void JobQueue::AddJob(std::function<void()> action, EngineEventFunction eventFunction)
{
    const std::lock_guard lock(guard);
    if (action)
        jobs.at(std::size_t(eventFunction)).push_back(std::move(action));
}

void JobQueue::ExecuteJobs(EngineEventFunction eventFunction)
{
    while (const auto job = TakeOldest(guard, jobs.at(std::size_t(eventFunction))))
        job();
}

void CancellationTokenGenerator::CancelAndCreateNew(std::unique_ptr<CancellationSource>& cts)
{
    // The slot is emptied first, so code that runs during `Cancel` does not find the old source
    // there.
    if (const auto old = std::exchange(cts, nullptr))
        old->Cancel();
    cts = std::make_unique<CancellationSource>();
}
