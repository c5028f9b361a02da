#pragma once

#include "foundation/time/UnixTime.h"

#include <utility>

/// Says when to ask the server for what it grants at a moment: once that has passed, and again after a while for as
/// long as the server still names it. The phone's clock may be ahead of the server's.
class DueMoment
{
public:
    static constexpr double ASK_AGAIN_SECONDS = 30;

    /// To be asked often, with the moment that the server named last; 0 has nothing to wait for.
    bool IsTimeToAsk(qint64 unixMs)
    {
        const bool isDue = unixMs > 0 && UnixTime::RemainingMs(unixMs) < 1;
        const double now = FrameLoop::Current().RealTime();
        // What was due on arrival the server has just not granted.
        if (std::exchange(moment, unixMs) != unixMs)
            asksFrom = isDue ? now + ASK_AGAIN_SECONDS : 0;
        if (!isDue || now < asksFrom)
            return false;
        asksFrom = now + ASK_AGAIN_SECONDS;
        return true;
    }

    /// Ends once that moment has passed; when it had on arrival, after a while: the server is a little late. In short
    /// steps, because a wait stands still while the phone sleeps.
    static Task<> UntilPassedAsync(qint64 unixMs, Until stopped)
    {
        FrameLoop& frames = FrameLoop::Current();
        if (UnixTime::RemainingMs(unixMs) < 1)
            co_await frames.Delay(ASK_AGAIN_SECONDS, stopped, TimeKind::Real);
        for (qint64 left; (left = UnixTime::RemainingMs(unixMs)) > 0;)
            co_await frames.Delay(std::min(double(left) / 1000, 1.0), stopped, TimeKind::Real);
    }

private:
    qint64 moment = 0;
    double asksFrom = 0; // in real time
};
