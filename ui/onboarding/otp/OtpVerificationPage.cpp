/*
 * Runs the page where the code from the message is typed, confirmed or asked for again. Opening
 * resets the input, wires the controls and starts a countdown from the session's remaining wait,
 * after which the resend button appears. Confirming and resending are separate coroutines, each
 * with its own cancellation source, so that one can be stopped without the other. Success clears
 * the session and tells the model; going back or closing cancels the verification, and closing
 * also stops the resend and the timer.
 */
#include "ui/onboarding/otp/OtpVerificationPage.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"
#include "foundation/screens/UIFactory.h"
#include "foundation/tasks/JobQueues.h"
#include "server/errors/ErrorCatalog.h"

const DeclaredScreen<OtpVerificationPagePresenter> declared;

// Sets all three parts on each call, so two of them can never be seen together. A null `shown`
// matches none and hides them all.
void OtpVerificationPageView::ShowInResendSection(VisualElement* shown)
{
    for (VisualElement* part :
         {timerPanel, static_cast<VisualElement*>(resendButton), static_cast<VisualElement*>(successLabel)})
        part->SetActive(part == shown);
}

void OtpVerificationPageView::ShowTimer(const QString& text)
{
    timerText->SetText(text);
    ShowInResendSection(timerPanel);
}

void OtpVerificationPageView::ShowSuccess(const QString& message)
{
    successLabel->SetText(message);
    ShowInResendSection(successLabel);
}

void OtpVerificationPageView::ShowError(const QString& message)
{
    errorLabel->SetText(message);
    errorLabel->SetActive(true);
}

void OtpVerificationPageView::ClearError()
{
    errorLabel->SetActive(false);
    errorLabel->SetText({});
}

void OtpVerificationPagePresenter::OnInitialize()
{
    GetView().phoneLabel->SetText(Model().Phone.National);
}

void OtpVerificationPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    OtpVerificationPageView& view = GetView();
    // Runs before the subscription below, so this page does not hear the change; hence the error
    // and the confirm button are reset by hand.
    view.otpInputGroup->Clear();
    view.ClearError();
    view.SetConfirmInteractable(false);
    whileOpen += view.otpInputGroup->OnCodeChanged.Subscribe([this](const QString& code) {
        GetView().ClearError();
        // The group hands over digits alone, so the length is the number of digits.
        GetView().SetConfirmInteractable(code.size() == Model().OtpLength);
    });
    whileOpen += view.confirmButton->Clicked.Subscribe([this] {
        // Each tap gets a fresh source and cancels the one before, so an older attempt cannot act
        // on the page as if it were current.
        CancellationTokenGenerator::CancelAndCreateNew(verifying);
        Forget(HandleVerifyAsync(verifying->Token()));
    });
    whileOpen += view.resendButton->Clicked.Subscribe([this] {
        CancellationTokenGenerator::CancelAndCreateNew(resending);
        Forget(HandleResendAsync(resending->Token()));
    });
    whileOpen += view.backButton->Clicked.Subscribe([this] { OnBackClicked(); });
    StartResendCooldown();
}

void OtpVerificationPagePresenter::StartResendCooldown()
{
    // Takes what is left of the session's wait, not a full one: reopening the page with 40 seconds
    // to go counts from 40.
    resendTimer = std::make_unique<CountdownTimer>(CountdownTimer::Duration(otpSessions.ResendRemaining()));
    countdownLinks.Clear();
    countdownLinks += resendTimer->OnTick.Subscribe([this](CountdownTimer::Duration remaining) {
        GetView().ShowTimer(CountdownTimer::Format(remaining, TimeFormat::Clock, true));
    });
    countdownLinks += resendTimer->OnCompleted.Subscribe([this] { GetView().ShowResend(); });
    resendTimer->Start();
}

