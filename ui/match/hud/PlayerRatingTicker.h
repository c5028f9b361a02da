#pragma once

#include "engine/random/Random.h"
#include "simulation/data/MatchState.h"
#include "simulation/data/MatchTime.h"

#include <QPointer>

#include <map>
#include <optional>
#include <set>
#include <vector>

namespace Hud {
class PlayerElement;
}

/// Lets every rating begin at 5 and come to what the server has given, in small steps at moments of chance, as if it
/// followed the play.
class PlayerRatingTicker
{
public:
    static constexpr int StartRating = 5;
    static constexpr double DoubleStepChance = 0.3;

    /// A man of either side. The same number can mean one of each.
    struct Man
    {
        Possession Side = Possession::Home;
        int Id = 0;
        auto operator<=>(const Man&) const = default;
    };

    explicit PlayerRatingTicker(IRandom& random) : random(random) {}

    void Reset();
    /// The row shows him from now on.
    void Bind(const Man& man, int target, Hud::PlayerElement* element);
    void BeginHalf(MatchTime halfStartTime, MatchTime halfEndTime);
    void OnClockChanged(MatchTime currentTime);
    /// His next rise comes at once.
    void Boost(const Man& man);
    /// Ratings stay where they are.
    void EndHalf();
    /// Every rating is what it was to become.
    void CompleteAll();
    void Remove(const Man& man) { entries.erase(man); }
    /// In between, the rows of one side are bound anew: whoever of it is left out is forgotten.
    void BeginRebind(Possession side);
    void EndRebind();

private:
    struct Checkpoint
    {
        MatchTime time;
        int step;
    };
    struct Entry
    {
        int Current = StartRating;
        int Target = StartRating;
        QPointer<Hud::PlayerElement> Element;
        std::vector<Checkpoint> Checkpoints; // in the order of their times
    };
    void ScheduleEntry(Entry& entry, MatchTime windowStart, MatchTime windowEnd);
    static void ApplyStep(Entry& entry, int step);

    IRandom& random;
    std::map<Man, Entry> entries;
    std::set<Man> seenThisRebind;
    std::optional<Possession> rebinding;
    bool halfActive = false;
    MatchTime halfEndTime{};
    MatchTime lastKnownTime{};
};
