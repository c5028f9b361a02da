/*
 * Runs the film for a favour and remembers a favour still owed: WatchAsync then answers true
 * without a film, and Settle updates the debt from the server's reply.
 */
#include "ui/cards/detail/CardAdvert.h"

#include "server/errors/IsAnswer.h"

Task<bool> CardAdvert::WatchAsync(QString favour, CancellationToken token)
{
    if (isOwed)
        co_return true;
    try
    {
        const bool isWatched = co_await adverts.WatchAsync(unit, token);
        if (!isWatched)
            logger.Info(tag + " Ad not completed; " + favour + " skipped");
        co_return isWatched;
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (...)
    {
        logger.Error(std::current_exception(), tag + " Ad watch failed");
    }
    co_return false;
}

bool CardAdvert::Settle(const GameServerError& answer)
{
    // The exchange hands back the old debt, so a first refusal with this key gives false.
    return std::exchange(isOwed, !IsAnswer(answer)) && answer.Key == QStringLiteral("condition.ad_not_watched");
}
