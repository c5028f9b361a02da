#pragma once

#include "localserver/core/Procedures.h"

#include <array>

/// Closed packs belong to a player until he opens them.
class Packs
{
public:
    struct Kind
    {
        QString code; // "PKG_RWD_1"
        QString title;
        Json colors;
        std::array<int, 3> odds; // of bronze, silver and gold, in percent
        QString Picture(const Call& call) const;
    };
    /// Refuses an unknown code.
    static const Kind& Find(const QString& code);
    static void Add(Call& call, const QString& code, int count = 1);
    /// The best players who may be in it.
    static Json FeaturedPlayers(Call& call, const Kind& kind);
};
