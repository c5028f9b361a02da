/*
 * Fills the sections that the play tab shows for a running, a finished or a missing league, and
 * the line-up card beside them. Activate shows a section, lets it fill itself in OnActivated and
 * then raises Activated. The active section takes a snapshot of the next match, passes a summary
 * to its view and ties clicks, colour and page preparation to one activation. Its TryOpenNextMatch
 * serves both its own button and the card. Follow must precede activation and clicks, because both
 * reach for the services.
 */
#include "ui/mainmenu/play/LeagueSections.h"

#include "doors/LeaguePages.h"
#include "doors/NextMatch.h"
#include "engine/text/ParseColor.h"
#include "foundation/images/AssetCategories.h"

void LeagueSectionPresenterBase::Activate()
{
    SetActive(true);
    OnActivated();
    Activated.Raise();
}

ActiveLeagueSummary ActiveLeagueSummary::Resolve(const std::optional<NextMatch>& nextMatch,
                                                 const std::optional<ActiveLeagueStatus>& current)
{
    ActiveLeagueSummary summary;
    // The opponent is the other side: when the player is at home, it is the away team.
    if (nextMatch)
        summary.Opponent = nextMatch->IsHome ? nextMatch->Away : nextMatch->Home;
    if (current)
        summary.LeagueIconUrl = current->IconUrl;
    return summary;
}

void ActiveLeagueSectionView::OnCreated()
{
    clicks += nextMatchButton->Clicked.Subscribe([this] { NextMatchClicked.Raise(); });
    clicks += tableButton->Clicked.Subscribe([this] { TableClicked.Raise(); });
}

void ActiveLeagueSectionView::Render(const ActiveLeagueSummary& summary)
{
    const std::optional<MatchTeam>& opponent = summary.Opponent;
    nextMatchButton->SetInteractable(opponent.has_value());
    // Set before rendered is emitted, because hasOpponent is worked out from this number.
    opponentPower = opponent ? opponent->Strength : -1;
    opponentPowerTxt->SetText(opponent ? QString::number(opponentPower) : QString());
    Forget(loads.Load(opponentLogo, opponent ? opponent->LogoUrl : QString(), AssetCategories::ClubLogos,
                      opponentLogoFallback));
    Forget(loads.Load(leagueLogo, summary.LeagueIconUrl, AssetCategories::LeagueLogos, leagueLogoFallback));
    Q_EMIT rendered();
}

void ActiveLeagueSectionPresenter::Follow(const Services& value)
{
    // The base stores the services that Game() returns, so leaving this call out would break
    // OnActivated.
    LeagueSectionPresenterBase::Follow(value);
    rewardStrip->Follow(value.rewards);
}

/// Whoever sees his next match goes there soon, but the menu comes first.
static Task<> PrepareNextMatchAsync(PageFlow* pages, CancellationToken token)
{
    constexpr double untilSettled = 1;
    // Leaving the section cancels the token, so a short look at the tab need not load the page.
    co_await FrameLoop::Current().Delay(untilSettled, token, TimeKind::Real);
    co_await pages->PrewarmAsync(QString::fromLatin1(NextMatchPageDataModel::ADDRESS), token);
}

void ActiveLeagueSectionPresenter::OnActivated()
{
    // Activate can run again without a Deactivate between. Without this the view's clicks would be
    // subscribed twice and open two pages.
    StopFollowing();
    clicks += view->TableClicked.Subscribe([this] {
        Forget(Game().pages.ShowAsync(std::make_shared<LeagueOverviewPageDataModel>(std::nullopt, true, false)));
    });
    clicks += view->NextMatchClicked.Subscribe([this] { TryOpenNextMatch(false); });
    activation = std::make_unique<CancellationSource>();
    // While the state is not known the section shows no opponent and the button rests, rather than
    // offering an old match.
    nextMatch = Game().leagues.IsStateKnown() ? Game().leagues.NextMatch() : std::nullopt; // Never that of before.
    if (!nextMatch)
        Game().logger.Info(QStringLiteral("[ActiveLeagueSection] No upcoming match to display"));
    const std::optional<ActiveLeagueStatus>& current = Game().leagues.Current();
    const auto summary = ActiveLeagueSummary::Resolve(nextMatch, current);
    view->Render(summary);
    view->SetOpponentPowerColor(
        ResolveColor(summary.Opponent ? summary.Opponent->PrimaryColorHex : QString(), Qt::white));
    rewardStrip->Refresh(current ? current->MatchReward : std::nullopt);
    // The colour is kept for ResolveMatchColors, which runs when the match page is opened. The
    // token ends the binding with this activation.
    Game().profile.BindTeamColorHex([this](const QString& hex) { teamColorHex = hex; }, activation->Token());
    if (nextMatch)
        Forget(PrepareNextMatchAsync(&Game().pages, activation->Token()));
}

