/*
 * Binds leagues to pooled cards and keeps them in step with the pager. The pager's settled index
 * decides which card is selected, while its scroll position blends the crests between colour and
 * white. Taps come back by index: a side card moves the pager, and only the select button of the
 * middle card reports a league to the presenter. The art has to be set before any leagues are
 * drawn.
 */
#include "ui/league/choice/LeaguePageView.h"

void LeaguePageView::OnCreated()
{
    pool.emplace(cardTemplate, 0, listContent);
    pagerEvents += pager->PageChanged.Subscribe([this](int index) { ApplySelection(index, true); });
    pagerEvents += pager->ScrollProgressChanged.Subscribe([this](double place) { ApplyIconBlend(place); });
}

void LeaguePageView::RenderLeagues(const Leagues& shown, int initialIndex, OnSelect select,
                                   LeagueElement::CanAfford canAffordEntryFee)
{
    BindCards(shown, std::move(select), canAffordEntryFee);
    pager->Rebuild(0);
    // Set without animation, so reused cards do not visibly shrink or grow from their former
    // state.
    ApplySelection(pager->CurrentIndex(), false);
    // Index 0 needs no slide, since the pager already stands there; an index beyond the cards is
    // ignored.
    if (initialIndex > 0 && initialIndex < int(elements.size()))
        pager->SnapTo(initialIndex, ResolveInitialSlideDuration(initialIndex));
}

void LeaguePageView::RefreshLeagues(const Leagues& shown, OnSelect select, LeagueElement::CanAfford canAffordEntryFee)
{
    // Read before the cards are taken down and bound again, so that the pager can be rebuilt
    // around the same place.
    const int current = pager->CurrentIndex();
    BindCards(shown, std::move(select), canAffordEntryFee);
    pager->Rebuild(current);
    ApplySelection(pager->CurrentIndex(), false);
}

void LeaguePageView::BindCards(const Leagues& shown, OnSelect select, const LeagueElement::CanAfford& canAffordEntryFee)
{
    pool->DeactivateAllItems();
    elements.clear();
    // The view keeps its own copy, from which a later select is answered, whatever becomes of the
    // caller's list.
    leagues = shown;
    onSelect = std::move(select);
    const std::map<QString, QString> icons = BuildIconMap(leagues);
    for (std::size_t i = 0; i < leagues.size(); ++i)
    {
        LeagueElement* card = pool->RequestActive();
        if (!card)
            continue;
        card->Bind(
            leagues[i], icons, int(i), [this](int index) { HandleCardClicked(index); },
            [this](int index) { HandleSelectClicked(index); }, canAffordEntryFee, *art);
        elements.push_back(card);
    }
}

std::map<QString, QString> LeaguePageView::BuildIconMap(const Leagues& leagues)
{
    std::map<QString, QString> icons;
    // Leagues without a code are left out, since nothing could look them up. The small crest is
    // preferred; if a code occurs twice, the later league wins.
    for (const LeagueEligibility& league : leagues)
        if (!league.Code.isEmpty())
            icons[league.Code] = league.SmallIconUrl.isEmpty() ? league.IconUrl : league.SmallIconUrl;
    return icons;
}

void LeaguePageView::ApplySelection(int index, bool animate)
{
    for (std::size_t i = 0; i < elements.size(); ++i)
        elements[i]->SetSelected(int(i) == index, animate);
}

void LeaguePageView::ApplyIconBlend(double fractionalIndex)
{
    for (std::size_t i = 0; i < elements.size(); ++i)
        elements[i]->SetIconBlend(1 - std::abs(fractionalIndex - double(i)));
}

void LeaguePageView::HandleCardClicked(int index)
{
    if (index != pager->CurrentIndex())
        pager->SnapTo(index);
}

void LeaguePageView::HandleSelectClicked(int index)
{
    // The first tap on a side card's button only brings it to the middle, so nobody pays for a
    // league that was not in front of him.
    if (index != pager->CurrentIndex())
        pager->SnapTo(index);
    else if (index < int(leagues.size()) && onSelect)
        onSelect(leagues[std::size_t(index)]);
}

void LeaguePageView::RefreshAffordability()
{
    for (LeagueElement* card : elements)
        card->RefreshAffordability();
}

double LeaguePageView::ResolveInitialSlideDuration(int distance) const
{
    // With the default values one step takes 0.25 seconds instead of 0.18, three take 0.54, and
    // six take 0.9 instead of 1.08.
    return std::clamp(initialSlideSecondsPerStep * distance, initialSlideMinSeconds, initialSlideMaxSeconds);
}

void LeaguePageView::ShowError(const QString& message)
{
    errorText->SetText(message);
    errorText->SetActive(true);
}

void LeaguePageView::ClearList()
{
    pool->DeactivateAllItems();
    pager->Clear();
    elements.clear();
    leagues.clear();
    // Lets go of the presenter's callback, so a late tap selects nothing.
    onSelect = {};
}

Task<> LeaguePageView::PrewarmAsync(int perFrame, CancellationToken token)
{
    return pool->WarmAsync(PREWARM_COUNT, perFrame, std::move(token));
}
