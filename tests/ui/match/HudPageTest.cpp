#include "tests/ui/match/HudStage.h"
#include "ui/match/squad/MatchSquadPage.h"

#include <gtest/gtest.h>

namespace {
struct HudPageTest : testing::Test, HudStage
{
    // Adds one space after the rating of each active row, so counting the spaces counts the men on
    // the list: eleven ratings give eleven spaces. Compared whole, the string also shows whether
    // any rating of a side has changed.
    static QString RatingsOf(QQuickItem* column)
    {
        QString all;
        for (QQuickItem* item : column->childItems())
            if (auto* row = qobject_cast<Hud::PlayerElement*>(item); row && row->IsActive())
                all += row->ratingText->Text() + ' ';
        return all;
    }
    // Slots count from zero in the order of the column's children. With the line-up used here card
    // 9 is in slot 8 and card 4 in slot 3. The slot must exist, because at() does not check it
    // gently, and a child of another type gives null.
    Hud::PlayerElement* RowOf(HUDPageView* page, int slot)
    {
        return qobject_cast<Hud::PlayerElement*>(page->homePlayersParent->childItems().at(slot));
    }
    /// Yes to a question, or the button of a notice.
    void Agree()
    {
        auto* question = Find<ConfirmPopupView>();
        // A failed ASSERT leaves only this helper; the calling test runs on and fails at its own
        // checks.
        ASSERT_TRUE(question);
        (question->infoGroup->IsActive() ? question->okButton : question->yesButton)->Click();
        Pass(0.6);
    }
    void Skip(HUDPageView* page)
    {
        // The click only opens the question. It needs a moment to appear before Agree can find it.
        page->skipProgress->skipButton->Click();
        Pass(0.4);
        Agree();
    }
    bool IsOver(HUDPageView* page) { return page->bottomBar->resultRoot->isEnabled(); }
    MatchSquadPageDataModel* Squad() { return ModelOf<MatchSquadPageDataModel>("Page/MatchSquad"); }
    bool Confirm(const std::vector<int>& xi, const std::vector<int>& bench)
    {
        std::optional<bool> answer;
        // The lambda captures nothing and takes all it needs as parameters, because a coroutine
        // keeps its parameters in its frame while captures would die with the lambda at the end of
        // this statement. If no answer comes within three seconds of frames, that counts as false,
        // like a refusal.
        Forget([](Task<bool> task, std::optional<bool>* answer) -> Task<> {
            *answer = co_await task;
        }(Squad()->ConfirmChangesAsync(xi, bench, match->CurrentCaptainId(), match->CurrentFormationId()), &answer));
        world.frames.Advance(3);
        return answer.value_or(false);
    }
    bool Replace(int out, int in)
    {
        // Both lists are copied and the two ids trade places, so each list keeps its length and
        // the new man takes the very slot of the one who leaves: Replace(9, 13) puts 13 into slot
        // 8 and 9 on the bench.
        std::vector<int> xi = match->CurrentXi(), bench = match->CurrentBench();
        std::ranges::replace(xi, out, in);
        std::ranges::replace(bench, in, out);
        return Confirm(xi, bench);
    }
};
}

