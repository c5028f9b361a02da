/*
 * Keeps a glow image under the target, a frame that reaches beyond its edges by `spread`.
 * `Refresh` finds or makes the image, dresses it and shows or hides it; `Apply` and `Place` need
 * it to exist. Before that, `SetVisible` does nothing and `SetColor` only stores the colour for
 * `Apply`.
 */
#include "foundation/widgets/UIGlow.h"

void UIGlow::SetVisible(bool visible)
{
    if (glowImage)
        glowImage->SetActive(visible);
}

void UIGlow::SetColor(const QColor& color)
{
    glowColor = color;
    if (glowImage)
        glowImage->SetTint(color);
}

void UIGlow::Refresh()
{
    EnsureImage();
    Apply();
    SetVisible(visibleOnEnable);
}

void UIGlow::EnsureImage()
{
    // Also keeps the size signals below from being connected twice.
    if (glowImage)
        return;
    QQuickItem* parent = Target();
    for (QQuickItem* child : Target()->childItems())
        if (child->objectName() == GLOW_OBJECT_NAME)
            parent = child;
    glowImage = qobject_cast<ImageElement*>(parent != Target() ? parent : nullptr);
    if (!glowImage)
    {
        glowImage = new ImageElement(parent);
        glowImage->setObjectName(GLOW_OBJECT_NAME);
    }
    // Behind everything else: half of its border lies under the element, or round corners would show a gap.
    glowImage->setZ(-1);
    connect(Target(), &QQuickItem::widthChanged, this, &UIGlow::Place);
    connect(Target(), &QQuickItem::heightChanged, this, &UIGlow::Place);
}

void UIGlow::Apply()
{
    glowImage->setProperty("border", 2 * glowBorder);
    glowImage->setProperty("fillsCenter", false);
    glowImage->SetBorderWidth(2 * spread);
    glowImage->SetSource(glowSprite);
    const auto* own = qobject_cast<ImageElement*>(Target());
    QColor color = glowColor;
    if (matchImageColor && own)
    {
        color = own->Tint();
        // The target gives the colour, `glowColor` the opacity.
        color.setAlphaF(glowColor.alphaF());
    }
    glowImage->SetTint(color);
    Place();
}

void UIGlow::Place()
{
    glowImage->setPosition({-spread, -spread});
    // A target of 100 by 40 with a spread of 10 gets a glow of 120 by 60.
    glowImage->setSize(Target()->size() + QSizeF(spread, spread) * 2);
}
