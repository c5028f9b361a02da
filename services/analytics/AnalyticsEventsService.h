#pragma once

#include "engine/container/Container.h"
#include "engine/frames/FrameLoop.h"
#include "server/rpc/GameServerRpcCaller.h"

#include <deque>

struct ClientEventInput
{
    QString EventType;
    std::map<QString, QString> Payload;
};
void to_json(Json& json, const ClientEventInput& event);

struct TrackEventsResponse
{
    int Accepted = 0;
    static constexpr auto Fields() { return FieldList(Field("accepted", &TrackEventsResponse::Accepted)); }
};

class IAnalyticsEventsApi
{
public:
    virtual ~IAnalyticsEventsApi() = default;
    virtual Task<Result<TrackEventsResponse>> TrackEvents(std::vector<ClientEventInput> events,
                                                          CancellationToken token) = 0;
};
class AnalyticsEventsGameServerApi : public IAnalyticsEventsApi
{
public:
    explicit AnalyticsEventsGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<TrackEventsResponse>> TrackEvents(std::vector<ClientEventInput> events,
                                                  CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};
/// Takes all and sends nothing, for work without a server.
class AnalyticsEventsApiDummy : public IAnalyticsEventsApi
{
public:
    Task<Result<TrackEventsResponse>> TrackEvents(std::vector<ClientEventInput> events,
                                                  CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.1, token);
        co_return Result<TrackEventsResponse>::Ok({int(events.size())});
    }
};

/// The few events that the game server wants to know itself. They wait here and go together; what fails is not sent
/// again, and what waits when the game ends is lost.
class AnalyticsEventsService
{
public:
    static constexpr int MaxQueueSize = 200;
    static constexpr int MaxBatchSize = 50;
    static constexpr double FlushIntervalSeconds = 30;

    AnalyticsEventsService(IAnalyticsEventsApi& api, IRestLogger& logger);
    ~AnalyticsEventsService() { life.Cancel(); }

    void Enqueue(const QString& eventType, std::map<QString, QString> payload);
    /// Sends the oldest batch, if none is on its way.
    Task<> FlushAsync(CancellationToken token);

private:
    Task<> FlushRegularly(CancellationToken token);

    IAnalyticsEventsApi& api;
    IRestLogger& logger;
    std::deque<ClientEventInput> queue;
    bool flushing = false;
    CancellationSource life;
};

struct AnalyticsEventsInstaller
{
    static void InstallBindings(Container& container);
};
