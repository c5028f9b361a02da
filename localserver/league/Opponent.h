#pragma once

#include "localserver/world/Club.h"

/// A club of the catalogue as it takes the field.
struct Opponent
{
    /// By its index in the catalogue.
    static const Opponent& Of(int club);

    const ProClub* club;
    int formation;
    std::vector<const CatalogueCard*> eleven; // by slot
    int strength;
};
