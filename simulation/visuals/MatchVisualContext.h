#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "simulation/data/SimulationStep.h"
#include "simulation/match/IMatchFieldViewer.h"
#include "simulation/visuals/BallManager.h"
#include "simulation/visuals/TeamPositioningManager.h"
#include "simulation/visuals/brains/PlayerBrainContext.h"
#include "simulation/visuals/planning/ContestAnticipator.h"
#include "simulation/visuals/planning/DefensiveWallPlanner.h"
#include "simulation/visuals/planning/EngagementSelector.h"
#include "simulation/visuals/planning/OffsideLinePlanner.h"
#include "simulation/visuals/planning/ReceiverAnticipator.h"
#include "simulation/visuals/planning/SupportSelector.h"

class GoalOverlayGate;
class MatchFieldViewer;
class PlayerSpeedMonitor;

/// What everything on the pitch shares during a half.
struct MatchVisualContext
{
    MatchVisualContext(MatchFieldViewer& field, const SimulationPhysicsConfig& physics,
                       GoalOverlayGate& goalOverlayGate, IRandom& random, IRestLogger& logger);
    ~MatchVisualContext();

    MatchFieldViewer& Field;
    const SimulationPhysicsConfig& Physics;
    ::GoalOverlayGate& GoalOverlayGate;
    IRandom& Random; // looks only: the match never reads it
    IRestLogger& Logger;
    bool LogOffside = false;
    std::unique_ptr<PlayerSpeedMonitor> SpeedMonitor; // only while speeds are watched
    IncidentSlotResolver SlotResolver;

    // The step that is being shown.
    double StepBegan = 0;           // game time
    double StepDuration = 0;        // seconds until the next one
    double MatchSpeed = 1;          // on the screen, everything runs this much faster than its nominal speed
    double PlaybackTimeDivisor = 1; // match seconds a second
    std::vector<SimulationStep> UpcomingSteps;
    MatchEventPointer PreviousEvent;

    PlayerPointer Carrier; // has the ball, or it is on its way to him
    std::vector<WallAssignment> WallMembers;
    /// Animations that have not ended. It outlives the pitch, as they do by a frame.
    std::shared_ptr<int> OpenRuns = std::make_shared<int>(0);
    PlayerPointer InSpotlight; // The referee deals with him.
    std::optional<PitchFrame::Celebration> Celebration;

    PlayerBrainContext Brains;
    BallManager Ball;
    TeamPositioningManager LeftTeam;
    TeamPositioningManager RightTeam;
    ReceiverAnticipator Receivers;
    ContestAnticipator Contests;
    SupportSelector Support;
    OffsideLinePlanner OffsideLines;

    TeamPositioningManager& Team(FieldSide side) { return side == FieldSide::Left ? LeftTeam : RightTeam; }
    const PlayerList& Players(FieldSide side) const
    {
        return (side == FieldSide::Left ? LeftTeam : RightTeam).Players();
    }
    double RunSpeed() const { return double(Physics.PlayerRunSpeed) * MatchSpeed; }

    /// On the screen.
    double SecondsUntil(const SimulationStep& currentStep, const SimulationStep& step) const;
    /// The man whom a card or an injury concerns, if he is on the pitch.
    PlayerPointer TryResolveIncident(const SimulationStep& step) const;
    bool IsOnPitch(const PlayerAIController* player) const;
    bool CanReachInTime(const PlayerAIController& player, QPointF spot, double seconds) const;
    /// The man of that side who is booked, sent off or hurt right after a foul.
    PlayerPointer IncidentBodyAfter(const SimulationStep& foulStep, FieldSide side) const;
    /// The man of that side who will be fouled and hurt with this pass still at his feet.
    PlayerPointer FouledInjuryBodyBefore(const SimulationStep& passStep, FieldSide side) const;
};
