/*
 * Lays out the currency sections and keeps their balances current. The layout only asks for a
 * polish when children, size or visibility change, and updatePolish then places the shown sections
 * in a row or a grid. Follow starts the view: it maps the sections by key, and from then on
 * amounts and enabled keys reach them through subscriptions. A tick loop drives the regenerating
 * sections, whose RegenElapsed asks the source for a refresh.
 */
#include "ui/currency/CurrencyHeader.h"

#include "engine/frames/FrameLoop.h"

void CurrencyHeaderLayout::OnCreated()
{
    // Qt gathers several polish calls into one updatePolish, so sections that change together are
    // placed once.
    for (QQuickItem* child : childItems())
        connect(child, &QQuickItem::visibleChanged, this, [this] { polish(); });
    polish();
}

// Setting the implicit height can lead back here. Placing reads the width of the layout but not
// its height, so the next pass comes to the same result and it ends there.
void CurrencyHeaderLayout::geometryChange(const QRectF& now, const QRectF& before)
{
    VisualElement::geometryChange(now, before);
    polish();
}

void CurrencyHeaderLayout::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged)
        polish();
}

std::vector<QQuickItem*> CurrencyHeaderLayout::Shown() const
{
    std::vector<QQuickItem*> shown;
    // Children that are no VisualElement are skipped and keep their place.
    for (QQuickItem* child : childItems())
        if (const auto* element = qobject_cast<VisualElement*>(child); element && element->IsActive())
            shown.push_back(child);
    return shown;
}

double CurrencyHeaderLayout::AuthoredWidth(QQuickItem* child)
{
    // try_emplace keeps the first width: a section measured at 200 goes back to 200 in a row after
    // a grid slot made it 300 wide.
    return authoredWidths.try_emplace(child, child->width()).first->second;
}

void CurrencyHeaderLayout::updatePolish()
{
    const std::vector<QQuickItem*> shown = Shown();
    if (int(shown.size()) > singleRowLimit)
        PlaceGrid(shown);
    else
        PlaceRow(shown);
}

void CurrencyHeaderLayout::PlaceRow(const std::vector<QQuickItem*>& shown)
{
    double total = spacing * (double(shown.size()) - 1);
    double height = 0;
    for (QQuickItem* child : shown)
    {
        total += AuthoredWidth(child);
        height = std::max(height, child->height());
    }
    // Counted back from the right edge: in a width of 1000 without padding or inset, two sections
    // of 200 with spacing 40 need 440, so they start at 560 and 800.
    double x = width() - rightPadding - rowModeRightInset - total;
    for (QQuickItem* child : shown)
    {
        child->setWidth(AuthoredWidth(child));
        child->setPosition({x, topPadding + (height - child->height()) / 2});
        x += child->width() + spacing;
    }
    setImplicitHeight(topPadding + height + bottomPadding);
}

void CurrencyHeaderLayout::PlaceGrid(const std::vector<QQuickItem*>& shown)
{
    std::vector<GridSlot*> used;
    for (GridSlot* slot : gridSlots)
        if (std::ranges::find(shown, slot->item) != shown.end())
            used.push_back(slot);
    // Hidden sections leave no holes: a slot moves up past those that are missing above it.
    const auto rowOf = [&](const GridSlot* slot) {
        // With rows 0, 1 and 2 in a column and row 1 hidden, the slot of row 2 counts one above it
        // and becomes row 1.
        return std::size_t(std::ranges::count_if(
            used, [&](const GridSlot* other) { return other->column == slot->column && other->row < slot->row; }));
    };
    std::vector<double> heights;
    for (const GridSlot* slot : used)
    {
        // A row is as high as its tallest item in any column, so rows line up across the columns.
        heights.resize(std::max(heights.size(), rowOf(slot) + 1));
        heights[rowOf(slot)] = std::max(heights[rowOf(slot)], slot->item->height());
    }
    for (const GridSlot* slot : used)
    {
        const double itemWidth = slot->width > 0 ? slot->width : AuthoredWidth(slot->item);
        double y = topPadding;
        for (std::size_t above = 0; above < rowOf(slot); ++above)
            y += heights[above] + rowSpacing;
        slot->item->setWidth(itemWidth);
        // Each column adds half the free width: without padding, an item of 200 in 1000 gets x 0,
        // 400 or 800.
        slot->item->setPosition({leftPadding + (width() - leftPadding - rightPadding - itemWidth) * 0.5 * slot->column,
                                 y + (heights[rowOf(slot)] - slot->item->height()) / 2});
    }
    // Without rows the number of gaps would be -1, hence the floor of 0.
    double total = topPadding + bottomPadding + rowSpacing * std::max<double>(double(heights.size()) - 1, 0);
    for (const double height : heights)
        total += height;
    setImplicitHeight(total);
}

