#pragma once

#include "ui/common/squad/SquadPlayerElement.h"

/// The cards that a board, a bench or a list shows. Empty places have none.
template <class Card = SquadPlayerElement>
std::vector<Card*> CardsIn(const QQuickItem* place)
{
    std::vector<Card*> cards;
    for (QQuickItem* item : place->childItems())
        if (auto* card = qobject_cast<Card*>(item); card && card->isVisible() && card->CardId())
            cards.push_back(card);
    return cards;
}

/// That of one man, or the first without an id; nothing while it isn't there.
inline SquadPlayerElement* CardIn(const QQuickItem* place, int id = 0)
{
    for (SquadPlayerElement* card : CardsIn(place))
        if (!id || card->CardId() == id)
            return card;
    return nullptr;
}
