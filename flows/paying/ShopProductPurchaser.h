#pragma once

#include "flows/paying/Paying.h"
#include "flows/paying/RewardedAdWatcher.h"
#include "foundation/screens/Everyday.h"
#include "services/purchases/IInAppPurchaseSystem.h"
#include "services/shop/ShopService.h"

#include <set>

enum class PurchaseResultKind
{
    Success = 0,
    Progress = 1,  // An advert counted, and it takes more of them.
    Cancelled = 2, // by the player, or with his screen
    InsufficientFunds = 3,
    CapExceeded = 4,
    Failed = 5,
};

struct PurchaseOutcome
{
    PurchaseResultKind Kind = PurchaseResultKind::Failed;
    std::optional<GameServerError> Error{};
    /// Of what was gained: play `ICurrencyGainEffect` while the outcome lives.
    BalanceHold Hold{};

    static PurchaseOutcome Success(BalanceHold hold = {}) { return {PurchaseResultKind::Success, {}, std::move(hold)}; }
    static PurchaseOutcome Progress() { return {PurchaseResultKind::Progress}; }
    static PurchaseOutcome Cancelled() { return {PurchaseResultKind::Cancelled}; }
    static PurchaseOutcome InsufficientFunds(GameServerError error)
    {
        return {PurchaseResultKind::InsufficientFunds, std::move(error)};
    }
    static PurchaseOutcome CapExceeded(GameServerError error)
    {
        return {PurchaseResultKind::CapExceeded, std::move(error)};
    }
    static PurchaseOutcome Failed(std::optional<GameServerError> error = {})
    {
        return {PurchaseResultKind::Failed, std::move(error)};
    }
};

struct ShopPurchaseFunnelStatus
{
    /// Empty while nothing is decided.
    static QString Resolve(PurchaseResultKind kind);
};

/// Leads a player through the purchase of one product: the question, the loading overlay, the server or the app store,
/// and every message when it does not succeed. Afterwards wallet, shop and packs are up to date. A purchase that has
/// begun is carried through, also when its screen has gone; only one is under way at a time.
class ShopProductPurchaser
{
public:
    static constexpr double IAP_PURCHASE_TIMEOUT_SECONDS = 180;

    struct Services : Everyday, Paying
    {
        ShopService& shop;
        FreshFacts& facts;
        RewardedAdWatcher& adverts;
        IAnalyticsReporter& analytics;
        IInAppPurchaseSystem* iap; // Null where nothing can be bought for money.
    };
    explicit ShopProductPurchaser(Services services) : services(services) {}
    ~ShopProductPurchaser() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// `contextLabel` is what the question calls the product: "این بسته". `onGoToShop` runs before the player is taken
    /// to where coins are sold.
    Task<PurchaseOutcome> BuyWithCoinsAsync(ShopProductPointer product, QString contextLabel, CancellationToken token,
                                            bool skipConfirm = false, std::function<void()> onGoToShop = {});
    Task<PurchaseOutcome> BuyWithMoneyAsync(ShopProductPointer product, CancellationToken token);
    Task<PurchaseOutcome> ClaimViaAdAsync(ShopProductPointer product, CancellationToken token);
    Task<PurchaseOutcome> ClaimFreeAsync(ShopProductPointer product, CancellationToken token);
    /// Whether a purchase begun here still waits for the app store.
    bool IsAwaitingIap(const QString& sku) const { return !sku.isEmpty() && awaitingIapSkus->contains(sku); }

private:
    Task<PurchaseOutcome> BuyWithCoinsCoreAsync(ShopProductPointer product, QString contextLabel,
                                                CancellationToken token, bool skipConfirm,
                                                std::function<void()> onGoToShop);
    Task<PurchaseOutcome> BuyWithMoneyCoreAsync(ShopProductPointer product, CancellationToken token);
    Task<PurchaseOutcome> ClaimViaAdCoreAsync(ShopProductPointer product, CancellationToken token);
    Task<PurchaseOutcome> ClaimFreeCoreAsync(ShopProductPointer product, CancellationToken token);

    using ServerCall = Task<Result<>> (ShopService::*)(QString code, CancellationToken token);
    /// Has the server give the product, while the header holds back its balance and the player waits. `whenGiven` runs
    /// before shop and wallet are fetched anew. `what` names the flow in the log.
    Task<PurchaseOutcome> TakeAsync(QString what, ShopProductPointer product, std::optional<PaymentTurn> turn,
                                    ServerCall call, std::function<void()> whenGiven, CancellationToken token);

    Task<bool> ConfirmCoinPurchaseAsync(ShopProductPointer product, QString contextLabel);
    Task<bool> WatchAdAsync(ShopProductPointer product, CancellationToken token);
    /// Whether its film was watched already, and only the answer to the claim was lost.
    bool IsOwedForAFilm(const ShopProduct& product);
    bool HasGrantedAfterAdClaim(const ShopProduct& product, int watchedBefore) const;
    /// Of the catalogue, when it is up to date.
    ShopProductPointer Fresh(const ShopProduct& product) const;
    static Facts Touched(const ShopProduct& product);

    void TrackFunnelFinalize(const QString& method, const QString& code);
    Task<PurchaseOutcome> TrackFunnelResult(QString method, QString code, Task<PurchaseOutcome> flow);
    /// However a flow breaks off, the player knows. `what` names the flow in the log.
    Task<PurchaseOutcome> GuardAsync(QString what, ShopProductPointer product, Task<PurchaseOutcome> flow);

    /// What no balance has room for isn't paid for, least of all with a whole advert.
    std::optional<GameServerError> TryBlockFullBalance(const ShopProduct& product);
    static bool ShouldHoldGain(const ShopProduct& product);
    BalanceHold BeginHold(const ShopProduct& product);
    void ReportRewardSource(const ShopProduct& product, const QString& itemType);

    Services services;
    std::map<QString, int> claimedBeforeFilm; // of films whose claim has had no answer, by the product's code
    std::shared_ptr<std::set<QString>> awaitingIapSkus = std::make_shared<std::set<QString>>();
    CancellationSource life;
};
