/*
 * Drives the popup of a player's card through its tabs and checks what is shown, what the server
 * is asked and what the popup's owner is told. A test sets the condition and the level on the
 * stage, opens a man and taps as a player would; a pause after a tap lets answers and animations
 * arrive. Since the stage changes its state with each request that it carries out, later numbers
 * follow from earlier taps. The tests go from the popup as a whole to contract, lost answers,
 * record, level and condition.
 */
#include "server/errors/ErrorCatalog.h"
#include "tests/ui/cards/CardStage.h"
#include "ui/cards/detail/UpgradeTabState.h"

#include <tuple>

namespace {
using Tab = PlayerCardDetailTab;
using View = PlayerCardDetailPopupView;

// With this error the payer can't know whether the server has acted, whereas `noFunds` is a plain
// refusal.
const GameServerError noLine("network.unreachable", GameServerError::CODE_NETWORK);
const GameServerError noFunds("economy.insufficient_funds", "CONFLICT");

// The test framework makes a new object for each test, so no condition, level or call is carried
// over from one to the next.
struct PlayerCardDetailTest : testing::Test, CardStage
{
    void Close()
    {
        world.popups.TryCloseActive();
        Pass(0.4);
    }
    Tab ChosenTab(const View* view) const
    {
        for (const PlayerCardDetailTabEntry* entry : view->tabBar->Entries())
            if (entry->IsChosen())
                return entry->Tab();
        // No tab has this value, so a popup without a chosen tab fails the comparison.
        return Tab(-1);
    }
    // Releases the requests that wait for `held`, which must be set. It is completed before it is
    // dropped, and the pause lets the waiting code run on.
    void Answer()
    {
        held->TryComplete();
        held.reset();
        Pass(0.3);
    }
};
}

// The popup itself

TEST_F(PlayerCardDetailTest, WhatIsMostUrgentIsOpenFirst)
{
    using Builder = PlayerCardDetailPopupBuilder;
    // An injury or low energy goes before a contract that is expiring, and the wish for the level
    // tab goes before a ban. With nothing to report the status tab is first.
    const std::pair<std::function<void(Builder&)>, Tab> cases[] = {
        {[](Builder&) {}, Tab::Status},
        {[](Builder& b) { b.SetContract(ContractStatus::Expired); }, Tab::Contract},
        {[](Builder& b) { b.SetContract(ContractStatus::Expiring).SetInjury(PlayerInjuryLevel::Minor); }, Tab::Status},
        {[](Builder& b) { b.SetContract(ContractStatus::Expiring).SetEnergy(EnergyBand::Low); }, Tab::Status},
        {[](Builder& b) { b.SetIsBanned(true).SetPreferUpgradeTab(true); }, Tab::Level}};
    for (const auto& [say, first] : cases)
    {
        PlayerCardDetailPopupBuilder man = Man(7);
        say(man);
        EXPECT_EQ(ChosenTab(Open(man)), first);
        Close();
    }
}

TEST_F(PlayerCardDetailTest, WithoutStaminaTirednessOpensNothingAndCostsNothing)
{
    group = ExperimentVariants::CONTROL;
    // The stage has already fetched the other group in its constructor, so the change needs a
    // second fetch.
    Forget(experiments.FetchAsync({}));
    condition.Stamina = 10;
    // With stamina in play, low energy would be a reason to open the status tab; here the contract
    // has to win.
    View* view = Open(Man(7).SetContract(ContractStatus::Expired).SetEnergy(EnergyBand::Low));
    EXPECT_EQ(ChosenTab(view), Tab::Contract);
    Choose(view, Tab::Status);
    EXPECT_EQ(world.currencies.EnabledKeys(), std::set<QString>{"health"});
    EXPECT_FALSE(view->statusTab->staminaPanelRoot->IsActive());
    EXPECT_FALSE(view->statusTab->warningRoot->IsActive());
    Save("card-status-without-energy");
    condition.InjuryLevel = PlayerInjuryLevel::Minor;
    condition.InjuryHealsAtUnix = world.frames.WallTimeMs() / 1000 + 1800;
    // The tab is open already, and tapping it again makes it read the changed condition.
    Choose(view, Tab::Status);
    Save("card-status-limping");
    condition.InjuryLevel = PlayerInjuryLevel::Severe;
    Choose(view, Tab::Status);
    Save("card-status-sling");
}