TEST_F(HudPageTest, AMatchWatchedFromKickOffToTheResult)
{
    // Watch brings the highlights of the first half; this reply is for the second. Card 9 scores
    // at 20 and at 60, which makes the 2 of the home team at the end.
    answers = {{0, {{60, "goal", 9}}}};
    HUDPageView* page = Watch(45, {{20, "goal", 9}, {30, "goal"}, {35, "yellow_card", 4}});
    ASSERT_TRUE(page);
    Pass(0.3);
    Save("match-walk-on");
    ASSERT_TRUE(UntilMinute(1));
    EXPECT_EQ(RatingsOf(page->homePlayersParent).count(QChar(0x20)), 11) << "everybody is on the list";
    EXPECT_TRUE(page->managePlayersButton->isEnabled());
    Pass(0.5);
    SaveShortAndLong("match-play");
    ASSERT_TRUE(Until([&] { return page->goalOverlay->root->IsActive(); }));
    EXPECT_EQ(page->homeTeam->scoreText->Text(), "1");
    EXPECT_EQ(RowOf(page, 8)->goalCountText->Text(), "1");
    // Steps through one celebration: 0.45 s after the overlay appears nothing is darkened yet, and
    // the pictures follow at about 1.1 s and 1.5 s. A change in the timing of the effects shows up
    // here first.
    Pass(0.45);
    EXPECT_EQ(page->celebration->darkness->opacity(), 0) << "the ball is seen in the net";
    Pass(0.65);
    Save("match-goal-gleam");
    Pass(0.4);
    Save("match-goal");
    SaveShortAndLong("match-goal");
    const MatchTime stopped = clock;
    world.frames.Advance(1);
    EXPECT_EQ(clock, stopped) << "play waits for the celebration";
    // The overlay of minute 20 has to go before the next wait. Otherwise that wait would be met at
    // once, and the goal at 30 would never be looked at.
    ASSERT_TRUE(Until([&] { return !page->goalOverlay->root->IsActive(); }, 2));
    ASSERT_TRUE(Until([&] { return page->goalOverlay->root->IsActive(); }));
    Pass(1.5);
    Save("match-goal-against");
    ASSERT_TRUE(Until([&] { return IsOver(page); }));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان نیمه اول");
    EXPECT_TRUE(RowOf(page, 3)->cardIndicator->IsActive());
    EXPECT_FALSE(page->bottomBar->inPlayRoot->IsActive());

    // Two clicks with no frame between them must count as one, hence the single hud_continue
    // below.
    page->bottomBar->continueButton->Click();
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(Reported("hud_continue"), 1);
    EXPECT_EQ(ModelOf<ResultPageDataModel>("Page/Result")->Mode, ResultPageMode::HalfTime);
    EXPECT_EQ(Reported("match_abandon"), 0);

    // The second half gets a newly opened page, which starts at 45:00 and stands behind the show
    // until EndIntro.
    page = Open();
    EXPECT_EQ(page->clockText->Text(), "45:00");
    world.container.Get<BackKey>().Pressed.Raise();
    Pass(0.5);
    EXPECT_TRUE(world.popups.HasActivePopup()) << "nobody goes back from the show of the second half";
    EndIntro();
    ASSERT_TRUE(Until([&] { return orchestrator->CurrentHalf() == 2; }, 15));
    ASSERT_TRUE(Until([&] { return IsOver(page); }));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان بازی");
    EXPECT_EQ(page->homeTeam->scoreText->Text(), "2");
    EXPECT_EQ(RowOf(page, 0)->ratingText->Text(), "8") << "the server's rating";
    EXPECT_EQ(Reported("match_start"), 1);
    // Each half reports its own end, while the start and the end of the match are reported once.
    EXPECT_EQ(Reported("match_half_end"), 2);
    EXPECT_EQ(Reported("match_end"), 1);
    EXPECT_EQ(world.container.Get<GameStateMain>().GetUserProfileState().MatchCount(), 1);
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(ModelOf<ResultPageDataModel>("Page/Result")->Mode, ResultPageMode::FullTime);
    EXPECT_EQ(Reported("match_abandon"), 0);
}

TEST_F(HudPageTest, AMatchThatTheServerEndsEarlyIsOverInItsFirstHalf)
{
    answers = {{.forfeitAt = 38}};
    HUDPageView* page = Watch(31, {{12, "goal", 9}, {20, "goal"}, {31, "red_card", 4}});
    ASSERT_TRUE(Until([&] { return IsOver(page); }));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان بازی");
    EXPECT_EQ(page->clockText->Text(), "38:00");
    // The two texts are joined, so "03" reads 0 to 3. The highlights alone would have made it 1 to
    // 1.
    EXPECT_EQ(page->homeTeam->scoreText->Text() + page->awayTeam->scoreText->Text(), "03");
    for (QQuickItem* column : {page->homePlayersParent, page->awayPlayersParent})
        for (QQuickItem* item : column->childItems())
            if (const auto* row = qobject_cast<Hud::PlayerElement*>(item); row && row->IsActive())
                EXPECT_FALSE(row->goalIcon->IsActive()) << "the server's score has no scorers";
    Pass(0.5);
    Save("match-forfeit");
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(ModelOf<ResultPageDataModel>("Page/Result")->Mode, ResultPageMode::FullTime);
    EXPECT_EQ(Reported("match_end"), 1);
    EXPECT_EQ(Reported("match_abandon"), 0);
}

