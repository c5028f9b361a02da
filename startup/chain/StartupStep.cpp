/*
 * Runs start-up as a linked chain of steps, each a coroutine that awaits its own work and then the
 * step after it. The first failure is logged with the step's type and travels back through the
 * waiting callers as false, so nothing later in the chain starts. A parallel step runs each child
 * alone, so a link set on a child is not followed.
 */
#include "startup/chain/StartupStep.h"

#include "engine/log/EngineLog.h"
#include "engine/tasks/Combine.h"
#include "foundation/progress/StartupProgress.h"

#include <algorithm>
#include <typeinfo>

IStartupStep& StartupStepBase::SetNext(IStartupStep& following)
{
    next = &following;
    return following;
}

void StartupStepBase::ConfigureProgress(IStartupProgressReporter& reporter, int indexOneBased)
{
    progressReporter = &reporter;
    progressIndexOneBased = indexOneBased;
}

Task<bool> StartupStepBase::RunAsync()
{
    const bool succeeded = co_await RunSelfAsync();
    if (!succeeded)
        co_return false;
    if (!next)
        co_return true;
    const bool restSucceeded = co_await next->RunAsync();
    co_return restSucceeded;
}

Task<bool> StartupStepBase::RunSelfAsync()
{
    const bool succeeded = co_await ExecuteAsync();
    if (succeeded)
    {
        // With the default index of 0 a step runs unseen by the progress bar.
        if (progressReporter && progressIndexOneBased > 0)
            progressReporter->ReportStepCompleted();
        co_return true;
    }
    // Straight to the engine's log: this line must appear whatever the game's logger lets through.
    EngineLog::Error(QStringLiteral("[Startup] Step '%1' failed. Sequence aborted.").arg(ShortTypeName(typeid(*this))));
    co_return false;
}

Task<bool> ParallelStartupStep::ExecuteAsync()
{
    std::vector<Task<bool>> running;
    for (const auto& step : steps)
        running.push_back(step->RunSelfAsync());
    const std::vector<bool> results = co_await WhenAll(std::move(running));
    // An empty list of results counts as success.
    co_return std::ranges::all_of(results, [](bool succeeded) { return succeeded; });
}
