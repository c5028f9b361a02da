/*
 * Fills the container with the game's services and lays out the startup chain that uses them.
 * Game's constructor calls InstallBindings once its own instances are bound. Later it asks for the
 * StartupOrchestrator, whose factory calls BuildChain, and there each step is constructed with the
 * same container. The progress service ties the two halves together: it is bound here, and the
 * finished chain announces its tracked steps to it. A reload makes a new container, so all of this
 * runs again from the start.
 */
#include "startup/StartupInstaller.h"

#include "engine/container/Wire.h"
#include "engine/window/GameWindow.h"
#include "flows/FlowsInstaller.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/blur/ScreenBlur.h"
#include "foundation/logging/EngineRestLogger.h"
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "foundation/progress/StartupProgress.h"
#include "foundation/screens/UIInstaller.h"
#include "foundation/tasks/JobQueues.h"
#include "server/ServerInstallers.h"
#include "server/errors/ErrorCatalog.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/PanelVisitTracker.h"
#include "services/assets/AssetPrefetchInstaller.h"
#include "services/cards/CardInstallers.h"
#include "services/club/ClubInstallers.h"
#include "services/feedback/FeedbackService.h"
#include "services/league/LeagueService.h"
#include "services/lineup/LineupInstaller.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/match/MatchInstaller.h"
#include "services/match/PreMatch.h"
#include "services/match/sound/MatchSoundInstaller.h"
#include "services/packs/PacksService.h"
#include "services/quests/QuestsService.h"
#include "services/rewards/DailyLoginService.h"
#include "services/rewards/RewardItems.h"
#include "simulation/SimulationInstaller.h"
#include "startup/steps/AccountSteps.h"
#include "startup/steps/AnalyticsSteps.h"
#include "startup/steps/DataSteps.h"
#include "startup/steps/DeviceSteps.h"
#include "startup/steps/GateSteps.h"
#include "startup/steps/LeagueSteps.h"
#include "startup/steps/MenuSteps.h"
#include "startup/steps/NotificationSteps.h"
#include "startup/steps/PictureSteps.h"
#include "startup/steps/PurchaseSteps.h"
#include "startup/steps/ServiceSteps.h"
#include "startup/steps/ShopSteps.h"
#include "ui/ScreensInstaller.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/mainmenu/MainMenuPage.h"

// Most lines hand the container to the installer of one area. Factories fetch what they need with
// c.Get, so it must be bound by the time they run.
void StartupInstaller::InstallBindings(Container& container)
{
    // One service stands behind both interfaces, so what the chain reports through the first can
    // be read through the second.
    container.Single<StartupProgressService>().As<IStartupProgressReporter>().As<IStartupProgressReader>();
    // The factory makes the whole chain, every step included. It stands near the top, yet it must
    // not run before the bindings below are made, since each step's constructor is given the
    // container and may ask it for services. Game asks for the orchestrator at the very end of its
    // own constructor.
    container.Single<StartupOrchestrator>(
        [](Container& c) { return std::make_unique<StartupOrchestrator>(BuildChain(c)); });
    container.Single<DeferredAnalyticsReporter>().As<IAnalyticsReporter>();
    container.Single<UnseededRandom>().As<IRandom>();
    container.Single<EngineMainThreadDispatcher>();
    GameStateInstaller::InstallBindings(container);
    GameServerInstaller::InstallBindings(container);
    ConnectivityInstaller::InstallBindings(container);
    ServerStatusInstaller::InstallBindings(container);
    container.Single<NetworkErrorToaster, IToastService>().As<INetworkErrorNotifier>();
    // Debug lines are for tests: the game drops them.
    container.Single<EngineRestLogger>([](Container&) { return std::make_unique<EngineRestLogger>(LogLevel::Info); })
        .As<IRestLogger>();
    LoadingInstaller::InstallBindings(container);
    container.Single<AppRestarter>(&Wire<AppRestarter>);
    ToastInstaller::InstallBindings(container);
    UIInstaller::InstallBindings(container);
    container
        .Single<PanelVisitTracker>([](Container& c) {
            // The tracker needs the live events updater, which is reached through GameStateMain,
            // so it is fetched by hand. The concrete type is asked for as well as the interface:
            // PictureDiary uses it to list the open visits.
            return std::make_unique<PanelVisitTracker>(c.Get<GameStateMain>().GetLiveEvents(), c.Get<IRestLogger>());
        })
        .As<IPanelVisitTracker>();
    UIBlurInstaller::InstallBindings(container);
    RegistrationInstaller::InstallBindings(container);
    ConfigInstaller::InstallBindings(container);
    ExperimentsInstaller::InstallBindings(container);
    ProfanityFilterInstaller::InstallBindings(container);
    SettingsInstaller::InstallBindings(container);
    // Binding is only the first half for this installer, MatchSoundInstaller and LineupInstaller:
    // Game's constructor calls Start on the three of them, in that order, once everything here is
    // bound.
    SoundInstaller::InstallBindings(container);
    PlayerProfileInstaller::InstallBindings(container);
    KitInstaller::InstallBindings(container);
    TrophyInstaller::InstallBindings(container);
    FeedbackInstaller::InstallBindings(container);
    LuckyBoxInstaller::InstallBindings(container);
    RewardsInstaller::InstallBindings(container);
    DailyLoginInstaller::InstallBindings(container);
    QuestsInstaller::InstallBindings(container);
    AssetPrefetchInstaller::InstallBindings(container);
    ShopInstaller::InstallBindings(container);
    PacksInstaller::InstallBindings(container);
    LogoInstaller::InstallBindings(container);
    CollectionInstaller::InstallBindings(container);
    PlayerCardInstaller::InstallBindings(container);
    BannerAssetInstaller::InstallBindings(container);
    OwnedCardInstaller::InstallBindings(container);
    CardsConfigInstaller::InstallBindings(container);
    ProgressionInstaller::InstallBindings(container);
    PlayerConditionInstaller::InstallBindings(container);
    OutOfSquadInstaller::InstallBindings(container);
    ClubInstaller::InstallBindings(container);
    WalletInstaller::InstallBindings(container);
    NotificationInstaller::InstallBindings(container);
    PushInstaller::InstallBindings(container);
    // The two types after the class are what it is built from. Neither is bound in this method:
    // Game binds the platform and the window as instances beforehand.
    container.Single<DeviceInformationSource, IPlatform, GameWindow>().As<IDeviceInformationSource>();
    DeviceFingerprintInstaller::InstallBindings(container);
    AnalyticsEventsInstaller::InstallBindings(container);
    LeagueInstaller::InstallBindings(container);
    FormationInstaller::InstallBindings(container);
    UniqueAttributeInstaller::InstallBindings(container);
    SimulationInstaller::InstallBindings(container);
    SquadSnapshotInstaller::InstallBindings(container);
    MatchInstaller::InstallBindings(container);
    MatchSoundInstaller::InstallBindings(container);
    PreMatchInstaller::InstallBindings(container);
    LineupInstaller::InstallBindings(container);
    FlowsInstaller::InstallBindings(container);
    ScreensInstaller::InstallBindings(container);
    TestAdvertInstaller::InstallBindings(container);
    MainMenuServicesInstaller::InstallBindings(container);
}

