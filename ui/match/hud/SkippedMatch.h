#pragma once

#include "engine/tasks/Busy.h"
#include "services/match/AutoSubstitutionPlanner.h"
#include "services/match/SubstitutionLane.h"
#include "ui/match/hud/HUDRoster.h"

/// Decides what the match would ask its player, one job after another.
class SkippedMatch
{
public:
    SkippedMatch(MatchService& match, MatchOrchestrator& orchestrator, AutoSubstitutionPlanner& planner,
                 HUDRoster& roster, IRestLogger& logger)
        : match(match), orchestrator(orchestrator), planner(planner), roster(roster), logger(logger)
    {
    }
    ~SkippedMatch() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Another match does not wait for the jobs of the last one.
    void Begin();
    Task<> TakeOffMinorInjuredAsync(CancellationToken half);
    /// Or lets him play on.
    Task<> ReplaceInjuredAsync(int cardId, CancellationToken half);
    /// With the coach's changes, and after every one that was begun before.
    Task<Result<>> StartSecondHalfAsync(CancellationToken half);

private:
    using Slots = HUDRoster::Slots;

    // The jobs.
    Task<bool> RemoveMinorInjuredAsync(Until half);
    Task<Slots> FindReplacementAsync(int cardId, Until half);
    Task<Result<>> ChangeAndStartAsync(Until half);
    Task<Result<>> ApplyAsync(AutoSubstitutionPlan plan, Until half);

    MatchService& match;
    MatchOrchestrator& orchestrator;
    AutoSubstitutionPlanner& planner;
    HUDRoster& roster;
    IRestLogger& logger;
    SubstitutionLane lane;
    Busy minorRemovals;
    bool minorRemovalsPending = false;
    CancellationSource life;
};
