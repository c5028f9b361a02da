#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "simulation/match/MatchSetup.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/SquadPositionElement.h"

/// Who has scored: his card, large, under the word for it.
class GoalOverlay : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, root)
    ELEMENT(TextElement, scorerText)
    ELEMENT(ImageElement, photoImage)
    ELEMENT(TextElement, ratingText)
    ELEMENT(BannerAssetView, banner)
    ELEMENT(VisualElement, captainBadge)
    ELEMENT(QQmlComponent, positionTemplate)
    ELEMENT(QQuickItem, positionContainer)
    ELEMENT(ImageElement, clubLogoImage)
    ELEMENT(ImageElement, flagImage)
    ELEMENT(ImageElement, leagueLogoImage)
    Q_PROPERTY(QString defaultPhotoSprite MEMBER defaultPhotoSprite)
    Q_PROPERTY(QString defaultBannerSprite MEMBER defaultBannerSprite) // %1: his tier
    Q_PROPERTY(QString defaultClubLogoSprite MEMBER defaultClubLogoSprite)
    Q_PROPERTY(QString defaultFlagSprite MEMBER defaultFlagSprite)
    Q_PROPERTY(QString defaultLeagueLogoSprite MEMBER defaultLeagueLogoSprite)
    Q_PROPERTY(bool isPlayerTeam MEMBER isPlayerTeam NOTIFY shown) // which word it is
    Q_PROPERTY(bool hasScorer MEMBER hasScorer NOTIFY shown)
public:
    static inline const QString UnknownScorer = QStringLiteral("GOAL!");

    /// Nobody knows the scorer of some goals.
    void Show(const MatchPlayer* scorer, bool isPlayersGoal, const BannerAssetService& banners);
    void Hide() { root->SetActive(false); }

Q_SIGNALS:
    void shown();

private:
    QString defaultPhotoSprite;
    QString defaultBannerSprite;
    QString defaultClubLogoSprite;
    QString defaultFlagSprite;
    QString defaultLeagueLogoSprite;
    bool isPlayerTeam = true;
    bool hasScorer = true;
    ImageLoadHandleSet pictures;
    std::optional<Pool<SquadPositionElement>> chips;
};
