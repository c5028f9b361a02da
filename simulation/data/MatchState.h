#pragma once

#include <QString>

#include <functional>
#include <memory>

class MatchEvent;
/// Each engine has one object of every kind of event, so that the same object means the same kind.
using MatchEventPointer = std::shared_ptr<const MatchEvent>;

/// The side that holds the ball. Everywhere in the match it also means one of the two teams.
enum class Possession
{
    Home = 0,
    Away = 1,
};
constexpr Possession Other(Possession side)
{
    return side == Possession::Home ? Possession::Away : Possession::Home;
}

/// The end of the pitch that the home team defends.
enum class FieldSide
{
    Left = 0,
    Right = 1,
};

enum class Phase
{
    KickOff = 0,
    BuildUp = 1,
    Attack = 2,
    Shooting = 3,
    Transition = 4, // No event leads here.
    SetPiece = 5,
};

/// The pitch in 5 columns along its length and 5 rows across it. The digits are row and column: row 0 lies at the
/// bottom touchline, column 0 at the left goal.
enum class FieldZone
{
    F_40_LeftWingHigh = 0,
    F_41_LeftHalfSpaceHigh,
    F_42_TopCenter,
    F_43_RightHalfSpaceHigh,
    F_44_RightWingHigh,
    F_30_LeftWingUpperMid,
    F_31_LeftHalfSpaceUpperMid,
    F_32_UpperMidCenter,
    F_33_RightHalfSpaceUpperMid,
    F_34_RightWingUpperMid,
    F_20_LeftWingMid,
    F_21_LeftHalfSpaceMid,
    F_22_Mid,
    F_23_RightHalfSpaceMid,
    F_24_RightWingMid,
    F_10_LeftWingLowerMid,
    F_11_LeftHalfSpaceLowerMid,
    F_12_LowerMidCenter,
    F_13_RightHalfSpaceLowerMid,
    F_14_RightWingLowerMid,
    F_00_LeftWingLow,
    F_01_LeftHalfSpaceLow,
    F_02_BottomCenter,
    F_03_RightHalfSpaceLow,
    F_04_RightWingLow,
};

enum class ZoneTransitionType
{
    Keep = 0,
    Forward = 1,
    Backward = 2,
    Up = 3,
    Down = 4,
    ResetToMid = 5,
};

/// The situation of a match, as coarse as the engine sees it.
struct MatchState
{
    Possession possession = Possession::Home;
    FieldZone fieldZone = FieldZone::F_22_Mid;
    Phase phase = Phase::KickOff;
    MatchEventPointer LastEvent; // What led here; nothing at the kick-off of a half.
    FieldSide HomeSide = FieldSide::Left;

    static MatchState HomeKickOff(FieldSide homeSide);
    static MatchState AwayKickOff(FieldSide homeSide);

    bool operator==(const MatchState&) const = default;
    QString ToString() const;
};

template <>
struct std::hash<MatchState>
{
    std::size_t operator()(const MatchState& state) const noexcept
    {
        const std::size_t small =
            (((std::size_t(state.fieldZone) * 6 + std::size_t(state.phase)) * 2 + std::size_t(state.possession)) * 2) +
            std::size_t(state.HomeSide);
        return std::hash<MatchEventPointer>()(state.LastEvent) ^ (small * 0x9e3779b97f4a7c15ull);
    }
};
