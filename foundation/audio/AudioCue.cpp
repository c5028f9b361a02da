/*
 * Picks a cue's clip and pitch at random, and keeps decoded clips in a cache that background
 * preloading shares.
 */
#include "foundation/audio/AudioCue.h"

#include "engine/random/Random.h"
#include "engine/tasks/Background.h"

QString NameOf(AudioBus bus)
{
    // Indexed by the value of the enum, so Sfx, which is 2, finds the third name; a new bus needs
    // its name at its own place.
    static const char* const names[] = {"Master", "Music", "Sfx", "Ambience"};
    return QString::fromLatin1(names[int(bus)]);
}

double AudioCue::RandomPitch(IRandom& random) const
{
    return random.Range(pitchLeast, pitchMost);
}

AudioClipPointer AudioCue::PickClip(IRandom& random) const
{
    if (clips.empty())
        return nullptr;
    const QString& file = random.Pick(clips);
    AudioClipPointer& clip = (*loaded)[file];
    if (!clip)
        clip = AudioClip::Load(file);
    return clip;
}

void AudioCue::Preload() const
{
    // The cue may be gone when a clip arrives; what it shares with the task is not.
    const auto load = [](QString file, std::shared_ptr<Loaded> into) -> Task<> {
        const AudioClipPointer clip = co_await RunInBackground([file] { return AudioClip::Load(file); });
        // An entry that PickClip has made meanwhile stays, as emplace does not overwrite.
        into->emplace(file, clip);
    };
    for (const QString& file : clips)
        Forget(load(file, loaded));
}
