#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "simulation/visuals/show/PitchShow.h"

#include <optional>

/// The pitch as the player sees it: grass, men, ball and markers, or the calm picture while the match is skipped.
class PitchElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit PitchElement(QQuickItem* parent = nullptr);

    /// Once a frame, when everything has moved.
    void Show(const PitchFrame& frame, const PitchMarkers& markers, double seconds);
    /// Its pictures are drawn on another thread as soon as it is known how large it stands in the window.
    bool IsReady() const { return hasGrass && sprites; }

private:
    struct Dress
    {
        std::array<ClubColours, 2> clubs;
        double pixelsPerMetre = 0;
        bool operator==(const Dress&) const = default;
    };
    void Prepare(const PitchFrame& frame);
    Task<> DrawGrassAsync(QSize pixels);
    Task<> DrawSpritesAsync(Dress wanted);

    ImageElement* grass;
    ImageElement* sweptGrass;
    SpriteScene* scene;
    PitchShow show;
    std::optional<PitchSprites> sprites;
    QSize grassSize;
    Dress dress;
    bool hasGrass = false;
    double calm = 0;
};
