/*
 * Plays a well-supplied customer of the shop: buys, claims after adverts, opens packs, and checks
 * every outcome against the wallet, the pack inventory and the card list. The fixture signs its
 * player in while its members are built, then switches off the pause between adverts. Helpers
 * return the error key, "" meaning success, and ask the server anew on each call, so a balance or
 * a product is never a stale copy. Tests about resets and offers move the server's clock with
 * DaysLater, which also renews the token.
 */
#include "localserver/world/Club.h"
#include "tests/localserver/ServerTest.h"

namespace {
struct ShopServerTest : ServerTest
{
    // Without this a second advert straight after the first would be refused as rate limited. The
    // player is signed in by then, since members are initialised before this body runs.
    ShopServerTest() { Post("/test/lifetimes", {{"advertPauseMs", 0}}); }
    Reply Ask(const QString& procedure, const Json& body = Json::object()) { return Rpc(player, procedure, body); }
    std::string Buy(const char* code) { return Ask("shop_buy", {{"code", code}}).Error(); }
    std::string Claim(const char* code) { return Ask("shop_claim_free", {{"code", code}}).Error(); }
    std::string Open(const char* code) { return Ask("packs_open", {{"code", code}}).Error(); }
    // Reports an advert as seen. The reward itself is fetched by a Claim afterwards.
    void Watch(int unit)
    {
        EXPECT_EQ(Ask("ad_claim_reward", {{"adUnitCode", unit}, {"adProviderName", "adivery"}}).Error(), "");
    }
    qint64 Balance(const char* currency) { return Ask("wallet_get").body.at(currency).get<qint64>(); }
    /// Null when it is not on sale.
    Json Product(const std::string& code)
    {
        // Kept in a variable because the loops hold references into it.
        const Json shop = Ask("shop_list").body;
        for (const Json& section : shop["sections"])
            for (const Json& product : section["products"])
                if (product["code"] == code)
                    return product;
        return {};
    }
    void DaysLater(int days)
    {
        // Multiplied as long long: 25 days are 2,160,000,000 ms, more than a 32-bit int can hold.
        Post("/test/clock", {{"offsetMs", days * 24LL * 3600 * 1000}});
        player = SignIn("shop-player-1"); // The token has aged too.
    }
    QByteArray player = SignInRich("shop-player-1");
};
}

TEST_F(ShopServerTest, ABoughtPackIsOpenedOnce)
{
    EXPECT_EQ(Ask("packs_inventory").text, "[]");
    const Json price = Product("PKG_PERM_1")["price"];
    EXPECT_EQ(Buy("PKG_PERM_1"), "");
    EXPECT_EQ(Balance("coin"), 1000 - price.get<qint64>());
    const Json owned = Ask("packs_inventory").body;
    ASSERT_EQ(owned.size(), 1u);
    EXPECT_EQ(owned[0]["packCode"], "PKG_PERM_1");
    EXPECT_EQ(owned[0]["quantity"], 1);

    // Counted before the pack is opened, to be compared with the count after it.
    const std::size_t cards = Ask("cards_owned_list").body["items"].size();
    const Reply opened = Rpc(player, "packs_open", {{"code", "PKG_PERM_1"}}, "one-tap");
    const Json item = opened.body.at("items").at(0);
    // The same request id brings back the same bytes and opens nothing more. The next call has no
    // id, so it is taken as a new wish and finds no pack left.
    EXPECT_EQ(Rpc(player, "packs_open", {{"code", "PKG_PERM_1"}}, "one-tap").text, opened.text);
    EXPECT_EQ(Open("PKG_PERM_1"), "packs.none_owned");
    EXPECT_EQ(Ask("packs_inventory").text, "[]");
    const bool isNew = item.contains("playerCardId");
    // The bool counts as 0 or 1: a new man makes the list one longer, a known one leaves it as it
    // was and raises the money above the initial 50000 instead.
    EXPECT_EQ(Ask("cards_owned_list").body["items"].size(), cards + isNew);
    EXPECT_EQ(Balance("money") > 50000, !isNew) << "a man drawn twice is paid out";
    if (isNew)
        EXPECT_EQ(Ask("cards_get_player_card", {{"id", item["playerCardId"]}}).body["id"], item["playerCardId"]);
}

