#include "tests/startup/journeys/Onlooker.h"

namespace {
/// All that can go wrong between a phone and a server, at any moment.
class Storm
{
public:
    Storm(ServerProcess& server, SeasonPlayer& player) : server(server), player(player) { clock.start(); }

    void SetsRules()
    {
        player.SwitchServer("clock", {{"offsetMs", ClockAheadMs()}});
        player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}});
        player.SwitchServer("energy", {{"value", 6}});
    }
    void Strikes()
    {
        if (clock.elapsed() < next)
            return;
        next = clock.elapsed() + chance.Range(2000, 12000);
        if (isServerDead)
            return Revives();
        switch (chance.Range(EndsGames ? 0 : 1, 8))
        {
        case 1:
            server.Kill();
            isServerDead = true;
            next = clock.elapsed() + chance.Range(300, 5000);
            ++deaths;
            break;
        case 0:
            player.Leave();
            player.Launch();
            ++restarts;
            break;
        case 2: // A gateway that has lost its server.
            player.SwitchServer("line", {{"failed", 100}, {"seed", chance.Range(0, 1'000'000)}});
            next = clock.elapsed() + chance.Range(1000, 6000);
            break;
        case 3: // The server's clock is set back, and later right again.
            hoursBack = hoursBack ? 0 : chance.Range(1, 30);
            SetsRules();
            break;
        default: // Good for a while, or worse.
            player.SwitchServer("line", {{"lost", chance.Range(0, 60)},
                                         {"damaged", chance.Range(0, 15)},
                                         {"late", chance.Range(0, 30)},
                                         {"failed", chance.Range(0, 20)},
                                         {"delayMs", 2000},
                                         {"seed", chance.Range(0, 1'000'000)}});
        }
    }
    void Ceases()
    {
        if (isServerDead)
            Revives();
        player.SwitchServer("line", Json::object());
        if (std::exchange(hoursBack, 0))
            SetsRules();
    }
    qint64 ClockAheadMs() const { return (day * 24LL - hoursBack) * 3600 * 1000; }

    bool EndsGames = true;
    int day = 0; // on which he plays
    int deaths = 0;
    int restarts = 0;

private:
    void Revives()
    {
        server.Start(TOLVAR_SERVER, port);
        isServerDead = false;
        SetsRules();
    }

    ServerProcess& server;
    const quint16 port = server.port;
    SeasonPlayer& player;
    SeededRandom chance{qEnvironmentVariable("TOLVAR_SEED", "24").toULongLong()};
    QElapsedTimer clock;
    qint64 next = 0;
    bool isServerDead = false;
    int hoursBack = 0;
};

int ResidentMegabytes()
{
    QFile pages(QStringLiteral("/proc/self/statm"));
    return pages.open(QFile::ReadOnly) ? int(pages.readAll().split(' ').value(1).toLongLong() * 4096 / 1'000'000) : 0;
}
}

TEST(StormTest, DISABLED_SeasonsArePlayedToTheirEnd)
{
    ServerProcess server{TOLVAR_SERVER};
    SeasonPlayer player{server, "storm"};
    Ledger ledger(player);
    Onlooker onlooker(player, ledger);
    Storm storm(server, player);
    player.diary.SetFolder(QStringLiteral(TOLVAR_PICTURES "/storm"));
    player.FoundsClub();
    storm.SetsRules();
    QElapsedTimer timer;
    timer.start();
    int unplayed = 0; // in a row
    int ends = 0;     // of matches, as he saw them and as the server has them
    const double minutes = qEnvironmentVariable("TOLVAR_MINUTES", "10").toDouble();
    for (int round = 1; timer.elapsed() < minutes * 60'000 && !testing::Test::HasFailure(); ++round)
    {
        player.Befalls = [&storm] { storm.Strikes(); };
        // A page that has no way out is noticed only by whoever stays in it.
        const bool staysIn = round % 2 == 0;
        storm.EndsGames = !staysIn;
        player.TakesSeasonsPrize();
        player.JoinsLeague();
        storm.EndsGames = false; // He would wait for the squad that he was looking at.
        if (round % 3 == 1)
            player.TendsSquad();
        storm.EndsGames = !staysIn;
        const bool hasPlayed =
            player.PlaysNextFixture(round % 8 ? SeasonPlayer::Manner::Skipping : SeasonPlayer::Manner::Watching);
        unplayed = hasPlayed ? 0 : unplayed + 1;
        player.TakesRewards();
        player.BuysPack();
        player.OpensPacks(1);
        if (round % 4 == 2)
            player.ChangesClub();
        player.Befalls = {};
        storm.Ceases();
        player.GoesHome();
        ledger.clockAheadMs = storm.ClockAheadMs();
        ledger.AgreesWithServer();
        onlooker.ComparesScreens();
        if (!player.seenEnd.isEmpty())
            onlooker.ComparesEnd(player.seenEnd);
        ends += !player.seenEnd.isEmpty();
        EXPECT_LT(unplayed, 4) << "no new day brings him to a match";
        if (!hasPlayed || round % 5 == 0)
            player.ComesBackOn(++storm.day); // Men recover, and there are presents.
        std::printf("%5.1f min, day %d: %d matches (%d ends seen), %d packs, %d claims and %d more for seasons; "
                    "%d deaths of the server, %d of the game; %d MB\n",
                    double(timer.elapsed()) / 60'000, storm.day, player.matches, ends, player.packs, player.claims,
                    player.prizes, storm.deaths, storm.restarts, ResidentMegabytes());
        std::fflush(stdout);
    }
    EXPECT_GT(player.matches, 0);
}
