/*
 * Sets the purchaser among fakes and follows the ways to get a product: for coins, for free, for
 * adverts and for money through the app store. The fakes write down what reaches them, and the
 * tests compare whole lists, so a call too many, too few or out of order fails. Time stands still
 * until After advances the frames; it then gives the kind of end, or nothing while the flow still
 * waits. The tests steer a flow by changing the server's product, its refusal or its delay, or by
 * raising store events.
 */
#include "services/shop/ShopProductPurchaser.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/ScreenWorld.h"

#include <gtest/gtest.h>

namespace {
/// A server with one product, which answers at once unless it is told to wait or to refuse.
struct OneProductServer : IShopApi, IPacksApi, IWalletApi
{
    // Both the shop list and Product() copy from here, so a change reaches the next copy and not
    // one already given out.
    ShopProduct product;
    QStringList calls;
    // The tests rest on 100 coins and 850 tokens: a price of 101 can't be paid, and 50 more tokens
    // just reach the cap of 900.
    WalletResponse balances{100, 0, 850, EnergyState{}};
    // Fails the calls that go through Answer. The list and the wallet don't look at it.
    std::optional<GameServerError> refusal;
    // While set, calls through Answer stay open until the test completes it.
    std::optional<CompletionSource<>> busy;
    std::function<void()> onClaim;

    // The arguments are taken by value because the coroutine can pause at busy, after those of its
    // caller are gone.
    template <class Reply>
    Task<Result<Reply>> Answer(QString call, Reply reply)
    {
        calls << call;
        // Copied before the wait, so a test that resets the refusal meanwhile doesn't change a
        // call already on its way.
        const std::optional<GameServerError> no = refusal;
        if (busy)
            co_await busy->Task();
        co_return no ? Result<Reply>::Fail(*no) : Result<Reply>::Ok(std::move(reply));
    }
    Task<Result<ShopListResponse>> ListAsync(std::vector<QString>, CancellationToken) override
    {
        calls << "list";
        ShopListResponse list;
        // The product is copied at each call, so a refresh after a claim shows the new count.
        list.Sections.push_back(ShopSection{"some", {product}});
        return Done(Result<ShopListResponse>::Ok(list));
    }
    Task<Result<BuyResponse>> BuyAsync(QString code, CancellationToken) override
    {
        return Answer<BuyResponse>("buy " + code, {});
    }
    Task<Result<ClaimFreeResponse>> ClaimFreeAsync(QString code, CancellationToken) override
    {
        // Runs before the answer is made, so what the test changes on the server is in place when
        // the flow refreshes.
        if (onClaim)
            onClaim();
        return Answer<ClaimFreeResponse>("claim " + code, {});
    }
    Task<Result<PackInventory>> Inventory(CancellationToken) override { return Answer<PackInventory>("packs", {}); }
    Task<Result<OpenPackResponse>> OpenPack(QString, CancellationToken) override
    {
        return Answer<OpenPackResponse>("open", {});
    }
    Task<Result<PackDetailResponse>> GetPack(QString, CancellationToken) override
    {
        return Answer<PackDetailResponse>("get", {});
    }
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        calls << "wallet";
        return Done(Result<WalletResponse>::Ok(balances));
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken) override { return GetWallet({}); }
};

/// Adverts that are always there and end as the test wants.
struct FakeAdverts : IVideoAdSystem, IVideoAdRewardService
{
    bool isWatchedToTheEnd = true;
    bool IsInitialized() const override { return true; }
    void Initialize(const std::vector<VideoAdUnitData>&, AdPlatformSetting, AdPlatformInitializationType) override {}
    bool IsReadyToShow(const AdUnitType&) const override { return true; }
    // The event is raised inside Show, so whoever wants the end must listen before calling it.
    void Show(const AdUnitType& unit) override
    {
        if (isWatchedToTheEnd)
            PlayerEarnedReward.Raise(VideoAdPlatform::Adivery, unit);
        else
            Closed.Raise(VideoAdPlatform::Adivery, unit);
    }
    void Cancel() override {}
    void ApplyPreloadPolicy() override {}
    Task<AdResult<ClaimRewardResponse>> ClaimReward(int, QString, CancellationToken) override
    {
        return Done(AdResult<ClaimRewardResponse>::Ok({true}));
    }
};

