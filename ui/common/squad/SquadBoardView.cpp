/*
 * Draws the line-up and the bench, and turns clicks, drags and formation steps into events for the
 * owner. A render deals pooled cards so that a player keeps the one he had, and passes on former
 * places as starting points. While a card is dragged, renders are stored, to be drawn a frame
 * after the drag has finished. A drop raises a request and counts as accepted when a render
 * happens during it.
 */
#include "ui/common/squad/SquadBoardView.h"

namespace {
constexpr double playerEntranceStagger = 0.03;
constexpr double playerEntranceDelay = 0.05;
constexpr double benchEntranceStagger = 0.025;
constexpr double benchEntranceDelay = 0.1;
constexpr double reach = 24; // units around a card that still count as the card
}

void EmptySlotElement::Setup(const EmptySlotModel& model)
{
    slot = model.Slot;
    holder->Setup(model.Position);
    anchor = {model.NormalizedX, model.NormalizedY};
    Q_EMIT anchorChanged();
}

void SquadBoardView::OnCreated()
{
    links += prevFormationBtn->Clicked.Subscribe([this] { StepFormation(-1); });
    links += nextFormationBtn->Clicked.Subscribe([this] { StepFormation(1); });
    links += benchFilters->Selected.Subscribe([this](PositionCategory category) {
        // Set before the event, as the owner may draw the bench while it is raised, and that list
        // must start at its beginning.
        scrollBack = true;
        BenchFilterSelected.Raise(category);
    });
    UpdateFormationButtons();
}

void SquadBoardView::itemChange(ItemChange change, const ItemChangeData& data)
{
    // Field and bench have a flag each, because they are rendered separately and each clears its
    // own.
    if (change == ItemVisibleHasChanged && data.boolValue)
        fieldEntrancePending = benchEntrancePending = true;
    VisualElement::itemChange(change, data);
}

// Formations and filters

void SquadBoardView::RenderFormations(std::vector<FormationOptionModel> options)
{
    formationOptions = std::move(options);
    UpdateFormationButtons();
}

void SquadBoardView::UpdateFormationButtons()
{
    prevFormationBtn->SetInteractable(formationOptions.size() >= 2);
    nextFormationBtn->SetInteractable(formationOptions.size() >= 2);
}

void SquadBoardView::StepFormation(int by)
{
    const std::size_t count = formationOptions.size();
    if (count < 2)
        return;
    // Unsigned arithmetic wraps. With 3 formations, a step of -1 from index 0 gives 2, the last
    // one; a step of 1 from index 2 gives 6 % 3 = 0.
    currentFormationIndex = (currentFormationIndex + count + std::size_t(by)) % count;
    // The index has moved before the owner answers. RenderLineup sets it again from the formation
    // that is drawn, if that is among the options.
    FormationSelected.Raise(formationOptions[currentFormationIndex].FormationId);
}

void SquadBoardView::SetCategoryUpgradeIcon(PositionCategory category, bool visible)
{
    // Kept even when the mode hides the icons, so they can return with Level.
    categoryUpgradeIcons[category] = visible;
    ApplyCategoryUpgradeIcons();
}

void SquadBoardView::ApplyCategoryUpgradeIcons()
{
    for (const PositionCategory category : CategoryFilters::All)
        benchFilters->Button(category)->upgradeIcon->SetActive(displayMode == SquadCardDisplayMode::Level &&
                                                               categoryUpgradeIcons[category]);
}

void SquadBoardView::SetCategoryNotif(PositionCategory category, bool visible)
{
    benchFilters->Button(category)->notif->SetActive(visible);
}

void SquadBoardView::SetDisplayMode(SquadCardDisplayMode mode)
{
    displayMode = mode;
    // A pool may not exist yet. Cards dealt later take the mode from `displayMode` when they are
    // rendered.
    for (std::optional<Cards>* pool : {&playerPool, &benchPlayerPool})
        if (*pool)
        {
            (*pool)->GetActiveItemsNonAlloc(buffer);
            for (SquadPlayerElement* card : buffer)
                card->SetDisplayMode(mode);
        }
    ApplyCategoryUpgradeIcons();
}

// Cards

void SquadBoardView::EnsurePools()
{
    // Whoever renders or prewarms first creates the pools; later calls keep them.
    if (!playerPool)
        playerPool.emplace(*this, playerElementTemplate, fieldContainer);
    if (!benchPlayerPool)
        benchPlayerPool.emplace(*this, benchPlayerElementTemplate, benchContainer);
    if (!emptySlots)
        emptySlots.emplace(emptySlotTemplate, 0, fieldContainer);
}

