/*
 * Describes owned cards as the server's JSON carries them and gives the rest of the program a way
 * to list, mark and sell them. The data types name their JSON fields in Fields. A call goes from
 * OwnedCardService through the IOwnedCardApi interface to OwnedCardGameServerApi, which talks to
 * the server. The service and the implementation hold references to what they are given, so those
 * objects must outlive them.
 */
#pragma once

#include "server/payments/PaidCalls.h"

#include <optional>
#include <vector>

// An owned card's own number is its instance id. The same number travels as "instanceId" in other calls and as "cardId"
// in the club's squad rows. Several instances may be copies of one card of the catalogue.

struct OwnedCardStats
{
    int MatchesPlayed = 0;
    int Wins = 0;
    int Draws = 0;
    int Losses = 0;
    int Goals = 0;
    int Assists = 0;
    int ShotsOnTarget = 0;
    int Saves = 0;
    int CleanSheets = 0;
    int GoalsConceded = 0;
    int ManOfTheMatch = 0;
    int YellowCards = 0;
    int RedCards = 0;
    int MinutesPlayed = 0;

    // Pairs each JSON name with its member. A member can be renamed freely, but its string is part
    // of the exchange with the server; a new counter needs an entry here too.
    static constexpr auto Fields()
    {
        using S = OwnedCardStats;
        return FieldList(Field("matchesPlayed", &S::MatchesPlayed), Field("wins", &S::Wins), Field("draws", &S::Draws),
                         Field("losses", &S::Losses), Field("goals", &S::Goals), Field("assists", &S::Assists),
                         Field("shotsOnTarget", &S::ShotsOnTarget), Field("saves", &S::Saves),
                         Field("cleanSheets", &S::CleanSheets), Field("goalsConceded", &S::GoalsConceded),
                         Field("manOfTheMatch", &S::ManOfTheMatch), Field("yellowCards", &S::YellowCards),
                         Field("redCards", &S::RedCards), Field("minutesPlayed", &S::MinutesPlayed));
    }
};

/// The server's short word on a card's level.
struct CardProgressionSummary
{
    int Rank = 0;
    int Xp = 0;
    int MaxRank = 0;
    std::optional<int> NextXpThreshold; // none at the top
    bool ReadyToUpgrade = false;

    static constexpr auto Fields()
    {
        using P = CardProgressionSummary;
        return FieldList(Field("rank", &P::Rank), Field("xp", &P::Xp), Field("maxRank", &P::MaxRank),
                         Field("nextXpThreshold", &P::NextXpThreshold), Field("readyToUpgrade", &P::ReadyToUpgrade));
    }
};

struct OwnedCardModel
{
    int Id = 0;
    int PlayerCardId = 0;
    // Optional, so a card without stats can be told from one whose numbers are all 0.
    std::optional<OwnedCardStats> Stats;
    std::optional<CardProgressionSummary> Progression;
    bool IsNew = false;
    /// What this copy's rank adds to its overall. A server that sends none leaves the catalogue card's.
    std::optional<int> AdditionalActiveScore;

    static constexpr auto Fields()
    {
        using C = OwnedCardModel;
        return FieldList(Field("id", &C::Id), Field("playerCardId", &C::PlayerCardId), Field("stats", &C::Stats),
                         Field("progression", &C::Progression), Field("isNew", &C::IsNew),
                         Field("additionalActiveScore", &C::AdditionalActiveScore));
    }
};

// Only a wrapper around the list: ListOwned takes Items out and hands on the bare vector.
struct OwnedCardListResponse
{
    std::vector<OwnedCardModel> Items;
    static constexpr auto Fields() { return FieldList(Field("items", &OwnedCardListResponse::Items)); }
};
struct MarkSeenResponse
{
    int Updated = 0;
    static constexpr auto Fields() { return FieldList(Field("updated", &MarkSeenResponse::Updated)); }
};
// Unlike the other two replies, this one reaches the caller whole.
struct SellCardsResponse
{
    int SoldCount = 0;
    int TotalPayout = 0;
    int NewOwnedCount = 0;
    static constexpr auto Fields()
    {
        using R = SellCardsResponse;
        return FieldList(Field("soldCount", &R::SoldCount), Field("totalPayout", &R::TotalPayout),
                         Field("newOwnedCount", &R::NewOwnedCount));
    }
};

// Failures come back in the Result, which has to be checked before its value is read.
class IOwnedCardApi
{
public:
    // Lets an implementation be destroyed through a pointer to the interface.
    virtual ~IOwnedCardApi() = default;
    virtual Task<Result<std::vector<OwnedCardModel>>> ListOwned(CancellationToken token) = 0;
    virtual Task<Result<>> MarkSeen(std::vector<int> instanceIds, CancellationToken token) = 0;
    virtual Task<Result<SellCardsResponse>> SellCards(std::vector<int> instanceIds, CancellationToken token) = 0;
};

class OwnedCardGameServerApi : public IOwnedCardApi
{
public:
    // The caller is built from the services and belongs to this object; paid is only referred to.
    OwnedCardGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<std::vector<OwnedCardModel>>> ListOwned(CancellationToken token) override;
    Task<Result<>> MarkSeen(std::vector<int> instanceIds, CancellationToken token) override;
    Task<Result<SellCardsResponse>> SellCards(std::vector<int> instanceIds, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// Keeps nothing: whoever sells or marks cards refreshes what that changes.
class OwnedCardService
{
public:
    explicit OwnedCardService(IOwnedCardApi& api) : api(api) {}
    Task<Result<std::vector<OwnedCardModel>>> GetOwnedAsync(CancellationToken token) { return api.ListOwned(token); }
    Task<Result<>> MarkSeenAsync(std::vector<int> instanceIds, CancellationToken token)
    {
        // Both arguments came by value, so they are moved on instead of copied a second time.
        return api.MarkSeen(std::move(instanceIds), std::move(token));
    }
    Task<Result<SellCardsResponse>> SellAsync(std::vector<int> instanceIds, CancellationToken token)
    {
        return api.SellCards(std::move(instanceIds), std::move(token));
    }

private:
    // Not owned. The interface lets another implementation take its place without a change here.
    IOwnedCardApi& api;
};
