#pragma once

#include "engine/motion/Tween.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "ui/shop/ShopElementView.h"

/// One product in a section of the shop. What a tap does is up to the kind of cell.
class ShopCellPresenterBase : public VisualElement
{
    Q_OBJECT
    ELEMENT(ShopElementView, view)
public:
    explicit ShopCellPresenterBase(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(ShopProductPointer product);
    void RefreshAffordability();
    void PlayAttentionPulse(double delay);
    bool MatchesSku(const QString& sku) const { return currentProduct && currentProduct->Sku == sku; }

protected:
    void Bind(const PurchaseAffordability& prices, IAnalyticsReporter& analytics);
    void OnCreated() override;
    /// Another product, or the same one with news.
    virtual void OnProductChanged() {}
    virtual void OnClicked(ShopElementIntent intent) = 0;
    /// Begins the purchase that a tapped button stands for. `contextLabel` is what a question calls the product.
    Task<PurchaseOutcome> Purchase(ShopProductPurchaser& purchaser, ShopElementIntent intent,
                                   const QString& contextLabel);

    ShopProductPointer currentProduct;

private:
    bool CanAffordCoins() const;
    void TrackItemClicked(ShopElementIntent intent);

    const PurchaseAffordability* affordability = nullptr;
    IAnalyticsReporter* reporter = nullptr;
    Tween attentionTween;
    Subscription clicks;
};

/// Sells currencies and other goods.
class ShopElementPresenter : public ShopCellPresenterBase
{
    Q_OBJECT
    QML_ELEMENT
public:
    struct Services
    {
        const PurchaseAffordability& affordability;
        IAnalyticsReporter& reporter;
        ShopProductPurchaser& purchaser;
        ICurrencyGainEffect& gains;
        IToastService& toasts;
    };
    explicit ShopElementPresenter(QQuickItem* parent = nullptr) : ShopCellPresenterBase(parent) {}
    void Bind(const Services& value);

protected:
    void OnClicked(ShopElementIntent intent) override;

private:
    Task<> BuyAsync(Task<PurchaseOutcome> purchase, ShopProductPointer product, QString thanks);

    std::optional<Services> services;
};
