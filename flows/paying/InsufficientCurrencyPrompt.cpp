/*
 * Settles a shortage of a currency. ResolveAsync quotes the missing amount in coins, offers it,
 * quotes again after the player's yes and converts, round after round, until the price can be
 * paid, he declines or an error is shown. Where there is no quote, ShowAsync says what is missing
 * and leads to the shop if that sells it. Each round reads the balances anew, since they can
 * change while a popup is open.
 */
#include "flows/paying/InsufficientCurrencyPrompt.h"

#include "doors/EconomyPopupModels.h"
#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"
#include "foundation/popups/confirm/Ask.h"
#include "foundation/text/TextUtility.h"
#include "server/errors/ShowError.h"

Task<bool> InsufficientCurrencyPrompt::ResolveAsync(CurrencyKey key, qint64 required, std::function<void()> onGoToShop)
{
    // A second call gets false at once instead of another popup. The hold ends with this
    // coroutine, however the loop ends.
    if (resolving)
        co_return false;
    const Busy::Hold hold = resolving.Begin();
    co_return co_await ResolveLoopAsync(key, required, std::move(onGoToShop));
}

Task<bool> InsufficientCurrencyPrompt::ResolveLoopAsync(CurrencyKey key, qint64 required,
                                                        std::function<void()> onGoToShop)
{
    while (!services.affordability.CanAfford(key, required))
    {
        const std::optional<ConversionQuote> quote = QuoteFor(key, required);
        if (!quote)
        {
            // The answer is false even when he went to the shop.
            co_await ShowAsync(key, std::move(onGoToShop));
            co_return false;
        }
        const bool pays = co_await OfferAsync(*quote);
        if (!pays)
            co_return false;
        if (services.affordability.CanAfford(key, required))
            co_return true;
        // He agreed to a price: when the balance has changed it meanwhile, he is asked again.
        const std::optional<ConversionQuote> now = QuoteFor(key, required);
        // With 50 coins shown and 60 asked now, nothing is converted and the next round offers 60.
        if (!now || now->CoinCost != quote->CoinCost)
            continue;
        // The mini shop is told the whole cost in coins, not the gap. Whatever he does there, the
        // next round starts from the balances, so he may see the offer again and can decline it.
        if (!services.affordability.CanAfford(CurrencyKey::Coin, now->CoinCost))
        {
            co_await services.popups.ShowAsync(MiniShopPopupBuilder().SetRequiredCoins(now->CoinCost).Build());
            continue;
        }
        const Result<> converted = co_await ConvertAsync(*now);
        // Doesn't give true by itself: the loop's condition decides by the wallet.
        if (converted.IsSuccess())
            continue;
        if (converted.Error().Key == "economy.insufficient_funds")
            continue; // The balances have come anew, and with them another price.
        ShowError(services.toasts, converted.Error());
        co_return false;
    }
    co_return true;
}

std::optional<ConversionQuote> InsufficientCurrencyPrompt::QuoteFor(CurrencyKey key, qint64 required)
{
    const CurrencyDefinition* definition = services.catalog.TryGet(key);
    const CurrencyAmount* balance = definition ? services.wallet.Current()->TryGet(definition->Key) : nullptr;
    // With 100 required and 30 in the wallet, 70 are quoted. A currency without a definition or a
    // balance counts as 0, so all 100 are.
    return services.rates.TryQuote(key, required - (balance ? balance->Value : 0));
}

Task<bool> InsufficientCurrencyPrompt::OfferAsync(ConversionQuote quote)
{
    const CurrencyDefinition* definition = services.catalog.TryGet(quote.Currency);
    // Shared with the popup's callback, and still false when the popup closes without a payment.
    const auto pays = std::make_shared<bool>(false);
    const DataModelPointer offer = InsufficientBalancePopupBuilder()
                                       .SetQuote(quote)
                                       .SetCurrencyIcon(definition ? definition->Icon : QString())
                                       .OnPay([pays] { *pays = true; })
                                       .Build();
    co_await services.popups.ShowAsync(offer);
    services.logger.Info(QStringLiteral("[InsufficientCurrency] %1 short %2, quoted %3 coin (pay=%4).")
                             .arg(EnumName(quote.Currency), QString::number(quote.Shortfall),
                                  QString::number(quote.CoinCost), TrueOrFalse(*pays)));
    co_return *pays;
}

Task<Result<>> InsufficientCurrencyPrompt::ConvertAsync(ConversionQuote quote)
{
    const std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet});
    // Another payment holds the turn, and the loop ends with this failure.
    if (!turn)
        co_return Result<>::Fail({});
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<> converted = co_await services.wallet.ConvertAsync(std::move(quote), {});
    // A refusal refreshes the wallet, too, since the loop quotes from it next. After a network
    // failure the refresh is left out.
    if (!converted.Error().IsNetwork())
        co_await turn->RefreshAsync();
    co_return converted;
}

Task<> InsufficientCurrencyPrompt::ShowAsync(CurrencyKey key, std::function<void()> onGoToShop)
{
    const QString message = ErrorCatalog::ToMessage(services.affordability.InsufficientError(key));
    const CurrencyDefinition* definition = services.catalog.TryGet(key);
    const bool isReachable = definition && services.store.HasDestination(definition->Key);
    services.logger.Info(QStringLiteral("[InsufficientCurrency] Blocked on %1 (store reachable=%2).")
                             .arg(EnumName(key), TrueOrFalse(isReachable)));
    if (!isReachable)
    {
        co_await TellAsync(services.popups, TITLE, message, OK_LABEL);
        co_return;
    }
    const bool goes = co_await AskAsync(services.popups, TITLE, message + '\n' + QUESTION, YES_LABEL, NO_LABEL);
    services.logger.Info(
        QStringLiteral("[InsufficientCurrency] %1 prompt closed (goToShop=%2).").arg(EnumName(key), TrueOrFalse(goes)));
    if (!goes)
        co_return;
    if (onGoToShop)
        onGoToShop();
    // The definition can't be null here: without one `isReachable` is false and the method has
    // returned.
    co_await services.store.GoToAsync(definition->Key, QStringLiteral("InsufficientBalanceRedirect"));
}

void CurrencyNavigationInstaller::InstallBindings(Container& container)
{
    container.Single<CurrencyStoreNavigator>(&Wire<CurrencyStoreNavigator>);
    container.Single<InsufficientCurrencyPrompt>(&Wire<InsufficientCurrencyPrompt>).As<IInsufficientCurrencyPrompt>();
}
