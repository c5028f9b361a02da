/*
 * Joins the game's trophy catalog with the club's own wins into one gallery and hands it to a
 * callback. A binding first replays the last gallery, if there is one, then starts a loop that
 * asks for both lists until a round succeeds or the token is cancelled. A success also renews the
 * gallery kept for the next binding.
 */
#include "services/club/Trophies.h"

#include "engine/frames/FrameLoop.h"

#include <map>

namespace {
constexpr double firstPauseSeconds = 1; // then twice as long each time
constexpr double longestPauseSeconds = 16;
}

void TrophyService::BindTrophiesFetch(OnTrophies onReady, CancellationToken token)
{
    if (!onReady)
        return;
    if (!known.empty())
        onReady(known);
    Forget(FetchUntilItComesAsync(std::move(onReady), std::move(token)));
}

Task<> TrophyService::FetchUntilItComesAsync(OnTrophies onReady, CancellationToken token)
{
    // The waits after failed rounds are 1, 2, 4, 8 and 16 seconds, then stay at 16.
    for (double pause = firstPauseSeconds;; pause = std::min(2 * pause, longestPauseSeconds))
    {
        const bool hasCome = co_await FetchAndJoinAsync(onReady, token);
        if (hasCome || token.IsCancelled())
            co_return;
        co_await FrameLoop::Current().Delay(pause, token);
    }
}

Task<bool> TrophyService::FetchAndJoinAsync(OnTrophies onReady, CancellationToken token)
{
    // Taken before the first wait, so that the handlers below can tell whether the service is gone
    // without touching its members.
    const CancellationToken alive = life.Token();
    try
    {
        const auto catalog = co_await api.GetCatalog(token);
        if (token.IsCancelled())
            co_return false;
        if (!catalog.IsSuccess())
        {
            logger.Warn("Failed to fetch trophy catalog: " + catalog.Error().DebugMessage);
            co_return false;
        }
        const auto mine = co_await api.GetMine(token);
        if (token.IsCancelled())
            co_return false;
        if (!mine.IsSuccess())
        {
            logger.Warn("Failed to fetch owned trophies: " + mine.Error().DebugMessage);
            co_return false;
        }
        std::map<QString, int> wins;
        for (const UserTrophy& trophy : mine.Value())
            wins[trophy.Code] = trophy.Count;
        std::vector<LeagueTrophyModel> gallery;
        // `wins[...]` gives 0 for a trophy not yet won. An owned code that the catalog lacks is
        // dropped.
        for (const TrophyCatalogItem& trophy : catalog.Value())
            gallery.push_back({trophy.Code, trophy.Name, trophy.IconUrl, wins[trophy.Code]});
        // Kept before the call: if the callback throws, the gallery is still there for the next
        // binding, and the loop tries again.
        known = gallery;
        onReady(gallery);
        co_return true;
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
    co_return false;
}
