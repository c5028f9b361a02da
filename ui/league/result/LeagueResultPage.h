/*
 * Declares the page that ends a league season: a view that draws the header, the rank and the
 * prizes, and a presenter that fills it and runs the claim. The view has no services of its own,
 * so what it needs to draw prizes is handed to it with each call. Icons, templates and fallback
 * sprites come from QML, while the services reach the presenter through its constructor. The
 * presenter also keeps the prize that is waiting and the flag of a running claim.
 */
#pragma once

#include "doors/LeaguePages.h"
#include "engine/elements/ButtonElement.h"
#include "flows/rewards/RewardEffects.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/widgets/PersianRankOrdinal.h"
#include "services/analytics/AnalyticsReporter.h"
#include "services/analytics/funnels/OnboardingMilestoneStorage.h"
#include "services/league/LeagueService.h"
#include "ui/common/rewards/RewardRow.h"

using RewardPackElement = CurrencyPrizeElement;

class LeagueResultPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, leagueIcon)
    ELEMENT(TextElement, leagueNameTxt)
    ELEMENT(ImageElement, rankIcon)
    ELEMENT(TextElement, rankTxt)
    ELEMENT(QQuickItem, rewardContainer)
    ELEMENT(QQmlComponent, currencyTemplate)
    ELEMENT(QQmlComponent, packTemplate)
    ELEMENT(ButtonElement, claimButton)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    Q_PROPERTY(QString championSprite MEMBER championSprite)
    Q_PROPERTY(QString secondSprite MEMBER secondSprite)
    Q_PROPERTY(QString thirdSprite MEMBER thirdSprite)
public:
    // Two counts, because currencies and packs are made from different templates and live in
    // different pools.
    static constexpr int CURRENCY_PREWARM_COUNT = 3;
    static constexpr int PACK_PREWARM_COUNT = 1;

    explicit LeagueResultPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    void RenderHeader(const QString& iconUrl, const QString& leagueName);
    /// A picture for the first three, a word for everybody else.
    void RenderRank(int rank);
    // The catalog and the art are parameters because this view keeps neither, unlike the lucky box
    // page, which has its own.
    void RenderRewards(const std::vector<RewardItem>& items, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt);
    // Reaches straight through claimButton, so the template must have supplied the button before
    // this is called.
    void SetClaimInteractable(bool value) { claimButton->SetInteractable(value); }
    /// Null when the prize has none of it.
    QQuickItem* TryGetCurrencyRewardRect(CurrencyKey key);
    // The presenter's own PrewarmAsync receives a token and no number, so the caller here has to
    // choose perFrame itself.
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

protected:
    void OnCreated() override;

private:
    QString PodiumSprite(int rank) const;

    // The sprites are MEMBER properties without a NOTIFY signal: setting one after a render
    // redraws nothing by itself.
    QString leagueFallbackSprite;
    QString packFallbackSprite;
    QString championSprite;
    QString secondSprite;
    QString thirdSprite;
    PersianRankOrdinal ordinal;
    // Both pools start empty, since a pool is built from a template and QML assigns the templates
    // after the constructor has run. Neither may be dereferenced before it is emplaced.
    std::optional<Pool<RewardCurrencyElement>> currencies;
    std::optional<Pool<RewardPackElement>> packs;
    ImageLoadHandle leagueIconLoad;
};

/// The end of a season: the player's rank, and the prize that he claims.
class LeagueResultPagePresenter : public Presenter<LeagueResultPageView, LeagueResultPageDataModel>, public IPrewarmable
{
public:
    static inline const QString REWARD_SOURCE = QStringLiteral("league_prize");
    static inline const QString REWARD_SOURCE_ID = QStringLiteral("league_result");
    static constexpr const char* LastReportedSeasonIdKey = "LeagueResult_LastReportedSeasonId";

    // Holds references alone, so copying it copies no service, and each service must outlive the
    // presenter. References cannot be rebound, which is why the whole set has to be there at
    // construction.
    struct Services
    {
        LeagueService& leagues;
        PaidCalls& paid;
        RewardEffects& rewardEffects;
        PageFlow& pages;
        ICurrencyVisibility& currencies;
        IToastService& toasts;
        IRestLogger& logger;
        IAnalyticsReporter& analytics;
        IPreferences& preferences;
        RewardItems& rewardItems;
        CurrencyCatalog& catalog;
        LuckyBoxArt& luckyBoxes;
    };
    // In the initializer list, services means the parameter and not the member, so milestones gets
    // its preferences from the argument.
    explicit LeagueResultPagePresenter(const Services& services) : services(services), milestones(services.preferences)
    {
    }

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnOpen() override;

private:
    void Render();
    void ReportSeason(const RankedTeam& userRow);
    Task<> ClaimAsync(CancellationToken token);

    Services services;
    OnboardingMilestoneStorage milestones;
    bool claiming = false;
    std::optional<RewardBucket> pendingBucket; // the prize on the page
};
