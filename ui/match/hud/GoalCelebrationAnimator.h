#pragma once

#include "engine/elements/Element.h"
#include "engine/light/SparkField.h"
#include "engine/motion/Tween.h"
#include "services/cards/CardTiers.h"
#include "simulation/match/MatchOrchestrator.h"

/// The colours of a celebration.
class GoalCelebrationPalette : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor glow MEMBER Glow)
    Q_PROPERTY(QColor light MEMBER Light)
    Q_PROPERTY(QColor deep MEMBER Deep)
public:
    QColor Glow = Qt::white;
    QColor Light = Qt::white;
    QColor Deep = Qt::white;
};

/// What a goal sets off. One of ours is celebrated, in the colours of its scorer; theirs comes in quietly. Nothing
/// moves while the match is skipped.
class GoalCelebrationAnimator : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, flash)
    ELEMENT(QQuickItem, shockwave)
    ELEMENT(QQuickItem, homeScore)
    ELEMENT(QQuickItem, awayScore)
    ELEMENT(SparkField, sparks)
    ELEMENT(SparkField, embers)
    ELEMENT(SparkField, tickerTape)
    ELEMENT(QQuickItem, darkness) // over everything but the score
    ELEMENT(QQuickItem, popupRoot)
    ELEMENT(QQuickItem, cardRoot)
    ELEMENT(QQuickItem, messageRoot)
    ELEMENT(QQuickItem, rays)
    ELEMENT(QQuickItem, leftBeam)
    ELEMENT(QQuickItem, rightBeam)
    ELEMENT(GoalCelebrationPalette, goldPalette)
    ELEMENT(GoalCelebrationPalette, silverPalette)
    ELEMENT(GoalCelebrationPalette, bronzePalette)
    ELEMENT(GoalCelebrationPalette, fallbackPalette)
    Q_PROPERTY(QColor glow MEMBER glow NOTIFY paletteChanged)             // of the goal that is celebrated
    Q_PROPERTY(double shine READ Shine NOTIFY shineChanged)               // how far the gleam has run over the word
    Q_PROPERTY(int celebrated MEMBER celebrated NOTIFY celebratedChanged) // 1: home's goal, -1: away's
public:
    static constexpr double SHINE_FROM = -0.3;
    static constexpr double SHINE_TO = 1.3;
    static constexpr double BallInNetSeconds = 0.5; // is seen before the page darkens

    explicit GoalCelebrationAnimator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~GoalCelebrationAnimator() override { sequence.Kill(); }

    void Inject(MatchOrchestrator& match);
    double Shine() const { return shine; }

Q_SIGNALS:
    void paletteChanged();
    void shineChanged();
    void celebratedChanged();

protected:
    void OnCreated() override { RestoreRestState(); }
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    static constexpr double flashPeakAlpha = 0.55;
    static constexpr double flashInDuration = 0.04;
    static constexpr double flashOutDuration = 0.35;
    static constexpr double shockwaveStartScale = 0.3;
    static constexpr double shockwaveEndScale = 3.2;
    static constexpr double shockwaveDuration = 0.5;
    static constexpr double shockwavePeakAlpha = 0.9;
    static constexpr double scorePunch = 0.35;
    static constexpr double scorePunchDuration = 0.45;
    static constexpr double popupPunch = 0.08;
    static constexpr double popupPunchDuration = 0.3;
    static constexpr double cardStartScale = 0.55;
    static constexpr double cardTiltKick = 6;
    static constexpr double cardInDuration = 0.35;
    static constexpr double messageStartScale = 2.2;
    static constexpr double messageRotationKick = -8;
    static constexpr double messageInAt = 0.1;
    static constexpr double messageInDuration = 0.28;
    static constexpr double calmStartScale = 1.25;
    static constexpr double calmInDuration = 0.22;
    static constexpr double raysPeakAlpha = 0.4;
    static constexpr double raysStartScale = 0.4;
    static constexpr double raysInAt = 0.05;
    static constexpr double raysInDuration = 0.35;
    static constexpr double raysSpinSpeed = 20;
    static constexpr double beamPeakAlpha = 0.35;
    static constexpr double beamSweepFrom = 10;
    static constexpr double beamSweepTo = -35;
    static constexpr double beamSweepDuration = 0.9;
    static constexpr double shineDuration = 0.5;
    static constexpr double exitAt = 2.15;
    static constexpr double exitDuration = 0.25;
    static constexpr double exitScale = 0.85;
    static constexpr double darkeningDuration = 0.4;

    void HandleGoalScored(const MatchGoal& goal);
    void PlayCelebration(const MatchPlayer* scorer);
    void PlayCalm();
    const GoalCelebrationPalette& PaletteFor(const MatchPlayer* scorer) const;
    void ApplyPalette(const GoalCelebrationPalette& palette);
    void Stop();
    void RestoreRestState();
    void HideEffects();
    void PlayParticles();
    void StopParticles();
    void BeginSequence();
    /// Darkness comes, card and word go.
    void AppendFrame();
    void SetShine(double value);
    void SetCelebrated(int side);

    MatchOrchestrator* orchestrator = nullptr;
    Subscription goals;
    Sequence sequence = Sequence::None();
    QColor glow = Qt::white;
    double shine = SHINE_FROM;
    int celebrated = 0;
};
