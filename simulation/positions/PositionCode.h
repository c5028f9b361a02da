#pragma once

#include <QString>

#include <optional>

/// Travels as its number.
enum class PositionCode
{
    GK = 0,
    LB = 1,
    CB = 2,
    RB = 3,
    LM = 4,
    CM = 5,
    RM = 6,
    ST = 7,
};
constexpr PositionCode LastOf(PositionCode)
{
    return PositionCode::ST;
}
/// A formation has eleven places, from 0 on.
inline constexpr int LastSlot = 10;

/// "GK", "LB": as the game's own records name it.
QString NameOf(PositionCode code);

/// The line that a position stands in.
enum class PositionCategory
{
    Goalkeeper = 0,
    Defender = 1,
    Midfielder = 2,
    Striker = 3,
};

/// The server tells positions apart more finely than the game does.
class PositionCodeMap
{
public:
    /// Exact: "CBL" is a centre back, "cbl" is nothing.
    static std::optional<PositionCode> TryFromServer(const QString& serverCode);
};
