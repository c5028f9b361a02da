#pragma once

#include <QString>

class QQuickItem;

/// Lets a gain fly into the header. The keys are those of the wallet ("coin").
///
/// Hold a balance before the call that changes it, or it jumps ahead of what flies. Then play the gain, or cancel.
class ICurrencyGainEffect
{
public:
    virtual ~ICurrencyGainEffect() = default;
    virtual void BeginHold(const QString& currencyKey) = 0;
    virtual void CancelHold(const QString& currencyKey) = 0;
    /// From the middle of `source`, or of the screen.
    virtual void Play(const QString& currencyKey, qint64 amount, QQuickItem* source) = 0;
};
