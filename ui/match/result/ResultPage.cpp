/*
 * Fills the result page from the match and decides where its one button leads. OnOpen resets the
 * state and renders; after that HandleContinue drives everything. At half time it opens the
 * line-up, which calls back into this presenter to confirm changes and to start the second half.
 * At full time the first click turns to the rewards and the second waits for the post-match
 * refresh before it opens the players' levels. The flag continuing stops further clicks once the
 * page is on its way out.
 */
#include "ui/match/result/ResultPage.h"

#include "doors/Match.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ShowError.h"

// Nothing here reads it: it is there for its constructor, which runs during static initialisation.
const DeclaredScreen<ResultPagePresenter> declared;

// Takes the scores from the user's side, not home and away: 2 and 1 is a win, 1 and 2 a loss, 1
// and 1 a draw.
MatchOutcome ResultPagePresenter::ResolveOutcome(int userScore, int opponentScore)
{
    return userScore > opponentScore   ? MatchOutcome::Win
           : userScore < opponentScore ? MatchOutcome::Loss
                                       : MatchOutcome::Draw;
}

// The match counts by home and away. If the user plays away and it ends 1:3, this gives 3 and
// OpponentScore gives 1.
int ResultPagePresenter::UserScore() const
{
    const MatchOrchestrator& match = services.orchestrator;
    return match.UserIsHome() ? match.HomeScore() : match.AwayScore();
}

int ResultPagePresenter::OpponentScore() const
{
    const MatchOrchestrator& match = services.orchestrator;
    return match.UserIsHome() ? match.AwayScore() : match.HomeScore();
}

void ResultPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Set back on each opening, so a page opened again starts at the result and takes clicks once
    // more.
    panel = Panel::Result;
    continuing = false;
    GetView().ShowResultPanel();
    whileOpen += GetView().ContinueClicked.Subscribe([this] { HandleContinue(); });
    Render();
}

void ResultPagePresenter::Render()
{
    const MatchOrchestrator& match = services.orchestrator;
    ResultPageView& view = GetView();
    const QString& leg = IsFullTime() ? SecondHalfTitle : FirstHalfTitle;
    // A forfeit counts just at full time. It replaces the title, hides the leg and shows the
    // minute it ended, so minute 63 reads 63:00 instead of 90:00.
    const bool isForfeit = IsFullTime() && match.EndedByForfeit();
    view.SetTitle(isForfeit ? ForfeitTitle : leg);
    view.SetLeg(leg);
    view.SetLegVisible(!isForfeit);
    view.SetTime(isForfeit      ? QString::number(match.ForfeitMinute()) + QStringLiteral(":00")
                 : IsFullTime() ? SecondHalfTime
                                : FirstHalfTime);
    view.SetForfeitNotice(isForfeit);
    RenderTeams();
    const std::optional<ActiveLeagueStatus>& league = services.leagues.Current();
    view.SetLeague(league ? league->LeagueName : QString(), league ? league->WhiteIconUrl : QString());
    const MatchOutcome outcome = ResolveOutcome(UserScore(), OpponentScore());
    view.SetOutcome(outcome, !IsFullTime());
    // A lead at half time gets no cheer.
    if (outcome == MatchOutcome::Win && IsFullTime())
        services.audio.PlaySfx(services.sounds.GoalCheer());
    RenderRewards();
    RenderScorers();
    view.statistics->ShowStatistics(match.FinalStatistics(), QStringLiteral("%"));
    if (IsFullTime())
        services.analytics.ResultPanelShown(ResultPanelKind::Result, UserScore(), OpponentScore());
}

void ResultPagePresenter::RenderTeams()
{
    const MatchOrchestrator& match = services.orchestrator;
    ResultPageView& view = GetView();
    // The user's own club goes by its current name; if that is empty, and for the opponent, the
    // name from the match is used, and an empty one if there is no team.
    const auto nameOf = [&](const MatchTeamData* team, bool isUser) {
        // The club may be called otherwise than when the match began.
        const QString own = isUser ? services.club.ClubName() : QString();
        return !own.isEmpty() ? own : team ? team->Name : QString();
    };
    // The user's logo and the opponent's are loaded under different asset categories, so this must
    // follow the side the user plays on.
    const auto categoryOf = [](bool isUser) { return isUser ? AssetCategories::Logos : AssetCategories::ClubLogos; };
    const bool isHome = match.UserIsHome();
    view.SetHomeTeam(nameOf(match.Home(), isHome), match.HomeScore());
    view.SetAwayTeam(nameOf(match.Away(), !isHome), match.AwayScore());
    view.SetHomeLogo(services.match.HomeLogoUrl(), categoryOf(isHome));
    view.SetAwayLogo(services.match.AwayLogoUrl(), categoryOf(!isHome));
    const auto [home, away] = ShownTeamColors(match);
    view.SetStatColors(home, away);
    view.SetArrowColors(home, away);
}

void ResultPagePresenter::RenderRewards()
{
    const std::optional<SecondHalfResult>& result = services.match.CachedResult();
    // At half time, or as long as no result is cached, both rewards stay empty and neither is
    // reported.
    const bool isKnown = IsFullTime() && result;
    const std::optional<RewardBucket> match = isKnown ? result->MatchReward : std::nullopt;
    const std::optional<RewardBucket> daily = isKnown ? result->DailyReward : std::nullopt;
    GetView().SetMatchReward(services.rewardBuckets.Combine(match, daily), services.catalog, services.luckyBoxes,
                             services.rewardItems);
    // Shown as one combined reward, but reported apart, each under its own source and with its own
    // memory of the last fixture.
    ReportReward(match, MATCH_REWARD_SOURCE, reportedMatchRewardFixture);
    ReportReward(daily, DAILY_REWARD_SOURCE, reportedDailyRewardFixture);
}

