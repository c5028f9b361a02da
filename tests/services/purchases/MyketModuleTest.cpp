/*
 * Takes a MyketIAPModule through the life of a purchase, with the store and the server played by
 * fakes. The normal path is: buy at the store, validate at the server, use up at the store, settle
 * at the server, then one success event. The tests break this path at different points and check
 * who is asked next and what the player is told. After an answer from the server the frame loop
 * must be advanced before its consequences can be seen.
 */
#include "tests/services/purchases/FakeStore.h"

#include <gtest/gtest.h>

namespace {
// What the server says of a normal delivery. Its 110 coin come back in the expected diary lines.
const PurchaseConsumeResult granted{.Consumed = true, .Granted = true, .GrantedCurrency = "coin", .GrantedAmount = 110};

struct MyketModuleTest : testing::Test
{
    // The store reports itself ready here, and the requests made on the way are cleared, so a test
    // compares only what it caused itself.
    MyketModuleTest()
    {
        module->Initialize({{"Bundle_1", ProductKind::Consumable, 22'000},
                            {"Bundle_2", ProductKind::Consumable, 55'000},
                            {"Badge", ProductKind::NonConsumable, 9'000}});
        billing.BillingSupported.Raise();
        billing.asked.clear();
    }
    // The payload has to equal the one that the module got from the config. A record with another
    // payload is failed before the server sees it.
    static StorePurchase Record(const QString& product, const QString& token,
                                StorePurchaseState state = StorePurchaseState::Purchased)
    {
        return {product, "tolvar-purchase-1", state, token, "signature", "{}"};
    }
    /// Up to the moment when the store is asked to use it up.
    void BuyAndValidate(const QString& product, const QString& token)
    {
        module->Purchase({product});
        billing.PurchaseSucceeded.Raise(Record(product, token));
        // The receipt reaches the server while the store's event is being raised, so back() is
        // already the one for this purchase.
        server.validations.back().Answer({.Success = true});
        frames.Advance(0.1);
    }
    // Answers the newest settlement only. One must exist, since back() on an empty list is
    // undefined.
    void Settle(const PurchaseConsumeResult& result = granted)
    {
        server.settlements.back().reply->TryComplete(result);
        frames.Advance(0.1);
    }

    // The order matters: members are destroyed from the last to the first, so the module goes
    // before the store, server, logger and loop that it was built with.
    FrameLoop frames;
    FakeLogger logger;
    FakeBilling billing;
    FakeSettlement server;
    TolvarIapLocalization texts;
    IapConfig config;
    // The one fake server is passed twice, first as validator and then as consumer.
    std::unique_ptr<MyketIAPModule> module = std::make_unique<MyketIAPModule>(
        server, server, logger, texts, config.MyketPublicKey(), config.DeveloperPayload(), billing);
    PurchaseDiary diary{module->PurchaseSucceeded, module->PurchaseFailed};
};
}

TEST_F(MyketModuleTest, APurchaseGoesFromTheStoreToTheServerAndBack)
{
    module->Purchase({"Bundle_1"});
    billing.PurchaseSucceeded.Raise(Record("Bundle_1", "t-1"));
    const PurchaseReceipt& receipt = server.validations.back().receipt;
    EXPECT_EQ(receipt.Token, "t-1");
    // The cost comes from the product list given to Initialize, as the store's record has no
    // price.
    EXPECT_EQ(receipt.PaidCost, 22'000);
    server.validations.back().Answer({.Success = true});
    frames.Advance(0.1);
    EXPECT_EQ(billing.asked, (QStringList{"buy Bundle_1 tolvar-purchase-1", "consume Bundle_1"}));
    EXPECT_TRUE(server.settlements.empty()) << "the store comes first";
    billing.ConsumeSucceeded.Raise(Record("Bundle_1", "t-1"));
    // False because the store has already used the purchase up, so the server is left only the
    // delivery.
    EXPECT_FALSE(server.settlements.back().callConsumeApi);
    Settle();
    // 110 coin is what the server granted, 22000 IRR the price from the product list, and t-1 the
    // token, shown as the receipt.
    EXPECT_EQ(diary.lines, QStringList{"succeeded Bundle_1 110 coin 22000 IRR t-1"});
    // Tokens must stay out of the log.
    EXPECT_EQ(logger.Count("t-1"), 0);
    EXPECT_EQ(module->GetLocalizedPriceString("Bundle_1"), "22000 تومان");

    // A non-consumable skips the step at the store: its settlement follows straight after the
    // validation.
    BuyAndValidate("Badge", "t-2");
    EXPECT_FALSE(billing.asked.contains("consume Badge")) << "kept for ever";
    EXPECT_FALSE(server.settlements.back().callConsumeApi);
}

TEST_F(MyketModuleTest, WhenTheStoreDoesNotAnswerTheServerSpeaksWithIt)
{
    BuyAndValidate("Bundle_1", "t-1");
    // With the 0.1 s from BuyAndValidate this makes 29.1 s, still within the wait for the store.
    // The next step brings it to 31.1 s, past the wait.
    frames.Advance(29);
    EXPECT_TRUE(server.settlements.empty());
    frames.Advance(2);
    ASSERT_EQ(server.settlements.size(), 1u);
    // True hands the using up to the server, since the store never confirmed it.
    EXPECT_TRUE(server.settlements.back().callConsumeApi);
    Settle();
    billing.ConsumeSucceeded.Raise(Record("Bundle_1", "t-1"));
    EXPECT_EQ(server.settlements.size(), 1u) << "its late answer changes nothing";

    BuyAndValidate("Bundle_1", "t-2");
    // A failure ends the wait at once: the settlement is there without any frame being advanced.
    billing.ConsumeFailed.Raise("busy");
    ASSERT_EQ(server.settlements.size(), 2u);
    EXPECT_TRUE(server.settlements.back().callConsumeApi);
    Settle();
    EXPECT_EQ(diary.lines.size(), 2);
}

TEST_F(MyketModuleTest, TheStoreUsesUpOneThingAtATime)
{
    BuyAndValidate("Bundle_1", "t-1");
    BuyAndValidate("Bundle_2", "t-2");
    // Bundle_2 is validated too, but waits in line until the request for Bundle_1 has ended.
    EXPECT_EQ(billing.asked.filter("consume"), QStringList{"consume Bundle_1"});
    // Runs out the wait for Bundle_1. That one goes to the server, and the store is asked for
    // Bundle_2.
    frames.Advance(31);
    EXPECT_EQ(billing.asked.filter("consume").last(), "consume Bundle_2");
    ASSERT_EQ(server.settlements.size(), 1u);
    // A failure names no product. This one is for the first, which was given up.
    billing.ConsumeFailed.Raise("too late");
    // Had the failure been taken for Bundle_2, a second settlement would stand here.
    EXPECT_EQ(server.settlements.size(), 1u);
    billing.ConsumeSucceeded.Raise(Record("Bundle_2", "t-2"));
    ASSERT_EQ(server.settlements.size(), 2u);
    EXPECT_EQ(server.settlements.back().token, "t-2");
    EXPECT_FALSE(server.settlements.back().callConsumeApi);
}

TEST_F(MyketModuleTest, EveryFailureSaysWhetherThereIsHope)
{
    // With no request open there is no product to name, so nothing is told.
    billing.PurchaseFailed.Raise("nobody asked");
    EXPECT_TRUE(diary.lines.isEmpty());

    // Compares the whole diary and then empties it, so a failure told twice would show, and each
    // case starts anew.
    const auto failsAs = [&](const char* line) {
        frames.Advance(0.1);
        EXPECT_EQ(diary.lines, QStringList{line});
        diary.lines.clear();
    };
    module->Purchase({"Bundle_1"});
    // The word is the store's free text. It does not set the cancelled mark, so the expected line
    // is a plain failure.
    billing.PurchaseFailed.Raise("cancelled");
    failsAs("failed Bundle_1");

    StorePurchase foreign = Record("Bundle_1", "t-1");
    foreign.DeveloperPayload = "tolvar-purchase-2";
    module->Purchase({"Bundle_1"});
    billing.PurchaseSucceeded.Raise(foreign);
    // A foreign payload is turned away without asking the server.
    EXPECT_TRUE(server.validations.empty());
    failsAs("failed Bundle_1");

    // The empty result is a clear no. Only a verdict marked as indeterminate leaves the outcome
    // open.
    const std::pair<PurchaseValidationResult, const char*> verdicts[] = {
        {{}, "failed Bundle_1"}, {{.Indeterminate = true}, "failed Bundle_1 indeterminate"}};
    for (const auto& [verdict, line] : verdicts)
    {
        // No Purchase call goes before these records: what the store reports as bought is
        // validated all the same.
        billing.PurchaseSucceeded.Raise(Record("Bundle_1", "t-1"));
        server.validations.back().Answer(verdict);
        failsAs(line);
    }
    // A cancelled or broken call says nothing about what the server did, so both must be told as
    // indeterminate and not as a refusal.
    for (const std::exception_ptr& error :
         {std::make_exception_ptr(Cancelled()), std::make_exception_ptr(std::runtime_error("broken"))})
    {
        billing.PurchaseSucceeded.Raise(Record("Bundle_1", "t-1"));
        server.validations.back().reply->TryFail(error);
        failsAs("failed Bundle_1 indeterminate");
    }

    BuyAndValidate("Badge", "t-2");
    // Used up but not granted: the server has answered, so this is a definite failure.
    Settle({.Consumed = true});
    failsAs("failed Badge");
    // The same token can go through again, as its earlier failure does not block it.
    BuyAndValidate("Badge", "t-2");
    server.settlements.back().reply->TryFail(std::make_exception_ptr(std::runtime_error("broken")));
    failsAs("failed Badge indeterminate");

    module->Disconnect();
    module->Purchase({"Bundle_1"});
    failsAs("failed Bundle_1");
}

TEST_F(MyketModuleTest, AFailureFindsTheRequestThatCameAfterASuccess)
{
    module->Purchase({"Bundle_1"});
    module->Purchase({"Bundle_2"});
    billing.PurchaseSucceeded.Raise(Record("Bundle_1", "t-1"));
    // The store's failure names no product. The request for Bundle_1 was closed by its success,
    // which leaves Bundle_2 as the one that failed.
    billing.PurchaseFailed.Raise("cancelled");
    EXPECT_EQ(diary.lines, QStringList{"failed Bundle_2"});
}

TEST_F(MyketModuleTest, WhatAnEarlierRunLeftIsTakenUpOneByOne)
{
    const std::vector<StorePurchase> owned{
        Record("Bundle_2", "t-0", StorePurchaseState::Refunded),
        Record("Badge", "t-1"),
        Record("Bundle_1", "refused"),
        Record("Bundle_2", "unknown"),
        Record("Bundle_1", "good"),
    };
    billing.PurchasesListed.Raise(owned);
    // The refunded record and the non-consumable Badge are passed over, so owned[2] is the first
    // to be validated. The other two wait for their turn.
    ASSERT_EQ(server.validations.size(), 1u);
    EXPECT_EQ(server.validations.back().receipt.Token, "refused");
    // A terminal refusal can never turn into a delivery. The item is used up at the store without
    // a settlement, or it would block buying the product again.
    server.validations.back().Answer({.Terminal = true});
    frames.Advance(0.1);
    EXPECT_EQ(billing.asked, QStringList{"consume Bundle_1"}) << "so that it can be bought again";
    billing.ConsumeSucceeded.Raise(owned[2]);
    frames.Advance(0.1);
    EXPECT_TRUE(server.settlements.empty());

    ASSERT_EQ(server.validations.size(), 2u);
    // An open verdict must not use anything up, because the player may still be owed the goods.
    // The line simply moves on to the next record.
    server.validations.back().Answer({.Indeterminate = true});
    frames.Advance(0.1);
    EXPECT_EQ(billing.asked.size(), 1) << "stays owned for the next start";

    ASSERT_EQ(server.validations.size(), 3u);
    server.validations.back().Answer({.Success = true});
    frames.Advance(0.1);
    billing.ConsumeSucceeded.Raise(owned[4]);
    Settle();
    // Only the delivery is told, marked as recovered because nobody bought it in this run. The two
    // leftovers that failed before it leave no line.
    EXPECT_EQ(diary.lines, QStringList{"succeeded Bundle_1 110 coin 22000 IRR good recovered"});
}

TEST_F(MyketModuleTest, ADeliveryIsToldOnce)
{
    // The store was connected twice, and lists the same purchase twice.
    const std::vector<StorePurchase> owned{Record("Bundle_1", "t-1")};
    billing.PurchasesListed.Raise(owned);
    billing.PurchasesListed.Raise(owned);
    for (auto& validation : server.validations)
        validation.Answer({.Success = true});
    frames.Advance(0.1);
    // Ends the first of two requests to use up the same token. The second is then open, and the
    // failure below belongs to it.
    billing.ConsumeSucceeded.Raise(owned[0]);
    Settle();
    billing.ConsumeFailed.Raise("not owned");
    // The server grants the second settlement as well, yet the token has been told already, so the
    // diary keeps one line.
    Settle();
    EXPECT_EQ(server.settlements.size(), 2u);
    EXPECT_EQ(diary.lines.size(), 1);
}

TEST_F(MyketModuleTest, WhatWasBoughtJustNowIsNoLeftoverWhoeverSettlesIt)
{
    module->Purchase({"Bundle_1"});
    billing.PurchaseSucceeded.Raise(Record("Bundle_1", "t-1"));
    billing.PurchasesListed.Raise({Record("Bundle_1", "t-1")}); // The store was connected anew.
    ASSERT_EQ(server.validations.size(), 2u);
    // Answers the validation that came from the listing, while the one from the purchase stays
    // open. The success must still lack the recovered mark, as the token was bought in this run.
    server.validations.back().Answer({.Success = true});
    frames.Advance(0.1);
    billing.ConsumeSucceeded.Raise(Record("Bundle_1", "t-1"));
    Settle();
    EXPECT_EQ(diary.lines, QStringList{"succeeded Bundle_1 110 coin 22000 IRR t-1"});
}

TEST_F(MyketModuleTest, AnEndedModuleAsksNothingMore)
{
    BuyAndValidate("Bundle_1", "t-1");
    BuyAndValidate("Bundle_2", "t-2");
    billing.PurchasesListed.Raise({Record("Bundle_1", "t-3")});
    // Leaves three things unfinished: Bundle_1 is being used up, Bundle_2 waits behind it, and a
    // verdict has arrived whose frame has not run yet.
    server.validations.back().Answer({.Success = true});
    const QStringList before = billing.asked;
    module->Destroy();
    // Long enough for the wait on the store to run out, which would send Bundle_1 to the server if
    // the module were still at work.
    frames.Advance(60);
    billing.ConsumeSucceeded.Raise(Record("Bundle_1", "t-1"));
    EXPECT_EQ(billing.asked, before);
    EXPECT_TRUE(server.settlements.empty());
    module.reset();
    // Runs the loop once more without the module, so that any work left behind that still refers
    // to it would come to light.
    frames.Advance(60);
}
