#include "ui/common/RetryOffer.h"

void RetryOffer::OnCreated()
{
    SetActive(false);
    clicks = button->Clicked.Subscribe([this] { Forget(AskAgainAsync()); });
}

void RetryOffer::Offer(Ask value)
{
    ask = std::move(value);
    button->SetInteractable(true);
    SetActive(true);
}

Task<> RetryOffer::AskAgainAsync()
{
    button->SetInteractable(false);
    const Ask asking = ask; // The next offer replaces it.
    co_await asking();
    if (!button->IsInteractable())
        SetActive(false);
}

Task<> RetryOffer::UntilFreshAsync(FreshFacts& facts, Facts missing)
{
    facts.Outdate(missing);
    Offer([this, &facts, missing] { return HurryAsync(&facts, missing); });
    co_await facts.UntilFreshAsync(missing);
    SetActive(false);
}

Task<> RetryOffer::HurryAsync(FreshFacts* facts, Facts missing)
{
    const Ask again = ask;
    co_await facts->CatchUpAsync(missing);
    if (!facts->AreFresh(missing))
        Offer(again);
}

void RetryOffer::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged && !data.boolValue)
        SetActive(false); // Whoever opens the screen again begins anew.
}
