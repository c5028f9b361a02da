/*
 * Draws what the presenter hands over and animates the prizes. Most setters write to the headers
 * of both panels, so turning from result to rewards needs no new data. ShowRewardPanel relies on
 * what SetOutcome and SetMatchReward left behind. The scorer rows and the prize row are built on
 * first use and filled again afterwards.
 */
#include "ui/match/result/ResultPageView.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/text/TextUtility.h"

namespace {
// The prizes start at 0.5, 0.78, 1.06 and so on. As the stagger is longer than the fall, one
// lands, the first at 0.74, before the next sets off.
constexpr double prizesAt = 0.5;
constexpr double prizeStagger = 0.28;
constexpr double prizeFall = 0.24;
constexpr double prizeFrom = 1.9; // times its size
}

void GoalScorerElement::SetScorer(const QString& playerName, int minute)
{
    nameText->SetText(playerName);
    // Minute 67 becomes 67', joined before it is isolated so that number and mark stay one piece.
    timeText->SetText(TextUtility::Isolate(QString::number(minute) + '\''));
}

void ResultPageView::OnCreated()
{
    clicks = continueButton->Clicked.Subscribe([this] { ContinueClicked.Raise(); });
    // Celebration and reward box stay off until SetOutcome and SetMatchReward have something to
    // show.
    winCelebration->SetActive(false);
    matchRewardBox->SetActive(false);
    ShowResultPanel();
}

void ResultPageView::ShowResultPanel()
{
    resultPanel->SetActive(true);
    rewardPanel->SetActive(false);
}

void ResultPageView::ShowRewardPanel()
{
    resultPanel->SetActive(false);
    rewardPanel->SetActive(true);
    // The celebration is already on since SetOutcome, so it is switched off and on to start over.
    // A win without a reward leaves it alone.
    if (outcome == MatchOutcome::Win && matchRewardBox->IsActive())
    {
        // Once more, for the prizes.
        winCelebration->SetActive(false);
        winCelebration->SetActive(true);
    }
    // An earlier run is ended first, or two sequences would pull at the same prizes.
    arrival.Kill();
    arrival = Sequence();
    for (double at = prizesAt; QQuickItem * prize : rewardContainer->childItems())
    {
        // Hidden children take no slot. An item counts as invisible while a parent is hidden, so
        // the panel must be turned on before this loop.
        if (!prize->isVisible())
            continue;
        // Starts large and clear, fades in within the first third of the fall, shrinks to its size
        // and gives a short punch on landing.
        prize->setScale(prizeFrom);
        prize->setOpacity(0);
        arrival.Insert(at, Tween::Opacity(prize, 1, prizeFall / 3))
            .Insert(at, Tween::Scale(prize, 1, prizeFall).SetEase(QEasingCurve::InQuad))
            .Insert(at + prizeFall, Tween::PunchScale(prize, -0.1, 0.3, {.vibration = 6, .elasticity = 0.5}));
        at += prizeStagger;
    }
    arrival.SetLink(this);
}

void ResultPageView::SetLeg(const QString& leg)
{
    for (const ResultHeaderElement* header : Headers())
        header->legText->SetText(leg);
}

void ResultPageView::SetLegVisible(bool visible)
{
    for (const ResultHeaderElement* header : Headers())
    {
        header->legText->SetActive(visible);
        // The divider parts the leg from the time, so it goes when the leg goes.
        header->timeDivider->SetActive(visible);
    }
}

void ResultPageView::SetTime(const QString& time)
{
    for (const ResultHeaderElement* header : Headers())
        header->timeText->SetText(time);
}

void ResultPageView::SetForfeitNotice(bool visible)
{
    for (const ResultHeaderElement* header : Headers())
        header->forfeitNotice->SetActive(visible);
}

void ResultPageView::SetHomeTeam(const QString& name, int score)
{
    for (const ResultHeaderElement* header : Headers())
    {
        header->home->SetName(name);
        header->home->SetScore(score);
    }
}

void ResultPageView::SetAwayTeam(const QString& name, int score)
{
    for (const ResultHeaderElement* header : Headers())
    {
        header->away->SetName(name);
        header->away->SetScore(score);
    }
}

void ResultPageView::SetHomeLogo(const QString& url, const QString& category)
{
    for (const ResultHeaderElement* header : Headers())
        header->home->SetLogo(url, category, defaultClubLogoSprite);
}

void ResultPageView::SetAwayLogo(const QString& url, const QString& category)
{
    for (const ResultHeaderElement* header : Headers())
        header->away->SetLogo(url, category, defaultClubLogoSprite);
}

void ResultPageView::SetLeague(const QString& name, const QString& logoUrl)
{
    leagueNameText->SetText(name);
    Forget(leagueLogoLoad.Load(leagueLogoImage, logoUrl, AssetCategories::LeagueLogos, defaultLeagueLogoSprite));
}

void ResultPageView::SetArrowColors(const QColor& home, const QColor& away)
{
    for (const ResultHeaderElement* header : Headers())
    {
        header->home->SetArrowColor(home);
        header->away->SetArrowColor(away);
    }
}

void ResultPageView::SetOutcome(MatchOutcome value, bool isHalfTime)
{
    // Both values are stored before the signal, which serves both properties; otherwise the
    // template could read a new outcome with an old half-time flag.
    outcome = value;
    halfTime = isHalfTime;
    Q_EMIT outcomeChanged();
    // Goes by the score alone, so a lead at half time turns it on too.
    winCelebration->SetActive(value == MatchOutcome::Win);
}

void ResultPageView::SetMatchReward(const std::optional<RewardBucket>& bucket, const CurrencyCatalog& catalog,
                                    const LuckyBoxArt& boxArt, const RewardItems& items)
{
    const bool hasReward = !items.From(bucket).empty();
    matchRewardBox->SetActive(hasReward);
    // The old prizes are left in the hidden box; the next reward renders over them.
    if (!hasReward)
        return;
    // Built with the first reward. Later calls keep the catalog, art and items given then and pass
    // on just the bucket.
    if (!rewards)
        rewards.emplace(rewardContainer, prizeTemplate, catalog, boxArt, packFallbackSprite, items);
    rewards->Render(bucket);
    rewardScroll->SetPosition({});
}

Pool<GoalScorerElement>& ResultPageView::PoolOf(Scorers& pool, QQuickItem* column) const
{
    // Takes the optional itself, so one method can build the pool of either column on first use.
    if (!pool)
        pool.emplace(goalScorerTemplate, 0, column);
    return *pool;
}

void ResultPageView::RebuildScorerLayouts()
{
    // The longer column decides: 3 and 1 goals make 3 lines and stay fixed, 6 and 2 make 6 and
    // scroll. Exactly 5 still stay fixed.
    goalLines = std::max(HomeScorers().ActiveCount(), AwayScorers().ActiveCount());
    details->SetScrollable(goalLines > MaxFixedGoalLines);
    details->SetPosition({});
    Q_EMIT goalLinesChanged();
}
