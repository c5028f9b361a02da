/*
 * Plays the lucky box page from the first tap to the prize, with taps, the back key and the
 * server's answers in the test's hands. The usual course is OpenWith, TapUntilReady, one more
 * TapChest that claims the box, and a Step long enough for the answer and the show. What happened
 * is read from the view, the animator, the log and the witness. Expected times are counted in
 * simulated frames of a sixtieth of a second.
 */
#include "engine/elements/PictureDrawing.h"
#include "tests/ui/luckybox/LuckyBoxStand.h"

namespace {
const RewardBucket prize{.Coin = 30, .Money = 300};

// The stand is a base of the fixture, so each test starts with its own server, services and page.
struct LuckyBoxOpenPageTest : testing::Test, LuckyBoxStand
{
    void OpenWith(std::vector<int> levels)
    {
        // Goes to the end of the list while Open takes the first, so a box added before this call
        // is the one that opens.
        server.Add(1, std::move(levels), prize);
        Open();
        // A failed assertion leaves only this function. Callers wrap the call in
        // ASSERT_NO_FATAL_FAILURE so that they stop too and don't use null pointers.
        ASSERT_TRUE(view && show);
    }
    /// Seconds until something holds, to a frame.
    template <class Condition>
    double Until(Condition condition)
    {
        // Gives 0 if the condition holds already, and about 20 if it doesn't come true, so a thing
        // that fails to happen shows as a wrong time and not as an endless loop.
        double seconds = 0;
        for (; !condition() && seconds < 20; seconds += 1.0 / 60)
            Step(1.0 / 60);
        return seconds;
    }
    double Whiteout() const { return show->whiteout->opacity(); }
    bool HasChest() const { return show->chestRoot->isVisible(); }
    // One frame, and a little more for the rounding of added sixtieths.
    static constexpr double frame = 1.0 / 60 + 1e-6;
};
}

TEST_F(LuckyBoxOpenPageTest, EveryTapCountsExceptTheOneThatEndsTheEntrance)
{
    ASSERT_NO_FATAL_FAILURE(OpenWith({2, 2, 3}));
    // "0 of 3 taps".
    EXPECT_EQ(view->tapCounterText->Text(), "0 از 3 ضربه");
    EXPECT_TRUE(show->IsEntering());
    Step(0.2);
    // This one only ends the entrance: everything is in its place at once, with no buzz, no sparks
    // and nothing counted.
    TapChest();
    EXPECT_FALSE(show->IsEntering());
    EXPECT_EQ(vibrator.taps, 0);
    EXPECT_EQ(show->sparks->FlyingCount(), 0);
    EXPECT_DOUBLE_EQ(show->hud->opacity(), 1);
    EXPECT_DOUBLE_EQ(show->chestRoot->opacity(), 1);

    TapChest();
    EXPECT_EQ(view->tapCounterText->Text(), "1 از 3 ضربه");
    EXPECT_EQ(view->tapCounterPreviousText->Text(), "0 از 3 ضربه");
    EXPECT_EQ(vibrator.taps, 1);
    EXPECT_NEAR(Until([&] { return !show->IsTapLocked(); }), 0.7, frame) << "a better chest takes longer to look at";
    TapChest();
    // From 2 to 2 the chest stays the same, so the lock is shorter than the 0.7 seconds after
    // going from 1 to 2.
    EXPECT_NEAR(Until([&] { return !show->IsTapLocked(); }), 0.45, frame);
    TapChest();
    EXPECT_FALSE(view->readyText->IsActive());
    TapChest(); // While the last one is still seen: that one ends, and this one opens.
    EXPECT_TRUE(view->readyText->IsActive());
    // Three counted taps and the one that opens.
    EXPECT_EQ(vibrator.taps, 4);
    EXPECT_EQ(world.logger.Count("Tap 1/3 level 1->2"), 1);
    EXPECT_EQ(world.logger.Count("Tap 2/3 level 2->2"), 1);
    EXPECT_EQ(world.logger.Count("Tap 3/3 level 2->3"), 1);
    EXPECT_EQ(world.logger.Count("Open tap, box 41 at level 3"), 1);
    // Once the claim is under way, more taps neither buzz nor claim again.
    for (int i = 0; i < 5; ++i)
        TapChest();
    EXPECT_EQ(server.claims, 1);
    EXPECT_EQ(vibrator.taps, 4);
}

