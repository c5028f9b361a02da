#pragma once

#include "flows/rewards/RewardEffects.h"
#include "foundation/screens/Everyday.h"
#include "server/state/GameState.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "ui/match/MatchPages.h"
#include "ui/match/result/ResultPageView.h"

/// How it stands at half time, and at the end what the match brought. From half time it leads over the line-up to the
/// second half, from the end to the players' levels.
class ResultPagePresenter : public Presenter<ResultPageView, ResultPageDataModel>
{
public:
    static inline const QString FirstHalfTitle = QStringLiteral("نیمه اول");
    static inline const QString SecondHalfTitle = QStringLiteral("نیمه دوم");
    static inline const QString FirstHalfTime = QStringLiteral("45:00");
    static inline const QString SecondHalfTime = QStringLiteral("90:00");
    static inline const QString ForfeitTitle = QStringLiteral("پایان بازی");
    static inline const QString MATCH_REWARD_SOURCE = QStringLiteral("match_reward");
    static inline const QString DAILY_REWARD_SOURCE = QStringLiteral("daily_match_reward");

    struct Services : Everyday
    {
        MatchOrchestrator& orchestrator;
        MatchService& match;
        LeagueService& leagues;
        ClubProfileState& club;
        MatchAnalytics& analytics;
        RewardEffects& rewardEffects;
        RewardBuckets& rewardBuckets;
        RewardItems& rewardItems;
        CurrencyCatalog& catalog;
        LuckyBoxArt& luckyBoxes;
    };
    explicit ResultPagePresenter(const Services& services) : services(services) {}

    static MatchOutcome ResolveOutcome(int userScore, int opponentScore);

    // What the page of the line-up does at half time.
    Task<> ContinueToSecondHalfAsync();
    /// True when the match has taken it over.
    Task<bool> ConfirmHalfTimeSubstitutionsAsync(std::vector<int> finalXi, std::vector<int> finalBench, int captainId,
                                                 int formationId);

protected:
    void OnOpen() override;

private:
    enum class Panel
    {
        Result = 0,
        Reward = 1,
    };
    bool IsFullTime() const { return Model().Mode == ResultPageMode::FullTime; }
    int UserScore() const;
    int OpponentScore() const;
    void Render();
    void RenderTeams();
    void RenderRewards();
    void RenderScorers();
    void ReportReward(const std::optional<RewardBucket>& bucket, const QString& source,
                      std::optional<int>& reportedFixture);
    void HandleContinue();
    void OpenMatchSquad();
    Task<> ShowPlayerLevelsAsync(CancellationToken token);

    Services services;
    Panel panel = Panel::Result;
    bool continuing = false; // The page leaves once.
    std::optional<int> reportedMatchRewardFixture;
    std::optional<int> reportedDailyRewardFixture;
};
