/*
 * Builds the walkout on top of the pack reveal page. The view adds the pack picture, the emblems
 * in their three places, the lights and the director that runs the beats. The presenter fills them
 * and hands the director to its base class as the show.
 */
#pragma once

#include "ui/packs/walkout/PackWalkoutDirector.h"
#include "ui/packs/walkout/stage/WalkoutColors.h"

class PackWalkoutPageView : public PackRevealPageView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(PackPicture, packImage)
    // Above the card, on it, and in the bar below.
    ELEMENT(ImageElement, bigFlagImage)
    ELEMENT(ImageElement, topLeagueImage)
    ELEMENT(ImageElement, topClubImage)
    ELEMENT(ImageElement, rowFlagImage)
    ELEMENT(ImageElement, rowLeagueImage)
    ELEMENT(ImageElement, rowClubImage)
    ELEMENT(ImageElement, barFlagImage)
    ELEMENT(ImageElement, barLeagueImage)
    ELEMENT(ImageElement, barClubImage)
    ELEMENT(PackWalkoutDirector, director)
    ELEMENT(WalkoutColors, lights)
    Q_PROPERTY(QString defaultPackSprite MEMBER defaultPackSprite)
public:
    explicit PackWalkoutPageView(QQuickItem* parent = nullptr) : PackRevealPageView(parent) {}

    void SetPack(const QString& url);

protected:
    void RenderEmblems(const PlayerCardModel& card) override;

private:
    // Goes to SetImage together with the pack's own address; the template can replace it, as it is
    // also a property.
    QString defaultPackSprite = QStringLiteral(":/prizes/pack.svg");
};

/// The card of a pack walks out in ten seconds of light.
class PackWalkoutPagePresenter : public PackRevealPagePresenter
{
public:
    static constexpr const char* ADDRESS = PackWalkoutPageDataModel::ADDRESS;
    explicit PackWalkoutPagePresenter(const PackRevealServices& services)
        : PackRevealPagePresenter(services, QStringLiteral("[PackWalkout] "), QStringLiteral("director"))
    {
    }

protected:
    void OnCreated() override;
    IPackShow* PrepareShow() override;

private:
    // Needs a PackWalkoutPageView to be in place, because the pointer is dereferenced at once.
    PackWalkoutPageView& Page() const { return *PresenterBase::GetView<PackWalkoutPageView>(); }
};
