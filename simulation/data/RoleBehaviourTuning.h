/*
 * Holds the numbers for movement off the ball as plain data with defaults and no logic. Defenders,
 * midfielders and attackers each have two sets of anchor values, one for defending and one for
 * attacking, and two further sets describe the groups around the ball carrier. A default-built
 * RoleBehaviourTuning is therefore complete.
 */
#pragma once

/// How far a disc lets itself be pulled from its spot in the formation. Distances in metres.
struct AnchorFollowParams
{
    // Both pulls are set between 0.1 and 0.5 below, as plain factors and not in metres.
    float BallPullDepth = 0;
    float BallPullLateral = 0;
    float ForwardBias = 0;
    // A switch goes with the distance that follows it: where a set below turns one on, it also
    // gives that distance. Fields that a set leaves out stay zero or false.
    bool UseGoalSideClamp = false;
    float GoalSideCushion = 0;
    bool HasDepthFloor = false;
    float DepthFloorFromOwnGoal = 0;
    float MaxRadiusFromAnchor = 0;
    bool UseOffsideClamp = false;
    float OffsideCushion = 0;
    float LineStepUp = 0;
};

/// The few discs that help the ball carrier, or mark him.
struct SupportGroupParams
{
    // The two groups below are filled by position, so a change in the order of these fields would
    // silently move their values.
    int Count = 0;
    float DropRadius = 0;
    float Spacing = 0;
    float LeashMultiplier = 0;
    float MinDistance = 0;
    float MaxDistance = 0;
};

/// Every constant of how the discs move while they don't have the ball. Seconds and metres.
struct RoleBehaviourTuning
{
    float ReEvaluationInterval = 0.6f;
    float ReEvaluationJitter = 0.4f;
    float Deadzone = 0.75f;
    float OffBallBallGap = 0.5f;
    float EngageGraceSeconds = 0.1f;
    float ContestPressStandoff = 5;
    float ReceiverBallPull = 0.12f;
    float ReceiverDriftRadius = 3;
    // Has to stay below the maximum that follows, or the goalkeeper's range would be empty.
    float GkMinDistanceFromGoal = 1.5f;
    float GkMaxDistanceFromGoal = 12;
    float GkGoalHalfWidth = 3.7f;

    // Named values must follow the order in which the struct declares its fields, or the code
    // won't compile. This is the one set with a LineStepUp.
    AnchorFollowParams DefenderDefending{.BallPullDepth = 0.45f,
                                         .BallPullLateral = 0.35f,
                                         .UseGoalSideClamp = true,
                                         .GoalSideCushion = 2,
                                         .MaxRadiusFromAnchor = 20,
                                         .LineStepUp = 1};
    // Compared with defending, the pulls are weaker, the bias is 8 metres forward and the
    // goal-side cushion grows from 2 to 6. The offside clamp is on in all three attacking sets and
    // in no defending one.
    AnchorFollowParams DefenderAttacking{.BallPullDepth = 0.35f,
                                         .BallPullLateral = 0.25f,
                                         .ForwardBias = 8,
                                         .UseGoalSideClamp = true,
                                         .GoalSideCushion = 6,
                                         .MaxRadiusFromAnchor = 18,
                                         .UseOffsideClamp = true,
                                         .OffsideCushion = 1.5f};
    // The only negative bias: midfielders shift by -3 without the ball and by 6 with it, a
    // difference of 9 metres.
    AnchorFollowParams MidfielderDefending{.BallPullDepth = 0.5f,
                                           .BallPullLateral = 0.45f,
                                           .ForwardBias = -3,
                                           .UseGoalSideClamp = true,
                                           .GoalSideCushion = 1,
                                           .MaxRadiusFromAnchor = 22};
    // No goal-side clamp here, unlike the defenders' attacking set.
    AnchorFollowParams MidfielderAttacking{.BallPullDepth = 0.5f,
                                           .BallPullLateral = 0.4f,
                                           .ForwardBias = 6,
                                           .MaxRadiusFromAnchor = 22,
                                           .UseOffsideClamp = true,
                                           .OffsideCushion = 1.5f};
    // The only set with a depth floor. It also has the weakest depth pull, 0.1, and the smallest
    // radius, 15 metres.
    AnchorFollowParams AttackerDefending{.BallPullDepth = 0.1f,
                                         .BallPullLateral = 0.3f,
                                         .HasDepthFloor = true,
                                         .DepthFloorFromOwnGoal = 45,
                                         .MaxRadiusFromAnchor = 15};
    AnchorFollowParams AttackerAttacking{.BallPullDepth = 0.3f,
                                         .BallPullLateral = 0.35f,
                                         .ForwardBias = 10,
                                         .MaxRadiusFromAnchor = 20,
                                         .UseOffsideClamp = true,
                                         .OffsideCushion = 1.5f};

    float OffsideEligibilityTolerance = 1;
    float OffsideRunMargin = 3;
    // In order: 3 discs, drop radius 18, spacing 6, leash multiplier 1.8, and distances from 6 to
    // 12. Marking has as many discs but is tighter in every other value.
    SupportGroupParams Support{3, 18, 6, 1.8f, 6, 12};
    SupportGroupParams Marking{3, 16, 5, 1.6f, 5, 11};
};
