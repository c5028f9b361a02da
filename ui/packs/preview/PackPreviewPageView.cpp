/*
 * Draws the preview page and turns the clicks on its controls into events for the presenter.
 * ShowOwnedMessage and ApplyPurchase both begin by hiding the offers, so either may follow the
 * other without leaving a stale button. The pack floats until a drag pauses it. PlayTear dims the
 * captions and starts the tear, and PutPackBack undoes all of that for the next opening.
 */
#include "ui/packs/preview/PackPreviewPageView.h"

#include "foundation/images/AssetCategories.h"

void PackPreviewPageView::OnCreated()
{
    const auto tell = [this](auto* button, Event<>& event) {
        clicks += button->Clicked.Subscribe([&event] { event.Raise(); });
    };
    tell(coin, CoinClicked);
    tell(money, MoneyClicked);
    tell(ad, AdClicked);
    tell(free, FreeClicked);
    tell(backButton, BackClicked);
    tell(infoButton, InfoClicked);
    tell(tearAnimator, PackTapped);
    clicks += tearAnimator->Torn.Subscribe([this] { TearCompleted.Raise(); });
    clicks += tearAnimator->DragStarted.Subscribe([this] { idleFloat.Pause(); });
    StartIdleFloat();
}

Task<> PackPreviewPageView::SetImage(const QString& url)
{
    // Clears away the halves of the earlier pack before the new picture is asked for.
    tearAnimator->ResetVisual();
    return imageLoad.Load(packImage, url, AssetCategories::ShopProducts, {});
}

void PackPreviewPageView::ApplyTint(std::optional<QColor> color)
{
    previewTint = color.value_or(defaultTintColor);
    Q_EMIT changed();
}

void PackPreviewPageView::HideOffers()
{
    for (VisualElement* offer : std::initializer_list<VisualElement*>{coin, money, ad, free, listPriceText})
        offer->SetActive(false);
}

void PackPreviewPageView::ShowOwnedMessage()
{
    HideOffers();
    messageObject->SetActive(true);
}

void PackPreviewPageView::ApplyPurchase(const ShopProduct& product, bool canAffordCoin)
{
    HideOffers();
    messageObject->SetActive(false);
    // Has to be set before SetCoinAffordable is called below, which reads it: a coin offer already
    // bought is not shown as affordable, however full the wallet.
    coinPurchaseSettled = product.Purchased.value_or(false);
    const auto offer = [](PurchaseControl* control, const QString& text) {
        control->SetText(text);
        control->SetActive(true);
    };
    // Being free goes before the purchase type, and ends here without a list price.
    if (product.IsFree())
        return offer(free, QStringLiteral("رایگان"));
    switch (product.PurchaseType)
    {
    case ShopPurchaseType::Coin:
        offer(coin, PurchaseControl::FormatPrice(product.Price));
        SetCoinAffordable(canAffordCoin);
        coin->SetInteractable(!coinPurchaseSettled);
        break;
    case ShopPurchaseType::Ad:
        // For adverts the price is the number to watch. With a price of 3 and 1 claimed the button
        // reads 1/3 and can be pressed; at 3/3 it cannot. A price of 1, or none, gives the label
        // without a count.
        adverts = int(product.Price.value_or(1));
        seenAdverts = product.Claimed.value_or(0);
        Q_EMIT changed();
        offer(ad,
              adverts < 2 ? QStringLiteral("دریافت") : QStringLiteral("دریافت  %1/%2").arg(seenAdverts).arg(adverts));
        ad->SetInteractable(seenAdverts < adverts); // Nobody watches a film for what he has had already.
        break;
    case ShopPurchaseType::Iap:
        offer(money, PurchaseControl::FormatPrice(product.Price));
        break;
    case ShopPurchaseType::Free:
    case ShopPurchaseType::Unknown:
        break;
    }
    ApplyListPrice(product);
}

void PackPreviewPageView::ApplyListPrice(const ShopProduct& product)
{
    // Looks at which offer is active, so it has to come after the switch has shown one.
    if (!product.HasDiscount() || !(coin->IsActive() || money->IsActive() || ad->IsActive()))
        return;
    listPriceText->SetText("<s>" + PurchaseControl::FormatPrice(product.ListPrice) + "</s>");
    listPriceText->SetActive(true);
}

void PackPreviewPageView::StartIdleFloat()
{
    constexpr double shadowAtTheTop = 0.9;
    idleFloat = Sequence();
    // Half a period takes the pack up and the other half brings it back: 1.2 seconds each for a
    // period of 2.4. The shadow shrinks to 0.9 in step with the rise.
    idleFloat.Insert(
        0, Tween::Offset(packIconRect, {0, -floatAmplitude}, floatPeriod / 2).SetEase(QEasingCurve::InOutSine));
    idleFloat.Insert(0, Tween::Scale(packShadow, shadowAtTheTop, floatPeriod / 2).SetEase(QEasingCurve::InOutSine));
    idleFloat.SetLoops(0, LoopKind::BackAndForth).SetLink(this).SetPausesWhileHidden();
}

void PackPreviewPageView::PlayTear()
{
    constexpr double hushed = 0.35;
    captionFade.Kill();
    // The message only turns transparent and stays active, so PutPackBack has just the opacity to
    // restore.
    captionFade = Sequence().Join(Tween::Opacity(captions, hushed, 0.2)).Join(Tween::Opacity(messageObject, 0, 0.1));
    tearAnimator->Tear();
}

void PackPreviewPageView::PutPackBack()
{
    // Ended first, since a fade still running would overwrite the opacities set below.
    captionFade.Kill();
    captions->setOpacity(1);
    messageObject->setOpacity(1);
    tearAnimator->ResetVisual();
    idleFloat.Resume();
}
