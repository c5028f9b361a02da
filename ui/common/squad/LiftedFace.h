#pragma once

#include "engine/motion/Tween.h"

#include <QPointer>
#include <QQuickItem>

/// The face of a card that a finger picks up: it leaves its card and hangs above everything else, the finger at its
/// lower tip so that it can be seen. When nobody takes it, it flies home. The card itself keeps its place and the
/// finger.
class LiftedFace
{
public:
    /// `card`: where the face is at home.
    explicit LiftedFace(QQuickItem& card) : card(card) {}
    ~LiftedFace();

    void Lift(QQuickItem* value, QQuickItem* above, QPointF scenePosition);
    void MoveTo(QPointF scenePosition);
    /// `arrived` runs at the end, unless somebody puts it back before.
    void FlyHome(std::function<void()> arrived);
    void PutBack();
    /// In the hand, or on its way home.
    bool IsAway() const { return face != nullptr; }

private:
    void Place();

    QQuickItem& card;
    QPointer<QQuickItem> face;
    double lift = 0; // from where the finger took it, 0, to its lower tip, 1
    QPointF grip;    // from the finger to its middle
    QPointF finger;
    Tween lifting;
    Sequence homecoming = Sequence::None();
};
