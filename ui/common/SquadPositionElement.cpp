/*
 * Puts the position's name into the sprite pattern and tints the icon by whether the position
 * fits.
 */
#include "ui/common/SquadPositionElement.h"

#include "engine/log/EnumName.h"

void SquadPositionElement::Setup(PositionCode category, bool outOfPosition)
{
    categoryIcon->SetSource(categorySprites.arg(EnumName(category)));
    categoryIcon->SetTint(outOfPosition ? outOfPositionColor : inPositionColor);
}