TEST_F(HudPageTest, AGoalMayHaveNoScorer)
{
    HUDPageView* page = Watch();
    ASSERT_TRUE(UntilMinute(1));
    // Raised by hand on the orchestrator, with a side and no scorer, so the overlay has to fall
    // back to its own text and a rating of 0.
    orchestrator->GoalScored.Raise(MatchGoal{Possession::Home});
    Pass(1.5);
    EXPECT_EQ(page->goalOverlay->scorerText->Text(), "GOAL!");
    EXPECT_EQ(page->goalOverlay->ratingText->Text(), "0");
    Save("match-goal-of-nobody");
}

TEST_F(HudPageTest, ASubstitutionPausesTheMatchOnceAndGivesItBack)
{
    HUDPageView* page = Watch();
    ASSERT_TRUE(UntilMinute(10));
    // Taken before the pause, to prove after the return that a change in the user's team leaves
    // the ratings of the other side as they were.
    const QString opponents = RatingsOf(page->awayPlayersParent);
    page->managePlayersButton->Click();
    page->managePlayersButton->Click(); // two taps in one frame
    Pass(0.5);
    ASSERT_TRUE(Squad());
    EXPECT_EQ(Squad()->Mode, MatchSquadMode::InMatch);
    const MatchTime stopped = clock;
    world.frames.Advance(2);
    EXPECT_EQ(clock, stopped);
    EXPECT_TRUE(Replace(9, 13));
    // Called twice on purpose: the second return must not resume, report or leave the match again.
    Squad()->ReturnToMatch();
    Squad()->ReturnToMatch();
    Pass(0.5);
    // The line-up has been shown in between, so the page is looked up again instead of trusting
    // the old pointer.
    page = Find<HUDPageView>();
    ASSERT_TRUE(page);
    EXPECT_TRUE(RowOf(page, 8)->substituteMark->IsActive());
    EXPECT_EQ(RatingsOf(page->awayPlayersParent), opponents);
    ASSERT_TRUE(UntilMinute(20)) << "the match goes on where it was";
    EXPECT_EQ(Reported("hud_switch_apply"), 1);
    EXPECT_EQ(Reported("match_abandon"), 0);
}

TEST_F(HudPageTest, LeavingFromTheLineUpIsWholeAndTheNextMatchIsNew)
{
    answers = {{.refusal = "leagues.match_closed"}};
    HUDPageView* page = Watch(30);
    ASSERT_TRUE(UntilMinute(27));
    page->managePlayersButton->Click();
    Pass(0.5);
    // A copy of the callback, which stays callable after the match has been left. It is called
    // once to go back and once more when there is nothing to go back to.
    const auto back = Squad()->ReturnToMatch;
    // Asks for the rest of the match while the line-up is still open, so the refusal is already
    // there when back() is called.
    match->Prefetch();
    world.frames.Advance(1);
    back();
    ASSERT_TRUE(Until([&] { return opened["Page/MainMenu"] > 0; }, 20));
    Pass(0.5);
    EXPECT_EQ(opened["Page/MainMenu"], 1);
    EXPECT_EQ(Reported("match_abandon"), 1);
    back();
    Pass(0.5);
    EXPECT_FALSE(Find<HUDPageView>()) << "it leads into a match that is no more";

    answers.clear();
    page = Watch();
    ASSERT_TRUE(page);
    EXPECT_EQ(page->clockText->Text(), "00:00");
    ASSERT_TRUE(UntilMinute(3)) << "no pause is left of the last match";
}

TEST_F(HudPageTest, SkippedFromTheFirstHalfWithAnInjuryToTheResult)
{
    // Two replies are used up on the way: one takes the match from the pause at 31 to 45, the
    // other brings the second half with the goal at 70.
    answers = {{45}, {0, {{70, "goal", 4}}}};
    HUDPageView* page = Watch(31, {{31, "injury", 7}});
    ASSERT_TRUE(UntilMinute(5));
    Skip(page);
    EXPECT_TRUE(page->skipProgress->progressRoot->IsActive());
    Save("match-skipping");
    // Looked at in every frame of the wait, so even a short step backwards between the two halves
    // would be caught.
    double last = 0;
    ASSERT_TRUE(Until(
        [&] {
            EXPECT_GE(page->skipProgress->Value(), last) << "the bar never runs back";
            last = page->skipProgress->Value();
            return IsOver(page);
        },
        60));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان بازی");
    EXPECT_FALSE(Xi().contains(7)) << "the assistant has replaced him";
    EXPECT_EQ(page->homeTeam->scoreText->Text(), "1");
    EXPECT_EQ(Reported("match_end"), 1);
    EXPECT_EQ(opened["Page/MainMenu"], 0);
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(ModelOf<ResultPageDataModel>("Page/Result")->Mode, ResultPageMode::FullTime);
}

