/*
 * Gives one of three colours for an energy band; green and amber are asked for by name, and every
 * other band gets red.
 */
#pragma once

#include "services/cards/PlayerCondition.h"

#include <QColor>

/// What a card's energy bar is coloured with.
struct EnergyBarPalette
{
    QColor high = QColor::fromRgbF(0.388f, 0.627f, 0.196f);
    QColor mid = QColor::fromRgbF(0.941f, 0.722f, 0);
    QColor low = QColor::fromRgbF(0.98f, 0, 0);

    QColor ColorFor(EnergyBand band) const
    {
        return band == EnergyBand::High ? high : band == EnergyBand::Mid ? mid : low;
    }
};
