/*
 * Puts up a button that runs a stored question again. The form is made at the first offer; a tap
 * locks the button, awaits the question and hides the offer, unless a new one was made meanwhile.
 * UntilFreshAsync uses the same button to hurry along facts that are awaited anyway.
 */
#include "ui/common/RetryOffer.h"

#include "foundation/pool/Pool.h"

void RetryOffer::Offer(Ask value)
{
    if (!form)
    {
        form = Pool<RetryForm>(formTemplate, 0, this).RequestActive();
        if (!form)
            return; // The log says why.
        setSize(form->size());
        clicks = form->button->Clicked.Subscribe([this] { Forget(AskAgainAsync()); });
    }
    ask = std::move(value);
    form->button->SetInteractable(true);
    SetActive(true);
}

Task<> RetryOffer::AskAgainAsync()
{
    form->button->SetInteractable(false);
    const Ask asking = ask; // The next offer replaces it.
    co_await asking();
    // Offer unlocks the button, so one that is still locked here means nobody offered anew.
    if (!form->button->IsInteractable())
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
    // Kept before the wait, since `ask` may be another one afterwards.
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