TEST_F(HudPageTest, ALineThatIsLostWhileSkippingCanBeTakenUpAgain)
{
    answers = {{.isLost = true}, {.isLost = true}, {0}};
    HUDPageView* page = Watch();
    ASSERT_TRUE(UntilMinute(5));
    Skip(page);
    // Asks for the model anew each time, since a further break may open the popup with another
    // one.
    const auto popup = [&] { return ModelOf<NoConnectionPopupDataModel>("Popup/NoConnection"); };
    ASSERT_TRUE(Until([&] { return popup() != nullptr; }, 60));
    Pass(0.5);
    std::vector<bool> back;
    const auto retry = [&] {
        Forget([](Task<bool> task, std::vector<bool>* back) -> Task<> {
            back->push_back(co_await task);
        }(popup()->OnRetryAsync(), &back));
        Pass(1);
    };
    // The emptiness check stands first because back() must not be called on an empty vector. Two
    // replies are lost, so more than one try may be needed; five is the limit.
    for (int tries = 0; tries < 5 && (back.empty() || !back.back()); ++tries)
        retry();
    EXPECT_TRUE(back.back());
    EXPECT_TRUE(Until([&] { return IsOver(page); }, 60));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان بازی");
}

TEST_F(HudPageTest, WhoCameOnWithoutAnAnswerScoresInASkippedMatch)
{
    // The request that carries the change is lost, so Replace says false. The next reply is held
    // until Release and names card 12 as the scorer, which the match can only match to a man if it
    // kept the change.
    answers = {{.isLost = true}, {45, {{40, "goal", 12}}, .isHeld = true}, {0}};
    HUDPageView* page = Watch(31, {{20, "minor_injury", 5}, {31, "injury", 7}});
    ASSERT_TRUE(Until([&] { return Squad() != nullptr; }));
    Pass(0.5);
    EXPECT_FALSE(Replace(7, 12));
    Squad()->ReturnToMatch();
    Pass(0.5);
    page = Find<HUDPageView>();
    ASSERT_TRUE(page);
    Skip(page); // The assistant wants to take the other injured man off.
    Release();
    ASSERT_TRUE(Until([&] { return !orchestrator->Goals().empty(); }, 60));
    ASSERT_TRUE(orchestrator->Goals()[0].Scorer);
    EXPECT_EQ(orchestrator->Goals()[0].Scorer->CardId, 12);
}

TEST_F(HudPageTest, OnlyTheButtonsSayWhetherAMatchIsLeft)
{
    // The match waits for the server, and the line breaks while the real page of the line-up is open.
    templates.plain.erase("Page/MatchSquad");
    world.registry.Replace<MatchSquadPagePresenter>("Page/MatchSquad");
    answers = {{.isLost = true, .isHeld = true}};
    HUDPageView* page = Watch(30);
    ASSERT_TRUE(UntilMinute(32));
    page->managePlayersButton->Click();
    Pass(0.5);
    ASSERT_TRUE(Find<MatchSquadPageView>());
    // Each round lets a held reply go and gives the match five seconds to react, before the popup
    // is expected.
    for (int tries = 0; tries < 3; ++tries)
    {
        Release();
        world.frames.Advance(5);
    }
    const auto popup = [&] { return ModelOf<NoConnectionPopupDataModel>("Popup/NoConnection"); };
    ASSERT_TRUE(popup());
    Pass(0.5);
    // The back key must close neither the popup nor the line-up. Only OnExit, the callback of the
    // button, leads to the menu.
    world.container.Get<BackKey>().Pressed.Raise();
    Pass(1);
    EXPECT_TRUE(world.popups.HasActivePopup());
    EXPECT_EQ(opened["Page/MainMenu"], 0);
    EXPECT_TRUE(Find<MatchSquadPageView>());
    popup()->OnExit();
    Pass(1);
    EXPECT_EQ(opened["Page/MainMenu"], 1);
}

