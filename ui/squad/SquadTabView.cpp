/*
 * Plays the entrance of the tab's panels and turns models and numbers into texts, colours,
 * pictures and visible parts. Button clicks are passed on as events, except the info button, which
 * the view handles itself. Running animations are kept in members so that the next one can stop or
 * finish them first. Whether the optimize button can be pressed depends on two flags set by
 * separate calls and is worked out in one place.
 */
#include "ui/squad/SquadTabView.h"

#include "foundation/text/TextUtility.h"

namespace {
constexpr double stagger = 0.07;
constexpr double duration = 0.28;
constexpr double startScale = 0.97;
constexpr double infoPanelAnimDuration = 0.2;
constexpr double infoPanelHiddenScale = 0.85;
}

void SquadTabEntranceAnimator::OnEnabled()
{
    // An entrance still running would go on moving the same items against the new one.
    sequence.Kill();
    sequence = Sequence();
    // The start times overlap because the stagger is shorter than the duration: the third group
    // starts at 0.14 and is done at 0.42, while the second runs from 0.07 to 0.35.
    for (double at = 0; QQuickItem * group : groups)
    {
        group->setOpacity(0);
        group->setScale(startScale);
        group->setEnabled(false);
        sequence.Insert(at, Tween::Opacity(group, 1, duration).SetEase(QEasingCurve::OutCubic))
            .Insert(at, Tween::Scale(group, 1, duration).SetEase(QEasingCurve::OutCubic));
        at += stagger;
    }
    // Restore runs once for the whole sequence, so the first group also stays disabled until the
    // last has arrived.
    sequence.OnComplete([this] { Restore(); }).SetLink(this);
}

void SquadTabEntranceAnimator::OnDisabled()
{
    // Stopped before Restore, so that no later step of the sequence overwrites the final values.
    // Without Restore, a tab hidden halfway would keep panels that are half transparent and
    // disabled.
    sequence.Kill();
    Restore();
}

void SquadTabEntranceAnimator::Restore()
{
    for (QQuickItem* group : groups)
    {
        group->setOpacity(1);
        group->setScale(1);
        group->setEnabled(true);
    }
}

void SquadTabView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {{confirmButton, &ConfirmClicked},
                                                           {cancelButton, &CancelClicked},
                                                           {optimizeButton, &OptimizeClicked},
                                                           {editorButton, &EditorClicked},
                                                           {backButton, &BackClicked}};
    // The pointer is copied into the handler, which outlives both the loop and the local array.
    for (const auto& [button, event] : buttons)
        links += button->Clicked.Subscribe([event = event] { event->Raise(); });
    links += infoButton->Clicked.Subscribe([this] { isPanelVisible ? HideInfoPanel() : ShowInfoPanel(); });
    // Switched off directly: isPanelVisible is still false here, so HideInfoPanel would return
    // without doing anything.
    infoPanelRoot->SetActive(false);
    SetDirtyMode(false);
    SetRecoveryCountdown({});
}

void SquadTabView::RenderLineup(const SquadLineupModel& lineup, const BannerAssetService& banners)
{
    teamRatingTicker->Set(lineup.TeamRating);
    board->RenderLineup(lineup, banners);
}

QString SquadTabView::FormatPower(int value)
{
    const QString number = QString::number(value);
    // Only gains need a sign added: 5 becomes "+5", 0 stays "0", and -3 already carries its minus.
    return TextUtility::Isolate(value >= 1 ? '+' + number : number);
}

void SquadTabView::RenderPowerInfo(const SquadPowerInfoModel& model)
{
    playerPowerTxt->SetText(FormatPower(model.PlayerPower));
    bonusPowerTxt->SetText(FormatPower(model.BonusPower));
    penaltyPowerTxt->SetText(FormatPower(model.PenaltyPower));
    finalPowerTicker->Set(model.FinalPower);
}

