/*
 * Moves a motion along its time line from stop to stop, so that callbacks come in their order.
 * Travel asks NextStop for the next event, and Place goes there, writes the values through Show
 * and calls back, until the goal is reached. A sequence's Show hands the time on to the Travel of
 * its items, so the same steps nest. Jump goes to a place without these callbacks. `position`
 * counts the delay and all loops; since a callback may end the motion, `ended` is checked again
 * after it.
 */
#include "engine/motion/Motion.h"

#include <QScopeGuard>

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

std::pmr::memory_resource* MotionMemory()
{
#if __has_feature(address_sanitizer)
    return std::pmr::new_delete_resource(); // A pool would hide from it what is used after its end.
#else
    static auto* const pool = new std::pmr::synchronized_pool_resource; // Handles may outlive everything else.
    return pool;
#endif
}

void Motion::Measure()
{
    // A started motion is not estimated again. An endless loop of length 0 would never bring
    // `position` forward, so it gets a least length.
    if (!started && !ended)
        Estimate();
    if (loops == 0)
        length = std::max(length, shortestEndlessLoop);
}

void Motion::LetGo()
{
    if (busy)
        return; // It is done as soon as nothing of it runs any more.
    callbacks.reset();
    Forget();
}

void Motion::Travel(double to, Run run)
{
    if (ended)
        return;
    if (!IsAlive())
        return finished.reset(); // Whoever awaits it is cancelled.
    Measure();
    busy = true;
    // Runs on every way out below, Jump included. `busy` must fall first, or LetGo would return at
    // once and keep callbacks and items.
    const auto rest = qScopeGuard([this] {
        busy = false;
        Settle();
        if (ended)
            LetGo();
    });
    while (!ended && IsAlive() && !run.IsOver())
    {
        if (const std::optional<double> asked = std::exchange(wish, {}))
        {
            if (*asked < position)
                return Jump(*asked);
            to = *asked;
            run.force = true;
            if (to == endless && loops == 0)
                loops = currentLoop + 1; // What runs for ever ends with the loop it is in.
        }
        const double goal = std::min(to, Total());
        if ((run.root.paused && !run.force) || std::abs(goal - position) <= tolerance)
            break;
        const bool forward = goal > position;
        TurnIfAtEdge(forward);
        const double next = NextStop(forward);
        Place(forward ? std::min(next, goal) : std::max(next, goal), run);
    }
    if (completed && finished && !ended)
        finished->TryComplete(true);
}

void Motion::TurnIfAtEdge(bool forward)
{
    // An edge belongs to the loop that ends there until the motion moves on. Without delay and
    // with length 1, position 1 is the end of loop 0; the next step forward makes it the beginning
    // of loop 1.
    const double inLoop = position - delay - currentLoop * length;
    const bool turns = forward ? inLoop >= length - tolerance && length > 0 && (loops == 0 || currentLoop + 1 < loops)
                               : inLoop <= tolerance && currentLoop > 0;
    if (!turns)
        return;
    // The next loop is set to notBegun rather than 0, because a sequence calls only what it
    // reaches from before: a callback at 0 would be missed.
    currentLoop += forward ? 1 : -1;
    // The way back begins where the way out ended; every other loop begins anew.
    if (loopKind != LoopKind::BackAndForth)
        Show(forward ? notBegun : length, nullptr);
}

void Motion::Settle()
{
    quiet = {};
    const double begin = delay + currentLoop * length;
    if (!started || !hasOnlyValues || (callbacks && callbacks->update) || position < begin)
        return;
    quiet = {.end = begin + length - tolerance, .offset = -begin};
    // Offset minus position is what InLoop gives on the way back. Without delay, with length 2 and
    // in loop 1, position 2.5 gives 4 - 2.5 = 1.5.
    if (RunsBackwards())
        quiet = {.end = quiet.end, .offset = begin + length, .direction = -1};
}

double Motion::NextStop(bool forward) const
{
    if (position < delay - tolerance)
        return forward ? delay : notBegun;
    // On the way back the inner time falls while `position` rises, so the stop is sought the other
    // way. NextInside gives a distance, not a place.
    const double inside = NextInside(forward != RunsBackwards());
    const double begin = delay + currentLoop * length;
    return forward ? std::min(begin + length, position + inside) : std::max(begin, position - inside);
}

