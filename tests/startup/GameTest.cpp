/*
 * Checks a game just after its launch, with no server to answer it, and the claim that keeps a
 * second game out of a folder in use.
 */
#include "foundation/progress/StartupProgress.h"
#include "server/state/GameState.h"
#include "services/analytics/AnalyticsReporter.h"
#include "startup/SoleGame.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/LogCapture.h"

TEST(GameTest, ANewGameHasItsWholeWayBeforeItAndKeepsDebugLinesToItself)
{
    Player player("http://127.0.0.1:9", "nobody-answers");
    player.Launch();
    Game& game = player.host->Running();
    EXPECT_TRUE(player.platform.isScreenAwake);
    EXPECT_EQ(QLocale().toString(1234.5), "1234.5") << "numbers are written the same on every phone";
    EXPECT_EQ(game.Get<IStartupProgressReader>().Current().TotalSteps, 15);
    EXPECT_EQ(game.Get<IStartupProgressReader>().Current().Percent, 0);
    // Addresses are compared because both types must lead to one object; two equal ones would each
    // keep their own state.
    EXPECT_EQ(&game.Get<IAnalyticsReporter>(), &game.Get<DeferredAnalyticsReporter>());
    EXPECT_EQ(&game.Get<ClubProfileState>(), &game.Get<GameStateMain>().GetClubProfile());

    LogCapture log;
    game.Get<IRestLogger>().Debug("whispered");
    game.Get<IRestLogger>().Info("said");
    EXPECT_EQ(log.lines, QStringList{"plain [INFO] said"});
}

TEST(GameTest, AFolderServesOneGameAtATime)
{
    const QTemporaryDir folder;
    EXPECT_TRUE(ClaimFolder(QDir(folder.path())));
    // The first claim stays in force after its call has returned, so a second one fails even
    // within the same process.
    EXPECT_FALSE(ClaimFolder(QDir(folder.path())));
    EXPECT_TRUE(ClaimFolder(QDir(folder.filePath("none")))) << "where nothing can be locked, playing matters more";
}
