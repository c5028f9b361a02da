/*
 * Declares the page's view, which takes plain values, raises events for clicks and decides nothing
 * about the line-up. The presenter sets half time and dirty separately, in any order, since each
 * setter works out the buttons from both.
 */
#pragma once

#include "foundation/screens/ViewBase.h"
#include "ui/common/squad/SquadBoardView.h"

class MatchSquadPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(SquadBoardView, board)
    ELEMENT(TextElement, titleTxt)
    ELEMENT(TextElement, subtitleTxt)
    ELEMENT(TextElement, remainingSubstitutionsTxt)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(ButtonElement, startHalfButton) // the same at half time, when it leads on
    ELEMENT(VisualElement, confirmCancelContainer)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, cancelButton)
    Q_PROPERTY(double remainingCountFontSize MEMBER remainingCountFontSize)
    Q_PROPERTY(int remaining MEMBER remaining NOTIFY remainingChanged)
public:
    explicit MatchSquadPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // Raised by the start button of the second half as well.
    Event<> BackClicked;
    Event<> ConfirmClicked;
    Event<> CancelClicked;

    void SetTitle(const QString& title) { titleTxt->SetText(title); }
    /// Without a text its line is gone.
    void SetSubtitle(const QString& subtitle);
    // Takes what is left, not what was used.
    void SetRemainingSubstitutions(int value);
    void SetHalfTime(bool value);
    /// Confirm and cancel take the place of the way back.
    void SetDirty(bool value);
    void SetConfirmInteractable(bool value);

Q_SIGNALS:
    void remainingChanged();

protected:
    void OnCreated() override;

private:
    void ShowButtons();

    // Goes into the text when the number is set, so a later change shows with the next number.
    double remainingCountFontSize = 90;
    int remaining = 0;
    bool isHalfTime = false;
    bool isDirty = false;
    Subscriptions clicks;
};
