/*
 * Plays with the server's clock fourteen days ahead, then sets it back and checks that the player
 * neither waits two weeks for what is due nor gets anything twice. One table holds a row for each
 * thing: a step for the later time, a step for today, and the answer expected from the second. The
 * helpers act for whoever is in the shared player field, so the loop signs in before it runs
 * either step.
 */
#include "tests/localserver/ServerTest.h"

namespace {
constexpr qint64 dayMs = 24LL * 3600 * 1000;

struct ClockSetBackTest : ServerTest
{
    /// Days from now.
    void GoTo(int day) { Post("/test/clock", {{"offsetMs", day * dayMs}}); }
    Reply Ask(const QString& procedure, const Json& body = Json::object()) { return Rpc(player, procedure, body); }
    Json Balance(const char* currency) { return Ask("wallet_get").body.at(currency); }
    int Man() { return Ask("userclub_get").body["squad"][0]["cardId"]; }
    // Zero steps serve below to read a man's condition.
    Json Recover(int steps)
    {
        return Ask("player_condition_recover", {{"instanceId", Man()}, {"staminaSteps", steps}}).body;
    }
    std::string WatchAdvert()
    {
        return Ask("ad_claim_reward", {{"adUnitCode", 11}, {"adProviderName", "adivery"}}).Error();
    }
    std::string AskForCode() { return Ask("auth_request_otp", {{"phone", "+989121234567"}}).Error(); }
    std::string TakeGift() { return Ask("shop_claim_free", {{"code", "daily_gift"}}).Error(); }
    std::string TakeDay(int day) { return Ask("daily_login_claim", {{"day", day}, {"kind", "free"}}).Error(); }
    // The id names the request, so a repeated id stands for the same wish and not for a new one.
    Json Convert(const QByteArray& id)
    {
        return Rpc(player, "wallet_convert", {{"from", "coin"}, {"to", "money"}, {"amount", 1}}, id).body;
    }
    QByteArray player;
};
}

TEST_F(ClockSetBackTest, WhatIsPaidForIsDeliveredAndNothingComesTwice)
{
    const struct
    {
        const char* what;
        std::function<void()> inTwoWeeks;
        std::function<Json()> today;
        Json expected;
    } cases[] = {
        {"energy that is bought",
         [&] {
             Post("/test/energy", {{"value", 1}});
         },
         [&] {
             EXPECT_EQ(Ask("shop_buy", {{"code", "energy_full"}}).Error(), "");
             return Balance("energy")["value"];
         },
         6},
        {"energy that grows",
         [&] {
             Post("/test/energy", {{"value", 1}});
         },
         [&] {
             // Asked before the day passes, so that the server meets the earlier clock first. From
             // 1 the energy then has to reach 6 by the next day, not after two weeks.
             Balance("energy");
             GoTo(1);
             return Balance("energy")["value"];
         },
         6},
        {"stamina that is bought",
         [&] {
             Post("/test/condition", {{"card", Man()}, {"stamina", 50}});
         },
         [&] { return Recover(2)["stamina"]; }, 40},
        {"an injury that heals",
         [&] {
             Post("/test/condition", {{"card", Man()}, {"injury", 2}, {"injurySeconds", 6 * 3600}});
         },
         [&] {
             // The same order as for energy: first the earlier clock is met, then a day passes,
             // which is longer than the six hours of the injury.
             Recover(0);
             GoTo(1);
             return Recover(0)["injuryLevel"];
         },
         0},
        {"an advert", [&] { EXPECT_EQ(WatchAdvert(), ""); }, [&] { return Json(WatchAdvert()); }, ""},
        {"a code", [&] { EXPECT_EQ(AskForCode(), ""); }, [&] { return Json(AskForCode()); }, ""},
        {"the daily gift",
         [&] { EXPECT_EQ(TakeGift(), ""); },
         [&] {
             Ask("shop_list"); // as the game does before
             // Kept before the clock moves on. The gift taken on day 14 still counts on day 0, but
             // day 1 gives another and does not wait for day 15.
             const std::string today = TakeGift();
             GoTo(1);
             return Json{today, TakeGift()};
         },
         {"shop.already_claimed", ""}},
        {"the calendar",
         [&] { EXPECT_EQ(TakeDay(1), ""); },
         [&] {
             Ask("daily_login_get");
             const std::string today = TakeDay(1);
             GoTo(1);
             return Json{today, TakeDay(2)};
         },
         {"daily_login.already_claimed", ""}},
        {"a purchase that was forgotten",
         [&] {
             const Json record =
                 Post("/store/buy", {{"account", "phone"}, {"productId", "Bundle_1"}, {"payload", "p"}}).body;
             const Json question{{"productId", record["productId"]},
                                 {"token", record["purchaseToken"]},
                                 {"purchaseData", record["originalJson"]},
                                 {"signature", record["signature"]}};
             EXPECT_EQ(Ask("iap_validate_myket", question).body["valid"], true);
         },
         [&] { return Json(Balance("coin") > 1000); }, true},
        {"a wish that is repeated",
         [&] {
             for (int i = 0; i < 202; ++i) // more than are kept
                 Convert("later-" + QByteArray::number(i));
         },
         [&] {
             Convert("today");
             // The 202 wishes before and this one cost a coin each: 1000 - 203 = 797, although
             // "today" is sent three times.
             return Json(Convert("today") == Convert("today") && Balance("coin") == 1000 - 203);
         },
         true},
    };
    for (int number = 0; const auto& one : cases)
    {
        // He signs in while the clock is ahead, so his account begins at the later time. The
        // number gives each row a player of its own, untouched by the rows before.
        GoTo(14);
        player = SignInRich(QStringLiteral("clock-player-%1").arg(number++));
        one.inTwoWeeks();
        GoTo(0);
        EXPECT_EQ(one.today(), one.expected) << one.what;
    }
}
