/*
 * Shows one player's card and lets it be tapped, picked up, carried and dropped, with a ring that
 * fills while the pointer is held. Pointer events go to `holdToDragGate` first, and only what it
 * does not claim moves the card. `isDragging` marks a live drag, whereas the lifted face can be
 * away longer, because it still flies home after a failed drop. A drag that has begun ends in
 * OnDragEnded or CancelActiveDrag, and whichever clears the flag first does the finishing.
 */
#include "ui/squad/editor/SquadEditorPlayerCard.h"

#include "engine/log/EnumName.h"
#include "engine/text/Isolate.h"
#include "services/formation/FormationService.h"

#include <cmath>

namespace {
constexpr double dropHighlightScale = 1.1;
constexpr double dropHighlightDuration = 0.25;
constexpr double dimmedOpacity = 0.5;
}

void HoldIndicator::Follow(PointerDragPointer pointer, double seconds)
{
    // An earlier filling may still run, and two of them would fight over the ring.
    filling.Kill();
    SetActive(true);
    filling = Tween::Float(0, 1, seconds,
                           [this, pointer](double part) {
                               // Checked at each step, so the ring vanishes as soon as the pointer
                               // is let go or a drag starts.
                               if (!pointer->IsPressing || pointer->IsDragging)
                                   return Dismiss();
                               ring->SetValue(part);
                               // Puts the middle of the ring on the pointer. With the pointer at
                               // (200, 100) in the parent and a size of 60 by 60, the corner lands
                               // at (170, 70).
                               setPosition(parentItem()->mapFromScene(pointer->Position) -
                                           QPointF(width() / 2, height() / 2));
                           })
                  .SetEase(QEasingCurve::Linear)
                  .SetLink(this);
}

void HoldIndicator::Dismiss()
{
    filling.Kill();
    SetActive(false);
}

void SquadEditorPlayerCardElement::OnCreated()
{
    placeholder->SetActive(false);
    draggingRoot->SetActive(false);
    // The callback and the id are read at the time of the click, since the pool reuses this card
    // for other players.
    links += button->Clicked.Subscribe([this] {
        if (onClicked)
            onClicked(CardId());
    });
    links += button->DragPrepared.Subscribe([this](const PointerDragPointer& pointer) {
        holdToDragGate.OnInitializePotentialDrag(pointer);
        if (holdIndicator)
            holdIndicator->Follow(pointer, holdBeforeDragMs / 1000);
    });
    links +=
        holdToDragGate.DragAutoStarted.Subscribe([this](const PointerDragPointer& pointer) { BeginCardDrag(pointer); });
    // If the gate claims the start, the drag begins through DragAutoStarted instead. Both routes
    // end in BeginCardDrag, which ignores the second one.
    links += button->DragBegan.Subscribe([this](const PointerDragPointer& pointer) {
        if (!holdToDragGate.TryBeginDrag(pointer))
            BeginCardDrag(pointer);
    });
    links += button->Dragged.Subscribe([this](const PointerDragPointer& pointer) { OnDrag(pointer); });
    links += button->DragEnded.Subscribe([this](const PointerDragPointer& pointer) { OnDragEnded(pointer); });
    links += button->Released.Subscribe([this] { holdToDragGate.CancelHold(); });
}

void SquadEditorPlayerCardElement::Setup(const SquadEditorPlayerCardModel& model, const BannerAssetService& banners,
                                         OnClicked onCardClicked)
{
    // Taken over before the early return below, so an unchanged card also gets the new callback.
    onClicked = std::move(onCardClicked);
    // Away but not dragged means still flying home. A face in the hand is left there.
    if (liftedFace.IsAway() && !isDragging)
        BringFaceHome();
    // An equal model is not enough: a picture that is not whole is rendered again.
    if (shown == model && picture.IsWhole())
        return;
    outOfPosition = model.AssignedPosition &&
                    FormationService::IsOutOfPreferredPosition(*model.AssignedPosition, model.AvailablePositions);
    // The picture gets a different rating from the text: with a rating of 84, an additional score
    // of 3 and a loss of 2 it is given 83, while the text shows 84.
    picture.Render({model.PhotoUrl, model.BannerAssetId, model.Rating - model.AdditionalActiveScore + model.PointsLoss,
                    false, model.ReadyToUpgrade},
                   banners, playerImage, bannerAssetView);
    shown = model;
    ratingTxt->SetText(QString::number(model.Rating));
    ratingTxt->SetColor(outOfPosition ? ratingOutOfPositionColor : ratingColor);
    const QString bonus = QString::number(Bonus());
    // 3 becomes "+3", while 0 and -2 stay as they are.
    additionalOverallTxt->SetText(Isolate(Bonus() >= 1 ? '+' + bonus : bonus));
    nameTxt->SetText(model.Name);
    assignedPositionRoot->SetActive(model.AssignedPosition.has_value());
    assignedPositionTxt->SetText(model.AssignedPosition ? EnumName(*model.AssignedPosition) : QString());
    captainBadge->SetActive(model.IsCaptain);
    upgradeIcon->SetActive(model.ReadyToUpgrade);
    notifIndicator->SetActive(model.IsNew);
    if (!positions)
        positions.emplace(positionElement, 0, positionIconsContainer);
    positions->DeactivateAllItems();
    for (const PositionCode position : model.AvailablePositions)
        if (SquadPositionElement* icon = positions->RequestActive())
            icon->Setup(position, false);
    Q_EMIT looksChanged();
}

