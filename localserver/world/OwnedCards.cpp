#include "localserver/adverts/Adverts.h"
#include "localserver/core/ServerSettings.h"
#include "localserver/quests/Quests.h"
#include "localserver/wallet/Wallet.h"
#include "localserver/world/Club.h"

namespace {
constexpr int maxRank = 5;
constexpr int xpCap = 450;
constexpr int xpThresholds[] = {45, 68, 90, 113}; // to leave rank 1, 2, 3, 4
constexpr int rankCosts[] = {150, 300, 600, 1200};
constexpr const char* tierNames[] = {"bronze", "silver", "gold"};
constexpr int frameIds[] = {4, 3, 1}; // The game knows a card's tier by them.

constexpr int minOwnedCards = 17;
constexpr int tierPrice[] = {15, 30, 90};
constexpr int rankPrice[] = {1, 3, 5};

constexpr int fullStamina = 100;
constexpr int regenPerHour = 20;
constexpr int quickRecoveryAmount = 20;
constexpr int quickRecoveryCost = 1;
constexpr int matchStamina = 20;
constexpr int injuryHours[] = {0, 1, 6};
constexpr int injuryCost[] = {0, 1, 5};
constexpr int shortestFirstContract = 20; // by chance, or eleven would end on one day
constexpr int longestFirstContract = 40;
constexpr int longestContract = 50;
constexpr int renewStepMatches = 3;
constexpr int renewCost[3][6] = {{3, 3, 3, 3, 3, 3}, {9, 12, 15, 18, 21, 24}, {21, 26, 31, 36, 41, 46}};
constexpr qint64 msForPoint = 3600 * 1000 / regenPerHour;

const Json noMatches{{"matchesPlayed", 0}, {"wins", 0},          {"draws", 0},         {"losses", 0},
                     {"goals", 0},         {"assists", 0},       {"shotsOnTarget", 0}, {"saves", 0},
                     {"cleanSheets", 0},   {"goalsConceded", 0}, {"manOfTheMatch", 0}, {"yellowCards", 0},
                     {"redCards", 0},      {"minutesPlayed", 0}};

Json OrNull(bool has, int number)
{
    return has ? Json(number) : Json(nullptr);
}

std::vector<int> IdsFrom(Call& call)
{
    return call.Get<std::vector<int>>("instanceIds");
}

Json List(Call& call)
{
    Json items = Json::array();
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        items.push_back({{"id", card.id},
                         {"playerCardId", card.player->id},
                         {"stats", card.stats},
                         {"progression", DescribeProgress(card)},
                         {"isNew", card.isNew},
                         {"additionalActiveScore", card.Bonus()}});
    return {{"items", items}};
}

Json MarkSeen(Call& call)
{
    int updated = 0;
    for (const int id : IdsFrom(call))
    {
        call.data.Run("UPDATE cards SET isNew = 0 WHERE id = ? AND account = ? AND isNew", id, call.account);
        updated += call.data.Changed();
    }
    return {{"updated", updated}};
}

Json Sell(Call& call)
{
    int payout = 0;
    int sold = 0;
    for (const int id : IdsFrom(call))
    {
        const OwnedCard card = OwnedCard::Find(call, id, "owned_cards.not_found"); // Named twice, he has gone.
        if (card.standing == Standing::Starts)
            throw Refusal("CONFLICT", "owned_cards.cannot_sell_squadded");
        payout += tierPrice[card.player->Tier()] + card.rank * rankPrice[card.player->Tier()];
        call.data.Run("DELETE FROM cards WHERE id = ?", id);
        ++sold;
    }
    const int left = int(OwnedCard::AllOf(call).size());
    if (sold > 0 && left < minOwnedCards)
        throw Refusal("CONFLICT", "owned_cards.min_reached");
    Wallet::Add(call, "money", payout);
    return {{"soldCount", sold}, {"totalPayout", payout}, {"newOwnedCount", left}};
}

/// Cut to the page that was asked for.
Json Page(Call& call, const Json& all)
{
    const int page = call.Get<int>("page", 1);
    const int size = call.Get<int>("pageSize", 20);
    if (page < 1 || size < 1 || size > 200)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    Json items = Json::array();
    const auto first = qint64(page - 1) * size;
    for (qint64 i = first; i < std::min<qint64>(first + size, qint64(all.size())); ++i)
        items.push_back(all[std::size_t(i)]);
    return {{"items", items}, {"total", all.size()}, {"page", page}, {"pageSize", size}};
}

/// Whoever plays in two lines is found in both.
bool PlaysInLine(const CatalogueCard& player, int line)
{
    return std::ranges::any_of(player.places, [line](Place place) { return LineOf(place) == line; });
}

Json ListOutside(Call& call)
{
    const int line = call.Get<int>("category");
    const int position = call.Get<int>("position", -1);
    Json items = Json::array();
    for (const OwnedCard& card : OwnedCard::AllOf(call))
    {
        const CatalogueCard& player = *card.player;
        if (card.standing != Standing::Outside || !PlaysInLine(player, line) ||
            (position >= 0 && std::ranges::find(player.places, Place(position)) == player.places.end()))
            continue;
        Json item = Describe(call, player);
        item["instanceId"] = card.id;
        item["isNew"] = card.isNew;
        item["progression"] = DescribeProgress(card);
        item["additionalActiveScore"] = card.Bonus();
        items.push_back(item);
    }
    return Page(call, items);
}

Json CountUnseen(Call& call)
{
    int counts[4] = {};
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        for (int line = 0; line < 4; ++line)
            counts[line] += card.isNew && card.standing == Standing::Outside && PlaysInLine(*card.player, line);
    Json byLine = Json::object();
    for (int line = 0; line < 4; ++line)
        byLine[std::to_string(line)] = counts[line];
    return {{"counts", byLine}};
}

Json GetPlayer(Call& call)
{
    const CatalogueCard* card = Catalogue::Get().Find(call.Get<int>("id"));
    if (!card)
        throw Refusal("NOT_FOUND", "common.not_found");
    Json described = Describe(call, *card);
    int bonus = 0;
    for (const OwnedCard& owned : OwnedCard::AllOf(call))
        if (owned.player == card)
            bonus = std::max(bonus, owned.Bonus());
    described["additionalActiveScore"] = bonus;
    return described;
}

Json ListPlayers(Call& call)
{
    const QString club = call.Get<QString>("clubName", {});
    const int least = call.Get<int>("ratingMin", 0);
    const int most = call.Get<int>("ratingMax", 100);
    const QString sortBy = call.Get<QString>("sortBy", {});
    const bool down = call.Get<QString>("sortDir", sortBy.isEmpty() ? "desc" : "asc") == "desc";
    std::vector<const CatalogueCard*> found;
    for (const CatalogueCard& card : Catalogue::Get().cards)
        if (card.overall >= least && card.overall <= most &&
            (club.isEmpty() || Catalogue::Get().clubs[std::size_t(card.club)].name == club))
            found.push_back(&card);
    const auto before = [&](const CatalogueCard* a, const CatalogueCard* b) {
        if (down)
            std::swap(a, b);
        return sortBy == "name" ? a->name < b->name : sortBy == "age" ? a->age < b->age : a->overall < b->overall;
    };
    std::ranges::stable_sort(found, before);
    Json items = Json::array();
    for (const CatalogueCard* card : found)
        items.push_back(Describe(call, *card));
    return Page(call, items);
}

Json ListBanners(Call& call)
{
    Json items = Json::array();
    for (int tier = 0; tier < 3; ++tier)
    {
        const QString name = QString::fromLatin1(tierNames[tier]);
        // Only what is golden is rare.
        Json item{{"id", frameIds[tier]}, {"slug", (tier == 2 ? "" : "common-") + name + "-frame"}};
        for (const char* size : {"small", "large"})
        {
            const auto address = [&](const char* part) {
                return ImageUrl(call, "banners", name + '-' + size + '-' + part);
            };
            const std::string prefix = size;
            item[prefix + "BannerUrl"] = address("banner");
            item[prefix + "GemOutlineUrl"] = address("outline");
            item[prefix + "ShadowUrl"] = address("shadow");
            item[prefix + "BannerPunishedUrl"] = address("banner-punished");
            item[prefix + "GemOutlinePunishedUrl"] = address("outline-punished");
            item[prefix + "ShadowPunishedUrl"] = address("shadow-punished");
        }
        items.push_back(item);
    }
    return Page(call, items);
}

// Condition.

Json DescribeCondition(Call& call, const OwnedCard& card)
{
    const qint64 missing = std::max<qint64>(card.staminaFullAtMs - call.nowMs, 0);
    const bool isInjured = card.IsInjured(call.nowMs);
    return {{"instanceId", card.id},
            {"stamina", card.Stamina(call.nowMs)},
            {"maxStamina", fullStamina},
            {"injuryLevel", isInjured ? card.injury : 0},
            {"staminaFullAtUnix", missing > 0 ? (card.staminaFullAtMs + 999) / 1000 : 0},
            {"injuryHealsAtUnix", isInjured ? (card.injuryHealsAtMs + 999) / 1000 : 0},
            {"contractMatchesRemaining", card.contract},
            {"suspensionMatchesRemaining", card.suspension},
            {"isRetired", card.isRetired}};
}

OwnedCard TreatedCard(Call& call)
{
    return OwnedCard::Find(call, call.Get<int>("instanceId"), "condition.card_not_found");
}

Json GetCondition(Call& call)
{
    return DescribeCondition(call, TreatedCard(call));
}

Json GetSquadCondition(Call& call)
{
    Json all = Json::array();
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        all.push_back(DescribeCondition(call, card));
    return all;
}

bool IsForAdvert(Call& call)
{
    return call.Get<int>("source", 0) != 0;
}

int StepsFrom(Call& call, const char* name)
{
    const int steps = call.Get<int>(name);
    if (steps < 0 || steps > 100)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    return steps;
}

Json Recover(Call& call)
{
    const OwnedCard card = TreatedCard(call);
    const int steps = StepsFrom(call, "staminaSteps");
    const bool heals = call.Get<bool>("healInjury", false) && card.IsInjured(call.nowMs);
    const int health = heals ? HealthToHeal(card, call.nowMs) : 0;
    if (IsForAdvert(call))
    {
        // One advert is worth one unit, whatever the game asks for.
        if (steps + health != 1)
            throw Refusal("VALIDATION_ERROR", "condition.ad_limit_exceeded");
        Adverts::Use(call, AdvertUnit::PlayerStats, "condition.ad_not_watched");
    }
    else
    {
        // He may have rested since the game asked.
        Wallet::Charge(call, "stamina_point", std::min(steps * quickRecoveryCost, StaminaToRest(card, call.nowMs)));
        Wallet::Charge(call, "health_point", health);
    }
    const qint64 fullAt = std::max(card.staminaFullAtMs - steps * quickRecoveryAmount * msForPoint, call.nowMs);
    call.data.Run("UPDATE cards SET staminaFullAtMs = ? WHERE id = ?", fullAt, card.id);
    if (heals)
        call.data.Run("UPDATE cards SET injury = 0, injuryHealsAtMs = 0 WHERE id = ?", card.id);
    return GetCondition(call);
}

Json Renew(Call& call)
{
    const OwnedCard card = TreatedCard(call);
    const int steps = StepsFrom(call, "steps");
    if (steps > 0 && !card.isRetired)
    {
        const auto& costs = renewCost[card.player->Tier()];
        if (!IsForAdvert(call))
            Wallet::Charge(call, "money", qint64(steps) * costs[std::min(card.rank, int(std::size(costs)) - 1)]);
        else if (steps == 1)
            Adverts::Use(call, AdvertUnit::PlayerContract, "condition.ad_not_watched");
        else
            throw Refusal("VALIDATION_ERROR", "condition.ad_limit_exceeded");
        call.data.Run("UPDATE cards SET contract = ? WHERE id = ?",
                      std::max(card.contract, std::min(card.contract + steps * renewStepMatches, longestContract)),
                      card.id);
    }
    return GetCondition(call);
}

// Growth.

Json DescribeGrowth(const OwnedCard& card)
{
    const bool canGrow = card.rank < maxRank;
    const auto step = std::size_t(card.rank - 1);
    return {{"tier", tierNames[card.player->Tier()]},
            {"xp", card.xp},
            {"rank", card.rank},
            {"maxRank", maxRank},
            {"nextXpThreshold", OrNull(canGrow, canGrow ? xpThresholds[step] : 0)},
            {"nextRankCost", OrNull(canGrow, canGrow ? rankCosts[step] : 0)},
            {"effectiveOverall", card.player->overall + card.Bonus()},
            {"xpCap", xpCap}};
}

OwnedCard GrowingCard(Call& call)
{
    return OwnedCard::Find(call, call.Get<int>("instanceId"), "progression.card_not_found");
}

OwnedCard CardBelowItsTop(Call& call)
{
    OwnedCard card = GrowingCard(call);
    if (card.rank >= maxRank)
        throw Refusal("CONFLICT", "progression.max_rank");
    return card;
}

Json AddXp(Call& call)
{
    OwnedCard card = CardBelowItsTop(call);
    const int tokens = call.Get<int>("tokenAmount");
    if (tokens < 1)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    if (card.xp >= xpCap)
        throw Refusal("CONFLICT", "progression.xp_at_cap");
    const int added = std::min(tokens, xpCap - card.xp);
    Wallet::Charge(call, "token", added);
    card.xp += added;
    call.data.Run("UPDATE cards SET xp = ? WHERE id = ?", card.xp, card.id);
    return DescribeGrowth(card);
}

Json RankUp(Call& call)
{
    OwnedCard card = CardBelowItsTop(call);
    const auto step = std::size_t(card.rank - 1);
    if (card.xp < xpThresholds[step])
        throw Refusal("CONFLICT", "progression.insufficient_xp",
                      {{"required", std::to_string(xpThresholds[step])}, {"have", std::to_string(card.xp)}});
    Wallet::Charge(call, "money", rankCosts[step]);
    Quests::Count(call, Deed::RankUp);
    card.xp -= xpThresholds[step];
    ++card.rank;
    call.data.Run("UPDATE cards SET xp = ?, rank = ? WHERE id = ?", card.xp, card.rank, card.id);
    return DescribeGrowth(card);
}

Json Rules(Call&)
{
    const auto forTiers = [](int value) { return Json{{"bronze", value}, {"silver", value}, {"gold", value}}; };
    Json renewal = Json::object();
    for (int tier = 0; tier < 3; ++tier)
        renewal[tierNames[tier]] = renewCost[tier];
    return {{"condition",
             {{"stamina_rules",
               {{"maxByTier", forTiers(fullStamina)},
                {"regenPerHour", regenPerHour},
                {"quickRecoveryAmount", quickRecoveryAmount},
                {"quickRecoveryCost", quickRecoveryCost}}},
              {"injury_rules",
               {{"recoveryHours", {{"minor", injuryHours[1]}, {"severe", injuryHours[2]}}},
                {"recoveryCost", {{"minor", injuryCost[1]}, {"severe", injuryCost[2]}}}}},
              {"contract_rules",
               {{"maxMatchesByTier", forTiers(longestContract)},
                {"renewStepMatches", renewStepMatches},
                {"expiringThreshold", 10},
                {"renewCostByTier", renewal}}},
              {"readiness_rules", {{"energyModifierByStaminaPct", {{"70", 1.0}, {"40", 0.9}}}}}}},
            {"cards",
             {{"cap", {{"maxOwnedCards", maxOwnedCards}, {"minOwnedCards", minOwnedCards}}},
              {"sell_price",
               {{"bronze", tierPrice[0]},
                {"silver", tierPrice[1]},
                {"gold", tierPrice[2]},
                {"perRankBonus", {{"bronze", rankPrice[0]}, {"silver", rankPrice[1]}, {"gold", rankPrice[2]}}}}}}}};
}

/// For tests: what would take weeks of matches. What isn't named stays as it is.
Json SetCondition(Call& call)
{
    const int card = call.Get<int>("card");
    const auto set = [&](const char* name, const char* change, auto valueOf) {
        if (call.request.contains(name))
            call.data.Run(change, valueOf(call.Get<int>(name)), card);
    };
    const auto asGiven = [](int value) { return value; };
    set("stamina", "UPDATE cards SET staminaFullAtMs = ? WHERE id = ?",
        [&](int stamina) { return call.nowMs + (fullStamina - stamina) * msForPoint; });
    set("injury", "UPDATE cards SET injury = ? WHERE id = ?", asGiven);
    set("injurySeconds", "UPDATE cards SET injuryHealsAtMs = ? WHERE id = ?",
        [&](int seconds) { return call.nowMs + seconds * qint64(1000); });
    set("suspension", "UPDATE cards SET suspension = ? WHERE id = ?", asGiven);
    set("contract", "UPDATE cards SET contract = ? WHERE id = ?", asGiven);
    return Json::object();
}

const Feature ownedCards{{
    .schema = "CREATE TABLE IF NOT EXISTS cards (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, "
              "player INTEGER NOT NULL, isNew INTEGER NOT NULL DEFAULT 1, rank INTEGER NOT NULL DEFAULT 1, "
              "xp INTEGER NOT NULL DEFAULT 0, staminaFullAtMs INTEGER NOT NULL DEFAULT 0, "
              "injury INTEGER NOT NULL DEFAULT 0, injuryHealsAtMs INTEGER NOT NULL DEFAULT 0, "
              "contract INTEGER NOT NULL, suspension INTEGER NOT NULL DEFAULT 0, retired INTEGER NOT NULL DEFAULT 0, "
              "standing INTEGER NOT NULL, slot INTEGER, sortOrder INTEGER NOT NULL DEFAULT 0, "
              "captain INTEGER NOT NULL DEFAULT 0, stats TEXT NOT NULL); "
              "CREATE INDEX IF NOT EXISTS cards_by_account ON cards (account)",
    .procedures = {{"cards_owned_list", List},
                   {"cards_owned_mark_seen", MarkSeen},
                   {"cards_owned_sell", Sell},
                   {"cards_owned_list_out_of_squad", ListOutside},
                   {"cards_owned_unseen_by_category", CountUnseen},
                   {"cards_get_player_card", GetPlayer},
                   {"cards_list_players", ListPlayers},
                   {"cards_list_banner_assets", ListBanners},
                   {"player_condition_get", GetCondition},
                   {"player_condition_get_squad", GetSquadCondition},
                   {"player_condition_recover", Recover},
                   {"player_condition_renew_contract", Renew},
                   {"progression_get", [](Call& call) { return DescribeGrowth(GrowingCard(call)); }},
                   {"progression_add_xp", AddXp},
                   {"progression_rank_up", RankUp}},
    .localPaths = {{"test/condition", SetCondition}},
    .publicConfig = Rules,
}};
}

