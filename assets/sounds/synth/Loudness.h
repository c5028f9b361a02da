/*
 * Filters both channels roughly as an ear would hear them and adds up their energy for each tenth
 * of a second, all in the constructor. The two questions then only average four neighbouring
 * tenths at a time, so overlapping blocks of 0.4 seconds need no second pass over the samples. The
 * sound itself is not kept.
 */
#pragma once

#include "Sound.h"

/// How loud people find a sound, in LUFS (ITU-R BS.1770).
class Loudness
{
public:
    explicit Loudness(const Sound& sound)
    {
        const std::size_t step = Frames(0.1);
        // One more than the full tenths, for the rest at the end. That rest is divided by a whole
        // step too, so a short one counts as quiet.
        energies.resize(sound.Size() / step + 1);
        for (const auto* channel : {&sound.left, &sound.right})
        {
            Ear ear;
            for (std::size_t i = 0; i < channel->size(); ++i)
            {
                const double heard = ear.Next((*channel)[i]);
                energies[i / step] += heard * heard / double(step);
            }
        }
    }

    /// Of the loudest 0.4 seconds: for effects.
    double Loudest() const
    {
        double most = 0;
        for (std::size_t i = 0; i < energies.size(); ++i)
            most = std::max(most, Block(i));
        return Level(most);
    }
    /// Of the whole, without its silences: for music.
    double Whole() const
    {
        const auto gated = [&](double threshold) {
            double sum = 0;
            int count = 0;
            for (std::size_t i = 0; i + 4 <= energies.size(); ++i)
                if (Level(Block(i)) > threshold)
                    sum += Block(i), ++count;
            return count ? Level(sum / count) : -100;
        };
        // A first round leaves out blocks at or below -70, a second those 10 or more below the
        // average of the first: with an average of -20, only blocks above -30 count. Under 0.3
        // seconds there is no full block, and the answer is -100.
        return gated(gated(-70) - 10);
    }

private:
    /// The head makes high tones louder, and deep ones are barely heard.
    class Ear
    {
    public:
        Ear()
        {
            {
                const double k = std::tan(Pi * 1681.974450955533 / Rate), q = 0.7071752369554196;
                const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
                const double a0 = 1 + k / q + k * k;
                // In the order b0, b1, b2, a1, a2. Deep tones pass unchanged, the highest grow by
                // about 4 dB, a factor of 1.585.
                shelf = {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0,
                         (high - band * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
            }
            const double k = std::tan(Pi * 38.13547087602444 / Rate), q = 0.5003270373238773;
            const double a0 = 1 + k / q + k * k;
            // 1, -2, 1 add up to nothing, so a constant offset is not heard.
            pass = {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
        }
        double Next(double in) { return pass.Next(shelf.Next(in)); }

    private:
        struct Stage
        {
            double b0, b1, b2, a1, a2;
            double z1 = 0, z2 = 0;
            double Next(double in)
            {
                const double out = b0 * in + z1;
                z1 = b1 * in - a1 * out + z2;
                z2 = b2 * in - a2 * out;
                return out;
            }
        };
        Stage shelf{}, pass{};
    };

    // Tenths past the end count as silence: a tone of 0.1 seconds is still divided by four, and so
    // is 6 dB quieter than one of 0.4.
    double Block(std::size_t first) const
    {
        double sum = 0;
        for (std::size_t i = first; i < std::min(first + 4, energies.size()); ++i)
            sum += energies[i];
        return sum / 4;
    }
    static double Level(double energy) { return energy > 0 ? -0.691 + 10 * std::log10(energy) : -100; }

    std::vector<double> energies; // of each tenth of a second
};