TEST_F(PlayerCardDetailTest, EachTabHasItsBalancesAndTheContractsBadgeStaysOffItsOwn)
{
    // Few enough for the badge; the contract test below shows that 14 are not.
    condition.ContractMatchesRemaining = 8;
    View* view = Open(Man(7));
    EXPECT_TRUE(world.headerForeground.IsForeground());
    EXPECT_TRUE(HasBadge(view, Tab::Contract));
    // Starts on the contract tab and then leaves it, so the badge is seen to vanish and to come
    // back.
    const std::pair<Tab, std::set<QString>> balances[] = {{Tab::Contract, {"money"}},
                                                          {Tab::Info, {}},
                                                          {Tab::Level, {"token", "money"}},
                                                          {Tab::Status, {"stamina", "health"}}};
    for (const auto& [tab, keys] : balances)
    {
        Choose(view, tab);
        EXPECT_EQ(world.currencies.EnabledKeys(), keys);
        EXPECT_EQ(HasBadge(view, Tab::Contract), tab != Tab::Contract);
    }
    Close();
    EXPECT_TRUE(world.currencies.EnabledKeys().empty());
    EXPECT_FALSE(world.headerForeground.IsForeground());
    // He still has 8 matches left, so it is his retirement alone that takes the badge away.
    condition.IsRetired = true;
    EXPECT_FALSE(HasBadge(Open(Man(7)), Tab::Contract)) << "his contract runs out for good";
}

TEST_F(PlayerCardDetailTest, OnlyAStarterCanBeOutOfPosition)
{
    // On the bench he keeps the foreign position but has no penalty points.
    const auto misplaced = [this](bool isInXI) {
        return Open(
            Man(7).SetCurrentPosition(PositionCode::ST).SetIsInXI(isInXI).SetPositionPenaltyPoints(isInXI ? 13 : 0));
    };
    const View* view = misplaced(true);
    EXPECT_TRUE(view->outOfPositionWarning->IsActive());
    EXPECT_EQ(view->penaltyText->Text(), "( کاهش 13 قدرت )");
    // Card 6 is rated 84, and 84 less 13 is 71.
    EXPECT_EQ(view->ratingText->Text(), "71");
    EXPECT_NE(view->ratingText->Color(), QColor(Qt::white));
    Save("card-out-of-position");
    SaveShortAndLong("card-out-of-position");
    Close();
    view = misplaced(false);
    EXPECT_FALSE(view->outOfPositionWarning->IsActive());
    EXPECT_EQ(view->ratingText->Color(), QColor(Qt::white));
}

TEST_F(PlayerCardDetailTest, WhatComesLateForOneManNeverTouchesTheNext)
{
    View* view = Open(Man(7).SetPreferUpgradeTab(true));
    Choose(view, Tab::Contract);
    // From here on answers wait, although the server carries out each request at once.
    held.emplace();
    calls.clear();
    // These are just enough points to be ready, so the late answer could bring a "ready 7"; the
    // reports at the end show that it is not told once the popup has gone on.
    level.Xp = 68;
    Choose(view, Tab::Contract); // loads once more
    Tap(view->contractTab->renewButton);
    Pass(0.3);
    Tap(view->contractTab->spendButton);
    Pass(0.1);
    EXPECT_TRUE(calls.contains("renew 7 1 0"));
    Close();

    // Takes the source out without completing it: the first man's answers keep waiting while those
    // for the second come at once.
    auto late = std::exchange(held, {});
    // The first man's renewal has already put 41 into his late answer, so a 20 that stays proves
    // that it did not reach the second man.
    condition.ContractMatchesRemaining = 20;
    ASSERT_EQ(Open(Man(8).SetContract(ContractStatus::Expired)), view) << "the popup is kept";
    EXPECT_EQ(view->contractTab->matchesRemainingText->Text(), "20");
    late->TryComplete();
    Pass(1.2);
    EXPECT_EQ(view->contractTab->matchesRemainingText->Text(), "20");
    EXPECT_TRUE(view->contractTab->spendButton->IsInteractable());
    EXPECT_EQ(reports, QStringList{"condition 7"}) << "what was paid for is told all the same";
}

// His contract

