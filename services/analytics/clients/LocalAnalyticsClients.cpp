/*
 * Writes what the analytics clients are told into a local file instead of sending it anywhere. A
 * client method builds a JSON object whose first key names the service and the kind of call, then
 * gives it to AnalyticsDiary::Write, which appends it as a line. The three clients share one
 * diary, so their lines stand in the order of the calls. LocalAppStatsClient goes through a Write
 * of its own, which drops everything until Activate has been called.
 */
#include "services/analytics/clients/LocalAnalyticsClients.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/log/EnumName.h"

#include <QDir>

// Only puts the path together; the file is opened by the first Write.
AnalyticsDiary::AnalyticsDiary(const GameFolder& folder) : file(QDir(folder.path).filePath(QLatin1String(FileName))) {}

void AnalyticsDiary::Write(const Json& call)
{
    // After a failed open the file is still closed, so the next call tries again.
    if (!file.isOpen())
    {
        // The size is looked at only when the file is opened. A file of exactly 1048576 bytes is
        // still appended to, one byte more and it is emptied. Within one run it may grow past the
        // limit.
        const auto mode = file.size() > LargestBytes ? QFile::Truncate : QFile::Append;
        if (!file.open(QFile::WriteOnly | mode))
            throw std::runtime_error(file.errorString().toStdString());
    }
    file.write(WriteJson(call) + '\n');
    // Hands the line to the system at once, so it is not lost in the buffer if the program
    // crashes.
    file.flush();
}

LocalGameMetricsClient::LocalGameMetricsClient(AnalyticsDiary& diary) : diary(diary)
{
    // Without this asset `settings` stays empty and Settings() returns null.
    if (const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("GameMetricsSettings")))
        settings = data->get<GameMetricsSettings>();
}

void LocalGameMetricsClient::DeclareDimension(int number, const std::vector<QString>& values)
{
    diary.Write({{"gameMetrics", "declare"}, {"dimension", number}, {"values", values}});
}

void LocalGameMetricsClient::Initialize()
{
    // The double braces matter: a list of pairs becomes an object, while a single flat pair would
    // become an array of two strings.
    diary.Write({{"gameMetrics", "initialize"}});
    // Set after the write, so if the diary throws, the client still counts as not initialized.
    isInitialized = true;
}

void LocalGameMetricsClient::SetCustomDimension(int number, const QString& value)
{
    diary.Write({{"gameMetrics", "dimension"}, {"dimension", number}, {"value", value}});
}

void LocalGameMetricsClient::SetExternalUserId(const QString& id)
{
    diary.Write({{"gameMetrics", "user"}, {"id", id}});
}

void LocalGameMetricsClient::AddDesignEvent(const QString& id, std::optional<float> value)
{
    Json call{{"gameMetrics", "design"}, {"id", id}};
    // The key is left out when there is no value, which keeps "no value" apart from 0. The score
    // of a progression event is treated alike.
    if (value)
        call["value"] = *value;
    diary.Write(call);
}

void LocalGameMetricsClient::AddProgressionEvent(ProgressionStatus status, const QStringList& names,
                                                 std::optional<int> score)
{
    // The names become one text: "world1" and "level3" are written as "world1:level3".
    Json call{{"gameMetrics", "progression"}, {"status", EnumName(status)}, {"names", names.join(':')}};
    if (score)
        call["score"] = *score;
    diary.Write(call);
}

void LocalGameMetricsClient::AddBusinessEvent(const QString& currency, int minorUnits, const QString& itemType,
                                              const QString& itemId, const QString& cartType)
{
    diary.Write({{"gameMetrics", "business"},
                 {"currency", currency},
                 {"minorUnits", minorUnits},
                 {"itemType", itemType},
                 {"itemId", itemId},
                 {"cartType", cartType}});
}

void LocalGameMetricsClient::AddResourceEvent(ResourceFlow flow, const QString& currency, float amount,
                                              const QString& itemType, const QString& itemId)
{
    diary.Write({{"gameMetrics", "resource"},
                 {"flow", EnumName(flow)},
                 {"currency", currency},
                 {"amount", amount},
                 {"itemType", itemType},
                 {"itemId", itemId}});
}

void LocalAppCloudClient::LogEvent(const QString& name, const std::vector<AppCloudParameter>& parameters)
{
    // Starts as an object so that an event without parameters is written with {} and not null.
    Json written = Json::object();
    // The visit keeps the type of each value: text becomes a JSON string and a double a JSON
    // number. If a name comes twice, the later value replaces the earlier one.
    for (const AppCloudParameter& parameter : parameters)
        std::visit([&](const auto& value) { written[parameter.Name.toStdString()] = value; }, parameter.Value);
    diary.Write({{"appCloud", "event"}, {"name", name}, {"parameters", written}});
}

void LocalAppCloudClient::SetUserId(const QString& id)
{
    diary.Write({{"appCloud", "user"}, {"id", id}});
}

void LocalAppCloudClient::SetUserProperty(const QString& name, const std::optional<QString>& value)
{
    diary.Write({{"appCloud", "property"}, {"name", name}, {"value", value}});
}

void LocalAppStatsClient::Activate(const QString&)
{
    // Must come before the Write below, which would otherwise drop the line about the activation
    // itself. The key is not written down.
    isActive = true;
    Write({{"appStats", "activate"}});
}

void LocalAppStatsClient::ReportEvent(const QString& name)
{
    Write({{"appStats", "event"}, {"name", name}});
}

void LocalAppStatsClient::ReportEvent(const QString& name, const QByteArray& json)
{
    // The bytes are parsed so that the parameters nest as JSON instead of standing there as one
    // quoted text. This happens before Write looks at `isActive`.
    Write({{"appStats", "event"}, {"name", name}, {"parameters", ParseJson(json)}});
}

void LocalAppStatsClient::ReportRevenue(qint64 priceMicros, const QString& currency, const QString& productId,
                                        const std::optional<QString>& receipt)
{
    // The receipt itself is as good as money: it is not written down.
    Write({{"appStats", "revenue"},
           {"priceMicros", priceMicros},
           {"currency", currency},
           {"productId", productId},
           {"hasReceipt", receipt.has_value()}});
}

void LocalAppStatsClient::ReportAdRevenue(const RewardedAdRevenue& revenue)
{
    // The amount is written as text, so its digits do not pass through a floating-point number.
    Write({{"appStats", "adRevenue"},
           {"amount", revenue.Amount.ToString()},
           {"currency", revenue.Currency},
           {"network", revenue.Network},
           {"placementName", revenue.PlacementName},
           {"precision", revenue.Precision}});
}

void LocalAppStatsClient::Write(const Json& call)
{
    // Calls made before the activation are dropped, not kept for later.
    if (isActive)
        diary.Write(call);
}
