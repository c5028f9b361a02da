/*
 * Checks the dummy APIs that answer the game's calls without a server, down to the error keys and
 * limits that callers have to handle. A test starts a call and lets a helper run the frames until
 * the delayed answer is there. The dummies keep state between calls, so the order within a test
 * matters: added experience, a chosen kit or a claimed chest shows up in later answers.
 */
#include "services/cards/CardApiDummies.h"
#include "services/club/ClubApiDummies.h"
#include "services/luckybox/LuckyBoxApiDummy.h"
#include "services/packs/PacksApiDummy.h"
#include "tests/support/ScriptedServer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

TEST(DummiesTest, ACardRisesToTheTopAndNoFurther)
{
    ServerRoad road;
    ProgressionApiDummy levels;
    // The card starts with 10 points and needs 45, so it is 35 short.
    const auto short35 = road.Get(levels.RankUp(1, {}));
    EXPECT_EQ(short35.Error().Key, "progression.insufficient_xp");
    EXPECT_EQ(short35.Error().Params.at("required"), "45");
    EXPECT_EQ(short35.Error().Params.at("have"), "10");
    // The 1000 points are cut at the cap of 450 and the call still succeeds; adding to a full card
    // is what gets refused.
    EXPECT_EQ(road.Get(levels.AddXp(1, 1000, {})).Value().Xp, 450);
    EXPECT_EQ(road.Get(levels.AddXp(1, 1, {})).Error().Key, "progression.xp_at_cap");
    std::vector<int> xp;
    for (int rank = 2; rank <= 5; ++rank)
        xp.push_back(road.Get(levels.RankUp(1, {})).Value().Xp);
    // A rank-up spends its threshold and keeps the rest: 45, 68, 90 and 113 leave 405, 337, 247
    // and 134 of the 450.
    EXPECT_THAT(xp, ElementsAre(405, 337, 247, 134));
    const ProgressionState top = road.Get(levels.GetState(1, {})).Value();
    EXPECT_TRUE(top.IsMaxRank() && !top.NextXpThreshold && !top.NextRankCost);
    EXPECT_EQ(top.EffectiveOverall, 74);
    // The card holds 134 points, well below the cap, so the refusal must name the rank and not the
    // points.
    EXPECT_EQ(road.Get(levels.AddXp(1, 1, {})).Error().Key, "progression.max_rank");
}

TEST(DummiesTest, AConditionIsMadeUpAndBoughtBack)
{
    ScriptedServer server;
    ConfigGameServerApi configApi(server.services);
    ConfigService config(configApi, server.preferences, server.logger);
    ConditionConfigReader rules(config);
    PlayerConditionApiDummy conditions(rules);
    // The start is kept in milliseconds, the states in Unix seconds.
    const qint64 now = ServerRoad::start / 1000;
    const auto hurt = server.Get(conditions.GetCondition(6, {}), 0.2).Value();
    EXPECT_EQ(hurt.Stamina, 25);
    // No configuration was fetched, so the defaults hold: 75 of 100 points are missing, and at 20
    // an hour that takes 3.75 hours.
    EXPECT_NEAR(double(hurt.StaminaFullAtUnix - now), 3.75 * 3600, 1);
    EXPECT_NEAR(double(hurt.InjuryHealsAtUnix - now), 3600, 1);
    // Nine steps would restore far more than the missing 75; the stamina stops at its maximum, and
    // both recovery times go back to 0.
    const auto better = server.Get(conditions.Recover({6, 9, true}, {}), 0.2).Value();
    EXPECT_TRUE(better.IsStaminaFull() && better.IsHealthy());
    EXPECT_EQ(better.InjuryHealsAtUnix + better.StaminaFullAtUnix, 0);
    EXPECT_EQ(server.Get(conditions.RenewContract({6, 2}, {}), 0.2).Value().ContractMatchesRemaining, 14);
    EXPECT_EQ(server.Get(conditions.RenewContract({-3, 2}, {}), 0.2).Value().ContractMatchesRemaining, 12) << "retired";
    EXPECT_EQ(server.Get(conditions.GetSquad({}), 0.2).Value().size(), 2U);
}

