/*
 * Offers several retry policies under one name, told apart by their argument types. The forms that
 * return a value all end in one template coroutine that loops while a condition holds: counted
 * forms hand it a condition that counts down, and pair forms let the pair's flag decide success. A
 * run that gives up returns a default-constructed value, not the last one it received.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

/// Runs an attempt again and again: by a list of pauses, while a condition holds, or a number of times. Pauses are real
/// time in milliseconds. Outside the stepped forms an error ends the run with that error.
class RetrySystem
{
public:
    using Attempt = std::function<Task<>()>;
    using Condition = std::function<bool()>;
    template <class T>
    using AttemptFor = std::function<Task<T>()>;
    template <class T>
    using Accepts = std::function<bool(const T&)>;
    using Cancellation = std::shared_ptr<CancellationSource>;

    // Stepped: the pauses in their order. Endless, the last one repeats; else one attempt more than pauses.
    static Task<> Retry(Attempt retryCallback, Condition retryCondition, std::vector<int> intervalInMilliSeconds,
                        int initialDelayInMilliSeconds, Cancellation cts)
    {
        // Leaving out the flag means endless: the run goes on until the condition fails, the
        // source is cancelled or an error is thrown.
        return Retry(std::move(retryCallback), std::move(retryCondition), std::move(intervalInMilliSeconds),
                     initialDelayInMilliSeconds, true, std::move(cts));
    }
    static Task<> Retry(Attempt retryCallback, Condition retryCondition, std::vector<int> intervalInMilliSeconds,
                        int initialDelayInMilliSeconds, bool isEndless, Cancellation cts);

    // While the condition holds.
    static Task<> Retry(Attempt retryCallback, Condition retryCondition, int intervalInMilliSeconds,
                        int initialDelayInMilliSeconds);
    // `std::type_identity_t` keeps the predicate out of type deduction, so T comes from the
    // callback or is named by the caller, and a plain lambda can serve as predicate. The arguments
    // are taken by value because the coroutine needs them after the caller's expression has ended.
    template <class T>
    static Task<T> Retry(AttemptFor<T> retryCallback, Accepts<std::type_identity_t<T>> successResultPredicate,
                         Condition retryCondition, int intervalInMilliSeconds, int initialDelayInMilliSeconds)
    {
        co_await Pause(initialDelayInMilliSeconds);
        // Asked before each attempt, the first included: a condition that is false from the start
        // gives T{} without any attempt.
        while (retryCondition())
        {
            T value = co_await retryCallback();
            // An accepted value returns at once, without the pause that follows a refused one.
            if (successResultPredicate(value))
                co_return value;
            co_await Pause(intervalInMilliSeconds);
        }
        co_return T{};
    }
    template <class T>
    static Task<T> Retry(AttemptFor<std::pair<T, bool>> retryCallback, Condition retryCondition,
                         int intervalInMilliSeconds, int initialDelayInMilliSeconds)
    {
        // Here the whole pair is the retried value, which is why the type is named outright. If
        // the condition fails first, the loop gives back a default pair, whose flag is false.
        const std::pair<T, bool> last =
            co_await Retry<std::pair<T, bool>>(std::move(retryCallback), &IsSuccess<T>, std::move(retryCondition),
                                               intervalInMilliSeconds, initialDelayInMilliSeconds);
        co_return last.second ? last.first : T{};
    }

    // At most `retryCount` times, with a pause after each failure, the last one too.
    static Task<> Retry(Attempt retryCallback, Condition successResultPredicate, int retryCount,
                        int intervalInMilliSeconds, int initialDelayInMilliSeconds);
    template <class T>
    static Task<T> Retry(AttemptFor<T> retryCallback, Accepts<std::type_identity_t<T>> successResultPredicate,
                         int retryCount, int intervalInMilliSeconds, int initialDelayInMilliSeconds)
    {
        // The counter lives on the heap because the condition is still called after this function
        // has returned, and copies of the lambda must share one count. With `retryCount` 3 the
        // condition sees 3, 2 and 1, then stops at 0: three attempts.
        const auto left = std::make_shared<int>(retryCount);
        return Retry<T>(
            std::move(retryCallback), std::move(successResultPredicate), [left] { return (*left)-- > 0; },
            intervalInMilliSeconds, initialDelayInMilliSeconds);
    }
    template <class T>
    static Task<T> Retry(AttemptFor<std::pair<T, bool>> retryCallback, int retryCount, int intervalInMilliSeconds,
                         int initialDelayInMilliSeconds)
    {
        // Counts as above, but the overload called here strips the flag: a success whose value
        // equals T{} looks the same as giving up.
        const auto left = std::make_shared<int>(retryCount);
        return Retry<T>(
            std::move(retryCallback), [left] { return (*left)-- > 0; }, intervalInMilliSeconds,
            initialDelayInMilliSeconds);
    }

private:
    template <class T>
    static bool IsSuccess(const std::pair<T, bool>& outcome)
    {
        return outcome.second;
    }
    // The default token serves the loops that take no cancellation source.
    static Task<> Pause(int milliseconds, CancellationToken token = {});
    static Task<> Step(Attempt attempt, Condition condition, std::vector<int> pauses, int firstPause, bool isEndless,
                       CancellationToken token);
};
