#pragma once

#include <QPointF>

class QQuickItem;

/// Where cards of one kind can be dragged.
template <class Card>
class ICardDragArea
{
public:
    virtual ~ICardDragArea() = default;
    /// Holds the card that is in the finger's hand, above everything else.
    virtual QQuickItem* DragRoot() = 0;
    virtual void DragOver(Card& card, QPointF scenePosition) = 0;
    /// True when something there takes the card.
    virtual bool TryDrop(Card& card, QPointF scenePosition) = 0;
};
