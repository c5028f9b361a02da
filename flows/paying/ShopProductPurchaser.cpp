/*
 * Carries a shop product through one of four ways to get it: coins, the app store, a watched
 * advert or a free claim. Each way reports its start to analytics, runs a core coroutine and
 * reports the outcome; all but the app store way also run inside a guard that turns exceptions
 * into outcomes. The cores first refuse tokens or energy that have no room. Coins, adverts and
 * free claims then meet in one step that needs a payment turn, calls the server and refreshes what
 * the product touches. Two collections outlast a single flow: the SKUs awaiting the store, and the
 * adverts whose claim is unanswered.
 */
#include "flows/paying/ShopProductPurchaser.h"

#include "engine/log/EnumName.h"
#include "engine/tasks/Combine.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/text/TextUtility.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/ShowError.h"

namespace {
// What the log calls the three ways that the game server decides.
const QString coinPurchase = QStringLiteral("Coin purchase");
const QString dailyClaim = QStringLiteral("Daily claim");
const QString freeClaim = QStringLiteral("Free claim");

AnalyticsEvent FunnelEvent(const char* name, const QString& method, const QString& code, const QString& status)
{
    return AnalyticsEventBuilder(name, AnalyticsCategory::Progression)
        .With("progression01", "Shop")
        .With("progression02", method)
        .With("progression03", code)
        .With("status", status)
        .Build();
}

// Ignores case, so a reward named "token" finds Token. A currency must stand in this list to be
// found; for other names the caller logs a warning instead of reporting the gain.
std::optional<CurrencyKey> CurrencyNamed(const QString& name)
{
    using enum CurrencyKey;
    for (const CurrencyKey key : {Coin, Money, Token, Energy, Stamina, Health})
        if (name.compare(EnumName(key), Qt::CaseInsensitive) == 0)
            return key;
    return {};
}

/// Remembers that the app store is busy with a product, however the wait ends.
class AwaitedSku
{
public:
    // Holds a share of the set instead of a reference to the purchaser, so the destructor can
    // still erase the SKU if the purchaser went first.
    AwaitedSku(std::shared_ptr<std::set<QString>> all, QString sku) : all(std::move(all)), sku(std::move(sku))
    {
        // The parameters of the same names have been moved from by now, so the members are reached
        // through `this`.
        this->all->insert(this->sku);
    }
    // A copy would erase the SKU as soon as the first of the two died, while the store is still
    // awaited.
    AwaitedSku(const AwaitedSku&) = delete;
    ~AwaitedSku() { all->erase(sku); }

private:
    std::shared_ptr<std::set<QString>> all;
    QString sku;
};
}

// Only Progress yields an empty status, which suppresses the result event. Cancelled,
// InsufficientFunds and CapExceeded fall to the default and count as "fail", just like a real
// failure.
QString ShopPurchaseFunnelStatus::Resolve(PurchaseResultKind kind)
{
    switch (kind)
    {
    case PurchaseResultKind::Success:
        return QStringLiteral("complete");
    case PurchaseResultKind::Progress:
        return {};
    default:
        return QStringLiteral("fail");
    }
}

Task<PurchaseOutcome> ShopProductPurchaser::BuyWithCoinsAsync(ShopProductPointer product, QString contextLabel,
                                                              CancellationToken token, bool skipConfirm,
                                                              std::function<void()> onGoToShop)
{
    TrackFunnelFinalize("coin", product->Code);
    // `product` is copied into the calls, not moved: the order in which arguments are evaluated is
    // unspecified, and `product->Code` is read among them.
    return TrackFunnelResult("coin", product->Code,
                             GuardAsync(coinPurchase, product,
                                        BuyWithCoinsCoreAsync(product, std::move(contextLabel), std::move(token),
                                                              skipConfirm, std::move(onGoToShop))));
}

Task<PurchaseOutcome> ShopProductPurchaser::BuyWithMoneyAsync(ShopProductPointer product, CancellationToken token)
{
    TrackFunnelFinalize("iap", product->Code);
    return TrackFunnelResult("iap", product->Code, BuyWithMoneyCoreAsync(product, std::move(token)));
}