void SquadEditorPlayerCardElement::SetLine(int value, int place, int size)
{
    line = value;
    placeInLine = place;
    lineSize = size;
    Q_EMIT looksChanged();
}

void SquadEditorPlayerCardElement::SetDimmed(bool dimmed)
{
    // `isDragging` is set before DragBegan and cleared before DragEnded, so the card in the hand
    // is not dimmed, yet is reset with the others afterwards.
    if (!isDragging)
        setOpacity(dimmed ? dimmedOpacity : 1);
}

void SquadEditorPlayerCardElement::SetTargeted(bool value)
{
    highlight.Kill();
    if (value)
        highlight = Tween::Scale(this, dropHighlightScale, dropHighlightDuration)
                        .SetEase(QEasingCurve::InOutSine)
                        .SetLoops(0, LoopKind::BackAndForth);
    else
        highlight = Tween::Scale(this, 1, dropHighlightDuration).SetEase(Ease::OutBack());
}

void SquadEditorPlayerCardElement::BeginCardDrag(const PointerDragPointer& pointer)
{
    // Without a drag area the flag stays false, so OnDrag and OnDragEnded never reach the missing
    // area.
    if (!dragArea || isDragging)
        return;
    if (holdIndicator)
        holdIndicator->Dismiss();
    isDragging = true;
    draggingRoot->SetActive(true);
    placeholder->SetActive(true);
    liftedFace.Lift(cardRoot, dragArea->DragRoot(), pointer->Position);
    DragBegan.Raise(shown ? shown->AvailablePositions : std::vector<PositionCode>());
}

void SquadEditorPlayerCardElement::OnDrag(const PointerDragPointer& pointer)
{
    if (holdToDragGate.TryDrag(pointer) || !isDragging)
        return;
    liftedFace.MoveTo(pointer->Position);
    dragArea->DragOver(*this, pointer->Position);
}

void SquadEditorPlayerCardElement::OnDragEnded(const PointerDragPointer& pointer)
{
    // The flag is cleared before the drop. If the swap renders the page and this card is released,
    // CancelActiveDrag finds no live drag and does not raise DragEnded a second time.
    if (holdToDragGate.TryEndDrag(pointer) || !std::exchange(isDragging, false))
        return;
    draggingRoot->SetActive(false);
    // A listener of the swap may destroy this card, so no member may be used before this is
    // checked. It is checked again after DragEnded for the same reason.
    const QPointer<SquadEditorPlayerCardElement> self = this;
    const bool isTaken = !pointer->IsTaken && dragArea->TryDrop(*this, pointer->Position);
    if (!self)
        return;
    if (isTaken)
        BringFaceHome();
    else
        liftedFace.FlyHome([this] { BringFaceHome(); });
    DragEnded.Raise();
    const QPointF way = pointer->Way();
    // A drag that hardly moved still counts as a click. With a threshold of 10, a way of (6, 8) is
    // exactly 10 long and passes.
    const bool isTap = !isTaken && !pointer->IsTaken && std::hypot(way.x(), way.y()) <= PointerDrag::Threshold();
    if (self && isTap && onClicked)
        onClicked(CardId());
}

void SquadEditorPlayerCardElement::BringFaceHome()
{
    liftedFace.PutBack();
    placeholder->SetActive(false);
}

void SquadEditorPlayerCardElement::CancelActiveDrag()
{
    holdToDragGate.Cleanup();
    // Separate from the flag below, because a face flying home is away though its drag is over.
    if (liftedFace.IsAway())
        BringFaceHome();
    if (!std::exchange(isDragging, false))
        return;
    draggingRoot->SetActive(false);
    DragEnded.Raise();
}