Task<> SquadBoardView::PrewarmAsync(int perFrame, CancellationToken token)
{
    EnsurePools();
    co_await playerPool->WarmAsync(fieldWarmCount, perFrame, token);
    co_await benchPlayerPool->WarmAsync(benchWarmCount, perFrame, token);
}

// Gives every player a card, in the order of `players`: first the active card that already shows
// him, then one from the pool. An entry stays null when the pool has none to give, so callers must
// skip it.
std::vector<SquadPlayerElement*> SquadBoardView::Deal(Cards& pool, const std::vector<SquadPlayerModel>& players)
{
    std::vector<SquadPlayerElement*> dealt(players.size());
    pool.GetActiveItemsNonAlloc(buffer);
    for (SquadPlayerElement* card : buffer)
    {
        // For players 7 and 9 with active cards 9 and 4, card 9 goes to index 1, card 4 is
        // released, and index 0 is filled from the pool. A second active card with the same id is
        // released too.
        const auto player = std::ranges::find(players, card->CardId(), &SquadPlayerModel::CardId);
        if (player == players.end() || dealt[std::size_t(player - players.begin())])
            pool.Release(card);
        else
            dealt[std::size_t(player - players.begin())] = card;
    }
    for (SquadPlayerElement*& card : dealt)
        if (!card)
            card = pool.RequestActive();
    return dealt;
}

void SquadBoardView::ListenTo(SquadPlayerElement& card)
{
    links += card.Clicked.Subscribe([this](int, SquadPlayerElement& clicked) { Select(clicked); });
    links += card.DragBegan.Subscribe([this](SquadPlayerElement& lifted, const std::vector<PositionCode>& positions) {
        HandleDragBegan(lifted, positions);
    });
    links += card.DragFinished.Subscribe([this](SquadPlayerElement&) { HandleDragFinished(); });
    card.SetDragArea(this);
}

void SquadBoardView::RenderLineup(const SquadLineupModel& lineup, const BannerAssetService& banners)
{
    if (dragged)
    {
        // The line-up is copied, but `banners` is held by reference and must outlive the drag. A
        // later render replaces a stored one.
        pendingLineup = [this, lineup, &banners] { RenderLineup(lineup, banners); };
        return;
    }
    // This line-up is newer than any that still waits, which must not be drawn over it.
    pendingLineup = nullptr;
    // TryDrop compares this count to learn whether its request was answered.
    ++renders;
    formationTxt->SetText(lineup.FormationName);
    const auto option = std::ranges::find(formationOptions, lineup.FormationId, &FormationOptionModel::FormationId);
    if (option != formationOptions.end())
        currentFormationIndex = std::size_t(option - formationOptions.begin());

    EnsurePools();
    // Read before Deal, which releases and reuses cards and so loses their former places.
    std::map<int, QPointF> places = Places();
    // A card just dropped starts where the finger left it, not at its old place.
    if (dropped)
        places[dropped->first] = dropped->second;
    // Serves one line-up only; the next one starts from the anchors again.
    dropped.reset();
    selectedCard = 0;
    // Read and cleared in one step, so the entrance plays once for each time the board appears.
    const bool isEntrance = std::exchange(fieldEntrancePending, false);
    const std::vector<SquadPlayerElement*> cards = Deal(*playerPool, lineup.Players);
    // `i` follows the players and `placed` the cards really there, so a missing card leaves no
    // pause in the stagger.
    for (int i = 0, placed = 0; SquadPlayerElement * card : cards)
    {
        const SquadPlayerModel& player = lineup.Players[std::size_t(i++)];
        if (!card)
            continue;
        // Bench places are in here as well, so a player coming from the bench has a starting point
        // too.
        const auto place = places.find(player.CardId);
        card->SetSelected(false);
        card->Setup(player, banners, true,
                    place == places.end() || isEntrance ? std::nullopt : std::optional(place->second));
        card->SetDisplayMode(displayMode);
        // The third card waits 0.05 + 0.03 * 2 = 0.11 seconds.
        if (isEntrance)
            card->PlayEntrance(playerEntranceDelay + playerEntranceStagger * placed);
        ++placed;
    }
    emptySlots->DeactivateAllItems();
    for (const EmptySlotModel& slot : lineup.EmptySlots)
        if (EmptySlotElement* element = emptySlots->RequestActive())
            element->Setup(slot);
}

