/*
 * Draws one player's card from a model and turns finger gestures and match results into motion.
 * Setup is the way in: it moves the card to its place, then redraws the marks unless nothing has
 * changed. The redraw also stores the end values for ring and energy that PlayLevelGain and
 * PlayEnergyLoss run towards, so those belong after Setup. A drag passes through the gate, which
 * tells scrolling from lifting; once lifted, the face travels in the drag area's layer while the
 * element and its holder stay behind. Several motions write the same scale, so they stop one
 * another before they start.
 */
#include "ui/common/squad/SquadPlayerElement.h"

#include "engine/log/EnumName.h"
#include "foundation/images/AssetCategories.h"
#include "services/formation/FormationService.h"

#include <cmath>

namespace {
const QColor selectedColor = QColor::fromRgbF(0.25f, 1, 0.25f, 0.8f);
const QColor restingColor = QColor::fromRgbF(1, 1, 1, 0.12f);
const QColor dragColor = QColor::fromRgbF(0.35f, 0.9f, 1, 0.9f);
const QColor ringProgressColor = QColor::fromRgbF(0.16f, 0.78f, 0.96f);
const QColor ringCompleteColor = QColor::fromRgbF(1, 0.79f, 0.24f);
const QColor ringHeldColor = QColor::fromRgbF(0.55f, 0.39f, 0.56f);

constexpr double transitionDuration = 0.3;
constexpr double entranceDuration = 0.2;
constexpr double entranceStartScale = 0.9;
constexpr double entranceOvershoot = 1.1;
constexpr double energyLossDuration = 0.6;
constexpr double swapPunchDuration = 0.25;
constexpr double swapPunchAmplitude = 0.1;
constexpr double targetScale = 1.06;
constexpr double targetDuration = 0.1;
constexpr double injuryPulseScale = 1.12;
constexpr double injuryPulseDuration = 0.7;
constexpr double badgeRevealDuration = 0.3;
constexpr double badgeRevealStagger = 0.08;
constexpr double badgeRevealOvershoot = 2.5;

// The curve leaves 0, reaches 1.5 at three tenths of the way and ends at 0, so whatever it drives
// comes back to where it began.
const Ease& SwapPunch()
{
    static const Ease curve = Ease::Keys({{0, 0}, {0.3, 1.5}, {1, 0}});
    return curve;
}
// 75 gives 0.75, while 130 is held at 1 and -5 at 0, so the bar gets no value outside its range.
double PartOf(int percent)
{
    return std::clamp(percent / 100.0, 0.0, 1.0);
}
}

void SquadPlayerHolder::Setup(PositionCode code)
{
    positionText->SetText(EnumName(code));
}

SquadPlayerElement::SquadPlayerElement(QQuickItem* parent) : VisualElement(parent) {}

SquadPlayerElement::~SquadPlayerElement()
{
    // The tweens hold callbacks that capture this card, so they are ended before its members go.
    for (Tween* tween : std::initializer_list<Tween*>{&gliding, &punch, &targeted, &injuryPulse, &entrance, &levelGain,
                                                      &energyLoss, &badgeReveal})
        tween->Kill();
}

void SquadPlayerElement::OnCreated()
{
    holder->SetActive(false);
    draggingRoot->SetActive(false);
    ApplySelection();
    // The id is read at the tap, not at subscription, because one element shows different players
    // over time.
    links += button->Clicked.Subscribe([this] { Clicked.Raise(CardId(), *this); });
    links += button->DragPrepared.Subscribe([this](const PointerDragPointer&) { dragGate.Reset(); });
    // Both events lead to the same handler: the gate may decide for the card only some moves after
    // the drag began, and the lift happens then.
    links += button->DragBegan.Subscribe([this](const PointerDragPointer& pointer) { OnDrag(pointer); });
    links += button->Dragged.Subscribe([this](const PointerDragPointer& pointer) { OnDrag(pointer); });
    links += button->DragEnded.Subscribe([this](const PointerDragPointer& pointer) { OnDragEnded(pointer); });
}

