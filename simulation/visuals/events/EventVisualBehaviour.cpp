/*
 * Offers the helpers that event visuals share, for timing a restart, placing the carrier at the
 * ball and choosing a shot's speed, and the table that leads from an event's type to the function
 * that plays it. A caller passes the event to GetFor and gets something it can call in every case,
 * since a type without an entry receives a function that finishes at once.
 */
#include "simulation/visuals/events/EventVisualBehaviour.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

// Divides the window into moving and then holding, which together make up the whole. A window of 3
// and a multiplier of 3 give 1 and 2. If the way needs longer, the move grows at the cost of the
// hold, up to its greatest share. A negative window gives two zeros, and a multiplier below 1
// counts as 1.
std::pair<double, double> EventVisualBehaviour::SplitRestartWindow(const MatchVisualContext& context,
                                                                   double positioningWindow,
                                                                   double requiredMoveDuration)
{
    const double window = std::max(positioningWindow, 0.0);
    double move = window / std::max(double(context.Physics.RestartHoldMultiplier), 1.0);
    if (move < requiredMoveDuration)
        move = std::min(requiredMoveDuration, MAX_RESTART_MOVE_SHARE * window);
    return {move, window - move};
}

// He stops on the side of the ball from which he comes, so he need not walk around it. With the
// ball at x = 10, the man at 0 and a hold distance of 1, he stands at 9. If he is already on the
// ball, the fallback direction decides.
QPointF EventVisualBehaviour::CarrierHoldPoint(const PlayerPointer& carrier, QPointF ballSpot,
                                               QPointF fallbackDirection, const MatchVisualContext& context)
{
    const QPointF toBall = ballSpot - carrier->Position();
    const QPointF direction = Length(toBall) < 0.01 ? Unit(fallbackDirection) : Unit(toBall);
    // Nobody leaves the pitch for it, least of all a goalkeeper who has just saved.
    return PitchGeometry::ClampToField(ballSpot -
                                       direction * PlayerAIController::HoldDistance(context.Physics.BallCarryOverlap));
}

double EventVisualBehaviour::RollShotSpeed(const MatchVisualContext& context)
{
    // The lower bound is at least 0 and the upper at least the lower, so the range stays valid for
    // odd settings: 20 and 15 give 20.
    const double least = std::max(double(context.Physics.MinBallShootSpeed), 0.0);
    return context.Random.Range(least, std::max(double(context.Physics.MaxBallShootSpeed), least)) * context.MatchSpeed;
}

EventVisualBehaviourRegistry::Behaviour EventVisualBehaviourRegistry::GetFor(const MatchEvent& event)
{
    // Built at the first call and shared afterwards. Both kinds of foul have the same visual, as
    // do cards and injuries.
    static const std::unordered_map<std::type_index, Behaviour> behaviours{
        {typeid(PassForwardEvent), PassVisualBehaviour::Play},
        {typeid(PassBackwardEvent), PassVisualBehaviour::Play},
        {typeid(PassHorizontalEvent), PassVisualBehaviour::Play},
        {typeid(DribbleForwardEvent), DribbleVisualBehaviour::Play},
        {typeid(DribbleBackwardEvent), DribbleVisualBehaviour::Play},
        {typeid(DribbleHorizontalEvent), DribbleVisualBehaviour::Play},
        {typeid(LoseBallEvent), LoseBallVisualBehaviour::Play},
        {typeid(InterceptedPassEvent), InterceptedPassVisualBehaviour::Play},
        {typeid(ShootEvent), ShootVisualBehaviour::Play},
        {typeid(GoalEvent), GoalVisualBehaviour::Play},
        {typeid(SaveEvent), SaveVisualBehaviour::Play},
        {typeid(FoulEvent), FoulVisualBehaviour::Play},
        {typeid(FreeKickEvent), FreeKickVisualBehaviour::Play},
        {typeid(PenaltyFoulEvent), FoulVisualBehaviour::Play},
        {typeid(PenaltyKickEvent), PenaltyKickVisualBehaviour::Play},
        {typeid(OffsideEvent), OffsideVisualBehaviour::Play},
        {typeid(OutEvent), OutVisualBehaviour::Play},
        {typeid(GoalKickOutEvent), GoalKickOutVisualBehaviour::Play},
        {typeid(CornerEvent), CornerVisualBehaviour::Play},
        {typeid(YellowCardEvent), IncidentVisualBehaviour::Play},
        {typeid(RedCardEvent), IncidentVisualBehaviour::Play},
        {typeid(InjuryEvent), IncidentVisualBehaviour::Play},
    };
    // Looks up the exact dynamic type; a class derived from a listed one needs an entry of its
    // own.
    const auto found = behaviours.find(typeid(event));
    return found == behaviours.end() ? [](MatchVisualContext&, SimulationStep, CancellationToken) { return Done(); }
                                     : found->second;
}
