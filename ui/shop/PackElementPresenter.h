#pragma once

#include "flows/packs/PackOpeningLauncher.h"
#include "foundation/screens/Everyday.h"
#include "ui/shop/ShopCellPresenter.h"

/// Sells a pack, and opens it as soon as it is paid for. A bundle only goes to its owner.
class PackElementPresenter : public ShopCellPresenterBase
{
    Q_OBJECT
    QML_ELEMENT
public:
    static constexpr int OpenAfterPurchaseDelayMS = 500;

    struct Services : Everyday
    {
        const PurchaseAffordability& affordability;
        IAnalyticsReporter& reporter;
        UIFactory& screens;
        ShopProductPurchaser& purchaser;
        const ProductColorResolver& colors;
        IPackOpeningLauncher* launcher; // Without one a pack waits among the player's own.
    };
    explicit PackElementPresenter(QQuickItem* parent = nullptr) : ShopCellPresenterBase(parent) {}
    /// `whileSeen` gives a token that fires when the player leaves the tab.
    void Bind(const Services& value, std::function<CancellationToken()> whileSeen);

protected:
    void OnProductChanged() override;
    void OnClicked(ShopElementIntent intent) override;

private:
    void ShowDetails();
    Task<> PurchaseThenOpenAsync(Task<PurchaseOutcome> purchase, ShopProductPointer product, CancellationToken seen);

    std::optional<Services> services;
    std::function<CancellationToken()> whileSeen;
};
