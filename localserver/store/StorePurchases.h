#pragma once

#include "localserver/core/Procedures.h"

/// What was paid for at the app store, and whether it was delivered.
class StorePurchases
{
public:
    /// Delivers what was paid and looked at some minutes ago, but never asked for: the game died on the way.
    static void DeliverForgotten(Call& call);
};
