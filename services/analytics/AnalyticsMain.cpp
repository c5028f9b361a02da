/*
 * Builds the analytics from its settings and binds it into the container. AnalyticsMain makes its
 * parts in the order they lean on each other: transports, dispatcher, trigger state, funnels.
 * AnalyticsReporter then sends events to the dispatcher, and revenue to two reporters of its own,
 * past the links and transports. With the feature off the constructor stops early and the parts
 * stay null, which Dispatcher and TriggerState pass on to their callers.
 */
#include "services/analytics/AnalyticsMain.h"

#include "engine/container/Wire.h"
#include "engine/log/EngineLog.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/AnalyticsTransports.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/analytics/RevenueBackends.h"
#include "services/analytics/clients/AnalyticsClients.h"
#include "services/league/LeagueService.h"

// The JSON library takes the first pair for a name it does not know. With None first, such a name
// adds no flag instead of switching a transport on.
NLOHMANN_JSON_SERIALIZE_ENUM(TransportKind, {{TransportKind::None, nullptr},
                                             {TransportKind::GameMetrics, "GameMetrics"},
                                             {TransportKind::AppCloud, "AppCloud"},
                                             {TransportKind::EngineDebug, "EngineDebug"},
                                             {TransportKind::AppStats, "AppStats"},
                                             {TransportKind::Server, "Server"}})

void from_json(const Json& json, AnalyticsSettings& settings)
{
    // Up to activeFunnels, a missing key takes the default of a new AnalyticsSettings, whatever
    // the target held.
    const AnalyticsSettings defaults;
    settings.analyticsEnabled = json.value("analyticsEnabled", defaults.analyticsEnabled);
    settings.resetAllFunnelsUponEachStart =
        json.value("resetAllFunnelsUponEachStart", defaults.resetAllFunnelsUponEachStart);
    settings.version = json.value("version", defaults.version);
    settings.appStatsApiKey = json.value("appStatsApiKey", defaults.appStatsApiKey);
    settings.activeFunnels = json.value("activeFunnels", defaults.activeFunnels);
    // The names add up as bits: GameMetrics and EngineDebug give 1 | 4 = 5. Without the list no
    // flag is added, and with no flag set the events reach no transport.
    for (const TransportKind kind : json.value("enabledTransports", std::vector<TransportKind>()))
        settings.enabledTransports |= kind;
}

AnalyticsMain::AnalyticsMain(const AnalyticsSettings& settings, GameStateMain& gameStateMain,
                             const AnalyticsBackends& backends, IPreferences& preferences, IRestLogger& logger,
                             IStartupProgressReader& progressReader, PanelVisitTracker& panelVisitTracker)
    : isFeatureOn(settings.analyticsEnabled)
{
    if (!isFeatureOn)
    {
        EngineLog::Warning(QStringLiteral("AnalyticsMain: Analytics configuration is disabled."));
        return;
    }
    // Must come before the dispatcher, which keeps a reference to *multiTransport. The members are
    // declared in the same order, so they are destroyed the other way round and the manager
    // outlives the dispatcher.
    CreateTransports(settings.enabledTransports, backends, logger);
    std::vector<std::unique_ptr<IPipeline>> links;
    links.push_back(std::make_unique<LowercaseParametersPipeline>());
    // The context is made once, so all events of this object start from the same session id.
    eventDispatcher = std::make_unique<AnalyticsEventDispatcher>(std::move(links), *multiTransport,
                                                                 AnalyticsContext::New(settings.version));
    triggerManager = std::make_unique<AnalyticsTriggerManager>(gameStateMain.GetLiveEvents());
    AnalyticsTriggerStateUpdater& state = triggerManager->GetTriggerState();
    // Both callbacks hold a reference to the state that triggerManager gives out. signals is
    // declared last and so destroyed first, while triggerManager is still there.
    signals += progressReader.ProgressChanged().Subscribe(
        [&state](const StartupProgress& progress) { state.SetStartupProgress(progress.Percent); });
    signals += panelVisitTracker.VisitStarted.Subscribe(
        [&state](const PanelVisit& visit) { state.SetVisitedPanel(visit.Name); });
    funnelManager = std::make_unique<FunnelManager>(
        FunnelSurroundings{*eventDispatcher, gameStateMain.GetUserGameState(), gameStateMain.GetUserProfileState(),
                           state, backends.gameMetrics},
        preferences);
    funnelManager->RegisterFunnels(settings.activeFunnels);
    if (settings.resetAllFunnelsUponEachStart)
        funnelManager->ResetAllFunnels();
    // Set at the very end, so it is true only once every part above has been made.
    isInitialized = true;
}

