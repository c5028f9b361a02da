/*
 * Buys a shop product in each of the four ways, with coins, with money, for an advert and for
 * free, and checks what is asked of the server, shown to the player and reported. The purchaser
 * works on fakes for the shop, the adverts and the app store, while a presenter put in place of
 * the confirm popup gives the player's answer. One witness records balance holds, prompts, sinks
 * and sources in a single list, so the order between them can be compared, and keeps toasts in
 * another. Nothing waits for real time: the tests move the frames themselves.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/ScreenWorld.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
/// Answers the question as soon as it is open, or when the test says so.
struct Answerer : PresenterBase
{
    // Static, because the popup is made from its registered type and the test has no instance to
    // prepare. The values outlive a test, so the fixture sets the answer and the hesitation anew.
    static inline std::optional<bool> answer;
    static inline QString question;
    static inline bool hesitates = false;
    // The popup opened last. It is for tests that hesitate, and good only while that popup is
    // still on the screen.
    static inline Answerer* open = nullptr;
    std::shared_ptr<ConfirmPopupDataModel> model;
    void Initialize(DataModelPointer value) override { model = std::static_pointer_cast<ConfirmPopupDataModel>(value); }
    void OnOpen() override
    {
        PresenterBase::OnOpen();
        question = model->Body;
        open = this;
        if (!hesitates)
            Decide();
    }
    void Decide()
    {
        // Only a yes is passed on. False and empty both just hide the popup, and the purchaser
        // must take that as a cancelled purchase.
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
        Answerer::hesitates = false;
        world.registry.Replace<Answerer>("Popup/Confirm");
        // The purchaser judges prices and caps by the wallet it knows, so the balances are loaded
        // before a test begins. The call this leaves behind is cleared at the end of the
        // constructor.
        Forget(wallet.RefreshAsync({}));
        server.product.Code = "shop-slot-1";
        server.product.Sku = "Bundle_1";
        server.product.TitleKey = "<سکه>";
        server.product.RewardCurrency = "coin";
        // Reward 5 and bonus 1 make the 6 that the tests find in their source lines.
        server.product.RewardAmount = 5;
        server.product.BonusAmount = 1;
        server.product.Price = 30;
        server.calls.clear();
    }
    // A copy of the product as it is now: later changes on the server do not reach a pointer that
    // was handed out before.
    ShopProductPointer Product() { return std::make_shared<const ShopProduct>(server.product); }
    /// The kind of its end, or nothing while it runs.
    std::optional<PurchaseResultKind> After(const Task<PurchaseOutcome>& flow, double seconds = 1)
    {
        world.frames.Advance(seconds);
        std::optional<PurchaseResultKind> kind;
        if (flow.IsDone())
            Forget([](Task<PurchaseOutcome> flow, std::optional<PurchaseResultKind>* kind) -> Task<> {
                const PurchaseOutcome outcome = co_await flow;
                *kind = outcome.Kind;
            }(flow, &kind));
        return kind;
    }
    // The counter, the paid calls and the facts are passed in, so the same purchaser can be put on
    // the fake shop or on the HTTP road. The witness fills several roles at once, which is what
    // brings their records into one order.
    ShopProductPurchaser::Services SellingAt(ShopService& counter, PaidCalls& paid, FreshFacts& facts)
    {
        return {world.With(witness, witness),
                {paid, affordability, witness, witness, witness},
                counter,
                facts,
                watcher,
                analytics,
                &iap};
    }
    QStringList Funnel() const
    {
        QStringList all;
        // Keeps what follows the last underscore of the event name and adds the kind and the
        // status, as in "finalize coin start". Both parameters are dereferenced, so each event
        // must carry them.
        for (const AnalyticsEvent& event : analytics.events)
            all << event.EventName.section('_', -1) + ' ' + *event.Parameter("progression02") + ' ' +
                       *event.Parameter("status");
        return all;
    }

    ScreenWorld world;
    FakeShopServer server;
    FakeAnalytics analytics;
    FakeAdverts adverts;
    FakeAppStore iap;
    PurchaseWitness witness;
    WalletService wallet{server, world.logger};
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
    ShopService shop{server, world.logger};
    PacksService packs{server, world.logger};
    VideoAdRewardHandler handler{adverts, adverts, adverts.preferences, adverts.sessions};
    RewardedAdWatcher watcher{handler, witness, world.audio, world.sounds, world.logger};
    FreshMarket fresh{wallet, shop, packs};
    // Must stay last: its initializer calls SellingAt, which reads the members above.
    ShopProductPurchaser purchaser{SellingAt(shop, fresh.paid, fresh.facts)};
};
using Kind = PurchaseResultKind;
}

TEST_F(ShopProductPurchaserTest, ACoinPurchaseIsConfirmedPaidAndBringsEverythingUpToDate)
{
    server.product.Action = ShopProduct::GRANT_PACK_ACTION;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {})), Kind::Success);
    // The title is escaped, so its angle brackets are shown as text and not read as markup.
    EXPECT_EQ(Answerer::question, "آیا از خرید این آیتم &lt;سکه&gt; مطمئن هستی ؟");
    // The purchase goes first and the refreshes follow. Packs are fetched because this product
    // grants one; the money purchase further down has no such action and fetches just the wallet
    // and the list.
    EXPECT_EQ(server.calls, (QStringList{"buy shop-slot-1", "wallet", "list", "packs"}));
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "sink 30 shop_coin_purchase shop-slot-1",
                                          "source 6 shop_coin_purchase shop-slot-1", "release coin"}))
        << "the outcome holds the balance for the gain that flies";
    EXPECT_EQ(Funnel(), (QStringList{"finalize coin start", "result coin complete"}));

    for (const std::optional<bool> answer : {std::optional(false), std::optional<bool>()})
    {
        Answerer::answer = answer;
        server.calls.clear();
        EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {})), Kind::Cancelled);
        EXPECT_TRUE(server.calls.isEmpty());
    }
    // The answer left over from the loop is empty and would cancel. The purchase succeeds because
    // the last argument skips the question.
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "این آیتم", {}, true)), Kind::Success);
}

TEST_F(ShopProductPurchaserTest, WhatCannotBePaidOrHeldIsNotEvenAskedFor)
{
    server.product.Price = 101;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "", {})), Kind::InsufficientFunds);
    EXPECT_EQ(witness.lines, QStringList("prompt"));
    server.product.Price = 1;
    server.product.RewardCurrency = "token";
    server.product.RewardAmount = 50; // up to the cap of 900; the bonus is not counted
    EXPECT_EQ(After(purchaser.ClaimFreeAsync(Product(), {})), Kind::Success);
    server.calls.clear();
    server.product.RewardAmount = 51;
    EXPECT_EQ(After(purchaser.BuyWithCoinsAsync(Product(), "", {})), Kind::CapExceeded);
    // Whatever the way of paying, the cap is checked before anything leaves the game: no call to
    // the shop, no order at the app store, and one toast for each of the four attempts.
    EXPECT_EQ(After(purchaser.BuyWithMoneyAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_EQ(After(purchaser.ClaimFreeAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_TRUE(server.calls.isEmpty() && iap.bought.isEmpty());
    EXPECT_EQ(std::exchange(witness.toasts, {}),
              QStringList(4, " با این خرید، موجودی شما از سقف مجاز رد می‌شود."));

    server.product.RewardCurrency = "energy";
    server.product.RewardAmount = 2;
    server.balances.Energy = EnergyState{6, 6};
    // The new energy counts only once the wallet has fetched it; the fetch is then cleared so that
    // it is not taken for a purchase.
    Forget(wallet.RefreshAsync({}));
    server.calls.clear();
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::CapExceeded);
    EXPECT_TRUE(server.calls.isEmpty());
    EXPECT_EQ(witness.toasts, QStringList("انرژی شما پر است."));
    // Energy is refused only when it is full. At 5 of 6 a reward of 2 goes over the cap and is
    // still granted.
    server.balances.Energy = EnergyState{5, 6};
    Forget(wallet.RefreshAsync({}));
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::Success) << "more than the cap is welcome";
}

TEST_F(ShopProductPurchaserTest, ARefusalLetsTheHeaderGoAndIsToldOnce)
{
    const auto buy = [&] { return After(purchaser.BuyWithCoinsAsync(Product(), "", {}, true)); };
    server.refusal = GameServerError("shop.offer_not_active", "CONFLICT");
    // Both refusals end as Failed and let go of the balance, but only the shop's own is told here;
    // hence one toast for two attempts.
    EXPECT_EQ(buy(), Kind::Failed);
    server.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    EXPECT_EQ(buy(), Kind::Failed);
    EXPECT_EQ(witness.toasts, QStringList("این پیشنهاد در حال حاضر فعال نیست.")) << "the road tells of the network";
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "release coin", "hold coin", "release coin"}));
    server.refusal.reset();

    CancellationSource screen;
    // Holds back the server's reply until the test completes it, so that the page can be left
    // while the payment is under way.
    server.busy.emplace();
    const Task<PurchaseOutcome> left = purchaser.BuyWithCoinsAsync(Product(), "", screen.Token(), true);
    EXPECT_FALSE(After(left));
    screen.Cancel();
    server.busy->TryComplete();
    // Drops the hold taken at the start. The reply is worked through only when After moves the
    // frames, so what follows it is still recorded.
    witness.lines.clear();
    EXPECT_EQ(After(left), Kind::Cancelled);
    EXPECT_EQ(witness.lines, (QStringList{"sink 30 shop_coin_purchase shop-slot-1",
                                          "source 6 shop_coin_purchase shop-slot-1", "release coin"}))
        << "it was paid, whoever has left";
}

TEST_F(ShopProductPurchaserTest, WhoTriesAgainBeforeHeSeesThatHeHasPaidPaysOnce)
{
    ServerRoad road;
    road.SignIn();
    // Answers nothing but the health check. The purchase requests stay open until the test ends
    // them by hand.
    road.http.rule = [](FakeHttp::Exchange& exchange) {
        if (exchange.Path() == "/healthcheck")
            exchange.Answer("{}");
    };
    road.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
    ShopGameServerApi api(road.services, road.paid);
    ShopService counter(api, world.logger);
    ShopProductPurchaser buyer{SellingAt(counter, road.paid, road.facts)};
    Forget(buyer.BuyWithCoinsAsync(Product(), "", {}));
    road.frames.Advance(1);
    const QByteArray id = road.http.Last().Header("X-Request-Id");
    // After a timeout nobody knows whether the server took the payment, so the next attempt must
    // be recognisable as the same one.
    road.http.Last().Break(HttpOutcome::TimedOut);
    road.frames.Advance(0.1);

    Answerer::hesitates = true;
    const Task<PurchaseOutcome> again = buyer.BuyWithCoinsAsync(Product(), "", {});
    // Time passes with the question still open, enough for the wallet to be fetched anew. Fresh
    // facts alone must not turn the retry into a new purchase.
    road.frames.Advance(5);
    EXPECT_TRUE(road.facts.AreFresh({Fact::Wallet})) << "but the question covers them";
    Answerer::open->Decide();
    road.frames.Advance(1);
    EXPECT_EQ(road.http.Last().Path(), "/rpc/shop_buy");
    // The same request id as in the first attempt marks this as a repetition and not a second
    // payment.
    EXPECT_EQ(road.http.Last().Header("X-Request-Id"), id);
    road.http.Last().Answer("{}");
    EXPECT_EQ(road.Get(again).Kind, Kind::Success);
}

TEST_F(ShopProductPurchaserTest, AdvertsAddUpToAReward)
{
    server.product.PurchaseType = ShopPurchaseType::Ad;
    // For an advert product the price is a number of films. Claimed is given a value here because
    // the callback below increments it through the optional.
    server.product.Price = 3;
    server.product.Claimed = 0;
    server.onClaim = [this] { ++*server.product.Claimed; };
    // Product is copied anew in each round and so carries the latest count: 0, 1 and 2 before the
    // film, 1, 2 and 3 after it. Only the third reaches the price and grants the reward.
    for (const Kind end : {Kind::Progress, Kind::Progress, Kind::Success})
        EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), end);
    EXPECT_EQ(world.logger.Count("Ad progress recorded; reward not granted yet (code=shop-slot-1, watched=2/3)"), 1);
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "release coin", "hold coin", "release coin", "hold coin",
                                          "source 6 shop_ad_reward shop-slot-1", "release coin"}));
    EXPECT_EQ(Funnel(),
              (QStringList{"finalize ad start", "finalize ad start", "finalize ad start", "result ad complete"}));

    adverts.isWatchedToTheEnd = false;
    // Neither a film that was broken off nor a code without an advert may lead to a claim, so the
    // calls stay empty to the end of the test.
    server.calls.clear();
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::Cancelled);
    server.product.Code = "no-such-advert";
    witness.toasts.clear();
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(Product(), {})), Kind::Failed);
    EXPECT_EQ(witness.toasts, QStringList("خطایی رخ داد. لطفا دوباره تلاش کنید."));
    EXPECT_TRUE(server.calls.isEmpty());
}

TEST_F(ShopProductPurchaserTest, AnAdvertsRewardIsReportedWhoeverHasLeft)
{
    server.product.PurchaseType = ShopPurchaseType::Ad;
    server.product.Price = 1;
    CancellationSource screen;
    server.busy.emplace();
    const Task<PurchaseOutcome> left = purchaser.ClaimViaAdAsync(Product(), screen.Token());
    EXPECT_FALSE(After(left));
    screen.Cancel();
    server.busy->TryComplete();
    EXPECT_EQ(After(left), Kind::Cancelled);
    // The balance is let go when the page is left, before the claim is answered, so here the
    // release stands ahead of the source. With a page that stays, it comes after.
    EXPECT_EQ(witness.lines, (QStringList{"hold coin", "release coin", "source 6 shop_ad_reward shop-slot-1"}));
}

TEST_F(ShopProductPurchaserTest, AFilmThatWasWatchedCountsWhateverIsLostAfterwards)
{
    server.product.PurchaseType = ShopPurchaseType::Ad;
    server.product.Price = 3;
    server.product.Claimed = 2;
    Forget(shop.RefreshAsync({}));
    // Taken once, with two of three films behind it, and used for each attempt below.
    const ShopProductPointer third = Product();
    // Neither error tells whether the claim arrived, so the film must remain good for another try.
    for (const auto& unheard : {GameServerError("client.no_internet", GameServerError::CODE_NETWORK),
                                GameServerError::Client("client.unexpected_response")})
    {
        server.refusal = unheard;
        EXPECT_EQ(After(purchaser.ClaimViaAdAsync(third, {})), Kind::Failed);
    }
    server.refusal.reset();
    server.isShopClosed = true;
    // The shop's list cannot be read now, so the result comes from the count known before: 2 and
    // this film make 3.
    EXPECT_EQ(After(purchaser.ClaimViaAdAsync(third, {})), Kind::Success) << "judged by what was known before";
    // Three attempts at the claim, one film.
    EXPECT_EQ(adverts.shown, 1);
    server.isShopClosed = false;
    After(purchaser.ClaimViaAdAsync(third, {}));
    EXPECT_EQ(adverts.shown, 2) << "the next reward has its price";
}

TEST_F(ShopProductPurchaserTest, AMoneyPurchaseWaitsForItsOwnAnswerOnly)
{
    const Task<PurchaseOutcome> purchase = purchaser.BuyWithMoneyAsync(Product(), {});
    EXPECT_TRUE(purchaser.IsAwaitingIap("Bundle_1"));
    EXPECT_EQ(After(purchaser.BuyWithMoneyAsync(Product(), {})), Kind::Cancelled);
    EXPECT_EQ(iap.bought, QStringList("Bundle_1"));
    // Another product, then two events for the right one that carry extra flags: none of them may
    // end this purchase. The 100 seconds that follow stay below the three minutes of patience.
    iap.succeeded.Raise({"Bundle_2"});
    iap.succeeded.Raise({"Bundle_1", true});
    iap.failed.Raise({"Bundle_1", false, true});
    EXPECT_FALSE(After(purchase, 100));
    iap.succeeded.Raise({"Bundle_1"});
    EXPECT_EQ(After(purchase), Kind::Success);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));
    // The app store takes the payment, so there is no buy call, only the refreshes. For the same
    // reason the witness sees a source but no sink.
    EXPECT_EQ(server.calls, (QStringList{"wallet", "list"}));
    EXPECT_EQ(witness.lines, QStringList("source 6 shop_iap_purchase shop-slot-1"));
}

TEST_F(ShopProductPurchaserTest, ASilentAppStoreIsGivenUpAfterThreeMinutes)
{
    const Task<PurchaseOutcome> silent = purchaser.BuyWithMoneyAsync(Product(), {});
    EXPECT_FALSE(After(silent, 179));
    // 179 and 2 seconds make 181, just past the limit of 180. The purchase fails with a toast, and
    // the product can be bought again.
    EXPECT_EQ(After(silent, 2), Kind::Failed);
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));

    CancellationSource screen;
    const Task<PurchaseOutcome> left = purchaser.BuyWithMoneyAsync(Product(), screen.Token());
    screen.Cancel();
    EXPECT_EQ(After(left), Kind::Cancelled);
    EXPECT_FALSE(purchaser.IsAwaitingIap("Bundle_1"));
    // Leaving the page frees the product too, but silently: the one toast is from the timeout.
    EXPECT_EQ(witness.toasts.size(), 1);
}
