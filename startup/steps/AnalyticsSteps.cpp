/*
 * Brings up the analytics in three steps: the core step loads the settings, starts the clients and
 * joins the deferred reporter to the real one, another logs the state of AppCloud's dependencies,
 * and the last applies the experiments. A missing settings asset is the one case in which a step
 * here answers false; a client that fails to start is logged and passed over. The bindings have to
 * be installed before the settings or the reporter link are asked of the container.
 */
#include "startup/steps/AnalyticsSteps.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/log/EngineLog.h"
#include "services/analytics/AnalyticsMain.h"
#include "services/analytics/ExperimentAnalytics.h"
#include "services/analytics/Guarded.h"
#include "services/analytics/clients/AnalyticsClients.h"

namespace {
/// Joins the reporter that everybody holds with the real one, for as long as both live.
struct ReporterLink
{
    ReporterLink(DeferredAnalyticsReporter& deferred, AnalyticsReporter& real) : deferred(deferred)
    {
        deferred.SetTarget(&real);
    }
    // Clears the target so that the deferred reporter does not keep a pointer to one that is about
    // to go.
    ~ReporterLink() { deferred.SetTarget(nullptr); }
    DeferredAnalyticsReporter& deferred;
};
}

AnalyticsCoreStartupStep::AnalyticsCoreStartupStep(Container& container)
    : container(container),
      stores(container.Get<IStoreTargetSelector>()),
      userProfile(container.Get<GameStateMain>().GetUserProfileState()),
      gameMetrics(container.Get<IGameMetricsClient>()),
      logger(container.Get<IRestLogger>())
{
}

Task<bool> AnalyticsCoreStartupStep::ExecuteAsync()
{
    const std::optional<Json> asset = AssetCatalog::LoadData(QStringLiteral("AnalyticsSetting"));
    if (!asset)
    {
        EngineLog::Error(QStringLiteral("[Startup] Missing Resources asset 'AnalyticsSetting' (AnalyticsSettings)."));
        return Done(false);
    }
    AnalyticsInstaller::InstallBindings(container, asset->get<AnalyticsSettings>());
    // The first type is the one to build and the others are its constructor's arguments in order,
    // as ReporterLink(deferred, real) shows.
    container.Single<ReporterLink, DeferredAnalyticsReporter, AnalyticsReporter>();
    Guarded(
        logger, [this] { StartGameMetrics(); },
        [] { return QStringLiteral("[Startup] GameMetrics start failed; continuing without it."); });
    Guarded(
        logger, [this] { StartAppStats(container.Get<AnalyticsSettings>()); },
        [] { return QStringLiteral("[Startup] AppStats activation failed; continuing without it."); });
    // The results are unused: asking is what builds these objects, and building the link sets the
    // target. It comes after the two starts, so that what the link lets through meets clients that
    // have had their turn to start.
    container.Get<ReporterLink>();
    container.Get<PanelTimeAnalytics>();
    // Kept in a member, because the callback captures this and must not outlive the step.
    accountTypes = userProfile.PropertyChanged.Subscribe([this](FeatureState&, const QString& property) {
        if (property == QLatin1String("UserAccountType"))
            Guarded(
                logger, [this] { ApplyAccountTypeDimension(); },
                [] { return QStringLiteral("[Startup] GameMetrics did not take the account type."); });
    });
    return Done(true);
}

// The order matters on a first start: declare the dimensions, set their values, then initialize.
// On a reload only the values are set again.
void AnalyticsCoreStartupStep::StartGameMetrics()
{
    // It runs on through a reload of the game, and is set up only once.
    const bool wasInitialized = gameMetrics.IsInitialized();
    if (!wasInitialized)
        ConfigureAvailableDimensions();
    gameMetrics.SetCustomDimension(2, stores.GetStore().Name);
    ApplyAccountTypeDimension();
    if (!wasInitialized)
        gameMetrics.Initialize();
}

void AnalyticsCoreStartupStep::ConfigureAvailableDimensions()
{
    const GameMetricsSettings* const settings = gameMetrics.Settings();
    // Without settings nothing is declared, and the start goes on.
    if (!settings)
        return;
    int number = 0;
    for (const auto& values :
         {settings->CustomDimensions01, settings->CustomDimensions02, settings->CustomDimensions03})
    {
        // Counts before the check for an empty list, so each list keeps its own number: with the
        // second one empty, the first and third are still declared as 1 and 3.
        ++number;
        if (!values.empty())
            gameMetrics.DeclareDimension(number, values);
    }
}

void AnalyticsCoreStartupStep::ApplyAccountTypeDimension()
{
    // Called at the start and again when the type changes, so dimension 3 follows the profile.
    gameMetrics.SetCustomDimension(3, NameOf(userProfile.UserAccountType()));
}

void AnalyticsCoreStartupStep::StartAppStats(const AnalyticsSettings& settings)
{
    // Leaves before the container is asked for the client, so an install without a key never
    // activates it.
    if (settings.appStatsApiKey.isEmpty())
        return logger.Warn(QStringLiteral("[Startup] No AppStats API key configured; AppStats will not be activated."));
    container.Get<IAppStatsClient>().Activate(settings.appStatsApiKey);
}

AppCloudStartupStep::AppCloudStartupStep(Container& container)
    : appCloud(container.Get<IAppCloudClient>()), logger(container.Get<IRestLogger>())
{
}

Task<bool> AppCloudStartupStep::ExecuteAsync()
{
    const QString status = co_await appCloud.CheckAndFixDependenciesAsync();
    // The status is only logged; whatever it says, the step succeeds.
    logger.Info("[AppCloud] Dependency status: " + status);
    co_return true;
}

Task<bool> AnalyticsStartupStep::ExecuteAsync()
{
    container.Single<ExperimentAnalytics, ExperimentsService, ExperimentCatalog, ISessionStore, IAppCloudClient,
                     IGameMetricsClient, IRestLogger>();
    container.Get<ExperimentAnalytics>().Apply();
    return Done(true);
}
