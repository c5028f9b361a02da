#pragma once

#include "engine/json/Json.h"

#include <vector>

/// The server may write the names of the records below in any letter case.
template <class T>
requires requires
{
    T::FieldsInAnyCase();
}
void from_json(const Json& json, T& record)
{
    const auto read = [&](const auto& field) {
        for (const auto& [name, value] : json.get_ref<const Json::object_t&>())
            if (QString::fromStdString(name).compare(QLatin1String(field.name), Qt::CaseInsensitive) == 0)
                detail::ReadField(value, record.*field.member);
    };
    T::FieldsInAnyCase()(read);
}

/// The number by which one network knows one of the game's units.
struct AdvertisementUnit
{
    int Type = 0; // a unit's value
    QString UnitId;
    QString Placement;
    std::optional<int> ForceSeconds;
    static constexpr auto FieldsInAnyCase()
    {
        using U = AdvertisementUnit;
        return FieldList(Field("Type", &U::Type), Field("UnitId", &U::UnitId), Field("Placement", &U::Placement),
                         Field("ForceSeconds", &U::ForceSeconds));
    }
};

/// One advert network.
struct AdPlatform
{
    QString Name;
    int Type = 0; // a network's value
    QString AppId;
    std::vector<AdvertisementUnit> AdvertisementUnits;
    static constexpr auto FieldsInAnyCase()
    {
        using P = AdPlatform;
        return FieldList(Field("Name", &P::Name), Field("Type", &P::Type), Field("AppId", &P::AppId),
                         Field("AdvertisementUnits", &P::AdvertisementUnits));
    }
};

/// Which networks the game uses, and how eagerly it fetches their adverts.
struct AdPlatformListResponse
{
    std::vector<AdPlatform> Platforms; // in the order in which they are tried
    std::vector<int> VideoAvailabilityCheckIntervals;
    int VideoAvailabilityCheckDelay = 0;
    bool IsEndlessVideoAvailabilityCheck = false;
    QString AdLoadingType; // "eager": all networks at once
    static constexpr auto FieldsInAnyCase()
    {
        using R = AdPlatformListResponse;
        return FieldList(Field("Platforms", &R::Platforms),
                         Field("VideoAvailabilityCheckIntervals", &R::VideoAvailabilityCheckIntervals),
                         Field("VideoAvailabilityCheckDelay", &R::VideoAvailabilityCheckDelay),
                         Field("IsEndlessVideoAvailabilityCheck", &R::IsEndlessVideoAvailabilityCheck),
                         Field("AdLoadingType", &R::AdLoadingType));
    }
};
