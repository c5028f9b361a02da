/*
 * Turns the callbacks of the login and verification pages into one awaitable outcome each. The
 * callbacks of a page share one completion source, and the first to be called decides the result.
 */
#include "doors/PhoneLogin.h"

#include "engine/tasks/CompletionSource.h"

Task<AccountLoginOutcome> AccountLoginPageDataModel::WhenCompleted()
{
    const auto outcome = std::make_shared<CompletionSource<AccountLoginOutcome>>();
    // Each call of this method replaces all four handlers, which cuts a task taken earlier off
    // from the page.
    OnPhoneSubmitted = [outcome](const PhoneNumber& phone) { outcome->TryComplete(PhoneSubmitted{phone}); };
    OnGuestJoined = [outcome] { outcome->TryComplete(GuestJoined{}); };
    OnEnterVerificationCode = [outcome] { outcome->TryComplete(EnterCode{}); };
    OnBack = [outcome] { outcome->TryComplete(LoginLeft{}); };
    return outcome->Task();
}

Task<OtpVerificationOutcome> OtpVerificationPageDataModel::WhenCompleted()
{
    const auto outcome = std::make_shared<CompletionSource<OtpVerificationOutcome>>();
    OnVerified = [outcome] { outcome->TryComplete(OtpVerificationOutcome::Verified); };
    OnBack = [outcome] { outcome->TryComplete(OtpVerificationOutcome::Back); };
    return outcome->Task();
}
