#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "engine/window/GameWindow.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"
#include "services/assets/AssetPrefetchService.h"
#include "services/league/LeagueService.h"
#include "startup/chain/StartupStep.h"

/// Puts the balances over the pages. None is shown until a page asks for some.
class CurrencyHudStartupStep : public StartupStepBase
{
public:
    explicit CurrencyHudStartupStep(Container& container) : container(container) {}

protected:
    Task<bool> ExecuteAsync() override;

private:
    Container& container;
};

/// Makes the heavy pages before the player asks for them. Which ones he needs first depends on his league.
class PrewarmStartupStep : public StartupStepBase
{
public:
    explicit PrewarmStartupStep(Container& container)
        : pageFlow(container.Get<PageFlow>()),
          league(container.Get<LeagueService>()),
          logger(container.Get<IRestLogger>())
    {
    }
    ~PrewarmStartupStep() override { life.Cancel(); }

protected:
    Task<bool> ExecuteAsync() override;

private:
    Task<> PrewarmPageAsync(QString address);

    PageFlow& pageFlow;
    LeagueService& league;
    IRestLogger& logger;
    CancellationSource life;
};

/// Draws the menu for a moment under the splash page, and takes that away.
class FinalStartupStep : public StartupStepBase
{
public:
    static constexpr int SplashHoldFrames = 6;
    static constexpr double PrefetchStartDelaySeconds = 3; // The menu's first moments are busy enough.

    explicit FinalStartupStep(Container& container)
        : pageFlow(container.Get<PageFlow>()),
          popups(container.Get<PopupFlow>()),
          prefetch(container.Get<AssetPrefetchService>()),
          window(container.Get<GameWindow>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    /// Puts it over the header, too.
    void Cover(ViewBase& splash);
    static Task<> StartPrefetchAfterSettleAsync(AssetPrefetchService* prefetch, IRestLogger* logger);

    PageFlow& pageFlow;
    PopupFlow& popups;
    AssetPrefetchService& prefetch;
    GameWindow& window;
    IRestLogger& logger;
};
