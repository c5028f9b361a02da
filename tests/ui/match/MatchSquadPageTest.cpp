/*
 * Checks the substitution rule by itself and then the squad page that applies it. The rule tests
 * work on a bare LineupEditor with small made-up line-ups. The page tests play a first half, open
 * the page in one of its modes and raise swaps on its board. Open wires the page's callbacks to
 * the fixture's counters and to a pending answer, so a test sees what was handed on and decides
 * when and how a confirmation ends.
 */
#include "ui/match/squad/MatchSquadPage.h"
#include "tests/ui/match/MatchPagesStage.h"

#include <gtest/gtest.h>

namespace {
const QString limit = "client.max_substitutions_reached";
const QString noReturn = "client.substitute_cannot_return";
const QString sentOff = "client.sent_off_cannot_be_replaced";

struct MatchSquadPageTest : testing::Test, MatchPagesStage
{
    MatchSquadPageView* Open(MatchSquadMode mode = MatchSquadMode::InMatch)
    {
        MatchSquadPageBuilder page;
        page.SetMode(mode)
            .SetConfirmChangesAsync([this](std::vector<int> xi, std::vector<int>, int, int) {
                confirmed.push_back(xi);
                return answer.Task();
            })
            .SetReturnToMatch([this] { ++returns; })
            .SetContinueToSecondHalfAsync([this] {
                ++secondHalves;
                return Done();
            });
        return Show<MatchSquadPageView>(page.Build());
    }
    // Gives the ids of the active cards in rising order, so that a comparison does not depend on
    // the order of the children. Hidden cards and other items are passed over.
    std::vector<int> Cards(const QQuickItem* container) const
    {
        std::vector<int> cards;
        for (const QQuickItem* item : container->childItems())
            if (const auto* card = qobject_cast<const SquadPlayerElement*>(item); card && card->IsActive())
                cards.push_back(card->CardId());
        std::ranges::sort(cards);
        return cards;
    }

    CompletionSource<bool> answer;
    std::vector<std::vector<int>> confirmed;
    // These counters run on over several Open calls in one test, so a test that opens the page
    // again resets what it wants to count afresh.
    int returns = 0;
    int secondHalves = 0;
};
}

TEST(MatchSubstitutionRuleTest, SaysWhoMayComeOn)
{
    const auto hasLeft = [](int card) { return card == 5; };
    const auto isSentOff = [](int card) { return card == 2; };
    // Card 5 began the match and has left it, 4 stands in his place, and 2 is sent off. The limit
    // is 3.
    MatchSubstitutionRule rule({1, 2, 3, 5}, 3, 1, hasLeft, isSentOff);
    LineupEditor editor;
    editor.Rule = &rule;
    editor.Load({1, 2, 3, 4}, {5, 6, 7, 8}, 1, 1);
    // An empty string means that the swap went through and the line-up has changed, so each check
    // builds on the ones before it.
    const auto swap = [&](int in, int out) {
        return editor.TrySwap(in, out) == SwapOutcome::Rejected ? editor.LastRejectionKey() : QString();
    };
    EXPECT_EQ(swap(6, 2), sentOff);
    EXPECT_EQ(swap(5, 1), noReturn);
    EXPECT_EQ(swap(2, 1), QString()) << "moving about costs nothing";
    // The count fits the men on the field who are missing from the rule's first list: 4 alone
    // gives 1, with 6 and 7 it is 3, and once 3 is back for 7 it is 2.
    EXPECT_EQ(rule.UsedSubstitutions(editor), 1);
    EXPECT_EQ(swap(6, 1), QString());
    EXPECT_EQ(swap(7, 3), QString());
    EXPECT_EQ(rule.UsedSubstitutions(editor), 3);
    EXPECT_EQ(swap(8, 4), limit);
    // Putting 8 in place of 7 would leave three newcomers, yet at the limit it is refused all the
    // same.
    EXPECT_EQ(swap(8, 7), limit) << "also for another newcomer";
    EXPECT_EQ(swap(3, 7), QString()) << "taking one back is always right";
    EXPECT_EQ(rule.UsedSubstitutions(editor), 2);
}

TEST(MatchSubstitutionRuleTest, KnowsOnlyTheKickOffWhenThatIsAll)
{
    // Without the two predicates the rule has the kick-off list to go by. Card 4 is not in it,
    // which uses up the single substitution.
    MatchSubstitutionRule rule({1, 2, 3}, 1);
    LineupEditor editor;
    editor.Load({1, 2, 4}, {3, 5}, 1, 1);
    EXPECT_EQ(rule.UsedSubstitutions(editor), 1);
    EXPECT_EQ(rule.Veto(editor, 5, 1), limit);
    // Card 3 is refused as a man who has left, not for the limit, although the limit is reached
    // too.
    EXPECT_EQ(rule.Veto(editor, 3, 4), noReturn);
    EXPECT_EQ(rule.Veto(editor, 2, 4), std::nullopt);
}

