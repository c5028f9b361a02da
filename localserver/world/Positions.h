#pragma once

#include "engine/json/Json.h"

#include <cmath>

/// The places on the pitch as the game tells them apart. They travel as numbers.
enum class Place
{
    Goalkeeper = 0,
    LeftBack = 1,
    CentreBack = 2,
    RightBack = 3,
    LeftMidfield = 4,
    CentreMidfield = 5,
    RightMidfield = 6,
    Striker = 7,
};

inline const char* NameOf(Place place)
{
    constexpr const char* names[] = {"GK", "LB", "CB", "RB", "LM", "CM", "RM", "ST"};
    return names[int(place)];
}

/// 0 for the goalkeeper, then from the back to the front.
constexpr int LineOf(Place place)
{
    return place == Place::Goalkeeper ? 0 : place <= Place::RightBack ? 1 : place <= Place::RightMidfield ? 2 : 3;
}

/// A position as scouts write it, the place it belongs to, and the line it is listed under.
struct ScoutedPosition
{
    const char* code;
    Place place;
    int row;
    int column;
    const char* label;
    const char* category;
};
inline constexpr ScoutedPosition scoutedPositions[] = {
    {"GK", Place::Goalkeeper, 2, 0, "GK", "GK"},         {"LB", Place::LeftBack, 0, 1, "LB", "DEF"},
    {"CBL", Place::CentreBack, 1, 1, "CB", "DEF"},       {"CBR", Place::CentreBack, 3, 1, "CB", "DEF"},
    {"RB", Place::RightBack, 4, 1, "RB", "DEF"},         {"DMF-L", Place::CentreMidfield, 1, 2, "DM", "MID"},
    {"DMF-M", Place::CentreMidfield, 2, 2, "DM", "MID"}, {"DMF-R", Place::CentreMidfield, 3, 2, "DM", "MID"},
    {"CMF-L", Place::CentreMidfield, 1, 3, "CM", "MID"}, {"CMF-M", Place::CentreMidfield, 2, 3, "CM", "MID"},
    {"CMF-R", Place::CentreMidfield, 3, 3, "CM", "MID"}, {"AMF-L", Place::CentreMidfield, 1, 4, "AM", "MID"},
    {"AMF-M", Place::CentreMidfield, 2, 4, "AM", "MID"}, {"AMF-R", Place::CentreMidfield, 3, 4, "AM", "MID"},
    {"LMF", Place::LeftMidfield, 0, 3, "LM", "MID"},     {"RMF", Place::RightMidfield, 4, 3, "RM", "MID"},
    {"LWF", Place::Striker, 0, 5, "LW", "FWD"},          {"RWF", Place::Striker, 4, 5, "RW", "FWD"},
    {"CF-L", Place::Striker, 1, 5, "ST", "FWD"},         {"CF-M", Place::Striker, 2, 5, "ST", "FWD"},
    {"CF-R", Place::Striker, 3, 5, "ST", "FWD"},
};

/// Rating points that a player loses in a place that is none of his own.
inline int PointsLost(int overall, Place slot, const std::vector<Place>& own)
{
    int percent = own.empty() ? 0 : 100;
    for (const Place place : own)
    {
        const bool keeperIsOne = LineOf(place) == 0 || LineOf(slot) == 0;
        percent = std::min(percent, place == slot ? 0 : keeperIsOne ? 60 : LineOf(place) == LineOf(slot) ? 5 : 15);
    }
    return int(std::round(overall * percent / 100.0));
}
