#include "tests/startup/journeys/Doors.h"
#include "tests/startup/journeys/HeapScale.h"

#include <QDirIterator>
#include <QFontDatabase>

namespace {
/// Somebody who plays for years.
struct TenSeasonsTest : testing::Test
{
    /// He has won cards on the way. A club that grows has longer lists, which would weigh as much after one season.
    void SellsWhomHeHasNoSeatFor()
    {
        player.ChoosesBestEleven();
        const auto club = player.Awaits(player.Get<IClubApi>().GetClub({}));
        ASSERT_TRUE(club.IsSuccess());
        std::vector<int> others;
        for (const SquadMember& member : club.Value().Squad)
            if (member.SquadStatus == SquadStatus::OutOfSquad)
                others.push_back(member.CardId);
        if (!others.empty())
            EXPECT_TRUE(player.Awaits(player.Get<OwnedCardService>().SellAsync(others, {})).IsSuccess());
    }
    void PlaysSeason()
    {
        ASSERT_NO_FATAL_FAILURE(SellsWhomHeHasNoSeatFor());
        const Json owned = player.ledger.AsksServer("cards_owned_list");
        for (const Json& card : owned.at("items")) // They were looked after.
            player.SwitchServer("condition",
                                {{"card", card.at("id")}, {"stamina", 100}, {"injury", 0}, {"contract", 30}});
        LeagueService& league = player.Get<LeagueService>();
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        for (player.Awaits(league.RefreshAsync({})); league.State() == LeagueDisplayState::Active;
             player.Awaits(league.RefreshAsync({})))
            ASSERT_NO_FATAL_FAILURE(player.PlaysMatch());
        EXPECT_TRUE(player.Awaits(league.ClaimRewardAsync({})).IsSuccess());
        player.Awaits(league.RefreshAsync({}));
    }
    void LooksAround()
    {
        for (const Doors::Door& door : doors.All())
        {
            // Cards that are shown join no club, and whatever is bought or won belongs to another test.
            if (door.isPartOfMatch || door.address == "Page/LuckyBoxOpen" || door.address == "Popup/TestAdvert")
                continue;
            ASSERT_NO_FATAL_FAILURE(doors.GoesTo(door));
            QTest::qWait(200);
        }
        ASSERT_TRUE(player.GoesHome());
        player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Play);
        ASSERT_TRUE(player.GoesHome()); // The chests that he has won open there by themselves.
    }
    /// Small things and pictures apart: which pictures are kept is a matter of chance, and there is an end to them.
    struct Held
    {
        double objects = 1e9; // in MB
        double pictures = 1e9;
    };
    /// Without a graphics card, letters are kept as pictures of all sizes in which a screen has ever come in or gone
    /// out: up to ten for each size of a font, which takes years to fill. With one they are drawn once, and this is not
    /// there. Whoever removes a font makes Qt forget them all.
    static void ForgetLetters()
    {
        QFontDatabase::removeApplicationFont(
            QFontDatabase::addApplicationFont(QStringLiteral(":/fonts/Vazirmatn-Regular.ttf")));
    }
    /// The least of many moments: pictures and replies are on their way all the time.
    Held Rests()
    {
        Held least;
        const auto* menu = Player::Find<MainMenuPageView>(player.window->Canvas());
        qmlEngine(menu)->collectGarbage(); // It comes when it likes.
        ForgetLetters();
        for (int moment = 0; moment < 40; ++moment)
        {
            QTest::qWait(50);
            ImageElement::ForgetDrawings();
            least.objects = std::min(least.objects, HeapScale::Objects());
            least.pictures = std::min(least.pictures, HeapScale::Pictures());
        }
        return least;
    }
    /// What the game keeps on the phone. The diary stands for the analytics services, which are elsewhere.
    qint64 StoredBytes() const
    {
        qint64 bytes = 0;
        for (QDirIterator files(player.install.path(), QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
            if (const QFileInfo file(files.next()); file.fileName() != AnalyticsDiary::FileName)
                bytes += file.size();
        return bytes;
    }
    std::map<std::string, std::size_t> AnswerSizes()
    {
        std::map<std::string, std::size_t> sizes;
        for (const char* procedure :
             {"wallet_get", "cards_owned_list", "userclub_get", "userclub_stats", "trophies_get_mine", "shop_list",
              "packs_inventory", "daily_login_get", "lucky_box_list", "leagues_list", "league_get_active",
              "league_get_table", "league_get_next_match", "player_condition_get_squad", "config_get_public",
              "player_get_club_profile", "notifications_get_schedule"})
            sizes[procedure] = WriteJson(player.ledger.AsksServer(procedure)).size();
        return sizes;
    }

    ServerProcess server{TOLVAR_SERVER};
    Wanderer player{server.Url(), "ten-seasons"};
    Doors doors{player};
};
}

TEST_F(TenSeasonsTest, DISABLED_TheyWeighNoMoreThanOne)
{
    player.JoinsAsGuest();
    player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}});
    const int seasons = qEnvironmentVariable("TOLVAR_SEASONS", "10").toInt();
    std::vector<Held> held;
    qint64 stored = 0;
    std::map<std::string, std::size_t> sizes;
    for (int season = 1; season <= seasons; ++season)
    {
        SCOPED_TRACE(season);
        ASSERT_NO_FATAL_FAILURE(PlaysSeason());
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        ASSERT_NO_FATAL_FAILURE(LooksAround());
        player.frames.Forget();
        held.push_back(Rests());
        std::printf("season %2d: %.2f MB of objects and %.0f MB of pictures, %.1f KB stored\n", season,
                    held.back().objects, held.back().pictures, double(StoredBytes()) / 1024);
        std::fflush(stdout);
        const auto now = AnswerSizes();
        if (season == 1)
        {
            stored = StoredBytes();
            sizes = now;
        }
        for (const auto& [procedure, size] : now)
            EXPECT_LT(size, sizes[procedure] * 3 / 2 + 1000) << procedure << " grows with the seasons";
        EXPECT_LT(StoredBytes(), stored * 3 / 2 + 20'000);
        EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().LeaveLeague({})).IsSuccess());
    }
    // What is made once comes with the first ones.
    const std::size_t settled = (held.size() - 1) / 2;
    const double growth = (held.back().objects - held[settled].objects) / double(held.size() - 1 - settled);
    std::printf("%.0f KB each\n", growth * 1024);
    EXPECT_LT(growth, 0.1);
    EXPECT_LT(held.back().pictures, std::max(held[0].pictures, held[1].pictures) * 1.1 + 10);
}
