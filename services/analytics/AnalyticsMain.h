#pragma once

#include "engine/container/Container.h"
#include "foundation/progress/StartupProgress.h"
#include "services/analytics/PanelVisitTracker.h"
#include "services/analytics/RevenueReporters.h"
#include "services/analytics/funnels/FunnelManager.h"

class AnalyticsEventsService;
class IAppCloudClient;
class IAppStatsClient;

/// The data asset "AnalyticsSetting".
struct AnalyticsSettings
{
    bool analyticsEnabled = true; // off: events go nowhere; revenue is told all the same
    bool resetAllFunnelsUponEachStart = false;
    int version = 1;
    TransportKinds enabledTransports;
    QString appStatsApiKey;
    std::vector<FunnelDefinition> activeFunnels;
};
void from_json(const Json& json, AnalyticsSettings& settings);

/// The outside services' clients, as far as events go there.
struct AnalyticsBackends
{
    IGameMetricsClient& gameMetrics;
    IAppCloudClient& appCloud;
    IAppStatsClient& appStats;
    AnalyticsEventsService& server;
};

/// The root of the analytics: it owns the road of the events and the funnels, and tells the funnels how far start-up
/// has come and which panels are visited.
class AnalyticsMain : public FeatureMain
{
public:
    AnalyticsMain(const AnalyticsSettings& settings, GameStateMain& gameStateMain, const AnalyticsBackends& backends,
                  IPreferences& preferences, IRestLogger& logger, IStartupProgressReader& progressReader,
                  PanelVisitTracker& panelVisitTracker);

    bool IsFeatureOn() const override { return isFeatureOn; }
    bool IsInitialized() const override { return isInitialized; }
    // Null while the feature is off.
    AnalyticsEventDispatcher* Dispatcher() const { return eventDispatcher.get(); }
    AnalyticsTriggerStateUpdater* TriggerState() const;

private:
    void CreateTransports(TransportKinds kinds, const AnalyticsBackends& backends, IRestLogger& logger);

    const bool isFeatureOn;
    bool isInitialized = false;
    std::unique_ptr<MultiTransportManager> multiTransport;
    std::unique_ptr<AnalyticsEventDispatcher> eventDispatcher;
    std::unique_ptr<AnalyticsTriggerManager> triggerManager;
    std::unique_ptr<FunnelManager> funnelManager;
    Subscriptions signals;
};

/// The real reporter. Revenue goes straight to its own reporters.
class AnalyticsReporter : public IAnalyticsReporter
{
public:
    AnalyticsReporter(AnalyticsMain& analyticsMain, IPurchaseRevenueReporter& purchaseRevenueReporter,
                      IAdRevenueReporter& adRevenueReporter)
        : analyticsMain(analyticsMain),
          purchaseRevenueReporter(purchaseRevenueReporter),
          adRevenueReporter(adRevenueReporter)
    {
    }
    void Track(AnalyticsEvent analyticsEvent) override;
    void ReportPurchase(DecimalAmount price, const QString& currency, const QString& productId,
                        const QString& receipt) override;
    void ReportAdRevenue(DecimalAmount amount, const QString& currency, const QString& network,
                         const QString& placementName, const QString& precision) override;

private:
    AnalyticsMain& analyticsMain;
    IPurchaseRevenueReporter& purchaseRevenueReporter;
    IAdRevenueReporter& adRevenueReporter;
};

/// Binds all of it. Start-up calls this when it has the settings, and then makes the real reporter.
struct AnalyticsInstaller
{
    static void InstallBindings(Container& container, AnalyticsSettings settings);
};
