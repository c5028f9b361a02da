/*
 * Describes one event as a category, a name and an ordered list of text pairs, made from JSON or
 * by a chain of With calls that ends in Build. The other With overloads turn their value into text
 * and end in the QString one, which does the storing. JSON without a category gives Progression,
 * whereas a builder starts as Design.
 */
#pragma once

#include "engine/json/Json.h"

#include <vector>

enum class AnalyticsCategory
{
    Progression = 0,
    Design = 1,
};
// Text that matches neither name is read as the first pair, Progression.
NLOHMANN_JSON_SERIALIZE_ENUM(AnalyticsCategory,
                             {{AnalyticsCategory::Progression, "Progression"}, {AnalyticsCategory::Design, "Design"}})

struct AnalyticsParameter
{
    QString Key;
    QString Value;
    friend bool operator==(const AnalyticsParameter&, const AnalyticsParameter&) = default;
};

/// Something that happened, in words: every value is text. Of a repeated key the first value counts.
class AnalyticsEvent
{
public:
    AnalyticsEvent() = default;
    AnalyticsEvent(QString eventName, AnalyticsCategory category,
                   const std::vector<AnalyticsParameter>& parameters = {});

    AnalyticsCategory Category = AnalyticsCategory::Progression;
    QString EventName;

    const std::vector<AnalyticsParameter>& OrderedParameters() const { return parameters; }
    /// Null when there is none.
    const QString* Parameter(const QString& key) const;
    /// A known key keeps its place.
    void SetParameter(const QString& key, const QString& value);
    QString ToString() const;

private:
    std::vector<AnalyticsParameter> parameters;
};

/// An event that waits in a data file: {"category":"Design","eventName":"menu","parameters":{"tab":"play"}}
void from_json(const Json& json, AnalyticsEvent& event);

/// `reporter.Track(AnalyticsEventBuilder("splash_support").With("action", "open").With("has_user_id", true).Build())`
class AnalyticsEventBuilder
{
public:
    explicit AnalyticsEventBuilder(QString eventName, AnalyticsCategory category = AnalyticsCategory::Design)
        : eventName(std::move(eventName)), category(category)
    {
    }
    AnalyticsEventBuilder& With(const QString& key, const QString& value);
    // Without this overload a const char* would turn into bool rather than QString, and the bool
    // overload below would call itself for ever.
    AnalyticsEventBuilder& With(const QString& key, const char* value) { return With(key, QString::fromUtf8(value)); }
    AnalyticsEventBuilder& With(const QString& key, qint64 value) { return With(key, QString::number(value)); }
    // Without this one an int would fit qint64 and bool equally well, and the call would not
    // compile.
    AnalyticsEventBuilder& With(const QString& key, int value) { return With(key, qint64(value)); }
    AnalyticsEventBuilder& With(const QString& key, bool value) { return With(key, value ? "yes" : "no"); }
    // Copies, so the builder can be used again. Repeats fall out in the constructor: With("a",
    // 1).With("a", 2) builds a as 1.
    AnalyticsEvent Build() const { return {eventName, category, parameters}; }

private:
    QString eventName;
    AnalyticsCategory category;
    std::vector<AnalyticsParameter> parameters;
};
