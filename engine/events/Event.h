#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// Detaches its subscriber when it dies or is replaced. Outliving the event is fine.
class [[nodiscard]] Subscription
{
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> detach);
    Subscription(Subscription&& other) noexcept;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription();

    void Detach();
    bool IsAttached() const { return detach != nullptr; }

private:
    std::function<void()> detach;
};

/// The subscriptions of one owner, ended together.
class Subscriptions
{
public:
    Subscriptions() = default;
    Subscriptions(Subscriptions&&) noexcept;
    Subscriptions& operator=(Subscriptions&&) noexcept;
    ~Subscriptions();

    Subscriptions& operator+=(Subscription&& one);
    void Clear();

private:
    std::vector<Subscription> all;
};

namespace detail {
/// Who listens to an event, whatever the event tells. It stands apart so that it is compiled once, not for each event.
class Listeners
{
public:
    struct Slot
    {
        bool live = true;
        virtual ~Slot() = default;
    };
    using Slots = std::vector<std::shared_ptr<Slot>>;

    Listeners();
    Listeners(const Listeners&) = delete;
    Listeners& operator=(const Listeners&) = delete;
    ~Listeners();

    Subscription Add(std::unique_ptr<Slot> added);
    const std::shared_ptr<const Slots>& All() const { return slots; }

private:
    struct Anchor
    {
        Listeners* self;
    };
    void Remove(const std::shared_ptr<Slot>& slot);

    std::shared_ptr<const Slots> slots;
    std::shared_ptr<Anchor> anchor;
};
}

/// Calls its subscribers in order, at once, over a snapshot: who subscribes during a call hears the next one.
/// Who detaches during a call is not called any more, since its object may be gone. Exceptions go to the caller.
template <class... Args>
class Event
{
public:
    using Handler = std::function<void(Args...)>;

    Subscription Subscribe(Handler handler) { return listeners.Add(std::make_unique<Slot>(std::move(handler))); }

    void Raise(Args... args) const
    {
        const auto snapshot = listeners.All();
        for (const auto& slot : *snapshot)
            if (slot->live)
                static_cast<const Slot&>(*slot).handler(args...);
    }
    void operator()(Args... args) const { Raise(args...); }
    /// One that throws does not keep the others from hearing. `failed` runs where the error is the current exception.
    template <class Failed>
    void RaiseToEach(Failed failed, Args... args) const
    {
        const auto snapshot = listeners.All();
        for (const auto& slot : *snapshot)
            if (slot->live)
                try
                {
                    static_cast<const Slot&>(*slot).handler(args...);
                }
                catch (...)
                {
                    failed();
                }
    }

    bool HasSubscribers() const { return !listeners.All()->empty(); }

private:
    struct Slot : detail::Listeners::Slot
    {
        explicit Slot(Handler handler) : handler(std::move(handler)) {}
        Handler handler;
    };

    detail::Listeners listeners;
};
