/*
 * Fills one cell with a kind of owned pack and passes a click on to the action given in Setup.
 */
#include "ui/shop/OwnedPackElement.h"

#include "foundation/images/AssetCategories.h"

void OwnedPackElement::OnCreated()
{
    clicks = button->Clicked.Subscribe([this] { HandleClick(); });
}

void OwnedPackElement::Setup(const PackInventoryEntry& value, OnClick action)
{
    entry = value;
    onClick = std::move(action);
    nameText->SetText(entry.TitleKey);
    // A single pack shows no number; from two on it does, so a quantity of 3 reads "X3".
    countText->SetActive(entry.Quantity > 1);
    countText->SetText(QStringLiteral("X%1").arg(entry.Quantity));
    Forget(imageLoad.LoadWhenSeen(image, entry.ImageUrl, AssetCategories::ShopProducts, {}));
}

void OwnedPackElement::SetPackColor(const QColor& color)
{
    packColor = color;
    Q_EMIT packColorChanged();
}

void OwnedPackElement::HandleClick()
{
    if (onClick)
        onClick(PackInventoryEntry(entry)); // What it opens may fill this element anew.
}
