/*
 * Drives retries, the main thread dispatcher and the job queues by hand-made frames, so that their
 * timing is exact and no test waits for real time. Retry tests start a task, let frames pass
 * through Run and compare the moments at which attempts were noted. The dispatcher and queue tests
 * collect letters or words in a string, whose order tells what ran when and what an exception left
 * behind.
 */
#include "foundation/tasks/JobQueues.h"
#include "foundation/tasks/RetrySystem.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

#include <cmath>
#include <thread>

namespace {
struct RetrySystemTest : testing::Test
{
    FrameLoop frames;
    std::vector<int> times; // of the attempts, in milliseconds
    int last = 0;

    RetrySystem::Attempt Attempt()
    {
        return [this] {
            // Rounds to whole 10 ms frames, so that the small errors of summed frame times don't
            // show: 0.1499999 s becomes 15, then 150.
            times.push_back(int(std::lround(frames.RealTime() * 100)) * 10);
            return Done();
        };
    }
    void Run(double seconds)
    {
        // Steps by 10 ms, the length of one frame: 0.12 seconds make 12 frames.
        for (int i = 0; i < int(seconds * 1000); i += 10)
            frames.Update(0.01);
    }
};
const auto always = [] { return true; };
const auto never = [] { return false; };
}

TEST_F(RetrySystemTest, SteppedMakesOneAttemptMoreThanItHasPauses)
{
    // The first attempt waits the initial 50 ms, then the pauses add up: 50, 50 + 100 = 150, 150 +
    // 200 = 350. Two pauses thus give three attempts, though the condition would allow more.
    const Task<> run = RetrySystem::Retry(Attempt(), always, std::vector<int>{100, 200}, 50, false, nullptr);
    Run(2);
    EXPECT_EQ(times, (std::vector<int>{50, 150, 350}));
    EXPECT_TRUE(run.IsDone());
}

TEST_F(RetrySystemTest, EndlessRepeatsTheLastPauseWhileTheConditionHolds)
{
    // After 100 and 200 the pause stays at 200. The fifth attempt, at 700, makes the condition
    // false, so there is no sixth.
    const Task<> run = RetrySystem::Retry(
        Attempt(), [this] { return times.size() < 5; }, std::vector<int>{100, 200}, 0, nullptr);
    Run(2);
    EXPECT_EQ(times, (std::vector<int>{0, 100, 300, 500, 700}));
    EXPECT_TRUE(run.IsDone());
}

TEST_F(RetrySystemTest, ACancelledPauseEndsQuietlyWithALine)
{
    LogCapture log;
    const auto source = std::make_shared<CancellationSource>();
    const Task<> run = RetrySystem::Retry(Attempt(), always, std::vector<int>{100}, 0, source);
    // Comes before any frame has passed, so the pause of 100 ms can't have run out by itself.
    source->Cancel();
    Run(0.5);
    EXPECT_TRUE(run.IsDone());
    EXPECT_FALSE(run.HasFailed());
    EXPECT_EQ(log.lines, QStringList{"plain Retry Task is cancelled: cancelled"});
}

TEST_F(RetrySystemTest, CountedPausesAfterItsLastAttemptToo)
{
    // A condition that returns false does not end this form: the three attempts are still made.
    // The last one is at 100 ms and its pause lasts until 150, so the task is open at 120 ms and
    // done at 170.
    const Task<> run = RetrySystem::Retry(Attempt(), never, 3, 50, 0);
    Run(0.12);
    EXPECT_EQ(times, (std::vector<int>{0, 50, 100}));
    EXPECT_FALSE(run.IsDone());
    Run(0.05);
    EXPECT_TRUE(run.IsDone());
}

