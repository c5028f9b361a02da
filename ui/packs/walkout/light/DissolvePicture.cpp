/*
 * Retouches an image so that it appears in bright flakes and, if asked to, lies in folds.
 * ChangePicture hands SetRetouch a function that first paints the folds and then dissolves the
 * result, so folds and edge come grain by grain as well. Which pixel comes when is read from a
 * noise tile that is built once and repeated over the picture.
 */
#include "ui/packs/walkout/light/DissolvePicture.h"

#include "engine/elements/PicturePainter.h"
#include "engine/random/Random.h"

#include <algorithm>

namespace {
constexpr int tile = 512; // a power of two

/// When each grain comes, 0 to 255: in flakes, not in single pixels.
const std::vector<uchar>& Grains()
{
    // The fixed seed gives the same grains on each run; the static builds them on first use.
    static const auto grains = [] {
        std::vector<float> sum(std::size_t(tile * tile));
        SeededRandom chance(3);
        // Noise of three sizes is added up, the coarse cells weighing most; the weights come to 1.
        for (const auto& [cell, weight] : {std::pair(32, 0.55F), std::pair(8, 0.3F), std::pair(2, 0.15F)})
        {
            const int across = tile / cell;
            std::vector<float> lattice(std::size_t(across * across));
            for (float& value : lattice)
                value = float(chance.Value());
            // Wraps around at the border, so that tiles join without a seam: with cells of 32
            // there are 16 across, and column 16 reads column 0.
            const auto at = [&](int x, int y) { return lattice[std::size_t(y % across * across + x % across)]; };
            for (int y = 0; y < tile; ++y)
                for (int x = 0; x < tile; ++x)
                {
                    const int cx = x / cell, cy = y / cell;
                    const float fx = float(x % cell) / float(cell), fy = float(y % cell) / float(cell);
                    const float upper = at(cx, cy) * (1 - fx) + at(cx + 1, cy) * fx;
                    const float lower = at(cx, cy + 1) * (1 - fx) + at(cx + 1, cy + 1) * fx;
                    sum[std::size_t(y * tile + x)] += weight * (upper * (1 - fy) + lower * fy);
                }
        }
        std::vector<uchar> result(sum.size());
        const auto [least, most] = std::ranges::minmax(sum);
        std::ranges::transform(sum, result.begin(), [least = least, most = most](float value) {
            return uchar(255 * (value - least) / (most - least));
        });
        return result;
    }();
    return grains;
}

void Wave(QImage& picture)
{
    QLinearGradient folds(0, 0, picture.width(), picture.height() * 0.2);
    for (const auto& [place, light] :
         {std::pair(0.0, -0.22), std::pair(0.14, 0.2), std::pair(0.32, -0.2), std::pair(0.5, 0.24),
          std::pair(0.7, -0.2), std::pair(0.86, 0.16), std::pair(1.0, -0.24)})
        folds.setColorAt(place,
                         light < 0 ? QColor(0, 0, 0, int(-255 * light)) : QColor(255, 255, 255, int(255 * light)));
    PicturePainter painter(picture);
    // Paints only where the picture has alpha, so a cut-out shape keeps its outline.
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    painter.fillRect(picture.rect(), folds);
    const double edge = std::max(picture.width() / 110.0, 1.0);
    painter.setPen(QPen(QColor(255, 242, 208), 2 * edge));
    painter.drawRect(picture.rect());
}

void Dissolve(QImage& picture, double progress)
{
    constexpr int edge = 48; // how long a grain takes, burning brightly
    // Runs past 255 by edge, so that the last grain is finished too at a progress of 1. At 0.5 now
    // is 151: a grain of 127 is at 24 * 256 / 48 = 128, halfway, those up to 103 are done and
    // those from 151 on are not there yet.
    const int now = int(progress * (255 + edge));
    for (int y = 0; y < picture.height(); ++y)
    {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        const uchar* grains = &Grains()[std::size_t(y % tile * tile)];
        for (int x = 0; x < picture.width(); ++x)
        {
            const int there = std::clamp((now - grains[x % tile]) * 256 / edge, 0, 256);
            if (there == 256)
                continue;
            // Zero at both ends, and 255 for an opaque pixel at 128; it is added to the colours
            // but not to the alpha.
            const int light = there * (256 - there) / 64 * qAlpha(line[x]) / 256; // most of it halfway
            const auto part = [&](int value, int glow) { return std::min((value * there + glow * light) / 256, 255); };
            line[x] = qRgba(part(qRed(line[x]), 255), part(qGreen(line[x]), 235), part(qBlue(line[x]), 190),
                            part(qAlpha(line[x]), 0));
        }
    }
}
}

void DissolvePicture::componentComplete()
{
    ImageElement::componentComplete();
    // Setting waving changes nothing by itself, so it is taken up here, after the template has set
    // it.
    ChangePicture();
}

void DissolvePicture::SetProgress(double value)
{
    if (progress == value)
        return;
    progress = value;
    ChangePicture();
}

void DissolvePicture::ChangePicture()
{
    if (!waving && progress >= 1)
        return SetRetouch({});
    SetRetouch([waves = waving, progress = progress](QImage& picture) {
        picture.convertTo(QImage::Format_ARGB32_Premultiplied);
        if (waves)
            Wave(picture);
        if (progress < 1)
            Dissolve(picture, progress);
    });
}

QSizeF DissolvePicture::DrawnSize() const
{
    const QSizeF picture = Image().size();
    return picture.isEmpty() ? size() : picture.scaled(size(), Qt::KeepAspectRatio);
}
