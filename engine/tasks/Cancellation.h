#pragma once

#include "engine/events/Event.h"

#include <atomic>
#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>
#include <vector>

class QObject;

/// How a task ends that was asked to stop.
struct Cancelled : std::exception
{
    const char* what() const noexcept override { return "cancelled"; }
};

namespace detail {
struct CancellationState
{
    std::atomic<bool> cancelled = false; // Worker threads may look; everything else stays on the main thread.
    Event<> fired;
};
}

/// Tells work that nobody wants its result any more. A default token never fires.
class CancellationToken
{
public:
    CancellationToken() = default;

    bool IsCancelled() const { return state && state->cancelled; }
    bool CanBeCancelled() const { return state != nullptr; }
    void ThrowIfCancelled() const
    {
        if (IsCancelled())
            throw Cancelled{};
    }
    /// Runs the action when the token fires, at once if it has fired already.
    Subscription Register(std::function<void()> action) const
    {
        if (!state)
            return {};
        if (state->cancelled)
        {
            action();
            return {};
        }
        return state->fired.Subscribe(std::move(action));
    }
    friend bool operator==(const CancellationToken&, const CancellationToken&) = default;

    /// A token that fires when the object is destroyed.
    static CancellationToken Of(QObject* object);

private:
    friend class CancellationSource;
    explicit CancellationToken(std::shared_ptr<detail::CancellationState> state) : state(std::move(state)) {}
    std::shared_ptr<detail::CancellationState> state;
};

/// Fires its token once. Dying without firing leaves the token quiet for ever.
class CancellationSource
{
public:
    CancellationSource() = default;
    /// Also fires when any of the given tokens does.
    explicit CancellationSource(std::initializer_list<CancellationToken> parents)
    {
        for (const CancellationToken& parent : parents)
            links += parent.Register([state = state] { Fire(*state); });
    }
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&&) = default;

    CancellationToken Token() const { return CancellationToken(state); }
    bool IsCancelled() const { return state->cancelled; }
    void Cancel()
    {
        const auto keep = state; // A listener may destroy this source.
        Fire(*keep);
    }

private:
    static void Fire(detail::CancellationState& state)
    {
        if (!state.cancelled.exchange(true))
            state.fired.Raise();
    }

    std::shared_ptr<detail::CancellationState> state = std::make_shared<detail::CancellationState>();
    Subscriptions links;
};
