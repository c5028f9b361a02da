/*
 * Builds the squad snapshot from three reads: the club, the owned cards, then the squad's
 * catalogue cards together. `RefreshAsync` numbers each attempt and stores its result only if no
 * later change or refresh has overtaken it; a stored snapshot with missing cards starts
 * `CompleteAsync`, which tries again after growing pauses. Smaller updates copy the current
 * snapshot, alter the copy and pass it to `Store`, which raises `Changed`. The counters and flags
 * are plain members without locks, so calls have to come from one thread.
 */
#include "services/club/SquadSnapshot.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"
#include "server/errors/KeyAndMessage.h"

namespace {
constexpr double firstPauseSeconds = 2; // before a missing card is asked for again; then twice as long each time
// The pauses run 2, 4, 8, 16, 32 and 64 seconds: at most six further tries, with 126 seconds of
// waiting in all.
constexpr double lastPauseSeconds = 64;

template <class T>
using Table = std::unordered_map<int, T>;

// Moves the table into shared, constant storage, so later snapshots can point to it without
// copying it.
template <class T>
std::shared_ptr<const Table<T>> Share(Table<T> table)
{
    return std::make_shared<const Table<T>>(std::move(table));
}

GameServerError Canceled()
{
    return GameServerError::Client(QStringLiteral("client.canceled"), QStringLiteral("Squad snapshot canceled"));
}
}

/// What the list of owned cards says, sorted by what is asked.
struct SquadSnapshotService::Collection
{
    // Points into the vector given to the constructor, so it may be used only while that vector
    // lives; the other tables hold copies.
    Table<const OwnedCardModel*> cards;
    Table<OwnedCardStats> stats;
    Table<bool> readyToUpgrade;
    Table<bool> isNew;
    Table<CardProgressionSummary> progression;

    Collection(const std::vector<OwnedCardModel>& owned, const std::unordered_set<int>& seen)
    {
        for (const OwnedCardModel& card : owned)
        {
            cards[card.Id] = &card;
            if (card.Stats)
                stats[card.Id] = *card.Stats;
            readyToUpgrade[card.Id] = card.Progression && card.Progression->ReadyToUpgrade;
            // What was seen here outweighs the server's answer: if card 12 still comes as new but
            // is in `seen`, it is stored as not new.
            isNew[card.Id] = card.IsNew && !seen.contains(card.Id);
            if (card.Progression)
                progression[card.Id] = *card.Progression;
        }
    }
};

SquadSnapshotService::SquadSnapshotService(ClubService& clubs, OwnedCardService& ownedCards,
                                           PlayerCardService& playerCards, IRestLogger& logger, FreshFacts* facts)
    : clubs(clubs), ownedCards(ownedCards), playerCards(playerCards), logger(logger), facts(facts)
{
    // The lambda captures `this`; the subscription is kept in a member so that it does not outlast
    // the service.
    changes = clubs.SquadChanged.Subscribe([this](const UserClubResponse& club) { TakeClub(club); });
}

Task<SquadSnapshotService::Assembled> SquadSnapshotService::AssembleAsync(CancellationToken token)
{
    const Result<UserClubResponse> club = co_await clubs.GetClubAsync(token);
    // Asked before success, so a fetch that was cancelled is not logged as an error.
    if (token.IsCancelled())
        co_return Assembled::Fail(Canceled());
    if (!club.IsSuccess())
    {
        logger.Error("[SquadSnapshot] club fetch failed " + KeyAndMessage(club.Error()));
        co_return Assembled::Fail(club.Error());
    }
    const Result<std::vector<OwnedCardModel>> owned = co_await ownedCards.GetOwnedAsync(token);
    if (token.IsCancelled())
        co_return Assembled::Fail(Canceled());
    if (!owned.IsSuccess())
    {
        logger.Error("[SquadSnapshot] owned cards fetch failed " + KeyAndMessage(owned.Error()));
        co_return Assembled::Fail(owned.Error());
    }
    Collection collection(owned.Value(), seen);

    // One request for each card of the catalogue, however many copies of it stand in the squad.
    std::vector<const OwnedCardModel*> squad;
    // Kept in request order, because a position in this list is later used as the index into
    // `catalogueCards`.
    std::vector<int> catalogueIds;
    for (const SquadMember& row : club.Value().Squad)
    {
        const auto card = collection.cards.find(row.CardId);
        if (card == collection.cards.end())
        {
            logger.Warn(QStringLiteral("[SquadSnapshot] squad card %1 not found among owned cards").arg(row.CardId));
            continue;
        }
        squad.push_back(card->second);
        // If owned cards 11 and 12 are both copies of catalogue card 5, the list holds 5 once and
        // one request serves both.
        if (std::ranges::find(catalogueIds, card->second->PlayerCardId) == catalogueIds.end())
            catalogueIds.push_back(card->second->PlayerCardId);
    }
    std::vector<Task<PlayerCardPointer>> requests;
    for (const int id : catalogueIds)
        requests.push_back(SafeGetCardAsync(id, token));
    const std::vector<PlayerCardPointer> catalogueCards = co_await WhenAll(std::move(requests));
    if (token.IsCancelled())
        co_return Assembled::Fail(Canceled());

    Table<PlayerCardPointer> players;
    // One null among the results is enough to make the snapshot incomplete; it is still built with
    // the cards that did come.
    const bool isComplete = std::ranges::find(catalogueCards, nullptr) == catalogueCards.end();
    for (const OwnedCardModel* owner : squad)
    {
        // Finds the owner's card by position, e.g. catalogue id 5 at place 0 reads
        // `catalogueCards[0]`. The id is sure to be found, as the loop above added it for each
        // card in `squad`.
        const auto place = std::ranges::find(catalogueIds, owner->PlayerCardId) - catalogueIds.begin();
        if (const PlayerCardPointer& card = catalogueCards[std::size_t(place)])
            // Two copies of one card may have different ranks.
            players[owner->Id] =
                WithAdditionalActiveScore(card, owner->AdditionalActiveScore.value_or(card->AdditionalActiveScore));
    }
    co_return Assembled::Ok(std::make_shared<const SquadSnapshot>(
        std::make_shared<const UserClubResponse>(club.Value()), Share(std::move(players)),
        Share(std::move(collection.stats)), Share(std::move(collection.readyToUpgrade)),
        Share(std::move(collection.isNew)), int(owned.Value().size()), Share(std::move(collection.progression)),
        isComplete));
}

