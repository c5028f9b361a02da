#pragma once

#include "engine/tasks/CompletionSource.h"

#include <optional>

/// Play goes on after a goal only when the page has taken its celebration away.
class GoalOverlayGate
{
public:
    void NotifyShown();
    void NotifyDismissed();
    Task<> WaitUntilDismissedAsync(CancellationToken token);

private:
    std::optional<CompletionSource<>> dismissed; // while the celebration is shown
};
