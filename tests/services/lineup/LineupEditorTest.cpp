/*
 * Exercises an editor that keeps a working eleven, bench, captain and formation beside the last
 * saved ones. The fixture loads starters 1 to 11, bench 21 to 23, captain 9 and formation 7; the
 * tests then edit by card number or by slot index, with 0 for an empty place. The later ones put a
 * server's lineup under unsaved edits with Rebase: what the player wanted has to survive, and what
 * the server already has must not be done twice. MarkSent divides edits already on their way from
 * those made afterwards.
 */
#include "services/lineup/LineupEditor.h"

#include <gtest/gtest.h>

#include <functional>

namespace {
struct LineupEditorTest : testing::Test
{
    LineupEditorTest() { editor.Load({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22, 23}, 9, 7); }
    LineupEditor editor;
};
// Refuses when card 1 would leave the pitch, and keeps the pair it was last asked about, so that a
// test can tell which card the editor calls incoming.
struct NobodyOnForTheKeeper : ISwapRule
{
    std::optional<QString> Veto(const LineupEditor&, int incoming, int outgoing) override
    {
        asked = {incoming, outgoing};
        return outgoing == 1 ? std::optional(QStringLiteral("client.no")) : std::nullopt;
    }
    std::pair<int, int> asked;
};
}

TEST_F(LineupEditorTest, ASwapDependsOnWhereBothStand)
{
    using enum SwapOutcome;
    // The man who goes off joins the end of the bench, not the seat that came free: 22 for 2 turns
    // 21, 22, 23 into 21, 23, 2, whichever of the two is dragged. If he was captain, the armband
    // passes to the newcomer, so 21 for 9 makes 21 captain.
    struct
    {
        const char* what;
        int dragged, target;
        SwapOutcome outcome;
        std::vector<int> xi, bench;
        int captain;
        bool isDirty;
    } const cases[] = {
        {"two starters", 1, 9, Swapped, {9, 2, 3, 4, 5, 6, 7, 8, 1, 10, 11}, {21, 22, 23}, 9, true},
        {"from the bench", 22, 2, SwappedWithBench, {1, 22, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 23, 2}, 9, true},
        {"to the bench", 2, 22, SwappedWithBench, {1, 22, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 23, 2}, 9, true},
        {"for the captain", 21, 9, SwappedWithBench, {1, 2, 3, 4, 5, 6, 7, 8, 21, 10, 11}, {22, 23, 9}, 21, true},
        {"both on the bench", 21, 22, Ignored, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22, 23}, 9, false},
        {"a stranger", 99, 1, Ignored, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22, 23}, 9, false}};
    for (const auto& one : cases)
    {
        // The rows share one editor, so the swap of the row before has to be undone first.
        editor.Discard();
        EXPECT_EQ(editor.TrySwap(one.dragged, one.target), one.outcome) << one.what;
        EXPECT_EQ(editor.WorkingXi(), one.xi) << one.what;
        EXPECT_EQ(editor.WorkingBench(), one.bench) << one.what;
        EXPECT_EQ(editor.WorkingCaptainId(), one.captain) << one.what;
        EXPECT_EQ(editor.IsDirty(), one.isDirty) << one.what;
    }
}

TEST_F(LineupEditorTest, GoingBackIsNoChangeUnlessTheBenchMoved)
{
    editor.TrySwap(3, 4);
    editor.TrySwap(3, 4);
    EXPECT_FALSE(editor.IsDirty());
    editor.TrySwap(23, 4);
    editor.TrySwap(23, 4);
    EXPECT_FALSE(editor.IsDirty()) << "he sat at the end before";
    // The eleven returns to what it was, but 21 started at the front of the bench and comes back
    // to its end. With 23 above, the end was his old seat. The order of the bench therefore counts
    // as a change.
    editor.TrySwap(21, 4);
    editor.TrySwap(21, 4);
    EXPECT_TRUE(editor.IsDirty());
    EXPECT_EQ(editor.WorkingBench(), (std::vector{22, 23, 21}));
    editor.MarkSaved();
    EXPECT_FALSE(editor.IsDirty());
    editor.SetFormation(8);
    EXPECT_TRUE(editor.IsDirty());
    editor.SetFormation(7);
    editor.SetCaptain(1);
    EXPECT_TRUE(editor.IsDirty());
    editor.Discard();
    EXPECT_EQ(editor.WorkingCaptainId(), 9);
}

