#pragma once

#include "foundation/blur/BlurredBackdrop.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/ViewBase.h"
#include "services/shop/ShopProduct.h"
#include "ui/common/shop/PurchaseControl.h"
#include "ui/packs/preview/PackTearAnimator.h"

/// One pack in a room of its own colour, with the one button that gets it, or waiting to be torn open.
class PackPreviewPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, packNameText)
    ELEMENT(TextElement, descriptionText)
    ELEMENT(ImageElement, packImage)
    ELEMENT(QQuickItem, packIconRect)
    ELEMENT(QQuickItem, packShadow)
    ELEMENT(BackgroundBlur, backgroundBlur)
    ELEMENT(PackTearAnimator, tearAnimator)
    ELEMENT(QQuickItem, captions) // Words and buttons: they step back while the pack tears.
    ELEMENT(ButtonElement, infoButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(VisualElement, messageObject)
    ELEMENT(PurchaseControl, coin)
    ELEMENT(PurchaseControl, money)
    ELEMENT(PurchaseControl, ad)
    ELEMENT(PurchaseControl, free)
    ELEMENT(TextElement, listPriceText)
    Q_PROPERTY(QColor defaultTintColor MEMBER defaultTintColor)
    Q_PROPERTY(double floatAmplitude MEMBER floatAmplitude)
    Q_PROPERTY(double floatPeriod MEMBER floatPeriod)
    // For the template.
    Q_PROPERTY(QColor previewTint MEMBER previewTint NOTIFY changed)
    Q_PROPERTY(int adverts MEMBER adverts NOTIFY changed)
    Q_PROPERTY(int seenAdverts MEMBER seenAdverts NOTIFY changed)
public:
    explicit PackPreviewPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<> CoinClicked;
    Event<> MoneyClicked;
    Event<> AdClicked;
    Event<> FreeClicked;
    Event<> BackClicked;
    Event<> InfoClicked;
    Event<> PackTapped;
    Event<> TearCompleted;

    void SetPackName(const QString& text) { packNameText->SetText(text); }
    void SetDescription(const QString& text) { descriptionText->SetText(text); }
    /// Ends when the picture is there, or will not come.
    Task<> SetImage(const QString& url);
    void ApplyTint(std::optional<QColor> color);
    void ShowOwnedMessage();
    /// Shows the one way to get this product.
    void ApplyPurchase(const ShopProduct& product, bool canAffordCoin);
    void SetCoinAffordable(bool canAfford) { coin->SetAffordable(canAfford && !coinPurchaseSettled); }
    void SetIconInteractable(bool value) { tearAnimator->SetInteractable(value); }
    void SetBackInteractable(bool value) { backButton->SetInteractable(value); }
    void PlayBackgroundBlur() { backgroundBlur->PlayIn(); }
    void PlayTear();
    /// The pack is whole, and hangs in the air.
    void PutPackBack();

Q_SIGNALS:
    void changed();

protected:
    void OnCreated() override;

private:
    void HideOffers();
    void ApplyListPrice(const ShopProduct& product);
    void StartIdleFloat();

    QColor defaultTintColor = Qt::white;
    double floatAmplitude = 20;
    double floatPeriod = 2.4; // seconds, up and down
    QColor previewTint = Qt::white;
    int adverts = 1;
    int seenAdverts = 0;
    bool coinPurchaseSettled = false; // bought already
    ImageLoadHandle imageLoad;
    Sequence idleFloat = Sequence::None();
    Tween captionFade;
    Subscriptions clicks;
};
