/*
 * Fetches catalogue cards from the game server and hands them out as pages or as single shared
 * cards. PlayerCardGameServerApi builds the requests and turns a failed reply into a
 * GameServerException. PlayerCardService sits on top: it keeps the single cards by id, while lists
 * are asked for anew each time. BindPlayers is the callback way to a list and also passes on the
 * service's own life token.
 */
#include "services/cards/PlayerCardService.h"

#include "engine/log/EnumName.h"
#include "services/cards/Delivery.h"

// Without a debug message the text is made from the context, such as "cards_get_player_card(7)
// failed". The whole error travels along in Error.
GameServerException PlayerCardGameServerApi::ToException(const GameServerError& error, const QString& context)
{
    GameServerException exception(error.DebugMessage.isEmpty() ? context + " failed" : error.DebugMessage, 0, nullptr);
    exception.Error = error;
    return exception;
}

Task<PaginatedResult<PlayerCardModel>> PlayerCardGameServerApi::ListPlayers(PlayerListFilter filter,
                                                                            CancellationToken token)
{
    const QString id = QStringLiteral("cards_list_players");
    if (!filter.CollectionId)
        throw GameServerException(id + " requires a CollectionId", 0, nullptr);
    // These three are always sent. The filters below are added only when set, so an unset one is
    // absent and not sent empty.
    Json request{{"collectionId", *filter.CollectionId}, {"page", filter.Page}, {"pageSize", filter.PageSize}};
    if (!filter.ClubName.isEmpty())
        request["clubName"] = filter.ClubName;
    if (filter.RatingMin)
        request["ratingMin"] = *filter.RatingMin;
    if (filter.RatingMax)
        request["ratingMax"] = *filter.RatingMax;
    if (!filter.SortBy.isEmpty())
        request["sortBy"] = filter.SortBy;
    if (!filter.SortDir.isEmpty())
        request["sortDir"] = filter.SortDir;
    // The position never enters the request, so the page may hold players of other positions.
    if (filter.Position)
        logger.Debug(id + ": position filter " + EnumName(*filter.Position) + " ignored (no server mapping)");
    const auto reply = co_await caller.CallAsync<PaginatedResult<PlayerCardModel>>(id, request, token);
    if (!reply.IsSuccess())
        throw ToException(reply.Error(), id);
    co_return reply.Value();
}

Task<PlayerCardModel> PlayerCardGameServerApi::GetPlayerCard(int cardId, CancellationToken token)
{
    const QString id = QStringLiteral("cards_get_player_card");
    const Json request{{"id", cardId}};
    const auto reply = co_await caller.CallAsync<PlayerCardModel>(id, request, token);
    if (!reply.IsSuccess())
        throw ToException(reply.Error(), QStringLiteral("%1(%2)").arg(id).arg(cardId));
    co_return reply.Value();
}

Task<PlayerCardPointer> PlayerCardService::GetPlayerDetailAsync(int cardId, CancellationToken token)
{
    // The iterator stays inside this branch: other calls may add to the map during the wait below,
    // which can invalidate it.
    if (const auto known = details.find(cardId); known != details.end())
        co_return known->second;
    PlayerCardModel fetched = co_await api.GetPlayerCard(cardId, token);
    co_return details[cardId] = std::make_shared<PlayerCardModel>(std::move(fetched));
}

Task<PaginatedResult<PlayerCardModel>> PlayerCardService::ListPlayersAsync(PlayerListFilter filter,
                                                                           CancellationToken token)
{
    return api.ListPlayers(std::move(filter), std::move(token));
}

// Without a callback no request is sent. The token is copied, not moved, because the request and
// the delivery both need it.
void PlayerCardService::BindPlayers(PlayerListFilter filter, OnPlayers onReady, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.ListPlayers(std::move(filter), token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch players")));
}
