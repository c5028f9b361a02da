/*
 * Turns the JSON of the sound data into a map of cues and a few timing values, all in the
 * constructor. Each entry under "cues" becomes one cue, with a default for every field it leaves
 * out. Later lookups only read that map and answer null for an unknown name.
 */
#include "foundation/audio/SoundCatalog.h"

#include "engine/assets/AssetCatalog.h"

#include <array>

SoundCatalog::SoundCatalog()
    : SoundCatalog(AssetCatalog::LoadData(QStringLiteral("SoundCatalog")).value_or(Json::object()))
{
}

SoundCatalog::SoundCatalog(const Json& data)
{
    static const std::map<std::string, AudioBus> buses{
        {"music", AudioBus::Music}, {"sfx", AudioBus::Sfx}, {"ambience", AudioBus::Ambience}};
    // The present value of the field is its own default: without "chancePeakTime" in the data,
    // ChancePeakTime stays 2.25.
    const auto number = [&](const char* name, double& target) { target = data.value(name, target); };
    number("matchMusicCrossfadeSeconds", MatchMusicCrossfadeSeconds);
    number("midGameMinDelaySeconds", MidGameMinDelaySeconds);
    number("midGameMaxDelaySeconds", MidGameMaxDelaySeconds);
    number("luckyBoxOpenStartTime", LuckyBoxOpenStartTime);
    number("chancePeakTime", ChancePeakTime);
    const Json entries = data.value("cues", Json::object());
    for (const auto& [name, entry] : entries.items())
    {
        // The cue is filled in place, and a std::map never moves its nodes, so pointers given out
        // by Cue stay good while the catalog lives.
        AudioCue& cue = cues[name];
        cue.name = QString::fromStdString(name);
        // An entry without a bus is an effect; a bus name outside the table makes at() throw.
        cue.Bus = buses.at(entry.value("bus", "sfx"));
        cue.Priority = entry.value("priority", 0);
        cue.Loop = entry.value("loop", false);
        cue.Volume = entry.value("volume", 1.0);
        const auto pitch = entry.value("pitchRange", std::array<double, 2>{1, 1});
        cue.pitchLeast = pitch[0];
        cue.pitchMost = pitch[1];
        cue.MinRetriggerInterval = entry.value("minRetriggerInterval", 0.0);
        cue.Streamed = entry.value("streamed", false);
        cue.LoadKey = entry.value("loadKey", QString());
        for (const auto& clip : entry.value("clips", std::vector<std::string>{}))
            cue.clips.push_back(AssetCatalog::SoundFile(QString::fromStdString(clip)));
    }
}

const AudioCue* SoundCatalog::Cue(const char* name) const
{
    const auto found = cues.find(name);
    return found == cues.end() ? nullptr : &found->second;
}
