/*
 * Turns the settings of each kind of light into calls of `Glow`, `Strip` and `Band`. Layers add
 * up, so a hot middle is a wide dim light with smaller ones on top. The triangles are kept until
 * `Redraw`; `RunningLight` works out its place in `OnFrame` and asks for a rebuild only when that
 * place has changed. Places along a `LightStrip` are shares of its length, from 0 to 1.
 */
#include "engine/light/Lights.h"

#include "engine/random/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
/// Light that has a long way behind it keeps its strongest part.
QColor Deepened(const QColor& c)
{
    // Squaring spares only what is strong: 1 stays 1, 0.5 becomes 0.25.
    return QColor::fromRgbF(c.redF() * c.redF(), c.greenF() * c.greenF(), c.blueF() * c.blueF(), c.alphaF());
}
QColor Whitened(const QColor& c)
{
    // Three quarters of the way to white: 0.2 becomes 0.8.
    const auto part = [](float value) { return 1 - (1 - value) * 0.25F; };
    return QColor::fromRgbF(part(c.redF()), part(c.greenF()), part(c.blueF()), c.alphaF());
}
QColor Faded(QColor c, double share)
{
    c.setAlphaF(float(c.alphaF() * share));
    return c;
}
}

void SoftLight::Shine()
{
    const QPointF middle(width() / 2, height() / 2);
    const QSizeF radius(middle.x(), middle.y());
    if (!hot)
        return Glow(middle, radius, color);
    Glow(middle, radius, Faded(Deepened(color), 0.8));
    Glow(middle, radius * 0.6, Faded(color, 0.7));
    Glow(middle, radius * 0.25, Whitened(color));
}

void LightRays::Shine()
{
    const QPointF middle(width() / 2, height() / 2);
    const double reach = std::min(width(), height()) / 2;
    if (halo.isValid())
        Glow(middle, QSizeF(reach, reach) * 0.6, halo);
    SeededRandom chance(11); // The same fan stands on every screen.
    const double step = 2 * std::numbers::pi / std::max(count, 1);
    for (int i = 0; i < count; ++i)
    {
        // A shift of at most 0.16 steps keeps the rays in order: 12 of them stand 30 degrees
        // apart, each off by up to 4.8.
        const double angle = step * (i + chance.Range(-0.16, 0.16));
        const double length = reach * chance.Range(0.82, 1.0);
        const double wide = step * thickness * chance.Range(0.7, 1.3);
        const QColor c = Faded(secondColor.isValid() && i % 3 == 1 ? secondColor : color, chance.Range(0.65, 1.0));
        const auto at = [&](double share, double strength) {
            return Point{middle + QPointF(std::cos(angle), std::sin(angle)) * length * share,
                         2 * length * share * std::tan(wide / 2), Faded(c, strength)};
        };
        const double begin = std::max(hollow, 0.001);
        // A hollow fan starts dark and brightens outward; one without a hole starts at full
        // strength. Even a `softness` of 0 gives the strip 0.4, so a ray still dims towards its
        // sides.
        Strip({at(begin, hollow > 0 ? 0 : 1), at(std::max(begin + 0.05, 0.3), 0.95), at(0.6, 0.6), at(0.85, 0.2),
               at(1, 0)},
              1 - (1 - softness) * 0.6);
    }
}

void LightRays::SetTurning(double value)
{
    if (turning == value)
        return;
    turning = value;
    SetMoving(turning != 0);
    Q_EMIT turningChanged();
}

void LightFlare::Shine()
{
    const QPointF middle(width() / 2, height() / 2);
    const double thin = std::min(width(), height()) / 12;
    const auto arm = [&](QPointF way) {
        Strip({{middle - way, 0, Faded(color, 0)},
               {middle - way * 0.4, thin * 0.4, Faded(color, 0.6)},
               {middle, thin, color},
               {middle + way * 0.4, thin * 0.4, Faded(color, 0.6)},
               {middle + way, 0, Faded(color, 0)}});
    };
    arm({width() / 2, 0});
    arm({0, height() / 2});
    Glow(middle, QSizeF(width(), height()) * 0.22, Faded(color, 0.7));
    Glow(middle, QSizeF(width(), height()) * 0.07, color);
}

QPointF LightStrip::Way::At(double share) const
{
    // Finds the first share greater than the wanted one, so the two around it differ and the
    // division is never by zero. With shares 0, 0.25 and 1, 0.5 lies a third of the way from the
    // second point to the third.
    const auto next = std::upper_bound(Shares.begin(), Shares.end(), share);
    if (next == Shares.end())
        return Points.back();
    if (next == Shares.begin())
        return Points.front();
    const std::size_t i = std::size_t(next - Shares.begin());
    return Points[i - 1] + (Points[i] - Points[i - 1]) * (share - Shares[i - 1]) / (Shares[i] - Shares[i - 1]);
}

