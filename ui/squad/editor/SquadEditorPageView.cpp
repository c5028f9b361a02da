/*
 * Shows three pooled groups of cards and reports what the player does with them as events.
 * OnCreated wires the buttons, filters and scrolling, while a card's drag signals are wired when
 * its pool creates it. The render methods push models into cards that are already standing and
 * take or give back only the difference. During a drag, DragOver keeps `target` on the card under
 * the pointer, and TryDrop turns the final position into SwapRequested; no card changes place
 * until the page is rendered again. EnsurePools has to run before anything touches a pool.
 */
#include "ui/squad/editor/SquadEditorPageView.h"

#include "simulation/positions/PositionAffinityCalculator.h"

#include <array>

namespace {
// Only a head start for prewarming. Render asks for as many cards as there are models, whatever
// was warmed.
constexpr int startingXIWarmCount = 11;
constexpr int benchWarmCount = 8;
constexpr int outOfSquadWarmCount = 20;
}

void SquadEditorPageView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {
        {confirmButton, &ConfirmClicked}, {cancelButton, &CancelClicked}, {backButton, &BackClicked}};
    // Each lambda keeps its own copy of the event pointer, because the array is gone when this
    // method returns. The events are members of the page.
    for (const auto& [button, event] : buttons)
        links += button->Clicked.Subscribe([event = event] { event->Raise(); });
    links += categoryFilters->Selected.Subscribe(
        [this](PositionCategory category) { OutOfSquadFilterSelected.Raise(category); });
    links += positionFilters->Selected.Subscribe(
        [this](std::optional<PositionCode> position) { PositionFilterSelected.Raise(position); });
    links += outOfSquadScrollRect->Scrolled.Subscribe([this] { OnScrolled(); });
}

void SquadEditorPageView::OnScrolled()
{
    // The distance that the list can be scrolled. It is zero or less when all the cards fit, which
    // counts as the bottom and also avoids dividing by zero. With content of 2000 and a height of
    // 1000 the way is 1000: at 960 the share left is 0.04 and the event is raised, at 900 it is
    // 0.1 and nothing happens.
    const double way = outOfSquadScrollRect->ContentSize().height() - outOfSquadScrollRect->height();
    if (way <= 0 || 1 - outOfSquadScrollRect->Position().y() / way <= OOS_BOTTOM_THRESHOLD)
        OutOfSquadReachedBottom.Raise();
}

void SquadEditorPageView::SetCategoryNotif(PositionCategory category, bool visible)
{
    categoryFilters->Button(category)->notif->SetActive(visible);
}

void SquadEditorPageView::SetDirtyMode(bool dirty)
{
    backButton->SetActive(!dirty);
    confirmCancelContainer->SetActive(dirty);
}

void SquadEditorPageView::RenderHeader(const QString& clubName, const QString& formationName)
{
    clubNameTxt->SetText(clubName);
    formationNameTxt->SetText(formationName);
}

void SquadEditorPageView::EnsurePools()
{
    if (!startingXIPool)
        startingXIPool.emplace(*this, startingXITemplate, startingXIContainer);
    if (!benchPool)
        benchPool.emplace(*this, benchTemplate, benchContainer);
    if (!outOfSquadPool)
        outOfSquadPool.emplace(*this, outOfSquadTemplate, outOfSquadContainer);
}

Task<> SquadEditorPageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    EnsurePools();
    // One pool after the other, so that the three do not each spend `perFrame` in the same frame.
    co_await startingXIPool->WarmAsync(startingXIWarmCount, perFrame, token);
    co_await benchPool->WarmAsync(benchWarmCount, perFrame, token);
    co_await outOfSquadPool->WarmAsync(outOfSquadWarmCount, perFrame, token);
    positionFilters->BuildChips();
}

void SquadEditorPageView::ListenTo(Element& card)
{
    links +=
        card.DragBegan.Subscribe([this](const std::vector<PositionCode>& positions) { HandleDragBegan(positions); });
    links += card.DragEnded.Subscribe([this] { HandleDragEnded(); });
    card.SetDragArea(this);
}

void SquadEditorPageView::Render(Cards& pool, const Models& cards, const BannerAssetService& banners,
                                 const Element::OnClicked& onClicked)
{
    // Those that stay are not switched off in between: they may be in somebody's hand.
    const std::vector<Element*> former = pool.ActiveItems();
    // Only the surplus at the end goes. From five cards to three, indices 3 and 4 are released;
    // from three to five, the next loop requests two more.
    for (std::size_t i = cards.size(); i < former.size(); ++i)
        pool.Release(former[i]);
    for (std::size_t i = former.size(); i < cards.size(); ++i)
        pool.RequestActive();
    // Asked for again because the loops above changed the set. The smaller of the two counts
    // guards against a pool that gave fewer cards than requested.
    const std::vector<Element*> elements = pool.ActiveItems(); // In the order in which they stand.
    for (std::size_t i = 0; i < std::min(cards.size(), elements.size()); ++i)
        elements[i]->Setup(cards[i], banners, onClicked);
}

