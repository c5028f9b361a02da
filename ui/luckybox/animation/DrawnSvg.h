#pragma once

#include "engine/elements/PicturePainter.h"

#include <QImage>
#include <QSvgRenderer>

/// A drawing as a picture of that many pixels. On any thread.
inline QImage DrawnSvg(const QString& file, QSize pixels)
{
    QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QSvgRenderer renderer(file);
    if (renderer.isValid())
    {
        PicturePainter painter(picture);
        renderer.render(&painter);
    }
    return picture;
}
