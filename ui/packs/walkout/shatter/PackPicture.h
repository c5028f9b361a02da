#pragma once

#include "engine/elements/ImageElement.h"

/// The pack's picture, which can also be had as it is drawn.
class PackPicture : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit PackPicture(QQuickItem* parent = nullptr) : ImageElement(parent) {}

    QImage Picture() const { return IsEmpty() || !window() ? QImage() : Draw((size() * PixelsPerUnit()).toSize()); }
};