Task<PurchaseOutcome> ShopProductPurchaser::ClaimViaAdAsync(ShopProductPointer product, CancellationToken token)
{
    TrackFunnelFinalize("ad", product->Code);
    return TrackFunnelResult("ad", product->Code,
                             GuardAsync(dailyClaim, product, ClaimViaAdCoreAsync(product, std::move(token))));
}

Task<PurchaseOutcome> ShopProductPurchaser::ClaimFreeAsync(ShopProductPointer product, CancellationToken token)
{
    TrackFunnelFinalize("free", product->Code);
    return TrackFunnelResult("free", product->Code,
                             GuardAsync(freeClaim, product, ClaimFreeCoreAsync(product, std::move(token))));
}

Task<PurchaseOutcome> ShopProductPurchaser::BuyWithCoinsCoreAsync(ShopProductPointer product, QString contextLabel,
                                                                  CancellationToken token, bool skipConfirm,
                                                                  std::function<void()> onGoToShop)
{
    // Room for the reward is checked before the price, so the player isn't sent to buy coins for
    // something his balance can't take.
    if (const auto error = TryBlockFullBalance(*product))
        co_return PurchaseOutcome::CapExceeded(*error);
    const qint64 price = product->Price.value_or(0);
    if (!services.affordability.CanAfford(CurrencyKey::Coin, price))
    {
        services.logger.Info(QStringLiteral("Coin purchase blocked: insufficient coin (code=%1, price=%2)")
                                 .arg(product->Code, QString::number(price)));
        const GameServerError error = services.affordability.InsufficientError(CurrencyKey::Coin);
        // The prompt only shows the way to more coins. Whatever the player does there, this
        // purchase ends as InsufficientFunds, and he has to start it again.
        co_await services.shortfall.ShowAsync(CurrencyKey::Coin, std::move(onGoToShop));
        co_return PurchaseOutcome::InsufficientFunds(error);
    }
    // Lives until the coroutine ends, so it spans the question and the server call that follows.
    const std::shared_ptr<const void> choice = services.paid.BeginChoice();
    if (!skipConfirm)
    {
        const bool isConfirmed = co_await ConfirmCoinPurchaseAsync(product, std::move(contextLabel));
        if (!isConfirmed)
        {
            services.logger.Debug(coinPurchase + " canceled (code=" + product->Code + ")");
            co_return PurchaseOutcome::Cancelled();
        }
    }
    services.logger.Info(QStringLiteral("Coin purchase confirmed (code=%1, price=%2)")
                             .arg(product->Code, product->Price ? QString::number(price) : QString()));
    // Runs only once the server has given the product. When the screen has gone the sound is left
    // out, but the coins spent and the reward gained are reported all the same.
    const auto account = [this, product, price, token] {
        if (!token.IsCancelled())
            services.audio.PlaySfx(services.sounds.Purchase());
        const QString itemType = QStringLiteral("shop_coin_purchase");
        services.resources.ReportSink(CurrencyKey::Coin, price, itemType, product->Code);
        ReportRewardSource(*product, itemType);
    };
    // The turn is asked for only after the question is answered. If another payment began
    // meanwhile, it comes back empty, and TakeAsync ends as Cancelled without calling the server.
    co_return co_await TakeAsync(coinPurchase, product, services.paid.TryBegin(Touched(*product)),
                                 &ShopService::BuyAsync, account, token);
}

