#pragma once

#include "localserver/core/Procedures.h"

struct EnergyExperiment
{
    /// Whether the caller's matches cost his club energy. His players tire instead when they don't.
    static bool PaysWithEnergy(Call& call);
};
