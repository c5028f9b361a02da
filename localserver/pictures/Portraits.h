#pragma once

#include "localserver/world/Catalogue.h"

#include <QPainter>

namespace Portraits {
/// The drawing of a player's head; nobody else has it. Empty for a stranger.
QString FaceOf(int cardId);
/// A player in his club's shirt, in an area of 400 × 600 units.
void Draw(QPainter& painter, const CatalogueCard& card);
}
