/*
 * Treats a whole sound with reverberation, echoes, a deep cut and a ceiling on its peaks. Room and
 * AddEcho add their own sound to `out`, while CutDeep and Limit overwrite the sound they are
 * given, reading from a copy. All four work frame by frame through RunEffect, and their delay
 * lines, filters or gain carry over from its warm-up into the round that counts.
 */
#pragma once

#include "Filters.h"

#include <array>
#include <utility>

/// The effects below run over a loop twice, and only the second round counts: its beginning then hears its end.
template <class Step>
void RunEffect(std::size_t size, bool loop, double memory, Step step)
{
    // Only the last `memory` seconds run as warm-up, at most one whole loop. A step that adds to
    // its output must skip these frames, or the end would get the effect twice; one that assigns
    // may ignore `counts`, since the next round writes over it.
    const std::size_t warm = loop ? std::min(size, Frames(memory)) : 0;
    for (std::size_t i = size - warm; i < size; ++i)
        step(i, false);
    for (std::size_t i = 0; i < size; ++i)
        step(i, true);
}

/// The echoes of a room: eight ways that sound goes round, mixed into each other at every turn.
class Room
{
public:
    /// `ring`: seconds until it is silent; `size`: 1 is a hall; `bright`: where its walls swallow the high tones.
    Room(double ring, double size, double bright) : ring(ring)
    {
        static constexpr double lengths[] = {0.0297, 0.0371, 0.0411, 0.0437, 0.0533, 0.0599, 0.0671, 0.0733};
        for (std::size_t n = 0; n < 8; ++n)
        {
            // The 16 extra cells leave room for the wandering read in Next, which looks at most 12
            // cells past the oldest one.
            lines[n].resize(Frames(lengths[n] * size) + 16);
            // One trip takes `lengths[n] * size` seconds, and after `ring` seconds of trips a
            // thousandth is left. With ring 2 and size 1 the first line keeps 10^(-0.04455), about
            // 0.90, per trip.
            losses[n] = float(std::pow(10, -3 * lengths[n] * size / ring));
        }
        soft = float(1 - std::exp(-2 * Pi * bright / Rate));
        before.resize(Frames(0.012 * size) + 1);
        // The place in the array sets the length: 4.7, 6.6, 8.5 and 10.3 ms at size 1. The extra
        // cell keeps the modulo in Smear from dividing by zero.
        for (auto& smear : smears)
            smear.resize(Frames(0.0047 * size * (1 + 0.4 * double(&smear - smears.data()))) + 1);
    }

    void AddTo(Sound& out, const Sound& in, bool loop)
    {
        RunEffect(in.Size(), loop, ring, [&](std::size_t i, bool counts) {
            const auto [left, right] = Next(in.left[i], in.right[i]);
            if (!counts)
                return;
            out.left[i] += left;
            out.right[i] += right;
        });
    }

private:
    std::pair<float, float> Next(float inLeft, float inRight)
    {
        auto& early = before[time % before.size()];
        // The cell is read and refilled in one go, so the input comes back after as many frames as
        // `before` is long.
        const std::pair<float, float> now = std::exchange(early, {inLeft, inRight});
        const float left = Smear(0, Smear(1, now.first)), right = Smear(2, Smear(3, now.second));

        std::array<float, 8> v;
        for (std::size_t n = 0; n < 8; ++n)
        {
            auto& line = lines[n];
            // Slow wandering keeps the room from ringing like a pipe.
            const double wander = n < 4 ? 6 + 5 * std::sin(slow + double(n) * 1.7) : 0;
            const auto whole = std::size_t(wander);
            const auto part = float(wander - double(whole));
            // The cell at `time` is the oldest, so reading further on shortens the delay; `part`
            // blends two neighbours, as the wander moves by fractions of a frame.
            const std::size_t at = time + whole;
            const float sample = line[at % line.size()] * (1 - part) + line[(at + 1) % line.size()] * part;
            damped[n] += soft * (sample - damped[n]);
            v[n] = damped[n] * losses[n];
        }
        const float outLeft = v[0] - v[2] + v[4] - v[6], outRight = v[1] - v[3] + v[5] - v[7];
        // Three passes, with `half` at 1, 2 and 4, add and subtract pairs whose numbers differ in
        // one bit. Each line thereby reaches all eight.
        for (std::size_t half = 1; half < 8; half *= 2)
            for (std::size_t n = 0; n < 8; ++n)
                if (!(n & half))
                {
                    const float a = v[n], b = v[n | half];
                    v[n] = a + b;
                    v[n | half] = a - b;
                }
        // The factor is 1 / sqrt(8): a lone 1 becomes eight values of 0.354, whose squares again
        // sum to 1. The mixing therefore neither swells nor fades, and the decay is left to
        // `losses` and `damped`.
        for (std::size_t n = 0; n < 8; ++n)
            lines[n][time % lines[n].size()] = v[n] * 0.35355339f + (n % 2 ? right : left) * 0.5f;
        if (++time % 64 == 0)
            slow += 2 * Pi * 0.5 * 64 / Rate;
        return {outLeft, outRight};
    }
    float Smear(std::size_t n, float in)
    {
        // An all-pass: it spreads a click over time but leaves the strength of each tone as it
        // was. The cell depends on `time`, so each `n` may run only once per frame.
        float& cell = smears[n][time % smears[n].size()];
        const float out = cell - 0.6f * in;
        cell = in + 0.6f * out;
        return out;
    }

