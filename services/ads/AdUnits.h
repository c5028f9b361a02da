#pragma once

#include "foundation/enumeration/Enumeration.h"

/// What an advert is watched for. Values and names are the server's too. Units live as long as the program, so holding
/// on to a reference is fine.
class AdUnitType : public Enumeration
{
public:
    using Enumeration::Enumeration;
    operator int() const { return Value; }
};

class DefaultAdUnitType : public AdUnitType
{
public:
    using AdUnitType::AdUnitType;
    static const DefaultAdUnitType MatchEndInterstitial, ShopSlot1, ShopSlot2, ShopSlot3, PkgAd1, PkgAd2, PkgAd3,
        EnergyX2, ShopSlot4, ShopSlot5, PlayerStats, PlayerContract, DailyLogin;
    static std::vector<const DefaultAdUnitType*> Members();
};

/// The advert networks that a configuration can name. The game shows adverts of two of them.
class VideoAdPlatform : public Enumeration
{
public:
    using Enumeration::Enumeration;
    static const VideoAdPlatform Tapsell, Deema, AdMob, Adivery, TapsellPlus, Dummy, AdMobIos, TapsellMediation;
    static std::vector<const VideoAdPlatform*> Members();
};

struct AdErrorEventArgs
{
    QString Message;
    const AdUnitType& adUnitType;
};
