/*
 * Carries a cancellation from a source to its tokens through one shared state, which holds a flag
 * and a list of listeners. Fire sets the flag and then raises the event; Register adds a listener
 * or, if it is too late for that, runs it at once. Sources can be chained to parent tokens, and a
 * token can be tied to the life of a QObject.
 */
#include "engine/tasks/Cancellation.h"

#include <QObject>

namespace {
// A child of the watched object, so Qt deletes it with its parent. That happens in the QObject
// destructor, when the derived parts of the object are already gone, so listeners must not use
// them.
class LifeWatch : public QObject
{
public:
    explicit LifeWatch(QObject* watched) : QObject(watched) {}
    ~LifeWatch() override { source.Cancel(); }
    CancellationSource source;
};

void Fire(detail::CancellationState& state)
{
    // The exchange lets only the first call raise the event, and the flag is already set when
    // listeners run.
    if (!state.cancelled.exchange(true))
        state.fired.Raise();
}
}

CancellationToken::CancellationToken(std::shared_ptr<detail::CancellationState> state) : state(std::move(state)) {}
CancellationToken::CancellationToken(const CancellationToken&) = default;
CancellationToken::CancellationToken(CancellationToken&&) noexcept = default;
CancellationToken& CancellationToken::operator=(const CancellationToken&) = default;
CancellationToken& CancellationToken::operator=(CancellationToken&&) noexcept = default;
CancellationToken::~CancellationToken() = default;

void CancellationToken::ThrowIfCancelled() const
{
    if (IsCancelled())
        throw Cancelled{};
}

CancellationToken CancellationToken::Quietly() const
{
    CancellationToken quiet = *this;
    quiet.isQuiet = true;
    return quiet;
}

Subscription CancellationToken::Register(std::function<void()> action) const
{
    if (!state)
        return {};
    // The action runs inside this call, before the caller has a subscription in hand.
    if (state->cancelled)
    {
        action();
        return {};
    }
    return state->fired.Subscribe(std::move(action));
}

CancellationToken CancellationToken::Of(QObject* object)
{
    // One watch serves all tokens of an object. It has no Q_OBJECT macro, hence dynamic_cast and
    // not qobject_cast.
    for (QObject* child : object->children())
        if (const auto* watch = dynamic_cast<LifeWatch*>(child))
            return watch->source.Token();
    return (new LifeWatch(object))->source.Token();
}

CancellationSource::CancellationSource() : state(std::make_shared<detail::CancellationState>()) {}
CancellationSource::CancellationSource(std::initializer_list<CancellationToken> parents) : CancellationSource()
{
    // The state is captured, not `this`, so the link still works after the source has been moved.
    // A parent that is already cancelled cancels the new source right here.
    for (const CancellationToken& parent : parents)
        links += parent.Register([state = state] { Fire(*state); });
}
CancellationSource::CancellationSource(CancellationSource&&) noexcept = default;
CancellationSource& CancellationSource::operator=(CancellationSource&&) noexcept = default;
CancellationSource::~CancellationSource() = default;

CancellationToken CancellationSource::Token() const
{
    return CancellationToken(state);
}

void CancellationSource::Cancel()
{
    const auto keep = state; // A listener may destroy this source.
    Fire(*keep);
}
