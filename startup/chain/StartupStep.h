#pragma once

#include "engine/tasks/Task.h"

#include <QString>

#include <memory>
#include <vector>

class IStartupProgressReporter;

/// One link of the way from launch to the main menu. It answers true to go on and false to stop start-up.
class IStartupStep
{
public:
    virtual ~IStartupStep() = default;
    /// Links the step that runs after this one, and returns it.
    virtual IStartupStep& SetNext(IStartupStep& next) = 0;
    /// Makes this a step that moves the progress bar.
    virtual void ConfigureProgress(IStartupProgressReporter& progressReporter, int progressIndexOneBased) = 0;
    /// Runs this step and, if it succeeds, the rest of the chain.
    virtual Task<bool> RunAsync() = 0;
};

class StartupStepBase : public IStartupStep
{
public:
    IStartupStep& SetNext(IStartupStep& next) override;
    void ConfigureProgress(IStartupProgressReporter& progressReporter, int progressIndexOneBased) override;
    Task<bool> RunAsync() override;
    /// Runs this step alone and reports its end.
    Task<bool> RunSelfAsync();

protected:
    virtual Task<bool> ExecuteAsync() = 0;

private:
    IStartupStep* next = nullptr;
    IStartupProgressReporter* progressReporter = nullptr;
    int progressIndexOneBased = 0;
};

/// Starts its children in order, each up to its first wait, and ends when all have ended. All must succeed.
class ParallelStartupStep final : public StartupStepBase
{
public:
    explicit ParallelStartupStep(std::vector<std::unique_ptr<StartupStepBase>> steps) : steps(std::move(steps)) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    std::vector<std::unique_ptr<StartupStepBase>> steps;
};
