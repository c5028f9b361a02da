/*
 * Plays the game as a person would and looks for the longest frame on the way. A Visitor owns one
 * guest in a league and leads him through club, popups, pages, a pack, a match and lucky boxes,
 * always in the same order, while the player's FrameWatch records. One benchmark goes round once,
 * the other until an hour is over. Both end in Keep, which gives no figure if an expectation
 * failed on the way.
 */
#include "benchmarks/Contender.h"
#include "benchmarks/Promises.h"
#include "doors/ClubPages.h"
#include "doors/EconomyPopupModels.h"
#include "doors/LeaguePages.h"
#include "doors/MainMenu.h"
#include "doors/Match.h"
#include "doors/NextMatch.h"
#include "doors/PackPages.h"
#include "doors/Popups.h"
#include "doors/RewardPopups.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/cards/OwnedCards.h"
#include "services/club/SquadSnapshot.h"
#include "services/match/MatchService.h"
#include "services/packs/PacksService.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/packs/preview/PackPreviewPageView.h"
#include "ui/packs/reveal/PackRevealPage.h"
#include "ui/squad/SquadTabView.h"

namespace {
/// Plays as people do, from screen to screen. The first time round each of them is new.
class Visitor
{
public:
    void GoesRound()
    {
        TendsClub();
        // Squad comes last, because LooksAtMan needs that tab on the screen.
        for (const MainMenuTab tab : {MainMenuTab::Club, MainMenuTab::Pack, MainMenuTab::Store, MainMenuTab::Squad})
        {
            player.Get<MainMenuNavigator>().RequestTab(tab);
            Looks();
        }
        LooksAtMan();
        LooksInto<SettingPopupDataModel, FeedbackPopupDataModel, LogoSelectionPopupDataModel,
                  KitSelectionPopupDataModel, DailyLoginPopupDataModel, MonthlyQuestsPopupDataModel,
                  EnergyPopupDataModel>();
        for (const DataModelPointer& page : std::initializer_list<DataModelPointer>{
                 std::make_shared<ClubManagementPageDataModel>(), std::make_shared<LeagueOverviewPageDataModel>(),
                 std::make_shared<NextMatchPageDataModel>()})
            Opens(page);
        OpensPack();
        // Comes before the match, so that a season which ended in an earlier round is replaced by
        // a new one first.
        BeginsSeasonAnew();
        PlaysMatch();
        // Leads from the match back to the main menu, where the next round begins with its tabs.
        Opens(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play));
        player.OpensLuckyBoxes();
    }
    // A reference into the player, so the visitor must outlive its use.
    FrameWatch& Frames() { return player.frames; }

private:
    void Looks()
    {
        // The pause lets frames go by after the change of screen, so that they are recorded too.
        QTest::qWait(700);
        player.SeesNo<LoadingPopupView>();
    }
    void Opens(DataModelPointer page)
    {
        // Not awaited: the pause in Looks gives the page its time.
        Forget(player.Get<PageFlow>().ShowAsync(std::move(page)));
        Looks();
    }
    template <class... Popups>
    void LooksInto()
    {
        // Called once for each type, in the order of the list; each popup is closed before the
        // next one opens.
        const auto look = [this](DataModelPointer popup) {
            Forget(player.Get<PopupFlow>().ShowAsync(std::move(popup)));
            Looks();
            player.Get<PopupFlow>().TryCloseActive();
            Looks();
        };
        (look(std::make_shared<Popups>()), ...);
    }
    void LooksAtMan()
    {
        const auto* squad = player.Sees<SquadTabView>();
        // Without a squad view there is no board to search, so null is passed on, and the
        // expectation below tells whether the popup came.
        player.Taps(squad ? Player::Find<SquadPlayerElement>(squad->board->fieldContainer) : nullptr);
        EXPECT_TRUE(player.Sees<PlayerCardDetailPopupView>());
        Looks();
        player.PressesBack();
        EXPECT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
    }
    /// An hour holds more matches and packs than a club can take.
    void TendsClub()
    {
        // Gathered first and sold in one call after the walk over the squad.
        std::vector<int> outsiders;
        const auto club = player.Awaits(player.Get<IClubApi>().GetClub({}));
        for (const SquadMember& member : club.Value().Squad)
        {
            if (member.SquadStatus == SquadStatus::OutOfSquad)
                outsiders.push_back(member.CardId);
            // Done for each member, outsiders included: nobody is suspended or injured when the
            // match comes, and all contracts stand at 10.
            player.SwitchServer("condition",
                                {{"card", member.CardId}, {"suspension", 0}, {"injury", 0}, {"contract", 10}});
        }
        // Up to three outsiders stay. With more, all of them go and not just the surplus: of five,
        // none is left.
        if (outsiders.size() > 3)
            EXPECT_TRUE(player.Awaits(player.Get<IOwnedCardApi>().SellCards(outsiders, {})).IsSuccess());
        // The changes above were made on the server, so the game's own snapshot has to be loaded
        // again.
        player.Awaits(player.Get<SquadSnapshotService>().RefreshAsync({}));
    }
    void OpensPack()
    {
        // The server grants the pack first; only the refresh after it brings the pack into the
        // inventory from which the first one is opened.
        player.SwitchServer("packs", {{"code", "PKG_PERM_3"}, {"count", 1}});
        const auto owned = player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({}));
        Opens(std::make_shared<PackPreviewPageDataModel>(owned.Value().front()));
        const auto* preview = player.Sees<PackPreviewPageView>();
        player.Taps(preview ? preview->tearAnimator : nullptr);
        auto* page = player.Sees<PackRevealPageView>();
        // A missing page makes the expectation fail before its footer is touched. The footer
        // becomes active once the reveal is through.
        EXPECT_TRUE(page && player.Waits([page] { return page->footer->IsActive(); }, 40));
        Looks();
    }
    void BeginsSeasonAnew()
    {
        auto& league = player.Get<LeagueService>();
        // The state is refreshed before it is asked, since matches have been played since the last
        // time.
        contender.Awaits(league.RefreshAsync({}));
        if (league.State() != LeagueDisplayState::Finished)
            return;
        // The reward belongs to the finished season and is claimed before the next is joined. The
        // last refresh lets the game see the new one.
        contender.Awaits(league.ClaimRewardAsync({}));
        contender.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {}));
        contender.Awaits(league.RefreshAsync({}));
    }
    void PlaysMatch()
    {
        // Set before every match, so that the number of rounds does not hang on the energy left
        // over.
        player.SwitchServer("energy", {{"value", 6}});
        player.ChoosesBestEleven();
        contender.Awaits(player.Get<MatchService>().StartNextMatchAsync({}));
        Opens(HUDPageBuilder().Build());
        auto* page = player.Sees<HUDPageView>();
        // ASSERT_TRUE leaves only this method. The round goes on, but the failure is remembered
        // and Keep finds it.
        ASSERT_TRUE(page && player.Waits([page] { return page->managePlayersButton->opacity() == 1; }, 30));
        // Some seconds of the running match are watched before the rest is skipped.
        QTest::qWait(5000);
        player.Taps(page->skipProgress->skipButton);
        const auto* question = player.Sees<ConfirmPopupView>();
        player.Taps(question ? question->yesButton : nullptr);
        // The result must be enabled before the button that leaves the match is tapped.
        EXPECT_TRUE(player.Waits([page] { return page->bottomBar->resultRoot->isEnabled(); }, 60));
        player.Taps(page->bottomBar->continueButton);
        Looks();
    }

    // Declared before the reference that is bound to its player. A copied visitor would still
    // refer to the player of the first, so it should not be copied.
    Contender contender;
    Player& player = contender.player;
};

