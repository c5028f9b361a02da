#pragma once

#include "Curve.h"
#include "Recordings.h"
#include "Sound.h"

#include <array>
#include <string>
#include <vector>

/// One ingredient of an instrument. Times are in seconds, gains in decibels. README.md explains each field.
struct Layer
{
    enum class Wave
    {
        Sine,
        Triangle,
        Saw,
        Square,
        Noise,
        Pink,
        String,
        Modes,
        Voice,
        Talk,
        Recorded,
    };
    Wave wave = Wave::Sine;
    double at = 0;
    double gain = 0;
    double pan = 0;

    double hz = 0; // 0: the note's own pitch
    double ratio = 1;
    Curve bend; // semitones
    int voices = 1;
    double detune = 0; // cents, to either side
    double width = 0;
    double scatter = 0;              // how unevenly the voices begin
    std::array<double, 3> vibrato{}; // cents, swings a second, delay
    double fmRatio = 1;
    Curve fmIndex;

    double attack = 0.002;
    double decay = 0; // to silence, or towards `sustain`
    double sustain = 0;
    double release = 0; // 0: rings out by itself, however short the note
    Curve level;

    bool filtered = false;
    int filter = 0;
    Curve cutoff;
    double resonance = 0.7;
    double follow = 0;
    double drive = 0;

    double damp = 0.2;
    double strike = 0.13;
    std::vector<std::array<double, 3>> modes; // ratio, gain, ring
    std::string vowels = "a";
    Recording recording;

    static Layer From(const Json& json);
    void AddTo(Sound& out, double hz, double held, double velocity, Dice& dice) const;
    double Length(double held) const;

private:
    void Tone(Sound& out, double hz, Dice& dice) const;
    void Noises(Sound& out, Dice& dice) const;
    void Strings(Sound& out, double hz, double velocity, Dice& dice) const;
    void Ring(Sound& out, double hz, Dice& dice) const;
    void Sing(Sound& out, double hz, Dice& dice) const;
    void Speak(Sound& out, double hz, Dice& dice) const;
    void Shape(Sound& out, double hz, double held, double velocity) const;
};

class Instrument
{
public:
    static Instrument From(const Json& json);
    Sound Play(double hz, double held, double velocity, std::uint64_t seed) const;

private:
    std::vector<Layer> layers;
};
