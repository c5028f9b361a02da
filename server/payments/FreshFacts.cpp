#include "server/payments/FreshFacts.h"

#include "engine/tasks/Combine.h"
#include "server/client/GameServerTransport.h"

#include <algorithm>

Task<> FreshFacts::RefreshAsync(Facts facts)
{
    Outdate(facts);
    return CatchUpAsync(std::move(facts));
}

Task<> FreshFacts::CatchUpAsync(Facts facts)
{
    // A round that runs already may have asked before the facts changed.
    const int running = roundsBegun;
    while (!AreFresh(facts) && roundsEnded <= running)
    {
        hurry.TryComplete();
        co_await roundEnd.Task();
    }
}

Task<> FreshFacts::UntilFreshAsync(Facts facts)
{
    while (!AreFresh(facts))
    {
        co_await roundEnd.Task();
    }
}

void FreshFacts::Outdate(const Facts& facts, bool isLineDown)
{
    for (const Fact fact : facts)
        if (const auto known = kept.find(fact); known != kept.end())
        {
            ++known->second.outdated;
            known->second.isFresh = false;
            if (known->second.outdate)
                known->second.outdate();
        }
    if (AreFresh(facts))
        return; // Nobody keeps them.
    if (!std::exchange(isAsking, true))
        Forget(AskAsync(isLineDown));
    else if (!isLineDown)
        hurry.TryComplete();
}

bool FreshFacts::AreFresh(const Facts& facts) const
{
    return std::ranges::all_of(facts, [this](Fact fact) {
        const auto known = kept.find(fact);
        return known == kept.end() || known->second.isFresh;
    });
}

Task<> FreshFacts::AskAsync(bool isLineDown)
{
    const CancellationToken alive = life.Token();
    // Whoever has just got an answer looks at it first.
    co_await FrameLoop::Current().NextFrame(alive);
    for (int failures = isLineDown ? 1 : 0; std::ranges::any_of(kept, [](auto& one) { return !one.second.isFresh; });)
    {
        if (failures > 0)
            co_await WaitForLineAsync(failures);
        alive.ThrowIfCancelled();
        ++roundsBegun;
        hurry = {};
        const bool hasCome = co_await AskOnceAsync();
        alive.ThrowIfCancelled();
        failures = hasCome ? 0 : failures + 1;
        roundsEnded = roundsBegun;
        std::exchange(roundEnd, {}).TryComplete();
    }
    isAsking = false;
}

Task<bool> FreshFacts::AskOnceAsync()
{
    const CancellationToken alive = life.Token();
    std::vector<Kept*> old;
    for (auto& [fact, one] : kept)
        if (!one.isFresh)
            old.push_back(&one);
    std::ranges::stable_sort(old, {}, &Kept::failures);
    for (Kept* const asked : old)
    {
        Kept& one = *asked;
        const int outdated = one.outdated;
        bool hasCome = false;
        try
        {
            hasCome = co_await one.fetch();
        }
        catch (const Cancelled&)
        {
        }
        catch (...)
        {
            alive.ThrowIfCancelled();
            logger.Error(std::current_exception(), QStringLiteral("[FreshFacts] A refresh failed"));
        }
        alive.ThrowIfCancelled();
        one.failures = hasCome ? 0 : one.failures + 1;
        if (!hasCome)
            co_return false; // The others would fail alike.
        one.isFresh = one.outdated == outdated;
    }
    co_return true;
}

Task<> FreshFacts::WaitForLineAsync(int failures)
{
    const CancellationToken alive = life.Token();
    for (int attempt = failures - 1;; ++attempt)
    {
        const double pause = RetryDelay(FIRST_PAUSE_SECONDS, std::min(attempt, 4), random.Value());
        const bool isHurried = co_await EndsWithin(hurry.Task(), pause);
        alive.ThrowIfCancelled();
        if (isHurried)
            co_return;
        const bool isThere = co_await connectivity.ProbeAsync(alive);
        alive.ThrowIfCancelled();
        if (isThere)
            co_return;
    }
}
