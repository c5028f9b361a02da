#pragma once

#include <cstddef>

/// What the whole program holds on the heap, in MB. The C library's own account can't tell small things from pictures:
/// a picture that fits into a gap between them counts as one.
struct HeapScale
{
    static double Objects() { return Megabytes(0, SmallestPicture); }
    static double Pictures() { return Megabytes(SmallestPicture, ~std::size_t(0)); }
    static double Megabytes(std::size_t from, std::size_t below);

    static constexpr std::size_t SmallestPicture = 16 * 1024;
};
