/*
 * A plain snapshot of level, XP and costs, filled from the training tables.
 */
#pragma once

#include "services/cards/UniqueAttributes.h"

/// How far a "Training" attribute has come.
struct UpgradeTabState
{
    int CurrentLevel = 0;
    int CurrentXp = 0;
    int XpForNextLevel = 0;
    int CoinsCost = 0;
    int GemsCost = 0;
    int MaxLevel = 0;

    // A state without data counts as the top, since 0 >= 0.
    bool IsMaxLevel() const { return CurrentLevel >= MaxLevel; }
    static UpgradeTabState FromMeta(const TrainingMeta& meta, int currentLevel, int currentXp);
};
