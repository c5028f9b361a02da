/*
 * Turns calls on the match page into changes of its elements, and passes a press of the manage
 * button on as an event. OnCreated binds the widgets that raise events of their own. Rows come
 * from one pool a side, which prewarming, requesting and clearing all reach through Rows. The two
 * animated parts, event text and manage button, each keep a handle that is killed before a new
 * state is set.
 */
#include "ui/match/hud/HUDPageView.h"

HUDPageView::~HUDPageView()
{
    eventFade.Kill();
    manageButtonMotion.Kill();
}

void HUDPageView::OnCreated()
{
    tabBar->Bind();
    bottomBar->Bind();
    skipProgress->Bind();
    speedPopup->Bind();
    manageClick = managePlayersButton->Clicked.Subscribe([this] { ManagePlayersClicked.Raise(); });
}

void HUDPageView::SetScore(int home, int away)
{
    homeTeam->SetScore(home);
    awayTeam->SetScore(away);
}

void HUDPageView::SetHomeLogo(const QString& url, const QString& category)
{
    homeTeam->SetLogo(url, category, defaultClubLogoSprite);
}

void HUDPageView::SetAwayLogo(const QString& url, const QString& category)
{
    awayTeam->SetLogo(url, category, defaultClubLogoSprite);
}

void HUDPageView::SetTeamColors(const QColor& home, const QColor& away)
{
    homeColor = home;
    awayColor = away;
    Q_EMIT colorsChanged();
    homeTeam->SetArrowColor(home);
    awayTeam->SetArrowColor(away);
    statBoard->SetStatColors(home, away);
}

void HUDPageView::SetTime(MatchTime time)
{
    const int seconds = int(ToSeconds(time));
    // Two digits are a minimum, not a limit: 5405 seconds give "90:05", and 7200 give "120:00".
    clockText->SetText(
        QStringLiteral("%1:%2").arg(seconds / 60, 2, 10, QLatin1Char('0')).arg(seconds % 60, 2, 10, QLatin1Char('0')));
}

void HUDPageView::SetEventText(const QString& text, bool isGoal)
{
    // Clearing first stops a running fade and puts the opacity at 0, so each new text fades in
    // from nothing.
    ClearEventText();
    eventText->SetText(text);
    tellsOfGoal = isGoal;
    Q_EMIT tellsOfGoalChanged();
    eventFade = Tween::Opacity(eventText, 1, eventFadeDuration);
}

void HUDPageView::ClearEventText()
{
    eventFade.Kill();
    eventText->SetText({});
    eventText->setOpacity(0);
}

// Builds a side's pool on first use. Both sides share the template and differ only in the parent
// that holds their rows.
Pool<Hud::PlayerElement>& HUDPageView::Rows(Possession side)
{
    std::optional<Pool<Hud::PlayerElement>>& rows = side == Possession::Home ? homeRows : awayRows;
    if (!rows)
        rows.emplace(playerTemplate, 0, side == Possession::Home ? homePlayersParent : awayPlayersParent);
    return *rows;
}

void HUDPageView::ClearPlayers()
{
    Rows(Possession::Home).DeactivateAllItems();
    Rows(Possession::Away).DeactivateAllItems();
}

Task<> HUDPageView::PrewarmAsync(CancellationToken token)
{
    co_await Rows(Possession::Home).WarmAsync(rowsPerTeam, 2, token);
    co_await Rows(Possession::Away).WarmAsync(rowsPerTeam, 2, token);
}

void HUDPageView::HideManagePlayersButtonInstant()
{
    manageButtonMotion.Kill();
    managePlayersButton->setOpacity(0);
    // Opacity alone doesn't keep a Qt Quick item from taking input, so the button is disabled too.
    managePlayersButton->setEnabled(false);
    managePlayersButton->setScale(manageButtonHiddenScale);
}

void HUDPageView::ShowManagePlayersButtonAnimated()
{
    manageButtonMotion.Kill();
    // Enabled before the motion starts, so a press counts while the button is still growing.
    managePlayersButton->setEnabled(true);
    manageButtonMotion = Sequence();
    manageButtonMotion.Append(Tween::Opacity(managePlayersButton, 1, manageButtonAnimDuration))
        .Join(Tween::Scale(managePlayersButton, 1, manageButtonAnimDuration).SetEase(QEasingCurve::OutBack))
        .SetLink(this);
}
