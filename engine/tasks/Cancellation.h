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
    // Every coroutine takes and keeps some: written out once, not in each of them.
    CancellationToken(const CancellationToken&);
    CancellationToken(CancellationToken&&) noexcept;
    CancellationToken& operator=(const CancellationToken&);
    CancellationToken& operator=(CancellationToken&&) noexcept;
    ~CancellationToken();

    bool IsCancelled() const { return state && state->cancelled; }
    bool CanBeCancelled() const { return state != nullptr; }
    void ThrowIfCancelled() const;
    /// The same for work that nobody waits for: whoever would tell of its failure keeps quiet.
    CancellationToken Quietly() const;
    bool IsQuiet() const { return isQuiet; }
    /// Runs the action when the token fires, at once if it has fired already.
    Subscription Register(std::function<void()> action) const;
    friend bool operator==(const CancellationToken&, const CancellationToken&) = default;

    /// A token that fires when the object is destroyed.
    static CancellationToken Of(QObject* object);

private:
    friend class CancellationSource;
    explicit CancellationToken(std::shared_ptr<detail::CancellationState> state);
    std::shared_ptr<detail::CancellationState> state;
    bool isQuiet = false;
};

/// Fires its token once. Dying without firing leaves the token quiet for ever.
class CancellationSource
{
public:
    CancellationSource();
    /// Also fires when any of the given tokens does.
    explicit CancellationSource(std::initializer_list<CancellationToken> parents);
    CancellationSource(CancellationSource&&) noexcept;
    CancellationSource& operator=(CancellationSource&&) noexcept;
    ~CancellationSource();

    CancellationToken Token() const;
    bool IsCancelled() const { return state->cancelled; }
    void Cancel();

private:
    std::shared_ptr<detail::CancellationState> state;
    Subscriptions links;
};
