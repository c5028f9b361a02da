#pragma once

#include "localserver/core/Procedures.h"

/// What quests can ask for.
enum class Deed
{
    JoinLeague,
    PlayMatch,
    WinMatch,
    ScoreGoal,
    OpenPack,
    ChangeLineUp,
    RankUp,
};

/// Tasks in chains, each with a prize. Features tell what a player has really done; nobody else counts.
class Quests
{
public:
    static void Count(Call& call, Deed deed, int times = 1);
    /// What the match that was just counted brings on top; null once the day's prizes are gone.
    static Json GrantMatchPrize(Call& call);
};
