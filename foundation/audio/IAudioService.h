#pragma once

#include "engine/tasks/Task.h"
#include "foundation/audio/AudioCue.h"

#include <memory>

/// A running sound effect. Its voice may be taken over by a later sound; the handle then speaks for that one.
class ISfxHandle
{
public:
    virtual ~ISfxHandle() = default;
    virtual bool IsPlaying() const = 0;
    virtual void SetPitch(double pitch) = 0;
    virtual void Stop() = 0;
};

/// The game's only way to make sound. A null cue is logged and ignored. Times are in seconds.
class IAudioService
{
public:
    virtual ~IAudioService() = default;

    virtual void PlaySfx(const AudioCue* cue) = 0;
    /// Null when the sound was refused; that is nothing to worry about.
    virtual std::unique_ptr<ISfxHandle> PlaySfxHandle(const AudioCue* cue, double startTime) = 0;
    virtual Task<> PlayMusicAsync(const AudioCue* cue, double fade, CancellationToken token = {},
                                  double startTime = 0) = 0;
    virtual Task<> StopMusicAsync(double fade, CancellationToken token = {}) = 0;
    virtual const AudioCue* CurrentMusicCue() const = 0;
    virtual double MusicPlaybackTime() const = 0;
    virtual void SetBusVolume(AudioBus bus, double linear01) = 0;
    virtual void SetBusMuted(AudioBus bus, bool muted) = 0;
    /// Lowers the music by a share of its volume and brings it back.
    virtual void DuckMusic(double amount, double seconds) = 0;
    virtual Task<> PlayAmbienceAsync(const AudioCue* cue, double fade, CancellationToken token = {}) = 0;
    virtual Task<> StopAmbienceAsync(double fade, CancellationToken token = {}) = 0;
    virtual void DuckAmbience(double amount, double seconds) = 0;
    virtual void SeekAmbience(double time) = 0;
};

/// Fetches long sounds when they are needed.
class IClipLoader
{
public:
    virtual ~IClipLoader() = default;
    /// Null when there is none.
    virtual Task<AudioClipPointer> LoadAsync(QString key, CancellationToken token) = 0;
    virtual void Release(const QString& key) = 0;
};
