/*
 * Plays the server's side of the configuration for a real ConfigService. Set parses the test's
 * JSON into the bundle and starts a fetch, and GetPublicConfig hands out the bundle as it stands
 * at that moment.
 */
#pragma once

#include "server/config/ConfigService.h"
#include "tests/support/FakeLogger.h"

/// Remote configuration that a test writes itself.
class FakeConfig : public IConfigApi
{
public:
    /// `config.Set(R"({"links":{"social_links":{}}})")`
    void Set(const QByteArray& groups)
    {
        // Goes up with each Set, so even equal content comes as a new revision.
        bundle.Revision++;
        bundle.Config = ParseJson(groups).get<decltype(bundle.Config)>();
        Forget(service.FetchAsync({}));
    }
    Task<Result<CheckUpdateResponse>> CheckUpdate(CheckUpdateRequest, CancellationToken) override
    {
        return Done(Result<CheckUpdateResponse>::Ok({}));
    }
    Task<Result<PublicConfigBundle>> GetPublicConfig(CancellationToken) override
    {
        return Done(Result<PublicConfigBundle>::Ok(bundle));
    }

    PublicConfigBundle bundle;
    MemoryPreferences preferences;
    FakeLogger logger;
    // Declared last, because it is built from the members above and must go before them.
    ConfigService service{*this, preferences, logger};
};