TEST_F(LuckyBoxOpenPageTest, TheFirstChestWaitsForItsHall)
{
    // This holds beyond the one page, so it is set back below for the tests that follow.
    PictureDrawing::SetPatience(PictureDrawing::GamePatience); // Frames don't wait for it.
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    Step(1);
    // A second of frames has gone by, but without its drawings the chest stays unseen.
    EXPECT_EQ(show->chestRoot->opacity(), 0);
    WaitForDrawings();
    Step(1.5);
    PictureDrawing::SetPatience(PictureDrawing::NoHurry);
    EXPECT_FALSE(show->IsEntering());
    EXPECT_EQ(show->chestRoot->opacity(), 1);
}

TEST_F(LuckyBoxOpenPageTest, ABoxWithoutTapsOpensWithTheFirst)
{
    // Without tap levels the box keeps its start level, 1, and is ready from the beginning, with
    // no dots to show.
    ASSERT_NO_FATAL_FAILURE(OpenWith({}));
    EXPECT_TRUE(view->readyText->IsActive());
    EXPECT_FALSE(view->tapDotsRow->IsActive());
    SkipEntrance();
    TapChest();
    EXPECT_EQ(world.logger.Count("Open tap, box 41 at level 1"), 1);
}

TEST_F(LuckyBoxOpenPageTest, AQuickAnswerLetsTheShowRunThrough)
{
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    bool hasSettled = false;
    const Subscription listening = show->RewardSettled.Subscribe([&] { hasSettled = true; });
    TapChest();
    // Three marks on one clock: the chest is gone at 0.85, the prize has settled at 1.75 and the
    // button comes at 2.05. Each Until may be a frame late and starts where the one before
    // stopped, so the room for error grows by a frame each time.
    EXPECT_NEAR(Until([&] { return !HasChest(); }), 0.85, frame);
    EXPECT_NEAR(0.85 + Until([&] { return hasSettled; }), 1.75, 2 * frame);
    EXPECT_NEAR(1.75 + Until([&] { return view->continueButton->IsActive(); }), 2.05, 3 * frame);
    Step(1);
    EXPECT_EQ(world.currencies.EnabledKeys(), (std::set<QString>{"coin", "money"}));
    EXPECT_EQ(witness.lines.count("source 30 lucky_box 41"), 1);
    EXPECT_EQ(witness.lines.count("release coin"), 1);
    EXPECT_TRUE(market.calls.contains("wallet"));
    EXPECT_EQ(world.logger.Count("Box 41 revealed coin x30, money x300 (alreadyClaimed=False)"), 1);

    view->continueButton->Click();
    // A second click on the way out must do no harm.
    view->continueButton->Click();
    Step(1);
    EXPECT_FALSE(IsPageOpen()) << "that was the last box";
}

TEST_F(LuckyBoxOpenPageTest, TheChestHoldsItsBreathUntilTheServerAnswers)
{
    server.seconds = 10;
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    TapChest();
    Step(5);
    EXPECT_TRUE(HasChest());
    EXPECT_EQ(Whiteout(), 0);
    EXPECT_DOUBLE_EQ(show->hud->opacity(), 1);
    EXPECT_DOUBLE_EQ(show->leak->opacity(), 0.7) << "light comes out already";
    const QPointF place = show->chestRoot->mapToScene({0, 0});
    Step(0.05);
    EXPECT_NE(show->chestRoot->mapToScene({0, 0}), place) << "it trembles";
    // Makes 10.25 seconds since the tap, just after the answer at 10.
    Step(5.2);
    EXPECT_FALSE(HasChest());
    EXPECT_GT(Whiteout(), 0.9);
    Step(2);
    EXPECT_TRUE(view->continueButton->IsActive());
}

TEST_F(LuckyBoxOpenPageTest, ARefusedClaimBringsTheClosedChestBack)
{
    server.refusal = GameServerError("common.internal", "CONFLICT");
    server.seconds = 1;
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    TapChest();
    // The refusal comes after 1 second, so this looks 0.2 seconds later.
    Step(1.2);
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_TRUE(HasChest() && view->readyText->IsActive());
    // Opacities are not negative, so a sum of 0 means that each of them is 0.
    EXPECT_EQ(show->leak->opacity() + show->raysBack->opacity() + Whiteout(), 0);
    Step(0.3);
    EXPECT_GT(show->readyLine->scale(), 1) << "it calls for another tap";
    server.refusal.reset();
    TapChest();
    Step(3.5);
    EXPECT_TRUE(view->continueButton->IsActive());
    EXPECT_EQ(server.claims, 2);
}

