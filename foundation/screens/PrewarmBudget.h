#pragma once

/// How many rows or cards a page makes in each frame while it prepares ahead of its first opening.
struct PrewarmBudget
{
    static constexpr int PER_FRAME = 5;
};
