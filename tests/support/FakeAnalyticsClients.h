/*
 * Stands in for three analytics services at once and writes their calls into one list, so a test
 * sees the order across services as well as the contents. Reporting methods build their words and
 * pass them to Note, which either adds a line or throws for a service named in broken. The
 * questions about settings, state and dependencies are answered from public fields and leave no
 * line.
 */
#pragma once

#include "services/analytics/clients/AnalyticsClients.h"

#include "engine/log/EnumName.h"

#include <QVariant>

#include <stdexcept>

/// All three analytics services. Each call becomes a line, "gameMetrics design shop:packs 3"; a broken service throws.
class FakeAnalyticsClients : public IGameMetricsClient, public IAppCloudClient, public IAppStatsClient
{
public:
    QStringList calls;
    // Holds the names as Note gets them: "gameMetrics", "appCloud" or "appStats". Another spelling
    // breaks nothing.
    QStringList broken;
    std::optional<GameMetricsSettings> settings = GameMetricsSettings{{"control", "treatment_a"}, {"Myket"}, {}};
    bool isInitialized = false;
    QString appCloudStatus = Available;

    // Empties the list while handing it over, so the next check sees only the calls made since.
    QStringList TakeCalls() { return std::exchange(calls, {}); }

    // Points into this object, so it follows later changes to settings; null once a test has reset
    // them.
    const GameMetricsSettings* Settings() const override { return settings ? &*settings : nullptr; }
    void DeclareDimension(int number, const std::vector<QString>& values) override
    {
        Note("gameMetrics", {"declare", QString::number(number), QStringList(values.begin(), values.end()).join(',')});
    }
    bool IsInitialized() const override { return isInitialized; }
    void Initialize() override
    {
        // Noted first: when the service is broken this throws, and isInitialized stays false.
        Note("gameMetrics", {"initialize"});
        isInitialized = true;
    }
    void SetCustomDimension(int number, const QString& value) override
    {
        // The quotes keep an empty value visible, as in "gameMetrics dimension 1 ''"; without them
        // the trim in Note would swallow it.
        Note("gameMetrics", {"dimension", QString::number(number), '\'' + value + '\''});
    }
    void SetExternalUserId(const QString& id) override { Note("gameMetrics", {"user", id}); }
    void AddDesignEvent(const QString& id, std::optional<float> value) override
    {
        // A missing value becomes an empty last word, which Note trims away: "gameMetrics design
        // shop:packs".
        Note("gameMetrics", {"design", id, value ? QString::number(*value) : QString()});
    }
    void AddProgressionEvent(ProgressionStatus status, const QStringList& names, std::optional<int> score) override
    {
        Note("gameMetrics", {EnumName(status), names.join(':'), score ? QString::number(*score) : QString()});
    }
    void AddBusinessEvent(const QString& currency, int minorUnits, const QString& itemType, const QString& itemId,
                          const QString& cartType) override
    {
        Note("gameMetrics", {"business", currency, QString::number(minorUnits), itemType, itemId, cartType});
    }
    void AddResourceEvent(ResourceFlow flow, const QString& currency, float amount, const QString& itemType,
                          const QString& itemId) override
    {
        Note("gameMetrics", {EnumName(flow), currency, QString::number(amount), itemType, itemId});
    }

    Task<QString> CheckAndFixDependenciesAsync() override { return Done(appCloudStatus); }
    void LogEvent(const QString& name, const std::vector<AppCloudParameter>& parameters) override
    {
        // Parameters follow in the order given, each as name=value; QVariant turns whichever type
        // the variant holds into text.
        QStringList words{"event", name};
        for (const AppCloudParameter& parameter : parameters)
            words << parameter.Name + '=' +
                         std::visit([](const auto& value) { return QVariant(value).toString(); }, parameter.Value);
        Note("appCloud", words);
    }
    void SetUserId(const QString& id) override { Note("appCloud", {"user", id}); }
    void SetUserProperty(const QString& name, const std::optional<QString>& value) override
    {
        // Tells a property taken away from one set to an empty text.
        Note("appCloud", {"property", name, value.value_or("removed")});
    }

    void Activate(const QString& apiKey) override { Note("appStats", {"activate", apiKey}); }
    void ReportEvent(const QString& name) override { Note("appStats", {"event", name}); }
    void ReportEvent(const QString& name, const QByteArray& json) override
    {
        // The JSON is noted byte for byte as UTF-8 text, so a comparison depends on the order of
        // its keys.
        Note("appStats", {"event", name, QString::fromUtf8(json)});
    }
    void ReportRevenue(qint64 priceMicros, const QString& currency, const QString& productId,
                       const std::optional<QString>& receipt) override
    {
        // The price stays in micros: 22000 units of a currency read 22000000000 here.
        Note("appStats",
             {"revenue", QString::number(priceMicros), currency, productId, receipt.value_or("no receipt")});
    }
    void ReportAdRevenue(const RewardedAdRevenue& revenue) override
    {
        Note("appStats", {"adRevenue", revenue.Amount.ToString(), revenue.Currency, revenue.Network,
                          revenue.PlacementName, revenue.Precision});
    }

private:
    void Note(const QString& service, const QStringList& words)
    {
        // Thrown before the line is added, so a failed call leaves no trace in calls.
        if (broken.contains(service))
            throw std::runtime_error("out of order");
        // Only the ends are trimmed. An empty word in the middle stays as two spaces in a row,
        // which an expected line must have too.
        calls << (service + ' ' + words.join(' ')).trimmed();
    }
};
