#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "services/league/LeagueRecords.h"

/// The player's club as the server wrote it into fixtures, and as it is called now. Fixtures carry no key of a team:
/// the club is known by its old name and logo.
struct UserIdentityOverride
{
    QString SnapshotName;
    QString SnapshotLogoUrl;
    QString LiveName;
    QString LiveLogoUrl;

    bool Matches(const FixtureSide& side) const;
    QString NameFor(const FixtureSide& side) const;
    QString LogoUrlFor(const FixtureSide& side) const;
    QString LogoCategoryFor(const FixtureSide& side) const;

private:
    bool HasLiveLogo(const FixtureSide& side) const { return Matches(side) && !LiveLogoUrl.isEmpty(); }
};

/// One team of the standings.
class RankElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, rankBackground)
    ELEMENT(TextElement, rankTxt)
    ELEMENT(ImageElement, logo)
    ELEMENT(TextElement, nameTxt)
    ELEMENT(TextElement, playedTxt)
    ELEMENT(TextElement, goalDifferenceTxt)
    ELEMENT(TextElement, pointsTxt)
    ELEMENT(VisualElement, myRow)
    Q_PROPERTY(QString goldSprite MEMBER goldSprite)
    Q_PROPERTY(QString silverSprite MEMBER silverSprite)
    Q_PROPERTY(QString bronzeSprite MEMBER bronzeSprite)
    Q_PROPERTY(QString defaultSprite MEMBER defaultSprite)
    Q_PROPERTY(QString logoFallbackSprite MEMBER logoFallbackSprite)
public:
    explicit RankElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Bind(const RankedTeam& team);
    void SetRank(int rank);
    void SetName(const QString& name) { nameTxt->SetText(name); }
    /// Of the player's own logos.
    void SetLogoUrl(const QString& url);

private:
    QString goldSprite;
    QString silverSprite;
    QString bronzeSprite;
    QString defaultSprite;
    QString logoFallbackSprite;
    ImageLoadHandle logoLoad;
};

/// A match that is still to come.
class UpcomingGame : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, homeLogo)
    ELEMENT(ImageElement, awayLogo)
    ELEMENT(TextElement, homeNameTxt)
    ELEMENT(TextElement, awayNameTxt)
    Q_PROPERTY(QString logoFallbackSprite MEMBER logoFallbackSprite)
public:
    explicit UpcomingGame(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    virtual void Bind(const UserFixture& fixture, const UserIdentityOverride& identity);

private:
    QString logoFallbackSprite;
    ImageLoadHandle homeLoad;
    ImageLoadHandle awayLoad;
};

/// A match with its result.
class PlayedGame : public UpcomingGame
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, homeResultTxt)
    ELEMENT(TextElement, awayResultTxt)
public:
    explicit PlayedGame(QQuickItem* parent = nullptr) : UpcomingGame(parent) {}
    void Bind(const UserFixture& fixture, const UserIdentityOverride& identity) override;
};
