/*
 * Makes the toast presenter at the first message, then reuses it for later ones, and binds the
 * toast services.
 */
#include "foundation/popups/toast/ToastService.h"

void ToastService::Show(const QString& message, ToastType type, std::optional<double> duration)
{
    // Comes before the presenter is looked at, so an error is heard even when no toast can be
    // shown.
    if (type == ToastType::Error)
        audio.PlaySfx(sounds.Fail());
    if (!creationEnded)
    {
        // Set before the attempt, so a failed creation is logged once and not tried again.
        creationEnded = true;
        presenter = factory.TryCreate<ToastPopupPresenter>(container, std::make_shared<ToastPopupDataModel>());
        if (!presenter)
            logger.Error(QStringLiteral("[ToastService] Failed to create ToastPopupPresenter."));
    }
    if (presenter)
        presenter->ShowToast(message, type, duration, popups.HasActivePopup());
}

void ToastInstaller::InstallBindings(Container& container)
{
    ScreenRegistry::Of(container).Add<ToastPopupPresenter>();
    container.Single<ToastService, UIFactory, IRestLogger, IAudioService, SoundCatalog, PopupFlow>()
        .As<IToastService>();
    container.Single<NativeToast, IToastService>().As<INativeToast>();
}
