/*
 * Follows a lucky box from the calendar of the third day to the money it pays. The test joins,
 * moves the server's clock on, signs in afresh and claims the day's present, whose chest opens its
 * page unasked. It then backs out, restarts with a damaged box list, and expects the same chest
 * again, which it taps open. The box and the balance are read before the restart, because the taps
 * and the final sum are measured against them.
 */
#include "tests/startup/journeys/Player.h"
#include "ui/luckybox/LuckyBoxOpenPageView.h"

TEST(LuckyBoxJourneyTest, TheThirdDaysPresentIsAChestThatOpensByItself)
{
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "luckybox"};
    player.JoinsAsGuest();
    // Two days in milliseconds, 172,800,000. Joining was day one, so the calendar now stands at
    // day three, which is Rows()[2].
    player.SwitchServer("clock", {{"offsetMs", 2 * 24 * 3600 * 1000}});
    player.Leave();
    { // His session has run out by the server's clock, not by his phone's.
        // Done between Leave and Launch, so the next launch finds no session and has to sign in.
        // The braces end both objects before that launch.
        FilePreferences remembered(player.install.filePath("preferences.json"));
        SessionStore(remembered).Clear();
    }
    player.Launch();
    auto* calendar = player.Sees<DailyLoginPopupView>();
    ASSERT_TRUE(calendar);
    ASSERT_TRUE(player.Waits([&] { return calendar->Rows().size() == 7 && calendar->Rows()[2]->IsCurrent(); }));
    player.TakesPicture("calendar");
    player.Taps(calendar->Rows()[2]->freeCell->claimButton);

    auto* page = player.Sees<LuckyBoxOpenPageView>();
    ASSERT_TRUE(page);
    ASSERT_TRUE(player.SeesNo<DailyLoginPopupView>());
    const std::vector<LuckyBoxModel> boxes = player.Get<LuckyBoxService>().Unopened();
    ASSERT_EQ(boxes.size(), 1U);
    // Reads the balance at each call, and counts a missing one as 0.
    const auto money = [&player] {
        const CurrencyAmount* balance = player.Get<ICurrencySource>().Current()->TryGet("money");
        return balance ? balance->Value : 0;
    };
    const qint64 before = money();
    QTest::qWait(1200); // The chest has landed.
    player.TakesPicture("chest");

    // He has no time for it now. It is still there when he plays again, even if the first answer cannot be read.
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<LuckyBoxOpenPageView>());
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    QTest::qWait(1500);
    // The menu has had its 1.5 seconds by now, so a brief look is enough to tell that the chest he
    // put off does not push itself forward again.
    ASSERT_TRUE(player.SeesNo<LuckyBoxOpenPageView>(0.1));
    player.SwitchServer("next", {{"procedure", "lucky_box_list"}, {"damaged", true}});
    player.Leave();
    player.Launch();
    page = player.Sees<LuckyBoxOpenPageView>();
    ASSERT_TRUE(page);
    QTest::qWait(1200);
    // One tap for each entry of TapLevels, with time for its animation. With three entries, the
    // third tap brings the ready text and the fourth opens the box.
    for (std::size_t tap = 0; tap < boxes.front().TapLevels.size(); ++tap)
    {
        player.Taps(page->tapArea);
        QTest::qWait(900);
        player.TakesPicture(QStringLiteral("tap-%1").arg(tap + 1));
    }
    EXPECT_TRUE(page->readyText->IsActive());
    player.Taps(page->tapArea);
    ASSERT_TRUE(player.Waits([&] { return page->continueButton->IsActive(); }));
    QTest::qWait(700);
    player.TakesPicture("prize");
    // The reward may hold no money; then the balance must stay as it was.
    EXPECT_TRUE(player.Waits([&] { return money() == before + boxes.front().Reward->Money.value_or(0); }));
    player.Taps(page->continueButton);
    EXPECT_TRUE(player.SeesNo<LuckyBoxOpenPageView>());
    EXPECT_TRUE(player.Sees<MainMenuPageView>());
    QTest::qWait(1500);
    player.TakesPicture("menu");
    // The box is used up, so the menu must not open it a second time.
    EXPECT_TRUE(player.SeesNo<LuckyBoxOpenPageView>(0.1));
}
