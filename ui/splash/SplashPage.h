/*
 * Declares the start page's model, view and presenter. The presenter reads progress, session and
 * hints and tells the view what to show; the view animates the bar and the button and hands
 * presses back through its button element. One hint service lives inside the presenter and shares
 * its lifetime.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/device/Platform.h"
#include "foundation/progress/StartupProgress.h"
#include "foundation/screens/PopupFlow.h"
#include "server/session/GameServerSession.h"
#include "services/analytics/AnalyticsReporter.h"
#include "ui/splash/SplashService.h"

class SplashPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/Splash";
    SplashPageDataModel() : DataModelBase(ADDRESS) {}
};

class SplashPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, hintText)
    ELEMENT(TextElement, progressText)
    ELEMENT(ButtonElement, supportButton)
    Q_PROPERTY(double displayedProgress MEMBER displayedProgress NOTIFY progressChanged)
    Q_PROPERTY(double progressTweenDuration MEMBER progressTweenDuration)
    Q_PROPERTY(double supportPressPunch MEMBER supportPressPunch)
    Q_PROPERTY(double supportPressDuration MEMBER supportPressDuration)
public:
    ~SplashPageView() override;

    /// Moves the bar there from where it is.
    void SetProgress(double normalized);
    void PlaySupportPress();

Q_SIGNALS:
    void progressChanged();

private:
    // Sets the value, its text and the signal together. Tween steps and direct jumps both pass
    // through here, so the three stay in step.
    void ApplyProgress(double normalized);

    // What the bar shows now, from 0 to 1, not the goal it is moving to.
    double displayedProgress = 0;
    // Zero or less makes SetProgress jump to the goal without a tween.
    double progressTweenDuration = 0.35;
    double supportPressPunch = 0.08;
    double supportPressDuration = 0.18;
    Tween progressTween;
    Tween pressTween;
};

/// The first page: it stays while the game starts.
class SplashPagePresenter : public Presenter<SplashPageView, SplashPageDataModel>
{
public:
    static constexpr const char* SUPPORT_URL = "https://tolvar.example/support";

    // The configuration and the random source are not kept here but go on to the hint service. The
    // arguments are held by reference and must outlive the page.
    SplashPagePresenter(IStartupProgressReader& progress, ConfigService& config, ISessionStore& sessions,
                        PopupFlow& popups, IAnalyticsReporter& analytics, IRestLogger& logger, IPlatform& platform,
                        IRandom& random)
        : progress(progress),
          sessions(sessions),
          popups(popups),
          analytics(analytics),
          logger(logger),
          platform(platform),
          hints(config, random)
    {
    }

protected:
    void OnOpen() override;

private:
    Task<> ConfirmSupportAsync();
    void OpenSupport();
    QString BuildSupportUrl(const QString& userId) const;

    IStartupProgressReader& progress;
    ISessionStore& sessions;
    PopupFlow& popups;
    IAnalyticsReporter& analytics;
    IRestLogger& logger;
    IPlatform& platform;
    SplashService hints;
    // True from the press until the player has answered, so only one question is open at a time.
    bool confirmInFlight = false;
};