namespace {
/// Nobody is more than exhausted, or hurt for longer than his injury takes. It only looks so when the clock was set
/// back, and then he would not recover, whatever is paid for him.
void LimitWaiting(Call& call, OwnedCard& card)
{
    const qint64 exhaustedNow = call.nowMs + fullStamina * msForPoint;
    const qint64 hurtNow = call.nowMs + injuryHours[card.injury] * qint64(3600) * 1000;
    if (card.staminaFullAtMs <= exhaustedNow && (card.injury == 0 || card.injuryHealsAtMs <= hurtNow))
        return;
    card.staminaFullAtMs = std::min(card.staminaFullAtMs, exhaustedNow);
    card.injuryHealsAtMs = std::min(card.injuryHealsAtMs, hurtNow);
    call.data.Run("UPDATE cards SET staminaFullAtMs = ?, injuryHealsAtMs = ? WHERE id = ?", card.staminaFullAtMs,
                  card.injuryHealsAtMs, card.id);
}
}

OwnedCard OwnedCard::Read(Call& call, const Row& row)
{
    OwnedCard card{};
    card.id = int(row.Number("id"));
    card.player = Catalogue::Get().Find(int(row.Number("player")));
    card.isNew = row.Flag("isNew");
    card.rank = int(row.Number("rank"));
    card.xp = int(row.Number("xp"));
    card.staminaFullAtMs = row.Number("staminaFullAtMs");
    card.injury = int(row.Number("injury"));
    card.injuryHealsAtMs = row.Number("injuryHealsAtMs");
    card.contract = int(row.Number("contract"));
    card.suspension = int(row.Number("suspension"));
    card.isRetired = row.Flag("retired");
    card.standing = Standing(row.Number("standing"));
    if (!row.IsNull("slot"))
        card.slot = int(row.Number("slot"));
    card.sortOrder = int(row.Number("sortOrder"));
    card.isCaptain = row.Flag("captain");
    card.stats = row.Parsed("stats");
    LimitWaiting(call, card);
    return card;
}

