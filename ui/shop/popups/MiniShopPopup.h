/*
 * Declares a popup that sells products over the screen below it. The presenter receives its
 * services as a bundle, loads the products under a cancellation token and has its view show them
 * next to the coin balance and the amount required. A separate feedback object keeps two sets of
 * product ids and answers store events with the kind of message that fits them.
 */
#pragma once

#include "doors/EconomyPopupModels.h"
#include "flows/paying/PurchaseFailures.h"
#include "foundation/screens/PopupViewBase.h"
#include "ui/common/RetryOffer.h"
#include "ui/shop/SectionElement.h"

enum class IapFeedbackKind
{
    None = 0,
    Pending = 1, // paid, and delivered later
    ServerFailed = 2,
    Cancelled = 3,
    Failed = 4,
    Succeeded = 5,
};

/// Tells which events of the app store belong to the products on the screen, and what the player should hear of them.
class IapPurchaseFeedback
{
public:
    void Track(const ShopProducts& products);
    void Clear();
    void OnValidating(const QString& sku);
    IapFeedbackKind OnFailed(const PurchaseFailedEventArgs& args);
    IapFeedbackKind OnSucceeded(const PurchaseSucceededEventArgs& args);

private:
    // A set, so a product offered in two cells counts once.
    std::set<QString> tracked;
    std::set<QString> validating;
};

class MiniShopPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, shortfallText)
    ELEMENT(TextElement, coinBalanceText)
    ELEMENT(SectionElement, section)
    ELEMENT(QQmlComponent, cellTemplate)
    ELEMENT(RetryOffer, retry)
    ELEMENT(ButtonElement, backButton)
    Q_PROPERTY(QColor enoughColor MEMBER enoughColor)
    Q_PROPERTY(QColor shortColor MEMBER shortColor)
    Q_PROPERTY(QString sectionTitle MEMBER sectionTitle)
    Q_PROPERTY(QColor sectionTitleColor MEMBER sectionTitleColor)
    Q_PROPERTY(double padding MEMBER padding)
    Q_PROPERTY(QSizeF cellSize MEMBER cellSize)
    Q_PROPERTY(QSizeF spacing MEMBER spacing)
    Q_PROPERTY(int columns MEMBER columns)
public:
    static inline const QString SECTION_CODE = QStringLiteral("coin");

    Event<> BackClicked;

    void ShowBalance(qint64 coins, qint64 required);
    // Products and cell setup come by value, so the task can keep its own copies while it is
    // spread over frames and the caller's objects are gone.
    Task<> RenderProductsAsync(ShopProducts products, SectionElement::CellSetup cellSetup, int perFrame,
                               CancellationToken token);

protected:
    void OnCreated() override;

private:
    // QML writes these members directly. The properties have no notify signal, so bindings that
    // read them do not follow later changes.
    QColor enoughColor = Qt::white;
    // Components are fractions from 0 to 1: 0.23 is about 59 of 255, which gives a light red.
    QColor shortColor = QColor::fromRgbF(1, 0.23F, 0.23F);
    QString sectionTitle = QStringLiteral("خرید سکه");
    QColor sectionTitleColor = Qt::white;
    double padding = 0;
    // A default QSizeF is invalid, with -1 for both sides, not zero, until QML sets it.
    QSizeF cellSize;
    QSizeF spacing;
    int columns = 3;
    Subscription clicks;
};

/// Sells coins over any screen, and goes by itself once there are enough.
class MiniShopPopupPresenter : public Presenter<MiniShopPopupView, MiniShopPopupDataModel>
{
public:
    // References, not copies, so these texts have a single owner.
    static inline const QString& PENDING_TOAST = PurchaseFailures::PENDING_TOAST;
    static inline const QString& STORE_CANCELED_TOAST = PurchaseFailures::STORE_CANCELED_TOAST;
    static inline const QString& STORE_FAIL_TOAST = PurchaseFailures::STORE_FAIL_TOAST;
    static inline const QString SUCCESS_TOAST = QStringLiteral("خرید موفقیت‌آمیز بود");

    // Owns nothing: the presenter copies the struct but not what it refers to, so the services
    // must outlive the presenter.
    struct Services
    {
        ShopService& shop;
        FreshFacts& facts;
        WalletService& wallet;
        IRestLogger& logger;
        IToastService& toasts;
        IAnalyticsReporter& reporter;
        IInAppPurchaseSystem* iap; // Both are null where nothing can be bought for money.
        PurchaseFailures* failures;
        const ShopElementPresenter::Services& cells;
    };
    explicit MiniShopPopupPresenter(Services services) : services(services) {}

protected:
    void OnInitialize() override { GetView().SetBlurRequested(false); }
    void OnOpen() override;
    void OnClose() override;

private:
    qint64 Coins() const;
    void OnWalletChanged();
    bool TryTellFailure(const PurchaseFailedEventArgs& args);
    Task<> LoadProductsAsync(CancellationToken token);

    Services services;
    IapPurchaseFeedback feedback;
};
