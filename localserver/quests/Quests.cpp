/*
 * Keeps a fixed table of quests and stores, per account and period, how far each one has got.
 * Features report deeds to Count, which raises the stored counts and stamps completedAt; Claim or
 * GrantMatchPrize later stamps claimedAt and hands the prize to Rewards. The period's name is part
 * of each row's key, so a new day or month starts from zero without a reset: the old rows simply
 * no longer match. A match must be counted before GrantMatchPrize is called, because that looks
 * for completed rows.
 */
#include "localserver/quests/Quests.h"

#include "localserver/shop/Rewards.h"
#include "localserver/wallet/Wallet.h"

#include <QDateTime>

namespace {
constexpr const char* monthlyChain = "monthly";
constexpr const char* matchChain = "daily_match";
constexpr const char* firstStepsChain = "onboarding";

// The fixed part of a quest; progress lives in the database under `code`. Changing a code
// therefore leaves the progress made under the old one behind.
struct Quest
{
    const char* chain;
    const char* code;
    Deed deed;
    int target;
    Json prize;
    const char* title = "";
    const char* description = "";
    std::optional<int> turn{}; // quests take turns: each second day is for this one
};

// Built at the first call and shared from then on. GrantMatchPrize also depends on the order: the
// daily match steps must stand with rising targets, so that the prizes come out one after the
// other.
const std::vector<Quest>& All()
{
    using enum Deed;
    const auto pack = [](const char* code) -> Json { return {{"packs", Rewards::Packs(code)}}; };
    const auto box = [](int level) -> Json { return {{"luckyBoxes", Rewards::LuckyBox(level)}}; };
    // In the order in which they are shown.
    static const std::vector<Quest> all{
        {"daily",
         "DAILY_PLAY_MATCHES",
         PlayMatch,
         2,
         {{"coin", 10}},
         "دو بازی کن",
         "در لیگ بازی کن؛ برد و باختش فرقی ندارد.",
         0},
        {"daily",
         "DAILY_SCORE_GOALS",
         ScoreGoal,
         3,
         {{"coin", 10}},
         "سه گل بزن",
         "در لیگ بازی کن؛ گل‌های امروزت جمع می‌شود.",
         1},
        {"daily",
         "DAILY_OPEN_PACK",
         OpenPack,
         1,
         {{"money", 100}},
         "یک بسته باز کن",
         "از «بسته‌ها» یکی را باز کن؛ هر کدام که باشد."},
        {"daily",
         "DAILY_CHANGE_LINEUP",
         ChangeLineUp,
         1,
         {{"token", 5}},
         "ترکیب را عوض کن",
         "جای دو بازیکن را عوض کن و «تایید تغییرات» را بزن.",
         0},
        {"daily",
         "DAILY_RANK_UP",
         RankUp,
         1,
         {{"token", 5}},
         "یک بازیکن را ارتقا بده",
         "کارت بازیکن را باز کن و به «سطح» برو.",
         1},

        {monthlyChain, "MONTHLY_OPEN_PACKS_30", OpenPack, 30, pack("PKG_QST_1"), "30 بسته باز کن"},
        {monthlyChain, "MONTHLY_OPEN_PACKS_50", OpenPack, 50, pack("PKG_QST_2"), "50 بسته باز کن"},
        {monthlyChain, "MONTHLY_OPEN_PACKS_100", OpenPack, 100, pack("PKG_QST_3"), "100 بسته باز کن"},

        {firstStepsChain,
         "ONBOARDING_JOIN_LEAGUE",
         JoinLeague,
         1,
         {{"coin", 20}},
         "وارد یک لیگ شو",
         "از صفحهٔ بازی، لیگت را انتخاب کن."},
        {firstStepsChain,
         "ONBOARDING_WIN_FIRST_MATCH",
         WinMatch,
         1,
         {{"coin", 30}},
         "اولین بردت را بگیر",
         "ترکیبت را بچین و حریف بعدی را ببر."},
        {firstStepsChain,
         "ONBOARDING_CHANGE_LINEUP",
         ChangeLineUp,
         1,
         {{"coin", 20}},
         "ترکیب را عوض کن",
         "در صفحهٔ ترکیب، جای دو بازیکن را عوض و تایید کن."},
        {firstStepsChain,
         "ONBOARDING_WIN_N_MATCHES",
         WinMatch,
         3,
         {{"coin", 100}, {"packs", Rewards::Packs("PKG_RWD_1")}},
         "سه بازی را ببر",
         "در لیگ بازی کن؛ هر برد یک قدم است."},

        {matchChain, "DAILY_MATCH_1", PlayMatch, 1, box(1)},
        {matchChain, "DAILY_MATCH_2", PlayMatch, 2, box(2)},
        {matchChain, "DAILY_MATCH_3", PlayMatch, 3, box(3)},
        {matchChain, "DAILY_MATCH_4", PlayMatch, 4, pack("PKG_RWD_1")},
        {matchChain, "DAILY_MATCH_5", PlayMatch, 5, pack("PKG_RWD_2")},
    };
    return all;
}

QString IsoTime(const QDateTime& moment)
{
    return moment.toString(Qt::ISODate);
}

/// How long a quest is there, and its name. All begin at midnight UTC.
struct Period
{
    // Everything is derived from call.nowMs, so two Periods made for the same chain within one
    // call agree.
    Period(const Call& call, const QString& chain)
    {
        const QDate today = QDateTime::fromMSecsSinceEpoch(call.nowMs, Qt::UTC).date();
        const bool isMonth = chain == QLatin1String(monthlyChain);
        // The key is "lifetime" for first steps, the year and month for the monthly chain, and the
        // full date for all other chains.
        key = chain == QLatin1String(firstStepsChain) ? "lifetime" : today.toString(isMonth ? "yyyy-MM" : "yyyy-MM-dd");
        if (chain != QLatin1String(firstStepsChain))
            endsAt =
                (isMonth ? QDate(today.year(), today.month(), 1).addMonths(1) : today.addDays(1)).startOfDay(Qt::UTC);
        // Day numbers run on across the ends of months, so the turns keep alternating. The day of
        // the month would not do: the 31st and the 1st after it are both odd.
        turn = int(today.toJulianDay() % 2);
    }
    // A quest without a turn falls back to today's and so is there every day.
    bool Has(const Quest& quest) const { return quest.turn.value_or(turn) == turn; }
    QString key;
    std::optional<QDateTime> endsAt;
    int turn;
};

// Empty until the first matching deed of the current period has been counted.
std::optional<Row> ProgressOf(Call& call, const Quest& quest)
{
    return call.data.First("SELECT * FROM quests WHERE account = ? AND code = ? AND period = ?", call.account,
                           quest.code, Period(call, quest.chain).key);
}

// Only updates, so the row must exist already; both callers have read it with ProgressOf before.
void MarkClaimed(Call& call, const Quest& quest)
{
    call.data.Run("UPDATE quests SET claimedAt = ? WHERE account = ? AND code = ? AND period = ?", call.nowMs,
                  call.account, quest.code, Period(call, quest.chain).key);
}

Json GetChain(Call& call)
{
    const QString type = call.Get<QString>("chainType");
    const Period period(call, type);
    Json quests = Json::array();
    bool areAllClaimed = true;
    for (const Quest& quest : All())
    {
        if (type != QLatin1String(quest.chain) || !period.Has(quest))
            continue;
        const std::optional<Row> row = ProgressOf(call, quest);
        // Null both when nothing was counted yet and when the column was never stamped.
        const auto time = [&row](const char* column) -> Json {
            if (!row || row->IsNull(column))
                return nullptr;
            return IsoTime(QDateTime::fromMSecsSinceEpoch(row->Number(column), Qt::UTC));
        };
        // A quest without a row counts as unclaimed, so one untouched quest is enough to make this
        // false.
        areAllClaimed &= row && !row->IsNull("claimedAt");
        // Count goes on adding beyond the target, so the progress is capped here: seven goals for
        // a target of three show as 3. The index numbers only the quests that are shown, starting
        // at 1 and without gaps for those whose turn it is not.
        quests.push_back({{"questCode", quest.code},
                          {"title", quest.title},
                          {"description", quest.description},
                          {"targetCount", quest.target},
                          {"progressCount", std::min(row ? int(row->Number("count")) : 0, quest.target)},
                          {"orderIndex", quests.size() + 1},
                          {"rewardBucket", Rewards::Describe(call, quest.prize)},
                          {"completedAt", time("completedAt")},
                          {"claimedAt", time("claimedAt")},
                          {"periodKey", period.key}});
    }
    // Only an unknown chain ends up here, since each known one has at least one quest that takes
    // no turns.
    if (quests.empty())
        throw Refusal("NOT_FOUND", "quests.not_found");
    Json chain{{"chainType", type}, {"locked", false}, {"allClaimed", areAllClaimed}, {"quests", quests}};
    if (period.endsAt)
        chain["cycleEndsAt"] = IsoTime(*period.endsAt);
    return chain;
}

Json Claim(Call& call)
{
    const QString code = call.Get<QString>("questCode");
    const auto quest = std::ranges::find_if(All(), [&](const Quest& q) { return code == QLatin1String(q.code); });
    if (quest == All().end())
        throw Refusal("NOT_FOUND", "quests.not_found");
    // The turn needs no check: Count makes no row for a quest whose turn it is not, so such a
    // quest is refused below as not completed.
    const Period period(call, quest->chain);
    // A client that still shows yesterday's quests sends yesterday's key and is refused, instead
    // of claiming today's quest of the same code. Without a key, the current period is meant.
    if (call.Get<QString>("periodKey", period.key) != period.key)
        throw Refusal("CONFLICT", "quests.expired");
    const std::optional<Row> row = ProgressOf(call, *quest);
    if (!row || row->IsNull("completedAt"))
        throw Refusal("CONFLICT", "quests.not_completed");
    if (!row->IsNull("claimedAt"))
        throw Refusal("NOT_FOUND", "quests.not_found");
    MarkClaimed(call, *quest);
    const Json granted = Rewards::Grant(call, quest->prize);
    return {{"questCode", quest->code},
            {"claimedAt", IsoTime(QDateTime::fromMSecsSinceEpoch(call.nowMs, Qt::UTC))},
            {"rewardBucket", granted},
            {"balances", Wallet::Balances(call)}};
}

// The primary key gives one row per account, quest and period; the upsert in Count names these
// columns as its conflict target.
const Feature quests{{
    .schema = "CREATE TABLE IF NOT EXISTS quests (account TEXT, code TEXT, period TEXT, count INTEGER NOT NULL, "
              "completedAt INTEGER, claimedAt INTEGER, PRIMARY KEY (account, code, period)) WITHOUT ROWID",
    .procedures = {{"quests_get_chain", GetChain}, {"quests_claim", Claim}},
}};
}