int HealthToHeal(const OwnedCard& card, qint64 nowMs)
{
    return card.IsInjured(nowMs) ? injuryCost[card.injury] : 0;
}

int StaminaToRest(const OwnedCard& card, qint64 nowMs)
{
    const int steps = (fullStamina - card.Stamina(nowMs) + quickRecoveryAmount - 1) / quickRecoveryAmount;
    return steps * quickRecoveryCost;
}

int OwnedCard::Stamina(qint64 nowMs) const
{
    const qint64 missing = std::max<qint64>(staminaFullAtMs - nowMs, 0);
    return int(std::max<qint64>(fullStamina - (missing + msForPoint - 1) / msForPoint, 0));
}

OwnedCard OwnedCard::Find(Call& call, int id, const char* errorKey)
{
    const auto row = call.data.First("SELECT * FROM cards WHERE id = ? AND account = ?", id, call.account);
    if (!row)
        throw Refusal("NOT_FOUND", errorKey);
    return Read(call, *row);
}

std::vector<OwnedCard> OwnedCard::AllOf(Call& call)
{
    std::vector<OwnedCard> cards;
    for (const Row& row :
         call.data.Rows("SELECT * FROM cards WHERE account = ? ORDER BY standing, slot, sortOrder, id", call.account))
        cards.push_back(Read(call, row));
    return cards;
}

