/*
 * Declares the page that checks the code sent to a phone. The view holds the code input, the error
 * line and a section that shows the timer, the resend button or a success message. The presenter
 * drives it from the OTP session store and the registration service, and reports being verified or
 * going back through the data model.
 */
#pragma once

#include "doors/PhoneLogin.h"
#include "engine/elements/TextElement.h"
#include "engine/tasks/CompletionSource.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/time/CountdownTimer.h"
#include "server/accounts/RegistrationService.h"
#include "ui/onboarding/otp/OtpInputGroup.h"

class OtpVerificationPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(OtpInputGroup, otpInputGroup)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(TextElement, errorLabel)
    ELEMENT(TextElement, phoneLabel)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(VisualElement, timerPanel)
    ELEMENT(TextElement, timerText)
    ELEMENT(ButtonElement, resendButton)
    ELEMENT(TextElement, successLabel)
public:
    // The place under the code shows one of these at a time.
    void ShowTimer(const QString& text);
    void ShowResend() { ShowInResendSection(resendButton); }
    void HideResendSection() { ShowInResendSection(nullptr); }
    void ShowSuccess(const QString& message);
    void ShowError(const QString& message);
    void ClearError();
    // Follows the length of the code, and is also turned off while a verification runs.
    void SetConfirmInteractable(bool value) { confirmButton->SetInteractable(value); }

private:
    // Expects one of the three parts of the section, or null to hide them all.
    void ShowInResendSection(VisualElement* shown);
};

class OtpVerificationPagePresenter : public Presenter<OtpVerificationPageView, OtpVerificationPageDataModel>
{
public:
    // How long the success message stands in the section before the countdown takes its place.
    static constexpr double CODE_RESENT_DISPLAY_SECONDS = 10;

    OtpVerificationPagePresenter(RegistrationService& registration, OtpSessionStore& otpSessions, IRestLogger& logger,
                                 ILoadingService& loading)
        : registration(registration), otpSessions(otpSessions), logger(logger), loading(loading)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    // Used on opening and again after a resend; it replaces the former timer together with its
    // links.
    void StartResendCooldown();
    // The token belongs to a single attempt, not to the whole opening of the page.
    Task<> HandleVerifyAsync(CancellationToken token);
    Task<> HandleResendAsync(Until stopped);
    void OnBackClicked();

    // Held by reference: these four have to outlive the presenter.
    RegistrationService& registration;
    OtpSessionStore& otpSessions;
    IRestLogger& logger;
    ILoadingService& loading;
    std::unique_ptr<CountdownTimer> resendTimer;
    Subscriptions countdownLinks;
    // Null until the first confirm and again after closing; `resending` behaves likewise for the
    // resend button.
    std::unique_ptr<CancellationSource> verifying;
    std::unique_ptr<CancellationSource> resending;
};
