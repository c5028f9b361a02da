#pragma once

#include "Sound.h"

/// Low-pass, band-pass and high-pass in one; may be retuned while it runs.
class Filter
{
public:
    enum class Kind
    {
        Low,
        Band,
        High,
    };
    void Tune(double hz, double resonance)
    {
        const double g = std::tan(Pi * std::clamp(hz, 10.0, Rate * 0.45) / Rate);
        const double damping = 1 / std::max(resonance, 0.3);
        a1 = float(1 / (1 + g * (g + damping)));
        a2 = float(g) * a1;
        a3 = float(g) * a2;
        k = float(damping);
    }
    float Next(float in, Kind kind)
    {
        const float v3 = in - second;
        const float band = a1 * first + a2 * v3;
        const float low = second + a2 * first + a3 * v3;
        first = 2 * band - first;
        second = 2 * low - second;
        return kind == Kind::Low ? low : kind == Kind::Band ? band * k : in - k * band - low;
    }

private:
    float a1 = 1, a2 = 0, a3 = 0, k = 1;
    float first = 0, second = 0;
};

/// Noise that is as loud in each octave as in the next.
class PinkNoise
{
public:
    explicit PinkNoise(std::uint64_t seed) : dice(seed) {}
    float Next()
    {
        const float white = dice.Noise();
        b0 = 0.99765f * b0 + white * 0.0990460f;
        b1 = 0.96300f * b1 + white * 0.2965164f;
        b2 = 0.57000f * b2 + white * 1.0526913f;
        return (b0 + b1 + b2 + white * 0.1848f) * 0.25f;
    }

private:
    Dice dice;
    float b0 = 0, b1 = 0, b2 = 0;
};

/// A voice's vowel: four resonances of the throat, and its way from one vowel to the next.
class Throat
{
public:
    /// `openness` of the vowel by its letter; "ae" shouts, "o" sings, "u" grumbles.
    struct Vowel
    {
        float hz[4];
        float gain[4];
    };
    static const Vowel& Of(char letter)
    {
        static constexpr Vowel a{{730, 1090, 2440, 3400}, {1, 0.9f, 1, 0.8f}};
        static constexpr Vowel e{{530, 1840, 2480, 3500}, {1, 1, 0.9f, 0.7f}};
        static constexpr Vowel i{{300, 2240, 3000, 3600}, {1, 0.45f, 0.4f, 0.25f}};
        static constexpr Vowel o{{500, 880, 2410, 3300}, {1, 0.6f, 0.35f, 0.2f}};
        static constexpr Vowel u{{340, 800, 2250, 3200}, {1, 0.3f, 0.1f, 0.06f}};
        switch (letter)
        {
        case 'e':
            return e;
        case 'i':
            return i;
        case 'o':
            return o;
        case 'u':
            return u;
        default:
            return a;
        }
    }
    void Shape(const Vowel& from, const Vowel& to, float share, float size = 1)
    {
        for (int n = 0; n < 4; ++n)
        {
            const float hz = (from.hz[n] + (to.hz[n] - from.hz[n]) * share) * size;
            resonances[n].Tune(hz, hz / (60 + hz * 0.06));
            gains[n] = from.gain[n] + (to.gain[n] - from.gain[n]) * share;
        }
    }
    float Next(float source)
    {
        float sum = 0;
        for (int n = 0; n < 4; ++n)
            sum += gains[n] * resonances[n].Next(source, Filter::Kind::Band);
        return sum;
    }

private:
    Filter resonances[4];
    float gains[4] = {};
};
