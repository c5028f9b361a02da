/*
 * Declares the view that a shop cell fills with Setup and listens to through Clicked. What the
 * template needs for its looks is exposed as properties that share the one signal `shown`, so a
 * single emission refreshes them all. Affordability can be changed later without a new Setup. The
 * end time of the offer outlives its timer, which lets the countdown stop and start with
 * visibility.
 */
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
    // For the template's looks.
    Q_PROPERTY(BadgeColor badgeColor MEMBER badgeColor NOTIFY shown)
    Q_PROPERTY(QString currency MEMBER currency NOTIFY shown) // that it brings; empty for packs
    Q_PROPERTY(QColor packColor READ PackColor WRITE SetPackColor NOTIFY shown)
    Q_PROPERTY(int adverts MEMBER adverts NOTIFY shown) // that it takes
    Q_PROPERTY(int seen MEMBER seen NOTIFY shown)
    // Not every cell has these.
    Q_PROPERTY(ButtonElement* iconButton MEMBER iconButton)
    Q_PROPERTY(FeaturedPlayersView* featuredPlayersView MEMBER featuredPlayersView)
public:
    // The numbers are part of the input format: ParseBadgeColor also accepts them as text, so
    // changing one changes which badges match.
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

    // May be called again for another product. The product must not be null, as it is dereferenced
    // at once.
    void Setup(const ShopProductPointer& product, bool canAffordCoin);
    // Touches only the coin button's look, so a change of balance does not reload the picture or
    // restart the countdown.
    void SetCoinAffordable(bool canAfford) { coin->SetAffordable(canAfford); }
    QColor PackColor() const { return packColor; }
    void SetPackColor(const QColor& color)
    {
        packColor = color;
        // Setup does not set this colour, so the setter has to notify by itself.
        Q_EMIT shown();
    }
    static BadgeColor ParseBadgeColor(const QString& text);

Q_SIGNALS:
    void shown();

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
    QString currency;
    QColor packColor = Qt::transparent;
    // Written only for products paid with adverts. The button shows a counter from 2 upwards.
    int adverts = 1;
    int seen = 0;
    ButtonElement* iconButton = nullptr;
    FeaturedPlayersView* featuredPlayersView = nullptr;
    ImageLoadHandle imageLoad;
    // Empty while the cell is hidden or the offer has no time left.
    std::optional<CountdownTimer> expireTimer;
    // Kept apart from the timer, so that RestartExpiry can rebuild it when the cell is seen again.
    std::optional<qint64> offerExpiresAtUtcMs;
    // Cleared at each restart of the countdown, and therefore separate from `clicks`, which is
    // filled once in OnCreated.
    Subscriptions expiry;
    Subscriptions clicks;
};