void EndMatch(Call& call, const std::vector<CardAfterMatch>& played, bool tires)
{
    call.data.Run("UPDATE cards SET suspension = suspension - 1 WHERE account = ? AND suspension > 0", call.account);
    for (const CardAfterMatch& match : played)
    {
        const auto row = call.data.First("SELECT * FROM cards WHERE id = ? AND account = ?", match.id, call.account);
        if (!row)
            continue; // sold while it played
        const OwnedCard card = OwnedCard::Read(call, *row);
        Json stats = card.stats;
        for (const auto& [name, value] : match.stats.items())
            stats[name] = stats.value(name, 0) + value.get<int>();
        const bool isHurt = match.injury > 0 && (!card.IsInjured(call.nowMs) || match.injury >= card.injury);
        call.data.Run("UPDATE cards SET xp = ?, contract = ?, suspension = ?, injury = ?, injuryHealsAtMs = ?, "
                      "staminaFullAtMs = ?, stats = ? WHERE id = ?",
                      card.rank < maxRank ? std::min(card.xp + match.xp, xpCap) : card.xp,
                      std::max(card.contract - 1, 0), int(match.isSentOff), isHurt ? match.injury : card.injury,
                      isHurt ? call.nowMs + injuryHours[match.injury] * qint64(3600) * 1000 : card.injuryHealsAtMs,
                      tires ? std::max(card.staminaFullAtMs, call.nowMs) + matchStamina * msForPoint
                            : card.staminaFullAtMs,
                      stats, card.id);
    }
}

