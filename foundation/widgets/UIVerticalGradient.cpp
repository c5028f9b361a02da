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
    const QPointer<UIVerticalGradient> self = this;
    image->SetRetouch(IsActive() ? [self](QImage& picture) {
        if (self)
            self->ModifyPicture(picture);
    } : std::function<void(QImage&)>());
}

void UIVerticalGradient::ModifyPicture(QImage& picture) const
{
    picture.convertTo(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y)
    {
        // The middle of the first row lies almost at the upper edge, that of the last almost at the lower one.
        const double height = picture.height() > 1 ? 1 - double(y) / (picture.height() - 1) : 0;
        const auto mix = [height](float low, float high) { return low + (high - low) * height; };
        const double red = mix(bottom.redF(), top.redF()), green = mix(bottom.greenF(), top.greenF());
        const double blue = mix(bottom.blueF(), top.blueF()), alpha = mix(bottom.alphaF(), top.alphaF());
        auto* row = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < picture.width(); ++x)
            row[x] = qRgba(int(std::lround(qRed(row[x]) * red)), int(std::lround(qGreen(row[x]) * green)),
                           int(std::lround(qBlue(row[x]) * blue)), int(std::lround(qAlpha(row[x]) * alpha)));
    }
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
}
