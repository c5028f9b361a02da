/*
 * Checks the services around the store modules: validation and delivery at the game server, the
 * merged price list, the refresh of balances, the revenue report, the web payment page and the
 * module for the engine's own store. For the server calls a test puts a reply under the
 * procedure's name in server.answers, runs the task through server.Get, and reads the request back
 * from server.Requests. Much of it turns on one distinction: a refusal is an answer, while a lost
 * or unreadable reply leaves the outcome open and must be marked as indeterminate.
 */
#include "services/purchases/EngineInAppPurchaseModule.h"
#include "services/purchases/PurchaseListeners.h"
#include "services/purchases/PurchaseServerApi.h"
#include "tests/services/purchases/FakeStore.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

namespace {
struct PurchaseServicesTest : testing::Test
{
    PurchaseReceipt Receipt(const AppStore& store = AppStore::Myket) const
    {
        // The token contains "secret" so that a search of the log finds any leak. The signature is
        // left null, which the request must show as null and not leave out.
        return {store, "Bundle_1", "secret-token", "p", "{\"a\":1}", {}, 0};
    }

    ScriptedServer server;
    IapResultMapper mapper{server.logger};
    GameServerPurchaseValidator validator{server.services, mapper};
    GameServerPurchaseConsumer consumer{server.services};
};
}

TEST_F(PurchaseServicesTest, ReceiptsAreShownWholeAndVerdictsRead)
{
    struct Case
    {
        QByteArray reply;
        bool success, terminal;
        QString product;
    };
    // A reply that names no product keeps the one from the receipt, while the second case
    // overrides it with Bundle_2. The error reply in the last case counts as a plain refusal,
    // neither terminal nor indeterminate.
    const Case cases[] = {{R"({"valid":true})", true, false, "Bundle_1"},
                          {R"({"valid":true,"productId":"Bundle_2","token":"t"})", true, false, "Bundle_2"},
                          {R"({"valid":false,"terminal":true})", false, true, "Bundle_1"},
                          {R"({"__error":{"code":"INTERNAL","key":"x"}})", false, false, "Bundle_1"}};
    for (const Case& c : cases)
    {
        server.answers["iap_validate_myket"] = c.reply;
        const PurchaseValidationResult result = server.Get(validator.ValidateAsync(Receipt(), {}));
        EXPECT_EQ(result.Success, c.success) << c.reply.toStdString();
        EXPECT_EQ(result.Terminal, c.terminal);
        EXPECT_EQ(result.ProductId, c.product);
        EXPECT_FALSE(result.Indeterminate);
    }
    // Compares the exact bytes, so the order of the fields counts, and the purchase data must
    // arrive as an escaped string and not as a nested object.
    EXPECT_EQ(
        server.Requests("iap_validate_myket")[0],
        R"({"productId":"Bundle_1","token":"secret-token","purchaseData":"{\"a\":1}","signature":null,"paidCost":0})");
    // The receipt's store picks the procedure. No reply is scripted for this one, as only its name
    // is checked.
    server.Get(validator.ValidateAsync(Receipt(AppStore::CafeBazaar), {}));
    EXPECT_EQ(server.order.last(), "iap_validate_cafebazaar");
    EXPECT_EQ(server.logger.Count("secret"), 0);
}

