/*
 * Plays the phone login, the code page, the contract page and the linking of a phone to a club
 * against an api that the test scripts. A test sets what the api knows or refuses, starts a flow
 * as a Task, and feeds it through stage helpers such as SubmitPhone, EnterCode and Answer. Time
 * moves by Pass and world.frames.Advance, so pages and countdowns follow the test's own steps.
 * What counts in the end is the list api.calls, the page that is found, and whether the Task is
 * done.
 */
#include "services/club/ClubProfileService.h"
#include "tests/ui/onboarding/OnboardingStage.h"

namespace {
// The fixture is the game host itself, so that a test can hand *this to an AppRestarter and count
// the reloads it asks for.
struct OnboardingTest : OnboardingStage, IGameHost
{
    int reloads = 0;
    void Reload() override { ++reloads; }
};
}

TEST_F(OnboardingTest, ARegisteredPhoneAsksUntilThePlayerKnowsWhatHeWants)
{
    api.isExistingUser = true;
    Forget(world.pages.ShowAsync(std::make_shared<ContractPageDataModel>())); // any page to come back to
    Pass(0.4);
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::UpgradeGuest);
    SubmitPhone();
    // Typed in Persian digits; the calls below expect "verify 1234", so the digits have to be
    // converted before they are sent.
    EnterCode(QStringLiteral("۱۲۳۴"));
    Save("registered-phone");
    Answer(&ConfirmPopupView::noButton);  // a new account…
    Answer(&ConfirmPopupView::yesButton); // …but not at that price
    EXPECT_EQ(world.logger.Count("[PhoneVerification] Player backed out of moving the phone; asking again."), 1);
    // The same two questions come a second time. No to both goes through with it, and the call
    // becomes "upgrade, replacing".
    Answer(&ConfirmPopupView::noButton);
    Answer(&ConfirmPopupView::noButton);
    ASSERT_TRUE(run.IsDone());
    // The whole list is compared: going round the questions twice must neither send a second code
    // nor verify the first one again.
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "upgrade, replacing"}));
    // The pages of the flow have to be gone from the history as well, leaving the contract page
    // that was shown before them.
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
    // Starting over means an empty login page, unlike the locked number that remains while a code
    // is on its way.
    EXPECT_EQ(Find<AccountLoginPageView>()->phoneInput->Text(), "");
    Tap(Find<AccountLoginPageView>()->guestButton);
    Pass(0.5);
    EXPECT_TRUE(run.IsDone());
}

TEST_F(OnboardingTest, ACodeOnItsWayLocksTheLoginPageAndItsButtonCallsNobody)
{
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::DeferToContract);
    // Too short a number is refused on the page itself: the label shows and the api hears nothing.
    SubmitPhone("123");
    EXPECT_TRUE(Find<AccountLoginPageView>()->errorLabel->IsActive());
    EXPECT_TRUE(api.calls.isEmpty());
    SubmitPhone();
    Tap(Find<OtpVerificationPageView>()->backButton);
    Pass(0.6);
    auto* login = Find<AccountLoginPageView>();
    ASSERT_TRUE(login);
    EXPECT_EQ(login->phoneInput->Text(), "09121234567");
    // The number is kept but can't be edited, since the code that was sent belongs to it.
    EXPECT_FALSE(login->phoneInput->IsInteractable());
    Save("login-locked");
    SaveShortAndLong("login-locked");
    Tap(login->loginButton);
    Pass(0.5);
    auto* code = Find<OtpVerificationPageView>();
    ASSERT_TRUE(code);
    // Still the one call from the first SubmitPhone: the login button has led back to the code
    // page without asking for another code.
    EXPECT_EQ(api.calls.size(), 1);
    EnterCode("9999");
    EXPECT_TRUE(code->errorLabel->IsActive());
    Save("code-wrong");
    SaveShortAndLong("code-wrong");

    // A minute is enough for the wait to run out, which brings the resend button.
    world.frames.Advance(60);
    EXPECT_TRUE(code->resendButton->IsActive());
    Tap(code->resendButton);
    Pass(0.1);
    EXPECT_TRUE(code->successLabel->IsActive());
    // 0.1 + 9.7 is 9.8 seconds after the tap, and the message still stands. The next 0.3 make it
    // 10.1, and by then the countdown has to be back.
    world.frames.Advance(9.7);
    EXPECT_TRUE(code->successLabel->IsActive());
    world.frames.Advance(0.3);
    EXPECT_TRUE(code->timerPanel->IsActive());
    // Just the minutes are compared, so the test doesn't hang on the exact second of the
    // countdown.
    EXPECT_EQ(code->timerText->Text().left(2), "0:");
    EnterCode("1234");
    EXPECT_TRUE(run.IsDone());
    // With DeferToContract a verified new number ends the flow but is still pending in the
    // registration.
    EXPECT_TRUE(registration.HasPendingPhone());
}

