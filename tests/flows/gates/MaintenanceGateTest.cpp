/*
 * Plays a series of server status replies to MaintenanceGate and moves time by hand. The gate asks
 * again and again behind a popup until a reply says that maintenance is over, and then closes that
 * popup alone.
 */
#include "flows/gates/MaintenanceGate.h"
#include "tests/support/ScreenWorld.h"

#include <gtest/gtest.h>

#include <deque>

namespace {
struct MaintenancePresenter : Presenter<PopupViewBase, MaintenancePopupDataModel>
{
};
struct FakeStatus : IServerStatusApi
{
    std::deque<Result<ServerStatusResponse>> answers;
    int asked = 0;
    Task<Result<ServerStatusResponse>> GetStatus(CancellationToken) override
    {
        ++asked;
        // Answers leave the queue in order, but the last one stays and is repeated. The queue must
        // hold at least one before anybody asks.
        auto answer = answers.front();
        if (answers.size() > 1)
            answers.pop_front();
        return Done(std::move(answer));
    }
};
}

TEST(MaintenanceGateTest, HoldsUntilAReplySaysThatItIsOverAndClosesItsOwnPopup)
{
    ScreenWorld world;
    world.registry.Replace<MaintenancePresenter>("Popup/Maintenance");
    world.registry.Replace<PresenterBase>("Popup/Other");
    FakeStatus status;
    const auto failed = Result<ServerStatusResponse>::Fail(GameServerError::Client("client.server_status_unreachable"));
    const auto active = Result<ServerStatusResponse>::Ok({.MaintenanceActive = true, .Message = "در دست تعمیر"});
    MaintenanceGate gate(status, world.popups, world.random, world.logger);
    status.answers = {failed};
    EXPECT_TRUE(gate.WaitUntilClearAsync().IsDone()) << "the first question is fail-open";

    // The failure in second place must not open the gate: once maintenance is known, only a reply
    // without it ends the wait.
    status.answers = {active, failed, active, Result<ServerStatusResponse>::Ok({})};
    const Task<> waiting = gate.WaitUntilClearAsync();
    world.frames.Advance(1);
    EXPECT_TRUE(world.popups.HasActivePopup());
    world.popups.TryCloseActive();
    world.frames.Advance(1);
    EXPECT_TRUE(world.popups.HasActivePopup()) << "the back key leads nobody past it";
    const Task<> other = world.popups.ShowAsync(std::make_shared<DataModelBase>("Popup/Other"));
    // Four questions have three pauses between them. They are not over after 1 + 1 + 74 = 76
    // seconds but are after 107, so a pause averages roughly 25 to 36 seconds.
    world.frames.Advance(74);
    EXPECT_FALSE(waiting.IsDone());
    world.frames.Advance(31);
    EXPECT_TRUE(waiting.IsDone());
    EXPECT_FALSE(other.IsDone());
    // One question from the first call and four from the second.
    EXPECT_EQ(status.asked, 5);
}
