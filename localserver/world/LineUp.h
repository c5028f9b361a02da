#pragma once

#include "localserver/world/Club.h"

/// Who plays where, and what that is worth.
struct LineUp
{
    int score = 0;
    std::vector<int> cards; // by slot; 0 where nobody is

    /// The strongest of those who may be picked. The captain is among them if he may.
    static LineUp Best(const std::vector<OwnedCard>& cards, const std::vector<Place>& slots, qint64 nowMs);
    static int ScoreOf(const std::vector<OwnedCard>& cards, const std::vector<Place>& slots);
};