Task<PurchaseOutcome> ShopProductPurchaser::TakeAsync(QString what, ShopProductPointer product,
                                                      std::optional<PaymentTurn> turn, ServerCall call,
                                                      std::function<void()> whenGiven, CancellationToken token)
{
    if (!turn)
    {
        services.logger.Info(what + " ignored while another payment is open (code=" + product->Code + ")");
        co_return PurchaseOutcome::Cancelled();
    }
    // Begun before the call, so it is in place when the new balance arrives. On success a copy
    // leaves with the outcome and keeps the hold alive; on the other paths it ends with this
    // coroutine.
    const BalanceHold hold = BeginHold(*product);
    const LoadingHandle loading = co_await services.loading.ShowAsync();
    // The caller's token is deliberately not handed on: the empty one lets a request that was sent
    // run to its reply, even when the screen closes.
    const Result<> reply = co_await (services.shop.*call)(product->Code, {});
    // Success, or an error that counts as an answer, settles the claim for a watched advert. Any
    // other error leaves the note in place, so that the next try can claim without a new film. For
    // a product without a note the erase does nothing.
    if (reply.IsSuccess() || IsAnswer(reply.Error()))
        claimedBeforeFilm.erase(product->Code);
    if (reply.IsSuccess())
    {
        services.logger.Info(what + " ok (code=" + product->Code + ")");
        whenGiven();
        // Awaited before the outcome is returned, because the advert flow then reads the new claim
        // count from the catalogue.
        co_await turn->RefreshAsync();
    }
    else
        services.logger.Error(what + " failed (code=" + product->Code + ", key=" + reply.Error().Key + ")");
    // Looked at only after the accounting and the refresh. A caller that has gone gets Cancelled
    // even if the server gave the product, and an error isn't shown to him.
    if (token.IsCancelled())
        co_return PurchaseOutcome::Cancelled();
    if (reply.IsSuccess())
        co_return PurchaseOutcome::Success(hold);
    ShowError(services.toasts, reply.Error());
    co_return PurchaseOutcome::Failed(reply.Error());
}

Task<bool> ShopProductPurchaser::ConfirmCoinPurchaseAsync(ShopProductPointer product, QString contextLabel)
{
    const QString question =
        QStringLiteral("آیا از خرید %1 %2 مطمئن هستی ؟").arg(contextLabel, TextUtility::Escape(product->TitleKey));
    // Stays false unless the yes button runs its callback, so closing the popup in another way
    // counts as no. The callback shares the flag instead of pointing into this coroutine.
    const auto isConfirmed = std::make_shared<bool>(false);
    const DataModelPointer popup =
        ConfirmPopupBuilder()
            .SetTitle(QStringLiteral("تایید خرید"))
            .SetMessage(question)
            .AsYesNo(QStringLiteral("تایید"), [isConfirmed] { *isConfirmed = true; }, QStringLiteral("انصراف"), {})
            .ForSale(product->ImageUrl, AssetCategories::ShopProducts,
                     CurrencyFormatter::Format(product->Price.value_or(0), CurrencyFormatStyle::Grouped))
            .Build();
    co_await services.popups.ShowAsync(popup);
    co_return *isConfirmed;
}

