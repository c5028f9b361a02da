#pragma once

#include "engine/json/Json.h"
#include "simulation/positions/PositionCode.h"

#include <memory>
#include <optional>
#include <vector>

/// How well a player fits each of the server's finer positions, in the order in which the server named them.
struct PositionScores
{
    std::vector<std::pair<QString, int>> Scores;

    /// The game's own positions, best first, each once. Equal scores keep the server's order.
    std::vector<PositionCode> Preferred() const;
};
void to_json(Json& json, const PositionScores& positions);
void from_json(const Json& json, PositionScores& positions);

/// The man himself; several cards may show him.
struct PlayerStaticData
{
    int Id = 0;
    QString Name;
    QString Nationality;
    QString NatShort;
    QString Side;
    QString BirthDate; // as the server writes it
    std::optional<int> HeightCm;
    std::optional<int> WeightKg;
    QString CurrentClubName;
    QString CurrentLeagueName;

    static constexpr auto Fields()
    {
        using P = PlayerStaticData;
        return FieldList(Field("id", &P::Id), Field("name", &P::Name), Field("nationality", &P::Nationality),
                         Field("natShort", &P::NatShort), Field("side", &P::Side), Field("birthDate", &P::BirthDate),
                         Field("heightCm", &P::HeightCm), Field("weightKg", &P::WeightKg),
                         Field("currentClubName", &P::CurrentClubName),
                         Field("currentLeagueName", &P::CurrentLeagueName));
    }
};

/// A card of the catalogue: what all its owned copies have in common.
struct PlayerCardModel
{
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
    std::optional<int> AgeAtRelease;
    QString BannerUrl;
    std::optional<int> BannerAssetId;
    QString Description;
    QString LeagueLogoUrl;
    QString LeagueSmallLogoUrl;
    QString LeagueWhiteLogoUrl;
    QString FlagUrl;
    std::vector<int> UniqueAttributes;
    std::optional<PlayerStaticData> Player;
    int AdditionalActiveScore = 0; // points that the rank adds to `BaseOverall`

    const QString& LeagueCardLogoUrl() const
    {
        return LeagueSmallLogoUrl.isEmpty() ? LeagueLogoUrl : LeagueSmallLogoUrl;
    }
    std::vector<PositionCode> PreferredPositions() const { return Positions.Preferred(); }

    static constexpr auto Fields()
    {
        using C = PlayerCardModel;
        return FieldList(
            Field("id", &C::Id), Field("collectionId", &C::CollectionId), Field("displayName", &C::DisplayName),
            Field("photoUrl", &C::PhotoUrl), Field("clubName", &C::ClubName), Field("leagueName", &C::LeagueName),
            Field("baseOverall", &C::BaseOverall), Field("attack", &C::Attack), Field("defend", &C::Defend),
            Field("clubLogoUrl", &C::ClubLogoUrl), Field("positions", &C::Positions),
            Field("nationality", &C::Nationality), Field("natShort", &C::NatShort),
            Field("ageAtRelease", &C::AgeAtRelease), Field("bannerUrl", &C::BannerUrl),
            Field("bannerAssetId", &C::BannerAssetId), Field("description", &C::Description),
            Field("leagueLogoUrl", &C::LeagueLogoUrl), Field("leagueSmallLogoUrl", &C::LeagueSmallLogoUrl),
            Field("leagueWhiteLogoUrl", &C::LeagueWhiteLogoUrl), Field("flagUrl", &C::FlagUrl),
            Field("uniqueAttributes", &C::UniqueAttributes), Field("player", &C::Player),
            Field("additionalActiveScore", &C::AdditionalActiveScore));
    }
};
/// Cards are shared by everybody who asks for them, so nobody changes one. What a rank-up changes belongs to one owned
/// copy: see `WithAdditionalActiveScore`.
using PlayerCardPointer = std::shared_ptr<const PlayerCardModel>;

/// The same card with another score for its rank; the card itself when it has that score already.
PlayerCardPointer WithAdditionalActiveScore(const PlayerCardPointer& card, int score);

/// What a card's popup tells of its matches.
struct PlayerStats
{
    int MatchesPlayed = 0;
    int Goals = 0;
    int Assists = 0;
    int ShotsOnTarget = 0;
    int Saves = 0;
    int ManOfTheMatch = 0;
};

struct PlayerListFilter
{
    std::optional<int> CollectionId; // must be set
    QString ClubName;
    std::optional<PositionCode> Position; // the server has no such filter yet
    std::optional<int> RatingMin;         // both ends belong to the range
    std::optional<int> RatingMax;
    QString SortBy;  // "name", "age"
    QString SortDir; // "asc", "desc"
    int Page = 1;
    int PageSize = 20;
};