TEST_F(PurchaseServicesTest, DeliveriesAreReadAndALostAnswerIsNoNo)
{
    struct Case
    {
        QByteArray reply;
        bool consumed, granted;
        int errors;
    };
    // Without a "granted" field, a consumed purchase counts as granted. Only the second case is
    // logged as an error: used up, yet nothing given.
    const Case cases[] = {{R"({"consumed":true})", true, true, 0},
                          {R"({"consumed":true,"granted":false})", true, false, 1},
                          {R"({"consumed":false,"granted":true})", false, true, 0}};
    for (const Case& c : cases)
    {
        // The log is emptied so that the count below belongs to this case alone.
        server.logger.lines.clear();
        server.answers["iap_consume_myket"] = c.reply;
        const PurchaseConsumeResult result =
            server.Get(consumer.ConsumeAsync(AppStore::Myket, "Bundle_1", "secret-token", true, {}));
        EXPECT_EQ(result.Consumed, c.consumed);
        EXPECT_EQ(result.Granted, c.granted);
        EXPECT_EQ(server.logger.Count("granted nothing"), c.errors);
        EXPECT_EQ(server.logger.Count("secret"), 0);
    }
    EXPECT_EQ(server.Requests("iap_consume_myket")[0],
              R"({"productId":"Bundle_1","token":"secret-token","callConsumeApi":true})");

    // Cut off in the middle of "true": the server did answer and may have acted, so an unreadable
    // reply must not be read as a refusal.
    for (const char* procedure : {"iap_consume_myket", "iap_validate_myket"})
        server.answers[procedure] = R"({"consumed":tr)";
    EXPECT_TRUE(server.Get(consumer.ConsumeAsync(AppStore::Myket, "Bundle_1", "t", false, {})).Indeterminate);
    EXPECT_TRUE(server.Get(validator.ValidateAsync(Receipt(), {})).Indeterminate);
    // Zero is no status here but selects a broken connection. The others are answered with that
    // status and the text "no".
    for (const int status : {0, 403, 404, 502})
    {
        // The rule refers to the loop's own variable, so it may be called only within this round.
        // Both calls below finish before the next one replaces it.
        server.http.rule = [&](FakeHttp::Exchange& e) { status ? e.Answer("no", status) : e.Break(); };
        EXPECT_TRUE(server.Get(consumer.ConsumeAsync(AppStore::Myket, "Bundle_1", "t", false, {}), 60).Indeterminate);
        EXPECT_TRUE(server.Get(validator.ValidateAsync(Receipt(), {}), 60).Indeterminate);
    }
}

TEST_F(PurchaseServicesTest, TheShopsPricesComeBeforeTheBuildsOwn)
{
    ShopGameServerApi api(server.services, server.paid);
    IapConfig config;
    const auto listed = [&](const QByteArray& shop) {
        server.answers["shop_list"] = shop;
        // A new service and catalogue for each list, so nothing kept from the previous reply can
        // slip in.
        ShopService service(api, server.logger);
        TolvarProductCatalogProvider catalog(config, service, server.logger);
        QStringList all;
        for (const Product& product : server.Get(catalog.GetPaidProductsAsync({})))
            all << product.Id + ' ' + QString::number(product.Price);
        return all.join(", ");
    };
    // With an empty shop the list built into the config is used alone.
    EXPECT_EQ(listed(R"({"sections":[]})"), "item-test-1 10000, Bundle_1 22000, Bundle_2 55000, Bundle_3 109000, "
                                            "Bundle_4 327000, Bundle_5 546000, Bundle_6 1091000");
    // The shop's products come first, then the built-in ones that it lacks. The empty sku and the
    // Coin product drop out, and the second Bundle_1 at 6 loses to the first at 5. Ids are
    // compared with their case, so bundle_2 does not replace Bundle_2. Its price is too large for
    // an int and is capped at 2147483647.
    EXPECT_EQ(listed(R"({"sections":[
        {"section":"a","products":[
            {"code":"1","sku":"Bundle_1","purchaseType":"Iap","price":5,"sortOrder":1},
            {"code":"2","sku":"bundle_2","purchaseType":"Iap","price":99999999999,"sortOrder":2},
            {"code":"3","sku":"","purchaseType":"Iap","price":5,"sortOrder":3},
            {"code":"4","sku":"Bundle_3","purchaseType":"Coin","price":5,"sortOrder":4}]},
        {"section":"b","products":[{"code":"5","sku":"Bundle_1","purchaseType":"Iap","price":6,"sortOrder":1}]}]})"),
              "Bundle_1 5, bundle_2 2147483647, item-test-1 10000, Bundle_2 55000, Bundle_3 109000, Bundle_4 327000, "
              "Bundle_5 546000, Bundle_6 1091000");
    // Two came from the shop, and of the seven built-in ones only Bundle_1 was replaced, which
    // leaves six.
    EXPECT_EQ(server.logger.Count("(server=2, builtInOnly=6)"), 1);
}

