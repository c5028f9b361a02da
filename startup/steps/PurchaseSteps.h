#pragma once

#include "foundation/popups/toast/ToastService.h"
#include "services/purchases/IInAppPurchaseSystem.h"
#include "startup/chain/StartupStep.h"

/// Brings the app store into the game. Start-up doesn't wait for its answer.
class IapStartupStep : public StartupStepBase
{
public:
    explicit IapStartupStep(Container& container)
        : container(container), logger(container.Get<IRestLogger>()), toast(container.Get<INativeToast>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    void BeginInitialize(IInAppPurchaseSystem& iap);

    Container& container;
    IRestLogger& logger;
    INativeToast& toast;
    Subscriptions answers;
};
