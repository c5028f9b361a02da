#pragma once

#include "engine/events/Event.h"
#include "simulation/match/MatchData.h"

#include <map>
#include <optional>
#include <set>
#include <vector>

/// Who had to leave the running match, by a red card or a severe injury, and in which half the server told of it.
class MatchRemovalLedger
{
public:
    void RecordHalf(int half, const std::vector<MatchMoment>& moments);
    bool IsRemoved(int cardId) const { return halfByRemovedCardId.contains(cardId); }
    /// The slots that stay empty when a half begins. A removal that is still to be watched empties none.
    std::vector<int> ExcludedUserSlotsBefore(int half, const std::vector<int>& currentXi) const;
    std::vector<int> ExcludedAiSlotsBefore(int half) const;
    /// Where the player of an incident stands now; nowhere when he has been taken off.
    std::optional<IncidentTarget> Resolve(const MatchIncident& incident, const std::vector<int>& currentXi) const;
    void Reset();

private:
    std::map<int, int> halfByRemovedCardId; // the first half that names him
    std::map<int, int> halfByRemovedAiSlot;
};

/// Which of the user's players were severely hurt, from when it was seen on the pitch.
class InMatchInjuryTracker
{
public:
    Event<int> SevereInjuryOccurred; // the card, once for each

    void ReportSevere(int cardId);
    bool IsSeverelyInjured(int cardId) const { return severe.contains(cardId); }
    void Reset() { severe.clear(); }

private:
    std::set<int> severe;
};
