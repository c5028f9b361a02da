#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "services/currency/Currency.h"

/// What a tap on a product asks for.
enum class ShopElementIntent
{
    Icon = 0,
    Iap = 1,
    Coin = 2,
    Ad = 3,
    Free = 4,
};

/// A button that says what a product costs, or that it can be had.
class PurchaseControl : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    ELEMENT(TextElement, text)
public:
    explicit PurchaseControl(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void SetText(const QString& value) { text->SetText(value); }
    void SetAffordable(bool canAfford) { text->SetColor(canAfford ? QColor(255, 255, 255) : QColor(255, 0, 0)); }
    void SetInteractable(bool value) { button->SetInteractable(value); }
    /// Latin digits in groups of three, on every device.
    static QString FormatPrice(std::optional<qint64> price)
    {
        return CurrencyFormatter::Format(price.value_or(0), CurrencyFormatStyle::Grouped);
    }
};