void SquadTabView::RenderAdditionalOverall(int net)
{
    additionalOverallTicker->Set(net);
    const QString& sprite = net < 0 ? additionalOverallNegativeSprite : additionalOverallPositiveSprite;
    // The picture shown tells whether the sign has turned. Going from 3 to -2 changes it and plays
    // the punch; going from -2 to -5 moves just the ticker. A net of 0 counts as positive.
    if (additionalOverallImage->Source() == sprite)
        return;
    additionalOverallImage->SetSource(sprite);
    isWeakened = net < 0;
    Q_EMIT weakenedChanged();
    // The running punch is brought to its end first, so the new one does not start from a scale
    // that is still swinging.
    punch.Complete();
    punch = Tween::PunchScale(additionalOverallImage, 0.12, 0.25, {.vibration = 5, .elasticity = 0.6});
}

void SquadTabView::SetCapCounter(int owned, int max)
{
    const QString count = QString::number(owned);
    capCounterTxt->SetColor(capCounterNormalColor);
    // The full colour goes to the owned number alone, as in 50/50; the slash and the maximum keep
    // the normal colour.
    capCounterTxt->SetText(
        TextUtility::Isolate((owned == max ? TextUtility::GetColorRichText(count, capCounterFullColor) : count) + '/' +
                             QString::number(max)));
}

void SquadTabView::SetRecoveryCountdown(const QString& countdown)
{
    recoveryCountdownRoot->SetActive(!countdown.isEmpty());
    if (!countdown.isEmpty())
        recoveryCountdownTxt->SetText(TextUtility::Isolate(countdown));
}

void SquadTabView::SetDisplayMode(SquadCardDisplayMode filterMode, SquadCardDisplayMode cardMode)
{
    displayFilter->SetActiveMode(filterMode);
    board->SetDisplayMode(cardMode);
}

void SquadTabView::SetOptimizeAvailable(bool value)
{
    hasBetterLineup = value;
    RefreshOptimizeInteractable();
}

void SquadTabView::SetOptimizePrice(qint64 price, bool canAfford)
{
    optimizePriceTxt->SetText(QString::number(price));
    // Red is a sign for the player and does not disable the button; the price plays no part in
    // RefreshOptimizeInteractable.
    optimizePriceTxt->SetColor(canAfford ? Qt::white : Qt::red);
}

void SquadTabView::RefreshOptimizeInteractable()
{
    // Both setters end here, so the order in which they are called does not matter. An unsaved
    // change blocks the button even when a better line-up is known.
    optimizeButton->SetInteractable(hasBetterLineup && !isDirty);
}

void SquadTabView::SetDirtyMode(bool dirty)
{
    isDirty = dirty;
    RefreshOptimizeInteractable();
    confirmCancelContainer->SetActive(dirty);
    footer->SetActive(!dirty);
}

void SquadTabView::ShowInfoPanel()
{
    isPanelVisible = true;
    infoPanelRoot->SetActive(true);
    infoPanelRoot->setOpacity(0);
    infoPanelRoot->setScale(infoPanelHiddenScale);
    MoveInfoPanel(true);
}

void SquadTabView::HideInfoPanel()
{
    if (!isPanelVisible)
        return;
    // Cleared before the fade is over, so a click during the closing motion opens the panel again.
    isPanelVisible = false;
    MoveInfoPanel(false);
}

void SquadTabView::MoveInfoPanel(bool in)
{
    // A closing motion left running would switch the panel off at its end, even if it had been
    // opened again meanwhile.
    panelMotion.Kill();
    panelMotion = Sequence();
    panelMotion
        .Append(Tween::Opacity(infoPanelRoot, in ? 1 : 0, infoPanelAnimDuration)
                    .SetEase(in ? QEasingCurve::OutQuad : QEasingCurve::InQuad))
        .Join(Tween::Scale(infoPanelRoot, in ? 1 : infoPanelHiddenScale, infoPanelAnimDuration)
                  .SetEase(in ? Ease::OutBack() : Ease::InBack()))
        .OnComplete([this, in] { infoPanelRoot->SetActive(in); })
        .SetLink(this);
}
