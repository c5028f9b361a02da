/*
 * Checks what the page after a match shows of each player: a level ring that grows from its state
 * before the match to the present one, and, where stamina is in play, an energy bar that falls.
 * The entry builder is tested first with plain values. The page tests then set the replies, play
 * both halves and open the page, so the order matters: what the page shows comes from what was set
 * and played before.
 */
#include "ui/match/levels/PlayerLevelsPage.h"
#include "tests/ui/match/MatchPagesStage.h"
#include "ui/match/levels/PlayerLevelsEntries.h"

#include <gtest/gtest.h>

namespace {
MatchPlayerPointer Man(int card, bool isSubstitute = false)
{
    return std::make_shared<MatchPlayer>(MatchPlayer{.CardId = card, .IsSubstitute = isSubstitute});
}

struct PlayerLevelsPageTest : testing::Test, MatchPagesStage
{
    // The short default shows the rings before they have grown; a longer time shows them at rest.
    PlayerLevelsPageView* Open(double seconds = 0.2)
    {
        return Show<PlayerLevelsPageView>(std::make_shared<PlayerLevelsPageDataModel>(), seconds);
    }
};
}

TEST(PlayerLevelsEntriesTest, EverybodyIsThereOnce)
{
    // Card 2 is marked as a substitute but already has a slot, 12 comes twice and 13 is not
    // marked, so the bench keeps one entry for 12. Of five different ids four remain, as many as
    // pitch and bench hold together.
    const PlayerLevelsEntries entries = PlayerLevelsEntryBuilder::Build(
        {1, 2, 3}, {Man(1), Man(2), Man(3)}, {Man(1), Man(2, true), Man(12, true), Man(12, true), Man(13)});
    EXPECT_EQ(entries.PitchSlots, (std::vector{1, 2, 3}));
    ASSERT_EQ(entries.Bench.size(), 1U);
    EXPECT_EQ(entries.Bench[0]->CardId, 12);
    EXPECT_EQ(entries.PlayersByCardId.size(), 4U);
}

TEST(PlayerLevelsEntriesTest, ARingBeginsWhereItWasBeforeTheMatch)
{
    const struct
    {
        int xp, gained, threshold;
        // The fill is (xp - gained) / threshold, kept within 0 and 1: (80 - 50) / 100 is 0.3, 20 -
        // 50 falls below zero and gives 0, and (160 - 40) / 100 is cut to 1. A threshold of 0
        // gives 0 instead of a division.
        double fill;
    } cases[]{{80, 50, 100, 0.3}, {20, 50, 100, 0}, {50, 50, 100, 0}, {160, 40, 100, 1}, {80, 50, 0, 0}};
    for (const auto& one : cases)
        EXPECT_DOUBLE_EQ(PlayerLevelsEntryBuilder::PreFill(one.xp, one.gained, one.threshold), one.fill)
            << one.xp << ' ' << one.gained << ' ' << one.threshold;
}

TEST_F(PlayerLevelsPageTest, FirstTheLevelsThenTheTable)
{
    replies["progression_get"] = {{"xp", 80}, {"rank", 3}, {"maxRank", 5}, {"nextXpThreshold", 100}};
    PlayFirstHalf({Happens(20, "yellow_card", 3), Happens(33, "red_card", 7)});
    PlaySecondHalf();
    world.frames.Advance(2);
    PlayerLevelsPageView* page = Open();
    ASSERT_TRUE(page);
    EXPECT_EQ(page->titleText->Text(), "سطح بازیکنان");
    ASSERT_TRUE(page->CardOf(10));
    // (80 - 34) / 100 is 0.46, where the ring starts. It ends at 80 / 100.
    EXPECT_NEAR(page->CardOf(10)->levelRingFill->Value(), 0.46, 0.01) << "80, of which this match gave 34";
    EXPECT_FALSE(page->CardOf(10)->captainBadge->IsActive());
    EXPECT_FALSE(page->benchSection->IsActive());
    Pass(0.9);
    Save("player-levels-growing");
    Pass(2);
    EXPECT_NEAR(page->CardOf(10)->levelRingFill->Value(), 0.8, 0.01);
    Save("player-levels");
    // An impatient second click must not open the table twice.
    page->continueButton->Click();
    page->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(opened["Page/LeagueOverview"], 1);
}