// An expired contract counts only on the pitch, so the same player is not blocked on the bench. A
// ban or a severe injury blocks him in both places; a lesser injury does not.
bool SquadPlayerElement::BlocksMatch(const SquadPlayerModel& player, bool isFieldElement)
{
    return player.IsBanned || player.InjuryLevel == PlayerInjuryLevel::Severe ||
           (isFieldElement && player.Contract == ContractStatus::Expired);
}

// A player without a banner and an id the service does not know both end in a null string.
QString SquadPlayerElement::GemOutlineUrl(const SquadPlayerModel& player, const BannerAssetService& banners)
{
    const BannerAssetModel* banner = player.BannerAssetId ? banners.GetById(*player.BannerAssetId) : nullptr;
    return banner ? banner->SmallGemOutlineUrl : QString();
}

double SquadPlayerElement::ProgressFillFor(const std::optional<SquadCardProgression>& progression)
{
    // No progression, or a threshold below 1, gives an empty ring and keeps the division below
    // away from zero.
    if (!progression || progression->NextXpThreshold < 1)
        return 0;
    // The cast comes before the division, so 30 of 120 gives 0.25; 150 of 120 would give 1.25 and
    // is held at 1.
    return std::clamp(double(progression->Xp) / progression->NextXpThreshold, 0.0, 1.0);
}

void SquadPlayerElement::Setup(const SquadPlayerModel& player, const BannerAssetService& banners, bool onField,
                               std::optional<QPointF> fromAnchor)
{
    // This has to come before `shown` changes, since CardId() reads the previous player from it.
    if (CardId() != player.CardId)
        StopEntrance(); // Of the one before.
    // The face may still be flying home from an earlier drag, or have just been dropped:
    // EndCardDrag clears isDragging before TryDrop, so a redraw from within the drop puts the face
    // back here. A face still in the hand is left alone.
    if (liftedFace.IsAway() && !isDragging)
        BringFaceHome();
    // Placed ahead of the early return, so a card whose data is unchanged still glides from where
    // it was seen.
    if (onField)
        GlideTo({player.NormalizedX, player.NormalizedY}, fromAnchor);
    // The same data is not enough to skip the redraw: moving between pitch and bench changes the
    // marks, and a picture that is not whole gets another try.
    if (shown == player && isFieldElement == onField && picture.IsWhole())
        return;
    isFieldElement = onField;
    slotPosition = player.Position;
    // Set before RenderPositions, which passes it on to the chips. A bench card is not out of
    // position whatever its slot says.
    outOfPosition = onField && FormationService::IsOutOfPreferredPosition(player.Position, player.PreferredPositions);
    blocked = BlocksMatch(player, onField);
    if (onField)
        holder->Setup(player.Position);
    picture.Render({player.ImageUrl, player.BannerAssetId, player.AdjustedOverall + player.PointsLoss, blocked,
                    player.ReadyToUpgrade},
                   banners, playerImage, bannerAssetView);
    nameTxt->SetText(player.Name);
    ratingTxt->SetText(QString::number(player.OverallRating));
    ratingTxt->SetColor(outOfPosition ? ratingOutOfPositionColor : ratingColor);
    // Stored before RenderCondition, because ApplyDisplayMode reads ReadyToUpgrade from `shown`.
    shown = player;
    RenderCondition(player, banners);
    captainBadge->SetActive(player.IsCaptain);
    newBadge->SetActive(!onField && player.IsNew);
    RenderPositions(player.PreferredPositions);
    playerPosRoot->SetActive(onField);
    playerPosTxt->SetText(EnumName(player.Position));
    Q_EMIT looksChanged();
}

void SquadPlayerElement::RenderPositions(const std::vector<PositionCode>& positions)
{
    if (!positionPool)
        positionPool.emplace(positionElementTemplate, 0, positionIconsContainer);
    // All chips go back first and are then asked for again, so a player with fewer positions than
    // the last one leaves no stale chips behind.
    positionPool->DeactivateAllItems();
    for (const PositionCode position : positions)
        if (SquadPositionElement* chip = positionPool->RequestActive())
            chip->Setup(position, outOfPosition);
}

