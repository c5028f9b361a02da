#pragma once

#include "simulation/data/MatchHighlight.h"
#include "simulation/positions/PositionCode.h"

#include <memory>
#include <optional>
#include <vector>

struct MatchPlayerData
{
    int CardId = 0; // the owned card of a player of the user's, 0 for an opponent
    QString Name;
    QString Position; // a position's name, the server's own word for an opponent's, or "—"
    int Rating = 0;   // 1 to 10
    int BaseOverall = 0;
    int AdditionalActiveScore = 0;
    int Overall = 0; // in his slot
    bool IsCaptain = false;
    bool IsSubstitute = false;
    QString PhotoUrl;
    std::optional<int> BannerAssetId;
    QString ClubLogoUrl;
    QString FlagUrl;
    QString LeagueLogoUrl;
    std::vector<PositionCode> PreferredPositions; // the best first
};

struct MatchTeamData
{
    QString Name;
    int LogoId = 0;
    int KitId = 0;
    QString PrimaryColorHex;
    QString SecondaryColorHex;
    int FormationId = 0;
    std::vector<MatchPlayerData> StartingXI; // by slot of the formation
    std::vector<MatchPlayerData> Bench;
};

/// The two teams of a fixture.
struct MatchData
{
    MatchTeamData Home;
    MatchTeamData Away;
};
using MatchDataPointer = std::shared_ptr<MatchData>;

/// Who scored for the opponent, as the server shows him.
struct AiScorerData
{
    QString Name;
    QString PhotoUrl;
    QString FlagUrl;
    QString ClubName;
    QString ClubLogoUrl;
    QString LeagueLogoUrl;
    int Overall = 0; // 0: the server gave none
    std::optional<int> BannerAssetId;
    std::vector<PositionCode> PreferredPositions;
};

enum class MatchIncidentKind
{
    YellowCard = 0,
    RedCard = 1,
    SevereInjury = 2,
    MinorInjury = 3,
};

/// A card or an injury, with the player it concerns.
struct MatchIncident
{
    int HighlightId = 0; // unique in the match
    MatchHighlight::HighlightType Type = MatchHighlight::HighlightType::YellowCard;
    MatchIncidentKind Kind = MatchIncidentKind::YellowCard;
    int Minute = 0;
    Possession Side = Possession::Home;
    bool IsUserSide = false;
    std::optional<int> CardId;    // of a player of the user's
    std::optional<int> SlotIndex; // of an opponent

    /// A minor injury is only told, when the clock reaches its minute.
    bool PlaysOnPitch() const { return Kind != MatchIncidentKind::MinorInjury; }
    bool RemovesPlayer() const { return Kind == MatchIncidentKind::RedCard || Kind == MatchIncidentKind::SevereInjury; }
};

/// A highlight with all that the server told of it.
struct MatchMoment
{
    MatchHighlight Highlight;
    std::optional<int> ScorerCard;         // of the user's goal
    std::optional<AiScorerData> AiScorer;  // of the opponent's
    std::optional<MatchIncident> Incident; // a card or an injury

    bool IsPlayed() const { return !Incident || Incident->PlaysOnPitch(); } // the others are only told
};
