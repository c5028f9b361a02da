/*
 * Feeds the waiting screen its texts and pictures and drives its own progress bar. PlayProgress
 * runs a tween into ApplyProgress, which clamps the value, writes the percentage and notifies the
 * bindings; ProgressCompleted follows when the run completes.
 */
#include "ui/common/show/MatchShowView.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/text/TextUtility.h"

#include <cmath>

void MatchShowView::SetLeagueLogo(const QString& url)
{
    Forget(pictures.Load(leagueLogoImg, url, AssetCategories::LeagueLogos, leagueFallbackSprite));
}

void MatchShowView::SetTeam(TextElement* nameTxt, ImageElement* logoImg, const QString& name, const QString& logoUrl,
                            const QString& logoCategory)
{
    nameTxt->SetText(name);
    Forget(pictures.Load(logoImg, logoUrl, logoCategory, clubFallbackSprite));
}

void MatchShowView::SetMessage(const QString& message)
{
    if (auto* show = Show<MatchShowAnimator>())
        return show->SetMessage(message);
    messageTxt->SetText(message);
}

void MatchShowView::PlayProgress(double durationSeconds)
{
    // The former run is stopped first, or two tweens would write the bar in turn.
    filling.Kill();
    ApplyProgress(0);
    // With no time to spend, the event is raised inside this call, so a listener must have
    // subscribed before.
    if (durationSeconds <= 0)
    {
        ApplyProgress(1);
        ProgressCompleted.Raise();
        return;
    }
    filling = Tween::Float(0, 1, durationSeconds, [this](const double& now) { ApplyProgress(now); })
                  .SetEase(QEasingCurve::Linear)
                  .OnComplete([this] { ProgressCompleted.Raise(); })
                  .SetLink(this);
}

void MatchShowView::ApplyProgress(double normalizedProgress)
{
    // 1.2 becomes 1 and reads 100%; 0.125 gives 12.5 and reads 12%.
    progress = std::clamp(normalizedProgress, 0.0, 1.0);
    // Halves go to the even neighbour.
    const int percent = int(std::nearbyint(progress * 100));
    progressPercentTxt->SetText(TextUtility::Isolate(QString::number(percent) + '%'));
    Q_EMIT progressChanged();
}
