/*
 * Carries an event from Process through the links to the transports. Each event travels with its
 * own copy of the base context, the links change both in place, and MultiTransportManager hands
 * the result to the transports whose flag is set. Each link and each transport runs in a Guarded
 * call of its own. The dispatcher only borrows the manager, which must outlive it.
 */
#include "services/analytics/AnalyticsEventDispatcher.h"

#include "engine/log/EnumName.h"
#include "foundation/device/DeviceUniqueIdentifier.h"
#include "services/analytics/Guarded.h"

#include <QSysInfo>
#include <QUuid>

AnalyticsContext AnalyticsContext::New(int version)
{
    // Each call makes a new session id of 32 hex digits, so one context has to serve the whole
    // session.
    return {QUuid::createUuid().toString(QUuid::Id128), DeviceUniqueIdentifier(), QSysInfo::productType(),
            QLocale::system().language(), version};
}

bool LowercaseParametersPipeline::Handle(AnalyticsEvent& analyticsEvent, AnalyticsContext&)
{
    bool hasChanged = false;
    // Loops over a copy because SetParameter writes to the event's own list. The keys are known
    // there, so order and count stay the same.
    for (const AnalyticsParameter& parameter : std::vector(analyticsEvent.OrderedParameters()))
        if (const QString lower = parameter.Value.toLower(); lower != parameter.Value)
        {
            analyticsEvent.SetParameter(parameter.Key, lower);
            hasChanged = true;
        }
    return hasChanged;
}

MultiTransportManager::MultiTransportManager(std::vector<std::unique_ptr<IAnalyticsTransport>> given)
{
    // Of two transports of one kind the later replaces and destroys the earlier. Kind None is left
    // out.
    for (std::unique_ptr<IAnalyticsTransport>& transport : given)
        if (const TransportKind kind = transport->TransportKind(); kind != TransportKind::None)
        {
            transports[kind] = std::move(transport);
            enabledTransports |= kind;
        }
}

void MultiTransportManager::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context)
{
    Send(analyticsEvent, context, enabledTransports);
}

void MultiTransportManager::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context,
                                 TransportKinds to)
{
    // The set given here replaces the enabled one, so a kind that is switched off still gets the
    // event when it is named.
    for (const auto& [kind, transport] : transports)
        if (to.testFlag(kind))
            Guarded([&] { transport->Send(analyticsEvent, context); },
                    [kind = kind] { return "Failed to send analytics to " + EnumName(kind); });
}

std::vector<IAnalyticsTransport*> MultiTransportManager::GetEnabledTransports() const
{
    std::vector<IAnalyticsTransport*> enabled;
    for (const auto& [kind, transport] : transports)
        if (enabledTransports.testFlag(kind))
            enabled.push_back(transport.get());
    return enabled;
}

IAnalyticsTransport* MultiTransportManager::GetTransport(TransportKind kind) const
{
    const auto found = transports.find(kind);
    return found == transports.end() ? nullptr : found->second.get();
}

AnalyticsEventDispatcher::AnalyticsEventDispatcher(std::vector<std::unique_ptr<IPipeline>> links,
                                                   MultiTransportManager& multiTransport, AnalyticsContext baseContext)
    : links(std::move(links)), multiTransport(multiTransport), baseContext(std::move(baseContext))
{
}

void AnalyticsEventDispatcher::Process(AnalyticsEvent analyticsEvent)
{
    AnalyticsContext context = baseContext;
    for (const std::unique_ptr<IPipeline>& pointer : links)
    {
        IPipeline& link = *pointer;
        Guarded([&] { link.Handle(analyticsEvent, context); },
                [&] { return "[AnalyticsEventDispatcher] Pipeline '" + ShortTypeName(typeid(link)) + "' failed"; });
    }
    // What Handle returned makes no difference: the event goes out as the links left it.
    multiTransport.Send(analyticsEvent, context);
}
