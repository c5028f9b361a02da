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
    const auto after = std::ranges::upper_bound(features, parts.order, {}, &Parts::order);
    features.insert(after, std::move(parts));
}

const std::vector<Feature::Parts>& Feature::All()
{
    return Enrolled();
}

const Feature::Handler* Feature::Find(const QString& procedure)
{
    static const std::map<QString, const Handler*> table = [] {
        std::map<QString, const Handler*> all;
        for (const Parts& feature : Enrolled())
            for (const auto& [name, handler] : feature.procedures)
                if (!all.emplace(name, &handler).second)
                    throw std::logic_error("two handlers for " + name.toStdString());
        return all;
    }();
    const auto found = table.find(procedure);
    return found == table.end() ? nullptr : found->second;
}
