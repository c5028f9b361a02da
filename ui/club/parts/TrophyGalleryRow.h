/*
 * Declares the trophy row and the element for one trophy. The row keeps a pool of AwardElement,
 * made from the template's slot, and Setup repaints an element for whichever trophy it is given,
 * so nothing may be left over from the one before.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/ScrollElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "services/club/Trophies.h"

/// One trophy. Those that are still to be won are shadows.
class AwardElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, icon)
    ELEMENT(VisualElement, countBadge)
    ELEMENT(TextElement, countText)
    Q_PROPERTY(double dimmedAlpha MEMBER dimmedAlpha)
    Q_PROPERTY(QString defaultTrophySprite MEMBER defaultTrophySprite)
public:
    // The x is set at 65% of the text size, so a count of 3 reads as a small x and a full-sized 3.
    static inline const QString COUNT_FORMAT = QStringLiteral("<size=65%>x</size>%1");

    explicit AwardElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    void Setup(const LeagueTrophyModel& trophy);

private:
    // Opacity of a trophy with a count of 0; a template may change it.
    double dimmedAlpha = 0.35;
    QString defaultTrophySprite;
    // One handle per element, used again by each Setup.
    ImageLoadHandle iconLoad;
};

/// The club's trophies in a row.
class TrophyGalleryRow : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ScrollElement, scrollArea)
    ELEMENT(QQuickItem, slotContainer)
    ELEMENT(QQmlComponent, slotTemplate)
public:
    explicit TrophyGalleryRow(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    void Render(const std::vector<LeagueTrophyModel>& trophies);

private:
    // Empty until the first Render.
    std::optional<Pool<AwardElement>> pool;
};
