#pragma once

#include "services/analytics/AnalyticsEvent.h"

#include <QFlags>
#include <QLocale>

#include <map>
#include <memory>

enum class TransportKind
{
    None = 0,
    GameMetrics = 1,
    AppCloud = 2,
    EngineDebug = 4,
    AppStats = 8,
    Server = 16,
};
using TransportKinds = QFlags<TransportKind>;
Q_DECLARE_OPERATORS_FOR_FLAGS(TransportKinds)

/// Where an event happened.
struct AnalyticsContext
{
    QString SessionId; // one for each life of the game
    QString PlayerIdHash;
    QString Platform;
    QLocale::Language Locale = QLocale::AnyLanguage;
    int AnalyticsGlobalVersion = 0;

    /// For a session that begins now on this device.
    static AnalyticsContext New(int version);
};

/// Takes events to one backend.
class IAnalyticsTransport
{
public:
    virtual ~IAnalyticsTransport() = default;
    virtual ::TransportKind TransportKind() const = 0;
    virtual void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context) = 0;
};

/// Changes an event on its way. What it leaves goes to the next link, then to the transports.
class IPipeline
{
public:
    virtual ~IPipeline() = default;
    /// Whether it changed anything.
    virtual bool Handle(AnalyticsEvent& analyticsEvent, AnalyticsContext& context) = 0;
};

/// Values are compared as text by the backends, so "Home" and "home" must be one. Names and keys keep their capitals.
class LowercaseParametersPipeline : public IPipeline
{
public:
    bool Handle(AnalyticsEvent& analyticsEvent, AnalyticsContext& context) override;
};

/// Gives each event to the transports that are switched on, in the order of their kinds.
class MultiTransportManager
{
public:
    explicit MultiTransportManager(std::vector<std::unique_ptr<IAnalyticsTransport>> transports);

    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context);
    void Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context, TransportKinds to);

    void EnableTransports(TransportKinds kinds) { enabledTransports |= kinds; }
    void DisableTransports(TransportKinds kinds) { enabledTransports &= ~kinds; }
    bool IsTransportEnabled(TransportKinds kinds) const { return bool(enabledTransports & kinds); }
    std::vector<IAnalyticsTransport*> GetEnabledTransports() const;
    /// Null when there is none.
    IAnalyticsTransport* GetTransport(TransportKind kind) const;

private:
    std::map<TransportKind, std::unique_ptr<IAnalyticsTransport>> transports;
    TransportKinds enabledTransports;
};

/// The one road of every event: through the links, then to the transports.
class AnalyticsEventDispatcher
{
public:
    AnalyticsEventDispatcher(std::vector<std::unique_ptr<IPipeline>> links, MultiTransportManager& multiTransport,
                             AnalyticsContext baseContext);
    void Process(AnalyticsEvent analyticsEvent);

private:
    std::vector<std::unique_ptr<IPipeline>> links;
    MultiTransportManager& multiTransport;
    const AnalyticsContext baseContext;
};
