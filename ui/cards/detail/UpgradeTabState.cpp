/*
 * Turns the training tables and a level into the plain numbers a view can show.
 */
#include "ui/cards/detail/UpgradeTabState.h"

#include <algorithm>

UpgradeTabState UpgradeTabState::FromMeta(const TrainingMeta& meta, int currentLevel, int currentXp)
{
    const int last = int(meta.XpPerLevel.size()) - 1;
    // Level 1 reads row 0 and level 3 row 2. A level past the table reads the last row, and an
    // empty list gives 0.
    const auto row = std::size_t(std::clamp(currentLevel - 1, 0, std::max(last, 0)));
    const auto at = [row](const std::vector<int>& list) { return row < list.size() ? list[row] : 0; };
    return {.CurrentLevel = currentLevel,
            .CurrentXp = currentXp,
            .XpForNextLevel = at(meta.XpPerLevel),
            .CoinsCost = at(meta.XpBoostCostPerLevel.Coins),
            .GemsCost = at(meta.XpBoostCostPerLevel.Gems),
            .MaxLevel = meta.MaxLevel};
}
