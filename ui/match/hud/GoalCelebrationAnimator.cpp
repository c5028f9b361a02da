#include "ui/match/hud/GoalCelebrationAnimator.h"

void GoalCelebrationAnimator::Inject(MatchOrchestrator& match)
{
    orchestrator = &match;
    goals = match.GoalScored.Subscribe([this](const MatchGoal& goal) { HandleGoalScored(goal); });
}

void GoalCelebrationAnimator::HandleGoalScored(const MatchGoal& goal)
{
    if (orchestrator->IsSkipping())
    {
        Stop();
        RestoreRestState();
    }
    else if ((goal.Team == Possession::Home) != orchestrator->UserIsHome())
        PlayCalm();
    else
        PlayCelebration(goal.Scorer.get());
}

const GoalCelebrationPalette& GoalCelebrationAnimator::PaletteFor(const MatchPlayer* scorer) const
{
    if (!scorer)
        return *fallbackPalette;
    const CardTier tier = CardTiers::Of(scorer->Overall);
    return tier == CardTier::Gold ? *goldPalette : tier == CardTier::Silver ? *silverPalette : *bronzePalette;
}

void GoalCelebrationAnimator::ApplyPalette(const GoalCelebrationPalette& palette)
{
    glow = palette.Glow;
    Q_EMIT paletteChanged();
    const QVariant embersColors = QVariant::fromValue(QList<QColor>{palette.Light, palette.Glow, palette.Deep});
    sparks->setProperty("colors", embersColors);
    embers->setProperty("colors", embersColors);
    tickerTape->setProperty("colors",
                            QVariant::fromValue(QList<QColor>{QColor(Qt::white), palette.Light, palette.Deep}));
}

void GoalCelebrationAnimator::Stop()
{
    sequence.Kill();
    StopParticles();
}

void GoalCelebrationAnimator::HideEffects()
{
    for (QQuickItem* light : {flash, shockwave, rays, leftBeam, rightBeam, darkness})
        light->setOpacity(0);
    for (QQuickItem* item : {popupRoot, homeScore, awayScore})
        item->setScale(1);
}

void GoalCelebrationAnimator::RestoreRestState()
{
    HideEffects();
    for (QQuickItem* item : {cardRoot, messageRoot})
    {
        item->setScale(1);
        item->setRotation(0);
        item->setOpacity(1);
    }
    SetShine(SHINE_FROM);
    SetCelebrated(0);
}

void GoalCelebrationAnimator::PlayParticles()
{
    for (SparkField* field : {sparks, embers, tickerTape})
    {
        field->SetActive(true);
        field->play();
    }
}

void GoalCelebrationAnimator::StopParticles()
{
    for (SparkField* field : {sparks, embers, tickerTape})
        field->SetActive(false);
}

