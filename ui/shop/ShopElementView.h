#pragma once

#include "engine/elements/ImageElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/time/CountdownTimer.h"
#include "services/shop/ShopProduct.h"
#include "ui/common/FeaturedPlayersView.h"
#include "ui/common/shop/PurchaseControl.h"

/// The face of one product: picture, badge, price and how long it is on sale.
class ShopElementView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, badgeRoot)
    ELEMENT(TextElement, badgeTitleText)
    ELEMENT(TextElement, titleText)
    ELEMENT(ImageElement, productImage)
    ELEMENT(PurchaseControl, iap)
    ELEMENT(PurchaseControl, coin)
    ELEMENT(PurchaseControl, ad)
    ELEMENT(PurchaseControl, free)
    ELEMENT(VisualElement, claimedRoot)
    ELEMENT(TextElement, listPriceText)
    ELEMENT(VisualElement, expirePanelRoot)
    ELEMENT(TextElement, timerText)
    Q_PROPERTY(BadgeColor badgeColor MEMBER badgeColor NOTIFY badgeColorChanged)
    // Not every cell has these.
    Q_PROPERTY(ButtonElement* iconButton MEMBER iconButton)
    Q_PROPERTY(FeaturedPlayersView* featuredPlayersView MEMBER featuredPlayersView)
public:
    enum class BadgeColor
    {
        None = 0,
        Red = 1,
        Yellow = 2,
        Green = 3,
    };
    Q_ENUM(BadgeColor)
    static constexpr int MaxFeaturedPlayers = 4;

    explicit ShopElementView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<ShopElementIntent> Clicked;

    void Setup(const ShopProductPointer& product, bool canAffordCoin);
    void SetCoinAffordable(bool canAfford) { coin->SetAffordable(canAfford); }
    static BadgeColor ParseBadgeColor(const QString& text);

Q_SIGNALS:
    void badgeColorChanged();

protected:
    void OnCreated() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void ApplyBadge(const ShopProduct& product);
    void ApplyPurchase(const ShopProduct& product, bool canAffordCoin);
    void ApplyListPrice(const ShopProduct& product);
    void ApplyFeaturedPlayers(const ShopProductPointer& product);
    void RestartExpiry();

    BadgeColor badgeColor = BadgeColor::None;
    ButtonElement* iconButton = nullptr;
    FeaturedPlayersView* featuredPlayersView = nullptr;
    ImageLoadHandle imageLoad;
    std::optional<CountdownTimer> expireTimer;
    std::optional<qint64> offerExpiresAtUtcMs;
    Subscriptions expiry;
    Subscriptions clicks;
};
