/*
 * Sets up the way of a new player from the phone number to his club, with real pages and services
 * over accounts kept in memory. A test starts the flow with Run and then plays the user with
 * SubmitPhone, EnterCode and Answer, in the order in which the pages appear. The fake accounts
 * note the requests in one list and answer as their fields say, so a test can check both what the
 * player sees and what was asked of the server.
 */
#pragma once

#include "flows/account/PhoneVerificationFlow.h"
#include "foundation/audio/SoundServices.h"
#include "server/profanity/ProfanityFilter.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/onboarding/accountlogin/AccountLoginPage.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/onboarding/otp/OtpVerificationPage.h"

/// A server of accounts that writes down what it is asked.
struct FakeAccounts : IRegistrationApi, IPlayerProfileApi
{
    using Auth = Result<AuthSuccessResponse>;
    using Profile = Result<ClubProfileResponse>;
    // Holds short texts in the order of the requests, such as "verify 1234" or "upgrade,
    // replacing". Guest logins and renamings leave no trace here.
    QStringList calls;
    // Goes out with an accepted code and tells the flow whether the number already has an account.
    bool isExistingUser = false;
    // While set, it turns down signing in and saving the profile. Sending and checking a code and
    // reading the profile go on as before.
    std::optional<GameServerError> refusal;
    std::optional<CompletionSource<>> busy; // sending a code
    Task<Auth> Sign(const QString& call)
    {
        // Noted before the answer is chosen, so a refused attempt is in the list too.
        calls << call;
        return Done(refusal ? Auth::Fail(*refusal) : Auth::Ok({"u1", "t", "registered"}));
    }
    Task<Result<>> GuestLogin(CancellationToken) override { return Done(Result<>::Ok()); }
    Task<Result<OtpInfo>> RequestLoginOtp(LoginOtpRequest request, CancellationToken) override
    {
        calls << "code " + request.PhoneNumber;
        // When a test sets this, the request is already noted but stays open until the test
        // completes it, which shows the page while it waits. The request is taken by value, so it
        // outlives the pause.
        if (busy)
            co_await busy->Task();
        co_return Result<OtpInfo>::Ok({120, 60});
    }
    Task<Result<VerifyOtpResponse>> VerifyOtp(VerifyOtpRequest request, CancellationToken) override
    {
        calls << "verify " + request.OtpCode;
        // One code is right, and any other is answered as incorrect.
        return Done(request.OtpCode == "1234"
                        ? Result<VerifyOtpResponse>::Ok({"v", isExistingUser})
                        : Result<VerifyOtpResponse>::Fail(GameServerError("auth.otp_incorrect", "VALIDATION_ERROR")));
    }
    Task<Auth> Register(RegistrationRequest, CancellationToken) override { return Sign("register"); }
    Task<Auth> Login(LoginRequest, CancellationToken) override { return Sign("login"); }
    Task<Auth> UpgradeGuest(UpgradeGuestRequest request, CancellationToken) override
    {
        return Sign(request.ReplaceExisting ? "upgrade, replacing" : "upgrade");
    }
    Task<Auth> RefreshToken(CancellationToken) override { return Sign("refresh"); }
    Task<Profile> GetClubProfileAsync(CancellationToken) override
    {
        calls << "profile";
        return Done(Profile::Ok({.ClubName = "ستاره شمال", .AccountType = "registered", .Phone = "09121234567"}));
    }
    Task<Profile> SaveClubProfileAsync(QString coach, QString club, int logo, int kit, CancellationToken) override
    {
        // Coach and club are filled in together, then the numbers in turn: coach A, club B, logo 2
        // and kit 5 give "save A/B 2 5".
        calls << QStringLiteral("save %1/%2 %3 %4").arg(coach, club).arg(logo).arg(kit);
        return Done(refusal ? Profile::Fail(*refusal) : Profile::Ok({}));
    }
    Task<Profile> RenameClubAsync(QString, CancellationToken) override { return Done(Profile::Ok({})); }
};
// Offers two kits, 5 and 7, and two logos, 2 and 3, whatever the name says, and never fails.
struct NoEmblems : IKitApi, ILogoApi
{
    Task<Result<std::vector<KitItem>>> GetKits(CancellationToken) override
    {
        return Done(Result<std::vector<KitItem>>::Ok({{5}, {7}}));
    }
    Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken) override
    {
        return Done(Result<std::vector<LogoItem>>::Ok({{2}, {3}}));
    }
};

