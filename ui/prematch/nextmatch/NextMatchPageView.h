/*
 * Declares the page as QML sees it: the elements the template hands in, the state the start button
 * binds to, and the calls that fill them. Data comes in through the setters and render calls; taps
 * on issue and player rows go out through the two events. The view decides nothing about money or
 * fixes itself, but asks through a callback or reports the tap.
 */
#pragma once

#include "engine/elements/ScrollElement.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/ViewBase.h"
#include "foundation/widgets/TabSwitcherStyle.h"
#include "ui/common/RetryOffer.h"
#include "ui/prematch/nextmatch/NextMatchPageAnimator.h"

class NextMatchPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(GroupElement, matchContent)
    ELEMENT(QQuickItem, squadTabPlace)
    // Balances.
    ELEMENT(TextElement, healthCountTxt)
    ELEMENT(ButtonElement, healthPillButton)
    ELEMENT(VisualElement, staminaPill)
    ELEMENT(TextElement, staminaCountTxt)
    ELEMENT(ButtonElement, staminaPillButton)
    ELEMENT(TextElement, moneyCountTxt)
    ELEMENT(ButtonElement, moneyPillButton)
    ELEMENT(VisualElement, energyPill)
    ELEMENT(TextElement, energyCountTxt)
    ELEMENT(ButtonElement, energyPillButton)
    ELEMENT(VisualElement, energyTimerRoot)
    ELEMENT(TextElement, energyTimerTxt)
    // The fixture.
    ELEMENT(ImageElement, leagueLogoImg)
    ELEMENT(TextElement, leagueNameTxt)
    ELEMENT(NextMatchTeamPanel, homePanel)
    ELEMENT(NextMatchTeamPanel, awayPanel)
    // The team.
    ELEMENT(QuickFixDrawerView, drawer)
    ELEMENT(QQuickItem, issueContainer)
    ELEMENT(QQmlComponent, issueTemplate)
    ELEMENT(ScrollElement, playerScroll)
    ELEMENT(QQuickItem, playerContainer)
    ELEMENT(QQmlComponent, playerTemplate)
    ELEMENT(RetryOffer, retry) // in place of the players
    ELEMENT(ReadinessBarView, readinessBar)
    // The way on, and back.
    ELEMENT(ButtonElement, startButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(ButtonElement, teamManagementButton)
    ELEMENT(ButtonElement, startTabButton)
    ELEMENT(TabSwitcherStyle, footerTabs)
    ELEMENT(NextMatchPageAnimator, animator)
    Q_PROPERTY(QColor energyValueColor MEMBER energyValueColor)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
    /// The button is tapped either way; it only looks different.
    Q_PROPERTY(bool startEnabled READ IsStartEnabled NOTIFY startChanged)
    Q_PROPERTY(int startCost READ StartCost NOTIFY startChanged) // 0: none is shown
    Q_PROPERTY(bool showsStamina READ ShowsStamina NOTIFY startChanged)
public:
    // These are positions in footerTabs, so they have to match the order of the tabs in the
    // template.
    static constexpr int FOOTER_TEAM_MANAGEMENT_TAB = 0;
    static constexpr int FOOTER_START_TAB = 1;

    explicit NextMatchPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // Both carry the model that the tapped row was last rendered with.
    Event<const IssueRowModel&> FixClicked;
    Event<const NextMatchPlayerRowModel&> PlayerClicked;

    void SetLeague(const QString& logoUrl, const QString& name);
    void SetTeams(NextMatchTeamInfo home, NextMatchTeamInfo away);
    void SetKits(qint64 health, qint64 stamina);
    void SetMoney(qint64 value);
    void SetEnergy(qint64 value, qint64 max);
    /// An empty one hides it.
    void SetEnergyTimer(const QString& text);
    void SetStaminaPillVisible(bool visible) { staminaPill->SetActive(visible); }
    void SetEnergyPillVisible(bool visible) { energyPill->SetActive(visible); }

    // Replaces all issue rows. It also disarms them, so an armed fix has to be set again with
    // SetArmedFix.
    void RenderIssues(const std::vector<IssueRowModel>& rows);
    // Asks canAfford for each shown row that has a fix; the callback is not kept.
    void RefreshAffordability(const std::function<bool(const IssueRowModel&)>& canAfford);
    /// By its check's code; an empty one disarms them all.
    void SetArmedFix(const QString& code);
    // Replaces all player rows. withStamina goes to each row and to the page's own showsStamina.
    void RenderPlayers(const std::vector<NextMatchPlayerRowModel>& rows, bool withStamina);
    /// Shows who keeps the match from starting. False when it is nobody.
    bool FlashBlockingPlayers();

    void SetStartEnabled(bool value);
    void SetStartCost(int cost);
    bool IsStartEnabled() const { return startEnabled; }
    int StartCost() const { return startCost; }
    bool ShowsStamina() const { return showsStamina; }

    // These two switch the match content on or off and move the footer tab along with it, so
    // content and tab stay in step.
    void ShowMatchContent();
    void ShowSquadContent();
    // Fills both pools ahead of use, spread over frames. Needs the pools that OnCreated makes.
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

Q_SIGNALS:
    // Raised for the enabled state, the cost and the stamina display alike, so a binding to one is
    // read again when another changes.
    void startChanged();

protected:
    void OnCreated() override;

private:
    // Scrolls to the first blocking player, then flashes all who block.
    void FlashBlockingRows();

    // A default that the template may replace.
    QColor energyValueColor = QColor::fromRgbF(0.16f, 0.86f, 0.36f);
    QString leagueFallbackSprite;
    bool startEnabled = false;
    int startCost = 0;
    bool showsStamina = false;
    // Empty until OnCreated, since the templates and containers they are built from are not there
    // in the constructor.
    std::optional<Pool<PreMatchIssueElement>> issues;
    std::optional<Pool<NextMatchPlayerRow>> players;
    // The rows on show, in the order they were given. Emptied and refilled by each render, so
    // pointers from here should not be held beyond that.
    std::vector<PreMatchIssueElement*> activeIssues;
    std::vector<NextMatchPlayerRow*> activePlayers;
    // Declared after the pools and so destroyed before them. Issue and player rows share the map,
    // which works because the key is the element itself.
    std::map<QObject*, Subscription> taps; // of pooled rows
    ImageLoadHandle leagueLogoLoad;
};
