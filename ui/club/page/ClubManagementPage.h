/*
 * Declares the club's home page, split into a view that paints and a presenter that holds the
 * services and decides what to paint. Most of the view's setters take ready text, colours or
 * models. PickBestPlayers turns a squad snapshot into ClubBestPlayerModel values,
 * RenderBestPlayers takes them, and ClubBestPlayerElement is set up from one such model. The
 * banner assets travel along as an argument, since elements made by a template cannot be given
 * services when they are built.
 */
#pragma once

#include "doors/ClubPages.h"
#include "engine/tasks/Busy.h"
#include "flows/account/ClubPhone.h"
#include "foundation/device/Platform.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "server/accounts/PhoneNumber.h"
#include "services/cards/BannerAssets.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/SquadSnapshot.h"
#include "simulation/positions/PositionAffinityCalculator.h"
#include "ui/club/parts/ClubIdentityCard.h"
#include "ui/club/parts/TrophyGalleryRow.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/SquadPositionElement.h"

/// One of the club's stars.
struct ClubBestPlayerModel
{
    QString Name;
    QString PhotoUrl;
    // Without a value there is no banner to look up. That is kept apart from the number 0, so
    // check before reading it.
    std::optional<int> BannerAssetId;
    int Overall = 0;
    std::vector<PositionCode> Positions;
    int Rank = 0;
};

class ClubBestPlayerElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(BannerAssetView, banner)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, ratingText)
    ELEMENT(TextElement, rankText)
    ELEMENT(QQmlComponent, positionTemplate)
    ELEMENT(QQuickItem, positionContainer)
    Q_PROPERTY(QString defaultPlayerSprite MEMBER defaultPlayerSprite)
public:
    explicit ClubBestPlayerElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // Fills an element that the QML template has already made. Until this call it has no player.
    void Setup(const ClubBestPlayerModel& model, const BannerAssetService& bannerAssets);

private:
    // The leading colon makes this a Qt resource path. A template can replace it through the
    // property of the same name.
    QString defaultPlayerSprite = QStringLiteral(":/cards/player.svg");
    // Optional because a template and a container are assigned only after the constructor has run,
    // so no pool could be built there.
    std::optional<Pool<SquadPositionElement>> positions;
    ImageLoadHandle photoLoad;
};

class ClubManagementPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, guestPhonePanel)
    ELEMENT(VisualElement, registeredPhonePanel)
    ELEMENT(ButtonElement, linkPhoneButton)
    ELEMENT(TextElement, phoneNumberText)
    ELEMENT(ClubIdentityCard, identityCard)
    ELEMENT(TrophyGalleryRow, trophyGallery)
    ELEMENT(ImageElement, kitImage)
    ELEMENT(ImageElement, kitStrokeImage)
    ELEMENT(TextElement, matchesPlayedText)
    ELEMENT(TextElement, goalsScoredText)
    ELEMENT(TextElement, teamPowerRecordText)
    ELEMENT(TextElement, championshipsText)
    ELEMENT(QQuickItem, bestPlayersContainer)
    ELEMENT(QQmlComponent, bestPlayerTemplate)
    ELEMENT(ButtonElement, editTeamAccountButton)
    ELEMENT(ButtonElement, backButton)
public:
    // A dash rather than 0, so that a figure nobody knows is not read as a real zero.
    static inline const QString UNAVAILABLE_STAT = QStringLiteral("-");

    /// Empty: a guest's club.
    void SetPhoneNumber(const QString& phone);
    void SetKit(const QString& sprite);
    /// "#" is optional; what is no colour restores the template's.
    void SetKitColor(const QString& hex);
    void SetStats(const ClubStatsResponse& stats);
    // The counterpart of SetStats, which needs a whole response and so cannot express that none
    // came.
    void SetStatsUnavailable();
    void RenderBestPlayers(const std::vector<ClubBestPlayerModel>& players, const BannerAssetService& bannerAssets);

protected:
    // Reads the template's tint before a kit colour can replace it. The template must supply
    // kitStrokeImage, for it is used here unchecked.
    void OnCreated() override { defaultStrokeColor = kitStrokeImage->Tint(); }

private:
    // An invalid colour until OnCreated has run.
    QColor defaultStrokeColor;
    std::optional<Pool<ClubBestPlayerElement>> bestPlayers;
};

/// The club's home: who it is, what it has won, and its best men.
class ClubManagementPagePresenter : public Presenter<ClubManagementPageView, ClubManagementPageDataModel>
{
public:
    static inline const QString USER_ID_COPIED_MESSAGE = QStringLiteral("شناسه کاربری کپی شد");
    static constexpr std::size_t BEST_PLAYERS_COUNT = 4;

    // The members listed here are references, so a copy of this struct still points at the same
    // services, and they must outlive the presenter.
    struct Services : Everyday
    {
        GameStateMain& gameState;
        KitService& kits;
        LogoService& logos;
        TrophyService& trophies;
        ClubService& clubs;
        SquadSnapshotService& squad;
        const PositionAffinityCalculator& affinity;
        const BannerAssetService& bannerAssets;
        const PhoneNumberParser& phoneNumbers;
        IClubPhoneLinker& phoneLinker;
        BackKey& backKey;
        IPlatform& platform;
    };
    // Inside the brackets the name means the parameter, outside them the member.
    explicit ClubManagementPagePresenter(Services services) : services(services) {}

protected:
    void OnOpen() override;

private:
    void BindProfile(const CancellationToken& token);
    std::vector<ClubBestPlayerModel> PickBestPlayers(const SquadSnapshot& snapshot) const;
    QString ToDisplayNumber(const QString& number) const;
    void CopyUserId();
    // Takes nothing over from the caller, so it suits a plain button callback.
    Task<> LoadStatsAsync(Until closed);
    Task<> LinkPhoneAsync();

    Services services;
    Busy linking;
};
