#pragma once

#include <QImage>
#include <QPainter>

/// Paints a picture and leaves nothing behind. A QImage keeps whoever painted it, with some 20 KB of buffers, for as
/// long as it lives: for hundreds of small pictures that is more than their pixels. This one paints the same pixels
/// under another name: whoever wants the picture as it is in between asks for its copy().
class PicturePainter : public QPainter
{
public:
    explicit PicturePainter(QImage& picture)
        : pixels(picture.bits(), picture.width(), picture.height(), picture.bytesPerLine(), picture.format())
    {
        begin(&pixels);
    }
    ~PicturePainter()
    {
        if (isActive())
            end();
    }

private:
    QImage pixels;
};
