/*
 * Defines the common base of the league sections, one presenter for each of three league states,
 * the view of the active one and the line-up card. State() tells which state a presenter stands
 * for, so an owner can choose among them, call Activate on one and Deactivate on the rest.
 * Services flow down through Follow and are kept as pointers. The view knows no services: it draws
 * a summary and raises events, which the active presenter turns into pages.
 */
#pragma once

#include "doors/MainMenu.h"
#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/PageFlow.h"
#include "server/state/GameState.h"
#include "services/attention/Notifiers.h"
#include "services/league/LeagueService.h"
#include "ui/mainmenu/play/DailyMatchRewardStrip.h"

/// What the play tab shows for one state of the league.
class LeagueSectionPresenterBase : public VisualElement
{
    Q_OBJECT
public:
    // Both the sections and ManageLineupCard keep the address of this struct, so it must outlive
    // them and must not be a temporary.
    struct Services
    {
        LeagueService& leagues;
        PageFlow& pages;
        ClubProfileState& profile;
        MainMenuNavigator& navigator;
        NewPlayersNotifier& newPlayers;
        SquadUpgradesNotifier& squadUpgrades;
        // A reference to a second struct, which the reward strip in turn keeps by address; it has
        // to live as long.
        const DailyMatchRewardStrip::Services& rewards;
        IRestLogger& logger;
    };
    explicit LeagueSectionPresenterBase(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// Once it is filled in: each time the tab opens, also when the section was there before.
    Event<> Activated;

    virtual LeagueDisplayState State() const = 0;
    // An override must call this one too, or Game() has nothing to return.
    virtual void Follow(const Services& value) { services = &value; }
    // Not virtual, so the order stays fixed: show, fill in, raise Activated. Sections add their
    // part in OnActivated.
    void Activate();
    virtual void Deactivate() { SetActive(false); }

protected:
    virtual void OnActivated() {}
    // Dereferences without a check, so it may be used only after Follow.
    const Services& Game() const { return *services; }

private:
    const Services* services = nullptr;
};

/// Whom the player meets next.
struct ActiveLeagueSummary
{
    // Empty when no match is to come. The view then disables its button and clears the power.
    std::optional<MatchTeam> Opponent;
    QString LeagueIconUrl;

    static ActiveLeagueSummary Resolve(const std::optional<NextMatch>& nextMatch,
                                       const std::optional<ActiveLeagueStatus>& current);
};

// Draws the opponent and the league of the active section, and passes clicks on as events without
// knowing where they lead.
class ActiveLeagueSectionView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, nextMatchButton)
    ELEMENT(ImageElement, opponentLogo)
    ELEMENT(TextElement, opponentPowerTxt)
    ELEMENT(ButtonElement, tableButton)
    ELEMENT(ImageElement, leagueLogo)
    Q_PROPERTY(QString opponentLogoFallback MEMBER opponentLogoFallback)
    Q_PROPERTY(QString leagueLogoFallback MEMBER leagueLogoFallback)
    Q_PROPERTY(bool hasOpponent READ HasOpponent NOTIFY rendered)
public:
    explicit ActiveLeagueSectionView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> NextMatchClicked;
    Event<> TableClicked;

    void Render(const ActiveLeagueSummary& summary);
    // Apart from Render, since the summary carries the colour as text and the presenter resolves
    // it.
    void SetOpponentPowerColor(const QColor& color) { opponentPowerTxt->SetColor(color); }
    /// -1 without an opponent.
    int OpponentPower() const { return opponentPower; }
    // Relies on real strengths being zero or more, so a team of strength 0 still counts as an
    // opponent.
    bool HasOpponent() const { return opponentPower >= 0; }

Q_SIGNALS:
    void rendered();

protected:
    void OnCreated() override;

private:
    QString opponentLogoFallback;
    QString leagueLogoFallback;
    int opponentPower = -1;
    // Shared by both logos, so one Render starts two loads through it.
    ImageLoadHandleSet loads;
    Subscriptions clicks;
};

