#include "ui/shop/popups/EnergyPopup.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/KeyAndMessage.h"

const DeclaredScreen<EnergyPopupPresenter> declared;

void EnergyElementView::OnCreated()
{
    clicks += ad->Clicked.Subscribe([this] { Clicked.Raise(ShopElementIntent::Ad); });
    clicks += coin->Clicked.Subscribe([this] { Clicked.Raise(ShopElementIntent::Coin); });
}

void EnergyElementView::Setup(const ShopProduct& product, bool canAffordCoin)
{
    ad->SetActive(false);
    coin->SetActive(false);
    titleText->SetText(product.TitleKey);
    const int used = product.Claimed.value_or(0);
    const bool isSoldOut = product.MaxCount && used >= *product.MaxCount;
    usedCountText->SetText(product.MaxCount ? QStringLiteral("%1/%2").arg(used).arg(*product.MaxCount) : QString());
    PurchaseControl* control = nullptr;
    if (product.PurchaseType == ShopPurchaseType::Coin)
    {
        control = coin;
        coin->SetText(PurchaseControl::FormatPrice(product.Price));
        coin->SetAffordable(canAffordCoin);
    }
    else if (product.PurchaseType == ShopPurchaseType::Ad)
    {
        control = ad;
        ad->SetText(AD_LABEL);
    }
    if (!control)
        return;
    control->SetActive(true);
    control->SetInteractable(!isSoldOut);
}

void EnergyElementPresenter::OnCreated()
{
    clicks = view->Clicked.Subscribe([this](ShopElementIntent intent) {
        if (!currentProduct)
            return;
        if (intent == ShopElementIntent::Coin)
            Forget(ExecuteCoinPurchaseAsync());
        else if (intent == ShopElementIntent::Ad)
            Forget(ExecuteAdClaimAsync());
    });
}

void EnergyElementPresenter::Setup(ShopProductPointer product, const Services& value, Popup around)
{
    services.emplace(value);
    popup = std::move(around);
    currentProduct = std::move(product);
    view->Setup(*currentProduct,
                services->affordability.CanAfford(CurrencyKey::Coin, currentProduct->Price.value_or(0)));
}

Task<> EnergyElementPresenter::ExecuteCoinPurchaseAsync()
{
    const ShopProductPointer product = currentProduct;
    const Task<PurchaseOutcome> purchase = services->purchaser.BuyWithCoinsAsync(
        product, QStringLiteral("انرژی"), CancellationToken::Of(this), false, popup.Close);
    const PurchaseOutcome outcome = co_await purchase;
    if (outcome.Kind == PurchaseResultKind::Success)
        Finish(*product);
}

Task<> EnergyElementPresenter::ExecuteAdClaimAsync()
{
    const ShopProductPointer product = currentProduct;
    const PurchaseOutcome outcome = co_await services->purchaser.ClaimViaAdAsync(product, CancellationToken::Of(this));
    if (outcome.Kind == PurchaseResultKind::Success)
        Finish(*product);
    else if (outcome.Kind == PurchaseResultKind::Progress)
        co_await popup.RefreshShop();
}

void EnergyElementPresenter::Finish(const ShopProduct& product)
{
    if (!product.RewardCurrency.isEmpty() && product.TotalReward() > 0)
        services->gains.Play(product.RewardCurrency, product.TotalReward(), this);
    popup.Close();
}

const QList<EnergyElementPresenter*>& EnergyPopupView::Elements()
{
    if (elements.isEmpty())
        elements = findChildren<EnergyElementPresenter*>();
    return elements;
}

void EnergyPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    if (!services.shop.IsLoaded())
        Render({});
    whileOpen += GetView().closeButton->Clicked.Subscribe([this] { Hide(); });
    // What was bought counts, also when its answer was lost.
    whileOpen += services.shop.Changed.Subscribe([this] { RenderCurrent(); });
    Forget(FetchAsync(UntilClosed()));
}

Task<> EnergyPopupPresenter::FetchAsync(CancellationToken token)
{
    if (services.shop.IsLoaded())
    {
        RenderCurrent();
        co_return;
    }
    LoadingHandle hold = co_await services.loading.ShowAsync();
    token.ThrowIfCancelled();
    const bool isLoaded = co_await services.shop.EnsureLoadedAsync(token);
    if (token.IsCancelled())
        co_return;
    if (!isLoaded)
    {
        services.logger.Error(QStringLiteral("Energy shop fetch failed"));
        hold.Dispose();
        co_await GetView().retry->UntilFreshAsync(services.facts, {Fact::Shop});
        token.ThrowIfCancelled();
    }
    RenderCurrent();
}

Task<> EnergyPopupPresenter::RefreshAsync(CancellationToken token)
{
    if (token.IsCancelled())
        co_return;
    const LoadingHandle hold = co_await services.loading.ShowAsync();
    token.ThrowIfCancelled();
    const Result<ShopSections> refreshed = co_await services.shop.RefreshAsync(token);
    if (token.IsCancelled())
        co_return;
    if (refreshed.IsSuccess())
        RenderCurrent();
    else
        services.logger.Error("Energy shop refresh failed " + KeyAndMessage(refreshed.Error()));
}

void EnergyPopupPresenter::RenderCurrent()
{
    const ShopSections sections = services.shop.GetSections({SectionCode});
    if (!sections.empty())
        Render(sections.begin()->second);
}

void EnergyPopupPresenter::Render(const ShopProducts& products)
{
    const QList<EnergyElementPresenter*>& places = GetView().Elements();
    for (qsizetype i = 0; i < places.size(); ++i)
    {
        const bool isOffered = i < qsizetype(products.size());
        places[i]->SetActive(isOffered);
        if (isOffered)
            places[i]->Setup(products[std::size_t(i)], services.element,
                             {[this, token = UntilClosed()] { return RefreshAsync(token); }, [this] { Hide(); }});
    }
}
