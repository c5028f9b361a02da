#pragma once

#include "services/cards/PlayerCondition.h"
#include "simulation/positions/PositionCode.h"

#include <QString>

#include <optional>
#include <vector>

/// How far a card is on its way to the next level.
struct SquadCardProgression
{
    int Rank = 0;
    int Xp = 0;
    int NextXpThreshold = 0; // 0 when the server names none
    bool IsMaxRank = false;
    bool operator==(const SquadCardProgression&) const = default;
};

/// Everything that a card in the squad shows, on the pitch or on the bench.
struct SquadPlayerModel
{
    int CardId = 0; // the owned card's instance id
    QString Name;
    QString ImageUrl;
    std::optional<int> BannerAssetId;
    PositionCode Position = PositionCode::GK; // a starter's slot; on the bench, where he likes to play best
    std::vector<PositionCode> PreferredPositions;
    int OverallRating = 0; // as he plays in that position
    bool IsCaptain = false;
    float NormalizedX = 0; // a starter's place on the pitch, as in `FormationSlot`
    float NormalizedY = 0;
    int PercentLoss = 0;
    int PointsLoss = 0;
    int AdjustedOverall = 0;
    int AdditionalActiveScore = 0;
    bool ReadyToUpgrade = false;
    bool WasSubstituted = false;
    bool IsNew = false;
    int Stamina = 100; // in percent
    PlayerInjuryLevel InjuryLevel = PlayerInjuryLevel::None;
    std::optional<SquadCardProgression> Progression;
    ContractStatus Contract = ContractStatus::Ok;
    ::EnergyBand EnergyBand = ::EnergyBand::High;
    bool IsBanned = false;
    bool HasYellowCard = false;
    bool operator==(const SquadPlayerModel&) const = default;
};

/// One of the eleven as the next match sees him.
struct StarterInfo
{
    int CardId = 0;
    PositionCode Position = PositionCode::GK;
    QString Name;
    bool IsCaptain = false;
    int Overall = 0;
    int Stamina = 100; // in percent
    EnergyBand Band = EnergyBand::High;
    PlayerInjuryLevel Injury = PlayerInjuryLevel::None;
    ContractStatus Contract = ContractStatus::Ok;
    bool OutOfPosition = false;
};
