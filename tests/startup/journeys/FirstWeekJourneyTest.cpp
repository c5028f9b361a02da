/*
 * Plays a guest's first week against a real server process and goes on until his club has won a
 * trophy. For each day the server's clock is moved and the game started anew; then he takes the
 * calendar's present, plays up to two matches and collects his quests. Afterwards whole seasons
 * are played until the first title, and the club page has to show it, a new name and a new kit.
 * What one day leaves behind, on the server and in the install, is the start of the next, so the
 * steps can't be reordered.
 */
#include "services/club/ClubService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/club/page/ClubManagementPage.h"
#include "ui/club/rename/RenamePopup.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/rewards/login/DailyLoginPopup.h"
#include "ui/rewards/quests/OnboardingMissionRow.h"

namespace {
struct FirstWeekJourneyTest : testing::Test
{
    /// Days since the first one.
    void SleepsUntil(int day) { player.SwitchServer("clock", {{"offsetMs", day * 24LL * 3600 * 1000}}); }
    /// The calendar greets him, except on the first day, when he has seen it already.
    DailyLoginPopupView* ComesOn(int day)
    {
        if (day == 0)
            return Opens<DailyLoginPopupView>(std::make_shared<DailyLoginPopupDataModel>());
        // The whole distance from the first day is sent, not a step from yesterday: day 3 gives 3
        // * 24 * 3600 * 1000 = 259,200,000 ms.
        SleepsUntil(day);
        player.Leave();
        { // His session has run out by the server's clock, not by his phone's.
            // Touched only between Leave and Launch, and in a scope of its own, so that this
            // second holder of the file is gone before the game starts again.
            FilePreferences remembered(player.install.filePath("preferences.json"));
            SessionStore(remembered).Clear();
        }
        player.Launch();
        return player.Sees<DailyLoginPopupView>();
    }
    // The view may be null if it never came; callers that go on to use it should test it first.
    template <class View>
    View* Opens(DataModelPointer popup)
    {
        Forget(player.Get<PopupFlow>().ShowAsync(std::move(popup)));
        View* view = player.Sees<View>();
        QTest::qWait(500); // Its rows and pictures come.
        return view;
    }
    // Waits until no popup at all is active, so another one that follows at once counts as a
    // failure.
    void Closes(ButtonElement* button)
    {
        player.Taps(button);
        EXPECT_TRUE(player.Waits([&] { return !player.Get<PopupFlow>().HasActivePopup(); }));
    }
    // Asks the server afresh at each call. Having no active league counts as over, just like a
    // finished one.
    bool IsSeasonOver()
    {
        const auto league = player.Awaits(player.Get<ILeagueApi>().GetActiveLeague({}));
        return !league.Value() || league.Value()->Status == LeagueStatus::Finished;
    }
    /// Takes whatever waits in an open list, and counts it.
    int TakesAll(QuestsPopupView& view)
    {
        int taken = 0;
        for (;;)
        {
            // Read again in each round, because taking a reward may change the list.
            const std::vector<QuestElement*> rows = view.Rows();
            const auto open = std::ranges::find_if(rows, &QuestElement::IsClaimable);
            if (open == rows.end())
                return taken;
            QuestElement* row = *open;
            // The cast is unchecked, so the lists given to this must be made of
            // OnboardingMissionRow.
            player.Taps(static_cast<OnboardingMissionRow*>(row)->rewardButton);
            EXPECT_TRUE(player.Waits([row] { return row->IsClaimed(); }));
            // The EXPECT above does not stop anything. Without this return a row that stays
            // claimable would be found again and again, and the loop would never end.
            if (!row->IsClaimed())
                return taken;
            ++taken;
            QTest::qWait(400); // It folds up.
        }
    }

    // The server comes first: the player is built from its address, and is destroyed before it.
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "week"};
};
}

