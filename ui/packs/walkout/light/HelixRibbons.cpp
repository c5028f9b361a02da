/*
 * Turns a playhead time into strips of light for ribbons that wind up around a centre. For each
 * visible ribbon, Build lets SamplePath fill `places` from tail to head, and AddBand then makes
 * strips of them, once for the haze and twice for each strand. `places` and `strip` are scratch
 * buffers, so SamplePath must run before AddBand. Nothing else is kept between calls, so the
 * playhead may jump either way.
 */
#include "ui/packs/walkout/light/HelixRibbons.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
double SmoothStep(double x)
{
    x = std::clamp(x, 0.0, 1.0);
    return x * x * (3 - 2 * x);
}
/// How far a time is through a window; nothing of an empty one has passed.
double Part(double time, double begin, double end)
{
    return end > begin ? (time - begin) / (end - begin) : 0;
}
}

QPointF HelixRibbons::Evaluate(const HelixRibbonPath& path, QPointF centre, double seconds, double& depth) const
{
    // The radius shrinks towards `radius`: with the defaults it is 1060 at the start and about 795
    // after 0.18 s. The floor under the decay avoids a division by zero.
    const double r = radius + entryRadius * std::exp(-seconds / std::max(entryDecay, 0.0001));
    const double angle =
        path.StartAngleDegrees * std::numbers::pi / 180 + turnsPerSecond * seconds * 2 * std::numbers::pi;
    depth = std::sin(angle);
    // Only x is mirrored below. The tilt uses the unmirrored value, so a mirrored twin has the
    // same height at each moment.
    const double across = std::cos(angle) * r;
    return {centre.x() + (path.Mirrored ? -across : across), centre.y() + path.StartHeight + riseSpeed * seconds +
                                                                 riseAcceleration * seconds * seconds -
                                                                 squash * depth * r + tilt * across};
}

double HelixRibbons::RibbonVisibility(const HelixRibbonPath& path, double playhead) const
{
    // EndTime is on the playhead's clock and not counted from Delay. By default the fade begins at
    // 1.45 and is half done at 1.625.
    return playhead < path.Delay ? 0 : 1 - SmoothStep(Part(playhead, path.EndTime - fadeSeconds, path.EndTime));
}

QPointF HelixRibbons::HeadPosition(const HelixRibbonPath& path, QPointF centre, double playhead) const
{
    double depth;
    return Evaluate(path, centre, std::max(0.0, playhead - path.Delay), depth);
}

void HelixRibbons::SamplePath(const HelixRibbonPath& path, QPointF centre, double playhead)
{
    places.clear();
    const double trail = trailSeconds + (retractedTrailSeconds - trailSeconds) *
                                            SmoothStep(Part(playhead, retractWindow.x(), retractWindow.y()));
    for (int i = 0; i <= trailSamples; ++i)
    {
        const double along = double(i) / std::max(trailSamples, 1);
        // The last sample falls on the head. At playhead 0.3 with a trail of 0.6 s about the older
        // half is dropped, so the ribbon grows out of its start.
        const double seconds = playhead - path.Delay - trail * (1 - along);
        if (seconds < 0)
            continue; // before it began
        Place place{.Along = along, .Seconds = seconds};
        place.Centre = Evaluate(path, centre, seconds, place.Depth);
        places.push_back(place);
    }
}

void HelixRibbons::Build(GlowMesh& mesh, QPointF centre, double playhead, double intensity)
{
    mesh.Clear();
    if (intensity <= 0)
        return;
    for (std::size_t k = 0; k < paths.size(); ++k)
    {
        const double visibility = RibbonVisibility(paths[k], playhead);
        if (visibility <= 0)
            continue;
        SamplePath(paths[k], centre, playhead);
        if (places.size() < 2)
            continue;
        const double strength = visibility * intensity;
        AddBand(mesh, strength, {0, 0, hazeWidth, hazeColor});
        for (int strand = 0; strand < strandCount; ++strand)
        {
            const double phase = double(k) * 0.9 + strand * 2 * std::numbers::pi / strandCount;
            AddBand(mesh, strength, {phase, 1, strandGlowWidth, strandGlowColor});
            AddBand(mesh, strength, {phase, 1, strandWidth, strandColor});
        }
    }
}

void HelixRibbons::AddBand(GlowMesh& mesh, double strength, const Band& band)
{
    strip.clear();
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        const Place& place = places[i];
        // Both halves overlap where the depth runs from -0.12 to 0.12. At 0 each gets half the
        // light, and the two shares add up to 1 throughout, so the light does not jump at the
        // crossing.
        const double side = ((front ? place.Depth : -place.Depth) + 0.12) / 0.24;
        const double nearness = 1 + place.Depth * depthWidthScale;
        QPointF position = place.Centre;
        if (band.Weave > 0)
        {
            // The direction comes from both neighbours, or from one at the ends. Places that
            // coincide get a fixed normal instead of a division by zero.
            const QPointF way = places[std::min(i + 1, places.size() - 1)].Centre - places[i > 0 ? i - 1 : 0].Centre;
            const double length = std::hypot(way.x(), way.y());
            const QPointF normal = length > 0.001 ? QPointF(-way.y(), way.x()) / length : QPointF(0, 1);
            const double spread = strandSpread.y() + (strandSpread.x() - strandSpread.y()) * std::sqrt(place.Along);
            // The weave hangs on the place's own time, not on the playhead, so it does not slide
            // along as the head runs on.
            position += normal * nearness * spread * std::sin(band.Phase + strandTwist * place.Seconds);
        }
        const double alpha = SmoothStep(place.Along * 2.5) * SmoothStep(side) * strength;
        strip.push_back({position, band.Width * nearness, GlowMesh::WithAlpha(band.Color, alpha)});
    }
    mesh.AddStrip(strip);
}
