#pragma once

#include "engine/events/Event.h"
#include "services/analytics/AnalyticsEvent.h"

#include <QVariant>

#include <map>
#include <memory>

/// What a trigger tells about itself, as written in the template.
struct AnalyticsTriggerData
{
    std::vector<AnalyticsParameter> parameterList;

    /// Throws when a key stands twice.
    std::map<QString, QString> Parameters() const;
    /// The default when the key is missing or its text is no T.
    template <class T>
    T GetParam(const QString& key, T defaultValue) const
    {
        const auto parameters = Parameters();
        const auto found = parameters.find(key);
        if (found == parameters.end())
            return defaultValue;
        QVariant value(found->second);
        if constexpr (std::is_same_v<T, bool>)
            if (found->second != QLatin1String("true") && found->second != QLatin1String("false"))
                return defaultValue;
        return value.convert(QMetaType::fromType<T>()) ? value.value<T>() : defaultValue;
    }
};

/// Something on a screen whose fate the analytics follow. It sends no event itself: funnels look at what it leaves in
/// the trigger state. `ui/common/AnalyticsTriggers.h` has those that templates use.
class AnalyticsTrigger
{
public:
    AnalyticsTrigger() { existing.push_back(this); }
    virtual ~AnalyticsTrigger() { std::erase(existing, this); }
    AnalyticsTrigger(const AnalyticsTrigger&) = delete;

    QString TriggerId; // for the log
    bool IsEnabled = true;
    ::AnalyticsTriggerData AnalyticsTriggerData;
    Event<AnalyticsTrigger&> Triggered;

    /// On whatever screen they are, the oldest first.
    static const std::vector<AnalyticsTrigger*>& Existing() { return existing; }
    /// Expires with the trigger.
    std::weak_ptr<const void> Life() const { return life; }

protected:
    void FireTrigger();

private:
    static inline std::vector<AnalyticsTrigger*> existing;
    std::shared_ptr<const void> life = std::make_shared<char>();
};