void SquadBoardView::RenderBenchPlayers(const std::vector<SquadPlayerModel>& players, const BannerAssetService& banners)
{
    if (dragged)
    {
        pendingBench = [this, players, &banners] { RenderBenchPlayers(players, banners); };
        return;
    }
    pendingBench = nullptr;
    ++renders;
    EnsurePools();
    const bool isEntrance = std::exchange(benchEntrancePending, false);
    // After a filter change or an entrance the list counts as new: no card glides from its old
    // seat and scrolling returns to the start. Otherwise the scroll position is left alone.
    const bool isNewList = std::exchange(scrollBack, false) || isEntrance;
    const std::vector<SquadPlayerElement*> cards = Deal(*benchPlayerPool, players);
    for (int i = 0, seat = 0; SquadPlayerElement * card : cards)
    {
        const SquadPlayerModel& player = players[std::size_t(i++)];
        if (!card)
            continue;
        // Asked before Setup, while the card still carries the id of the player it showed last.
        const bool wasSeated = card->CardId() == player.CardId && !isNewList;
        card->SetOwnerScrollRect(benchScrollRect);
        card->SetSelected(player.CardId == selectedCard);
        card->Setup(player, banners, false);
        card->GlideTo(QPointF(seat, 0), wasSeated ? std::optional(card->Anchor()) : std::nullopt);
        card->SetDisplayMode(displayMode);
        if (isEntrance)
            card->PlayEntrance(benchEntranceDelay + benchEntranceStagger * seat);
        ++seat;
    }
    // Counts the players, including those for whom the pool had no card.
    benchCount = int(players.size());
    Q_EMIT benchCountChanged();
    if (isNewList)
        benchScrollRect->SetPosition({});
}

// Maps each player to where his card is now, in anchors of the field. Both pools must exist, so
// EnsurePools has to come first. Should a player be on both, his bench place wins, as it is
// written last.
std::map<int, QPointF> SquadBoardView::Places()
{
    std::map<int, QPointF> places;
    playerPool->GetActiveItemsNonAlloc(buffer);
    for (const SquadPlayerElement* card : buffer)
        places[card->CardId()] = card->Anchor();
    benchPlayerPool->GetActiveItemsNonAlloc(buffer);
    // A bench anchor counts seats, not parts of the field, so the card's middle is converted
    // through the scene.
    for (const SquadPlayerElement* card : buffer)
        places[card->CardId()] = ToAnchor(card->mapToScene({card->width() / 2, card->height() / 2}));
    return places;
}

QPointF SquadBoardView::ToAnchor(QPointF scenePosition) const
{
    // Anchors are fractions of the field with y pointing up: on a field of 400 by 600, the point
    // (100, 150) becomes (0.25, 0.75). The lower bound of 1 prevents a division by zero while the
    // field has no size.
    const QPointF place = fieldContainer->mapFromScene(scenePosition);
    return {place.x() / std::max(fieldContainer->width(), 1.0),
            1 - place.y() / std::max(fieldContainer->height(), 1.0)};
}

void SquadBoardView::Select(SquadPlayerElement& clicked)
{
    selectedCard = clicked.CardId();
    // Both pools are walked, so a choice on the field clears the mark on the bench and the other
    // way round.
    for (Cards* pool : {&*playerPool, &*benchPlayerPool})
    {
        pool->GetActiveItemsNonAlloc(buffer);
        for (SquadPlayerElement* card : buffer)
            card->SetSelected(card->CardId() == selectedCard);
    }
    // Raised last, so the marks set above cannot overwrite what the owner draws in response.
    PlayerSelected.Raise(selectedCard);
}

// A card in the hand

bool SquadBoardView::IsValidDropTarget(PositionCode slotPosition, const std::vector<PositionCode>& preferredPositions)
{
    // Decides the highlight only; TryDrop does not ask it and leaves the verdict to the owner. An
    // empty list fits nowhere.
    return std::ranges::find(preferredPositions, slotPosition) != preferredPositions.end();
}

void SquadBoardView::HandleDragBegan(SquadPlayerElement& card, const std::vector<PositionCode>& preferredPositions)
{
    // From here on, both render methods store their work instead of drawing.
    dragged = &card;
    playerPool->GetActiveItemsNonAlloc(buffer);
    for (SquadPlayerElement* other : buffer)
        if (other != &card)
            other->SetDropHighlight(IsValidDropTarget(other->SlotPosition(), preferredPositions));
}