Task<PlayerCardPointer> SquadSnapshotService::SafeGetCardAsync(int catalogueId, CancellationToken token)
{
    try
    {
        co_return co_await playerCards.GetPlayerDetailAsync(catalogueId, token);
    }
    catch (const Cancelled&)
    {
        // Passed on, since a cancellation turned into null would look like a card that could not
        // be loaded.
        throw;
    }
    catch (...)
    {
        logger.Error(std::current_exception(),
                     QStringLiteral("[SquadSnapshot] failed to load player card %1").arg(catalogueId));
    }
    // Null stands for a failed card, so one failure does not spoil the rest of the squad.
    co_return nullptr;
}

Task<> SquadSnapshotService::EnsureLoadedAsync(CancellationToken)
{
    if (snapshot && !isOutdated)
        return Done();
    return loading.Run([this] { return LoadAsync(); });
}

Task<> SquadSnapshotService::LoadAsync()
{
    // The result is dropped: failures are logged in `AssembleAsync`, and those who wait look at
    // `snapshot` afterwards.
    co_await RefreshAsync({});
}

void SquadSnapshotService::MarkOutdated()
{
    isOutdated = true;
    // The change takes a number of its own, so a refresh with a smaller one is known to have begun
    // before it.
    changeOrder = ++issued;
}

void SquadSnapshotService::TakeClub(const UserClubResponse& club)
{
    // Before the first load there is nothing to replace, and a reply without squad rows is passed
    // over entirely.
    if (!snapshot || club.Squad.empty())
        return;
    // Comes before `Replace`, which raises `Changed`: listeners must already find the snapshot
    // outdated, as its card tables still belong to the old squad.
    MarkOutdated();
    Replace([&](SquadSnapshot& next) { next.club = std::make_shared<const UserClubResponse>(club); });
}

Task<Result<SquadSnapshotPointer>> SquadSnapshotService::RefreshAsync(CancellationToken token)
{
    while (true)
    {
        // Drawn before reading and anew on each round, so that it marks the earliest moment the
        // data can stem from.
        const int order = ++issued;
        const Assembled assembled = co_await AssembleAsync(token);
        if (!assembled.IsSuccess() || token.IsCancelled())
            co_return assembled;
        // If this refresh is 5, a change took 6 and 3 is stored, it reads again as 7. If another
        // refresh has stored 7 meanwhile, that one already covers the change, and this one goes on
        // without storing.
        if (order < changeOrder && storedOrder < changeOrder)
            continue; // Part of it may have been read before the change.
        // Refreshes overlap on a slow line, and the older one may answer last.
        if (order > storedOrder)
        {
            storedOrder = order;
            // An incomplete snapshot stays outdated, so the next `EnsureLoadedAsync` tries again
            // as well.
            isOutdated = !assembled.Value()->IsComplete();
            Store(assembled.Value());
            // The flag keeps it to one run, as the refreshes made by `CompleteAsync` come through
            // here too. `Store` has to come first, because that run reads `snapshot`.
            if (isOutdated && !isCompleting)
                Forget(CompleteAsync());
        }
        co_return Assembled::Ok(snapshot);
    }
}

