/*
 * Builds the game's position list from the server's, keeping the server's order and one entry for
 * each position.
 */
#include "simulation/positions/PositionConfig.h"

#include "engine/log/EnumName.h"

#include <algorithm>

PositionCategory PositionConfigMapper::ToCategory(const QString& serverCategory)
{
    if (serverCategory == QStringLiteral("GK"))
        return PositionCategory::Goalkeeper;
    if (serverCategory == QStringLiteral("DEF"))
        return PositionCategory::Defender;
    if (serverCategory == QStringLiteral("FWD"))
        return PositionCategory::Striker;
    return PositionCategory::Midfielder;
}

PositionConfig PositionConfigMapper::FromServer(const ServerPositionConfig& server)
{
    PositionConfig config{{server.GridRows, server.GridCols}, {}};
    for (const ServerPositionEntry& entry : server.Positions)
    {
        const std::optional<PositionCode> code = PositionCodeMap::TryFromServer(entry.Code);
        // The code is tested before it is read, so an unknown one is skipped. After "CBL", a "CBR"
        // finds CB already listed and adds nothing.
        const bool isNew =
            code && std::ranges::find(config.Positions, *code, &PositionEntry::Code) == config.Positions.end();
        // The category follows the server's word, not the code: "LWF" marked "MID" is listed as ST
        // among the midfielders.
        if (isNew)
            config.Positions.push_back({*code, EnumName(*code), ToCategory(entry.Category)});
    }
    return config;
}
