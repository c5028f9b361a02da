#pragma once

#include "services/economy/WalletService.h"

/// Everything with a price asks here first.
class PurchaseAffordability
{
public:
    PurchaseAffordability(const CurrencySpendGuard& guard, const CurrencyCatalog& catalog)
        : guard(guard), catalog(catalog)
    {
    }
    bool CanAfford(CurrencyKey key, qint64 amount) const { return guard.CanAfford(key, amount); }
    bool WouldExceedCap(CurrencyKey key, qint64 amount) const { return guard.WouldExceedCap(key, amount); }
    GameServerError InsufficientError(CurrencyKey key) const;
    GameServerError CapExceededError(CurrencyKey key) const;

private:
    GameServerError Refusal(const char* errorKey, const QString& debugMessage, CurrencyKey key) const;
    const CurrencySpendGuard& guard;
    const CurrencyCatalog& catalog;
};

/// Keeps a screen's prices in step with the balances. Each screen has its own.
class AffordabilityBinder
{
public:
    AffordabilityBinder(const PurchaseAffordability& affordability, ICurrencySource& wallet)
        : affordability(affordability), wallet(wallet)
    {
    }
    /// Tells whether the price can be paid, now and after every change.
    void Bind(CurrencyKey key, qint64 amount, std::function<void(bool)> apply);
    /// Only after changes.
    void BindRefresh(std::function<void()> refresh);
    void Clear() { bindings.clear(); }
    void Dispose();

private:
    void Add(std::function<void()> refresh);
    const PurchaseAffordability& affordability;
    ICurrencySource& wallet;
    std::vector<std::function<void()>> bindings;
    Subscription changes;
    bool isSubscribed = false;
};
