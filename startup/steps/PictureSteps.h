#pragma once

#include "engine/container/Container.h"
#include "foundation/progress/StartupProgress.h"
#include "server/accounts/RegistrationService.h"
#include "services/assets/AssetPrefetchService.h"
#include "startup/chain/StartupStep.h"

/// Brings the pictures that the first screens cannot do without. Pictures never stop the game: what is missing after
/// half a minute comes when somebody looks for it.
class ImageBlockingPrefetchStartupStep : public StartupStepBase
{
public:
    static constexpr double ManifestSeconds = 5;
    static constexpr double PrefetchSeconds = 30;

    explicit ImageBlockingPrefetchStartupStep(Container& container)
        : prefetch(container.Get<AssetPrefetchService>()),
          onboarding(container.Get<OnboardingStatus>()),
          progress(container.Get<IStartupProgressReporter>()),
          logger(container.Get<IRestLogger>())
    {
    }
    ~ImageBlockingPrefetchStartupStep() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

protected:
    Task<bool> ExecuteAsync() override;

private:
    AssetPrefetchService& prefetch;
    OnboardingStatus& onboarding;
    IStartupProgressReporter& progress;
    IRestLogger& logger;
    CancellationSource life;
};
