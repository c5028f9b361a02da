/*
 * Draws his level on a bar and a ring that move together. The Render methods write the texts, let
 * ShowStand choose one of three stands, and then move two layers: the fill and the gain in front
 * of it. One tween moves the fill; a separate sequence runs the gain ahead, holds it, and lets the
 * fill catch up. Both layers start from deltaFill, so a tween must be stopped before the values
 * are set by hand.
 */
#include "ui/cards/detail/UpgradeTabView.h"

#include "foundation/images/AssetCategories.h"
#include "services/currency/Currency.h"

PlayerCardDetailUpgradeTabView::~PlayerCardDetailUpgradeTabView()
{
    // The callbacks of both tweens hold this object, so they end before its members go.
    progressTween.Kill();
    gainTween.Kill();
}

void PlayerCardDetailUpgradeTabView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {
        {addXpSmallButton, &AddXpSmallClicked}, {addXpLargeButton, &AddXpLargeClicked}, {rankUpButton, &RankUpClicked}};
    // The lambda copies the event pointer, as the loop's own names are gone when a click comes.
    for (const auto& [button, event] : buttons)
        clicks += button->Clicked.Subscribe([event = event] { event->Raise(); });
    ResetProgressBar();
}

// Where he stands

void PlayerCardDetailUpgradeTabView::WriteProgress(int rank, int xp, int nextXpThreshold)
{
    upgradeLevelTxt->SetText(QString::number(rank));
    currentStepTxt->SetText(QString::number(xp));
    maxStepTxt->SetText(QString::number(nextXpThreshold));
    ShowStand(OnHisWay, rank);
}

void PlayerCardDetailUpgradeTabView::RenderProgress(int rank, int xp, int nextXpThreshold, bool highlightGain)
{
    WriteProgress(rank, xp, nextXpThreshold);
    // 30 of 120 XP gives 0.25, and 150 of 120 stays at 1. A threshold below 1 gives 0 instead of a
    // division by zero.
    const double target = nextXpThreshold < 1 ? 0 : std::clamp(double(xp) / nextXpThreshold, 0.0, 1.0);
    if (highlightGain)
        return PlayGain(target);
    // A gain still running would start its own progress tween after the hold and fight with the
    // one below.
    EndGain();
    TweenProgress(target, progressTweenDuration, true);
}

void PlayerCardDetailUpgradeTabView::RenderGainToReady(int rank, int xp, int nextXpThreshold, int rankCost)
{
    WriteProgress(rank, xp, nextXpThreshold);
    // The stand stays on his way while the bar fills to the end. It turns to ready when the fill
    // has caught up.
    PlayGain(1, [this, rank, rankCost] { RenderReady(rank, rankCost); });
}

void PlayerCardDetailUpgradeTabView::RenderReady(int rank, int rankCost)
{
    readyLevelTxt->SetText(QString::number(rank));
    rankUpCostTxt->SetText(CurrencyFormatter::Format(rankCost, CurrencyFormatStyle::Grouped));
    ShowStand(Ready, rank);
}

void PlayerCardDetailUpgradeTabView::RenderLastLevel(int rank, const QString& gemOutlineUrl)
{
    lastLevelTxt->SetText(QString::number(rank));
    ShowStand(AtTheTop, rank);
    // ShowStand leaves the image alone at the top, so this load decides what the ring shows.
    Forget(ringLoad.Load(levelBadgeFill, gemOutlineUrl, AssetCategories::Banners, levelRingCompleteSprite));
}

void PlayerCardDetailUpgradeTabView::ShowStand(Stand value, int level)
{
    progressStateObj->SetActive(value == OnHisWay);
    readyToUpgradeStateObj->SetActive(value == Ready);
    lastLevelStateObj->SetActive(value == AtTheTop);
    // Level 0 leaves the badge blank, which ResetProgressBar uses.
    levelBadgeLevelTxt->SetText(level > 0 ? QString::number(level) : QString());
    levelRingBg->SetActive(value != AtTheTop);
    levelBadgeDeltaFill->SetActive(value != AtTheTop);
    levelBadgeReadyGlow->SetActive(value == Ready);
    // An outline still loading from the top stand must not replace the sprite chosen here.
    if (value != AtTheTop)
    {
        ringLoad.Cancel();
        levelBadgeFill->SetActive(true);
        levelBadgeFill->SetSource(value == Ready ? levelRingReadySprite : levelRingProgressSprite);
    }
    // Away from progress the ring stands full. The tweens stop first, or their next step would
    // overwrite the 1. After RenderGainToReady this runs inside the last callback of gainTween
    // itself.
    if (value != OnHisWay)
    {
        EndGain();
        progressTween.Kill();
        SetProgress(1);
        SetDelta(0);
    }
    stand = value;
    Q_EMIT standChanged();
}

