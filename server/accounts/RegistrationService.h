#pragma once

#include "server/accounts/RegistrationApi.h"
#include "server/profanity/ProfanityFilter.h"
#include "server/profile/PlayerProfileApi.h"

/// Whether this install has a club.
class OnboardingStatus
{
public:
    static inline const QString REGISTERED_KEY = QStringLiteral("tolvar.user.registered");

    explicit OnboardingStatus(IPreferences& preferences) : preferences(preferences) {}
    bool IsOnboarded() const;
    void MarkOnboarded();
    /// Whether it would still be known at the next start.
    bool CanBeKept() { return preferences.Save(); }

private:
    IPreferences& preferences;
};

/// The one service that account screens and start-up talk to. Between the steps of a phone login it keeps what was
/// verified, in memory only.
class RegistrationService
{
public:
    RegistrationService(IRegistrationApi& api, IPlayerProfileApi& profile, DeviceIdProvider& device,
                        OnboardingStatus& onboarding, IRestLogger& logger)
        : api(api), profile(profile), device(device), onboarding(onboarding), logger(logger)
    {
    }
    ~RegistrationService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<Result<>> GuestLoginAsync() { return api.GuestLogin({}); }
    Task<Result<OtpInfo>> RequestOtpAsync(PhoneNumber phone) { return api.RequestLoginOtp({phone.E164}, {}); }
    Task<Result<VerifyOtpResponse>> VerifyOtpAsync(PhoneNumber phone, QString otpCode);
    Task<Result<AuthSuccessResponse>> LoginAsync(PhoneNumber phone, CancellationToken token);
    Task<Result<AuthSuccessResponse>> UpgradeGuestAsync(PhoneNumber phone, bool replaceExisting,
                                                        CancellationToken token);
    /// Whether the player let this number replace its owner, when he was not told what came of it. The number may be
    /// attached by now.
    std::optional<bool> UnansweredUpgrade(const PhoneNumber& phone) const;
    /// Attaches a pending phone first, then saves the club. Onboarding is done once the club is saved.
    Task<Result<>> RegisterAsync(QString coachName, QString clubName, int logoId, int kitId, CancellationToken token);
    Task<Result<AuthSuccessResponse>> RestoreSessionAsync(CancellationToken token)
    {
        return api.RefreshToken(std::move(token));
    }

    void SetPendingPhone(const PhoneNumber& phone) { pendingPhone = phone; }
    void ClearPendingPhone() { ClearPending(); }
    void ClearPendingVerification() { ClearPending(); }
    bool IsExistingUser() const { return isExistingUser; }
    bool HasPendingPhone() const { return pendingPhone.has_value(); }

private:
    void ClearPending();

    struct Upgrade
    {
        QString phone;
        bool replaceExisting;
    };
    IRegistrationApi& api;
    IPlayerProfileApi& profile;
    DeviceIdProvider& device;
    OnboardingStatus& onboarding;
    IRestLogger& logger;
    std::optional<PhoneNumber> pendingPhone;
    std::optional<Upgrade> unansweredUpgrade;
    QString verificationToken; // null when nothing was verified
    bool isExistingUser = false;
    CancellationSource life;
};

/// The first thing that is wrong with a new club, in words for the player.
class ClubIdentityValidator
{
public:
    static constexpr int MIN_NAME_LENGTH = 3;
    static constexpr int MAX_NAME_LENGTH = 20;

    explicit ClubIdentityValidator(ProfanityConfigSync& profanity) : profanity(profanity) {}
    std::optional<QString> Validate(const QString& coachName, const QString& clubName, int logoId, int kitId) const;

private:
    ProfanityConfigSync& profanity;
};
