#pragma once

#include "localserver/core/Procedures.h"

/// What adverts are watched for, as the game numbers it.
enum class AdvertUnit
{
    PlayerStats = 10,
    PlayerContract = 11,
};

/// An advert that was watched is worth one small favour, once and soon.
class Adverts
{
public:
    /// Refuses when this account has watched none for it.
    static void Use(Call& call, AdvertUnit unit);
};
