/*
 * Picks a man for the next foul or lost ball among the upcoming steps and sets him moving towards
 * it ahead of time. Tick drives this: it drops the assignments of past steps, finds the contest,
 * keeps or replaces its engager and adjusts his jog. Assignments are kept by step time and answer
 * the queries about who engages. The one active jog is separate state, released whenever a tick
 * sends nobody.
 */
#include "simulation/visuals/planning/ContestAnticipator.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/visuals/MatchFieldViewer.h"
#include "simulation/visuals/MatchVisualContext.h"

#include <algorithm>

void ContestAnticipator::Tick(const SimulationStep& currentStep)
{
    // lower_bound keeps the entry of the current step itself: with entries at 10, 12 and 15 and
    // the step at 12, only 10 goes.
    assignments.erase(assignments.begin(), assignments.lower_bound(currentStep.Time));
    if (!SendSomebody(currentStep))
        ReleaseJog();
}

// Points into context.UpcomingSteps, so the result holds only until that container changes.
const SimulationStep* ContestAnticipator::UpcomingContest() const
{
    const auto found = std::ranges::find_if(context.UpcomingSteps, [](const SimulationStep& step) {
        const MatchEventPointer& event = step.LastEvent();
        return Is<FoulEvent>(event) || Is<PenaltyFoulEvent>(event) || Is<LoseBallEvent>(event) ||
               Is<InterceptedPassEvent>(event);
    });
    return found == context.UpcomingSteps.end() ? nullptr : &*found;
}

bool ContestAnticipator::SendSomebody(const SimulationStep& currentStep)
{
    const SimulationStep* contest = UpcomingContest();
    if (!context.Carrier || !contest)
        return false;
    const MatchState& state = contest->matchState;
    const bool flipped = contest->LastEvent()->ChangesPossession(); // The winners have the ball already.
    const FieldSide side = MatchStateGeometry::GetActingSide(state, !flipped);
    const QPointF center = PitchGeometry::GetZoneCenter(state.fieldZone);
    const QPointF direction = MatchStateGeometry::GetCarryDirection(state, flipped);
    const double left = context.SecondsUntil(currentStep, *contest);

    const auto known = assignments.find(contest->Time);
    PlayerPointer engager = known == assignments.end() ? nullptr : known->second.Engager;
    // An engager from an earlier tick is kept while he is still fit, rather than chosen anew each
    // time.
    if (engager && (!context.IsOnPitch(engager.get()) || engager == context.Carrier || IsInWall(engager)))
        engager = nullptr;
    const QPointF spot =
        PitchGeometry::ClampToField(center + direction * context.Physics.RoleTuning.ContestPressStandoff);
    if (!flipped)
    {
        // Who will be booked for it commits the foul.
        const PlayerPointer culprit = context.IncidentBodyAfter(*contest, side);
        if (culprit && culprit != context.Carrier && context.CanReachInTime(*culprit, center, left))
            engager = culprit;
    }
    if (!engager)
        engager = Choose(side, center, direction, contest->Time);
    if (!engager)
    {
        // Otherwise TryGetEngagerFor and IsCommitted could go on naming a man who was just found
        // unfit.
        assignments.erase(contest->Time);
        return false;
    }
    const ContestAssignment assignment{engager, spot, FrameLoop::Current().GameTime() + left};
    assignments[contest->Time] = assignment;
    // The assignment stays stored even when he isn't driven: with brains held, or at his spot
    // already, he remains the engager while Tick releases the jog.
    return !context.Field.BrainsHeld() && DriveTowards(assignment);
}

PlayerPointer ContestAnticipator::Choose(FieldSide side, QPointF center, QPointF direction, MatchTime step) const
{
    // One candidate is considered: if he is barred, nobody goes, and the next tick asks again. His
    // own entry for this same step doesn't count as being busy.
    const PlayerPointer chosen = EngagementSelector::PickInterceptor(context.Players(side), center, direction);
    const auto isBusy = [&](const auto& entry) { return entry.first != step && entry.second.Engager == chosen; };
    if (!chosen || IsInWall(chosen) || chosen == context.Carrier || std::ranges::any_of(assignments, isBusy) ||
        context.Receivers.TryGetAssignment(*chosen))
        return nullptr;
    return chosen;
}

bool ContestAnticipator::IsInWall(const PlayerPointer& player) const
{
    return std::ranges::find(context.WallMembers, player, &WallAssignment::Player) != context.WallMembers.end();
}

bool ContestAnticipator::DriveTowards(const ContestAssignment& assignment)
{
    const PlayerPointer& engager = assignment.Engager;
    const double distance = Distance(engager->Position(), assignment.Spot);
    if (distance <= context.Physics.RoleTuning.Deadzone)
        return false;
    const double left = std::max(assignment.Deadline - FrameLoop::Current().GameTime(), 0.01);
    // 12 metres with 4 seconds left ask for 3 a second; walking and running speed bound that
    // before the match speed scales it.
    const double pace =
        std::clamp(distance / left, engager->PlayerWalkSpeed(), engager->PlayerRunSpeed()) * context.MatchSpeed;
    const bool isActive = engager == activeEngager;
    // A small drift in the needed pace leaves the jog alone, so it isn't restarted every tick.
    if (isActive && activeJog.IsRunning() && std::abs(pace - activePace) <= activePace * PACE_DRIFT_TOLERANCE)
        return true;
    if (!isActive && engager->IsEngaged())
        return false;
    // Must come before the new values are set, as it clears them along with the old jog.
    ReleaseJog();
    activeEngager = engager;
    activePace = pace;
    activeJog = engager->MoveAtSpeed(assignment.Spot, pace);
    return true;
}

// Fitness is tested again here, since the carrier or the men on the pitch may have changed after
// the assignment was made.
PlayerPointer ContestAnticipator::TryGetEngagerFor(const SimulationStep& step) const
{
    const auto found = assignments.find(step.Time);
    const bool isFit = found != assignments.end() && found->second.Engager != context.Carrier &&
                       context.IsOnPitch(found->second.Engager.get());
    return isFit ? found->second.Engager : nullptr;
}

bool ContestAnticipator::IsCommitted(const PlayerAIController& player) const
{
    return std::ranges::any_of(assignments, [&](const auto& entry) { return entry.second.Engager.get() == &player; });
}

void ContestAnticipator::ReleaseJog()
{
    activeJog.Kill();
    activeEngager = nullptr;
    activePace = 0;
}