int GiveCard(Call& call, const CatalogueCard& player, std::optional<Standing> given, std::optional<int> slot)
{
    const auto sitting = [&] {
        return call.data
            .First("SELECT count(*) AS sitting FROM cards WHERE account = ? AND standing = ?", call.account,
                   Standing::Bench)
            ->Number("sitting");
    };
    const Standing standing = given ? *given : sitting() < benchSeats ? Standing::Bench : Standing::Outside;
    const qint64 order =
        standing == Standing::Starts
            ? 0
            : call.data
                  .First("SELECT coalesce(max(sortOrder) + 1, 0) AS next FROM cards WHERE account = ? AND standing = ?",
                         call.account, standing)
                  ->Number("next");
    const int contract =
        call.settings.firstContract.value_or(call.random.Range(shortestFirstContract, longestFirstContract + 1));
    call.data.Run("INSERT INTO cards (account, player, isNew, xp, contract, standing, slot, sortOrder, stats) "
                  "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
                  call.account, player.id, !given || standing == Standing::Outside, call.random.Range(0, 40), contract,
                  standing, slot, order, noMatches);
    return int(call.data.LastId());
}

Json DescribeProgress(const OwnedCard& card)
{
    const bool canGrow = card.rank < maxRank;
    const int threshold = canGrow ? xpThresholds[card.rank - 1] : 0;
    return {{"rank", card.rank},
            {"xp", card.xp},
            {"maxRank", maxRank},
            {"nextXpThreshold", OrNull(canGrow, threshold)},
            {"readyToUpgrade", canGrow && card.xp >= threshold}};
}

