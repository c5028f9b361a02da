/*
 * Ties a listener's place in an event to the life of a Subscription. The list of slots is never
 * changed in place: adding and removing swap in a changed copy, so a call under way keeps the list
 * it began with.
 */
#include "engine/events/Event.h"

Subscription::Subscription(std::function<void()> detach) : detach(std::move(detach)) {}
Subscription::Subscription(Subscription&& other) noexcept : detach(std::exchange(other.detach, nullptr)) {}
Subscription& Subscription::operator=(Subscription&& other) noexcept
{
    if (this != &other)
    {
        Detach();
        detach = std::exchange(other.detach, nullptr);
    }
    return *this;
}
Subscription::~Subscription()
{
    Detach();
}

void Subscription::Detach()
{
    // Emptied before the call, so the action runs once even if it leads back here.
    if (const auto last = std::exchange(detach, nullptr))
        last();
}

Subscriptions::Subscriptions(Subscriptions&&) noexcept = default;
Subscriptions& Subscriptions::operator=(Subscriptions&&) noexcept = default;
Subscriptions::~Subscriptions() = default;

Subscriptions& Subscriptions::operator+=(Subscription&& one)
{
    all.push_back(std::move(one));
    return *this;
}
void Subscriptions::Clear()
{
    all.clear();
}

namespace detail {
Listeners::Listeners() : slots(std::make_shared<Slots>()), anchor(std::make_shared<Anchor>(Anchor{this})) {}
Listeners::~Listeners() = default;

Subscription Listeners::Add(std::unique_ptr<Slot> added)
{
    const std::shared_ptr<Slot> slot = std::move(added);
    auto next = std::make_shared<Slots>(*slots);
    next->push_back(slot);
    slots = std::move(next);
    return Subscription([owner = std::weak_ptr<Anchor>(anchor), slot] {
        // The flag comes first: a call under way may still hold this slot in its snapshot and
        // skips it by the flag. Once the event is gone, the anchor no longer locks and no list is
        // touched.
        slot->live = false;
        if (const auto event = owner.lock())
            event->self->Remove(slot);
    });
}

void Listeners::Remove(const std::shared_ptr<Slot>& slot)
{
    auto next = std::make_shared<Slots>(*slots);
    std::erase(*next, slot);
    slots = std::move(next);
}
}
