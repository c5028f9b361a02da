/*
 * Looks after single players of a squad through their detail popup: renewing, selling, training,
 * captaincy and healing. Each test begins with a new guest, opens the squad tab, picks a card from
 * the field or the bench and opens the popup on it. The server is told beforehand which condition,
 * wallet or answer the test needs, so the numbers on the screen can be foretold. What was done is
 * then checked on the screen and, where it matters, in the wallet or the squad snapshot. Card ids
 * are kept rather than cards, since the squad may be drawn anew underneath.
 */
#include "doors/MainMenu.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/club/SquadSnapshot.h"
#include "services/economy/WalletService.h"
#include "services/experiments/Experiments.h"
#include "services/lineup/ClubLineup.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/CardsIn.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/squad/SquadTabView.h"

namespace {
/// The coach looks after single men of his squad.
struct CardJourneyTest : testing::Test
{
    using Tab = PlayerCardDetailTab;

    /// With the squad in front of him.
    void Begins(const Json& wallet = Json::object())
    {
        // The wallet is meant for newcomers, so it has to be set before JoinsAsGuest makes the
        // account. An empty object skips this and leaves the server's own wallet.
        if (!wallet.empty())
        {
            player.Launch(); // He reaches the server only from within the game.
            player.SwitchServer("newcomers", {{"wallet", wallet}});
            player.Leave();
        }
        player.JoinsAsGuest();
        player.SwitchServer("variant", {{"variant", ExperimentVariants::TREATMENT_A}}); // Players tire.
        // The game is left and launched again after the variant is switched, so that everything
        // the test sees comes from a game started under it.
        player.Leave();
        player.Launch();
        ASSERT_TRUE(player.Sees<MainMenuPageView>(30));
        ASSERT_TRUE(player.SeesNo<SplashPageView>());
    }
    // Expects the main menu to be open already. The wait for the loading popup and the pause come
    // before the return, because a card tapped while it still moves could be missed.
    SquadTabView* LooksAtSquad()
    {
        player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Squad);
        auto* squad = player.Sees<SquadTabView>();
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(900); // The cards come in.
        return squad;
    }
    // The card has to be on the screen and within reach, as it is opened by a tap in the same way
    // a player would do it.
    PlayerCardDetailPopupView* Opens(const QQuickItem* card)
    {
        player.Taps(card);
        auto* popup = player.Sees<PlayerCardDetailPopupView>();
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(500);
        return popup;
    }
    // Goes through the entries of the tab bar and taps the one that stands for this tab. If no
    // entry does, nothing is tapped and the popup stays where it was.
    void Chooses(const PlayerCardDetailPopupView* popup, Tab tab)
    {
        for (const PlayerCardDetailTabEntry* entry : popup->tabBar->Entries())
            if (entry->Tab() == tab)
                player.Taps(entry);
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(500);
    }
    /// What he chose is done, and the screen has come to rest.
    void Pays(const QQuickItem* button)
    {
        // Gives the button time to come to rest, as it has often just appeared through the tap
        // before.
        QTest::qWait(350);
        player.Taps(button);
        // The loading popup needs a moment to come up. Without this pause SeesNo could be
        // satisfied before the call has even begun.
        QTest::qWait(100);
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
    }
    void WatchesAdvert(const QQuickItem* button)
    {
        QTest::qWait(350);
        player.Taps(button);
        auto* advert = player.Sees<TestAdvertPopupView>();
        ASSERT_TRUE(advert);
        // The film is watched to the end: the close button is tapped once the countdown shows 0,
        // for which there are 40 seconds.
        ASSERT_TRUE(player.Waits([&] { return advert->secondsText->Text() == "0"; }, 40));
        player.Taps(advert->closeButton);
        ASSERT_TRUE(player.SeesNo<TestAdvertPopupView>());
    }
    // Reads the wallet as the game holds it at this moment. The currency must exist in it, since
    // the result of TryGet is used without a check.
    qint64 Has(const char* currency) { return player.Get<WalletService>().Current()->TryGet(currency)->Value; }

    ServerProcess server{TOLVAR_SERVER};
    // Declared after the server, because it needs the server's address when it is built. It is
    // also destroyed first, while the server still runs.
    Player player{server.Url(), "card"};
};
}

