/*
 * Shows how a season ended for the player and lets him claim his prize. OnOpen resets the page and
 * calls Render, which reports the season to analytics, keeps the prize in pendingBucket and draws
 * league, rank and rewards. ClaimAsync then claims that same prize, refreshes the facts it
 * touches, plays the gains from the elements on show and goes on to the main menu.
 */
#include "ui/league/result/LeagueResultPage.h"

#include "doors/MainMenu.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/screens/PrewarmBudget.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/ShowError.h"
#include "services/league/SeasonPrize.h"

const DeclaredScreen<LeagueResultPagePresenter> declared;

void LeagueResultPageView::OnCreated()
{
    // Both pools put their elements into one container, so RenderRewards has to see to the order
    // between them.
    currencies.emplace(currencyTemplate, 0, rewardContainer);
    packs.emplace(packTemplate, 0, rewardContainer);
}

void LeagueResultPageView::RenderHeader(const QString& iconUrl, const QString& leagueName)
{
    Forget(leagueIconLoad.Load(leagueIcon, iconUrl, AssetCategories::LeagueLogos, leagueFallbackSprite));
    leagueNameTxt->SetText(leagueName);
}

void LeagueResultPageView::RenderRank(int rank)
{
    // An empty sprite means no place on the podium. Ranks 1 to 3 then show the icon and the others
    // an ordinal text, never both at once.
    const QString podium = PodiumSprite(rank);
    rankIcon->SetActive(!podium.isEmpty());
    rankTxt->SetActive(podium.isEmpty());
    rankIcon->SetSource(podium);
    rankTxt->SetText(ordinal.ToOrdinal(rank));
}

QString LeagueResultPageView::PodiumSprite(int rank) const
{
    return rank == 1 ? championSprite : rank == 2 ? secondSprite : rank == 3 ? thirdSprite : QString();
}

void LeagueResultPageView::RenderRewards(const std::vector<RewardItem>& items, const CurrencyCatalog& catalog,
                                         const LuckyBoxArt& boxArt)
{
    currencies->DeactivateAllItems();
    packs->DeactivateAllItems();
    // Pooled elements keep their old place among the children. For a currency, a pack and another
    // currency, reused elements could stand in another order, so each one goes behind the present
    // last. The check keeps an element from being stacked after itself.
    const auto moveToEnd = [this](QQuickItem* element) {
        if (QQuickItem* last = rewardContainer->childItems().constLast(); last != element)
            element->stackAfter(last);
    };
    for (const RewardItem& item : items)
    {
        if (item.Kind == RewardItemKind::Currency)
        {
            if (RewardCurrencyElement* element = currencies->RequestActive())
            {
                element->Bind(item.Currency, item.Amount, catalog);
                moveToEnd(element);
            }
            continue;
        }
        RewardPackElement* element = packs->RequestActive();
        if (!element)
            continue;
        const QString count = QString::number(item.Amount);
        // Packs and lucky boxes share one pool and differ just in the picture. What is neither
        // currency nor pack is drawn as a chest of its level.
        if (item.Kind == RewardItemKind::Pack)
            element->BindPack(item.PackImageUrl, packFallbackSprite, count);
        else
            element->BindCurrency(boxArt.ChestFor(item.LuckyBoxLevel), count);
        moveToEnd(element);
    }
}

QQuickItem* LeagueResultPageView::TryGetCurrencyRewardRect(CurrencyKey key)
{
    const std::vector<RewardCurrencyElement*> shown = currencies->ActiveItems();
    // Gives the first element on show for that currency, or null if the prize has none. PlayGains
    // asks for it through the callback in ClaimAsync. The element stays the pool's.
    const auto found = std::ranges::find(shown, key, &RewardCurrencyElement::Key);
    return found == shown.end() ? nullptr : *found;
}

Task<> LeagueResultPageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    // One pool after the other, so the two do not spend their share of a frame at the same time.
    co_await currencies->WarmAsync(CURRENCY_PREWARM_COUNT, perFrame, token);
    co_await packs->WarmAsync(PACK_PREWARM_COUNT, perFrame, token);
}

Task<> LeagueResultPagePresenter::PrewarmAsync(CancellationToken token)
{
    return GetView().PrewarmAsync(PrewarmBudget::PER_FRAME, std::move(token));
}

void LeagueResultPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // A claim cut short by closing leaves by an exception with the flag still set and the button
    // off. Both must be reset here, or the next opening could not claim.
    claiming = false;
    // They stand where they will in the menu, for gains are still flying when it opens.
    services.currencies.Set({QStringLiteral("money"), QStringLiteral("coin")});
    GetView().SetClaimInteractable(true);
    whileOpen += GetView().claimButton->Clicked.Subscribe([this] { Forget(ClaimAsync(UntilClosed())); });
    Render();
}

