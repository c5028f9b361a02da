#pragma once

#include "ui/packs/walkout/beats/WalkoutBeat.h"
#include "ui/packs/walkout/light/WalkoutParticles.h"

/// Light streams into the dark card until it bursts, and the real one stands there: the player, or what a card is worth
/// that the club had already.
class CardRevealBeat : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, cardRoot)
    ELEMENT(GroupElement, blackCard)
    ELEMENT(VisualElement, realCard)
    ELEMENT(VisualElement, duplicateCard)
    ELEMENT(GroupElement, barGroup)
    ELEMENT(VisualElement, buildRays)
    ELEMENT(VisualElement, cardHalo)
    ELEMENT(VisualElement, rimGlow)
    ELEMENT(VisualElement, screenGlow)
    ELEMENT(VisualElement, revealGlow)
    ELEMENT(VisualElement, revealFlash)
    ELEMENT(WalkoutParticles, goldStreaks)
    ELEMENT(WalkoutParticles, violetStreaks)
    ELEMENT(WalkoutParticles, revealBurst)
    SETTING(QPointF, streakRate, QPointF(200, 900)) // at the start and at the peak, a second
    SETTING(double, violetShare, 0.85)
    SETTING(double, revealFlashPeak, 0.65)
    SETTING(double, screenGlowBuild, 0.12)
    SETTING(double, screenGlowFlash, 0.22)
    SETTING(double, buildAt, 6.46)
    SETTING(double, revealAt, 7.42)
    SETTING(double, landingScale, 1.12)
public:
    explicit CardRevealBeat(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void ResetState();
    /// `hasBar`: whether the attributes' bar is still there.
    void Insert(const WalkoutTimeline& timeline, bool isDuplicate, bool hasBar);
    /// The card as it is seen from the reveal on.
    void ShowCard(bool isDuplicate);

private:
    void InsertBuild(const WalkoutTimeline& timeline);
    void InsertReveal(const WalkoutTimeline& timeline, bool isDuplicate);
    void SetStreakRate(double rate);
};
