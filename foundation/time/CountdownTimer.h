#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/Task.h"

#include <QString>

#include <chrono>
#include <memory>

enum class TimeFormat
{
    Clock = 0,     // 1:02:03
    Verbose = 1,   // ۱ روز، ۲ ساعت و ۳ دقیقه
    Humanized = 2, // the two largest units that are not zero
};

/// Counts down in steps of one second of game time and says so at each, the first time inside `Start`. What the phone
/// sleeps through counts as well.
class CountdownTimer
{
public:
    using Duration = std::chrono::duration<double>;

    explicit CountdownTimer(Duration duration) : duration(duration) {}
    ~CountdownTimer() { Stop(); }

    Event<Duration> OnTick; // the time that remains
    Event<> OnCompleted;

    void Start();
    /// Ends without completion.
    void Stop();
    void Dispose() { Stop(); }
    bool IsRunning() const { return isRunning; }

    static QString Format(Duration t, TimeFormat fmt, bool includeSeconds);
    static QString ToPersianDigits(qint64 value);

private:
    Task<> Run(CancellationToken token);

    Duration duration;
    bool isRunning = false;
    std::unique_ptr<CancellationSource> cts;
};
