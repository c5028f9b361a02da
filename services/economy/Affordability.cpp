/*
 * Builds the errors for purchases refused on the client, and reruns a screen's price checks when
 * balances change. The binder subscribes to the wallet with its first binding and then runs its
 * callbacks in the order they were added.
 */
#include "services/economy/Affordability.h"

#include "engine/log/EnumName.h"

GameServerError PurchaseAffordability::InsufficientError(CurrencyKey key) const
{
    return Refusal("client.insufficient_currency", "insufficient " + EnumName(key), key);
}

GameServerError PurchaseAffordability::CapExceededError(CurrencyKey key) const
{
    return Refusal("client.currency_cap_exceeded", EnumName(key) + " cap exceeded", key);
}

GameServerError PurchaseAffordability::Refusal(const char* errorKey, const QString& debugMessage, CurrencyKey key) const
{
    // Without a definition the enum's name stands in for the display name.
    const CurrencyDefinition* definition = catalog.TryGet(key);
    return GameServerError(QString::fromLatin1(errorKey), GameServerError::CODE_CLIENT, debugMessage,
                           {{"currency", definition ? definition->DisplayName : EnumName(key)}});
}

void AffordabilityBinder::Bind(CurrencyKey key, qint64 amount, std::function<void(bool)> apply)
{
    const auto refresh = [this, key, amount, apply = std::move(apply)] { apply(affordability.CanAfford(key, amount)); };
    Add(refresh);
    refresh();
}

void AffordabilityBinder::BindRefresh(std::function<void()> refresh)
{
    Add(std::move(refresh));
}

void AffordabilityBinder::Add(std::function<void()> refresh)
{
    if (!std::exchange(isSubscribed, true))
        changes = wallet.Changed().Subscribe([this](const CurrencyState&) {
            // By index: a callback may bind more.
            for (std::size_t i = 0; i < bindings.size(); ++i)
            {
                // A copy, since a callback that binds or clears could otherwise destroy the
                // function while it runs.
                const std::function<void()> refresh = bindings[i];
                refresh();
            }
        });
    bindings.push_back(std::move(refresh));
}

void AffordabilityBinder::Dispose()
{
    changes.Detach();
    // Lets a later binding subscribe again. `Clear` alone keeps the subscription.
    isSubscribed = false;
    Clear();
}
