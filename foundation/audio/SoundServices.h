#pragma once

#include "engine/container/Container.h"
#include "engine/elements/InputElements.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/settings/SettingsService.h"

#include <functional>
#include <map>

/// Long sounds by their key, from the addresses "Audio/…". One of each is held until it is given back.
class AssetCatalogClipLoader : public IClipLoader
{
public:
    using Load = std::function<Task<AudioClipPointer>(QString address)>;
    explicit AssetCatalogClipLoader(IRestLogger& logger, Load load = {});

    Task<AudioClipPointer> LoadAsync(QString key, CancellationToken token) override;
    void Release(const QString& key) override { handles.erase(key); }

private:
    IRestLogger& logger;
    Load load;
    std::map<QString, AudioClipPointer> handles;
    CancellationSource life;
};

class ErrorSoundPlayer
{
public:
    ErrorSoundPlayer(IAudioService& audio, const SoundCatalog& catalog) : audio(audio), catalog(catalog) {}
    void Play() { audio.PlaySfx(catalog.Fail()); }

private:
    IAudioService& audio;
    const SoundCatalog& catalog;
};

/// Starts the loading music by being made.
class LoadingMusicPlayer
{
public:
    LoadingMusicPlayer(IAudioService& audio, const SoundCatalog& catalog, IRestLogger& logger);
};

/// Mutes what the player switched off; ambience goes with the sound effects.
class SoundSettingsBridge
{
public:
    SoundSettingsBridge(SettingsService& settings, IAudioService& audio, IRestLogger& logger);

private:
    Subscriptions links;
};

/// Lets every button be heard. A template says `sound: "cardSelect"` for another sound and `sound: "none"` for silence.
class ButtonClickSound
{
public:
    ButtonClickSound(IAudioService& audio, const SoundCatalog& catalog);

private:
    Subscription link;
};

/// Lets every toggle be heard, on and off alike, but not when a screen sets it to what it was.
class ToggleSound
{
public:
    ToggleSound(IAudioService& audio, const SoundCatalog& catalog)
        : link(ToggleElement::AnyChanged.Subscribe([&](bool) { audio.PlaySfx(catalog.ToggleOnOff()); }))
    {
    }

private:
    Subscription link;
};

struct AudioInstaller
{
    static void InstallBindings(Container& container);
};
struct SoundInstaller
{
    static void InstallBindings(Container& container);
    /// What sounds or listens from the first moment on. Call it when all is bound.
    static void Start(Container& container);
};
struct SettingsInstaller
{
    static void InstallBindings(Container& container);
};