Task<> OtpVerificationPagePresenter::HandleVerifyAsync(CancellationToken token)
{
    // Two tokens for two questions: `token` tells whether this attempt was called off, `alive`
    // whether the presenter still exists.
    const CancellationToken alive = CancellationToken::Of(this);
    GetView().SetConfirmInteractable(false);
    GetView().otpInputGroup->SetInteractable(false);
    const LoadingHandle held = co_await loading.ShowAsync();
    const PhoneNumber phone = Model().Phone;
    const QString code = GetView().otpInputGroup->GetCode();
    // The call does not get the token, so cancelling ends the waiting below but does not ask the
    // request itself to stop.
    const Task<Result<VerifyOtpResponse>> call = registration.VerifyOtpAsync(phone, code);
    try
    {
        co_await UntilCancelled(call, token); // Who goes back need not wait for the answer.
    }
    catch (const Cancelled&)
    {
        // Only this attempt's own cancellation is swallowed; one that came from elsewhere goes on
        // to the caller.
        if (!token.IsCancelled())
            throw;
    }
    // Has to stand before GetView and the logger, which are reached through the presenter.
    if (alive.IsCancelled())
        co_return;
    // Done before looking at the token, so that a cancelled attempt does not leave the input
    // locked.
    GetView().otpInputGroup->SetInteractable(true);
    if (token.IsCancelled())
    {
        logger.Debug(QStringLiteral("[OtpVerification] Verification canceled because the page closed."));
        co_return;
    }
    // The wait above only told that the call had ended; this takes its result.
    const Result<VerifyOtpResponse> verified = co_await call;
    if (verified.IsSuccess())
    {
        // The code is used up, so the session goes before the model is told, and the login page
        // will not find a pending number.
        otpSessions.Clear();
        Model().OnVerified();
        co_return;
    }
    if (!verified.Error().IsNetwork())
        GetView().ShowError(ErrorCatalog::ToMessage(verified.Error()));
    GetView().SetConfirmInteractable(true);
}

namespace {
/// The new code counts as soon as it is sent, also for a player who has left the page meanwhile.
Task<Result<OtpInfo>> SendCodeAsync(RegistrationService& registration, OtpSessionStore& sessions, PhoneNumber phone)
{
    // Works with the services and its own copy of the phone, not with the presenter, so it can
    // finish after the page is gone.
    const Result<OtpInfo> sent = co_await registration.RequestOtpAsync(phone);
    // Unless he has asked for one to another phone.
    const std::optional<PhoneNumber> latest = sessions.Phone();
    // With no session, or one for the same E164 number, the new code is recorded. A session for
    // another number is left as it is.
    if (sent.IsSuccess() && (!latest || latest->E164 == phone.E164))
        sessions.Start(phone, sent.Value());
    co_return sent;
}
}

Task<> OtpVerificationPagePresenter::HandleResendAsync(Until stopped)
{
    // Takes the button away, so that a second tap cannot ask for another code while this one is on
    // its way.
    GetView().HideResendSection();
    const Result<OtpInfo> sent = co_await SendCodeAsync(registration, otpSessions, Model().Phone);
    if (!sent.IsSuccess())
    {
        if (!sent.Error().IsNetwork())
            GetView().ShowError(ErrorCatalog::ToMessage(sent.Error()));
        // A failed request started no new wait, so the button comes back at once.
        GetView().ShowResend();
        co_return;
    }
    GetView().ShowSuccess(QStringLiteral("کد جدید برای شما ارسال شد."));
    const CancellationToken alive = CancellationToken::Of(this);
    try
    {
        co_await FrameLoop::Current().Delay(CODE_RESENT_DISPLAY_SECONDS, stopped);
    }
    catch (const Cancelled&)
    {
        // The logger is a member, so it may be used only while the presenter lives.
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("[OtpVerification] Resend confirmation canceled because the page closed."));
        // Passed on, so that no new countdown is started for a page that is closed.
        throw;
    }
    // The session has been running since the code was sent, so the time of the message counts too:
    // of a 60 second wait, about 50 remain after showing it for 10.
    StartResendCooldown();
}

void OtpVerificationPagePresenter::OnBackClicked()
{
    // Empty if nothing was ever confirmed. Cancelled before the callback, so that a late answer
    // cannot report OnVerified after the player has gone back.
    if (verifying)
        verifying->Cancel();
    Model().OnBack();
}

void OtpVerificationPagePresenter::OnClose()
{
    PresenterBase::OnClose();
    // Each member is emptied before its source is cancelled, so that code woken by the
    // cancellation already finds it null.
    for (auto* work : {&verifying, &resending})
        if (const auto running = std::exchange(*work, nullptr))
            running->Cancel();
    if (resendTimer)
        resendTimer->Stop();
}