// A store that notes what was ordered and then stays silent. The test raises the events itself,
// which lets it choose their order and their delay.
struct FakeIap : IInAppPurchaseSystem
{
    Event<const PurchaseSucceededEventArgs&> succeeded;
    Event<const PurchaseFailedEventArgs&> failed;
    Event<> initialized;
    Event<const InitializeFailedEventArgs&> initializeFailed;
    Event<const ReceiptValidatingEventArgs&> validating;
    QStringList bought;
    bool IsInitialized() const override { return true; }
    Event<const PurchaseSucceededEventArgs&>& PurchaseSucceeded() override { return succeeded; }
    Event<const PurchaseFailedEventArgs&>& PurchaseFailed() override { return failed; }
    Event<>& Initialized() override { return initialized; }
    Event<const InitializeFailedEventArgs&>& InitializeFailed() override { return initializeFailed; }
    Event<const ReceiptValidatingEventArgs&>& ReceiptValidating() override { return validating; }
    void Initialize() override {}
    void Purchase(PurchaseRequestData request) override { bought << request.ProductId; }
    QString GetLocalizedPriceString(const QString&) const override { return {}; }
    float GetLocalizedPrice(const QString&) const override { return 0; }
    void Disconnect() override {}
    const AppStore* GetAppStore() const override { return nullptr; }
};

/// Everything around a purchase that only listens, as lines.
struct Witness : ICurrencyGainEffect,
                 ICurrencyResourceEventReporter,
                 IInsufficientCurrencyPrompt,
                 IToastService,
                 ILoadingService
{
    // Holds, reports and prompts share one list, so their order across the interfaces can be
    // checked. Toasts are kept apart.
    QStringList lines;
    QStringList toasts;
    void BeginHold(const QString& key) override { lines << "hold " + key; }
    void CancelHold(const QString& key) override { lines << "release " + key; }
    // Writes no line, so a gain that plays shows up as a hold without a release after it.
    void Play(const QString&, qint64, QQuickItem*) override {}
    void ReportSource(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        lines << QStringLiteral("source %1 %2 %3").arg(amount).arg(type, id);
    }
    void ReportSink(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        lines << QStringLiteral("sink %1 %2 %3").arg(amount).arg(type, id);
    }
    Task<bool> ResolveAsync(CurrencyKey, qint64, std::function<void()>) override { return Done(false); }
    Task<> ShowAsync(CurrencyKey, std::function<void()>) override
    {
        lines << "prompt";
        return Done();
    }
    void Show(const QString& message, ToastType, std::optional<double>) override { toasts << message; }
    Task<LoadingHandle> ShowAsync() override { co_return LoadingHandle(); }
};

/// Answers the question as soon as it is open.
struct Answerer : PresenterBase
{
    // Static because the registry makes the popup from its type and the test never holds the
    // instance. The value outlives a test, so the fixture sets it again each time.
    static inline std::optional<bool> answer;
    static inline QString question;
    std::shared_ptr<ConfirmPopupDataModel> model;
    // The cast is unchecked: whatever opens this popup must pass a ConfirmPopupDataModel.
    void Initialize(DataModelPointer value) override { model = std::static_pointer_cast<ConfirmPopupDataModel>(value); }
    void OnOpen() override
    {
        PresenterBase::OnOpen();
        question = model->Body;
        // Only true calls YesAction. With false or no value the popup just hides, and the purchase
        // has to take that as a no.
        if (answer == true)
            model->YesAction();
        Hide();
    }
};

struct ShopProductPurchaserTest : testing::Test
{
    ShopProductPurchaserTest()
    {
        Answerer::answer = true;
        world.registry.Add<Answerer>("Popup/Confirm");
        // The wallet needs its balances before the purchaser can judge what is affordable. The
        // call this leaves behind is cleared below, so the lists begin with the flow's own calls.
        Forget(wallet.RefreshAsync({}));
        server.product.Code = "shop-slot-1";
        server.product.Sku = "Bundle_1";
        // The angle brackets show whether the title is escaped before it goes into the question.
        server.product.TitleKey = "<سکه>";
        server.product.RewardCurrency = "coin";
        // With the bonus this makes 5 + 1 = 6, the amount reported as the source.
        server.product.RewardAmount = 5;
        server.product.BonusAmount = 1;
        server.product.Price = 30;
        server.calls.clear();
    }
    ShopProductPointer Product() { return std::make_shared<const ShopProduct>(server.product); }
    /// The kind of its end, or nothing while it runs.
    std::optional<PurchaseResultKind> After(const Task<PurchaseOutcome>& flow, double seconds = 1)
    {
        // Time moves before the look at the flow, so steps waiting for a frame get their chance to
        // run.
        world.frames.Advance(seconds);
        std::optional<PurchaseResultKind> kind;
        // An outcome can only be had by co_await. The task is already done, so the small coroutine
        // runs to its end at once and the pointer to the local kind is still good. Flow and
        // pointer are parameters, not captures, because the lambda itself is gone after the call.
        if (flow.IsDone())
            Forget([](Task<PurchaseOutcome> flow, std::optional<PurchaseResultKind>* kind) -> Task<> {
                const PurchaseOutcome outcome = co_await flow;
                *kind = outcome.Kind;
            }(flow, &kind));
        return kind;
    }
    QStringList Funnel() const
    {
        QStringList all;
        // An event becomes the last part of its name, then progression02 and status, as in
        // "finalize coin start". Both parameters must be there, since they are read without a
        // check.
        for (const AnalyticsEvent& event : analytics.events)
            all << event.EventName.section('_', -1) + ' ' + *event.Parameter("progression02") + ' ' +
                       *event.Parameter("status");
        return all;
    }

