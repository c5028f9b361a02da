#pragma once

#include "engine/json/Json.h"

#include <QDateTime>

/// ISO 8601 on the wire. A moment without a zone is local.
template <>
struct nlohmann::adl_serializer<QDateTime>
{
    static void to_json(Json& j, const QDateTime& moment) { j = moment.toString(Qt::ISODateWithMs); }
    static void from_json(const Json& j, QDateTime& moment)
    {
        moment = QDateTime::fromString(j.get<QString>(), Qt::ISODateWithMs);
        if (!moment.isValid())
            throw nlohmann::json::type_error::create(302, "a moment must be ISO 8601", &j);
    }
};
