#pragma once

#include "engine/frames/FrameLoop.h"

/// What answers from memory takes a moment all the same, so that a screen shows how it waits.
constexpr double offlineDelaySeconds = 0.1;

/// Makes its answer only when the moment is over.
template <class Make>
Task<std::invoke_result_t<Make>> AfterShortWait(CancellationToken token, Make make)
{
    co_await FrameLoop::Current().Delay(offlineDelaySeconds, std::move(token));
    co_return make();
}
