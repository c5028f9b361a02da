/*
 * Declares the view of the card-selling page, the pooled cell of its grid and the plain model that
 * a cell is filled from. The view takes ready-made models and numbers through its setters and
 * reports input through its events, so the caller keeps the selection and hands it back in
 * IsSelected. QML supplies the child elements and may override the colours, sprites and warm-up
 * count.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/ViewBase.h"
#include "services/currency/Currency.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/CategoryFilters.h"
#include "ui/common/PositionFilters.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/SquadPositionElement.h"

/// What one cell of the grid shows.
struct SellPlayerCardModel
{
    int InstanceId = 0;
    QString Name;
    QString PhotoUrl;
    // Without a value the cell falls back to a plain frame chosen by the card's tier.
    std::optional<int> BannerAssetId;
    // Counted with AdditionalActiveScore included. The tier is found by taking that part off
    // again: 85 with a score of 3 is looked up as 82.
    int Rating = 0;
    std::vector<PositionCode> PreferredPositions;
    int SellPrice = 0;
    bool IsNew = false;
    bool IsSelected = false;
    int AdditionalActiveScore = 0;
};

// One reusable cell of the grid. Setup may run many times on the same object for different cards,
// so whatever depends on the card has to be set there and not in OnCreated.
class SellPlayerCardElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(BannerAssetView, bannerView)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(TextElement, ratingText)
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, additionalOverallText)
    ELEMENT(ButtonElement, button)
    ELEMENT(VisualElement, selectionBorder)
    ELEMENT(VisualElement, checkBox)
    ELEMENT(VisualElement, newIndicator)
    ELEMENT(QQmlComponent, positionElement)
    ELEMENT(QQuickItem, positionIconsContainer)
    Q_PROPERTY(ImageElement* borderImage MEMBER borderImage)
    Q_PROPERTY(QString rareBorderSprite MEMBER rareBorderSprite)
    Q_PROPERTY(QString commonBorderSprite MEMBER commonBorderSprite)
    Q_PROPERTY(QString defaultPlayerSprite MEMBER defaultPlayerSprite)
public:
    using OnToggled = std::function<void(int instanceId)>;
    explicit SellPlayerCardElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(const SellPlayerCardModel& cell, const BannerAssetService& banners, OnToggled onSelectionToggled);
    // Changes the border and the check box together, without loading the rest of the card again.
    void SetSelected(bool value);

protected:
    void OnCreated() override;

private:
    void ShowBanner(const SellPlayerCardModel& cell, const BannerAssetService& banners);

    // Null unless QML sets it, unlike the elements listed through ELEMENT, so it is checked before
    // use.
    ImageElement* borderImage = nullptr;
    QString rareBorderSprite;
    QString commonBorderSprite;
    QString defaultPlayerSprite = QStringLiteral(":/cards/player.svg");
    int instanceId = 0;
    // Empty until the first Setup; a click before that is ignored.
    OnToggled onToggled;
    Subscription click;
    // Optional because the pool needs the template and container, which are not yet known when the
    // cell is constructed.
    std::optional<Pool<SquadPositionElement>> positions;
    ImageLoadHandle photoLoad;
};

class SellPlayersPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, capCounterText)
    ELEMENT(QQmlComponent, cellTemplate)
    ELEMENT(QQuickItem, gridContainer)
    ELEMENT(ScrollElement, gridScroll)
    ELEMENT(TextElement, emptyHint)
    ELEMENT(RetryOffer, retry)
    ELEMENT(CategoryFilters, categoryFilters)
    ELEMENT(PositionFilters, positionFilters)
    ELEMENT(VisualElement, sellBar)
    ELEMENT(ButtonElement, sellButton)
    ELEMENT(ImageElement, totalIcon)
    ELEMENT(TextElement, totalText)
    ELEMENT(VisualElement, confirmBar)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(ButtonElement, backButton)
    Q_PROPERTY(QColor capNormalColor MEMBER capNormalColor)
    Q_PROPERTY(QColor capFullColor MEMBER capFullColor)
    Q_PROPERTY(int gridWarmCount MEMBER gridWarmCount)
    Q_PROPERTY(int cardCount READ CardCount NOTIFY cardCountChanged)
public:
    /// How near to its end, as a share of the way, the grid counts as scrolled through.
    static constexpr double BOTTOM_THRESHOLD = 0.05;

    explicit SellPlayersPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // Carries the instance id of the clicked card. The cell does not change its own look on a
    // click; that takes SetSelected or a new render.
    Event<int> SelectionToggled;
    // Can be raised many times in a row while the grid stays near its end.
    Event<> ReachedBottom;
    // Comes from the sell bar, whereas SellConfirmed and SellCancelled come from the bar that
    // SetConfirmingSell(true) brings up.
    Event<> SellClicked;
    Event<> SellConfirmed;
    Event<> SellCancelled;
    Event<> BackClicked;

    void SetCapCounter(int owned, int max);
    // Takes the cells away, scrolls back to the top and hides both the empty hint and the retry
    // offer.
    void ClearGrid();
    // Shows exactly this list in place of the last one, so further pages must come together with
    // the cards already shown. The scroll position is left alone.
    void RenderGrid(const std::vector<SellPlayerCardModel>& cells, const BannerAssetService& banners);
    /// The button shows what the selected cards bring.
    void SetSellBar(int count, qint64 total, const CurrencyCatalog& currencies);
    void SetConfirmingSell(bool value);
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

Q_SIGNALS:
    void cardCountChanged();

protected:
    void OnCreated() override;

private:
    void OnScrolled();
    int CardCount() const { return cardCount; }
    Pool<SellPlayerCardElement>& Cells();

    QColor capNormalColor = Qt::white;
    QColor capFullColor = QColor::fromRgbF(0.9f, 0.25f, 0.25f);
    // How many cells PrewarmAsync asks for; a default that QML can replace.
    int gridWarmCount = 20;
    // Read by QML through the cardCount property. RenderGrid writes it; ClearGrid leaves it as it
    // was.
    int cardCount = 0;
    std::optional<Pool<SellPlayerCardElement>> cellPool;
    Subscriptions links;
};
