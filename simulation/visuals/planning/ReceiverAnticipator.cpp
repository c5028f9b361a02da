/*
 * Plans ahead who receives each coming pass and where. Tick goes through the upcoming steps and
 * keeps one assignment per step time, which the two lookups then read. It relies on the offside
 * lines and the carrier in the context as they stand at that moment. A spot is rolled once and
 * then kept, while the man may be replaced and the deadline is renewed on every Tick.
 */
#include "simulation/visuals/planning/ReceiverAnticipator.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/events/MatchEvent.h"
#include "simulation/visuals/MatchVisualContext.h"

#include <algorithm>

void ReceiverAnticipator::Tick(const SimulationStep& currentStep)
{
    // Drops only what lies before the current step; its own assignment can still be looked up.
    assignments.erase(assignments.begin(), assignments.lower_bound(currentStep.Time));
    for (const SimulationStep& step : context.UpcomingSteps)
    {
        const MatchEventPointer& event = step.LastEvent();
        if (!event || !event->ReceiverMustReachBall())
            continue;
        const bool startsOffside = event->ReceiverStartsOffside();
        const double left = context.SecondsUntil(currentStep, step);
        const auto known = assignments.find(step.Time);
        const FieldSide side = MatchStateGeometry::GetActingSide(step.matchState, event->ChangesPossession());
        // Checked again on every Tick, as a man chosen earlier may since have left the pitch, got
        // the ball or strayed offside. Being engaged doesn't cost him the pass; that matters only
        // in Choose.
        const auto mayReceive = [&](const PlayerPointer& player) {
            return player && context.IsOnPitch(player.get()) && player != context.Carrier &&
                   (startsOffside || !IsOffside(side, *player));
        };
        PlayerPointer receiver = known == assignments.end() ? nullptr : known->second.Receiver;
        // Whoever takes over takes over the spot, too.
        const QPointF spot = known == assignments.end() ? RollSpot(step, startsOffside) : known->second.Spot;
        // Who will be fouled and hurt had the ball just before, also when that comes out only after the pass was
        // planned for another.
        const PlayerPointer victim = context.FouledInjuryBodyBefore(step, side);
        // The victim displaces a receiver who was already chosen, unless he is himself down for
        // another step.
        if (mayReceive(victim) && IsFree(victim, step.Time))
            receiver = victim;
        else if (!mayReceive(receiver))
            receiver = Choose(step, spot, startsOffside);
        if (receiver)
            assignments[step.Time] = {receiver, spot, FrameLoop::Current().GameTime() + left, startsOffside};
        else
            assignments.erase(step.Time);
    }
}

const ReceiverAssignment* ReceiverAnticipator::TryGetAssignment(const PlayerAIController& player) const
{
    // The map is sorted by time, so a man with several passes gets the earliest. The pointer leads
    // into the map and is good only until that entry is erased.
    for (const auto& [time, assignment] : assignments)
        if (assignment.Receiver.get() == &player)
            return &assignment;
    return nullptr;
}

PlayerPointer ReceiverAnticipator::TryGetReceiverFor(const SimulationStep& step) const
{
    const auto found = assignments.find(step.Time);
    return found != assignments.end() && context.IsOnPitch(found->second.Receiver.get()) ? found->second.Receiver
                                                                                         : nullptr;
}

bool ReceiverAnticipator::IsOffside(FieldSide ownSide, const PlayerAIController& player) const
{
    return context.OffsideLines.IsBeyond(ownSide, player.Position(),
                                         context.Physics.RoleTuning.OffsideEligibilityTolerance);
}

QPointF ReceiverAnticipator::RollSpot(const SimulationStep& step, bool startsOffside) const
{
    const QSizeF zone = PitchGeometry::ZoneSize();
    // A zone of 20 by 16 gives 5 and 4 to each side, so the spot falls in the middle 10 by 8.
    const QPointF reach(SPOT_INSET * zone.width(), SPOT_INSET * zone.height());
    const QPointF center = PitchGeometry::GetZoneCenter(step.matchState.fieldZone);
    const QPointF spot = PitchGeometry::RandomPointIn({center - reach, center + reach}, context.Random);
    const FieldSide side = MatchStateGeometry::GetActingSide(step.matchState, step.LastEvent()->ChangesPossession());
    const double line = context.OffsideLines.GetLineDepth(side);
    if (!std::isfinite(line))
        return spot;
    const QPointF forward = PitchGeometry::AttackDirection(side);
    const double depth = QPointF::dotProduct(spot, forward);
    const RoleBehaviourTuning& tuning = context.Physics.RoleTuning;
    // Moves the spot along the direction of attack only. With the line at 30, a margin of 1.5 and
    // a tolerance of 0.5, a spot at depth 32 stays there for an offside start and otherwise goes
    // back to 29.5.
    const double wanted = startsOffside ? std::max(depth, line + tuning.OffsideRunMargin)
                                        : std::min(depth, line - tuning.OffsideEligibilityTolerance);
    return spot + forward * (wanted - depth);
}

bool ReceiverAnticipator::IsFree(const PlayerPointer& player, MatchTime forStep) const
{
    return player != context.Carrier && std::ranges::none_of(assignments, [&](const auto& entry) {
               // The step's own entry is left out, or its present receiver would count as taken.
               return entry.first != forStep && entry.second.Receiver == player;
           });
}

PlayerPointer ReceiverAnticipator::Choose(const SimulationStep& step, QPointF spot, bool startsOffside) const
{
    const FieldSide side = MatchStateGeometry::GetActingSide(step.matchState, step.LastEvent()->ChangesPossession());
    PlayerList candidates;
    std::ranges::copy_if(context.Players(side), std::back_inserter(candidates), [&](const PlayerPointer& player) {
        return !player->IsEngaged() && IsFree(player, step.Time) && (startsOffside || !IsOffside(side, *player));
    });
    // Goalkeepers are passed over by default. Null when no candidate is left.
    return EngagementSelector::PickNearest(candidates, spot);
}
