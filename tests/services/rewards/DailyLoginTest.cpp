/*
 * Runs the daily login calendar from the server's JSON through the API class into the service, and
 * checks what the service keeps, sends and announces. A test puts an answer under a procedure
 * name, lets server.Get finish a call, then reads Latest and the days gathered in told. The last
 * test asks the sample API itself, without any scripted answer.
 */
#include "services/rewards/DailyLoginApiDummy.h"
#include "tests/support/ScriptedServer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
struct DailyLoginTest : testing::Test
{
    ScriptedServer server;
    DailyLoginGameServerApi api{server.services, server.paid};
    DailyLoginService logins{api, server.facts};
    std::vector<int> told;
    // Declared after told and logins, so on the way down the subscription ends before the list it
    // writes to and the service it listens to.
    Subscription listening =
        logins.StatusChanged.Subscribe([this](const DailyLoginStatus& status) { told.push_back(status.CurrentDay); });
};
}

TEST_F(DailyLoginTest, TheLastCalendarThatCameIsKept)
{
    // Nothing is scripted yet, so the call fails and Latest has no calendar to give.
    EXPECT_FALSE(server.Get(logins.GetStatusAsync({})).IsSuccess());
    EXPECT_FALSE(logins.Latest());
    server.answers["daily_login_get"] =
        R"({"visible":true,"currentDay":2,"hasClaimable":true,"dayKey":20454,"refreshAt":1767312000,"days":[
            {"day":1,"free":{"reward":{"coin":5},"state":"claimed"},"ad":{"state":"forfeited"}},
            {"day":2,"free":{"state":"claimable"},"ad":{"state":"Claimable"}},
            {"day":3,"free":{"state":"locked"},"ad":{}}]})";
    EXPECT_TRUE(server.Get(logins.GetStatusAsync({})).IsSuccess());
    std::vector<int> states;
    for (const DailyLoginDay& day : logins.Latest()->Days)
        for (const DailyLoginSlot& slot : {day.Free, day.Ad})
            states.push_back(int(slot.RewardState()));
    // Read day by day, free before ad: claimed 2, forfeited 3, claimable 1, "Claimable" 0, locked
    // 0, and a missing state 0.
    EXPECT_THAT(states, ElementsAre(2, 3, 1, 0, 0, 0)) << "a state in other letters is unknown, and so locked";

    server.answers["daily_login_claim"] = R"({"granted":{"money":200},"status":{"visible":true,"currentDay":7}})";
    EXPECT_EQ(server.Get(logins.ClaimAsync(2, DailyLoginRewardKind::Ad, {})).Value().Granted->Money, 200);
    EXPECT_EQ(server.Requests("daily_login_claim"), QList<QByteArray>{R"({"day":2,"kind":"ad"})"});
    // An answer without a status is still a success, but it leaves the calendar at day 7.
    server.answers["daily_login_claim"] = R"({"granted":{"money":200}})";
    EXPECT_TRUE(server.Get(logins.ClaimAsync(2, DailyLoginRewardKind::Free, {})).IsSuccess());
    server.answers.clear();
    EXPECT_FALSE(server.Get(logins.ClaimAsync(2, DailyLoginRewardKind::Free, {})).IsSuccess());
    EXPECT_EQ(logins.Latest()->CurrentDay, 7);
    // Five calls were made, but two brought a calendar, so there are two announcements.
    EXPECT_THAT(told, ElementsAre(2, 7));
}

TEST_F(DailyLoginTest, ACalendarAskedForBeforeAClaimNeverReplacesTheOneAfterIt)
{
    server.answers["daily_login_get"] = R"({"visible":true,"currentDay":1})";
    server.answers["daily_login_claim"] = R"({"status":{"visible":true,"currentDay":2}})";
    // The calendar's answer is kept back until AnswerHeld, so it comes in after the claim's newer
    // one.
    server.held << "daily_login_get";
    const auto asked = logins.GetStatusAsync({});
    server.frames.Advance(0.1);
    EXPECT_TRUE(server.Get(logins.ClaimAsync(1, DailyLoginRewardKind::Free, {})).IsSuccess());
    server.AnswerHeld();
    // The late answer is a success for its caller, yet its day 1 must not overwrite day 2.
    EXPECT_TRUE(server.Get(asked).IsSuccess());
    EXPECT_EQ(logins.Latest()->CurrentDay, 2);
}

TEST_F(DailyLoginTest, TheSampleCalendarCanBeClaimed)
{
    DailyLoginApiDummy sample;
    const auto claimed = server.Get(sample.Claim(3, DailyLoginRewardKind::Free, {}), 0.3).Value();
    EXPECT_EQ(claimed.Granted->Pack, "PKG_RWD_1");
    // Days counts from zero, so Days[2] is day 3. Claiming its free slot leaves its ad slot open
    // and day 4 locked.
    EXPECT_EQ(claimed.Status->Days[2].Free.RewardState(), DailyLoginRewardState::Claimed);
    EXPECT_EQ(claimed.Status->Days[2].Ad.RewardState(), DailyLoginRewardState::Claimable);
    EXPECT_EQ(claimed.Status->Days[3].Free.RewardState(), DailyLoginRewardState::Locked);
    EXPECT_EQ(server.Get(sample.Claim(7, DailyLoginRewardKind::Ad, {}), 0.3).Value().Granted->Coin, 15);
    EXPECT_FALSE(server.Get(sample.GetStatus({}), 0.3).Value().Completed);
}