TEST_F(PlayerCardDetailTest, AContractGrowsStepByStepUpToItsCap)
{
    // One step leads to 48. A second would lead to 51, which is over the cap and is answered with
    // a message.
    condition.ContractMatchesRemaining = 45;
    View* view = Open(Man(7).SetContract(ContractStatus::Expiring));
    PlayerCardDetailContractTabView* tab = view->contractTab;
    Save("card-contract-starter");
    Tap(tab->renewButton);
    Pass(0.4);
    EXPECT_EQ(tab->matchesRemainingText->Text(), "48");
    EXPECT_TRUE(tab->adButton->IsActive() && tab->spendButton->IsActive() && !tab->bigSpendButton->IsActive());
    Save("card-contract-renew");
    Tap(tab->renewButton);
    Pass(0.1);
    EXPECT_EQ(tab->matchesRemainingText->Text(), "48");
    EXPECT_EQ(Take(witness.toasts), QStringList{PlayerCardDetailContractTabPresenter::CONTRACT_CAP_MESSAGE});
    Tap(tab->cancelButton);
    EXPECT_FALSE(tab->confirmRoot->IsActive());
    // The 48 was a preview: nothing has been sent, so cancelling shows the old number again.
    EXPECT_EQ(tab->matchesRemainingText->Text(), "45");

    condition.ContractMatchesRemaining = 8;
    Choose(view, Tab::Contract);
    Save("card-contract-expiring");
    Tap(tab->renewButton);
    // The first tap opens the choice with one step and the second makes it two. From two steps on
    // the advert is no longer offered and the big button takes the place of the small one.
    Tap(tab->renewButton);
    Pass(0.3);
    EXPECT_TRUE(!tab->adButton->IsActive() && !tab->spendButton->IsActive() && tab->bigSpendButton->IsActive());
    // A step costs 31 at this level, so two cost 62.
    EXPECT_EQ(tab->bigSpendCostText->Text(), "62") << "two steps of a gold man of level 2";
    Save("card-contract-renew-more");
    // Cleared right before paying, so that the lists below hold the payment and nothing that was
    // loaded earlier.
    calls.clear();
    server.calls.clear();
    Tap(tab->bigSpendButton);
    Pass(0.2);
    EXPECT_EQ(calls, QStringList{"renew 7 2 0"});
    EXPECT_EQ(server.calls, QStringList{"wallet"});
    EXPECT_EQ(reports, QStringList{"condition 7"});
    // The new number is checked after a longer pause than the request itself needs: 8 and twice 3
    // make 14.
    Pass(1);
    EXPECT_EQ(tab->matchesRemainingText->Text(), "14");
    EXPECT_FALSE(HasBadge(view, Tab::Contract));
}

TEST_F(PlayerCardDetailTest, WhoCannotRenewHearsWhy)
{
    // The level is needed for the price. Its failure is kept quiet on opening and told when he
    // taps the button, and the next tap tries again.
    levelError = GameServerError("common.internal", "INTERNAL");
    const View* view = Open(Man(7).SetContract(ContractStatus::Expiring));
    EXPECT_EQ(witness.toasts, QStringList()) << "he may not want to";
    Tap(view->contractTab->renewButton);
    Pass(0.3);
    EXPECT_EQ(Take(witness.toasts), QStringList{ErrorCatalog::ToMessage(*levelError)});
    EXPECT_FALSE(view->contractTab->confirmRoot->IsActive());
    levelError.reset();
    Tap(view->contractTab->renewButton);
    Pass(0.3);
    EXPECT_TRUE(view->contractTab->confirmRoot->IsActive());
    EXPECT_EQ(view->contractTab->spendCostText->Text(), "31");
    // The new prices arrive while the choice is open and must replace the 31 on the spot.
    config.Set(R"({"condition":{"contract_rules":{"renewCostByTier":{"gold":[40,40,40]}}}})");
    EXPECT_EQ(view->contractTab->spendCostText->Text(), "40") << "he pays what he reads";
}

TEST_F(PlayerCardDetailTest, AnAdvertRenewsOneStepAndSpendsNothing)
{
    condition.ContractMatchesRemaining = 0;
    View* view = Open(Man(7).SetContract(ContractStatus::Expired));
    PlayerCardDetailContractTabView* tab = view->contractTab;
    Save("card-contract-expired");
    // Chooses one step and pays for it with an advert. The lists are cleared in between, so they
    // hold just what follows the advert.
    const auto watch = [&] {
        Tap(tab->renewButton);
        Pass(0.3);
        calls.clear();
        server.calls.clear();
        Tap(tab->adButton);
        Pass(0.6);
    };
    // A film that is broken off earns nothing, so no request may go out.
    adverts.isWatchedToTheEnd = false;
    watch();
    EXPECT_TRUE(calls.isEmpty());
    EXPECT_TRUE(tab->confirmRoot->IsActive()) << "another try needs no other choice";
    Tap(tab->cancelButton);

    adverts.isWatchedToTheEnd = true;
    // This refusal is used up by the first request. As `isLost` is not set, the server has not
    // renewed anything and the contract stays at 0.
    error = noLine;
    watch();
    EXPECT_EQ(calls, QStringList{"renew 7 1 1"});
    EXPECT_EQ(adverts.shown, 2);
    Tap(tab->cancelButton);
    // The film from the failed try still counts, so the request is sent again without showing
    // another. The 2 includes the one that was broken off.
    watch();
    EXPECT_EQ(adverts.shown, 2) << "nobody watches a second film for one favour";
    EXPECT_EQ(calls, QStringList{"renew 7 1 1"});
    EXPECT_EQ(server.calls, QStringList()) << "no balance has changed";
    Pass(1);
    // The failed request and the repeated one together give one step, from 0 to 3.
    EXPECT_EQ(tab->matchesRemainingText->Text(), "3");
}

