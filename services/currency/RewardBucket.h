/*
 * Holds the plain records of a grant, from amounts to packs and lucky boxes, each with its JSON
 * names and a memberwise comparison. A new member takes part in `==` by itself, but has a JSON
 * name only once `Fields()` lists it.
 */
#pragma once

#include "engine/json/Json.h"

#include <vector>

struct RewardPack
{
    QString Code;
    int Count = 0;
    QString ImageUrl;
    friend bool operator==(const RewardPack&, const RewardPack&) = default;
    static constexpr auto Fields()
    {
        return FieldList(Field("code", &RewardPack::Code), Field("count", &RewardPack::Count),
                         Field("imageUrl", &RewardPack::ImageUrl));
    }
};

struct RewardLuckyBox
{
    int Level = 0;
    int Count = 0;
    friend bool operator==(const RewardLuckyBox&, const RewardLuckyBox&) = default;
    static constexpr auto Fields()
    {
        return FieldList(Field("level", &RewardLuckyBox::Level), Field("count", &RewardLuckyBox::Count));
    }
};

/// Everything that the server grants at once. It may hold zeros: `RewardItems` says what there is to show.
struct RewardBucket
{
    // Nothing and 0 stay apart, in `==` too: a bucket without coins differs from one with 0 coins.
    std::optional<qint64> Coin;
    std::optional<qint64> Money;
    std::optional<qint64> Token;
    QString Pack;
    // An unset count stands for 1, yet `==` tells the two apart.
    std::optional<int> PackCount; // one when empty
    QString PackImageUrl;
    std::optional<qint64> Energy;
    std::optional<qint64> StaminaPoint;
    std::optional<qint64> HealthPoint;
    std::vector<RewardPack> Packs; // beside `Pack`
    std::vector<RewardLuckyBox> LuckyBoxes;
    friend bool operator==(const RewardBucket&, const RewardBucket&) = default;
    static constexpr auto Fields()
    {
        using B = RewardBucket;
        // The names differ in style, `stamina_point` beside `packCount`, and are not derived from
        // the members: renaming a member must leave its JSON name as it is.
        return FieldList(Field("coin", &B::Coin), Field("money", &B::Money), Field("token", &B::Token),
                         Field("energy", &B::Energy), Field("stamina_point", &B::StaminaPoint),
                         Field("health_point", &B::HealthPoint), Field("pack", &B::Pack),
                         Field("packCount", &B::PackCount), Field("packImageUrl", &B::PackImageUrl),
                         Field("packs", &B::Packs), Field("luckyBoxes", &B::LuckyBoxes));
    }
};
