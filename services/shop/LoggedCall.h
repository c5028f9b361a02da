#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "server/errors/Result.h"

/// Waits for a call about one product or pack, and tells the log how it ended; `details` of a good reply stand in its
/// line. Who cancelled meanwhile gets a failure, whatever the server did. `alive` is the asking service's life.
template <class Reply>
Task<Result<Reply>> LoggedCall(
    IRestLogger* logger, CancellationToken alive, QString procedure, QString code, Task<Result<Reply>> call,
    CancellationToken token, QString (*details)(const Reply&) = [](const Reply&) { return QString(); })
{
    const Result<Reply> reply = co_await call;
    alive.ThrowIfCancelled();
    const GameServerError& error = reply.Error();
    if (token.IsCancelled())
    {
        logger->Debug(procedure + " canceled before applying result (code=" + code + ")");
        co_return Result<Reply>::Fail(error);
    }
    if (reply.IsSuccess())
        logger->Info(procedure + " ok (code=" + code + details(reply.Value()) + ")");
    else
        logger->Error(procedure +
                      QStringLiteral(" failed (code=%1, key=%2, msg=%3)").arg(code, error.Key, error.DebugMessage));
    co_return reply;
}
