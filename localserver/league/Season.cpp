/*
 * Keeps one player's league season in two tables, one for the season and one for its fixtures, and
 * works on a copy read into memory. Start draws the clubs and lays out all fixtures; Finish then
 * enters one week at a time until the player has no match left. Table, rank and form are counted
 * afresh from the fixtures whenever they are asked for. Results and state go to the copy and the
 * database together, so the two agree.
 */
#include "localserver/league/Season.h"

#include "localserver/league/RunningMatch.h"

#include <numeric>
#include <tuple>

namespace {
constexpr std::size_t formLength = 5;

// Goals stay null until a match is played, rank and endedAt until the season is finished. `clubs`
// is a JSON array of catalogue indices in team order, beginning with team 1.
const Feature seasons{{
    .schema = "CREATE TABLE IF NOT EXISTS league_seasons (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, "
              "league INTEGER NOT NULL, state INTEGER NOT NULL, clubs TEXT NOT NULL, rank INTEGER, endedAt INTEGER); "
              "CREATE INDEX IF NOT EXISTS league_seasons_by_account ON league_seasons (account); "
              "CREATE TABLE IF NOT EXISTS league_fixtures (id INTEGER PRIMARY KEY AUTOINCREMENT, "
              "season INTEGER NOT NULL, week INTEGER NOT NULL, home INTEGER NOT NULL, away INTEGER NOT NULL, "
              "homeGoals INTEGER, awayGoals INTEGER, begun INTEGER NOT NULL DEFAULT 0); "
              "CREATE INDEX IF NOT EXISTS league_fixtures_by_season ON league_fixtures (season)",
}};
}

std::optional<Season> Season::Of(Call& call)
{
    // States are compared by number, so Claimed and Left must stay above Finished.
    const auto row =
        call.data.First("SELECT * FROM league_seasons WHERE account = ? AND state <= ?", call.account, State::Finished);
    return row ? std::optional(Read(call, *row)) : std::nullopt;
}

Season Season::Need(Call& call)
{
    std::optional<Season> season = Of(call);
    if (!season)
        throw Refusal("NOT_FOUND", "leagues.no_active");
    return std::move(*season);
}

Season Season::Read(Call& call, const Row& row)
{
    Season season{row.Number("id"),
                  int(row.Number("league")),
                  State(row.Number("state")),
                  row.Parsed("clubs").get<std::vector<int>>(),
                  {}};
    // Null must stay apart from 0, because a goalless draw counts as played.
    const auto goals = [](const Row& fixture, const char* side) {
        return fixture.IsNull(side) ? std::nullopt : std::optional(int(fixture.Number(side)));
    };
    for (const Row& fixture :
         call.data.Rows("SELECT * FROM league_fixtures WHERE season = ? ORDER BY week, id", season.id))
        season.fixtures.push_back({fixture.Number("id"), int(fixture.Number("week")), int(fixture.Number("home")),
                                   int(fixture.Number("away")), goals(fixture, "homeGoals"),
                                   goals(fixture, "awayGoals"), fixture.Flag("begun")});
    return season;
}

// The account must have no active or finished season yet: the new one is looked up with Of, which
// takes the first it finds.
Season Season::Start(Call& call, int league)
{
    std::vector<int> clubs;
    for (int club = 0; club < int(Catalogue::Get().clubs.size()); ++club)
        if (Catalogue::Get().clubs[std::size_t(club)].league == league)
            clubs.push_back(club);
    call.random.Shuffle(clubs);
    // The league needs at least five clubs; if it has more, the shuffle decides who takes part.
    clubs.resize(teamCount - 1);
    call.data.Run("INSERT INTO league_seasons (account, league, state, clubs) VALUES (?, ?, ?, ?)", call.account,
                  league, State::Active, Json(clubs));
    const qint64 id = call.data.LastId();

    // One team stays and the others go round it; the second half of the season changes grounds.
    std::vector<int> circle(teamCount);
    std::iota(circle.begin(), circle.end(), 0);
    for (int week = 1; week <= weekCount; ++week)
    {
        // Pairs go from the ends inwards: week 1 has 0-5, 1-4 and 2-3. The rotation makes the
        // circle 0 5 1 2 3 4, so week 2 has 0-4, 5-3 and 1-2. After five weeks it is back at the
        // start.
        for (int pair = 0; pair < teamCount / 2; ++pair)
        {
            int home = circle[std::size_t(pair)];
            int away = circle[std::size_t(teamCount - 1 - pair)];
            const int round = (week - 1) % (teamCount - 1);
            const bool isReturn = week > weekCount / 2;
            // Grounds alternate by round and pair, so the player is at home in week 1 and away in
            // week 2. Week 6 repeats round 0 with isReturn set, which turns 0-5 into 5-0.
            if (((round + pair) % 2 == 1) != isReturn)
                std::swap(home, away);
            call.data.Run("INSERT INTO league_fixtures (season, week, home, away) VALUES (?, ?, ?, ?)", id, week, home,
                          away);
        }
        std::rotate(circle.begin() + 1, circle.end() - 1, circle.end());
    }
    return *Of(call);
}

