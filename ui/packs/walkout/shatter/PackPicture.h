#pragma once

#include "ui/packs/walkout/stage/AwaitedPicture.h"

/// The pack's picture, which can also be had as it is drawn.
class PackPicture : public AwaitedPicture
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit PackPicture(QQuickItem* parent = nullptr) : AwaitedPicture(parent) {}

    Task<> UntilReadyAsync(CancellationToken token);
    /// The same one as long as nothing about it changes; null without a picture.
    QImage Picture()
    {
        if (IsEmpty() || !window())
            return {};
        const QSize place = (size() * PixelsPerUnit()).toSize();
        if (const QString key = DrawingKey(place); key != drawnKey)
        {
            drawnKey = key;
            drawn = Drawing(place)();
        }
        return drawn;
    }

private:
    QString drawnKey;
    QImage drawn;
};