CurrencyHeaderView::~CurrencyHeaderView()
{
    life.Cancel();
}

void CurrencyHeaderView::Follow(Services value)
{
    services.emplace(std::move(value));
    for (QQuickItem* child : layout->childItems())
    {
        auto* section = qobject_cast<CurrencySectionView*>(child);
        if (!section)
            continue;
        // Set before the first amount arrives, since the section formats by its definition.
        if (const CurrencyDefinition* definition = services->catalog.TryGet(section->Key()))
            section->SetDefinition(*definition);
        byKey[section->Key()] = section;
        links += section->Clicked.Subscribe([this, section] { CurrencyTapped.Raise(section->Key()); });
        if (auto* regenerating = qobject_cast<RegenCurrencySectionView*>(section))
        {
            regenSections.push_back(regenerating);
            links += regenerating->RegenElapsed.Subscribe([this] { RefreshFromSource(); });
        }
    }
    links += services->source.Changed().Subscribe([this](const CurrencyState& state) { Apply(state); });
    // The balance known already shows at once, without waiting for the refresh.
    Apply(*services->source.Current());
    RefreshFromSource();
    links +=
        services->visibility.Changed().Subscribe([this](const std::set<QString>& keys) { ApplyEnabledKeys(keys); });
    ApplyEnabledKeys(services->visibility.EnabledKeys());
    links += services->foreground.Changed().Subscribe([this](bool inFront) { services->bringToFront(inFront); });
    services->bringToFront(services->foreground.IsForeground());
    Forget(TickAsync(life.Token()));
}

// Before Follow there are no sections and no logger, so the call does nothing.
void CurrencyHeaderView::SetAmount(const QString& key, const CurrencyAmount& amount)
{
    if (CurrencySectionView* section = TryGetHoldTarget(key))
        section->Apply(amount);
    else if (services)
        services->logger.Warn("CurrencyHeaderView: no section for currency key '" + key + "'.");
}

CurrencySectionView* CurrencyHeaderView::TryGetHoldTarget(const QString& key) const
{
    const auto found = byKey.find(key);
    return found == byKey.end() ? nullptr : found->second;
}

CurrencySectionView* CurrencyHeaderView::TryGetGainTarget(const QString& key) const
{
    CurrencySectionView* section = TryGetHoldTarget(key);
    return section && section->IsActive() ? section : nullptr;
}

void CurrencyHeaderView::Apply(const CurrencyState& state)
{
    for (const auto& [key, amount] : state.All())
        SetAmount(key, amount); // Hidden ones too: they are right when they are shown.
}

void CurrencyHeaderView::ApplyEnabledKeys(const std::set<QString>& keys)
{
    for (const auto& [key, section] : byKey)
        section->SetActive(keys.contains(key));
}

void CurrencyHeaderView::RefreshFromSource()
{
    Forget(services->source.RefreshAsync(life.Token()));
}

Task<> CurrencyHeaderView::TickAsync(CancellationToken token)
{
    for (;;)
    {
        co_await FrameLoop::Current().Delay(1, token);
        // The loop has no end of its own; cancelling must leave it before the sections of a
        // destroyed view are touched.
        token.ThrowIfCancelled();
        for (RegenCurrencySectionView* section : regenSections)
            section->Tick();
    }
}
