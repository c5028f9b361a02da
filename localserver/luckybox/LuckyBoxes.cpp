/*
 * Gives chests, lists the unopened ones and pays them out. Give settles everything at once by
 * storing the level after each tap, and the last of these levels is the chest's final one. List
 * and Claim both derive the prize from that level through PrizeOf, so what is shown is what is
 * granted. The prize itself is not stored, which means that a change to the prize table also
 * reaches chests already given.
 */
#include "localserver/luckybox/LuckyBoxes.h"

#include "localserver/shop/Rewards.h"

#include <numeric>

namespace {
constexpr double chanceOfMore = 0.1;

// The level must lie between 1 and highestLevel, as it indexes the array directly.
Json PrizeOf(int level)
{
    const Json prizes[LuckyBoxes::highestLevel] = {{{"money", 60}},
                                                   {{"money", 60}, {"token", 5}},
                                                   {{"coin", 5}, {"packs", Rewards::Packs("PKG_RWD_1")}},
                                                   {{"coin", 20}, {"packs", Rewards::Packs("PKG_RWD_2")}},
                                                   {{"coin", 40}, {"packs", Rewards::Packs("PKG_RWD_3")}}};
    return prizes[level - 1];
}

/// The level after each of three to five taps, from the first level up to `last`.
std::vector<int> Climb(IRandom& random, int last)
{
    // A chest gains at most one level per tap, so reaching level 5 takes at least four taps even
    // when the draw says three.
    std::vector<int> levels(std::size_t(std::max(random.Range(3, 6), last - 1)));
    std::fill_n(levels.begin(), last - 1, 1);
    random.Shuffle(levels);
    // The chest starts at level 1, and adding that to the first step lets the running sum produce
    // levels. For last = 3 and four taps, steps 0 1 0 1 become 1 1 0 1 and then levels 1 2 2 3.
    ++levels.front();
    std::partial_sum(levels.begin(), levels.end(), levels.begin());
    return levels;
}

Json List(Call& call)
{
    Json boxes = Json::array();
    for (const Row& row :
         call.data.Rows("SELECT * FROM lucky_boxes WHERE account = ? AND NOT opened ORDER BY id", call.account))
    {
        const Json taps = row.Parsed("taps");
        boxes.push_back({{"id", row.Number("id")},
                         {"startLevel", 1},
                         {"tapLevels", taps},
                         {"finalLevel", taps.back()},
                         {"reward", Rewards::Describe(call, PrizeOf(taps.back()))},
                         {"createdAtMs", row.Number("givenAt")}});
    }
    return {{"boxes", boxes}};
}

Json Claim(Call& call)
{
    const auto id = call.Get<qint64>("boxId");
    // Opened chests are found too, which the repeated answer below depends on. A chest of another
    // account counts as not found.
    const auto box = call.data.First("SELECT * FROM lucky_boxes WHERE account = ? AND id = ?", call.account, id);
    if (!box)
        throw Refusal("NOT_FOUND", "lucky_box.not_found");
    const Json prize = PrizeOf(box->Parsed("taps").back());
    // Whoever asks again lost the answer: he hears the same, and gets nothing more.
    const bool isOpened = box->Flag("opened");
    if (!isOpened)
    {
        call.data.Run("UPDATE lucky_boxes SET opened = 1 WHERE id = ?", id);
        Rewards::Grant(call, prize);
    }
    return {{"boxId", id}, {"reward", Rewards::Describe(call, prize)}, {"alreadyClaimed", isOpened}};
}

/// For tests: gives everybody a chest.
Json GiveAll(Call& call)
{
    for (const Row& row : call.data.Rows("SELECT id FROM accounts"))
    {
        // Give writes to the account of the call it gets, so each gift goes through a copy and the
        // caller's own call stays as it was.
        Call gift = call;
        gift.account = row.Text("id");
        LuckyBoxes::Give(gift, call.Get<int>("level", 1));
    }
    return Json::object();
}

const Feature luckyBoxes{{
    .schema = "CREATE TABLE IF NOT EXISTS lucky_boxes (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, "
              "taps TEXT NOT NULL, givenAt INTEGER NOT NULL, opened INTEGER NOT NULL DEFAULT 0); "
              "CREATE INDEX IF NOT EXISTS lucky_boxes_by_account ON lucky_boxes (account)",
    .procedures = {{"lucky_box_list", List}, {"lucky_box_claim", Claim}},
    .localPaths = {{"test/chests", GiveAll}},
}};
}

void LuckyBoxes::Give(Call& call, int level)
{
    // A lucky draw adds one level, but a chest promised at level 5 stays there, since PrizeOf has
    // nothing above it.
    const int last = std::min(level + call.random.Chance(chanceOfMore), highestLevel);
    call.data.Run("INSERT INTO lucky_boxes (account, taps, givenAt) VALUES (?, ?, ?)", call.account,
                  Json(Climb(call.random, last)), call.nowMs);
}

// Chests are recognised by their time, so nowMs must be the same here as it was in Give.
Json LuckyBoxes::NewIds(Call& call)
{
    Json ids = Json::array();
    for (const Row& row :
         call.data.Rows("SELECT id FROM lucky_boxes WHERE account = ? AND givenAt = ?", call.account, call.nowMs))
        ids.push_back(row.Number("id"));
    return ids;
}
