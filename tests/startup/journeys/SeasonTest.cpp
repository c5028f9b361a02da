/*
 * Plays a league season through the game's own screens, with a server process behind it, and
 * checks that what the player saw agrees with what the game recorded. Each test starts with
 * Begins, which founds the club, and then gives the player his day's work, while SwitchServer
 * bends the server to the case wanted. The player's counters and his diary gather what happened on
 * the way. The closing checks read them, so they belong after the steps that are to be judged.
 */
#include "engine/assets/AssetCatalog.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/startup/journeys/DoorTrial.h"
#include "ui/mainmenu/MainMenuPageView.h"

#include <QDirIterator>
#include <QThread>

namespace {
/// A phone that has too much to do: again and again it stands still, for a thousandth of a second or for three.
class Stutter
{
public:
    Stutter()
    {
        QObject::connect(&timer, &QTimer::timeout, &timer, [this] {
            // The random value is an exponent, so short halts are far more frequent than long
            // ones: 0 gives 1 ms, 0.5 gives 54 ms, and close to 1 it is nearly 3000 ms. The sleep
            // blocks the thread of the timer, and no other event is handled there meanwhile.
            QThread::msleep(static_cast<unsigned long>(std::pow(3000, chance.Value())));
            // Started after the sleep, so that at least 20 ms remain for the game between two
            // halts.
            timer.start(chance.Range(20, 800));
        });
        timer.setSingleShot(true);
        timer.start(0);
    }

private:
    // A fixed seed repeats the same row of numbers in each run.
    SeededRandom chance{24};
    QTimer timer;
};

/// The road of a season. The short one runs with all other tests; ./season goes the long one.
struct SeasonTest : testing::Test
{
    using Manner = SeasonPlayer::Manner;

