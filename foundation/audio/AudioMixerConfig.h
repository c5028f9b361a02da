#pragma once

#include "engine/audio/AudioOutput.h"
#include "foundation/audio/AudioCue.h"

#include <optional>
#include <vector>

/// Where each bus goes in the mixer. A bus without a parameter keeps the mixer's own level.
class AudioMixerConfig
{
public:
    struct BusRoute
    {
        AudioBus bus;
        QString group;
        QString exposedParam;
    };

    AudioMixerConfig(AudioOutput& mixer, std::vector<BusRoute> routes) : mixer(mixer), routes(std::move(routes)) {}
    /// Every bus in a group of its own name.
    explicit AudioMixerConfig(AudioOutput& mixer);

    AudioOutput& Mixer() const { return mixer; }
    QString GroupFor(AudioBus bus) const;
    std::optional<QString> TryGetExposedParam(AudioBus bus) const;

private:
    AudioOutput& mixer;
    std::vector<BusRoute> routes;
};
