/*
 * Draws the pitch in layers: two pictures of the grass, one of them swept, and a scene of sprites.
 * Show runs per frame and first lets Prepare compare size and colours with what was last asked
 * for. If they differ, new pictures are drawn in the background while the old ones stay up.
 */
#include "simulation/visuals/show/PitchElement.h"

#include "engine/tasks/Background.h"
#include "simulation/visuals/show/PitchPicture.h"

#include <QQuickWindow>

#include <algorithm>

namespace {
struct Grass
{
    QImage evening;
    QImage swept;
};
/// The second half is played on the same grass.
Grass& LatestGrass()
{
    static Grass latest;
    return latest;
}

template <class Item>
Item* Fill(PitchElement* pitch)
{
    auto* item = new Item(pitch);
    item->setSize(pitch->size());
    // The item is the context of the connection, so it ends when the item is destroyed.
    QObject::connect(pitch, &QQuickItem::widthChanged, item, [=] { item->setWidth(pitch->width()); });
    QObject::connect(pitch, &QQuickItem::heightChanged, item, [=] { item->setHeight(pitch->height()); });
    return item;
}
}

PitchElement::PitchElement(QQuickItem* parent)
    : VisualElement(parent),
      grass(Fill<ImageElement>(this)),
      sweptGrass(Fill<ImageElement>(this)),
      scene(Fill<SpriteScene>(this))
{
    setImplicitSize(PitchPlane::CanvasSize.width(), PitchPlane::CanvasSize.height());
    sweptGrass->setVisible(false);
}

void PitchElement::Prepare(const PitchFrame& frame)
{
    if (!window() || size().isEmpty())
        return;
    // In real pixels of the screen, so that scaling by the page or the display doesn't blur the
    // pictures.
    const QSizeF onScreen = mapRectToScene(boundingRect()).size() * window()->effectiveDevicePixelRatio();
    if (const QSize pixels = onScreen.toSize(); pixels != grassSize)
        Forget(DrawGrassAsync(pixels));
    Dress wanted{.pixelsPerMetre = PitchPlane(onScreen).Metre()};
    for (std::size_t i = 0; i < wanted.clubs.size(); ++i)
        wanted.clubs[i] = {frame.Teams[i].Fill, frame.Teams[i].Outline, frame.Teams[i].IsPlayersTeam};
    if (frame.Teams[0].Fill.isValid() && !(wanted == dress))
        Forget(DrawSpritesAsync(wanted));
}

Task<> PitchElement::DrawGrassAsync(QSize pixels)
{
    // Noted before the wait, so that the next frames don't ask for the same size again and a late
    // result can be recognised.
    grassSize = pixels;
    if (LatestGrass().evening.size() != pixels)
    {
        const Grass drawn = co_await RunInBackground([pixels] {
            Grass drawn{DrawPitch(pixels), {}};
            drawn.swept = SweepPitch(drawn.evening);
            return drawn;
        });
        if (pixels != grassSize)
            co_return; // The window has changed again.
        LatestGrass() = drawn;
    }
    grass->SetImage(LatestGrass().evening);
    sweptGrass->SetImage(LatestGrass().swept);
    hasGrass = true;
}

Task<> PitchElement::DrawSpritesAsync(Dress wanted)
{
    dress = wanted;
    const PitchSprites drawn = co_await RunInBackground([wanted] {
        return PitchSprites::Draw(DressTeams(wanted.clubs), wanted.clubs[1].IsPlayersTeam ? 1 : 0,
                                  wanted.pixelsPerMetre);
    });
    // The colours or the scale have changed meanwhile, and a newer drawing is on its way.
    if (!(wanted == dress))
        co_return;
    // Sprites and scene pictures change together, as Show draws the one with the other.
    sprites = drawn;
    scene->SetPictures(drawn.Picture);
}

void PitchElement::Show(const PitchFrame& frame, const PitchMarkers& markers, double seconds)
{
    Prepare(frame);
    constexpr double fade = 0.2;
    // A frame of 0.05 seconds moves calm by 0.25, so four of them complete the change. The plain
    // grass stays opaque beneath until calm reaches 1, and nothing shines through.
    calm = std::clamp(calm + (frame.IsBlurred ? seconds : -seconds) / fade, 0.0, 1.0);
    sweptGrass->setVisible(calm > 0);
    sweptGrass->setOpacity(calm);
    grass->setVisible(calm < 1);
    if (sprites)
        scene->Show(show.Draw(frame, markers, seconds, *sprites, PitchPlane(size())));
}
