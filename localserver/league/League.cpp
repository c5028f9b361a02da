/*
 * Answers the league procedures: what a club may join, how its season stands, what it wins and
 * what it has achieved. Join starts a Season after the checks and the fee, Leave and Claim turn it
 * into another state, and the queries read it together with the club's present face. Leagues are
 * passed around as an index from 0, the weakest, which serves both the catalogue and the table of
 * terms. Within a season, team 0 is the caller's own club, and TeamFace hides that difference from
 * the replies.
 */
#include "localserver/league/League.h"

#include "localserver/experiments/EnergyExperiment.h"
#include "localserver/quests/Quests.h"
#include "localserver/shop/Rewards.h"
#include "localserver/wallet/Wallet.h"

#include <QColor>
#include <QDateTime>

namespace {
constexpr int matchEnergyCost = 1;

/// By the catalogue's leagues, from the weakest to the strongest. Each asks that the one before it was played to its
/// end.
struct Terms
{
    int requiredPower;
    int entryFee; // money
    int matchMoney;
    int coins[4]; // for the first, the second, the third and everybody else
    int tokens;   // for the champion
};
// A fee stays below one match's pay, or a poor club is locked out.
constexpr Terms allTerms[] = {
    {0, 0, 80, {80, 50, 35, 20}, 10},       {735, 10, 95, {80, 50, 35, 20}, 15},
    {785, 20, 115, {90, 60, 40, 25}, 20},   {830, 40, 140, {90, 60, 40, 25}, 25},
    {880, 60, 165, {100, 65, 45, 30}, 30},  {905, 80, 195, {110, 75, 50, 30}, 40},
    {935, 100, 225, {120, 80, 55, 35}, 50},
};
// Takes the same index as LeagueAt, so this table and the catalogue must keep the same order and
// length.
const Terms& TermsOf(int league)
{
    return allTerms[std::size_t(league)];
}

const League& LeagueAt(int league)
{
    return Catalogue::Get().leagues.at(std::size_t(league));
}

Json PrizeFor(int league, int rank)
{
    const Terms& terms = TermsOf(league);
    // Ranks count from 1, and all from the fourth on share the last amount: in the weakest league
    // rank 2 gets 50 coins, and ranks 4 and 9 both get 20.
    Json prize{{"coin", terms.coins[std::min(rank, 4) - 1]}};
    if (rank == 1)
        prize["token"] = terms.tokens;
    // Passes 2 to Packs for the champion and 1 for the runner-up; lower ranks get no pack.
    if (rank <= 2)
        prize["packs"] = Rewards::Packs("PKG_LEAGUE_" + LeagueAt(league).code.toUpper(), 3 - rank);
    return prize;
}

void AddLeague(Call& call, int league, Json& reply)
{
    // The suffix picks the variant of the picture: an id of 7 asks for "7", "7-small" or
    // "7-white".
    const auto logo = [&](const char* kind) {
        return ImageUrl(call, "leagueLogos", QString::number(LeagueAt(league).id) + kind);
    };
    reply["iconUrl"] = logo("");
    reply["smallIconUrl"] = logo("-small");
    reply["whiteIconUrl"] = logo("-white");
    Json prizes = Json::object();
    for (int rank = 1; rank <= 3; ++rank)
        prizes[std::to_string(rank)] = Rewards::Describe(call, PrizeFor(league, rank));
    // Rank 4 stands for everybody below the third, as in PrizeFor.
    prizes["default"] = Rewards::Describe(call, PrizeFor(league, 4));
    reply["rewardSpec"] = prizes;
    reply["matchReward"] = Rewards::Describe(call, MatchRewardOf(league));
}

/// Why the caller may not join a league: "power" or "prereq". Null when he may.
const char* LockOf(Call& call, int league, int power)
{
    // Power is checked first, so a club that lacks both hears "power".
    if (power < TermsOf(league).requiredPower)
        return "power";
    // The weakest league has none before it. For the others one season with an end in the league
    // just below is enough, whatever its rank was.
    const bool isOpen = league == 0 || call.data.First("SELECT 1 FROM league_seasons "
                                                       "WHERE account = ? AND league = ? AND endedAt IS NOT NULL",
                                                       call.account, league - 1);
    return isOpen ? nullptr : "prereq";
}

Json List(Call& call)
{
    // Worked out once, so that all leagues in the reply are judged by the same strength.
    const int power = ClubFace::Of(call).strength;
    Json leagues = Json::array();
    for (int league = 0; league < int(std::size(allTerms)); ++league)
    {
        const char* const lock = LockOf(call, league, power);
        // The terms are shown for locked leagues too, so a client can tell what is still needed.
        Json shown{{"code", LeagueAt(league).code},
                   {"name", LeagueAt(league).name},
                   {"requiredPower", TermsOf(league).requiredPower},
                   {"prereqLeagueCode", league > 0 ? Json(LeagueAt(league - 1).code) : Json(nullptr)},
                   {"entryFee", TermsOf(league).entryFee},
                   {"teamPower", power},
                   {"eligible", !lock},
                   {"lockReason", lock ? Json(lock) : Json(nullptr)}};
        AddLeague(call, league, shown);
        leagues.push_back(shown);
    }
    return leagues;
}

Json Join(Call& call)
{
    const QString code = call.Get<QString>("code");
    const auto& leagues = Catalogue::Get().leagues;
    const auto found = std::ranges::find(leagues, code, &League::code);
    if (found == leagues.end())
        throw Refusal("NOT_FOUND", "leagues.not_found");
    // A finished season whose prize is still waiting blocks this as well, since Claim finds it
    // through the same Season::Of.
    if (Season::Of(call))
        throw Refusal("CONFLICT", "leagues.already_active");
    const int league = int(found - leagues.begin());
    // Compared as text, because two equal literals need not share an address.
    if (const char* lock = LockOf(call, league, ClubFace::Of(call).strength))
        throw Refusal("CONFLICT", lock == std::string_view("power") ? "leagues.locked_power" : "leagues.locked_prereq");
    // Charged after the checks above, so a player whom they refuse pays nothing and no deed is
    // counted for him.
    Wallet::Charge(call, "money", TermsOf(league).entryFee);
    Quests::Count(call, Deed::JoinLeague);
    return {{"seasonId", Season::Start(call, league).id}};
}

Json Leave(Call& call)
{
    // A player who is in none has what he wants.
    std::optional<Season> season = Season::Of(call);
    if (season)
        season->Turn(call, Season::State::Left);
    // Turning the season does not empty the optional, so this still tells whether there was one to
    // leave.
    return {{"left", season.has_value()}};
}

Json Claim(Call& call)
{
    std::optional<Season> season = Season::Of(call);
    if (!season)
    {
        // Whoever asks again had his prize and lost the answer: he hears the same, and gets nothing more.
        const auto last =
            call.data.First("SELECT * FROM league_seasons WHERE account = ? ORDER BY id DESC LIMIT 1", call.account);
        // Only the newest season counts. If the player left it, an older prize is not repeated.
        if (!last || Season::State(last->Number("state")) != Season::State::Claimed)
            throw Refusal("NOT_FOUND", "leagues.no_active");
        // Describes without granting, and uses the rank stored with the season.
        return Rewards::Describe(call, PrizeFor(int(last->Number("league")), int(last->Number("rank"))));
    }
    if (season->state != Season::State::Finished)
        throw Refusal("CONFLICT", "leagues.not_finished");
    // Turned before the grant, so that a second request finds no season to claim and ends in the
    // branch above.
    season->Turn(call, Season::State::Claimed);
    return Rewards::Grant(call, PrizeFor(season->league, season->RankOf(0)));
}

Json GetActive(Call& call)
{
    const std::optional<Season> season = Season::Of(call);
    if (!season)
        return nullptr;
    // The own row is picked by position, which relies on Standings listing the teams by rank: rank
    // 3 is at index 2.
    Json reply{{"leagueCode", LeagueAt(season->league).code},
               {"status", season->state},
               {"currentWeek", season->CurrentWeek()},
               {"leagueName", LeagueAt(season->league).name},
               {"totalWeeks", Season::weekCount},
               {"teamCount", Season::teamCount},
               {"userRow", Standings(call, *season, ClubFace::Of(call))[std::size_t(season->RankOf(0) - 1)]}};
    AddLeague(call, season->league, reply);
    return reply;
}

Json GetNext(Call& call)
{
    const std::optional<Season> season = Season::Of(call);
    const Fixture* next = season ? season->Next() : nullptr;
    // Covers both cases, no season at all and a season that has no next match to offer.
    if (!next)
        return nullptr;
    const ClubFace own = ClubFace::Of(call);
    // Who left a match that he had begun has paid for it.
    const bool isPaid = call.data.First("SELECT 1 FROM league_matches WHERE fixture = ?", next->id).has_value();
    // Own club and opponent go through the same steps, with 0 as the own team; rank and form come
    // from the season, the rest from the face.
    const auto side = [&](int team) -> Json {
        const TeamFace face(call, *season, own, team);
        return {{"name", face.name},
                {"logoUrl", face.logoUrl},
                {"primaryColorHex", face.firstColor},
                {"secondaryColorHex", face.secondColor},
                {"strength", face.strength},
                {"rank", season->RankOf(team)},
                {"recentForm", season->FormOf(team)}};
    };
    // The cost is 0 for a match already paid for, and also for a caller whose group plays without
    // energy.
    return {{"week", next->week},
            {"isHome", next->home == 0},
            {"leagueName", LeagueAt(season->league).name},
            {"energyCost", isPaid ? 0 : EnergyCostOfMatch(call)},
            {"home", side(next->home)},
            {"away", side(next->away)}};
}

Json GetTable(Call& call)
{
    const Season season = Season::Need(call);
    const ClubFace own = ClubFace::Of(call);
    Json fixtures = Json::array();
    for (const Fixture& fixture : season.fixtures)
    {
        // The season also holds the matches between other clubs, which count for the standings but
        // are not listed here.
        if (!fixture.IsOwn())
            continue;
        // Missing goals become null, so that a match without a result is not mistaken for a
        // goalless draw.
        const auto side = [&](int team, std::optional<int> goals) -> Json {
            const TeamFace face(call, season, own, team);
            return {{"name", face.name}, {"logoUrl", face.logoUrl}, {"goals", goals ? Json(*goals) : Json(nullptr)}};
        };
        // The status is 0 before the match, 1 once it has begun and 2 when it is played; played
        // wins over begun.
        fixtures.push_back({{"week", fixture.week},
                            {"status", fixture.IsPlayed() ? 2 : int(fixture.isBegun)},
                            {"home", side(fixture.home, fixture.homeGoals)},
                            {"away", side(fixture.away, fixture.awayGoals)}});
    }
    return {{"leagueCode", LeagueAt(season.league).code},
            {"status", season.state},
            {"currentWeek", season.CurrentWeek()},
            {"standings", Standings(call, season, own)},
            {"userFixtures", fixtures}};
}

// What a club has achieved.

Json Stats(Call& call)
{
    // The result is used without a check. The counts and sums yield one row even for an account
    // without seasons, but the record needs the caller's row in clubs.
    const auto number = [&call](const char* statement) {
        return call.data.First(statement, call.account)->Number("n");
    };
    // A fixture without a score fails the comparison with 0 and is not counted. "0 IN (home,
    // away)" keeps the caller's own matches, and iif then picks the goals of the side he was on.
    return {{"matchesPlayed", number("SELECT count(*) AS n FROM league_fixtures JOIN league_seasons ON season = "
                                     "league_seasons.id WHERE account = ? AND homeGoals >= 0 AND 0 IN (home, away)")},
            {"goalsScored", number("SELECT coalesce(sum(iif(home = 0, homeGoals, awayGoals)), 0) AS n "
                                   "FROM league_fixtures JOIN league_seasons ON season = league_seasons.id "
                                   "WHERE account = ? AND 0 IN (home, away)")},
            {"teamPowerRecord", number("SELECT record AS n FROM clubs WHERE account = ?")},
            {"championships", number("SELECT count(*) AS n FROM league_seasons WHERE account = ? AND rank = 1")}};
}

Json Titles(Call& call)
{
    Json trophies = Json::array();
    // One trophy for each league won: two titles in the same league give a single entry with a
    // count of 2 and the dates of the first and the last.
    for (const Row& row : call.data.Rows("SELECT league, count(*) AS titles, min(endedAt) AS first, max(endedAt) AS "
                                         "last FROM league_seasons WHERE account = ? AND rank = 1 GROUP BY league",
                                         call.account))
    {
        const League& league = LeagueAt(int(row.Number("league")));
        const auto day = [&row](const char* column) {
            // The column holds milliseconds since the epoch: 0 would give "1970-01-01T00:00:00Z".
            return QDateTime::fromMSecsSinceEpoch(row.Number(column), Qt::UTC).toString(Qt::ISODate);
        };
        trophies.push_back({{"code", "league_champion_" + league.code},
                            {"name", league.name},
                            {"description", ""},
                            {"iconUrl", ImageUrl(call, "trophies", league.code)},
                            {"category", "league"},
                            {"kind", "incremental"},
                            {"count", row.Number("titles")},
                            {"firstAwardedAt", day("first")},
                            {"lastAwardedAt", day("last")},
                            {"isFeatured", false},
                            {"featuredOrder", nullptr}});
    }
    return trophies;
}

const Feature league{{
    .procedures = {{"leagues_list", List},
                   {"league_join", Join},
                   {"league_leave", Leave},
                   {"league_claim_reward", Claim},
                   {"league_get_active", GetActive},
                   {"league_get_next_match", GetNext},
                   {"league_get_table", GetTable},
                   {"userclub_stats", Stats},
                   {"trophies_get_mine", Titles}},
    .publicConfig = [](Call&) -> Json {
        // The general price, the same for everybody; the next match's reply carries what the
        // caller himself would pay.
        return {{"leagues", {{"economy", {{"matchEnergyCost", matchEnergyCost}}}}}};
    },
}};
}

