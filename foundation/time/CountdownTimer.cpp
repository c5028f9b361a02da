/*
 * Runs a countdown as a coroutine that `Start` launches and a cancellation token ends, and turns
 * durations into clock text or Persian words. Each round reports the remaining time, waits a
 * second, subtracts it and catches up with a wall-clock deadline fixed at the start. After an
 * event or a wait the token is asked before the timer is touched again.
 */
#include "foundation/time/CountdownTimer.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/time/UnixTime.h"

#include <QStringList>

#include <cmath>
#include <utility>
#include <vector>

namespace {
const QString lessThanAMinute = QStringLiteral("کمتر از یک دقیقه");

struct Parts
{
    qint64 days, hours, minutes, seconds, totalHours;

    explicit Parts(CountdownTimer::Duration t)
    {
        // A hair below a whole second is that second: sums of frame times are never exact.
        const qint64 total = qint64(std::floor(std::max(t.count(), 0.0) + 1e-6));
        // 90061 seconds are 25 total hours, or 1 day and 1 hour, then 1 minute and 1 second. The
        // clock format shows the 25.
        totalHours = total / 3600;
        days = totalHours / 24;
        hours = totalHours % 24;
        minutes = total / 60 % 60;
        seconds = total % 60;
    }
    QStringList InWords(bool includeSeconds) const
    {
        // Largest unit first: the humanized format simply keeps the first two words.
        std::vector<std::pair<qint64, QString>> units{
            {days, QStringLiteral(" روز")}, {hours, QStringLiteral(" ساعت")}, {minutes, QStringLiteral(" دقیقه")}};
        if (includeSeconds)
            units.emplace_back(seconds, QStringLiteral(" ثانیه"));
        QStringList words;
        for (const auto& [number, unit] : units)
            if (number > 0)
                words << CountdownTimer::ToPersianDigits(number) + unit;
        // The list is never empty on return, which `Format` relies on when it takes the first or
        // last word.
        if (words.isEmpty())
            words << (includeSeconds ? CountdownTimer::ToPersianDigits(0) + QStringLiteral(" ثانیه") : lessThanAMinute);
        return words;
    }
};

CountdownTimer::Duration Missed(CountdownTimer::Duration behind)
{
    // Being 5.7 seconds behind counts as 5, and being ahead as 0, so the correction never adds
    // time.
    return CountdownTimer::Duration(std::floor(std::max(behind.count(), 0.0)));
}

QString TwoDigits(qint64 value)
{
    return QStringLiteral("%1").arg(value, 2, 10, QLatin1Char('0'));
}
}

void CountdownTimer::Start()
{
    // Without this, a second start would leave two runs ticking. The new one begins at the full
    // duration.
    Stop();
    cts = std::make_unique<CancellationSource>();
    // Set before the run, because a zero duration finishes inside `Start` and clears the flag
    // there.
    isRunning = true;
    Forget(Run(cts->Token()));
}

void CountdownTimer::Stop()
{
    if (!cts)
        return;
    std::exchange(cts, nullptr)->Cancel();
    isRunning = false;
}

Task<> CountdownTimer::Run(CancellationToken token)
{
    const qint64 endsAtMs = UnixTime::NowMs() + std::llround(duration.count() * 1000);
    for (Duration remaining = duration; remaining.count() > 1e-6;)
    {
        OnTick.Raise(remaining);
        // A listener may have stopped or destroyed this timer: only the token can still be asked.
        token.ThrowIfCancelled();
        co_await FrameLoop::Current().Delay(1, token);
        token.ThrowIfCancelled();
        remaining -= Duration(1);
        // No frames pass while the phone sleeps, or while the player looks at another app. Made up for in whole
        // seconds: late frames add up too, and a fraction would make the shown number leap.
        const Duration left = std::chrono::milliseconds(UnixTime::RemainingMs(endsAtMs));
        // From 9 remaining with 3.3 left on the wall clock, 5 whole seconds are taken off and 4
        // remain. Once the deadline has passed, the loop ends.
        remaining = left.count() > 0 ? remaining - Missed(remaining - left) : Duration(0);
    }
    // Cleared before the last events, so a listener may start the timer again from them. Doing so
    // in the zero tick cancels this token, and the old run then does not report completion.
    isRunning = false;
    OnTick.Raise(Duration(0));
    if (!token.IsCancelled())
        OnCompleted.Raise();
}

QString CountdownTimer::ToPersianDigits(qint64 value)
{
    QString text = QString::number(value);
    for (QChar& c : text)
        if (c >= u'0' && c <= u'9')
            c = QChar(char16_t(u'\u06F0' + (c.unicode() - u'0')));
    return text;
}

QString CountdownTimer::Format(Duration t, TimeFormat fmt, bool includeSeconds)
{
    const Parts parts(t);
    if (fmt == TimeFormat::Verbose || fmt == TimeFormat::Humanized)
    {
        QStringList words = parts.InWords(includeSeconds);
        // Zero units were skipped already, so 1 day, 0 hours and 3 minutes keep the day and the
        // minutes.
        if (fmt == TimeFormat::Humanized)
            words = words.mid(0, 2);
        if (words.size() == 1)
            return words.first();
        const QString last = words.takeLast();
        return words.join(QStringLiteral("، ")) + QStringLiteral(" و ") + last;
    }
    if (!includeSeconds)
        return QString::number(parts.totalHours) + ':' + TwoDigits(parts.minutes);
    if (parts.totalHours >= 1)
        return QString::number(parts.totalHours) + ':' + TwoDigits(parts.minutes) + ':' + TwoDigits(parts.seconds);
    return QString::number(parts.minutes) + ':' + TwoDigits(parts.seconds);
}
