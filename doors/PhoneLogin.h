#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"
#include "server/accounts/RegistrationService.h"

#include <variant>

/// What a player chose on the login page.
struct PhoneSubmitted
{
    PhoneNumber Phone; // a code has just been sent to it
};
struct GuestJoined
{
};
struct EnterCode
{
};
struct LoginLeft
{
};
using AccountLoginOutcome = std::variant<PhoneSubmitted, GuestJoined, EnterCode, LoginLeft>;

class AccountLoginPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/AccountLogin";
    AccountLoginPageDataModel() : DataModelBase(ADDRESS) {}
    bool HideGuestButton = false;
    bool ShowBackButton = false;
    std::function<void(const PhoneNumber&)> OnPhoneSubmitted;
    std::function<void()> OnGuestJoined;
    std::function<void()> OnEnterVerificationCode;
    std::function<void()> OnBack;

    /// Ends with the first choice. Taken once, before the page is shown.
    Task<AccountLoginOutcome> WhenCompleted();
};

enum class OtpVerificationOutcome
{
    Verified = 0,
    Back = 1,
};

class OtpVerificationPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/OtpVerification";
    explicit OtpVerificationPageDataModel(PhoneNumber phone) : DataModelBase(ADDRESS), Phone(std::move(phone)) {}
    PhoneNumber Phone;
    static constexpr int DIGITS = 4;
    int OtpLength = DIGITS;
    std::function<void()> OnVerified;
    std::function<void()> OnBack;

    Task<OtpVerificationOutcome> WhenCompleted();
};
