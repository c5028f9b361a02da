/*
 * Paints a dark background as a sum of lights: a base that is brighter towards the top, a cloud of
 * coloured air, four beams, and soft discs added at the end. The item itself names the drawing and
 * hands out a function for it; that function works on copies of the colours, pixel by pixel, in
 * units of a canvas 1800 wide. A changed colour emits lightChanged, which leads to Refresh.
 */
#include "ui/packs/walkout/stage/WalkoutGround.h"

#include "engine/elements/PicturePainter.h"
#include "engine/random/Random.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
using Light = std::array<float, 3>; // 0 to 255
constexpr Light night{3, 3, 12};
constexpr Light sky{9, 13, 32};

Light ToLight(const QColor& color)
{
    return {float(color.red()), float(color.green()), float(color.blue())};
}

/// From a lamp beyond the upper edge down into the middle, on a canvas 1800 wide.
struct Beam
{
    float top, bottom; // where its axis is at the upper edge, and 1500 below
    float strength;
};
// At 750 below the edge, the axis of the first beam has gone half its way, from -30 to 195.
constexpr Beam lamps[] = {{-30, 420, 0.5F}, {255, 620, 0.42F}, {1545, 1180, 0.42F}, {1830, 1380, 0.5F}};
constexpr float reach = 1700;

float Soft(float distance)
{
    // The result falls from 1 on the axis through 0.5625 at half the distance to 0 at the full
    // one. Beyond that k is negative, and its square would give light again.
    const float k = 1 - distance * distance;
    return k > 0 ? k * k : 0;
}

void DrawPhones(QImage& picture, double pixels, const QList<QColor>& phones)
{
    if (phones.isEmpty())
        return;
    PicturePainter painter(picture);
    painter.setRenderHint(QPainter::Antialiasing);
    // Light adds up where discs overlap, instead of one covering the other.
    painter.setCompositionMode(QPainter::CompositionMode_Plus);
    painter.setPen(Qt::NoPen);
    painter.scale(pixels, pixels);
    // The fixed seed gives the same places in each drawing, so a new size does not move the
    // lights. Each call takes the next number, so one call more or less in the loop changes all
    // that follow.
    SeededRandom chance(29);
    constexpr int count = 430;
    for (int i = 0; i < count; ++i)
    {
        // The stands rise towards both sides; the upper rows are further away.
        const double x = chance.Range(0.0, 1800.0), row = std::pow(chance.Value(), 0.75);
        const double aside = std::abs(x - 900) / 900;
        // Row 1 stands at 1230 in the middle and 1170 at the sides, row 0 at 250 and 190.
        const double y = 1230 - (1 - row) * 980 - 60 * aside * aside;
        // This picks eleven of the 430, from 0 to 410; they are large and faint.
        const bool isNear = i % 41 == 0;
        const double radius = isNear ? chance.Range(34.0, 56.0) : chance.Range(6.0, 12 + 16 * row);
        // The cube keeps most of the small ones dim: a draw of 0.5 counts as 0.125.
        const double strength = isNear ? 0.08 : 0.04 + 0.5 * std::pow(chance.Value(), 3) * (0.3 + 0.7 * row * aside);
        QColor color = phones[chance.Range(0, int(phones.size()))];
        // A light out of focus is a disc with a soft edge, not a glow.
        QRadialGradient disc(QPointF(x, y), radius);
        color.setAlphaF(float(strength));
        disc.setColorAt(0, color);
        disc.setColorAt(0.4, color);
        color.setAlphaF(0);
        disc.setColorAt(1, color);
        painter.setBrush(disc);
        painter.drawEllipse(QPointF(x, y), radius, radius);
    }
}
}

WalkoutGround::WalkoutGround(QQuickItem* parent) : AwaitedPicture(parent)
{
    setSmooth(false); // It is drawn for its place, pixel by pixel, and lies still.
    connect(this, &WalkoutGround::lightChanged, this, &WalkoutGround::Refresh);
}

QString WalkoutGround::DrawingKey(QSize place) const
{
    return QStringLiteral("walkout %1 %2 %3 %4 %5")
        .arg(place.width())
        .arg(place.height())
        .arg(air.rgb())
        .arg(beams.rgb())
        .arg(phones.value(0).rgb());
}

std::function<QImage()> WalkoutGround::Drawing(QSize place) const
{
    // Copies go into the function, not the item, so it paints the colours of this moment whenever
    // it is run.
    return [place, air = air, beams = beams, phones = phones] {
        QImage picture(place, QImage::Format_RGB32);
        // Canvas units in one pixel: 2 at a width of 900. Both directions use it, so a taller
        // place shows more at the bottom instead of being stretched.
        const float unit = 1800.0F / float(place.width());
        const float middle = float(place.height()) * unit / 2 + 60;
        const Light glow = ToLight(air), ray = ToLight(beams);
        for (int y = 0; y < place.height(); ++y)
        {
            auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
            const float v = (float(y) + 0.5F) * unit;
            const float down = (v - middle) / 1750;
            const float high = std::max(0.0F, 1 - v / 1300);
            const float fading = std::max(0.0F, 1 - v / reach);
            const float wide = 34 + v * 0.075F;
            for (int x = 0; x < place.width(); ++x)
            {
                const float u = (float(x) + 0.5F) * unit;
                const float across = (u - 900) / 1500;
                const float near = 1 / (1 + 2.2F * (across * across + down * down));
                const float mist = near * near;
                float shine = 0;
                // From 1700 downwards the beams have faded to nothing, so the inner loop can be
                // spared.
                if (fading > 0)
                    for (const Beam& beam : lamps)
                    {
                        const float axis = beam.top + (beam.bottom - beam.top) * v / 1500;
                        // A narrow core and, four times as wide, a faint halo with 0.16 of its
                        // strength.
                        shine += beam.strength * Soft((u - axis) / wide) +
                                 0.16F * beam.strength * Soft((u - axis) / (4 * wide));
                    }
                shine *= fading * fading * 0.8F;
                // The same grain as in the game's lights: less than one step of brightness.
                const float grain = 0.06711F * float(x) + 0.00584F * float(y);
                const float rough = 52.983F * (grain - std::floor(grain));
                const float noise = rough - std::floor(rough);
                const auto part = [&](std::size_t i) {
                    const float value =
                        night[i] + (glow[i] - night[i]) * mist * 1.7F + (sky[i] - night[i]) * high + ray[i] * shine;
                    // The noise, from 0 to 1, has to go in before the cut to a whole number: 10.3
                    // then becomes 11 in about three of ten pixels and 10 in the others, which on
                    // average is right again.
                    return std::clamp(int(value + noise), 0, 255);
                };
                line[x] = qRgb(part(0), part(1), part(2));
            }
        }
        DrawPhones(picture, 1 / unit, phones);
        return picture;
    };
}
