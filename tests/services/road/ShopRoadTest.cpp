/*
 * Takes a new player with 1000 coins through a real server's shop: look at the sections, buy a
 * pack, open it, then buy until the money is gone. Balances are read back from the server around
 * the first purchase, so the price is checked where it is charged.
 */
#include "services/cards/PlayerCardService.h"
#include "tests/support/RealRoad.h"

#include <gtest/gtest.h>

namespace {
struct ShopRoadTest : testing::Test
{
    ShopRoadTest()
    {
        // Must come before the login, because the wallet is filled when the account is made.
        road.Switch("newcomers", {{"wallet", {{"coin", 1000}}}});
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    }
    qint64 Coins()
    {
        // Refreshed first, so the number is the server's and not what the client had kept.
        EXPECT_TRUE(road.Wait(road.Get<WalletService>().RefreshAsync({})));
        return road.Get<WalletService>().Current()->TryGet("coin")->Value;
    }

    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
};
}

TEST_F(ShopRoadTest, APlayerBuysAPackAndOpensItOnce)
{
    auto& shop = road.Get<ShopService>();
    auto& packs = road.Get<PacksService>();
    ASSERT_TRUE(road.Wait(shop.EnsureLoadedAsync({})));
    for (const char* section : {"free_daily", "coin", "convert_money", "energy", "pack_free", "pack_permanent"})
        EXPECT_FALSE(shop.Current().at(section).empty()) << section;
    const ShopProductPointer offer = shop.Current().at("pack_special_offer").front();
    EXPECT_EQ(offer->FeaturedPlayers.size(), 4u);
    const ShopProductPointer pack = shop.FindByCode("PKG_PERM_3");
    ASSERT_TRUE(pack && pack->GrantsPacks());
    EXPECT_FALSE(shop.ImageUrls().isEmpty());

    const qint64 before = Coins();
    EXPECT_TRUE(road.Wait(shop.BuyAsync(pack->Code, {})).IsSuccess());
    EXPECT_EQ(Coins(), before - *pack->Price);
    EXPECT_EQ(road.Wait(packs.RefreshInventoryAsync({})).Value().at(0).PackCode, pack->Code);
    EXPECT_FALSE(road.Wait(packs.GetPackAsync(pack->Code, {})).Value().FeaturedPlayers.empty());
    const auto opened = road.Wait(packs.OpenPackAsync(pack->Code, {}));
    ASSERT_EQ(opened.Value().Items.size(), 1u);
    // The item need not be a player card, so the detail is asked for only when it has a card id.
    if (const auto& card = opened.Value().Items[0].PlayerCardId)
        EXPECT_EQ(road.Wait(road.Get<PlayerCardService>().GetPlayerDetailAsync(*card, {}))->Id, *card);
    // Opening used up the one pack bought, so a second try finds none.
    EXPECT_EQ(road.Wait(packs.OpenPackAsync(pack->Code, {})).Error().Key, "packs.none_owned");

    // Ends because each purchase lowers the balance by the price. The purchase after it is the
    // first one the wallet can't pay.
    while (Coins() >= *pack->Price)
        EXPECT_TRUE(road.Wait(shop.BuyAsync(pack->Code, {})).IsSuccess());
    EXPECT_EQ(road.Wait(shop.BuyAsync(pack->Code, {})).Error().Key, "economy.insufficient_funds");
}
