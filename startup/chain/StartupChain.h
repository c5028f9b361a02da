#pragma once

#include "engine/container/Container.h"
#include "startup/chain/StartupStep.h"

#include <memory>
#include <vector>

/// The finished chain: it owns its steps.
class StartupChain
{
public:
    /// Null when nothing was added.
    IStartupStep* First() const { return steps.empty() ? nullptr : steps.front().get(); }

private:
    friend class StartupChainBuilder;
    std::vector<std::unique_ptr<StartupStepBase>> steps;
};

/// Makes the steps and links them in the order of adding. A step's constructor takes the container.
class StartupChainBuilder
{
public:
    explicit StartupChainBuilder(Container& container) : container(container) {}

    template <class Step>
    StartupChainBuilder& Add()
    {
        Append(std::make_unique<Step>(container));
        return *this;
    }
    template <class Step>
    StartupChainBuilder& AddTracked()
    {
        trackedSteps.push_back(&Append(std::make_unique<Step>(container)));
        return *this;
    }
    /// The children run side by side as one link; each moves the progress bar.
    template <class... Steps>
    StartupChainBuilder& AddParallelTracked()
    {
        std::vector<std::unique_ptr<StartupStepBase>> children;
        (children.push_back(std::make_unique<Steps>(container)), ...);
        for (const auto& child : children)
            trackedSteps.push_back(child.get());
        Append(std::make_unique<ParallelStartupStep>(std::move(children)));
        return *this;
    }
    std::unique_ptr<StartupChain> Build(IStartupProgressReporter& progressReporter);

private:
    IStartupStep& Append(std::unique_ptr<StartupStepBase> step);

    Container& container;
    std::vector<IStartupStep*> trackedSteps;
    std::unique_ptr<StartupChain> chain = std::make_unique<StartupChain>();
};

class StartupOrchestrator
{
public:
    explicit StartupOrchestrator(std::unique_ptr<StartupChain> chain) : chain(std::move(chain)) {}
    Task<> RunAsync();

private:
    std::unique_ptr<StartupChain> chain;
};

/// Starts the chain and lets it go on by itself. An exception that escapes it is written to the engine's log.
Task<> RunStartup(StartupOrchestrator* orchestrator);
