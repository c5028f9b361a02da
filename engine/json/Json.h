#pragma once

#include <QByteArray>
#include <QString>

#include <nlohmann/json.hpp>

#include <optional>
#include <stdexcept>

/// Keeps the order of keys and 64-bit integers, and tells null from absent.
using Json = nlohmann::ordered_json;

/// One member of a record and its name on the wire.
template <class C, class M>
struct Field
{
    const char* name;
    M C::*member;
    constexpr Field(const char* name, M C::*member) : name(name), member(member) {}
};

/// Shows each field to a visitor. A tuple would say the same, and be paid for by every file that includes a record.
template <class... F>
constexpr auto FieldList(F... field)
{
    return [field...](auto&& visit) { (visit(field), ...); };
}

/// A record lists its fields once; reading and writing follow from the list. Unknown members are passed over, missing
/// ones keep their default. `optional<T>`: empty when missing or null, not written when empty.
/// `optional<optional<T>>`: tells missing (outer empty) from null (inner empty).
///
///     struct Card {
///         qint64 id = 0;
///         static constexpr auto Fields() { return FieldList(Field("id", &Card::id)); }
///     };
template <class T>
concept Record = requires
{
    T::Fields();
};

template <>
struct nlohmann::adl_serializer<QString>
{
    static void to_json(Json& j, const QString& s) { j = s.toStdString(); }
    static void from_json(const Json& j, QString& s) { s = QString::fromStdString(j.get_ref<const std::string&>()); }
};

template <class T>
struct nlohmann::adl_serializer<std::optional<T>>
{
    static void to_json(Json& j, const std::optional<T>& o)
    {
        if (o)
            j = *o;
        else
            j = nullptr;
    }
    static void from_json(const Json& j, std::optional<T>& o)
    {
        if (j.is_null())
            o.reset();
        else
            o = j.get<T>();
    }
};

namespace detail {
template <class T>
void WriteField(Json& j, const char* name, const T& value)
{
    j[name] = value;
}
template <class T>
void WriteField(Json& j, const char* name, const std::optional<T>& value)
{
    if (value)
        j[name] = *value;
}
template <class T>
void ReadField(const Json& j, T& value)
{
    // Servers write null where they have nothing to say; a plain member then keeps its default.
    if (!j.is_null())
        j.get_to(value);
}
template <class T>
void ReadField(const Json& j, std::optional<std::optional<T>>& value)
{
    value.emplace(j.get<std::optional<T>>());
}
template <class T, class F>
void ReadInto(const Json& j, T& record, const F& field)
{
    if (const auto found = j.find(field.name); found != j.end())
        ReadField(*found, record.*field.member);
}
}

template <Record T>
struct nlohmann::adl_serializer<T>
{
    static void to_json(Json& j, const T& record)
    {
        j = Json::object();
        T::Fields()([&](const auto& field) { ::detail::WriteField(j, field.name, record.*field.member); });
    }
    static void from_json(const Json& j, T& record)
    {
        if (!j.is_object())
            throw nlohmann::json::type_error::create(302, "a record must be an object", &j);
        T::Fields()([&](const auto& field) { ::detail::ReadInto(j, record, field); });
    }
};

/// Throws on text that is no JSON.
inline Json ParseJson(const QByteArray& text)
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
inline Json ParseJson(const QString& text)
{
    return ParseJson(text.toUtf8());
}
/// Text that came from outside may hold broken UTF-8: it is replaced, never thrown.
inline QByteArray WriteJson(const Json& json)
{
    return QByteArray::fromStdString(json.dump(-1, ' ', false, Json::error_handler_t::replace));
}