void GoalCelebrationAnimator::PlayCelebration(const MatchPlayer* scorer)
{
    Stop();
    HideEffects();
    ApplyPalette(PaletteFor(scorer));
    SetCelebrated(orchestrator->UserIsHome() ? 1 : -1);
    cardRoot->setScale(cardStartScale);
    cardRoot->setRotation(cardTiltKick);
    cardRoot->setOpacity(0);
    messageRoot->setScale(messageStartScale);
    messageRoot->setRotation(messageRotationKick);
    messageRoot->setOpacity(0);
    shockwave->setScale(shockwaveStartScale);
    shockwave->setOpacity(0);
    rays->setScale(raysStartScale);
    rays->setRotation(0);
    SetShine(SHINE_FROM);

    const Ease back = QEasingCurve::OutBack;
    BeginSequence();
    sequence.InsertCallback(0, [this] { PlayParticles(); })
        .Insert(0, Tween::Opacity(flash, flashPeakAlpha, flashInDuration))
        .Insert(flashInDuration, Tween::Opacity(flash, 0, flashOutDuration).SetEase(QEasingCurve::OutQuad))
        .Insert(0, Tween::Scale(shockwave, shockwaveEndScale, shockwaveDuration).SetEase(QEasingCurve::OutCubic))
        .Insert(0, Tween::Float(shockwavePeakAlpha, 0, shockwaveDuration,
                                [this](double alpha) { shockwave->setOpacity(alpha); })
                       .SetEase(QEasingCurve::InQuad))
        .Insert(0, Tween::PunchScale(orchestrator->UserIsHome() ? homeScore : awayScore, scorePunch, scorePunchDuration,
                                     {.vibration = 6, .elasticity = 0.5}))
        .Insert(0, Tween::Opacity(cardRoot, 1, 0.12))
        .Insert(0, Tween::Scale(cardRoot, 1, cardInDuration).SetEase(back))
        .Insert(0, Tween::Rotation(cardRoot, 0, cardInDuration + 0.1).SetEase(back))
        .Insert(raysInAt, Tween::Opacity(rays, raysPeakAlpha, raysInDuration))
        .Insert(raysInAt, Tween::Scale(rays, 1, raysInDuration).SetEase(back))
        .Insert(0, Tween::Rotation(rays, -(exitAt + exitDuration) * raysSpinSpeed, exitAt + exitDuration)
                       .SetEase(QEasingCurve::Linear))
        .Insert(exitAt, Tween::Opacity(rays, 0, exitDuration))
        .InsertCallback(exitAt, [this] { SetCelebrated(0); });
    for (const auto& [beam, side] : {std::pair(leftBeam, 1), std::pair(rightBeam, -1)})
    {
        beam->setRotation(beamSweepFrom * side);
        sequence.Insert(raysInAt, Tween::Opacity(beam, beamPeakAlpha, 0.15))
            .Insert(raysInAt,
                    Tween::Rotation(beam, beamSweepTo * side, beamSweepDuration).SetEase(QEasingCurve::OutSine))
            .Insert(raysInAt + beamSweepDuration - 0.3, Tween::Opacity(beam, 0, 0.4));
    }
    const double messageStands = messageInAt + messageInDuration;
    sequence.Insert(messageInAt, Tween::Opacity(messageRoot, 1, messageInDuration * 0.6))
        .Insert(messageInAt, Tween::Scale(messageRoot, 1, messageInDuration).SetEase(back))
        .Insert(messageInAt, Tween::Rotation(messageRoot, 0, messageInDuration).SetEase(back))
        .Insert(messageStands,
                Tween::PunchScale(popupRoot, popupPunch, popupPunchDuration, {.vibration = 8, .elasticity = 0.6}))
        .Insert(messageStands, Tween::Float(SHINE_FROM, SHINE_TO, shineDuration, [this](double value) {
                                   SetShine(value);
                               }).SetEase(QEasingCurve::InOutSine));
    AppendFrame();
}

void GoalCelebrationAnimator::PlayCalm()
{
    Stop();
    HideEffects();
    SetCelebrated(0);
    SetShine(SHINE_FROM);
    BeginSequence();
    double at = 0;
    for (QQuickItem* item : {cardRoot, messageRoot})
    {
        item->setScale(calmStartScale);
        item->setRotation(0);
        item->setOpacity(0);
        sequence.Insert(at, Tween::Opacity(item, 1, calmInDuration).SetEase(QEasingCurve::OutQuad))
            .Insert(at, Tween::Scale(item, 1, calmInDuration).SetEase(QEasingCurve::OutQuad));
        at += 0.05;
    }
    AppendFrame();
}

void GoalCelebrationAnimator::BeginSequence()
{
    sequence = Sequence();
    sequence.SetLink(this);
    sequence.SetDelay(BallInNetSeconds);
}

void GoalCelebrationAnimator::AppendFrame()
{
    sequence.Insert(0, Tween::Opacity(darkness, 1, darkeningDuration))
        .Insert(exitAt, Tween::Opacity(darkness, 0, exitDuration));
    for (QQuickItem* item : {cardRoot, messageRoot})
        sequence.Insert(exitAt, Tween::Opacity(item, 0, exitDuration))
            .Insert(exitAt, Tween::Scale(item, exitScale, exitDuration).SetEase(QEasingCurve::InBack));
}

void GoalCelebrationAnimator::SetShine(double value)
{
    shine = value;
    Q_EMIT shineChanged();
}

void GoalCelebrationAnimator::SetCelebrated(int side)
{
    celebrated = side;
    Q_EMIT celebratedChanged();
}

void GoalCelebrationAnimator::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change != ItemVisibleHasChanged || data.boolValue || !orchestrator)
        return;
    Stop();
    RestoreRestState();
}
