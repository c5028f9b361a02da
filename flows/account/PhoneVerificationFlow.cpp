/*
 * Takes a player from the phone login page through the code page and settles which account the
 * verified number ends up on. RunAsync owns the two pages and loops; ResolveAccountAsync and the
 * steps it picks decide about the account and hand back an optional outcome. An empty one means
 * that nothing was settled, so the login page starts afresh, while a value closes both pages and
 * ends the run. ClubPhoneLinker runs the same flow for a club that is played already, then
 * refreshes the profile or restarts the game, depending on the outcome.
 */
#include "flows/account/PhoneVerificationFlow.h"

#include "doors/PhoneLogin.h"
#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"
#include "foundation/popups/confirm/Ask.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/IsAnswer.h"

Task<PhoneVerificationOutcome> PhoneVerificationFlow::RunAsync(PhoneVerificationRequest request)
{
    using enum PhoneVerificationOutcome;
    // Each round needs a model of its own, since a completed one has already given its answer.
    // Both uses go through here, so the buttons stay the same from round to round.
    const auto createLoginModel = [request] {
        const auto model = std::make_shared<AccountLoginPageDataModel>();
        model->HideGuestButton = !request.AllowGuest;
        model->ShowBackButton = request.AllowBack;
        return model;
    };
    std::shared_ptr<AccountLoginPageDataModel> loginModel = createLoginModel();
    // Taken before the page is shown, so the wait in the loop also covers an answer given while
    // ShowAsync is still under way.
    Task<AccountLoginOutcome> login = loginModel->WhenCompleted();
    PresenterBase* const loginPage = co_await pages.ShowAsync(loginModel);
    if (!loginPage)
    {
        logger.Error(QStringLiteral("[PhoneVerification] The account login page could not be shown."));
        co_return Cancelled;
    }
    for (;;)
    {
        const AccountLoginOutcome choice = co_await login;
        if (std::holds_alternative<GuestJoined>(choice))
        {
            logger.Info(QStringLiteral("[PhoneVerification] Player continued as a guest."));
            pages.GoBack(LOGIN_PAGE_ONLY);
            co_return ContinuedAsGuest;
        }
        if (std::holds_alternative<LoginLeft>(choice))
        {
            logger.Info(QStringLiteral("[PhoneVerification] Player left the phone login."));
            pages.GoBack(LOGIN_PAGE_ONLY);
            co_return Cancelled;
        }
        const auto* submitted = std::get_if<PhoneSubmitted>(&choice);
        // Without a submitted number, the choice left is to enter a code sent earlier. Its number
        // comes from the session store, which may hold none.
        const std::optional<PhoneNumber> phone = submitted ? submitted->Phone : otpSessions.Phone();
        if (phone)
        {
            const auto otpModel = std::make_shared<OtpVerificationPageDataModel>(*phone);
            const Task<OtpVerificationOutcome> verification = otpModel->WhenCompleted();
            if (!co_await pages.ShowAsync(otpModel))
            {
                logger.Error(QStringLiteral("[PhoneVerification] The OTP page could not be shown."));
                // Only the login page is open at this point, so one page is taken back, not two.
                pages.GoBack(LOGIN_PAGE_ONLY);
                co_return Cancelled;
            }
            // `co_await` binds before `==`, so the outcome is compared, not the task. A code page
            // left unverified and an account step without an outcome both fall through to the
            // GoBack below, which uncovers the login page.
            if (co_await verification == OtpVerificationOutcome::Verified)
                if (const Outcome outcome = co_await ResolveAccountAsync(*phone, request.NewPhone))
                {
                    pages.GoBack(LOGIN_AND_OTP_PAGES);
                    co_return *outcome;
                }
            pages.GoBack();
        }
        else
            logger.Warn(QStringLiteral(
                "[PhoneVerification] Enter-code was chosen but no sent code is stored; staying on the login page."));
        // The page stays open and gets a new model. `login` must be replaced along with it: the
        // old task is already finished, and the loop would not wait for the new model's answer.
        loginModel = createLoginModel();
        login = loginModel->WhenCompleted();
        loginPage->Initialize(loginModel);
    }
}

