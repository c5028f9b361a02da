/*
 * Keeps the closed packs of each account and turns an opened one into a single card. The kinds are
 * built once from the pack pictures and a table of odds. Open takes a pack away, lets Draw choose
 * a card by the odds of its kind, gives the card or money for a duplicate, and records the opening
 * and the deed for the quests. Tiers are the numbers 0 to 2 throughout and index the names, the
 * odds and the money alike.
 */
#include "localserver/shop/Packs.h"

#include "localserver/pictures/Goods.h"
#include "localserver/quests/Quests.h"
#include "localserver/wallet/Wallet.h"
#include "localserver/world/Club.h"

#include <numeric>

namespace {
constexpr const char* tierNames[] = {"bronze", "silver", "gold"};
constexpr int duplicateMoney[] = {100, 250, 500}; // by tier
constexpr std::size_t featuredCount = 4;

struct Odds
{
    const char* family;
    // One row for each number of stars, from one to three, with the percentages of bronze, silver
    // and gold. A PKG_RWD_ pack with two stars has 55, 42 and 3. Each row adds up to 100.
    std::array<int, 3> byStars[3];
};
/// The first family that a code begins with; the last is for all others.
constexpr Odds allOdds[] = {
    {"PKG_PERM_", {{55, 43, 2}, {20, 72, 8}, {0, 75, 25}}},   {"PKG_AD_", {{85, 14, 1}, {70, 28, 2}, {55, 41, 4}}},
    {"PKG_RWD_", {{80, 19, 1}, {55, 42, 3}, {20, 70, 10}}},   {"PKG_QST_", {{30, 60, 10}, {0, 80, 20}, {0, 50, 50}}},
    {"PKG_LEAGUE_", {{60, 38, 2}, {40, 56, 4}, {15, 76, 9}}}, {"", {{0, 50, 50}, {0, 50, 50}, {0, 50, 50}}},
};

// Built at the first call and not changed afterwards, so the references that Find returns stay
// valid.
const std::map<QString, Packs::Kind>& All()
{
    static const std::map<QString, Packs::Kind> all = [] {
        std::map<QString, Packs::Kind> kinds;
        for (const auto& [name, look] : Goods::Packs())
        {
            // Codes are the picture names in capitals; Picture turns them back into small letters.
            const QString code = name.toUpper();
            // The result needs no check, because the last family takes every code. It must stay
            // last, or it would hide those after it.
            const Odds& odds = *std::ranges::find_if(
                allOdds, [&](const Odds& odds) { return code.startsWith(QLatin1String(odds.family)); });
            // Stars outside 1 to 3 take the nearest row: 0 counts as 1, and 5 as 3.
            kinds[code] = {code, look.title, Json{{"preview", look.deep.name()}, {"opening", look.light.name()}},
                           odds.byStars[std::clamp(look.stars, 1, 3) - 1]};
        }
        return kinds;
    }();
    return all;
}

Json ListOwned(Call& call)
{
    Json packs = Json::array();
    for (const Row& row : call.data.Rows("SELECT * FROM packs WHERE account = ? ORDER BY code", call.account))
    {
        // A stored code has to be a known kind still, since Find refuses any other and the whole
        // list with it.
        const Packs::Kind& kind = Packs::Find(row.Text("code"));
        packs.push_back({{"packCode", kind.code},
                         {"quantity", row.Number("quantity")},
                         {"titleKey", kind.title},
                         {"imageUrl", kind.Picture(call)},
                         {"colors", kind.colors}});
    }
    return packs;
}

Json Tell(Call& call)
{
    const Packs::Kind& kind = Packs::Find(call.Get<QString>("code"));
    Json tiers = Json::object();
    for (std::size_t tier = 0; tier < kind.odds.size(); ++tier)
        tiers[tierNames[tier]] = kind.odds[tier];
    return {{"code", kind.code},
            {"cardCount", 1},
            {"tiers", tiers},
            {"description",
             kind.odds[0] == 0 ? "یک بازیکن شانسی، نقره‌ای یا بهتر" : "یک بازیکن شانسی"},
            {"featuredPlayers", Packs::FeaturedPlayers(call, kind)},
            {"purchased", false}};
}

/// Somebody of the tier that the odds choose; everybody of a tier has the same chance.
const CatalogueCard& Draw(Call& call, const Packs::Kind& kind)
{
    // A player set by Give replaces the odds once, for whoever opens the next pack. The table is
    // emptied at once, so the draw after that is by chance again; an id that the catalogue lacks
    // also falls through to the odds.
    const std::vector<Row> chosen = call.data.Rows("SELECT player FROM chosen_draws");
    call.data.Run("DELETE FROM chosen_draws");
    if (const CatalogueCard* card = chosen.empty() ? nullptr : Catalogue::Get().Find(int(chosen[0].Number("player"))))
        return *card;
    int chance = call.random.Range(0, std::accumulate(kind.odds.begin(), kind.odds.end(), 0));
    // Walks through the tiers, taking off each share that is passed. With 55, 42 and 3, a chance
    // of 60 leaves 5, which is below 42: silver. A chance of 98 leaves 43, then 1: gold. A share
    // of 0 is always skipped. The chance must be below the sum, or the walk would run past gold.
    int tier = 0;
    while (chance >= kind.odds[std::size_t(tier)])
        chance -= kind.odds[std::size_t(tier++)];
    std::vector<const CatalogueCard*> pool;
    for (const CatalogueCard& card : Catalogue::Get().cards)
        if (card.Tier() == tier)
            pool.push_back(&card);
    if (pool.empty())
        throw Refusal("CONFLICT", "packs.empty_pool");
    return *call.random.Pick(pool);
}

Json Open(Call& call)
{
    const Packs::Kind& kind = Packs::Find(call.Get<QString>("code"));
    // Taken away first; if no row was changed, the player has no such pack. This needs rows with a
    // quantity of 0 to be deleted, as happens below.
    call.data.Run("UPDATE packs SET quantity = quantity - 1 WHERE account = ? AND code = ?", call.account, kind.code);
    if (call.data.Changed() == 0)
        throw Refusal("NOT_FOUND", "packs.none_owned");
    // A refusal puts the pack back.
    const std::vector<OwnedCard> owned = OwnedCard::AllOf(call);
    // Checked before the draw, so a full collection refuses even a pack that would have held a
    // duplicate.
    if (owned.size() >= maxOwnedCards)
        throw Refusal("CONFLICT", "owned_cards.cap_reached");
    call.data.Run("DELETE FROM packs WHERE quantity = 0");

    const CatalogueCard& card = Draw(call, kind);
    // Both pointers lead into the catalogue, so the same address means the same player. `owned`
    // was read before GiveCard; otherwise each new card would look like a duplicate of itself.
    const bool isDuplicate =
        std::ranges::any_of(owned, [&card](const OwnedCard& other) { return other.player == &card; });
    // Integer division rounds down to a multiple of five: 87 becomes 85 and the band "85-89".
    const int band = card.overall / 5 * 5;
    Json item{{"isDuplicate", isDuplicate},
              {"tier", tierNames[card.Tier()]},
              {"band", QStringLiteral("%1-%2").arg(band).arg(band + 4)}};
    if (isDuplicate)
    {
        const int money = duplicateMoney[card.Tier()];
        Wallet::Add(call, "money", money);
        item["dupCurrency"] = "money";
        item["dupAmount"] = money;
    }
    else
    {
        GiveCard(call, card);
        item["playerCardId"] = card.id;
    }
    call.data.Run("INSERT INTO opened_packs (account, code, player, at) VALUES (?, ?, ?, ?)", call.account, kind.code,
                  card.id, call.nowMs);
    Quests::Count(call, Deed::OpenPack);
    // The id is that of the row in opened_packs, although Quests::Count has inserted in between:
    // `quests` is a WITHOUT ROWID table, and SQLite does not note such inserts as the last row id.
    return {{"openId", std::to_string(call.data.LastId())}, {"items", Json::array({item})}};
}

/// For tests: gives everybody so many packs. `player`: who is in the next one that is opened.
Json Give(Call& call)
{
    // "WHERE true" is needed by SQLite: without it, the parser would take ON CONFLICT after a
    // SELECT for the start of a join condition.
    call.data.Run("INSERT INTO packs SELECT id, ?, ? FROM accounts WHERE true "
                  "ON CONFLICT (account, code) DO UPDATE SET quantity = quantity + excluded.quantity",
                  Packs::Find(call.Get<QString>("code")).code, call.Get<int>("count", 1));
    if (call.request.contains("player"))
        call.data.Run("INSERT INTO chosen_draws VALUES (?)", call.Get<int>("player"));
    return Json::object();
}

const Feature packs{{
    .schema = "CREATE TABLE IF NOT EXISTS packs (account TEXT, code TEXT, quantity INTEGER NOT NULL, "
              "PRIMARY KEY (account, code)); "
              "CREATE TABLE IF NOT EXISTS opened_packs (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, "
              "code TEXT NOT NULL, player INTEGER NOT NULL, at INTEGER NOT NULL); "
              "CREATE TABLE IF NOT EXISTS chosen_draws (player INTEGER NOT NULL)",
    .procedures = {{"packs_inventory", ListOwned}, {"packs_get", Tell}, {"packs_open", Open}},
    .localPaths = {{"test/packs", Give}},
}};
}

