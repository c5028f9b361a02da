/*
 * Plays a newcomer through the onboarding step: phone number, code, contract, back to the login
 * page, then in again as a guest. Leaving the contract drops the pending number, while the names
 * typed there survive and are the ones saved. Running the step again afterwards must end at once.
 */
#include "startup/steps/AccountSteps.h"
#include "tests/ui/onboarding/OnboardingStage.h"

TEST_F(OnboardingStage, WhoLeavesTheContractLosesHisNumberAndKeepsTheNames)
{
    world.container.Instance(world.pages);
    world.container.Instance(errorSound);
    world.container.Instance(onboarding);
    OnboardingStartupStep step(world.container);
    const Task<bool> isIn = step.RunSelfAsync();
    SubmitPhone();
    EnterCode("1234");
    auto* contract = Find<ContractPageView>();
    ASSERT_TRUE(contract);
    EXPECT_FALSE(contract->guestSection->IsActive());
    EXPECT_TRUE(registration.HasPendingPhone());
    contract->coachNameInp->SetText("سارا");
    contract->clubNameInp->SetText("ستاره شمال");
    Tap(contract->backButton);
    Pass(0.6);
    EXPECT_FALSE(registration.HasPendingPhone());

    ASSERT_TRUE(Find<AccountLoginPageView>());
    Tap(Find<AccountLoginPageView>()->guestButton);
    Pass(0.6);
    ASSERT_TRUE(Find<ContractPageView>());
    // The pointer from the first visit still serves here, so the second visit must show the same
    // view, now with its guest section.
    EXPECT_TRUE(contract->guestSection->IsActive());
    EXPECT_EQ(contract->coachNameInp->Text(), "سارا");
    Tap(contract->signBtn);
    Pass(0.6);
    EXPECT_TRUE(isIn.IsDone());
    EXPECT_EQ(api.calls, (QStringList{"code +989121234567", "verify 1234", "save سارا/ستاره شمال 2 5"}));
    EXPECT_EQ(world.logger.Count("[Onboarding] Contract signed (guest)."), 1);

    api.calls.clear();
    const Task<bool> again = step.RunSelfAsync();
    EXPECT_TRUE(again.IsDone()) << "a player with a club is asked nothing";
}
