/*
 * Sends the owned-card calls to the game server and turns its replies into results; listing and
 * marking go through the plain caller, selling through the paid calls.
 */
#include "services/cards/OwnedCards.h"

Task<Result<std::vector<OwnedCardModel>>> OwnedCardGameServerApi::ListOwned(CancellationToken token)
{
    const auto reply = co_await caller.CallAsync<OwnedCardListResponse>(QStringLiteral("cards_owned_list"), token);
    if (!reply.IsSuccess())
        co_return Result<std::vector<OwnedCardModel>>::Fail(reply.Error());
    co_return Result<std::vector<OwnedCardModel>>::Ok(reply.Value().Items);
}

// The count in the reply is dropped, so whoever asked learns only whether it worked.
Task<Result<>> OwnedCardGameServerApi::MarkSeen(std::vector<int> instanceIds, CancellationToken token)
{
    const Json request{{"instanceIds", instanceIds}};
    const auto reply =
        co_await caller.CallAsync<MarkSeenResponse>(QStringLiteral("cards_owned_mark_seen"), request, token.Quietly());
    co_return reply.IsSuccess() ? Result<>::Ok() : Result<>::Fail(reply.Error());
}

// The token is left unnamed and goes no further, so cancelling it does not reach the sale.
Task<Result<SellCardsResponse>> OwnedCardGameServerApi::SellCards(std::vector<int> instanceIds, CancellationToken)
{
    return paid.AskAsync<SellCardsResponse>(caller, QStringLiteral("cards_owned_sell"), {{"instanceIds", instanceIds}});
}
