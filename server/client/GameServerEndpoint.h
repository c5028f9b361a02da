#pragma once

#include <QString>
#include <QUrl>

/// Where the game server is. Scheme, host, port and key are settings of the deployment.
class GameServerEndpoint
{
public:
    QString Scheme = QStringLiteral("https");
    QString Host;
    int Port = 443;
    /// What the game shows before there is a session. Never logged.
    QString ServerKey;
    /// The status document; on a server of its own in a deployment.
    QUrl StatusUrl;

    QString BaseUrl() const { return QStringLiteral("%1://%2:%3").arg(Scheme, Host).arg(Port); }
    QString HealthCheckUrl() const { return BaseUrl() + QStringLiteral("/healthcheck"); }
    bool IsLocal() const { return Host == QStringLiteral("127.0.0.1") || Host == QStringLiteral("localhost"); }

    /// "http://127.0.0.1:7350"; the status document beside the rest, unless it has an address of its own.
    static GameServerEndpoint From(const QUrl& url, const QString& serverKey, const QUrl& statusUrl = {});
};

/// The build's number; 0 when the build has none.
class IBundleVersionProvider
{
public:
    virtual ~IBundleVersionProvider() = default;
    virtual int GetBundleCode() const = 0;
};
/// From the data asset "BuildInfo", which the build writes.
class BundleVersionProvider : public IBundleVersionProvider
{
public:
    int GetBundleCode() const override;
};

/// Adds "v=" and the build's number to every address on the game server.
class QueryVersionTagger
{
public:
    explicit QueryVersionTagger(int bundleCode) : versionParam(QStringLiteral("v=") + QString::number(bundleCode)) {}
    QUrl Tag(QUrl address) const;

private:
    QString versionParam;
};
