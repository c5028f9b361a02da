/*
 * Plays short effects through a pool of voices and hands music and ambience to one channel object
 * each. Calls to play, stop, duck or seek on those two go straight to the channel, while volume
 * and mute are kept per bus in a table of this class. The logger and the random source are held by
 * reference, so both must outlive the service.
 */
#pragma once

#include "foundation/audio/AudioChannels.h"
#include "foundation/audio/AudioMixerConfig.h"

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

/// Twelve voices for effects, two sources for music, one for ambience.
class AudioService : public IAudioService
{
public:
    static constexpr int VoiceCount = 12;
    // By the amplitude formula 20·log10(x), 0.0001 comes to -80 dB, which is the value of MutedDb,
    // so changing one alone parts the two.
    static constexpr double MinLinear = 0.0001;
    static constexpr double MutedDb = -80;

    AudioService(const AudioMixerConfig& config, IClipLoader& loader, IRestLogger& logger, IRandom& random);

    // Starts at second 0 and drops the handle at once. Whoever wants to stop the sound or change
    // its pitch has to call PlaySfxHandle.
    void PlaySfx(const AudioCue* cue) override { PlaySfxHandle(cue, 0); }
    std::unique_ptr<ISfxHandle> PlaySfxHandle(const AudioCue* cue, double startTime) override;
    Task<> PlayMusicAsync(const AudioCue* cue, double fade, CancellationToken token, double startTime) override
    {
        return music->PlayAsync(cue, fade, std::move(token), startTime);
    }
    Task<> StopMusicAsync(double fade, CancellationToken token) override
    {
        return music->StopAsync(fade, std::move(token));
    }
    const AudioCue* CurrentMusicCue() const override { return music->CurrentCue(); }
    double MusicPlaybackTime() const override { return music->CurrentTime(); }
    void SetBusVolume(AudioBus bus, double linear01) override;
    void SetBusMuted(AudioBus bus, bool muted) override;
    void DuckMusic(double amount, double seconds) override { music->Duck(amount, seconds); }
    Task<> PlayAmbienceAsync(const AudioCue* cue, double fade, CancellationToken token) override
    {
        return ambience->PlayAsync(cue, fade, std::move(token));
    }
    Task<> StopAmbienceAsync(double fade, CancellationToken token) override
    {
        return ambience->StopAsync(fade, std::move(token));
    }
    void DuckAmbience(double amount, double seconds) override { ambience->Duck(amount, seconds); }
    void SeekAmbience(double time) override { ambience->Seek(time); }

    /// For a look at what sounds: all sources of a bus.
    const std::vector<AudioSource*>& SourcesOf(AudioBus bus) { return busSources[bus]; }
    static double LinearToDb(double linear);

private:
    struct Voice
    {
        AudioSource* source;
        int priority;
    };
    // Volume and mute are stored apart, so muting a bus need not overwrite the volume it returns
    // to.
    struct BusState
    {
        double linear = 1;
        bool muted = false;
    };
    AudioSource& CreateSource(AudioBus bus);
    bool IsRetriggerSuppressed(const AudioCue& cue) const;
    Voice* AcquireVoice(int priority);
    void ApplyVolume(AudioBus bus);
    void ApplyMute(AudioBus bus);

    AudioMixerConfig config;
    IRestLogger& logger;
    IRandom& random;
    std::vector<std::shared_ptr<AudioSource>> sources;
    std::vector<Voice> voices;
    std::map<AudioBus, BusState> buses;
    std::map<AudioBus, std::vector<AudioSource*>> busSources;
    // Keyed by the address of the cue, not by its name, so a cue has to stay where it is for its
    // entry to be found.
    std::unordered_map<const AudioCue*, double> lastPlayTimes;
    // The forwarding methods use both channels without a null check. Members are destroyed in
    // reverse order, so the channels go before the sources and voices above.
    std::unique_ptr<MusicChannel> music;
    std::unique_ptr<AmbienceChannel> ambience;
};
