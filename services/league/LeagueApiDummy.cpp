/*
 * Plays the league without a server, from fixed data. The catalogue reads wait a moment and then
 * page or search a built-in list; the other calls answer at once with finished tasks. The only
 * state that changes is a pair of flags: ClaimReward and LeaveLeague set them, and GetActiveLeague
 * then reports no league. The answers are meant to be read together, so a score, rank or prize
 * changed in one method usually has a counterpart in another.
 */
#include "services/league/LeagueApiDummy.h"

#include "engine/frames/FrameLoop.h"

#include <ranges>

namespace {
constexpr double catalogueDelay = 0.2;
const QString league = QStringLiteral("bronze");
const QString leagueName = QStringLiteral("لیگ برنز");
const QString ownClub = QStringLiteral("تیم من");
// GetTable takes its names from here by rank, so the order matters.
const QString clubs[] = {"موج خلیج", "شاهین البرز", "ستارگان شرق", "کویر سرخ", "بندر نو"}; // teams 2 to 6

// Wraps a value as a success in a task that is already done; the methods that use it have no wait
// and ignore their token.
template <class T>
Task<Result<T>> Ok(T value)
{
    return Done(Result<T>::Ok(std::move(value)));
}

GoalHighlight Goal(int minute, const char* side)
{
    GoalHighlight goal;
    goal.Minute = minute;
    goal.Side = QString::fromLatin1(side);
    goal.Type = QStringLiteral("goal");
    return goal;
}
}

std::vector<LeagueModel> LeagueApiDummy::Leagues() const
{
    std::vector<LeagueModel> leagues{{878, "لیگ برتر ایران", {}, "ایران", "IR", 20},
                                     {39, "لیگ برتر انگلیس", {}, "انگلستان", "GB", 20},
                                     {78, "بوندسلیگا", {}, "آلمان", "DE", 18},
                                     {135, "سری آ", {}, "ایتالیا", "IT", 20},
                                     {61, "لیگ یک فرانسه", {}, "فرانسه", "FR", 18}};
    for (LeagueModel& entry : leagues)
        entry.Logo = Logo(QString::number(entry.Id));
    return leagues;
}

// Used for the finished match, the active league and each offer, so all three show the same
// reward. The picture's file name is the pack code in lower case.
RewardBucket LeagueApiDummy::MatchReward() const
{
    const QString code = QString::fromLatin1(MATCH_REWARD_PACK);
    return {
        .Money = 80, .Packs = {{code, 1, contentUrl + "/packs/" + code.toLower() + ".png"}}, .LuckyBoxes = {{1, 1}}};
}

// Both the first-place entry in GetActiveLeague and the payout of ClaimReward, so the player, who
// stands first, gets what was promised.
RewardBucket LeagueApiDummy::Prize() const
{
    return {.Coin = 800, .Token = 10, .Packs = {{"PKG_LEAGUE_BRONZE", 3, contentUrl + "/packs/bronze.png"}}};
}

Task<PaginatedResult<LeagueModel>> LeagueApiDummy::ListLeagues(LeagueListFilter filter, CancellationToken token)
{
    const std::vector<LeagueModel> all = Leagues();
    co_await FrameLoop::Current().Delay(catalogueDelay, token);
    // Pages count from 1, and 0 or less is read as the first. With PageSize 2, page 2 drops two
    // and takes 78 and 135, page 3 holds only 61, and page 4 is empty while the total stays 5. The
    // view refers to all, so the entries are copied out before that list goes.
    auto page = all | std::views::drop(filter.PageSize * std::max(filter.Page - 1, 0)) |
                std::views::take(std::max(filter.PageSize, 0));
    co_return PaginatedResult<LeagueModel>{{page.begin(), page.end()}, int(all.size()), filter.Page, filter.PageSize};
}

