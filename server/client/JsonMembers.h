#pragma once

#include "engine/json/Json.h"

#include <vector>

// How mappers read the server's JSON: a member that is missing or null is the default, a list that is missing is a
// fault.

template <class Map>
auto ListOf(const Json& page, const char* name, Map map)
{
    std::vector<decltype(map(page))> list;
    const Json& items = page.at(name);
    if (!items.is_array())
        throw std::runtime_error(std::string(name) + " is no list");
    for (const Json& item : items)
        list.push_back(map(item));
    return list;
}

template <class T>
T Member(const Json& object, const char* name)
{
    const auto found = object.find(name);
    return found == object.end() || found->is_null() ? T() : found->get<T>();
}

inline QString Text(const Json& object, const char* name)
{
    return Member<QString>(object, name);
}
