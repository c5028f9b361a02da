#pragma once

#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/show/MatchShowAnimator.h"

/// Where two clubs wait for a half. A template without a show has the bar alone: then that one says when time is over.
class MatchShowView : public ViewBase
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
    Q_PROPERTY(MatchShowAnimator* animator MEMBER animator)
    Q_PROPERTY(double progress READ Progress NOTIFY progressChanged)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
    Q_PROPERTY(QString clubFallbackSprite MEMBER clubFallbackSprite)
public:
    explicit MatchShowView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    ~MatchShowView() override { filling.Kill(); }

    Event<> ProgressCompleted;

    void InjectSounds(IAudioService& audio, const SoundCatalog& sounds)
    {
        if (animator)
            animator->Inject(audio, sounds);
    }
    void SetLeagueLogo(const QString& url);
    void PlayProgress(double durationSeconds);
    void ApplyProgress(double normalizedProgress);
    /// In the show, when there is one.
    void SetMessage(const QString& message);
    double Progress() const { return progress; }

Q_SIGNALS:
    void progressChanged();

protected:
    /// Null when the template plays no show.
    template <class Animator>
    Animator* Show() const
    {
        return animator && animator->IsActive() ? qobject_cast<Animator*>(animator) : nullptr;
    }
    void SetTeam(TextElement* nameTxt, ImageElement* logoImg, const QString& name, const QString& logoUrl,
                 const QString& logoCategory);

private:
    MatchShowAnimator* animator = nullptr;
    double progress = 0;
    Tween filling;
    QString leagueFallbackSprite;
    QString clubFallbackSprite;
    ImageLoadHandleSet pictures;
};
