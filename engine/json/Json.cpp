/*
 * Puts the JSON library behind a few plain functions that convert QString through UTF-8, reach
 * into records, parse and write. A value of the wrong type is reported by the library's
 * type_error, a broken text by a runtime_error.
 */
#include "engine/json/Json.h"

#include <algorithm>
#include <stdexcept>
#include <string>

void nlohmann::adl_serializer<QString>::to_json(Json& j, const QString& s)
{
    j = s.toStdString();
}
void nlohmann::adl_serializer<QString>::from_json(const Json& j, QString& s)
{
    s = QString::fromStdString(j.get_ref<const std::string&>());
}

namespace detail {
template <Plain T>
void ReadPlain(const Json& j, T& value)
{
    j.get_to(value);
}
template <Plain T>
void WritePlain(Json& j, const T& value)
{
    j = value;
}
// The template bodies stand only in this file, so a further plain type needs its own pair of lines
// here to link.
template void ReadPlain(const Json&, bool&);
template void ReadPlain(const Json&, int&);
template void ReadPlain(const Json&, qint64&);
template void ReadPlain(const Json&, double&);
template void ReadPlain(const Json&, QString&);
template void WritePlain(Json&, const bool&);
template void WritePlain(Json&, const int&);
template void WritePlain(Json&, const qint64&);
template void WritePlain(Json&, const double&);
template void WritePlain(Json&, const QString&);

int ReadNumber(const Json& j, int last)
{
    // Limited while still a double, since one too large for int must not be converted. With last
    // 7, 1e12 gives 7, -3 gives 0 and 2.9 gives 2.
    return int(std::clamp(j.get<double>(), 0.0, double(last)));
}
void LimitPlace(int& place, int last)
{
    place = std::min(place, last);
}
void LimitPlace(std::optional<int>& place, int last)
{
    if (place)
        LimitPlace(*place, last);
}

const Json* FindMember(const Json& j, const char* name)
{
    // On anything but an object, find gives end, so the answer is null and not an error. The
    // pointer leads into j and lives no longer than it.
    const auto found = j.find(name);
    return found != j.end() ? &*found : nullptr;
}
Json& MemberOf(Json& j, const char* name)
{
    return j[name];
}
void RequireRecord(const Json& j)
{
    if (!j.is_object())
        throw nlohmann::json::type_error::create(302, "a record must be an object", &j);
}
const std::vector<Json>& ElementsOf(const Json& j)
{
    if (!j.is_array())
        throw nlohmann::json::type_error::create(302, std::string("type must be array, but is ") + j.type_name(), &j);
    return j.get_ref<const Json::array_t&>();
}
}

Json ParseJson(const QByteArray& text)
{
    try
    {
        return Json::parse(text.begin(), text.end());
    }
    catch (const Json::parse_error& e)
    {
        // Its own words quote the text, and errors go to the log, where no token may stand.
        throw std::runtime_error("no JSON at byte " + std::to_string(e.byte));
    }
}
Json ParseJson(const QString& text)
{
    return ParseJson(text.toUtf8());
}

QByteArray WriteJson(const Json& json)
{
    // Written on one line without spaces. Bytes that are not valid UTF-8 become the replacement
    // character, where the library's default would throw.
    return QByteArray::fromStdString(json.dump(-1, ' ', false, Json::error_handler_t::replace));
}