// Expectations that fail outside a test land in GoogleTest's ad hoc result. That result belongs to
// the whole process, so a failure in an earlier benchmark also stops the figure here.
void Keep(benchmark::State& state, const std::string& name, const FrameWatch& frames)
{
    // Who did not reach a screen has not seen how long it takes.
    if (testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed())
        return state.SkipWithError("he got lost on his way");
    const FrameWatch::Busy longest = frames.Longest();
    // The label tells on which screens the longest frame fell.
    state.SetLabel(longest.screens.toStdString());
    Promises::Keep(state, name, longest.milliseconds, 100, "ms");
}

void AnEveningOfPlay(benchmark::State& state)
{
    // One visitor for all rounds: what the game has built or kept in the first is there in the
    // later ones.
    Visitor visitor;
    for (auto _ : state)
        visitor.GoesRound();
    Keep(state, "the longest frame of an evening of play", visitor.Frames());
}
BENCHMARK(AnEveningOfPlay)->Iterations(1)->Unit(benchmark::kSecond);

/// Only when it is asked for: ./bench --benchmark_filter=AnHourOfPlay
void AnHourOfPlay(benchmark::State& state)
{
    Visitor visitor;
    QElapsedTimer timer;
    timer.start();
    // The time is looked at only between rounds, so one that begins in the 59th minute is still
    // played to its end.
    for (auto _ : state)
        while (timer.elapsed() < 60 * 60 * 1000)
            visitor.GoesRound();
    Keep(state, "the longest frame of an hour of play", visitor.Frames());
}
BENCHMARK(AnHourOfPlay)->Iterations(1)->Unit(benchmark::kSecond);
}