TEST_F(ShopServerTest, NobodyGetsWhatIsNotHis)
{
    EXPECT_EQ(Buy("gold_for_me"), "shop.not_found");
    EXPECT_EQ(Buy("coin_6"), "shop.not_purchasable") << "that one costs money";
    EXPECT_EQ(Claim("coin_6"), "shop.not_claimable");
    EXPECT_EQ(Buy("PKG_AD_3"), "shop.not_purchasable");
    EXPECT_EQ(Claim("PKG_PERM_3"), "shop.not_claimable");
    EXPECT_EQ(Claim("PKG_AD_3"), "shop.ad_not_watched");
    EXPECT_EQ(Open("PKG_PERM_3"), "packs.none_owned");
    EXPECT_EQ(Open("../PKG"), "packs.not_found");
    EXPECT_EQ(Buy("energy_full"), "economy.energy_full");
    // A number where a string belongs is refused as malformed, before any product is looked for.
    EXPECT_EQ(Ask("shop_buy", {{"code", 7}}).Error(), "common.validation");
    // None of the refusals above has cost a coin.
    EXPECT_EQ(Balance("coin"), 1000);

    // A price of the player's own is not heard, and another's pack stays closed.
    Ask("shop_buy", {{"code", "PKG_PERM_3"}, {"price", 0}});
    // The pack costs 300 whatever the request says: 1000 - 300 = 700.
    EXPECT_EQ(Balance("coin"), 700);
    const QByteArray thief = SignIn("shop-player-2");
    EXPECT_EQ(Rpc(thief, "packs_open", {{"code", "PKG_PERM_3"}}).Error(), "packs.none_owned");

    // Goes from 700 to 400 to 100, which is two more packs. With the one bought above that makes
    // the three counted at the end, and 100 coins don't pay for a fourth.
    while (Balance("coin") >= 300)
        EXPECT_EQ(Buy("PKG_PERM_3"), "");
    EXPECT_EQ(Buy("PKG_PERM_3"), "economy.insufficient_funds");
    EXPECT_EQ(Ask("packs_inventory").body[0]["quantity"], 3);
}

TEST_F(ShopServerTest, ANewPlayerSitsOnTheBenchWhereHisCoachSeesHim)
{
    ASSERT_EQ(Buy("PKG_PERM_3"), "");
    const Json item = Ask("packs_open", {{"code", "PKG_PERM_3"}}).body["items"][0];
    // The draw is random, and a duplicate brings no new card to look for.
    if (item["isDuplicate"])
        GTEST_SKIP() << "he was in the club already";
    // A large page, so that the new card isn't left on a later one.
    const Json cards = Ask("cards_owned_list", {{"pageSize", 200}}).body["items"];
    const auto found =
        std::ranges::find(cards, item["playerCardId"], [](const Json& card) { return card["playerCardId"]; });
    // Must stop the test here, since the iterator is dereferenced next.
    ASSERT_NE(found, cards.end());
    const Json& owned = *found;
    EXPECT_EQ(owned["isNew"], true);
    // Squad rows refer to the owned card's id, not to the playerCardId the pack answered with.
    for (const Json& row : Ask("userclub_get").body["squad"])
        if (row["cardId"] == owned["id"])
            EXPECT_EQ(row["squadStatus"], 1);
}

TEST_F(ShopServerTest, TokensAreSoldUpToTheirCap)
{
    ASSERT_EQ(Balance("token"), 500);
    EXPECT_EQ(Buy("token_3"), "");
    const qint64 coins = Balance("coin");
    EXPECT_EQ(Buy("token_3"), "client.currency_cap_exceeded");
    // One token_3 brings 360, from 500 to 860. A second would have made 1220 and is refused whole:
    // neither tokens nor coins move.
    EXPECT_EQ(Balance("token"), 860);
    EXPECT_EQ(Balance("coin"), coins);
    EXPECT_EQ(Buy("token_1"), "");
    EXPECT_EQ(Buy("token_1"), "client.currency_cap_exceeded");
    Watch(3);
    EXPECT_EQ(Claim("shop-slot-3"), "") << "nobody watches an advert for nothing";
    // token_1 and the advert's reward together make up the 50 between 860 and 910. The claim goes
    // through although the same pack of tokens was just refused for coins.
    EXPECT_EQ(Balance("token"), 910);
}

