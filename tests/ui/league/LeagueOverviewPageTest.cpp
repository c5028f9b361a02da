/*
 * Builds a whole league on the fake server and checks what the overview page makes of it: the
 * table, the fixtures, the slide after a match, the buttons for leaving or going on, and the
 * prizes. SetLeague writes table, fixtures and status together, so a test calls it before it opens
 * the page, and OpenPage chooses how the page is entered. Ranks and UserRow then read the rows
 * back from their places on the screen. The last test checks, without a stage, how the player's
 * club is recognised by name and logo.
 */
#include "ui/league/overview/LeagueOverviewPage.h"
#include "tests/ui/league/LeagueStage.h"
#include "ui/league/prize/LeaguePrizePopup.h"
#include "ui/league/result/LeagueResultPage.h"

namespace {
const char* const names[] = {"ستارهٔ شمال",
                             "یاران باد",
                             "دریای جنوب",
                             "فولادگران اصفهان و چهارمحال",
                             "آذرخش تبریز",
                             "نفت‌گران خلیج",
                             "صخره‌های البرز",
                             "کاروان یزد"};

// Knows a single logo, number 2, and answers at once.
struct Logos : ILogoApi
{
    Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken) override
    {
        return Done(Result<std::vector<LogoItem>>::Ok({{2, ":/club/logos/2.svg"}}));
    }
};

struct LeagueOverviewTest : testing::Test, LeagueStage
{
    LeagueOverviewTest()
    {
        // Bound under its base type, while the tests keep the updater and rename the club through
        // it.
        world.container.Instance<ClubProfileState>(club);
        world.container.Instance(logos);
        SetLeague(16, 5);
    }
    /// The player's club stands at `userRank`.
    void SetLeague(int teams, int userRank, LeagueStatus status = LeagueStatus::Active)
    {
        server.table = {};
        for (int rank = teams; rank >= 1; --rank) // The server may write them in any order.
        {
            RankedTeam team;
            // The key marks the player's club. Names cannot, as they repeat after eight ranks:
            // ranks 1 and 9 are called the same.
            team.TeamKey = rank == userRank ? UserTeamKey : QString::number(rank);
            team.Name = rank == userRank ? QStringLiteral("باشگاه قدیم") : QString::fromUtf8(names[rank % 8]);
            team.LogoUrl = QStringLiteral(":/club/logos/%1.svg").arg(rank % 9 + 1);
            team.Played = 12;
            team.Gf = 40 - 3 * rank;
            team.Ga = 10 + rank;
            team.Points = 36 - 2 * rank;
            team.Rank = rank;
            team.SeasonId = 7;
            server.table.Standings.push_back(team);
        }
        // The rows were added from the last rank to the first, so rank r stands at index teams -
        // r: rank 5 of 16 is at index 11. Clamping keeps the index inside the table, so rank 9 of
        // 3 takes the row of rank 3, at index 0.
        const RankedTeam user = server.table.Standings[std::size_t(teams - std::clamp(userRank, 1, teams))];
        for (int week = 1; week <= 30; ++week)
        {
            // Weeks 1 to 17 have been played and 18, the current week, is the next match. Goals
            // are set for played weeks alone.
            UserFixture fixture{week, week < 18 ? FixtureStatus::Played : FixtureStatus::Scheduled};
            FixtureSide own{user.Name, user.LogoUrl}, other{QString::fromUtf8(names[week % 8]), ":/club/logos/3.svg"};
            if (week < 18)
            {
                // The remainders vary the results: week 3 ends 3 to 0 for the player's club, week
                // 4 ends 0 to 1.
                own.Goals = week % 4;
                other.Goals = week % 3;
            }
            (week % 2 ? fixture.Home : fixture.Away) = own;
            (week % 2 ? fixture.Away : fixture.Home) = other;
            server.table.UserFixtures.push_back(fixture);
        }
        ActiveLeagueStatus league;
        league.LeagueName = QStringLiteral("لیگ نقره‌ای");
        league.WhiteIconUrl = ":/icons/laurel.svg";
        league.Status = status;
        league.CurrentWeek = 18;
        league.TotalWeeks = 30;
        league.TeamCount = teams;
        league.UserRow = user;
        // Ranks without an entry of their own, here from 3 down, get the default prize.
        league.RewardSpec = {
            {"1",
             ParseJson(QByteArray(R"({"coin":800,"money":120000,"token":10,"luckyBoxes":[{"level":4,"count":1}]})"))
                 .get<RewardBucket>()},
            {"2", ParseJson(QByteArray(R"({"coin":400,"money":60000})")).get<RewardBucket>()},
            {"default", ParseJson(QByteArray(R"({"money":5000})")).get<RewardBucket>()}};
        server.status = league;
        Load();
    }
    // With `previousRank` and `afterMatch` the table first stands as it did before the match.
    // `seconds` is the stage time that passes on opening; a short one lets a test look before the
    // slide begins.
    LeagueOverviewPageView* OpenPage(std::optional<int> previousRank = {}, bool scrolls = false,
                                     bool afterMatch = false, double seconds = 0.6)
    {
        return Open<LeagueOverviewPageView>(
            std::make_shared<LeagueOverviewPageDataModel>(previousRank, scrolls, afterMatch), seconds);
    }
    /// The ranks as they are read from top to bottom, the player's in brackets.
    static QString Ranks(const LeagueOverviewPageView* page)
    {
        // The map sorts the rows by their y, whatever order the items were created in. Two rows at
        // the same height would leave one entry, so a rank would be missing from the text.
        std::map<double, QString> byPlace;
        for (QQuickItem* item : page->standingsContainer->childItems())
            if (auto* row = qobject_cast<RankElement*>(item); row && row->IsActive())
                byPlace[row->y()] = row->myRow->IsActive() ? '[' + row->rankTxt->Text() + ']' : row->rankTxt->Text();
        QStringList ranks;
        for (const auto& [place, rank] : byPlace)
            ranks << rank;
        return ranks.join(' ');
    }
    // Null when no active row is marked as the player's. The tests use the result unchecked, so
    // their league must contain the player's club.
    static RankElement* UserRow(const LeagueOverviewPageView* page)
    {
        for (QQuickItem* item : page->standingsContainer->childItems())
            if (auto* row = qobject_cast<RankElement*>(item); row && row->IsActive() && row->myRow->IsActive())
                return row;
        return nullptr;
    }