void SquadBoardView::HandleDragFinished()
{
    dragged = nullptr;
    SetTarget(nullptr);
    playerPool->GetActiveItemsNonAlloc(buffer);
    for (SquadPlayerElement* card : buffer)
        card->ClearDropHighlight();
    // Drawing at once could release or reuse the very card whose event is being handled.
    if (pendingLineup || pendingBench)
        Forget(DrawPendingAsync());
}

Task<> SquadBoardView::DrawPendingAsync()
{
    co_await FrameLoop::Current().NextFrame(life.Token());
    // Emptied before the call: if a new drag has begun during the wait, the render stores itself
    // here again.
    if (const auto draw = std::exchange(pendingLineup, nullptr))
        draw();
    if (const auto draw = std::exchange(pendingBench, nullptr))
        draw();
}

void SquadBoardView::CancelDrags()
{
    if (dragged)
        dragged->CancelActiveDrag();
}

// Finds the item whose middle is nearest to the finger, among those whose bounds, widened by
// `reach`, contain it. Null means that nothing is there or that the card's own place is nearest.
VisualElement* SquadBoardView::FindTarget(SquadPlayerElement& card, QPointF scenePosition)
{
    VisualElement* nearest = nullptr;
    double distance = 0;
    const auto consider = [&](VisualElement* item) {
        const QPointF place = item->mapFromScene(scenePosition);
        // An item 80 wide takes x from -24 to 104 in its own coordinates, so neighbours may
        // overlap and the distance has to decide.
        if (!QRectF({0, 0}, item->size()).adjusted(-reach, -reach, reach, reach).contains(place))
            return;
        const QPointF way = place - QPointF(item->width() / 2, item->height() / 2);
        // The square is enough for comparing and saves the root. On a tie the first one considered
        // stays, which favours the card's own place.
        const double length = QPointF::dotProduct(way, way);
        if (!nearest || length < distance)
        {
            nearest = item;
            distance = length;
        }
    };
    consider(&card); // His own place: he may be put back.
    playerPool->GetActiveItemsNonAlloc(buffer);
    std::ranges::for_each(buffer, consider);
    for (EmptySlotElement* slot : emptySlots->ActiveItems())
        consider(slot);
    // The bench's order is not for the finger to change.
    if (card.IsFieldElement() && benchScrollRect->contains(benchScrollRect->mapFromScene(scenePosition)))
    {
        benchPlayerPool->GetActiveItemsNonAlloc(buffer);
        std::ranges::for_each(buffer, consider);
    }
    return nearest == &card ? nullptr : nearest;
}

void SquadBoardView::SetTarget(VisualElement* next)
{
    if (next == target)
        return;
    // The cast yields null for an empty slot and for no target, so only cards are told.
    if (auto* former = qobject_cast<SquadPlayerElement*>(target.data()))
        former->SetTargeted(false);
    target = next;
    if (auto* card = qobject_cast<SquadPlayerElement*>(next))
        card->SetTargeted(true);
}

void SquadBoardView::DragOver(SquadPlayerElement& card, QPointF scenePosition)
{
    SetTarget(FindTarget(card, scenePosition));
}

bool SquadBoardView::TryDrop(SquadPlayerElement& card, QPointF scenePosition)
{
    VisualElement* const place = FindTarget(card, scenePosition);
    dragged = nullptr; // What is drawn from here on comes after the drop.
    SetTarget(nullptr);
    if (!place)
        return false;
    // The owner has to render while the event is being raised; an answer that comes later counts
    // as a refusal.
    const int before = renders;
    const int cardId = card.CardId();
    // Set before the events, because RenderLineup reads it during them. The reset below discards
    // it when no line-up was drawn.
    dropped = std::pair(cardId, ToAnchor(card.cardRoot->mapToScene({card.width() / 2, card.height() / 2})));
    int other = 0;
    if (const auto* slot = qobject_cast<EmptySlotElement*>(place))
        FillRequested.Raise(cardId, slot->Slot());
    else
    {
        // The cast holds because FindTarget considers only player cards and empty slots.
        other = static_cast<SquadPlayerElement*>(place)->CardId();
        SwapRequested.Raise(cardId, other);
    }
    dropped.reset();
    if (renders == before)
        return false; // Its owner did not want it.
    // The render may have dealt the cards anew, so they are looked up by id instead of through
    // `card` and `place`.
    playerPool->GetActiveItemsNonAlloc(buffer);
    for (SquadPlayerElement* moved : buffer)
        if (moved->CardId() == cardId || moved->CardId() == other)
            moved->PlaySwapFeedback();
    return true;
}
