#pragma once

#include "engine/tasks/Task.h"

/// Lets a guest put his club into safety with a phone number. The club's profile then has it.
class IClubPhoneLinker
{
public:
    virtual ~IClubPhoneLinker() = default;
    virtual Task<> LinkPhoneAsync() = 0;
};
