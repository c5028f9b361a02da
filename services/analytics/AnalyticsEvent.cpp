/*
 * Keeps an event's parameters in the order they came, without empty or repeated keys. The
 * constructor and SetParameter both look a key up before they add it, but the constructor keeps
 * the first value and SetParameter writes over it. Reading JSON uses these two, while the builder
 * gathers repeats freely and leaves them to the constructor.
 */
#include "services/analytics/AnalyticsEvent.h"

#include <QStringList>

#include <algorithm>

AnalyticsEvent::AnalyticsEvent(QString eventName, AnalyticsCategory category,
                               const std::vector<AnalyticsParameter>& given)
    : Category(category), EventName(std::move(eventName))
{
    // Parameter searches what has been kept so far: given a:1 and then a:2, the second is dropped
    // and a stays 1.
    for (const AnalyticsParameter& parameter : given)
        if (!parameter.Key.isEmpty() && !Parameter(parameter.Key))
            parameters.push_back(parameter);
}

const QString* AnalyticsEvent::Parameter(const QString& key) const
{
    const auto found = std::ranges::find(parameters, key, &AnalyticsParameter::Key);
    // The pointer leads into the vector, so it holds only until a parameter is added or the event
    // is assigned or destroyed. An empty value still gives a pointer.
    return found == parameters.end() ? nullptr : &found->Value;
}

void AnalyticsEvent::SetParameter(const QString& key, const QString& value)
{
    if (key.isEmpty())
        return;
    const auto found = std::ranges::find(parameters, key, &AnalyticsParameter::Key);
    if (found == parameters.end())
        parameters.push_back({key, value});
    else
        found->Value = value;
}

QString AnalyticsEvent::ToString() const
{
    QStringList pairs;
    for (const AnalyticsParameter& parameter : parameters)
        pairs << parameter.Key + ':' + parameter.Value;
    const char* const category = Category == AnalyticsCategory::Progression ? "Progression {" : "Design {";
    return (EventName.isEmpty() ? QString() : EventName + ' ') + category + pairs.join(QStringLiteral(", ")) + '}';
}

void from_json(const Json& json, AnalyticsEvent& event)
{
    // Assigning a fresh event clears whatever the target held before, parameters included.
    event = AnalyticsEvent(json.value("eventName", QString()), json.value("category", AnalyticsCategory::Progression));
    if (const auto parameters = json.find("parameters"); parameters != json.end())
        for (const auto& [key, value] : parameters->items())
            event.SetParameter(QString::fromStdString(key), value.get<QString>());
}

AnalyticsEventBuilder& AnalyticsEventBuilder::With(const QString& key, const QString& value)
{
    if (!key.isEmpty())
        parameters.push_back({key, value.isNull() ? QStringLiteral("") : value});
    return *this;
}
