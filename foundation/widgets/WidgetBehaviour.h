#pragma once

#include "engine/elements/Element.h"
#include "engine/motion/Tween.h"

/// Put into an item, it does something to that item while it is active and both are on the screen. When they leave the
/// screen it puts the item back as it was, so that a screen can be kept and shown again.
///
///     PrimaryButton { PressScale {} }
class WidgetBehaviour : public VisualElement
{
    Q_OBJECT
    Q_PROPERTY(QQuickItem* target READ Target WRITE SetTarget)
public:
    explicit WidgetBehaviour(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// What it acts upon: the element that it stands in, unless the template names another item.
    QQuickItem* Target() const { return target; }
    void SetTarget(QQuickItem* item) { target = item; }

protected:
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void Follow();

    QPointer<QQuickItem> target;
    bool hadTarget = false;
    bool enabled = false;
};