TEST_F(LineupEditorTest, ARuleIsAskedOnlyWhenSomebodyComesOn)
{
    NobodyOnForTheKeeper rule;
    editor.Rule = &rule;
    // Card 1 is dragged, yet 21 is asked about as incoming and 1 as outgoing: the roles follow
    // from who stands on the pitch, not from the direction of the drag.
    EXPECT_EQ(editor.TrySwap(1, 21), SwapOutcome::Rejected);
    EXPECT_EQ(rule.asked, std::pair(21, 1));
    EXPECT_EQ(editor.LastRejectionKey(), "client.no");
    EXPECT_FALSE(editor.IsDirty());
    EXPECT_EQ(editor.TrySwap(1, 2), SwapOutcome::Swapped);
    EXPECT_EQ(editor.TrySwap(21, 5), SwapOutcome::SwappedWithBench);
    // The key of a refusal outlives later swaps that succeed, so a caller has to go by the
    // outcome.
    EXPECT_EQ(editor.LastRejectionKey(), "client.no");
}

TEST_F(LineupEditorTest, AnEmptyPlaceTakesSomebodyAndNobodyLeaves)
{
    editor.Load({1, 2, 0, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22}, 9, 7);
    EXPECT_EQ(editor.FindSlot(0), -1);
    // The second argument is a slot index, not a card: slot 1 holds card 2.
    EXPECT_EQ(editor.TryFill(21, 1), SwapOutcome::Ignored) << "somebody stands there";
    EXPECT_EQ(editor.TryFill(22, 2), SwapOutcome::SwappedWithBench);
    EXPECT_EQ(editor.WorkingXi()[2], 22);
    EXPECT_EQ(editor.WorkingBench(), std::vector{21});
    editor.Discard();
    EXPECT_EQ(editor.TryFill(11, 2), SwapOutcome::Swapped);
    EXPECT_EQ(editor.WorkingXi()[2], 11);
    EXPECT_EQ(editor.WorkingXi()[10], 0);
}

TEST_F(LineupEditorTest, WhatThePlayerWantedStaysWhenTheServerHasAnotherLineup)
{
    editor.TrySwap(3, 4);
    editor.TrySwap(21, 5);
    editor.TrySwap(22, 9);
    editor.SetFormation(8);
    // Meanwhile 21 was brought on by somebody else, and 22 was sold.
    editor.Rebase({{1, 2, 3, 4, 21, 6, 7, 8, 9, 10, 11}, {23, 5}, 9, 7});
    // The swap of 3 and 4 is made again on the new eleven, and 21 already stands where he was
    // wanted. Card 22 is in neither list, so 9 keeps his slot and the armband that had passed to
    // 22.
    EXPECT_EQ(editor.WorkingXi(), (std::vector{1, 2, 4, 3, 21, 6, 7, 8, 9, 10, 11}));
    EXPECT_EQ(editor.WorkingBench(), (std::vector{23, 5}));
    EXPECT_EQ(editor.WorkingCaptainId(), 9);
    EXPECT_EQ(editor.WorkingFormationId(), 8);
    editor.Discard();
    EXPECT_EQ(editor.WorkingXi(), (std::vector{1, 2, 3, 4, 21, 6, 7, 8, 9, 10, 11}));
}