// One deed can advance several quests at once: a played match raises all five daily match steps
// and, on its day, DAILY_PLAY_MATCHES.
void Quests::Count(Call& call, Deed deed, int times)
{
    // A match without goals may report 0, which must not leave a row behind; a negative number
    // would take progress away.
    if (times <= 0)
        return;
    for (const Quest& quest : All())
    {
        const Period period(call, quest.chain);
        if (quest.deed != deed || !period.Has(quest))
            continue;
        call.data.Run("INSERT INTO quests (account, code, period, count) VALUES (?, ?, ?, ?) "
                      "ON CONFLICT (account, code, period) DO UPDATE SET count = count + excluded.count",
                      call.account, quest.code, period.key, times);
        // Stamps the moment when the target is reached or passed: with a target of 3, a count of 2
        // and two more goals make 4, which completes the quest. The test for NULL keeps the first
        // moment when later deeds are counted.
        call.data.Run("UPDATE quests SET completedAt = ? WHERE account = ? AND code = ? AND period = ? AND count >= ? "
                      "AND completedAt IS NULL",
                      call.nowMs, call.account, quest.code, period.key, quest.target);
    }
}

// Pays at most one step per call. After the third match of a day, steps 1 and 2 are already
// claimed and step 3 has just been completed, so its box is granted. Steps beyond the fifth do not
// exist, hence null.
Json Quests::GrantMatchPrize(Call& call)
{
    for (const Quest& quest : All())
    {
        // This compares pointers, not text. It holds because the table's entries are initialised
        // from matchChain itself, so new steps must use the constant too.
        if (quest.chain != matchChain)
            continue;
        const std::optional<Row> row = ProgressOf(call, quest);
        if (!row || row->IsNull("completedAt") || !row->IsNull("claimedAt"))
            continue;
        MarkClaimed(call, quest);
        return Rewards::Grant(call, quest.prize);
    }
    return nullptr;
}
