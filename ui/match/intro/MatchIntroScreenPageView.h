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
    Q_PROPERTY(MatchIntroScreenAnimator* animator MEMBER animator)
public:
    explicit MatchIntroScreenPageView(QQuickItem* parent = nullptr) : MatchShowView(parent) {}

    /// Null when the template plays no show.
    IMatchIntroScreenAnimator* Animator() const { return animator && animator->IsActive() ? animator : nullptr; }
    void InjectSounds(IAudioService& audio, const SoundCatalog& sounds)
    {
        if (animator)
            animator->Inject(audio, sounds);
    }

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

private:
    MatchIntroScreenAnimator* animator = nullptr;
};