TEST_F(LineupEditorTest, WhatWasSavedWithoutAnAnswerIsNotDoneAgain)
{
    // Two who change places twice, somebody who comes on where another has just moved to, and a new captain.
    for (const auto& [a, b] : {std::pair(1, 2), {3, 2}, {3, 1}, {5, 6}, {21, 5}})
        editor.TrySwap(a, b);
    editor.SetCaptain(21);
    // By now the eleven reads 1, 3, 2, 4, 6, 21, 7 to 11, and the bench 22, 23, 5.
    const ClubLineup sent{editor.WorkingXi(), editor.WorkingBench(), editor.WorkingCaptainId(), 7};
    LineupEditor refused = editor;
    editor.TrySwap(10, 11); // before it is known what the server has
    editor.TrySwap(22, 9);
    const std::vector<int> wanted = editor.WorkingXi();
    // The server has everything up to the new captain. Making those swaps again would move 1, 2
    // and 3 once more, so just the two later swaps may remain as changes.
    editor.Rebase(sent);
    EXPECT_EQ(editor.WorkingXi(), wanted);
    EXPECT_EQ(editor.WorkingBench(), (std::vector{23, 5, 9}));
    EXPECT_EQ(editor.WorkingCaptainId(), 21);
    editor.Discard();
    EXPECT_EQ(editor.WorkingXi(), sent.Xi);

    refused.Rebase({refused.SavedXi(), refused.SavedBench(), 9, 7});
    EXPECT_EQ(refused.WorkingXi(), sent.Xi) << "it was not saved";
    EXPECT_EQ(refused.WorkingCaptainId(), 21);
    refused.Rebase(sent);
    EXPECT_FALSE(refused.IsDirty());
}

