#pragma once

#include "engine/json/Json.h"
#include "engine/tasks/Task.h"
#include "services/analytics/AnalyticsReporter.h"

#include <QStringList>

#include <variant>

// What the game asks of the three outside analytics services, each in its own terms. They are started once per program,
// so they outlive every reload of the game. Any call may throw.

/// Which values each custom dimension may have, as set up at the service.
struct GameMetricsSettings
{
    std::vector<QString> CustomDimensions01;
    std::vector<QString> CustomDimensions02;
    std::vector<QString> CustomDimensions03;
    static constexpr auto Fields()
    {
        using S = GameMetricsSettings;
        return FieldList(Field("customDimensions01", &S::CustomDimensions01),
                         Field("customDimensions02", &S::CustomDimensions02),
                         Field("customDimensions03", &S::CustomDimensions03));
    }
};

enum class ProgressionStatus
{
    Start,
    Complete,
    Fail,
};
enum class ResourceFlow
{
    Source,
    Sink,
};

/// Counts events along a few fixed axes. Dimensions have the numbers 1 to 3.
class IGameMetricsClient
{
public:
    virtual ~IGameMetricsClient() = default;
    /// Null when the game was built without them.
    virtual const GameMetricsSettings* Settings() const = 0;
    /// Only before `Initialize`.
    virtual void DeclareDimension(int number, const std::vector<QString>& values) = 0;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0;
    /// Empty text clears it.
    virtual void SetCustomDimension(int number, const QString& value) = 0;
    virtual void SetExternalUserId(const QString& id) = 0;
    virtual void AddDesignEvent(const QString& id, std::optional<float> value) = 0;
    virtual void AddProgressionEvent(ProgressionStatus status, const QStringList& names, std::optional<int> score) = 0;
    virtual void AddBusinessEvent(const QString& currency, int minorUnits, const QString& itemType,
                                  const QString& itemId, const QString& cartType) = 0;
    virtual void AddResourceEvent(ResourceFlow flow, const QString& currency, float amount, const QString& itemType,
                                  const QString& itemId) = 0;
};

struct AppCloudParameter
{
    QString Name;
    std::variant<QString, double> Value;
    friend bool operator==(const AppCloudParameter&, const AppCloudParameter&) = default;
};
class IAppCloudClient
{
public:
    static inline const QString Available = QStringLiteral("Available");

    virtual ~IAppCloudClient() = default;
    /// `Available`, or what is missing on this device.
    virtual Task<QString> CheckAndFixDependenciesAsync() = 0;
    virtual void LogEvent(const QString& name, const std::vector<AppCloudParameter>& parameters) = 0;
    virtual void SetUserId(const QString& id) = 0;
    /// No value removes the property.
    virtual void SetUserProperty(const QString& name, const std::optional<QString>& value) = 0;
};

struct RewardedAdRevenue
{
    DecimalAmount Amount;
    QString Currency;
    QString Network;
    QString PlacementName;
    QString Precision;
};
/// Says nothing until it is activated.
class IAppStatsClient
{
public:
    virtual ~IAppStatsClient() = default;
    virtual void Activate(const QString& apiKey) = 0;
    virtual void ReportEvent(const QString& name) = 0;
    virtual void ReportEvent(const QString& name, const QByteArray& json) = 0;
    virtual void ReportRevenue(qint64 priceMicros, const QString& currency, const QString& productId,
                               const std::optional<QString>& receipt) = 0;
    virtual void ReportAdRevenue(const RewardedAdRevenue& revenue) = 0;
};
