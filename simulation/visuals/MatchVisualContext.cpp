/*
 * Holds the state shared by all parts of the pitch and answers questions about the steps ahead.
 * Incidents are resolved to a man through the slot resolver and the team at the end he defends in
 * that step. The look-ahead methods build on this and read UpcomingSteps, which they expect in
 * order of time. Where no man fits, the answer is null.
 */
#include "simulation/visuals/MatchVisualContext.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/visuals/show/PlayerSpeedMonitor.h"

#include <algorithm>

// Members are built in the order of their declaration: Brains has to stand before the two teams,
// which receive it. The helpers given *this get a context that is still under construction.
MatchVisualContext::MatchVisualContext(MatchFieldViewer& field, const SimulationPhysicsConfig& physics,
                                       ::GoalOverlayGate& goalOverlayGate, IRandom& random, IRestLogger& logger)
    : Field(field),
      Physics(physics),
      GoalOverlayGate(goalOverlayGate),
      Random(random),
      Logger(logger),
      Brains(*this),
      LeftTeam(FieldSide::Left, Brains),
      RightTeam(FieldSide::Right, Brains),
      Receivers(*this),
      Contests(*this),
      Support(*this),
      OffsideLines(*this)
{
}

// Defined here because the unique_ptr needs the complete PlayerSpeedMonitor, which the header only
// declares.
MatchVisualContext::~MatchVisualContext() = default;

double MatchVisualContext::SecondsUntil(const SimulationStep& currentStep, const SimulationStep& step) const
{
    // With a divisor of 10, a step 30 match seconds ahead is 3 seconds away. A step in the past
    // gives 0, and the lower bound avoids a division by zero.
    return std::max(ToSeconds(step.Time - currentStep.Time), 0.0) / std::max(PlaybackTimeDivisor, 0.0001);
}

PlayerPointer MatchVisualContext::TryResolveIncident(const SimulationStep& step) const
{
    const std::optional<IncidentTarget> target =
        step.HighlightId && SlotResolver ? SlotResolver(*step.HighlightId) : std::nullopt;
    if (!target)
        return nullptr;
    // The ends are read from this step's own state, as a team may defend the other one in another
    // step.
    const FieldSide side = MatchStateGeometry::SideOf(step.matchState, target->Team);
    return (side == FieldSide::Left ? LeftTeam : RightTeam).FindBySlot(target->Slot);
}

bool MatchVisualContext::IsOnPitch(const PlayerAIController* player) const
{
    // Only addresses are compared; the man behind the pointer is not read.
    const auto isHe = [&](const PlayerPointer& other) { return other.get() == player; };
    return player && (std::ranges::any_of(LeftTeam.Players(), isHe) || std::ranges::any_of(RightTeam.Players(), isHe));
}

bool MatchVisualContext::CanReachInTime(const PlayerAIController& player, QPointF spot, double seconds) const
{
    return Distance(player.Position(), spot) <= RunSpeed() * seconds;
}

PlayerPointer MatchVisualContext::IncidentBodyAfter(const SimulationStep& foulStep, FieldSide side) const
{
    // Steps at the very time of the foul are passed over. Only the first later one counts, so any
    // other event in between means null.
    const auto next =
        std::ranges::find_if(UpcomingSteps, [&](const SimulationStep& step) { return step.Time > foulStep.Time; });
    if (next == UpcomingSteps.end() || !Is<IncidentEvent>(next->LastEvent()))
        return nullptr;
    const PlayerPointer body = TryResolveIncident(*next);
    return body && body->Side() == side ? body : nullptr;
}

PlayerPointer MatchVisualContext::FouledInjuryBodyBefore(const SimulationStep& passStep, FieldSide side) const
{
    for (auto step = UpcomingSteps.begin(); step != UpcomingSteps.end(); ++step)
    {
        const MatchEventPointer& event = step->LastEvent();
        if (step->Time <= passStep.Time || !event)
            continue;
        if (Is<FoulEvent>(event))
        {
            // The first foul after the pass decides: the injury must be the very next entry, or
            // the search ends with null.
            const auto next = step + 1;
            if (next == UpcomingSteps.end() || !Is<InjuryEvent>(next->LastEvent()))
                return nullptr;
            const PlayerPointer body = TryResolveIncident(*next);
            return body && body->Side() == side ? body : nullptr;
        }
        // From here on the ball is no longer at the same man's feet, so a later foul would not
        // concern this pass.
        if (event->ReceiverMustReachBall() || event->ChangesPossession())
            return nullptr;
    }
    return nullptr;
}
