/*
 * Holds what one match has brought and fetches anew what it has changed. Begin clears the record,
 * Accept fills it from the server's answer and then starts RefreshAsync, which writes the
 * progression into the same record. Two cancellations bound that work: `match` ends with the next
 * Begin, `life` with the object. What could not be fetched is marked as outdated.
 */
#include "services/match/MatchAftermath.h"

#include "services/club/SquadSnapshot.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/packs/PacksService.h"

#include <set>

namespace {
// The pointer leads into the map itself, so it must not be kept beyond the next Begin, which
// replaces the record.
template <class T>
const T* Find(const std::map<int, T>& byCard, int card)
{
    const auto found = byCard.find(card);
    return found == byCard.end() ? nullptr : &found->second;
}
}

void MatchAftermath::Begin()
{
    // The old refresh is cancelled before the record is replaced, so that it does not write an
    // earlier match's progression into the new one.
    match.Cancel();
    match = CancellationSource{life.Token()};
    known = Known();
    if (const auto& league = services.league.Current(); league && league->UserRow)
        known.previousUserRank = league->UserRow->Rank;
}

void MatchAftermath::Accept(const SecondHalfResult& reply)
{
    known.result = reply;
    for (const CardXpGain& gain : reply.Xp)
        known.gains[gain.OwnedCardId] = gain;
    for (const CardMatchResult& result : reply.CardResults)
        known.results[result.OwnedCardId] = result;
    if (!reply.LuckyBoxIds.empty())
    {
        services.luckyBoxAutoOpen.Request();
        services.logger.Info(QStringLiteral("[MatchService] Match dropped %1 Lucky Box(es); auto-open requested")
                                 .arg(reply.LuckyBoxIds.size()));
    }
    // Comes last: the refresh takes the cards to ask for from the maps filled above.
    known.refresh = RefreshAsync();
}

const CardXpGain* MatchAftermath::GainOf(int cardId) const
{
    return Find(known.gains, cardId);
}

const CardMatchResult* MatchAftermath::MatchResultOf(int cardId) const
{
    return Find(known.results, cardId);
}

const ProgressionState* MatchAftermath::ProgressionOf(int cardId) const
{
    return Find(known.progression, cardId);
}

Task<> MatchAftermath::RefreshAsync()
{
    using enum Fact;
    const CancellationToken alive = life.Token();
    // Kept as a copy, because Begin puts another source into `match` while this one waits.
    const CancellationToken current = match.Token().Quietly();
    // Starts with all that a match changes; an answer takes its fact out. Wallet, Conditions and
    // Quests are not asked for here, so they are outdated each time.
    Facts missing = ChangedByMatch;
    try
    {
        // The player waits for all of this. On a dead line each question would take its whole time, and what is missing
        // is asked for in silence anyway: the first without an answer is the last.
        const auto isAnswered = [&](Fact fact, const auto& reply) {
            // Erased before the check for cancellation, so that an answer which did come still
            // counts. If Squad then meets a network error, Packs and LuckyBoxes are not asked, and
            // all three stay missing.
            if (reply.IsSuccess())
                missing.erase(fact);
            current.ThrowIfCancelled();
            return !reply.Error().IsNetwork();
        };
        (void)(co_await FetchProgressionAsync() && isAnswered(League, co_await services.league.RefreshAsync(current)) &&
               isAnswered(Squad, co_await services.squad.RefreshAsync(current)) &&
               isAnswered(Packs, co_await services.packs.RefreshInventoryAsync(current)) &&
               isAnswered(LuckyBoxes, co_await services.luckyBoxes.RefreshAsync(current)));
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        if (!current.IsCancelled())
            services.logger.Error(std::current_exception(), QStringLiteral("[MatchService] Post-match refresh threw"));
    }
    alive.ThrowIfCancelled();
    // Prizes that the club knows nothing of would look lost, also when the next match has begun by now.
    services.facts.Outdate(missing);
}

Task<bool> MatchAftermath::FetchProgressionAsync()
{
    const CancellationToken current = match.Token().Quietly();
    std::set<int> cards;
    for (const auto& [card, result] : known.results)
        cards.insert(card);
    for (const auto& [card, gain] : known.gains)
        cards.insert(card);
    std::vector<std::pair<int, Task<Result<ProgressionState>>>> asked;
    for (const int card : cards)
        asked.emplace_back(card, services.progression.GetState(card, current));
    // Stays true only if each answer is a network error: of three cards, one other answer is
    // enough to go on. With no cards it is false, and the rest is still asked for.
    bool isLineDown = !asked.empty();
    for (const auto& [card, answer] : asked)
    {
        const Result<ProgressionState> state = co_await answer;
        current.ThrowIfCancelled();
        isLineDown &= state.Error().IsNetwork();
        if (state.IsSuccess())
            known.progression[card] = state.Value();
        else
            services.logger.Warn(QStringLiteral("[MatchService] Progression fetch failed for card %1 (key=%2)")
                                     .arg(card)
                                     .arg(state.Error().Key));
    }
    co_return !isLineDown;
}
