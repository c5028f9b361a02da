/*
 * Offers toasts to the rest of the game in two ways. ToastService sends messages to one presenter
 * that it makes late and keeps. NativeToast puts the platform-style call, with its long or short
 * flag, on top of the same service, so both end up in the same popup.
 */
#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/popups/toast/ToastPopup.h"
#include "foundation/screens/PopupFlow.h"

class ToastService : public IToastService
{
public:
    ToastService(UIFactory& factory, IRestLogger& logger, IAudioService& audio, const SoundCatalog& sounds,
                 const PopupFlow& popups)
        : factory(factory), logger(logger), audio(audio), sounds(sounds), popups(popups)
    {
    }
    void Show(const QString& message, ToastType type, std::optional<double> duration = {}) override;
    // Has to be called before the first Show, which makes the popup inside this container and does
    // not read it again.
    void SetContainer(QQuickItem* value) { container = value; }

private:
    UIFactory& factory;
    IRestLogger& logger;
    IAudioService& audio;
    const SoundCatalog& sounds;
    const PopupFlow& popups;
    QPointer<QQuickItem> container;
    // Null before the first Show, and also after it if creation failed; messages are then dropped.
    QPointer<ToastPopupPresenter> presenter;
    bool creationEnded = false;
};

/// The platform's own toast, outside the game's screen.
class INativeToast
{
public:
    virtual ~INativeToast() = default;
    virtual void Show(const QString& message, bool isLong) = 0;
};

/// On a machine without such a thing the game's own toast says it.
class NativeToast : public INativeToast
{
public:
    explicit NativeToast(IToastService& toasts) : toasts(toasts) {}
    // A long toast stays 3.5 seconds and a short one 2, whatever the Info style says, because a
    // given duration goes first.
    void Show(const QString& message, bool isLong) override { toasts.Show(message, ToastType::Info, isLong ? 3.5 : 2); }

private:
    IToastService& toasts;
};

struct ToastInstaller
{
    static void InstallBindings(Container& container);
};
