/*
 * Keeps which men each side has lost, so that a coming half can be set up with the right gaps.
 * Removals are read from a half's moments and stored with the half that names them; the user's men
 * go by card, the others by slot. Severe injuries are kept apart and announced by an event.
 */
#include "services/match/MatchRemovals.h"

#include <algorithm>

void MatchRemovalLedger::RecordHalf(int half, const std::vector<MatchMoment>& moments)
{
    for (const MatchMoment& moment : moments)
    {
        if (!moment.Incident)
            continue;
        const MatchIncident& incident = *moment.Incident;
        const std::optional<int>& who = incident.IsUserSide ? incident.CardId : incident.SlotIndex;
        if (!incident.RemovesPlayer() || !who)
            continue;
        auto& removed = incident.IsUserSide ? halfByRemovedCardId : halfByRemovedAiSlot;
        // emplace leaves an existing entry alone, so min does the correcting: half 2 recorded
        // first and half 1 later gives 1, and the other order stays at 1.
        const auto entry = removed.emplace(*who, half).first;
        entry->second = std::min(entry->second, half);
    }
}

std::vector<int> MatchRemovalLedger::ExcludedUserSlotsBefore(int half, const std::vector<int>& currentXi) const
{
    std::vector<int> slots;
    // The card is looked up where it stands now, so a replaced man leaves no gap. Removed in half
    // 1, he counts before half 2.
    for (int slot = 0; slot < int(currentXi.size()); ++slot)
        if (const auto removed = halfByRemovedCardId.find(currentXi[std::size_t(slot)]);
            removed != halfByRemovedCardId.end() && removed->second < half)
            slots.push_back(slot);
    return slots;
}

std::vector<int> MatchRemovalLedger::ExcludedAiSlotsBefore(int half) const
{
    std::vector<int> slots;
    for (const auto& [slot, removedIn] : halfByRemovedAiSlot)
        if (removedIn < half)
            slots.push_back(slot);
    return slots;
}

std::optional<IncidentTarget> MatchRemovalLedger::Resolve(const MatchIncident& incident,
                                                          const std::vector<int>& currentXi) const
{
    if (!incident.IsUserSide)
        return incident.SlotIndex ? std::optional(IncidentTarget{incident.Side, *incident.SlotIndex}) : std::nullopt;
    const auto place = incident.CardId ? std::ranges::find(currentXi, *incident.CardId) : currentXi.end();
    if (place == currentXi.end())
        return {};
    return IncidentTarget{incident.Side, int(place - currentXi.begin())};
}

void MatchRemovalLedger::Reset()
{
    halfByRemovedCardId.clear();
    halfByRemovedAiSlot.clear();
}

void InMatchInjuryTracker::ReportSevere(int cardId)
{
    // The card is in the set before the event goes out, so a listener that asks finds him injured.
    if (cardId != 0 && severe.insert(cardId).second)
        SevereInjuryOccurred.Raise(cardId);
}
