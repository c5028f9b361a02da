#include "startup/steps/MenuSteps.h"

#include "engine/frames/FrameLoop.h"
#include "ui/currency/CurrencyGainEffect.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/currency/CurrencyHeaderNavigation.h"
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/splash/SplashPage.h"

Task<bool> CurrencyHudStartupStep::ExecuteAsync()
{
    IRestLogger& logger = container.Get<IRestLogger>();
    GameWindow& window = container.Get<GameWindow>();
    ViewBase* view =
        container.Get<ITemplateSource>().Create(QStringLiteral("Currency"), window.Layer(WindowLayer::Header));
    auto* header = qobject_cast<CurrencyHeaderView*>(view);
    if (!header)
    {
        logger.Error(QStringLiteral("[Startup] Missing currency template 'Currency'."));
        delete view;
        co_return false;
    }
    container.BeforeEnd([header = QPointer(header)] { delete header; });
    header->Follow({container.Get<ICurrencySource>(), container.Get<CurrencyCatalog>(),
                    container.Get<ICurrencyVisibility>(), container.Get<ICurrencyHeaderForeground>(), logger,
                    [&window](bool inFront) { window.SetHeaderInFront(inFront); }});
    new CurrencyHeaderNavigationController(*header, container.Get<CurrencyStoreNavigator>(), logger); // The header's.
    header->settingsButton->Bind(container.Get<PopupFlow>(), logger, container.Get<ISettingsButtonVisibility>());
    if (auto* gains = header->findChild<CurrencyGainEffect*>())
    {
        gains->Bind(logger, container.Get<IRandom>(), container.Get<FreshFacts>());
        container.Instance<CurrencyGainEffect>(*gains).As<ICurrencyGainEffect>();
        co_await gains->PrewarmAsync({});
    }
    else
        logger.Warn(QStringLiteral(
            "[Startup] Currency template has no CurrencyGainEffect component; gain animations are disabled."));
    container.Get<ICurrencyVisibility>().Set({});
    logger.Info(QStringLiteral("[Startup] Currency header mounted at sorting order 1."));
    co_return true;
}

Task<bool> PrewarmStartupStep::ExecuteAsync()
{
    QStringList pages{QString::fromLatin1(MainMenuPageDataModel::ADDRESS), QStringLiteral("Page/SellPlayers")};
    switch (league.State())
    {
    case LeagueDisplayState::Finished:
        pages << "Page/LeagueOverview"
              << "Page/LeagueResult";
        break;
    case LeagueDisplayState::Active:
        pages << "Page/LeagueOverview";
        break;
    default:
        pages << "Page/League";
        break;
    }
    // Pages are made a few elements a frame. The splash page hides them, so no frame waits for its time.
    FrameLoop& frames = FrameLoop::Current();
    const Subscription hurry = frames.FrameEnded.Subscribe([&frames] {
        if (frames.Hurry)
            frames.Hurry();
    });
    for (const QString& page : pages)
        co_await PrewarmPageAsync(page);
    co_return true;
}

Task<> PrewarmStartupStep::PrewarmPageAsync(QString address)
{
    const CancellationToken alive = life.Token();
    try
    {
        if (!co_await pageFlow.PrewarmAsync(address, {}))
            logger.Warn("[Prewarm] Could not pre-create '" + address + "'; it will load on demand.");
    }
    catch (const Cancelled&)
    {
        // A page may give up on its own; only a restart of the game ends the step.
        if (alive.IsCancelled())
            throw;
        logger.Debug("[Prewarm] '" + address + "' canceled.");
    }
    catch (...)
    {
        logger.Warn(std::current_exception(), "[Prewarm] '" + address + "' failed; falling back to lazy creation.");
    }
}

Task<bool> FinalStartupStep::ExecuteAsync()
{
    const QPointer<PresenterBase> splash = pageFlow.TryGetCached(QString::fromLatin1(SplashPageDataModel::ADDRESS));
    if (!co_await pageFlow.ShowAsync(std::make_shared<MainMenuPageDataModel>(), nullptr, false))
    {
        logger.Error(QStringLiteral("[Startup] Failed to create main menu page."));
        co_return false;
    }
    // The menu is drawn from the end of this frame on, and nobody shall see it before it is whole, nor its balances.
    if (splash && splash->View())
        Cover(*splash->View());
    // A popup that the menu opens by itself would bring the balances over it, and show it blurred behind itself.
    if (splash && splash->IsActive())
        popups.WaitFor(*splash);
    co_await FrameLoop::Current().DelayFrames(SplashHoldFrames);
    if (splash)
        splash->Hide();
    logger.Info(QStringLiteral("[Startup] The menu is ready."));
    Forget(StartPrefetchAfterSettleAsync(&prefetch, &logger));
    co_return true;
}

void FinalStartupStep::Cover(ViewBase& splash)
{
    QQuickItem* layer = window.Layer(WindowLayer::Popups);
    const QList<QQuickItem*> popups = layer->childItems();
    splash.MoveInto(layer);
    if (!popups.isEmpty())
        splash.stackBefore(popups.first()); // What he is asked on the splash page stays in front of it.
}

Task<> FinalStartupStep::StartPrefetchAfterSettleAsync(AssetPrefetchService* prefetch, IRestLogger* logger)
{
    co_await FrameLoop::Current().Delay(PrefetchStartDelaySeconds, {}, TimeKind::Real);
    logger->Info(QStringLiteral("[Startup] Starting background prefetch after %1s settle delay.")
                     .arg(PrefetchStartDelaySeconds));
    prefetch->StartBackgroundPrefetch({});
    prefetch->StartPlayerPhotoTrickle({});
}