LightStrip::Way LightStrip::Rounded(const std::vector<QPointF>& corners, double bend)
{
    Way way;
    const auto length = [](QPointF p) { return std::hypot(p.x(), p.y()); };
    for (std::size_t i = 0; i < corners.size(); ++i)
    {
        if (i == 0 || i + 1 == corners.size())
        {
            way.Points.push_back(corners[i]);
            continue;
        }
        const QPointF in = corners[i - 1] - corners[i], out = corners[i + 1] - corners[i];
        // At most half of either side, so that neighbouring bends can't overlap: a bend of 20
        // between sides of 30 and 100 becomes 15.
        const double turn = std::min({bend, length(in) / 2, length(out) / 2});
        const QPointF a = corners[i] + in * turn / std::max(length(in), 1e-6);
        const QPointF b = corners[i] + out * turn / std::max(length(out), 1e-6);
        constexpr int steps = 6; // Fewer, and the strip folds into thorns.
        for (int k = 0; k <= steps; ++k)
        {
            const double t = double(k) / steps;
            way.Points.push_back(a * (1 - t) * (1 - t) + corners[i] * 2 * t * (1 - t) + b * t * t);
        }
    }
    double sum = 0;
    // First the length up to each point, then divided by the whole.
    for (std::size_t i = 0; i < way.Points.size(); ++i)
        way.Shares.push_back(i ? sum += length(way.Points[i] - way.Points[i - 1]) : 0);
    for (double& share : way.Shares)
        share /= std::max(sum, 1e-6);
    return way;
}

void LightStrip::Shine()
{
    std::vector<QPointF> corners;
    for (const QVariant& point : points)
        corners.push_back(point.toPointF());
    const double begin = std::clamp(from, 0.0, 1.0), end = std::clamp(to, 0.0, 1.0);
    if (corners.size() < 2 || end <= begin)
        return;
    const Way way = Rounded(corners, bend);
    // The way's own points must be among the places, or the strip would cut across its bends.
    std::vector<double> shares{begin};
    for (const double share : way.Shares)
        if (share > begin && share < end)
            shares.push_back(share);
    if (fading) // A long straight line also needs places to fade at.
        for (int i = 1; i < 12; ++i)
            shares.push_back(begin + (end - begin) * i / 12);
    shares.push_back(end);
    std::ranges::sort(shares);
    // Places that nearly coincide would give `Strip` no direction to go by.
    shares.erase(std::unique(shares.begin(), shares.end(), [](double a, double b) { return b - a < 1e-4; }),
                 shares.end());
    const auto pass = [&](double wide, const QColor& c) {
        std::vector<Point> line;
        for (const double share : shares)
        {
            // Halfway along a fading strip the strength is 0.5: the width is 0.65 of the full one,
            // the alpha 0.25.
            const double strength = fading ? (share - begin) / (end - begin) : 1;
            line.push_back({way.At(share), wide * (fading ? 0.3 + 0.7 * strength : 1), Faded(c, strength * strength)});
        }
        Strip(line);
    };
    pass(thickness, Faded(color, 0.45));
    pass(thickness / 2, Faded(color, 0.7));
    pass(thickness / 5, core);
}

RunningLight::RunningLight(QQuickItem* parent) : LightElement(parent)
{
    connect(this, &RunningLight::changed, this, &RunningLight::Redraw);
}

void RunningLight::SetRunning(bool value)
{
    if (running == value)
        return;
    running = value;
    // Back to the start, where `Shine` draws nothing: a light that is stopped on its way vanishes.
    time = 0;
    place = 0;
    SetMoving(running);
    Redraw();
    Q_EMIT runningChanged();
}

void RunningLight::OnFrame(double seconds)
{
    constexpr double way = 0.9;
    time = std::fmod(time + seconds, way + pause);
    // With a `pause` of 2, a `time` of 1 is clamped to 0 and 2.45 gives 0.5.
    const double now = std::clamp(1 - (way + pause - time) / way, 0.0, 1.0); // the pause comes first
    const double eased = now * now * (3 - 2 * now);
    // During the pause the place stays 0, so nothing is rebuilt.
    if (eased == place)
        return;
    place = eased;
    Redraw();
}

void RunningLight::Shine()
{
    if (place <= 0 || place >= 1 || height() <= 0)
        return;
    const double wide = thickness > 0 ? thickness : height();
    const double lean = height() * 0.35;
    // Starts and ends just out of sight, lean included: an item of 200 by 40 with no `thickness`
    // has a lean of 14, and the middle goes from -34 to 234.
    const double middle = -wide / 2 - lean + (width() + wide + 2 * lean) * place;
    const double round = std::min({radius, width() / 2, height() / 2});
    constexpr int slices = 24; // for the round corners
    std::vector<Cut> cuts;
    for (int i = 0; i <= slices; ++i)
    {
        const double y = height() * i / slices;
        const double corner = std::max({round - y, y - (height() - round), 0.0});
        // How far the round corner reaches in at this height: with a `round` of 10 it is 10 at the
        // top and 2 at a `y` of 4.
        const double inset = round - std::sqrt(std::max(round * round - corner * corner, 0.0));
        cuts.push_back({y, middle + lean * (1 - 2 * y / height()), inset, width() - inset});
    }
    Band(cuts, wide, color);
}
