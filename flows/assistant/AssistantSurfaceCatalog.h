#pragma once

#include "engine/json/Json.h"

#include <QPointF>
#include <QSizeF>

#include <vector>

/// A screen on which the coach may have something to say.
enum class AssistantSurface
{
    MainMenu = 0,
    NextMatch = 1,
};
constexpr AssistantSurface LastOf(AssistantSurface)
{
    return AssistantSurface::NextMatch;
}

/// Which picture of the coach is shown.
enum class AssistantViewSize
{
    UpperBody = 0,
    FullBody = 1,
};
constexpr AssistantViewSize LastOf(AssistantViewSize)
{
    return AssistantViewSize::FullBody;
}

/// Where the coach and his speech bubble stand, in units and upwards: the middle of his picture and the middle of the
/// bubble's lower edge from the screen's lower right corner, the bubble's tail from the middle of that edge.
struct AssistantSizeLayout
{
    AssistantViewSize Size = AssistantViewSize::UpperBody;
    QPointF CharacterAnchoredPosition{-242, 296};
    QSizeF CharacterSize{0, 0}; // the picture's own
    QPointF BubbleAnchoredPosition{-500, 720};
    double BubbleWidth = 596;
    double TailOffsetX = 106;
    double TailOffsetY = 93.5;
};

struct AssistantSurfacePresentation
{
    AssistantSurface Surface = AssistantSurface::MainMenu;
    AssistantViewSize Size = AssistantViewSize::UpperBody;
};

/// How the coach shows himself, screen by screen. From the data asset "AssistantSurfaceCatalog".
class AssistantSurfaceCatalog
{
public:
    AssistantSurfaceCatalog(std::vector<AssistantSurfacePresentation> surfaces,
                            std::vector<AssistantSizeLayout> layouts)
        : surfaces(std::move(surfaces)), layouts(std::move(layouts))
    {
    }
    static AssistantSurfaceCatalog Load();

    /// The first entry serves for what has none. Null when there is nothing at all.
    const AssistantSurfacePresentation* Resolve(AssistantSurface surface) const;
    const AssistantSizeLayout* LayoutFor(AssistantViewSize size) const;

private:
    std::vector<AssistantSurfacePresentation> surfaces;
    std::vector<AssistantSizeLayout> layouts;
};
