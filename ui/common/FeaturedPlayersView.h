/*
 * Declares a strip of featured players and the card it repeats. The view owns a pool of cards, and
 * each card owns a pool of position chips, so drawing again reuses what is there. The templates
 * and containers come from QML.
 */
#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "services/cards/PlayerCardModel.h"
#include "ui/common/SquadPositionElement.h"

/// One player's card in a strip.
class PlayerElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, playerImage)
    Q_PROPERTY(QString defaultPlayerSprite MEMBER defaultPlayerSprite)
    Q_PROPERTY(ImageElement* bannerImage MEMBER bannerImage)
    Q_PROPERTY(QString bronzeBanner MEMBER bronzeBanner)
    Q_PROPERTY(QString silverBanner MEMBER silverBanner)
    Q_PROPERTY(QString goldBanner MEMBER goldBanner)
    ELEMENT(TextElement, nameTxt)
    ELEMENT(TextElement, ratingTxt)
    ELEMENT(QQmlComponent, positionElement)
    ELEMENT(QQuickItem, positionIconsContainer)
public:
    explicit PlayerElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(const PlayerCardPointer& player);

private:
    QString defaultPlayerSprite = QStringLiteral(":/cards/player.svg");
    // Null unless the template sets it, and the card then goes without a banner.
    ImageElement* bannerImage = nullptr;
    QString bronzeBanner = QStringLiteral(":/cards/bronze.svg");
    QString silverBanner = QStringLiteral(":/cards/silver.svg");
    QString goldBanner = QStringLiteral(":/cards/gold.svg");
    // Empty until the first Setup, because QML sets the template and the container only after the
    // constructor has run.
    std::optional<Pool<SquadPositionElement>> positions;
    // Lives as long as the card, since one card shows different players in turn.
    ImageLoadHandle photoLoad;
};

/// The players that a pack or an offer is proud of.
class FeaturedPlayersView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQmlComponent, playerElement)
    ELEMENT(QQuickItem, playersContainer)
public:
    explicit FeaturedPlayersView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// Without players it hides itself.
    void Render(const std::vector<PlayerCardPointer>& players, int maxCount);

private:
    // Empty until Render first has players, for the same reason as the chips of a card.
    std::optional<Pool<PlayerElement>> pool;
};
