/*
 * Runs the page shown while the game starts. On opening it shows the progress made so far, follows
 * later changes with a tween and starts a loop of hints that is bound to the page's closing. The
 * support button plays its press animation and asks for confirmation; a yes builds the address,
 * records an analytics event and opens it through the platform.
 */
#include "ui/splash/SplashPage.h"

#include "foundation/popups/confirm/Ask.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/UIFactory.h"

#include <cmath>

const DeclaredScreen<SplashPagePresenter> declared;

SplashPageView::~SplashPageView()
{
    // The progress tween's callback captures this view, so it must not run on after the view is
    // gone.
    progressTween.Kill();
    pressTween.Kill();
}

void SplashPageView::SetProgress(double normalized)
{
    const double goal = std::clamp(normalized, 0.0, 1.0);
    // The old tween stops first, or two would write the same value. The new one starts from what
    // is on screen: a report of 0.6 while the bar passes 0.4 runs on from 0.4.
    progressTween.Kill();
    if (progressTweenDuration <= 0)
        return ApplyProgress(goal);
    progressTween =
        Tween::Float(displayedProgress, goal, progressTweenDuration, [this](double value) { ApplyProgress(value); });
}

void SplashPageView::ApplyProgress(double normalized)
{
    displayedProgress = std::clamp(normalized, 0.0, 1.0);
    // Rounds to whole percents, halves to the even number by default: 0.125 becomes 12.5 and shows
    // as 12%.
    progressText->SetText(QString::number(std::nearbyint(displayedProgress * 100)) + '%');
    Q_EMIT progressChanged();
}

void SplashPageView::PlaySupportPress()
{
    // Finishes a punch still running, so that a quick second press does not start from a
    // half-scaled button.
    pressTween.Complete();
    pressTween = Tween::PunchScale(supportButton, supportPressPunch, supportPressDuration, {5, 0.6});
}

void SplashPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    SplashPageView& view = GetView();
    whileOpen += view.supportButton->Clicked.Subscribe([this] {
        GetView().PlaySupportPress();
        Forget(ConfirmSupportAsync());
    });
    view.SetProgress(progress.Current().Normalized());
    whileOpen += progress.ProgressChanged().Subscribe(
        [&view](const StartupProgress& now) { view.SetProgress(now.Normalized()); });
    Forget(hints.RunHintsAsync([&view](const QString& hint) { view.hintText->SetText(hint); }, UntilClosed()));
}

Task<> SplashPagePresenter::ConfirmSupportAsync()
{
    // Reads the old flag and sets it in one step, so a second press ends here while the question
    // is still open.
    if (std::exchange(confirmInFlight, true))
        co_return;
    const bool agreed =
        co_await AskAsync(popups, QStringLiteral("پشتیبانی"),
                          QStringLiteral("آیا می‌خواهید به صفحه پشتیبانی بروید؟"),
                          QStringLiteral("بله"), QStringLiteral("خیر"));
    confirmInFlight = false;
    if (agreed)
        OpenSupport();
    else
        logger.Info(QStringLiteral("[Splash] Support prompt declined."));
}

void SplashPagePresenter::OpenSupport()
{
    const SessionPointer session = sessions.Load();
    // Without a session the id stays empty, and the address is then built without it.
    const QString userId = session ? session->UserId : QString();
    const QString url = BuildSupportUrl(userId);
    analytics.Track(AnalyticsEventBuilder(QStringLiteral("splash_support"))
                        .With("action", "open")
                        .With("has_user_id", !userId.isEmpty())
                        .Build());
    logger.Info("[Splash] Open support: " + url);
    platform.OpenUrl(url);
}

QString SplashPagePresenter::BuildSupportUrl(const QString& userId) const
{
    QString url = QString::fromLatin1(SUPPORT_URL);
    if (!userId.isEmpty())
        url = WithQueryParameter(url, QStringLiteral("userId"), userId);
    const QString model = platform.DeviceModel();
    // A model of "n/a" counts as unknown and is left out like an empty one.
    if (!model.isEmpty() && model != QStringLiteral("n/a"))
        url = WithQueryParameter(url, QStringLiteral("deviceName"), model);
    return url;
}
