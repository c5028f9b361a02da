/*
 * Keeps the loading overlay's state: the number of holds, the one presenter that is reused, and
 * the hide that may be pending. Handles reach the private Release as a friend.
 */
#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Task.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "foundation/screens/UIFactory.h"

/// Holds are counted: the overlay comes with the first and goes shortly after the last.
class LoadingService : public ILoadingService
{
public:
    static constexpr double HIDE_GRACE_SECONDS = 0.1;

    LoadingService(UIFactory& factory, IRestLogger& logger) : factory(factory), logger(logger) {}
    ~LoadingService() override { CancelPendingHide(); }

    Task<LoadingHandle> ShowAsync() override;
    // Read when the overlay is first made, so it has to be set before the first ShowAsync.
    void SetContainer(QQuickItem* value) { container = value; }
    bool IsShown() const { return presenter && presenter->IsOpen(); }

private:
    friend class LoadingHandle;
    void Release();
    Task<> HideLaterAsync(CancellationToken token);
    bool CancelPendingHide();

    UIFactory& factory;
    IRestLogger& logger;
    QPointer<QQuickItem> container;
    QPointer<LoadingPopupPresenter> presenter;
    // True after the first attempt even if it failed; presenter can then be null while holds are
    // still counted.
    bool creationEnded = false;
    int holds = 0;
    std::unique_ptr<CancellationSource> pendingHide;
    // Handles refer to this weakly. It goes with the service, and a handle that outlives the
    // service then does nothing.
    std::shared_ptr<LoadingService*> self = std::make_shared<LoadingService*>(this);
};

struct LoadingInstaller
{
    static void InstallBindings(Container& container);
};
