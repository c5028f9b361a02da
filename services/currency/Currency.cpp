/*
 * Looks up balances and currency definitions, formats amounts and countdowns, and judges whether a
 * spend or a gain fits the wallet. The guard goes from the enum key to a definition, and from the
 * definition's key to a balance in the current state. When either is missing, it allows the spend
 * and sees no cap exceeded.
 */
#include "services/currency/Currency.h"

#include "engine/assets/AssetCatalog.h"

#include <QLocale>

const CurrencyStatePointer& CurrencyState::Empty()
{
    static const CurrencyStatePointer empty = std::make_shared<CurrencyState>(Amounts());
    return empty;
}

const CurrencyAmount* CurrencyState::TryGet(const QString& key) const
{
    // The first match wins if a key is there twice. The pointer leads into this state and is valid
    // only as long as the state lives.
    const auto found = std::ranges::find(amounts, key, &Amounts::value_type::first);
    return found == amounts.end() ? nullptr : &found->second;
}

CurrencyCatalog::CurrencyCatalog()
{
    // Without the asset the catalog stays empty, and the guard then finds no balance to object to.
    if (const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("CurrencyCatalog")))
        definitions = data->get<std::vector<CurrencyDefinition>>();
}

QString CurrencyCatalog::KeyString(CurrencyKey key)
{
    // Indexed by the values of `CurrencyKey`, so the order must match the enum. A value beyond the
    // end gives an empty key.
    static const QString keys[] = {"coin", "money", "token", "energy", "stamina", "health"};
    const auto index = std::size_t(key);
    return index < std::size(keys) ? keys[index] : QStringLiteral("");
}

const CurrencyDefinition* CurrencyCatalog::TryGet(const QString& key) const
{
    const auto found = std::ranges::find(definitions, key, &CurrencyDefinition::Key);
    return found == definitions.end() ? nullptr : &*found;
}

QString CurrencyFormatter::Format(qint64 value, CurrencyFormatStyle style)
{
    static const QLocale grouping(QLocale::English, QLocale::UnitedStates);
    return style == CurrencyFormatStyle::Grouped ? grouping.toString(value) : QString::number(value);
}

QString CountdownFormatter::Format(qint64 totalSeconds)
{
    // 3661 seconds give "1:01:01" and 90000 give "25:00:00"; a negative time shows as "00:00".
    const qint64 seconds = std::max<qint64>(totalSeconds, 0);
    const auto two = [](qint64 number) { return QStringLiteral("%1").arg(number, 2, 10, QChar('0')); };
    const QString short_ = two(seconds / 60 % 60) + ':' + two(seconds % 60);
    return seconds < 3600 ? short_ : QString::number(seconds / 3600) + ':' + short_;
}

std::optional<qint64> RegenClock::SecondsToNext(std::optional<qint64> nextRegenAtUtcMs, qint64 nowUtcMs)
{
    if (!nextRegenAtUtcMs)
        return {};
    // Rounded down to whole seconds: 61,500 ms left give 61, and 999 ms give 0.
    return std::max<qint64>(*nextRegenAtUtcMs - nowUtcMs, 0) / 1000;
}

const CurrencyAmount* CurrencySpendGuard::Balance(CurrencyKey key) const
{
    const CurrencyDefinition* definition = catalog.TryGet(key);
    return definition ? source.Current()->TryGet(definition->Key) : nullptr;
}

bool CurrencySpendGuard::CanAfford(CurrencyKey key, qint64 amount) const
{
    const CurrencyAmount* balance = Balance(key);
    return !balance || balance->Value >= amount;
}

bool CurrencySpendGuard::WouldExceedCap(CurrencyKey key, qint64 amount) const
{
    const CurrencyAmount* balance = Balance(key);
    // Compares with the room that is left, because balance plus amount could overflow. At 95 of
    // 100, 5 more fit and 6 do not.
    return balance && balance->Max && amount > *balance->Max - balance->Value;
}
