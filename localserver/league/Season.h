#pragma once

#include "localserver/league/Opponent.h"

/// Teams of a season have numbers: 0 is the player's own, the others are clubs of the catalogue.
struct Fixture
{
    qint64 id;
    int week;
    int home;
    int away;
    std::optional<int> homeGoals; // none until it is played
    std::optional<int> awayGoals;
    bool isBegun;
    bool IsPlayed() const { return homeGoals.has_value(); }
    bool IsOwn() const { return home == 0 || away == 0; }
    bool Has(int team) const { return home == team || away == team; }
    /// Whom the player meets in it.
    int Rival() const { return home == 0 ? away : home; }
};

struct TableRow
{
    int team;
    int played = 0;
    int won = 0;
    int drawn = 0;
    int lost = 0;
    int goals = 0;
    int against = 0;
    int Points() const { return won * 3 + drawn; }
};

/// One league played through by one player: each meets each twice. The table follows from the results.
class Season
{
public:
    static constexpr int teamCount = 6;
    static constexpr int weekCount = (teamCount - 1) * 2;
    enum class State
    {
        Active = 0,
        Finished = 1, // its prize waits
        Claimed = 2,
        Left = 3,
    };

    /// The season that the caller is in, active or finished.
    static std::optional<Season> Of(Call& call);
    /// The same; refuses a caller without one.
    static Season Need(Call& call);
    static Season Start(Call& call, int league);

    /// The first is the leader.
    std::vector<TableRow> Table() const;
    int RankOf(int team) const;
    /// The player's next match; null after the last.
    const Fixture* Next() const;
    int CurrentWeek() const;
    /// "W", "D", "L": the last five, the newest at the end.
    Json FormOf(int team) const;
    /// Of any team but the player's own.
    const Opponent& ClubOf(int team) const { return Opponent::Of(clubs.at(std::size_t(team - 1))); }
    /// Enters the player's result and decides the week's other matches.
    void Finish(Call& call, const Fixture& own, int homeGoals, int awayGoals);
    void Turn(Call& call, State next);

    qint64 id;
    int league; // index in the catalogue
    State state;
    std::vector<int> clubs; // of teams 1 and up
    std::vector<Fixture> fixtures;

private:
    static Season Read(Call& call, const Row& row);
    void Enter(Call& call, Fixture& fixture, int homeGoals, int awayGoals);
};
