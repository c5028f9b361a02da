/*
 * Moves a flickable area by finger, wheel or call. Callers count from where reading begins, the
 * area from its left; FromBeginning converts both ways. Moves made here, save the final flick, go
 * through SetOffset, which keeps them within the content. When the area reports a new offset,
 * Scrolled is raised.
 */
#include "engine/elements/ScrollElement.h"

#include <algorithm>

namespace {
constexpr double wheelStep = 240; // units for each notch
}

QPointF ScrollElement::Position() const
{
    return FromBeginning(Offset());
}

void ScrollElement::SetPosition(QPointF position)
{
    SetOffset(FromBeginning(position));
}

QPointF ScrollElement::Offset() const
{
    return area ? QPointF(area->property("contentX").toDouble(), area->property("contentY").toDouble()) : QPointF();
}

void ScrollElement::SetOffset(QPointF offset)
{
    if (!area)
        return;
    const QSizeF size = ContentSize();
    area->setProperty("contentX", std::clamp(offset.x(), 0.0, std::max(size.width() - area->width(), 0.0)));
    area->setProperty("contentY", std::clamp(offset.y(), 0.0, std::max(size.height() - area->height(), 0.0)));
}

QSizeF ScrollElement::ContentSize() const
{
    return area ? QSizeF(area->property("contentWidth").toDouble(), area->property("contentHeight").toDouble())
                : QSizeF();
}

void ScrollElement::Reveal(const QQuickItem* item)
{
    if (!area || !content || !item)
        return;
    const QRectF place = item->mapRectToItem(content, QRectF({0, 0}, item->size()));
    QPointF to = Offset();
    // For an item from 300 to 500 in an area 400 wide, offsets from 100 to 300 show all of it: 0
    // becomes 100, and 200 stays. An item wider than the area would put the lower limit above the
    // upper, which clamp forbids; the max makes them equal, and its right end shows.
    to.setX(std::clamp(to.x(), place.right() - area->width(), std::max(place.left(), place.right() - area->width())));
    to.setY(
        std::clamp(to.y(), place.bottom() - area->height(), std::max(place.top(), place.bottom() - area->height())));
    SetOffset(to);
}

void ScrollElement::SetScrollable(bool value)
{
    if (area)
        area->setProperty("interactive", value);
}

void ScrollElement::BeginDrag(const PointerDrag& pointer)
{
    if (!area)
        return;
    QMetaObject::invokeMethod(area, "cancelFlick");
    // Taken once the old roll is cancelled. At offset 100 with the finger at 250 the grip is 350;
    // a finger at 200 then gives offset 150.
    grip = Offset() + Local(pointer);
    trail.Clear();
    Drag(pointer);
}

void ScrollElement::Drag(const PointerDrag& pointer)
{
    trail.Add(Local(pointer));
    SetOffset(grip - Local(pointer));
}

void ScrollElement::EndDrag(const PointerDrag& pointer)
{
    Drag(pointer);
    const QPointF speed = trail.Speed();
    if (area && !speed.isNull())
        QMetaObject::invokeMethod(area, "flick", Q_ARG(qreal, speed.x()), Q_ARG(qreal, speed.y()));
}

void ScrollElement::wheelEvent(QWheelEvent* event)
{
    const double notches = event->angleDelta().y() / 120.0;
    const double room = area ? ContentSize().width() - area->width() : 0;
    const double to = Position().x() - notches * wheelStep;
    const bool isAtEnd = notches < 0 ? Position().x() >= room - 1 : Position().x() <= 1;
    // A row at its end refuses the event, which can then go on to the items around it. Room above
    // 1 also means that there is an area to ask.
    event->setAccepted(notches != 0 && room > 1 && !isAtEnd && area->property("interactive").toBool());
    if (event->isAccepted())
        SetPosition({to, Position().y()});
}

void ScrollElement::SetArea(QQuickItem* item)
{
    area = item;
    if (!area)
        return;
    connect(area, SIGNAL(contentXChanged()), this, SLOT(OnMoved()));
    connect(area, SIGNAL(contentYChanged()), this, SLOT(OnMoved()));
}