void SquadEditorPageView::RenderStartingXI(const Models& cards, const BannerAssetService& banners,
                                           const Element::OnClicked& onClicked)
{
    EnsurePools();
    Render(*startingXIPool, cards, banners, onClicked);
    // The page knows no places on the pitch, so they stand in lines.
    std::array<int, 4> sizes{};
    // The line serves as an index into four counters, so LineFor has to stay within 0 to 3. A card
    // without an assigned position is counted in the goalkeeper's line.
    const PositionAffinityCalculator affinity;
    const auto lineOf = [&](const SquadEditorPlayerCardModel& card) {
        return std::size_t(affinity.LineFor(card.AssignedPosition.value_or(PositionCode::GK)));
    };
    for (const SquadEditorPlayerCardModel& card : cards)
        ++sizes[lineOf(card)];
    // With lines of 1, 4, 3 and 3 this becomes 4.
    setProperty("longestLine", *std::ranges::max_element(sizes));
    // A second pass, because SetLine needs the final size of the line. Four cards in one line get
    // places 0 to 3, each with size 4.
    std::array<int, 4> placed{};
    const std::vector<Element*> elements = startingXIPool->ActiveItems();
    for (std::size_t i = 0; i < std::min(cards.size(), elements.size()); ++i)
    {
        const std::size_t line = lineOf(cards[i]);
        elements[i]->SetLine(int(line), placed[line]++, sizes[line]);
    }
}

void SquadEditorPageView::RenderBench(const Models& cards, const BannerAssetService& banners,
                                      const Element::OnClicked& onClicked)
{
    EnsurePools();
    benchCount = int(cards.size());
    Q_EMIT benchCountChanged();
    Render(*benchPool, cards, banners, onClicked);
}

void SquadEditorPageView::RenderOutOfSquad(const Models& cards, const BannerAssetService& banners,
                                           const Element::OnClicked& onClicked)
{
    EnsurePools();
    Render(*outOfSquadPool, cards, banners, onClicked);
    // Set on each render, since cards requested just now may not have them yet. Of the three
    // groups only this one gets the hold indicator.
    for (Element* card : outOfSquadPool->ActiveItems())
    {
        card->SetOwnerScrollRect(outOfSquadScrollRect);
        card->SetHoldIndicator(holdIndicator);
    }
    if (!cards.empty())
        retry->SetActive(false); // He has just put them there.
    // Comes after the retry offer was hidden. An empty list keeps a visible offer, and then the
    // hint stays away.
    emptyHint->SetActive(cards.empty() && !retry->IsActive());
}

void SquadEditorPageView::SetOutOfSquadLoading(bool isLoading)
{
    outOfSquadLoadingIndicator->SetActive(isLoading);
    // The end of loading only hides the indicator. Cards and hint come back with the next
    // RenderOutOfSquad.
    if (!isLoading)
        return;
    EnsurePools();
    outOfSquadPool->DeactivateAllItems();
    outOfSquadScrollRect->SetPosition({});
    emptyHint->SetActive(false);
    retry->SetActive(false);
}

// A card in the hand

void SquadEditorPageView::HandleDragBegan(const std::vector<PositionCode>& positions)
{
    // The pool needs no check here: a card can only come from a pool, and EnsurePools builds all
    // three together.
    for (Element* card : startingXIPool->ActiveItems())
    {
        const std::optional<PositionCode> slot = card->AssignedPosition();
        // A card that can only play GK dims every slot but GK. Without any positions nothing is
        // dimmed.
        card->SetDimmed(!positions.empty() && slot && std::ranges::find(positions, *slot) == positions.end());
    }
}

void SquadEditorPageView::HandleDragEnded()
{
    // A cancelled drag never reaches TryDrop, so the highlight has to be cleared here too.
    SetTarget(nullptr);
    for (Element* card : startingXIPool->ActiveItems())
        card->SetDimmed(false);
}

void SquadEditorPageView::CancelDrags()
{
    // May be called before the first render, when there are no pools yet.
    for (std::optional<Cards>* pool : {&startingXIPool, &benchPool, &outOfSquadPool})
        if (*pool)
            for (Element* card : (*pool)->ActiveItems())
                card->CancelActiveDrag();
    holdIndicator->Dismiss();
}

SquadEditorPlayerCardElement* SquadEditorPageView::FindTarget(const Element& card, QPointF scenePosition)
{
    // Decides which groups are searched. Over the list only its own cards count, elsewhere only
    // the eleven and the bench, so a list card scrolled out of sight cannot catch a drop meant for
    // the bench.
    const bool overList = outOfSquadScrollRect->contains(outOfSquadScrollRect->mapFromScene(scenePosition));
    for (Cards* pool : {&*startingXIPool, &*benchPool, &*outOfSquadPool})
        if (overList == (pool == &*outOfSquadPool)) // The list's cards go on behind its edges.
            for (Element* one : pool->ActiveItems())
                if (one != &card && one->contains(one->mapFromScene(scenePosition)))
                    return one;
    return nullptr;
}

void SquadEditorPageView::SetTarget(Element* next)
{
    // DragOver comes here with every move; without this the highlight would start anew each time.
    if (next == target)
        return;
    if (target)
        target->SetTargeted(false);
    target = next;
    if (next)
        next->SetTargeted(true);
}

void SquadEditorPageView::DragOver(Element& card, QPointF scenePosition)
{
    SetTarget(FindTarget(card, scenePosition));
}

bool SquadEditorPageView::TryDrop(Element& card, QPointF scenePosition)
{
    const Element* const place = FindTarget(card, scenePosition);
    SetTarget(nullptr);
    if (!place)
        return false;
    // Two cards of the list change nothing, and the one in the hand flies home.
    const auto& others = outOfSquadPool->Items();
    const auto isOutside = [&](const Element* one) { return std::ranges::find(others, one) != others.end(); };
    if (isOutside(&card) && isOutside(place))
        return false;
    // Listeners may render the page anew or remove the card, so neither card is touched after
    // this.
    SwapRequested.Raise(card.CardId(), place->CardId());
    return true;
}
