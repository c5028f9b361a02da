#pragma once

#include "localserver/core/Procedures.h"

/// What adverts are watched for, as the game numbers it.
enum class AdvertUnit
{
    MatchEndInterstitial = 0,
    ShopSlot1 = 1,
    ShopSlot2 = 2,
    ShopSlot3 = 3,
    PackAd1 = 4,
    PackAd2 = 5,
    PackAd3 = 6,
    EnergyX2 = 7,
    ShopSlot4 = 8,
    ShopSlot5 = 9,
    PlayerStats = 10,
    PlayerContract = 11,
    DailyLogin = 12,
};

/// An advert that was watched is worth one small favour, once and soon.
class Adverts
{
public:
    /// Refuses with this sentence when the account has watched none for it.
    static void Use(Call& call, AdvertUnit unit, const char* errorKey);
    /// False when there is none.
    static bool TryUse(Call& call, AdvertUnit unit);
};