Task<LeagueModel> LeagueApiDummy::GetLeague(int id, CancellationToken token)
{
    const std::vector<LeagueModel> all = Leagues();
    co_await FrameLoop::Current().Delay(catalogueDelay, token);
    const auto found = std::ranges::find(all, id, &LeagueModel::Id);
    // This read has no Result to carry an error, so an unknown id is thrown, after the same delay
    // as a hit.
    if (found == all.end())
        throw std::out_of_range("League " + std::to_string(id) + " not found");
    co_return *found;
}

Task<Result<FirstHalfPlayback>> LeagueApiDummy::PlayNext(CancellationToken)
{
    FirstHalfPlayback start;
    start.FixtureId = 1001;
    start.Week = 1;
    start.MaxSubstitutions = 5;
    start.Seed = 12345;
    start.HomeSide = QStringLiteral("left");
    start.HomeTeam.TeamKey = UserTeamKey;
    start.HomeTeam.Name = QStringLiteral("You");
    start.AwayTeam.TeamKey = QStringLiteral("cpu");
    start.AwayTeam.Name = QStringLiteral("Rivals FC");
    start.AwayTeam.FormationId = 1;
    // One goal at home, so 1-0 at the break. PlaySecondHalf builds on this score.
    start.FirstHalf = {1, 0, {Goal(23, "home")}};
    return Ok(start);
}

Task<Result<AckMatchStartResult>> LeagueApiDummy::AckMatchStart(int, CancellationToken)
{
    return Ok(AckMatchStartResult{true});
}

// Fixture and substitutions are ignored; every match ends the same way.
Task<Result<SecondHalfResult>> LeagueApiDummy::PlaySecondHalf(int, std::vector<SubstitutionRequest>, bool,
                                                              CancellationToken)
{
    SecondHalfResult end;
    // The 2-1 is the sum of both halves: 1-0 from PlayNext and 1-1 below. Changing a goal means
    // changing the half's score and this total too.
    end.Result = {1, true, QStringLiteral("Rivals FC"), 2, 1, QStringLiteral("win"), false};
    end.UserPositionChange = 1;
    end.SecondHalf = {1, 1, {Goal(58, "away"), Goal(80, "home")}};
    end.MatchReward = MatchReward();
    end.DailyReward = RewardBucket{.Coin = 50, .LuckyBoxes = {{1, 1}}};
    end.LuckyBoxIds = {DAILY_REWARD_BOX_ID};
    return Ok(end);
}

Task<Result<std::optional<ActiveLeagueStatus>>> LeagueApiDummy::GetActiveLeague(CancellationToken)
{
    // No value, yet still a success: this is how a player without a league looks to the caller.
    if (claimed || left)
        return Ok(std::optional<ActiveLeagueStatus>());
    ActiveLeagueStatus status;
    status.LeagueCode = league;
    status.CurrentWeek = 3;
    status.LeagueName = leagueName;
    status.IconUrl = Logo(league);
    // Fits the team count below: six teams that meet twice need 5 times 2, so 10 weeks.
    status.TotalWeeks = 10;
    status.RewardSpec = {{"1", Prize()}, {"2", {.Coin = 500}}, {"3", {.Coin = 400}}, {"default", {.Coin = 150}}};
    status.MatchReward = MatchReward();
    status.TeamCount = 6;
    // The player's own row, with the same key and first rank that GetTable gives him.
    RankedTeam row;
    row.Id = row.SeasonId = row.Rank = 1;
    row.TeamKey = UserTeamKey;
    row.Name = QStringLiteral("You");
    row.Strength = 80;
    status.UserRow = row;
    return Ok(std::optional(status));
}

Task<Result<std::optional<NextMatch>>> LeagueApiDummy::GetNextMatch(CancellationToken)
{
    return Ok(std::optional(NextMatch{3,
                                      true,
                                      leagueName,
                                      1,
                                      {ownClub, {}, {}, {}, 770, 1, {"W", "W", "D", "L", "W"}},
                                      {"حریف", {}, "#FFC107", "#000000", 740, 4, {"L", "D", "W", "L", "D"}}}));
}

