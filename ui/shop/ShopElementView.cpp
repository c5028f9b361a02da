/*
 * Draws one product and reports which of its buttons was tapped. Setup pushes the product through
 * the badge, image, purchase, expiry and player steps, then emits `shown` once so that the
 * template reads the new values together. The purchase step picks at most one button or the
 * claimed mark, and the list price depends on that choice. The expiry countdown runs only while
 * the item is visible, and is rebuilt from the stored end time whenever visibility changes.
 */
#include "ui/shop/ShopElementView.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/time/UnixTime.h"

void ShopElementView::OnCreated()
{
    // The parameter is `auto` because the icon is a ButtonElement and the others are
    // PurchaseControls. All end in the one Clicked event, told apart by intent.
    const auto tell = [this](auto* button, ShopElementIntent intent) {
        clicks += button->Clicked.Subscribe([this, intent] { Clicked.Raise(intent); });
    };
    // Looked at only here, so a template's icon button must be set before OnCreated runs to be
    // heard.
    if (iconButton)
        tell(iconButton, ShopElementIntent::Icon);
    tell(iap, ShopElementIntent::Iap);
    tell(coin, ShopElementIntent::Coin);
    tell(ad, ShopElementIntent::Ad);
    tell(free, ShopElementIntent::Free);
}

void ShopElementView::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    // Visibility can change while the panel is still null, and RestartExpiry dereferences it.
    if (change == ItemVisibleHasChanged && expirePanelRoot)
        RestartExpiry();
}

void ShopElementView::Setup(const ShopProductPointer& product, bool canAffordCoin)
{
    ApplyBadge(*product);
    titleText->SetText(product->TitleKey);
    // Not awaited: the rest of the cell is filled while the picture is still on its way.
    Forget(imageLoad.LoadWhenSeen(productImage, product->ImageUrl, AssetCategories::ShopProducts, {}));
    ApplyPurchase(*product, canAffordCoin);
    offerExpiresAtUtcMs = product->OfferExpiresAt;
    RestartExpiry();
    ApplyFeaturedPlayers(product);
    currency = product->RewardCurrency;
    // Must stay last. The template's bindings on the badge colour, currency and advert counts are
    // told of changes by this signal alone.
    Q_EMIT shown();
}

ShopElementView::BadgeColor ShopElementView::ParseBadgeColor(const QString& text)
{
    using enum BadgeColor;
    // Accepts a name in any case or the enum's number: "yellow" and "2" both give Yellow. "0", an
    // empty text or an unknown one falls through to None.
    for (const auto& [color, name] : {std::pair(Red, "Red"), std::pair(Yellow, "Yellow"), std::pair(Green, "Green")})
        if (text.compare(QLatin1String(name), Qt::CaseInsensitive) == 0 || text == QString::number(int(color)))
            return color;
    return None;
}

void ShopElementView::ApplyBadge(const ShopProduct& product)
{
    const std::optional<ProductBadge> badge = product.Metadata ? product.Metadata->Badge : std::nullopt;
    badgeRoot->SetActive(badge.has_value());
    badgeColor = badge ? ParseBadgeColor(badge->Color) : BadgeColor::None;
    if (badge)
        badgeTitleText->SetText(badge->Title);
}

void ShopElementView::ApplyPurchase(const ShopProduct& product, bool canAffordCoin)
{
    // Cells are used again, so the previous product's button or claimed mark is cleared before a
    // new one is chosen.
    for (VisualElement* control : std::initializer_list<VisualElement*>{iap, coin, ad, free, claimedRoot})
        control->SetActive(false);
    if (iconButton)
        iconButton->SetInteractable(true);
    const auto offer = [](PurchaseControl* control, const QString& text) {
        control->SetText(text);
        control->SetActive(true);
    };

    // Tested before the purchase type, so a free product gets the free button whatever its type
    // says.
    if (product.IsFree())
        offer(free, QStringLiteral("رایگان"));
    else if (product.PurchaseType == ShopPurchaseType::Coin && product.Purchased.value_or(false))
    {
        claimedRoot->SetActive(true);
        if (iconButton)
            iconButton->SetInteractable(false);
    }
    else if (product.PurchaseType == ShopPurchaseType::Coin)
    {
        offer(coin, PurchaseControl::FormatPrice(product.Price));
        coin->SetAffordable(canAffordCoin);
    }
    else if (product.PurchaseType == ShopPurchaseType::Ad)
    {
        // For adverts the price is the number to watch. With a price of 3 and 1 claimed the button
        // reads 1/3; at 3 claimed the claimed mark replaces it. A price of 1 shows no counter.
        adverts = int(*product.Price);
        seen = product.Claimed.value_or(0);
        if (seen >= adverts)
            claimedRoot->SetActive(true);
        else
            offer(ad, adverts < 2 ? QStringLiteral("دریافت") : QStringLiteral("دریافت  %1/%2").arg(seen).arg(adverts));
    }
    else if (product.PurchaseType == ShopPurchaseType::Iap)
        offer(iap, PurchaseControl::FormatPrice(product.Price));
    // Has to follow the branches above, since it looks at which button they made active.
    ApplyListPrice(product);
}

void ShopElementView::ApplyListPrice(const ShopProduct& product)
{
    // Free and claimed products have none of these three buttons active, so they show no
    // struck-out price even with a discount.
    const bool isShown = product.HasDiscount() && (coin->IsActive() || iap->IsActive() || ad->IsActive());
    listPriceText->SetActive(isShown);
    if (isShown)
        listPriceText->SetText("<s>" + PurchaseControl::FormatPrice(product.ListPrice) + "</s>");
}

void ShopElementView::ApplyFeaturedPlayers(const ShopProductPointer& product)
{
    if (!featuredPlayersView)
        return;
    std::vector<PlayerCardPointer> players;
    for (const PlayerCardModel& player : product->FeaturedPlayers)
        players.emplace_back(product, &player); // Lives as long as its product.
    featuredPlayersView->Render(players, MaxFeaturedPlayers);
}

void ShopElementView::RestartExpiry()
{
    // Drops the old subscriptions before the timer that they listen to.
    expiry.Clear();
    expireTimer.reset();
    const qint64 remaining = offerExpiresAtUtcMs ? UnixTime::RemainingMs(*offerExpiresAtUtcMs) : 0;
    // A product without an end time counts as 0 ms left, so it hides the panel just like an
    // expired offer.
    expirePanelRoot->SetActive(remaining > 0);
    // A hidden cell runs no timer; itemChange calls this again when it appears, and the time left
    // is then worked out afresh from the end time.
    if (remaining < 1 || !isVisible())
        return;
    expireTimer.emplace(std::chrono::milliseconds(remaining));
    expiry += expireTimer->OnTick.Subscribe([this](CountdownTimer::Duration left) {
        timerText->SetText(CountdownTimer::Format(left, TimeFormat::Humanized, true));
    });
    expiry += expireTimer->OnCompleted.Subscribe([this] { expirePanelRoot->SetActive(false); });
    // Started only after both subscriptions are in place, so neither misses an event.
    expireTimer->Start();
}
