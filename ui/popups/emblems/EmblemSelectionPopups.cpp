/*
 * Fills a container with cells for the ids fetched at each opening and passes the player's pick to
 * the derived presenter. OnOpen makes the pool once and starts FillAsync, which puts in the new
 * cells or, on an empty answer, offers a retry that runs it again. A click moves the tick, stores
 * the pick and closes the popup.
 */
#include "ui/popups/emblems/EmblemSelectionPopups.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<LogoSelectionPopupPresenter> declaredLogoSelection;
const DeclaredScreen<KitSelectionPopupPresenter> declaredKitSelection;

void EmblemElement::Setup(const QString& iconSprite, std::function<void()> onSelected, bool isSelected)
{
    click = Clicked.Subscribe(std::move(onSelected));
    SetSelected(isSelected);
    iconImage->SetSource(iconSprite.isEmpty() ? defaultSprite : iconSprite);
}

void EmblemSelectionPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    auto* view = GetView<EmblemSelectionPopupView>();
    if (!cells)
        cells.emplace(view->cellTemplate, 0, view->cellContainer);
    whileOpen += view->closeButton->Clicked.Subscribe([this] { Hide(); });
    Forget(FillAsync(UntilClosed()));
}

Task<> EmblemSelectionPresenter::FillAsync(Until closed)
{
    const std::vector<int> ids = co_await FetchAsync(closed);
    if (ids.empty())
        co_return GetView<EmblemSelectionPopupView>()->retry->Offer([this] { return FillAsync(UntilClosed()); });
    // Done only once ids have come, so an empty answer leaves the earlier cells as they were.
    cells->DeactivateAllItems();
    cellsById.clear();
    for (const int id : ids)
        AddCell(id);
}

void EmblemSelectionPresenter::AddCell(int id)
{
    EmblemElement* cell = cells->RequestActive();
    if (!cell)
        return;
    cell->Setup(
        GetSprite(id), [this, id] { OnSelected(id); }, id == GetSelected());
    cellsById[id] = cell;
}

void EmblemSelectionPresenter::OnSelected(int id)
{
    // Read before SetSelected overwrites it: picking 5 when 5 is selected closes the popup without
    // an event.
    const int before = GetSelected();
    for (const auto& [cellId, cell] : cellsById)
        cell->SetSelected(cellId == id);
    SetSelected(id);
    if (id != before)
        analytics.Track(AnalyticsEventBuilder(word + "_changed").With(word, word + '_' + QString::number(id)).Build());
    Hide();
}
