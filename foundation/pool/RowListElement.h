#pragma once

#include "engine/elements/ScrollElement.h"
#include "foundation/pool/Pool.h"

#include <map>

/// A list of any length that has only as many rows as can be seen. Rows that scroll out come back at the other end:
///
///     list->Show(int(players.size()), [this](VisualElement& row, int index) {
///         static_cast<PlayerRow&>(row).Bind(players[index]);
///     });
///
/// All rows are as high as the template's. With several columns they stand beside each other, from the right.
class RowListElement : public ScrollElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlComponent* row MEMBER row)
    Q_PROPERTY(int columns MEMBER columns)
    Q_PROPERTY(double spacing MEMBER spacing)
    Q_PROPERTY(double length READ Length NOTIFY lengthChanged) // of all rows, also of those that are not made
public:
    using Bind = std::function<void(VisualElement& row, int index)>;

    explicit RowListElement(QQuickItem* parent = nullptr) : ScrollElement(parent) {}

    /// Takes the place of all that was shown; the list stays where it is scrolled.
    void Show(int count, Bind bind);
    /// Binds the rows that can be seen once more.
    void Refresh();
    /// Null while the row is out of sight.
    VisualElement* RowAt(int index) const;
    double Length() const;

Q_SIGNALS:
    void lengthChanged();

protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    void Update();
    void Place(VisualElement& item, int index) const;

    QQmlComponent* row = nullptr;
    int columns = 1;
    double spacing = 0;
    int count = 0;
    Bind bind;
    QSizeF rowSize;
    std::optional<Pool<VisualElement>> pool;
    std::map<int, VisualElement*> shown;
    Subscription scrolling;
};
