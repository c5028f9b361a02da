/*
 * Draws two lights for the chest: a slanting band that sweeps across a shape, and a glowing ring.
 * A change of their properties leads to Redraw, and Shine builds the geometry from the current
 * values. The sweep is cut row by row to the outline of a picture, or to a rounded rectangle when
 * it has none.
 */
#include "ui/luckybox/animation/BoxLights.h"

#include <algorithm>
#include <cmath>
#include <numbers>

SweepLight::SweepLight(QQuickItem* parent) : LightElement(parent)
{
    connect(this, &SweepLight::changed, this, &SweepLight::Redraw);
}

void SweepLight::SetProgress(double value)
{
    // An animation may set the same value repeatedly, which needs no redraw.
    if (progress == value)
        return;
    progress = value;
    Redraw();
}

// Turns a share of the way into a progress for SetProgress. With a slant of 0.5 the way runs from
// 0 to 1, with -0.25 from -1/3 to 4/3. The slant must stay above -1, or the divisor is no longer
// positive.
double SweepLight::Across(double share) const
{
    // The band leans, so its way is longer than the shape is wide.
    const double from = std::min(slant, 0.0) / (1 + slant), to = (std::max(slant, 0.0) + 1) / (1 + slant);
    return from + std::clamp(share, 0.0, 1.0) * (to - from);
}

void SweepLight::SetShape(const QImage& picture)
{
    constexpr int rows = 120; // Fewer, and a round lid gets stairs.
    // A null picture leaves the shape empty, which brings back the rounded rectangle.
    shape.clear();
    for (int i = 0; i <= rows && !picture.isNull(); ++i)
    {
        // The loop takes 121 samples, both ends included, so the last one has to be pulled back
        // onto the last pixel row.
        const int y = std::min(i * picture.height() / rows, picture.height() - 1);
        // Nearly opaque pixels count, so soft edges and shadows stay outside the outline.
        const auto isSeen = [&](int x) { return qAlpha(picture.pixel(x, y)) > 230; };
        int left = 0, right = picture.width() - 1;
        // In a row with nothing to see, left runs up to right. The two ends are then equal, and
        // Shine skips the row.
        while (left < right && !isSeen(left))
            ++left;
        while (right > left && !isSeen(right))
            --right;
        shape.push_back({double(left) / picture.width(), double(right) / picture.width()});
    }
    Redraw();
}

SweepLight::Row SweepLight::RowAt(double share) const
{
    if (!shape.empty())
        return shape[std::size_t(std::lround(share * double(shape.size() - 1)))];
    const double y = share * height();
    // The distance into a rounded corner, 0 between the corners. With height 100 and radius 20, y
    // = 5 gives 15 and an inset of about 6.8 pixels, y = 50 gives none.
    const double corner = std::max({radius - y, y - (height() - radius), 0.0});
    const double inset = (radius - std::sqrt(std::max(radius * radius - corner * corner, 0.0))) / width();
    return {inset, 1 - inset};
}

void SweepLight::Shine()
{
    // The sizes must be positive here, because RowAt divides by the width.
    if (progress <= Off || width() <= 0 || height() <= 0)
        return;
    const int rows = shape.empty() ? 32 : int(shape.size()) - 1;
    const double half = thickness * (1 + slant);
    // It comes and goes at the shape's corners, where it would linger otherwise.
    const double inside = std::min(progress - Across(0), Across(1) - progress);
    // The light is strongest midway and fades towards both ends. Without slant, progress 0.25
    // gives half the intensity, 0.5 all of it, and 0 or 1 none.
    const QColor color = QColor::fromRgbF(1, 1, 1, float(intensity * std::clamp(2 * inside, 0.0, 1.0)));
    std::vector<Cut> cuts;
    for (int i = 0; i <= rows; ++i)
    {
        const double y = double(i) / rows;
        // The centre of the band in this row. With slant and progress both 0.5 it lies at 0.25 at
        // the top and 0.75 at the bottom.
        const double at = progress * (1 + slant) - slant * (1 - y);
        if (const Row row = RowAt(y); row.Left < row.Right)
            cuts.push_back({y * height(), at * width(), row.Left * width(), row.Right * width()});
    }
    Band(cuts, 2 * half * width(), color);
}

RingLight::RingLight(QQuickItem* parent) : LightElement(parent)
{
    connect(this, &RingLight::changed, this, &RingLight::Redraw);
}

void RingLight::SetEdges(double innerShare, double outerShare)
{
    inner = innerShare;
    outer = outerShare;
    // One signal after both edges are set, so no redraw sees a new inner edge with an old outer
    // one.
    Q_EMIT changed();
}

void RingLight::Shine()
{
    constexpr int corners = 64;
    const QPointF middle(width() / 2, height() / 2);
    // The shorter side sets the thickness. At 200 by 100 with edges 0.8 and 1, the stroke is 10
    // and the line runs at 90 and 45 from the middle.
    const double stroke = (outer - inner) * std::min(middle.x(), middle.y());
    const double share = (inner + outer) / 2;
    const auto pass = [&](double wide, double strength) {
        QColor tone = color;
        tone.setAlphaF(float(tone.alphaF() * strength));
        std::vector<Point> line;
        for (int i = 0; i <= corners; ++i)
        {
            // The remainder makes the 65th point equal to the first, so the ring closes without a
            // gap.
            const double angle = 2 * std::numbers::pi * (i % corners) / corners;
            line.push_back(
                {middle + QPointF(std::cos(angle) * middle.x(), std::sin(angle) * middle.y()) * share, wide, tone});
        }
        Strip(line);
    };
    // It shines around itself.
    pass(stroke * 6, 0.35);
    // Drawn second, so the bright narrow line lies over the wide faint one.
    pass(stroke * 2, 1);
}