TEST_F(PlayerCardDetailTest, ARetiredManSignsNothingMore)
{
    // The contract has 4 matches left and is expiring, so without his retirement the button would
    // be open to him.
    condition.IsRetired = true;
    condition.ContractMatchesRemaining = 4;
    const View* view = Open(Man(7).SetContract(ContractStatus::Expiring));
    EXPECT_FALSE(view->contractTab->renewButton->IsInteractable());
    EXPECT_TRUE(view->contractTab->warningRoot->IsActive());
    Save("card-contract-retired");
}

TEST_F(PlayerCardDetailTest, AManOnTheBenchIsSoldForWhatHisLevelIsWorth)
{
    // What the sale brings, read when the question is answered; empty means that there was no
    // sale.
    std::optional<int> brings;
    const auto bench = [&] {
        return Man(7)
            .SetIsInXI(false)
            .SetIsSellable(true)
            .SetSellPrice(90)
            .SetContract(ContractStatus::Expiring)
            .SetOnSellRequestedAsync([&](int) { return Done(brings); });
    };
    View* view = Open(bench());
    // The price given to the builder is 90; his level raises it once it has been loaded.
    EXPECT_EQ(view->contractTab->sellPrice->amountText->Text(), "100") << "he is of level 2";
    Save("card-sale");
    const auto sell = [&] {
        witness.lines.clear();
        Tap(view->contractTab->sellButton);
        Pass(0.5);
        auto* question = Find<ConfirmPopupView>();
        // A failure here leaves this lambda and not the whole test.
        ASSERT_TRUE(question);
        Save("card-sale-confirm");
        Tap(question->yesButton);
        Pass(0.4);
    };
    sell();
    // The money on display is held back while the sale is under way and let go when it comes to
    // nothing.
    EXPECT_EQ(witness.lines, (QStringList{"hold money", "release money"}));
    EXPECT_TRUE(view->IsActive()) << "nobody took him";
    brings = 100;
    sell();
    // After a sale the release may come later, so just the start of the holding is checked.
    EXPECT_EQ(witness.lines.first(), "hold money");
    EXPECT_TRUE(Find<View>()) << "first he sees his money";
    // The popup has to close by itself now, even though he has moved to another tab.
    Choose(view, Tab::Info);
    Pass(0.6);
    EXPECT_FALSE(Find<View>()) << "another tab does not keep a man who has gone";
}

TEST_F(PlayerCardDetailTest, AStarterIsNotForSale)
{
    // The price alone makes the sale appear, but a man of the first eleven is refused with a
    // message. Without a price, as at the end, there is no sale to see.
    const View* view = Open(Man(7).SetSellPrice(90).SetContract(ContractStatus::Expiring));
    ASSERT_TRUE(view->contractTab->saleRoot->IsActive());
    Tap(view->contractTab->sellButton);
    Pass(0.1);
    EXPECT_EQ(witness.toasts,
              QStringList{ErrorCatalog::ToMessage(GameServerError::Client("owned_cards.cannot_sell_squadded"))});
    Close();
    EXPECT_FALSE(Open(Man(7).SetContract(ContractStatus::Expiring))->contractTab->saleRoot->IsActive());
}

// What nobody heard of

TEST_F(PlayerCardDetailTest, APaymentWithoutAnAnswerShowsOnceTheServerTells)
{
    condition.Stamina = 35;
    condition.ContractMatchesRemaining = 8;
    View* view = Open(Man(7).SetEnergy(EnergyBand::Low));
    // Has the server carry out the payment and then answer with a broken line. The popup can't
    // tell this from a failure until the outdated conditions are loaded again.
    const auto loses = [&](const ButtonElement* button) {
        isLost = true;
        error = noLine;
        Pass(0.3);
        Tap(button);
        Pass(0.3);
        fresh.facts.Outdate({Fact::Conditions}, true); // as every payment does
    };
    Tap(view->statusTab->staminaActionButton);
    loses(view->statusTab->spendButton);
    EXPECT_TRUE(view->statusTab->confirmRoot->IsActive()) << "another try is the same payment";
    Pass(4);
    EXPECT_FALSE(view->statusTab->confirmRoot->IsActive()) << "he has had his rest";
    // One step took him from 35 to 55, so the payment was carried out once and not repeated.
    EXPECT_TRUE(view->statusTab->staminaPercentTxt->Text().contains("55%"));

    Choose(view, Tab::Contract);
    Tap(view->contractTab->renewButton);
    loses(view->contractTab->spendButton);
    Pass(4);
    EXPECT_FALSE(view->contractTab->confirmRoot->IsActive());
    // Again a single step, from 8 to 11.
    EXPECT_EQ(view->contractTab->matchesRemainingText->Text(), "11");

    Choose(view, Tab::Level);
    // The large training carries his 20 points past the 68 that he needs, but the tab goes on
    // showing progress until it hears of it.
    loses(view->upgradeTab->addXpLargeButton);
    EXPECT_TRUE(view->upgradeTab->progressStateObj->IsActive());
    Pass(4);
    EXPECT_TRUE(view->upgradeTab->readyToUpgradeStateObj->IsActive());
    loses(view->upgradeTab->rankUpButton);
    Pass(4);
    EXPECT_FALSE(view->upgradeTab->readyToUpgradeStateObj->IsActive());
    // One rank up from 85. A second payment for the same rise would show 87.
    EXPECT_EQ(view->ratingText->Text(), "86");
}

