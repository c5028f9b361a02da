#pragma once

#include "Sound.h"

/// An instrument that somebody has played and recorded, one of the 128 that every such collection has in the same
/// order. With `drum`, a key of the drum kit `program` instead.
struct Recording
{
    int program = 0;
    int drum = 0;

    /// Fills `out` with one note: `key` is that of a piano, also between two of them. Rounds its length up a little.
    void Play(Sound& out, double key, double held, double velocity) const;
};
