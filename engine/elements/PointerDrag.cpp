/*
 * Turns a finger's positions into a speed: the way from the oldest kept moment to the newest,
 * divided by the time between them.
 */
#include "engine/elements/PointerDrag.h"

#include "engine/frames/FrameLoop.h"

void FingerTrail::Add(QPointF position)
{
    const double now = FrameLoop::Current().RealTime();
    std::erase_if(moments, [now](const Moment& moment) { return moment.time < now - 0.1; });
    moments.push_back({now, position});
}

QPointF FingerTrail::Speed() const
{
    // One moment alone spans no time and gives no speed.
    const double seconds = moments.empty() ? 0 : moments.back().time - moments.front().time;
    return seconds > 0 ? (moments.back().position - moments.front().position) / seconds : QPointF();
}