TeamFace::TeamFace(Call& call, const Season& season, const ClubFace& own, int team)
{
    // The own club's face is copied from what the caller passes in, so a reply with many teams
    // works it out only once.
    if (team == 0)
    {
        key = QStringLiteral("USER");
        name = own.name;
        logoUrl = own.logoUrl;
        firstColor = own.firstColor;
        secondColor = own.secondColor;
        formation = own.formation;
        strength = own.strength;
        return;
    }
    const Opponent& opponent = season.ClubOf(team);
    key = QString::number(opponent.club->id);
    name = opponent.club->name;
    // Built from the key, which therefore has to be set first.
    logoUrl = ImageUrl(call, "clubLogos", key);
    // QColor writes its name in lower case, so "#ff8000" becomes "#FF8000".
    firstColor = QColor(opponent.club->look.first).name().toUpper();
    secondColor = QColor(opponent.club->look.second).name().toUpper();
    formation = opponent.formation;
    strength = opponent.strength;
}

Json MatchRewardOf(int league)
{
    return {{"money", TermsOf(league).matchMoney}};
}

int EnergyCostOfMatch(Call& call)
{
    // Asked anew on each call, so a player moved to another group is charged by his new one from
    // then on.
    return EnergyExperiment::PaysWithEnergy(call) ? matchEnergyCost : 0;
}

Json Standings(Call& call, const Season& season, const ClubFace& own)
{
    Json rows = Json::array();
    for (const TableRow& row : season.Table())
    {
        const TeamFace face(call, season, own, row.team);
        // Season and team together make an id that is unique across seasons while team numbers
        // stay below teamCount: if that were 10, team 4 of season 3 would get 34. The rank is the
        // row's place, taken before the row is added, so the first gets 0 + 1.
        rows.push_back({{"id", season.id * Season::teamCount + row.team},
                        {"season_id", season.id},
                        {"team_key", face.key},
                        {"name", face.name},
                        {"logo_url", face.logoUrl},
                        {"strength", face.strength},
                        {"played", row.played},
                        {"won", row.won},
                        {"drawn", row.drawn},
                        {"lost", row.lost},
                        {"gf", row.goals},
                        {"ga", row.against},
                        {"points", row.Points()},
                        {"rank", rows.size() + 1}});
    }
    return rows;
}
