/*
 * Tests what the server gives away over the days: the calendar, quests, chests and the rewards of
 * league matches. The fixture moves the server's clock to the noon of a chosen day and signs the
 * player in again, and its helpers ask as that player, so GoTo has to come before them. Most tests
 * do something, claim it, claim it again and compare the balances. The last one needs no clock and
 * compares the terms of each league with the strength and contracts of its clubs.
 */
#include "localserver/league/Opponent.h"
#include "localserver/luckybox/LuckyBoxes.h"
#include "tests/localserver/ServerTest.h"

#include <array>

namespace {
constexpr qint64 dayMs = 24LL * 3600 * 1000;

struct RewardsServerTest : ServerTest
{
    // Adverts need no pause and energy is back within milliseconds, so neither holds up several
    // matches in a row.
    RewardsServerTest() { Post("/test/lifetimes", {{"advertPauseMs", 0}, {"energyIntervalMs", 1}}); }
    /// Noon of a day counted from the next one whose number is even: its quests are known.
    void GoTo(int day)
    {
        // Back to the real time first: the new offset is counted from it, and one left from an
        // earlier call would be added in.
        Post("/test/clock", {{"offsetMs", 0}});
        // Another account asks for the time, so that the player under test does nothing on the
        // real day.
        const qint64 now = Rpc(SignIn("somebody-else"), "notifications_get_schedule").body["serverNowMs"];
        const qint64 today = now / dayMs;
        // The Julian day of 1 January 1970 is 2440588, which is even. Day 20001 since then is odd
        // in both counts, so the first day would be 20002.
        const qint64 first = today + (QDate(1970, 1, 1).toJulianDay() + today) % 2;
        // From six in the morning of day 20001 to the noon of day 20002 that makes 30 hours. Noon
        // keeps the test far from the change of the day.
        Post("/test/clock", {{"offsetMs", (first + day) * dayMs + dayMs / 2 - now}});
        player = SignIn("daily-player-1"); // The token has aged too.
    }
    Reply Ask(const QString& procedure, const Json& body = Json::object()) { return Rpc(player, procedure, body); }
    // Gives null if the chain does not have the quest today, which the tests use to see whose turn
    // it is.
    Json Quest(const QString& chain, const std::string& code)
    {
        const Json quests = Ask("quests_get_chain", {{"chainType", chain}}).body["quests"];
        for (const Json& quest : quests)
            if (quest["questCode"] == code)
                return quest;
        return {};
    }
    // The period is sent along with the code, so a quest kept from yesterday is claimed for
    // yesterday.
    std::string Claim(const Json& quest)
    {
        return Ask("quests_claim", {{"questCode", quest["questCode"]}, {"periodKey", quest["periodKey"]}}).Error();
    }
    std::string TakeDay(int day, const char* kind = "free")
    {
        return Ask("daily_login_claim", {{"day", day}, {"kind", kind}}).Error();
    }
    qint64 Balance(const char* currency) { return Ask("wallet_get").body.at(currency).get<qint64>(); }
    /// The last reply of the next match.
    Json PlayMatch()
    {
        // The advice leaves out those who were hurt or sent off.
        Json members = Ask("userclub_lineup_recommendation").body["suggestedLineup"];
        for (Json& member : members)
            member["squadStatus"] = 0;
        EXPECT_EQ(Ask("userclub_set_squad", {{"members", members}}).Error(), "");
        const Reply started = Ask("league_play_next");
        EXPECT_EQ(started.Error(), "");
        Json end;
        // Each reply may stop at another pause; the one without it has the result and the rewards.
        do
            end = Ask("league_play_second_half", {{"fixtureId", started.body["fixtureId"]}}).body;
        while (end.value("paused", false));
        return end;
    }
    QByteArray player;
};
}

