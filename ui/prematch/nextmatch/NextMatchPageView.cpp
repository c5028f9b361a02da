/*
 * Passes the page's data on to its text, panels and pooled rows, and turns taps on those rows into
 * the page's own events. OnCreated builds both pools, so it has to run before anything is rendered
 * or prewarmed. Each render hands all rows back to the pool, fills fresh ones and remembers them,
 * and the later calls for affordability, arming and flashing work on those remembered rows.
 */
#include "ui/prematch/nextmatch/NextMatchPageView.h"

#include "foundation/text/TextUtility.h"

void NextMatchPageView::OnCreated()
{
    ViewBase::OnCreated();
    issues.emplace(issueTemplate, 0, issueContainer);
    players.emplace(playerTemplate, 0, playerContainer);
    footerTabs->Select(FOOTER_START_TAB);
}

Task<> NextMatchPageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    // The eleven starters come first; warming the issue rows begins once these are done.
    co_await players->WarmAsync(11, perFrame, token);
    co_await issues->WarmAsync(6, perFrame, token);
}

void NextMatchPageView::SetLeague(const QString& logoUrl, const QString& name)
{
    leagueNameTxt->SetText(name);
    Forget(leagueLogoLoad.Load(leagueLogoImg, logoUrl, QStringLiteral("leagueLogos"), leagueFallbackSprite));
}

void NextMatchPageView::SetTeams(NextMatchTeamInfo home, NextMatchTeamInfo away)
{
    homePanel->Render(std::move(home));
    awayPanel->Render(std::move(away));
}

void NextMatchPageView::SetKits(qint64 health, qint64 stamina)
{
    healthCountTxt->SetText(QString::number(health));
    staminaCountTxt->SetText(QString::number(stamina));
}

void NextMatchPageView::SetMoney(qint64 value)
{
    moneyCountTxt->SetText(CurrencyFormatter::Format(value, CurrencyFormatStyle::Grouped));
}

void NextMatchPageView::SetEnergy(qint64 value, qint64 max)
{
    // With 12 of 50 this reads 12/50, where just the 12 takes the value colour.
    energyCountTxt->SetText(TextUtility::Isolate(
        TextUtility::GetColorRichText(QString::number(value), energyValueColor) + '/' + QString::number(max)));
}

void NextMatchPageView::SetEnergyTimer(const QString& text)
{
    energyTimerRoot->SetActive(!text.isEmpty());
    energyTimerTxt->SetText(text);
}

void NextMatchPageView::RenderIssues(const std::vector<IssueRowModel>& rows)
{
    // Gives the rows back before asking for new ones, so the same elements can be used again.
    issues->DeactivateAllItems();
    activeIssues.clear();
    for (const IssueRowModel& row : rows)
    {
        PreMatchIssueElement* element = issues->RequestActive();
        if (!element)
            continue;
        // Keyed by element: a reused row replaces its old entry instead of adding a second one.
        taps[element] =
            element->FixClicked.Subscribe([this](const IssueRowModel& tapped) { FixClicked.Raise(tapped); });
        element->Render(row);
        activeIssues.push_back(element);
    }
    // Comes after the rows are rendered, because the animator asks each whether it is blocking.
    animator->AnimateRows(activeIssues);
}

void NextMatchPageView::RefreshAffordability(const std::function<bool(const IssueRowModel&)>& canAfford)
{
    // Call it after RenderIssues: rendering a row leaves its affordability as it was in its last
    // use.
    for (PreMatchIssueElement* element : activeIssues)
        if (element->HasFix())
            element->SetAffordable(canAfford(element->Row()));
}

void NextMatchPageView::SetArmedFix(const QString& code)
{
    for (PreMatchIssueElement* element : activeIssues)
        if (element->HasFix())
            element->SetArmed(!code.isEmpty() && element->Row().Code == code);
}

void NextMatchPageView::RenderPlayers(const std::vector<NextMatchPlayerRowModel>& rows, bool withStamina)
{
    showsStamina = withStamina;
    // All three start properties share this signal, showsStamina among them.
    Q_EMIT startChanged();
    players->DeactivateAllItems();
    activePlayers.clear();
    for (const NextMatchPlayerRowModel& row : rows)
    {
        NextMatchPlayerRow* element = players->RequestActive();
        if (!element)
            continue;
        taps[element] =
            element->Clicked.Subscribe([this](const NextMatchPlayerRowModel& tapped) { PlayerClicked.Raise(tapped); });
        element->Render(row, withStamina);
        activePlayers.push_back(element);
    }
}

bool NextMatchPageView::FlashBlockingPlayers()
{
    // With no players rendered this also ends here, as there is nobody to flash.
    if (std::ranges::none_of(activePlayers, &NextMatchPlayerRow::BlocksKickoff))
        return false;
    // The open drawer covers them.
    if (drawer->IsOpen())
        drawer->SetOpen(false, true, [this] { FlashBlockingRows(); });
    else
        FlashBlockingRows();
    // True even while the drawer is still closing; the flash then follows when it has closed.
    return true;
}

void NextMatchPageView::FlashBlockingRows()
{
    // Searched again rather than handed over, as the players may have been rendered anew while the
    // drawer was closing.
    const auto first = std::ranges::find_if(activePlayers, &NextMatchPlayerRow::BlocksKickoff);
    if (first != activePlayers.end())
        playerScroll->Reveal(*first);
    // Rows that do not block ignore the call.
    for (NextMatchPlayerRow* row : activePlayers)
        row->FlashBlockingFrame();
}

void NextMatchPageView::SetStartEnabled(bool value)
{
    startEnabled = value;
    Q_EMIT startChanged();
}

void NextMatchPageView::SetStartCost(int cost)
{
    // A negative cost becomes 0, which shows none.
    startCost = std::max(cost, 0);
    Q_EMIT startChanged();
}

void NextMatchPageView::ShowMatchContent()
{
    matchContent->SetActive(true);
    footerTabs->Select(FOOTER_START_TAB);
}

void NextMatchPageView::ShowSquadContent()
{
    matchContent->SetActive(false);
    footerTabs->Select(FOOTER_TEAM_MANAGEMENT_TAB);
}