    // Declared in order of need: the services take references to the fakes above them, and the
    // purchaser, which uses them all, comes last and goes first.
    ScreenWorld world;
    OneProductServer server;
    FakeAnalytics analytics;
    FakeAdverts adverts;
    FakeIap iap;
    Witness witness;
    WalletService wallet{server, world.logger};
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
    ShopService shop{server, world.logger};
    PacksService packs{server, world.logger};
    VideoAdRewardHandler handler{adverts, adverts};
    RewardedAdWatcher watcher{handler, witness, world.audio, world.sounds, world.logger};
    ShopProductPurchaser purchaser{{shop, packs, affordability, watcher, witness, witness, world.popups, world.logger,
                                    world.audio, world.sounds, witness, wallet, witness, witness, analytics, &iap}};
};
using Kind = PurchaseResultKind;
}

TEST_F(ShopProductPurchaserTest, ACoinPurchaseIsConfirmedPaidAndBringsEverythingUpToDate)
{
    server.product.Action = ShopProduct::GRANT_PACK_ACTION;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {})), Kind::Success);
    EXPECT_EQ(Answerer::question, "آیا از خرید این آیتم &lt;سکه&gt; مطمئن هستی ؟");
    // The purchase goes first and the refreshes follow. "packs" is there because the product
    // grants a pack; the money purchase further down has no such action and stops at "list".
    EXPECT_EQ(server.calls, (QStringList{"buy shop-slot-1", "wallet", "list", "packs"}));
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "sink 30 shop_coin_purchase shop-slot-1",
                                          "source 6 shop_coin_purchase shop-slot-1"}))
        << "the hold stays for the gain that flies";
    EXPECT_EQ(Funnel(), (QStringList{"finalize coin start", "result coin complete"}));

    for (const std::optional<bool> answer : {std::optional(false), std::optional<bool>()})
    {
        Answerer::answer = answer;
        server.calls.clear();
        EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {})), Kind::Cancelled);
        EXPECT_TRUE(server.calls.isEmpty());
    }
    // The last argument skips the question: the answer is still empty here, and yet the purchase
    // succeeds.
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {}, true)), Kind::Success);
}

