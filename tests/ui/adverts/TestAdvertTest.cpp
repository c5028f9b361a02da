/*
 * Plays the test advert on a stage and checks what ShowAsync returns when the player breaks it off
 * and when he lets it finish. Open starts the advert without waiting for it, and the result
 * arrives in `isWatched` once the popup is closed.
 */
#include "ui/adverts/TestAdvert.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"

namespace {
struct TestAdvertTest : testing::Test
{
    TestAdvertTest()
    {
        ScreensInstaller::InstallBindings(screens.world.container);
        screens.ShowSomePage();
        screen.SetContainer(&screens.world.popupLayer);
    }
    /// The advert on the screen; its end goes into `isWatched`.
    TestAdvertPopupView* Open()
    {
        // The pointers are parameters and not captures: the lambda is gone after this statement,
        // while its coroutine still runs and keeps its own copies of the parameters.
        Forget([](TestAdvertScreen* screen, std::optional<bool>* isWatched) -> Task<> {
            const bool watched = co_await screen->ShowAsync();
            *isWatched = watched;
        }(&screen, &isWatched));
        screens.Pass(0.1);
        return screens.Find<TestAdvertPopupView>();
    }

    ScreenStage screens;
    TestAdvertScreen screen{screens.world.factory};
    std::optional<bool> isWatched;
};
}

TEST_F(TestAdvertTest, OnlyAnAdvertThatRanToItsEndWasWatched)
{
    TestAdvertPopupView* advert = Open();
    ASSERT_TRUE(advert);
    screens.Pass(1.5);
    EXPECT_EQ(advert->secondsText->Text(), "4");
    screens.Save("test-advert-running");
    screens.Tap(advert->closeButton);
    screens.Pass(0.1);
    EXPECT_EQ(isWatched, false);
    EXPECT_FALSE(screens.Find<TestAdvertPopupView>());

    advert = Open();
    ASSERT_TRUE(advert);
    screens.Pass(TestAdvertPopupPresenter::SECONDS);
    // This is still the result of the first advert; the second has run out but has not returned
    // yet.
    EXPECT_FALSE(isWatched.value()) << "it waits for the player";
    screens.Save("test-advert-over");
    QTest::keyClick(&screens.stage.window, Qt::Key_Escape);
    screens.Pass(0.1);
    EXPECT_EQ(isWatched, true);
    EXPECT_EQ(screens.world.factory.LivingCount(), 0);
}