// His record

TEST_F(PlayerCardDetailTest, TheRecordIsThatOfAGoalkeeperOrOfAFieldPlayer)
{
    // The numbers are the same for both kinds of player, so it is his position that decides which
    // group is seen: 24 goals here, 412 saves for the goalkeeper.
    View* view = Open(Man(7));
    Choose(view, Tab::Info);
    EXPECT_TRUE(view->statsTab->outfieldGroup->IsActive());
    EXPECT_EQ(view->statsTab->goalsText->Text(), "24");
    EXPECT_LT(view->statsTab->matchesPlayedText->width(), 300) << "1138 leaves its sign free";
    Save("card-info");
    Close();
    // Card 2 is a GK first and a RB second, so the first position has to decide.
    view = Open(Man(7, 2).SetIsCaptain(true)); // He can play elsewhere, too.
    Choose(view, Tab::Info);
    EXPECT_TRUE(view->statsTab->goalkeeperGroup->IsActive());
    EXPECT_FALSE(view->statsTab->outfieldGroup->IsActive());
    EXPECT_EQ(view->statsTab->savesText->Text(), "412");
    Save("card-info-goalkeeper");
    Close();
    // With empty stats neither group is shown, while his age comes from the card and stays.
    view = Open(Man(7).SetStats({}).SetIsInXI(false));
    Choose(view, Tab::Info);
    EXPECT_FALSE(view->statsTab->outfieldGroup->IsActive() || view->statsTab->goalkeeperGroup->IsActive());
    EXPECT_EQ(view->statsTab->ageText->Text(), "27");
    EXPECT_FALSE(view->statsTab->captainButton->IsInteractable());
    Save("card-info-newcomer");
}

TEST_F(PlayerCardDetailTest, TheArmbandIsHisOnceTheSquadAgrees)
{
    bool agrees = false;
    View* view = Open(Man(7).SetOnCaptainChangedAsync([&](int) { return Done(bool(agrees)); }));
    Choose(view, Tab::Info);
    // Two rounds: the squad first refuses and the armband stays away, then it agrees and the loop
    // ends. The assertion inside also keeps the loop from running forever if the armband never
    // comes.
    for (agrees = false; !view->statsTab->captainIndicator->IsActive(); agrees = true)
    {
        EXPECT_TRUE(view->statsTab->captainButton->IsInteractable());
        Tap(view->statsTab->captainButton);
        Pass(0.5);
        ASSERT_EQ(view->statsTab->captainIndicator->IsActive(), agrees);
    }
    Save("card-info-captain");
}

// His level

TEST_F(PlayerCardDetailTest, TrainingMakesHimReadyAndIsToldInOrder)
{
    View* view = Open(Man(7).SetPreferUpgradeTab(true));
    PlayerCardDetailUpgradeTabView* tab = view->upgradeTab;
    Save("card-level");
    EXPECT_TRUE(tab->progressStateObj->IsActive());
    Tap(tab->addXpSmallButton);
    // Short enough to catch the gain while it is still moving; the number itself is checked after
    // the next pause.
    Pass(0.25);
    Save("card-level-gain");
    EXPECT_EQ(Take(reports), QStringList{"progress 7"});
    EXPECT_EQ(Take(witness.lines), QStringList{"sink 10 player_xp xp_small"});
    Pass(0.8);
    // 20 and the 10 bought for as many tokens.
    EXPECT_EQ(tab->currentStepTxt->Text(), "30");
    Tap(tab->addXpLargeButton);
    Pass(0.1);
    // The two reports come in this order and before the bar has filled, which is why the old state
    // is still expected below.
    EXPECT_EQ(Take(reports), (QStringList{"ready 7", "progress 7"}));
    EXPECT_TRUE(tab->progressStateObj->IsActive()) << "first the bar fills";
    Pass(1);
    EXPECT_TRUE(tab->readyToUpgradeStateObj->IsActive());
    EXPECT_TRUE(HasBadge(view, Tab::Level));
    Save("card-level-ready");
    SaveShortAndLong("card-level-ready");
}

