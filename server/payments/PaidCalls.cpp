/*
 * Sees to it that a payment repeated after a lost answer carries the id of the first attempt.
 * AskAsync first settles other unanswered calls, then picks the id, sends, and records the outcome
 * with Remember. A turn and a choice are each held by their owner and seen here through weak
 * pointers, so they end when the owner lets go.
 */
#include "server/payments/PaidCalls.h"

#include "server/client/GameServerTransport.h"
#include "server/errors/IsAnswer.h"

std::optional<PaymentTurn> PaidCalls::TryBegin(Facts touched)
{
    if (!open.expired())
        return {};
    const auto payment = std::make_shared<PaymentTurn::Payment>(PaymentTurn::Payment{std::move(touched)});
    open = payment;
    return PaymentTurn(facts, payment);
}

Facts PaidCalls::TouchedNow() const
{
    using enum Fact;
    const std::shared_ptr<const PaymentTurn::Payment> payment = open.lock();
    // Without a turn nobody has said what the call changes, so a broad set is assumed.
    return payment ? payment->touched : Facts{Wallet, Shop, Packs, LuckyBoxes, League, Squad, Conditions, Profile};
}

bool PaidCalls::IsTold() const
{
    const std::shared_ptr<const PaymentTurn::Payment> payment = open.lock();
    return payment && payment->isTold;
}

void PaidCalls::RememberTold()
{
    if (const std::shared_ptr<PaymentTurn::Payment> payment = open.lock())
        payment->isTold = true;
}

Task<std::optional<GameServerError>> PaidCalls::SettleOthersAsync(Call call)
{
    const auto unsettled = [this, &call]() -> const Call* {
        // The same wish is left out: its repeat goes out under the old id and needs no settling.
        for (const Call& other : unanswered)
            if (!other.IsSameWish(call) && !facts.AreFresh(other.touched))
                return &other;
        return nullptr;
    };
    const Call* other = unsettled();
    if (!other)
        co_return std::nullopt;
    // Copied, because the list of unanswered calls may change during the waits below and leave the
    // pointer dangling. For the same reason the search is run again afterwards.
    const Facts touched = other->touched;
    LoadingHandle overlay;
    if (loading)
        overlay = co_await loading->ShowAsync();
    // Passing true keeps this silent; the notice follows below, and only if the facts still have
    // not come.
    co_await facts.CatchUpAsync(touched, true);
    other = unsettled();
    if (!other)
        co_return std::nullopt;
    const GameServerError error = other->error;
    if (error.IsNetwork() && !IsTold())
        networkErrors.Notify(error);
    RememberTold();
    co_return error;
}

std::shared_ptr<const void> PaidCalls::BeginChoice()
{
    if (const std::shared_ptr<const void> running = choice.lock())
        return running;
    // Done once, before the choice exists. While it lasts, IdFor forgets nothing, so facts that
    // arrive under the question cannot turn a repeat into a new payment.
    ForgetSettled();
    const std::shared_ptr<const void> begun = std::make_shared<int>();
    choice = begun;
    return begun;
}

void PaidCalls::ForgetSettled()
{
    // Calls kept until answered stay, however fresh their facts are; only an answer in Remember
    // removes them.
    std::erase_if(unanswered, [this](const Call& earlier) {
        return earlier.keeps == Keeps::UntilFactsCome && facts.AreFresh(earlier.touched);
    });
}

QByteArray PaidCalls::IdFor(const Call& call)
{
    if (choice.expired())
        ForgetSettled();
    for (const Call& earlier : unanswered)
        if (earlier.IsSameWish(call))
            return earlier.id;
    return NewRequestId();
}

void PaidCalls::Remember(Call call, const GameServerError& error, bool isSuccess)
{
    // Leaves at most one entry for each wish, the latest.
    std::erase_if(unanswered, [&call](const Call& earlier) { return earlier.IsSameWish(call); });
    const bool isAnswered = isSuccess || IsAnswer(error);
    // Needed after a refusal and a lost answer as well. While these facts are old, ForgetSettled
    // keeps the entry and a repeat finds its id.
    facts.Outdate(call.touched, !isAnswered);
    if (isAnswered)
        return;
    RememberTold();
    call.error = error;
    unanswered.push_back(std::move(call));
}
