/*
 * Keeps two small groups around the ball carrier, supporters from his own side and markers from
 * the other. Tick runs the same Rebuild for both, each with its own tuning. IsEligible leaves out
 * men whom the receiver or contest planning has claimed, so the groups reflect what those two hold
 * when Tick is called.
 */
#include "simulation/visuals/planning/SupportSelector.h"

#include "simulation/visuals/MatchVisualContext.h"

#include <algorithm>

void SupportSelector::Tick()
{
    // Everything below reads the carrier through his pointer, so it must not be reached without
    // one.
    if (!context.IsOnPitch(context.Carrier.get()))
    {
        supporters.clear();
        markers.clear();
        return;
    }
    const FieldSide side = context.Carrier->Side();
    const RoleBehaviourTuning& tuning = context.Physics.RoleTuning;
    Rebuild(supporters, context.Players(side), tuning.Support);
    Rebuild(markers, context.Players(PitchGeometry::Opposite(side)), tuning.Marking);
}

bool SupportSelector::IsSupporting(const PlayerAIController& player) const
{
    const auto isHe = [&](const PlayerPointer& member) { return member.get() == &player; };
    return std::ranges::any_of(supporters, isHe) || std::ranges::any_of(markers, isHe);
}

bool SupportSelector::IsEligible(const PlayerPointer& player) const
{
    return player != context.Carrier && player->Role() != PlayerRole::Goalkeeper &&
           !context.Receivers.TryGetAssignment(*player) && !context.Contests.IsCommitted(*player);
}

void SupportSelector::Rebuild(PlayerList& members, const PlayerList& team, const SupportGroupParams& group) const
{
    const QPointF origin = context.Carrier->Position();
    const auto distance = [&](const PlayerPointer& player) { return Distance(player->Position(), origin); };
    const auto isIn = [](const PlayerList& list, const PlayerPointer& player) {
        return std::ranges::find(list, player) != list.end();
    };
    // A member stays until he passes DropRadius, even if somebody else is nearer by now. This
    // keeps the groups from changing with every small move.
    std::erase_if(members, [&](const PlayerPointer& member) {
        return !isIn(team, member) || !IsEligible(member) || distance(member) > group.DropRadius;
    });
    if (members.size() > std::size_t(group.Count))
        members.resize(std::size_t(group.Count));
    if (members.size() == std::size_t(group.Count))
        return;

    PlayerList candidates;
    std::ranges::copy_if(team, std::back_inserter(candidates),
                         [&](const PlayerPointer& player) { return IsEligible(player) && !isIn(members, player); });
    std::ranges::stable_sort(candidates, {}, distance);
    // First those who are free and leave each other room, then anybody.
    for (const bool isStrict : {true, false})
        for (const PlayerPointer& candidate : candidates)
        {
            // Ends both passes as soon as the group is full.
            if (members.size() >= std::size_t(group.Count))
                return;
            const auto isTooNear = [&](const PlayerPointer& member) {
                return Distance(member->Position(), candidate->Position()) < group.Spacing;
            };
            // Say two are wanted, Spacing is 5 and the nearest two candidates stand 2 apart. The
            // strict pass takes the first and skips the second for a free man further off; only if
            // there is none does the second pass take him. That pass sees the whole list again,
            // hence the check for members.
            if (!isIn(members, candidate) &&
                !(isStrict && (candidate->IsEngaged() || std::ranges::any_of(members, isTooNear))))
                members.push_back(candidate);
        }
}
