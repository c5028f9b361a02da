/*
 * Checks how PacksService loads, keeps and refreshes the inventory of packs, and what it hands
 * back when a pack is opened or looked up. The answers are scripted by request name in a
 * ScriptedServer, which also counts the requests and can hold an answer back. The fixture counts
 * InventoryChanged, so the tests see when the cache was really replaced.
 */
#include "services/packs/PacksService.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

namespace {
struct PacksServiceTest : testing::Test
{
    PacksServiceTest()
    {
        changes = packs.InventoryChanged.Subscribe([this] { ++changed; });
    }
    ScriptedServer server;
    PacksGameServerApi api{server.services, server.paid};
    PacksService packs{api, server.logger};
    int changed = 0;
    Subscription changes;
};
}

TEST_F(PacksServiceTest, TheInventoryIsABareListAndMayBeEmpty)
{
    // No answer is scripted yet, so the load fails, and a failure neither marks the inventory as
    // loaded nor raises the event.
    EXPECT_FALSE(server.Get(packs.EnsureInventoryLoadedAsync({})));
    EXPECT_FALSE(packs.IsInventoryLoaded());
    EXPECT_EQ(changed, 0);
    server.answers["packs_inventory"] = "[]";
    EXPECT_TRUE(server.Get(packs.EnsureInventoryLoadedAsync({})));
    EXPECT_TRUE(packs.GetCachedInventory().empty());
    EXPECT_EQ(changed, 1);
    EXPECT_TRUE(server.Get(packs.EnsureInventoryLoadedAsync({})));
    // The failed request and the good one. The third call sent nothing, because an empty list
    // counts as loaded too.
    EXPECT_EQ(server.Requests("packs_inventory").size(), 2);

    server.answers["packs_inventory"] = R"([{"packCode":"P","quantity":2,"colors":{"preview":"#111"}}])";
    EXPECT_EQ(server.Get(packs.RefreshInventoryAsync({})).Value().front().Quantity, 2);
    EXPECT_EQ(packs.GetCachedInventory().front().Colors->Preview, "#111");
    EXPECT_EQ(changed, 2);
}

TEST_F(PacksServiceTest, AnAnswerAfterTheScreenHasGoneChangesNothing)
{
    server.answers["packs_inventory"] = R"([{"packCode":"P","quantity":2}])";
    server.held << "packs_inventory";
    CancellationSource screen;
    const auto refresh = packs.RefreshInventoryAsync(screen.Token());
    // Lets the request go out before the screen is closed, so that its answer really comes too
    // late.
    server.frames.Advance(0.1);
    screen.Cancel();
    server.AnswerHeld();
    EXPECT_FALSE(server.Get(refresh).IsSuccess());
    EXPECT_FALSE(packs.IsInventoryLoaded());
    EXPECT_EQ(changed, 0);
}

TEST_F(PacksServiceTest, OpeningAnswersWhatWasDrawn)
{
    server.answers["packs_open"] = R"({"openId":"o-1","items":[
        {"playerCardId":17,"tier":"gold","band":"85-89"},{"isDuplicate":true,"dupCurrency":"money","dupAmount":500}]})";
    const OpenPackResponse drawn = server.Get(packs.OpenPackAsync("P", {})).Value();
    EXPECT_EQ(drawn.Items.at(0).PlayerCardId, 17);
    // A duplicate brings an amount of currency and no card, so the card id must stay empty and not
    // turn into 0.
    EXPECT_FALSE(drawn.Items.at(1).PlayerCardId);
    EXPECT_EQ(drawn.Items.at(1).DupAmount, 500);
    EXPECT_EQ(server.logger.Count("packs_open ok (code=P, openId=o-1)"), 1);

    server.answers["packs_get"] = R"({"code":"P","tiers":{"bronze":60,"gold":40},"description":"d"})";
    EXPECT_EQ(server.Get(packs.GetPackAsync("P", {})).Value().Tiers.at("gold"), 40);
    EXPECT_EQ(server.logger.Count("packs_get ok (code=P, featured=0)"), 1);
    // An error inside the answer becomes the error of the result, with its key kept.
    server.answers["packs_open"] = R"({"__error":{"code":"NOT_FOUND","key":"packs.none_owned"}})";
    EXPECT_EQ(server.Get(packs.OpenPackAsync("P", {})).Error().Key, "packs.none_owned");
}
