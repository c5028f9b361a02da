#pragma once

#include "engine/events/Event.h"
#include "engine/json/Json.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <optional>
#include <vector>

enum class CurrencyKey
{
    Coin = 0,
    Money = 1,
    Token = 2,
    Energy = 3,
    Stamina = 4,
    Health = 5,
};

struct CurrencyAmount
{
    qint64 Value = 0;
    std::optional<qint64> Max;
    std::optional<qint64> NextRegenAtUtcMs;
    friend bool operator==(const CurrencyAmount&, const CurrencyAmount&) = default;
};

/// All balances at one moment, by wallet key ("coin"). Never changed: new balances come as a new state.
class CurrencyState
{
public:
    using Amounts = std::vector<std::pair<QString, CurrencyAmount>>;
    explicit CurrencyState(Amounts amounts) : amounts(std::move(amounts)) {}
    static const std::shared_ptr<const CurrencyState>& Empty();

    /// Null when the balance is not known.
    const CurrencyAmount* TryGet(const QString& key) const;
    const Amounts& All() const { return amounts; }

private:
    Amounts amounts;
};
using CurrencyStatePointer = std::shared_ptr<const CurrencyState>;

class ICurrencySource
{
public:
    virtual ~ICurrencySource() = default;
    virtual const CurrencyStatePointer& Current() const = 0;
    virtual Event<const CurrencyState&>& Changed() = 0;
    virtual Task<bool> RefreshAsync(CancellationToken token) = 0;
};

enum class CurrencyFormatStyle
{
    Grouped = 0, // 1,234,567
    Plain = 1,
};
constexpr CurrencyFormatStyle LastOf(CurrencyFormatStyle)
{
    return CurrencyFormatStyle::Plain;
}
enum class CurrencyKind
{
    Standard = 0,
    Regenerating = 1,
};
constexpr CurrencyKind LastOf(CurrencyKind)
{
    return CurrencyKind::Regenerating;
}

/// How a currency is shown.
struct CurrencyDefinition
{
    QString Key;
    QString DisplayName;
    QString Icon;
    CurrencyFormatStyle FormatStyle = CurrencyFormatStyle::Grouped;
    CurrencyKind Kind = CurrencyKind::Standard;
    bool ShowMax = false;
    static constexpr auto Fields()
    {
        using D = CurrencyDefinition;
        return FieldList(Field("key", &D::Key), Field("displayName", &D::DisplayName), Field("icon", &D::Icon),
                         Field("formatStyle", &D::FormatStyle), Field("kind", &D::Kind), Field("showMax", &D::ShowMax));
    }
};

/// From the data asset "CurrencyCatalog".
class CurrencyCatalog
{
public:
    CurrencyCatalog();
    explicit CurrencyCatalog(std::vector<CurrencyDefinition> definitions) : definitions(std::move(definitions)) {}

    static QString KeyString(CurrencyKey key);
    /// Null when there is none.
    const CurrencyDefinition* TryGet(CurrencyKey key) const { return TryGet(KeyString(key)); }
    const CurrencyDefinition* TryGet(const QString& key) const;

private:
    std::vector<CurrencyDefinition> definitions;
};

/// Always Latin digits, whatever the phone speaks.
struct CurrencyFormatter
{
    static QString Format(qint64 value, CurrencyFormatStyle style);
};
struct CountdownFormatter
{
    /// "59:59", then "1:00:00"; hours go on beyond a day.
    static QString Format(qint64 totalSeconds);
};
struct RegenClock
{
    /// 0 when the point is due; nothing when none is known.
    static std::optional<qint64> SecondsToNext(std::optional<qint64> nextRegenAtUtcMs, qint64 nowUtcMs);
};

/// Judges by the balances that are known. What is not known is allowed: the server has the last word.
class CurrencySpendGuard
{
public:
    CurrencySpendGuard(ICurrencySource& source, const CurrencyCatalog& catalog) : source(source), catalog(catalog) {}
    bool CanAfford(CurrencyKey key, qint64 amount) const;
    /// Reaching the cap exactly is allowed.
    bool WouldExceedCap(CurrencyKey key, qint64 amount) const;

private:
    const CurrencyAmount* Balance(CurrencyKey key) const;
    ICurrencySource& source;
    const CurrencyCatalog& catalog;
};
