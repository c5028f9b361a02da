/*
 * Collects the features that enrol themselves, sorted by their `order`, and finds handlers by name
 * across all of them. The list is made at its first use, so static features in any source file can
 * enrol in whatever order they are initialised. Each lookup table is built at its first search and
 * then stays, so features must have enrolled by then.
 */
#include "localserver/core/Procedures.h"

#include <algorithm>

std::vector<Feature::Parts>& Feature::Enrolled()
{
    static std::vector<Parts> features;
    return features;
}

Feature::Feature(Parts parts)
{
    auto& features = Enrolled();
    // The place after all equal orders: among features of order 100, the one enrolled first stays
    // first.
    const auto after = std::ranges::upper_bound(features, parts.order, {}, &Parts::order);
    features.insert(after, std::move(parts));
}

const std::vector<Feature::Parts>& Feature::All()
{
    return Enrolled();
}

namespace {
using Table = std::map<QString, const Feature::Handler*>;

// The table points into the enrolled list, so a feature added later could leave its pointers
// dangling. A name that two features share throws instead of hiding one handler.
Table TableOf(std::map<QString, Feature::Handler> Feature::Parts::*kind)
{
    Table all;
    for (const Feature::Parts& feature : Feature::All())
        for (const auto& [name, handler] : feature.*kind)
            if (!all.emplace(name, &handler).second)
                throw std::logic_error("two handlers for " + name.toStdString());
    return all;
}

const Feature::Handler* FindIn(const Table& table, const QString& name)
{
    const auto found = table.find(name);
    return found == table.end() ? nullptr : found->second;
}
}

const Feature::Handler* Feature::Find(const QString& procedure)
{
    static const Table table = TableOf(&Parts::procedures);
    return FindIn(table, procedure);
}

const Feature::Handler* Feature::FindLocal(const QString& path)
{
    static const Table table = TableOf(&Parts::localPaths);
    return FindIn(table, path);
}
