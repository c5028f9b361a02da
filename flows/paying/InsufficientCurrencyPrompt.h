#pragma once

#include "engine/tasks/Busy.h"
#include "flows/paying/CurrencyStoreNavigator.h"
#include "flows/paying/IInsufficientCurrencyPrompt.h"
#include "foundation/screens/Everyday.h"
#include "services/economy/Affordability.h"

/// Turns a shortfall into a way forward. What coins can buy is offered for coins, and coins for money when they are
/// short too; for all else the player is led to the store.
class InsufficientCurrencyPrompt : public IInsufficientCurrencyPrompt
{
public:
    static inline const QString TITLE = QStringLiteral("موجودی کافی نیست");
    static inline const QString QUESTION = QStringLiteral("برای تهیه آن به فروشگاه برویم؟");
    static inline const QString YES_LABEL = QStringLiteral("برو به فروشگاه");
    static inline const QString NO_LABEL = QStringLiteral("بی‌خیال");
    static inline const QString OK_LABEL = QStringLiteral("باشه");

    struct Services : Everyday
    {
        CurrencyStoreNavigator& store;
        PurchaseAffordability& affordability;
        const CurrencyCatalog& catalog;
        CurrencyConversionRates& rates;
        WalletService& wallet;
        PaidCalls& paid;
    };
    explicit InsufficientCurrencyPrompt(Services services) : services(services) {}
    ~InsufficientCurrencyPrompt() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// False at once while another question is on the screen.
    Task<bool> ResolveAsync(CurrencyKey key, qint64 required, std::function<void()> onGoToShop = {}) override;
    Task<> ShowAsync(CurrencyKey key, std::function<void()> onGoToShop = {}) override;

private:
    Task<bool> ResolveLoopAsync(CurrencyKey key, qint64 required, std::function<void()> onGoToShop);
    Task<bool> OfferAsync(ConversionQuote quote);
    Task<Result<>> ConvertAsync(ConversionQuote quote);
    std::optional<ConversionQuote> QuoteFor(CurrencyKey key, qint64 required);

    Services services;
    Busy resolving;
    CancellationSource life;
};

struct CurrencyNavigationInstaller
{
    static void InstallBindings(Container& container);
};
