/*
 * Looks up the mixer group and volume parameter of a bus in a list of routes, where the first
 * route for a bus wins.
 */
#include "foundation/audio/AudioMixerConfig.h"

#include <algorithm>

AudioMixerConfig::AudioMixerConfig(AudioOutput& mixer) : mixer(mixer)
{
    for (const AudioBus bus : {AudioBus::Master, AudioBus::Music, AudioBus::Sfx, AudioBus::Ambience})
        routes.push_back({bus, NameOf(bus), NameOf(bus)});
}

QString AudioMixerConfig::GroupFor(AudioBus bus) const
{
    const auto route = std::ranges::find(routes, bus, &BusRoute::bus);
    return route == routes.end() ? QString() : route->group;
}

std::optional<QString> AudioMixerConfig::TryGetExposedParam(AudioBus bus) const
{
    const auto route = std::ranges::find(routes, bus, &BusRoute::bus);
    // A missing route and an empty parameter look the same to the caller: no value.
    if (route == routes.end() || route->exposedParam.isEmpty())
        return {};
    return route->exposedParam;
}