Task<> SquadSnapshotService::CompleteAsync()
{
    // Set before the first wait, so that no refresh meanwhile starts a second run.
    isCompleting = true;
    for (double pause = firstPauseSeconds; pause <= lastPauseSeconds && !snapshot->IsComplete(); pause *= 2)
    {
        co_await FrameLoop::Current().Delay(pause, Life());
        // Asked again after the pause, since another refresh may have brought the missing cards by
        // then.
        if (!snapshot->IsComplete())
            co_await RefreshAsync(CancellationToken().Quietly());
    }
    isCompleting = false;
}

Task<bool> SquadSnapshotService::RefreshProgressionAsync(CancellationToken token)
{
    if (!snapshot)
        co_return false;
    const int order = ++issued;
    const Result<std::vector<OwnedCardModel>> owned = co_await ownedCards.GetOwnedAsync(token);
    if (token.IsCancelled())
        co_return false;
    if (!owned.IsSuccess())
    {
        logger.Warn("[SquadSnapshot] progression refresh failed " + KeyAndMessage(owned.Error()));
        co_return false;
    }
    // Either a refresh that began later is stored, or a change came after this read began; in both
    // cases these levels could be older than what is known.
    if (order < storedOrder || order < changeOrder)
        co_return true; // Newer levels are here, or on their way.
    // Only the two level tables are replaced; club, players and stats stay shared with the old
    // snapshot. The lambda is `mutable` so that it can move the tables out of its own copy.
    Replace([collection = Collection(owned.Value(), seen)](SquadSnapshot& next) mutable {
        next.readyToUpgrade = Share(std::move(collection.readyToUpgrade));
        next.progression = Share(std::move(collection.progression));
    });
    co_return true;
}

void SquadSnapshotService::MarkSeen(const std::vector<int>& instanceIds)
{
    if (!snapshot)
        return;
    seen.insert(instanceIds.begin(), instanceIds.end());
    // A copy, because the table in the snapshot is shared and constant.
    Table<bool> isNew = snapshot->IsNewByInstanceId();
    bool hasChanged = false;
    // `std::exchange` gives the old value, so only a card that goes from new to seen counts. With
    // {4: true, 5: false} and ids 4, 5 and 9, card 4 makes the change and 9 is skipped. Marking
    // the same cards again raises no `Changed`.
    for (const int id : instanceIds)
        if (const auto entry = isNew.find(id); entry != isNew.end())
            hasChanged |= std::exchange(entry->second, false);
    if (hasChanged)
        Replace([&](SquadSnapshot& next) { next.isNew = Share(std::move(isNew)); });
}

void SquadSnapshotService::MarkReadyToUpgrade(int instanceId)
{
    if (!snapshot)
        return;
    Table<bool> ready = snapshot->ReadyToUpgradeByInstanceId();
    // `[]` adds a missing id as false, so an unknown card is marked too, while one that is already
    // ready causes no replacement.
    if (!std::exchange(ready[instanceId], true))
        Replace([&](SquadSnapshot& next) { next.readyToUpgrade = Share(std::move(ready)); });
}

void SquadSnapshotService::Bind(OnSnapshot onReady, CancellationToken token)
{
    if (onReady)
        Forget(DeliverAsync(std::move(onReady), std::move(token)));
}

Task<> SquadSnapshotService::DeliverAsync(OnSnapshot onReady, CancellationToken token)
{
    // Copied before the wait: if the service is destroyed meanwhile, the handlers below can still
    // ask it before they touch `logger`.
    const CancellationToken alive = life.Token();
    try
    {
        co_await EnsureLoadedAsync(token);
        if (token.IsCancelled())
            co_return;
        // The local pointer keeps this snapshot alive during the callback, even if the callback
        // causes a replacement.
        if (const SquadSnapshotPointer current = snapshot)
            onReady(*current);
        else
            logger.Error(QStringLiteral("[SquadSnapshot] snapshot unavailable after load"));
    }
    catch (const Cancelled&)
    {
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("Squad snapshot bind canceled"));
    }
    catch (...)
    {
        if (!alive.IsCancelled())
            logger.Error(std::current_exception(), QStringLiteral("Failed to serve squad snapshot"));
    }
}

template <class Change>
void SquadSnapshotService::Replace(Change change)
{
    // Needs a snapshot to copy, which the callers check first. The copy is cheap, as the tables
    // are shared pointers and only those that `change` sets differ.
    auto next = std::make_shared<SquadSnapshot>(*snapshot);
    change(*next);
    Store(std::move(next));
}

void SquadSnapshotService::Store(SquadSnapshotPointer next)
{
    // Assigned before the event is raised, so listeners that call `GetSnapshot` get the new one.
    snapshot = std::move(next);
    Changed.Raise();
}
