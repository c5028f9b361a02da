/*
 * Lights a closed line, either whole, in part with a tail that fades, or both. Build gets the
 * outline from EnsureOutline, which collects corners and has Resample spread points evenly along
 * them; AddLoop and AddSegment then lay a wide glow and a narrow core on it. The outline is kept
 * between calls, and Sample reads it, so Build has to come first.
 */
#include "ui/packs/walkout/light/OutlineTrace.h"

#include <algorithm>
#include <cmath>
#include <numbers>

void OutlineTrace::Build(GlowMesh& mesh, const QRectF& place, const Comet& comet, double loopIntensity)
{
    mesh.Clear();
    if (comet.Intensity <= 0 && loopIntensity <= 0)
        return;
    EnsureOutline(place);
    if (outline.size() < 3)
        return;
    if (loopIntensity > 0)
    {
        AddLoop(mesh, glowWidth, glowColor, loopIntensity);
        AddLoop(mesh, coreWidth, coreColor, loopIntensity);
    }
    if (comet.Intensity > 0 && comet.Length > 0)
    {
        AddSegment(mesh, glowWidth, glowColor, comet);
        AddSegment(mesh, coreWidth, coreColor, comet);
    }
}

void OutlineTrace::EnsureOutline(const QRectF& place)
{
    // Only a new place brings a rebuild. After a change of the path, cornerRadius or samples the
    // old outline stays until Invalidate is called.
    if (!outline.empty() && builtFor == place)
        return;
    builtFor = place;
    corners.clear();
    if (normalizedPath.size() > 2)
        for (const QPointF share : normalizedPath)
            corners.emplace_back(place.x() + share.x() * place.width(), place.y() + share.y() * place.height());
    else
        BuildRoundedRect(place);
    Resample();
}

void OutlineTrace::BuildRoundedRect(const QRectF& place)
{
    // From the middle of the lower edge to the left, up, right and down again.
    const double r = std::min({cornerRadius, place.width() / 2, place.height() / 2});
    const double left = place.left(), right = place.right(), low = place.top(), high = place.bottom();
    // Without a startOffset, position 0 lies here. The straight edges need no points of their own,
    // as the end of one arc is joined to the start of the next.
    corners.emplace_back(left + place.width() / 2, low);
    AddArc({left + r, low + r}, r, 270, 180);
    AddArc({left + r, high - r}, r, 180, 90);
    AddArc({right - r, high - r}, r, 90, 0);
    AddArc({right - r, low + r}, r, 0, -90);
}

void OutlineTrace::AddArc(QPointF centre, double radius, double fromDegrees, double toDegrees)
{
    constexpr int steps = 8;
    for (int i = 0; i <= steps; ++i)
    {
        const double angle = (fromDegrees + (toDegrees - fromDegrees) * i / steps) * std::numbers::pi / 180;
        corners.push_back(centre + QPointF(std::cos(angle), std::sin(angle)) * radius);
    }
}

void OutlineTrace::Resample()
{
    outline.clear();
    const std::size_t count = corners.size();
    const auto lengthFrom = [&](std::size_t i) {
        const QPointF way = corners[(i + 1) % count] - corners[i];
        return std::hypot(way.x(), way.y());
    };
    double perimeter = 0;
    for (std::size_t i = 0; i < count; ++i)
        perimeter += lengthFrom(i);
    // Without any length the outline stays empty, and Build stops at its check of the size.
    if (perimeter <= 0)
        return;
    std::size_t corner = 0;
    double begin = 0, length = lengthFrom(0);
    for (int k = 0; k < samples; ++k)
    {
        const double target = perimeter * k / samples;
        // The targets only grow, so one walk around is enough. On a square with sides of 100 and
        // 180 samples, k = 90 has target 200, the end of the second side. The bound on `corner`
        // guards against rounding at the last one.
        while (begin + length < target && corner + 1 < count)
        {
            begin += length;
            length = lengthFrom(++corner);
        }
        const double share = length > 0 ? std::clamp((target - begin) / length, 0.0, 1.0) : 0;
        outline.push_back(corners[corner] + (corners[(corner + 1) % count] - corners[corner]) * share);
    }
}

QPointF OutlineTrace::Sample(double fraction) const
{
    double share = startOffset + fraction;
    // Brings any position into one turn: -0.2 becomes 0.8. Reversal can yield exactly 1, which the
    // modulo below takes back to the first point. That modulo needs an outline that is not empty.
    share -= std::floor(share);
    if (reverse)
        share = 1 - share;
    const double place = share * double(outline.size());
    const auto before = std::size_t(place);
    const QPointF from = outline[before % outline.size()];
    return from + (outline[(before + 1) % outline.size()] - from) * (place - double(before));
}

void OutlineTrace::AddLoop(GlowMesh& mesh, double width, const QColor& color, double alpha)
{
    strip.clear();
    const QRgb shade = GlowMesh::WithAlpha(color, alpha);
    for (const QPointF point : outline)
        strip.push_back({point, width, shade});
    // The outline does not repeat its first point, so the loop is closed here.
    strip.push_back(strip.front());
    mesh.AddStrip(strip);
}

void OutlineTrace::AddSegment(GlowMesh& mesh, double width, const QColor& color, const Comet& comet)
{
    strip.clear();
    // About one step for each outline point under the comet: a length of 0.3 on 180 points gives
    // 54.
    const int count = std::max(2, int(std::ceil(std::clamp(comet.Length, 0.0, 1.0) * double(outline.size()))));
    for (int i = 0; i <= count; ++i)
    {
        // 0 at the tail and 1 at the head. It is squared for the light, so the middle of the comet
        // has a quarter of the intensity.
        const double u = double(i) / count;
        strip.push_back(
            {Sample(comet.Head - (1 - u) * comet.Length), width, GlowMesh::WithAlpha(color, u * u * comet.Intensity)});
    }
    mesh.AddStrip(strip, width * 0.25);
}