TEST_F(LuckyBoxOpenPageTest, ABoxThatCannotBeOpenedIsLeftAndNotOfferedAgain)
{
    // A box that is not found leaves the service's list. A disabled one stays in it, but isn't
    // offered for now.
    for (const auto& [key, stays] : {std::pair("lucky_box.not_found", false), std::pair("lucky_box.disabled", true)})
    {
        // With the list empty, the next box gets the id 41 again.
        server.boxes.clear();
        server.refusal = GameServerError(key, "CONFLICT");
        witness.toasts.clear();
        ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
        TapUntilReady();
        TapChest();
        Step(1);
        EXPECT_EQ(witness.toasts, QStringList("این مورد قابل دریافت نیست."));
        EXPECT_FALSE(IsPageOpen());
        EXPECT_EQ(!boxes.Unopened().empty(), stays);
        EXPECT_FALSE(offers.Next()) << "the menu would send him back to it at once";
    }
}

TEST_F(LuckyBoxOpenPageTest, AClosedBoxCanBeLeftAndComesAnotherTime)
{
    server.refusal = GameServerError("common.internal", "INTERNAL");
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    // Leaving is offered only once a claim has failed.
    EXPECT_FALSE(view->laterButton->IsActive());
    TapUntilReady();
    TapChest();
    Step(1);
    ASSERT_TRUE(view->laterButton->IsActive()) << "it may fail for ever";
    Save("luckybox-later");
    view->laterButton->Click();
    Step(1);
    EXPECT_FALSE(IsPageOpen());
    EXPECT_EQ(boxes.Unopened().size(), 1u);
    EXPECT_FALSE(offers.Next()) << "the menu would send him back to it at once";
    // The box was only put off: after the rest it is offered again.
    world.frames.Update(LuckyBoxOffers::REST_SECONDS);
    ASSERT_TRUE(offers.Next());

    Open();
    backKey.Pressed.Raise();
    backKey.Pressed.Raise();
    Step(1);
    EXPECT_FALSE(IsPageOpen());
    EXPECT_FALSE(offers.Next());
    // Box 41 is still in the list, so this one gets 42. It is offered at once, although 41 has
    // just been put off.
    server.Add(1, {2}, prize);
    Forget(boxes.RefreshAsync({}));
    EXPECT_EQ(offers.Next()->Id, 42) << "he has just won it";
}

TEST_F(LuckyBoxOpenPageTest, TheBackKeyLosesNoPrizeAndPutsOffNoOtherBox)
{
    server.seconds = 2;
    // Added first, so this is box 41, and the one from OpenWith is 42.
    server.Add(1, {2}, prize);
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    TapChest();
    // The answer comes at 2 seconds, and the key is pressed at 1 and at 2.5.
    for (const double seconds : {1.0, 1.5}) // before the answer, and in the middle of the show
    {
        Step(seconds);
        backKey.Pressed.Raise();
        EXPECT_TRUE(IsPageOpen()) << seconds;
    }
    Step(3);
    ASSERT_TRUE(view->continueButton->IsActive());
    backKey.Pressed.Raise();
    Step(0.1);
    EXPECT_TRUE(IsPageOpen() && show->IsEntering()) << "the next box, as with the button";
    EXPECT_TRUE(offers.Next());
}

TEST_F(LuckyBoxOpenPageTest, OneBoxFollowsTheOther)
{
    // The pack is in box 41, which opens first. The coins are in 42.
    server.Add(1, {1, 2, 3, 4}, {.Pack = "PKG_RWD_1"});
    ASSERT_NO_FATAL_FAILURE(OpenWith({2, 3}));
    TapUntilReady();
    TapChest();
    Step(4);
    EXPECT_TRUE(world.currencies.EnabledKeys().empty()) << "a pack does not fly";
    view->continueButton->Click();
    EXPECT_TRUE(show->IsEntering());
    EXPECT_FALSE(view->rewardCard->IsActive() || view->continueButton->IsActive());
    EXPECT_EQ(view->tapCounterText->Text(), "0 از 2 ضربه");
    TapUntilReady();
    TapChest();
    Step(4);
    EXPECT_EQ(witness.lines.count("source 300 lucky_box 42"), 1);
}