TEST(DummiesTest, TheSampleCatalogueIsFilteredSortedAndCut)
{
    ServerRoad road;
    PlayerCardApiDummy cards;
    const auto names = [&](PlayerListFilter filter) {
        std::vector<int> ids;
        for (const PlayerCardModel& card : road.Get(cards.ListPlayers(std::move(filter), {}), 0.3).Items)
            ids.push_back(card.Id);
        return ids;
    };
    EXPECT_THAT(names({.CollectionId = 1, .PageSize = 3}), ElementsAre(4, 1, 2));
    EXPECT_THAT(names({.CollectionId = 1, .Page = 2, .PageSize = 3}), ElementsAre(3));
    // The dummy also lists cards without a collection, which PlayerCardService refuses to ask for.
    EXPECT_THAT(names({.RatingMin = 72, .RatingMax = 78, .SortBy = "age", .SortDir = "desc"}), ElementsAre(1, 2, 5));
    EXPECT_THAT(names({.Position = PositionCode::GK}), ElementsAre(3));
}

TEST(DummiesTest, AClubWithoutAServerHasKitsLogosAndTitles)
{
    ServerRoad road;
    ClubApiDummy club;
    Forget(club.SetAppearance(3, 4, {}));
    // The reply to the formation carries the kit set by the call before, so both changes reach the
    // same club.
    EXPECT_EQ(road.Get(club.SetFormation(7, {})).Value().Club.KitId, 4);
    EXPECT_EQ(road.Get(KitApiDummy("c").GetKits({}), 0.6).Value().at(4).PrimaryColorHex, "#7A2ED9");
    // Logo ids start at 1, so index 8 holds logo 9.
    EXPECT_EQ(road.Get(LogoApiDummy("c").GetLogos({}), 0.6).Value().at(8).Url, "c/logos/9.png");
    TrophyApiDummy api;
    TrophyService trophies(api, road.logger);
    std::vector<int> wins;
    trophies.BindTrophiesFetch(
        [&](const std::vector<LeagueTrophyModel>& all) {
            for (const auto& trophy : all)
                wins.push_back(trophy.Count);
        },
        {});
    road.frames.Advance(1);
    EXPECT_THAT(wins, ElementsAre(3, 1, 0, 0, 0, 0, 0));
}

TEST(DummiesTest, APackIsOpenedAndAChestOnlyOnce)
{
    ServerRoad road;
    // The argument is evaluated before the body runs, so the call is already under way when the
    // frames advance.
    const auto get = [&road](auto task) {
        road.frames.Advance(0.4);
        return road.Get(task);
    };
    PacksApiDummy packs;
    EXPECT_EQ(get(packs.Inventory({})).Value().size(), 2u);
    EXPECT_EQ(get(packs.OpenPack("pack_gold", {})).Value().Items.front().PlayerCardId, 1);
    EXPECT_EQ(get(packs.GetPack("pack_gold", {})).Value().FeaturedPlayers.size(), 2u);

    LuckyBoxApiDummy chests;
    EXPECT_EQ(get(chests.List({})).Value().Boxes.size(), 3u);
    for (const bool isClaimed : {false, true})
    {
        // A second claim is no error: it reports the same reward and marks it as already claimed.
        // The chest is then missing from the list.
        const LuckyBoxClaimResult claim = get(chests.Claim(1, {})).Value();
        EXPECT_EQ(claim.AlreadyClaimed, isClaimed);
        EXPECT_EQ(claim.Reward->Money, 300);
    }
    EXPECT_EQ(get(chests.List({})).Value().Boxes.size(), 2u);
    EXPECT_EQ(get(chests.Claim(9, {})).Error().Key, LuckyBoxService::NOT_FOUND);
}
