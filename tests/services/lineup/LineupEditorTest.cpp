#include "services/lineup/LineupEditor.h"

#include <gtest/gtest.h>

namespace {
struct LineupEditorTest : testing::Test
{
    LineupEditorTest() { editor.Load({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22, 23}, 9, 7); }
    LineupEditor editor;
};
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
    EXPECT_EQ(editor.TrySwap(1, 21), SwapOutcome::Rejected);
    EXPECT_EQ(rule.asked, std::pair(21, 1));
    EXPECT_EQ(editor.LastRejectionKey(), "client.no");
    EXPECT_FALSE(editor.IsDirty());
    EXPECT_EQ(editor.TrySwap(1, 2), SwapOutcome::Swapped);
    EXPECT_EQ(editor.TrySwap(21, 5), SwapOutcome::SwappedWithBench);
    EXPECT_EQ(editor.LastRejectionKey(), "client.no");
}

TEST_F(LineupEditorTest, AnEmptyPlaceTakesSomebodyAndNobodyLeaves)
{
    editor.Load({1, 2, 0, 4, 5, 6, 7, 8, 9, 10, 11}, {21, 22}, 9, 7);
    EXPECT_EQ(editor.FindSlot(0), -1);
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
    const ClubLineup sent{editor.WorkingXi(), editor.WorkingBench(), editor.WorkingCaptainId(), 7};
    LineupEditor refused = editor;
    editor.TrySwap(10, 11); // before it is known what the server has
    editor.TrySwap(22, 9);
    const std::vector<int> wanted = editor.WorkingXi();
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

TEST(LineupEditorAloneTest, NothingHappensBeforeALineupIsThere)
{
    LineupEditor editor;
    editor.Discard();
    editor.SetFormation(3);
    EXPECT_FALSE(editor.IsLoaded());
    EXPECT_FALSE(editor.IsDirty());
    EXPECT_EQ(editor.TrySwap(1, 2), SwapOutcome::Ignored);
}
