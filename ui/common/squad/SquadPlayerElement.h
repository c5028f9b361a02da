#pragma once

#include "engine/elements/DragElement.h"
#include "engine/elements/RingElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/pool/Pool.h"
#include "foundation/widgets/DirectionalDragGate.h"
#include "services/lineup/LineupModels.h"
#include "ui/common/EnergyBarPalette.h"
#include "ui/common/SquadPositionElement.h"
#include "ui/common/squad/CardDragArea.h"
#include "ui/common/squad/CardPicture.h"
#include "ui/common/squad/EnergyBarElement.h"
#include "ui/common/squad/LiftedFace.h"

/// What the cards say besides name and rating.
enum class SquadCardDisplayMode
{
    Energy = 0,
    Level = 1,
    None = 2,
};

/// The place of a card while nobody stands there.
class SquadPlayerHolder : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, positionText)
public:
    explicit SquadPlayerHolder(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Setup(PositionCode code);
    void SetLabelVisible(bool value) { positionText->SetActive(value); }
};

/// A player's card in the squad, on the pitch or on the bench, with all its marks. The element itself never leaves its
/// place: only its face follows a finger, and flies home when nobody takes it.
class SquadPlayerElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(DragElement, button)
    ELEMENT(QQuickItem, cardRoot) // the face: all that leaves with the finger
    ELEMENT(SquadPlayerHolder, holder)
    ELEMENT(VisualElement, draggingRoot)
    ELEMENT(BannerAssetView, bannerAssetView)
    ELEMENT(ImageElement, playerImage)
    ELEMENT(ImageElement, selectionHighlight)
    ELEMENT(TextElement, nameTxt)
    ELEMENT(TextElement, ratingTxt)
    ELEMENT(VisualElement, captainBadge)
    ELEMENT(VisualElement, upgradeIcon)
    ELEMENT(VisualElement, newBadge)
    ELEMENT(EnergyBarElement, energyBar)
    ELEMENT(VisualElement, levelBadgeRoot)
    ELEMENT(TextElement, levelBadgeTxt)
    ELEMENT(RingElement, levelRingFill)
    ELEMENT(RingElement, levelRingDeltaFill)
    ELEMENT(VisualElement, levelRingBg)
    ELEMENT(ImageElement, levelGem) // takes the ring's place at the highest level
    ELEMENT(VisualElement, bannedIcon)
    ELEMENT(VisualElement, yellowCardIcon)
    ELEMENT(ImageElement, injuryIcon)
    ELEMENT(ImageElement, contractIcon)
    ELEMENT(VisualElement, subIcon)
    ELEMENT(VisualElement, playerPosRoot)
    ELEMENT(TextElement, playerPosTxt)
    ELEMENT(QQmlComponent, positionElementTemplate)
    ELEMENT(QQuickItem, positionIconsContainer)
    Q_PROPERTY(QColor ratingColor MEMBER ratingColor)
    Q_PROPERTY(QColor ratingOutOfPositionColor MEMBER ratingOutOfPositionColor)
    // What the template draws by.
    Q_PROPERTY(QPointF anchor READ Anchor NOTIFY anchorChanged)
    Q_PROPERTY(bool gliding READ IsGliding NOTIFY anchorChanged)
    Q_PROPERTY(bool fieldElement READ IsFieldElement NOTIFY looksChanged)
    Q_PROPERTY(bool outOfPosition READ IsOutOfPosition NOTIFY looksChanged)
    Q_PROPERTY(bool blocked READ IsBlocked NOTIFY looksChanged)
    Q_PROPERTY(int badgeCount READ BadgeCount NOTIFY looksChanged)
