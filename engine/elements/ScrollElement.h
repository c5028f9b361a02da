#pragma once

#include "engine/elements/Element.h"
#include "engine/elements/PointerDrag.h"

/// A part of a screen that scrolls. The look holds the flickable area and the content that templates put into it.
class ScrollElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* area READ Area WRITE SetArea)
    Q_PROPERTY(QQuickItem* content MEMBER content)
    Q_PROPERTY(double beginning MEMBER beginning)
public:
    explicit ScrollElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> Scrolled;

    /// How far the content is scrolled, in units, from its beginning: the upper edge, and the right one of a row that
    /// is read from there.
    QPointF Position() const;
    void SetPosition(QPointF position);
    QSizeF ContentSize() const;
    /// Scrolls no further than needed to show the whole item.
    void Reveal(const QQuickItem* item);
    void SetScrollable(bool value);

    // Scrolls with a finger that lies on something else, for example on a card that was not meant to be picked up.
    void BeginDrag(const PointerDrag& pointer);
    void Drag(const PointerDrag& pointer);
    /// It rolls on as fast as the finger left it.
    void EndDrag(const PointerDrag& pointer);

    QQuickItem* Area() const { return area; }
    void SetArea(QQuickItem* item);
    /// Where rows go.
    QQuickItem* Content() const { return content; }

protected:
    /// An ordinary mouse has a wheel for up and down alone: over a row it turns the row, until that ends.
    void wheelEvent(QWheelEvent* event) override;

private Q_SLOTS:
    void OnMoved() { Scrolled.Raise(); }

private:
    /// As the flickable area counts: always from the left.
    QPointF Offset() const;
    void SetOffset(QPointF offset);
    QPointF FromBeginning(QPointF point) const
    {
        return {beginning > 0 ? beginning - point.x() : point.x(), point.y()};
    }
    QPointF Local(const PointerDrag& pointer) const { return mapFromScene(pointer.Position); }

    QPointer<QQuickItem> area;
    QPointer<QQuickItem> content;
    double beginning = 0; // the offset at which a row begins that is read from the right
    QPointF grip;         // the point of the content that the finger holds
    FingerTrail trail;
};