TEST_F(PurchaseServicesTest, NoAnswerOlderThanTheLastDeliveryCounts)
{
    WalletGameServerApi walletApi(server.services, server.paid);
    WalletService wallet(walletApi, server.logger);
    ShopGameServerApi shopApi(server.services, server.paid);
    ShopService shop(shopApi, server.logger);
    PacksGameServerApi packsApi(server.services, server.paid);
    PacksService packs(packsApi, server.logger);
    // Ties each fact to the call that fetches it anew. The refresher only knows the facts, so all
    // three must be set up before the first delivery.
    server.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
    server.facts.Keep(Fact::Shop, shop, &ShopService::RefreshAsync);
    server.facts.Keep(Fact::Packs, packs, &PacksService::RefreshInventoryAsync);
    FakeAppStore iap;
    IapDeliveryRefresher refresher(iap, server.facts, server.logger);
    server.answers["wallet_get"] = R"({"coin":5,"energy":{"value":1,"cap":6}})";
    server.answers["shop_list"] = R"({"sections":[]})";
    server.answers["packs_inventory"] = "[]";
    const QSet<QString> all{"wallet_get", "shop_list", "packs_inventory"};
    // Replies to the wallet are kept back, so that the second and third delivery happen while the
    // first request is still on its way.
    server.held = {"wallet_get"};
    for (const char* product : {"Bundle_1", "Bundle_2", "Bundle_3"})
    {
        iap.succeeded.Raise({.ProductId = product});
        server.frames.Advance(0.1);
    }
    // Answers the oldest wallet request only. The position in order serves as the index into
    // exchanges, which works as long as order has not been cleared.
    server.Answer(*server.http.exchanges[std::size_t(server.order.indexOf("wallet_get"))]);
    server.frames.Advance(1);
    EXPECT_FALSE(server.facts.AreFresh({Fact::Wallet})) << "this answer may know nothing of the last two";
    EXPECT_EQ(server.logger.Count("balances refreshed after delivery"), 0);
    // Releases the later request, which was made after the last delivery and so may count.
    server.AnswerHeld();
    server.frames.Advance(1);
    EXPECT_TRUE(server.facts.AreFresh({Fact::Wallet, Fact::Shop, Fact::Packs}));
    // Three deliveries end in a single message, and it names the first of them.
    EXPECT_EQ(server.logger.Count("balances refreshed after delivery"), 1);
    EXPECT_EQ(server.logger.Count("(product=Bundle_1, recovered=False)"), 1);
    const auto askedAfter = [&](const PurchaseFailedEventArgs& failure) {
        // Clears the record so that only the requests caused by this failure are returned.
        server.order.clear();
        iap.failed.Raise(failure);
        server.frames.Advance(5);
        return QSet<QString>(server.order.begin(), server.order.end());
    };
    // A definite failure changed nothing on the server, so nothing is fetched.
    EXPECT_TRUE(askedAfter({.ProductId = "Bundle_4"}).isEmpty());
    EXPECT_TRUE(askedAfter({.ProductId = "Bundle_4", .Indeterminate = true}).contains(all)) << "it may have come";
    const qsizetype asked = server.order.size();
    refresher.Dispose();
    // After Dispose a delivery must not cause any request, so the count taken before stays the
    // same.
    iap.succeeded.Raise({.ProductId = "Bundle_5"});
    server.frames.Advance(1);
    EXPECT_EQ(server.order.size(), asked);
}

