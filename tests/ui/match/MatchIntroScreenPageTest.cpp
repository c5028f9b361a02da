/*
 * Checks when the show before the second half closes and what it displays meanwhile. Open builds
 * the model with a gate, shows it as a popup and sets `isGone` once the awaited show has returned;
 * the tests then move time with LetGo and settle the gate. The page may go only when its own time
 * is over and the gate is settled, whichever comes last.
 */
#include "ui/match/intro/MatchIntroScreenPage.h"
#include "tests/ui/match/MatchPagesStage.h"

#include <gtest/gtest.h>

namespace {
struct MatchIntroScreenPageTest : testing::Test, MatchPagesStage
{
    MatchIntroScreenPageView* Open(Task<> gate, bool isUserHome = true)
    {
        // Reset for each opening, as one test shows the page twice.
        isGone = false;
        const DataModelPointer model = MatchIntroScreenPageBuilder()
                                           .SetLeagueLogo(":/icons/trophy.svg")
                                           .SetHomeTeam("یاران", ":/club/logos/2.svg", 2)
                                           .SetAwayTeam("آبی‌پوشان شمال", ":/club/logos/5.svg", 1)
                                           .SetIsUserHome(isUserHome)
                                           .SetReadyGate(gate)
                                           .Build();
        Forget([](Task<> show, bool* isGone) -> Task<> {
            co_await show;
            *isGone = true;
        }(world.popups.ShowAsync(model), &isGone));
        world.frames.Advance(0.05);
        return Find<MatchIntroScreenPageView>();
    }
    void LetGo(double seconds) { world.frames.Advance(seconds); }

    bool isGone = false;
};
}

TEST_F(MatchIntroScreenPageTest, ItIsOverWhenItsTimeIsAndTheMatchIsReady)
{
    ASSERT_TRUE(Open(Done()));
    // With a finished gate only the time counts: the show is still there after about 6.75 s and
    // gone by 7.55 s.
    LetGo(6.7);
    EXPECT_FALSE(isGone);
    LetGo(0.8);
    EXPECT_TRUE(isGone);

    CompletionSource<> gate;
    MatchIntroScreenPageView* page = Open(gate.Task());
    ASSERT_TRUE(page);
    LetGo(10);
    EXPECT_EQ(page->progressPercentTxt->Text().contains("100%"), true);
    EXPECT_EQ(page->homeGoalsTxt->Text(), "2");
    // The show has long run out and only the gate held it. The way out still takes between 0.6 s
    // and 1.2 s.
    gate.TryComplete();
    LetGo(0.6);
    EXPECT_FALSE(isGone) << "the clubs dash out first";
    LetGo(0.6);
    EXPECT_TRUE(isGone);
    EXPECT_EQ(logger.lines.count("info [MatchIntro] complete; hiding"), 2);
}

TEST_F(MatchIntroScreenPageTest, WithoutAShowTheBarAloneWaits)
{
    MatchIntroScreenPageView* page = Open(Done());
    ASSERT_TRUE(page);
    world.popups.TryCloseActive();
    LetGo(0.5);
    // Switches off the element that plays the show, on the page left from the first opening. The
    // second Open must return this same page, or the change would have no effect.
    dynamic_cast<VisualElement&>(*page->Animator()).SetActive(false);

    CompletionSource<> gate;
    ASSERT_EQ(Open(gate.Task()), page);
    LetGo(3.5);
    // About 3.55 s of some seven have passed, which puts the bar near the middle.
    EXPECT_NEAR(page->Progress(), 0.5, 0.02);
    EXPECT_EQ(page->awayGoalsTxt->Text(), "1");
    LetGo(4);
    EXPECT_EQ(page->Progress(), 1);
    EXPECT_FALSE(isGone);
    // A failed gate lets the page go just like a completed one.
    gate.TryFail(std::make_exception_ptr(std::runtime_error("no line-up")));
    LetGo(0.3);
    EXPECT_TRUE(isGone) << "nobody is kept in a show";
}

TEST_F(MatchIntroScreenPageTest, TheClubComesInUnderItsOwnName)
{
    world.container.Get<GameStateMain>().GetClubProfile().SetClubName("نام تازه");
    MatchIntroScreenPageView* page = Open(Done(), false);
    ASSERT_TRUE(page);
    // The user plays away, so the name from his club profile replaces the one given to the builder
    // on that side only.
    EXPECT_EQ(page->homeNameTxt->Text(), "یاران");
    EXPECT_EQ(page->awayNameTxt->Text(), "نام تازه");
}

TEST_F(MatchIntroScreenPageTest, ItLooksLikeAShow)
{
    PlayFirstHalf({Happens(20, "goal", 10), Happens(31, "goal")});
    // Never completed, so the page cannot close while the pictures are taken.
    const CompletionSource<> never;
    Open(never.Task());
    Pass(1.0);
    Save("second-half-charge");
    Pass(4);
    Save("second-half");
    SaveShortAndLong("second-half");
}
