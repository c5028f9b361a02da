#pragma once

#include "simulation/data/RoleBehaviourTuning.h"

/// What the engine and the pitch share about distances and speeds. Metres, seconds, metres a second.
struct SimulationPhysicsConfig
{
    float FieldWidth = 105; // along the columns, from goal to goal
    float FieldHeight = 68;
    float PlayerRunSpeed = 6;
    float PlayerWalkSpeed = 1.8f;
    float BallPassSpeed = 30;
    float MinBallShootSpeed = 20;
    float MaxBallShootSpeed = 40;
    float InteractionDuration = 2; // something short on the spot
    float ContestDuration = 4;     // a duel for the ball
    float RestartHoldMultiplier = 3;
    float SendOffDuration = 12;
    float PenaltyAreaDepthFraction = 0.75f; // of the fouls in front of the goal, how many give a penalty
    float PenaltyGoalShare = 0.08f;         // of the goals, how many come from a penalty
    float BallCarryOverlap = 0.5f;
    float BallDribbleTouchDistance = 5;
    float BallDribbleKickSpeed = 3;
    float BallReachCatchUpFraction = 0.25f;
    float ReceiverPassRingMin = 3;
    float ReceiverPassRingMax = 8;
    /// A chain is built on a clock this many times shorter than the match clock and stretched afterwards: on the match
    /// clock every event lasts that many times longer than on the pitch.
    float DurationScale = 10;
    RoleBehaviourTuning RoleTuning;
};
