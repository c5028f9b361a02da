#include "services/club/Trophies.h"

#include <map>

void TrophyService::BindTrophiesFetch(OnTrophies onReady, CancellationToken token)
{
    if (onReady)
        Forget(FetchAndJoinAsync(std::move(onReady), std::move(token)));
}

Task<> TrophyService::FetchAndJoinAsync(OnTrophies onReady, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    try
    {
        const auto catalog = co_await api.GetCatalog(token);
        if (token.IsCancelled())
            co_return;
        if (!catalog.IsSuccess())
        {
            logger.Warn("Failed to fetch trophy catalog: " + catalog.Error().DebugMessage);
            co_return;
        }
        const auto mine = co_await api.GetMine(token);
        if (token.IsCancelled())
            co_return;
        if (!mine.IsSuccess())
        {
            logger.Warn("Failed to fetch owned trophies: " + mine.Error().DebugMessage);
            co_return;
        }
        std::map<QString, int> wins;
        for (const UserTrophy& trophy : mine.Value())
            wins[trophy.Code] = trophy.Count;
        std::vector<LeagueTrophyModel> gallery;
        for (const TrophyCatalogItem& trophy : catalog.Value())
            gallery.push_back({trophy.Code, trophy.Name, trophy.IconUrl, wins[trophy.Code]});
        onReady(gallery);
    }
    catch (const Cancelled&)
    {
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("Trophy fetch canceled"));
    }
    catch (const std::exception& e)
    {
        if (!alive.IsCancelled())
            logger.Warn("Failed to serve trophies: " + QString::fromUtf8(e.what()));
    }
}
