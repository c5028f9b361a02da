/*
 * Follows a purchase from the test store to the game server: Buy gets a signed record, Question
 * shows it to the server for validation, and Settle has it consumed and paid out in coins. The
 * order matters, as settling is forbidden to a player for whom the record hasn't been validated.
 * The tests send forged, foreign, repeated, forgotten and refunded purchases along this path and
 * watch the coins of those involved.
 */
#include "tests/localserver/ServerTest.h"

namespace {
struct StoreServerTest : ServerTest
{
    Json Buy(const char* sku = "Bundle_1")
    {
        const Reply reply = Post("/store/buy", {{"account", "phone"}, {"productId", sku}, {"payload", "p"}});
        EXPECT_EQ(reply.status, 200) << reply.text.toStdString();
        return reply.body;
    }
    // Puts the store's record under the names the game server asks for: purchaseToken becomes
    // token, and originalJson becomes purchaseData.
    static Json Question(const Json& record)
    {
        return {{"productId", record["productId"]},
                {"token", record["purchaseToken"]},
                {"purchaseData", record["originalJson"]},
                {"signature", record["signature"]},
                {"paidCost", 0}};
    }
    // Returns the whole reply, since some tests want the error and others the granted amount.
    Reply Settle(const QByteArray& player, const Json& record, bool callConsumeApi = true)
    {
        return Rpc(player, "iap_consume_myket",
                   {{"productId", record["productId"]},
                    {"token", record["purchaseToken"]},
                    {"callConsumeApi", callConsumeApi}});
    }
    int Coins(const QByteArray& player) { return Rpc(player, "wallet_get").body["coin"]; }

    QByteArray player = SignIn("install-0001");
};
}

TEST_F(StoreServerTest, OnlyTheStoresOwnWordIsBelieved)
{
    const Json record = Buy();
    const Json honest = Question(record);
    // A genuine record too, but for another product. Its parts serve as well-signed lies below.
    const Json other = Question(Buy("Bundle_6"));
    // Starts from the honest question and overwrites just the named fields, so a refusal can be
    // put down to them.
    const auto with = [&](std::initializer_list<std::pair<const char*, Json>> lies) {
        Json question = honest;
        for (const auto& [name, lie] : lies)
            question[name] = lie;
        return question;
    };
    std::string signature = record["signature"];
    // Changes one character and keeps the length. The choice between A and B makes sure that it
    // really differs.
    signature.front() = signature.front() == 'A' ? 'B' : 'A';
    // The sixth case is the subtle one: data and signature fit each other, but they speak of
    // Bundle_6 while productId and token still name the purchase of Bundle_1.
    const Json lies[] = {
        with({{"signature", signature}}),
        with({{"signature", nullptr}}),
        with({{"signature", ""}}),
        with({{"productId", "Bundle_6"}}),
        with({{"token", "tok-1"}}),
        with({{"purchaseData", other["purchaseData"]}, {"signature", other["signature"]}}),
        with({{"purchaseData", "{}"}}),
    };
    for (const Json& lie : lies)
        EXPECT_EQ(Rpc(player, "iap_validate_myket", lie).body["valid"], false) << lie.dump();
    const int before = Coins(player);
    EXPECT_EQ(Settle(player, record).Error(), "common.forbidden") << "nothing was shown yet";
    EXPECT_EQ(Coins(player), before);
    // The honest question goes last and is accepted, so the refusals before it have not spoiled
    // the purchase.
    EXPECT_EQ(Rpc(player, "iap_validate_myket", honest).body["valid"], true);
}

