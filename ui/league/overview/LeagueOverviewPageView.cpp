/*
 * Draws the league page: a table of teams, a list of the player's matches, the tabs between them
 * and the buttons for leaving. Rows come from pools built in OnCreated, so rendering and
 * prewarming must come after it. Each render hands the old rows back, binds new ones and places
 * them by `y`. It also notes the player's row and his next match, which ScrollToRelevant and the
 * slide after a match rely on.
 */
#include "ui/league/overview/LeagueOverviewPageView.h"

#include "engine/tasks/Combine.h"
#include "foundation/images/AssetCategories.h"

LeagueOverviewPageView::~LeagueOverviewPageView()
{
    // The callbacks of these tweens hold raw pointers to this view or its scrolls, so they stop
    // before the members go. The cast gives the braces one element type, for a Sequence is a Tween
    // of its own kind.
    for (Tween* tween : {static_cast<Tween*>(&rankTween), &standingsScrollTween, &fixturesScrollTween})
        tween->Kill();
}

void LeagueOverviewPageView::OnCreated()
{
    ranks.emplace(rankTemplate, 0, standingsContainer);
    playedGames.emplace(playedGameTemplate, 0, fixturesContainer);
    upcomingGames.emplace(upcomingGameTemplate, 0, fixturesContainer);
}

void LeagueOverviewPageView::SetActiveTab(LeagueOverviewTab tab)
{
    // The number of the enum value serves as the index of the tab, so the two must stay in step.
    tabStyle->Select(int(tab));
    standingsRoot->SetActive(tab == LeagueOverviewTab::Standings);
    fixturesRoot->SetActive(tab == LeagueOverviewTab::Fixtures);
}

void LeagueOverviewPageView::SetFinishedMode(bool finished, bool afterMatch)
{
    // Before the season's end the page offers back and leave, or back and onward if it follows a
    // match. Once finished, continue takes the place of both back and leave.
    backButton->SetActive(!finished);
    continueButton->SetActive(finished);
    onwardButton->SetActive(afterMatch);
    leaveButton->SetActive(!finished && !afterMatch);
}

void LeagueOverviewPageView::SetLeagueIcon(const QString& url)
{
    Forget(leagueIconLoad.Load(leagueIcon, url, AssetCategories::LeagueLogos, leagueFallbackSprite));
}

void LeagueOverviewPageView::SetWeek(int currentWeek, int totalWeeks)
{
    currentWeekTxt->SetText(QString::number(currentWeek));
    totalWeeksTxt->SetText(QString::number(totalWeeks));
}

void LeagueOverviewPageView::RenderStandings(const std::vector<RankedTeam>& rows,
                                             std::optional<int> animateUserFromRank)
{
    // The slide's callbacks use userRow and the old rows, so it must end before either is reset.
    rankTween.Kill();
    ranks->DeactivateAllItems();
    activeRows.clear();
    userRow = nullptr;
    userIndex = -1;
    for (const RankedTeam& team : rows)
    {
        RankElement* row = ranks->RequestActive();
        if (!row)
            continue;
        row->Bind(team);
        row->setZ(0); // A slide may have ended early.
        // The index counts the rows really shown, not those passed in, for a row the pool could
        // not give is skipped. TryAnimateUserRow uses it on activeRows.
        if (team.IsUser() && !userRow)
        {
            userRow = row;
            userIndex = int(activeRows.size());
        }
        activeRows.push_back(row);
    }
    // Comes before the slide, which reads its slots from the `y` of the laid-out rows.
    LayOutStandings();
    if (animateUserFromRank)
        TryAnimateUserRow(*animateUserFromRank);
}

void LeagueOverviewPageView::LayOutStandings()
{
    constexpr std::size_t top = 3;
    spacer->SetActive(activeRows.size() > top);
    double y = 0;
    for (std::size_t i = 0; i < activeRows.size(); ++i)
    {
        // With rows 100 high, a spacer of 20 and a spacing of 10, the first three lie at 0, 110
        // and 220, the spacer at 330 and the fourth row at 360.
        if (i == top)
        {
            spacer->setY(y);
            y += spacer->height() + rowSpacing;
        }
        activeRows[i]->setY(y);
        y += activeRows[i]->height() + rowSpacing;
    }
    // Takes off the spacing after the last row. With no rows that would be below zero, hence the
    // bound.
    standingsContainer->setHeight(std::max(y - rowSpacing, 0.0));
}

void LeagueOverviewPageView::RenderFixtures(const std::vector<UserFixture>& fixtures,
                                            const UserIdentityOverride& identity)
{
    playedGames->DeactivateAllItems();
    upcomingGames->DeactivateAllItems();
    firstUpcomingRow = nullptr;
    double y = 0;
    for (const UserFixture& fixture : fixtures)
    {
        const bool isPlayed = fixture.Status == FixtureStatus::Played;
        // Two pools fill one container, and the shared `y` keeps the matches in the order given.
        // Whatever is not Played counts as upcoming. Bind is virtual, so a played row also shows
        // its result.
        UpcomingGame* row = isPlayed ? playedGames->RequestActive() : upcomingGames->RequestActive();
        if (!row)
            continue;
        row->Bind(fixture, identity);
        if (!isPlayed && !firstUpcomingRow)
            firstUpcomingRow = row;
        row->setY(y);
        y += row->height() + rowSpacing;
    }
    fixturesContainer->setHeight(std::max(y - rowSpacing, 0.0));
}

void LeagueOverviewPageView::ScrollToRelevant(LeagueOverviewTab tab)
{
    if (tab == LeagueOverviewTab::Standings)
        ScrollToCentre(standingsScroll, userRow, standingsScrollTween);
    else
        ScrollToCentre(fixturesScroll, firstUpcomingRow, fixturesScrollTween);
}

void LeagueOverviewPageView::ScrollToCentre(ScrollElement* scroll, const QQuickItem* target, Tween& running)
{
    // The farthest the content can scroll. Without a target, or with a pixel or less to go, the
    // position stays as it is.
    const double range = scroll->ContentSize().height() - scroll->height();
    if (!target || range <= 1)
        return;
    // In a window 600 high, a row 100 high at 1000 gives 1000 + (100 - 600) / 2 = 750, which puts
    // its middle at the window's middle. Near either end the clamp wins.
    const double to = std::clamp(target->y() + (target->height() - scroll->height()) / 2, 0.0, range);
    running.Kill();
    running = Tween::Float(scroll->Position().y(), to, SCROLL_REVEAL_DURATION,
                           [scroll](double y) {
                               scroll->SetPosition({0, y});
                           })
                  .SetEase(QEasingCurve::InOutSine)
                  .SetLink(scroll);
}

void LeagueOverviewPageView::SetUserName(const QString& name)
{
    // Lasts until the next RenderStandings, which binds the server's name again. An empty name
    // leaves that one in place.
    if (userRow && !name.isEmpty())
        userRow->SetName(name);
}

void LeagueOverviewPageView::SetUserLogoUrl(const QString& url)
{
    if (userRow && !url.isEmpty())
        userRow->SetLogoUrl(url);
}

Task<> LeagueOverviewPageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    // Side by side, for somebody waits at the splash page, and each frame takes its time.
    return WhenAll({ranks->WarmAsync(PREWARM_COUNT, perFrame, token),
                    playedGames->WarmAsync(PREWARM_COUNT, perFrame, token),
                    upcomingGames->WarmAsync(PREWARM_COUNT, perFrame, token)});
}
