#include "foundation/popups/toast/ToastService.h"

void ToastService::Show(const QString& message, ToastType type, std::optional<double> duration)
{
    if (type == ToastType::Error)
        audio.PlaySfx(sounds.Fail());
    if (!creationEnded)
    {
        creationEnded = true;
        presenter = qobject_cast<ToastPopupPresenter*>(factory.Create(container, std::make_shared<ToastPopupDataModel>()));
        if (!presenter)
            logger.Error(QStringLiteral("[ToastService] Failed to create ToastPopupPresenter."));
    }
    if (presenter)
        presenter->ShowToast(message, type, duration);
}

void ToastInstaller::InstallBindings(Container& container)
{
    container.Get<ScreenRegistry>().Add<ToastPopupPresenter>(QStringLiteral("Popup/Toast"));
    container.Single<ToastService, UIFactory, IRestLogger, IAudioService, SoundCatalog>().As<IToastService>();
    container.Single<NativeToast, IToastService>().As<INativeToast>();
}
