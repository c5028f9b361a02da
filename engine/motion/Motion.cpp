#include "engine/motion/Motion.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace detail {
namespace {
void Call(const std::unique_ptr<Motion::Callbacks>& callbacks, std::function<void()> Motion::Callbacks::*which)
{
    if (!callbacks || !((*callbacks).*which))
        return;
    const auto callback = (*callbacks).*which; // It may replace itself.
    callback();
}
}

void Motion::Prepare()
{
    if (std::exchange(prepared, true))
        return;
    ReadValues();
    if (length <= 0 && loops == 0)
        loops = 1; // Nothing can be repeated for ever in no time.
}

void Motion::Travel(double to, const Run& run)
{
    if (!IsAlive())
        return;
    Prepare();
    to = std::min(to, Total());
    while (!run.IsStopped() && std::abs(to - position) > tolerance)
    {
        const bool forward = to > position;
        TurnIfAtEdge(forward);
        const double next = NextStop(forward);
        const double stop = forward ? std::min(next, to) : std::max(next, to);
        Place(stop, run);
        if (position != stop)
            return; // A callback sent this motion elsewhere.
    }
}

void Motion::TurnIfAtEdge(bool forward)
{
    const double inLoop = position - delay - currentLoop * length;
    const bool turns = forward ? inLoop >= length - tolerance && length > 0 && (loops == 0 || currentLoop + 1 < loops)
                               : inLoop <= tolerance && currentLoop > 0;
    if (!turns)
        return;
    currentLoop += forward ? 1 : -1;
    // The way back begins where the way out ended; every other loop begins anew.
    if (loopKind != LoopKind::BackAndForth)
        Show(forward ? notBegun : length, nullptr);
}

double Motion::NextStop(bool forward) const
{
    if (position < delay - tolerance)
        return forward ? delay : notBegun;
    const double inside = NextInside(forward != RunsBackwards());
    const double begin = delay + currentLoop * length;
    return forward ? std::min(begin + length, position + inside) : std::max(begin, position - inside);
}

double Motion::Inside() const
{
    const double time = std::clamp(position - delay - currentLoop * length, 0.0, length);
    return RunsBackwards() ? length - time : time;
}

void Motion::Place(double to, const Run& run)
{
    const bool forward = to > std::exchange(position, to);
    if (to < delay - tolerance)
        return;
    if (!std::exchange(started, true))
    {
        Call(callbacks, &Callbacks::start);
        if (run.root.killed || !IsAlive())
            return;
    }
    Show(Inside(), &run);
    if (run.root.killed)
        return;
    if (callbacks)
        Call(callbacks, &Callbacks::update);
    if (!forward || run.root.killed)
        return;
    const double loopEnd = delay + (currentLoop + 1) * length;
    if (to < loopEnd - tolerance)
        return;
    Call(callbacks, &Callbacks::stepComplete);
    if (to >= Total() - tolerance && !run.root.killed)
    {
        completed = true;
        Call(callbacks, &Callbacks::complete);
    }
}

void Motion::Jump(double to)
{
    position = to < 0 ? notBegun : std::min(to, Total());
    completed = false;
    const double local = position - delay;
    currentLoop = length > 0 ? std::max(int(std::ceil(local / length - tolerance)) - 1, 0) : 0;
    if (loops > 0)
        currentLoop = std::min(currentLoop, loops - 1);
    if (started && IsAlive())
        Show(local < 0 ? notBegun : Inside(), nullptr);
}

void SequenceMotion::Insert(Item item)
{
    item.at = std::max(item.at, 0.0);
    if (item.motion)
    {
        item.motion->Prepare();
        if (item.motion->loops == 0)
            item.motion->loops = 1; // Whatever follows would never come.
        item.length = item.motion->Total() / item.motion->timeScale;
    }
    lastStart = item.at;
    length = std::max(length, item.End());
    const auto after = std::ranges::upper_bound(items, item.at, {}, &Item::at);
    items.insert(after, std::move(item));
}

void SequenceMotion::Show(double time, const Run* run)
{
    for (Item& item : items)
        if (item.motion)
            item.motion->shift = Additions();
    if (!run)
        return JumpInside(time);

    const double from = std::exchange(inner, time);
    const bool forward = time >= from;
    for (std::size_t i = 0; i < items.size(); ++i)
    {
        // A callback may add to the sequence, so items are found by their place each time.
        const Item item = items[forward ? i : items.size() - 1 - i];
        if (!item.motion)
        {
            if (forward ? from < item.at - tolerance && item.at <= time + tolerance
                        : time - tolerance <= item.at && item.at < from - tolerance)
                item.callback();
        }
        else if (forward ? item.at <= time + tolerance && from < item.End() - tolerance
                         : item.at < from - tolerance && time < item.End() + tolerance)
        {
            const double local = std::clamp(time - item.at, 0.0, item.length) * item.motion->timeScale;
            item.motion->Travel(local, Run{run->root, true});
        }
        // A pause takes hold only after all of this instant has run, or resuming would run a part of it twice.
        if (run->root.killed)
            return;
    }
}

void SequenceMotion::JumpInside(double to)
{
    inner = to;
    // What lies ahead goes back to its beginning first, the latest first, so that the earliest has the last word.
    for (auto item = items.rbegin(); item != items.rend(); ++item)
        if (item->motion && to < item->at)
            item->motion->Jump(notBegun);
    for (Item& item : items)
        if (item.motion && to >= item.at)
            item.motion->Jump(std::min(to - item.at, item.length) * item.motion->timeScale);
}

double SequenceMotion::NextInside(bool forward) const
{
    double nearest = endless;
    const auto consider = [&](double time) {
        const double distance = forward ? time - inner : inner - time;
        if (distance > tolerance)
            nearest = std::min(nearest, distance);
    };
    for (const Item& item : items)
    {
        consider(item.at);
        if (!item.motion)
            continue;
        consider(item.End());
        if (item.at - tolerance < inner && inner < item.End() + tolerance)
            consider(item.at + item.motion->NextStop(forward) / item.motion->timeScale);
    }
    return nearest;
}
}
