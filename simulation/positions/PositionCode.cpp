/*
 * Turns position codes into names, and the server's finer codes into the game's eight.
 */
#include "simulation/positions/PositionCode.h"

#include <QHash>

QString NameOf(PositionCode code)
{
    // Indexed by the enum's number, so the list must keep the enum's order and grow with it.
    constexpr const char* names[] = {"GK", "LB", "CB", "RB", "LM", "CM", "RM", "ST"};
    return QString::fromLatin1(names[std::size_t(code)]);
}

std::optional<PositionCode> PositionCodeMap::TryFromServer(const QString& serverCode)
{
    using enum PositionCode;
    // Several codes share one position, and the way back is lost. Both wing forwards, "RWF" and
    // "LWF", become strikers, not wide midfielders.
    static const QHash<QString, PositionCode> ServerToClient = {
        {"GK", GK},    {"LB", LB},    {"CBL", CB},   {"CBR", CB},   {"RB", RB},    {"DMF-R", CM}, {"DMF-M", CM},
        {"DMF-L", CM}, {"CMF-R", CM}, {"CMF-M", CM}, {"CMF-L", CM}, {"AMF-R", CM}, {"AMF-M", CM}, {"AMF-L", CM},
        {"RMF", RM},   {"LMF", LM},   {"RWF", ST},   {"LWF", ST},   {"CF-R", ST},  {"CF-M", ST},  {"CF-L", ST},
    };
    const auto found = ServerToClient.find(serverCode);
    return found == ServerToClient.end() ? std::nullopt : std::optional(*found);
}
