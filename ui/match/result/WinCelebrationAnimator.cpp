/*
 * Runs the show of a won match as a few independent timelines over the same items. Enabling stops
 * what still runs, sets the start values and then builds the opening, the thinning of the paper
 * and the gleam; the opening itself starts the sway of the beams once their sweep is over.
 * Disabling stops them all and sets the resting values. The gleam and the paper rate reach the
 * page as properties with a signal, the rest is written straight to the items.
 */
#include "ui/match/result/WinCelebrationAnimator.h"

namespace {
constexpr double splashStartScale = 1.8;
constexpr double splashInDuration = 0.4;
constexpr double scoreInAt = 0.35;
constexpr double scoreInDuration = 0.35;
constexpr double matchRewardInAt = 0.45;
constexpr double flashPeakAlpha = 0.5;
constexpr double flashOutDuration = 0.45;
constexpr double raysPeakAlpha = 0.45;
constexpr double raysAmbientAlpha = 0.22;
constexpr double raysStartScale = 0.5;
constexpr double raysInDuration = 0.5;
constexpr double beamPeakAlpha = 0.4;
constexpr double beamAmbientAlpha = 0.18;
constexpr double beamSweepFrom = 10; // degrees, away from the middle
constexpr double beamSweepTo = -30;
constexpr double beamSweepDuration = 1.1;
constexpr double beamSwayAngle = 8;
constexpr double beamSwayDuration = 3;
constexpr double ambientAt = 1.8;
constexpr double ambientBlendDuration = 0.8;
constexpr double ambientRateScale = 0.08;
constexpr double shineDuration = 0.6;
constexpr double shineRepeatDelay = 3.5;
// The way begins before 0 and ends after 1, so the gleam enters and leaves beyond the ends of the
// word.
constexpr double SHINE_FROM = -0.3;
constexpr double SHINE_TO = 1.3;
}

void WinCelebrationAnimator::OnEnabled()
{
    // This comes first, or a tween of the last showing could write over the start values set
    // below.
    KillTweens();
    SetShine(SHINE_FROM);
    SetAmbientRate(1);
    splash->setScale(splashStartScale);
    splash->setOpacity(0);
    score->setScale(0);
    matchReward->setScale(0);
    flash->setOpacity(0);
    rays->setScale(raysStartScale);
    rays->setRotation(0);
    rays->setOpacity(0);
    opener->play();

    const Ease back = Ease::OutBack();
    // The flash begins at 0.4, just when the splash has reached its size, and is gone at 0.9. The
    // rays are at their peak from 0.6 and sink to the ambient light at 1.8.
    opening = Sequence();
    opening.Insert(0, Tween::Opacity(splash, 1, 0.15))
        .Insert(0, Tween::Scale(splash, 1, splashInDuration).SetEase(back))
        .Insert(scoreInAt, Tween::Scale(score, 1, scoreInDuration).SetEase(back))
        .Insert(matchRewardInAt, Tween::Scale(matchReward, 1, scoreInDuration).SetEase(back))
        .Insert(splashInDuration, Tween::Opacity(flash, flashPeakAlpha, 0.05))
        .Insert(splashInDuration + 0.05, Tween::Opacity(flash, 0, flashOutDuration))
        .Insert(0.1, Tween::Opacity(rays, raysPeakAlpha, raysInDuration))
        .Insert(0.1, Tween::Scale(rays, 1, raysInDuration).SetEase(back))
        .Insert(ambientAt, Tween::Opacity(rays, raysAmbientAlpha, ambientBlendDuration))
        .InsertCallback(beamSweepDuration + 0.1, [this] { StartSway(); })
        .SetLink(this);
    // The side mirrors the angles: the left beam turns from 10 to -30, the right one from -10 to
    // 30.
    for (const auto& [beam, side] : {std::pair(leftBeam, 1), std::pair(rightBeam, -1)})
    {
        beam->setRotation(beamSweepFrom * side);
        beam->setOpacity(0);
        opening.Insert(0.1, Tween::Opacity(beam, beamPeakAlpha, 0.2))
            .Insert(0.1, Tween::Rotation(beam, beamSweepTo * side, beamSweepDuration).SetEase(QEasingCurve::OutSine))
            .Insert(ambientAt, Tween::Opacity(beam, beamAmbientAlpha, ambientBlendDuration));
    }
    thinning =
        Tween::Float(1, ambientRateScale, ambientBlendDuration, [this](const double& rate) { SetAmbientRate(rate); })
            .SetDelay(ambientAt)
            .SetLink(this);
    gleam = Sequence();
    gleam.AppendInterval(splashInDuration)
        .Append(Tween::Float(SHINE_FROM, SHINE_TO, shineDuration, [this](const double& place) { SetShine(place); })
                    .SetEase(QEasingCurve::InOutSine))
        .AppendInterval(shineRepeatDelay)
        .SetLoops(0)
        .SetLink(this);
}

void WinCelebrationAnimator::StartSway()
{
    // The sweep began at 0.1 and took 1.1, so this is called at 1.2. From there the left beam
    // sways between -30 and -22, the right one between 30 and 22.
    for (const auto& [beam, side] : {std::pair(leftBeam, 1), std::pair(rightBeam, -1)})
        sway.push_back(Tween::Rotation(beam, (beamSweepTo + beamSwayAngle) * side, beamSwayDuration)
                           .SetEase(QEasingCurve::InOutSine)
                           .SetLoops(0, LoopKind::BackAndForth)
                           .SetLink(this));
}

void WinCelebrationAnimator::OnDisabled()
{
    KillTweens();
    SetShine(SHINE_FROM);
    SetAmbientRate(1);
    for (QQuickItem* item : {splash, score, matchReward})
        item->setScale(1);
    splash->setOpacity(1);
    for (QQuickItem* light : {flash, rays, leftBeam, rightBeam})
        light->setOpacity(0);
}

void WinCelebrationAnimator::KillTweens()
{
    opening.Kill();
    gleam.Kill();
    thinning.Kill();
    for (Tween& tween : sway)
        tween.Kill();
    // The next showing fills the list anew.
    sway.clear();
}

void WinCelebrationAnimator::SetShine(double value)
{
    shineProgress = value;
    Q_EMIT shineMoved();
}

void WinCelebrationAnimator::SetAmbientRate(double value)
{
    ambientRate = value;
    Q_EMIT ambientRateChanged();
}
