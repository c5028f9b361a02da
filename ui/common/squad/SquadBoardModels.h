#pragma once

#include "services/lineup/LineupModels.h"

/// A place of the formation where nobody stands.
struct EmptySlotModel
{
    int Slot = 0;
    PositionCode Position = PositionCode::GK;
    float NormalizedX = 0;
    float NormalizedY = 0;
};

/// The line-up as the board draws it.
struct SquadLineupModel
{
    int FormationId = 0;
    QString FormationName;
    int TeamRating = 0;
    std::vector<SquadPlayerModel> Players; // in the order of the slots
    std::vector<EmptySlotModel> EmptySlots;
};

struct FormationOptionModel
{
    int FormationId = 0;
    QString DisplayName;
};

/// Where the team's power comes from.
struct SquadPowerInfoModel
{
    int PlayerPower = 0;
    int BonusPower = 0;
    int PenaltyPower = 0; // 0 or less
    int FinalPower = 0;
};
