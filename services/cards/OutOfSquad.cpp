/*
 * Turns out-of-squad requests into game-server calls and their replies into models. The API
 * methods choose the call and its JSON arguments and leave the rest to GameServerRpcCaller; a
 * from_json of its own reads the unseen counts, whose keys come in two forms.
 */
#include "services/cards/OutOfSquad.h"

#include "engine/log/EnumName.h"

// Makes a new card on each call. Id is the catalogue id; InstanceId, IsNew and Progression belong
// to the owned copy and aren't carried over.
PlayerCardPointer OutOfSquadCardModel::ToPlayerCardModel() const
{
    auto card = std::make_shared<PlayerCardModel>();
    card->Id = Id;
    card->CollectionId = CollectionId;
    card->DisplayName = DisplayName;
    card->PhotoUrl = PhotoUrl;
    card->ClubName = ClubName;
    card->LeagueName = LeagueName;
    card->BaseOverall = BaseOverall;
    card->Attack = Attack;
    card->Defend = Defend;
    card->ClubLogoUrl = ClubLogoUrl;
    card->Positions = Positions;
    card->Nationality = Nationality;
    card->NatShort = NatShort;
    card->AgeAtRelease = AgeAtRelease;
    card->BannerAssetId = BannerAssetId;
    card->AdditionalActiveScore = AdditionalActiveScore;
    return card;
}

void from_json(const Json& json, UnseenByCategoryResponse& response)
{
    // Emptied first, so that a reused response keeps no old counts. A missing or null "counts"
    // then leaves the map empty instead of failing.
    response.Counts.clear();
    const auto counts = json.find("counts");
    if (counts == json.end() || counts->is_null())
        return;
    // A key that matches no category by number or by name is skipped. If both forms of one
    // category appear, the one iterated later wins, as the assignment overwrites.
    for (const auto& [name, count] : counts->items())
        for (const auto category : {PositionCategory::Goalkeeper, PositionCategory::Defender,
                                    PositionCategory::Midfielder, PositionCategory::Striker})
            if (const QString key = QString::fromStdString(name);
                key == QString::number(int(category)) || key == EnumName(category))
                response.Counts[category] = count.get<int>();
}

Task<Result<PaginatedResult<OutOfSquadCardModel>>> OutOfSquadGameServerApi::ListOutOfSquad(OutOfSquadFilter filter,
                                                                                           CancellationToken token)
{
    Json request{{"category", filter.Category}, {"page", filter.Page}, {"pageSize", filter.PageSize}};
    // Without a position the key is left out altogether, not sent as null.
    if (filter.Position)
        request["position"] = *filter.Position;
    return caller.CallAsync<PaginatedResult<OutOfSquadCardModel>>(QStringLiteral("cards_owned_list_out_of_squad"),
                                                                  request, std::move(token));
}

Task<Result<UnseenByCategoryResponse>> OutOfSquadGameServerApi::GetUnseenByCategory(CancellationToken token)
{
    return caller.CallAsync<UnseenByCategoryResponse>(QStringLiteral("cards_owned_unseen_by_category"),
                                                      std::move(token));
}
