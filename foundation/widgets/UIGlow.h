#pragma once

#include "engine/elements/ImageElement.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// A soft light around the item that it stands in, drawn by a child picture named "Glow". Taps go through it.
class UIGlow : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString glowSprite MEMBER glowSprite)
    Q_PROPERTY(int glowBorder MEMBER glowBorder)
    Q_PROPERTY(QColor glowColor MEMBER glowColor)
    Q_PROPERTY(double spread MEMBER spread)
    Q_PROPERTY(bool matchImageColor MEMBER matchImageColor)
    Q_PROPERTY(bool visibleOnEnable MEMBER visibleOnEnable)
public:
    static constexpr QLatin1StringView GLOW_OBJECT_NAME{"Glow"};

    explicit UIGlow(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

    bool IsVisible() const { return glowImage && glowImage->IsActive(); }
    void SetVisible(bool visible);
    void SetColor(const QColor& color);
    void Refresh();

protected:
    void OnEnabled() override { Refresh(); }

private:
    void EnsureImage();
    void Apply();
    void Place();

    QString glowSprite = QStringLiteral(":/cards/glow.svg");
    int glowBorder = 60; // the fading part of the picture, in its pixels; as much again is full
    QColor glowColor = QColor::fromRgbF(0.149f, 0.867f, 0.992f, 0.75f);
    double spread = 40;
    bool matchImageColor = false;
    bool visibleOnEnable = true;
    QPointer<ImageElement> glowImage;
};
