/*
 * Takes a screen through opening and closing and keeps its view in step. Show opens the view,
 * raises Opened and, at the end of the frame, Rendered; Hide stops what runs while open, closes
 * the view and raises Closed. Calls that change nothing return at once. Handlers may destroy the
 * presenter, so a weak pointer to itself is checked before it goes on.
 */
#include "foundation/screens/PresenterBase.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/CompletionSource.h"

PresenterBase::~PresenterBase()
{
    whileOpen.Clear();
    closing.Cancel();
    if (renderWait)
        renderWait->Cancel();
    Closed.Raise(*this);
    if (!view)
        return;
    // A view that is not owned lives on, and must not point to a dead presenter.
    view->presenter = nullptr;
    if (ownsView)
        delete view;
}

void PresenterBase::Attach(ViewBase* value, bool owns)
{
    view = value;
    ownsView = owns;
    if (view)
        view->presenter = this;
    else
        EngineLog::Error("No ViewBase found on " + ShortTypeName(typeid(*this)) + ".");
    // Whoever switches off the view, or a part of the page that it stands in, closes it.
    for (QQuickItem* item = view; item; item = item->parentItem())
        if (auto* element = qobject_cast<VisualElement*>(item))
            connect(element, &VisualElement::activeChanged, this, [this, element] {
                if (!element->IsActive())
                    Hide();
            });
    OnCreated();
}

void PresenterBase::Show()
{
    if (isActive)
        return;
    isActive = true;
    // A cancelled source stays cancelled, so each opening needs a new one.
    closing = CancellationSource();
    const QPointer<PresenterBase> self = this;
    OnOpen();
    if (!self)
        return;
    Opened.Raise(*this);
    // An Opened handler may have closed the screen again, and then Rendered must not follow.
    if (!self || !isActive)
        return;
    if (renderWait)
        renderWait->Cancel();
    renderWait = std::make_unique<CancellationSource>();
    Forget(RaiseRenderedAsync(renderWait->Token()));
}

void PresenterBase::Hide()
{
    if (!isActive)
        return;
    // Set before the view is closed: the view turning inactive calls Hide again, which then
    // returns at once.
    isActive = false;
    if (renderWait)
        renderWait->Cancel();
    whileOpen.Clear();
    const QPointer<PresenterBase> self = this;
    closing.Cancel();
    OnClose();
    if (self)
        Closed.Raise(*this);
}

Task<> PresenterBase::HasGone(QPointer<PresenterBase> screen)
{
    if (!screen)
        co_return;
    CompletionSource<> gone;
    // Hiding and destruction can both arrive, and the second must do no harm.
    const auto end = [&gone] { gone.TryComplete(); };
    // With a view, the wait ends when the view reports itself hidden; Closed comes from the
    // presenter and serves only where there is no view.
    const Subscription hidden = screen->View() ? screen->View()->Hidden.Subscribe(end)
                                               : screen->Closed.Subscribe([end](PresenterBase&) { end(); });
    const Subscription destroyed = CancellationToken::Of(screen).Register(end);
    co_await gone.Task();
}

void PresenterBase::OnOpen()
{
    if (view)
        view->Show();
}

void PresenterBase::OnClose()
{
    if (view)
        view->Hide();
}

Task<> PresenterBase::RaiseRenderedAsync(CancellationToken token)
{
    co_await FrameLoop::Current().EndOfFrame(token);
    // Hide and the destructor cancel this token, so a closed or destroyed presenter is not touched
    // after the wait.
    token.ThrowIfCancelled();
    Rendered.Raise(*this);
}
