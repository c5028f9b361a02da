/*
 * Follows the shop list from the server's JSON into sorted sections, then checks when the service
 * asks again and what it keeps after a failure. Holding an answer back lets a test start a second
 * call, or leave, while the first is still open. The last test is apart from the server and reads
 * colour strings.
 */
#include "services/shop/ShopService.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

namespace {
struct ShopServiceTest : testing::Test
{
    ScriptedServer server;
    ShopGameServerApi api{server.services, server.paid};
    ShopService shop{api, server.logger};
};
}

TEST_F(ShopServiceTest, ProductsAreGroupedAndSorted)
{
    // The null entry and the section without a name are skipped, while "empty" stays as a section
    // with no products. Nothing of the first "coin" section is left beside the second. Purchase
    // types come as words in either case or as a number; an unknown one drops its product.
    server.answers["shop_list"] = R"({"sections":[
        {"section":"coin","products":[{"code":"gone"}]},
        null, {"section":"","products":[{"code":"lost"}]}, {"section":"empty","products":null},
        {"section":"coin","products":[
            {"code":"c","sortOrder":3,"purchaseType":"IAP","price":100,"listPrice":120},
            {"code":"of a later game","purchaseType":"Gift"},
            {"code":"a","sortOrder":1,"purchaseType":2,"price":null,"imageUrl":"http://a"},
            {"code":"b","sortOrder":2,"purchaseType":"free","price":120,"listPrice":100}]}]})";
    int changes = 0;
    const Subscription heard = shop.Changed.Subscribe([&] { ++changes; });
    EXPECT_TRUE(server.Get(shop.RefreshAsync({})).IsSuccess());
    // One refresh is one announcement, however many sections it brings.
    EXPECT_EQ(changes, 1);
    ASSERT_EQ(shop.Current().size(), 2u);
    EXPECT_TRUE(shop.Current().at("empty").empty());
    const ShopProducts& coins = shop.Current().at("coin");
    ASSERT_EQ(coins.size(), 3u);
    EXPECT_EQ(coins[0]->Code + coins[1]->Code + coins[2]->Code, "abc");
    EXPECT_EQ(coins[0]->PurchaseType, ShopPurchaseType::Ad);
    EXPECT_EQ(coins[1]->PurchaseType, ShopPurchaseType::Free);
    EXPECT_EQ(coins[2]->PurchaseType, ShopPurchaseType::Iap);
    EXPECT_TRUE(coins[0]->IsFree());
    // A list price of 100 under a price of 120 is no discount; 120 over 100 is one.
    EXPECT_FALSE(coins[1]->HasDiscount());
    EXPECT_TRUE(coins[2]->HasDiscount());
    EXPECT_EQ(shop.ImageUrls(), QStringList("http://a"));
    EXPECT_EQ(shop.FindByCode("b"), coins[1]);
    EXPECT_FALSE(shop.FindByCode("B"));
    EXPECT_FALSE(shop.FindByCode(""));
    // An unknown section is left out of the result, and an empty request means all sections.
    EXPECT_TRUE(shop.GetSections({"convert_money"}).empty());
    EXPECT_EQ(shop.GetSections({"coin"}).size(), 1u);
    EXPECT_EQ(shop.GetSections({}).size(), 2u);
}

TEST_F(ShopServiceTest, TheFirstLoadIsSharedAndAFailedOneIsTriedAgain)
{
    // Held and without a scripted answer, so both callers wait on the same request and both see it
    // fail.
    server.held << "shop_list";
    const Task<bool> first = shop.EnsureLoadedAsync({});
    const Task<bool> second = shop.EnsureLoadedAsync({});
    server.frames.Advance(0.1);
    server.AnswerHeld();
    EXPECT_FALSE(server.Get(first));
    EXPECT_FALSE(server.Get(second));
    EXPECT_EQ(server.Requests("shop_list"), QList<QByteArray>{"{}"});
    server.answers["shop_list"] = R"({"sections":[{"section":"coin"}]})";
    // A failed load doesn't count as loaded, so this asks again. The next call finds the shop
    // there and sends nothing: two requests in total.
    EXPECT_TRUE(server.Get(shop.EnsureLoadedAsync({})));
    EXPECT_TRUE(server.Get(shop.EnsureLoadedAsync({})));
    EXPECT_EQ(server.Requests("shop_list").size(), 2);

    server.answers["shop_list"] = R"({"__error":{"code":"INTERNAL","key":"common.internal"}})";
    EXPECT_EQ(server.Get(shop.RefreshAsync({})).Error().Key, "common.internal");
    EXPECT_TRUE(shop.IsLoaded());
    EXPECT_EQ(shop.Current().size(), 1u) << "the old shop stays";
}

TEST_F(ShopServiceTest, APurchaseThatNobodyWaitsForIsNoSuccess)
{
    server.answers["shop_buy"] = R"({"balances":{"coin":1}})";
    EXPECT_TRUE(server.Get(shop.BuyAsync("a", {})).IsSuccess());
    EXPECT_EQ(server.Requests("shop_buy"), QList<QByteArray>{R"({"code":"a"})"});
    server.held << "shop_buy";
    CancellationSource screen;
    const Task<Result<>> purchase = shop.BuyAsync("a", screen.Token());
    server.frames.Advance(0.1);
    // The request is out and its answer is good, but the caller leaves before it arrives, so it is
    // not applied.
    screen.Cancel();
    server.AnswerHeld();
    EXPECT_FALSE(server.Get(purchase).IsSuccess());
    EXPECT_EQ(server.logger.Count("shop_buy canceled before applying result (code=a)"), 1);
}

TEST(ProductColorResolverTest, ReadsColoursOfTheServerAndComplainsOfOthers)
{
    FakeLogger logger;
    const ProductColorResolver resolver(logger);
    EXPECT_EQ(resolver.Resolve("#2A1F5C"), QColor(0x2A1F5C));
    // Eight digits are read with the alpha last, so 80 gives 128. QColor's own reading of such a
    // string puts the alpha first.
    EXPECT_EQ(resolver.Resolve("#ff000080"), QColor(255, 0, 0, 128));
    EXPECT_EQ(resolver.Resolve("Cyan"), QColor(0, 255, 255));
    // An empty string means no colour and is no reason for a warning.
    EXPECT_FALSE(resolver.Resolve(""));
    EXPECT_TRUE(logger.lines.isEmpty());
    EXPECT_FALSE(resolver.Resolve("2A1F5C"));
    EXPECT_FALSE(resolver.Resolve("nocolour"));
    EXPECT_EQ(logger.lines.last(), "warn [ProductColorResolver] Unparsable color 'nocolour'");
}
