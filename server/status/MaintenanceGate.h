#pragma once

#include "engine/http/IHttp.h"
#include "engine/json/Json.h"
#include "engine/random/Random.h"
#include "foundation/screens/PopupFlow.h"
#include "server/client/GameServerEndpoint.h"
#include "server/errors/Result.h"

#include <QDateTime>

struct ServerStatusResponse
{
    bool MaintenanceActive = false;
    QString Message;
    std::optional<QDateTime> EndsAt; // UTC
};

class IServerStatusApi
{
public:
    virtual ~IServerStatusApi() = default;
    virtual Task<Result<ServerStatusResponse>> GetStatus(CancellationToken token) = 0;
};

/// A small document on an address of its own.
class ServerStatusEngineApi : public IServerStatusApi
{
public:
    static constexpr double TimeoutSeconds = 5;

    ServerStatusEngineApi(IHttp& http, const GameServerEndpoint& endpoint, IRestLogger& logger)
        : http(http), statusUrl(endpoint.StatusUrl), logger(logger)
    {
    }
    ~ServerStatusEngineApi() override { life.Cancel(); }
    Task<Result<ServerStatusResponse>> GetStatus(CancellationToken token) override;

private:
    IHttp& http;
    QUrl statusUrl;
    IRestLogger& logger;
    CancellationSource life;
};

/// The open popup reads this again every frame, so the gate may change it.
class MaintenancePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Maintenance";
    MaintenancePopupDataModel() : DataModelBase(ADDRESS) {}
    QString Message;
    std::optional<QDateTime> EndsAt;
};

/// Holds the player while the operators work on the game. A first question without an answer lets him on.
class MaintenanceGate
{
public:
    MaintenanceGate(IServerStatusApi& api, PopupFlow& popups, IRandom& random, IRestLogger& logger)
        : api(api), popups(popups), random(random), logger(logger)
    {
    }
    ~MaintenanceGate() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    Task<> WaitUntilClearAsync(CancellationToken token = {});

private:
    using Popup = QPointer<PresenterBase>;
    Task<> ShowUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, std::shared_ptr<Popup> popup,
                               CancellationToken cleared);
    Task<> PollUntilClearAsync(std::shared_ptr<MaintenancePopupDataModel> model, CancellationToken token);

    IServerStatusApi& api;
    PopupFlow& popups;
    IRandom& random;
    IRestLogger& logger;
    CancellationSource life;
};