// Not a coroutine itself: it picks the next step and passes on that step's task. For a number that
// has an account, a deferring request logs in at once, while UpgradeGuest first asks the player.
// For a number without one, UpgradeGuest attaches it now, and a deferring request only stores it
// as pending.
Task<PhoneVerificationFlow::Outcome> PhoneVerificationFlow::ResolveAccountAsync(PhoneNumber phone,
                                                                                NewPhoneHandling newPhone)
{
    const bool defer = newPhone == NewPhoneHandling::DeferToContract;
    if (registration.IsExistingUser())
        return defer ? LogIntoExistingAccountAsync(phone) : ResolveRegisteredPhoneAsync(phone);
    if (!defer)
        return UpgradeGuestAsync(phone, false);
    registration.SetPendingPhone(phone);
    logger.Info(QStringLiteral("[PhoneVerification] New phone verified; it is attached when the contract is signed."));
    return Done(Outcome(PhoneVerificationOutcome::NewPhonePendingContract));
}

// The `if` tests whether an unanswered upgrade is known, not the flag inside it: a stored `false`
// still enters the branch and repeats the upgrade with replaceExisting false. The player is asked
// only when there is no such upgrade.
Task<PhoneVerificationFlow::Outcome> PhoneVerificationFlow::ResolveRegisteredPhoneAsync(PhoneNumber phone)
{
    // Perhaps it is this very club that has the number.
    if (const std::optional<bool> replaceExisting = registration.UnansweredUpgrade(phone))
        co_return co_await UpgradeGuestAsync(phone, *replaceExisting);
    for (;;)
    {
        const RegisteredPhoneChoice choice = co_await AskRegisteredPhoneChoiceAsync();
        logger.Info("[PhoneVerification] The verified phone already has an account; player chose " + EnumName(choice) +
                    ".");
        if (choice == RegisteredPhoneChoice::Dismissed)
            co_return std::nullopt;
        if (choice == RegisteredPhoneChoice::Recover)
            co_return co_await LogIntoExistingAccountAsync(phone);
        // Taking over a number cuts off its previous account, hence the second question. Refusing
        // it is the one way round the loop; the other branches return.
        if (co_await ConfirmReplaceAsync())
            co_return co_await UpgradeGuestAsync(phone, true);
        logger.Info(QStringLiteral("[PhoneVerification] Player backed out of moving the phone; asking again."));
    }
}

Task<PhoneVerificationFlow::RegisteredPhoneChoice> PhoneVerificationFlow::AskRegisteredPhoneChoiceAsync()
{
    // Shared with the button handlers and read only after the popup has been awaited. It starts as
    // Dismissed, so a popup closed without either button counts as that.
    const auto choice = std::make_shared<RegisteredPhoneChoice>(RegisteredPhoneChoice::Dismissed);
    co_await popups.ShowAsync(ConfirmPopupBuilder()
                                  .SetTitle(REGISTERED_PHONE_TITLE)
                                  .SetMessage(REGISTERED_PHONE_MESSAGE)
                                  .AsYesNo(
                                      RECOVER_ACCOUNT, [choice] { *choice = RegisteredPhoneChoice::Recover; },
                                      CREATE_NEW_ACCOUNT, [choice] { *choice = RegisteredPhoneChoice::CreateNew; })
                                  .Build());
    co_return *choice;
}

Task<bool> PhoneVerificationFlow::ConfirmReplaceAsync()
{
    return WarnAsync(popups, REPLACE_TITLE, REPLACE_MESSAGE, REPLACE_CONFIRM, REPLACE_CANCEL);
}

