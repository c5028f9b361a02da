#include "foundation/audio/SoundServices.h"
#include "server/profanity/ProfanityFilter.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/onboarding/PhoneVerificationFlow.h"
#include "ui/onboarding/accountlogin/AccountLoginPage.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/onboarding/otp/OtpVerificationPage.h"

namespace {
/// A server of accounts that writes down what it is asked.
struct FakeAccounts : IRegistrationApi, IPlayerProfileApi
{
    using Auth = Result<AuthSuccessResponse>;
    using Profile = Result<ClubProfileResponse>;
    QStringList calls;
    bool isExistingUser = false;
    std::optional<GameServerError> refusal;
    Task<Auth> Sign(const QString& call)
    {
        calls << call;
        return Done(refusal ? Auth::Fail(*refusal) : Auth::Ok({"u1", "t", "registered"}));
    }
    Task<Result<>> GuestLogin(CancellationToken) override { return Done(Result<>::Ok()); }
    Task<Result<OtpInfo>> RequestLoginOtp(LoginOtpRequest request, CancellationToken) override
    {
        calls << "code " + request.PhoneNumber;
        return Done(Result<OtpInfo>::Ok({120, 60}));
    }
    Task<Result<VerifyOtpResponse>> VerifyOtp(VerifyOtpRequest request, CancellationToken) override
    {
        calls << "verify " + request.OtpCode;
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
    Task<Profile> GetClubProfileAsync(CancellationToken) override { return Done(Profile::Ok({})); }
    Task<Profile> SaveClubProfileAsync(QString coach, QString club, int logo, int kit, CancellationToken) override
    {
        calls << QStringLiteral("save %1/%2 %3 %4").arg(coach, club).arg(logo).arg(kit);
        return Done(refusal ? Profile::Fail(*refusal) : Profile::Ok({}));
    }
    Task<Profile> RenameClubAsync(QString, CancellationToken) override { return Done(Profile::Ok({})); }
};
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

struct OnboardingTest : testing::Test, ScreenStage
{
    OnboardingTest()
    {
        Container& c = world.container;
        c.Instance(registration);
        c.Instance(phones);
        c.Instance(codes);
        c.Instance<ILoadingService>(loading);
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
        return flow.RunAsync({handling == NewPhoneHandling::DeferToContract,
                              handling == NewPhoneHandling::UpgradeGuest, handling});
    }
    void SubmitPhone(const QString& typed = "09121234567")
    {
        Pass(0.5);
        Find<AccountLoginPageView>()->phoneInput->SetText(typed);
        Tap(Find<AccountLoginPageView>()->loginButton);
        Pass(0.5);
    }
    void EnterCode(const QString& typed)
    {
        Find<OtpVerificationPageView>()->otpInputGroup->property("masterInput").value<InputElement*>()->SetText(typed);
        Tap(Find<OtpVerificationPageView>()->confirmButton);
        Pass(0.7);
    }
    void Answer(ButtonElement* ConfirmPopupView::*button)
    {
        ASSERT_TRUE(Find<ConfirmPopupView>());
        Tap(Find<ConfirmPopupView>()->*button);
        Pass(0.8);
    }
    FakeAccounts api;
    NoEmblems emblems;
    FakeConfig config;
    FakeAnalytics analytics;
    MemoryPreferences preferences;
    PhoneNumberParser phones;
    OtpSessionStore codes{preferences, phones};
    OnboardingStatus onboarding{preferences};
    DeviceIdProvider device{preferences};
    ProfanityGuard guard{ProfanityGuard::BuiltInWordList()};
    ProfanityConfigSync profanity{config.service, guard, world.logger};
    ClubIdentityValidator validator{profanity};
    RegistrationService registration{api, api, device, onboarding, world.logger};
    ClubProfileStateUpdater club;
    KitService kits{emblems, world.logger, club};
    LogoService logos{emblems, world.logger, club};
    ErrorSoundPlayer errorSound{world.audio, world.sounds};
    PhoneVerificationFlow flow{world.pages, world.popups, registration, codes, loading, errorSound, world.logger};
};
}

TEST_F(OnboardingTest, ARegisteredPhoneAsksUntilThePlayerKnowsWhatHeWants)
{
    api.isExistingUser = true;
    Forget(world.pages.ShowAsync(std::make_shared<ContractPageDataModel>())); // any page to come back to
    Pass(0.4);
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::UpgradeGuest);
    SubmitPhone();
    EnterCode(QStringLiteral("۱۲۳۴"));
    Save("registered-phone");
    Answer(&ConfirmPopupView::noButton); // a new account…
    Answer(&ConfirmPopupView::yesButton); // …but not at that price
    EXPECT_EQ(world.logger.Count("[PhoneVerification] Player backed out of moving the phone; asking again."), 1);
    Answer(&ConfirmPopupView::noButton);
    Answer(&ConfirmPopupView::noButton);
    ASSERT_TRUE(run.IsDone());
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "upgrade, replacing"}));
    EXPECT_FALSE(world.pages.CanGoBack());
    EXPECT_TRUE(Find<ContractPageView>());
    EXPECT_FALSE(Find<AccountLoginPageView>());
}