TEST_F(CardJourneyTest, AContractIsRenewedStepByStepAndForAnAdvert)
{
    Begins();
    SquadTabView* squad = LooksAtSquad();
    // Any man on the field will do. His id is kept so that the condition set on the server and the
    // card opened afterwards belong to the same man.
    const int id = CardIn(squad->board->fieldContainer)->CardId();
    player.SwitchServer("condition", {{"card", id}, {"contract", 8}});
    PlayerCardDetailPopupView* popup = Opens(CardIn(squad->board->fieldContainer, id));
    Chooses(popup, Tab::Contract);
    PlayerCardDetailContractTabView* contract = popup->contractTab;
    EXPECT_EQ(contract->matchesRemainingText->Text(), "8");
    player.TakesPicture("contract");
    const qint64 before = Has("money");
    // Each tap adds one step of three matches: 8 + 2 * 3 = 14 is expected once it is paid. Nothing
    // is spent before the big button is tapped.
    player.Taps(contract->renewButton);
    player.Taps(contract->renewButton);
    QTest::qWait(400);
    player.TakesPicture("contract-two-steps");
    Pays(contract->bigSpendButton);
    EXPECT_TRUE(player.Waits([&] { return contract->matchesRemainingText->Text() == "14"; }));
    EXPECT_LT(Has("money"), before);
    player.TakesPicture("contract-renewed");

    // The advert has to be loaded before it can be offered, so this comes before the renewal is
    // begun.
    ASSERT_TRUE(
        player.Waits([&] { return player.Get<IVideoAdSystem>().IsReadyToShow(DefaultAdUnitType::PlayerContract); }));
    // Taken after the paid renewal, so that the comparison at the end covers the advert alone. It
    // brings one step, 14 + 3 = 17, and must leave the money as it was.
    const qint64 left = Has("money");
    player.Taps(contract->renewButton);
    WatchesAdvert(contract->adButton);
    EXPECT_TRUE(player.Waits([&] { return !contract->confirmRoot->IsActive(); }));
    EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
    EXPECT_TRUE(player.Waits([&] { return contract->matchesRemainingText->Text() == "17"; }));
    EXPECT_EQ(Has("money"), left);
    player.TakesPicture("contract-for-an-advert");
    player.Taps(popup->backButton);
    EXPECT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
}

TEST_F(CardJourneyTest, AManOnTheBenchIsSold)
{
    Begins();
    SquadTabView* squad = LooksAtSquad();
    // The bench is shown one line at a time, and a line may be empty. The filters are tried in
    // turn until a card appears, and that filter stays chosen for the rest of the test.
    for (const PositionCategory line : CategoryFilters::All)
    {
        player.Taps(squad->board->benchFilters->Button(line));
        QTest::qWait(300);
        if (CardIn(squad->board->benchContainer))
            break;
    }
    const SquadPlayerElement* card = CardIn(squad->board->benchContainer);
    ASSERT_TRUE(card);
    // Read before the sale, because the card itself is gone from the bench afterwards and must not
    // be asked any more.
    const int id = card->CardId();
    const qint64 before = Has("money");
    PlayerCardDetailPopupView* popup = Opens(card);
    Chooses(popup, Tab::Contract);
    player.TakesPicture("sale");
    player.Taps(popup->contractTab->sellButton);
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.TakesPicture("sale-question");
    player.Taps(question->yesButton);
    QTest::qWait(500);
    player.TakesPicture("sale-money");
    EXPECT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
    EXPECT_GT(Has("money"), before);
    EXPECT_FALSE(player.Get<SquadSnapshotService>().GetSnapshot()->IsNewByInstanceId().contains(id));
    // The board may take a moment to follow the snapshot, so the card is waited for rather than
    // looked up once.
    EXPECT_TRUE(player.Waits([&] { return !CardIn(squad->board->benchContainer, id); }));
    EXPECT_TRUE(squad->capCounterTxt->Text().contains("19"));
}

TEST_F(CardJourneyTest, ATrainedManRisesToHisLastLevel)
{
    // Enough for all the training below, so that no step fails for want of money or tokens.
    Begins({{"money", 5000}, {"token", 600}});
    SquadTabView* squad = LooksAtSquad();
    const int id = CardIn(squad->board->fieldContainer)->CardId();
    PlayerCardDetailPopupView* popup = Opens(CardIn(squad->board->fieldContainer, id));
    Chooses(popup, Tab::Level);
    PlayerCardDetailUpgradeTabView* level = popup->upgradeTab;
    player.TakesPicture("level");
    const int rating = popup->ratingText->Text().toInt();
    // A man starts at level 1 and rises four times, to 2, 3, 4 and 5. Each rise is worth one point
    // of rating, which is why rating + 4 is expected after the loop.
    for (int rank = 2; rank <= 5; ++rank)
    {
        // How many large portions a level takes is left open, up to three. The loop stops as soon
        // as the level is ready, so nothing is paid for in vain.
        for (int i = 0; i < 3 && !level->readyToUpgradeStateObj->IsActive(); ++i)
        {
            Pays(level->addXpLargeButton);
            QTest::qWait(900); // The bar fills.
        }
        ASSERT_TRUE(level->readyToUpgradeStateObj->IsActive());
        Pays(level->rankUpButton);
        if (rank == 3)
            player.TakesPicture("level-rising");
        ASSERT_TRUE(player.Waits([&] { return level->levelBadgeLevelTxt->Text() == QString::number(rank); }));
        QTest::qWait(1500);
    }
    EXPECT_TRUE(level->lastLevelStateObj->IsActive());
    EXPECT_EQ(popup->ratingText->Text().toInt(), rating + 4);
    player.TakesPicture("level-last");
    player.Taps(popup->closeButton);
    ASSERT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
    EXPECT_TRUE(player.Waits([&] {
        // Looked up anew on each try, since the board may replace the card while it is refreshed.
        // A missing card counts as not yet, not as a failure.
        const SquadPlayerElement* card = CardIn(squad->board->fieldContainer, id);
        return card && card->ratingTxt->Text().toInt() == rating + 4;
    }));
    player.TakesPicture("level-on-the-board");
}

