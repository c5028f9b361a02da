/*
 * Places the stars of a row or group by looking up a layout for their count and scaling it to the
 * stage.
 */
#include "ui/luckybox/animation/LuckyBoxSettings.h"

QPointF LuckyBoxSettings::StarPosition(int count, int index) const
{
    struct Place
    {
        double X;   // in star spacings
        double Row; // 0 above, 1 in the middle, 2 below
    };
    static const std::array<std::vector<Place>, 5> layouts{{
        {{0, 1}},
        {{-0.5, 1}, {0.5, 1}},
        {{-1, 1}, {0, 1}, {1, 1}},
        {{-1, 1}, {0, 0}, {1, 1}, {0, 2}},
        {{-1, 2}, {-0.5, 0}, {1, 2}, {0, 2}, {0.5, 0}},
    }};
    const std::vector<Place>& layout = layouts[std::size_t(std::clamp(count, 1, int(layouts.size())) - 1)];
    const Place& place = layout[std::size_t(std::clamp(index, 0, int(layout.size()) - 1))];
    // Out-of-range counts and indexes were clamped above. Star 1 of 4 has row 0 and lies at (0,
    // 437); row 1 lies halfway, at 583.5.
    return {place.X * starSpacing, starTopY + (starBottomY - starTopY) * std::clamp(place.Row / 2, 0.0, 1.0)};
}
