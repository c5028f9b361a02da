/*
 * Checks how the list of unopened lucky boxes holds up when replies overtake each other or a claim
 * falls between question and answer. The fake server parks each list request until the test
 * completes it by its index, so replies can arrive in any order, while claims are answered at
 * once.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/tasks/CompletionSource.h"
#include "services/luckybox/LuckyBoxService.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

namespace {
/// Lists arrive when the test says so.
struct Server : ILuckyBoxApi
{
    // Held by pointer, so that a further request may grow the vector without moving a source that
    // is still awaited.
    std::vector<std::unique_ptr<CompletionSource<LuckyBoxList>>> lists;
    std::optional<GameServerError> refusal;
    Task<Result<LuckyBoxList>> List(CancellationToken) override
    {
        auto& list = lists.emplace_back(std::make_unique<CompletionSource<LuckyBoxList>>());
        const LuckyBoxList boxes = co_await list->Task();
        co_return Result<LuckyBoxList>::Ok(boxes);
    }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64, CancellationToken) override
    {
        return Done(refusal ? Result<LuckyBoxClaimResult>::Fail(*refusal) : Result<LuckyBoxClaimResult>::Ok({}));
    }
};

struct LuckyBoxTest : testing::Test
{
    void Arrives(std::size_t request, std::vector<qint64> ids)
    {
        LuckyBoxList list;
        for (const qint64 id : ids)
            list.Boxes.push_back({.Id = id});
        server.lists[request]->TryComplete(list);
        frames.Advance(0.05);
    }
    std::vector<qint64> Ids() const
    {
        std::vector<qint64> ids;
        for (const LuckyBoxModel& box : service.Unopened())
            ids.push_back(box.Id);
        return ids;
    }
    void Claim(qint64 id)
    {
        Forget(service.ClaimAsync(id, {}));
        frames.Advance(0.05);
    }
    FrameLoop frames;
    Server server;
    FakeLogger logger;
    LuckyBoxService service{server, logger};
};
}

TEST_F(LuckyBoxTest, OnlyTheNewestListCounts)
{
    Forget(service.RefreshAsync({}));
    Forget(service.RefreshAsync({}));
    Arrives(1, {1, 2, 3});
    // The older request is answered last, and its box 9 must not replace the newer list.
    Arrives(0, {9});
    EXPECT_EQ(Ids(), (std::vector<qint64>{1, 2, 3}));
    Forget(service.RefreshAsync({}));
    Claim(2);
    // This list still names box 2, which was claimed while the request was under way, so the
    // service has to leave it out.
    Arrives(2, {1, 2, 3}); // asked before the box was opened
    EXPECT_EQ(Ids(), (std::vector<qint64>{1, 3}));
}

TEST_F(LuckyBoxTest, AnEarlierListCountsUntilTheNewestHasCome)
{
    Forget(service.RefreshAsync({}));
    Forget(service.RefreshAsync({}));
    Arrives(0, {1});
    EXPECT_EQ(Ids(), std::vector<qint64>{1}) << "the other one may get lost";
}

TEST_F(LuckyBoxTest, ABoxThatTheServerDoesNotKnowGoesAndARefusedOneStays)
{
    int changes = 0;
    const Subscription listening = service.UnopenedChanged.Subscribe([&](const auto&) { ++changes; });
    Forget(service.RefreshAsync({}));
    Arrives(0, {1, 2});
    server.refusal = GameServerError("lucky_box.disabled", "CONFLICT", "");
    Claim(1);
    EXPECT_EQ(Ids(), (std::vector<qint64>{1, 2}));
    server.refusal = GameServerError(LuckyBoxService::NOT_FOUND, "NOT_FOUND", "");
    Claim(1);
    EXPECT_EQ(Ids(), std::vector<qint64>{2});
    server.refusal.reset();
    Claim(77);
    // One change for the list and one for the box that went. The refused claim and the claim of
    // the unlisted 77 raise none.
    EXPECT_EQ(changes, 2);
}