TEST_F(LineupEditorTest, WhatFollowsASaveWithoutAnAnswerStandsWhetherItArrivedOrNot)
{
    const auto formation = [](int id) { return [id](LineupEditor& e) { e.SetFormation(id); }; };
    const auto captain = [](int card) { return [card](LineupEditor& e) { e.SetCaptain(card); }; };
    const auto swap = [](int a, int b) { return [a, b](LineupEditor& e) { e.TrySwap(a, b); }; };
    using Steps = std::vector<std::function<void(LineupEditor&)>>;
    // The end must be the same whether the steps in `sent` arrived or not. In the third row 21 and
    // 22 come on for 5 and 6, trade places, and 23 replaces 21, which leaves 22 and 23 in slots 4
    // and 5. If the save was lost, those two have to come on for 5 and 6 directly.
    struct
    {
        const char* what;
        Steps sent, after;
        std::vector<int> xi;
        int captain = 9;
        int formation = 7;
    } const cases[] = {
        {"another for the newcomer", {swap(21, 6)}, {swap(22, 21)}, {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11}},
        {"the newcomer taken back", {swap(21, 6)}, {swap(6, 21)}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
        {"two newcomers, one replaced where the other stood",
         {swap(21, 5), swap(22, 6)},
         {swap(21, 22), swap(23, 21)},
         {1, 2, 3, 4, 22, 23, 7, 8, 9, 10, 11}},
        {"two starters, and back", {swap(1, 2)}, {swap(1, 2)}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
        {"another formation, and back", {formation(8)}, {formation(7)}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
        {"a newcomer, then another formation",
         {swap(21, 6)},
         {formation(8), swap(22, 21)},
         {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11},
         9,
         8},
        {"a newcomer for the captain, then another",
         {swap(21, 9)},
         {swap(22, 21)},
         {1, 2, 3, 4, 5, 6, 7, 8, 22, 10, 11},
         22},
        {"another captain, and back", {captain(3)}, {captain(9)}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
        {"two on the bench", {swap(21, 6)}, {swap(22, 23)}, {1, 2, 3, 4, 5, 21, 7, 8, 9, 10, 11}}};
    const LineupEditor untouched = editor;
    for (const auto& one : cases)
        for (const bool hasArrived : {true, false})
        {
            editor = untouched;
            for (const auto& step : one.sent)
                step(editor);
            // Taken before the later steps run: the working side if the save arrived, the saved
            // side if not.
            const ClubLineup server{hasArrived ? editor.WorkingXi() : editor.SavedXi(),
                                    hasArrived ? editor.WorkingBench() : editor.SavedBench(),
                                    hasArrived ? editor.WorkingCaptainId() : editor.SavedCaptainId(),
                                    hasArrived ? editor.WorkingFormationId() : editor.SavedFormationId()};
            editor.MarkSent();
            for (const auto& step : one.after)
                step(editor);
            editor.Rebase(server);
            EXPECT_EQ(editor.WorkingXi(), one.xi) << one.what << ", arrived: " << hasArrived;
            EXPECT_EQ(editor.WorkingCaptainId(), one.captain) << one.what << ", arrived: " << hasArrived;
            EXPECT_EQ(editor.WorkingFormationId(), one.formation) << one.what << ", arrived: " << hasArrived;
            // This holds even where the working eleven differs from the server's, so it speaks of
            // the saved side and not of the edits.
            EXPECT_TRUE(editor.IsSaved(server)) << one.what;
        }
    editor = untouched;
    editor.TrySwap(21, 6);
    const ClubLineup sent{editor.WorkingXi(), editor.WorkingBench(), 9, 7};
    editor.MarkSent();
    // Giving up also drops the wish to return to the old lineup, so 21 stays on once the server
    // reports him.
    editor.Discard();
    editor.Rebase(sent);
    EXPECT_FALSE(editor.IsDirty()) << "who gives up takes what the server has";
}

TEST_F(LineupEditorTest, FormationAndElevenArriveEachByItself)
{
    editor.TrySwap(21, 6);
    editor.SetFormation(8);
    const ClubLineup all{editor.WorkingXi(), editor.WorkingBench(), 9, 8};
    const ClubLineup formation{editor.SavedXi(), editor.SavedBench(), 9, 8};
    const ClubLineup eleven{all.Xi, all.Bench, 9, 7};
    const LineupEditor asked = editor;
    for (const ClubLineup& first : {formation, eleven})
    {
        editor = asked;
        editor.MarkSent();
        editor.TrySwap(6, 21); // Both are taken back before it is known what the server has.
        editor.SetFormation(7);
        // The server may show the new formation before the new eleven, or the other way round. The
        // first lineup must not settle the half that has yet to arrive, or the second would bring
        // back 21 or formation 8.
        editor.Rebase(first);
        editor.Rebase(all);
        EXPECT_EQ(editor.FindSlot(6), 5) << first.FormationId;
        EXPECT_EQ(editor.WorkingFormationId(), 7) << first.FormationId;
    }
}

TEST_F(LineupEditorTest, WhoComesForAManThatHasGoneTakesThePlaceWhereHeWasWished)
{
    // The wish is 22 for 6 in slot 5, but 6 is gone from the server's lineup, so the slot decides.
    // In the third row 7 has moved into it: 7 returns to slot 6, and 23, who stood there, drops
    // out.
    struct
    {
        const char* what;
        std::vector<int> before, server, xi;
    } const cases[] = {{"somebody else stands there",
                        {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 23, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11}},
                       {"nobody does",
                        {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 0, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11}},
                       {"a starter has moved there",
                        {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 7, 23, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11}},
                       {"it was empty, and is no more",
                        {1, 2, 3, 4, 5, 0, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 23, 7, 8, 9, 10, 11},
                        {1, 2, 3, 4, 5, 22, 7, 8, 9, 10, 11}}};
    for (const auto& one : cases)
    {
        editor.Load(one.before, {21, 22, 23}, 9, 7);
        // An empty place has no card to name as target, so it is addressed by its index; in a full
        // eleven card 6 stands in that same slot.
        if (one.before[5] == 0)
            editor.TryFill(22, 5);
        else
            editor.TrySwap(22, 6);
        editor.Rebase({one.server, {21, 22}, 9, 7});
        EXPECT_EQ(editor.WorkingXi(), one.xi) << one.what;
    }
}

TEST(LineupEditorAloneTest, NothingHappensBeforeALineupIsThere)
{
    LineupEditor editor;
    editor.Discard();
    editor.SetFormation(3);
    EXPECT_FALSE(editor.IsLoaded());
    EXPECT_FALSE(editor.IsDirty());
    EXPECT_EQ(editor.TrySwap(1, 2), SwapOutcome::Ignored);
}
