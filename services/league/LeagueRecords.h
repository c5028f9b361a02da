/*
 * Holds the plain records in which a league, its table, its fixtures and its offers are exchanged
 * with the server. A record that is mapped carries a static Fields() list, which ties each wire
 * name to a member pointer; a new member has to be added there as well to be part of the mapping.
 * ActiveLeagueStatus says which league the player is in, NextMatch and TableView add the match to
 * come and the standings, and LeagueEligibility describes what else could be joined. The defaults
 * describe a record that nothing has filled yet.
 */
#pragma once

#include "services/currency/RewardBucket.h"

#include <map>
#include <string>

// The numbers are written out, so reordering the names does not change them.
enum class LeagueStatus
{
    Active = 0,
    Finished = 1, // the prize waits
};
// Chosen by the enum's type; the argument's value is ignored. The values run from 0 without gaps,
// so 0 to LastOf covers them all, and a value added at the end has to be returned here too.
constexpr LeagueStatus LastOf(LeagueStatus)
{
    return LeagueStatus::Finished;
}
enum class FixtureStatus
{
    Scheduled = 0,
    FirstHalf = 1,
    Played = 2,
};
// The same rule as for LeagueStatus: the range is 0 to 2, and a state added after Played must
// replace it here.
constexpr FixtureStatus LastOf(FixtureStatus)
{
    return FixtureStatus::Played;
}
/// What the screens show the player's league as.
enum class LeagueDisplayState
{
    // NoLeague takes 0, so the others stand one higher than in LeagueStatus: 1 is Finished there
    // but Active here. Translate between the two by name, not by a cast.
    NoLeague = 0,
    Active = 1,
    Finished = 2,
};

/// The player's own club in fixtures and tables. Other keys name the computer's teams.
inline const QString UserTeamKey = QStringLiteral("USER");

/// A season's prizes by final rank: "1", "2", and "default" for all ranks without their own.
using RewardSpec = std::map<std::string, RewardBucket>;

/// A row of a league's table.
struct RankedTeam
{
    int Id = 0;
    int SeasonId = 0;
    QString TeamKey;
    QString Name;
    QString LogoUrl;
    int Strength = 0;
    int Played = 0;
    int Won = 0;
    int Drawn = 0;
    int Lost = 0;
    int Gf = 0; // goals for
    int Ga = 0; // goals against
    int Points = 0;
    // Read from the reply, not worked out here from points and goals; 0 is a row that was not
    // filled.
    int Rank = 0;
    // Goes by the key and not by the name, so a computer's team with the same name as the club is
    // not taken for it.
    bool IsUser() const { return TeamKey == UserTeamKey; }

    static constexpr auto Fields()
    {
        using T = RankedTeam;
        // These wire names are in snake_case, such as season_id, unlike the camelCase of the other
        // records here.
        return FieldList(Field("id", &T::Id), Field("season_id", &T::SeasonId), Field("team_key", &T::TeamKey),
                         Field("name", &T::Name), Field("logo_url", &T::LogoUrl), Field("strength", &T::Strength),
                         Field("played", &T::Played), Field("won", &T::Won), Field("drawn", &T::Drawn),
                         Field("lost", &T::Lost), Field("gf", &T::Gf), Field("ga", &T::Ga), Field("points", &T::Points),
                         Field("rank", &T::Rank));
    }
};

/// The league that the player is in.
struct ActiveLeagueStatus
{
    QString LeagueCode;
    // A default-built record reads as Active, so having no league is told by an empty optional
    // around the record and not by a value within it.
    LeagueStatus Status = LeagueStatus::Active;
    int CurrentWeek = 0;
    QString LeagueName;
    QString IconUrl;
    QString SmallIconUrl;
    QString WhiteIconUrl;
    int TotalWeeks = 0;
    ::RewardSpec RewardSpec;
    std::optional<RewardBucket> MatchReward; // of each match
    int TeamCount = 0;
    // May be absent even when there is a league: test it before use.
    std::optional<RankedTeam> UserRow;

    static constexpr auto Fields()
    {
        using S = ActiveLeagueStatus;
        return FieldList(Field("leagueCode", &S::LeagueCode), Field("status", &S::Status),
                         Field("currentWeek", &S::CurrentWeek), Field("leagueName", &S::LeagueName),
                         Field("iconUrl", &S::IconUrl), Field("smallIconUrl", &S::SmallIconUrl),
                         Field("whiteIconUrl", &S::WhiteIconUrl), Field("totalWeeks", &S::TotalWeeks),
                         Field("rewardSpec", &S::RewardSpec), Field("matchReward", &S::MatchReward),
                         Field("teamCount", &S::TeamCount), Field("userRow", &S::UserRow));
    }
};

/// One side of the next match.
struct MatchTeam
{
    QString Name;
    QString LogoUrl;
    QString PrimaryColorHex;
    QString SecondaryColorHex;
    int Strength = 0;
    int Rank = 0;
    std::vector<QString> RecentForm; // "W", "D", "L"

    static constexpr auto Fields()
    {
        using T = MatchTeam;
        return FieldList(Field("name", &T::Name), Field("logoUrl", &T::LogoUrl),
                         Field("primaryColorHex", &T::PrimaryColorHex),
                         Field("secondaryColorHex", &T::SecondaryColorHex), Field("strength", &T::Strength),
                         Field("rank", &T::Rank), Field("recentForm", &T::RecentForm));
    }
};
// The user's coming match. Home and Away are the two sides as they meet on the pitch, and IsHome
// says which of them is his.
struct NextMatch
{
    int Week = 0;
    bool IsHome = false;
    QString LeagueName;
    int EnergyCost = 0;
    MatchTeam Home;
    MatchTeam Away;