void PlayerCardDetailUpgradeTabView::ResetProgressBar()
{
    // ShowStand does not touch the fill for OnHisWay, so the tweens are stopped and both layers
    // emptied here.
    progressTween.Kill();
    EndGain();
    SetProgress(0);
    SetDelta(0);
    for (TextElement* text : {upgradeLevelTxt, currentStepTxt, maxStepTxt})
        text->SetText({});
    ShowStand(OnHisWay, 0);
}

// What he gains

void PlayerCardDetailUpgradeTabView::SetProgress(double value)
{
    upgradeProgressBar->SetValue(value);
    levelBadgeFill->SetFillAmount(value);
}

void PlayerCardDetailUpgradeTabView::SetDelta(double value)
{
    // Kept as the place where the next gain begins.
    deltaFill = value;
    upgradeProgressBar->SetGain(value);
    levelBadgeDeltaFill->SetFillAmount(value);
}

void PlayerCardDetailUpgradeTabView::TweenProgress(double target, double seconds, bool withDelta)
{
    progressTween.Kill();
    // Starting from the bar's present value lets an interrupted move go on without a jump. With
    // withDelta the gain layer travels along and stays hidden behind no lead; without it the gain
    // stays where it is and the fill closes up to it.
    progressTween = Tween::Float(upgradeProgressBar->Value(), target, seconds,
                                 [this, withDelta](double now) {
                                     SetProgress(now);
                                     if (withDelta)
                                         SetDelta(now);
                                 })
                        .SetEase(QEasingCurve::OutExpo)
                        .SetLink(this);
}

// With deltaFill at 0.25 and a target of 0.6, the fill is put at 0.25, the gain runs to 0.6, both
// wait, and then the fill follows to 0.6.
void PlayerCardDetailUpgradeTabView::PlayGain(double target, std::function<void()> whenAbsorbed)
{
    gainTween.Kill();
    progressTween.Kill();
    // A killed progress tween may have left the fill elsewhere; both layers must start at the same
    // point for the gain to show its true length.
    SetProgress(deltaFill);
    SetGaining(true);
    // The bursts run forward only. After a new level the target can lie below the old fill, say
    // 0.2 after 1, and then they are left out.
    if (target > deltaFill)
        for (RecoveryBurstEffect* burst : {xpGainRingBurst, xpGainBarBurst})
            burst->Play(deltaFill, target);
    gainTween = Sequence();
    gainTween
        .Append(Tween::Float(deltaFill, target, progressTweenDuration, [this](double now) { SetDelta(now); })
                    .SetEase(QEasingCurve::OutExpo))
        .AppendInterval(gainHoldDuration)
        .AppendCallback([this, target] {
            SetGaining(false);
            TweenProgress(target, gainAbsorbDuration, false);
        });
    // The absorbing tween runs outside this sequence, so the sequence waits just as long before it
    // calls back: 0.35 + 0.25 + 0.15 = 0.75 seconds with the default durations.
    if (whenAbsorbed)
        gainTween.AppendInterval(gainAbsorbDuration).AppendCallback(std::move(whenAbsorbed));
    gainTween.SetLink(this);
}

void PlayerCardDetailUpgradeTabView::EndGain()
{
    // The callback that would clear the flag goes with the sequence, so the flag is cleared by
    // hand.
    gainTween.Kill();
    SetGaining(false);
}

void PlayerCardDetailUpgradeTabView::SetGaining(bool value)
{
    isGaining = value;
    Q_EMIT gainingChanged();
}

void PlayerCardDetailUpgradeTabView::StopBursts()
{
    for (RecoveryBurstEffect* burst : {xpGainBarBurst, xpGainRingBurst, rankUpBurst})
        burst->Stop();
}

// Prices

void PlayerCardDetailUpgradeTabView::SetXpCosts(int smallCost, int largeCost)
{
    addXpSmallCostTxt->SetText(QString::number(smallCost));
    addXpLargeCostTxt->SetText(QString::number(largeCost));
}

void PlayerCardDetailUpgradeTabView::SetAddXpButtonsInteractable(bool value)
{
    addXpSmallButton->SetInteractable(value);
    addXpLargeButton->SetInteractable(value);
}
