#pragma once

#include "engine/audio/AudioClip.h"

#include <QString>

#include <map>
#include <memory>
#include <vector>

class IRandom;

enum class AudioBus
{
    Master = 0,
    Music = 1,
    Sfx = 2,
    Ambience = 3,
};
QString NameOf(AudioBus bus);

/// What to play, and how. The sound catalogue holds the game's cues.
class AudioCue
{
public:
    QString name;
    AudioBus Bus = AudioBus::Sfx;
    int Priority = 0; // When all voices are taken, the higher one gets its place.
    bool Loop = false;
    double Volume = 1;
    double pitchLeast = 1;
    double pitchMost = 1;
    double MinRetriggerInterval = 0; // seconds; 0 means no limit
    std::vector<QString> clips;      // files; each start picks one
    bool Streamed = false;           // loaded by `LoadKey` when needed, and given back
    QString LoadKey;

    double RandomPitch(IRandom& random) const;
    /// Null when the cue has no clips. Each file is decoded once, on first use.
    AudioClipPointer PickClip(IRandom& random) const;
    /// Decodes the clips on other threads, so that the first use costs no frame.
    void Preload() const;

private:
    using Loaded = std::map<QString, AudioClipPointer>;
    std::shared_ptr<Loaded> loaded = std::make_shared<Loaded>();
};
