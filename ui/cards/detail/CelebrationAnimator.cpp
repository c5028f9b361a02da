/*
 * Plays the particles and the leaps of one rank-up and ends when its own sequence has finished.
 */
#include "ui/cards/detail/CelebrationAnimator.h"

Task<> PlayerCardDetailCelebrationAnimator::PlayRankUpAsync(bool isMaxRank, CancellationToken token)
{
    // Stops the earlier leaps first, or they would go on writing the scale that is reset below.
    sequence.Kill();
    // One that was cut off has left them in mid-leap.
    for (QQuickItem* target :
         {bannerPunchTarget, progressRankNumberTarget, lastLevelRankNumberTarget, levelBadgePunchTarget})
        target->setScale(1);
    rankBurstParticles->play();
    Q_EMIT celebrated();
    const auto punch = [this](QQuickItem* target) {
        return Tween::PunchScale(target, burstPunchStrength, burstPunchDuration,
                                 {.vibration = burstPunchVibrato, .elasticity = 0.6});
    };
    // A local handle, because a later call replaces the member while this one still waits for its
    // own end.
    Sequence own;
    own.Insert(0, punch(bannerPunchTarget))
        .Insert(0, punch(isMaxRank ? lastLevelRankNumberTarget : progressRankNumberTarget))
        .Insert(levelBadgePunchDelay, punch(levelBadgePunchTarget))
        .SetLink(this);
    sequence = own;
    const Subscription ending = token.Register([own]() mutable { own.Complete(); });
    co_await own.Finished();
}
