/*
 * Works out when the parts of a show come once the beats without a picture are left out. The
 * constructor walks the times in order and gathers shifts, checkpoints and leaps. The queries
 * search these lists from the front, so the given times have to ascend.
 */
#include "ui/packs/walkout/WalkoutSchedule.h"

#include <algorithm>

WalkoutSchedule::WalkoutSchedule(const Times& times, std::array<bool, 3> attributes) : attributes(attributes)
{
    checkpoints.push_back(times.Shatter);
    double shift = 0;
    // The round after the last attribute stands for the build. Without a league the country stays
    // at 2.46, the shift becomes 3.75 - 5.0 = -1.25, the club comes at 3.75 with a leap, and the
    // build at 5.21.
    for (std::size_t i = 0; i <= attributes.size(); ++i)
    {
        const auto beginOf = [&](std::size_t k) { return k < attributes.size() ? times.Attributes[k] : times.Build; };
        shifts[i] = shift;
        const bool leapt = i > 0 && !attributes[i - 1];
        if (i < attributes.size() && !attributes[i])
        {
            shift -= beginOf(i + 1) - beginOf(i);
            continue;
        }
        checkpoints.push_back(beginOf(i) + shift);
        if (leapt)
        {
            leaps.push_back(checkpoints.back());
            leapShifts.push_back(shift);
        }
    }
    checkpoints.push_back(times.Reveal + shift);
    checkpoints.push_back(times.End + shift);
}

WalkoutSchedule WalkoutSchedule::ForDuplicate(const Times& times, double build)
{
    WalkoutSchedule schedule;
    const double shift = build - times.Build;
    schedule.attributes = {};
    schedule.shifts.fill(shift);
    schedule.checkpoints = {times.Shatter, build, times.Reveal + shift, times.End + shift};
    return schedule;
}

int WalkoutSchedule::NextCheckpointIndex(double position) const
{
    // The margin keeps a show that stands on a checkpoint from being led to the same one again.
    const auto next = std::ranges::find_if(checkpoints, [position](double at) { return position + 0.01 < at; });
    return next == checkpoints.end() ? -1 : int(next - checkpoints.begin());
}

double WalkoutSchedule::InWholeShow(double position) const
{
    // Without a league, 4.0 lies behind the leap at 3.75 and becomes 4.0 + 1.25 = 5.25.
    const auto after = std::ranges::upper_bound(leaps, position + 1e-6) - leaps.begin();
    return after > 0 ? position - leapShifts[std::size_t(after - 1)] : position;
}
