#pragma once

#include "doors/EconomyPopupModels.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "foundation/screens/PopupViewBase.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/shop/PurchaseControl.h"

/// One way to more energy.
class EnergyElementView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(PurchaseControl, ad)
    ELEMENT(PurchaseControl, coin)
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, usedCountText)
public:
    static inline const QString AD_LABEL = QStringLiteral("دریافت");

    explicit EnergyElementView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<ShopElementIntent> Clicked;

    void Setup(const ShopProduct& product, bool canAffordCoin);

protected:
    void OnCreated() override;

private:
    Subscriptions clicks;
};

/// Sells one of them.
class EnergyElementPresenter : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(EnergyElementView, view)
public:
    struct Services
    {
        ShopProductPurchaser& purchaser;
        ICurrencyGainEffect& gains;
        const PurchaseAffordability& affordability;
    };
    /// What the popup around it does for it.
    struct Popup
    {
        std::function<Task<>()> RefreshShop;
        std::function<void()> Close;
    };
    explicit EnergyElementPresenter(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(ShopProductPointer product, const Services& value, Popup around);

protected:
    void OnCreated() override;

private:
    Task<> ExecuteCoinPurchaseAsync();
    Task<> ExecuteAdClaimAsync();
    void Finish(const ShopProduct& product);

    std::optional<Services> services;
    Popup popup;
    ShopProductPointer currentProduct;
    Subscription clicks;
};

class EnergyPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, closeButton)
    ELEMENT(RetryOffer, retry)
public:
    /// In the order of the template. What has no slot is not shown.
    const QList<EnergyElementPresenter*>& Elements();

private:
    QList<EnergyElementPresenter*> elements;
};

class EnergyPopupPresenter : public Presenter<EnergyPopupView, EnergyPopupDataModel>
{
public:
    static inline const QString SectionCode = QStringLiteral("energy");

    struct Services
    {
        ShopService& shop;
        FreshFacts& facts;
        ILoadingService& loading;
        IRestLogger& logger;
        const EnergyElementPresenter::Services& element;
    };
    explicit EnergyPopupPresenter(Services services) : services(services) {}

protected:
    void OnOpen() override;

private:
    Task<> FetchAsync(CancellationToken token);
    Task<> RefreshAsync(CancellationToken token);
    void RenderCurrent();
    /// A place without a product is not shown.
    void Render(const ShopProducts& products);

    Services services;
};
