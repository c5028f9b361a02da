/*
 * Fetches the pictures for the first screens under a time limit and answers true whether they came
 * or not. FailureOf turns the outcome into a text, and an empty one means success.
 */
#include "startup/steps/PictureSteps.h"

#include "engine/tasks/Combine.h"

namespace {
/// Empty when the work came to its end in time.
Task<QString> FailureOf(Task<> work, CancellationSource& limit, double seconds)
{
    try
    {
        const bool isInTime = co_await EndsWithin(work, seconds);
        if (!isInTime)
            limit.Cancel();
        // After a time-out this throws before the work is awaited again, so nobody waits for a job
        // that overran.
        limit.Token().ThrowIfCancelled();
        // If the work ended by throwing, this await brings its exception out.
        co_await work;
        co_return QString();
    }
    catch (const std::exception& e)
    {
        co_return QString::fromUtf8(e.what());
    }
}
}

Task<bool> ImageBlockingPrefetchStartupStep::ExecuteAsync()
{
    if (!onboarding.IsOnboarded())
    {
        CancellationSource limit;
        const QString failure = co_await FailureOf(prefetch.CheckManifestAsync(limit.Token()), limit, ManifestSeconds);
        if (!failure.isEmpty())
            logger.Warn("[ImageBlockingPrefetch] manifest check failed (keeping existing cache): " + failure);
    }
    // A new source, because a manifest check that ran out of time has cancelled its own for good.
    CancellationSource limit;
    // The tokens are held by value, so checking them doesn't touch the step, which may be gone by
    // then.
    const auto report = [this, alive = life.Token(), late = limit.Token()](float fraction) {
        if (!late.IsCancelled() && !alive.IsCancelled()) // By then the bar belongs to the next step.
            progress.ReportSubProgress(fraction);
    };
    const QString failure =
        co_await FailureOf(prefetch.PrefetchBlockingTierAsync(limit.Token(), report), limit, PrefetchSeconds);
    if (failure.isEmpty())
        logger.Debug(QStringLiteral("[ImageBlockingPrefetch] Kit and logo art ready."));
    else
        logger.Warn("[ImageBlockingPrefetch] blocking prefetch failed (images will load on demand instead): " +
                    failure);
    co_return true;
}
