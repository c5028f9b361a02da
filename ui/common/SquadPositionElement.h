/*
 * Declares a position chip whose picture comes from a path pattern and whose tint tells a fitting
 * position from a foreign one. The pattern and both colours have defaults that QML can replace.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "simulation/positions/PositionCode.h"

/// A small chip that says where somebody plays.
class SquadPositionElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, categoryIcon)
    Q_PROPERTY(QString categorySprites MEMBER categorySprites)
    Q_PROPERTY(QColor inPositionColor MEMBER inPositionColor)
    Q_PROPERTY(QColor outOfPositionColor MEMBER outOfPositionColor)
public:
    explicit SquadPositionElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(PositionCode category, bool outOfPosition);

private:
    QString categorySprites = QStringLiteral(":/cards/position-%1.svg"); // %1: the position's letters
    QColor inPositionColor = Qt::white;
    // A light red, used when Setup is told that somebody plays out of position.
    QColor outOfPositionColor = QColor::fromRgbF(0.957f, 0.529f, 0.482f);
};