void ActiveLeagueSectionPresenter::Deactivate()
{
    StopFollowing();
    LeagueSectionPresenterBase::Deactivate();
}

void ActiveLeagueSectionPresenter::StopFollowing()
{
    clicks.Clear();
    // The member is emptied before the cancel, so whatever the cancel sets off finds no
    // activation.
    if (const auto last = std::exchange(activation, nullptr))
        last->Cancel();
}

bool ActiveLeagueSectionPresenter::TryOpenNextMatch(bool openOnSquadTab)
{
    if (!nextMatch)
        return false;
    // The league may be missing even when a match is known; the page then gets an empty logo
    // address.
    const std::optional<ActiveLeagueStatus>& current = Game().leagues.Current();
    const Colors colors = ResolveMatchColors();
    Forget(Game().pages.ShowAsync(NextMatchPageBuilder()
                                      .SetMatch(*nextMatch)
                                      .SetLeagueLogo(current ? current->WhiteIconUrl : QString())
                                      .SetColors(colors.Home, colors.Away)
                                      .SetOpenOnSquadTab(openOnSquadTab)
                                      .Build()));
    return true;
}

ActiveLeagueSectionPresenter::Colors ActiveLeagueSectionPresenter::ResolveMatchColors() const
{
    // The player's colour goes to the side he plays on. At home that is Home = teamColorHex and
    // Away = the opponent's; away it is the reverse. Each side has its own default for a colour
    // that cannot be read.
    const bool isHome = nextMatch && nextMatch->IsHome;
    const QString opponent = !nextMatch ? QString()
                             : isHome   ? nextMatch->Away.PrimaryColorHex
                                        : nextMatch->Home.PrimaryColorHex;
    return {ResolveColor(isHome ? teamColorHex : opponent, defaultHomeColor),
            ResolveColor(isHome ? opponent : teamColorHex, defaultAwayColor)};
}

QColor ActiveLeagueSectionPresenter::ResolveColor(const QString& hex, const QColor& fallback)
{
    return ParseColor(hex.trimmed(), fallback);
}

void FinishedLeagueSectionPresenter::OnCreated()
{
    // Game() is read at the click and not here, so the services may be set after the element is
    // created.
    clicks = resultButton->Clicked.Subscribe(
        [this] { Forget(Game().pages.ShowAsync(std::make_shared<LeagueOverviewPageDataModel>())); });
}

void NoLeagueSectionPresenter::OnCreated()
{
    // As above, the services are looked up only when the button is clicked.
    clicks = selectLeagueButton->Clicked.Subscribe(
        [this] { Forget(Game().pages.ShowAsync(std::make_shared<LeaguePageDataModel>())); });
}

void ManageLineupCard::Follow(const LeagueSectionPresenterBase::Services& value, ActiveLeagueSectionPresenter& section)
{
    services = &value;
    // Drops the links of an earlier Follow, else one click would be answered twice.
    links.Clear();
    links += value.newPlayers.Changed.Subscribe([this](bool) { RefreshBadges(); });
    links += value.squadUpgrades.Changed.Subscribe([this](bool) { RefreshBadges(); });
    // The section is held by reference and must live as long as this link.
    links += button->Clicked.Subscribe([this, &section] {
        // True means that the match page is on its way, so the squad tab must not open as well.
        if (section.TryOpenNextMatch(true))
            return;
        services->logger.Info(QStringLiteral("[ManageLineupCard] no next match, opening the squad tab"));
        services->navigator.RequestTab(MainMenuTab::Squad);
    });
    // The events report changes only, so the first state has to be drawn by hand.
    RefreshBadges();
}

void ManageLineupCard::RefreshBadges()
{
    const bool hasNew = services->newPlayers.HasNewPlayers();
    newPlayersNotif->SetActive(hasNew);
    // One mark at a time: new players go before upgrades, and the upgrade icon returns once there
    // are none.
    upgradeIcon->SetActive(!hasNew && services->squadUpgrades.HasUpgradableSquadPlayers());
}
