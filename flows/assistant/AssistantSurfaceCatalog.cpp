/*
 * Reads from a data asset which picture size each screen uses and how each size is laid out, and
 * answers lookups with a fallback to the first entry. Load fills two lists; Resolve and LayoutFor
 * both search them through FindOrFirst. The pointers they return lead into the catalog's own
 * lists, so they are valid only as long as it lives.
 */
#include "flows/assistant/AssistantSurfaceCatalog.h"

#include "engine/assets/AssetCatalog.h"

#include <algorithm>

namespace {
/// `[x, y]`
void Read(const Json& json, const char* name, double& x, double& y)
{
    // A missing name leaves both numbers as they were, which keeps the layout's defaults.
    if (const auto pair = json.find(name); pair != json.end())
    {
        x = pair->at(0);
        y = pair->at(1);
    }
}

AssistantSizeLayout ToLayout(const Json& json)
{
    AssistantSizeLayout layout;
    // The one required field. An entry with nothing else keeps the character at (-242, 296) and a
    // bubble width of 596.
    layout.Size = json.at("size").get<AssistantViewSize>();
    Read(json, "characterAnchoredPosition", layout.CharacterAnchoredPosition.rx(),
         layout.CharacterAnchoredPosition.ry());
    Read(json, "characterSize", layout.CharacterSize.rwidth(), layout.CharacterSize.rheight());
    Read(json, "bubbleAnchoredPosition", layout.BubbleAnchoredPosition.rx(), layout.BubbleAnchoredPosition.ry());
    layout.BubbleWidth = json.value("bubbleWidth", layout.BubbleWidth);
    layout.TailOffsetX = json.value("tailOffsetX", layout.TailOffsetX);
    layout.TailOffsetY = json.value("tailOffsetY", layout.TailOffsetY);
    return layout;
}

template <class T, class Key>
const T* FindOrFirst(const std::vector<T>& entries, Key T::*member, Key key)
{
    // Of duplicates the first wins. With MainMenu as the sole entry, a search for NextMatch
    // returns MainMenu's.
    const auto found = std::ranges::find(entries, key, member);
    return entries.empty() ? nullptr : found == entries.end() ? &entries.front() : &*found;
}
}

AssistantSurfaceCatalog AssistantSurfaceCatalog::Load()
{
    std::vector<AssistantSurfacePresentation> surfaces;
    std::vector<AssistantSizeLayout> layouts;
    const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("AssistantSurfaceCatalog"));
    // Without the asset both lists stay empty, and lookups return null.
    if (data)
    {
        for (const Json& entry : data->at("surfaces"))
            surfaces.push_back(
                {entry.at("surface").get<AssistantSurface>(), entry.at("size").get<AssistantViewSize>()});
        for (const Json& entry : data->at("layouts"))
            layouts.push_back(ToLayout(entry));
    }
    return {std::move(surfaces), std::move(layouts)};
}

const AssistantSurfacePresentation* AssistantSurfaceCatalog::Resolve(AssistantSurface surface) const
{
    return FindOrFirst(surfaces, &AssistantSurfacePresentation::Surface, surface);
}

const AssistantSizeLayout* AssistantSurfaceCatalog::LayoutFor(AssistantViewSize size) const
{
    return FindOrFirst(layouts, &AssistantSizeLayout::Size, size);
}
