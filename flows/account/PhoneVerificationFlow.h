#pragma once

#include "flows/account/ClubPhone.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/restart/AppRestarter.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"
#include "server/accounts/RegistrationService.h"
#include "server/payments/FreshFacts.h"

/// What becomes of a verified number that has no account yet.
enum class NewPhoneHandling
{
    UpgradeGuest = 0,    // attached to the running guest account at once
    DeferToContract = 1, // attached when the new club is signed
};

struct PhoneVerificationRequest
{
    bool AllowGuest;
    bool AllowBack;
    NewPhoneHandling NewPhone;
};

enum class PhoneVerificationOutcome
{
    ContinuedAsGuest = 0,
    Cancelled = 1,
    LoggedIntoExistingAccount = 2,
    GuestUpgraded = 3,
    PhoneMovedToGuest = 4,
    NewPhonePendingContract = 5,
};

/// Leads a player through the phone login and the code, and gives the number to the account it belongs to. When it
/// ends, the page that was there before is there again. One run at a time.
class PhoneVerificationFlow
{
public:
    static inline const QString FAILURE_TITLE = QStringLiteral("ورود ناموفق بود");
    static inline const QString FAILURE_CONFIRM = QStringLiteral("باشه");
    static inline const QString REGISTERED_PHONE_TITLE = QStringLiteral("این شماره قبلاً ثبت شده");
    static inline const QString REGISTERED_PHONE_MESSAGE =
        QStringLiteral("این شماره موبایل به یک حساب دیگر متصل است. آن حساب را بازیابی می‌کنید یا شماره را به همین "
                       "حساب فعلی منتقل می‌کنید؟");
    static inline const QString RECOVER_ACCOUNT = QStringLiteral("بازیابی حساب قبلی");
    static inline const QString CREATE_NEW_ACCOUNT = QStringLiteral("ساخت حساب جدید");
    static inline const QString REPLACE_TITLE = QStringLiteral("حساب قبلی از دست می‌رود");
    static inline const QString REPLACE_MESSAGE =
        QStringLiteral("با این کار حساب قبلی دیگر با این شماره باز نمی‌شود و پیشرفت آن از دسترس خارج می‌شود. ادامه "
                       "می‌دهید؟");
    static inline const QString REPLACE_CONFIRM = QStringLiteral("ادامه");
    static inline const QString REPLACE_CANCEL = QStringLiteral("انصراف");
    static constexpr int LOGIN_PAGE_ONLY = 1;
    static constexpr int LOGIN_AND_OTP_PAGES = 2;

    PhoneVerificationFlow(PageFlow& pages, PopupFlow& popups, RegistrationService& registration,
                          OtpSessionStore& otpSessions, ILoadingService& loading, FreshFacts& facts,
                          ErrorSoundPlayer& errorSound, IRestLogger& logger)
        : pages(pages),
          popups(popups),
          registration(registration),
          otpSessions(otpSessions),
          loading(loading),
          facts(facts),
          errorSound(errorSound),
          logger(logger)
    {
    }
    Task<PhoneVerificationOutcome> RunAsync(PhoneVerificationRequest request);

private:
    /// Nothing: back to the login page.
    using Outcome = std::optional<PhoneVerificationOutcome>;
    enum class RegisteredPhoneChoice
    {
        Dismissed = 0,
        Recover = 1,
        CreateNew = 2,
    };

    Task<Outcome> ResolveAccountAsync(PhoneNumber phone, NewPhoneHandling newPhone);
    Task<Outcome> ResolveRegisteredPhoneAsync(PhoneNumber phone);
    Task<RegisteredPhoneChoice> AskRegisteredPhoneChoiceAsync();
    Task<bool> ConfirmReplaceAsync();
    Task<Outcome> LogIntoExistingAccountAsync(PhoneNumber phone);
    Task<Outcome> UpgradeGuestAsync(PhoneNumber phone, bool replaceExisting);
    Task<> ReportFailureAsync(QString step, GameServerError error);

    PageFlow& pages;
    PopupFlow& popups;
    RegistrationService& registration;
    OtpSessionStore& otpSessions;
    ILoadingService& loading;
    FreshFacts& facts;
    ErrorSoundPlayer& errorSound;
    IRestLogger& logger;
};

/// Attaches a number to a club that is played already.
class ClubPhoneLinker : public IClubPhoneLinker
{
public:
    ClubPhoneLinker(PhoneVerificationFlow& flow, FreshFacts& facts, ILoadingService& loading, AppRestarter& restarter,
                    IRestLogger& logger)
        : flow(flow), facts(facts), loading(loading), restarter(restarter), logger(logger)
    {
    }
    /// Does not come back from a login into another account: the game starts anew.
    Task<PhoneVerificationOutcome> LinkAsync();
    Task<> LinkPhoneAsync() override { co_await LinkAsync(); }

private:
    PhoneVerificationFlow& flow;
    FreshFacts& facts;
    ILoadingService& loading;
    AppRestarter& restarter;
    IRestLogger& logger;
};

struct AuthUIInstaller
{
    static void InstallBindings(Container& container);
};