void SquadPlayerElement::RenderCondition(const SquadPlayerModel& player, const BannerAssetService& banners)
{
    // Running motions end before the final values are written; otherwise their next step would
    // overwrite the energy bar or the badges' scale.
    StopBadgeReveal();
    energyLoss.Kill();
    // Kept for PlayEnergyLoss, which falls to this value and colour.
    energyEndValue = PartOf(player.Stamina);
    energyEndColor = energyPalette.ColorFor(player.EnergyBand);
    ShowEnergy(energyEndValue, energyEndColor);
    RenderLevelRing(player, banners);
    bannedIcon->SetActive(player.IsBanned);
    yellowCardIcon->SetActive(player.HasYellowCard);
    injuryIcon->SetActive(player.InjuryLevel != PlayerInjuryLevel::None);
    injuryIcon->SetSource(player.InjuryLevel == PlayerInjuryLevel::Severe ? QStringLiteral(":/squad/injury-severe.svg")
                                                                          : QStringLiteral(":/squad/injury-minor.svg"));
    contractIcon->SetActive(player.Contract != ContractStatus::Ok);
    contractIcon->SetSource(player.Contract == ContractStatus::Expired
                                ? QStringLiteral(":/squad/contract-expired.svg")
                                : QStringLiteral(":/squad/contract-expiring.svg"));
    subIcon->SetActive(player.WasSubstituted);
    // Comes after the injury icon is switched on or off, as the pulse runs only on an active icon.
    ApplyInjuryPulse();
    ApplyDisplayMode();
}

void SquadPlayerElement::RenderLevelRing(const SquadPlayerModel& player, const BannerAssetService& banners)
{
    const std::optional<SquadCardProgression>& progression = player.Progression;
    levelBadgeTxt->SetText(QString::number(progression ? progression->Rank : 0));
    // A gem still loading for the previous player must not appear on this card.
    gemLoad.Cancel();
    levelGain.Kill();
    const bool isHighest = progression && progression->IsMaxRank;
    // A card ready for its upgrade shows a full ring too, whatever its experience says, but only
    // the highest rank swaps the ring for the gem.
    ringComplete = isHighest || player.ReadyToUpgrade;
    ringEndFill = ringComplete ? 1 : ProgressFillFor(progression);
    levelRingDeltaFill->SetValue(0);
    levelRingBg->SetActive(!isHighest);
    levelRingFill->SetActive(!isHighest);
    levelRingFill->SetTint(ringComplete ? ringCompleteColor : ringProgressColor);
    levelRingFill->SetValue(ringEndFill);
    levelGem->SetActive(isHighest);
    if (isHighest)
        Forget(gemLoad.Load(levelGem, GemOutlineUrl(player, banners), AssetCategories::Banners,
                            QStringLiteral(":/squad/level-top.svg")));
}

void SquadPlayerElement::ShowEnergy(double value, const QColor& color)
{
    energyBar->SetValue(value);
    energyBar->SetColor(color);
}

void SquadPlayerElement::SetDisplayMode(SquadCardDisplayMode mode)
{
    displayMode = mode;
    ApplyDisplayMode();
}

void SquadPlayerElement::ApplyDisplayMode()
{
    energyBar->SetActive(displayMode == SquadCardDisplayMode::Energy);
    levelBadgeRoot->SetActive(displayMode == SquadCardDisplayMode::Level);
    // `shown` is still empty before the first Setup, so it is tested before it is read. In the
    // mode None all three marks are hidden.
    upgradeIcon->SetActive(displayMode == SquadCardDisplayMode::Level && shown && shown->ReadyToUpgrade);
}

void SquadPlayerElement::SetSelected(bool value)
{
    isSelected = value;
    ApplySelection();
}

void SquadPlayerElement::ApplySelection()
{
    // Dragging wins over selection, so a selected card shows the drag colour until it is let go.
    // Callers change the flags first and then call this.
    selectionHighlight->SetTint(isDragging ? dragColor : isSelected ? selectedColor : restingColor);
}

