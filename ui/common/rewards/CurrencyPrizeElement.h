/*
 * Shows a prize either from an icon at hand or from a pack picture that has to be loaded. One
 * element may be bound to either in turn.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/images/ImageLoadHandle.h"

/// One prize: a picture and how many.
class CurrencyPrizeElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, image)
    ELEMENT(TextElement, amountText)
public:
    explicit CurrencyPrizeElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void BindCurrency(const QString& icon, const QString& amount)
    {
        // A pack picture from an earlier binding may still be loading and must not land on top of
        // the icon.
        load.Cancel();
        image->SetActive(true);
        image->SetSource(icon);
        amountText->SetText(amount);
    }
    void BindPack(const QString& imageUrl, const QString& fallback, const QString& amount)
    {
        Forget(load.Load(image, imageUrl, AssetCategories::ShopProducts, fallback));
        amountText->SetText(amount);
    }

private:
    ImageLoadHandle load;
};