/// A running season: the next match, its rewards, the table and the way to the line-up.
class ActiveLeagueSectionPresenter : public LeagueSectionPresenterBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ActiveLeagueSectionView, view)
    ELEMENT(DailyMatchRewardStrip, rewardStrip)
    Q_PROPERTY(QColor defaultHomeColor MEMBER defaultHomeColor)
    Q_PROPERTY(QColor defaultAwayColor MEMBER defaultAwayColor)
public:
    // The colours by side of the pitch, not by player and opponent.
    struct Colors
    {
        QColor Home;
        QColor Away;
    };
    explicit ActiveLeagueSectionPresenter(QQuickItem* parent = nullptr) : LeagueSectionPresenterBase(parent) {}
    // Cancels what the activation started; the colour binding writes into this object and must not
    // outlive it.
    ~ActiveLeagueSectionPresenter() override { StopFollowing(); }

    LeagueDisplayState State() const override { return LeagueDisplayState::Active; }
    void Follow(const Services& value) override;
    void Deactivate() override;
    /// False when no match is to come.
    bool TryOpenNextMatch(bool openOnSquadTab);
    Colors ResolveMatchColors() const;
    /// As servers and profiles write colours, with or without "#".
    static QColor ResolveColor(const QString& hex, const QColor& fallback);

protected:
    void OnActivated() override;

private:
    // Drops the clicks and cancels the activation. Calling it twice does no harm, as the second
    // call finds nothing left.
    void StopFollowing();

    // In bytes about 30, 90, 217, a blue; the away default below is about 217, 46, 46, a red. QML
    // can replace both.
    QColor defaultHomeColor = QColor::fromRgbF(0.118F, 0.353F, 0.851F);
    QColor defaultAwayColor = QColor::fromRgbF(0.851F, 0.18F, 0.18F);
    // Taken at activation and not updated in between, so the page opens for the same match that
    // the view shows.
    std::optional<NextMatch> nextMatch;
    QString teamColorHex;
    // One source for the colour binding and the preparation of the match page, so that both end
    // together.
    std::unique_ptr<CancellationSource> activation;
    // Made anew at each activation, unlike the links of the two sections below, which are made
    // once on creation.
    Subscriptions clicks;
};

/// The season is over; the table tells how it went.
class FinishedLeagueSectionPresenter : public LeagueSectionPresenterBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, resultButton)
public:
    explicit FinishedLeagueSectionPresenter(QQuickItem* parent = nullptr) : LeagueSectionPresenterBase(parent) {}
    LeagueDisplayState State() const override { return LeagueDisplayState::Finished; }

protected:
    void OnCreated() override;

private:
    // A single link from OnCreated; it stays through Activate and Deactivate.
    Subscription clicks;
};

/// An invitation to choose a league.
class NoLeagueSectionPresenter : public LeagueSectionPresenterBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, selectLeagueButton)
public:
    explicit NoLeagueSectionPresenter(QQuickItem* parent = nullptr) : LeagueSectionPresenterBase(parent) {}
    LeagueDisplayState State() const override { return LeagueDisplayState::NoLeague; }

protected:
    void OnCreated() override;

private:
    Subscription clicks;
};

/// Leads to the line-up: that of the next match, else the club's.
class ManageLineupCard : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    ELEMENT(VisualElement, newPlayersNotif)
    ELEMENT(VisualElement, upgradeIcon)
public:
    explicit ManageLineupCard(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // Keeps the address of the services and a reference to the section, so both must outlive the
    // card or its next Follow.
    void Follow(const LeagueSectionPresenterBase::Services& value, ActiveLeagueSectionPresenter& section);

private:
    // Needs services, so Follow sets them before it calls this.
    void RefreshBadges();

    const LeagueSectionPresenterBase::Services* services = nullptr;
    Subscriptions links;
};