    double ring;
    std::array<std::vector<float>, 8> lines;
    std::array<float, 8> losses{}, damped{};
    std::array<std::vector<float>, 4> smears;
    std::vector<std::pair<float, float>> before;
    float soft = 1;
    double slow = 0;
    std::size_t time = 0;
};

/// Repeats from side to side, each softer and duller.
inline void AddEcho(Sound& out, const Sound& in, double delay, double feedback, bool loop)
{
    std::vector<float> left(Frames(delay) + 1), right(left.size());
    Filter dullLeft, dullRight, thinLeft, thinRight;
    for (Filter* filter : {&dullLeft, &dullRight})
        filter->Tune(3200, 0.7);
    for (Filter* filter : {&thinLeft, &thinRight})
        filter->Tune(250, 0.7);
    std::size_t at = 0;
    RunEffect(in.Size(), loop, delay * 12, [&](std::size_t i, bool counts) {
        const float l = thinLeft.Next(dullLeft.Next(left[at], Filter::Kind::Low), Filter::Kind::High);
        const float r = thinRight.Next(dullRight.Next(right[at], Filter::Kind::Low), Filter::Kind::High);
        // Both cells were read above before they are refilled here. With feedback 0.5 and the
        // filters aside, a click of 1 returns as 1 on the left, 0.5 on the right, then 0.25 on the
        // left.
        left[at] = (in.left[i] + in.right[i]) * 0.5f + float(feedback) * r;
        right[at] = float(feedback) * l;
        at = at + 1 == left.size() ? 0 : at + 1;
        if (!counts)
            return;
        out.left[i] += l;
        out.right[i] += r;
    });
}

/// Takes away what no loudspeaker plays and no ear wants: the ground below the deepest tone.
inline void CutDeep(Sound& sound, double hz, bool loop)
{
    Filter left, right;
    left.Tune(hz, 0.7);
    right.Tune(hz, 0.7);
    // The warm-up already writes into `sound`, so the second round needs the untouched input.
    const Sound in = sound;
    RunEffect(in.Size(), loop, 1, [&](std::size_t i, bool) {
        sound.left[i] = left.Next(in.left[i], Filter::Kind::High);
        sound.right[i] = right.Next(in.right[i], Filter::Kind::High);
    });
}

/// Holds the loudest moments below a ceiling, by turning down shortly before they come.
inline void Limit(Sound& sound, double ceiling, bool loop)
{
    const Sound in = sound;
    const std::size_t size = in.Size(), ahead = Frames(0.004);
    const auto allowed = [&](std::size_t i) {
        const float peak = std::max(std::abs(in.left[i]), std::abs(in.right[i]));
        return peak > ceiling ? float(ceiling) / peak : 1.0f;
    };
    std::vector<float> wanted(size, 1.0f);
    // Each peak asks for its gain in the 4 ms before it too, and the lowest request wins. In a
    // loop this reaches back over the seam into the end.
    for (std::size_t i = 0; i < size; ++i)
        if (const float gain = allowed(i); gain < 1)
            for (std::size_t n = 0; n <= ahead && (loop || n <= i); ++n)
            {
                float& before = wanted[(i + size - n) % size];
                before = std::min(before, gain);
            }
    // The gain falls with a time constant of 0.9 ms, so 4 ms bring it about 99% of the way; it
    // recovers over 0.12 s, slowly enough not to flutter.
    const auto take = float(1 - std::exp(-1 / (0.0009 * Rate)));
    const auto letGo = float(1 - std::exp(-1 / (0.12 * Rate)));
    float gain = 1;
    RunEffect(size, loop, 1, [&](std::size_t i, bool) {
        gain += (wanted[i] < gain ? take : letGo) * (wanted[i] - gain);
        // The last bit that the glide has not reached is cut here, so no frame exceeds the
        // ceiling: at ceiling 0.5 a peak of 0.8 gets at most 0.625.
        const float safe = std::min(gain, allowed(i));
        sound.left[i] = in.left[i] * safe;
        sound.right[i] = in.right[i] * safe;
    });
}