double Motion::InLoop() const
{
    const double time = std::clamp(position - delay - currentLoop * length, 0.0, length);
    return RunsBackwards() ? length - time : time;
}

void Motion::Place(double to, const Run& run)
{
    const bool forward = to > std::exchange(position, to);
    if (to < delay - tolerance)
        return;
    const auto isOver = [this, &run] { return ended || !IsAlive() || run.IsOver(); };
    if (!std::exchange(started, true))
    {
        Call(callbacks, &Callbacks::start);
        if (isOver())
            return;
        // Not earlier: a delay has passed, and in a sequence others have moved the same thing before.
        ReadValues();
        Measure();
    }
    Show(InLoop(), &run);
    if (isOver())
        return;
    if (callbacks)
        Call(callbacks, &Callbacks::update);
    completed = completed && forward;
    if (!forward || isOver())
        return;
    const double loopEnd = delay + (currentLoop + 1) * length;
    if (to < loopEnd - tolerance)
        return;
    Call(callbacks, &Callbacks::stepComplete);
    if (to >= Total() - tolerance && !isOver())
    {
        completed = true;
        Call(callbacks, &Callbacks::complete);
    }
}

void Motion::Jump(double to)
{
    if (ended)
        return;
    position = to < 0 ? notBegun : std::min(to, Total());
    completed = false;
    const double local = position - delay;
    // Rounding up and taking one off gives an edge to the loop before it, as TurnIfAtEdge expects:
    // with length 1, local 2 is in loop 1 and 2.5 in loop 2. Local 0 would give -1, hence the max.
    currentLoop = length > 0 ? std::max(int(std::ceil(local / length - tolerance)) - 1, 0) : 0;
    if (loops > 0)
        currentLoop = std::min(currentLoop, loops - 1);
    if (started && IsAlive())
        Show(local < 0 ? notBegun : InLoop(), nullptr);
}

void SequenceMotion::SetTime(Item& item)
{
    // Needs the items in the order they were added, for `length` and `lastStart` hold what came
    // before. Lengths of 1, 2 beside it and 0.5 after them start at 0, 0 and 2, and make 2.5.
    if (item.start != Start::At)
        item.at = item.start == Start::After ? length : lastStart;
    if (item.motion)
        item.length = item.motion->Total() / item.timeScale;
    lastStart = item.at;
    length = std::max(length, item.End());
}

void SequenceMotion::Add(Item item)
{
    item.at = std::max(item.at, 0.0);
    if (item.motion)
    {
        if (item.motion->loops == 0)
            item.motion->loops = 1; // Whatever follows would never come.
        item.motion->sequence = this;
        item.motion->Rewind();
        item.motion->Measure();
        item.timeScale = item.motion->timeScale;
    }
    SetTime(item);
    // `order` holds indices into `items` by start time, while `items` keeps the order of adding.
    // Among equal times the new one goes last.
    const auto after =
        std::ranges::upper_bound(order, item.at, {}, [this](std::size_t index) { return items[index].at; });
    const auto place = after - order.begin();
    order.insert(after, items.size());
    items.push_back(std::move(item));
    // An insertion at or before the running place pushes the running item one on; without this a
    // forward pass would run it twice. When idle, `running` is -1 and stays so.
    if (place <= running)
        ++running;
}

void SequenceMotion::LayOut()
{
    length = 0;
    lastStart = 0;
    for (Item& item : items)
        SetTime(item);
    // Whatever has had its turn stays before the others.
    std::ranges::stable_sort(order.begin() + running + 1, order.end(), {},
                             [this](std::size_t index) { return items[index].at; });
}

std::vector<std::shared_ptr<Motion>> SequenceMotion::Inside() const
{
    std::vector<std::shared_ptr<Motion>> motions;
    for (const Item& item : items)
        if (item.motion)
            motions.push_back(item.motion);
    return motions;
}

