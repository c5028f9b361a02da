#pragma once

#include "Effects.h"
#include "Harmony.h"
#include "Instrument.h"

#include <map>
#include <string>
#include <tuple>

/// Plays a recipe: single sounds at their times, or a song of chords, parts and sections. README.md explains both.
class Studio
{
public:
    Studio(const Json& recipe, const Json& instruments, std::uint64_t seed);
    Sound Make();

private:
    void PlaySounds();
    void PlaySong();
    void PlayPart(const std::string& name, double extraGain, int firstBar, int bars);
    void PlayTune(const Json& part, const std::string& tune, int first, int steps, double gain);
    void PlayNote(const Json& part, int note, double at, double held, double velocity, double gain);
    /// An instrument's name or its layers. Each take is played once, however often it is heard.
    const Sound& Take(const Json& instrument, int note, double held, double velocity, int variant);
    Chord ChordAt(int at, int depth) const;
    double Weight(int at) const;

    const Json& recipe;
    const Json& instruments;
    Dice dice;
    std::uint64_t seed;
    bool loop;
    double step = 0; // seconds
    int stepsInBar = 0;
    std::vector<std::vector<Chord>> harmony; // of each bar; several share it
    Sound dry, ducked, room, echo;
    std::vector<double> pulses;
    std::map<std::tuple<std::string, int, std::size_t, int, int>, Sound> takes;
};
