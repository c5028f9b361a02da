/*
 * Carries a player through verification, login, upgrade and the founding of a club, and records on
 * the device when that is done. VerifyOtpAsync leaves a token in memory, which login, upgrade or
 * registration sends along. Success clears that memory and marks the install as onboarded, while a
 * failed login or upgrade keeps it for another try. The validator stands apart and checks a club's
 * names and choices without calling the server.
 */
#include "server/accounts/RegistrationService.h"

#include "server/errors/IsAnswer.h"

bool OnboardingStatus::IsOnboarded() const
{
    return preferences.GetInt(REGISTERED_KEY) == 1;
}

// Saved at once, so that the mark does not depend on a later save by someone else.
void OnboardingStatus::MarkOnboarded()
{
    preferences.SetInt(REGISTERED_KEY, 1);
    preferences.Save();
}

Task<Result<VerifyOtpResponse>> RegistrationService::VerifyOtpAsync(PhoneNumber phone, QString otpCode)
{
    const VerifyOtpRequest request{phone.E164, otpCode};
    Result<VerifyOtpResponse> reply = co_await api.VerifyOtp(request, {});
    // A failed check leaves an earlier token and flag as they were.
    if (reply.IsSuccess())
    {
        verificationToken = reply.Value().VerificationToken;
        isExistingUser = reply.Value().IsExistingUser;
    }
    co_return reply;
}

Task<Result<AuthSuccessResponse>> RegistrationService::LoginAsync(PhoneNumber phone, CancellationToken token)
{
    // If nothing was verified, the token is null and goes out as such.
    const LoginRequest request{phone.E164, verificationToken, device.GetOrCreate()};
    Result<AuthSuccessResponse> reply = co_await api.Login(request, token);
    if (!reply.IsSuccess())
        co_return reply;
    // Set to false as well as to true, so that an earlier link does not linger after a login that
    // made none.
    device.SetLinkedToAccount(reply.Value().DeviceLinked);
    if (!reply.Value().DeviceLinked)
        logger.Warn(QStringLiteral("[RegistrationService] Logged in, but the server did not link this device — "
                                   "re-authentication will use the install's own account."));
    ClearPending();
    onboarding.MarkOnboarded();
    co_return reply;
}

Task<Result<AuthSuccessResponse>> RegistrationService::UpgradeGuestAsync(PhoneNumber phone, bool replaceExisting,
                                                                         CancellationToken token)
{
    const UpgradeGuestRequest request{phone.E164, verificationToken, replaceExisting};
    Result<AuthSuccessResponse> reply = co_await api.UpgradeGuest(request, token);
    // Forgotten first and set again only when this try too went without an answer, so it speaks of
    // the latest upgrade alone.
    unansweredUpgrade.reset();
    if (!reply.IsSuccess() && !IsAnswer(reply.Error()))
        unansweredUpgrade = {phone.E164, replaceExisting};
    if (reply.IsSuccess())
    {
        ClearPending();
        onboarding.MarkOnboarded();
    }
    co_return reply;
}

// Three outcomes: nothing means no open upgrade for this number, while false or true means there
// is one, with that choice. The phone is compared because the player may have typed another number
// since.
std::optional<bool> RegistrationService::UnansweredUpgrade(const PhoneNumber& phone) const
{
    return unansweredUpgrade && unansweredUpgrade->phone == phone.E164
               ? std::optional(unansweredUpgrade->replaceExisting)
               : std::nullopt;
}

// Founds the club on the account already signed in: it goes through UpgradeGuest and the profile,
// not through the API's Register.
Task<Result<>> RegistrationService::RegisterAsync(QString coachName, QString clubName, int logoId, int kitId,
                                                  CancellationToken token)
{
    // Asked before anything is sent, so that no club is made on the server that this device would
    // forget.
    if (!onboarding.CanBeKept())
        co_return Result<>::Fail(GameServerError::Client(QStringLiteral("client.not_saved")));
    if (pendingPhone)
    {
        // Replacing is not allowed on this path, so a number that has an owner is not taken over
        // silently.
        const UpgradeGuestRequest request{pendingPhone->E164, verificationToken, false};
        const Result<AuthSuccessResponse> upgraded = co_await api.UpgradeGuest(request, token);
        if (!upgraded.IsSuccess())
            co_return Result<>::Fail(upgraded.Error());
        ClearPending(); // A second try after a failed save must not attach the phone again.
    }
    Result<ClubProfileResponse> saved =
        co_await profile.SaveClubProfileAsync(coachName, clubName, logoId, kitId, token);
    if (!saved.IsSuccess() && !IsAnswer(saved.Error()))
    {
        // The club may bear its name all the same, and would keep it whatever is signed next.
        const Result<ClubProfileResponse> known = co_await profile.GetClubProfileAsync(token);
        // The save trims nothing here, so the typed name is trimmed for the comparison: " Tolvar "
        // matches a stored "Tolvar". A match counts as saved; otherwise the first error stands.
        if (known.IsSuccess() && known.Value().ClubName == clubName.trimmed())
            saved = known;
    }
    if (!saved.IsSuccess())
        co_return Result<>::Fail(saved.Error());
    ClearPending();
    onboarding.MarkOnboarded();
    co_return Result<>::Ok();
}

void RegistrationService::ClearPending()
{
    pendingPhone.reset();
    // Null and not "", because a null token is written to the server as null.
    verificationToken = QString();
    isExistingUser = false;
}

// The checks run in a fixed order and the first one that fails gives the message. Lengths are
// taken after trimming, and both limits are allowed: "  ab " counts 2 and is refused, while 3 and
// 20 characters pass.
std::optional<QString> ClubIdentityValidator::Validate(const QString& coachName, const QString& clubName, int logoId,
                                                       int kitId) const
{
    const QString coach = coachName.trimmed();
    const QString club = clubName.trimmed();
    if (coach.size() < MIN_NAME_LENGTH)
        return QStringLiteral("نام سرمربی باید حداقل 3 کاراکتر باشد.");
    if (coach.size() > MAX_NAME_LENGTH)
        return QStringLiteral("نام سرمربی نمی‌تواند بیشتر از 20 کاراکتر باشد.");
    if (club.size() < MIN_NAME_LENGTH)
        return QStringLiteral("نام باشگاه باید حداقل 3 کاراکتر باشد.");
    if (club.size() > MAX_NAME_LENGTH)
        return QStringLiteral("نام باشگاه نمی‌تواند بیشتر از 20 کاراکتر باشد.");
    if (profanity.IsProfane(coach))
        return QStringLiteral("نام سرمربی حاوی کلمات نامناسب است.");
    if (profanity.IsProfane(club))
        return QStringLiteral("نام باشگاه حاوی کلمات نامناسب است.");
    if (logoId == 0)
        return QStringLiteral("لطفاً لوگوی باشگاه را انتخاب کنید.");
    if (kitId == 0)
        return QStringLiteral("لطفاً کیت باشگاه را انتخاب کنید.");
    // An empty optional means that nothing was wrong.
    return {};
}
