/*
 * Hands the parent picture a function that multiplies its pixels by a colour running from top to
 * bottom. Apply runs at creation and after each change of a colour or of the active state, and
 * gives the function anew. ModifyPicture then does the work on whatever picture it is handed.
 */
#include "foundation/widgets/UIVerticalGradient.h"

#include <cmath>

UIVerticalGradient::UIVerticalGradient(QQuickItem* parent) : VisualElement(parent)
{
    connect(this, &UIVerticalGradient::changed, this, &UIVerticalGradient::Apply);
    connect(this, &VisualElement::activeChanged, this, &UIVerticalGradient::Apply);
}

void UIVerticalGradient::Apply()
{
    auto* image = qobject_cast<ImageElement*>(parentItem());
    if (!image || !isComponentComplete())
        return;
    // The picture may keep the function longer than this element lives, so it holds a weak
    // pointer.
    const QPointer<UIVerticalGradient> self = this;
    // When inactive, an empty function takes the place of the shading.
    image->SetRetouch(IsActive() ? [self](QImage& picture) {
        if (self)
            self->ModifyPicture(picture);
    } : std::function<void(QImage&)>());
}

void UIVerticalGradient::ModifyPicture(QImage& picture) const
{
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < picture.height(); ++y)
    {
        // The middle of the first row lies almost at the upper edge, that of the last almost at the lower one.
        const double height = picture.height() > 1 ? 1 - double(y) / (picture.height() - 1) : 0;
        // Height is 1 in the first row, which gives the top colour, and 0 in the last; a single
        // row gets the bottom one.
        const auto mix = [height](float low, float high) { return low + (high - low) * height; };
        // Whole numbers, a 65536th each: a card's picture has half a million pixels.
        const double alpha = mix(bottom.alphaF(), top.alphaF());
        // Alpha goes into each colour's share too, since premultiplied colours must shrink along
        // with their alpha.
        const auto share = [alpha](double part) { return quint32(std::lround(part * alpha * 65536)); };
        const quint32 red = share(mix(bottom.redF(), top.redF())), green = share(mix(bottom.greenF(), top.greenF()));
        const quint32 blue = share(mix(bottom.blueF(), top.blueF())), all = share(1);
        // Adding 32768 rounds to the nearest; 255 times 65536 still fits into 32 bits.
        const auto part = [](quint32 value, quint32 share) { return (value * share + 32768) >> 16; };
        auto* row = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x)
        {
            const QRgb pixel = row[x];
            row[x] = part(pixel >> 24, all) << 24 | part(pixel >> 16 & 255, red) << 16 |
                     part(pixel >> 8 & 255, green) << 8 | part(pixel & 255, blue);
        }
    }
}
