/*
 * Turns step counts into a percentage, pulling values out of range back to the nearest limit.
 */
#include "foundation/progress/StartupProgress.h"

#include <algorithm>

// With 4 steps, 1 completed and half of the next, a step is 25 and Percent is 25 * 1.5 = 37.5.
// Without steps it stays 0.
StartupProgress::StartupProgress(int totalSteps, int completedSteps, float partialStepFraction)
    : TotalSteps(std::max(totalSteps, 0)),
      CompletedSteps(std::clamp(completedSteps, 0, TotalSteps)),
      StepPercent(TotalSteps < 1 ? 0.0f : 100.0f / float(TotalSteps)),
      Percent(
          std::clamp(StepPercent * (float(CompletedSteps) + std::clamp(partialStepFraction, 0.0f, 1.0f)), 0.0f, 100.0f))
{
}
