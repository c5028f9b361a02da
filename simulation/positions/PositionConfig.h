#pragma once

#include "engine/json/Json.h"
#include "simulation/positions/PositionCode.h"

#include <optional>
#include <vector>

struct GridPos
{
    int Row = 0;
    int Col = 0;
};

struct PositionEntry
{
    PositionCode Code = PositionCode::GK;
    QString DisplayName;
    PositionCategory Category = PositionCategory::Goalkeeper;
};

struct PositionConfig
{
    GridPos Grid;                         // how many rows and columns
    std::vector<PositionEntry> Positions; // each code at most once
};

/// As the server writes it, by its own finer codes.
struct ServerPositionEntry
{
    QString Code;
    int Row = 0;
    int Col = 0;
    QString Label;
    QString Category;

    static constexpr auto Fields()
    {
        return FieldList(Field("code", &ServerPositionEntry::Code), Field("row", &ServerPositionEntry::Row),
                         Field("col", &ServerPositionEntry::Col), Field("label", &ServerPositionEntry::Label),
                         Field("category", &ServerPositionEntry::Category));
    }
};

struct ServerPositionConfig
{
    int GridRows = 0;
    int GridCols = 0;
    std::vector<ServerPositionEntry> Positions;

    static constexpr auto Fields()
    {
        return FieldList(Field("gridRows", &ServerPositionConfig::GridRows),
                         Field("gridCols", &ServerPositionConfig::GridCols),
                         Field("positions", &ServerPositionConfig::Positions));
    }
};

class PositionConfigMapper
{
public:
    /// "GK", "DEF", "MID", "FWD"; any other word is a midfielder.
    static PositionCategory ToCategory(const QString& serverCategory);
    /// Where several server codes mean one position, the first decides. Unknown codes are left out.
    static PositionConfig FromServer(const ServerPositionConfig& server);
};
