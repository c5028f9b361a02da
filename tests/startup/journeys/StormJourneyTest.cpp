/*
 * Plays rounds of a season while the server dies, the line stalls and clocks jump, and after each
 * round checks that game and server still agree. The player calls Befalls as he goes, which lets
 * Storm strike when its time has come. Before the comparison the hook is taken away and Storm puts
 * everything right again, so what still differs is a failure of the game. The loop ends when its
 * minutes are over or at the first failure.
 */
#include "tests/startup/journeys/Onlooker.h"
#include "tests/support/LateLine.h"

namespace {
/// All that can go wrong between a phone and a server, at any moment.
class Storm
{
public:
    // Sends the player through the line instead of straight to the server, so it has to happen
    // before he founds his club.
    Storm(ServerProcess& server, LateLine& line, SeasonPlayer& player) : server(server), line(line), player(player)
    {
        player.server = line.Url();
        clock.start();
    }

    // Needed again after each start of the server, which comes up without these switches, and
    // whenever the hours set back have changed.
    void SetsRules()
    {
        player.SwitchServer("clock", {{"offsetMs", ClockAheadMs()}});
        player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}});
        player.SwitchServer("energy", {{"value", 6}});
    }
    // Called often and mostly idle: it acts only when the clock has reached next. A dead server is
    // first revived, and nothing else happens in that strike.
    void Strikes()
    {
        if (clock.elapsed() < next)
            return;
        next = clock.elapsed() + chance.Range(2000, 12000);
        // Ends the delays of a tunnel. Faults that were switched on at the server are not taken
        // back here.
        line.Delays(0, 0);
        if (isServerDead)
            return Revives();
        // Starting from 1 leaves out case 0, the restart of the game, for stretches in which he
        // has to stay where he is.
        switch (chance.Range(EndsGames ? 0 : 1, 11))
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
        case 4: // One procedure hangs, and all others answer.
        case 5:
            line.HangsNext(chance.Range(1000, LongestMs()));
            break;
        case 6: // A tunnel.
        case 7:
            line.Delays(chance.Range(10, 100), LongestMs());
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
        // The server must live again before it can be told to switch its faults off.
        if (isServerDead)
            Revives();
        line.Clears();
        player.SwitchServer("line", Json::object());
        // The hours are zeroed before the rules are sent, so the clock that goes out is already
        // the right one.
        if (std::exchange(hoursBack, 0))
            SetsRules();
    }
    // On day 2 with 5 hours back it is 43 hours, or 154,800,000 ms. The 24LL keeps the product in
    // 64 bits, since 25 days in milliseconds no longer fit an int.
    qint64 ClockAheadMs() const { return (day * 24LL - hoursBack) * 3600 * 1000; }

    bool EndsGames = true;
    int day = 0; // on which he plays
    int deaths = 0;
    int restarts = 0;

private:
    /// Half a minute of the game's time.
    int LongestMs() const { return int(30'000 / player.Pace()); }
    void Revives()
    {
        // On the same port as before, because the line was given that port and goes on using it.
        server.Start(TOLVAR_SERVER, port);
        isServerDead = false;
        SetsRules();
    }

    ServerProcess& server;
    // Initialized from the reference above it, so the order of these two members matters.
    const quint16 port = server.port;
    LateLine& line;
    SeasonPlayer& player;
    // The same seed draws the same numbers, but what they strike still depends on timing.
    SeededRandom chance{qEnvironmentVariable("TOLVAR_SEED", "24").toULongLong()};
    QElapsedTimer clock;
    qint64 next = 0;
    bool isServerDead = false;
    int hoursBack = 0;
};

int ResidentMegabytes()
{
    QFile pages(QStringLiteral("/proc/self/statm"));
    // The second number is resident pages, counted here as 4096 bytes each: 50,000 pages give 204.
    // Where the file cannot be opened it is 0.
    return pages.open(QFile::ReadOnly) ? int(pages.readAll().split(' ').value(1).toLongLong() * 4096 / 1'000'000) : 0;
}
}

TEST(StormTest, DISABLED_SeasonsArePlayedToTheirEnd)
{
    ServerProcess server{TOLVAR_SERVER};
    SeasonPlayer player{server, "storm"};
    Ledger ledger(player);
    Onlooker onlooker(player, ledger);
    LateLine line(server.port);
    Storm storm(server, line, player);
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
        // Set anew in each round, because it is emptied before the comparison.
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
        // Every eighth match is watched, and the others are skipped through.
        const bool hasPlayed =
            player.PlaysNextFixture(round % 8 ? SeasonPlayer::Manner::Skipping : SeasonPlayer::Manner::Watching);
        unplayed = hasPlayed ? 0 : unplayed + 1;
        player.TakesRewards();
        player.BuysPack();
        player.OpensPacks(1);
        if (round % 4 == 2)
            player.ChangesClub();
        // First no new strikes, then the repairs. The other way round, a strike could undo them
        // before the comparison.
        player.Befalls = {};
        storm.Ceases();
        player.GoesHome();
        EXPECT_EQ(line.unwanted, 0) << "the server was asked for what the game had given up";
        // Taken after Ceases(), so no hours are set back and it is whole days.
        ledger.clockAheadMs = storm.ClockAheadMs();
        ledger.AgreesWithServer();
        onlooker.ComparesScreens();
        if (!player.seenEnd.isEmpty())
            onlooker.ComparesEnd(player.seenEnd);
        ends += !player.seenEnd.isEmpty();
        // Each round without a match moves him on by a day, so the fourth in a row fails after
        // three new days were of no help.
        EXPECT_LT(unplayed, 4) << "no new day brings him to a match";
        if (!hasPlayed || round % 5 == 0)
            player.ComesBackOn(++storm.day); // Men recover, and there are presents.
        std::printf("%5.1f min, day %d: %d matches (%d ends seen), %d packs, %d claims and %d more for seasons; "
                    "%d deaths of the server, %d of the game; %d requests late, %d of them dropped; %d MB\n",
                    double(timer.elapsed()) / 60'000, storm.day, player.matches, ends, player.packs, player.claims,
                    player.prizes, storm.deaths, storm.restarts, line.held.load(), line.dropped.load(),
                    ResidentMegabytes());
        std::fflush(stdout);
    }
    // A run in which he never got to a match must not pass for a good one.
    EXPECT_GT(player.matches, 0);
}
