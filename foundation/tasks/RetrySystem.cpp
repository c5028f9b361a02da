/*
 * Holds the retry loops that yield no value, and the pause they share. The stepped run checks its
 * condition, awaits an attempt and then pauses by its list; its public form turns cancellation
 * into a log line, so the awaiter sees a normal end. The other two loops use one fixed pause and
 * pass no token.
 */
#include "foundation/tasks/RetrySystem.h"

#include "engine/log/EngineLog.h"

#include <algorithm>

Task<> RetrySystem::Pause(int milliseconds, CancellationToken token)
{
    // Asked even for a pause of zero, so that a run without waits still notices cancellation
    // between attempts.
    token.ThrowIfCancelled();
    if (milliseconds > 0)
        co_await FrameLoop::Current().Delay(milliseconds / 1000.0, token, TimeKind::Real);
}

Task<> RetrySystem::Step(Attempt attempt, Condition condition, std::vector<int> pauses, int firstPause, bool isEndless,
                         CancellationToken token)
{
    co_await Pause(firstPause, token);
    for (std::size_t step = 0; condition(); ++step)
    {
        co_await attempt();
        // With pauses 100 and 200, steps 0 and 1 wait and step 2 returns: three attempts. Endless,
        // step 2 and later wait 200 again.
        if (!isEndless && step >= pauses.size())
            co_return;
        // Endless runs repeat the last pause; without any they cannot go on, and `at` says so.
        co_await Pause(pauses.at(std::min(step, pauses.size() - 1)), token);
    }
}

Task<> RetrySystem::Retry(Attempt retryCallback, Condition retryCondition, std::vector<int> intervalInMilliSeconds,
                          int initialDelayInMilliSeconds, bool isEndless, Cancellation cts)
{
    try
    {
        co_await Step(std::move(retryCallback), std::move(retryCondition), std::move(intervalInMilliSeconds),
                      initialDelayInMilliSeconds, isEndless, cts ? cts->Token() : CancellationToken());
    }
    catch (const Cancelled& e)
    {
        // Other errors from the attempt or the condition pass on to the awaiter.
        EngineLog::Plain(QStringLiteral("Retry Task is cancelled: ") + QString::fromUtf8(e.what()));
    }
}

Task<> RetrySystem::Retry(Attempt retryCallback, Condition retryCondition, int intervalInMilliSeconds,
                          int initialDelayInMilliSeconds)
{
    co_await Pause(initialDelayInMilliSeconds);
    while (retryCondition())
    {
        co_await retryCallback();
        co_await Pause(intervalInMilliSeconds);
    }
}

Task<> RetrySystem::Retry(Attempt retryCallback, Condition successResultPredicate, int retryCount,
                          int intervalInMilliSeconds, int initialDelayInMilliSeconds)
{
    co_await Pause(initialDelayInMilliSeconds);
    // A count of 0 makes no attempt, though the initial delay has been waited out.
    for (int attempt = 0; attempt < retryCount; ++attempt)
    {
        co_await retryCallback();
        if (successResultPredicate())
            co_return;
        co_await Pause(intervalInMilliSeconds);
    }
}
