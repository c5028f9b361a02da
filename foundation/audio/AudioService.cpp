/*
 * Runs the sound on sources taken from the mixer: two for music, one for ambience and a fixed pool
 * of voices for effects. An effect passes the retrigger limit, picks its clip, takes a free or
 * weaker voice, and comes back to the caller as a handle. Volume and mute go separate ways: volume
 * is set in decibels on a mixer parameter, mute on the sources of a bus one by one. CreateSource
 * therefore has to enter the sources under their bus before a mute can reach them.
 */
#include "foundation/audio/AudioService.h"

#include "foundation/text/TextUtility.h"

#include "engine/frames/FrameLoop.h"
#include "engine/random/Random.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
constexpr AudioBus allBuses[] = {AudioBus::Master, AudioBus::Music, AudioBus::Sfx, AudioBus::Ambience};

class SfxHandle : public ISfxHandle
{
public:
    // The handle does not keep its source alive. Once the source is gone, IsPlaying answers false
    // and the other calls do nothing.
    explicit SfxHandle(std::weak_ptr<AudioSource> source) : source(std::move(source)) {}
    bool IsPlaying() const override
    {
        const auto live = source.lock();
        return live && live->IsPlaying();
    }
    void SetPitch(double pitch) override
    {
        if (const auto live = source.lock())
            live->SetPitch(pitch);
    }
    void Stop() override
    {
        if (const auto live = source.lock())
            live->Stop();
    }

private:
    std::weak_ptr<AudioSource> source;
};
}

AudioService::AudioService(const AudioMixerConfig& config, IClipLoader& loader, IRestLogger& logger, IRandom& random)
    : config(config), logger(logger), random(random)
{
    AudioSource& musicA = CreateSource(AudioBus::Music);
    AudioSource& musicB = CreateSource(AudioBus::Music);
    music = std::make_unique<MusicChannel>(musicA, musicB, loader, logger, random);
    ambience = std::make_unique<AmbienceChannel>(CreateSource(AudioBus::Ambience), loader, logger, random);
    for (int i = 0; i < VoiceCount; ++i)
        voices.push_back({&CreateSource(AudioBus::Sfx), std::numeric_limits<int>::min()});
    for (const AudioBus bus : allBuses)
    {
        buses[bus] = {};
        ApplyMute(bus);
        ApplyVolume(bus);
    }
    logger.Info(QStringLiteral("[Audio] Service initialized with %1 sfx voices.").arg(VoiceCount));
}

AudioSource& AudioService::CreateSource(AudioBus bus)
{
    sources.push_back(config.Mixer().CreateSource(config.GroupFor(bus)));
    busSources[bus].push_back(sources.back().get());
    // The reference is to the source itself, not to a place in the vector, so it holds when the
    // vectors grow.
    return *sources.back();
}

std::unique_ptr<ISfxHandle> AudioService::PlaySfxHandle(const AudioCue* cue, double startTime)
{
    if (!cue)
    {
        logger.Warn(QStringLiteral("[Audio] PlaySfx called with null cue; ignoring."));
        return nullptr;
    }
    if (IsRetriggerSuppressed(*cue))
        return nullptr;
    const AudioClipPointer clip = cue->PickClip(random);
    if (!clip)
    {
        logger.Warn("[Audio] Sfx cue '" + cue->name + "' has no clip.");
        return nullptr;
    }
    Voice* voice = AcquireVoice(cue->Priority);
    if (!voice)
    {
        logger.Debug(
            QStringLiteral("[Audio] No free voice for '%1' (priority %2); dropped.").arg(cue->name).arg(cue->Priority));
        return nullptr;
    }
    // Noted only once a voice is found, so that a dropped sound does not hold back the next try.
    lastPlayTimes[cue] = FrameLoop::Current().RealTime();
    voice->priority = cue->Priority;
    AudioSource& source = *voice->source;
    source.SetClip(clip);
    source.SetLoop(cue->Loop);
    source.SetVolume(cue->Volume);
    source.SetPitch(cue->RandomPitch(random));
    source.SetTime(startTime);
    source.Play();
    // The voice has only a bare pointer, and the handle needs the shared owner to watch the source
    // weakly.
    const auto owner = std::ranges::find(sources, &source, &std::shared_ptr<AudioSource>::get);
    return std::make_unique<SfxHandle>(*owner);
}

bool AudioService::IsRetriggerSuppressed(const AudioCue& cue) const
{
    const auto last = lastPlayTimes.find(&cue);
    // With an interval of 0.1, a cue last started at 5.00 is refused at 5.04 and allowed at 5.20.
    // A cue that has not started yet has no entry and passes.
    return cue.MinRetriggerInterval > 0 && last != lastPlayTimes.end() &&
           FrameLoop::Current().RealTime() - last->second < cue.MinRetriggerInterval;
}

AudioService::Voice* AudioService::AcquireVoice(int priority)
{
    const auto isFree = [](const Voice& voice) { return !voice.source->IsPlaying(); };
    if (const auto free = std::ranges::find_if(voices, isFree); free != voices.end())
        return &*free;
    // The earliest of the lowest priority gives way, also to an equal.
    const auto weakest = std::ranges::min_element(voices, {}, &Voice::priority);
    // With all voices taken at priorities 1, 3 and 1, a request of 1 takes the first voice in the
    // list, and a request of 0 gets none.
    if (weakest->priority > priority)
        return nullptr;
    weakest->source->Stop();
    return &*weakest;
}

void AudioService::SetBusVolume(AudioBus bus, double linear01)
{
    buses[bus].linear = std::clamp(linear01, 0.0, 1.0);
    ApplyMute(bus);
    ApplyVolume(bus);
}

void AudioService::SetBusMuted(AudioBus bus, bool muted)
{
    buses[bus].muted = muted;
    ApplyMute(bus);
    ApplyVolume(bus);
    logger.Info(QStringLiteral("[Audio] Bus %1 muted = %2.").arg(NameOf(bus), TrueOrFalse(muted)));
}

double AudioService::LinearToDb(double linear)
{
    // Full level gives 0 dB; above MinLinear, 0.5 gives about -6 dB and 0.1 gives -20.
    return linear <= MinLinear ? MutedDb : 20 * std::log10(linear);
}

void AudioService::ApplyVolume(AudioBus bus)
{
    if (const auto param = config.TryGetExposedParam(bus))
        config.Mixer().SetGroupVolume(*param, LinearToDb(buses[bus].linear));
    else
        logger.Warn("[Audio] No exposed mixer param for bus " + NameOf(bus) + "; volume control skipped.");
}

void AudioService::ApplyMute(AudioBus bus)
{
    // Master has no sources of its own here, so its mute is worked out anew for the other buses.
    // Each bus keeps its own flag: if Music was muted by itself, it stays silent when Master is
    // unmuted.
    if (bus == AudioBus::Master)
    {
        for (const AudioBus other : allBuses)
            if (other != AudioBus::Master)
                ApplyMute(other);
        return;
    }
    const bool muted = buses[bus].muted || buses[AudioBus::Master].muted;
    for (AudioSource* source : busSources[bus])
        source->SetMuted(muted);
}
