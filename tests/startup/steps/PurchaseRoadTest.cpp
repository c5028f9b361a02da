/*
 * Buys a coin bundle against a real server process and checks that it is paid out exactly once,
 * whatever breaks on the way. GameRun is one life of the game: it logs in as a guest, runs the
 * purchase step and collects the outcomes and receipts. The fixture keeps the server alive over
 * several runs and hands the preferences from one run to the next, which is how a purchase cut
 * short can be recovered. Balances are read back from the server, so they show what was delivered
 * and not what the game believes.
 */
#include "services/purchases/IInAppPurchaseSystem.h"
#include "startup/steps/PurchaseSteps.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/RealRoad.h"

#include <gtest/gtest.h>

namespace {
/// One run of the game, from the start-up step to its end, which may come at any moment.
struct GameRun
{
    GameRun(const QString& server, const MemoryPreferences& remembered) : road(server)
    {
        // Set before the services below are first asked for, so that the login and the step
        // already find what the last run left behind.
        road.preferences = remembered;
        road.container.Instance<FakeAnalytics>(analytics).As<IAnalyticsReporter>();
        road.container.Instance<FakePlatform>(platform).As<IPlatform>();
        road.container.Single<NativeToast, IToastService>().As<INativeToast>();
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
        // Only after the login, for the purchases belong to the club that is signed in.
        step.emplace(road.container);
        EXPECT_TRUE(road.Wait(step->RunSelfAsync()));
        iap = &road.Get<IInAppPurchaseSystem>();
        links += iap->PurchaseSucceeded().Subscribe([this](const PurchaseSucceededEventArgs& args) {
            ended << (args.Recovered ? "recovered" : "succeeded");
            receipts << args.Receipt;
        });
        links += iap->PurchaseFailed().Subscribe(
            [this](const PurchaseFailedEventArgs& args) { ended << (args.Indeterminate ? "unclear" : "failed"); });
    }
    void Connect()
    {
        EXPECT_TRUE(RunUntil([this] { return road.logger.Count("[IAP] IAP initialized") > 0; }));
    }
    qint64 Coins()
    {
        // Refreshed first, so the number is the server's and not one the wallet kept from earlier.
        EXPECT_TRUE(road.Wait(road.Get<WalletService>().RefreshAsync({})));
        return road.Get<WalletService>().Current()->TryGet("coin")->Value;
    }

    /// What the shop promises for it.
    qint64 Worth(const QString& sku)
    {
        EXPECT_TRUE(road.Wait(road.Get<ShopService>().EnsureLoadedAsync({})));
        for (const ShopProductPointer& product : road.Get<ShopService>().Current().at("coin"))
            if (product->Sku == sku)
                return product->TotalReward();
        // Zero means that the shop doesn't sell it; a caller that relies on the worth has to check
        // for that.
        return 0;
    }

    // The container in road refers to these two fakes, so they stand above it and outlive it. The
    // subscriptions stand last and are dropped first, before the lists that their handlers write
    // to.
    FakeAnalytics analytics;
    FakePlatform platform;
    RealRoad road;
    std::optional<IapStartupStep> step;
    IInAppPurchaseSystem* iap = nullptr;
    QStringList ended;
    QStringList receipts;
    Subscriptions links;
};

struct PurchaseRoadTest : testing::Test
{
    GameRun& Restart()
    {
        // Copied while the old run still exists. With no run in place, remembered stays as the
        // test set it, and that is how a test starts from other preferences.
        if (run)
            remembered = run->road.preferences;
        // The old game must be gone before the new one starts, as on a real phone.
        run.reset();
        run.emplace(server.Url(), remembered);
        run->Connect();
        return *run;
    }
    /// Enough for the server to remember what nobody asked for.
    void LetTimePass()
    {
        // The sum is sent, not the step: 180000 ms after the first call, 360000 after the second.
        // A fixed offset would move the clock only once.
        clockMs += 3 * 60 * 1000;
        run->road.Switch("clock", {{"offsetMs", clockMs}});
    }

    FrameLoop frames;
    // Shared by the runs of a test and declared before run, so that the last game ends before its
    // server does.
    ServerProcess server{TOLVAR_SERVER};
    MemoryPreferences remembered;
    std::optional<GameRun> run;
    qint64 clockMs = 0;
};
}

