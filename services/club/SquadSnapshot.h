#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/SingleFlight.h"
#include "services/cards/OwnedCards.h"
#include "services/cards/PlayerCardService.h"
#include "services/club/ClubService.h"

#include <unordered_set>

/// The club, its squad and all owned cards as of one moment. The maps are keyed by the owned card's instance id and
/// shared between snapshots that agree on them.
class SquadSnapshot
{
public:
    template <class T>
    using ByInstance = std::shared_ptr<const std::unordered_map<int, T>>;

    SquadSnapshot(std::shared_ptr<const UserClubResponse> club, ByInstance<PlayerCardPointer> players,
                  ByInstance<OwnedCardStats> stats, ByInstance<bool> readyToUpgrade, ByInstance<bool> isNew,
                  int ownedCardCount, ByInstance<CardProgressionSummary> progression, bool isComplete = true)
        : club(std::move(club)),
          players(std::move(players)),
          stats(std::move(stats)),
          readyToUpgrade(std::move(readyToUpgrade)),
          isNew(std::move(isNew)),
          ownedCardCount(ownedCardCount),
          progression(std::move(progression)),
          isComplete(isComplete)
    {
    }

    const UserClubResponse& Club() const { return *club; }
    /// Only the squad's; a card that could not be loaded is missing.
    const auto& PlayersByInstanceId() const { return *players; }
    const auto& StatsByInstanceId() const { return *stats; }
    const auto& ReadyToUpgradeByInstanceId() const { return *readyToUpgrade; }
    const auto& IsNewByInstanceId() const { return *isNew; }
    int OwnedCardCount() const { return ownedCardCount; }
    const auto& ProgressionByInstanceId() const { return *progression; }
    /// False when a card of the squad could not be loaded.
    bool IsComplete() const { return isComplete; }

private:
    friend class SquadSnapshotService;
    std::shared_ptr<const UserClubResponse> club;
    ByInstance<PlayerCardPointer> players;
    ByInstance<OwnedCardStats> stats;
    ByInstance<bool> readyToUpgrade;
    ByInstance<bool> isNew;
    int ownedCardCount;
    ByInstance<CardProgressionSummary> progression;
    bool isComplete;
};
using SquadSnapshotPointer = std::shared_ptr<const SquadSnapshot>;

/// Assembles the squad from the club, the owned cards and the catalogue, and tells of every new state. Whoever changes
/// the squad or a card on the server lets `FollowAsync` run the change; a payment names `Fact::Squad`.
class SquadSnapshotService
{
public:
    using OnSnapshot = std::function<void(const SquadSnapshot&)>;

    /// `facts` may be null: then nobody asks on for a squad that did not come after a change.
    SquadSnapshotService(ClubService& clubs, OwnedCardService& ownedCards, PlayerCardService& playerCards,
                         IRestLogger& logger, FreshFacts* facts = nullptr);
    ~SquadSnapshotService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Raised after every replacement, and at no other time.
    Event<> Changed;

    /// Null before the first load.
    const SquadSnapshotPointer& GetSnapshot() const { return snapshot; }
    /// The server may hold another squad than the snapshot: something was changed, or could not be read.
    bool IsOutdated() const { return isOutdated; }
    void MarkOutdated();
    /// Ends once a first load, or the refresh of an outdated snapshot, has been tried. Everybody shares it, so it goes
    /// on when one of them has left.
    Task<> EnsureLoadedAsync(CancellationToken token);
    /// The newest snapshot, which may have come by another refresh meanwhile.
    Task<Result<SquadSnapshotPointer>> RefreshAsync(CancellationToken token);
    /// Awaits a change on the server, then reads the squad anew. Even after silence: the change may have happened. Call
    /// the server without the token of a page, and nobody who leaves can cut a change off from the squad.
    template <class T>
    Task<Result<T>> FollowAsync(Task<Result<T>> change)
    {
        const Result<T> reply = co_await change;
        MarkOutdated();
        const Result<SquadSnapshotPointer> squad = co_await RefreshAsync({});
        if (!squad.IsSuccess() && facts)
            facts->Outdate({Fact::Squad}, true);
        co_return reply;
    }
    /// Cheaper: reads only the owned cards' levels anew. False when they could not be read.
    Task<bool> RefreshProgressionAsync(CancellationToken token);
    /// These two change this device's copy alone.
    void MarkSeen(const std::vector<int>& instanceIds);
    void MarkReadyToUpgrade(int instanceId);
    /// Here at once, then on the server.
    Task<Result<>> MarkSeenAsync(std::vector<int> instanceIds)
    {
        MarkSeen(instanceIds);
        return ownedCards.MarkSeenAsync(std::move(instanceIds), {});
    }
    void Bind(OnSnapshot onReady, CancellationToken token);

private:
    struct Collection;
    using Assembled = Result<SquadSnapshotPointer>;
    Task<Assembled> AssembleAsync(CancellationToken token);
    Task<PlayerCardPointer> SafeGetCardAsync(int catalogueId, CancellationToken token);
    Task<> LoadAsync();
    /// A missing card is a hole in the eleven. It is asked for until it has come, but not for ever: it may have left
    /// the catalogue.
    Task<> CompleteAsync();
    Task<> DeliverAsync(OnSnapshot onReady, CancellationToken token);
    /// After a change the server has told the new club already; what it means for the cards is read afterwards.
    void TakeClub(const UserClubResponse& club);
    template <class Change>
    void Replace(Change change);
    void Store(SquadSnapshotPointer next);

    ClubService& clubs;
    OwnedCardService& ownedCards;
    PlayerCardService& playerCards;
    IRestLogger& logger;
    FreshFacts* const facts;
    SquadSnapshotPointer snapshot;
    bool isOutdated = false;
    bool isCompleting = false;
    // Refreshes and changes share one count, which says what began before what.
    int issued = 0;
    int storedOrder = 0;
    int changeOrder = 0;
    std::unordered_set<int> seen; // A refresh may have been read before the server heard of it.
    SingleFlight loading;
    Subscription changes;
    CancellationSource life;
};