Task<PurchaseOutcome> ShopProductPurchaser::BuyWithMoneyCoreAsync(ShopProductPointer product, CancellationToken token)
{
    const QString sku = product->Sku;
    IRestLogger& logger = services.logger;
    if (const auto error = TryBlockFullBalance(*product))
        co_return PurchaseOutcome::CapExceeded(*error);
    if (IsAwaitingIap(sku))
    {
        logger.Info("IAP purchase already in flight; ignoring the repeat tap (sku=" + sku + ")");
        co_return PurchaseOutcome::Cancelled();
    }
    logger.Info("IAP purchase requested (code=" + product->Code + ", sku=" + sku + ")");
    if (!services.iap)
    {
        logger.Warn(QStringLiteral("IAP system unavailable; cannot start purchase"));
        co_return PurchaseOutcome::Failed(GameServerError::Client(QStringLiteral("client.iap_unavailable")));
    }

    // Filled inside the block below, whose end drops the store subscriptions and the awaited SKU
    // before the refresh starts.
    PurchaseOutcome outcome;
    {
        // Must stand before the subscriptions: locals die in reverse order, and the callbacks
        // refer to this source.
        CompletionSource<PurchaseOutcome> source;
        Subscriptions events;
        events += services.iap->PurchaseSucceeded().Subscribe([&](const PurchaseSucceededEventArgs& args) {
            // A recovered purchase or another product's event is no answer to this request, so the
            // wait goes on.
            if (args.Recovered || args.ProductId != sku)
                return;
            logger.Info("IAP purchase succeeded; server confirmed (product=" + args.ProductId + ")");
            services.audio.PlaySfx(services.sounds.Purchase());
            source.TryComplete(PurchaseOutcome::Success());
        });
        events += services.iap->PurchaseFailed().Subscribe([&](const PurchaseFailedEventArgs& args) {
            if (args.Recovered || args.ProductId != sku)
                return;
            logger.Info("IAP purchase failed/canceled (product=" + args.ProductId + ")");
            // No toast here, since PurchaseFailures listens to the same event and tells the
            // player.
            source.TryComplete(PurchaseOutcome::Failed());
        });
        events += services.iap->ReceiptValidating().Subscribe([&](const ReceiptValidatingEventArgs& args) {
            if (args.ProductId == sku)
                logger.Info("IAP receipt validating; server phase started (product=" + args.ProductId + ")");
        });
        events += life.Token().Register([&source] { source.TryCancel(); });
        const AwaitedSku awaited(awaitingIapSkus, sku);
        services.iap->Purchase({sku, PurchaseType::Normal});
        // Cancelling ends only this wait; nothing is withdrawn from the store.
        events += token.Register([&source] { source.TryComplete(PurchaseOutcome::Cancelled()); });

        const bool isDecided = co_await EndsWithin(source.Task(), IAP_PURCHASE_TIMEOUT_SECONDS, TimeKind::Game);
        const GameServerError silence = GameServerError::Client(QStringLiteral("client.iap_no_response"));
        // The store may still answer between the time-out and this line. TryComplete then returns
        // false, the real answer stands, and no error is logged or shown.
        if (!isDecided && source.TryComplete(PurchaseOutcome::Failed(silence)))
        {
            logger.Error(QStringLiteral("IAP purchase produced no store callback within %1s (code=%2, sku=%3)")
                             .arg(QString::number(IAP_PURCHASE_TIMEOUT_SECONDS), product->Code, sku));
            ShowError(services.toasts, silence);
        }
        outcome = co_await source.Task();
    }
    if (outcome.Kind == PurchaseResultKind::Success)
    {
        ReportRewardSource(*product, QStringLiteral("shop_iap_purchase"));
        co_await services.facts.RefreshAsync(Touched(*product));
    }
    co_return outcome;
}

Task<PurchaseOutcome> ShopProductPurchaser::ClaimViaAdCoreAsync(ShopProductPointer product, CancellationToken token)
{
    IRestLogger& logger = services.logger;
    if (const auto error = TryBlockFullBalance(*product))
        co_return PurchaseOutcome::CapExceeded(*error);
    // Taken before the advert, unlike in the coin flow, so nobody watches a whole film only to
    // find another payment in the way. The turn is then moved into TakeAsync.
    std::optional<PaymentTurn> turn = services.paid.TryBegin(Touched(*product));
    if (!turn)
        co_return PurchaseOutcome::Cancelled(); // The other one may be this advert, tapped twice.
    const int watchedBefore = product->Claimed.value_or(0);
    // An advert that is still owed its claim skips the film and goes straight to the server.
    const bool isWatched = IsOwedForAFilm(*product) || co_await WatchAdAsync(product, token);
    if (!isWatched)
    {
        logger.Warn("Ad not completed for daily claim (code=" + product->Code + ")");
        co_return PurchaseOutcome::Cancelled();
    }
    logger.Info("Daily claim after ad (code=" + product->Code + ")");
    // Noted before the claim is sent, so that the note survives if the reply is lost. TakeAsync
    // removes it when an answer comes.
    claimedBeforeFilm[product->Code] = watchedBefore;
    // The outcome alone can't tell this: TakeAsync returns Cancelled for a closed screen even
    // after a successful claim. The flag keeps the reward report from being lost then.
    bool isCounted = false; // by the server, whoever still looks
    const PurchaseOutcome claimed = co_await TakeAsync(
        dailyClaim, product, std::move(turn), &ShopService::ClaimFreeAsync, [&isCounted] { isCounted = true; }, token);
    if (!isCounted)
        co_return claimed;
    if (!HasGrantedAfterAdClaim(*product, watchedBefore))
    {
        logger.Info(QStringLiteral("Ad progress recorded; reward not granted yet (code=%1, watched=%2/%3)")
                        .arg(product->Code)
                        .arg(watchedBefore + 1)
                        .arg(product->Price.value_or(1)));
        // With a price of 3 and one film watched before, this claim logs 2/3 and Success becomes
        // Progress, which carries no hold. Cancelled stays as it is.
        co_return claimed.Kind == PurchaseResultKind::Success ? PurchaseOutcome::Progress() : claimed;
    }
    ReportRewardSource(*product, QStringLiteral("shop_ad_reward"));
    co_return claimed;
}

