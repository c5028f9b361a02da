#include "foundation/screens/PresenterBase.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

PresenterBase::~PresenterBase()
{
    if (renderWait)
        renderWait->Cancel();
    Closed.Raise(*this);
    if (!view)
        return;
    view->presenter = nullptr;
    if (ownsView)
        delete view;
}

void PresenterBase::Attach(ViewBase* value, bool owns)
{
    view = value;
    ownsView = owns;
    if (view)
    {
        view->presenter = this;
        connect(view, &VisualElement::activeChanged, this, [this] {
            if (!view->IsActive())
                Hide();
        });
    }
    else
        EngineLog::Error("No ViewBase found on " + ShortTypeName(typeid(*this)) + ".");
    OnCreated();
}

void PresenterBase::Show()
{
    if (isActive)
        return;
    isActive = true;
    const QPointer<PresenterBase> self = this;
    OnOpen();
    if (!self)
        return;
    Opened.Raise(*this);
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
    isActive = false;
    if (renderWait)
        renderWait->Cancel();
    const QPointer<PresenterBase> self = this;
    OnClose();
    if (self)
        Closed.Raise(*this);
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
    token.ThrowIfCancelled();
    Rendered.Raise(*this);
}

std::vector<IPrewarmable*> PresenterBase::Prewarmables()
{
    if (auto* self = dynamic_cast<IPrewarmable*>(this))
        return {self};
    return {};
}
