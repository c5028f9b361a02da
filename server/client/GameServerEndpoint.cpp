/*
 * Builds the server's addresses from the settings and marks them with the build's number.
 */
#include "server/client/GameServerEndpoint.h"

#include "engine/assets/AssetCatalog.h"

GameServerEndpoint GameServerEndpoint::From(const QUrl& url, const QString& serverKey, const QUrl& statusUrl)
{
    GameServerEndpoint endpoint;
    endpoint.Scheme = url.scheme();
    endpoint.Host = url.host();
    endpoint.Port = url.port(url.scheme() == QStringLiteral("http") ? 80 : 443);
    endpoint.ServerKey = serverKey;
    // Has to come after the scheme, host and port, since `BaseUrl()` reads them.
    endpoint.StatusUrl = statusUrl.isEmpty() ? QUrl(endpoint.BaseUrl() + QStringLiteral("/status")) : statusUrl;
    return endpoint;
}

int BundleVersionProvider::GetBundleCode() const
{
    const std::optional<Json> info = AssetCatalog::LoadData(QStringLiteral("BuildInfo"));
    return info ? info->value("bundleCode", 0) : 0;
}

QUrl QueryVersionTagger::Tag(QUrl address) const
{
    const QString query = address.query(QUrl::FullyEncoded);
    // An existing query is kept: with build 57, `a=1` becomes `a=1&v=57`, and no query becomes
    // `v=57`.
    address.setQuery(query.isEmpty() ? versionParam : query + '&' + versionParam);
    return address;
}
