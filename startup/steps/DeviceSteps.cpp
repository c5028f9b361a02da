/*
 * Gets the phone, the window and the splash page ready as separate start-up steps, each answering
 * with a bool. Three of them finish at once through Done(true); the splash step awaits its page
 * and can answer false. ShowAsync is given no container there, so UIStartupStep should have set
 * the default container for pages before it.
 */
#include "startup/steps/DeviceSteps.h"

#include "engine/window/GameWindow.h"
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "foundation/screens/PopupFlow.h"
#include "foundation/tasks/JobQueues.h"
#include "ui/splash/SplashPage.h"

#include <QLocale>

Task<bool> DeviceSettingsStartupStep::ExecuteAsync()
{
    platform.KeepScreenAwake();
    // A phone stops the game in the background by itself, and the window draws as often as the screen does.
    QLocale::setDefault(QLocale::c()); // Numbers are written the same on every phone.
    logger.Info(
        QStringLiteral("[Startup] Device settings applied: never sleep, runInBackground off, invariant culture."));
    return Done(true);
}

Task<bool> MainThreadDispatcherStartupStep::ExecuteAsync()
{
    // Get is called here for its effect alone and its result is dropped. A dispatcher that exists
    // already is left as it is.
    if (!EngineMainThreadDispatcher::Exists())
        container.Get<EngineMainThreadDispatcher>();
    return Done(true);
}

Task<bool> UIStartupStep::ExecuteAsync()
{
    GameWindow& window = container.Get<GameWindow>();
    container.Get<PageFlow>().SetDefaultContainer(window.Layer(WindowLayer::Pages));
    container.Get<PopupFlow>().SetDefaultContainer(window.Layer(WindowLayer::Popups));
    // The loading overlay and the toasts share one layer, while pages and popups have one each.
    container.Get<LoadingService>().SetContainer(window.Layer(WindowLayer::Overlay));
    container.Get<ToastService>().SetContainer(window.Layer(WindowLayer::Overlay));
    return Done(true);
}

Task<bool> SplashPageStartupStep::ExecuteAsync()
{
    if (co_await pageFlow.ShowAsync(std::make_shared<SplashPageDataModel>()))
        co_return true;
    logger.Error(QStringLiteral("[Startup] Failed to create splash page."));
    co_return false;
}
