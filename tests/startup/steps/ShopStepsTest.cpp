/*
 * Starts the shop prefetch step while the server refuses with a network error, then lets the
 * server answer and expects the packs to arrive. The step runs only once, so the second attempt
 * has to come by itself.
 */
#include "startup/steps/ShopSteps.h"
#include "tests/support/FakeMarket.h"

#include <gtest/gtest.h>

TEST(ShopStepsTest, PacksThatDidNotComeAreAskedForUntilTheyDo)
{
    FrameLoop frames;
    Payments payments;
    FakeShopServer server;
    server.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    ShopService shop{server, payments.logger};
    PacksService packs{server, payments.logger};
    payments.facts.Keep(Fact::Packs, packs, &PacksService::RefreshInventoryAsync);
    MemoryPreferences preferences;
    SessionStore store{preferences};
    store.Save(std::make_shared<GameServerSession>());
    Container container;
    container.Instance<IRestLogger>(payments.logger);
    container.Instance<ISessionStore>(store);
    container.Instance(shop);
    container.Instance(packs);
    container.Instance(payments.facts);
    ShopPrefetchStartupStep step(container);
    Forget(step.RunSelfAsync());
    frames.Advance(0.1);
    EXPECT_FALSE(packs.IsInventoryLoaded());
    server.refusal.reset();
    // Time for the repeated attempt: the first one was refused within the 0.1 seconds above.
    frames.Advance(3);
    EXPECT_TRUE(packs.IsInventoryLoaded());
}
