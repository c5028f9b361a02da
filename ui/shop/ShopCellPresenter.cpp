/*
 * Keeps one shop cell in step with its product and turns taps on its buttons into purchases. A
 * cell is bound to its services first and then filled by Setup, which may run again with another
 * product. The view's clicks arrive as intents; each is offered to analytics and then to
 * OnClicked, which the kind of cell defines. ShopElementPresenter starts the matching purchase
 * there and, except for store purchases, waits for the outcome to show thanks and rewards.
 */
#include "ui/shop/ShopCellPresenter.h"

#include "engine/container/Container.h"

// Keeps only the addresses, so both objects must outlive the cell. Must run before Setup, which
// already asks `affordability` about the price.
void ShopCellPresenterBase::Bind(const PurchaseAffordability& prices, IAnalyticsReporter& analytics)
{
    affordability = &prices;
    reporter = &analytics;
}

void ShopCellPresenterBase::OnCreated()
{
    // Tracks before OnClicked, so the tap is on record before any purchase begins.
    clicks = view->Clicked.Subscribe([this](ShopElementIntent intent) {
        TrackItemClicked(intent);
        OnClicked(intent);
    });
}

void ShopCellPresenterBase::Setup(ShopProductPointer product)
{
    // Stored first, because CanAffordCoins reads the price from `currentProduct`. OnProductChanged
    // comes last and finds the view already filled.
    currentProduct = std::move(product);
    view->Setup(currentProduct, CanAffordCoins());
    OnProductChanged();
}

bool ShopCellPresenterBase::CanAffordCoins() const
{
    // A product without a price counts as costing 0 coins.
    return affordability->CanAfford(CurrencyKey::Coin, currentProduct->Price.value_or(0));
}

void ShopCellPresenterBase::RefreshAffordability()
{
    // A cell that has not been filled yet has no product, and CanAffordCoins would dereference
    // null.
    if (currentProduct)
        view->SetCoinAffordable(CanAffordCoins());
}

void ShopCellPresenterBase::PlayAttentionPulse(double delay)
{
    // A pulse cut off halfway leaves the cell at some other scale, so it goes back to 1 before the
    // next punch starts from there.
    attentionTween.Kill();
    setScale(1);
    attentionTween = Tween::PunchScale(this, 0.12, 0.35, {1, 0.5}).SetDelay(delay);
}

void ShopCellPresenterBase::TrackItemClicked(ShopElementIntent intent)
{
    if (intent == ShopElementIntent::Icon)
        return;
    // The icon has been ruled out above, so whatever is not money, coins or an advert is reported
    // as "free".
    const char* const way = intent == ShopElementIntent::Iap    ? "iap"
                            : intent == ShopElementIntent::Coin ? "coin"
                            : intent == ShopElementIntent::Ad   ? "ad"
                                                                : "free";
    reporter->Track(AnalyticsEventBuilder("shop_item_click", AnalyticsCategory::Progression)
                        .With("progression01", "Shop")
                        .With("progression02", way)
                        .With("progression03", currentProduct ? currentProduct->Code : QString())
                        .With("status", "start")
                        .Build());
}

Task<PurchaseOutcome> ShopCellPresenterBase::Purchase(ShopProductPurchaser& purchaser, ShopElementIntent intent,
                                                      const QString& contextLabel)
{
    const CancellationToken alive = CancellationToken::Of(this);
    if (intent == ShopElementIntent::Iap)
        return purchaser.BuyWithMoneyAsync(currentProduct, alive);
    if (intent == ShopElementIntent::Coin)
        return purchaser.BuyWithCoinsAsync(currentProduct, contextLabel, alive);
    if (intent == ShopElementIntent::Ad)
        return purchaser.ClaimViaAdAsync(currentProduct, alive);
    // The fallback for every other intent, Icon included. Callers must filter out Icon first, or a
    // tap on the picture would claim the product.
    return purchaser.ClaimFreeAsync(currentProduct, alive);
}

void ShopElementPresenter::Bind(const Services& value)
{
    // Services holds references and cannot be assigned, so emplace builds it anew.
    services.emplace(value);
    ShopCellPresenterBase::Bind(value.affordability, value.reporter);
}

void ShopElementPresenter::OnClicked(ShopElementIntent intent)
{
    // Holds on to the tapped product, since the cell may be given another one while the purchase
    // is running.
    const ShopProductPointer product = currentProduct;
    if (!product || intent == ShopElementIntent::Icon)
        return;
    Task<PurchaseOutcome> purchase = Purchase(services->purchaser, intent, QStringLiteral("این آیتم"));
    if (intent == ShopElementIntent::Iap)
        return Forget(std::move(purchase)); // The screen around this cell hears from the app store itself.
    // Only coins earn a toast. Adverts and free claims pass an empty text, which BuyAsync takes as
    // nothing to say.
    const bool isPaid = intent == ShopElementIntent::Coin;
    Forget(BuyAsync(std::move(purchase), product, isPaid ? QStringLiteral("خرید با موفقیت انجام شد.") : QString()));
}

Task<> ShopElementPresenter::BuyAsync(Task<PurchaseOutcome> purchase, ShopProductPointer product, QString thanks)
{
    const PurchaseOutcome outcome = co_await purchase;
    if (outcome.Kind != PurchaseResultKind::Success)
        co_return; // The purchaser has said why.
    if (!thanks.isEmpty())
        services->toasts.Show(thanks, ToastType::Success);
    // The effect needs both a currency and an amount above 0; a product lacking either ends
    // quietly here.
    if (!product->RewardCurrency.isEmpty() && product->TotalReward() > 0)
        services->gains.Play(product->RewardCurrency, product->TotalReward(), this);
}
