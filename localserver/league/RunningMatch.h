#pragma once

#include "engine/json/Json.h"
#include "engine/random/Random.h"

#include <optional>
#include <vector>

/// How many goals a team scores in one half. `chance` in [0, 1): with the same luck a stronger team never scores less.
int GoalsInHalf(double chance, double own, double other);

/// What the server decides of a match. The game plays the football in between.
enum class Happening
{
    Goal,
    YellowCard,
    RedCard,
    SevereInjury, // he leaves the pitch
    MinorInjury,  // he plays on
};
constexpr Happening LastOf(Happening)
{
    return Happening::MinorInjury;
}

struct Highlight
{
    int minute;
    bool isOwn; // of the player's team
    Happening kind;
    int who; // a card of the player's, or a slot of the other team
};

struct Substitution
{
    int out = 0;
    int in = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("outCardId", &Substitution::out), Field("inCardId", &Substitution::in));
    }
};

/// A player's match on its way from stop to stop. Its luck lies in one number, drawn before it begins: who leaves a
/// lost match and starts it again meets the same one.
class RunningMatch
{
public:
    static constexpr int maxSubstitutions = 5;
    static constexpr int halfTime = 45;
    static constexpr int fullTime = 90;
    static constexpr int fewestMen = 7; // with fewer the match is lost
    static constexpr int goalsOfForfeit = 3;

    enum class Where
    {
        Bench,
        Pitch,
        Hurt, // had to leave, and may still be replaced
        Gone,
    };
    friend constexpr Where LastOf(Where) { return Where::Gone; }
    /// One of the player's cards, as it was at kick-off.
    struct Man
    {
        int card = 0;
        Where where = Where::Bench;
        int slot = -1;
        bool canPlay = true;
        std::vector<int> worth; // by slot
        int cameOn = 0;
        int minutes = 0;
        int goals = 0;
        int assists = 0;
        int conceded = 0;
        int yellowCards = 0;
        int redCards = 0;
        int injury = 0; // 1 minor, 2 severe
        bool HasPlayed() const { return slot >= 0; }
        static constexpr auto Fields()
        {
            return FieldList(Field("card", &Man::card), Field("where", &Man::where), Field("slot", &Man::slot),
                             Field("canPlay", &Man::canPlay), Field("worth", &Man::worth),
                             Field("cameOn", &Man::cameOn), Field("minutes", &Man::minutes),
                             Field("goals", &Man::goals), Field("assists", &Man::assists),
                             Field("conceded", &Man::conceded), Field("yellow", &Man::yellowCards),
                             Field("red", &Man::redCards), Field("injury", &Man::injury));
        }
    };

    /// All changes or, when one is not allowed, none.
    bool Substitute(const std::vector<Substitution>& changes);
    /// Up to the next stop. It stops early when a man is hurt and somebody could come on for him, and ends when too few
    /// are left to play on.
    std::vector<Highlight> PlayOn();
    bool IsOver() const { return isForfeit || minute == fullTime; }

    // Set before it begins.
    qint64 luck = 0;
    std::vector<Man> men;
    std::vector<int> lines;      // of the own formation, by slot: 0 the goalkeeper, 3 the strikers
    std::vector<int> otherLines; // of the other team's
    int otherStrength = 0;
    int strictness = 0; // for tests: so many more are sent off in each half
    int injuries = 0;   // for tests: so many more are badly hurt in each half

    // What has happened.
    bool isForfeit = false;
    int minute = 0; // of the last stop
    int goals = 0;
    int otherGoals = 0;
    int substitutions = 0;

private:
    struct Planned
    {
        int minute = 0;
        bool isOwn = false;
        Happening kind = Happening::Goal;
        double chance = 0; // decides whom it meets, of those who are there by then
        static constexpr auto Fields()
        {
            return FieldList(Field("minute", &Planned::minute), Field("isOwn", &Planned::isOwn),
                             Field("kind", &Planned::kind), Field("chance", &Planned::chance));
        }
    };
    void PlanHalf();
    std::optional<int> MeetOwn(const Planned& event);
    std::optional<int> MeetOther(const Planned& event);
    bool CanReplace() const;
    void GiveUpIfTooFew(int now);
    Man* Find(int card);

    std::vector<Planned> ahead;
    std::vector<int> otherBooked;
    std::vector<int> otherGone;

public:
    static constexpr auto Fields()
    {
        using M = RunningMatch;
        return FieldList(Field("luck", &M::luck), Field("men", &M::men), Field("lines", &M::lines),
                         Field("otherLines", &M::otherLines), Field("otherStrength", &M::otherStrength),
                         Field("strictness", &M::strictness), Field("injuries", &M::injuries),
                         Field("isForfeit", &M::isForfeit), Field("minute", &M::minute), Field("goals", &M::goals),
                         Field("otherGoals", &M::otherGoals), Field("substitutions", &M::substitutions),
                         Field("ahead", &M::ahead), Field("otherBooked", &M::otherBooked),
                         Field("otherGone", &M::otherGone));
    }
};