/// A new player between the splash page and his club: real pages, and accounts that a test decides.
struct OnboardingStage : testing::Test, ScreenStage
{
    // The members below are complete when this body runs, so they can be handed to the container.
    // Where a type is named, the object is registered under that interface, otherwise under its
    // own type. Some page is shown at the end, so the flow does not begin on an empty screen.
    OnboardingStage()
    {
        Container& c = world.container;
        c.Instance(registration);
        c.Instance(phones);
        c.Instance(codes);
        c.Instance<ILoadingService>(loading);
        c.Instance(payments.facts);
        c.Instance<IRestLogger>(world.logger);
        c.Instance(validator);
        c.Instance(kits);
        c.Instance(logos);
        c.Instance(world.popups);
        c.Instance<ClubProfileState>(club);
        c.Instance<IAnalyticsReporter>(analytics);
        AuthUIInstaller::InstallBindings(c);
        ScreensInstaller::InstallBindings(c);
        ShowSomePage();
    }
    Task<PhoneVerificationOutcome> Run(NewPhoneHandling handling)
    {
        // The first flag is set for DeferToContract and the second for UpgradeGuest; with any
        // other handling both are false.
        return flow.RunAsync(
            {handling == NewPhoneHandling::DeferToContract, handling == NewPhoneHandling::UpgradeGuest, handling});
    }
    void SubmitPhone(const QString& typed = "09121234567")
    {
        // Gives the login page time to open. It is used without a null check, so Run has to come
        // first.
        Pass(0.5);
        Find<AccountLoginPageView>()->phoneInput->SetText(typed);
        Tap(Find<AccountLoginPageView>()->loginButton);
        Pass(0.5);
    }
    void EnterCode(const QString& typed)
    {
        // The group passes its inner field on as a property. If that were missing or of another
        // type, the value would be null and the call would crash.
        Find<OtpVerificationPageView>()->otpInputGroup->property("masterInput").value<InputElement*>()->SetText(typed);
        Tap(Find<OtpVerificationPageView>()->confirmButton);
        Pass(0.7);
    }
    // Takes the button as a member pointer, so one helper serves every choice of the popup. A
    // failed assertion ends this helper but not the test that called it.
    void Answer(ButtonElement* ConfirmPopupView::*button)
    {
        ASSERT_TRUE(Find<ConfirmPopupView>());
        Tap(Find<ConfirmPopupView>()->*button);
        Pass(0.8);
    }
    // The order of these members matters: they are built from top to bottom, and many take the
    // ones above them in their constructors.
    FakeAccounts api;
    NoEmblems emblems;
    FakeConfig config;
    FakeAnalytics analytics;
    // Shared by the codes, the onboarding status and the device id. It lives in memory and ends
    // with the fixture, so no test sees what another stored.
    MemoryPreferences preferences;
    PhoneNumberParser phones;
    OtpSessionStore codes{preferences, phones};
    OnboardingStatus onboarding{preferences};
    DeviceIdProvider device{preferences};
    ProfanityGuard guard{ProfanityGuard::BuiltInWordList()};
    ProfanityConfigSync profanity{config.service, guard, world.logger};
    ClubIdentityValidator validator{profanity};
    // The same fake serves both as the registration and as the profile interface, which brings all
    // requests into one list.
    RegistrationService registration{api, api, device, onboarding, world.logger};
    ClubProfileStateUpdater club;
    KitService kits{emblems, world.logger, club};
    LogoService logos{emblems, world.logger, club};
    ErrorSoundPlayer errorSound{world.audio, world.sounds};
    Payments payments;
    // Stands last because it uses the services above; it is also the first to be destroyed.
    PhoneVerificationFlow flow{world.pages, world.popups,   registration, codes,
                               loading,     payments.facts, errorSound,   world.logger};
};
