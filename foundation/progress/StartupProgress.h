/*
 * Tracks start-up as completed steps plus a part of the running one. Start-up code writes through
 * the reporter interface and a display reads through the reader; one service stands behind both.
 * Each report builds a fresh StartupProgress, stores it and raises it to the listeners.
 */
#pragma once

#include "engine/events/Event.h"

/// How far start-up has come. One step is worth the same share as any other.
class StartupProgress
{
public:
    StartupProgress() = default;
    StartupProgress(int totalSteps, int completedSteps, float partialStepFraction);

    // The order of these fields matters: the constructor works out each of the later ones from
    // those above it.
    int TotalSteps = 0;
    int CompletedSteps = 0;
    float StepPercent = 0;
    float Percent = 0; // 0 to 100
    float Normalized() const { return Percent / 100; }
};

class IStartupProgressReporter
{
public:
    virtual ~IStartupProgressReporter() = default;
    virtual void Configure(int totalSteps) = 0;
    virtual void ReportStepCompleted() = 0;
    /// How much of the running step is done, 0 to 1.
    virtual void ReportSubProgress(float fraction) = 0;
};

class IStartupProgressReader
{
public:
    virtual ~IStartupProgressReader() = default;
    virtual Event<StartupProgress>& ProgressChanged() = 0;
    virtual StartupProgress Current() const = 0;
};

class StartupProgressService : public IStartupProgressReporter, public IStartupProgressReader
{
public:
    void Configure(int totalSteps) override { Set({totalSteps, 0, 0}); }
    // Starts the next step at nothing done. A report beyond the last step is held at TotalSteps by
    // the constructor.
    void ReportStepCompleted() override { Set({current.TotalSteps, current.CompletedSteps + 1, 0}); }
    // The fraction replaces the one reported before and is not added to it.
    void ReportSubProgress(float fraction) override { Set({current.TotalSteps, current.CompletedSteps, fraction}); }

    Event<StartupProgress>& ProgressChanged() override { return progressChanged; }
    StartupProgress Current() const override { return current; }

private:
    void Set(StartupProgress progress)
    {
        // Stored before the event, so a listener that asks Current() gets the new value.
        current = progress;
        progressChanged.Raise(current);
    }

    Event<StartupProgress> progressChanged;
    StartupProgress current;
};
