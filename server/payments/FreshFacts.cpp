/*
 * Keeps one asking loop for each outdated fact and runs it until a reply arrives that was asked
 * for after the last change. Outdate marks facts as old and starts their loops; the waiting
 * methods only watch the counters and the ended signal that a loop leaves in its Kept entry. After
 * a failure the loop pauses, and a hurry signal or a successful probe of the line ends the pause
 * early. An entry that is not fresh has a loop running, and the waiting methods rely on that.
 */
#include "server/payments/FreshFacts.h"

#include "engine/tasks/Combine.h"
#include "server/client/GameServerTransport.h"

#include <algorithm>

Task<> FreshFacts::RefreshAsync(Facts facts, bool isTold)
{
    // Runs during the call itself, as this is no coroutine: the facts are old before the caller
    // awaits anything.
    Outdate(facts);
    return CatchUpAsync(std::move(facts), isTold);
}

Task<> FreshFacts::CatchUpAsync(Facts facts, bool isTold)
{
    // Pointers into the map stay valid while other facts are enrolled.
    std::vector<std::pair<Kept*, int>> missing;
    for (const Fact fact : facts)
        if (const auto known = kept.find(fact); known != kept.end() && !known->second.isFresh)
        {
            known->second.hurry.TryComplete();
            // A question that runs already may have been asked before the fact changed.
            missing.emplace_back(&known->second, known->second.asked);
        }
    // Waits for one question that began after this call. If question 3 is running, its failure
    // sets answered to 3, which is not above 3, so the loop hurries question 4 and waits for that
    // as well. A fresh fact ends the wait sooner.
    for (const auto& [one, running] : missing)
        while (!one->isFresh && one->answered <= running)
        {
            one->hurry.TryComplete();
            co_await one->ended.Task();
        }
    // One lost fact is enough: several that failed on the network give a single notice.
    const auto lost = std::ranges::find_if(
        missing, [](const auto& asked) { return !asked.first->isFresh && asked.first->error.IsNetwork(); });
    if (!isTold && lost != missing.end())
        networkErrors.Notify(lost->first->error);
}

Task<> FreshFacts::UntilFreshAsync(Facts facts)
{
    while (!AreFresh(facts)) // One may have become old while another came.
        for (const Fact fact : facts)
            if (const auto known = kept.find(fact); known != kept.end() && !known->second.isFresh)
                co_await known->second.ended.Task();
}

void FreshFacts::Outdate(const Facts& facts, bool isLineDown)
{
    for (const Fact fact : facts)
        if (const auto known = kept.find(fact); known != kept.end())
        {
            Kept& one = known->second;
            // A reply on its way now no longer counts, because AskOnceAsync compares this number
            // with the one it started from.
            ++one.outdated;
            one.isFresh = false;
            if (one.outdate)
                one.outdate();
            // Only one loop runs for each fact. If one is there already, it is hurried instead of
            // doubled, unless the line is known to be down.
            if (!std::exchange(one.isAsking, true))
                Forget(AskAsync(one, isLineDown));
            else if (!isLineDown)
                one.hurry.TryComplete();
        }
}

bool FreshFacts::AreFresh(const Facts& facts) const
{
    return std::ranges::all_of(facts, [this](Fact fact) {
        const auto known = kept.find(fact);
        return known == kept.end() || known->second.isFresh;
    });
}

Task<> FreshFacts::AskAsync(Kept& one, bool isLineDown)
{
    // Whoever has just got an answer looks at it first.
    co_await FrameLoop::Current().NextFrame();
    // Starting at one failure makes the loop wait for the line before its first question.
    for (int failures = isLineDown ? 1 : 0; !one.isFresh;)
    {
        if (failures > 0)
            co_await WaitForLineAsync(one, failures);
        ++one.asked;
        // Renewed before the question, not after it, so that a hurry given while it runs still
        // cuts the pause that follows.
        one.hurry = {};
        // A reply that came but was outdated on its way counts as no failure, so the next question
        // follows without a pause.
        failures = co_await AskOnceAsync(one) ? 0 : failures + 1;
        one.answered = one.asked;
        one.isAsking = !one.isFresh;
        // The new source is in place before the old one completes, so whoever waits again waits
        // for the next question. The counters above are already set when the waiters wake.
        std::exchange(one.ended, {}).TryComplete();
    }
}

Task<bool> FreshFacts::AskOnceAsync(Kept& one)
{
    // A copy, since this object may be gone when the fetch ends. The token is asked first, before
    // any member is touched; a cancellation from elsewhere is just a failed question.
    const CancellationToken alive = life.Token();
    const int outdated = one.outdated;
    Result<> outcome = Result<>::Fail({});
    try
    {
        outcome = co_await one.fetch();
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("[FreshFacts] A refresh failed"));
    }
    one.error = outcome.Error();
    one.isFresh = outcome.IsSuccess() && one.outdated == outdated;
    co_return outcome.IsSuccess();
}

Task<> FreshFacts::WaitForLineAsync(Kept& one, int failures)
{
    for (int attempt = failures - 1;; ++attempt)
    {
        // The exponent stops at 4, so the sixth failure in a row pauses on the same scale as the
        // fifth.
        const double pause = RetryDelay(FIRST_PAUSE_SECONDS, std::min(attempt, 4), random.Value());
        if (co_await EndsWithin(one.hurry.Task(), pause) || co_await ProbeAsync())
            co_return;
    }
}

Task<bool> FreshFacts::ProbeAsync()
{
    if (!probe)
        probe = connectivity.ProbeAsync(life.Token());
    const bool isThere = co_await *probe;
    probe.reset();
    // Each would otherwise sleep on for as long as its own last pause.
    for (auto& [fact, other] : kept)
        if (isThere && other.isAsking && other.asked == other.answered)
            other.hurry.TryComplete();
    co_return isThere;
}
