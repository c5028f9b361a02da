#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/CompletionSource.h"
#include "foundation/popups/loading/ILoadingService.h"

/// Who owns the running game and can put a fresh one in its place.
class IGameHost
{
public:
    virtual ~IGameHost() = default;
    /// Soon, from outside every frame.
    virtual void Reload() = 0;
};

/// Starts the whole game anew inside its window. After an account change that is surer than clearing every service and
/// screen one by one.
class AppRestarter
{
public:
    AppRestarter(ILoadingService& loading, IGameHost& host, IRestLogger& logger)
        : loading(loading), host(host), logger(logger)
    {
    }
    /// Never completes: its caller goes with the old game.
    Task<> RestartAsync();

private:
    ILoadingService& loading;
    IGameHost& host;
    IRestLogger& logger;
    std::optional<LoadingHandle> overlay;
    CompletionSource<> forever;
};