    void Begins()
    {
        // It is enough that the variable exists; its value is not looked at.
        const bool isSlow = qEnvironmentVariableIsSet("TOLVAR_STUTTER");
        // Set before the first launch, so that its pictures land there too. Width and height are
        // simply appended: 800 and 600 give "/season800600", and unset ones add nothing.
        player.diary.SetFolder(QStringLiteral(TOLVAR_PICTURES) + (isSlow ? "/stutter" : "/season") +
                               qEnvironmentVariable("TOLVAR_WIDTH") + qEnvironmentVariable("TOLVAR_HEIGHT"));
        // Before the club is founded, so that the first launch has to bear the halts as well.
        if (isSlow)
            stutter.emplace();
        player.FoundsClub();
        player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}});
    }
    /// What he does with the game when it does not let him in.
    void StandsBefore(const char* address)
    {
        player.Leave();
        player.Launch();
        EXPECT_TRUE(player.Waits([&] { return player.IsOn(address); }, 40)) << address;
        // Unlike a sleep, qWait goes on handling events, so the game keeps running meanwhile.
        QTest::qWait(1800); // The diary takes its picture.
    }
    void IsHeldUp()
    {
        // A latest build far above the game's own with a minimum of 0 only recommends the update,
        // and he can still go home. When the minimum is that high too, there is no going home,
        // hence no such call after the second popup.
        player.SwitchServer("builds", {{"minimum", 0}, {"latest", 100000}});
        StandsBefore("Popup/SoftUpdate");
        player.GoesHome();
        player.SwitchServer("builds", {{"minimum", 100000}, {"latest", 100000}});
        StandsBefore("Popup/HardUpdate");
        // Both back to 0 first, or the demand for an update would still stand when maintenance is
        // to be seen.
        player.SwitchServer("builds", {{"minimum", 0}, {"latest", 0}});
        player.SwitchServer("maintenance", {{"active", true}, {"message", "به زودی برمی‌گردیم."}});
        StandsBefore("Popup/Maintenance");
        player.SwitchServer("maintenance", {{"active", false}});
        // Kept for the restart below: the game looks for the server at the same port again, and
        // GoesHome needs it there.
        const quint16 port = server.port;
        server.Kill();
        StandsBefore("Popup/NoConnection");
        server.Start(TOLVAR_SERVER, port);
        player.GoesHome();
    }
    /// What the game prepares while it starts is what the player will want next.
    void FindsPrepared(std::initializer_list<const char*> pages)
    {
        player.ComesBack();
        for (const char* page : pages)
            EXPECT_TRUE(player.Get<PageFlow>().TryGetCached(page)) << page;
    }
    // Searches the text of the sources while the test runs, so the source folder must be at hand.
    // The bare name is enough, even within a comment.
    static bool IsCoachAsked()
    {
        for (QDirIterator files(QStringLiteral(TOLVAR_SOURCE "/ui"), {"*.h", "*.cpp"}, QDir::Files,
                                QDirIterator::Subdirectories);
             files.hasNext();)
            if (QFile file(files.next()); file.open(QFile::ReadOnly) && file.readAll().contains("IAssistantService"))
                return true;
        return false;
    }
    void TriesEveryDoor()
    {
        DoorTrial doors(player);
        const std::pair<ButtonElement * MainMenuPageView::*, const char*> tabs[] = {
            {&MainMenuPageView::playTabButton, "Tab/Play"},
            {&MainMenuPageView::clubTabButton, "Tab/Club"},
            {&MainMenuPageView::packTabButton, "Tab/Pack"},
            {&MainMenuPageView::storeTabButton, "Tab/Store"}};
        for (const auto& [button, address] : tabs)
        {
            // Used twice: first to see whether the tab opens at all, then handed over as the way
            // back to it between doors.
            const auto opens = [&] { return player.OpensTab(button, address); };
            if (opens())
                doors.GoesThrough(opens);
        }
        // ADD_FAILURE does not end the test, so one run names all the doors that failed.
        for (const QString& silent : doors.Silent())
            ADD_FAILURE() << "Nothing answers: " << qUtf8Printable(silent);
        for (const QString& trap : doors.Traps())
            ADD_FAILURE() << "No way leads out of " << qUtf8Printable(trap);
        std::printf("%d doors tried.\n", doors.Tried());
    }
    /// So many men that the next pack asks him to sell one.
    void FillsClub()
    {
        player.SwitchServer("packs", {{"code", "PKG_AD_1"}, {"count", 60}});
        // Opens packs past the screens until the server refuses one. Some of the 60 must be left
        // over then, because the test wants to open one more by taps.
        while (player.Awaits(player.Get<IPacksApi>().OpenPack("PKG_AD_1", {})).IsSuccess())
            ;
        // The game's pages took no part in those openings; after a new start they show the full
        // club.
        player.ComesBack();
    }
    /// Only the cards of a whole squad on one page have no room for that. A newcomer's red mark is known by its colour.
    void CanReadAll() const
    {
        // An entry begins with the address of its screen, therefore the prefix is enough to let
        // the two squad pages pass.
        for (const QString& text : player.diary.TooSmall())
            if (!text.startsWith("Page/SquadEditor") && !text.startsWith("Page/MatchSquad") &&
                !text.contains(": جدید ("))
                ADD_FAILURE() << "Too small to be read on " << qUtf8Printable(text);
    }
    /// Every screen is reached, or there is a reason, and it still holds.
    void LeavesNoScreenOut()
    {
        struct Reason
        {
            const char* Address;
            const char* Why;
            // Worked out anew in each run. Once it is false the test fails, even if the screen was
            // still not reached, so that an outdated excuse does not linger.
            bool Holds;
        };
        // Without the settings there is no style to compare; the check of the pointer then makes
        // the reason count as not holding.
        const auto reveal = AssetCatalog::LoadData("PackOpeningSettings");
        const Reason reasons[] = {
            {"Page/PackOpening", "packs open with the walkout", reveal && reveal->at("style") == "walkout"},
            {"Popup/Assistant", "no screen asks the coach for a hint", !IsCoachAsked()},
        };
        for (const QString& address : player.Get<ScreenRegistry>().Addresses())
        {
            // Points to the end of the array when there is no reason, and must not be dereferenced
            // before hasReason is known.
            const Reason* reason =
                std::ranges::find_if(reasons, [&](const Reason& one) { return address == QLatin1String(one.Address); });
            const bool hasReason = reason != std::end(reasons);
            if (hasReason)
                EXPECT_TRUE(reason->Holds) << reason->Address << " could be reached now: " << reason->Why << "?";
            // A visited screen must have no reason, and one not visited must have one. Whoever
            // makes an excused screen reachable has to strike its reason from the list.
            if (player.diary.HasVisited(address))
                EXPECT_FALSE(hasReason) << qUtf8Printable(address) << " is reached after all";
            else if (hasReason)
                std::printf("Nobody reaches %s: %s.\n", reason->Address, reason->Why);
            else
                ADD_FAILURE() << "Nobody reached " << qUtf8Printable(address);
        }
        std::printf("%zu screens seen, %d matches, %d packs, %d presents, %d prizes of seasons.\n",
                    player.diary.Visited().size(), player.matches, player.packs, player.claims, player.prizes);
    }

    ServerProcess server{TOLVAR_SERVER};
    // The player keeps to this server, so he is declared after it and destroyed before it.
    SeasonPlayer player{server, "season"};
    std::optional<Stutter> stutter;
};
}

