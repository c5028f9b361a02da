/*
 * Plays the game on an unreliable connection, once for each kind of trouble, and compares what the
 * game believes with what the server holds. The fixture starts a server, puts a delaying line next
 * to it and sends a wandering player through one or the other. A test calls Begins to bring the
 * trouble on, lets the player tap about, and calls Ends before the ledger is compared, because
 * that comparison needs a working server. The last test has no trouble in it: it walks back from
 * the screens with the back key alone.
 */
#include "tests/startup/journeys/Doors.h"
#include "tests/support/LateLine.h"

namespace {
// The values are used as numbers, as an index into the names and as a remainder when the screens
// are shared out. They therefore have to run from 0 without gaps, in the same order as allTroubles
// and the list in NameOf.
enum class Trouble
{
    ServerDies,
    AnswersLost,
    AnswersDamaged,
    AnswersLate,
    RequestsLate,
    GameEnds,
};
constexpr Trouble allTroubles[] = {Trouble::ServerDies,  Trouble::AnswersLost,  Trouble::AnswersDamaged,
                                   Trouble::AnswersLate, Trouble::RequestsLate, Trouble::GameEnds};
const char* NameOf(Trouble trouble)
{
    // Indexed by the enum's value, so a new trouble needs its name at the same place here. The
    // name also ends up in the name of the test and of the player.
    constexpr const char* names[] = {"ServerDies",  "AnswersLost",  "AnswersDamaged",
                                     "AnswersLate", "RequestsLate", "GameEnds"};
    return names[int(trouble)];
}

/// Somebody who has played for a while and wanders through the game, on a line that cannot be trusted.
struct BadLineTest : testing::TestWithParam<Trouble>
{
    // Brings the player to where he has something to lose: an account, a league and a played
    // match. The rules are set before the match, and he comes back at the end so that the screens
    // are met by a freshly started game. Callers wrap this in ASSERT_NO_FATAL_FAILURE, since a
    // fatal failure in here would otherwise not stop them.
    void Settles()
    {
        player.JoinsAsGuest();
        SetsRules();
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        player.PlaysMatch();
        player.ComesBack();
    }
    void SetsRules() { player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}}); }

    // Brings on exactly one trouble. GameEnds matches no branch, because the tests end the game
    // themselves, at moments of their own choosing. For the troubles with answers one value is set
    // and the other two are 0, so AnswersLost sends lost 70, damaged 0 and late 0.
    void Begins(Trouble trouble)
    {
        if (trouble == Trouble::ServerDies)
            server.Kill();
        else if (trouble == Trouble::RequestsLate)
            line.Delays(70, 30'000);
        else if (trouble != Trouble::GameEnds)
            player.SwitchServer("line", {{"lost", trouble == Trouble::AnswersLost ? 70 : 0},
                                         {"damaged", trouble == Trouble::AnswersDamaged ? 50 : 0},
                                         {"late", trouble == Trouble::AnswersLate ? 90 : 0},
                                         {"delayMs", 2500},
                                         {"seed", player.seed}});
    }
    // Undoes what Begins did for the same trouble, so both must be given the same value. The
    // server is started on its old port, as the player keeps the address he was given at the
    // beginning.
    void Ends(Trouble trouble)
    {
        if (trouble == Trouble::ServerDies)
            server.Start(TOLVAR_SERVER, port);
        else if (trouble == Trouble::RequestsLate)
            line.Clears();
        else if (trouble != Trouble::GameEnds)
            player.SwitchServer("line", Json::object());
        // Comes after the line is whole again, since the rules themselves travel to the server. A
        // server that has just been started anew gets them this way too.
        SetsRules();
        EXPECT_EQ(line.unwanted, 0) << "the server was asked for what the game had given up";
    }

    ServerProcess server{TOLVAR_SERVER};
    // Members are built in the order they are declared: the port is read from the running server,
    // and the line and the player need it after that. Moving one of them up would have it read a
    // value that is not there yet.
    const quint16 port = server.port;
    LateLine line{port};
    // Only for RequestsLate does he talk through the line; otherwise he reaches the server
    // directly. The trouble is part of his name, which keeps the players of the different runs
    // apart.
    Wanderer player{GetParam() == Trouble::RequestsLate ? line.Url() : server.Url(),
                    QStringLiteral("bad-line-") + NameOf(GetParam())};
    Doors doors{player};
};
INSTANTIATE_TEST_SUITE_P(Each, BadLineTest, testing::ValuesIn(allTroubles),
                         [](const auto& info) { return std::string(NameOf(info.param)); });
}

