#pragma once

#include <QByteArray>
#include <QString>

#include <nlohmann/json.hpp>

#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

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

/// A number that is used as a place in a list: what lies beyond the last place reads as the last.
template <class C, class M>
struct PlaceField : Field<C, M>
{
    int last;
    constexpr PlaceField(const char* name, M C::*member, int last) : Field<C, M>(name, member), last(last) {}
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
    static void to_json(Json& j, const QString& s);
    static void from_json(const Json& j, QString& s);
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
/// The enumeration has a `from_json` of its own.
template <class T>
concept ReadsItself = requires(const Json& j, T& value)
{
    from_json(j, value);
};
/// The nearest from 0 to `last`.
int ReadNumber(const Json& j, int last);
void LimitPlace(int& place, int last);
void LimitPlace(std::optional<int>& place, int last);

// What records mostly consist of is written out once, not in every file that reads a record.
template <class T>
concept Plain = std::is_same_v<T, bool> || std::is_same_v<T, int> || std::is_same_v<T, qint64> ||
    std::is_same_v<T, double> || std::is_same_v<T, QString>;
template <Plain T>
void ReadPlain(const Json& j, T& value);
template <Plain T>
void WritePlain(Json& j, const T& value);

/// Null when it is missing.
const Json* FindMember(const Json& j, const char* name);
/// Makes it when it is missing.
Json& MemberOf(Json& j, const char* name);
void RequireRecord(const Json& j);
const std::vector<Json>& ElementsOf(const Json& j);

template <class T>
void WriteValue(Json& j, const T& value)
{
    if constexpr (Plain<T>)
        WritePlain(j, value);
    else
        j = value;
}
template <class T>
void WriteField(Json& j, const char* name, const T& value)
{
    WriteValue(MemberOf(j, name), value);
}
template <class T>
void WriteField(Json& j, const char* name, const std::optional<T>& value)
{
    if (value)
        WriteValue(MemberOf(j, name), *value);
}

template <class T>
void ReadField(const Json& j, T& value)
{
    // Servers write null where they have nothing to say; a plain member then keeps its default.
    if (j.is_null())
        return;
    if constexpr (Plain<T>)
        ReadPlain(j, value);
    else
        j.get_to(value);
}
template <class T>
void ReadField(const Json& j, std::optional<std::optional<T>>& value)
{
    value.emplace(j.get<std::optional<T>>());
}
}

/// An enumeration travels as its number, from 0 on, and tells its last value once. A number that this game doesn't know
/// reads as the nearest that it knows.
///
///     constexpr Injury LastOf(Injury) { return Injury::Severe; }
template <class T>
requires(std::is_enum_v<T> && !detail::ReadsItself<T>) struct nlohmann::adl_serializer<T>
{
    static void to_json(Json& j, T value) { j = int(value); }
    static void from_json(const Json& j, T& value) { value = T(::detail::ReadNumber(j, int(LastOf(T())))); }
};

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
        ::detail::RequireRecord(j);
        T::Fields()([&](const auto& field) {
            if (const Json* found = ::detail::FindMember(j, field.name))
                ::detail::ReadField(*found, record.*field.member);
            if constexpr (requires { field.last; })
                ::detail::LimitPlace(record.*field.member, field.last);
        });
    }
};

template <Record T>
struct nlohmann::adl_serializer<std::vector<T>>
{
    static void to_json(Json& j, const std::vector<T>& records)
    {
        j = Json::array();
        for (const T& record : records)
            adl_serializer<T>::to_json(j.emplace_back(), record);
    }
    static void from_json(const Json& j, std::vector<T>& records)
    {
        const std::vector<Json>& elements = ::detail::ElementsOf(j);
        std::vector<T> read;
        read.reserve(elements.size());
        for (const Json& element : elements)
            adl_serializer<T>::from_json(element, read.emplace_back());
        records = std::move(read);
    }
};

/// Throws on text that is no JSON.
Json ParseJson(const QByteArray& text);
Json ParseJson(const QString& text);
/// Text that came from outside may hold broken UTF-8: it is replaced, never thrown.
QByteArray WriteJson(const Json& json);
