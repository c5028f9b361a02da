#pragma once

#include "engine/audio/AudioOutput.h"
#include "engine/log/IRestLogger.h"
#include "engine/motion/Tween.h"
#include "foundation/audio/IAudioService.h"

/// What music and ambience share: clips from the cue or the loader, and volume tweens.
class AudioChannel
{
protected:
    AudioChannel(IClipLoader& loader, IRestLogger& logger, IRandom& random, QString tag)
        : loader(loader), logger(logger), random(random), tag(std::move(tag))
    {
    }
    ~AudioChannel()
    {
        life.Cancel();
        KillTweens();
    }

    Task<AudioClipPointer> ResolveClipAsync(const AudioCue* cue, CancellationToken token);
    void Prepare(AudioSource& source, const AudioCue& cue, AudioClipPointer clip);
    /// A token that fires ends the wait early, with a line; the operation then goes on.
    Task<> WaitFadeAsync(double fade, CancellationToken token, QString cancelledLine);
    void DuckSource(AudioSource& source, double baseVolume, double amount, double seconds);
    Tween Fade(AudioSource& source, double to, double seconds);
    void KillTweens();
    void ReleaseStreamKey(const QString& key);
    static void StopSource(AudioSource& source);
    static QString KeyOf(const AudioCue& cue) { return cue.Streamed ? cue.LoadKey : QString(); }

    IClipLoader& loader;
    IRestLogger& logger;
    IRandom& random;
    QString tag;
    std::vector<Tween> fades;
    Tween duck;
    /// Whoever goes on after a wait asks its token before touching the channel.
    CancellationSource life;
};

/// One track at a time, crossfading over two sources. Operations are numbered, and only the newest finishes its work.
class MusicChannel : public AudioChannel
{
public:
    MusicChannel(AudioSource& sourceA, AudioSource& sourceB, IClipLoader& loader, IRestLogger& logger, IRandom& random);

    const AudioCue* CurrentCue() const { return currentCue; }
    double CurrentTime() const { return active->IsPlaying() ? active->Time() : 0; }
    Task<> PlayAsync(const AudioCue* cue, double fade, CancellationToken token, double startTime);
    Task<> StopAsync(double fade, CancellationToken token);
    void Duck(double amount, double seconds);

private:
    Task<> BringBackAsync(double fade, CancellationToken token);

    AudioSource* active;
    AudioSource* idle;
    const AudioCue* currentCue = nullptr;
    const AudioCue* activeCue = nullptr; // what the active source holds, also while it fades out
    bool isCrossfading = false;
    QString activeStreamKey;
    QString pendingStreamKey;
    int generation = 0;
    double baseVolume = 0;
};

/// One loop that fades in and out.
class AmbienceChannel : public AudioChannel
{
public:
    AmbienceChannel(AudioSource& source, IClipLoader& loader, IRestLogger& logger, IRandom& random);

    Task<> PlayAsync(const AudioCue* cue, double fade, CancellationToken token);
    Task<> StopAsync(double fade, CancellationToken token);
    void Duck(double amount, double seconds);
    void Seek(double time);

private:
    AudioSource& source;
    const AudioCue* soundingCue = nullptr;
    QString activeStreamKey;
    QString incomingStreamKey;
    double baseVolume = 0;
    int playGeneration = 0;
    int requests = 0;
};
