#include "simulation/match/GoalOverlayGate.h"

#include "engine/tasks/Combine.h"

void GoalOverlayGate::NotifyShown()
{
    // A second celebration over the first: whoever waits already goes on waiting, and is let go with the rest.
    if (!dismissed)
        dismissed.emplace();
}

void GoalOverlayGate::NotifyDismissed()
{
    if (dismissed)
        dismissed->TryComplete();
    dismissed.reset();
}

Task<> GoalOverlayGate::WaitUntilDismissedAsync(CancellationToken token)
{
    return dismissed ? UntilCancelled(dismissed->Task(), std::move(token)) : Done();
}
