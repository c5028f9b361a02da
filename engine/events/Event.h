#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// Detaches its subscriber when it dies or is replaced. Outliving the event is fine.
class [[nodiscard]] Subscription
{
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> detach) : detach(std::move(detach)) {}
    Subscription(Subscription&& other) noexcept : detach(std::exchange(other.detach, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept
    {
        if (this != &other)
        {
            Detach();
            detach = std::exchange(other.detach, nullptr);
        }
        return *this;
    }
    ~Subscription() { Detach(); }

    void Detach()
    {
        if (const auto last = std::exchange(detach, nullptr))
            last();
    }
    bool IsAttached() const { return detach != nullptr; }

private:
    std::function<void()> detach;
};

/// The subscriptions of one owner, ended together.
class Subscriptions
{
public:
    Subscriptions& operator+=(Subscription&& one)
    {
        all.push_back(std::move(one));
        return *this;
    }
    void Clear() { all.clear(); }

private:
    std::vector<Subscription> all;
};

/// Calls its subscribers in order, at once, over a snapshot: who subscribes during a call hears the next one.
/// Who detaches during a call is not called any more, since its object may be gone. Exceptions go to the caller.
template <class... Args>
class Event
{
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    Subscription Subscribe(Handler handler)
    {
        auto slot = std::make_shared<Slot>(Slot{std::move(handler)});
        auto next = std::make_shared<Slots>(*slots);
        next->push_back(slot);
        slots = std::move(next);
        return Subscription([owner = std::weak_ptr<Anchor>(anchor), slot] {
            slot->live = false;
            if (const auto event = owner.lock())
                event->self->Remove(slot);
        });
    }

    void Raise(Args... args) const
    {
        const std::shared_ptr<const Slots> snapshot = slots;
        for (const auto& slot : *snapshot)
            if (slot->live)
                slot->handler(args...);
    }
    void operator()(Args... args) const { Raise(args...); }
    /// One that throws does not keep the others from hearing. `failed` runs where the error is the current exception.
    template <class Failed>
    void RaiseToEach(Failed failed, Args... args) const
    {
        const std::shared_ptr<const Slots> snapshot = slots;
        for (const auto& slot : *snapshot)
            if (slot->live)
                try
                {
                    slot->handler(args...);
                }
                catch (...)
                {
                    failed();
                }
    }

    bool HasSubscribers() const { return !slots->empty(); }

private:
    struct Slot
    {
        Handler handler;
        bool live = true;
    };
    using Slots = std::vector<std::shared_ptr<Slot>>;
    struct Anchor
    {
        Event* self;
    };

    void Remove(const std::shared_ptr<Slot>& slot)
    {
        auto next = std::make_shared<Slots>(*slots);
        std::erase(*next, slot);
        slots = std::move(next);
    }

    std::shared_ptr<const Slots> slots = std::make_shared<Slots>();
    std::shared_ptr<Anchor> anchor = std::make_shared<Anchor>(Anchor{this});
};
