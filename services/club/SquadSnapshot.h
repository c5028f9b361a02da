#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/SingleFlight.h"
#include "services/cards/OwnedCards.h"
#include "services/cards/PlayerCardService.h"
#include "services/club/ClubService.h"

/// The club, its squad and all owned cards as of one moment. The maps are keyed by the owned card's instance id and
/// shared between snapshots that agree on them.
class SquadSnapshot
{
public:
    template <class T>
    using ByInstance = std::shared_ptr<const std::unordered_map<int, T>>;

    SquadSnapshot(std::shared_ptr<const UserClubResponse> club, ByInstance<PlayerCardPointer> players,
                  ByInstance<OwnedCardStats> stats, ByInstance<bool> readyToUpgrade, ByInstance<bool> isNew,
                  int ownedCardCount, ByInstance<CardProgressionSummary> progression)
        : club(std::move(club)),
          players(std::move(players)),
          stats(std::move(stats)),
          readyToUpgrade(std::move(readyToUpgrade)),
          isNew(std::move(isNew)),
          ownedCardCount(ownedCardCount),
          progression(std::move(progression))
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

private:
    friend class SquadSnapshotService;
    std::shared_ptr<const UserClubResponse> club;
    ByInstance<PlayerCardPointer> players;
    ByInstance<OwnedCardStats> stats;
    ByInstance<bool> readyToUpgrade;
    ByInstance<bool> isNew;
    int ownedCardCount;
    ByInstance<CardProgressionSummary> progression;
};
using SquadSnapshotPointer = std::shared_ptr<const SquadSnapshot>;

/// Assembles the squad from the club, the owned cards and the catalogue, and tells of every new state. Whoever changes
/// the squad or a card on the server asks for a refresh.
class SquadSnapshotService
{
public:
    using OnSnapshot = std::function<void(const SquadSnapshot&)>;

    SquadSnapshotService(ClubService& clubs, OwnedCardService& ownedCards, PlayerCardService& playerCards,
                         IRestLogger& logger);
    ~SquadSnapshotService() { life.Cancel(); }

    /// Raised after every replacement, and at no other time.
    Event<> Changed;

    /// Null before the first load.
    const SquadSnapshotPointer& GetSnapshot() const { return snapshot; }
    /// Ends once a first load has been tried; after a failure the next call tries again.
    Task<> EnsureLoadedAsync(CancellationToken token);
    Task<Result<SquadSnapshotPointer>> RefreshAsync(CancellationToken token);
    /// Cheaper: reads only the owned cards' levels anew. False when nothing was replaced.
    Task<bool> RefreshProgressionAsync(CancellationToken token);
    /// These two change this device's copy alone.
    void MarkSeen(const std::vector<int>& instanceIds);
    void MarkReadyToUpgrade(int instanceId);
    void Bind(OnSnapshot onReady, CancellationToken token);

private:
    struct Collection;
    using Assembled = Result<SquadSnapshotPointer>;
    Task<Assembled> AssembleAsync(CancellationToken token);
    Task<PlayerCardPointer> SafeGetCardAsync(int catalogueId, CancellationToken token);
    Task<> LoadAsync(CancellationToken token);
    Task<> DeliverAsync(OnSnapshot onReady, CancellationToken token);
    template <class Change>
    void Replace(Change change);
    void Store(SquadSnapshotPointer next);

    ClubService& clubs;
    OwnedCardService& ownedCards;
    PlayerCardService& playerCards;
    IRestLogger& logger;
    SquadSnapshotPointer snapshot;
    SingleFlight loading;
    CancellationSource life;
};