TEST_F(PurchaseRoadTest, APurchaseIsDeliveredAndTold)
{
    GameRun& now = Restart();
    const qint64 before = now.Coins();
    EXPECT_EQ(now.iap->GetLocalizedPriceString("Bundle_1"), "22000 تومان");
    now.iap->Purchase({"Bundle_1"});
    ASSERT_TRUE(RunUntil([&] { return now.road.logger.Count("balances refreshed after delivery") > 0; }));
    EXPECT_EQ(now.ended, QStringList{"succeeded"});
    EXPECT_EQ(now.road.Get<WalletService>().Current()->TryGet("coin")->Value, before + now.Worth("Bundle_1"));
    EXPECT_EQ(now.analytics.purchases, QStringList{"22000 IRR Bundle_1"});
}

TEST_F(PurchaseRoadTest, HoweverItBreaksOffItIsDeliveredOnce)
{
    struct Case
    {
        const char* what;
        const char* how; // of the test switch "next", or of "/store/next"
        Json mishap;
        const char* end; // in the same run; empty when the game dies
        // A text in the log; the run is ended as soon as it appears. Null lets the run reach its
        // own end.
        const char* diesAt = nullptr;
    };
    const auto next = [](const char* procedure, int times = 1) -> Json {
        // The answer is dropped this many times in a row. With one the game's own retry can still
        // succeed; the cases with nine outlast the retries and end as unclear.
        return {{"procedure", procedure}, {"drop", true}, {"times", times}};
    };
    const auto damaged = [](const char* procedure) -> Json { return {{"procedure", procedure}, {"damaged", true}}; };
    const auto store = [](const char* operation, const char* result) -> Json {
        // Only the store's mishaps carry a result, and the loop below tells them apart by that
        // key.
        return {{"operation", operation}, {"result", result}, {"delayMs", 300}};
    };
    const Case cases[] = {
        {"the store's answer to the purchase is lost", "/test/next", next("store/buy"), "succeeded"},
        {"the server's verdict is lost", "/test/next", next("iap_validate_myket"), "succeeded"},
        {"no verdict comes at all", "/test/next", next("iap_validate_myket", 9), "unclear"},
        {"the verdict cannot be read", "/test/next", damaged("iap_validate_myket"), "unclear"},
        {"the store's answer to the use is lost", "/test/next", next("store/consume", 2), "succeeded"},
        {"the news of the delivery is lost", "/test/next", next("iap_consume_myket"), "succeeded"},
        {"no news of the delivery comes at all", "/test/next", next("iap_consume_myket", 9), "unclear"},
        {"the news of the delivery cannot be read", "/test/next", damaged("iap_consume_myket"), "unclear"},
        {"the store will not use it up", "/store/next", store("consume", "fail"), "succeeded"},
        {"the store is silent about the use", "/store/next", store("consume", "silent"), "succeeded"},
        {"the store is late about the use", "/store/next", store("consume", "late"), "succeeded"},
        {"the store answers with another payload", "/store/next", store("buy", "wrong_payload"), "failed"},
        {"the store is silent, and the game ends", "/store/next", store("buy", "silent"), "", "via Myket"},
        {"the game dies when the player has paid", nullptr, {}, "", "Myket purchase succeeded"},
        {"the game dies when the receipt is shown", nullptr, {}, "", "Receipt validating"},
        {"the game dies when the store has used it up", nullptr, {}, "", "consume rpc request"},
        {"the game dies when the server has delivered", nullptr, {}, "", "consume rpc response"},
    };
    // The first run stays in place and serves the first case; each later case uses the run that
    // the one before it ended with.
    qint64 expected = Restart().Coins();
    const qint64 worth = run->Worth("Bundle_1");
    // With a worth of zero the balance checks below would pass without a delivery.
    ASSERT_GT(worth, 0);
    for (const Case& c : cases)
    {
        SCOPED_TRACE(c.what);
        GameRun& now = *run;
        // Null for the cases in which nothing goes wrong but the death of the game.
        if (c.how)
        {
            HttpRequest wish;
            wish.method = "POST";
            wish.url = QUrl(server.Url() + c.how);
            wish.headers = {{"Content-Type", "application/json"}};
            wish.body = WriteJson(c.mishap);
            ASSERT_TRUE(now.road.Wait(now.road.http.SendAsync(wish)).IsSuccess());
        }
        now.iap->Purchase({"Bundle_1"});
        if (c.diesAt)
            ASSERT_TRUE(RunUntil([&] { return now.road.logger.Count(c.diesAt) > 0; }));
        else
        {
            // Only the store's silence takes long, and only there may time run ahead.
            const bool isPatient = c.mishap.contains("result");
            // The lost and damaged answers run at normal pace, the store's mishaps at twenty times
            // that.
            ASSERT_TRUE(RunUntil([&] { return !now.ended.isEmpty(); }, 60, isPatient ? 20 : 1));
            EXPECT_EQ(now.ended, QStringList{c.end});
        }
        if (c.diesAt && c.mishap.contains("result"))
            RunUntil([] { return false; }, 0.2); // The purchase reaches the store; its answer never comes.
        // Copied before Restart, which ends the run that now refers to and takes its log and
        // receipts along.
        const QStringList written = now.road.logger.lines;
        QStringList receipts = now.receipts;

        GameRun& later = Restart();
        if (c.mishap.contains("procedure")) // Of nine mishaps some may be left.
            later.road.Switch("next", {{"procedure", c.mishap["procedure"]}});
        // No purchase succeeded in the first run, so the recovery may still be under way. The
        // result of the wait is left unchecked, as the balance below decides.
        if (receipts.isEmpty())
            RunUntil([&] { return later.road.logger.Count("balances refreshed") > 0; }, 1);
        LetTimePass();
        // One worth for each case, also for those that ended as failed or unclear: after the third
        // case the balance must be the start plus three times the worth.
        expected += worth;
        EXPECT_EQ(later.Coins(), expected);
        // Read again because Coins refreshes from the server, and another refresh must not pay out
        // a second time.
        EXPECT_EQ(later.Coins(), expected);

        receipts += later.receipts;
        // readAll returns only what is new, so it is added to the output of the earlier cases and
        // the whole is searched.
        server.output += QString::fromUtf8(server.process.readAll());
        for (const QString& receipt : receipts)
        {
            // A receipt must not show up in the log of either run, nor in what the server prints.
            EXPECT_TRUE(written.filter(receipt).isEmpty() && later.road.logger.Count(receipt) == 0);
            EXPECT_FALSE(server.output.contains(receipt));
        }
        // This run is the next case's first one. An old outcome or log line left here would end
        // that case's wait before its purchase has got anywhere.
        later.ended.clear();
        later.receipts.clear();
        later.road.logger.lines.clear();
    }
}

