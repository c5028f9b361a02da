/*
 * Runs the phone login page, which is either locked on a number that was just sent a code or open
 * for a new one. Opening picks the state from the OTP session store, and a countdown leads from
 * locked to open. The login button goes straight on to code entry while locked; otherwise it
 * parses the number, asks for a code, records the session and tells the model. A choice that leads
 * away drops the input subscriptions first, and OnInitialize has to run again before the page
 * answers.
 */
#include "ui/onboarding/accountlogin/AccountLoginPage.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"

const DeclaredScreen<AccountLoginPagePresenter> declared;

// Both states pass through here and set the same controls, so nothing of the former state stays
// behind. The login button stays usable even when the number is locked.
void AccountLoginPageView::Enter(const QString& text, const QString& caption, bool isLocked)
{
    phoneInput->SetText(text);
    phoneInput->SetInteractable(!isLocked);
    loginButton->SetInteractable(true);
    timerPanel->SetActive(isLocked);
    loginCaption = caption;
    Q_EMIT loginCaptionChanged();
    ClearError();
}

void AccountLoginPageView::ShowLockedState(const QString& phone)
{
    Enter(phone, QStringLiteral("وارد کردن کد تایید"), true);
}

void AccountLoginPageView::ShowNormalState()
{
    Enter({}, QStringLiteral("ورود با شماره موبایل"), false);
}

void AccountLoginPageView::ShowError(const QString& message)
{
    errorLabel->SetText(message);
    errorLabel->SetActive(true);
}

void AccountLoginPageView::ClearError()
{
    errorLabel->SetActive(false);
    errorLabel->SetText({});
}

void AccountLoginPagePresenter::OnInitialize()
{
    AccountLoginPageView& view = GetView();
    view.phoneInput->SetMaximumLength(PHONE_CHARACTER_LIMIT);
    view.guestButton->SetActive(!Model().HideGuestButton);
    view.backButton->SetActive(Model().ShowBackButton);
    // Dropped first, so that initialising again does not leave two handlers on one button.
    inputs.Clear();
    inputs += view.loginButton->Clicked.Subscribe([this] { OnLoginButtonClicked(); });
    inputs += view.phoneInput->Changed.Subscribe([this](const QString&) { GetView().ClearError(); });
    inputs += view.guestButton->Clicked.Subscribe([this] {
        // Detached before the callback, so that a second tap cannot report another choice.
        DetachInput();
        Model().OnGuestJoined();
    });
    inputs += view.backButton->Clicked.Subscribe([this] {
        DetachInput();
        Model().OnBack();
    });
}

void AccountLoginPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    const std::optional<PhoneNumber> pending = otpSessions.Phone();
    // A session whose wait has run out counts as none: the other branch clears it and offers an
    // empty input.
    if (pending && otpSessions.ResendRemaining() > 0)
    {
        isLocked = true;
        GetView().ShowLockedState(pending->National);
        StartLockCountdown();
    }
    else
        OnLockExpired();
}

void AccountLoginPagePresenter::StartLockCountdown()
{
    lockCountdown = std::make_unique<CountdownTimer>(CountdownTimer::Duration(otpSessions.ResendRemaining()));
    // The links to the former timer go before the new ones are made, and the new ones are in place
    // before Start, so that no tick is missed.
    countdownLinks.Clear();
    countdownLinks += lockCountdown->OnTick.Subscribe([this](CountdownTimer::Duration remaining) {
        GetView().SetLockCountdown(CountdownTimer::Format(remaining, TimeFormat::Clock, true));
    });
    countdownLinks += lockCountdown->OnCompleted.Subscribe([this] { OnLockExpired(); });
    lockCountdown->Start();
}

void AccountLoginPagePresenter::OnLockExpired()
{
    isLocked = false;
    otpSessions.Clear();
    GetView().ShowNormalState();
}

void AccountLoginPagePresenter::OnLoginButtonClicked()
{
    // `isLocked` is set only in OnOpen, just before the countdown is made, so the timer below
    // exists whenever this line is passed.
    if (!isLocked)
        return Forget(HandleLoginAsync(UntilClosed()));
    // Left running, the countdown would end in OnLockExpired and clear the session while the code
    // is being typed.
    lockCountdown->Stop();
    DetachInput();
    Model().OnEnterVerificationCode();
}

Task<> AccountLoginPagePresenter::HandleLoginAsync(Until)
{
    GetView().ClearError();
    const Result<PhoneNumber> phone = phones.Parse(GetView().phoneInput->Text());
    if (!phone.IsSuccess())
    {
        GetView().ShowError(ErrorCatalog::ToMessage(phone.Error()));
        co_return;
    }
    // Kept in a local, so that it is let go on each way out of the coroutine.
    const LoadingHandle held = co_await loading.ShowAsync();
    const Result<OtpInfo> sent = co_await registration.RequestOtpAsync(phone.Value());
    if (sent.IsSuccess())
    {
        // Recorded before the callback, so that whoever hears of the number already finds its
        // session.
        otpSessions.Start(phone.Value(), sent.Value());
        DetachInput();
        Model().OnPhoneSubmitted(phone.Value());
    }
    else if (!sent.Error().IsNetwork()) // A network error is told by the road itself.
        GetView().ShowError(ErrorCatalog::ToMessage(sent.Error()));
}

void AccountLoginPagePresenter::OnClose()
{
    PresenterBase::OnClose();
    // There is no timer if the page was never opened in the locked state.
    if (lockCountdown)
        lockCountdown->Stop();
}
