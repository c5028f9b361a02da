/*
 * Defines the advert units and the advert networks as constant objects, each with a number and a
 * name, and lists them for code that needs them all. Other code keeps their addresses and compares
 * them, so each unit has to remain one single object.
 */
#include "services/ads/AdUnits.h"

// The numbers are keys in the maps that the adverts keep by unit, so no two units may share one.
const DefaultAdUnitType DefaultAdUnitType::MatchEndInterstitial{0, QStringLiteral("match-end-interstitial")};
const DefaultAdUnitType DefaultAdUnitType::ShopSlot1{1, QStringLiteral("shop-slot-1")};
const DefaultAdUnitType DefaultAdUnitType::ShopSlot2{2, QStringLiteral("shop-slot-2")};
const DefaultAdUnitType DefaultAdUnitType::ShopSlot3{3, QStringLiteral("shop-slot-3")};
// Some names use hyphens and others underscores; they have to stay exactly as they are to match.
const DefaultAdUnitType DefaultAdUnitType::PkgAd1{4, QStringLiteral("pkg_ad_1")};
const DefaultAdUnitType DefaultAdUnitType::PkgAd2{5, QStringLiteral("pkg_ad_2")};
const DefaultAdUnitType DefaultAdUnitType::PkgAd3{6, QStringLiteral("pkg_ad_3")};
const DefaultAdUnitType DefaultAdUnitType::EnergyX2{7, QStringLiteral("energy-x2")};
// The numbers do not follow the slots: slot 3 has 3, but slot 4 has 8.
const DefaultAdUnitType DefaultAdUnitType::ShopSlot4{8, QStringLiteral("shop-slot-4")};
const DefaultAdUnitType DefaultAdUnitType::ShopSlot5{9, QStringLiteral("shop-slot-5")};
const DefaultAdUnitType DefaultAdUnitType::PlayerStats{10, QStringLiteral("player_stats")};
const DefaultAdUnitType DefaultAdUnitType::PlayerContract{11, QStringLiteral("player_contract")};
const DefaultAdUnitType DefaultAdUnitType::DailyLogin{12, QStringLiteral("daily_login")};

// A unit defined above but left out here is not in the list. The pointers lead to static objects,
// so the caller must not delete them.
std::vector<const DefaultAdUnitType*> DefaultAdUnitType::Members()
{
    return {&MatchEndInterstitial,
            &ShopSlot1,
            &ShopSlot2,
            &ShopSlot3,
            &PkgAd1,
            &PkgAd2,
            &PkgAd3,
            &EnergyX2,
            &ShopSlot4,
            &ShopSlot5,
            &PlayerStats,
            &PlayerContract,
            &DailyLogin};
}

// The names are also what the revenue configuration is searched by.
const VideoAdPlatform VideoAdPlatform::Tapsell{1, QStringLiteral("tapsell")};
const VideoAdPlatform VideoAdPlatform::Deema{2, QStringLiteral("deema")};
const VideoAdPlatform VideoAdPlatform::AdMob{3, QStringLiteral("admob")};
const VideoAdPlatform VideoAdPlatform::Adivery{4, QStringLiteral("adivery")};
const VideoAdPlatform VideoAdPlatform::TapsellPlus{5, QStringLiteral("tapsell-plus")};
const VideoAdPlatform VideoAdPlatform::Dummy{-1, QStringLiteral("dummy")};
const VideoAdPlatform VideoAdPlatform::AdMobIos{6, QStringLiteral("admobios")};
const VideoAdPlatform VideoAdPlatform::TapsellMediation{7, QStringLiteral("tapsell-mediation")};

std::vector<const VideoAdPlatform*> VideoAdPlatform::Members()
{
    // The place in this list is not the number: Dummy, with -1, stands between 5 and 6.
    return {&Tapsell, &Deema, &AdMob, &Adivery, &TapsellPlus, &Dummy, &AdMobIos, &TapsellMediation};
}
