#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/tasks/Task.h"

/// The pack's picture, which can also be had as it is drawn.
class PackPicture : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit PackPicture(QQuickItem* parent = nullptr) : ImageElement(parent) {}

    /// Until it can be seen, but not for ever: a show should not begin without it.
    Task<> UntilDrawnAsync(CancellationToken token);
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
