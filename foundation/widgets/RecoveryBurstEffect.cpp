/*
 * Runs `progress` from 0 to 1 and notifies at each step; it switches itself on for the run and off
 * at its end.
 */
#include "foundation/widgets/RecoveryBurstEffect.h"

void RecoveryBurstEffect::Play(double start, double end)
{
    from = start;
    to = end;
    Q_EMIT rangeChanged();
    Play();
}

void RecoveryBurstEffect::Play()
{
    tween.Kill();
    // A burst restarted midway begins at 0 again.
    SetProgress(0);
    SetActive(true);
    tween = Tween::Float(0, 1, duration, [this](double now) { SetProgress(now); })
                .SetEase(QEasingCurve::Linear)
                .OnComplete([this] { Stop(); })
                .SetLink(this);
}

void RecoveryBurstEffect::Stop()
{
    tween.Kill();
    SetProgress(0);
    SetActive(false);
}

void RecoveryBurstEffect::OnDisabled()
{
    tween.Kill();
    SetProgress(0);
}

void RecoveryBurstEffect::SetProgress(double value)
{
    progress = value;
    Q_EMIT progressChanged();
}
