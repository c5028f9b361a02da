#pragma once

#include <QString>

/// How long until everybody is fit again: "3:00:00", and nothing below a second.
class RecoveryCountdownFormatter
{
public:
    QString Format(qint64 secondsLeft) const
    {
        if (secondsLeft < 1)
            return {};
        return QStringLiteral("%1:%2:%3")
            .arg(secondsLeft / 3600)
            .arg(secondsLeft % 3600 / 60, 2, 10, QLatin1Char('0'))
            .arg(secondsLeft % 60, 2, 10, QLatin1Char('0'));
    }
};
