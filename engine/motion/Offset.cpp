#include "engine/motion/Offset.h"

#include <QMatrix4x4>
#include <QQuickItem>

#include <utility>

/// One for an item that has ever been moved away from its place.
class Displacement : public QQuickTransform
{
public:
    using QQuickTransform::QQuickTransform;

    static Displacement* Find(const QQuickItem* item)
    {
        for (QObject* child : item->children())
            if (auto* found = dynamic_cast<Displacement*>(child))
                return found;
        return nullptr;
    }
    static Displacement* Of(QQuickItem* item)
    {
        if (Displacement* found = Find(item))
            return found;
        auto* made = new Displacement(item);
        made->appendToItem(
            item); // The last is applied first: it moves in its parent's directions, however it is turned.
        return made;
    }

    void Add(QPointF by)
    {
        if (by.isNull())
            return;
        all += by;
        update();
    }
    void AddGrowth(double by)
    {
        growth += by;
        update();
    }
    void AddTurn(double degrees)
    {
        turn += degrees;
        update();
    }
    void applyTo(QMatrix4x4* matrix) const override
    {
        matrix->translate(float(all.x()), float(all.y()));
        if (growth == 0 && turn == 0)
            return;
        const QPointF middle = static_cast<const QQuickItem*>(parent())->transformOriginPoint();
        matrix->translate(float(middle.x()), float(middle.y()));
        matrix->rotate(float(turn), 0, 0, 1);
        matrix->scale(float(1 + growth), float(1 + growth));
        matrix->translate(float(-middle.x()), float(-middle.y()));
    }

    QPointF own;

private:
    QPointF all;
    double growth = 0;
    double turn = 0;
};

ItemOffset::ItemOffset(QQuickItem* item) : displacement(Displacement::Of(item)) {}

void ItemOffset::Set(QPointF value)
{
    if (displacement)
        displacement->Add(value - std::exchange(share, value));
}

void ItemOffset::SetGrowth(double value)
{
    if (displacement && value != growth)
        displacement->AddGrowth(value - std::exchange(growth, value));
}

void ItemOffset::SetTurn(double degrees)
{
    if (displacement && degrees != turn)
        displacement->AddTurn(degrees - std::exchange(turn, degrees));
}

QPointF ItemOffset::Of(QQuickItem* item)
{
    const Displacement* found = Displacement::Find(item);
    return found ? found->own : QPointF();
}

void ItemOffset::Put(QQuickItem* item, QPointF value)
{
    Displacement* displacement = Displacement::Of(item);
    displacement->Add(value - std::exchange(displacement->own, value));
}

QPointF ItemMover::Place() const
{
    return item->position() + ItemOffset::Of(item);
}

bool ItemMover::IsStacked()
{
    if (!stacked)
        stacked = item->parentItem() && item->parentItem()->inherits("QQuickBasePositioner");
    return *stacked;
}

void ItemMover::SetX(double x)
{
    const QPointF offset = ItemOffset::Of(item);
    if (!IsStacked() && !anchoredX)
    {
        item->setX(x - offset.x());
        anchoredX = item->x() != x - offset.x(); // Anchors take it back at once.
    }
    if (IsStacked() || anchoredX)
        ItemOffset::Put(item, {x - item->x(), offset.y()});
}

void ItemMover::SetY(double y)
{
    const QPointF offset = ItemOffset::Of(item);
    if (!IsStacked() && !anchoredY)
    {
        item->setY(y - offset.y());
        anchoredY = item->y() != y - offset.y();
    }
    if (IsStacked() || anchoredY)
        ItemOffset::Put(item, {offset.x(), y - item->y()});
}
