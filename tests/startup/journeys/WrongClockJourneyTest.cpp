/*
 * Starts the game twice against a running server, moving its wall clock 31 days forward and then
 * 31 days back, and expects the main menu with a positive balance and a league opponent each time.
 */
#include "tests/startup/journeys/Wanderer.h"
#include "ui/currency/CurrencySection.h"
#include "ui/mainmenu/play/LeagueSections.h"

TEST(WrongClockTest, APhoneWhoseDateIsAMonthOffShowsItsClubAllTheSame)
{
    ServerProcess server{TOLVAR_SERVER};
    Wanderer player{server.Url(), "wrong-clock"};
    player.BeginsInLeague();
    constexpr qint64 month = 31ll * 86400 * 1000;
    for (const qint64 error : {month, -month})
    {
        SCOPED_TRACE(error > 0 ? "ahead" : "behind");
        player.Leave();
        player.Launch();
        // Moved only after Launch and before the first wait, so all that is awaited below runs on
        // the shifted time.
        FrameLoop::Current().SetWallTime(FrameLoop::Current().WallTimeMs() + error);
        ASSERT_TRUE(player.Waits([&] { return Player::Find<MainMenuPageView>(player.window->Canvas()); }, 40));
        ASSERT_TRUE(player.SeesNo<SplashPageView>(40));
        // Both views are looked up afresh at each poll.
        EXPECT_TRUE(player.Waits([&] {
            const auto* balance = Player::Find<CurrencySectionView>(player.window->Canvas());
            const auto* league = Player::Find<ActiveLeagueSectionView>(player.window->Canvas());
            return balance && balance->DisplayedValue() > 0 && league && league->OpponentPower() > 0;
        }));
        player.TakesPicture(error > 0 ? "ahead" : "behind");
    }
}
