/*
 * Fills the game with its data during start-up: appearance library, configuration, catalogs, club
 * profile, squad and experiments. No ExecuteAsync here answers false. A failed fetch of the
 * configuration, the profile or the experiments is marked as outdated in the shared FreshFacts,
 * while a failed catalog load is logged and left to the services.
 */
#include "startup/steps/DataSteps.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/Combine.h"

Task<bool> ClubAppearanceStartupStep::ExecuteAsync()
{
    if (const std::optional<Json> data = AssetCatalog::LoadData(QString::fromLatin1(LibraryAddress)))
    {
        // Both services get the same library; it is const, so neither can change it under the
        // other.
        const auto library = std::make_shared<const ClubAppearanceLibrary>(data->get<ClubAppearanceLibrary>());
        kits.SetAppearanceLibrary(library);
        logos.SetAppearanceLibrary(library);
        logger.Info(QStringLiteral("[ClubAppearance] library loaded from local asset catalog."));
    }
    else
        logger.Error(QStringLiteral("[ClubAppearance] failed to load 'ClubAppearanceLibrary'; kit and logo art will be "
                                    "missing on the contract page."));
    return Done(true);
}

Task<bool> AppConfigStartupStep::ExecuteAsync()
{
    if (co_await config.FetchAsync({}))
        logger.Debug(QStringLiteral("[Startup] Public config fetched."));
    else
        facts.Outdate({Fact::Configuration}, true);
    co_return true;
}

Task<bool> CatalogPrefetchStartupStep::ExecuteAsync()
{
    try
    {
        std::vector<Task<>> loads;
        // Each call starts its load and runs to its first wait, so all four are under way before
        // WhenAll.
        loads.push_back(formations.EnsureLoadedAsync({}));
        loads.push_back(kits.EnsureLoadedAsync({}));
        loads.push_back(logos.EnsureLoadedAsync({}));
        loads.push_back(banners.EnsureLoadedAsync({}));
        co_await WhenAll(std::move(loads));
        logger.Debug(QStringLiteral("[CatalogPrefetch] Formations, kits, logos and banner assets ready."));
    }
    catch (const Cancelled&)
    {
        // Caught first, so that the handler below does not take a cancellation for a failed
        // prefetch.
        throw;
    }
    catch (const std::exception& e)
    {
        logger.Warn("[CatalogPrefetch] prefetch failed (services will retry on demand): " +
                    QString::fromUtf8(e.what()));
    }
    co_return true;
}

Task<bool> ProfileSyncStartupStep::ExecuteAsync()
{
    if (!store.Load())
    {
        logger.Debug(QStringLiteral("[ProfileSync] No session — skipping profile fetch."));
        co_return true;
    }
    logger.Debug(QStringLiteral("[ProfileSync] Fetching club profile from server."));
    const Result<> reply = co_await profile.RefreshAsync({});
    if (!reply.IsSuccess())
        facts.Outdate({Fact::Profile}, true); // Then it is asked for until it comes.
    co_return true;
}

Task<> SquadPrefetchStartupStep::LoadAsync()
{
    co_await squad.EnsureLoadedAsync({});
    logger.Debug(QStringLiteral("[SquadPrefetch] Squad snapshot ready."));
}

Task<bool> ExperimentsStartupStep::ExecuteAsync()
{
    if (!co_await experiments.FetchAsync({}))
        facts.Outdate({Fact::Experiments}, true);
    // Runs after a failed fetch too, but has to wait for it, so that it can go by fresh values
    // when there are some.
    experiment.Resolve();
    co_return true;
}
