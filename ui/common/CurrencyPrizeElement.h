/*
 * Shows an icon beside an amount that the caller has already formatted as text.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"

/// One prize, or a price: an icon and how many.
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
        // Shows the image again in case it was hidden before this call.
        image->SetActive(true);
        image->SetSource(icon);
        amountText->SetText(amount);
    }
};
