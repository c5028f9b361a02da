#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "server/session/GameServerSession.h"
#include "startup/chain/StartupStep.h"

/// Loads what a signed-in player will look for soon. It never stops start-up: what fails is loaded when it is needed.
class PrefetchStartupStep : public StartupStepBase
{
protected:
    /// As the log calls it: "[SquadPrefetch]", "squad", "SquadTab will load on demand".
    struct Words
    {
        QString tag;
        QString what;
        QString otherwise;
    };
    PrefetchStartupStep(Container& container, Words words)
        : logger(container.Get<IRestLogger>()), store(container.Get<ISessionStore>()), words(std::move(words))
    {
    }
    virtual Task<> LoadAsync() = 0;

    IRestLogger& logger;

private:
    Task<bool> ExecuteAsync() final;

    ISessionStore& store;
    const Words words;
};