TEST_F(RewardsServerTest, TheCalendarGivesEachDayOnceAndNothingAfterwards)
{
    GoTo(0);
    const Json first = Ask("daily_login_get").body;
    EXPECT_EQ(first["currentDay"], 1);
    EXPECT_EQ(first["days"].size(), 7u);
    EXPECT_EQ(first["days"][0]["free"]["reward"]["pack"], "PKG_RWD_1");
    EXPECT_EQ(TakeDay(1), "");
    EXPECT_EQ(TakeDay(1), "daily_login.already_claimed");
    // Tomorrow's day is locked, while day 8 is not in the calendar of seven at all.
    EXPECT_EQ(TakeDay(2), "daily_login.day_locked");
    EXPECT_EQ(TakeDay(8), "daily_login.invalid_request");
    EXPECT_EQ(TakeDay(1, "both"), "daily_login.invalid_request");
    EXPECT_EQ(Ask("packs_inventory").body[0]["packCode"], "PKG_RWD_1");

    EXPECT_EQ(TakeDay(1, "ad"), "daily_login.ad_not_watched");
    Ask("ad_claim_reward", {{"adUnitCode", 12}, {"adProviderName", "adivery"}});
    // Read after the advert was reported, so that the difference below is the calendar's reward
    // alone.
    const qint64 coins = Balance("coin");
    const Json taken = Ask("daily_login_claim", {{"day", 1}, {"kind", "ad"}}).body;
    EXPECT_EQ(taken["granted"]["coin"], 5);
    EXPECT_EQ(Balance("coin"), coins + 5);
    EXPECT_EQ(taken["status"]["hasClaimable"], false);

    GoTo(2);
    const Json third = Ask("daily_login_get").body;
    EXPECT_EQ(third["dayKey"], first["dayKey"].get<int>() + 2);
    // Day 1 of the test was skipped, and what it offered cannot be taken later.
    EXPECT_EQ(third["days"][1]["free"]["state"], "forfeited");
    EXPECT_EQ(TakeDay(2), "daily_login.not_available");
    EXPECT_EQ(Ask("lucky_box_list").body["boxes"].size(), 0u);
    EXPECT_EQ(TakeDay(3), "");
    EXPECT_EQ(Ask("lucky_box_list").body["boxes"].size(), 1u) << "the game asks for it at once";

    // Whoever was away for long begins again with the first day.
    for (const int day : {6, 11})
    {
        GoTo(day);
        const Json calendar = Ask("daily_login_get").body;
        // Day 6 is still the seventh day of the first cycle. Day 11 would be the fifth of a second
        // one counted straight on, but the new cycle starts when he comes back, so it is 1.
        EXPECT_EQ(calendar["currentDay"], day == 6 ? 7 : 1);
        EXPECT_EQ(calendar["cycleNo"], day == 6 ? 1 : 2);
        EXPECT_EQ(calendar["days"][0]["free"]["state"], day == 6 ? "claimed" : "claimable");
    }
}

TEST_F(RewardsServerTest, QuestsCountWhatWasReallyDone)
{
    SignInRich("daily-player-0");
    GoTo(0);
    const auto steps = [&](const char* code) { return Quest("onboarding", code); };
    EXPECT_TRUE(steps("ONBOARDING_JOIN_LEAGUE")["completedAt"].is_null());
    EXPECT_EQ(Ask("league_join", {{"code", "azadegan"}}).Error(), "");
    EXPECT_FALSE(steps("ONBOARDING_JOIN_LEAGUE")["completedAt"].is_null());

    // The same eleven again is no change.
    Json members = Ask("userclub_get").body["squad"];
    EXPECT_EQ(Ask("userclub_set_squad", {{"members", members}}).Error(), "");
    EXPECT_EQ(steps("ONBOARDING_CHANGE_LINEUP")["progressCount"], 0);
    // Two men change places and nobody comes or goes, which is enough for a change.
    std::swap(members[9]["slotIndex"], members[10]["slotIndex"]);
    EXPECT_EQ(Ask("userclub_set_squad", {{"members", members}}).Error(), "");
    EXPECT_EQ(steps("ONBOARDING_CHANGE_LINEUP")["progressCount"], 1);
    // One change counts for both chains. This daily quest has its turn on even days, which is why
    // the test starts on day 0.
    EXPECT_EQ(Quest("daily", "DAILY_CHANGE_LINEUP")["progressCount"], 1);

    const auto open = [&] {
        EXPECT_EQ(Ask("shop_buy", {{"code", "PKG_PERM_1"}}).Error(), "");
        EXPECT_EQ(Ask("packs_open", {{"code", "PKG_PERM_1"}}).Error(), "");
    };
    open();
    EXPECT_EQ(Quest("monthly", "MONTHLY_OPEN_PACKS_30")["progressCount"], 1);
    EXPECT_EQ(Claim(Quest("monthly", "MONTHLY_OPEN_PACKS_30")), "quests.not_completed");
    EXPECT_EQ(Claim({{"questCode", "NOTHING"}, {"periodKey", nullptr}}), "quests.not_found");
    // Kept as it is now, with its period, to be claimed once, again, and once more on the next
    // day.
    const Json opened = Quest("daily", "DAILY_OPEN_PACK");
    const qint64 money = Balance("money");
    EXPECT_EQ(Claim(opened), "");
    EXPECT_EQ(Claim(opened), "quests.not_found");
    EXPECT_EQ(Balance("money"), money + 100);

    // A second pack on the same day, after the claim; tomorrow's quest has to begin at 0 all the
    // same.
    open();
    const Json man = Ask("userclub_get").body["squad"][0]["cardId"];
    GoTo(1);
    EXPECT_TRUE(Quest("daily", "DAILY_CHANGE_LINEUP").is_null()) << "today another quest has its turn";
    EXPECT_EQ(Quest("daily", "DAILY_OPEN_PACK")["progressCount"], 0);
    EXPECT_EQ(Claim(opened), "quests.expired");
    EXPECT_EQ(Ask("progression_add_xp", {{"instanceId", man}, {"tokenAmount", 45}}).Error(), "");
    EXPECT_EQ(Ask("progression_rank_up", {{"instanceId", man}}).Error(), "");
    EXPECT_EQ(Quest("daily", "DAILY_RANK_UP")["progressCount"], 1);

    // How the matches end is not known beforehand, so the test counts wins and goals itself and
    // compares them with the quests.
    int wins = 0;
    int goals = 0;
    for (int match = 1; match <= 6; ++match)
    {
        const Json end = PlayMatch();
        wins += end["result"]["outcome"] == "win";
        goals += end["result"]["userGoals"].get<int>();
        // The first five matches of the day bring a daily reward and the sixth none. A chest comes
        // with the first three only.
        EXPECT_EQ(end["dailyReward"].is_null(), match == 6) << match;
        EXPECT_EQ(end["luckyBoxIds"].size(), match <= 3 ? 1u : 0u) << match;
        EXPECT_EQ(Ask("quests_get_chain", {{"chainType", "daily_match"}}).body["allClaimed"], match >= 5);
    }
    // Progress stops at the goal of 3, however many wins there were.
    EXPECT_EQ(steps("ONBOARDING_WIN_N_MATCHES")["progressCount"], std::min(wins, 3));
    EXPECT_EQ(Quest("daily", "DAILY_SCORE_GOALS")["progressCount"], std::min(goals, 3));
    EXPECT_EQ(Ask("lucky_box_list").body["boxes"].size(), 3u);
}

