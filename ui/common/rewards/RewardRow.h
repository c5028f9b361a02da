#pragma once

#include "foundation/pool/Pool.h"
#include "services/rewards/RewardItems.h"
#include "ui/common/rewards/CurrencyPrizeElement.h"

#include <map>

/// A currency and its amount as 1,500. What the player gains flies off from here.
class RewardCurrencyElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, icon)
    ELEMENT(TextElement, amountText)
    Q_PROPERTY(QString coinSprite MEMBER coinSprite REQUIRED)
    Q_PROPERTY(QString moneySprite MEMBER moneySprite REQUIRED)
    Q_PROPERTY(QString tokenSprite MEMBER tokenSprite REQUIRED)
public:
    explicit RewardCurrencyElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    void Bind(CurrencyKey value, qint64 amount, const CurrencyCatalog& catalog);
    CurrencyKey Key() const { return key; }

private:
    QString CurrencySprite(const CurrencyCatalog& catalog) const;

    QString coinSprite;
    QString moneySprite;
    QString tokenSprite;
    CurrencyKey key = CurrencyKey::Coin;
};

/// Draws a reward as a run of prizes into a row of the template.
class RewardRowRenderer
{
public:
    /// `prefab` makes `CurrencyPrizeElement`s.
    RewardRowRenderer(QQuickItem* container, QQmlComponent* prefab, const CurrencyCatalog& catalog,
                      const LuckyBoxArt& boxArt, QString packFallback, const RewardItems& items)
        : pool(prefab, 0, container),
          catalog(catalog),
          boxArt(boxArt),
          packFallback(std::move(packFallback)),
          items(items)
    {
    }
    /// In place of what the row showed before.
    void Render(const std::optional<RewardBucket>& bucket);
    int Count() const { return pool.ActiveCount(); }
    /// Where a currency stands, for gains to fly off from. Null when it is not in the row.
    QQuickItem* TryGetCurrencyRect(CurrencyKey key) const;

private:
    void Add(const RewardItem& item);

    Pool<CurrencyPrizeElement> pool;
    const CurrencyCatalog& catalog;
    const LuckyBoxArt& boxArt;
    QString packFallback;
    RewardItems items;
    std::map<CurrencyKey, QQuickItem*> currencies;
};
