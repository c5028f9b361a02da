/*
 * Provides analytics clients that need no outside service, together with the file they write to.
 * LocalAnalyticsClients owns one AnalyticsDiary and the three clients, each of which holds a
 * reference to that diary. The game can use them through the same interfaces as any other clients.
 * What little state they keep is whether they were initialized or activated, and the dimension
 * settings read at construction.
 */
#pragma once

#include "foundation/device/GameFolder.h"
#include "services/analytics/clients/AnalyticsClients.h"

#include <QFile>

/// All that the analytics services were told, one line of JSON for each call:
/// {"gameMetrics":"design","id":"splash_support:open"}. The file begins anew when it has grown large.
class AnalyticsDiary
{
public:
    static constexpr const char* FileName = "analytics.jsonl";
    // 1048576 bytes, compared with the file's size at the first write of a run.
    static constexpr qint64 LargestBytes = 1 << 20;

    explicit AnalyticsDiary(const GameFolder& folder);
    void Write(const Json& call);

private:
    // Stays open from the first successful write until the diary is destroyed. A QFile cannot be
    // copied, and so neither can the diary.
    QFile file;
};

class LocalGameMetricsClient : public IGameMetricsClient
{
public:
    explicit LocalGameMetricsClient(AnalyticsDiary& diary);

    // Points into this client, so the pointer must not be used after the client is gone. The
    // settings are filled only in the constructor, so the answer does not change later.
    const GameMetricsSettings* Settings() const override { return settings ? &*settings : nullptr; }
    void DeclareDimension(int number, const std::vector<QString>& values) override;
    bool IsInitialized() const override { return isInitialized; }
    void Initialize() override;
    void SetCustomDimension(int number, const QString& value) override;
    void SetExternalUserId(const QString& id) override;
    void AddDesignEvent(const QString& id, std::optional<float> value) override;
    void AddProgressionEvent(ProgressionStatus status, const QStringList& names, std::optional<int> score) override;
    void AddBusinessEvent(const QString& currency, int minorUnits, const QString& itemType, const QString& itemId,
                          const QString& cartType) override;
    void AddResourceEvent(ResourceFlow flow, const QString& currency, float amount, const QString& itemType,
                          const QString& itemId) override;

private:
    AnalyticsDiary& diary;
    std::optional<GameMetricsSettings> settings;
    bool isInitialized = false;
};

class LocalAppCloudClient : public IAppCloudClient
{
public:
    explicit LocalAppCloudClient(AnalyticsDiary& diary) : diary(diary) {}

    // Checks nothing: writing to a file depends on no service of the device.
    Task<QString> CheckAndFixDependenciesAsync() override { return Done(QString(Available)); }
    void LogEvent(const QString& name, const std::vector<AppCloudParameter>& parameters) override;
    void SetUserId(const QString& id) override;
    void SetUserProperty(const QString& name, const std::optional<QString>& value) override;

private:
    AnalyticsDiary& diary;
};

class LocalAppStatsClient : public IAppStatsClient
{
public:
    explicit LocalAppStatsClient(AnalyticsDiary& diary) : diary(diary) {}

    void Activate(const QString& apiKey) override;
    void ReportEvent(const QString& name) override;
    void ReportEvent(const QString& name, const QByteArray& json) override;
    void ReportRevenue(qint64 priceMicros, const QString& currency, const QString& productId,
                       const std::optional<QString>& receipt) override;
    void ReportAdRevenue(const RewardedAdRevenue& revenue) override;

private:
    // The reports of this class pass through here, so the test for activation stands in one place.
    // A new method should call this and not `diary.Write`.
    void Write(const Json& call);

    AnalyticsDiary& diary;
    // Activate sets it, and nothing sets it back.
    bool isActive = false;
};

/// The analytics services of a machine that has none.
struct LocalAnalyticsClients
{
    explicit LocalAnalyticsClients(const GameFolder& folder) : diary(folder) {}

    // Must stay the first member: the clients below are given a reference to it, and as members
    // are destroyed in reverse order, it also outlives them.
    AnalyticsDiary diary;
    LocalGameMetricsClient gameMetrics{diary};
    LocalAppCloudClient appCloud{diary};
    LocalAppStatsClient appStats{diary};
};
