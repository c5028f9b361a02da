#include "startup/steps/LeagueSteps.h"

#include "engine/log/EnumName.h"

Task<bool> LeaguePrefetchStartupStep::ExecuteAsync()
{
    if (!store.Load())
    {
        logger.Debug(QStringLiteral("[LeaguePrefetch] No session — skipping league prefetch."));
        co_return true;
    }
    try
    {
        co_await league.EnsureLoadedAsync({});
        logger.Debug("[LeaguePrefetch] Active league state = " + EnumName(league.State()) + '.');
        if (league.State() == LeagueDisplayState::NoLeague)
        {
            co_await league.EnsureEligibleLoadedAsync({});
            logger.Debug(QStringLiteral("[LeaguePrefetch] Eligible leagues cached (%1).")
                             .arg(league.Eligible() ? league.Eligible()->size() : 0));
        }
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const std::exception& e)
    {
        logger.Warn("[LeaguePrefetch] prefetch failed (PlayTab defaults to NoLeague): " + QString::fromUtf8(e.what()));
    }
    co_return true;
}
