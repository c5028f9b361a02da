/*
 * Moves players between field, bench and the world outside the squad, and compares what the screen
 * shows with the line-up that the server holds. The fixture owns a server and a player, and its
 * helpers open a screen, wait until it has settled and hand back its view. Changes stay in the
 * view until they are confirmed, by a button or by an answer to the question on leaving. Views do
 * not outlive a restart, so the tests fetch them again after one.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/lineup/ClubLineup.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/CardsIn.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/squad/SquadTabView.h"
#include "ui/squad/editor/SquadEditorPageView.h"

namespace {
struct SquadJourneyTest : testing::Test
{
    /// As the server has it.
    ClubLineup Lineup() { return ClubLineup::Of(player.Awaits(player.Get<IClubApi>().GetClub({})).Value()); }
    // Starts the game again over the same server and waits for the menu to appear and the splash
    // to go. A failed assertion leaves only this helper, and the test itself goes on.
    void ComesBack()
    {
        player.Leave();
        player.Launch();
        ASSERT_TRUE(player.Sees<MainMenuPageView>(30));
        ASSERT_TRUE(player.SeesNo<SplashPageView>());
    }
    SquadTabView* SeesSquad()
    {
        // May be null: the expectation below then records a failure without touching it, and the
        // null is handed on. Callers therefore assert before they use the board.
        auto* squad = player.Sees<SquadTabView>();
        EXPECT_TRUE(squad && player.Waits([&] { return CardsIn(squad->board->fieldContainer).size() == 11; }));
        QTest::qWait(900); // Its cards come one after another.
        return squad;
    }
    /// By the button of the next match, which leads to the line-up for it.
    SquadTabView* OpensLineup()
    {
        auto* button = player.Sees<ManageLineupCard>();
        EXPECT_TRUE(button);
        player.Taps(button->button);
        return SeesSquad();
    }
    SquadTabView* OpensSquadInMenu()
    {
        // Asks the navigator for the tab instead of tapping its button, so this works from
        // whichever tab he left for.
        player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Squad);
        return SeesSquad();
    }
    /// The first man of the bench, for whoever stands right above him.
    int BringsSomebodyOn(const SquadTabView* squad)
    {
        const std::vector<SquadPlayerElement*> bench = CardsIn(squad->board->benchContainer);
        EXPECT_FALSE(bench.empty());
        SquadPlayerElement* comes = bench.front();
        // Scene coordinates, because cards of the bench and of the field lie in different
        // containers and their own x cannot be compared.
        const auto middle = [](const QQuickItem* item) { return item->mapToScene({item->width() / 2, 0}).x(); };
        const auto starters = CardsIn(squad->board->fieldContainer);
        // Only the horizontal distance counts. With the bench card at 200 and starters at 90, 210
        // and 330 the distances are 110, 10 and 130, so the one at 210 goes. Of two equally near,
        // the first in the list is taken.
        const auto goes = std::ranges::min_element(
            starters, {}, [&](SquadPlayerElement* card) { return std::abs(middle(card) - middle(comes)); });
        // Read before the drag, so that the answer does not depend on what the board does with its
        // cards after it.
        const int id = comes->CardId();
        player.Drags(comes, *goes);
        return id;
    }
    SquadEditorPageView* OpensEditor(const SquadTabView* squad)
    {
        player.Taps(squad->editorButton);
        auto* editor = player.Sees<SquadEditorPageView>();
        // The editor must have finished loading before anybody looks for cards in it.
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        return editor;
    }
    /// Somebody from outside the squad, for the one who leads the attack. Which lines have anybody there differs.
    int SendsForSomebody(const SquadEditorPageView* editor)
    {
        using Card = SquadEditorPlayerCardElement;
        std::vector<Card*> outside;
        // Stops at the first line that has somebody, which leaves that filter chosen, so the card
        // to be dragged is on show.
        for (const PositionCategory line : CategoryFilters::All)
        {
            player.Taps(editor->categoryFilters->Button(line));
            EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
            outside = CardsIn<Card>(editor->outOfSquadContainer);
            if (!outside.empty())
                break;
        }
        EXPECT_FALSE(outside.empty());
        const int id = outside.front()->CardId();
        player.Drags(outside.front(), CardsIn<Card>(editor->startingXIContainer).back(), {}, 600);
        return id;
    }
    void Saves(const SquadTabView* squad)
    {
        player.Taps(squad->confirmButton);
        // The bar with confirm and cancel stands for unsaved changes. Once it has gone and nothing
        // is loading, the server can be asked for the result.
        EXPECT_TRUE(player.Waits([&] { return !squad->confirmCancelContainer->isVisible(); }));
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
    }
    // The caller names the button by a pointer to member, such as &ConfirmPopupView::noButton,
    // because the popup does not exist yet when the call is written.
    void Answers(ButtonElement* ConfirmPopupView::*button)
    {
        auto* question = player.Sees<ConfirmPopupView>();
        ASSERT_TRUE(question);
        player.Taps(question->*button);
        EXPECT_TRUE(player.SeesNo<ConfirmPopupView>());
    }
    static bool Starts(const ClubLineup& lineup, int id) { return std::ranges::find(lineup.Xi, id) != lineup.Xi.end(); }

    // Declared before the player, who needs its address. Members are destroyed in reverse, so the
    // player goes first and never outlives his server.
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "squad"};
};
}

TEST_F(SquadJourneyTest, ANewPlayerRearrangesHisTeamAndFindsItAgain)
{
    player.JoinsAsGuest();
    EXPECT_TRUE(player.Awaits(player.Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
    // The league was joined by a direct call. A menu started afresh knows of it and can offer the
    // next match, through which the line-up is opened.
    ComesBack();
    SquadTabView* squad = OpensLineup();
    ASSERT_TRUE(squad);
    player.TakesPicture("board");
    player.TakesPictureShortAndLong("board");

    const ClubLineup before = Lineup();
    const QString formation = squad->board->formationTxt->Text();
    // The men at places 9 and 5 change places. After the restart the server must have the old 9 at
    // 5 and the old 5 at 9, although the formation was changed in between.
    player.Drags(CardIn(squad->board->fieldContainer, before.Xi[9]), CardIn(squad->board->fieldContainer, before.Xi[5]),
                 [&] { player.TakesPicture("drag"); });
    EXPECT_TRUE(squad->confirmCancelContainer->isVisible());
    player.Taps(squad->board->nextFormationBtn);
    QTest::qWait(500);
    const QString chosen = squad->board->formationTxt->Text();
    EXPECT_NE(chosen, formation);
    player.TakesPicture("changed");
    player.Taps(squad->infoButton);
    QTest::qWait(500);
    player.TakesPicture("power");
    player.Taps(squad->infoButton);
    QTest::qWait(300);
    Saves(squad);
    // Tapped after the line-up was saved, so this choice has to survive the restart without that
    // save.
    player.Taps(squad->displayFilter->levelButton);
    QTest::qWait(200);
    player.TakesPicture("levels");

    ComesBack();
    squad = OpensLineup();
    ASSERT_TRUE(squad);
    EXPECT_EQ(squad->board->formationTxt->Text(), chosen);
    const ClubLineup after = Lineup();
    EXPECT_EQ(after.Xi[5], before.Xi[9]);
    EXPECT_EQ(after.Xi[9], before.Xi[5]);
    EXPECT_TRUE(CardIn(squad->board->fieldContainer, before.Xi[9])->levelBadgeRoot->IsActive())
        << "the cards still show their levels";
}

TEST_F(SquadJourneyTest, WhoLeavesWithChangesIsAskedAndEachAnswerHolds)
{
    player.JoinsAsGuest();
    auto* menu = player.Sees<MainMenuPageView>();
    SquadTabView* squad = OpensSquadInMenu();
    ASSERT_TRUE(squad);

    int comes = BringsSomebodyOn(squad);
    player.TakesPicture("bench-man-on");
    player.Taps(menu->clubTabButton);
    ASSERT_TRUE(player.Sees<ConfirmPopupView>());
    player.TakesPicture("question");
    // Back closes the question without answering it, so neither saving nor discarding may follow.
    player.PressesBack();
    ASSERT_TRUE(player.SeesNo<ConfirmPopupView>());
    EXPECT_TRUE(squad->isVisible() && squad->confirmCancelContainer->isVisible())
        << "no answer: he stays, and so do his changes";

    // Leaves the info panel switched over on purpose: after his return the test expects it closed.
    player.Taps(squad->infoButton);
    player.Taps(menu->clubTabButton);
    Answers(&ConfirmPopupView::noButton);
    ASSERT_TRUE(player.SeesNo<SquadTabView>());
    player.TakesPictureShortAndLong("left-for-club");
    // The answer was no, so the server must not have the man from the bench among the starters.
    EXPECT_FALSE(Starts(Lineup(), comes));

    squad = OpensSquadInMenu();
    EXPECT_FALSE(squad->infoPanelRoot->IsActive());
    EXPECT_FALSE(CardIn(squad->board->fieldContainer, comes));
    // The first change was thrown away, so a new one is needed for the answer yes. The id is taken
    // anew, as the bench may offer somebody else.
    comes = BringsSomebodyOn(squad);
    player.Taps(menu->clubTabButton);
    Answers(&ConfirmPopupView::yesButton);
    ASSERT_TRUE(player.SeesNo<SquadTabView>());
    EXPECT_TRUE(Starts(Lineup(), comes));
    squad = OpensSquadInMenu();
    EXPECT_TRUE(CardIn(squad->board->fieldContainer, comes));
    EXPECT_FALSE(squad->confirmCancelContainer->isVisible());
}

TEST_F(SquadJourneyTest, AManFromOutsideJoinsTheTeamThroughTheEditor)
{
    // Set before he joins, in place of the name that the fixture gives.
    player.name = "editor";
    player.JoinsAsGuest();
    SquadTabView* squad = OpensSquadInMenu();
    ASSERT_TRUE(squad);
    player.TakesPicture("door");
    SquadEditorPageView* editor = OpensEditor(squad);
    ASSERT_TRUE(editor);
    player.TakesPicture("page");

    // He thinks better of it.
    const int first = SendsForSomebody(editor);
    EXPECT_TRUE(editor->confirmCancelContainer->isVisible());
    player.PressesBack();
    Answers(&ConfirmPopupView::noButton);
    ASSERT_TRUE(player.SeesNo<SquadEditorPageView>());
    EXPECT_FALSE(Starts(Lineup(), first));

    // Fetched again after the editor has closed, and with its eleven cards in place before the
    // next tap.
    squad = SeesSquad();
    editor = OpensEditor(squad);
    ASSERT_TRUE(editor);
    const int comes = SendsForSomebody(editor);
    player.TakesPicture("changed");
    player.TakesPictureShortAndLong("changed");
    player.Taps(editor->confirmButton);
    ASSERT_TRUE(player.SeesNo<SquadEditorPageView>());
    squad = SeesSquad();
    EXPECT_TRUE(Starts(Lineup(), comes));
    EXPECT_TRUE(CardIn(squad->board->fieldContainer, comes)) << "the tab shows what the editor saved";
    // The editor has already saved, so the tab must not take the new man for an unsaved change of
    // its own.
    EXPECT_FALSE(squad->confirmCancelContainer->isVisible());
    player.TakesPicture("back-on-the-board");
}
