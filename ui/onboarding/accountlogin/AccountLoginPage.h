/*
 * Declares the phone login page as a view and a presenter. The view knows how the locked, normal
 * and error states look; the presenter chooses among them from the OTP session store and its
 * countdown. Choices leave through the data model's callbacks.
 */
#pragma once

#include "doors/PhoneLogin.h"
#include "engine/elements/InputElements.h"
#include "engine/elements/TextElement.h"
#include "engine/tasks/CompletionSource.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/time/CountdownTimer.h"
#include "server/accounts/RegistrationService.h"

class AccountLoginPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(InputElement, phoneInput)
    ELEMENT(TextElement, errorLabel)
    ELEMENT(ButtonElement, loginButton)
    ELEMENT(VisualElement, timerPanel)
    ELEMENT(TextElement, timerText)
    ELEMENT(ButtonElement, guestButton)
    ELEMENT(ButtonElement, backButton)
    Q_PROPERTY(QString loginCaption MEMBER loginCaption NOTIFY loginCaptionChanged)
public:
    // The number is shown but cannot be edited, and the timer panel appears.
    void ShowLockedState(const QString& phone);
    void ShowNormalState();
    void SetLockCountdown(const QString& text) { timerText->SetText(text); }
    void ShowError(const QString& message);
    void ClearError();

Q_SIGNALS:
    void loginCaptionChanged();

private:
    void Enter(const QString& text, const QString& caption, bool isLocked);
    QString loginCaption;
};

/// Takes a phone number and has a code sent to it. It navigates nowhere: who opened it hears the choice.
class AccountLoginPagePresenter : public Presenter<AccountLoginPageView, AccountLoginPageDataModel>
{
public:
    // Only caps how much can be typed. Whether the text is a phone number is decided by the parser
    // on login.
    static constexpr int PHONE_CHARACTER_LIMIT = 11;

    AccountLoginPagePresenter(RegistrationService& registration, PhoneNumberParser& phones,
                              OtpSessionStore& otpSessions, ILoadingService& loading)
        : registration(registration), phones(phones), otpSessions(otpSessions), loading(loading)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    void StartLockCountdown();
    // Also the ordinary way into the page when no wait is pending, not only the end of a
    // countdown.
    void OnLockExpired();
    void OnLoginButtonClicked();
    Task<> HandleLoginAsync(Until closed);
    /// The choice is made: the page stays to be seen, but answers nothing until it is opened anew.
    void DetachInput() { inputs.Clear(); }

    // Held by reference: these four have to outlive the presenter.
    RegistrationService& registration;
    PhoneNumberParser& phones;
    OtpSessionStore& otpSessions;
    ILoadingService& loading;
    // Kept apart from `countdownLinks`, so that detaching the input does not silence the
    // countdown.
    Subscriptions inputs;
    Subscriptions countdownLinks;
    std::unique_ptr<CountdownTimer> lockCountdown;
    // Decides what the login button does: go on to code entry, or ask for a new code.
    bool isLocked = false;
};
