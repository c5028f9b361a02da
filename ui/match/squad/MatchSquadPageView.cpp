/*
 * Turns button clicks into the page's events and shows the state that the presenter sets. Two
 * flags, half time and unsaved edits, together decide which buttons are seen.
 */
#include "ui/match/squad/MatchSquadPageView.h"

void MatchSquadPageView::OnCreated()
{
    // Both buttons mean leaving and are never shown together, so the presenter gets one event and
    // tells the cases apart by its mode.
    for (ButtonElement* button : {backButton, startHalfButton})
        clicks += button->Clicked.Subscribe([this] { BackClicked.Raise(); });
    clicks += confirmButton->Clicked.Subscribe([this] { ConfirmClicked.Raise(); });
    clicks += cancelButton->Clicked.Subscribe([this] { CancelClicked.Raise(); });
    SetSubtitle({});
    ShowButtons();
}

void MatchSquadPageView::SetSubtitle(const QString& subtitle)
{
    subtitleTxt->SetActive(!subtitle.isEmpty());
    subtitleTxt->SetText(subtitle);
}

void MatchSquadPageView::SetRemainingSubstitutions(int value)
{
    remaining = value;
    remainingSubstitutionsTxt->SetText(
        QStringLiteral("تعداد تعویض: <size=%1>%2</size>").arg(remainingCountFontSize).arg(remaining));
    Q_EMIT remainingChanged();
}

void MatchSquadPageView::SetHalfTime(bool value)
{
    isHalfTime = value;
    ShowButtons();
}

void MatchSquadPageView::SetDirty(bool value)
{
    isDirty = value;
    ShowButtons();
}

void MatchSquadPageView::ShowButtons()
{
    // Edits win over half time: while dirty, only confirm and cancel are shown.
    backButton->SetActive(!isDirty && !isHalfTime);
    startHalfButton->SetActive(!isDirty && isHalfTime);
    confirmCancelContainer->SetActive(isDirty);
}

void MatchSquadPageView::SetConfirmInteractable(bool value)
{
    // Cancel is locked too, as the edits must not change during a confirmation.
    confirmButton->SetInteractable(value);
    cancelButton->SetInteractable(value);
}
