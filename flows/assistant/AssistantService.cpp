/*
 * Asks the server for the hints of a screen and lets one coach say the first that is not retired.
 * ShowForAsync settles which coach and layout to use before it asks, then checks after the wait
 * that both coach and screen still exist. `active`, `shownHint` and `activeLayout` describe what
 * was shown last, and Hide relies on the first two to close the coach and retire his hint. Retired
 * codes are kept locally and also sent to the server.
 */
#include "flows/assistant/AssistantService.h"

#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"

namespace {
// These keys go to the server with GetHint. A new surface needs its own case, or an empty key is
// sent.
QString KeyOf(AssistantSurface surface)
{
    switch (surface)
    {
    case AssistantSurface::MainMenu:
        return QStringLiteral("main_menu");
    case AssistantSurface::NextMatch:
        return QStringLiteral("next_match");
    }
    return {};
}

/// Hidden parts included.
void CollectAssistants(QQuickItem& item, std::vector<AssistantPopupBase*>& found)
{
    // An item is looked at before its children, so the first coach found is the first in
    // depth-first order.
    if (auto* view = qobject_cast<ViewBase*>(&item))
        if (auto* assistant = dynamic_cast<AssistantPopupBase*>(view->Presenter()))
            found.push_back(assistant);
    for (QQuickItem* child : item.childItems())
        CollectAssistants(*child, found);
}

/// From the root down.
QString PathOf(const QQuickItem* item)
{
    QStringList names;
    // Walks upwards and prepends, which puts the root first. An item without a name shows its
    // class: an unnamed QQuickItem inside "menu" gives "menu/QQuickItem".
    for (; item; item = item->parentItem())
        names.prepend(item->objectName().isEmpty() ? QString::fromLatin1(item->metaObject()->className())
                                                   : item->objectName());
    return names.join('/');
}
}

HintQueue::HintQueue(const GetHintResponse& reply, const std::set<QString>& retired)
{
    // Empty entries and retired codes are dropped and the server's order is kept: from nothing, A
    // and B with A retired, B becomes the current hint.
    for (const std::optional<AssistantHint>& hint : reply.Hints)
        if (hint && !retired.contains(hint->HintCode))
            kept.push_back(*hint);
}

Task<> AssistantService::ShowForAsync(AssistantSurface surface, QQuickItem* container, Until left)
{
    // The screen may be destroyed during the request; the QPointer then turns null. `container`
    // itself is used only before the wait and must not be null.
    const QPointer<QQuickItem> place = container;
    const AssistantSurfacePresentation* presentation = catalog.Resolve(surface);
    if (!presentation)
    {
        logger.Warn("[Assistant] No presentation configured for surface " + EnumName(surface) + ".");
        co_return;
    }
    const QPointer<AssistantPopupBase> placed = FindPlaced(*container);
    AssistantSizeLayout layout;
    // A coach who is already speaking keeps the layout he was given, and is not hidden in between.
    if (placed && placed == active && activeLayout)
        layout = *activeLayout;
    else if (placed)
    {
        // Hidden before the request, so that the template's coach does not stand there without a
        // hint while the reply is awaited.
        placed->PrepareHidden();
        layout = placed->CaptureLayout();
    }
    else if (const AssistantSizeLayout* known = catalog.LayoutFor(presentation->Size))
    {
        layout = *known;
        // LayoutFor may fall back to an entry of another size. If only UpperBody is configured and
        // FullBody is asked for, its positions are used, but the size stays FullBody.
        layout.Size = presentation->Size;
    }
    else
    {
        logger.Warn("[Assistant] No layout configured for view size " + EnumName(presentation->Size) + ".");
        co_return;
    }

    // Remembered because `placed` turns null if its screen goes during the wait. The call then
    // ends instead of bringing in the shared coach.
    const bool hasPlaced = placed;
    const Result<GetHintResponse> reply = co_await api.GetHint(KeyOf(surface), left);
    if (!reply.IsSuccess())
    {
        logger.Warn("[Assistant] GetHint failed for " + EnumName(surface) + ": " + reply.Error().Key);
        co_return;
    }
    // Built after the reply, so a hint retired during the wait is left out too.
    const HintQueue queue(reply.Value(), retired);
    const AssistantHint* hint = queue.Current();
    if (!hint || !place)
        co_return;
    AssistantPopupBase* popup = hasPlaced ? placed.data() : EnsureShared(*place);
    if (!popup)
        co_return;
    if (active && active != popup)
        active->Hide();
    active = popup;
    shownHint = *hint;
    activeLayout = layout;
    popup->ShowHint(hint->Text, layout.Size, layout);
}

AssistantPopupBase* AssistantService::FindPlaced(QQuickItem& container) const
{
    std::vector<AssistantPopupBase*> found;
    CollectAssistants(container, found);
    // The shared coach may still sit in this container from an earlier hint, and must not pass for
    // one of the template's own.
    std::erase(found, shared.data());
    if (found.size() > 1)
        logger.Warn(QStringLiteral("[Assistant] %1 placed assistants under %2; using %3.")
                        .arg(QString::number(found.size()), PathOf(&container), PathOf(found.front()->View())));
    return found.empty() ? nullptr : found.front();
}

AssistantPopupBase* AssistantService::EnsureShared(QQuickItem& container)
{
    if (!shared)
    {
        // It is made outside every screen, or it would close with the first one for ever.
        shared = factory.TryCreate<AssistantPopupBase>(nullptr, std::make_shared<AssistantPopupDataModel>());
        if (!shared)
        {
            logger.Error(QStringLiteral("[Assistant] Failed to create AssistantPopupPresenter."));
            return nullptr;
        }
    }
    shared->View()->MoveInto(&container);
    return shared;
}

void AssistantService::Hide()
{
    if (shownHint && shownHint->RetiresOnLeave() && !shownHint->HintCode.isEmpty())
    {
        retired.insert(shownHint->HintCode);
        // Not awaited, so hiding does not wait for the server. The code is passed by value, as
        // `shownHint` is cleared right after.
        Forget(DismissRemoteAsync(shownHint->HintCode));
    }
    shownHint.reset();
    if (active)
        active->Hide();
    active = nullptr;
}

Task<> AssistantService::DismissRemoteAsync(QString hintCode)
{
    const Result<DismissHintResponse> reply = co_await api.DismissHint(hintCode, {});
    // A failure is only logged: the code stays in `retired`, so the hint keeps silent for this run
    // anyway.
    if (!reply.IsSuccess())
        logger.Warn("[Assistant] DismissHint failed for " + hintCode + ": " + reply.Error().Key);
}

void AssistantInstaller::InstallBindings(Container& container)
{
    container.Single<AssistantGameServerApi, RpcServices>().As<IAssistantApi>();
    container.Single<AssistantSurfaceCatalog>(
        [](Container&) { return std::make_unique<AssistantSurfaceCatalog>(AssistantSurfaceCatalog::Load()); });
    container.Single<AssistantService>(&Wire<AssistantService>).As<IAssistantService>();
}