TEST_F(SeasonTest, AFirstDayByTapsAlone)
{
    Begins();
    player.JoinsLeague();
    player.TendsSquad();
    player.BuysPack();
    EXPECT_TRUE(player.PlaysNextFixture(Manner::Skipping));
    player.TakesRewards();
    // Passes if he has opened a pack before or can open one now. Which operand is read first does
    // not matter: a single new pack gives 0 + 1 or 1 + 1.
    EXPECT_GE(player.packs + player.OpensPacks(1), 1);
    EXPECT_GE(player.claims, 2);
    CanReadAll();
}

/// Nothing is skipped, and in one match the referee leaves him too few men.
TEST_F(SeasonTest, DISABLED_AWatchedSeason)
{
    Begins();
    player.JoinsLeague();
    for (int day = 0; day < 14 && player.IsInSeason(); ++day)
    {
        if (day > 0)
            player.ComesBackOn(day);
        player.TendsSquad();
        for (int played = 0; played < 2 && player.IsInSeason(); ++played)
        {
            // Three matches lie behind him, so this is the fourth. The switch is set before each
            // match, which also makes the referee mild again afterwards.
            const bool isStrict = player.matches == 3;
            SCOPED_TRACE(player.matches);
            player.SwitchServer("referee", {{"strictness", isStrict ? 5 : 0}});
            // A failed try uses up one of the day's two, and the checks below are passed over, as
            // there is no new result to compare.
            if (!player.PlaysNextFixture(Manner::Watching))
                continue;
            const MatchOrchestrator& match = player.Get<MatchOrchestrator>();
            const std::optional<SecondHalfResult>& end = player.Get<MatchService>().CachedResult();
            // Ends the test when there is no result, before it is dereferenced below.
            ASSERT_TRUE(end);
            // The match counts by home and away, the result by user and opponent. If he plays away
            // and sees 2:1, own is 1 and other is 2.
            const auto [own, other] = match.UserIsHome() ? std::pair(match.HomeScore(), match.AwayScore())
                                                         : std::pair(match.AwayScore(), match.HomeScore());
            EXPECT_EQ(own, end->Result.UserGoals) << "what he saw is not what counts";
            EXPECT_EQ(other, end->Result.OppGoals);
            EXPECT_EQ(match.EndedByForfeit(), isStrict);
            for (const MatchGoal& goal : match.Goals())
                EXPECT_TRUE(goal.Scorer) << "minute " << ToMinutes(goal.Time);
        }
    }
    player.TakesSeasonsPrize();
    EXPECT_EQ(player.matches, 10);
    EXPECT_EQ(player.prizes, 1);
}

TEST_F(SeasonTest, DISABLED_AWholeSeasonAndEveryDoor)
{
    Begins();
    // The start prepares the league page for a newcomer; after he has joined, the same place is
    // taken by the overview.
    FindsPrepared({"Page/MainMenu", "Page/SellPlayers", "Page/League"});
    player.JoinsLeague();
    FindsPrepared({"Page/MainMenu", "Page/SellPlayers", "Page/LeagueOverview"});
    for (int day = 0; player.prizes == 0 && day < 14 && player.IsInSeason(); ++day)
    {
        if (day > 0)
            player.ComesBackOn(day);
        player.BuysPack(); // Then his coins are out, and he learns what he cannot pay.
        player.TendsSquad();
        // After TendsSquad, which would otherwise put his best men back in place before the
        // warning.
        if (day == 1)
            player.MisplacesMen();
        // Matches 0 and 5 are watched, those between them skipped. A fixture that can't be played
        // is no failure here; the prize at the end decides.
        for (int match = 0; match < 2; ++match)
            player.PlaysNextFixture(player.matches % 5 == 0 ? Manner::Watching : Manner::Skipping);
        player.TakesRewards();
        player.OpensPacks(4);
    }
    player.TakesSeasonsPrize();
    EXPECT_EQ(player.prizes, 1);
    player.JoinsLeague();
    EXPECT_TRUE(player.IsInSeason());
    // Comes before the last pack, so that opening it leads through the sale of a man.
    FillsClub();
    EXPECT_EQ(player.OpensPacks(1), 1);

    TriesEveryDoor();
    IsHeldUp();
    // After the doors and the hold-ups, since the screens met there count as reached too.
    LeavesNoScreenOut();
    CanReadAll();
}