TEST_F(PurchaseServicesTest, OnlyRealMoneyIsRevenue)
{
    FakeAppStore iap;
    FakeAnalytics analytics;
    PurchaseRevenueListener listener(iap, analytics, server.logger);
    // Only A has both a price above zero and a currency. B costs nothing, C has no price and D no
    // currency, which gives the three skipped reports.
    iap.succeeded.Raise({.ProductId = "A", .Price = DecimalAmount{22'000}, .Currency = "IRR"});
    iap.succeeded.Raise({.ProductId = "B", .Price = DecimalAmount{0}, .Currency = "IRR"});
    iap.succeeded.Raise({.ProductId = "C", .Currency = "IRR"});
    iap.succeeded.Raise({.ProductId = "D", .Price = DecimalAmount{5}});
    EXPECT_EQ(analytics.purchases, QStringList{"22000 IRR A"});
    EXPECT_EQ(server.logger.Count("skipping revenue report"), 3);
}

TEST_F(PurchaseServicesTest, TheWebPaymentPageIsToldWhatIsBought)
{
    IapConfig config;
    // The space and the ampersand must be escaped, or the product's name would end early and "x"
    // would be read as a parameter of its own.
    EXPECT_EQ(TolvarPaymentGatewayUrlBuilder(config).BuildUrl({"Bundle 3&x"}),
              "PaymentRequest.php?userId=&shopItem=Bundle%203%26x&purchaseType=0&clientVersion=" +
                  config.ClientVersion() + "&appId=Tolvar");
    GameServerPaymentGatewayVerifier verifier(server.services, mapper);
    server.answers["iap_verify_zarinpal"] = R"({"verified":true})";
    const PurchaseValidationResult result = server.Get(verifier.VerifyPendingAsync({"Bundle_2"}, {}));
    EXPECT_TRUE(result.Success);
    // The reply names no product, so the one that was asked about is filled in.
    EXPECT_EQ(result.ProductId, "Bundle_2");
    EXPECT_EQ(server.Requests("iap_verify_zarinpal")[0], R"({"productId":"Bundle_2","purchaseType":0})");
    EXPECT_EQ(TolvarIapLocalization().GetInitFailedMessage("Myket"), "برای تکمیل فرآیند پرداخت لطفا اقدام به نصب یا "
                                                                     "به‌روزرسانی مایکت کنید.");
    // The lookup minds the case: an unknown spelling comes back as it was given.
    EXPECT_EQ(TolvarIapLocalization::GetStoreDisplayName("myket"), "myket");
}

TEST_F(PurchaseServicesTest, OtherStoresAreNeverSaidToHaveDelivered)
{
    // One object plays the engine, its controller and its extensions, so the test can hand it over
    // in every role. It notes what was bought and keeps the listener, through which the test then
    // speaks as the store.
    struct Engine : IEnginePurchasing, IEngineStoreController, IEngineStoreExtensions, IGooglePlayExtensions
    {
        // The price of "gem" is given twice, as text with a decimal comma and as the number 199
        // with two decimals, that is 1.99. "old" is not available and has no price.
        std::vector<OfferedProduct> offers{{"gem", true, "receipt", "€1,99", {199, 2}}, {"old", false, "", "", {}}};
        QStringList bought;
        IEnginePurchasingListener* listener = nullptr;
        EnginePurchasingConfiguration configuration;
        void Initialize(IEnginePurchasingListener& told, EnginePurchasingConfiguration given) override
        {
            // Only the address is kept, so the listener has to outlive each call made through it.
            listener = &told;
            configuration = std::move(given);
        }
        const std::vector<OfferedProduct>& All() const override { return offers; }
        void StartPurchase(const OfferedProduct& product) override { bought << product.Id; }
        IGooglePlayExtensions* GooglePlay() override { return this; }
        bool IsPurchaseDeferred(const OfferedProduct& product) const override { return product.Id == "old"; }
    };
    static Engine engine; // lives as long as the program, as the real one does
    FakeSettlement settlement;
    EngineInAppPurchaseModule module(settlement, server.logger, engine);
    PurchaseDiary diary(module.PurchaseSucceeded, module.PurchaseFailed);
    module.Initialize({{"gem", ProductKind::Consumable, 1234}, {"club", ProductKind::Subscription, 500}});
    EXPECT_EQ(engine.configuration.Products[1].IdsByStore.size(), 2u);
    // The catalogue counts in hundredths: 1234 becomes 12.34.
    EXPECT_EQ(module.GetLocalizedPriceString("gem"), "12.34") << "the catalogue's, until the store tells its own";
    // Before the engine has reported back there is no controller to buy through. The request is
    // dropped without an event, as the diary at the end shows.
    module.Purchase({"gem"});
    EXPECT_TRUE(engine.bought.isEmpty());

    engine.listener->OnInitialized(engine, engine);
    // The text is put together anew with a space and a decimal point, not taken over from the
    // store's "€1,99".
    EXPECT_EQ(module.GetLocalizedPriceString("gem"), "€ 1.99");
    EXPECT_FLOAT_EQ(module.GetLocalizedPrice("gem"), 1.99f);
    module.Purchase({"old"});
    module.Purchase({"gem"});
    EXPECT_EQ(engine.bought, QStringList{"gem"});
    // A deferred purchase is not paid yet, so it stays pending and no receipt goes to the server.
    EXPECT_EQ(engine.listener->ProcessPurchase(engine.offers[1]), PurchaseProcessing::Pending);
    EXPECT_TRUE(settlement.validations.empty());
    engine.listener->OnPurchaseFailed(engine.offers[0], PurchaseFailureReason::UserCancelled);
    // Completed towards the engine at once, before the server has given its verdict.
    EXPECT_EQ(engine.listener->ProcessPurchase(engine.offers[0]), PurchaseProcessing::Complete);
    settlement.validations.back().Answer({.Success = true});
    server.frames.Advance(0.1);
    // Even the successful validation ends as a failure, because this module has no step that
    // delivers the goods and must not claim one. The refused "old" leaves no line.
    EXPECT_EQ(diary.lines, (QStringList{"failed gem cancelled", "failed gem"}));
}