TEST_F(ShopServerTest, AnAdvertCountsOnceAndTheLastOneBringsTheReward)
{
    for (int watched = 1; watched <= 3; ++watched)
    {
        // The advert of the round before is used up by its claim, so each round needs one of its
        // own.
        EXPECT_EQ(Claim("shop-slot-1"), "shop.ad_not_watched");
        Watch(1);
        EXPECT_EQ(Claim("shop-slot-1"), "");
        EXPECT_EQ(Product("shop-slot-1")["claimed"], watched);
        // The first two claims only move the counter. The third pays 15 coins: 1000, 1000, 1015.
        EXPECT_EQ(Balance("coin"), watched < 3 ? 1000 : 1015);
    }
    // A fresh advert is reported first, so that the refusal comes from the used-up slot and not
    // from a missing advert.
    Watch(1);
    EXPECT_EQ(Claim("shop-slot-1"), "shop.already_claimed");
    const Json reset = Product("shop-slot-1")["nextResetAt"];
    DaysLater(1);
    EXPECT_EQ(Product("shop-slot-1")["claimed"], 0);
    // The reset moves by exactly one day, so it hangs on a fixed hour and not on when the player
    // claimed.
    EXPECT_EQ(Product("shop-slot-1")["nextResetAt"], reset.get<qint64>() + 24LL * 3600 * 1000);
}

TEST_F(ShopServerTest, TheListChangesOnlyWithWhatIsOnSale)
{
    const QByteArray list = Ask("shop_list").text;
    // Compared as raw text, so even a different order of keys or products would show.
    EXPECT_EQ(Ask("shop_list").text, list);
    // Asking for two sections brings exactly these two.
    const Json some = Ask("shop_list", {{"sections", {"energy", "coin"}}}).body["sections"];
    ASSERT_EQ(some.size(), 2u);
    EXPECT_EQ(some[0]["products"].size(), 6u);

    EXPECT_EQ(Claim("daily_gift"), "");
    EXPECT_EQ(Balance("money"), 50050);
    // Unlike an advert slot, which stays in the list with its counter, a claimed gift disappears
    // until the next day.
    EXPECT_TRUE(Product("daily_gift").is_null());
    EXPECT_EQ(Claim("daily_gift"), "shop.already_claimed");
    DaysLater(1);
    EXPECT_EQ(Claim("daily_gift"), "");
}

TEST_F(ShopServerTest, OnlyWhosePlayersTireIsOfferedRest)
{
    EXPECT_TRUE(Product("stamina_1").is_null());
    // Puts the server into the variant in which players tire. The same player then finds the
    // product that was missing a moment ago.
    ASSERT_EQ(Post("/test/variant", {{"variant", "stamina"}}).status, 200);
    EXPECT_FALSE(Product("stamina_1").is_null());
}

TEST_F(ShopServerTest, ABundleIsSoldOnceAndOnlyWhileItsOfferLasts)
{
    // Which of the two bundles is on offer depends on the day the test runs, so it is read from
    // the list and the other one is expected to be refused.
    const bool isFirst = !Product("bundle_start").is_null();
    const char* const now = isFirst ? "bundle_start" : "bundle_form";
    const char* const later = isFirst ? "bundle_form" : "bundle_start";
    EXPECT_EQ(Buy(later), "shop.offer_not_active");
    EXPECT_EQ(Product(now)["purchased"], false);
    EXPECT_EQ(Buy(now), "");
    EXPECT_EQ(Product(now)["purchased"], true);
    EXPECT_EQ(Buy(now), "shop.offer_already_purchased");
    EXPECT_EQ(Ask("packs_inventory").body.size(), 1u);
    // The player began with 50000 money and 500 tokens, so any sum above 50500 came out of the
    // bundle.
    EXPECT_GT(Balance("money") + Balance("token"), 50500) << "and what else is in it";
    // Three days on, the two offers have changed places.
    DaysLater(3);
    EXPECT_EQ(Buy(now), "shop.offer_not_active");
    EXPECT_EQ(Buy(later), "");
}

TEST_F(ShopServerTest, AFullSquadKeepsItsPackClosed)
{
    // Driven by the size of the list and not by a number of packs, because a duplicate doesn't add
    // a card. ASSERT is needed inside: after a refused purchase the list would stop growing and
    // the loop would never end.
    while (Ask("cards_owned_list").body["items"].size() < maxOwnedCards)
    {
        ASSERT_EQ(Buy("PKG_PERM_1"), "");
        ASSERT_EQ(Open("PKG_PERM_1"), "");
    }
    Watch(4);
    EXPECT_EQ(Claim("PKG_AD_1"), "");
    EXPECT_EQ(Open("PKG_AD_1"), "owned_cards.cap_reached");
    // The refusal comes before the pack is used up, so it can still be opened once there is room.
    EXPECT_EQ(Ask("packs_inventory").body[0]["quantity"], 1);
}
