/*
 * Shows level, XP and prices, and passes clicks on as events; what a click costs or changes is
 * decided by whoever listens. A caller picks one Render method for the present stand, and that
 * method switches the visible parts and starts the motion. Prices, their colours and the buttons'
 * interactability are set by separate calls and do not follow from the stand.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/widgets/RecoveryBurstEffect.h"
#include "ui/cards/detail/CardBarElement.h"

/// His level on a shield whose edges fill with light. He is on his way to the next one, ready for it, or at the top.
class PlayerCardDetailUpgradeTabView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, progressStateObj)
    ELEMENT(VisualElement, readyToUpgradeStateObj)
    ELEMENT(VisualElement, lastLevelStateObj)
    ELEMENT(TextElement, upgradeLevelTxt)
    ELEMENT(TextElement, currentStepTxt)
    ELEMENT(TextElement, maxStepTxt)
    ELEMENT(CardBarElement, upgradeProgressBar)
    ELEMENT(RecoveryBurstEffect, xpGainBarBurst)
    ELEMENT(RecoveryBurstEffect, xpGainRingBurst)
    ELEMENT(RecoveryBurstEffect, rankUpBurst)
    ELEMENT(ButtonElement, addXpSmallButton)
    ELEMENT(ButtonElement, addXpLargeButton)
    ELEMENT(TextElement, addXpSmallCostTxt)
    ELEMENT(TextElement, addXpLargeCostTxt)
    ELEMENT(TextElement, readyLevelTxt)
    ELEMENT(ButtonElement, rankUpButton)
    ELEMENT(TextElement, rankUpCostTxt)
    ELEMENT(TextElement, lastLevelTxt)
    ELEMENT(ImageElement, levelBadgeFill)
    ELEMENT(ImageElement, levelBadgeDeltaFill)
    ELEMENT(VisualElement, levelRingBg)
    ELEMENT(TextElement, levelBadgeLevelTxt)
    ELEMENT(VisualElement, levelBadgeReadyGlow)
    Q_PROPERTY(QString levelRingProgressSprite MEMBER levelRingProgressSprite REQUIRED)
    Q_PROPERTY(QString levelRingReadySprite MEMBER levelRingReadySprite REQUIRED)
    Q_PROPERTY(QString levelRingCompleteSprite MEMBER levelRingCompleteSprite REQUIRED)
    Q_PROPERTY(double progressTweenDuration MEMBER progressTweenDuration)
    Q_PROPERTY(double gainHoldDuration MEMBER gainHoldDuration)
    Q_PROPERTY(double gainAbsorbDuration MEMBER gainAbsorbDuration)
    // For the template: where he stands, and whether what he has just gained lights up.
    Q_PROPERTY(Stand stand READ GetStand NOTIFY standChanged)
    Q_PROPERTY(bool gaining READ IsGaining NOTIFY gainingChanged)
public:
    // ShowStand keeps exactly one of the three state objects active, the one that matches this
    // value.
    enum Stand
    {
        OnHisWay,
        // Fill at 1, gain at 0, glow on.
        Ready,
        // The ring's background and gain layer are hidden, and the fill's image comes from a URL.
        AtTheTop,
    };
    Q_ENUM(Stand)

    explicit PlayerCardDetailUpgradeTabView(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~PlayerCardDetailUpgradeTabView() override;

    Event<> AddXpSmallClicked;
    Event<> AddXpLargeClicked;
    Event<> RankUpClicked;

    // With highlightGain the gain runs ahead and the fill follows after a hold; without it both
    // layers move as one.
    void RenderProgress(int rank, int xp, int nextXpThreshold, bool highlightGain);
    /// He was on his way, and what he has just gained makes him ready.
    void RenderGainToReady(int rank, int xp, int nextXpThreshold, int rankCost);
    // Jumps straight to the full ring, stopping a gain that is still running.
    void RenderReady(int rank, int rankCost);
    /// The shield wears the outline of his card.
    void RenderLastLevel(int rank, const QString& gemOutlineUrl);
    // Blanks the texts and empties both layers at once, without a tween.
    void ResetProgressBar();
    void StopBursts();
    void PlayRankUp() { rankUpBurst->Play(); }
    void SetXpCosts(int smallCost, int largeCost);
    // Colours the price white or red and nothing more; whether the button can be pressed is set
    // apart from it.
    void SetAddXpSmallAffordable(bool value) { SetAffordable(addXpSmallCostTxt, value); }
    void SetAddXpLargeAffordable(bool value) { SetAffordable(addXpLargeCostTxt, value); }
    void SetRankUpAffordable(bool value) { SetAffordable(rankUpCostTxt, value); }
    // Both XP buttons switch together, while the one for the rank has its own switch.
    void SetAddXpButtonsInteractable(bool value);
    void SetRankUpButtonInteractable(bool value) { rankUpButton->SetInteractable(value); }

Q_SIGNALS:
    // Raised on each ShowStand call, even when the stand stays the same.
    void standChanged();
    void gainingChanged();

protected:
    void OnCreated() override;

private:
    static void SetAffordable(TextElement* price, bool value) { price->SetColor(value ? Qt::white : Qt::red); }
    Stand GetStand() const { return stand; }
    bool IsGaining() const { return isGaining; }
    // Also puts the view on OnHisWay, so call it before a gain that ends in another stand.
    void WriteProgress(int rank, int xp, int nextXpThreshold);
    void ShowStand(Stand value, int level);
    // Takes 0 to 1 and sets bar and ring together.
    void SetProgress(double value);
    void SetDelta(double value);
    void TweenProgress(double target, double seconds, bool withDelta);
    // The callback runs after the fill has caught up with the gain. Starting another gain kills
    // this one first.
    void PlayGain(double target, std::function<void()> whenAbsorbed = {});
    void EndGain();
    void SetGaining(bool value);

    QString levelRingProgressSprite;
    QString levelRingReadySprite;
    QString levelRingCompleteSprite;
    // In seconds; used for a plain move and for the gain's run ahead.
    double progressTweenDuration = 0.35;
    // How long the gain stands ahead before the fill starts after it.
    double gainHoldDuration = 0.25;
    // The time the fill takes to catch up, and also the wait before whenAbsorbed.
    double gainAbsorbDuration = 0.15;
    Stand stand = OnHisWay;
    bool isGaining = false;
    // The last value given to SetDelta, from 0 to 1. PlayGain reads it as the starting point for
    // both layers.
    double deltaFill = 0;
    // Separate from gainTween because that sequence starts this tween at the end of its hold.
    // Stopping one does not stop the other, so code that needs stillness kills both.
    Tween progressTween;
    Sequence gainTween = Sequence::None();
    // Started for the top stand and cancelled by ShowStand for the other two.
    ImageLoadHandle ringLoad;
    Subscriptions clicks;
};