Task<PhoneVerificationFlow::Outcome> PhoneVerificationFlow::LogIntoExistingAccountAsync(PhoneNumber phone)
{
    LoadingHandle held = co_await loading.ShowAsync();
    const Result<AuthSuccessResponse> reply = co_await registration.LoginAsync(phone, {});
    // The overlay goes before the reply is handled, so that it does not lie over the failure
    // popup.
    held.Dispose();
    if (reply.IsSuccess())
    {
        logger.Info("[PhoneVerification] Logged into the existing account " + reply.Value().UserId + ".");
        co_return PhoneVerificationOutcome::LoggedIntoExistingAccount;
    }
    co_await ReportFailureAsync(QStringLiteral("Existing-account login"), reply.Error());
    co_return std::nullopt;
}

Task<PhoneVerificationFlow::Outcome> PhoneVerificationFlow::UpgradeGuestAsync(PhoneNumber phone, bool replaceExisting)
{
    LoadingHandle held = co_await loading.ShowAsync();
    const Result<AuthSuccessResponse> reply = co_await registration.UpgradeGuestAsync(phone, replaceExisting, {});
    held.Dispose();
    if (reply.IsSuccess())
    {
        logger.Info(
            replaceExisting
                ? QStringLiteral("[PhoneVerification] The verified phone moved onto this guest account; its "
                                 "previous account no longer opens with it.")
                : QStringLiteral("[PhoneVerification] Guest account upgraded in place with the verified phone."));
        co_return replaceExisting ? PhoneVerificationOutcome::PhoneMovedToGuest
                                  : PhoneVerificationOutcome::GuestUpgraded;
    }
    // An error that is no answer leaves open whether the server carried out the upgrade, so the
    // profile held here may be wrong from now on. A plain refusal is an answer and leaves it
    // valid.
    if (!IsAnswer(reply.Error()))
        facts.Outdate({Fact::Profile}, true); // It tells whether the number is attached.
    co_await ReportFailureAsync(replaceExisting ? QStringLiteral("Phone transfer") : QStringLiteral("Guest upgrade"),
                                reply.Error());
    co_return std::nullopt;
}

Task<> PhoneVerificationFlow::ReportFailureAsync(QString step, GameServerError error)
{
    logger.Error("[PhoneVerification] " + step + " failed: " + error.Key + " — " + error.DebugMessage);
    if (error.IsNetwork()) // That one is told by the road itself.
        co_return;
    errorSound.Play();
    co_await TellAsync(popups, FAILURE_TITLE, ErrorCatalog::ToMessage(error), FAILURE_CONFIRM);
}

Task<PhoneVerificationOutcome> ClubPhoneLinker::LinkAsync()
{
    // With AllowGuest off the login page hides its guest button, and with UpgradeGuest the outcome
    // NewPhonePendingContract cannot come up.
    const PhoneVerificationOutcome outcome =
        co_await flow.RunAsync({.AllowGuest = false, .AllowBack = true, .NewPhone = NewPhoneHandling::UpgradeGuest});
    // Logged ahead of the restart, from which this call does not come back.
    logger.Info("[ClubPhoneLinker] Phone verification finished: " + EnumName(outcome) + ".");
    // Both outcomes change the account being played, so its profile is fetched again under an
    // overlay held to the end of the block. A login into another account needs the restart
    // instead; a cancelled run needs neither.
    if (outcome == PhoneVerificationOutcome::GuestUpgraded || outcome == PhoneVerificationOutcome::PhoneMovedToGuest)
    {
        const LoadingHandle held = co_await loading.ShowAsync();
        co_await facts.RefreshAsync({Fact::Profile});
    }
    else if (outcome == PhoneVerificationOutcome::LoggedIntoExistingAccount)
        co_await restarter.RestartAsync();
    co_return outcome;
}

void AuthUIInstaller::InstallBindings(Container& container)
{
    container.Single<PhoneVerificationFlow>(&Wire<PhoneVerificationFlow>);
    // Users of the interface call LinkPhoneAsync, which drops the outcome.
    container.Single<ClubPhoneLinker>(&Wire<ClubPhoneLinker>).As<IClubPhoneLinker>();
}
