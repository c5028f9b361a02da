/*
 * Joins the common reveal page with a PackOpeningAnimator: the view adds the emblem images and a
 * background, and the presenter returns the view's animator as the show that the base presenter
 * plays.
 */
#pragma once

#include "ui/packs/reveal/PackOpeningAnimator.h"

class PackOpeningPageView : public PackRevealPageView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, topNationalImage)
    ELEMENT(ImageElement, topLeagueImage)
    ELEMENT(ImageElement, topClubImage)
    ELEMENT(ImageElement, blackNationalImage)
    ELEMENT(ImageElement, blackLeagueImage)
    ELEMENT(ImageElement, blackClubImage)
    ELEMENT(PackOpeningAnimator, animator)
    ELEMENT(ImageElement, background)
    Q_PROPERTY(QString backgroundSprite MEMBER backgroundSprite REQUIRED)
public:
    explicit PackOpeningPageView(QQuickItem* parent = nullptr) : PackRevealPageView(parent) {}

protected:
    void OnCreated() override;
    void RenderEmblems(const PlayerCardModel& card) override;

private:
    /// On another thread: it takes as long as some frames.
    Task<> DrawBackgroundAsync();

    // REQUIRED, because OnCreated hands this path to the renderer without a fallback.
    QString backgroundSprite;
};

/// Reveals the card of a pack on the beats of a track.
class PackOpeningPagePresenter : public PackRevealPagePresenter
{
public:
    static constexpr const char* ADDRESS = PackOpeningPageDataModel::ADDRESS;
    explicit PackOpeningPagePresenter(const PackRevealServices& services)
        : PackRevealPagePresenter(services, QStringLiteral("[PackOpening] "), QStringLiteral("animator"))
    {
    }

protected:
    void OnCreated() override;
    IPackShow* PrepareShow() override;

private:
    // Asks PresenterBase for the view by its own type, since the base presenter knows it as a
    // PackRevealPageView, which has no animator. The view must exist, as the pointer is not
    // checked.
    PackOpeningAnimator& Animator() const { return *PresenterBase::GetView<PackOpeningPageView>()->animator; }
};
