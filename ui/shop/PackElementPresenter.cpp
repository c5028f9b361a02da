/*
 * Handles clicks on a pack for sale: the icon leads to its details, any other intent starts a
 * purchase. PurchaseThenOpenAsync waits for the outcome, then confirms a bundle with a toast or
 * hands another pack to the launcher. Bind has to come before products and clicks, since both
 * handlers read what it stores.
 */
#include "ui/shop/PackElementPresenter.h"

void PackElementPresenter::Bind(const Services& value, std::function<CancellationToken()> seen)
{
    whileSeen = std::move(seen);
    services.emplace(value);
    ShopCellPresenterBase::Bind(value.affordability, value.reporter);
}

void PackElementPresenter::OnProductChanged()
{
    const std::optional<ProductColors>& colors = currentProduct->Colors;
    view->SetPackColor(services->colors.Resolve(colors ? colors->Preview : QString()).value_or(Qt::transparent));
}

void PackElementPresenter::OnClicked(ShopElementIntent intent)
{
    const ShopProductPointer product = currentProduct;
    if (!product)
        return;
    if (intent == ShopElementIntent::Icon)
        return ShowDetails();
    // Taken at the click, so leaving the tab during the purchase still counts when the player has
    // returned before it ends.
    const CancellationToken seen = whileSeen();
    Forget(PurchaseThenOpenAsync(Purchase(services->purchaser, intent, QStringLiteral("این بسته")), product, seen));
}

void PackElementPresenter::ShowDetails()
{
    const bool isBundle = currentProduct->Action == ShopProduct::GRANT_BUNDLE_ACTION;
    if (isBundle && services->screens.Has(PackInfoPopupDataModel::ADDRESS))
        Forget(services->popups.ShowAsync(std::make_shared<PackInfoPopupDataModel>(currentProduct)));
    else if (!isBundle && services->screens.Has(PackPreviewPageDataModel::ADDRESS))
        Forget(services->pages.ShowAsync(std::make_shared<PackPreviewPageDataModel>(currentProduct)));
}

Task<> PackElementPresenter::PurchaseThenOpenAsync(Task<PurchaseOutcome> purchase, ShopProductPointer product,
                                                   CancellationToken seen)
{
    const PurchaseOutcome outcome = co_await purchase;
    if (outcome.Kind != PurchaseResultKind::Success)
        co_return; // The purchaser has said why.
    // A player who has left is spared the loading cover and the wait of 500 / 1000.0 = 0.5
    // seconds; the steps after it run either way.
    if (!seen.IsCancelled())
    {
        const LoadingHandle loading = co_await services->loading.ShowAsync();
        co_await FrameLoop::Current().Delay(OpenAfterPurchaseDelayMS / 1000.0, CancellationToken::Of(this));
    }
    if (product->Action == ShopProduct::GRANT_BUNDLE_ACTION)
        services->toasts.Show(QStringLiteral("خرید با موفقیت انجام شد."), ToastType::Success);
    else if (services->launcher)
        co_await services->launcher->OpenAsync(product, seen);
}
