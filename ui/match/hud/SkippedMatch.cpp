/*
 * Makes the substitutions of a skipped match without asking the user: at half time, for minor
 * injuries, and when an injury holds up play. Each job runs through one lane, asks the planner for
 * a plan, and sends it through ApplyAsync. Plans are made inside the lane, so each starts from
 * what the job before it left behind. Where a job fails, the match mostly plays on without the
 * change; a network error at half time is handed back to the caller.
 */
#include "ui/match/hud/SkippedMatch.h"

#include "simulation/match/MatchOrchestrator.h"

void SkippedMatch::Begin()
{
    lane.Clear();
    // A fresh Busy lets the new match start its own removals even if a run from the last one has
    // not ended.
    minorRemovals = {};
}

// Half time.

Task<Result<>> SkippedMatch::StartSecondHalfAsync(CancellationToken half)
{
    return lane.RunAsync<Result<>>([this, half] { return ChangeAndStartAsync(half); });
}

// A network error returns before the half is started, so the caller sees it. Any other refusal
// only costs the substitutions, and the half starts without them.
Task<Result<>> SkippedMatch::ChangeAndStartAsync(Until half)
{
    const AutoSubstitutionPlanner::Plan plan = co_await planner.PlanAsync(half);
    if (plan)
    {
        logger.Info(QStringLiteral("[HUD] skip: applying %1 automatic substitution(s)").arg(plan->Count));
        const Result<> applied = co_await ApplyAsync(*plan, half);
        if (!applied.IsSuccess() && applied.Error().IsNetwork())
            co_return applied;
        if (!applied.IsSuccess())
            logger.Warn("[HUD] skip: automatic substitutions rejected (key=" + applied.Error().Key +
                        "); finishing without them");
    }
    // The second half may be ready by now, and then it is not started again.
    if (match.IsSecondHalfReady())
        co_return Result<>::Ok();
    co_return co_await match.StartSecondHalfAsync({}, half);
}

// Changes only the eleven and the bench; captain and formation are passed on as they stand. When
// an earlier change holds, the roster is refreshed because its picture of the line-up no longer
// fits.
Task<Result<>> SkippedMatch::ApplyAsync(AutoSubstitutionPlan plan, Until half)
{
    const Result<> applied = co_await match.ApplyInMatchLineupChangeAsync(
        plan.FinalXi, plan.FinalBench, match.CurrentCaptainId(), match.CurrentFormationId(), half, true);
    if (applied.Error().Key == MatchService::EarlierChangeHolds)
        co_await roster.RefreshAsync(half); // Somebody else has come on.
    co_return applied;
}

// Injuries.

Task<> SkippedMatch::TakeOffMinorInjuredAsync(CancellationToken half)
{
    if (minorRemovals)
    {
        minorRemovalsPending = true; // The running one may take it along.
        co_return;
    }
    // Taken before the first suspension, so the handler below can tell whether this object is gone
    // without touching its members.
    const CancellationToken alive = Life();
    const Busy::Hold running = minorRemovals.Begin();
    try
    {
        bool hasChanged = true;
        // Each round clears the flag first, so a call that arrives while it runs asks for one more
        // round, however many such calls there are. A round that returns false ends the loop
        // regardless.
        for (minorRemovalsPending = true; hasChanged && minorRemovalsPending;)
        {
            minorRemovalsPending = false;
            hasChanged = co_await lane.RunAsync<bool>([this, half] { return RemoveMinorInjuredAsync(half); });
        }
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled(); // The page has gone, and this with it.
        logger.Debug(QStringLiteral("[HUD] skip: level-1 substitutions canceled"));
        throw;
    }
    catch (...)
    {
        logger.Error(std::current_exception(), QStringLiteral("[HUD] skip: level-1 substitutions failed"));
    }
}

// Returns true when a plan was sent, even if it was rejected, and false when there was nothing to
// do or the match was in no state for it.
Task<bool> SkippedMatch::RemoveMinorInjuredAsync(Until half)
{
    if (match.IsAwaitingDecision() || match.IsLocked() || match.IsAtHalfTime())
        co_return false;
    const AutoSubstitutionPlanner::Plan plan = co_await planner.PlanMinorInjuryRemovalsAsync(half);
    // Checked again because an injury decision can come up while the plan is being made.
    if (!plan || match.IsAwaitingDecision())
        co_return false;
    const Result<> applied = co_await ApplyAsync(*plan, half);
    if (!applied.IsSuccess())
    {
        logger.Warn("[HUD] skip: level-1 substitutions rejected (key=" + applied.Error().Key + ")");
        co_return true;
    }
    const Slots changed = co_await roster.ApplyAsync(half);
    // Not awaited, so the lane is free for the next job while the changes are still being shown.
    Forget(roster.ShowOneByOneAsync(changed, half));
    co_return true;
}

Task<> SkippedMatch::ReplaceInjuredAsync(int cardId, CancellationToken half)
{
    const CancellationToken alive = Life();
    try
    {
        const Slots changed =
            co_await lane.RunAsync<Slots>([this, cardId, half] { return FindReplacementAsync(cardId, half); });
        co_await roster.ShowOneByOneAsync(changed, half);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled(); // The page has gone, and this with it.
        logger.Debug(QStringLiteral("[HUD] skipped injury decision for card %1 canceled").arg(cardId));
        throw;
    }
    catch (...)
    {
        logger.Error(std::current_exception(),
                     QStringLiteral("[HUD] skipped injury decision for card %1 failed").arg(cardId));
        match.ResolveDecisionWithoutSubstitution(); // The match would wait for ever.
    }
}

Task<SkippedMatch::Slots> SkippedMatch::FindReplacementAsync(int cardId, Until half)
{
    if (!match.IsDecisionFor(cardId))
        co_return Slots();
    const AutoSubstitutionPlanner::Plan plan = co_await planner.PlanInjuryReplacementAsync(cardId, half);
    // The decision may have been settled during planning; a late plan must not be applied to it.
    if (!match.IsDecisionFor(cardId))
        co_return Slots();
    if (!plan)
    {
        logger.Info(QStringLiteral("[HUD] skip: no valid replacement for injured card %1; playing on").arg(cardId));
        match.ResolveDecisionWithoutSubstitution();
        co_return Slots();
    }
    // Copied before the change is sent, since ReplacementSlots needs the eleven as it stood
    // before.
    const std::vector<int> previousXi = match.CurrentXi();
    const Result<> applied = co_await ApplyAsync(*plan, half);
    if (!applied.IsSuccess())
    {
        logger.Warn("[HUD] skip: injury replacement rejected (key=" + applied.Error().Key + "); playing on");
        match.ResolveDecisionWithoutSubstitution();
        co_return Slots();
    }
    const Slots changed = co_await roster.ApplyAsync(half);
    orchestrator.SendOnUserSlots(match.ReplacementSlots(previousXi));
    co_return changed;
}
