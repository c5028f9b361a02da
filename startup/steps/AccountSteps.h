#pragma once

#include "flows/account/PhoneVerificationFlow.h"
#include "flows/gates/ConnectivityGate.h"
#include "foundation/audio/SoundServices.h"
#include "server/accounts/RegistrationService.h"
#include "startup/chain/StartupStep.h"

/// Makes sure that there is a session: the stored one, or that of the install's own account.
class GuestLoginStartupStep : public StartupStepBase
{
public:
    static inline const QString FAILURE_TITLE = QStringLiteral("ورود ناموفق بود");

    explicit GuestLoginStartupStep(Container& container)
        : store(container.Get<ISessionStore>()),
          registration(container.Get<RegistrationService>()),
          gate(container.Get<ConnectivityGate>()),
          popupFlow(container.Get<PopupFlow>()),
          errorSound(container.Get<ErrorSoundPlayer>()),
          platform(container.Get<IPlatform>()),
          logger(container.Get<IRestLogger>())
    {
    }
    ~GuestLoginStartupStep() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

protected:
    Task<bool> ExecuteAsync() override;

private:
    Task<> ShowFailureGateAsync(GameServerError error);
    Task<bool> RetryAsync(std::shared_ptr<CancellationSource> gate);

    ISessionStore& store;
    RegistrationService& registration;
    ConnectivityGate& gate;
    PopupFlow& popupFlow;
    ErrorSoundPlayer& errorSound;
    IPlatform& platform;
    IRestLogger& logger;
    CancellationSource life;
};

/// Leads a new player to a club of his own, or back to the one he has.
class OnboardingStartupStep : public StartupStepBase
{
public:
    static constexpr int RETRY_DELAY_MS = 1000;

    explicit OnboardingStartupStep(Container& container)
        : flow(container.Get<PhoneVerificationFlow>()),
          pageFlow(container.Get<PageFlow>()),
          registration(container.Get<RegistrationService>()),
          onboarding(container.Get<OnboardingStatus>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    /// False when the player went back.
    Task<bool> SignContractAsync(bool isGuest);

    PhoneVerificationFlow& flow;
    PageFlow& pageFlow;
    RegistrationService& registration;
    OnboardingStatus& onboarding;
    IRestLogger& logger;
};

/// Brings the stored session up to date, and the account's profile with it. Never stops start-up.
class GameServerSessionLoginStartupStep : public StartupStepBase
{
public:
    explicit GameServerSessionLoginStartupStep(Container& container)
        : store(container.Get<ISessionStore>()),
          client(container.Get<IGameServerClient>()),
          registration(container.Get<RegistrationService>()),
          onboarding(container.Get<OnboardingStatus>()),
          gate(container.Get<ConnectivityGate>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    /// False when the network failed it.
    Task<bool> TryRefreshAsync(SessionPointer session);
    Task<> RestoreProfileAsync();

    ISessionStore& store;
    IGameServerClient& client;
    RegistrationService& registration;
    OnboardingStatus& onboarding;
    ConnectivityGate& gate;
    IRestLogger& logger;
};
