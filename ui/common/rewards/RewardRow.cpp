/*
 * Draws rewards in two ways: one element for a single currency, and a row with a prize for each
 * item. The row gives its old prizes back to the pool before it adds new ones, and remembers where
 * each currency stands.
 */
#include "ui/common/rewards/RewardRow.h"

void RewardCurrencyElement::Bind(CurrencyKey value, qint64 amount, const CurrencyCatalog& catalog)
{
    // Comes first, because CurrencySprite reads `key`.
    key = value;
    icon->SetSource(CurrencySprite(catalog));
    amountText->SetText(CurrencyFormatter::Format(amount, CurrencyFormatStyle::Grouped));
}

QString RewardCurrencyElement::CurrencySprite(const CurrencyCatalog& catalog) const
{
    if (key == CurrencyKey::Token)
        return tokenSprite;
    if (key == CurrencyKey::Money)
        return moneySprite;
    // The coin never asks the catalog, and a currency unknown there gets the coin's picture too.
    const CurrencyDefinition* definition = key == CurrencyKey::Coin ? nullptr : catalog.TryGet(key);
    return definition ? definition->Icon : coinSprite;
}

void RewardRowRenderer::Render(const std::optional<RewardBucket>& bucket)
{
    pool.DeactivateAllItems();
    // The map points into pooled prizes, which may soon show something else.
    currencies.clear();
    for (const RewardItem& item : items.From(bucket))
        Add(item);
}

void RewardRowRenderer::Add(const RewardItem& item)
{
    const CurrencyDefinition* currency = catalog.TryGet(item.Currency);
    // Left out before a prize is requested, so that no blank one stands in the row or counts.
    if (item.Kind == RewardItemKind::Currency && !currency)
        return;
    CurrencyPrizeElement* prize = pool.RequestActive();
    if (!prize)
        return;
    const QString amount = QString::number(item.Amount);
    switch (item.Kind)
    {
    case RewardItemKind::Currency:
        prize->BindCurrency(currency->Icon, amount);
        // If a currency comes twice, the later prize is the one to be found.
        currencies[item.Currency] = prize;
        break;
    case RewardItemKind::Pack:
        prize->BindPack(item.PackImageUrl, packFallback, amount);
        break;
    case RewardItemKind::LuckyBox:
        prize->BindCurrency(boxArt.ChestFor(item.LuckyBoxLevel), amount);
        break;
    }
}

QQuickItem* RewardRowRenderer::TryGetCurrencyRect(CurrencyKey key) const
{
    const auto found = currencies.find(key);
    return found == currencies.end() ? nullptr : found->second;
}
