#include "foundation/audio/AudioCue.h"

#include "engine/random/Random.h"

QString NameOf(AudioBus bus)
{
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
    loaded.resize(clips.size());
    const auto index = std::size_t(random.Range(0, int(clips.size())));
    if (!loaded[index])
        loaded[index] = AudioClip::Load(clips[index]);
    return loaded[index];
}
