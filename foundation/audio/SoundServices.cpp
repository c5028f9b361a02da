/*
 * Connects the audio service to the rest of the game: it loads long clips, starts the loading
 * music, carries the player's settings to the buses and gives buttons their click. The installers
 * bind these objects in the container, and SoundInstaller::Start then asks for those that must be
 * there from the beginning. The listeners work through subscriptions they hold as members, so they
 * hear events for as long as they live. They keep references to the audio service and the catalog,
 * which must outlive them.
 */
#include "foundation/audio/SoundServices.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/frames/FrameLoop.h"
#include "engine/random/Random.h"
#include "engine/window/GameWindow.h"
#include "foundation/audio/AudioService.h"
#include "foundation/text/TextUtility.h"

// Inside the initialisers "load" on the right is the parameter, not the member. An empty one is
// replaced by the asset catalog's own loader.
AssetCatalogClipLoader::AssetCatalogClipLoader(IRestLogger& logger, Load load)
    : logger(logger), load(load ? std::move(load) : &AssetCatalog::LoadClipAsync)
{
}

Task<AudioClipPointer> AssetCatalogClipLoader::LoadAsync(QString key, CancellationToken token)
{
    // A clip that is already held is returned without loading, even if the token is cancelled by
    // now.
    if (const auto held = handles.find(key); held != handles.end())
        co_return held->second;
    const QString address = "Audio/" + key;
    // Taken before the wait and kept in the coroutine, so the check after it needs no member of
    // the loader. Only past that check are logger and handles touched.
    const CancellationToken alive = life.Token();
    const AudioClipPointer clip = co_await load(address);
    alive.ThrowIfCancelled();
    if (!clip)
        logger.Error("[AssetCatalogClipLoader] Failed to load '" + address + "'.");
    // A caller who cancelled gets null and the clip is not kept, so the next request for the key
    // loads it again. A failed load is not remembered either.
    if (!clip || token.IsCancelled())
        co_return nullptr;
    handles[key] = clip;
    co_return clip;
}

LoadingMusicPlayer::LoadingMusicPlayer(IAudioService& audio, const SoundCatalog& catalog, IRestLogger& logger)
{
    constexpr double loadingMusicFade = 1;
    logger.Debug(QStringLiteral("[LoadingMusicPlayer] Boot: playing loading music."));
    Forget(audio.PlayMusicAsync(catalog.LoadingMusic(), loadingMusicFade));
}

SoundSettingsBridge::SoundSettingsBridge(SettingsService& settings, IAudioService& audio, IRestLogger& logger)
{
    const auto setMusic = [&audio](bool enabled) { audio.SetBusMuted(AudioBus::Music, !enabled); };
    // The setting says what is on and the bus wants to know what is muted, hence the negation. One
    // switch serves two buses here.
    const auto setSfx = [&audio](bool enabled) {
        audio.SetBusMuted(AudioBus::Sfx, !enabled);
        audio.SetBusMuted(AudioBus::Ambience, !enabled);
    };
    // The present settings are applied by hand first, since the subscriptions below are for later
    // changes.
    setMusic(settings.MusicEnabled());
    setSfx(settings.SfxEnabled());
    links += settings.MusicChanged.Subscribe(setMusic);
    links += settings.SfxChanged.Subscribe(setSfx);
    logger.Info(QStringLiteral("[SoundSettingsBridge] Applied initial mute: music=%1, sfx=%2.")
                    .arg(TrueOrFalse(settings.MusicEnabled()), TrueOrFalse(settings.SfxEnabled())));
}

ButtonClickSound::ButtonClickSound(IAudioService& audio, const SoundCatalog& catalog)
    : link(ButtonElement::AnyClicked.Subscribe([&](const ButtonElement& button) {
          // An empty name means the usual click and "none" means silence. Any other name is looked
          // up, and one that the catalog lacks gives a null cue, which the audio service logs and
          // ignores.
          if (button.Sound().isEmpty())
              audio.PlaySfx(catalog.UiClick());
          else if (button.Sound() != QLatin1String("none"))
              audio.PlaySfx(catalog.Find(button.Sound()));
      }))
{
}

void AudioInstaller::InstallBindings(Container& container)
{
    container.Single<AudioService, AudioMixerConfig, IClipLoader, IRestLogger, IRandom>().As<IAudioService>();
}

void SoundInstaller::InstallBindings(Container& container)
{
    container.Single<SoundCatalog>();
    // An output that was bound beforehand is kept, so a different one has to be bound before this
    // runs.
    if (!container.Has<AudioOutput>())
        container.Single<AudioOutput>();
    container.Single<AudioMixerConfig, AudioOutput>();
    container
        .Single<AssetCatalogClipLoader>(
            [](Container& c) { return std::make_unique<AssetCatalogClipLoader>(c.Get<IRestLogger>()); })
        .As<IClipLoader>();
    AudioInstaller::InstallBindings(container);
    container.Single<ErrorSoundPlayer, IAudioService, SoundCatalog>();
    container.Single<SoundSettingsBridge, SettingsService, IAudioService, IRestLogger>();
    container.Single<LoadingMusicPlayer, IAudioService, SoundCatalog, IRestLogger>();
    container.Single<ButtonClickSound, IAudioService, SoundCatalog>();
    container.Single<ToggleSound, IAudioService, SoundCatalog>();
}

/// One sound after the other, once the start no longer needs the whole machine. Its buttons can be heard from the first.
static Task<> PreloadAsync(const SoundCatalog* catalog)
{
    constexpr double untilSettled = 2;
    if (const AudioCue* click = catalog->UiClick())
        click->Preload();
    co_await FrameLoop::Current().Delay(untilSettled, {}, TimeKind::Real);
    for (const auto& [name, cue] : catalog->All())
    {
        cue.Preload();
        // Three frames between two cues spread the work, so 40 cues take about 120 frames after
        // the first two seconds.
        co_await FrameLoop::Current().DelayFrames(3);
    }
}

void SoundInstaller::Start(Container& container)
{
    if (auto* window = container.Find<GameWindow>())
        container.Get<AudioOutput>().SuspendWith(window->Paused);
    // The bridge has to come before the loading music: it mutes the bus of a player who switched
    // music off, who would otherwise hear the beginning.
    container.Get<SoundSettingsBridge>();
    container.Get<LoadingMusicPlayer>();
    // Runs on after Start has returned and holds a bare pointer to the catalog, which therefore
    // has to outlive the preloading.
    Forget(PreloadAsync(&container.Get<SoundCatalog>()));
    container.Get<ButtonClickSound>();
    container.Get<ToggleSound>();
}

void SettingsInstaller::InstallBindings(Container& container)
{
    container.Single<SettingsService, IPreferences, IRestLogger>();
    // As with the output, a vibrator bound earlier wins; otherwise NoVibrator fills the place, so
    // that HapticFeedback can be built.
    if (!container.Has<IVibrator>())
        container.Single<NoVibrator>().As<IVibrator>();
    container.Single<HapticFeedback, SettingsService, IVibrator, IRestLogger>();
}