std::unique_ptr<StartupChain> StartupInstaller::BuildChain(Container& container)
{
    // The order of these calls is the order of the links, twenty-nine in all, as the parallel
    // group counts as one. Only tracked steps get a progress number. There are fifteen: four
    // before the group, five inside it and six after it, so Build configures the reporter with 15.
    // GuestLoginStartupStep gets number 1, the group's children 5 to 9 as written, AdsStartupStep
    // 10 and FinalStartupStep 15. Turning an Add into an AddTracked shifts the numbers of the
    // tracked steps behind it.
    return StartupChainBuilder(container)
        .Add<DeviceSettingsStartupStep>()
        .Add<DebugConsoleStartupStep>()
        .Add<ExperimentConsoleActionsStartupStep>()
        .Add<MainThreadDispatcherStartupStep>()
        .Add<UIStartupStep>()
        .Add<SplashPageStartupStep>()
        .Add<AnalyticsCoreStartupStep>()
        .Add<MaintenanceGateStartupStep>()
        .Add<ConnectivityGateStartupStep>()
        .AddTracked<GuestLoginStartupStep>()
        .AddTracked<ImageBlockingPrefetchStartupStep>()
        .Add<ClubAppearanceStartupStep>()
        .Add<OnboardingStartupStep>()
        .AddTracked<GameServerSessionLoginStartupStep>()
        .AddTracked<VersionGateStartupStep>()
        .AddParallelTracked<AppConfigStartupStep, CatalogPrefetchStartupStep, ProfileSyncStartupStep,
                            SquadPrefetchStartupStep, ExperimentsStartupStep>()
        .Add<CurrencyHudStartupStep>()
        .Add<AppCloudStartupStep>()
        .Add<AnalyticsStartupStep>()
        .Add<PushStartupStep>()
        .Add<DeviceFingerprintStartupStep>()
        .AddTracked<AdsStartupStep>()
        .Add<NotificationStartupStep>()
        .Add<NotificationScheduleStartupStep>()
        .AddTracked<LeaguePrefetchStartupStep>()
        .AddTracked<ShopPrefetchStartupStep>()
        .AddTracked<IapStartupStep>()
        .AddTracked<PrewarmStartupStep>()
        .AddTracked<FinalStartupStep>()
        .Build(container.Get<IStartupProgressReporter>());
}
