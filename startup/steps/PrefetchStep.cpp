/*
 * Runs the derived step's LoadAsync if a session is stored. Cancelled is caught first and passed
 * on; another std::exception becomes a warning, and start-up goes on with true.
 */
#include "startup/steps/PrefetchStep.h"

Task<bool> PrefetchStartupStep::ExecuteAsync()
{
    if (!store.Load())
    {
        logger.Debug(words.tag + " No session — skipping " + words.what + " prefetch.");
        co_return true;
    }
    try
    {
        co_await LoadAsync();
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (const std::exception& e)
    {
        logger.Warn(words.tag + " prefetch failed (" + words.otherwise + "): " + QString::fromUtf8(e.what()));
    }
    co_return true;
}