TEST_F(CardJourneyTest, ANewLevelTakesOnlyTheChangesFromBeforeIt)
{
    Begins({{"money", 5000}, {"token", 600}});
    SquadTabView* squad = LooksAtSquad();
    // The eleven as the snapshot has it, not as the board shows it. Changes that are not confirmed
    // do not appear here.
    const auto lineup = [&] { return ClubLineup::Of(player.Get<SquadSnapshotService>().GetSnapshot()->Club()).Xi; };
    const auto changePlaces = [&](int a, int b) {
        player.Drags(CardIn(squad->board->fieldContainer, a), CardIn(squad->board->fieldContainer, b));
    };
    std::vector<int> eleven = lineup();
    // The first change, made before the new level and left unconfirmed. The list in eleven is
    // deliberately not changed with it, as this exchange is expected to be lost.
    changePlaces(eleven[1], eleven[2]);
    EXPECT_TRUE(squad->confirmCancelContainer->isVisible());
    PlayerCardDetailPopupView* popup = Opens(CardIn(squad->board->fieldContainer, eleven[0]));
    Chooses(popup, Tab::Level);
    PlayerCardDetailUpgradeTabView* level = popup->upgradeTab;
    for (int i = 0; i < 3 && !level->readyToUpgradeStateObj->IsActive(); ++i)
    {
        Pays(level->addXpLargeButton);
        QTest::qWait(900);
    }
    // Holds back the next reading of the club for six seconds. This opens the gap in which the
    // second change is made, after the new level but before the fresh squad arrives.
    player.SwitchServer("next", {{"procedure", "userclub_get"}, {"delayMs", 6000}});
    Pays(level->rankUpButton);
    player.Taps(popup->closeButton);
    ASSERT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
    EXPECT_FALSE(squad->confirmCancelContainer->isVisible());
    changePlaces(eleven[9], eleven[10]);
    // The refreshed squad has to be in before the buttons are looked at, or the test would not
    // show that the second change outlives it.
    EXPECT_TRUE(player.Waits([&] { return !player.Get<SquadSnapshotService>().IsOutdated(); }));
    QTest::qWait(300);
    EXPECT_TRUE(squad->confirmCancelContainer->isVisible());
    player.Taps(squad->confirmButton);
    EXPECT_TRUE(player.Waits([&] { return !squad->confirmCancelContainer->isVisible(); }));
    // The expected eleven is the one from the beginning with only the last two exchanged. Places 1
    // and 2 are back where they were.
    std::swap(eleven[9], eleven[10]);
    EXPECT_EQ(lineup(), eleven);
}

TEST_F(CardJourneyTest, ANewCaptainLeadsAlsoWhenTheAnswerIsLost)
{
    Begins();
    SquadTabView* squad = LooksAtSquad();
    const auto club = [&] { return ClubLineup::Of(player.Get<SquadSnapshotService>().GetSnapshot()->Club()); };
    const ClubLineup before = club();
    // Takes the man at place 3, or the one at place 4 if the captain stands at 3. A man who leads
    // already would prove nothing.
    const int id = before.Xi[before.Xi[3] == before.CaptainId ? 4 : 3];
    PlayerCardDetailPopupView* popup = Opens(CardIn(squad->board->fieldContainer, id));
    Chooses(popup, Tab::Info);
    player.SwitchServer("next", {{"procedure", "userclub_set_captain"}, {"drop", true}, {"times", 100}});
    player.Taps(popup->statsTab->captainButton);
    // Given 40 seconds, because calls that are dropped and made again take their time.
    EXPECT_TRUE(player.Waits([&] { return popup->statsTab->captainIndicator->IsActive(); }, 40));
    EXPECT_EQ(club().CaptainId, id);
}

TEST_F(CardJourneyTest, AnInjuredManIsHealed)
{
    Begins();
    SquadTabView* squad = LooksAtSquad();
    const int id = CardIn(squad->board->fieldContainer)->CardId();
    player.SwitchServer("condition", {{"card", id}, {"stamina", 35}, {"injury", 2}, {"injurySeconds", 7200}});
    PlayerCardDetailPopupView* popup = Opens(CardIn(squad->board->fieldContainer, id));
    PlayerCardDetailStatusTabView* status = popup->statusTab;
    player.TakesPicture("injured");
    // Counted before anything is chosen, so the difference at the end is the whole price of the
    // healing.
    const qint64 kits = Has("health");
    // Both needs are chosen first and then paid for together by one tap on the big button.
    player.Taps(status->healthActionButton);
    player.Taps(status->staminaActionButton);
    QTest::qWait(400);
    player.TakesPicture("injured-what-it-costs");
    Pays(status->bigSpendButton);
    EXPECT_TRUE(player.Waits([&] { return !status->healthActionButton->IsActive(); }));
    player.TakesPicture("healed");
    EXPECT_EQ(Has("health"), kits - 5);
    EXPECT_FALSE(status->warningRoot->IsActive());
    player.PressesBack();
    EXPECT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
}
