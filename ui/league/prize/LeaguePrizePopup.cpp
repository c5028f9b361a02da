/*
 * Lists what each place in the player's league earns at the season's end. On opening, the
 * presenter takes the current league status, works out one row for each rank and hands them to the
 * view, whose pool binds an element to each.
 */
#include "ui/league/prize/LeaguePrizePopup.h"

#include "foundation/screens/UIFactory.h"
#include "services/league/SeasonPrize.h"

// A const at namespace scope is local to its source file, so other screens can use the same name.
const DeclaredScreen<LeaguePrizePopupPresenter> declared;

void PrizeElement::Bind(const PrizeRow& row, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt)
{
    rankBackground->SetSource(RankSprite(row.Rank));
    rankTxt->SetText(QString::number(row.Rank));
    // Made at the first Bind and kept, so an element that is bound again goes on with the
    // catalogue and art of that first call.
    if (!prizes)
        prizes.emplace(prizeContainer, prizeTemplate, catalog, boxArt, packFallbackSprite, RewardItems());
    prizes->Render(row.Bucket);
}

QString PrizeElement::RankSprite(int rank) const
{
    return rank == 1 ? goldSprite : rank == 2 ? silverSprite : rank == 3 ? bronzeSprite : defaultSprite;
}

void LeaguePrizePopupView::RenderPrizes(const std::vector<PrizeRow>& rows, const CurrencyCatalog& catalog,
                                        const LuckyBoxArt& boxArt)
{
    if (!pool)
        pool.emplace(prizeTemplate, 0, prizeContainer);
    pool->Fill(rows, [&](PrizeElement& element, const PrizeRow& row) { element.Bind(row, catalog, boxArt); });
    // Rank 1 is in sight again, wherever the list was scrolled to before.
    prizeScroll->SetPosition({0, 0});
}

void LeaguePrizePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Subscribed before the status is checked, so the popup can be closed even when it has nothing
    // to show.
    whileOpen += GetView().backButton->Clicked.Subscribe([this] { Hide(); });
    const std::optional<ActiveLeagueStatus>& status = leagues.Current();
    if (!status || status->RewardSpec.empty())
    {
        logger.Warn(QStringLiteral("LeaguePrize popup opened with no active league reward spec"));
        return GetView().RenderPrizes({}, catalog, boxArt);
    }
    GetView().SetTitle(status->LeagueName);
    const std::vector<PrizeRow> rows = BuildRows(*status);
    logger.Debug(QStringLiteral("LeaguePrize popup rendered: league=%1 teamCount=%2 rows=%3")
                     .arg(status->LeagueCode)
                     .arg(status->TeamCount)
                     .arg(rows.size()));
    GetView().RenderPrizes(rows, catalog, boxArt);
}

std::vector<PrizeRow> LeaguePrizePopupPresenter::BuildRows(const ActiveLeagueStatus& status)
{
    std::vector<PrizeRow> rows;
    // Ranks count from 1 and include the last, so 20 teams give 20 rows. A count of zero gives
    // none.
    for (int rank = 1; rank <= status.TeamCount; ++rank)
        rows.push_back({rank, SeasonPrize(status.RewardSpec, rank)});
    return rows;
}