Task<bool> ShopProductPurchaser::WatchAdAsync(ShopProductPointer product, CancellationToken token)
{
    // The advert unit is looked up by the product's code in lower case, so a product offered for
    // an advert needs a unit of that name.
    const auto& unit = Enumeration::FromName<DefaultAdUnitType>(product->Code.toLower());
    services.logger.Info("Ad watch requested (code=" + product->Code + ", unit=" + unit.Name + ")");
    return services.adverts.WatchAsync(unit, std::move(token));
}

bool ShopProductPurchaser::IsOwedForAFilm(const ShopProduct& product)
{
    const auto owed = claimedBeforeFilm.find(product.Code);
    if (owed == claimedBeforeFilm.end())
        return false;
    const ShopProductPointer fresh = Fresh(product);
    // Without a fresh catalogue the note is believed. With one, the counts decide: noted at 2 and
    // still 2 means the claim never counted, so the film is owed; 3 means it did, and a new film
    // is needed.
    if (!fresh || fresh->Claimed.value_or(0) == owed->second)
        return true;
    claimedBeforeFilm.erase(owed); // It was counted after all.
    return false;
}

ShopProductPointer ShopProductPurchaser::Fresh(const ShopProduct& product) const
{
    // Null when the shop facts are stale, so callers need a fallback of their own.
    return services.facts.AreFresh({Fact::Shop}) ? services.shop.FindByCode(product.Code) : nullptr;
}

bool ShopProductPurchaser::HasGrantedAfterAdClaim(const ShopProduct& product, int watchedBefore) const
{
    const ShopProductPointer fresh = Fresh(product);
    const qint64 price = (fresh ? fresh->Price : product.Price).value_or(1);
    if (price < 2)
        return true;
    // Without a fresh count this film is added to the old one. For a price of 3, a count of 2
    // leaves a remainder and grants nothing, while 3 or 6 grants. Zero is ruled out separately, as
    // its remainder is 0 too.
    const int after = fresh ? fresh->Claimed.value_or(0) : watchedBefore + 1;
    return after >= 1 && after % price == 0;
}

Task<PurchaseOutcome> ShopProductPurchaser::ClaimFreeCoreAsync(ShopProductPointer product, CancellationToken token)
{
    if (const auto error = TryBlockFullBalance(*product))
        co_return PurchaseOutcome::CapExceeded(*error);
    services.logger.Info("Free claim requested (code=" + product->Code + ")");
    // Nothing is spent here, so only the gain is reported, without a sink.
    const auto account = [this, product] { ReportRewardSource(*product, QStringLiteral("shop_free_claim")); };
    co_return co_await TakeAsync(freeClaim, product, services.paid.TryBegin(Touched(*product)),
                                 &ShopService::ClaimFreeAsync, account, token);
}