void AnalyticsMain::CreateTransports(TransportKinds kinds, const AnalyticsBackends& backends, IRestLogger& logger)
{
    std::vector<std::unique_ptr<IAnalyticsTransport>> transports;
    // A transport is made only when its flag is set. The order here does not matter: the manager
    // keeps them in a map sorted by kind, so AppCloud (2) gets an event before EngineDebug (4)
    // although it is made after it.
    if (kinds.testFlag(TransportKind::GameMetrics))
        transports.push_back(std::make_unique<GameMetricsTransport>(backends.gameMetrics));
    if (kinds.testFlag(TransportKind::EngineDebug))
        transports.push_back(std::make_unique<EngineDebugTransport>());
    if (kinds.testFlag(TransportKind::AppCloud))
        transports.push_back(std::make_unique<AppCloudAnalyticsTransport>(backends.appCloud));
    if (kinds.testFlag(TransportKind::AppStats))
        transports.push_back(std::make_unique<AppStatsTransport>(backends.appStats));
    if (kinds.testFlag(TransportKind::Server))
        transports.push_back(std::make_unique<ServerAnalyticsTransport>(backends.server, logger));
    multiTransport = std::make_unique<MultiTransportManager>(std::move(transports));
}

AnalyticsTriggerStateUpdater* AnalyticsMain::TriggerState() const
{
    return triggerManager ? &triggerManager->GetTriggerState() : nullptr;
}

void AnalyticsReporter::Track(AnalyticsEvent analyticsEvent)
{
    // No dispatcher means that the feature is off, and the event is dropped without a message.
    if (AnalyticsEventDispatcher* const dispatcher = analyticsMain.Dispatcher())
        dispatcher->Process(std::move(analyticsEvent));
}

void AnalyticsReporter::ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                                       const QString& receipt)
{
    // Does not ask for the dispatcher, so a purchase is passed on with the feature off too, and
    // its texts go as given, not lowercased.
    purchaseRevenueReporter.ReportPurchase(price, currency, productId, receipt);
}

void AnalyticsReporter::ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                                        const QString& placementName, const QString& precision)
{
    adRevenueReporter.ReportAdRevenue(amount, currency, network, placementName, precision);
}

void AnalyticsInstaller::InstallBindings(Container& container, AnalyticsSettings settings)
{
    container.Single<AnalyticsSettings>(
        [settings = std::move(settings)](Container&) { return std::make_unique<AnalyticsSettings>(settings); });
    // AnalyticsEventsService is not bound in this method. Its binding comes from
    // AnalyticsEventsInstaller and has to be there when AnalyticsMain is made.
    container.Single<AnalyticsMain>([](Container& c) {
        return std::make_unique<AnalyticsMain>(
            c.Get<AnalyticsSettings>(), c.Get<GameStateMain>(),
            AnalyticsBackends{c.Get<IGameMetricsClient>(), c.Get<IAppCloudClient>(), c.Get<IAppStatsClient>(),
                              c.Get<AnalyticsEventsService>()},
            c.Get<IPreferences>(), c.Get<IRestLogger>(), c.Get<IStartupProgressReader>(), c.Get<PanelVisitTracker>());
    });
    container.Single<GameMetricsPurchaseRevenueReporter>(&Wire<GameMetricsPurchaseRevenueReporter>);
    container.Single<AppCloudPurchaseRevenueReporter>(&Wire<AppCloudPurchaseRevenueReporter>);
    container.Single<AppStatsPurchaseRevenueReporter>(&Wire<AppStatsPurchaseRevenueReporter>);
    container
        .Single<MultiPurchaseRevenueReporter>([](Container& c) {
            // The vector holds plain pointers: the three reporters are singles of the container,
            // bound above, and not owned by this one.
            return std::make_unique<MultiPurchaseRevenueReporter>(
                c.Get<IRestLogger>(),
                std::vector<IPurchaseRevenueReporter*>{&c.Get<GameMetricsPurchaseRevenueReporter>(),
                                                       &c.Get<AppCloudPurchaseRevenueReporter>(),
                                                       &c.Get<AppStatsPurchaseRevenueReporter>()});
        })
        .As<IPurchaseRevenueReporter>();
    // Ad revenue goes to AppStats alone, whereas a purchase goes to three reporters.
    container.Single<AppStatsAdRevenueReporter>(&Wire<AppStatsAdRevenueReporter>).As<IAdRevenueReporter>();
    container.Single<AnalyticsReporter>(&Wire<AnalyticsReporter>);
    container.Single<MatchAnalytics>(&Wire<MatchAnalytics>);
    container.Single<PanelTimeAnalytics>(&Wire<PanelTimeAnalytics>);
}