TEST_F(OnboardingTest, ARefusedLoginTellsWhyAndStartsOver)
{
    api.isExistingUser = true;
    api.refusal = GameServerError("auth.phone_conflict", "CONFLICT");
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::DeferToContract);
    SubmitPhone();
    EnterCode("1234");
    ASSERT_TRUE(Find<ConfirmPopupView>());
    EXPECT_EQ(Find<ConfirmPopupView>()->titleText->Text(), PhoneVerificationFlow::FAILURE_TITLE);
    Answer(&ConfirmPopupView::okButton);
    ASSERT_TRUE(Find<AccountLoginPageView>());
    EXPECT_EQ(Find<AccountLoginPageView>()->phoneInput->Text(), "");
    Tap(Find<AccountLoginPageView>()->guestButton);
    Pass(0.5);
    EXPECT_TRUE(run.IsDone());
}

TEST_F(OnboardingTest, ACodeOnItsWayLocksTheLoginPageAndItsButtonCallsNobody)
{
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::DeferToContract);
    SubmitPhone("123");
    EXPECT_TRUE(Find<AccountLoginPageView>()->errorLabel->IsActive());
    EXPECT_TRUE(api.calls.isEmpty());
    SubmitPhone();
    Tap(Find<OtpVerificationPageView>()->backButton);
    Pass(0.6);
    auto* login = Find<AccountLoginPageView>();
    ASSERT_TRUE(login);
    EXPECT_EQ(login->phoneInput->Text(), "09121234567");
    EXPECT_FALSE(login->phoneInput->IsInteractable());
    Save("login-locked");
    Tap(login->loginButton);
    Pass(0.5);
    auto* code = Find<OtpVerificationPageView>();
    ASSERT_TRUE(code);
    EXPECT_EQ(api.calls.size(), 1);
    EnterCode("9999");
    EXPECT_TRUE(code->errorLabel->IsActive());
    Save("code-wrong");

    world.frames.Advance(60);
    EXPECT_TRUE(code->resendButton->IsActive());
    Tap(code->resendButton);
    Pass(0.1);
    EXPECT_TRUE(code->successLabel->IsActive());
    world.frames.Advance(10);
    EXPECT_TRUE(code->timerPanel->IsActive());
    EXPECT_EQ(code->timerText->Text().left(2), "0:");
    EnterCode("1234");
    EXPECT_TRUE(run.IsDone());
    EXPECT_TRUE(registration.HasPendingPhone());
}

TEST_F(OnboardingTest, AContractIsCheckedSignedAndKeepsItsNamesOverARefusal)
{
    const auto model = std::make_shared<ContractPageDataModel>();
    model->IsGuest = true;
    const Task<ContractOutcome> outcome = model->WhenCompleted();
    Forget(world.pages.ShowAsync(model));
    Pass(0.5);
    auto* view = Find<ContractPageView>();
    ASSERT_TRUE(view);
    EXPECT_EQ(club.LogoId(), 2);
    EXPECT_EQ(club.KitId(), 5);
    const auto sign = [&](const QString& coach, const QString& name) {
        view->coachNameInp->SetText(coach);
        view->clubNameInp->SetText(name);
        Tap(view->signBtn);
        Pass(0.3);
        return view->validationText->IsActive() ? view->validationText->Text() : QString();
    };
    EXPECT_EQ(sign(" ab ", "x"), QStringLiteral("نام سرمربی باید حداقل 3 کاراکتر باشد."));
    EXPECT_EQ(sign("abc", "x"), QStringLiteral("نام باشگاه باید حداقل 3 کاراکتر باشد."));
    EXPECT_TRUE(api.calls.isEmpty());
    api.refusal = GameServerError("auth.club_name_length", "VALIDATION_ERROR");
    EXPECT_NE(sign("abc", "abcd"), "");
    Save("contract-refused");
    EXPECT_FALSE(onboarding.IsOnboarded());
    EXPECT_TRUE(view->signBtn->IsInteractable());
    api.refusal.reset();
    EXPECT_EQ(sign("abc", "abcd"), "");
    EXPECT_TRUE(outcome.IsDone());
    EXPECT_TRUE(onboarding.IsOnboarded());
    EXPECT_EQ(api.calls.back(), "save abc/abcd 2 5");
    EXPECT_EQ(analytics.events.back().ToString(), "contract_action Design {action:sign_fail, reason:network}");
}
