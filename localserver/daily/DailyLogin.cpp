/*
 * Gives each account a calendar of seven days with a free present and one for an advert on each
 * day. Each call builds a Calendar, which loads the account's cycle or begins a new one and stores
 * it, so even a plain query can write. Claim checks the present's state, uses up the advert if one
 * is needed, records the present and then grants it. The state of a day is not stored but worked
 * out from the recorded presents and the current day.
 */
#include "localserver/adverts/Adverts.h"
#include "localserver/shop/Rewards.h"

namespace {
constexpr qint64 daySeconds = 24 * 3600;
constexpr int cycleLength = 7;

/// Neither energy nor stamina kits: each is worthless to some players.
Json FreePresent(int day)
{
    const auto pack = [](const char* code) -> Json { return {{"packs", Rewards::Packs(code)}}; };
    const auto box = [](int level) -> Json { return {{"luckyBoxes", Rewards::LuckyBox(level)}}; };
    const Json presents[cycleLength] = {
        pack("PKG_RWD_1"), {{"money", 200}, {"health_point", 5}}, box(2), pack("PKG_RWD_1"), {{"token", 25}}, box(4),
        pack("PKG_RWD_3")};
    // Days count from 1, so the caller must pass 1 to 7; Claim checks this before it gets here.
    return presents[day - 1];
}
Json AdvertPresent(int day)
{
    return {{"coin", day == cycleLength ? 15 : 5}};
}

/// Seven days in a row. The next cycle begins on the day that the player is back after them, so that nobody returns to
/// a calendar of missed presents.
class Calendar
{
public:
    // Days are whole UTC days since the epoch, so a new one begins at midnight UTC for everybody.
    explicit Calendar(Call& call) : call(call), today(call.nowMs / 1000 / daySeconds)
    {
        const auto row = call.data.First("SELECT * FROM daily_logins WHERE account = ?", call.account);
        cycle = row ? row->Number("cycle") : 0;
        firstDay = row ? row->Number("firstDay") : 0;
        // A cycle with firstDay 100 covers the days 100 to 106 and is kept as it is.
        if (row && firstDay <= today && today < firstDay + cycleLength)
            return;
        // A cycle that is still to come began before the clock was set back. It starts over, and gives nothing twice.
        cycle += !row || firstDay <= today;
        // With firstDay 100, a return on day 107 raises the cycle number, and the presents
        // recorded under the old number no longer match. If the clock goes back to day 98, the
        // number stays, so what was taken still counts as claimed.
        firstDay = today;
        call.data.Run("INSERT OR REPLACE INTO daily_logins VALUES (?, ?, ?)", call.account, cycle, firstDay);
    }

    // Lies between 1 and 7, because the constructor has moved firstDay whenever today fell outside
    // the cycle.
    int CurrentDay() const { return int(today - firstDay) + 1; }
    const char* StateOf(int day, bool isForAdvert) const
    {
        // Looked up before the days are compared, or a present already taken would show as
        // claimable today and as forfeited tomorrow. The free and the advert present of a day have
        // separate rows.
        if (call.data.First("SELECT 1 FROM daily_presents WHERE account = ? AND cycle = ? AND day = ? AND advert = ?",
                            call.account, cycle, day, isForAdvert))
            return "claimed";
        return day == CurrentDay() ? "claimable" : day < CurrentDay() ? "forfeited" : "locked";
    }
    void Take(int day, bool isForAdvert)
    {
        call.data.Run("INSERT INTO daily_presents VALUES (?, ?, ?, ?)", call.account, cycle, day, isForAdvert);
    }
    Json Describe() const
    {
        Json days = Json::array();
        bool hasClaimable = false;
        for (int day = 1; day <= cycleLength; ++day)
        {
            const auto slot = [&](bool isForAdvert, const Json& present) -> Json {
                const std::string state = StateOf(day, isForAdvert);
                // Building a slot also notes whether anything can be claimed, so all days must be
                // built before the reply below reads the flag.
                hasClaimable |= state == "claimable";
                return {{"reward", Rewards::Describe(call, present)}, {"state", state}};
            };
            days.push_back(
                {{"day", day}, {"free", slot(false, FreePresent(day))}, {"ad", slot(true, AdvertPresent(day))}});
        }
        return {{"visible", true},
                {"cycleNo", cycle},
                {"currentDay", CurrentDay()},
                {"completed", CurrentDay() == cycleLength && !hasClaimable},
                {"hasClaimable", hasClaimable},
                {"dayKey", today},
                {"refreshAt", (today + 1) * daySeconds},
                {"nextCycleAt", (firstDay + cycleLength) * daySeconds},
                {"days", days}};
    }

private:
    Call& call;
    qint64 today;
    qint64 cycle;
    qint64 firstDay;
};

Json Get(Call& call)
{
    return Calendar(call).Describe();
}

Json Claim(Call& call)
{
    const int day = call.Get<int>("day");
    const QString kind = call.Get<QString>("kind");
    const bool isForAdvert = kind == "ad";
    // Also keeps the day within the table of presents, which is indexed without another check.
    if (day < 1 || day > cycleLength || (!isForAdvert && kind != "free"))
        throw Refusal("VALIDATION_ERROR", "daily_login.invalid_request");
    Calendar calendar(call);
    const std::string state = calendar.StateOf(day, isForAdvert);
    if (state != "claimable")
        throw Refusal("CONFLICT", state == "claimed"  ? "daily_login.already_claimed"
                                  : state == "locked" ? "daily_login.day_locked"
                                                      : "daily_login.not_available");
    // Asked after the state, so a claim for a locked, missed or claimed day is refused before it
    // can use up an advert.
    if (isForAdvert && !Adverts::TryUse(call, AdvertUnit::DailyLogin))
        throw Refusal("CONFLICT", "daily_login.ad_not_watched");
    // Recorded before the status is described, so that the reply already shows this present as
    // claimed.
    calendar.Take(day, isForAdvert);
    const Json granted = Rewards::Grant(call, isForAdvert ? AdvertPresent(day) : FreePresent(day));
    return {{"granted", granted}, {"status", calendar.Describe()}};
}

const Feature dailyLogin{{
    .schema = "CREATE TABLE IF NOT EXISTS daily_logins (account TEXT PRIMARY KEY, cycle INTEGER NOT NULL, "
              "firstDay INTEGER NOT NULL); "
              "CREATE TABLE IF NOT EXISTS daily_presents (account TEXT, cycle INTEGER, day INTEGER, advert INTEGER, "
              "PRIMARY KEY (account, cycle, day, advert)) WITHOUT ROWID",
    .procedures = {{"daily_login_get", Get}, {"daily_login_claim", Claim}},
}};
}
