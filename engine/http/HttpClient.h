#pragma once

#include "engine/http/IHttp.h"

#include <QNetworkAccessManager>

/// HTTP over Qt. Replies reach their caller in the next frame; time-outs follow the frame loop's real time.
class HttpClient : public IHttp
{
public:
    /// With the game server on this machine no network is needed to reach it.
    explicit HttpClient(bool serverIsLocal = false);
    ~HttpClient() override;

    Task<HttpReply> SendAsync(HttpRequest request, CancellationToken token = {}) override;
    bool IsInternetReachable() const override;

private:
    QNetworkAccessManager manager;
    bool serverIsLocal;
    CancellationSource closing;
};