TEST_F(PurchaseRoadTest, AnotherClubOnThisPhoneGetsNothing)
{
    GameRun& first = Restart();
    // Worked out before the purchase: the balance that the owner must have at the very end.
    const qint64 expected = first.Coins() + first.Worth("Bundle_1");
    // The server has seen the receipt, but the game never hears of it.
    first.road.Switch("next", {{"procedure", "iap_validate_myket"}, {"drop", true}, {"times", 9}});
    first.iap->Purchase({"Bundle_1"});
    ASSERT_TRUE(RunUntil([&] { return !first.ended.isEmpty(); }, 20, 5));
    // Sent again without the drop, so that the next validation gets an answer. The second club
    // needs one to be turned down.
    first.road.Switch("next", {{"procedure", "iap_validate_myket"}});
    const MemoryPreferences owner = first.road.preferences;

    // The store's account stays with the phone; the club is another.
    const QString account = owner.GetString("LocalStore.Account");
    // The run is ended by hand first; otherwise Restart would copy its preferences over the ones
    // set here.
    run.reset();
    remembered = {};
    remembered.SetString("LocalStore.Account", account);
    GameRun& second = Restart();
    const qint64 beforeOfSecond = second.Coins();
    // The second club finds the open purchase in the store's account and tries to recover it, and
    // the server has to refuse.
    EXPECT_TRUE(RunUntil([&] { return second.road.logger.Count("server would not validate Bundle_1") > 0; }));
    LetTimePass();
    EXPECT_EQ(second.Coins(), beforeOfSecond);

    run.reset();
    // With the owner's preferences back, the same purchase is delivered to the club that paid.
    remembered = owner;
    EXPECT_EQ(Restart().Coins(), expected);
}

TEST_F(PurchaseRoadTest, WithoutAStoreTheGameGoesOn)
{
    // Restart would wait until the store is ready, but here the server has to go before that.
    run.emplace(server.Url(), remembered);
    GameRun& now = *run;
    server.Kill();
    ASSERT_TRUE(RunUntil([&] { return now.road.logger.Count("store failed to initialize") > 0; }, 20, 10));
    EXPECT_EQ(now.road.toasts.shown.filter("مایکت").size(), 1);
    now.iap->Purchase({"Bundle_1"});
    // No loop runs between the purchase and this check, so the failure must be told within the
    // call itself.
    EXPECT_EQ(now.ended, QStringList{"failed"});
}