TEST_F(PlayerCardDetailTest, HeRisesToHisLastLevel)
{
    // One level below his last, with 7 points more than he needs.
    level = {.Tier = "gold",
             .Xp = 120,
             .Rank = 4,
             .MaxRank = 5,
             .NextXpThreshold = 113,
             .NextRankCost = 1200,
             .EffectiveOverall = 87};
    // The stage starts with 500, which is less than the 1,200 of this rise, and the wallet has to
    // load the new balance before he can pay.
    server.balances.Money = 5000;
    Forget(wallet.RefreshAsync({}));
    PlayerCardDetailPopupBuilder man = Man(7);
    View* view = Open(man.SetPreferUpgradeTab(true));
    EXPECT_EQ(view->upgradeTab->rankUpCostTxt->Text(), "1,200");
    Tap(view->upgradeTab->rankUpButton);
    // Early enough to show that the owner is told before the celebration is over.
    Pass(0.12);
    EXPECT_EQ(reports, QStringList{"upgraded 7"}) << "before the celebration";
    Save("card-rank-up");
    Pass(0.35);
    Save("card-rank-up-paper");
    Pass(1.3);
    EXPECT_TRUE(view->upgradeTab->lastLevelStateObj->IsActive()) << "although he has points enough";
    // The builder's card is the one that the popup changes: 88 less the 84 it was released with is
    // 4.
    EXPECT_EQ(man.Model().Card->AdditionalActiveScore, level.EffectiveOverall - man.Model().Card->BaseOverall);
    EXPECT_EQ(view->ratingText->Text(), "88");
    EXPECT_EQ(witness.lines, QStringList{"sink 1200 player_rank_up rank_up"});
    Pass(1);
    Save("card-level-last");
}

TEST_F(PlayerCardDetailTest, ARiseIsToldAlsoWhenHeLooksElsewhere)
{
    // Two points over the threshold of 68, so the rise is open to him.
    level.Xp = 70;
    PlayerCardDetailPopupBuilder man = Man(7);
    View* view = Open(man.SetPreferUpgradeTab(true));
    // Set before the tap, so that the popup is closed while the payment is still on its way.
    held.emplace();
    Tap(view->upgradeTab->rankUpButton);
    Pass(0.1);
    Close();
    Answer();
    EXPECT_EQ(reports, QStringList{"upgraded 7"});
    // He rises from 85 to 86, which is 2 above the 84 of his card.
    EXPECT_EQ(man.Model().Card->AdditionalActiveScore, 2);
    EXPECT_TRUE(server.calls.contains("wallet"));
}

TEST_F(PlayerCardDetailTest, ARefusalIsSaidInItsOwnWay)
{
    View* view = Open(Man(7).SetPreferUpgradeTab(true));
    // Each row says whether a message or a dialog is expected; a broken line brings neither of
    // them.
    const std::tuple<GameServerError, bool, bool> cases[] = {
        {noFunds, true, false}, {{"progression.xp_at_cap", "CONFLICT"}, false, true}, {noLine, false, false}};
    for (const auto& [refusal, hasToast, hasDialog] : cases)
    {
        // Taken by the next training, so each round needs its own.
        error = refusal;
        witness.toasts.clear();
        Tap(view->upgradeTab->addXpSmallButton);
        Pass(0.5);
        EXPECT_EQ(!witness.toasts.isEmpty(), hasToast);
        auto* dialog = Find<ConfirmPopupView>();
        EXPECT_EQ(dialog != nullptr, hasDialog);
        // The dialog has to go, or it would still be there in the next round.
        if (dialog)
            Tap(dialog->okButton);
        Pass(0.4);
        EXPECT_TRUE(view->upgradeTab->addXpSmallButton->IsInteractable());
    }
}

TEST(UpgradeTabStateTest, ALevelReadsItsOwnRow)
{
    // The first row of costs is in coins and the second in gems, with a column for each level.
    const TrainingMeta meta{.MaxLevel = 3, .XpPerLevel = {10, 20, 30}, .XpBoostCostPerLevel = {{1, 2, 3}, {4, 5, 6}}};
    // Level 2 reads the second column: 20, 2 and 5. Level 0 reads the first, and 9, beyond the
    // last level, reads the third.
    const int rows[][4] = {{0, 10, 1, 4}, {2, 20, 2, 5}, {9, 30, 3, 6}};
    for (const auto& [current, xp, coins, gems] : rows)
    {
        const UpgradeTabState state = UpgradeTabState::FromMeta(meta, current, 7);
        EXPECT_EQ(std::tuple(state.XpForNextLevel, state.CoinsCost, state.GemsCost), std::tuple(xp, coins, gems));
        EXPECT_EQ(state.IsMaxLevel(), current >= 3);
    }
}