    // With IsHome false the user is Away, so Home is the opponent. The reference points into this
    // record and is good only as long as the record lives.
    const MatchTeam& Opponent() const { return IsHome ? Away : Home; }
    /// Ranks, strengths and the price change while a match is waited for.
    bool IsSameFixture(const NextMatch& other) const
    {
        // There is no fixture id in this record, so week, league and opponent stand in for one.
        // IsHome itself is not compared: the same opponent in the same week and league counts as
        // the same fixture even with the sides swapped.
        return Week == other.Week && LeagueName == other.LeagueName && Opponent().Name == other.Opponent().Name;
    }

    static constexpr auto Fields()
    {
        using M = NextMatch;
        return FieldList(Field("week", &M::Week), Field("isHome", &M::IsHome), Field("leagueName", &M::LeagueName),
                         Field("energyCost", &M::EnergyCost), Field("home", &M::Home), Field("away", &M::Away));
    }
};

struct FixtureSide
{
    QString Name;
    QString LogoUrl;
    // An optional keeps a side that scored 0 apart from one that has not played.
    std::optional<int> Goals; // none until it is played
    static constexpr auto Fields()
    {
        return FieldList(Field("name", &FixtureSide::Name), Field("logoUrl", &FixtureSide::LogoUrl),
                         Field("goals", &FixtureSide::Goals));
    }
};
struct UserFixture
{
    int Week = 0;
    FixtureStatus Status = FixtureStatus::Scheduled;
    FixtureSide Home;
    FixtureSide Away;
    static constexpr auto Fields()
    {
        using F = UserFixture;
        return FieldList(Field("week", &F::Week), Field("status", &F::Status), Field("home", &F::Home),
                         Field("away", &F::Away));
    }
};
// Two views of one season: Standings has the teams' rows, UserFixtures only the user's own
// matches.
struct TableView
{
    QString LeagueCode;
    LeagueStatus Status = LeagueStatus::Active;
    int CurrentWeek = 0;
    std::vector<RankedTeam> Standings;
    std::vector<UserFixture> UserFixtures; // the whole season's

    static constexpr auto Fields()
    {
        using T = TableView;
        return FieldList(Field("leagueCode", &T::LeagueCode), Field("status", &T::Status),
                         Field("currentWeek", &T::CurrentWeek), Field("standings", &T::Standings),
                         Field("userFixtures", &T::UserFixtures));
    }
};

/// A league on offer, and whether this player may join it.
struct LeagueEligibility
{
    // Static, so it belongs to no single offer and is not in Fields(): it is a text to compare
    // with, not one that is sent along.
    static inline const QString PowerTooLow = QStringLiteral("power");

    QString Code;
    QString Name;
    int RequiredPower = 0;    // 0 or less: none
    QString PrereqLeagueCode; // to be played first
    ::RewardSpec RewardSpec;
    std::optional<RewardBucket> MatchReward;
    QString IconUrl;
    QString SmallIconUrl;
    QString WhiteIconUrl;
    int EntryFee = 0; // in money; below 1: free
    int TeamPower = 0;
    // Taken from the reply; nothing here derives it from RequiredPower, TeamPower or the league to
    // be played first. It starts false, so an offer that was not filled in does not read as open.
    bool Eligible = false;
    QString LockReason;

    static constexpr auto Fields()
    {
        using L = LeagueEligibility;
        return FieldList(Field("code", &L::Code), Field("name", &L::Name), Field("requiredPower", &L::RequiredPower),
                         Field("prereqLeagueCode", &L::PrereqLeagueCode), Field("rewardSpec", &L::RewardSpec),
                         Field("matchReward", &L::MatchReward), Field("iconUrl", &L::IconUrl),
                         Field("smallIconUrl", &L::SmallIconUrl), Field("whiteIconUrl", &L::WhiteIconUrl),
                         Field("entryFee", &L::EntryFee), Field("teamPower", &L::TeamPower),
                         Field("eligible", &L::Eligible), Field("lockReason", &L::LockReason));
    }
};

struct LeagueJoinResult
{
    int SeasonId = 0;
    static constexpr auto Fields() { return FieldList(Field("seasonId", &LeagueJoinResult::SeasonId)); }
};
struct LeaveLeagueResult
{
    bool Left = false;
    static constexpr auto Fields() { return FieldList(Field("left", &LeaveLeagueResult::Left)); }
};

/// A real competition of the catalogue. No server serves these yet.
struct LeagueModel
{
    int Id = 0;
    QString Name;
    QString Logo;
    QString Country;
    QString CountryId; // two letters
    int ClubCount = 0;
    static constexpr auto Fields()
    {
        using L = LeagueModel;
        return FieldList(Field("id", &L::Id), Field("name", &L::Name), Field("logo", &L::Logo),
                         Field("country", &L::Country), Field("countryId", &L::CountryId),
                         Field("clubCount", &L::ClubCount));
    }
};
// Has no Fields(), as it is handed to ListLeagues as an argument. Left as built, it asks for page
// 1 with 20 entries.
struct LeagueListFilter
{
    int Page = 1;
    int PageSize = 20;
};