void SquadPlayerElement::SetDropHighlight(bool isValid)
{
    // A fitting slot keeps its face; only an unfitting one gives way to the holder with its
    // position label.
    if (isValid)
        return;
    cardRoot->setVisible(false);
    holder->SetActive(true);
}

void SquadPlayerElement::ClearDropHighlight()
{
    SetTargeted(false);
    // While the face is in the hand or flying home, the holder marks the empty place.
    // BringFaceHome clears it later.
    if (liftedFace.IsAway())
        return;
    holder->SetActive(false);
    cardRoot->setVisible(true);
    ApplySelection();
}

void SquadPlayerElement::SetTargeted(bool value)
{
    const double goal = value ? targetScale : 1;
    // Being at the goal is not enough: a running tween may be just passing through that scale on
    // its way elsewhere.
    if (scale() == goal && !targeted.IsRunning())
        return;
    targeted.Kill();
    targeted = Tween::Scale(this, goal, targetDuration).SetEase(QEasingCurve::OutCubic);
}

void SquadPlayerElement::SetAnchor(QPointF value)
{
    anchor = value;
    // The `gliding` property shares this signal, so isGliding has to be right before SetAnchor is
    // called.
    Q_EMIT anchorChanged();
}

void SquadPlayerElement::GlideTo(QPointF goal, std::optional<QPointF> from)
{
    // Without a starting point the way is zero, and the card is simply set down at its goal.
    const QPointF way = goal - from.value_or(goal);
    gliding.Kill();
    // The squared length is compared, so the limit is a distance of 0.01. From 0.50 to 0.505 gives
    // 0.000025 and a jump; from 0.50 to 0.52 gives 0.0004 and a glide.
    isGliding = QPointF::dotProduct(way, way) > 0.0001;
    if (!isGliding)
        return SetAnchor(goal);
    SetAnchor(*from);
    gliding = Tween::Value<QPointF>(*from, goal, transitionDuration, [this](const QPointF& now) { SetAnchor(now); })
                  .SetEase(QEasingCurve::OutCubic)
                  .OnComplete([this, goal] {
                      // Cleared first, so the signal from SetAnchor already reports the glide as
                      // over.
                      isGliding = false;
                      SetAnchor(goal);
                  })
                  .SetLink(this);
}

// A finger

void SquadPlayerElement::OnDrag(const PointerDragPointer& pointer)
{
    if (!dragArea)
        return;
    switch (dragGate.Evaluate(pointer))
    {
    case DirectionalDragGate::Verdict::Undecided:
        break;
    case DirectionalDragGate::Verdict::Scroll:
        dragGate.Drag(pointer);
        break;
    case DirectionalDragGate::Verdict::Card:
        // The verdict for the card comes with every further move too, but the lift must happen
        // once.
        if (!isDragging)
            BeginCardDrag(pointer);
        liftedFace.MoveTo(pointer->Position);
        dragArea->DragOver(*this, pointer->Position);
    }
}

void SquadPlayerElement::OnDragEnded(const PointerDragPointer& pointer)
{
    // Read before EndDrag closes the gesture in the gate.
    const DirectionalDragGate::Verdict verdict = dragGate.Current();
    dragGate.EndDrag(pointer);
    if (isDragging)
        EndCardDrag(pointer);
    else if (verdict == DirectionalDragGate::Verdict::Undecided && !pointer->IsTaken)
        Clicked.Raise(CardId(), *this); // The finger only trembled.
}

void SquadPlayerElement::BeginCardDrag(const PointerDragPointer& pointer)
{
    // The entrance stops first, so the face is not lifted from a half-faded, shrunken card.
    StopEntrance();
    isDragging = true;
    draggingRoot->SetActive(true);
    ApplySelection();
    liftedFace.Lift(cardRoot, dragArea->DragRoot(), pointer->Position);
    // The player's own empty place shows no position label, unlike a slot that refuses him.
    holder->SetLabelVisible(false);
    holder->SetActive(true);
    // Raised last, when the card is fully in its dragged state, so listeners may already ask or
    // cancel it.
    DragBegan.Raise(*this, shown ? shown->PreferredPositions : std::vector<PositionCode>());
}

