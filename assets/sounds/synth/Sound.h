/*
 * Holds what the synth is built on: the sample rate, stereo sounds that can be mixed into one
 * another, and chance that a seed repeats exactly. Sounds count in frames, one sample of each
 * channel, and both channels must stay equally long, as the size is read from the left one.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

constexpr int Rate = 44100;
constexpr double Pi = std::numbers::pi;

inline double FromDecibels(double decibels)
{
    return std::pow(10, decibels / 20);
}
inline std::size_t Frames(double seconds)
{
    // Rounds to the nearest frame, and takes negative times as 0.
    return std::size_t(std::max(0.0, seconds) * Rate + 0.5);
}

/// Two channels of samples.
struct Sound
{
    std::vector<float> left;
    std::vector<float> right;

    explicit Sound(std::size_t frames = 0) : left(frames), right(frames) {}
    std::size_t Size() const { return left.size(); }

    /// Mixes another sound in. In a loop, what passes the end goes on at the beginning.
    void Add(const Sound& other, std::size_t at, double gain, double pan = 0, bool loop = false)
    {
        // Also keeps the remainder below from dividing by zero.
        if (!Size())
            return;
        // Pan runs from -1 to 1 and only softens the far side: 0.5 gives half the gain on the left
        // and all of it on the right.
        const auto gainLeft = float(gain * std::min(1.0, 1 - pan));
        const auto gainRight = float(gain * std::min(1.0, 1 + pan));
        std::size_t from = 0;
        while (from < other.Size())
        {
            // With 100 frames, a sound of 50 at 80 fills the last 20 and goes on with 30 at the
            // beginning. One longer than the loop goes round several times.
            if (at >= Size())
            {
                if (!loop)
                    return;
                at %= Size();
            }
            const std::size_t count = std::min(other.Size() - from, Size() - at);
            for (std::size_t i = 0; i < count; ++i)
            {
                left[at + i] += gainLeft * other.left[from + i];
                right[at + i] += gainRight * other.right[from + i];
            }
            from += count;
            at += count;
        }
    }
};

/// Chance that is the same on every machine.
class Dice
{
public:
    // A state of 0 would stay 0 for good; the added number keeps seed 0 from it.
    explicit Dice(std::uint64_t seed) : state(seed * 0x9E3779B97F4A7C15u + 0x1234567u) {}
    std::uint32_t Next()
    {
        state ^= state << 13;
        state ^= state >> 7;
        state ^= state << 17;
        return std::uint32_t(state >> 32);
    }
    /// In [0, 1).
    double Share() { return Next() * 0x1.0p-32; }
    double Between(double least, double most) { return least + (most - least) * Share(); }
    /// White noise in [-1, 1).
    float Noise() { return float(std::int32_t(Next())) * 0x1.0p-31f; }

private:
    std::uint64_t state;
};
