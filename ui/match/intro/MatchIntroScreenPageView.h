#pragma once

#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/ViewBase.h"
#include "ui/match/intro/MatchIntroScreenAnimator.h"

class MatchIntroScreenPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, messageTxt)
    ELEMENT(TextElement, progressPercentTxt)
    ELEMENT(ImageElement, leagueLogoImg)
    ELEMENT(ImageElement, homeLogoImg)
    ELEMENT(ImageElement, awayLogoImg)
    ELEMENT(TextElement, homeNameTxt)
    ELEMENT(TextElement, awayNameTxt)
    ELEMENT(TextElement, homeGoalsTxt)
    ELEMENT(TextElement, awayGoalsTxt)
    ELEMENT(ImageElement, homeArrowImg)
    ELEMENT(ImageElement, awayArrowImg)
    Q_PROPERTY(MatchIntroScreenAnimator* animator MEMBER animator)
    Q_PROPERTY(double progress READ Progress NOTIFY progressChanged)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
    Q_PROPERTY(QString clubFallbackSprite MEMBER clubFallbackSprite)
public:
    explicit MatchIntroScreenPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    ~MatchIntroScreenPageView() override { filling.Kill(); }

    Event<> ProgressCompleted;

    /// Null when the template plays no show: then there is only the bar.
    IMatchIntroScreenAnimator* Animator() const { return animator && animator->IsActive() ? animator : nullptr; }
    void InjectSounds(IAudioService& audio, const SoundCatalog& sounds)
    {
        if (animator)
            animator->Inject(audio, sounds);
    }

    void SetLeagueLogo(const QString& url);
    void SetHomeTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int goals);
    void SetAwayTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int goals);
    void SetArrowColors(const QColor& home, const QColor& away);
    void PlayProgress(double durationSeconds);
    void ApplyProgress(double normalizedProgress);
    void SetMessage(const QString& message) { messageTxt->SetText(message); }
    double Progress() const { return progress; }

Q_SIGNALS:
    void progressChanged();

private:
    MatchIntroScreenAnimator* animator = nullptr;
    double progress = 0;
    Tween filling;
    QString leagueFallbackSprite;
    QString clubFallbackSprite;
    ImageLoadHandleSet pictures;
};