// How he feels

TEST_F(PlayerCardDetailTest, ATiredManIsFedStepByStep)
{
    const qint64 now = world.frames.WallTimeMs() / 1000;
    // One step makes 55, and four make him full: 35 and 80 would be 115, of which 100 count.
    condition.Stamina = 35;
    condition.StaminaFullAtUnix = now + 6 * 3600 + 60;
    View* view = Open(Man(7).SetEnergy(EnergyBand::Low));
    PlayerCardDetailStatusTabView* tab = view->statusTab;
    EXPECT_EQ(tab->staminaStateTxt->Text(), "خسته");
    Save("card-status-tired");
    Tap(tab->staminaActionButton);
    Pass(0.4);
    EXPECT_TRUE(tab->staminaPercentTxt->Text().contains("55%"));
    EXPECT_TRUE(tab->adButton->IsActive());
    Save("card-status-queue");
    // With the first tap these make six, but the steps stop at the four that he can use, at a
    // price of one each.
    for (int i = 0; i < 5; ++i)
        Tap(tab->staminaActionButton);
    EXPECT_TRUE(tab->staminaPercentTxt->Text().contains("100%"));
    EXPECT_EQ(tab->staminaCostTxt->Text(), "4") << "more would be wasted";
    EXPECT_FALSE(tab->adButton->IsActive());

    // Refused once and without effect, so the four steps must still stand for the second try.
    error = GameServerError("condition.card_not_found", "NOT_FOUND");
    Pass(0.3);
    Tap(tab->bigSpendButton);
    Pass(0.3);
    EXPECT_EQ(tab->staminaCostTxt->Text(), "4") << "ready for another try";
    EXPECT_TRUE(tab->confirmRoot->IsActive());
    // Forgets the refused request, so the list below shows the second one alone.
    calls.clear();
    server.calls.clear();
    Tap(tab->bigSpendButton);
    Pass(0.4);
    EXPECT_EQ(calls, QStringList{"recover 7 4 0"});
    EXPECT_EQ(server.calls, QStringList{"wallet"});
    EXPECT_EQ(reports, QStringList{"condition 7"});
    Save("card-status-recovering");
    Pass(1.5);
    EXPECT_EQ(tab->staminaBar->Value(), 1);
    EXPECT_FALSE(tab->staminaActionButton->IsActive());
    Save("card-status");
}

TEST_F(PlayerCardDetailTest, AnInjuredAndBannedManShowsAllThatKeepsHimOut)
{
    const qint64 now = world.frames.WallTimeMs() / 1000;
    // Everything that can keep a man out comes at once: tired, badly hurt and banned for a match.
    condition = {.Stamina = 58,
                 .MaxStamina = 100,
                 .InjuryLevel = PlayerInjuryLevel::Severe,
                 .StaminaFullAtUnix = now + 2 * 3600 + 600,
                 .InjuryHealsAtUnix = now + 5 * 3600 + 600,
                 .ContractMatchesRemaining = 20,
                 .SuspensionMatchesRemaining = 1};
    // Fewer than the five kits that a severe injury takes, while there is stamina enough for the
    // step below.
    server.balances.Health = 3;
    Forget(wallet.RefreshAsync({}));
    View* view = Open(Man(7).SetInjury(PlayerInjuryLevel::Severe).SetIsBanned(true));
    PlayerCardDetailStatusTabView* tab = view->statusTab;
    Save("card-status-injured");
    SaveShortAndLong("card-status-injured");
    Tap(tab->healthActionButton);
    Pass(0.3);
    EXPECT_FALSE(tab->adButton->IsActive()) << "a severe injury takes five kits";
    Tap(tab->staminaActionButton);
    Pass(0.3);
    EXPECT_EQ(tab->staminaCostTxt->Color(), QColor(Qt::white));
    EXPECT_EQ(tab->healthCostTxt->Color(), QColor(Qt::red)) << "each price by its own balance";
    EXPECT_EQ(tab->spendCostTxt->Color(), QColor(Qt::white));
    Save("card-status-injured-queue");
    calls.clear();
    // One balance that is too small stops the whole payment, including the part that he could
    // afford.
    Tap(tab->bigSpendButton);
    Pass(0.2);
    EXPECT_TRUE(calls.isEmpty()) << "the kits are not there";
}