Task<Result<TableView>> LeagueApiDummy::GetTable(CancellationToken)
{
    TableView table;
    table.LeagueCode = league;
    table.CurrentWeek = 3;
    // In order: won, drawn, lost, scored, conceded, points. Nothing is calculated, so the points
    // must be kept right by hand: 2 wins and 1 draw are 2 times 3 plus 1, so 7. The first three
    // add up to the 3 matches played.
    constexpr int results[][6] = {{3, 0, 0, 8, 2, 9}, {2, 1, 0, 6, 3, 7}, {2, 0, 1, 5, 3, 6},
                                  {1, 1, 1, 4, 4, 4}, {1, 0, 2, 3, 5, 3}, {0, 0, 3, 1, 8, 0}};
    for (int rank = 1; const auto& [won, drawn, lost, scored, conceded, points] : results)
    {
        RankedTeam row;
        row.TeamKey = rank == 1 ? UserTeamKey : QString::number(rank);
        // The first row is the player's. Rank 2 takes clubs[0] and rank 6 takes clubs[4], the last
        // name, so a seventh row needs another club first.
        row.Name = rank == 1 ? ownClub : clubs[rank - 2];
        row.Played = 3;
        row.Won = won;
        row.Drawn = drawn;
        row.Lost = lost;
        row.Gf = scored;
        row.Ga = conceded;
        row.Points = points;
        // Raises the rank for the next row, so it must stay below the lines that use the current
        // one.
        row.Rank = rank++;
        table.Standings.push_back(row);
    }
    using enum FixtureStatus;
    table.UserFixtures = {{1, Played, {ownClub, {}, 3}, {clubs[0], {}, 1}},
                          {2, Played, {clubs[1], {}, 0}, {ownClub, {}, 2}},
                          {3, Scheduled, {ownClub}, {clubs[2]}},
                          {4, Scheduled, {clubs[3]}, {ownClub}}};
    return Ok(table);
}

Task<Result<RewardBucket>> LeagueApiDummy::ClaimReward(CancellationToken)
{
    // From now on GetActiveLeague answers that there is no league.
    claimed = true;
    return Ok(Prize());
}

Task<Result<std::vector<LeagueEligibility>>> LeagueApiDummy::ListEligibleLeagues(CancellationToken)
{
    // Builds one offer with only a first-place prize. A null before gives a null prerequisite
    // code, as for bronze. Names go through UTF-8 because they are Persian, while the codes are
    // plain ASCII.
    const auto offer = [this](const char* code, const char* name, const char* before, int power, int fee,
                              RewardBucket prize) {
        LeagueEligibility league;
        league.Code = QString::fromLatin1(code);
        league.Name = QString::fromUtf8(name);
        league.PrereqLeagueCode = QString::fromLatin1(before);
        league.RequiredPower = power;
        league.EntryFee = fee;
        league.RewardSpec = {{"1", std::move(prize)}};
        league.MatchReward = MatchReward();
        league.TeamPower = 100;
        league.IconUrl = Logo(league.Code);
        league.Eligible = true;
        return league;
    };
    std::vector<LeagueEligibility> leagues{offer("bronze", "لیگ برنز", nullptr, 0, 0, {.Coin = 800}),
                                           offer("silver", "لیگ نقره", "bronze", 200, 10, {.Coin = 1200, .Token = 10}),
                                           offer("gold", "لیگ طلا", "silver", 400, 100, {.Money = 300, .Token = 40})};
    // Locks whichever offer is last, so gold has to stay at the end. It asks for a power of 400
    // against the team's 100, which fits the reason given.
    leagues.back().Eligible = false;
    leagues.back().LockReason = LeagueEligibility::PowerTooLow;
    return Ok(leagues);
}

Task<Result<LeagueJoinResult>> LeagueApiDummy::JoinLeague(QString, CancellationToken)
{
    return Ok(LeagueJoinResult{1});
}

Task<Result<LeaveLeagueResult>> LeagueApiDummy::LeaveLeague(CancellationToken)
{
    // Has the same effect on GetActiveLeague as a claimed reward.
    left = true;
    return Ok(LeaveLeagueResult{true});
}
