#include "tests/startup/journeys/DoorTrial.h"
#include "ui/adverts/TestAdvert.h"

namespace {
struct SeasonTest : testing::Test
{
    void Begins(const QString& pictures)
    {
        player.diary.SetFolder(pictures);
        player.FoundsClub();
        player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}});
    }

    ServerProcess server{TOLVAR_SERVER};
    SeasonPlayer player{server, "season"};
};
}

TEST_F(SeasonTest, AFirstDay)
{
    Begins(QStringLiteral(TOLVAR_PICTURES "/season"));
    player.JoinsLeague();
    player.TendsSquad();
    player.BuysPack();
    EXPECT_TRUE(player.PlaysNextFixture(SeasonPlayer::Manner::Skipping));
    player.TakesRewards();
    player.OpensPacks(1);
    for (const QString& address : player.Get<ScreenRegistry>().Addresses())
        if (!player.diary.HasVisited(address))
            std::printf("unseen: %s\n", qUtf8Printable(address));
}
