/*
 * Declares the view of the card popup, which holds the header itself and the four tab panels, the
 * tab bar and the retry offer as elements of its template. Closing and tab clicks leave it as
 * events, and the presenter answers with calls that render. The opened and sold signals go the
 * other way, raised by the presenter for the template to react to.
 */
#pragma once

#include "foundation/pool/Pool.h"
#include "foundation/screens/PopupViewBase.h"
#include "ui/cards/detail/CelebrationAnimator.h"
#include "ui/cards/detail/ContractTabView.h"
#include "ui/cards/detail/PlayerCardDetailTabBar.h"
#include "ui/cards/detail/StatsTab.h"
#include "ui/cards/detail/StatusTabView.h"
#include "ui/cards/detail/UpgradeTabView.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/squad/CardPicture.h"

/// The man stands in the floodlights, and below him one of four tabs.
class PlayerCardDetailPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, closeButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(BannerAssetView, bannerAssetView)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, ratingText)
    ELEMENT(ImageElement, flagImage)
    ELEMENT(ImageElement, clubLogoImage)
    ELEMENT(ImageElement, leagueLogoImage)
    ELEMENT(VisualElement, outOfPositionWarning)
    ELEMENT(TextElement, warningText)
    ELEMENT(TextElement, penaltyText)
    ELEMENT(QQmlComponent, positionTemplate)
    ELEMENT(QQuickItem, positionsContainer)
    ELEMENT(PlayerCardDetailTabBar, tabBar)
    ELEMENT(PlayerCardDetailStatusTabView, statusTab)
    ELEMENT(PlayerCardDetailContractTabView, contractTab)
    ELEMENT(PlayerCardDetailStatsTabView, statsTab)
    ELEMENT(PlayerCardDetailUpgradeTabView, upgradeTab)
    ELEMENT(RetryOffer, retry) // in a tab's place
    ELEMENT(PlayerCardDetailCelebrationAnimator, celebration)
    Q_PROPERTY(QString defaultFlag MEMBER defaultFlag REQUIRED)
    Q_PROPERTY(QString defaultClubLogo MEMBER defaultClubLogo REQUIRED)
    Q_PROPERTY(QString defaultLeagueLogo MEMBER defaultLeagueLogo REQUIRED)
    Q_PROPERTY(QColor ratingColor MEMBER ratingColor)
    Q_PROPERTY(QColor penalisedColor MEMBER penalisedColor)
    Q_PROPERTY(QColor risenColor MEMBER risenColor)
public:
    explicit PlayerCardDetailPopupView(QQuickItem* parent = nullptr) : PopupViewBase(parent) {}
    // The rating count calls back into this view, so it must not run on after it.
    ~PlayerCardDetailPopupView() override { ratingRise.Kill(); }

    // Raised by the close button and the back button alike.
    Event<> CloseClicked;
    Event<PlayerCardDetailTab> TabClicked;

    // To be called before RaiseRating for a card, since it sets the number and the colour that the
    // rise works from.
    void RenderHeader(const PlayerCardModel& card, bool isOutOfPosition, bool isBlocked, int overall,
                      const BannerAssetService& banners);
    void SetOutOfPositionWarning(bool isShown, int penaltyPoints);
    // Updates the banner alone, so a change in the injury needs no new header. In RenderHeader the
    // blocked state also covers a ban, which this call knows nothing of.
    void SetSevereInjury(bool isBlocked) { bannerAssetView->SetSevereInjury(isBlocked); }
    /// Counts to it in gold, and takes its colour back.
    void RaiseRating(int overall);

Q_SIGNALS:
    /// Each time it comes up.
    void opened();
    /// He has been sold: his light goes down.
    void sold();

protected:
    void OnCreated() override;

private:
    // The three default pictures are required of the template; they go along with each emblem's
    // load as its fallback.
    QString defaultFlag;
    QString defaultClubLogo;
    QString defaultLeagueLogo;
    // Rating colours: the first is for a man in his position, the second for one out of it, the
    // third for the time a rise is counting.
    QColor ratingColor = Qt::white;
    QColor penalisedColor = QColor::fromRgbF(0.957f, 0.529f, 0.482f);
    QColor risenColor = QColor::fromRgbF(1, 0.79f, 0.24f);
    QColor restingColor = Qt::white; // of this card's rating
    CardPicture picture;
    // The emblem loads are started without being awaited, so their handles have to live here,
    // longer than the call that began them.
    ImageLoadHandleSet emblems;
    // Empty until the first header, as the pool needs the template and container, which are not
    // set yet when the view is constructed.
    std::optional<Pool<SquadPositionElement>> positions;
    // Starts as an empty sequence, because the first RenderHeader kills it before any rise has
    // been made.
    Sequence ratingRise = Sequence::None();
    Subscriptions clicks;
};
