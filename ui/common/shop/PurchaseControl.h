#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/pool/Pool.h"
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

/// A button that says what a product costs, or that it can be had. Each product has one for every way to pay and shows one
/// of them, so the button itself is made when it is first needed.
class PurchaseControl : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQmlComponent, face) // a button whose `label` says the price
public:
    explicit PurchaseControl(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> Clicked;
    // Null until then.
    ButtonElement* button = nullptr;
    TextElement* text = nullptr;

    void SetText(const QString& value)
    {
        Make();
        text->SetText(value);
    }
    /// Also while it costs something else: his balance changes at any time.
    void SetAffordable(bool canAfford)
    {
        colour = canAfford ? QColor(255, 255, 255) : QColor(255, 0, 0);
        if (text)
            text->SetColor(*colour);
    }
    void SetInteractable(bool value)
    {
        Make();
        button->SetInteractable(value);
    }
    /// Latin digits in groups of three, on every device.
    static QString FormatPrice(std::optional<qint64> price)
    {
        return CurrencyFormatter::Format(price.value_or(0), CurrencyFormatStyle::Grouped);
    }

private:
    void Make()
    {
        if (button)
            return;
        button = Pool<ButtonElement>(face, 0, this).RequestActive();
        text = button->property("label").value<TextElement*>();
        if (colour)
            text->SetColor(*colour);
        click = button->Clicked.Subscribe([this] { Clicked.Raise(); });
    }

    std::optional<QColor> colour; // the template's own until somebody asks
    Subscription click;
};