void SquadPlayerElement::EndCardDrag(const PointerDragPointer& pointer)
{
    isDragging = false;
    draggingRoot->SetActive(false);
    ApplySelection();
    // TryDrop and the listeners of DragFinished may lead to this card being deleted, so nothing of
    // it is touched afterwards without asking `self`.
    const QPointer<SquadPlayerElement> self = this;
    // A pointer taken by something else is not offered to the area; the face then flies home.
    const bool isTaken = !pointer->IsTaken && dragArea->TryDrop(*this, pointer->Position);
    if (!self)
        return;
    // Whoever took it has drawn it where it belongs now.
    if (isTaken)
        BringFaceHome();
    else
        liftedFace.FlyHome([this] { BringFaceHome(); });
    DragFinished.Raise(*this);
    // A lift that ended close to its start counts as a tap. A way of (3, 4) measures 5, and that
    // is compared with the drag threshold.
    const QPointF way = pointer->Way();
    if (self && !isTaken && !pointer->IsTaken && std::hypot(way.x(), way.y()) <= PointerDrag::Threshold())
        Clicked.Raise(CardId(), *this);
}

void SquadPlayerElement::BringFaceHome()
{
    liftedFace.PutBack();
    holder->SetActive(false);
    // The label was hidden for the drag and must return, since SetDropHighlight relies on it to
    // show the slot's position.
    holder->SetLabelVisible(true);
}

void SquadPlayerElement::CancelActiveDrag()
{
    // The flag is cleared before any listener hears of it. A face merely flying home is put back
    // as well, but then DragFinished is not raised a second time.
    const bool wasDragging = std::exchange(isDragging, false);
    if (liftedFace.IsAway())
        BringFaceHome();
    if (!wasDragging)
        return;
    draggingRoot->SetActive(false);
    ApplySelection();
    DragFinished.Raise(*this);
}

// Motions

void SquadPlayerElement::PlayEntrance(double delay)
{
    entrance.Kill();
    // Hidden and shrunk at once rather than when the tween starts, so the card is not seen during
    // its delay.
    setOpacity(0);
    setScale(entranceStartScale);
    entrance = Sequence();
    entrance.Insert(delay, Tween::Opacity(this, 1, entranceDuration))
        .Insert(delay, Tween::Scale(this, 1, entranceDuration).SetEase(Ease::OutBack(entranceOvershoot)))
        .SetLink(this);
}

void SquadPlayerElement::StopEntrance()
{
    if (!entrance.IsRunning())
        return;
    // Killing leaves opacity and scale wherever they were, so both are set to their end values by
    // hand.
    entrance.Kill();
    setOpacity(1);
    setScale(1);
}

void SquadPlayerElement::PlaySwapFeedback()
{
    // Both tweens write the scale of the whole card and would fight over it.
    punch.Kill();
    targeted.Kill();
    // Time runs evenly and the curve gives the shape: at part 0.3 the scale is 1 + 0.1 * 1.5 =
    // 1.15, and at the end it is 1 again.
    punch = Tween::Float(0, 1, swapPunchDuration,
                         [this](double part) { setScale(1 + swapPunchAmplitude * SwapPunch().At(part)); })
                .SetEase(QEasingCurve::Linear)
                .SetLink(this);
}

void SquadPlayerElement::PlayLevelGain(double fromFill, double delay)
{
    levelGain.Kill();
    // A full ring has nothing to gain, and a start at or above the end is no growth; the ring
    // stays as Setup drew it.
    if (ringComplete || fromFill >= ringEndFill)
        return;
    const auto setRing = [this](double value) { levelRingFill->SetValue(value); };
    const auto setGain = [this](double value) { levelRingDeltaFill->SetValue(value); };
    setRing(fromFill);
    levelRingFill->SetTint(ringHeldColor);
    setGain(fromFill);
    levelGain = Sequence();
    // From 0.2 to 0.6, the ring waits at 0.2 while the gain runs ahead to 0.6 and holds; then the
    // ring follows to 0.6 and takes its usual colour, and the gain is emptied. After the delay
    // this lasts 0.35 + 0.25 + 0.15 = 0.75, the sum LevelGainDuration reports.
    levelGain.AppendInterval(delay)
        .Append(Tween::Float(fromFill, ringEndFill, levelGainGrow, setGain).SetEase(QEasingCurve::OutExpo))
        .AppendInterval(levelGainHold)
        .Append(Tween::Float(fromFill, ringEndFill, levelGainSettle, setRing))
        .Join(Tween::Color(levelRingFill, ringProgressColor, levelGainSettle, "tint"))
        .AppendCallback([setGain] { setGain(0); })
        .SetLink(this);
}

