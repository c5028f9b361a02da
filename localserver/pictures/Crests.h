#pragma once

#include "localserver/world/Catalogue.h"

#include <QPainter>

namespace Crests {
/// In a square of 512 units.
void DrawClub(QPainter& painter, const ProClub& club);
void DrawLeague(QPainter& painter, const League& league);
/// In one colour, for dark grounds.
void DrawLeagueInWhite(QPainter& painter, const League& league);

/// A club's cloth over an area: its shirt, or the field of its crest. The painter's clip gives it its shape.
void DrawCloth(QPainter& painter, const ClubLook& look, const QRectF& area);
}