    // The logo service is built from the two members above it, so this order of declaration has to
    // stay.
    ClubProfileStateUpdater club;
    Logos logosApi;
    LogoService logos{logosApi, world.logger, club};
};
}

TEST_F(LeagueOverviewTest, TheTableStandsInOrderWithThePlayersClubAsItIsCalledNow)
{
    // The server's table still carries another name. The page must show the one from the club's
    // state, and follow it when it changes while the page is open.
    club.SetClubName(QStringLiteral("یاران باد"));
    LeagueOverviewPageView* page = OpenPage({}, true);
    ASSERT_TRUE(page);
    EXPECT_EQ(Ranks(page), "1 2 3 4 [5] 6 7 8 9 10 11 12 13 14 15 16");
    EXPECT_TRUE(page->spacer->IsActive());
    EXPECT_EQ(UserRow(page)->nameTxt->Text(), QStringLiteral("یاران باد"));
    club.SetClubName(QStringLiteral("طوفان"));
    EXPECT_EQ(UserRow(page)->nameTxt->Text(), QStringLiteral("طوفان"));
    Save("league-standings-21-9");
    Tap(page->fixturesTabButton);
    Pass(0.8);
    EXPECT_GT(page->fixturesScroll->Position().y(), 100); // at the next match
    Save("league-fixtures-21-9");

    SetWindow({900, 1600});
    SetLeague(16, 14);
    // The menu is opened in between, so that the page is left before it is opened with other data.
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    page = OpenPage({}, true, false, 1.2);
    EXPECT_GT(page->standingsScroll->Position().y(), 100); // at the player's row
    Save("league-standings-16-9");

    // Rank 9 does not exist among three clubs, so no row is in brackets; a table this short also
    // goes without the spacer.
    SetLeague(3, 9);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    page = OpenPage();
    EXPECT_EQ(Ranks(page), "1 2 3");
    EXPECT_FALSE(page->spacer->IsActive());
}

TEST_F(LeagueOverviewTest, AfterAMatchThePlayersRowSlidesToItsNewPlace)
{
    SetWindow({900, 1600});
    SetLeague(16, 3);
    // The player rose from 6 to 3. A tenth of a second after opening, the old order must still
    // stand.
    LeagueOverviewPageView* page = OpenPage(6, false, true, 0.1);
    ASSERT_TRUE(page);
    // As it was before the match.
    EXPECT_EQ(Ranks(page), "1 2 3 4 5 [6] 7 8 9 10 11 12 13 14 15 16");
    const double before = UserRow(page)->y();
    Pass(0.4);
    // Half a second after opening the row still rests; at 0.95 seconds it is on its way up, and a
    // smaller y is higher. By 1.75 seconds it has arrived.
    EXPECT_DOUBLE_EQ(UserRow(page)->y(), before);
    Pass(0.45);
    EXPECT_LT(UserRow(page)->y(), before);
    Save("league-slide-16-9");
    Pass(0.8);
    EXPECT_EQ(Ranks(page), "1 2 [3] 4 5 6 7 8 9 10 11 12 13 14 15 16");
    EXPECT_FALSE(page->leaveButton->IsActive());

    // Out of sight at first: the list goes along.
    SetLeague(16, 1);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    // A previous rank of 99 lies beyond the 16 clubs, and the row must still start inside the list
    // and travel to the top.
    page = OpenPage(99, false, true, 0.1);
    for (int frame = 0; frame < 130; ++frame)
    {
        Pass(1.0 / 60);
        // The row's y is measured in the scrolled content, so the scroll position is taken off to
        // get its place in the visible list. One pixel of tolerance is left at either edge, and
        // 130 frames cover a little over two seconds.
        const double top = UserRow(page)->y() - page->standingsScroll->Position().y();
        ASSERT_TRUE(top > -1 && top + UserRow(page)->height() < page->standingsScroll->height() + 1) << frame;
    }
    EXPECT_TRUE(Ranks(page).startsWith("[1] 2 3 4"));
}

