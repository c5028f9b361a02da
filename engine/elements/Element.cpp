#include "engine/elements/Element.h"

#include <QHash>
#include <QMetaProperty>

#include <algorithm>

namespace {
/// The elements that the class asks its template for.
const QList<QMetaProperty>& Elements(const QMetaObject* type)
{
    // The classes that QML derives from it end with their engine, and can be known to nobody. Only compiled ones have
    // this function.
    while (!type->d.static_metacall)
        type = type->superClass();
    static QHash<const QMetaObject*, QList<QMetaProperty>> known;
    auto found = known.find(type);
    if (found == known.end())
    {
        found = known.insert(type, {});
        for (int i = QQuickItem::staticMetaObject.propertyCount(); i < type->propertyCount(); ++i)
            if (const QMetaProperty property = type->property(i);
                property.isRequired() && property.metaType().flags().testFlag(QMetaType::PointerToQObject))
                found->append(property);
    }
    return *found;
}
}

bool VisualElement::HasAllElements() const
{
    return std::ranges::all_of(Elements(metaObject()), [this](const QMetaProperty& element) {
        return element.read(this).value<QObject*>() != nullptr;
    });
}

void VisualElement::componentComplete()
{
    QQuickItem::componentComplete();
    // A template that forgot one fails a moment later, with its name.
    if (HasAllElements())
        OnCreated();
}

void VisualElement::SetActive(bool value)
{
    if (active == value)
        return;
    active = value;
    setVisible(IsShown());
    Q_EMIT activeChanged();
}

void GroupElement::SetBlocksInput(bool value)
{
    if (blocksInput == value)
        return;
    blocksInput = value;
    setAcceptedMouseButtons(value ? Qt::AllButtons : Qt::NoButton);
    Q_EMIT blocksInputChanged();
}

void GroupElement::mousePressEvent(QMouseEvent* event)
{
    event->setAccepted(blocksInput);
}

void GroupElement::wheelEvent(QWheelEvent* event)
{
    event->setAccepted(blocksInput);
}
