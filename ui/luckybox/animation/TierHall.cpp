/*
 * Draws the hall once in gold, recolours it for each filter in the background and keeps the
 * results. Show picks two filters and lays the upper picture over the lower one by a share. A
 * picture may be asked for before it is drawn: DrawAsync calls Paint after each new one, which
 * then puts it in place.
 */
#include "ui/luckybox/animation/TierHall.h"

#include "engine/tasks/Background.h"
#include "ui/luckybox/animation/DrawnSvg.h"

#include <algorithm>
#include <cmath>

TierHall::TierHall(QQuickItem* parent)
    : VisualElement(parent), lower(new ImageElement(this)), upper(new ImageElement(this))
{
}

void TierHall::geometryChange(const QRectF& now, const QRectF& before)
{
    VisualElement::geometryChange(now, before);
    for (ImageElement* picture : {lower, upper})
        picture->setSize(now.size());
}

// The filters are taken by value, because the list must outlive the waits in the loop.
Task<> TierHall::DrawAsync(std::vector<TierFilter> filters)
{
    // Copied, so that the background work does not read the member.
    const QString file = source;
    const QImage golden = co_await RunInBackground([file] { return DrawnSvg(file, Pixels); });
    for (const TierFilter& filter : filters)
    {
        if (Has(filter))
            continue;
        const QImage picture = co_await RunInBackground([golden, filter] { return Filtered(golden, filter); });
        // This can move the stored pictures, so a pointer from Find must not be kept across it.
        drawn.emplace_back(filter, picture);
        Paint();
    }
}

void TierHall::Show(const TierFilter& first, const TierFilter& second, double share)
{
    const bool isChanged = first != from || second != to;
    from = first;
    to = second;
    blend = std::clamp(share, 0.0, 1.0);
    // The null check covers a first call with default filters, which equal `from` and `to` and so
    // do not count as a change.
    if (isChanged || lower->Image().isNull())
        Paint();
    // What is fully covered, or fully clear, is not drawn.
    lower->SetActive(blend < 1 && from != to);
    // With equal filters the upper picture alone is shown, fully opaque.
    upper->SetActive(blend > 0 || from == to);
    upper->setOpacity(from == to ? 1 : blend);
}

void TierHall::Paint()
{
    // A picture that is not drawn yet leaves the old one standing, and an unchanged one is not set
    // again.
    for (const auto& [picture, filter] : {std::pair(lower, from), std::pair(upper, to)})
        if (const QImage* image = Find(filter); image && picture->Image().cacheKey() != image->cacheKey())
            picture->SetSoftImage(*image);
}

const QImage* TierHall::Find(const TierFilter& filter) const
{
    const auto found = std::ranges::find(drawn, filter, &std::pair<TierFilter, QImage>::first);
    return found == drawn.end() ? nullptr : &found->second;
}

QImage TierHall::Filtered(QImage picture, const TierFilter& filter)
{
    // Gives the 32-bit pixels that the cast below relies on. Writing to this copy leaves the
    // caller's image as it was.
    picture.convertTo(QImage::Format_RGB32);
    if (filter == TierFilter())
        return picture;
    const auto turn = float(filter.Hue / 60);
    constexpr float mainHue = 0.55F; // the gold of the hall
    const auto saturation = float(filter.Saturation), brightness = float(filter.Brightness);
    for (int y = 0; y < picture.height(); ++y)
    {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x)
        {
            const auto r = float(qRed(line[x])), g = float(qGreen(line[x])), b = float(qBlue(line[x]));
            const float most = std::max({r, g, b}), spread = most - std::min({r, g, b});
            // The hue counts sixths of the circle.
            float hue = 0;
            if (spread > 0)
                hue = most == r ? (g - b) / spread : most == g ? 2 + (b - r) / spread : 4 + (r - g) / spread;
            // Gold stands on plum, or it would drown. All others stand on their own colour.
            const float apart = std::remainder(hue - mainHue, 6.0F);
            // The distance from gold shrinks to a quarter, which gathers the hues around the new
            // colour. Red, at 0, is 0.55 away and lands at 0.41 before the turn. Adding 6 keeps
            // the value positive for fmod when the turn is not negative.
            hue = mainHue + apart / 4 + turn + 6;
            const float value = std::min(most * brightness, 255.0F);
            // Black has no saturation and would divide by zero.
            const float chroma = most > 0 ? value * std::min(spread / most * saturation, 1.0F) : 0;
            // The usual conversion from hue, saturation and value, one channel at a time. At hue
            // 6, which is red, shift 5 gives `k` 5 and the full value, while shifts 3 and 1 give
            // the value less the chroma.
            const auto part = [&](float shift) {
                const float k = std::fmod(shift + hue, 6.0F);
                return int(value - chroma * std::clamp(std::min(k, 4 - k), 0.0F, 1.0F) + 0.5F);
            };
            line[x] = qRgb(part(5), part(3), part(1));
        }
    }
    return picture;
}