Json Describe(Call& call, const CatalogueCard& card)
{
    const ProClub& club = Catalogue::Get().clubs[std::size_t(card.club)];
    const League& league = Catalogue::Get().leagues[std::size_t(club.league)];
    const QString photo = QString::number(card.id);
    const QString leagueId = QString::number(league.id);
    Json positions = Json::object();
    for (const auto& [code, score] : card.positions)
        positions[code.toStdString()] = score;
    return {{"id", card.id},
            {"collectionId", 1},
            {"displayName", card.name},
            {"photoUrl", ImageUrl(call, "playerPhotos", photo)},
            {"clubName", club.name},
            {"leagueName", league.name},
            {"baseOverall", card.overall},
            {"attack", card.attack},
            {"defend", card.defend},
            {"clubLogoUrl", ImageUrl(call, "clubLogos", QString::number(club.id))},
            {"positions", positions},
            {"nationality", card.country},
            {"natShort", card.countryShort},
            {"ageAtRelease", card.age},
            {"bannerUrl", ""},
            {"bannerAssetId", frameIds[card.Tier()]},
            {"description", ""},
            {"leagueLogoUrl", ImageUrl(call, "leagueLogos", leagueId)},
            {"leagueSmallLogoUrl", ImageUrl(call, "leagueLogos", leagueId + "-small")},
            {"leagueWhiteLogoUrl", ImageUrl(call, "leagueLogos", leagueId + "-white")},
            {"flagUrl", ImageUrl(call, "countryFlags", card.countryShort)},
            {"uniqueAttributes", card.attributes},
            {"player",
             {{"id", card.id + 800},
              {"name", card.name},
              {"nationality", card.country},
              {"natShort", card.countryShort},
              {"side", card.side},
              {"birthDate", card.birthDate},
              {"heightCm", card.heightCm},
              {"weightKg", card.weightKg},
              {"currentClubName", club.name},
              {"currentLeagueName", league.name}}},
            {"additionalActiveScore", 0}};
}