void SequenceMotion::Forget()
{
    for (const Item& item : items)
        if (item.motion)
            item.motion->sequence = nullptr;
    order.clear();
    items.clear();
}

void SequenceMotion::Show(double time, const Run* run)
{
    if (!run)
        return JumpInside(time);
    const double from = std::exchange(inner, time);
    const bool forward = time >= from;
    const auto rest = qScopeGuard([this] { running = -1; });
    // A callback may add to the sequence, which moves the place on.
    for (running = forward ? 0 : std::ssize(order) - 1; running >= 0 && running < std::ssize(order);
         running += forward ? 1 : -1)
    {
        RunItem(order[std::size_t(running)], from, time, *run);
        // A pause takes hold only after all of this instant has run, or resuming would run a part of it twice.
        if (ended || !IsAlive() || run->IsOver())
            return;
    }
}

void SequenceMotion::RunItem(std::size_t index, double from, double to, const Run& run)
{
    const bool forward = to >= from;
    const Item& item = items[index]; // Only until something runs.
    if (item.callback)
    {
        const auto callback = item.callback;
        // The instant arrived at counts, the one left does not, so two steps that meet there call
        // once: for a callback at 1, going from 0 to 1 calls it, from 1 to 2 does not.
        if (forward ? from < item.at - tolerance && item.at <= to + tolerance
                    : to - tolerance <= item.at && item.at < from - tolerance)
            callback();
        return;
    }
    if (!item.motion || (forward ? item.at > to + tolerance || from >= item.End() - tolerance
                                 : item.at >= from - tolerance || to >= item.End() + tolerance))
        return;
    Motion& motion = *item.motion;
    // From the sequence's time to the item's own: with start 1, length 2 and timeScale 2, time 2
    // becomes 2 of its 4 seconds.
    const double local = std::clamp(to - item.at, 0.0, item.length) * item.timeScale;
    motion.shift = Additions();
    // One that was completed by hand stands ahead, and waits there.
    if (forward ? local > motion.position : local < motion.position)
        motion.Travel(local, Run{run.root, true});
    // The real length may differ from the estimate, and what follows must move with it. `items` is
    // indexed afresh, since a callback may have added to it and moved its contents.
    if (!ended && forward && std::abs(motion.Total() / items[index].timeScale - items[index].length) > tolerance)
        LayOut();
}

void SequenceMotion::JumpInside(double to)
{
    inner = to;
    // What lies ahead goes back to its beginning first, the latest first, so that the earliest has the last word.
    for (auto index = order.rbegin(); index != order.rend(); ++index)
        if (const Item& item = items[*index]; item.motion && to < item.at)
        {
            item.motion->shift = Additions();
            item.motion->Jump(notBegun);
        }
    // Those already begun follow in order of time, so the latest of them has the last word. With A
    // from 0 to 1 and B from 1 to 2, a jump to 0.5 resets B, then places A.
    for (const std::size_t index : order)
        if (const Item& item = items[index]; item.motion && to >= item.at)
        {
            item.motion->shift = Additions();
            item.motion->Jump(std::min(to - item.at, item.length) * item.timeScale);
        }
}

double SequenceMotion::NextInside(bool forward) const
{
    double nearest = endless;
    const auto consider = [&](double time) {
        const double distance = forward ? time - inner : inner - time;
        // What lies within the tolerance counts as reached, or Travel would be sent to the same
        // place again and again.
        if (distance > tolerance)
            nearest = std::min(nearest, distance);
    };
    for (const Item& item : items)
    {
        const Motion* motion = item.motion.get();
        if (motion || item.callback)
            consider(item.at);
        if (!motion || motion->ended)
            continue;
        // Nobody notices when a mere value arrives, only from where it sets out.
        if (motion->hasOnlyValues && !motion->callbacks && !motion->finished)
        {
            if (!motion->started)
                consider(item.at + motion->delay / item.timeScale);
            continue;
        }
        consider(item.End());
        if (item.at - tolerance < inner && inner < item.End() + tolerance)
            consider(item.at + motion->NextStop(forward) / item.timeScale);
    }
    return nearest;
}
}