TEST_F(RewardsServerTest, AChestKeepsItsPromiseAndPaysOnce)
{
    GoTo(2);
    for (int cycle = 0; cycle < 3; ++cycle)
    {
        // Each round is a cycle of seven days: it opens on days 2, 9 and 16, and its third day,
        // which has the chest, falls on 4, 11 and 18.
        GoTo(2 + cycle * 7);
        // Looking at the calendar begins the cycle, so that two days later its third day can be
        // taken.
        Ask("daily_login_get");
        GoTo(4 + cycle * 7);
        EXPECT_EQ(TakeDay(3), "");
    }
    const Json boxes = Ask("lucky_box_list").body["boxes"];
    ASSERT_EQ(boxes.size(), 3u);
    for (const Json& box : boxes)
    {
        // The levels never fall from tap to tap, there are three to five taps, and the last shows
        // the final level.
        const auto taps = box["tapLevels"].get<std::vector<int>>();
        EXPECT_TRUE(std::ranges::is_sorted(taps));
        EXPECT_TRUE(taps.size() >= 3 && taps.size() <= 5);
        EXPECT_EQ(taps.back(), box["finalLevel"].get<int>());
        EXPECT_TRUE(taps.back() == 2 || taps.back() == 3);
    }
    const Json box{{"boxId", boxes[0]["id"]}};
    // Money and coins are added up, so the check holds whichever of them the chest pays.
    const qint64 before = Balance("money") + Balance("coin");
    const Json first = Ask("lucky_box_claim", box).body;
    // The reward was settled when the chest was listed and is not drawn on opening.
    EXPECT_EQ(first["reward"], boxes[0]["reward"]);
    const qint64 after = Balance("money") + Balance("coin");
    EXPECT_GT(after, before);
    // A second claim is no error: it repeats the reward and says so, but pays nothing.
    const Json second = Ask("lucky_box_claim", box).body;
    EXPECT_EQ(second["alreadyClaimed"], true);
    EXPECT_EQ(second["reward"], first["reward"]);
    EXPECT_EQ(Balance("money") + Balance("coin"), after);
    EXPECT_EQ(Rpc(SignIn("daily-player-2"), "lucky_box_claim", box).Error(), "lucky_box.not_found");
    EXPECT_EQ(Ask("lucky_box_list").body["boxes"].size(), 2u);
}

TEST_F(ServerTest, ALeagueFitsWhoMayJoinAndPaysMoreThanHisMenCost)
{
    const QByteArray player = SignIn("install-0001");
    const Json rules = Rpc(player, "config_get_public").body["config"]["condition"]["contract_rules"];
    // The club number runs on through all leagues, eight to each: the second league has clubs 8 to
    // 15. The list therefore has to be in the order of the clubs.
    for (int club = 0; const Json& terms : Rpc(player, "leagues_list").body)
    {
        double strength = 0;
        double contracts = 0; // for a match of men like theirs, at rank 4
        for (int i = 0; i < 8; ++i, ++club)
        {
            // Adds up to the average strength of the eight clubs.
            strength += Opponent::Of(club).strength / 8.0;
            for (const CatalogueCard* man : Opponent::Of(club).eleven)
                contracts +=
                    rules["renewCostByTier"][std::array{"bronze", "silver", "gold"}[std::size_t(man->Tier())]][4]
                        .get<int>() /
                    24.0;
        }
        EXPECT_GT(terms["matchReward"]["money"], 1.5 * contracts) << terms["code"];
        // One match has to bring more than it costs to join.
        EXPECT_LT(terms["entryFee"], terms["matchReward"]["money"]) << terms["code"];
        // Where power is asked for, it is 1.01 to 1.04 times the clubs' average: for 700 that is
        // 707 to 728. A league that asks for 0 has nothing to compare.
        if (terms["requiredPower"] > 0)
            EXPECT_NEAR(terms["requiredPower"].get<int>() / strength, 1.025, 0.015) << terms["code"];
    }
}