QString Packs::Kind::Picture(const Call& call) const
{
    return ImageUrl(call, "shopProducts", code.toLower());
}

const Packs::Kind& Packs::Find(const QString& code)
{
    const auto found = All().find(code);
    if (found == All().end())
        throw Refusal("NOT_FOUND", "packs.not_found");
    return found->second;
}

// A count of zero or less does nothing, and its code is not even looked up. The values follow the
// order of the columns in the schema.
void Packs::Add(Call& call, const QString& code, int count)
{
    if (count > 0)
        call.data.Run("INSERT INTO packs VALUES (?, ?, ?) "
                      "ON CONFLICT (account, code) DO UPDATE SET quantity = quantity + excluded.quantity",
                      call.account, Find(code).code, count);
}

Json Packs::FeaturedPlayers(Call& call, const Kind& kind)
{
    // Goes down from gold to the best tier that can be drawn at all. At least one share must be
    // above 0, or the index would fall below the array.
    int best = 2;
    while (kind.odds[std::size_t(best)] == 0)
        --best;
    std::vector<const CatalogueCard*> stars;
    for (const CatalogueCard& card : Catalogue::Get().cards)
        if (card.Tier() == best)
            stars.push_back(&card);
    // Stable, so players of equal strength keep the order of the catalogue and the choice does not
    // vary between calls.
    std::ranges::stable_sort(stars, std::greater(), &CatalogueCard::overall);
    Json players = Json::array();
    for (std::size_t i = 0; i < std::min(featuredCount, stars.size()); ++i)
        players.push_back(::Describe(call, *stars[i]));
    return players;
}
