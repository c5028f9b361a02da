/*
 * Checks InAppPurchaseSystem as a whole, from choosing the store to passing its events on. A start
 * has three steps that must follow each other: fetch the products, connect to the store, and wait
 * for it to report that billing is supported. The tests stop at each step, let it fail or repeat
 * it, and read the effect from the requests to the store and from the diary.
 */
#include "foundation/tasks/JobQueues.h"
#include "tests/services/purchases/FakeStore.h"

#include <gtest/gtest.h>

namespace {
struct PurchaseSystemTest : testing::Test
{
    // Ends one of the fetches with a single product. The index counts the fetches since the test
    // began, and that fetch must already have been started.
    void FetchEnds(std::size_t index = 0)
    {
        catalog.fetches[index].TryComplete(Products{{"Bundle_1", ProductKind::Consumable, 22'000}});
        frames.Advance(0.1);
    }

    FrameLoop frames;
    FakeLogger logger;
    FakeBilling billing;
    FakeSettlement server;
    FakeCatalog catalog;
    TolvarIapLocalization texts;
    IapConfig config;
    InAppPurchaseFactory factory{server, server, logger, texts, config, billing};
    TolvarStoreTargetSelector selector;
    DefaultPurchaseRouter router;
    std::unique_ptr<InAppPurchaseSystem> iap =
        std::make_unique<InAppPurchaseSystem>(factory, catalog, selector, router, logger);
    PurchaseDiary diary{iap->PurchaseSucceeded(), iap->PurchaseFailed()};
};
}

TEST_F(PurchaseSystemTest, ItConnectsOnceThePricesAreKnown)
{
    EXPECT_EQ(iap->GetAppStore(), nullptr);
    EXPECT_EQ(iap->GetLocalizedPriceString("Bundle_1"), "");
    iap->Initialize();
    EXPECT_EQ(iap->GetAppStore(), &AppStore::Myket);
    // The store is chosen at once, but the connection waits for the product list.
    EXPECT_TRUE(billing.asked.isEmpty());
    FetchEnds();
    EXPECT_EQ(billing.asked, QStringList{"connect 216"});
    EXPECT_FALSE(iap->IsInitialized());
    billing.BillingSupported.Raise();
    EXPECT_TRUE(iap->IsInitialized());
    // Repeating a finished start must neither fetch nor connect again.
    iap->Initialize();
    frames.Advance(0.1);
    EXPECT_EQ(catalog.fetches.size(), 1u);
    EXPECT_EQ(billing.asked, (QStringList{"connect 216", "list"}));
    iap->Purchase({"Bundle_1"});
    EXPECT_EQ(billing.asked.last(), "buy Bundle_1 tolvar-purchase-1");
}

TEST_F(PurchaseSystemTest, APurchaseBeforeThatFailsAndConnectsAgain)
{
    // The purchase fails straight away, yet it also begins the start that was missing: FetchEnds
    // finds a fetch although nobody called Initialize.
    iap->Purchase({"Bundle_1"});
    EXPECT_EQ(diary.lines, QStringList{"failed Bundle_1"});
    FetchEnds();
    EXPECT_EQ(billing.asked, QStringList{"connect 216"});
    billing.BillingSupported.Raise();
    iap->Disconnect();
    iap->Purchase({"Bundle_1"});
    EXPECT_EQ(diary.lines.size(), 2);
    // Connected again without a second fetch being answered, so the products from the first one
    // are still in use.
    EXPECT_EQ(billing.asked.last(), "connect 216");
}

TEST_F(PurchaseSystemTest, AFailedStartIsToldAndCanBeRepeated)
{
    int failures = 0;
    // The link has to stay in scope for as long as the failures are counted.
    const Subscription link = iap->InitializeFailed().Subscribe([&](const InitializeFailedEventArgs&) { ++failures; });
    iap->Initialize();
    catalog.fetches[0].TryFail(std::make_exception_ptr(std::runtime_error("no shop")));
    frames.Advance(0.1);
    EXPECT_EQ(failures, 1);
    iap->Initialize();
    // The failed fetch is not used again. The repeated start made a second one, at index 1.
    FetchEnds(1);
    billing.BillingNotSupported.Raise("no store on this phone");
    EXPECT_EQ(failures, 2);
    EXPECT_THROW(factory.Create(AppStore::Apple), InvalidAppStoreException);
}

TEST_F(PurchaseSystemTest, AStoreOnAnotherThreadIsHeardOnTheMainThread)
{
    EngineMainThreadDispatcher dispatcher;
    iap->Initialize();
    FetchEnds();
    billing.BillingSupported.Raise();
    iap->Purchase({"Bundle_1"});
    // Joined before the check, so the event has surely been raised, and only the missing frame
    // keeps it from the diary.
    std::thread([this] { billing.PurchaseFailed.Raise("cancelled"); }).join();
    EXPECT_TRUE(diary.lines.isEmpty());
    frames.Advance(0.1);
    EXPECT_EQ(diary.lines, QStringList{"failed Bundle_1"});

    iap->Purchase({"Bundle_1"});
    std::thread([this] { billing.PurchaseFailed.Raise("cancelled"); }).join();
    // The system goes while the second failure still waits for its frame. That failure must then
    // be dropped, so the diary stays at one line.
    iap.reset();
    frames.Advance(0.1);
    EXPECT_EQ(diary.lines.size(), 1);
    EXPECT_EQ(billing.asked.last(), "disconnect");
}
