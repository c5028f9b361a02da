#pragma once

#include "localserver/league/Season.h"
#include "localserver/world/Club.h"

/// A team of a season as it is shown: the caller's own, or a club.
struct TeamFace
{
    TeamFace(Call& call, const Season& season, const ClubFace& own, int team);
    QString key;
    QString name;
    QString logoUrl;
    QString firstColor;
    QString secondColor;
    int formation;
    int strength;
};

/// The table's rows, the leader first.
Json Standings(Call& call, const Season& season, const ClubFace& own);
/// What each match of a league brings, as `Rewards` takes it.
Json MatchRewardOf(int league);
/// 0 for those whose players tire instead.
int EnergyCostOfMatch(Call& call);