TEST_F(PlayerLevelsPageTest, AManWithoutNewsKeepsHisLevel)
{
    Json cards = Json::array();
    for (int card = 1; card <= 18; ++card)
        cards.push_back({{"id", card},
                         {"playerCardId", 100 + card},
                         {"progression", {{"rank", 4}, {"xp", 30}, {"maxRank", 5}, {"nextXpThreshold", 100}}}});
    replies["cards_owned_list"] = {{"items", cards}};
    // With this request failing, the owned cards above are what is left to show: level 4 and a
    // ring at 30 / 100.
    replies["progression_get"] = {{"__error", {{"code", "INTERNAL"}, {"key", "common.internal"}}}};
    PlayFirstHalf();
    PlaySecondHalf();
    world.frames.Advance(2);
    PlayerLevelsPageView* page = Open(2);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->CardOf(10)->levelBadgeTxt->Text(), "4");
    EXPECT_NEAR(page->CardOf(10)->levelRingFill->Value(), 0.3, 0.01);
}

TEST_F(PlayerLevelsPageTest, WherePlayersHaveStaminaTheySeeWhatItCost)
{
    replies["progression_get"] = {{"xp", 80}, {"rank", 3}, {"maxRank", 5}, {"nextXpThreshold", 100}};
    replies["experiments_get_assignments"] = {{"assignments", {{"energy_vs_stamina", "treatment_a"}}}};
    // The assignment has to be fetched before the page opens, as it decides whether the energy
    // step exists.
    Forget(world.container.Get<ExperimentsService>().FetchAsync({}));
    // Every card gets a stamina of its own: for card 5, tire(100) gives 95 and tire(60) gives 55.
    const auto tire = [this](int stamina) {
        condition = Json::array();
        for (int card = 1; card <= 18; ++card)
            condition.push_back({{"instanceId", card},
                                 {"stamina", stamina - card},
                                 {"maxStamina", 100},
                                 {"contractMatchesRemaining", 9}});
    };
    tire(100);
    PlayFirstHalf();
    // Here the man going off stands first and the newcomer second, the other way round from
    // SwapRequested.
    PlaySecondHalf({}, Json::object(), {{11, 17}, {2, 13}});
    tire(60);
    game->SetUserPlayers([&] {
        MatchPlayers players;
        // The first eleven are cards 1 to 11, so a higher number marks a man who came on, here 13
        // and 17.
        for (const int card : match->CurrentXi())
            players.push_back(Man(card, card > 11));
        return players;
    }());
    PlayerLevelsPageView* page = Open(1);
    ASSERT_TRUE(page);
    EXPECT_TRUE(page->benchSection->IsActive());
    EXPECT_TRUE(page->CardOf(17));
    Save("player-levels-bench");
    // With stamina in play the first click stays on the page and turns it to the energy; the next
    // one leads to the table.
    page->continueButton->Click();
    EXPECT_EQ(page->titleText->Text(), "انرژی بازیکنان");
    EXPECT_NEAR(page->CardOf(5)->energyBar->Value(), 0.95, 0.01) << "as at kick-off";
    Pass(2);
    EXPECT_NEAR(page->CardOf(5)->energyBar->Value(), 0.55, 0.01);
    Save("player-energy");
    SaveShortAndLong("player-energy");
    EXPECT_EQ(opened["Page/LeagueOverview"], 0);
    page->continueButton->Click();
    Pass(0.5);
    EXPECT_EQ(opened["Page/LeagueOverview"], 1);
}
