/*
 * Plays the quest server from memory. The constructor fills the onboarding and monthly chains,
 * GetChain hands out copies of them, and Claim changes the stored quests, so a claim shows in the
 * next GetChain on the same object. The "daily_match" chain is different: it is built anew for
 * each request and takes no part in claims. Both calls wait 0.3 seconds before they answer.
 */
#include "services/quests/QuestsApiDummy.h"

#include "foundation/time/UnixTime.h"

namespace {
constexpr double replySeconds = 0.3;
constexpr qint64 hourMs = 3600 * 1000;

// Negative hours give a time in the past: After(-1) is an hour ago.
QDateTime After(qint64 hours)
{
    return UnixTime::FromUnixMs(UnixTime::NowMs() + hours * hourMs);
}

// Progress, order and period keep their defaults here; the constructor sets them for a whole chain
// at once.
QuestStatus Quest(const char* code, const char* title, const char* description, int target, RewardBucket reward)
{
    QuestStatus quest;
    quest.QuestCode = code;
    quest.Title = title;
    quest.Description = description;
    quest.TargetCount = target;
    quest.RewardBucket = std::move(reward);
    return quest;
}

RewardBucket OnePack(const char* code)
{
    return {.Pack = code, .PackCount = 1};
}

/// A match of the day: five rewards, the first of them taken.
std::vector<QuestStatus> MatchesOfToday()
{
    std::vector<QuestStatus> quests;
    for (int match = 1; match <= 5; ++match)
    {
        QuestStatus quest;
        quest.QuestCode = QStringLiteral("DAILY_MATCH_%1").arg(match);
        quest.Title = QStringLiteral("Daily match reward %1").arg(match);
        quest.TargetCount = match;
        // One match has been played: the first reward stands at 1 of 1, the second at 1 of 2, the
        // last at 1 of 5.
        quest.ProgressCount = 1;
        quest.OrderIndex = match;
        // Matches 1 to 3 carry the lucky box entry {match, 1}, so match 2 gives {2, 1}; matches 4
        // and 5 give a pack.
        quest.RewardBucket = match <= 3 ? RewardBucket{.LuckyBoxes = {{match, 1}}} : OnePack("PKG_PERM_3");
        quest.PeriodKey = After(0).toString("yyyy-MM-dd");
        if (match == 1)
            quest.CompletedAt = quest.ClaimedAt = After(-1).toString(Qt::ISODate);
        quests.push_back(quest);
    }
    return quests;
}
}

QuestsApiDummy::QuestsApiDummy()
{
    onboarding = {Quest("ONBOARDING_JOIN_LEAGUE", "ورود به لیگ", "اولین لیگت را انتخاب کن.", 1, {.Coin = 20}),
                  Quest("ONBOARDING_WIN_FIRST_MATCH", "اولین برد", "یک بازی لیگ را ببر.", 1, {.Coin = 30}),
                  Quest("ONBOARDING_CHANGE_LINEUP", "ترکیب خودت", "ترکیب تیم را تغییر بده.", 1, {.Coin = 20}),
                  Quest("ONBOARDING_WIN_N_MATCHES", "سه برد", "سه بازی لیگ را ببر.", 3,
                        {.Coin = 100, .Pack = "PKG_RWD_1", .PackCount = 1})};
    monthly = {Quest("MONTHLY_OPEN_PACKS_30", "30 بسته باز کن", "", 30, OnePack("PKG_QST_1")),
               Quest("MONTHLY_OPEN_PACKS_50", "50 بسته باز کن", "", 50, OnePack("PKG_QST_2")),
               Quest("MONTHLY_OPEN_PACKS_100", "100 بسته باز کن", "", 100, OnePack("PKG_QST_3"))};
    // The pointers lead to the members themselves, so the quests are changed in place. The order
    // starts at 1 again for each chain.
    for (std::vector<QuestStatus>* chain : {&onboarding, &monthly})
        for (int order = 1; QuestStatus & quest : *chain)
        {
            quest.OrderIndex = order++;
            quest.PeriodKey =
                chain == &onboarding ? QStringLiteral("lifetime") : QStringLiteral("2026-09-14T08:32:46Z");
            quest.ProgressCount = chain == &onboarding ? 0 : 30;
        }
    // The progress of 30 reaches the target of the first monthly quest but not the 50 and 100 of
    // the others. Only this one therefore gets a completion time, and without a claim time it is
    // claimable.
    monthly.front().CompletedAt = "2026-09-20T10:00:00Z";
}

Task<Result<ChainStatus>> QuestsApiDummy::GetChain(QString chainType, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(replySeconds, token);
    ChainStatus chain;
    chain.ChainType = chainType;
    if (chainType == "daily_match")
    {
        // AllClaimed keeps its default of false, which fits: only the first of these five is
        // claimed.
        chain.Quests = MatchesOfToday();
        chain.CycleEndsAt = After(6);
        co_return Result<ChainStatus>::Ok(chain);
    }
    // Any type other than "monthly" gets the onboarding quests here, while ChainType repeats what
    // was asked for.
    chain.Quests = chainType == "monthly" ? monthly : onboarding;
    chain.AllClaimed = std::ranges::all_of(chain.Quests, &QuestStatus::IsClaimed);
    if (chainType == "monthly")
        chain.CycleEndsAt = After(25 * 24);
    co_return Result<ChainStatus>::Ok(chain);
}

Task<Result<ClaimResponse>> QuestsApiDummy::Claim(QString questCode, std::optional<QString>, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(replySeconds, token);
    for (std::vector<QuestStatus>* chain : {&monthly, &onboarding})
        for (QuestStatus& quest : *chain)
        {
            if (quest.QuestCode != questCode)
                continue;
            const QString now = After(0).toString(Qt::ISODate);
            // The claim does not look at the progress: a quest at 30 of 100 goes straight to 100
            // of 100. A completion time that is already there stays; otherwise it becomes the time
            // of the claim.
            quest.ProgressCount = quest.TargetCount;
            quest.CompletedAt = quest.CompletedAt.value_or(now);
            quest.ClaimedAt = now;
            co_return Result<ClaimResponse>::Ok(
                {questCode, now, quest.RewardBucket, WalletResponse{.Coin = 1000, .Money = 500000}});
        }
    // Reached by a code in neither stored chain, which includes the DAILY_MATCH ones.
    co_return Result<ClaimResponse>::Fail({});
}
