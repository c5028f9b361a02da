#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Cancellation.h"
#include "services/analytics/AnalyticsEventDispatcher.h"

#include <deque>

class AnalyticsEventsService;
class IAppCloudClient;
class IAppStatsClient;
class IGameMetricsClient;

// Each puts an event into the form of one backend. What a backend refuses is a line in the log and lost for it alone.

/// "shop_open:packs:menu" or a progression: start, complete or fail. Of the panel times it wants only the splash and
/// the contract: they say where new players turn away. Its calls follow in the next frame; the last ones when it dies.
class GameMetricsTransport : public IAnalyticsTransport
{
public:
    explicit GameMetricsTransport(IGameMetricsClient& client) : client(client) {}
    ~GameMetricsTransport() override;
    ::TransportKind TransportKind() const override { return TransportKind::GameMetrics; }
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) override;

private:
    void SendOldest();

    IGameMetricsClient& client;
    std::deque<AnalyticsEvent> waiting;
    CancellationSource life;
};

/// Wants plain Latin names, short texts, and some beginnings for itself.
class AppCloudAnalyticsTransport : public IAnalyticsTransport
{
public:
    explicit AppCloudAnalyticsTransport(IAppCloudClient& client) : client(client) {}
    ::TransportKind TransportKind() const override { return TransportKind::AppCloud; }
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) override;

private:
    IAppCloudClient& client;
};

/// Takes names and parameters as they are.
class AppStatsTransport : public IAnalyticsTransport
{
public:
    explicit AppStatsTransport(IAppStatsClient& client) : client(client) {}
    ::TransportKind TransportKind() const override { return TransportKind::AppStats; }
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) override;

private:
    IAppStatsClient& client;
};

/// Gives the game server the few events that it wants.
class ServerAnalyticsTransport : public IAnalyticsTransport
{
public:
    ServerAnalyticsTransport(AnalyticsEventsService& events, IRestLogger& logger) : events(events), logger(logger) {}
    ::TransportKind TransportKind() const override { return TransportKind::Server; }
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) override;

private:
    AnalyticsEventsService& events;
    IRestLogger& logger;
};

/// Writes every event to the console, for developers.
class EngineDebugTransport : public IAnalyticsTransport
{
public:
    ::TransportKind TransportKind() const override { return TransportKind::EngineDebug; }
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) override;
};
