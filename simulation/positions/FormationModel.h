#pragma once

#include "engine/json/Json.h"
#include "simulation/positions/PositionCode.h"

#include <vector>

struct FormationSlot
{
    PositionCode Code = PositionCode::GK;
    float X = 0; // across the pitch: 0 at the left touchline, 1 at the right
    float Y = 0; // along it: 0 at the side's own goal line, 1 at the other

    static constexpr auto Fields()
    {
        return FieldList(Field("code", &FormationSlot::Code), Field("x", &FormationSlot::X),
                         Field("y", &FormationSlot::Y));
    }
};

struct FormationModel
{
    int Id = 0;
    QString DisplayName;
    std::vector<FormationSlot> Slots; // eleven; a player's slot index is his place in this list

    static constexpr auto Fields()
    {
        return FieldList(Field("id", &FormationModel::Id), Field("displayName", &FormationModel::DisplayName),
                         Field("slots", &FormationModel::Slots));
    }
};
