#pragma once

#include <QPointF>
#include <QPointer>

#include <optional>

class Displacement;
class QQuickItem;

/// Draws an item away from the place that its template gives it, larger or turned. The layout notices nothing, whether it
/// anchors the item, stacks it in a column or leaves it free. Several motions can hold one item: their ways add up, and
/// each takes its own back when it ends.
///
///     ItemOffset floating(icon);
///     floating.Set({0, -6});
class ItemOffset
{
public:
    explicit ItemOffset(QQuickItem* item);
    ItemOffset(const ItemOffset&) = delete;
    ItemOffset& operator=(const ItemOffset&) = delete;
    ~ItemOffset()
    {
        Set({});
        SetGrowth(0);
        SetTurn(0);
    }

    void Set(QPointF value);
    /// 0.1 is a tenth larger.
    void SetGrowth(double value);
    void SetTurn(double degrees);

    /// The item's own offset, which lasts: what `Tween::Offset` moves.
    static QPointF Of(QQuickItem* item);
    static void Put(QQuickItem* item, QPointF value);

private:
    QPointer<Displacement> displacement;
    QPointF share;
    double growth = 0;
    double turn = 0;
};

/// Takes an item to places in its parent: by its own x and y, or by its offset where the template holds it.
class ItemMover
{
public:
    explicit ItemMover(QQuickItem* item) : item(item) {}

    QPointF Place() const;
    void SetX(double x);
    void SetY(double y);
    void SetPlace(QPointF place)
    {
        SetX(place.x());
        SetY(place.y());
    }

private:
    bool IsStacked();

    QQuickItem* item;
    std::optional<bool> stacked; // in a row or a column
    bool anchoredX = false;
    bool anchoredY = false;
};
