/*
 * Settles who is playing: one step obtains a session, one takes a new player through phone login
 * and contract, and one refreshes the stored session and its profile. In the first and the last,
 * network trouble leads to a wait at the connectivity gate and another attempt, while a refusal
 * may lead to an error popup or a new guest login. No ExecuteAsync here returns false, so trouble
 * shows as a wait, a loop or a log line and not as a stopped chain.
 */
#include "startup/steps/AccountSteps.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"
#include "server/client/GameServerTransport.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/IsAnswer.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/popups/connection/NoConnectionPopup.h"

Task<bool> GuestLoginStartupStep::ExecuteAsync()
{
    const SessionPointer stored = store.Load();
    if (stored && !stored->IsExpired())
    {
        logger.Debug(QStringLiteral("[GuestLogin] Valid session present — skipping guest login."));
        co_return true;
    }
    logger.Info(QStringLiteral("[GuestLogin] No usable session (%1) — authenticating with the stored device id.")
                    .arg(stored ? "expired" : "none stored"));
    // Only a network failure goes round again; a success and any other error both leave the loop.
    for (;;)
    {
        const Result<> login = co_await registration.GuestLoginAsync();
        if (login.IsSuccess())
        {
            // Read again to see what the login has stored. The earlier pointer still holds the
            // session from before, so the log can name both users.
            const SessionPointer session = store.Load();
            logger.Info("[GuestLogin] Session established: previousUserId=" + (stored ? stored->UserId : "none") +
                        ", userId=" + (session ? session->UserId : QString()));
            co_return true;
        }
        const GameServerError error = login.Error();
        if (!error.IsNetwork())
        {
            logger.Error("[GuestLogin] Guest login failed: " + error.Key + " — " + error.DebugMessage);
            co_await ShowFailureGateAsync(error);
            co_return true;
        }
        logger.Warn("[GuestLogin] Guest login failed on network (" + error.Key + ") — waiting for connectivity.");
        co_await gate.WaitForConnectionAsync({});
    }
}

// Shows the error with two ways out: exit quits through the platform, and a retry that logs in
// cancels the token the popup was shown with, which takes it down and lets the await here go on.
Task<> GuestLoginStartupStep::ShowFailureGateAsync(GameServerError error)
{
    errorSound.Play();
    const auto model = std::make_shared<NoConnectionPopupDataModel>();
    model->Title = FAILURE_TITLE;
    model->Body = ErrorCatalog::ToMessage(error);
    model->OnExit = [this] { platform.Quit(); };
    // Shared, since the retry callback in the model keeps it and each retry coroutine takes a copy
    // of its own.
    const auto gate = std::make_shared<CancellationSource>();
    model->OnRetryAsync = [this, gate] { return RetryAsync(gate); };
    co_await popupFlow.ShowAsync(model, gate->Token());
    logger.Info(QStringLiteral("[GuestLogin] Failure gate dismissed."));
}

// Makes one login attempt per call and does not wait for the network: a network failure counts
// like any other and leaves the token alone, so the player can try again.
Task<bool> GuestLoginStartupStep::RetryAsync(std::shared_ptr<CancellationSource> gate)
{
    const Result<> login = co_await registration.GuestLoginAsync();
    if (login.IsSuccess())
        gate->Cancel();
    else
        logger.Warn("[GuestLogin] Retry failed: " + login.Error().Key + " — gate stays up.");
    co_return login.IsSuccess();
}

Task<bool> OnboardingStartupStep::ExecuteAsync()
{
    if (onboarding.IsOnboarded())
        co_return true;
    logger.Info(QStringLiteral("[Onboarding] New player — showing the phone login."));
    for (;;)
    {
        const PhoneVerificationOutcome outcome = co_await flow.RunAsync(
            {.AllowGuest = true, .AllowBack = false, .NewPhone = NewPhoneHandling::DeferToContract});
        if (outcome == PhoneVerificationOutcome::LoggedIntoExistingAccount)
        {
            logger.Info(QStringLiteral("[Onboarding] Logged into an existing phone account — no contract needed."));
            co_return true;
        }
        // A guest and a new phone both go on to the contract, which is told which of the two it
        // has. Any other outcome is asked again after 1000 / 1000.0 = 1 second, so that a flow
        // that ends at once cannot make the loop spin.
        const bool isGuest = outcome == PhoneVerificationOutcome::ContinuedAsGuest;
        if (!isGuest && outcome != PhoneVerificationOutcome::NewPhonePendingContract)
        {
            logger.Error("[Onboarding] Phone verification ended with " + EnumName(outcome) + "; showing it again.");
            co_await FrameLoop::Current().Delay(RETRY_DELAY_MS / 1000.0);
            continue;
        }
        if (co_await SignContractAsync(isGuest))
            co_return true;
        // The pending phone belongs to the contract just left. The next round may end with a guest
        // or another number, so it must not carry over.
        registration.ClearPendingPhone();
        logger.Info(QStringLiteral("[Onboarding] Player left the contract — back to the phone login."));
    }
}