void ResultPagePresenter::ReportReward(const std::optional<RewardBucket>& bucket, const QString& source,
                                       std::optional<int>& reportedFixture)
{
    const int fixture = services.match.FixtureId();
    // Reports a reward once per fixture, however often the page renders. For fixture 12 the
    // exchange first gives back an empty value and the report goes out; the next time it gives
    // back 12 and stops. The bucket is tested first, so a render without a reward doesn't mark the
    // fixture as reported.
    if (!bucket || std::exchange(reportedFixture, fixture) == fixture)
        return;
    services.rewardEffects.ReportSources(bucket, source, QString::number(fixture));
}

void ResultPagePresenter::RenderScorers()
{
    ResultPageView& view = GetView();
    // The rows are pooled and reused, so the old ones are put away before new ones are requested.
    view.ClearHomeScorers();
    view.ClearAwayScorers();
    for (const MatchGoal& goal : services.orchestrator.Goals())
        if (GoalScorerElement* row =
                goal.Team == Possession::Home ? view.RequestHomeScorer() : view.RequestAwayScorer())
            row->SetScorer(goal.Scorer ? goal.Scorer->Name : QStringLiteral("-"), int(ToMinutes(goal.Time)));
    // Has to come last, since it counts the rows now active. Minutes above are cut, not rounded:
    // 23.8 shows as 23.
    view.RebuildScorerLayouts();
}

void ResultPagePresenter::HandleContinue()
{
    if (continuing)
        return;
    if (!IsFullTime())
        return OpenMatchSquad();
    if (panel == Panel::Reward)
        return Forget(ShowPlayerLevelsAsync(UntilClosed()));
    panel = Panel::Reward;
    GetView().ShowRewardPanel();
    // Without a reward the panel still opens, but silently.
    if (GetView().matchRewardBox->IsActive())
        services.audio.PlaySfx(services.sounds.Purchase());
    services.analytics.ResultPanelShown(ResultPanelKind::Reward, UserScore(), OpponentScore());
}

void ResultPagePresenter::OpenMatchSquad()
{
    // Stays set until the page is opened again, so a second click can't open another line-up.
    continuing = true;
    services.analytics.SwitchOpened(SwitchSource::HalfTime, services.orchestrator.CurrentHalf());
    // The page is kept while the line-up is open, and its work there ends with it.
    const QPointer<ResultPagePresenter> self = this;
    Forget(services.pages.ShowAsync(
        MatchSquadPageBuilder()
            .SetMode(MatchSquadMode::HalfTime)
            .SetConfirmChangesAsync([self](std::vector<int> xi, std::vector<int> bench, int captain, int formation) {
                // Once the presenter is destroyed the pointer is null: a confirmation then answers
                // false, and continuing is done at once.
                return self ? self->ConfirmHalfTimeSubstitutionsAsync(std::move(xi), std::move(bench), captain,
                                                                      formation)
                            : Done(false);
            })
            .SetContinueToSecondHalfAsync([self] { return self ? self->ContinueToSecondHalfAsync() : Done(); })
            .Build()));
}

Task<> ResultPagePresenter::ShowPlayerLevelsAsync(CancellationToken token)
{
    continuing = true;
    // On a dead line the refresh takes most of a minute.
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    // The levels page opens only after this wait, with the loading overlay held until the
    // coroutine ends.
    co_await services.match.WaitForPostMatchRefreshAsync(token);
    // If the page was closed meanwhile, this leaves before the next page is opened.
    token.ThrowIfCancelled();
    Forget(services.pages.ShowAsync(std::make_shared<PlayerLevelsPageDataModel>()));
}

Task<> ResultPagePresenter::ContinueToSecondHalfAsync()
{
    co_await services.pages.ShowAsync(HUDPageBuilder().Build());
}

Task<bool> ResultPagePresenter::ConfirmHalfTimeSubstitutionsAsync(std::vector<int> finalXi, std::vector<int> finalBench,
                                                                  int captainId, int formationId)
{
    const bool isFormationChanged = formationId != services.match.CurrentFormationId();
    const bool isCaptainChanged = captainId != services.match.CurrentCaptainId();
    // Everything the analytics need is taken before the request: the line-up is moved away below,
    // and the match's current values may be different after the wait.
    const int substitutions = CountChangedSlots(finalXi, services.match.CurrentXi());
    const int half = services.orchestrator.CurrentHalf();
    const Result<> reply = co_await services.match.ApplyInMatchLineupChangeAsync(
        std::move(finalXi), std::move(finalBench), captainId, formationId, {});
    if (reply.IsSuccess())
    {
        services.analytics.SwitchApplied(substitutions, isFormationChanged, isCaptainChanged, SwitchSource::HalfTime,
                                         half);
        co_return true;
    }
    // A refusal is logged, counted and shown to the user; the false tells the line-up page that
    // the change did not go through.
    const GameServerError& error = reply.Error();
    services.logger.Warn("[Result] Half-time substitution failed (key=" + error.Key + ")");
    services.analytics.SwitchFailed(error.IsNetwork(), SwitchSource::HalfTime, half, error.Key);
    ShowError(services.toasts, error);
    co_return false;
}