TEST_F(HudPageTest, ASecondHalfThatIsRefusedTwiceLeadsToTheMenu)
{
    answers = {{.refusal = "common.internal"}, {.refusal = "common.internal"}};
    HUDPageView* page = Watch();
    ASSERT_TRUE(Until([&] { return IsOver(page); }));
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    // The first refusal leads back to the result and the second to the menu, so `menus` is both
    // the number of menus opened so far and the mark of the round.
    for (const int menus : {0, 1})
    {
        DataModelPointer& result = models["Page/Result"];
        // Without this the model of the round before would end the wait at once. The reference
        // stays good because a std::map does not move its entries.
        result.reset();
        ASSERT_TRUE(Open());
        EndIntro();
        ASSERT_TRUE(Until([&] { return result || opened["Page/MainMenu"] > 0; }, 20));
        Pass(0.5);
        EXPECT_EQ(opened["Page/MainMenu"], menus);
        EXPECT_EQ(result != nullptr, menus == 0);
    }
    EXPECT_EQ(Reported("match_abandon"), 0) << "nobody gave it up";
}

TEST_F(HudPageTest, ASevereInjuryAsksForASubstituteOrGoesOnWithHim)
{
    answers = {{45}};
    Watch(31, {{31, "injury", 7}});
    // Nobody presses anything here; the injury itself opens the line-up.
    ASSERT_TRUE(Until([&] { return Squad() != nullptr; }));
    Pass(0.5);
    EXPECT_EQ(Squad()->Mode, MatchSquadMode::ForcedSubstitution);
    // Returning with no change made is the decision to go on with him: 7 keeps his place, and slot
    // 6 shows the alert.
    Squad()->ReturnToMatch();
    Pass(0.5);
    EXPECT_FALSE(match->IsAwaitingDecision());
    EXPECT_TRUE(Xi().contains(7));
    EXPECT_TRUE(RowOf(Find<HUDPageView>(), 6)->alertFrame->IsActive());
    EXPECT_TRUE(UntilMinute(40));
}

TEST_F(HudPageTest, WhenNobodyCanComeOnTheMatchWaitsForOneNotice)
{
    // Cards 12 to 18 are the whole bench, and all of them are suspended, so there is nobody to
    // offer and a notice comes instead of the line-up.
    for (int card = 12; card <= 18; ++card)
        condition.push_back({{"instanceId", card}, {"suspensionMatchesRemaining", 2}});
    answers = {{45}};
    Watch(31, {{31, "injury", 7}});
    ASSERT_TRUE(Until([&] { return Find<ConfirmPopupView>() != nullptr; }));
    Pass(0.5);
    EXPECT_FALSE(Squad());
    Save("match-no-substitutions");
    const MatchTime stopped = clock;
    world.frames.Advance(3);
    EXPECT_EQ(clock, stopped);
    Agree();
    EXPECT_FALSE(Find<ConfirmPopupView>());
    EXPECT_TRUE(UntilMinute(40));
}

TEST_F(HudPageTest, SkippedWhileTheTeamsWalkOn)
{
    answers = {{0}};
    HUDPageView* page = Watch();
    // Pressed right after the page opens, before any minute is played. The list must still come to
    // eleven rows.
    Skip(page);
    ASSERT_TRUE(Until([&] { return IsOver(page); }, 30));
    EXPECT_EQ(page->bottomBar->resultTitle->Text(), "پایان بازی");
    EXPECT_EQ(RatingsOf(page->homePlayersParent).count(QChar(0x20)), 11);
    // The next one is watched again.
    page->bottomBar->continueButton->Click();
    Pass(0.5);
    // A second match on the same stage proves that nothing of the skipping is carried over.
    page = Watch();
    ASSERT_TRUE(UntilMinute(2));
    EXPECT_FALSE(page->skipProgress->progressRoot->IsActive());
}

TEST_F(HudPageTest, WhoDoesNotWalkOnIsOnTheListAllTheSame)
{
    // Nobody does when the match is skipped before there is a pitch. Who was sent off stays away from the second half.
    const Subscription skip =
        orchestrator->LineupsReady.Subscribe([this](const QString&, const QString&) { orchestrator->SkipToEnd(); });
    HUDPageView* page = Watch();
    ASSERT_TRUE(UntilMinute(1));
    for (QQuickItem* column : {page->homePlayersParent, page->awayPlayersParent})
        EXPECT_EQ(RatingsOf(column).count(QChar(0x20)), 11);
}

TEST_F(HudPageTest, AMatchWithoutAPitchLeadsToTheMenu)
{
    // Set before Watch, because the pitch is loaded as the match page comes up.
    world.container.Get<PitchLoaderStandIn>().isBroken = true;
    Watch();
    Pass(1);
    EXPECT_EQ(opened["Page/MainMenu"], 1);
    EXPECT_TRUE(Find<ToastPopupView>());
}
