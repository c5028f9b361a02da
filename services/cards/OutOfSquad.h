/*
 * Describes owned cards outside the squad and the calls that fetch them. OutOfSquadService passes
 * a filter to an IOutOfSquadApi, whose game-server version makes a remote call. The page of cards
 * or the unseen counts come back in a Result, so a caller has to check it before using the data.
 * The service keeps no copy of what it fetches, so each call asks the API again.
 */
#pragma once

#include "services/cards/OwnedCards.h"
#include "services/cards/PaginatedResult.h"
#include "services/cards/PlayerCardModel.h"

#include <map>

// The defaults ask for the first 20 goalkeepers. An unset Position adds no position to the
// request, which then goes by category alone.
struct OutOfSquadFilter
{
    PositionCategory Category = PositionCategory::Goalkeeper;
    std::optional<PositionCode> Position;
    int Page = 1;
    int PageSize = 20;
};

/// An owned card outside the squad, with what the catalogue says of it.
struct OutOfSquadCardModel
{
    // Identifies the owned copy, while Id identifies the catalogue card; calls that act on one
    // copy need this one.
    int InstanceId = 0;
    int Id = 0;
    int CollectionId = 0;
    QString DisplayName;
    QString PhotoUrl;
    QString ClubName;
    QString LeagueName;
    int BaseOverall = 0;
    int Attack = 0;
    int Defend = 0;
    QString ClubLogoUrl;
    PositionScores Positions;
    QString Nationality;
    QString NatShort;
    // Optional, so that a missing age can be told from 0.
    std::optional<int> AgeAtRelease;
    std::optional<int> BannerAssetId;
    bool IsNew = false;
    std::optional<CardProgressionSummary> Progression;
    int AdditionalActiveScore = 0;

    // Worked out from Positions on each call and returned by value.
    std::vector<PositionCode> PreferredPositions() const { return Positions.Preferred(); }
    /// With the fields that both have; the rest stays empty.
    PlayerCardPointer ToPlayerCardModel() const;

    static constexpr auto Fields()
    {
        using C = OutOfSquadCardModel;
        return FieldList(
            Field("instanceId", &C::InstanceId), Field("id", &C::Id), Field("collectionId", &C::CollectionId),
            Field("displayName", &C::DisplayName), Field("photoUrl", &C::PhotoUrl), Field("clubName", &C::ClubName),
            Field("leagueName", &C::LeagueName), Field("baseOverall", &C::BaseOverall), Field("attack", &C::Attack),
            Field("defend", &C::Defend), Field("clubLogoUrl", &C::ClubLogoUrl), Field("positions", &C::Positions),
            Field("nationality", &C::Nationality), Field("natShort", &C::NatShort),
            Field("ageAtRelease", &C::AgeAtRelease), Field("bannerAssetId", &C::BannerAssetId),
            Field("isNew", &C::IsNew), Field("progression", &C::Progression),
            Field("additionalActiveScore", &C::AdditionalActiveScore));
    }
};

/// How many new cards each category holds outside the squad. The server may name a category by number or by name.
struct UnseenByCategoryResponse
{
    // Holds only the categories that the reply names. Look them up with find, as operator[] would
    // add an entry of 0.
    std::map<PositionCategory, int> Counts;
};
// Written by hand because a key may be a number or a name, which a Fields() list of fixed names
// can't express. It has to stay in the namespace of its type, where the JSON library finds it by
// argument-dependent lookup.
void from_json(const Json& json, UnseenByCategoryResponse& response);

class IOutOfSquadApi
{
public:
    // Lets an implementation be destroyed through the interface.
    virtual ~IOutOfSquadApi() = default;
    virtual Task<Result<PaginatedResult<OutOfSquadCardModel>>> ListOutOfSquad(OutOfSquadFilter filter,
                                                                              CancellationToken token) = 0;
    virtual Task<Result<UnseenByCategoryResponse>> GetUnseenByCategory(CancellationToken token) = 0;
};

class OutOfSquadGameServerApi : public IOutOfSquadApi
{
public:
    explicit OutOfSquadGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<PaginatedResult<OutOfSquadCardModel>>> ListOutOfSquad(OutOfSquadFilter filter,
                                                                      CancellationToken token) override;
    Task<Result<UnseenByCategoryResponse>> GetUnseenByCategory(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};

class OutOfSquadService
{
public:
    explicit OutOfSquadService(IOutOfSquadApi& api) : api(api) {}
    Task<Result<PaginatedResult<OutOfSquadCardModel>>> GetAsync(OutOfSquadFilter filter, CancellationToken token)
    {
        // Hands on the API's own task without awaiting it, so the service itself isn't used again
        // once this call has returned.
        return api.ListOutOfSquad(std::move(filter), std::move(token));
    }
    Task<Result<UnseenByCategoryResponse>> GetUnseenByCategoryAsync(CancellationToken token)
    {
        return api.GetUnseenByCategory(std::move(token));
    }

private:
    // Borrowed; it must outlive the service.
    IOutOfSquadApi& api;
};
