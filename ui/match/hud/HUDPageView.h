/*
 * Declares the page that shows a running match and the calls by which it is filled. Setters hand
 * their values straight to the elements, while colours and the goal flag are also kept as
 * properties, with signals for QML bindings. Player rows are handed out by side, from pools that
 * outlive a clearing of the page.
 */
#pragma once

#include "foundation/pool/Pool.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/screens/ViewBase.h"
#include "simulation/data/MatchTime.h"
#include "ui/match/hud/GoalCelebrationAnimator.h"
#include "ui/match/hud/GoalOverlay.h"
#include "ui/match/hud/HudWidgets.h"
#include "ui/match/hud/PlayerElement.h"
#include "ui/match/widgets/StatElement.h"
#include "ui/match/widgets/TeamHeader.h"

/// The match on its page: score and clock, the pitch, and under it both elevens or their numbers.
class HUDPageView : public ViewBase, public IPrewarmable
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TeamHeader, homeTeam)
    ELEMENT(TeamHeader, awayTeam)
    ELEMENT(TextElement, clockText)
    ELEMENT(TextElement, legsText)
    ELEMENT(TextElement, eventText)
    ELEMENT(QQuickItem, pitchPlace)
    ELEMENT(TabBar, tabBar)
    ELEMENT(BottomBar, bottomBar)
    ELEMENT(QQmlComponent, playerTemplate)
    ELEMENT(QQuickItem, homePlayersParent)
    ELEMENT(QQuickItem, awayPlayersParent)
    ELEMENT(StatBoardElement, statBoard)
    ELEMENT(SpeedPopup, speedPopup)
    ELEMENT(SkipProgress, skipProgress)
    ELEMENT(GoalOverlay, goalOverlay)
    ELEMENT(GoalCelebrationAnimator, celebration)
    ELEMENT(ButtonElement, managePlayersButton)
    Q_PROPERTY(QString defaultClubLogoSprite MEMBER defaultClubLogoSprite)
    Q_PROPERTY(double manageButtonAnimDuration MEMBER manageButtonAnimDuration)
    Q_PROPERTY(double manageButtonHiddenScale MEMBER manageButtonHiddenScale)
    Q_PROPERTY(QColor homeColor MEMBER homeColor NOTIFY colorsChanged)
    Q_PROPERTY(QColor awayColor MEMBER awayColor NOTIFY colorsChanged)
    Q_PROPERTY(bool tellsOfGoal MEMBER tellsOfGoal NOTIFY tellsOfGoalChanged) // the line of commentary
public:
    explicit HUDPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    ~HUDPageView() override;

    // Raised on each click of managePlayersButton, once OnCreated has subscribed to it.
    Event<> ManagePlayersClicked;

    void SetHomeTeam(const QString& name) { homeTeam->SetName(name); }
    void SetAwayTeam(const QString& name) { awayTeam->SetName(name); }
    void SetScore(int home, int away);
    void SetHomeLogo(const QString& url, const QString& category);
    void SetAwayLogo(const QString& url, const QString& category);
    void SetTeamColors(const QColor& home, const QColor& away);
    /// Whole minutes of the match, however many, and seconds.
    void SetTime(MatchTime time);
    void SetLeg(const QString& label) { legsText->SetText(label); }
    void SetEventText(const QString& text, bool isGoal);
    void ClearEventText();
    // Switches the panels and the look of the tabs. It doesn't raise the tab bar's click events.
    void SetActiveTab(HUDTab tab) { tabBar->SetActive(tab); }

    // Deactivates the rows of both sides but keeps their pools, so pointers got from RequestPlayer
    // should be dropped along with this call.
    void ClearPlayers();
    /// Null when no row can be made.
    Hud::PlayerElement* RequestPlayer(Possession side) { return Rows(side).RequestActive(); }
    /// Makes the rows of two elevens.
    Task<> PrewarmAsync(CancellationToken token) override;

    // Also sets the small scale from which the animated showing grows, so hide first if the whole
    // motion is to be seen.
    void HideManagePlayersButtonInstant();
    void ShowManagePlayersButtonAnimated();

Q_SIGNALS:
    // One signal serves both colours. SetTeamColors raises it after storing the two, so a binding
    // never sees a new home colour beside an old away colour.
    void colorsChanged();
    void tellsOfGoalChanged();

protected:
    void OnCreated() override;

private:
    static constexpr double eventFadeDuration = 0.2;
    // How many rows PrewarmAsync asks for on each side; RequestPlayer isn't held to this number.
    static constexpr int rowsPerTeam = 11;

    Pool<Hud::PlayerElement>& Rows(Possession side);

    QString defaultClubLogoSprite;
    double manageButtonAnimDuration = 0.35;
    // With the default the button grows from 0.7 to its full size of 1.
    double manageButtonHiddenScale = 0.7;
    QColor homeColor;
    QColor awayColor;
    bool tellsOfGoal = false;
    // Empty until Rows is first asked for this side.
    std::optional<Pool<Hud::PlayerElement>> homeRows;
    std::optional<Pool<Hud::PlayerElement>> awayRows;
    Tween eventFade;
    // None until the button is first shown, as a default Sequence() is what a new motion is built
    // from.
    Sequence manageButtonMotion = Sequence::None();
    Subscription manageClick;
};
