/*
 * Draws the page for selling cards and turns its clicks and scrolling into events. The grid is
 * filled from a pool of cells, and a click on a cell travels through the callback given to Setup
 * up to SelectionToggled with the card's instance id. The view decides nothing about a sale: it
 * shows the count, total and bars it is told to show.
 */
#include "ui/cards/sell/SellPlayersPageView.h"

#include "engine/log/EnumName.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/text/TextUtility.h"
#include "services/cards/CardTiers.h"

void SellPlayerCardElement::OnCreated()
{
    // Subscribed once per cell. The handler reads instanceId and onToggled at the moment of the
    // click, so a reused cell reports the card it shows now.
    click = button->Clicked.Subscribe([this] {
        if (onToggled)
            onToggled(instanceId);
    });
}

void SellPlayerCardElement::Setup(const SellPlayerCardModel& cell, const BannerAssetService& banners,
                                  OnToggled onSelectionToggled)
{
    instanceId = cell.InstanceId;
    onToggled = std::move(onSelectionToggled);
    ShowBanner(cell, banners);
    Forget(photoLoad.Load(playerImage, cell.PhotoUrl, AssetCategories::PlayerPhotos, defaultPlayerSprite));
    ratingText->SetText(QString::number(cell.Rating));
    nameText->SetText(cell.Name);
    const QString additional = QString::number(cell.AdditionalActiveScore);
    // A gain gets an explicit plus sign: 3 becomes "+3", while 0 stays "0" and -2 already brings
    // its own sign.
    additionalOverallText->SetText(cell.AdditionalActiveScore >= 1 ? '+' + additional : additional);
    newIndicator->SetActive(cell.IsNew);
    // The pool of position icons is made on the first Setup and then kept, so later cards refill
    // the same icons.
    if (!positions)
        positions.emplace(positionElement, 0, positionIconsContainer);
    positions->Fill(cell.PreferredPositions,
                    [](SquadPositionElement& icon, PositionCode position) { icon.Setup(position, false); });
    SetSelected(cell.IsSelected);
}

void SellPlayerCardElement::ShowBanner(const SellPlayerCardModel& cell, const BannerAssetService& banners)
{
    if (!cell.BannerAssetId)
    {
        // A plain frame of the card's tier, or the one would stay that this cell showed before.
        const CardTier tier = CardTiers::Of(cell.Rating - cell.AdditionalActiveScore);
        // The picture's path comes from the tier's enum name in lower case, so renaming a tier
        // also means renaming its file under :/cards.
        bannerView->Render(0, &banners, false, false, QStringLiteral(":/cards/%1.svg").arg(EnumName(tier).toLower()));
        return;
    }
    bannerView->Render(*cell.BannerAssetId, &banners, false, false, {});
    const BannerAssetModel* banner = banners.GetById(*cell.BannerAssetId);
    // Both pointers may be null: borderImage is an optional property, and the catalogue may not
    // know the id. The slug decides by containing "common" in either case, so "Common_Blue" would
    // take the common border and "Gold" the rare one.
    if (borderImage && banner && !banner->Slug.isEmpty())
        borderImage->SetSource(banner->Slug.contains(QStringLiteral("common"), Qt::CaseInsensitive) ? commonBorderSprite
                                                                                                    : rareBorderSprite);
}

void SellPlayerCardElement::SetSelected(bool value)
{
    selectionBorder->SetActive(value);
    checkBox->SetActive(value);
}

void SellPlayersPageView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {{sellButton, &SellClicked},
                                                           {confirmButton, &SellConfirmed},
                                                           {cancelButton, &SellCancelled},
                                                           {backButton, &BackClicked}};
    // The init capture copies the pointer to the event. Capturing by reference would leave the
    // handlers pointing at a local that ends with this method.
    for (const auto& [button, event] : buttons)
        links += button->Clicked.Subscribe([event = event] { event->Raise(); });
    links += gridScroll->Scrolled.Subscribe([this] { OnScrolled(); });
}

void SellPlayersPageView::OnScrolled()
{
    // The distance that can be scrolled. With content of 2000 and a viewport of 800 it is 1200: at
    // y = 1000 about 0.17 of the way is left and nothing happens, at y = 1150 about 0.04 is left
    // and the event is raised. Content that fits gives 0 or less, which is tested first to avoid
    // the division. Each scroll event near the end raises again, so a listener must bear repeats.
    const double way = gridScroll->ContentSize().height() - gridScroll->height();
    if (way <= 0 || 1 - gridScroll->Position().y() / way <= BOTTOM_THRESHOLD)
        ReachedBottom.Raise();
}

void SellPlayersPageView::SetCapCounter(int owned, int max)
{
    const QString count = QString::number(owned);
    capCounterText->SetColor(capNormalColor);
    // The numbers are wrapped as one piece inside the right-to-left label. At 50 of 50 just the
    // first number takes capFullColor; the slash and the limit keep the normal colour.
    capCounterText->SetText(
        QStringLiteral("ظرفیت تیم: ") +
        TextUtility::Isolate((owned == max ? TextUtility::GetColorRichText(count, capFullColor) : count) + '/' +
                             QString::number(max)));
}

Pool<SellPlayerCardElement>& SellPlayersPageView::Cells()
{
    // Made on first use, because the template and container are properties that QML sets after
    // construction. Prewarming, clearing and rendering all come through here, so whichever runs
    // first makes the pool.
    if (!cellPool)
        cellPool.emplace(cellTemplate, 0, gridContainer);
    return *cellPool;
}

void SellPlayersPageView::ClearGrid()
{
    Cells().DeactivateAllItems();
    gridScroll->SetPosition({});
    emptyHint->SetActive(false);
    retry->SetActive(false);
}

void SellPlayersPageView::RenderGrid(const std::vector<SellPlayerCardModel>& cells, const BannerAssetService& banners)
{
    // Set before the signal, since QML bindings read cardCount again when it is raised.
    cardCount = int(cells.size());
    Q_EMIT cardCountChanged();
    Cells().Fill(cells, [&](SellPlayerCardElement& element, const SellPlayerCardModel& cell) {
        element.Setup(cell, banners, [this](int instanceId) { SelectionToggled.Raise(instanceId); });
    });
    // A retry on offer takes the place of the hint, so its state must be settled before the grid
    // is rendered.
    emptyHint->SetActive(cells.empty() && !retry->IsActive());
}

void SellPlayersPageView::SetSellBar(int count, qint64 total, const CurrencyCatalog& currencies)
{
    // With nothing selected the button is hidden, though the total below is still written.
    sellButton->SetActive(count > 0);
    if (const CurrencyDefinition* money = currencies.TryGet(CurrencyKey::Money))
        totalIcon->SetSource(money->Icon);
    totalText->SetText(QString::number(total));
}

// The sell bar and the confirm bar swap places, and the back button is hidden while the question
// stands.
void SellPlayersPageView::SetConfirmingSell(bool value)
{
    backButton->SetActive(!value);
    sellBar->SetActive(!value);
    confirmBar->SetActive(value);
}

Task<> SellPlayersPageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    // The cells are spread over frames; the filter chips are built in one go afterwards.
    co_await Cells().WarmAsync(gridWarmCount, perFrame, token);
    positionFilters->BuildChips();
}