TEST_P(BadLineTest, ANewPlayerFoundsOneClub)
{
    player.Launch();
    ASSERT_TRUE(player.Player::Sees<AccountLoginPageView>());
    Begins(GetParam());
    QElapsedTimer timer;
    timer.start();
    const auto isThere = [&] { return Player::Find<MainMenuPageView>(player.window->Canvas()) != nullptr; };
    bool isTrouble = true;
    // The first 6 seconds or so are spent in trouble and the rest of the 90 on a good line, in
    // passes of at least 400 ms. Reaching the main menu ends the loop at once, even while the
    // trouble lasts.
    for (; !isThere() && timer.elapsed() < 90'000; QTest::qWait(400))
    {
        if (isTrouble && timer.elapsed() > 6000)
        {
            Ends(GetParam());
            isTrouble = false;
        }
        // About every fourth pass ends the game and starts it again, wherever he is in founding
        // his club. The views are looked up anew below, because those of the game before are gone.
        if (GetParam() == Trouble::GameEnds && player.chance.Chance(0.25))
        {
            player.Leave();
            player.Launch();
        }
        if (auto* login = Player::Find<AccountLoginPageView>(player.window->Canvas()))
            player.Taps(login->guestButton);
        auto* contract = Player::Find<ContractPageView>(player.window->Canvas());
        // The form is filled in only while the name is empty. Once something stands there he just
        // taps around, which may send it off or close what lies over it.
        if (contract && contract->clubNameInp->Text().isEmpty())
            player.FoundsClub(QStringLiteral("آرش نیک"), QStringLiteral("یاران باد"));
        else
            player.TapsSomething(); // Whatever stands in his way.
    }
    // If the menu came within the first 6 seconds, the loop has not called Ends, and the checks
    // below would still run in trouble.
    if (isTrouble) // He was lucky.
        Ends(GetParam());
    ASSERT_TRUE(isThere()) << qPrintable(player.Screens().join('+'));
    ASSERT_TRUE(player.SeesNo<SplashPageView>(40));
    ASSERT_TRUE(player.GoesHome());
    player.ledger.AgreesWithServer();
    // Asks the server itself, so a name that only the game believes in would not pass.
    EXPECT_EQ(player.ledger.AsksServer("player_get_club_profile").at("clubName").get<QString>(),
              QStringLiteral("یاران باد"));
}

TEST_P(BadLineTest, EveryScreenCanBeLeftAndNothingIsLost)
{
    ASSERT_NO_FATAL_FAILURE(Settles());
    const std::vector<Doors::Door> all = doors.All();
    // A screen counts as known if it has a door or is listed as reached elsewhere. A newly
    // registered screen fails here until one of the two is added.
    const auto isKnown = [&all](const QString& address) {
        return Doors::Elsewhere.contains(address) || std::ranges::count(all, address, &Doors::Door::address);
    };
    for (const QString& address : player.Get<ScreenRegistry>().Addresses())
        EXPECT_TRUE(isKnown(address)) << qPrintable(address) << " has no door here";

    const QString only = qEnvironmentVariable("TOLVAR_SCREEN");
    for (std::size_t i = 0; i < all.size(); ++i)
    {
        const Doors::Door& door = all[i];
        // Each screen meets one trouble, and no match is played, unless there is time for everything.
        const bool isMine =
            IsThorough() || (i % std::size(allTroubles) == std::size_t(GetParam()) && !door.isPartOfMatch);
        // A screen named in the environment is taken under every trouble, even if it is part of a
        // match. Without one the share decides: with six troubles, door 8 gives 8 % 6 = 2 and is
        // visited under AnswersDamaged alone.
        if (only.isEmpty() ? !isMine : only != door.address)
            continue;
        SCOPED_TRACE(door.address.toStdString());
        QElapsedTimer timer;
        timer.start();
        // The game ends right there, and once more after he has tapped around.
        for (int visits = GetParam() == Trouble::GameEnds ? 2 : 1; visits > 0; --visits)
        {
            // A chest that he has won opens by itself, and may come in between.
            bool isThere = false;
            // If something else came in between, he goes home and opens the door again, up to
            // three times. The lambda reads the address anew on each look, and the first success
            // ends the loop.
            for (int tries = 0; tries < 3 && !isThere; ++tries)
            {
                ASSERT_TRUE(player.GoesHome());
                ASSERT_NO_FATAL_FAILURE(door.open());
                isThere = player.Waits([&] { return player.Sees(door.address); });
            }
            EXPECT_TRUE(isThere) << qPrintable(player.Screens().join('+'));
            QTest::qWait(300);
            if (visits > 1)
                ASSERT_NO_FATAL_FAILURE(player.ComesBack());
        }
        // The report of a failure should tell only what he did on this screen, not on those before
        // it.
        player.way.clear();
        Begins(GetParam());
        for (int taps = IsThorough() ? 10 : 3; taps > 0; --taps)
            player.TapsSomething();
        if (GetParam() == Trouble::GameEnds)
            ASSERT_NO_FATAL_FAILURE(player.ComesBack());
        Ends(GetParam());
        const QString way = player.way.join('\n');
        player.GoesHome(120);
        if (door.address.endsWith("Selection")) // Here there is no contract on which he could sign what he has chosen.
            player.Get<FreshFacts>().Outdate({Fact::Profile});
        player.ledger.AgreesWithServer();
        // The checks above mostly note a failure and go on. Stopping here keeps the trouble of one
        // screen from being blamed on the next.
        if (HasFailure())
            FAIL() << "after\n" << qPrintable(way) << "\n" << qPrintable(player.way.join('\n'));
        std::printf("%-28s %4.1f s\n", qPrintable(door.address), double(timer.elapsed()) / 1000);
        std::fflush(stdout);
    }
}

TEST(BackKeyTest, LeadsHomeFromEveryScreen)
{
    ServerProcess server{TOLVAR_SERVER};
    Wanderer player{server.Url(), "back-key"};
    Doors doors{player};
    player.BeginsInLeague();
    QStringList stayed;
    for (const Doors::Door& door : doors.All())
    {
        if (door.isPartOfMatch)
            continue;
        ASSERT_NO_FATAL_FAILURE(doors.GoesTo(door));
        QTest::qWait(700);
        // Up to five presses, with at most 0.8 seconds after each to arrive, because a screen may
        // lie several steps from home. One that is still not home afterwards is noted by its
        // address, and the list is compared as a whole, order included.
        for (int presses = 0; presses < 5 && !player.IsHome(); ++presses)
        {
            player.PressesBack();
            player.Waits([&] { return player.IsHome(); }, 0.8);
        }
        if (!player.IsHome())
            stayed << door.address;
    }
    // There he takes first what he has won.
    EXPECT_EQ(stayed.join(' ').toStdString(), "Page/LeagueResult Page/PackOpening Page/PackWalkout");
}
