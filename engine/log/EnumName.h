#pragma once

#include <QString>

#include <array>
#include <string_view>
#include <utility>

namespace detail {
template <auto value>
constexpr std::string_view WrittenName()
{
    // The compiler writes the value's name at the end: "... [value = Phase::KickOff]".
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_suffix(1);
    return text.substr(text.find_last_of(" :") + 1);
}
template <class E, std::size_t... i>
constexpr auto WrittenNames(std::index_sequence<i...>)
{
    return std::array{WrittenName<E(i)>()...};
}
}

/// The name of an enumeration's value as it stands in the code, for logs. Knows the values 0 to 31.
template <class E>
QString EnumName(E value)
{
    static constexpr auto names = detail::WrittenNames<E>(std::make_index_sequence<32>());
    const auto index = std::size_t(value);
    if (index >= names.size() || names[index].starts_with('('))
        return QString::number(int(value));
    return QString::fromLatin1(names[index].data(), qsizetype(names[index].size()));
}