TEST_F(LeagueOverviewTest, ASeasonThatIsOverLeadsOnButNotRightAfterTheLastMatch)
{
    // One digit for each button, in the order back, continue, leave: "101" offers back and leave,
    // "010" just continue.
    const auto shown = [](const LeagueOverviewPageView* page) {
        return QStringLiteral("%1%2%3")
            .arg(page->backButton->IsActive())
            .arg(page->continueButton->IsActive())
            .arg(page->leaveButton->IsActive());
    };
    // The league has ended since it was read, and the server is slow to say so.
    server.status->Status = LeagueStatus::Finished;
    // While the status cannot be read, the page goes on with the league as it knew it. Once the
    // error is gone the same open page must find out by itself that the season is over.
    server.errors["status"] = GameServerError("common.internal", "INTERNAL", "");
    payments.facts.Outdate({Fact::League});
    const LeagueOverviewPageView* early = OpenPage();
    EXPECT_EQ(shown(early), "101");
    server.errors.clear();
    Pass(4);
    EXPECT_EQ(shown(early), "010");
    SetLeague(16, 1, LeagueStatus::Finished);
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    // Right after a match the finished season offers back alone; opened in the ordinary way, the
    // same league offers continue.
    EXPECT_EQ(shown(OpenPage({}, false, true)), "100");
    Open<MainMenuPageView>(std::make_shared<MainMenuPageDataModel>());
    LeagueOverviewPageView* page = OpenPage();
    EXPECT_EQ(shown(page), "010");
    Save("league-finished-21-9");
}

TEST_F(LeagueOverviewTest, LeavingTakesAQuestionAndTheServersWord)
{
    LeagueOverviewPageView* page = OpenPage();
    // Takes the button as a pointer to member, because the popup that holds it does not exist
    // before the tap on leave. The button with the name no is the one that leaves; yes stays.
    const auto answer = [this, page](ButtonElement* ConfirmPopupView::*button) {
        Tap(page->leaveButton);
        Pass(0.8);
        auto* question = Find<ConfirmPopupView>();
        ASSERT_TRUE(question);
        Save("league-leave");
        Tap(question->*button);
        Pass(0.8);
    };
    answer(&ConfirmPopupView::yesButton); // "never mind"
    EXPECT_FALSE(server.calls.contains("leave"));
    // A refusal must show a toast and keep the player on the page, though the request was sent.
    server.errors["leave"] = GameServerError("leagues.match_running", "CONFLICT", "");
    answer(&ConfirmPopupView::noButton);
    EXPECT_TRUE(server.calls.contains("leave"));
    EXPECT_TRUE(Find<ToastPopupView>());
    EXPECT_TRUE(menuOpenings.empty());
    server.errors.clear();
    Pass(4);
    answer(&ConfirmPopupView::noButton);
    EXPECT_EQ(menuOpenings.size(), 1u);
    EXPECT_EQ(leagues.State(), LeagueDisplayState::NoLeague);
}

TEST_F(LeagueOverviewTest, EveryRankHasItsPrize)
{
    SetWindow({900, 1600});
    LeagueOverviewPageView* page = OpenPage();
    Tap(page->prizeButton);
    Pass(0.8);
    auto* popup = Find<LeaguePrizePopupView>();
    ASSERT_TRUE(popup);
    // One row for each of the 16 ranks, although the reward spec has just two ranks and a default.
    EXPECT_EQ(popup->prizeContainer->childItems().size(), 16);
    Save("league-prizes-16-9");
    Tap(popup->backButton);
    Pass(0.8);
    EXPECT_FALSE(Find<LeaguePrizePopupView>());
}

TEST(UserIdentityTest, TheClubIsKnownByItsOldNameAndLogo)
{
    // Both name and logo must match before the new ones are shown; one alone leaves the side as it
    // is. Where no old logo is known, the name is enough, and with no new logo either, the side
    // keeps its own: "new any.png clubLogos". An empty name matches nobody.
    const UserIdentityOverride identity{"old", "old.png", "new", "new.png"};
    const struct
    {
        FixtureSide side;
        UserIdentityOverride identity;
        const char* shown;
    } cases[] = {
        {{"old", "old.png"}, identity, "new new.png logos"},
        {{"old", "other.png"}, identity, "old other.png clubLogos"},
        {{"other", "old.png"}, identity, "other old.png clubLogos"},
        {{"old", "any.png"}, {"old", "", "new", ""}, "new any.png clubLogos"},
        {{"", ""}, {"", "", "new", "new.png"}, "  clubLogos"},
    };
    // Joined by spaces, so an empty name and an empty logo leave the two spaces at the front of
    // the last expected text.
    for (const auto& [side, who, shown] : cases)
        EXPECT_EQ(QStringList({who.NameFor(side), who.LogoUrlFor(side), who.LogoCategoryFor(side)}).join(' '), shown);
}
