#pragma once

#include "engine/json/Json.h"

#include <map>
#include <string>

/// Never called. What the compiler works out for this function stands in the precompiled header, and not again in every
/// file that handles JSON.
inline Json UseCommonJson(const Json& any)
{
    Json made = {{"text", "value"}, {"number", 1}, {"large", qint64(1)}, {"part", 0.5}, {"truth", true}, {"copy", any}};
    std::optional<Json> maybe = made;
    std::vector<Json> list = {made, any};
    list.push_back(std::move(made));
    std::map<std::string, Json> members{{"all", list}};
    maybe = members.at("all");
    for (const auto& [name, value] : any.items())
        (*maybe)[name] = value;
    if (any.contains("name") && any["name"].is_string() && any.at("name") != *maybe)
        maybe->push_back(any.value("name", std::string()));
    for (const Json& element : any)
        maybe->push_back(element.get<QString>());
    return *maybe;
}
