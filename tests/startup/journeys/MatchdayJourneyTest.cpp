/*
 * Plays the hours around a match through the game's own screens, against a server process that the
 * fixture starts. The tests put the server into a state with SwitchServer or a direct API call,
 * restart the game so that it loads that state, open the next match from the play tab and tap on
 * until matchmaking or kick-off. Helpers hand back the page they opened, and the tests check it
 * before they go on. Since a restart replaces what is running, services and pages are looked up
 * again after ComesBack.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/club/ClubService.h"
#include "services/economy/WalletService.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "services/match/MatchService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/CardsIn.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/prematch/matchmaking/MatchMakingPageView.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"
#include "ui/shop/popups/EnergyPopup.h"
#include "ui/squad/SquadTabView.h"

namespace {
struct MatchdayJourneyTest : testing::Test
{
    // Goes through the host that runs at the moment of the call, so after ComesBack it answers
    // from the new game. A reference taken before Leave belongs to the old one.
    template <class T>
    T& Get()
    {
        return player.host->Running().Get<T>();
    }
    // Makes a plain value of a task: a detached coroutine stores the result, and player.Waits
    // looks for it until it is there. If the wait runs out, the EXPECT notes it and value() throws
    // std::bad_optional_access, so no caller goes on with an empty result.
    template <class T>
    T Wait(Task<T> task)
    {
        std::optional<T> result;
        // Task and pointer come in as parameters because a coroutine keeps its parameters in its
        // own frame. Captures would stay in the lambda, which is gone at the end of this statement
        // while the coroutine may still be suspended.
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        EXPECT_TRUE(player.Waits([&] { return result.has_value(); }));
        return std::move(result).value();
    }
    // Joins by the API and not through the screens. The tests restart the game with ComesBack
    // before they use the play tab.
    void JoinsLeague()
    {
        player.JoinsAsGuest();
        EXPECT_TRUE(Wait(Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
    }
    // A restart makes the game read everything from the server again. The ASSERTs here leave only
    // this helper, not the test that called it. The splash has to be gone too, as the menu alone
    // may still lie beneath it.
    void ComesBack()
    {
        player.Leave();
        player.Launch();
        ASSERT_TRUE(player.Sees<MainMenuPageView>(30));
        ASSERT_TRUE(player.SeesNo<SplashPageView>());
    }
    /// From the play tab.
    NextMatchPageView* OpensNextMatch()
    {
        auto* section = player.Sees<ActiveLeagueSectionView>();
        player.Taps(section->nextMatchButton);
        auto* page = player.Sees<NextMatchPageView>();
        // A band other than 0 is taken as the sign that the page has worked out its readiness.
        // Before that, start button and issues are not worth looking at.
        EXPECT_TRUE(player.Waits([&] { return page->readinessBar->Band() != 0; }));
        QTest::qWait(900); // Its pictures come.
        return page;
    }
    static NextMatchPlayerRow* RowOf(const NextMatchPageView* page, int index)
    {
        return qobject_cast<NextMatchPlayerRow*>(page->playerContainer->childItems().at(index));
    }
    // Looks among the issue rows for the visible one that offers this kind of fix. A row that is
    // hidden but still a child counts as gone, so null also tells a caller that the issue is
    // settled.
    static PreMatchIssueElement* FixIn(const NextMatchPageView* page, const QString& kind)
    {
        for (QQuickItem* item : page->issueContainer->childItems())
            if (auto* check = qobject_cast<PreMatchIssueElement*>(item);
                check && check->isVisible() && check->Row().FixKind == kind)
                return check;
        return nullptr;
    }
    // Has to stand before the player, who needs its address when he is made. Members are destroyed
    // in reverse order, so the player goes first and the server after him.
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "matchday"};
};
}

// Three troubles at once. The match cannot be started until the tired man is rested and the banned
// one is replaced; the two misplaced men are left as they are and only bring up a warning, which
// can be passed.
TEST_F(MatchdayJourneyTest, ATiredABannedAndAMisplacedManBeforeAMatch)
{
    JoinsLeague();
    player.SwitchServer("variant", {{"variant", ExperimentVariants::TREATMENT_A}}); // Players tire.
    std::vector<SetSquadMemberRequest> members;
    const UserClubResponse club = Wait(Get<IClubApi>().GetClub({})).Value();
    // Card ids by slot, after the change of places. Slots 5 and 6, used below for the tired and
    // the banned man, are outside the swapped pair 3 and 9, so each trouble falls on another man.
    std::vector<int> starters(11);
    for (const SquadMember& member : club.Squad)
    {
        std::optional<int> slot = member.SlotIndex;
        if (slot)
        {
            slot = *slot == 3 ? 9 : *slot == 9 ? 3 : *slot; // A defender and a striker change places.
            starters[std::size_t(*slot)] = member.CardId;
        }
        // Men without a slot are sent as well, with the slot left empty: the request carries the
        // whole squad and not just the two who moved.
        members.push_back({member.CardId, member.SquadStatus, slot});
    }
    EXPECT_TRUE(Wait(Get<IClubApi>().SetSquad(members, {})).IsSuccess());
    player.SwitchServer("condition", {{"card", starters[5]}, {"stamina", 15}});
    player.SwitchServer("condition", {{"card", starters[6]}, {"suspension", 2}});
    // Squad, stamina and suspension were changed behind the back of the screens, so the game is
    // restarted to load them.
    ComesBack();
    player.TakesPictureShortAndLong("play");

    NextMatchPageView* page = OpensNextMatch();
    ASSERT_TRUE(page);
    EXPECT_FALSE(page->IsStartEnabled());
    player.TakesPictureShortAndLong("blocked");
    player.TakesPicture("blocked");
    // Start is not enabled at this point. The tap is made for the picture of how the page answers
    // it.
    player.Taps(page->startButton);
    player.TakesPicture("who-keeps-it-from-starting");
    player.Taps(page->drawer->toggleButton);
    QTest::qWait(600);
    player.TakesPicture("checks");

    auto* rest = FixIn(page, "restore_stamina");
    ASSERT_TRUE(rest);
    // The fix takes two taps: the first arms the button, the second carries it out. It is done
    // when the row has left the list.
    player.Taps(rest->fixButton);
    player.TakesPicture("armed");
    player.Taps(rest->fixButton);
    EXPECT_TRUE(player.Waits([&] { return !FixIn(page, "restore_stamina"); }));
    EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
    player.Taps(page->drawer->toggleButton);
    QTest::qWait(400);

    player.Taps(page->teamManagementButton);
    auto* squad = player.Sees<SquadTabView>();
    ASSERT_TRUE(squad);
    SquadPlayerElement* banned = nullptr;
    // The card is stored by the condition itself, so the one that ended the wait is the one
    // dragged onto below.
    ASSERT_TRUE(player.Waits([&] { return (banned = CardIn(squad->board->fieldContainer, starters[6])) != nullptr; }));
    QTest::qWait(900);
    player.TakesPicture("squad-tab");
    // No card id is given for the bench: whoever is found there will do, as long as he takes the
    // banned man's place.
    player.Drags(CardIn(squad->board->benchContainer), banned);
    player.Taps(squad->confirmButton);
    ASSERT_TRUE(player.Waits([&] { return !squad->confirmCancelContainer->isVisible(); }));
    ASSERT_TRUE(player.SeesNo<LoadingPopupView>());
    // The next match page is still alive behind its squad tab, so the pointer from OpensNextMatch
    // can be used again.
    player.Taps(page->startTabButton);
    ASSERT_TRUE(player.Waits([&] { return page->IsStartEnabled(); }));
    QTest::qWait(500);
    player.TakesPicture("ready");

    player.Taps(page->startButton);
    auto* warning = player.Sees<OutOfPositionWarningPopupView>();
    ASSERT_TRUE(warning);
    QTest::qWait(500);
    player.TakesPicture("warned");
    player.TakesPictureShortAndLong("warned");
    player.Taps(warning->startMatchButton);
    ASSERT_TRUE(player.Sees<MatchMakingPageView>());
    // One picture every 1.2 seconds, the last about 3.6 seconds after the page came, to catch
    // three stages of its animation.
    for (const char* moment : {"show-clash", "show-names", "show-waits"})
    {
        QTest::qWait(1200);
        player.TakesPicture(moment);
    }
    EXPECT_TRUE(Get<MatchService>().CurrentMatch());
    EXPECT_TRUE(player.SeesNo<MatchMakingPageView>());
    player.TakesPicture("kick-off");
}

TEST_F(MatchdayJourneyTest, WithoutEnergyAPlayerBuysSomeAndGoesOn)
{
    player.Launch(); // He reaches the server only from within the game.
    // Concerns newcomers, so it has to be set before JoinsLeague makes the guest. His energy is
    // emptied after that, once he exists.
    player.SwitchServer("newcomers", {{"wallet", {{"coin", 100}}}});
    player.Leave();
    JoinsLeague();
    player.SwitchServer("energy", {{"value", 0}});
    ComesBack();
    NextMatchPageView* page = OpensNextMatch();
    ASSERT_TRUE(page);
    player.TakesPicture("no-energy");
    player.Taps(page->startButton);
    auto* offer = player.Sees<EnergyPopupView>();
    ASSERT_TRUE(offer);
    player.TakesPicture("energy-offer");
    for (const EnergyElementPresenter* one : offer->Elements())
        if (one->view->coin->isVisible())
            player.Taps(one->view->coin->button);
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.Taps(question->yesButton);
    // Asks for the wallet on each call, since the balance changes while the test waits. He began
    // with 0, so 6 shows that the purchase has arrived.
    const auto energy = [&] { return Get<WalletService>().Current()->TryGet("energy")->Value; };
    ASSERT_TRUE(player.Waits([&] { return energy() == 6; }));
    ASSERT_TRUE(player.SeesNo<LoadingPopupView>());
    QTest::qWait(1500); // What was bought flies to its balance.
    player.TakesPicture("energy-bought");
    // Whether the offer closes by itself after the purchase is left open; both ways are accepted.
    if (offer->isVisible())
        player.Taps(offer->closeButton);
    ASSERT_TRUE(player.SeesNo<EnergyPopupView>());
    player.Taps(page->startButton);
    EXPECT_TRUE(player.Sees<MatchMakingPageView>());
}

// The server is killed once matchmaking is on the screen. The match must still kick off from what
// the game already holds, and the second half must be obtainable when the server is back.
TEST_F(MatchdayJourneyTest, TheServerDiesBetweenStartAndKickOffAndComesBack)
{
    JoinsLeague();
    ComesBack();
    NextMatchPageView* page = OpensNextMatch();
    ASSERT_TRUE(page);
    player.Taps(page->startButton);
    ASSERT_TRUE(player.Sees<MatchMakingPageView>());
    // Kept for the restart: the game goes on calling the address it was launched with, so the new
    // process has to listen on the same port.
    const quint16 port = server.port;
    server.Kill();
    ASSERT_TRUE(player.SeesNo<MatchMakingPageView>(20)) << "the first half is here: nobody has to wait for the line";
    MatchService& match = Get<MatchService>();
    ASSERT_TRUE(match.CurrentMatch());
    player.TakesPicture("kick-off-without-a-server");
    server.Start(TOLVAR_SERVER, port);
    match.MarkHalfTimeSeen();
    Get<MatchOrchestrator>().SetSpeedMultiplier(4);
    // Run again and again by Waits, up to its limit of 120, because the first requests may fail
    // until the line to the restarted server stands. A pending decision is looked for before each
    // try, as it may come up between two of them.
    const auto startsSecondHalf = [&] {
        if (match.IsAwaitingDecision()) // In some matches a severe injury stops the first half, once it is seen.
            match.ResolveDecisionWithoutSubstitution();
        return Wait(match.StartSecondHalfAsync({}, {})).IsSuccess();
    };
    EXPECT_TRUE(player.Waits(startsSecondHalf, 120));
}