TEST_F(OnboardingTest, ACodeThatIsSentAgainCountsWhoeverHasLeft)
{
    world.frames.SetWallTime(1'800'000'000'000);
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::DeferToContract);
    SubmitPhone();
    world.frames.Advance(61);
    // Holds back the answer to the resend, so that the page is left while the request is still
    // under way.
    api.busy.emplace();
    Tap(Find<OtpVerificationPageView>()->resendButton);
    Tap(Find<OtpVerificationPageView>()->backButton);
    Pass(0.6);
    EXPECT_EQ(codes.ResendRemaining(), 0);
    api.busy->TryComplete();
    Pass(0.1);
    // The new wait begins with the answer although its page is gone, because codes keeps it and
    // not the page. 55 leaves some room below a full minute.
    EXPECT_GT(codes.ResendRemaining(), 55);
}

TEST_F(OnboardingTest, FourDigitsOfAnyKindMakeACode)
{
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::DeferToContract);
    SubmitPhone();
    auto* page = Find<OtpVerificationPageView>();
    ASSERT_TRUE(page);
    // Found by the name of a Qt property, which the compiler can't check: after a rename, value()
    // gives a null pointer.
    auto* input = page->otpInputGroup->property("masterInput").value<InputElement*>();
    // Persian and Arabic digits both become Latin ones, and four are the most that remain. "کد
    // 12345" gives "1" because the text is cut to four characters first, two letters, a space and
    // the 1, and loses what isn't a digit after that.
    const struct
    {
        const char *typed, *code;
    } cases[] = {{"۱۲۳", "123"},   {"۱۲۳۴", "1234"},  {"٤٣٢", "432"},
                 {"٤٣٢١", "4321"}, {"کد 12345", "1"}, {"98765", "9876"}};
    for (const auto& [typed, code] : cases)
    {
        input->SetText(typed);
        EXPECT_EQ(page->otpInputGroup->GetCode(), code) << typed;
        EXPECT_EQ(page->confirmButton->IsInteractable(), page->otpInputGroup->GetCode().size() == 4) << typed;
    }
    input->SetText("1234");
    Save("code-typed");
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
    // Logo 2 and kit 5 are there before anything is chosen, and return as "2 5" in the save call
    // at the end.
    EXPECT_EQ(club.LogoId(), 2);
    EXPECT_EQ(club.KitId(), 5);
    Save("contract-empty");
    // Fills in both names, signs, and returns the complaint that is visible. An empty string means
    // that there is none.
    const auto sign = [&](const QString& coach, const QString& name) {
        view->coachNameInp->SetText(coach);
        view->clubNameInp->SetText(name);
        Tap(view->signBtn);
        Pass(0.3);
        return view->validationText->IsActive() ? view->validationText->Text() : QString();
    };
    // " ab " has four characters but two without its spaces, so it is too short. The club's name
    // is too short as well; the coach is complained about first.
    EXPECT_EQ(sign(" ab ", "x"), QStringLiteral("نام سرمربی باید حداقل 3 کاراکتر باشد."));
    view->coachNameInp->SetText("abc");
    EXPECT_FALSE(view->validationText->IsActive()) << "he has mended it";
    EXPECT_EQ(sign("abc", "x"), QStringLiteral("نام باشگاه باید حداقل 3 کاراکتر باشد."));
    EXPECT_TRUE(api.calls.isEmpty());
    api.refusal = GameServerError("auth.club_name_length", "VALIDATION_ERROR");
    EXPECT_NE(sign("abc", "abcd"), "");
    Save("contract-refused");
    SaveShortAndLong("contract-refused");
    EXPECT_FALSE(onboarding.IsOnboarded());
    // The button has to come back after a refusal, or the player couldn't sign a second time.
    EXPECT_TRUE(view->signBtn->IsInteractable());
    api.refusal.reset();
    EXPECT_EQ(sign("abc", "abcd"), "");
    EXPECT_TRUE(outcome.IsDone());
    EXPECT_TRUE(onboarding.IsOnboarded());
    EXPECT_EQ(api.calls.back(), "save abc/abcd 2 5");
    // Still the event of the refused attempt: the signing that succeeded has put none behind it.
    EXPECT_EQ(analytics.events.back().ToString(), "contract_action Design {action:sign_fail, reason:network}");
}

