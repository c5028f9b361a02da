/*
 * Draws one section of the shop: a title, a grid of product cells and a countdown to the earliest
 * reset among its products. SetupAsync fills the cells over several frames and reuses bound ones
 * before it asks the pool, which PrewarmAsync may have filled earlier. The countdown runs only in
 * sight: StartTimer remembers the reset time, and itemChange stops the timer on hiding and starts
 * it again from that time on showing.
 */
#include "ui/shop/SectionElement.h"

#include "foundation/time/UnixTime.h"

Task<> SectionElement::SetupAsync(QString code, QString title, QColor titleColor, ShopProducts products,
                                  CellSetup cellSetup, QQmlComponent* cellTemplate, GridSettings settings, int perFrame,
                                  CancellationToken token)
{
    SectionCode = code;
    titleTxt->SetText(title);
    SetTitleColor(titleColor);
    // Works from the number of products, so the columns are settled before the first cell is
    // there.
    ApplyGrid(settings, int(products.size()));
    StartTimer(MinResetUtcMs(products));
    EnsureElementPool(cellTemplate, cellSetup);
    perFrame = std::max(perFrame, 1);
    std::size_t shown = 0;
    for (std::size_t i = 0; i < products.size(); ++i)
    {
        if (shown == boundCells.size())
        {
            ShopCellPresenterBase* cell = elementPool->RequestActive();
            // The product is skipped and shown stays put, so boundCells never holds a null.
            if (!cell)
                continue;
            boundCells.push_back(cell);
        }
        ShopCellPresenterBase* cell = boundCells[shown++];
        cell->SetActive(true);
        cell->setSize(settings.CellSize);
        cell->Setup(products[i]);
        if ((i + 1) % std::size_t(perFrame) == 0)
            co_await FrameLoop::Current().NextFrame(token);
    }
    // Cells left from a longer list go back: with 8 bound and 5 shown, the last 3 are released.
    while (boundCells.size() > shown)
    {
        elementPool->Release(boundCells.back());
        boundCells.pop_back();
    }
    // A cell that comes back from the pool may stand anywhere among the others.
    for (std::size_t i = 1; i < boundCells.size(); ++i)
        boundCells[i]->stackAfter(boundCells[i - 1]);
}

Task<> SectionElement::PrewarmAsync(QQmlComponent* cellTemplate, CellSetup cellSetup, int count, int perFrame,
                                    CancellationToken token)
{
    EnsureElementPool(cellTemplate, cellSetup);
    return elementPool->WarmAsync(count, perFrame, std::move(token));
}

void SectionElement::EnsureElementPool(QQmlComponent* cellTemplate, const CellSetup& cellSetup)
{
    // The template and setup of the first call stay with the pool; those of later calls are
    // ignored.
    if (!elementPool)
        elementPool.emplace(cellTemplate, contentRoot, cellSetup);
}

int SectionElement::GridSettings::ColumnsFor(int cells, double width) const
{
    // Keeps the division for fixed rows from meeting a zero.
    const int count = std::max(ConstraintCount, 1);
    switch (Constraint)
    {
    case GridConstraint::Flexible:
        // The last column needs no spacing after it, so one is added to the width. Without
        // padding, a width of 320 with cells of 100 and spacing of 10 gives 330 / 110 = 3 columns.
        return std::max(int((width - Padding.left() - Padding.right() + Spacing.width()) /
                            std::max(CellSize.width() + Spacing.width(), 1.0)),
                        1);
    case GridConstraint::FixedRowCount:
        // Rounds up so that no cell is left over: 7 cells in 2 rows give (7 + 1) / 2 = 4 columns.
        return std::max((cells + count - 1) / count, 1);
    case GridConstraint::FixedColumnCount:
        break;
    }
    return count;
}

void SectionElement::ApplyGrid(const GridSettings& value, int cells)
{
    grid = value;
    columns = grid.ColumnsFor(cells, width());
    Q_EMIT gridChanged();
}

void SectionElement::RefreshAffordability()
{
    for (ShopCellPresenterBase* cell : boundCells)
        cell->RefreshAffordability();
}

void SectionElement::PlayAttentionPulse()
{
    // The pulse runs through the cells as a wave: the first starts at once, the third after two
    // staggers.
    for (std::size_t i = 0; i < boundCells.size(); ++i)
        boundCells[i]->PlayAttentionPulse(double(i) * PULSE_STAGGER);
}

ShopCellPresenterBase* SectionElement::FindProduct(const QString& sku)
{
    const auto found = std::ranges::find_if(boundCells, [&](const auto* cell) { return cell->MatchesSku(sku); });
    return found == boundCells.end() ? nullptr : *found;
}

// Products without a reset are passed over: resets of 500, none and 300 give 300. If there is none
// at all the result is empty, and StartTimer hides the timer.
std::optional<qint64> SectionElement::MinResetUtcMs(const ShopProducts& products)
{
    std::optional<qint64> earliest;
    for (const ShopProductPointer& product : products)
        if (product->NextResetAt && (!earliest || *product->NextResetAt < *earliest))
            earliest = product->NextResetAt;
    return earliest;
}

void SectionElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change != ItemVisibleHasChanged || !timerRoot)
        return;
    if (data.boolValue)
        StartTimer(sectionResetUtcMs);
    else
        StopTimer();
}

void SectionElement::StartTimer(std::optional<qint64> resetUtcMs)
{
    StopTimer();
    // Stored even while the section is hidden, as itemChange starts from it later.
    sectionResetUtcMs = resetUtcMs;
    timerRoot->SetActive(resetUtcMs.has_value());
    if (!resetUtcMs || !isVisible())
        return; // It starts when the section is seen.
    // Reckoned anew from the fixed reset time, so time spent out of sight is counted too.
    timer.emplace(std::chrono::milliseconds(UnixTime::RemainingMs(*resetUtcMs)));
    ticks = timer->OnTick.Subscribe([this](CountdownTimer::Duration left) {
        timerText->SetText(CountdownTimer::Format(left, TimeFormat::Humanized, false));
    });
    timer->Start();
}

void SectionElement::StopTimer()
{
    // The subscription is let go while the timer it listens to still exists.
    ticks.Detach();
    timer.reset();
}
