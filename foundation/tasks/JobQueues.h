#pragma once

#include "engine/frames/FrameLoop.h"
#include "foundation/pool/Singleton.h"

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>

/// Outside services call back on threads of their own; their work reaches the main thread through this queue. Actions
/// run once a frame in the order of queueing; one that is queued by a running action still runs in the same frame.
class EngineMainThreadDispatcher
{
public:
    EngineMainThreadDispatcher();
    ~EngineMainThreadDispatcher();

    /// From any thread. Actions that come before the first dispatcher wait for it.
    static void Enqueue(std::function<void()> action);
    static bool Exists();
    /// Throws when there is none: start-up creates it before any outside service.
    static EngineMainThreadDispatcher& Instance();

private:
    void Drain();
    Subscription updating;
};

enum class EngineEventFunction
{
    OnFrame = 0,
    OnPhysicsStep = 1,
    OnLateFrame = 2,
};

/// One queue of jobs for each phase of the frame. The shared one is `Instance()`, and outlives a reload of the game.
class JobQueue : public Singleton<JobQueue>
{
public:
    JobQueue() { Follow(); }
    /// Asked for on the main thread.
    static JobQueue* Instance();
    void AddJob(std::function<void()> action, EngineEventFunction eventFunction);
    /// A job that throws ends the drain; the jobs behind it wait for the phase's next one.
    void ExecuteJobs(EngineEventFunction eventFunction);

private:
    /// Keeps step with the frames of today.
    void Follow();

    std::mutex guard;
    std::array<std::deque<std::function<void()>>, 3> jobs;
    Subscriptions phases;
    std::weak_ptr<FrameLoop::Mailbox> followed; // as long as its loop lives
};

class CancellationTokenGenerator
{
public:
    /// Cancels what runs under the old source, if any, and gives a fresh one.
    static void CancelAndCreateNew(std::unique_ptr<CancellationSource>& cts);
};