// Repeats only while the page cannot be shown, with a new model for each attempt. Once it is
// shown, one outcome decides: true for signed, false for anything else.
Task<bool> OnboardingStartupStep::SignContractAsync(bool isGuest)
{
    for (;;)
    {
        const auto model = std::make_shared<ContractPageDataModel>();
        model->ShowBackButton = true;
        model->IsGuest = isGuest;
        // Fetched before the page opens, so there is a task to await even if the player is done
        // before ShowAsync returns.
        const Task<ContractOutcome> completed = model->WhenCompleted();
        if (!co_await pageFlow.ShowAsync(model))
        {
            logger.Error(QStringLiteral("[Onboarding] The contract page could not be shown; retrying."));
            co_await FrameLoop::Current().Delay(RETRY_DELAY_MS / 1000.0);
            continue;
        }
        const ContractOutcome outcome = co_await completed;
        // The page is taken away whatever the outcome, before the caller shows the phone login
        // again or ends the step.
        pageFlow.GoBack();
        if (outcome == ContractOutcome::Signed)
            logger.Info(QStringLiteral("[Onboarding] Contract signed (%1).").arg(isGuest ? "guest" : "new phone"));
        co_return outcome == ContractOutcome::Signed;
    }
}

Task<bool> GameServerSessionLoginStartupStep::ExecuteAsync()
{
    const SessionPointer session = store.Load();
    if (!session)
        logger.Debug(QStringLiteral("[SessionLogin] No saved session — skipping auto-login."));
    else if (session->IsExpired())
    {
        logger.Debug(QStringLiteral("[SessionLogin] Auth token expired by this device's clock — refreshing session."));
        // False means only that the network failed. A refused refresh has already led to a new
        // guest login inside and counts as true.
        if (!co_await TryRefreshAsync(session))
        {
            logger.Warn(
                QStringLiteral("[SessionLogin] Refresh failed on network — waiting for connectivity before retrying."));
            co_await gate.WaitForConnectionAsync({});
            // Loads the session anew, as it may have changed during the wait. The result is
            // dropped: after a second network failure start-up goes on with the session that was
            // kept.
            co_await TryRefreshAsync(store.Load());
        }
    }
    else if (onboarding.IsOnboarded())
    {
        logger.Debug(QStringLiteral("[SessionLogin] Session valid — restoring profile via RefreshToken RPC."));
        co_await RestoreProfileAsync();
    }
    else
        logger.Debug(
            QStringLiteral("[SessionLogin] Session valid but user not yet registered — skipping profile restore."));
    co_return true;
}

// Refreshes the token and, for an onboarded player, the profile. A timeout or an error that is no
// answer from the server keeps the session and gives false; other failures, except cancellation,
// end in a guest login and give true.
Task<bool> GameServerSessionLoginStartupStep::TryRefreshAsync(SessionPointer session)
{
    if (!session)
        co_return true;
    // Logs the exception in flight, so it may be called only from inside a catch block.
    const auto keepSession = [this] {
        logger.Warn(std::current_exception(),
                    QStringLiteral("[SessionLogin] Token refresh failed on network — keeping session."));
        return false;
    };
    // C++ does not allow co_await inside a catch handler, so the failure is carried out of it and
    // the new login is awaited below.
    std::exception_ptr failure;
    try
    {
        store.Save(co_await client.RefreshSessionAsync(session, {}));
        if (onboarding.IsOnboarded())
        {
            logger.Debug(QStringLiteral("[SessionLogin] Session refreshed — restoring profile via RefreshToken RPC."));
            co_await RestoreProfileAsync();
        }
        co_return true;
    }
    catch (const RequestTimedOut&)
    {
        co_return keepSession();
    }
    catch (const Cancelled&)
    {
        // Passed on before the catch-all can take a cancellation for a refused refresh and sign in
        // anew.
        throw;
    }
    catch (const GameServerException& e)
    {
        // An exception that carries no error falls through to the new login, just as a real answer
        // does.
        if (e.Error && !IsAnswer(*e.Error))
            co_return keepSession();
        failure = std::current_exception();
    }
    catch (...)
    {
        failure = std::current_exception();
    }
    logger.Warn(failure, QStringLiteral("[SessionLogin] Token refresh failed — signing in anew."));
    // The old one stays until a new one has come: a gateway may have spoken for the server.
    (void)co_await registration.GuestLoginAsync();
    co_return true;
}

// Asks for the profile at most twice, the second time only after a network failure and a wait for
// connectivity. Errors are logged and not handed to the caller.
Task<> GameServerSessionLoginStartupStep::RestoreProfileAsync()
{
    Result<AuthSuccessResponse> restored = co_await registration.RestoreSessionAsync({});
    if (restored.IsSuccess())
        logger.Debug("[SessionLogin] Session restored: userId=" + restored.Value().UserId);
    else if (!restored.Error().IsNetwork())
        logger.Warn("[SessionLogin] RestoreSessionAsync failed: " + restored.Error().Key + " — " +
                    restored.Error().DebugMessage);
    else
    {
        logger.Warn(QStringLiteral(
            "[SessionLogin] Profile restore failed on network — waiting for connectivity before retrying."));
        co_await gate.WaitForConnectionAsync({});
        restored = co_await registration.RestoreSessionAsync({});
        if (restored.IsSuccess())
            logger.Debug("[SessionLogin] Session restored on retry: userId=" + restored.Value().UserId);
        else
            logger.Warn("[SessionLogin] RestoreSessionAsync failed on retry: " + restored.Error().Key);
    }
    // The second is the server's own word for an account that is gone, though its token still holds.
    const QString& key = restored.Error().Key;
    // Looks at the last attempt, whether first or second. Only these two keys bring a new login;
    // after other errors the session is left as it is.
    if (key == QStringLiteral("client.no_session") || key == QStringLiteral("auth.login_required"))
    {
        logger.Warn(QStringLiteral("[SessionLogin] The server does not know this session — signing in anew."));
        (void)co_await registration.GuestLoginAsync();
    }
}