TEST_F(PlayerCardDetailTest, AHealthyManWithARedCardWearsNoBandage)
{
    // A named function object, because it calls itself for the children. It doesn't look below an
    // item that is hidden, since nothing in there can be seen.
    const std::function<bool(const QQuickItem*)> hasBandage = [&](const QQuickItem* item) {
        const auto* picture = qobject_cast<const ImageElement*>(item);
        return item->isVisible() && ((picture && picture->Source() == ":/icons/injury.svg") ||
                                     std::ranges::any_of(item->childItems(), hasBandage));
    };
    condition.SuspensionMatchesRemaining = 1;
    EXPECT_FALSE(hasBandage(Open(Man(7).SetIsBanned(true))));
    Save("card-banned");
    Close();
    // The counterpart: with an injury the same search has to find the picture, which proves that
    // it looks for the right one.
    condition.InjuryLevel = PlayerInjuryLevel::Severe;
    condition.InjuryHealsAtUnix = world.frames.WallTimeMs() / 1000 + 1800;
    EXPECT_TRUE(hasBandage(Open(Man(7).SetInjury(PlayerInjuryLevel::Severe).SetIsBanned(true))));
}

TEST_F(PlayerCardDetailTest, ALightInjuryHealsForAnAdvert)
{
    condition.InjuryLevel = PlayerInjuryLevel::Minor;
    // Half an hour from now, so the injury can't heal by itself during the test.
    condition.InjuryHealsAtUnix = world.frames.WallTimeMs() / 1000 + 1800;
    View* view = Open(Man(7, 2).SetInjury(PlayerInjuryLevel::Minor));
    Save("card-status-hurt-goalkeeper");
    Tap(view->statusTab->healthActionButton);
    calls.clear();
    server.calls.clear();
    Pass(0.3);
    Tap(view->statusTab->adButton);
    Pass(0.6);
    // No step of rest, just the healing, paid for with an advert; the wallet is therefore not
    // loaded again.
    EXPECT_EQ(calls, QStringList{"recover 7 0+heal 1"});
    EXPECT_EQ(server.calls, QStringList());
    EXPECT_FALSE(view->statusTab->healthActionButton->IsActive());
}

TEST_F(PlayerCardDetailTest, WhatHealsByItselfMeanwhileIsNotForSale)
{
    const qint64 now = world.frames.WallTimeMs();
    world.frames.SetWallTime(now);
    condition.InjuryLevel = PlayerInjuryLevel::Minor;
    condition.InjuryHealsAtUnix = now / 1000 + 1800;
    View* view = Open(Man(7).SetInjury(PlayerInjuryLevel::Minor));
    // One second after the injury should have healed by the phone's clock. The server still calls
    // him hurt, and its word counts, so the button stays.
    world.frames.SetWallTime(now + 1801 * 1000);
    Pass(1.5);
    EXPECT_TRUE(view->statusTab->healthActionButton->IsActive()) << "the phone's clock is ahead of the server's";
    condition.InjuryLevel = PlayerInjuryLevel::None;
    condition.InjuryHealsAtUnix = 0;
    // Enough time for the popup to ask once more, and now the server says that he is well.
    world.frames.Advance(30);
    Pass(0.3);
    EXPECT_FALSE(view->statusTab->healthActionButton->IsActive());
}

TEST_F(PlayerCardDetailTest, NumbersAreRoundedAsEverywhere)
{
    // A half goes to the even number: 12.5 becomes 12 and 37.5 becomes 38. A maximum of 0 gives 0
    // instead of a division by it.
    EXPECT_EQ(PlayerCardDetailStatusTabView::Percent(1, 8), 12); // 12.5
    EXPECT_EQ(PlayerCardDetailStatusTabView::Percent(3, 8), 38); // 37.5
    EXPECT_EQ(PlayerCardDetailStatusTabView::Percent(1, 0), 0);
    // All ends are measured from second 1000: 0 means that there is none, 900 is past, and 1059 is
    // 59 seconds away. Larger units are rounded down, so 90 seconds are one minute.
    const std::pair<qint64, const char*> ends[] = {{0, ""},
                                                   {900, "بهبود خودکار: به‌زودی"},
                                                   {1059, "بهبود خودکار: 59 ثانیه"},
                                                   {1090, "بهبود خودکار: 1 دقیقه"},
                                                   {4600, "بهبود خودکار: 1 ساعت"}};
    for (const auto& [end, text] : ends)
        EXPECT_EQ(PlayerCardDetailStatusTabPresenter::CountdownText(end, 1000), text);
    // The values lie on the borders: 14 is the last of the lowest band, while 15 and 40 already
    // belong to the band above.
    for (const auto& [stamina, text] :
         {std::pair(14, "بسیار خسته"), std::pair(15, "خسته"), std::pair(40, "جای بهبود دارد")})
    {
        condition.Stamina = stamina;
        EXPECT_EQ(Open(Man(7))->statusTab->staminaStateTxt->Text(), text);
        Close();
    }
}