std::vector<TableRow> Season::Table() const
{
    std::vector<TableRow> table;
    for (int team = 0; team < teamCount; ++team)
        table.push_back({team});
    for (const Fixture& fixture : fixtures)
    {
        if (!fixture.IsPlayed())
            continue;
        const auto count = [&](int team, int goals, int against) {
            TableRow& row = table[std::size_t(team)];
            ++row.played;
            ++(goals > against ? row.won : goals < against ? row.lost : row.drawn);
            row.goals += goals;
            row.against += against;
        };
        count(fixture.home, *fixture.homeGoals, *fixture.awayGoals);
        count(fixture.away, *fixture.awayGoals, *fixture.homeGoals);
    }
    // Points come first, then goal difference, then goals scored. The sort is stable, so teams
    // level in all three stay in order of number and the player's own comes first.
    std::ranges::stable_sort(table, std::greater(), [](const TableRow& row) {
        return std::tuple(row.Points(), row.goals - row.against, row.goals);
    });
    return table;
}

int Season::RankOf(int team) const
{
    const std::vector<TableRow> table = Table();
    return int(std::ranges::find(table, team, &TableRow::team) - table.begin()) + 1;
}

// The fixtures are sorted by week, so the first unplayed one is the earliest. The pointer leads
// into `fixtures` and lasts only as long as that vector is left alone.
const Fixture* Season::Next() const
{
    const auto next =
        std::ranges::find_if(fixtures, [](const Fixture& fixture) { return fixture.IsOwn() && !fixture.IsPlayed(); });
    return next == fixtures.end() ? nullptr : &*next;
}

int Season::CurrentWeek() const
{
    const Fixture* next = Next();
    return next ? next->week : weekCount;
}

Json Season::FormOf(int team) const
{
    std::vector<const char*> form;
    for (const Fixture& fixture : fixtures)
        if (fixture.IsPlayed() && fixture.Has(team))
        {
            // The lead is seen from the team's side: an away team that wins 0-2 gets (0 - 2) * -1
            // = 2, a "W".
            const int lead = (*fixture.homeGoals - *fixture.awayGoals) * (fixture.home == team ? 1 : -1);
            form.push_back(lead > 0 ? "W" : lead < 0 ? "L" : "D");
        }
    return Json(std::vector(form.end() - std::ptrdiff_t(std::min(form.size(), formLength)), form.end()));
}

void Season::Finish(Call& call, const Fixture& own, int homeGoals, int awayGoals)
{
    const int week = own.week;
    const qint64 ownId = own.id;
    for (Fixture& fixture : fixtures)
        if (fixture.id == ownId)
            Enter(call, fixture, homeGoals, awayGoals);
        else if (fixture.week == week)
        {
            const int home = ClubOf(fixture.home).strength;
            const int away = ClubOf(fixture.away).strength;
            const auto goals = [&](int own, int other) {
                const int first = GoalsInHalf(call.random.Value(), own, other);
                return first + GoalsInHalf(call.random.Value(), own, other);
            };
            // Drawn in a statement of its own, because the order in which arguments are evaluated
            // is not fixed and the same seed must give each side the same luck.
            const int scored = goals(home, away);
            Enter(call, fixture, scored, goals(away, home));
        }
    // Checked only after the loop: the final rank needs the whole last week in the table.
    if (!Next())
        Turn(call, State::Finished);
}

void Season::Enter(Call& call, Fixture& fixture, int homeGoals, int awayGoals)
{
    fixture.homeGoals = homeGoals;
    fixture.awayGoals = awayGoals;
    call.data.Run("UPDATE league_fixtures SET homeGoals = ?, awayGoals = ? WHERE id = ?", homeGoals, awayGoals,
                  fixture.id);
}

void Season::Turn(Call& call, State next)
{
    state = next;
    call.data.Run("UPDATE league_seasons SET state = ? WHERE id = ?", next, id);
    if (next == State::Finished)
        call.data.Run("UPDATE league_seasons SET rank = ?, endedAt = ? WHERE id = ?", RankOf(0), call.nowMs, id);
}
