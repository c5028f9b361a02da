/*
 * Links the startup steps into a chain, numbers the tracked ones and runs the chain from its first
 * step, logging any exception but a cancellation, which is passed on.
 */
#include "startup/chain/StartupChain.h"

#include "engine/log/EngineLog.h"
#include "foundation/progress/StartupProgress.h"

std::unique_ptr<StartupChain> StartupChainBuilder::Build(IStartupProgressReporter& progressReporter)
{
    progressReporter.Configure(int(trackedSteps.size()));
    int index = 0;
    for (IStartupStep* step : trackedSteps)
        step->ConfigureProgress(progressReporter, ++index);
    // The builder's own chain is null from here on, so nothing may be added after Build. The
    // pointers in trackedSteps stay good, as moving the chain does not move the steps.
    return std::move(chain);
}

IStartupStep& StartupChainBuilder::Append(std::unique_ptr<StartupStepBase> step)
{
    // Linking comes before the push, while back() is still the former last step.
    if (!chain->steps.empty())
        chain->steps.back()->SetNext(*step);
    chain->steps.push_back(std::move(step));
    return *chain->steps.back();
}

Task<> StartupOrchestrator::RunAsync()
{
    if (IStartupStep* first = chain ? chain->First() : nullptr)
        co_await first->RunAsync();
}

Task<> RunStartup(StartupOrchestrator* orchestrator)
{
    if (!orchestrator)
    {
        EngineLog::Error(
            QStringLiteral("[Startup] No StartupOrchestrator bound. Add StartupInstaller to the container."));
        co_return;
    }
    try
    {
        co_await orchestrator->RunAsync();
    }
    catch (const Cancelled&)
    {
        throw; // The program, or this session of it, is ending.
    }
    catch (...)
    {
        EngineLog::Error(QStringLiteral("[Startup] Exception: ") + Describe(std::current_exception()));
    }
}
