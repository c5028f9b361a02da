/*
 * Carries a card's face to an upper layer and back. Lift hangs it there and starts a short tween,
 * MoveTo follows the finger, and FlyHome animates the return and ends in PutBack, which restores
 * everything Lift changed. Place derives the position from finger, grip and lift alone, so the
 * tween and the finger can both call it in any order.
 */
#include "ui/common/squad/LiftedFace.h"

namespace {
constexpr double liftedScale = 1.08;
constexpr double liftedOpacity = 0.94; // Any less, and the grass shows through the face.
constexpr double tilt = 5;
constexpr double tiltDuration = 0.1;
constexpr double settleDuration = 0.15;
constexpr double homecomingDuration = 0.24;
constexpr double tip = 0.4; // of its height, from its middle
}

LiftedFace::~LiftedFace()
{
    lifting.Kill();
    homecoming.Kill();
    if (face)
        face->setParentItem(nullptr); // It belongs to its card, wherever it hangs.
}

void LiftedFace::Lift(QQuickItem* value, QQuickItem* above, QPointF scenePosition)
{
    PutBack();
    face = value;
    finger = scenePosition;
    // Measured in the coordinates of `above`. It keeps the face where it was at lift 0, instead of
    // letting it jump to the finger.
    grip = above->mapFromItem(&card, QPointF(card.width(), card.height()) / 2) - above->mapFromScene(finger);
    lift = 0;
    face->setParentItem(above);
    face->setOpacity(liftedOpacity);
    Place();
    lifting = Tween::Float(0, 1, tiltDuration,
                           [this](double part) {
                               lift = part;
                               face->setScale(1 + (liftedScale - 1) * part);
                               face->setRotation(tilt * part);
                               Place();
                           })
                  .SetEase(QEasingCurve::OutSine)
                  .SetSubject(face);
}

void LiftedFace::MoveTo(QPointF scenePosition)
{
    finger = scenePosition;
    if (face)
        Place();
}

void LiftedFace::Place()
{
    // Y grows downwards, so for a card 100 high the middle ends 100 * 1.08 * 0.4 = 43.2 above the
    // finger. At lift 0.5, half of this and half of the grip count.
    const QPointF byItsTip(0, -card.height() * liftedScale * tip);
    const QPointF middle = face->parentItem()->mapFromScene(finger) + grip * (1 - lift) + byItsTip * lift;
    face->setPosition(middle - QPointF(card.width(), card.height()) / 2);
}

void LiftedFace::FlyHome(std::function<void()> arrived)
{
    if (!face)
        return;
    // The lifting tween places the face too and would fight the flight.
    lifting.Kill();
    homecoming.Kill();
    homecoming = Sequence();
    homecoming
        .Append(Tween::Position(face, face->parentItem()->mapFromItem(&card, {0, 0}), homecomingDuration)
                    .SetEase(QEasingCurve::OutCubic))
        .Join(Tween::Scale(face, 1, homecomingDuration).SetEase(QEasingCurve::OutCubic))
        .Join(Tween::Opacity(face, 1, homecomingDuration))
        .Join(Tween::Rotation(face, 0, settleDuration).SetEase(Ease::OutBack(1.6)))
        .OnComplete([this, arrived = std::move(arrived)] {
            // Home first, so that `arrived` already finds IsAway false.
            PutBack();
            arrived();
        })
        .SetSubject(face);
}

void LiftedFace::PutBack()
{
    lifting.Kill();
    homecoming.Kill();
    // Also null when the item was destroyed meanwhile, as `face` is a QPointer.
    if (!face)
        return;
    face->setParentItem(&card);
    face->setPosition({0, 0});
    face->setScale(1);
    face->setRotation(0);
    face->setOpacity(1);
    face = nullptr;
}
