#pragma once

#include <QString>

#include <optional>
#include <vector>

/// What the server tells of those who play at the same moment. The match engine has other types of the same names.
namespace Realtime {
struct UserPresence
{
    QString UserId;
    QString SessionId;
    QString Username;
    bool Persistence = false;
    QString Status;
};

struct Match
{
    QString MatchId;
    QString Token;
    bool Authoritative = false;
    QString Label;
    int Size = 0;
    std::vector<UserPresence> Presences;
    std::optional<UserPresence> Self;
};

struct MatchList
{
    std::vector<Match> Matches;
};
}