void SquadPlayerElement::PlayEnergyLoss(int fromStamina, EnergyBand fromBand, double delay)
{
    energyLoss.Kill();
    const double from = PartOf(fromStamina);
    // Only a loss is played: from 80 to 65 the bar falls from 0.8 to 0.65, while from 60 to 65
    // nothing moves.
    if (energyEndValue >= from)
        return;
    // The old state is shown at once, so it also stands through the delay.
    ShowEnergy(from, energyPalette.ColorFor(fromBand));
    energyLoss = Sequence();
    energyLoss.AppendInterval(delay)
        .Append(
            Tween::Float(from, energyEndValue, energyLossDuration, [this](double value) { energyBar->SetValue(value); })
                .SetEase(QEasingCurve::OutCubic))
        .Join(Tween::Color(energyBar, energyEndColor, energyLossDuration))
        .SetLink(this);
}

std::vector<VisualElement*> SquadPlayerElement::Badges() const
{
    return {bannedIcon, yellowCardIcon, injuryIcon, contractIcon, subIcon};
}

std::vector<VisualElement*> SquadPlayerElement::ActiveBadges() const
{
    std::vector<VisualElement*> active = Badges();
    std::erase_if(active, [](const VisualElement* badge) { return !badge->IsActive(); });
    return active;
}

void SquadPlayerElement::PlayBadgeReveal(double delay)
{
    StopBadgeReveal();
    const std::vector<VisualElement*> badges = ActiveBadges();
    if (badges.empty())
        return;
    // The pulse scales the injury icon as well, so it rests until the reveal completes.
    injuryPulse.Kill();
    badgeReveal = Sequence();
    // Each badge starts 0.08 after the one before: with a delay of 0.5, three badges begin at 0.5,
    // 0.58 and 0.66. Hidden badges take no turn.
    for (double at = delay; VisualElement * badge : badges)
    {
        badge->setScale(0);
        badgeReveal.Insert(at, Tween::Scale(badge, 1, badgeRevealDuration).SetEase(Ease::OutBack(badgeRevealOvershoot)))
            .Insert(at + badgeRevealDuration, Tween::PunchScale(badge, 0.25, 0.3, {.vibration = 6, .elasticity = 0.5}));
        at += badgeRevealStagger;
    }
    badgeReveal.OnComplete([this] { ApplyInjuryPulse(); }).SetLink(this);
}

void SquadPlayerElement::StopBadgeReveal()
{
    if (!badgeReveal.IsRunning())
        return;
    badgeReveal.Kill();
    // Goes through hidden badges too, so that none keeps a scale near zero and is invisible when
    // switched on later.
    for (VisualElement* badge : Badges())
        badge->setScale(1);
}

void SquadPlayerElement::SetInjuryPulse(bool enabled)
{
    injuryPulseEnabled = enabled;
    ApplyInjuryPulse();
}

void SquadPlayerElement::ApplyInjuryPulse()
{
    injuryPulse.Kill();
    // A killed pulse can stop in mid-swing, so the icon returns to its own size even when no new
    // pulse follows.
    injuryIcon->setScale(1);
    if (injuryPulseEnabled && injuryIcon->IsActive())
        injuryPulse = Tween::Scale(injuryIcon, injuryPulseScale, injuryPulseDuration)
                          .SetEase(QEasingCurve::InOutSine)
                          .SetLoops(0, LoopKind::BackAndForth)
                          .SetLink(this);
}