TEST_F(LuckyBoxOpenPageTest, APrizeThatHeHadAlreadyIsShownAndNotCountedAgain)
{
    server.isSecondClaim = true;
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    // Cleared just before the claim, so that the wallet call below must come from it.
    market.calls.clear();
    TapChest();
    Step(3.5);
    EXPECT_TRUE(view->rewardCard->IsActive() && view->continueButton->IsActive());
    EXPECT_TRUE(witness.lines.isEmpty());
    EXPECT_TRUE(market.calls.contains("wallet"));
}

TEST_F(LuckyBoxOpenPageTest, WhoLeavesInTheMiddleHasHisPrizeAllTheSame)
{
    server.seconds = 2;
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    TapChest();
    Step(1);
    // Another page covers this one a second before the answer comes. The prize must be booked
    // without it.
    Forget(world.pages.ShowAsync(std::make_shared<DataModelBase>("Page/Splash")));
    market.calls.clear();
    Step(3);
    EXPECT_TRUE(market.calls.contains("wallet"));
    EXPECT_EQ(witness.lines.count("source 30 lucky_box 41"), 1);
    world.pages.GoBack();
    Step(1);
    ASSERT_TRUE(IsPageOpen());
    // On the way back the page shows how it ended, without playing the show again.
    EXPECT_TRUE(view->rewardCard->IsActive() && view->continueButton->IsInteractable()) << "he sees what he has won";
    EXPECT_FALSE(HasChest());
}

TEST_F(LuckyBoxOpenPageTest, AShowThatBreaksOffEndsWithThePrize)
{
    ASSERT_NO_FATAL_FAILURE(OpenWith({2}));
    TapUntilReady();
    int settled = 0;
    const Subscription listening = show->RewardSettled.Subscribe([&] {
        // Only the first time, so that the event can be raised again while the page recovers.
        if (++settled == 1)
            throw std::runtime_error("a spark too many");
    });
    TapChest();
    Step(3);
    EXPECT_TRUE(view->continueButton->IsActive() && view->continueButton->IsInteractable());
    EXPECT_EQ(view->rewardCard->opacity(), 1);
    EXPECT_EQ(Whiteout(), 0);
}

TEST_F(LuckyBoxOpenPageTest, ItFitsEveryPhone)
{
    ASSERT_NO_FATAL_FAILURE(OpenWith({1, 3}));
    WaitForDrawings();
    TapUntilReady();
    Save("luckybox-ready");
    SaveShortAndLong("luckybox-ready");
    TapChest();
    Step(4);
    Save("luckybox-prize");
    SaveShortAndLong("luckybox-prize");
    // The button's lower edge, in the scene, must lie above the bottom of the window.
    EXPECT_LT(view->continueButton->mapToScene({0, view->continueButton->height()}).y(), stage.window.height());
}

TEST_F(LuckyBoxOpenPageTest, APrizeOutOfSightSendsItsGainFromTheMiddleOfAll)
{
    server.Add(1, {}, {.Coin = 30, .Money = 300, .Token = 5, .Energy = 2, .StaminaPoint = 1, .HealthPoint = 1});
    Open();
    // Fills the card directly, with no taps and no claim, so the test must also make it visible by
    // hand.
    view->ShowReward(server.boxes.front().Reward);
    view->rewardCard->setOpacity(1);
    Pass(0.1);
    // A coin in sight is its own source. Health is out of sight in the list, so its gain starts
    // from the list as a whole.
    EXPECT_NE(view->RewardSourceOf(CurrencyKey::Coin), view->rewardScroll);
    EXPECT_EQ(view->RewardSourceOf(CurrencyKey::Health), view->rewardScroll);
    EXPECT_DOUBLE_EQ(view->rewardCard->width(), 906);
    view->ShowReward(prize);
    EXPECT_EQ(view->RewardSourceOf(CurrencyKey::Health), view->rewardScroll) << "it is not in this prize";
}
