#pragma once

#include "server/payments/FreshFacts.h"
#include "services/cards/Progression.h"
#include "services/league/LeagueService.h"

#include <map>
#include <optional>

class LuckyBoxAutoOpenQueue;
class LuckyBoxService;
class PacksService;
class SquadSnapshotService;

/// What a match leaves behind: its result, what each of the user's men has earned, and a club that knows of it.
///
/// Pages ask `MatchService` for it, which tells here when a match begins and how it has ended.
class MatchAftermath
{
public:
    struct Services
    {
        LeagueService& league;
        SquadSnapshotService& squad;
        PacksService& packs;
        LuckyBoxService& luckyBoxes;
        LuckyBoxAutoOpenQueue& luckyBoxAutoOpen;
        IProgressionApi& progression;
        FreshFacts& facts;
        IRestLogger& logger;
    };
    static inline const Facts ChangedByMatch{Fact::Wallet, Fact::Packs,      Fact::LuckyBoxes, Fact::League,
                                             Fact::Squad,  Fact::Conditions, Fact::Quests};

    explicit MatchAftermath(Services services) : services(services) {}
    ~MatchAftermath() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Forgets the last match, and notes where the club stands before this one.
    void Begin();
    /// Takes the server's final answer, and refreshes in the background what the match has changed.
    void Accept(const SecondHalfResult& reply);

    std::optional<int> PreviousUserRank() const { return known.previousUserRank; }
    const std::optional<SecondHalfResult>& FinalReply() const { return known.result; }
    /// Experience and rating; null for who has earned none.
    const CardXpGain* GainOf(int cardId) const;
    const CardMatchResult* MatchResultOf(int cardId) const;
    /// As it is after the match; null until it has come.
    const ProgressionState* ProgressionOf(int cardId) const;
    /// Ends at once when no match has ended.
    const Task<>& Refreshed() const { return known.refresh; }

private:
    /// All that is known of one match. The next begins with a new one.
    struct Known
    {
        std::optional<int> previousUserRank;
        std::optional<SecondHalfResult> result;
        std::map<int, CardXpGain> gains;
        std::map<int, CardMatchResult> results;
        std::map<int, ProgressionState> progression;
        Task<> refresh = Done();
    };

    Task<> RefreshAsync();
    /// False when the line is dead.
    Task<bool> FetchProgressionAsync();

    Services services;
    Known known;
    CancellationSource life;
    CancellationSource match; // from one start to the next
};