void LeagueResultPagePresenter::Render()
{
    const std::optional<ActiveLeagueStatus>& status = services.leagues.Current();
    // The rank comes from the player's own row and the prize from the reward spec, so without
    // either there is nothing to draw.
    if (!status || status->RewardSpec.empty() || !status->UserRow)
        return services.logger.Warn(QStringLiteral("[LeagueResult] opened with no finished league status"));
    const int rank = status->UserRow->Rank;
    services.logger.Debug(
        QStringLiteral("[LeagueResult] league=%1 rank=%2").arg(status->LeagueCode, QString::number(rank)));
    // A failure in reporting must not cost the player the sight of his prize.
    try
    {
        ReportSeason(*status->UserRow);
    }
    catch (...)
    {
        services.logger.Warn(
            std::current_exception(),
            QStringLiteral("[LeagueResult] Analytics reporting failed; continuing to render the result"));
    }
    // Kept for ClaimAsync, so what is claimed and animated is what was drawn.
    pendingBucket = SeasonPrize(status->RewardSpec, rank);
    GetView().RenderHeader(status->WhiteIconUrl, status->LeagueName);
    GetView().RenderRank(rank);
    GetView().RenderRewards(services.rewardItems.From(pendingBucket), services.catalog, services.luckyBoxes);
}

void LeagueResultPagePresenter::ReportSeason(const RankedTeam& userRow)
{
    // Opening the page again in the same season reports nothing new. The -1 stands for no season
    // reported yet.
    if (services.preferences.GetInt(LastReportedSeasonIdKey, -1) == userRow.SeasonId)
        return;
    // Saved before the event is sent. If sending throws, the season is not reported a second time.
    services.preferences.SetInt(LastReportedSeasonIdKey, userRow.SeasonId);
    services.preferences.Save();
    services.analytics.Track(AnalyticsEventBuilder(QStringLiteral("league_result")).With("rank", userRow.Rank).Build());
    // Goes on only for a first place, and only until the first win has been marked.
    if (userRow.Rank != 1 || milestones.HasReportedFirstLeagueWin())
        return;
    milestones.MarkFirstLeagueWinReported();
    services.analytics.Track(
        AnalyticsEventBuilder(QStringLiteral("onboarding_league_won"), AnalyticsCategory::Progression)
            .With("progression01", "Onboarding")
            .With("progression02", "League")
            .With("progression03", "Won")
            .With("status", "complete")
            .Build());
}

Task<> LeagueResultPagePresenter::ClaimAsync(CancellationToken token)
{
    // A second press during a claim ends here. The flag is set without an await in between, so no
    // other press can slip in.
    if (claiming)
        co_return;
    // Names the facts a prize may change. Without a turn the method ends before it touches the
    // flag or the button, so the player can press again. The turn is a local and lives on across
    // the awaits below.
    const std::optional<PaymentTurn> turn =
        services.paid.TryBegin({Fact::Wallet, Fact::Packs, Fact::LuckyBoxes, Fact::League});
    if (!turn)
        co_return;
    claiming = true;
    GetView().SetClaimInteractable(false);
    // A copy of its own, for Render may set pendingBucket anew while this waits.
    const std::optional<RewardBucket> prize = pendingBucket;
    RewardEffects& effects = services.rewardEffects;
    const Result<RewardBucket> claimed =
        co_await effects.ClaimAsync(services.leagues.ClaimRewardAsync({}), prize, REWARD_SOURCE, REWARD_SOURCE_ID);
    // The page may have closed during the wait. Nothing below may then touch the view or show an
    // error.
    token.ThrowIfCancelled();
    if (!claimed.IsSuccess())
    {
        services.logger.Warn("[LeagueResult] claim failed (key=" + claimed.Error().Key + ")");
        ShowError(services.toasts, claimed.Error());
        // Gives the button back, so that a failed claim can be tried again.
        claiming = false;
        GetView().SetClaimInteractable(true);
        co_return;
    }

    // The balances wait for what flies, unless the page closes on the way.
    const BalanceHold hold = effects.BeginHolds(prize);
    // The new balances are fetched while the hold is in force, and the gains fly after that. The
    // hold is a local, so it is let go when the coroutine ends, by an exception too.
    co_await turn->RefreshAsync();
    token.ThrowIfCancelled();
    effects.PlayGains(prize, [this](CurrencyKey key) { return GetView().TryGetCurrencyRewardRect(key); });
    claiming = false;
    // The button stays off after a success, until OnOpen turns it on again.
    Forget(services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
}
