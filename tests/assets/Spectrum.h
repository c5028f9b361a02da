/*
 * Mixes both channels into one and turns a stretch of them into energies per frequency with an
 * in-place radix-2 Fourier transform, so `size` must be a power of two.
 */
#pragma once

#include "assets/sounds/synth/Sound.h"

#include <complex>
#include <vector>

/// How strong each tone is in a moment of a sound: of `size` samples from `at` on, both channels together.
inline std::vector<double> SpectrumAt(const Sound& sound, std::size_t at, std::size_t size = 4096)
{
    std::vector<std::complex<double>> bins(size);
    for (std::size_t i = 0; i < size; ++i)
    {
        // Mirrors the bits of i, the order from which the passes below can work in place: with
        // size 8, sample 3 goes to bin 6.
        std::size_t reversed = 0;
        for (std::size_t bit = 1, from = i; bit < size; bit *= 2, from /= 2)
            reversed = reversed * 2 + from % 2;
        const double window = 0.5 - 0.5 * std::cos(2 * Pi * double(i) / double(size));
        if (at + i < sound.Size())
            bins[reversed] = window * 0.5 * double(sound.left[at + i] + sound.right[at + i]);
    }
    static const std::vector<std::complex<double>> turns = [] {
        std::vector<std::complex<double>> made(65536);
        for (std::size_t i = 0; i < made.size(); ++i)
            made[i] = std::polar(1.0, -Pi * double(i) / double(made.size()));
        return made;
    }();
    for (std::size_t half = 1; half < size; half *= 2)
        for (std::size_t n = 0; n < half; ++n)
        {
            // The table holds half a circle in 65536 steps, so `size` may be 131072 at most;
            // beyond that the stride would be zero.
            const std::complex<double> turn = turns[n * (turns.size() / half)];
            for (std::size_t first = n; first < size; first += half * 2)
            {
                const std::complex<double> second = turn * bins[first + half];
                bins[first + half] = bins[first] - second;
                bins[first] += second;
            }
        }
    std::vector<double> energies(size / 2);
    // Under this window a steady tone of amplitude A reaches A * size / 4 in its bin, so the
    // factor yields A squared.
    for (std::size_t i = 0; i < energies.size(); ++i)
        energies[i] = std::norm(bins[i]) * 16 / double(size) / double(size);
    return energies;
}
