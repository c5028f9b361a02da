#pragma once

#include "localserver/core/Procedures.h"

/// Chests that grow when they are tapped. How far, and what they hold, is settled when they are given.
class LuckyBoxes
{
public:
    static constexpr int highestLevel = 5;
    /// One in ten ends a level above the promised one.
    static void Give(Call& call, int level);
    /// Of the chests that this call has given.
    static Json NewIds(Call& call);
};
