/*
 * Counts who needs the loading overlay, and shows or hides it accordingly. ShowAsync adds a hold
 * and returns a handle; disposing of the handle leads to Release, which takes the hold off and at
 * zero starts a delayed hide. A ShowAsync within that delay cancels the hide, so the overlay stays
 * up between two loads that follow closely.
 */
#include "foundation/popups/loading/LoadingService.h"

#include "engine/frames/FrameLoop.h"

void LoadingHandle::Dispose()
{
    // The handle is emptied first, so a second Dispose releases nothing. The lock fails once the
    // service has died.
    if (const auto live = std::exchange(service, {}).lock())
        (*live)->Release();
}

Task<LoadingHandle> LoadingService::ShowAsync()
{
    if (CancelPendingHide())
        logger.Debug(QStringLiteral("[LoadingService] Pending hide canceled by a new ShowAsync."));
    ++holds;
    if (!creationEnded)
    {
        creationEnded = true; // Whatever comes of it: nobody asks twice for an overlay that cannot be made.
        presenter = factory.TryCreate<LoadingPopupPresenter>(container, std::make_shared<LoadingPopupDataModel>());
        if (!presenter)
            logger.Error(QStringLiteral("[LoadingService] Failed to create LoadingPopupPresenter."));
    }
    if (presenter)
        presenter->Show();
    co_return LoadingHandle(self);
}

void LoadingService::Release()
{
    holds = std::max(holds - 1, 0);
    if (holds > 0)
        return;
    CancelPendingHide();
    pendingHide = std::make_unique<CancellationSource>();
    Forget(HideLaterAsync(pendingHide->Token()));
}

Task<> LoadingService::HideLaterAsync(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(HIDE_GRACE_SECONDS, token, TimeKind::Real);
    token.ThrowIfCancelled();
    // The delay has run out, so the source is dropped; otherwise the next ShowAsync would take
    // this hide for one still pending.
    pendingHide = nullptr;
    if (holds < 1 && presenter)
        presenter->Hide();
}

bool LoadingService::CancelPendingHide()
{
    const auto pending = std::exchange(pendingHide, nullptr);
    if (pending)
        pending->Cancel();
    return pending != nullptr;
}

void LoadingInstaller::InstallBindings(Container& container)
{
    ScreenRegistry::Of(container).Add<LoadingPopupPresenter>();
    container.Single<LoadingService, UIFactory, IRestLogger>().As<ILoadingService>();
}