TEST_F(MatchSquadPageTest, AChangeIsHandedOnAndLeadsBackOnce)
{
    PlayFirstHalf({Happens(20, "yellow_card", 3), Happens(33, "red_card", 7)});
    MatchSquadPageView* page = Open();
    ASSERT_TRUE(page);
    EXPECT_EQ(page->titleTxt->Text(), "مدیریت تیم");
    EXPECT_FALSE(page->subtitleTxt->IsActive());
    EXPECT_TRUE(page->backButton->IsActive());
    EXPECT_EQ(page->remainingSubstitutionsTxt->Text(), "تعداد تعویض: <size=110>3</size>");
    EXPECT_EQ(Cards(page->board->fieldContainer).size(), 11U);
    Save("match-squad");
    SaveShortAndLong("match-squad");

    // The first number comes on, the second goes off. The refused swap costs nothing: the count
    // below falls from 3 to 2 through the next one alone.
    page->board->SwapRequested.Raise(17, 7);
    Pass(0.2);
    EXPECT_TRUE(Toast().contains("اخراج")) << "nobody comes on for him";
    page->board->SwapRequested.Raise(17, 11);
    Pass(0.5);
    EXPECT_FALSE(page->backButton->IsActive());
    EXPECT_EQ(page->remainingSubstitutionsTxt->Text(), "تعداد تعویض: <size=110>2</size>");
    world.container.Get<BackKey>().Pressed.Raise();
    // Raised directly because the button is hidden by now. Neither way back may drop changes that
    // are still open.
    page->BackClicked.Raise();
    EXPECT_EQ(returns, 0) << "there are changes";
    Save("match-squad-changed");

    page->confirmButton->Click();
    // A second confirmation while the first is unanswered must not hand the line-up on again.
    page->ConfirmClicked.Raise();
    Pass(0.3);
    ASSERT_EQ(confirmed.size(), 1U);
    // The newcomer takes over the slot of 11, the last of the eleven.
    EXPECT_EQ(confirmed[0].back(), 17);
    answer.TryFail(std::make_exception_ptr(std::runtime_error("broken")));
    Pass(0.3);
    EXPECT_EQ(returns, 0);
    EXPECT_TRUE(page->confirmButton->IsInteractable()) << "a failure is a refusal";
    // A completion source can be settled once, so the second try needs a new one before the click.
    answer = CompletionSource<bool>();
    page->confirmButton->Click();
    answer.TryComplete(true);
    world.frames.Advance(0.02);
    // The page has already led back by itself, and this late click must not do it a second time.
    page->BackClicked.Raise();
    EXPECT_EQ(returns, 1);
}

TEST_F(MatchSquadPageTest, CancelLeadsBackInPlayAndStaysAtHalfTime)
{
    PlayFirstHalf();
    for (const MatchSquadMode mode : {MatchSquadMode::InMatch, MatchSquadMode::HalfTime})
    {
        const bool isHalfTime = mode == MatchSquadMode::HalfTime;
        returns = 0;
        MatchSquadPageView* page = Open(mode);
        ASSERT_TRUE(page);
        EXPECT_EQ(page->startHalfButton->IsActive(), isHalfTime);
        // Both men are on the field. Changing places uses no substitution, but it still has to be
        // confirmed or cancelled.
        page->board->SwapRequested.Raise(10, 11);
        EXPECT_TRUE(page->confirmCancelContainer->IsActive());
        page->cancelButton->Click();
        Pass(0.2);
        EXPECT_FALSE(page->confirmCancelContainer->IsActive());
        EXPECT_EQ(returns, isHalfTime ? 0 : 1);
        EXPECT_EQ(secondHalves, 0);
        world.container.Get<BackKey>().Pressed.Raise();
        EXPECT_EQ(secondHalves, 0) << "back never means on";
        // Another page comes between, so the next round begins with a newly opened squad page.
        Show<ViewBase>(std::make_shared<PlayerLevelsPageDataModel>(), 0.1);
    }
    MatchSquadPageView* page = Open(MatchSquadMode::HalfTime);
    page->startHalfButton->Click();
    page->startHalfButton->Click();
    EXPECT_EQ(secondHalves, 1);
    // One closing for each of the three openings; the double click adds none.
    EXPECT_EQ(Reported("hud_switch_close"), 3);
}

TEST_F(MatchSquadPageTest, OnlyTheInjuredManStandsInARedLight)
{
    // Set before the half is played. Neither the suspended 13 nor the injured 16 may be offered on
    // the bench below.
    condition = {{{"instanceId", 13}, {"suspensionMatchesRemaining", 1}}, {{"instanceId", 16}, {"injuryLevel", 2}}};
    PlayFirstHalf({Happens(20, "red_card", 7), Happens(33, "injury", 9)});
    MatchSquadPageView* page = Open(MatchSquadMode::ForcedSubstitution);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->titleTxt->Text(), "تعویض اجباری");
    EXPECT_TRUE(page->subtitleTxt->IsActive());
    EXPECT_EQ(Cards(page->board->benchContainer), (std::vector{12, 14, 17})) << "the strikers who can play";
    Save("match-squad-forced");
}
