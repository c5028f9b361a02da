#pragma once

#include <QString>

#include <memory>

class QQuickItem;

/// Holds back a balance of the header while it or a copy of it lives. Several holds of one balance don't know each
/// other: after the last one the header shows what the wallet told last.
class BalanceHold
{
public:
    BalanceHold() = default;
    /// `held` ends the hold when it dies.
    explicit BalanceHold(std::shared_ptr<const void> held) : held(std::move(held)) {}
    explicit operator bool() const { return held != nullptr; }

private:
    std::shared_ptr<const void> held;
};

/// Lets a gain fly into the header. The keys are those of the wallet ("coin").
///
/// Hold a balance before the call that changes it, or it jumps ahead of what flies:
///
///     const BalanceHold hold = gains.BeginHold("coin");
///     const Result<> sold = co_await cards.SellAsync(ids, {});
///     if (sold.IsSuccess())
///         gains.Play("coin", price, button); // From here on the effect holds it, too.
class ICurrencyGainEffect
{
public:
    virtual ~ICurrencyGainEffect() = default;
    [[nodiscard]] virtual BalanceHold BeginHold(const QString& currencyKey) = 0;
    /// From the middle of `source`, or of the screen. The balance is held until the gain has landed and the wallet is
    /// up to date.
    virtual void Play(const QString& currencyKey, qint64 amount, QQuickItem* source) = 0;
};
