/*
 * Shows a long list with pooled rows for just the part in view. Show resets the rows and measures
 * one if the size is not yet known. Update, called by Show, by scrolling and by a change of size,
 * releases rows that left the view and takes, places and binds those that entered.
 */
#include "foundation/pool/RowListElement.h"

#include <cmath>

void RowListElement::Show(int value, Bind binding)
{
    if (!pool)
    {
        pool.emplace(row, 0, Content());
        scrolling = Scrolled.Subscribe([this] { Update(); });
    }
    count = std::max(value, 0);
    bind = std::move(binding);
    pool->DeactivateAllItems();
    shown.clear();
    // A row is borrowed for its size, which Length and Update need before a row can be placed.
    if (rowSize.isEmpty() && count > 0)
        if (VisualElement* first = pool->Request())
        {
            rowSize = first->size();
            pool->Release(first);
        }
    Q_EMIT lengthChanged();
    Update();
}

void RowListElement::Refresh()
{
    for (const auto& [index, item] : shown)
        bind(*item, index);
}

VisualElement* RowListElement::RowAt(int index) const
{
    const auto found = shown.find(index);
    return found == shown.end() ? nullptr : found->second;
}

double RowListElement::Length() const
{
    // Rounds up to whole lines: 7 rows in 3 columns make 3. With height 40 and spacing 10 that is
    // 3 * 50 - 10 = 140, as no gap follows the last line.
    const int lines = (count + columns - 1) / std::max(columns, 1);
    return lines == 0 ? 0 : lines * (rowSize.height() + spacing) - spacing;
}

void RowListElement::geometryChange(const QRectF& now, const QRectF& before)
{
    ScrollElement::geometryChange(now, before);
    if (!pool || now.size() == before.size())
        return;
    Update();
    for (const auto& [index, item] : shown)
        Place(*item, index);
}

void RowListElement::Update()
{
    const double step = rowSize.height() + spacing;
    if (!bind || step <= 0)
        return;
    const int firstLine = std::max(int(std::floor(Position().y() / step)), 0);
    const int lastLine = int(std::floor((Position().y() + height()) / step));
    const int first = firstLine * columns;
    const int end = std::min((lastLine + 1) * columns, count);
    std::erase_if(shown, [&](const auto& entry) {
        const bool isOut = entry.first < first || entry.first >= end;
        if (isOut)
            pool->Release(entry.second);
        return isOut;
    });
    for (int index = first; index < end; ++index)
        if (!shown.contains(index))
            if (VisualElement* item = pool->RequestActive())
            {
                shown[index] = item;
                Place(*item, index);
                bind(*item, index);
            }
}

void RowListElement::Place(VisualElement& item, int index) const
{
    const double column = Content()->width() / columns;
    if (columns == 1)
        item.setWidth(column);
    // Columns run from right to left: at width 300 with 3 columns, index 0 has the cell from 200
    // to 300 and index 2 that from 0 to 100.
    item.setPosition({Content()->width() - (index % columns + 1) * column + (column - item.width()) / 2,
                      index / columns * (rowSize.height() + spacing)});
}
