/*
 * Reads the commentary's templates and area names from JSON into two maps, which are then looked
 * up by the names of the enum values. Missing sections or a missing asset leave the maps empty
 * instead of failing.
 */
#include "simulation/commentary/CommentaryMap.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/log/EnumName.h"

CommentaryMap::CommentaryMap(const Json& data)
{
    const Json lines = data.value("templates", Json::object());
    // The keys must be spelled as EnumName writes the values; an entry under another name is never
    // found.
    for (const auto& [type, texts] : lines.items())
        templates[QString::fromStdString(type)] = texts.get<std::vector<QString>>();
    const Json areas = data.value("areaNames", Json::object());
    for (const auto& [area, label] : areas.items())
        areaNames[QString::fromStdString(area)] = label.get<QString>();
}

CommentaryMap CommentaryMap::Load()
{
    return CommentaryMap(AssetCatalog::LoadData(QStringLiteral("Commentary/CommentaryMap")).value_or(Json::object()));
}

const std::vector<QString>& CommentaryMap::GetTemplates(CommentaryEventType type) const
{
    // Static because a reference to it is returned and has to outlive the call.
    static const std::vector<QString> none;
    const auto found = templates.find(EnumName(type));
    return found == templates.end() ? none : found->second;
}

QString CommentaryMap::GetAreaName(FieldArea area) const
{
    const auto found = areaNames.find(EnumName(area));
    return found == areaNames.end() ? QString() : found->second;
}
