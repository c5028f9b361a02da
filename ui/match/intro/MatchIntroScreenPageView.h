/*
 * Shows the half-time page's two teams, with goals and coloured arrows added to what the shared
 * show view offers. The presenter fills it through the setters and asks Animator whether there is
 * a show to play or only progress.
 */
#pragma once

#include "ui/common/show/MatchShowView.h"
#include "ui/match/intro/MatchIntroScreenAnimator.h"

class MatchIntroScreenPageView : public MatchShowView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, homeGoalsTxt)
    ELEMENT(TextElement, awayGoalsTxt)
    ELEMENT(ImageElement, homeArrowImg)
    ELEMENT(ImageElement, awayArrowImg)
public:
    explicit MatchIntroScreenPageView(QQuickItem* parent = nullptr) : MatchShowView(parent) {}

    /// Null when the template plays no show.
    IMatchIntroScreenAnimator* Animator() const { return Show<MatchIntroScreenAnimator>(); }

    // The category travels with the address because the user's club and its opponent can take
    // their logos from different ones.
    void SetHomeTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int goals)
    {
        SetTeam(homeNameTxt, homeLogoImg, name, logoUrl, logoCategory);
        homeGoalsTxt->SetText(QString::number(goals));
    }
    void SetAwayTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int goals)
    {
        SetTeam(awayNameTxt, awayLogoImg, name, logoUrl, logoCategory);
        awayGoalsTxt->SetText(QString::number(goals));
    }
    void SetArrowColors(const QColor& home, const QColor& away)
    {
        homeArrowImg->SetTint(home);
        awayArrowImg->SetTint(away);
    }
};