TEST_F(OnboardingTest, AClubThatIsPlayedGetsItsNumberOrGivesWayToAnother)
{
    AppRestarter restarter(loading, *this, world.logger);
    GameStateMain state(preferences);
    ClubProfileStateWriter writer;
    ClubProfileService keeper(api, writer, state, world.logger);
    // Ties the profile to its service. That is where the "profile" call after the upgrade comes
    // from, and how the new number reaches the state.
    payments.facts.Keep(Fact::Profile, keeper, &ClubProfileService::RefreshAsync);
    ClubPhoneLinker linker(flow, payments.facts, loading, restarter, world.logger);
    Forget(world.pages.ShowAsync(std::make_shared<ContractPageDataModel>())); // any page to come back to
    Pass(0.4);
    const Task<PhoneVerificationOutcome> left = linker.LinkAsync();
    Pass(0.5);
    // Whoever links a phone already has a club, so playing on as a guest isn't offered here.
    EXPECT_FALSE(Find<AccountLoginPageView>()->guestButton->IsActive());
    Tap(Find<AccountLoginPageView>()->backButton);
    Pass(0.5);
    EXPECT_TRUE(left.IsDone());
    EXPECT_TRUE(api.calls.isEmpty());

    const Task<PhoneVerificationOutcome> linked = linker.LinkAsync();
    SubmitPhone();
    EnterCode("1234");
    EXPECT_TRUE(linked.IsDone());
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "upgrade", "profile"}));
    EXPECT_EQ(state.GetClubProfile().MobileNumber(), "09121234567");

    api.calls.clear();
    api.isExistingUser = true;
    const Task<PhoneVerificationOutcome> recovered = linker.LinkAsync();
    SubmitPhone();
    EnterCode("1234");
    Answer(&ConfirmPopupView::yesButton);
    // The number belongs to another club and the answer is yes: a login takes the place of the
    // upgrade, and the game reloads once.
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "login"}));
    EXPECT_EQ(reloads, 1);
    EXPECT_FALSE(recovered.IsDone()) << "the old game ends here";
}

TEST_F(OnboardingTest, ANumberThatWasAttachedWithoutAnAnswerIsNotTakenForAnotherClubs)
{
    GameStateMain state(preferences);
    const ClubProfileStateWriter writer;
    ClubProfileService keeper(api, writer, state, world.logger);
    payments.facts.Keep(Fact::Profile, keeper, &ClubProfileService::RefreshAsync);
    Forget(world.pages.ShowAsync(std::make_shared<ContractPageDataModel>())); // any page to come back to
    Pass(0.4);
    const Task<PhoneVerificationOutcome> run = Run(NewPhoneHandling::UpgradeGuest);
    SubmitPhone();
    // Set between the phone and the code, so that it hits the upgrade. A network error doesn't
    // tell whether the number was attached.
    api.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    EnterCode("1234");
    Pass(3);
    EXPECT_EQ(state.GetClubProfile().MobileNumber(), "09121234567") << "also for who gives up now";

    api.refusal.reset();
    // The number now counts as registered, though it is this very club that has it. Taken for
    // another's, it would bring up the question of the first test and "upgrade, replacing".
    api.isExistingUser = true;
    api.calls.clear();
    SubmitPhone();
    EnterCode("1234");
    EXPECT_FALSE(Find<ConfirmPopupView>());
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "upgrade"}));
    EXPECT_TRUE(run.IsDone());
}