TEST_F(FirstWeekJourneyTest, EveryDayGivesSomethingAndInTheEndThereIsATrophy)
{
    player.JoinsAsGuest();
    player.SwitchServer("lifetimes", {{"energyIntervalMs", 1}, {"advertPauseMs", 0}});
    auto* steps = Opens<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    ASSERT_TRUE(steps);
    player.TakesPicture("steps-none");
    Closes(steps->backButton);

    ASSERT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
    int titles = 0;
    for (int day = 0; day < 7; ++day)
    {
        auto* login = ComesOn(day);
        ASSERT_TRUE(login);
        // The number of rows is tested first, which keeps the index in range while the list is
        // still empty. Day 0 is the first row and day 6 the last.
        ASSERT_TRUE(
            player.Waits([&] { return login->Rows().size() == 7 && login->Rows()[std::size_t(day)]->IsCurrent(); }));
        DailyLoginRewardCell* present = login->Rows()[std::size_t(day)]->freeCell;
        player.TakesPicture(QStringLiteral("day-%1").arg(day + 1));
        player.Taps(present->claimButton);
        ASSERT_TRUE(player.Waits([&] { return present->IsClaimed(); })) << day;
        QTest::qWait(600);
        player.TakesPicture(QStringLiteral("day-%1-taken").arg(day + 1));
        if (player.Get<PopupFlow>().HasActivePopup()) // A chest closes it.
            Closes(login->backButton);
        // The season is asked about again between the two matches, since the first may have ended
        // it. A week holds 14 matches at most.
        if (!IsSeasonOver())
            for (int match = 0; match < 2 && !IsSeasonOver(); ++match)
                ASSERT_NO_FATAL_FAILURE(player.PlaysMatch());

        auto* today = Opens<QuestsPopupView>(std::make_shared<DailyRewardPopupDataModel>());
        ASSERT_TRUE(today);
        player.TakesPicture(QStringLiteral("quests-%1").arg(day + 1));
        TakesAll(*today);
        player.TakesPicture(QStringLiteral("quests-%1-taken").arg(day + 1));
        Closes(today->backButton);
    }
    steps = Opens<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
    player.TakesPicture("steps-some");
    EXPECT_GE(TakesAll(*steps), 2) << "he has joined a league and changed his line-up";
    player.TakesPicture("steps-taken");
    Closes(steps->backButton);

    // Not everybody is champion in his first season.
    for (int season = 0; season < 12 && titles == 0; ++season)
    {
        while (!IsSeasonOver())
            ASSERT_NO_FATAL_FAILURE(player.PlaysMatch());
        titles = player.Awaits(player.Get<ClubService>().GetStatsAsync({})).Value().Championships;
        player.Awaits(player.Get<ILeagueApi>().ClaimReward({}));
        ASSERT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
    }
    // The loop stops at the first title, so there can't be more than the one from its last season.
    ASSERT_EQ(titles, 1);

    Forget(player.Get<SquadSnapshotService>().RefreshAsync({}));
    Forget(player.Get<ICurrencySource>().RefreshAsync({}));
    Forget(player.Get<PageFlow>().ShowAsync(std::make_shared<ClubManagementPageDataModel>()));
    auto* club = player.Sees<ClubManagementPageView>();
    ASSERT_TRUE(club);
    ASSERT_TRUE(player.Waits([&] { return club->championshipsText->Text() == "1"; }));
    QTest::qWait(1000); // Cups and faces come.
    player.TakesPicture("club");

    player.Taps(club->identityCard->renameButton);
    auto* rename = player.Sees<RenamePopupView>();
    ASSERT_TRUE(rename);
    player.Taps(rename->newNameInput);
    player.Types(QStringLiteral("ستاره شمال"));
    player.TakesPicture("rename");
    player.Taps(rename->confirmButton);
    ASSERT_TRUE(player.SeesNo<RenamePopupView>());
    EXPECT_EQ(club->identityCard->clubNameText->Text(), QStringLiteral("ستاره شمال"));

    player.Taps(club->editTeamAccountButton);
    auto* looks = player.Sees<EditTeamAccountPageView>();
    ASSERT_TRUE(looks);
    QTest::qWait(600);
    // Other items may lie in the grid, and the cast gives null for those. The cell with id 1 is
    // the one whose kit picture must end in "/1.svg" below.
    for (QQuickItem* item : looks->gridContainer->childItems())
        if (auto* cell = qobject_cast<EditTeamAccountGridItem*>(item); cell && cell->Id() == 1)
            player.Taps(cell->button);
    player.TakesPicture("looks");
    player.Taps(looks->confirmButton);
    ASSERT_TRUE(player.SeesNo<EditTeamAccountPageView>());
    ASSERT_TRUE(player.Waits([&] { return club->kitImage->Source().endsWith("/1.svg"); }));
    player.TakesPicture("club-dressed");
}
