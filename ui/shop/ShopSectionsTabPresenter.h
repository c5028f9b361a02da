#pragma once

#include "flows/paying/PurchaseFailures.h"
#include "foundation/screens/Everyday.h"
#include "ui/shop/RedrawLoop.h"
#include "ui/shop/ShopSectionsTabView.h"

/// What the tabs of the store and of the packs share: the shop's sections, always as the server has them, and what
/// becomes of purchases for money while the tab is open.
class ShopSectionsTabPresenter : public PresenterBase, public IPrewarmable
{
public:
    static inline const QString& STORE_FAIL_TOAST = PurchaseFailures::STORE_FAIL_TOAST;
    static inline const QString& STORE_CANCELED_TOAST = PurchaseFailures::STORE_CANCELED_TOAST;
    static inline const QString& PENDING_TOAST = PurchaseFailures::PENDING_TOAST;
    static inline const QString SERVER_FAIL_TITLE = QStringLiteral("وضعیت خرید");
    static inline const QString SERVER_FAIL_BODY = QStringLiteral("خرید انجام نشد");
    static inline const QString SUCCESS_TITLE = QStringLiteral("وضعیت خرید");
    static inline const QString SUCCESS_BODY = QStringLiteral("خرید موفقیت‌آمیز بود");
    static inline const QString OK_LABEL = QStringLiteral("باشه");

    struct Services : Everyday
    {
        ShopService& shop;
        WalletService& wallet;
        FreshFacts& facts;
        const PurchaseAffordability& affordability;
        ICurrencyGainEffect& gains;
        ShopProductPurchaser& purchaser;
        IAnalyticsReporter& reporter;
        IInAppPurchaseSystem* iap; // Both are null where nothing can be bought for money.
        PurchaseFailures* failures;
    };

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    explicit ShopSectionsTabPresenter(const Services& services);
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

    /// Gives a new cell of this tab what it needs.
    virtual void BindCell(ShopCellPresenterBase& cell) const = 0;
    /// How analytics call the tab, and the way to it.
    virtual QString ShopEntryTabName() const { return QStringLiteral("Shop"); }
    virtual QString ShopEntryPoint() const { return QStringLiteral("Direct"); }
    /// Draws what the shop sells now. Derived tabs add to it.
    virtual Task<> RenderCurrentAsync(CancellationToken token);

private:
    static constexpr int CELLS_PER_FRAME = 5;

    ShopSectionsTabView& SectionsView() const { return *GetView<ShopSectionsTabView>(); }
    SectionElement::CellSetup CellSetup() const;
    Task<> FetchAsync(CancellationToken token);
    Task<> WaitForShopAsync(CancellationToken token);
    void TrackShopEntry();

    // Purchases for money
    void SubscribeIap();
    void OnReceiptValidating(const ReceiptValidatingEventArgs& args);
    bool OnPurchaseFailed(const PurchaseFailedEventArgs& args);
    void OnPurchaseSucceeded(const PurchaseSucceededEventArgs& args);
    void ShowInfoPopup(const QString& title, const QString& body, bool blur);
    ShopProductPointer FindProductBySku(const QString& sku) const;

    Services services;
    RedrawLoop sections;
    AffordabilityBinder affordabilityBinder;
    std::set<QString> validating; // products whose receipt the server is looking at
    Subscription shopChanges;
};
