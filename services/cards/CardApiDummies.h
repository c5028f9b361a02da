/*
 * Implements the card interfaces with answers made in memory, so a service that takes one of these
 * interfaces can run on them in place of the game-server classes. The out-of-squad dummy answers
 * with nothing found, right here in the header. The condition and progression dummies keep a map
 * keyed by card instance id, which gives their calls for one card a state to share for as long as
 * the dummy lives. Apart from the player card reads, answers come wrapped in a Result.
 */
#pragma once

#include "services/cards/BannerAssets.h"
#include "services/cards/OutOfSquad.h"
#include "services/cards/PlayerCardService.h"
#include "services/cards/PlayerCondition.h"
#include "services/cards/Progression.h"

// Ports that answer from memory, for work on a screen without a server. Nothing binds them.

/// Two collections of a few invented players.
class PlayerCardApiDummy : public IPlayerCardApi
{
public:
    Task<PaginatedResult<PlayerCardModel>> ListPlayers(PlayerListFilter filter, CancellationToken token) override;
    Task<PlayerCardModel> GetPlayerCard(int cardId, CancellationToken token) override;
};

class BannerAssetApiDummy : public IBannerAssetApi
{
public:
    explicit BannerAssetApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken token) override;

private:
    QString contentUrl;
};

class OwnedCardApiDummy : public IOwnedCardApi
{
public:
    Task<Result<std::vector<OwnedCardModel>>> ListOwned(CancellationToken token) override;
    // Answers success without looking at the ids, so nothing is recorded as seen.
    Task<Result<>> MarkSeen(std::vector<int>, CancellationToken) override { return Done(Result<>::Ok()); }
    Task<Result<SellCardsResponse>> SellCards(std::vector<int> instanceIds, CancellationToken token) override;
};

class OutOfSquadApiDummy : public IOutOfSquadApi
{
public:
    Task<Result<PaginatedResult<OutOfSquadCardModel>>> ListOutOfSquad(OutOfSquadFilter filter,
                                                                      CancellationToken) override
    {
        // An empty page that echoes the request: the default filter gets no items, a total of 0,
        // page 1 and page size 20.
        return Done(Result<PaginatedResult<OutOfSquadCardModel>>::Ok({{}, 0, filter.Page, filter.PageSize}));
    }
    Task<Result<UnseenByCategoryResponse>> GetUnseenByCategory(CancellationToken) override
    {
        // Counts stays empty, so a category is absent from the map rather than present with 0.
        return Done(Result<UnseenByCategoryResponse>::Ok({}));
    }
};

/// Makes up a condition for each card that it is asked about: a quarter of them each fresh, tired, hurt and retired.
class PlayerConditionApiDummy : public IPlayerConditionApi
{
public:
    explicit PlayerConditionApiDummy(ConditionConfigReader& rules) : rules(rules) {}
    Task<Result<PlayerConditionState>> GetCondition(int instanceId, CancellationToken token) override;
    Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest request, CancellationToken token) override;
    Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest request, CancellationToken token) override;
    Task<Result<std::vector<PlayerConditionState>>> GetSquad(CancellationToken token) override;

private:
    // The reference points into the map; std::map keeps it valid when other ids are added.
    PlayerConditionState& StateOf(int instanceId);
    void SetTimes(PlayerConditionState& state) const;
    // Borrowed, so the reader must outlive this object.
    ConditionConfigReader& rules;
    std::map<int, PlayerConditionState> states;
};

class ProgressionApiDummy : public IProgressionApi
{
public:
    Task<Result<ProgressionState>> GetState(int instanceId, CancellationToken token) override;
    Task<Result<ProgressionState>> AddXp(int instanceId, int tokenAmount, CancellationToken token) override;
    Task<Result<ProgressionState>> RankUp(int instanceId, CancellationToken token) override;

private:
    // A default Level is rank 1 with 10 xp, which is what levels[id] creates for an id not yet in
    // the map.
    struct Level
    {
        int rank = 1;
        int xp = 10;
    };
    static ProgressionState StateAt(const Level& level);
    std::map<int, Level> levels;
};
