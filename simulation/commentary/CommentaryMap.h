#pragma once

#include "engine/json/Json.h"

#include <QString>

#include <map>
#include <vector>

enum class CommentaryEventType
{
    Pass = 0,
    Dribble = 1,
    Shoot = 2,
    Save = 3,
    LoseBall = 4,
    Goal = 5,
    Foul = 6,
    FreeKick = 7,
    Corner = 8,
    Out = 9,
    GoalKick = 10,
    KickOff = 11,
};

/// Parts of the pitch, counted from the goal of the side with the ball.
enum class FieldArea
{
    OwnBox = 0,
    DefensiveThird = 1,
    MiddleThird = 2,
    FinalThird = 3,
    OpponentBox = 4,
};

/// The sentences of the commentary, from assets/data/Commentary/CommentaryMap.json. They are written for the side that
/// has the ball after the event: that side is <owningTeam>, and <owner> is one of its players.
class CommentaryMap
{
public:
    explicit CommentaryMap(const Json& data);
    static CommentaryMap Load();

    /// Empty when there are none.
    const std::vector<QString>& GetTemplates(CommentaryEventType type) const;
    QString GetAreaName(FieldArea area) const;

private:
    std::map<QString, std::vector<QString>> templates; // by the type's name
    std::map<QString, QString> areaNames;
};
