#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Task.h"

#include <functional>

/// Hands what a read brings to a callback, at most once: not after the token has fired, and not when the read fails,
/// which the log then tells. `alive` is the token of whoever owns the logger's use.
template <class T>
Task<> Deliver(Task<T> read, std::function<void(const T&)> onReady, CancellationToken token, CancellationToken alive,
               IRestLogger& logger, QString failure)
{
    try
    {
        const T result = co_await read;
        if (!token.IsCancelled() && !alive.IsCancelled())
            onReady(result);
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        if (!alive.IsCancelled())
            logger.Error(std::current_exception(), failure);
    }
}
