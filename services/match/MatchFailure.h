#pragma once

#include "engine/tasks/Combine.h"
#include "server/errors/Result.h"

/// For what cannot be done now: there is no match, it is another one by now, or nobody waits any more.
inline Result<> Unexpected()
{
    return Result<>::Fail(GameServerError::Client(QStringLiteral("client.unexpected_response")));
}

/// Waits as long as the caller cares. The work itself goes on.
inline Task<Result<>> OutcomeFor(Task<Result<>> work, CancellationToken caller)
{
    try
    {
        co_return co_await UntilCancelled(work, caller);
    }
    catch (const Cancelled&)
    {
        co_return Unexpected();
    }
}
