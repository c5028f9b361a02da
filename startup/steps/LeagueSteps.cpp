/*
 * Loads the player's league and, if he turns out to have none, the leagues he may join. The second
 * request depends on the state that the first one leaves behind, so they run one after the other.
 */
#include "startup/steps/LeagueSteps.h"

#include "engine/log/EnumName.h"

Task<> LeaguePrefetchStartupStep::LoadAsync()
{
    co_await league.EnsureLoadedAsync({});
    logger.Debug("[LeaguePrefetch] Active league state = " + EnumName(league.State()) + '.');
    if (league.State() != LeagueDisplayState::NoLeague)
        co_return;
    co_await league.EnsureEligibleLoadedAsync({});
    logger.Debug(QStringLiteral("[LeaguePrefetch] Eligible leagues cached (%1).")
                     .arg(league.Eligible() ? league.Eligible()->size() : 0));
}