TEST_F(ShopProductPurchaserTest, WhatCannotBePaidOrHeldIsNotEvenAskedFor)
{
    // One coin more than the wallet holds. The prompt is the only line, so no hold was begun.
    server.product.Price = 101;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "", {})), Kind::InsufficientFunds);
    EXPECT_EQ(witness.lines, QStringList("prompt"));
    // Cheap enough again, so the refusals below can only come from the cap.
    server.product.Price = 1;
    server.product.RewardCurrency = "token";
    server.product.RewardAmount = 50; // up to the cap of 900; the bonus is not counted
    EXPECT_EQ(After(purchaser.ClaimFreeAsync(Product(), {})), Kind::Success);
    server.calls.clear();
    // The fake wallet still says 850 after the claim, so 51 more would make 901.
    server.product.RewardAmount = 51;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "", {})), Kind::CapExceeded);
    EXPECT_EQ(After(purchaser.BuyWithMoneyAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_EQ(After(purchaser.ClaimFreeAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_TRUE(server.calls.isEmpty() && iap.bought.isEmpty());
    // Four ways to buy, four toasts. The prompt and the successful claim added none.
    EXPECT_EQ(witness.toasts,
              QStringList(4, " با این خرید، موجودی شما از سقف مجاز رد می‌شود."));
}

TEST_F(ShopProductPurchaserTest, ARefusalLetsTheHeaderGoAndIsToldOnce)
{
    // Skips the question, so the server's refusal is what ends the flow.
    const auto buy = [&] { return After(purchaser.BuyWithCoinsAsync(Product(), "", {}, true)); };
    server.refusal = GameServerError("shop.offer_not_active", "CONFLICT");
    EXPECT_EQ(buy(), Kind::Failed);
    server.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    EXPECT_EQ(buy(), Kind::Failed);
    EXPECT_EQ(witness.toasts, QStringList("این پیشنهاد در حال حاضر فعال نیست.")) << "the road tells of the network";
    server.refusal.reset();

    CancellationSource screen;
    // Keeps the purchase open at the server, so the screen can be left in the middle of it.
    server.busy.emplace();
    const Task<PurchaseOutcome> left = purchaser.BuyWithCoinsAsync(Product(), "", screen.Token(), true);
    EXPECT_FALSE(After(left));
    screen.Cancel();
    // The server answers well, but after the cancel, so the flow ends as cancelled all the same.
    server.busy->TryComplete();
    EXPECT_EQ(After(left), Kind::Cancelled);
    // Two refusals and one cancel, and each hold is followed by its release. A hold left over
    // would keep the header waiting for a gain that never comes.
    EXPECT_EQ(witness.lines,
              (QStringList{"hold coin", "release coin", "hold coin", "release coin", "hold coin", "release coin"}));
}

TEST_F(ShopProductPurchaserTest, AdvertsAddUpToAReward)
{
    server.product.PurchaseType = ShopPurchaseType::Ad;
    // For an advert product the price is the number of adverts to watch, and Claimed is how many
    // are done.
    server.product.Price = 3;
    server.product.Claimed = 0;
    server.onClaim = [this] { ++*server.product.Claimed; };
    // Product() is called afresh each round and so carries the raised count: 1/3 and 2/3 are
    // progress, 3/3 brings the reward.
    for (const Kind end : {Kind::Progress, Kind::Progress, Kind::Success})
        EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), end);
    EXPECT_EQ(world.logger.Count("Ad progress recorded; reward not granted yet (code=shop-slot-1, watched=2/3)"), 1);
    // The first two holds are released because nothing was gained yet. The third stays for the
    // reward.
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "release coin", "hold coin", "release coin", "hold coin",
                                          "source 6 shop_ad_reward shop-slot-1"}));
    // An advert that only adds progress writes its start and no result.
    EXPECT_EQ(Funnel(),
              (QStringList{"finalize ad start", "finalize ad start", "finalize ad start", "result ad complete"}));

    // Closing the advert early must not reach the server, which the empty call list at the end
    // checks for this case and the next.
    adverts.isWatchedToTheEnd = false;
    server.calls.clear();
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::Cancelled);
    // A shown advert would now close early and end as Cancelled, so Failed means that this code
    // never got as far as showing one.
    server.product.Code = "no-such-advert";
    witness.toasts.clear();
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::Failed);
    EXPECT_EQ(witness.toasts, QStringList("خطایی رخ داد. لطفا دوباره تلاش کنید."));
    EXPECT_TRUE(server.calls.isEmpty());
}

TEST_F(ShopProductPurchaserTest, AMoneyPurchaseWaitsForItsOwnAnswerOnly)
{
    const Task<PurchaseOutcome> purchase = purchaser.BuyWithMoneyAsync(Product(), {});
    EXPECT_TRUE(purchaser.IsAwaitingIap("Bundle_1"));
    // The same product is already awaited, so the second try ends at once and the store gets a
    // single order.
    EXPECT_EQ(After(purchaser.BuyWithMoneyAsync(Product(), {})), Kind::Cancelled);
    EXPECT_EQ(iap.bought, QStringList("Bundle_1"));
    // None of these three may end the wait: one is for another product, the other two carry a flag
    // besides the product's id.
    iap.succeeded.Raise({"Bundle_2"});
    iap.succeeded.Raise({"Bundle_1", true});
    iap.failed.Raise({"Bundle_1", false, true});
    // A hundred seconds are still within the three minutes a silent store is given.
    EXPECT_FALSE(After(purchase, 100));
    iap.succeeded.Raise({"Bundle_1"});
    EXPECT_EQ(After(purchase), Kind::Success);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));
    // There is no "buy" here: the store took the money, and the game server is only asked for the
    // new state.
    EXPECT_EQ(server.calls, (QStringList{"wallet", "list"}));
    EXPECT_EQ(witness.lines, QStringList("source 6 shop_iap_purchase shop-slot-1"));
}

TEST_F(ShopProductPurchaserTest, ASilentAppStoreIsGivenUpAfterThreeMinutes)
{
    const Task<PurchaseOutcome> silent = purchaser.BuyWithMoneyAsync(Product(), {});
    EXPECT_FALSE(After(silent, 179));
    // 179 + 2 = 181 seconds, just past the limit of 180.
    EXPECT_EQ(After(silent, 2), Kind::Failed);
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));

    CancellationSource screen;
    // The first purchase has been given up, so the same product can be ordered again.
    const Task<PurchaseOutcome> left = purchaser.BuyWithMoneyAsync(Product(), screen.Token());
    screen.Cancel();
    EXPECT_EQ(After(left), Kind::Cancelled);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));
    // Still the one toast of the timeout: leaving the screen is not told as a failure.
    EXPECT_EQ(witness.toasts.size(), 1);
}
