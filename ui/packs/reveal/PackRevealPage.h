#pragma once

#include "engine/motion/Offset.h"
#include "engine/motion/Tween.h"
#include "engine/tasks/Busy.h"
#include "flows/packs/PackOpeningLauncher.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/SquadPositionElement.h"
#include "ui/common/rewards/RewardRow.h"
#include "ui/common/shop/PurchaseControl.h"

/// The seconds before a card is there, in light and music. Taps make them fewer.
class IPackShow
{
public:
    virtual ~IPackShow() = default;
    /// Ends when there is nothing more to see; as cancelled when its token fires or another card has been prepared.
    virtual Task<> PlayAsync(CancellationToken token) = 0;
    virtual void SkipCurrentStep() = 0;
    /// The card floats no more.
    virtual void StopIdle() = 0;
};

/// What every page has that reveals a pack's card: the card, or what the club got for one that it had already, and a
/// footer that slides in when the show is over. A page adds the show itself, and the emblems that take part in it.
class PackRevealPageView : public ViewBase
{
    Q_OBJECT
    ELEMENT(BannerAssetView, bannerAssetView)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, overallText)
    ELEMENT(ImageElement, cardNationalImage)
    ELEMENT(ImageElement, cardLeagueImage)
    ELEMENT(ImageElement, cardClubImage)
    ELEMENT(QQmlComponent, positionTemplate)
    ELEMENT(QQuickItem, positionsContainer)
    ELEMENT(RewardCurrencyElement, duplicateTokenReward)
    ELEMENT(GroupElement, footer)
    ELEMENT(ButtonElement, continueButton)
    ELEMENT(ButtonElement, oneMoreButton)
    ELEMENT(PurchaseControl, coin)
    ELEMENT(PurchaseControl, money)
    ELEMENT(ButtonElement, skipTapCatcher) // over everything, while the show runs
    Q_PROPERTY(QString defaultPlayerSprite MEMBER defaultPlayerSprite)
    Q_PROPERTY(QString defaultFlagSprite MEMBER defaultFlagSprite)
    Q_PROPERTY(QString defaultLeagueLogoSprite MEMBER defaultLeagueLogoSprite)
    Q_PROPERTY(QString defaultClubLogoSprite MEMBER defaultClubLogoSprite)
    Q_PROPERTY(double footerSlideDuration MEMBER footerSlideDuration)
public:
    explicit PackRevealPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<> ContinueClicked;
    Event<> OneMoreClicked;
    Event<> CoinRepurchaseClicked;
    Event<> MoneyRepurchaseClicked;
    Event<> ScreenTapped;

    void Render(const PlayerCardModel& card, const BannerAssetService& banners);
    void RenderDuplicate(CurrencyKey currency, int amount, const CurrencyCatalog& catalog);
    void SetFooterActive(bool active);
    void SetBackButtonActive(bool active) { continueButton->SetActive(active); }
    void SetOneMoreActive(bool active) { oneMoreButton->SetActive(active); }
    void SetSkipTapCatcherActive(bool active) { skipTapCatcher->SetActive(active); }

protected:
    void OnCreated() override;
    /// Fills the emblems of the show: call `SetFlag` and its sisters for each.
    virtual void RenderEmblems(const PlayerCardModel& card) = 0;
    void SetFlag(ImageElement* image, const QString& url);
    void SetLeagueLogo(ImageElement* image, const QString& url);
    void SetClubLogo(ImageElement* image, const QString& url);
    void SetImage(ImageElement* image, const QString& url, const QString& category, const QString& fallback);

private:
    /// What only some packs have.
    void HideOffers();

    QString defaultPlayerSprite = QStringLiteral(":/cards/player.svg");
    QString defaultFlagSprite = QStringLiteral(":/icons/flag.svg");
    QString defaultLeagueLogoSprite = QStringLiteral(":/icons/trophy.svg");
    QString defaultClubLogoSprite = QStringLiteral(":/club/logos/none.svg");
    double footerSlideDuration = 0.45;
    std::optional<Pool<SquadPositionElement>> positionPool;
    ImageLoadHandleSet imageLoads;
    Tween footerSlide;
    Subscriptions clicks;
};

struct PackRevealServices : Everyday
{
    BannerAssetService& banners;
    const CurrencyCatalog& currencies;
    BackKey& backKey;
    ShopProductPurchaser& purchaser;
    IPackOpeningLauncher& launcher;
    PacksService& packs;
};

/// Leads from the pack's answer to the next pack, or back to the others. A page derives from it, names its `ADDRESS`,
/// and prepares its show.
class PackRevealPagePresenter : public Presenter<PackRevealPageView, PackRevealDataModel>
{
public:
    static constexpr double SKIP_TAP_DEBOUNCE_SECONDS = 0.2;
    static constexpr double MUSIC_FADE_OUT_SECONDS = 0.3;
    static constexpr double AMBIENCE_FADE_OUT_SECONDS = 0.3;

protected:
    /// For the log: `tag` names the page ("[PackOpening] "), and `showName` who plays its show.
    PackRevealPagePresenter(const PackRevealServices& services, QString tag, QString showName)
        : services(services), tag(std::move(tag)), showName(std::move(showName))
    {
    }
    /// The card is drawn: draws the rest of the model, and sets the scene for it. Without a show the card is simply
    /// there.
    virtual IPackShow* PrepareShow() = 0;

    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

    const PackRevealServices services;

private:
    Task<> PlayRevealAsync(CancellationToken token);
    void ShowActions();
    void RefreshOneMore();
    void OnScreenTapped();
    Task<> LeaveAsync();
    Task<> OpenOneMoreAsync(CancellationToken token);
    Task<> PurchaseThenOpenAsync(Task<PurchaseOutcome> purchase, CancellationToken token);

    const QString tag;
    const QString showName;
    IPackShow* show = nullptr;
    bool isRevealPending = false;
    double lastSkipTapTime = -std::numeric_limits<double>::infinity();
    Busy moving;        // The page is being left, or the next pack opened: one of both is enough.
    Busy::Hold leaving; // until the next opening
};
