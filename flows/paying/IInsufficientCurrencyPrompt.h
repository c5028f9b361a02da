#pragma once

#include "engine/tasks/Task.h"
#include "services/currency/Currency.h"

#include <functional>

/// Asked when a price cannot be paid: it offers what is missing for coins, or leads to where it is sold.
class IInsufficientCurrencyPrompt
{
public:
    virtual ~IInsufficientCurrencyPrompt() = default;
    /// True when `required` can be paid now. `onGoToShop` runs just before the player is taken to the shop.
    virtual Task<bool> ResolveAsync(CurrencyKey key, qint64 required, std::function<void()> onGoToShop = {}) = 0;
    /// Only says what is missing, and leads to the shop.
    virtual Task<> ShowAsync(CurrencyKey key, std::function<void()> onGoToShop = {}) = 0;
};