public:
    explicit SquadPlayerElement(QQuickItem* parent = nullptr);
    ~SquadPlayerElement() override;

    Event<int, SquadPlayerElement&> Clicked;
    Event<SquadPlayerElement&, const std::vector<PositionCode>&> DragBegan;
    Event<SquadPlayerElement&> DragFinished;

    /// With `fromAnchor` a card of the pitch glides from there to its place.
    void Setup(const SquadPlayerModel& player, const BannerAssetService& banners, bool isFieldElement,
               std::optional<QPointF> fromAnchor = {});
    /// As in `FormationSlot` on the pitch; on the bench, how many sit before him. The template puts the card there.
    void GlideTo(QPointF anchor, std::optional<QPointF> from);
    void SetDisplayMode(SquadCardDisplayMode mode);
    void SetSelected(bool value);
    /// While another card is in the hand: a slot that does not suit that player shows what it asks for.
    void SetDropHighlight(bool isValid);
    void ClearDropHighlight();
    /// While the other card is right above this one.
    void SetTargeted(bool value);

    /// Without an area the card stays where it is.
    void SetDragArea(ICardDragArea<SquadPlayerElement>* area) { dragArea = area; }
    /// The list around the card scrolls when the finger does not mean the card.
    void SetOwnerScrollRect(ScrollElement* scroll) { dragGate.SetOwnerScrollRect(scroll); }
    bool IsDragging() const { return isDragging; }
    /// Ends a drag without a drop, at once.
    void CancelActiveDrag();

    void PlayEntrance(double delay);
    void StopEntrance();
    void PlaySwapFeedback();
    /// The ring grows to where it stands, from what it was before a match.
    void PlayLevelGain(double fromFill, double delay);
    double LevelGainDuration() const { return levelGainGrow + levelGainHold + levelGainSettle; }
    void PlayEnergyLoss(int fromStamina, EnergyBand fromBand, double delay);
    void PlayBadgeReveal(double delay);
    void StopBadgeReveal();
    void SetInjuryPulse(bool enabled);
    void HidePositionMarker() { playerPosRoot->SetActive(false); }

    /// Banned, yellow card, injury, contract, substituted.
    std::vector<VisualElement*> Badges() const;
    std::vector<VisualElement*> ActiveBadges() const;
    bool HasBadges() const { return !ActiveBadges().empty(); }

    /// 0 before its first player.
    int CardId() const { return shown ? shown->CardId : 0; }
    PositionCode SlotPosition() const { return slotPosition; }
    bool IsFieldElement() const { return isFieldElement; }
    QPointF Anchor() const { return anchor; }

    /// He could not play the next match from where he is.
    static bool BlocksMatch(const SquadPlayerModel& player, bool isFieldElement);
    static QString GemOutlineUrl(const SquadPlayerModel& player, const BannerAssetService& banners);
    static double ProgressFillFor(const std::optional<SquadCardProgression>& progression);

Q_SIGNALS:
    void anchorChanged();
    void looksChanged();

protected:
    void OnCreated() override;

private:
    static constexpr double levelGainGrow = 0.35;
    static constexpr double levelGainHold = 0.25;
    static constexpr double levelGainSettle = 0.15;

    bool IsGliding() const { return isGliding; }
    bool IsOutOfPosition() const { return outOfPosition; }
    bool IsBlocked() const { return blocked; }
    int BadgeCount() const { return int(ActiveBadges().size()); }
    void SetAnchor(QPointF value);
    void RenderCondition(const SquadPlayerModel& player, const BannerAssetService& banners);
    void RenderLevelRing(const SquadPlayerModel& player, const BannerAssetService& banners);
    void RenderPositions(const std::vector<PositionCode>& positions);
    void ApplyDisplayMode();
    void ApplySelection();
    void ApplyInjuryPulse();
    void ShowEnergy(double value, const QColor& color);

    void OnDrag(const PointerDragPointer& pointer);
    void OnDragEnded(const PointerDragPointer& pointer);
    void BeginCardDrag(const PointerDragPointer& pointer);
    void EndCardDrag(const PointerDragPointer& pointer);
    void BringFaceHome();

    QColor ratingColor = Qt::white;
    QColor ratingOutOfPositionColor = QColor::fromRgbF(0.957f, 0.529f, 0.482f);
    const EnergyBarPalette energyPalette;

    std::optional<SquadPlayerModel> shown;
    PositionCode slotPosition = PositionCode::GK;
    bool isFieldElement = false;
    bool outOfPosition = false;
    bool blocked = false;
    bool isSelected = false;
    SquadCardDisplayMode displayMode = SquadCardDisplayMode::Energy;
    bool ringComplete = false;
    double ringEndFill = 0;
    double energyEndValue = 1;
    QColor energyEndColor;
    bool injuryPulseEnabled = false;

    QPointF anchor;
    bool isGliding = false;
    Tween gliding;
    Tween punch;
    Tween targeted;
    Tween injuryPulse;
    Sequence entrance = Sequence::None();
    Sequence levelGain = Sequence::None();
    Sequence energyLoss = Sequence::None();
    Sequence badgeReveal = Sequence::None();

    ICardDragArea<SquadPlayerElement>* dragArea = nullptr;
    DirectionalDragGate dragGate{2, 1.2};
    bool isDragging = false;
    LiftedFace liftedFace{*this};

    std::optional<Pool<SquadPositionElement>> positionPool;
    CardPicture picture;
    ImageLoadHandle gemLoad;
    Subscriptions links;
};
