#pragma once

#include "Effects.h"
#include "Harmony.h"
#include "Instrument.h"

#include <map>
#include <memory>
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
    void PlayNote(const Json& part, const std::string& instrument, double note, double at, double held, double velocity,
                  double gain);
    const Sound& Take(const std::string& instrument, double note, double held, double velocity, int variant);

    const Json& recipe;
    const Json& instruments;
    Dice dice;
    std::uint64_t seed;
    bool loop = false;
    double step = 0;
    int stepsInBar = 0;
    std::vector<std::vector<Chord>> harmony; // of each bar; several share it
    Sound dry, ducked, room, echo;
    std::vector<double> pulses;
    std::map<std::string, Instrument> ready;
    std::map<std::tuple<std::string, int, int, int, int>, Sound> takes;
};
