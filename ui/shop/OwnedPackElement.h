/*
 * A reusable cell for the row of owned packs: PackTabView takes it from a pool, then calls Setup
 * and SetPackColor again whenever the row is redrawn.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "services/packs/PacksService.h"

/// Some closed packs of one kind that belong to the player.
class OwnedPackElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, image)
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, countText)
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(QColor packColor MEMBER packColor NOTIFY packColorChanged)
public:
    using OnClick = std::function<void(const PackInventoryEntry&)>;
    explicit OwnedPackElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(const PackInventoryEntry& value, OnClick action);
    void SetPackColor(const QColor& color);

Q_SIGNALS:
    void packColorChanged();

protected:
    void OnCreated() override;

private:
    void HandleClick();

    // Held by value, so a click needs nothing from the list that Setup was called with.
    PackInventoryEntry entry;
    // May be empty; a click then does nothing.
    OnClick onClick;
    QColor packColor = Qt::transparent;
    ImageLoadHandle imageLoad;
    Subscription clicks;
};
