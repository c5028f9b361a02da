/*
 * Starts the advert networks and raises one event when the expected number have reported. For each
 * app id the factory picks an initializer by network type, and AdInitializationSystem subscribes
 * to it before starting it. OnInitialized counts the reports.
 */
#include "services/ads/AdInitialization.h"

#include "engine/log/EngineLog.h"
#include "services/ads/AdUnits.h"

void DummyAdPlatformInitializer::Initialize(const QString&)
{
    RaiseInitializedEvent();
    EngineLog::Plain(QStringLiteral("DummyAdPlatformInitializer Initialized"));
}

void DirectAdsInitializer::Initialize(const QString& appId)
{
    // An id of nothing but spaces is refused too, before the network is configured and without an
    // event.
    if (appId.trimmed().isEmpty())
        throw InvalidAppIdException();
    network.Configure(appId);
    IsInitialized = true;
    RaiseInitializedEvent();
}

void AdMediationInitializer::Initialize(const QString&)
{
    network.SetUserConsent(true);
    IsInitialized = true;
    RaiseInitializedEvent();
}

std::shared_ptr<AdInitializer> AdInitializerFactory::Create(int platformType)
{
    if (platformType == VideoAdPlatform::Adivery.Value)
        return std::make_shared<DirectAdsInitializer>(direct);
    if (platformType == VideoAdPlatform::TapsellMediation.Value)
        return std::make_shared<AdMediationInitializer>(mediated);
    EngineLog::Warning("AdInitializer, " + Enumeration::FromValue<VideoAdPlatform>(platformType).Name +
                       " does not exist");
    // An unknown type gets this shared initializer, so the caller has no null to handle.
    return nothingToStart;
}

void AdInitializationSystem::Initialize(const std::vector<AppIdData>& appIds)
{
    // Set before the loop, because an initializer may report from within its own Initialize.
    expectedCount = int(appIds.size());
    for (const AppIdData& app : appIds)
    {
        const std::shared_ptr<AdInitializer> initializer = factory.Create(app.Type);
        const std::size_t index = starting.size();
        starting.push_back({initializer, {}});
        // Captures the index, not a reference, as the vector may move its entries when it grows.
        starting[index].link =
            initializer->Initialized.Subscribe([this, index](AdInitializer&) { OnInitialized(index); });
        initializer->Initialize(app.AppId);
    }
}

void AdInitializationSystem::OnInitialized(std::size_t index)
{
    // Dropping the link makes an initializer count once, even if it reports again.
    starting[index].link.Detach();
    // With two expected, the report that raises the count to 1 returns here and the one that
    // raises it to 2 goes on.
    if (isInitialized || ++readyCount < expectedCount)
        return;
    isInitialized = true;
    Initialized();
}