TEST_F(RetrySystemTest, TheFirstAcceptedValueIsTheResultElseTheDefault)
{
    const auto count = [this] { return Done(++last); };
    const Task<int> second = RetrySystem::Retry<int>(
        count, [](const int& value) { return value == 2; }, 5, 50, 0);
    Run(0.2);
    // The second part of the pair says whether the value counts. It is false both times, so the
    // result is 0 and not the 7.
    const Task<int> none = RetrySystem::Retry<int>([] { return Done(std::pair(7, false)); }, 2, 50, 0);
    // Here the condition forbids even the first attempt; last staying at 2 below proves that count
    // was not called again.
    const Task<int> stopped = RetrySystem::Retry<int>(
        count, [](const int&) { return false; }, never, 50, 0);
    Run(0.2);
    // The tasks are passed as parameters because a coroutine keeps those in its own frame, while
    // captures would die with the temporary lambda.
    const Task<> check = [](Task<int> second, Task<int> none, Task<int> stopped) -> Task<> {
        EXPECT_EQ(co_await second, 2);
        EXPECT_EQ(co_await none, 0);
        EXPECT_EQ(co_await stopped, 0);
    }(second, none, stopped);
    EXPECT_TRUE(check.IsDone());
    EXPECT_EQ(last, 2);
}

TEST(MainThreadDispatcherTest, ActionsOfAllThreadsRunInOrderAndWhatTheyQueueRunsInTheSameFrame)
{
    FrameLoop frames;
    EXPECT_FALSE(EngineMainThreadDispatcher::Exists());
    EXPECT_THROW(EngineMainThreadDispatcher::Instance(), std::logic_error);
    EngineMainThreadDispatcher dispatcher;
    LogCapture log;
    std::string order;
    std::thread([&] {
        EngineMainThreadDispatcher::Enqueue([&] {
            order += "a";
            // Queued while "a" runs, so it goes behind the failing action and "b", which were
            // already waiting. The inner thread is joined here, so "d" always comes after "c"; the
            // join would hang if the queue stayed locked while an action runs.
            EngineMainThreadDispatcher::Enqueue([&] { order += "c"; });
            // Another thread can queue while an action runs.
            std::thread([&] { EngineMainThreadDispatcher::Enqueue([&] { order += "d"; }); }).join();
        });
        // The exception costs one log line and does not keep "b" from running.
        EngineMainThreadDispatcher::Enqueue([] { throw std::runtime_error("x"); });
        EngineMainThreadDispatcher::Enqueue([&] { order += "b"; });
    }).join();
    EXPECT_EQ(order, "");
    frames.Update(0.01);
    EXPECT_EQ(order, "abcd");
    EXPECT_EQ(log.lines.size(), 1);
}

TEST(JobQueueTest, TheSharedQueueGoesOnAfterAReload)
{
    int done = 0;
    for (int game = 0; game < 2; ++game)
    {
        FrameLoop frames;
        // The shared queue outlives the first frame loop, so its job must be run by the second one
        // in the next round.
        JobQueue::Instance()->AddJob([&] { ++done; }, EngineEventFunction::OnFrame);
        frames.Update(0.01);
    }
    EXPECT_EQ(done, 2);
}

TEST(JobQueueTest, EachPhaseHasItsOwnQueueAndAnErrorLeavesTheRestForTheNextTime)
{
    FrameLoop frames;
    JobQueue queue;
    std::string order;
    queue.AddJob([&] { order += "late "; }, EngineEventFunction::OnLateFrame);
    queue.AddJob([&] { order += "frame "; }, EngineEventFunction::OnFrame);
    queue.AddJob([&] { order += "physics "; }, EngineEventFunction::OnPhysicsStep);
    // One frame of 10 ms is too short for a physics step; the second completes it. The other words
    // don't come again, since a job runs once.
    frames.Update(0.01);
    EXPECT_EQ(order, "frame late ");
    frames.Update(0.01);
    EXPECT_EQ(order, "frame late physics ");
    queue.AddJob([] { throw std::runtime_error("x"); }, EngineEventFunction::OnFrame);
    queue.AddJob([&] { order += "again"; }, EngineEventFunction::OnFrame);
    // The failing job leaves the queue as it throws, so the next call goes straight on to "again"
    // instead of failing anew.
    EXPECT_THROW(queue.ExecuteJobs(EngineEventFunction::OnFrame), std::runtime_error);
    queue.ExecuteJobs(EngineEventFunction::OnFrame);
    EXPECT_EQ(order, "frame late physics again");
}
