/*
 * Moves each player's shown rating from its start towards its target in small steps spread at
 * random over a half. Bind records the target and the row, BeginHalf draws the checkpoints, and
 * OnClockChanged plays those whose time has come. Entries outlive their rows, so a rating goes on
 * moving while nobody shows it. CompleteAll jumps over whatever is left.
 */
#include "ui/match/hud/PlayerRatingTicker.h"

#include "ui/match/hud/PlayerElement.h"

#include <algorithm>

void PlayerRatingTicker::Reset()
{
    entries.clear();
    halfActive = false;
}

void PlayerRatingTicker::Bind(const Man& man, int target, Hud::PlayerElement* element)
{
    const auto [found, isNew] = entries.try_emplace(man);
    Entry& entry = found->second;
    for (auto& [other, his] : entries)
        if (his.Element == element)
            his.Element = nullptr; // The row has shown another man.
    // An unchanged target keeps its checkpoints, so binding a row again does not reshuffle steps
    // already drawn. A new one spreads its steps over the rest of the half.
    const bool isChanged = isNew || entry.Target != target;
    entry.Target = target;
    entry.Element = element;
    if (element)
        element->SetRating(entry.Current);
    if (isChanged && halfActive)
        ScheduleEntry(entry, lastKnownTime, halfEndTime);
    if (rebinding)
        seenThisRebind.insert(man);
}

// Replaces the entry's checkpoints with steps that add up to the whole distance: from 5 to 8 they
// may be 2 and 1, or three of 1. An empty window leaves none.
void PlayerRatingTicker::ScheduleEntry(Entry& entry, MatchTime windowStart, MatchTime windowEnd)
{
    entry.Checkpoints.clear();
    int left = std::abs(entry.Target - entry.Current);
    if (left == 0 || windowEnd <= windowStart)
        return;
    std::vector<MatchTime> times;
    std::vector<int> steps;
    while (left > 0)
    {
        steps.push_back(left > 1 && random.Chance(DoubleStepChance) ? 2 : 1);
        left -= steps.back();
        times.push_back(MatchSeconds(random.Range(ToSeconds(windowStart), ToSeconds(windowEnd))));
    }
    // Only the times are sorted; since they are drawn independently of the steps, pairing them by
    // index is enough.
    std::ranges::sort(times);
    for (std::size_t i = 0; i < steps.size(); ++i)
        entry.Checkpoints.push_back({times[i], steps[i]});
}

void PlayerRatingTicker::BeginHalf(MatchTime start, MatchTime end)
{
    halfActive = true;
    halfEndTime = end;
    lastKnownTime = start;
    for (auto& [man, entry] : entries)
        ScheduleEntry(entry, start, end);
}

void PlayerRatingTicker::OnClockChanged(MatchTime currentTime)
{
    lastKnownTime = currentTime;
    if (!halfActive)
        return;
    // A clock that jumps ahead plays every step it has passed, in order.
    for (auto& [man, entry] : entries)
        while (!entry.Checkpoints.empty() && entry.Checkpoints.front().time <= currentTime)
        {
            ApplyStep(entry, entry.Checkpoints.front().step);
            entry.Checkpoints.erase(entry.Checkpoints.begin());
        }
}

void PlayerRatingTicker::ApplyStep(Entry& entry, int step)
{
    const bool rises = entry.Current < entry.Target;
    // Keeps a step from passing the target: at 7 with target 8, a step of 2 becomes 1.
    step = std::min(step, std::abs(entry.Target - entry.Current));
    entry.Current += rises ? step : -step;
    if (!entry.Element || step == 0)
        return;
    if (rises)
        entry.Element->AnimateRatingIncrease(entry.Current);
    else
        entry.Element->AnimateRatingDecrease(entry.Current);
}

// Takes the next checkpoint early instead of adding one, so the final rating stays the same.
// Falling or finished ratings are left alone.
void PlayerRatingTicker::Boost(const Man& man)
{
    const auto found = entries.find(man);
    if (found == entries.end())
        return;
    Entry& entry = found->second;
    if (entry.Current >= entry.Target || entry.Checkpoints.empty())
        return;
    const int step = entry.Checkpoints.front().step;
    entry.Checkpoints.erase(entry.Checkpoints.begin());
    ApplyStep(entry, step);
}

void PlayerRatingTicker::EndHalf()
{
    halfActive = false;
    for (auto& [man, entry] : entries)
        entry.Checkpoints.clear();
}

void PlayerRatingTicker::CompleteAll()
{
    EndHalf();
    for (auto& [man, entry] : entries)
    {
        if (entry.Current == entry.Target)
            continue;
        entry.Current = entry.Target;
        if (entry.Element)
            entry.Element->SetRating(entry.Current);
    }
}

void PlayerRatingTicker::BeginRebind(Possession side)
{
    rebinding = side;
    seenThisRebind.clear();
}

void PlayerRatingTicker::EndRebind()
{
    // If nobody was bound since BeginRebind, nobody is forgotten.
    if (!seenThisRebind.empty())
        std::erase_if(entries, [this](const auto& entry) {
            return entry.first.Side == rebinding && !seenThisRebind.contains(entry.first);
        });
    rebinding.reset();
}