Facts ShopProductPurchaser::Touched(const ShopProduct& product)
{
    // Names what a purchase makes stale, both for the payment turn and for the refresh after a
    // store purchase. Packs are included only when the product grants some.
    return product.GrantsPacks() ? Facts{Fact::Wallet, Fact::Shop, Fact::Packs} : Facts{Fact::Wallet, Fact::Shop};
}

void ShopProductPurchaser::TrackFunnelFinalize(const QString& method, const QString& code)
{
    // Sent before any check runs, so a purchase blocked by a full balance or a lack of coins has a
    // "start" as well.
    services.analytics.Track(FunnelEvent("shop_purchase_finalize", method, code, QStringLiteral("start")));
}

// The strings are taken by value because the coroutine outlives its caller's temporaries. If the
// flow throws, the exception passes through and no result event is sent.
Task<PurchaseOutcome> ShopProductPurchaser::TrackFunnelResult(QString method, QString code, Task<PurchaseOutcome> flow)
{
    const PurchaseOutcome outcome = co_await flow;
    if (const QString status = ShopPurchaseFunnelStatus::Resolve(outcome.Kind); !status.isEmpty())
        services.analytics.Track(FunnelEvent("shop_purchase_result", method, code, status));
    co_return outcome;
}

Task<PurchaseOutcome> ShopProductPurchaser::GuardAsync(QString what, ShopProductPointer product,
                                                       Task<PurchaseOutcome> flow)
{
    // Copied before the wait, because the destructor cancels `life` and the purchaser may be gone
    // when the flow breaks off. Both handlers ask this copy first and throw before they touch a
    // member.
    const CancellationToken alive = life.Token();
    try
    {
        co_return co_await flow;
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        services.logger.Debug(what + " canceled (code=" + product->Code + ")");
        co_return PurchaseOutcome::Cancelled();
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), what + " error (code=" + product->Code + ")");
        ShowError(services.toasts, {});
        co_return PurchaseOutcome::Failed();
    }
}

std::optional<GameServerError> ShopProductPurchaser::TryBlockFullBalance(const ShopProduct& product)
{
    GameServerError error;
    // Tokens must fit in full, whereas energy is asked about with 1: it is refused only when not
    // even one more fits. Other currencies are never blocked here.
    if (product.RewardCurrency == "token" &&
        services.affordability.WouldExceedCap(CurrencyKey::Token, product.RewardAmount))
        error = services.affordability.CapExceededError(CurrencyKey::Token);
    else if (product.RewardCurrency == "energy" && services.affordability.WouldExceedCap(CurrencyKey::Energy, 1))
        error = GameServerError::Client(QStringLiteral("economy.energy_full")); // The server would say the same.
    else
        return {};
    services.logger.Info(QStringLiteral("Purchase blocked: %1 cap exceeded (code=%2, amount=%3)")
                             .arg(product.RewardCurrency, product.Code, QString::number(product.RewardAmount)));
    services.toasts.Show(ErrorCatalog::ToMessage(error), ToastType::Error);
    // The toast has been shown already, so callers only pass the error on in the outcome.
    return error;
}

bool ShopProductPurchaser::ShouldHoldGain(const ShopProduct& product)
{
    // Decides about reports as well as holds: a product without a reward currency, or with a total
    // of zero, gets neither.
    return !product.RewardCurrency.isEmpty() && product.TotalReward() > 0;
}

BalanceHold ShopProductPurchaser::BeginHold(const ShopProduct& product)
{
    return ShouldHoldGain(product) ? services.gains.BeginHold(product.RewardCurrency) : BalanceHold();
}

void ShopProductPurchaser::ReportRewardSource(const ShopProduct& product, const QString& itemType)
{
    if (!ShouldHoldGain(product))
        return;
    // An unknown currency costs only the analytics event; the purchase itself stands.
    if (const auto key = CurrencyNamed(product.RewardCurrency))
        services.resources.ReportSource(*key, product.TotalReward(), itemType, product.Code);
    else
        services.logger.Warn(
            QStringLiteral("Unrecognized reward currency for resource event (code=%1, rewardCurrency=%2)")
                .arg(product.Code, product.RewardCurrency));
}