TEST_F(StoreServerTest, WhatWasPaidIsDeliveredOnceAndToItsOwner)
{
    const QByteArray thief = SignIn("install-0002");
    const Json record = Buy();
    EXPECT_EQ(Rpc(player, "iap_validate_myket", Question(record)).body["valid"], true);
    // The record is genuine but already belongs to the first player, so it is refused to the
    // second.
    const Json refusal = Rpc(thief, "iap_validate_myket", Question(record)).body;
    EXPECT_EQ(refusal["valid"], false);
    EXPECT_FALSE(refusal.contains("terminal")) << "the game would clear the owner's purchase at the store";
    EXPECT_EQ(Settle(thief, record).Error(), "common.forbidden");

    const int before = Coins(player);
    const int beforeOfThief = Coins(thief);
    const Json first = Settle(player, record).body;
    EXPECT_EQ(first["consumed"], true);
    EXPECT_EQ(first["granted"], true);
    EXPECT_EQ(first["grantedCurrency"], "coin");
    // Settling again gives the same answer, even without the call to the store, and the balance
    // below shows a single payment.
    EXPECT_EQ(Settle(player, record, false).body, first);
    EXPECT_EQ(Rpc(player, "iap_validate_myket", Question(record)).body["valid"], true) << "asked again, said again";
    EXPECT_EQ(Coins(player), before + first["grantedAmount"].get<int>());
    EXPECT_EQ(Coins(thief), beforeOfThief);
    // Consumed at the store as well, which is why the same product can be bought again below and
    // comes with a new token.
    EXPECT_EQ(Post("/store/owned", {{"account", "phone"}}).body, Json::array());
    EXPECT_NE(Buy()["purchaseToken"], record["purchaseToken"]) << "and can be bought anew";
}

TEST_F(StoreServerTest, AForgottenPurchaseIsDeliveredByItself)
{
    const Json record = Buy();
    // Validated but never settled, as when the game is closed between the two steps.
    Rpc(player, "iap_validate_myket", Question(record));
    const int before = Coins(player);
    // Three minutes, 180000 ms, after which the server delivers without being asked.
    Post("/test/clock", {{"offsetMs", 3 * 60 * 1000}});
    // Whoever asks for balances next wakes the server up to it.
    Coins(SignIn("install-0002"));
    const int after = Coins(player);
    EXPECT_GT(after, before);
    // A late settlement names the amount that was already delivered, and the balance stays where
    // it is.
    EXPECT_EQ(Settle(player, record).body["grantedAmount"], after - before);
    EXPECT_EQ(Coins(player), after);
    EXPECT_EQ(Post("/store/owned", {{"account", "phone"}}).body, Json::array());
}

TEST_F(StoreServerTest, MoneyThatWentBackBuysNothing)
{
    // Arranges the outcome of the next purchase, so it has to come before Buy.
    Post("/store/next", {{"operation", "buy"}, {"result", "refunded"}});
    const Json record = Buy();
    EXPECT_EQ(record["purchaseState"], 2);
    const Json reply = Rpc(player, "iap_validate_myket", Question(record)).body;
    EXPECT_EQ(reply["valid"], false);
    // Here the refusal is final and says so, unlike the one given to a stranger who shows somebody
    // else's purchase.
    EXPECT_EQ(reply["terminal"], true);
    EXPECT_EQ(Settle(player, record).Error(), "common.forbidden");
}

TEST_F(StoreServerTest, TheStoreSellsNothingTwiceAtOnce)
{
    const Json question{{"account", "phone"}, {"productId", "Bundle_1"}, {"payload", "p"}};
    Json tried = question;
    tried["requestId"] = "r-1";
    // Both requests carry the same requestId, so it doesn't matter which of the two is evaluated
    // first.
    EXPECT_EQ(Post("/store/buy", tried).body, Post("/store/buy", tried).body) << "a lost answer is no second sale";
    // Without the id it is a new purchase, and it is refused while the first one is still
    // unconsumed. Consuming works once, and a second time there is nothing left to consume.
    EXPECT_EQ(Post("/store/buy", question).status, 409);
    EXPECT_EQ(Post("/store/consume", question).status, 200);
    EXPECT_EQ(Post("/store/consume", question).status, 409);
    EXPECT_EQ(Post("/store/buy", {{"account", "phone"}, {"productId", "Bundle_99"}, {"payload", "p"}}).status, 409);
}
