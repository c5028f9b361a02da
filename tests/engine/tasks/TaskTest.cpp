/*
 * Drives coroutine tasks, and the locks, sources and combinators around them, with a FrameLoop
 * whose time moves only when a test calls Update or Advance. Tasks start at once and run to their
 * first real wait; what ends that wait mostly lets them go on in a later frame, not inside the
 * call. Coroutines find the loop through FrameLoop::Current(), so one must exist before they
 * start. Many tests collect strings from the coroutines and compare their order.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/AsyncLock.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/CompletionSource.h"
#include "engine/tasks/SingleFlight.h"

#include <gtest/gtest.h>

#include <string>

namespace {
class TaskTest : public testing::Test
{
protected:
    FrameLoop frames;
    std::vector<std::string> log;
};

// Takes its name and token by value, because they are copied into the coroutine and outlive the
// caller's temporaries. The log is a pointer and has to outlive the task.
Task<> Note(std::vector<std::string>* log, std::string name, double delay, CancellationToken token = {})
{
    log->push_back(name + " begins");
    try
    {
        co_await FrameLoop::Current().Delay(delay, token);
        log->push_back(name + " ends");
    }
    catch (const Cancelled&)
    {
        log->push_back(name + " cancelled");
        // Thrown on so that the task itself ends as cancelled. Swallowed here, it would look like
        // a normal end to whoever awaits it.
        throw;
    }
}

Task<int> Fail()
{
    throw std::runtime_error("broken");
    // Never reached, but it makes the function a coroutine. Without it the exception would leave
    // the call itself and not be stored in the task.
    co_return 1;
}

Task<std::string> Ask(Task<std::string> other)
{
    const std::string value = co_await other;
    co_return value + "!";
}
}

TEST_F(TaskTest, ADelayEndsWhenItsTimeHasPassedAndNotBefore)
{
    Forget(Note(&log, "a", 0.3));
    // 0.25 is short of the 0.3 asked for; the next step brings the total to 0.31.
    frames.Advance(0.25);
    EXPECT_EQ(log, (std::vector<std::string>{"a begins"}));
    frames.Advance(0.06);
    EXPECT_EQ(log, (std::vector<std::string>{"a begins", "a ends"}));
}

TEST_F(TaskTest, AWaitShorterThanAnythingMeasurableStillTakesAFrame)
{
    const auto waitUntil = [](double end, int* rounds) -> Task<> {
        // The limit of 1000 ends the loop should a tiny delay ever finish without waiting, since
        // game time would then stand still and the condition stay true.
        while (FrameLoop::Current().GameTime() < end && ++*rounds < 1000)
            co_await FrameLoop::Current().Delay(end - FrameLoop::Current().GameTime());
    };
    int rounds = 0;
    Forget(waitUntil(0.1 + 1e-10, &rounds));
    frames.Update(0.1);
    frames.Update(0.1);
    // The first wait ends in the first frame at 0.1, although 1e-10 is still missing. The loop
    // therefore asks a second time for that rest, and this must take the second frame. A single
    // round would mean the first wait had lasted both frames.
    EXPECT_EQ(rounds, 2);
}

TEST_F(TaskTest, AListenerThatFailsInEachFrameStopsNobodyAndIsLoggedOnce)
{
    QStringList lines;
    const auto sink = EngineLog::Replace([&](LogChannel, const QString& line) { lines << line; });
    const Subscription failing = frames.Updating.Subscribe([](double) { throw std::runtime_error("broken"); });
    int heard = 0;
    const Subscription other = frames.Updating.Subscribe([&](double) { ++heard; });
    frames.Update(0.01);
    frames.Update(0.01);
    // The earlier sink goes back before the test ends, because the replacement writes to a local
    // list.
    EngineLog::Replace(sink);
    EXPECT_EQ(heard, 2);
    // Two frames mean two exceptions from the same listener but one line.
    EXPECT_EQ(lines.size(), 1);
}

TEST_F(TaskTest, GameTimeStandsStillAtScaleZeroAndRealTimeGoesOn)
{
    // At scale zero the 0.2 below adds nothing to game time but counts fully as real time.
    frames.SetTimeScale(0);
    const Task<> game = frames.Delay(0.1);
    const Task<> real = frames.Delay(0.1, {}, TimeKind::Real);
    frames.Advance(0.2);
    EXPECT_FALSE(game.IsDone());
    EXPECT_TRUE(real.IsDone());
}

TEST_F(TaskTest, WaitersOfASourceGoOnInTheNextUpdateAndAllGetTheValue)
{
    CompletionSource<std::string> source;
    const Task<std::string> first = Ask(source.Task());
    const Task<std::string> second = Ask(source.Task());
    EXPECT_TRUE(source.TryComplete("yes"));
    // The first value stands: a second completion is refused and changes nothing for those who
    // wait.
    EXPECT_FALSE(source.TryComplete("no"));
    EXPECT_FALSE(first.IsDone());
    frames.Update(0.01);
    ASSERT_TRUE(first.IsDone() && second.IsDone());
    // The tasks are passed as parameters, not captured. Captures live in the lambda object, which
    // is gone after this statement, while parameters are copied into the coroutine. Both tasks are
    // done, so it runs through without another frame.
    const Task<> check = [](Task<std::string> a, Task<std::string> b) -> Task<> {
        EXPECT_EQ(co_await a, "yes!");
        EXPECT_EQ(co_await b, "yes!");
    }(first, second);
    EXPECT_TRUE(check.IsDone());
}

TEST_F(TaskTest, ACancelledWaitEndsInTheNextFrame)
{
    CancellationSource source;
    Forget(Note(&log, "a", 5, source.Token()));
    source.Cancel();
    // Cancel resumes nobody by itself: the log still holds only "a begins" until the next frame.
    EXPECT_EQ(log.size(), 1u);
    frames.Update(0.01);
    EXPECT_EQ(log.back(), "a cancelled");
}

TEST_F(TaskTest, WhoeverStillWaitsWhenTheLoopDiesEndsAsCancelled)
{
    {
        // While it lives, this loop has to be the one that Current() returns. Had the delay gone
        // to the fixture's loop, nothing would cancel it here and the last line would still be "a
        // begins".
        FrameLoop inner;
        Forget(Note(&log, "a", 5));
    }
    EXPECT_EQ(log.back(), "a cancelled");
}

TEST_F(TaskTest, WhenAGameEndsNothingOfItGoesOn)
{
    struct Guard
    {
        std::vector<std::string>* log;
        // Runs when the coroutine's locals are destroyed, so it shows that the coroutine is gone
        // even if it was never resumed.
        ~Guard() { log->push_back("tidied"); }
    };
    const auto wait = [](std::vector<std::string>* log, Task<> first) -> Task<> {
        const Guard guard{log};
        try
        {
            co_await WhenAny(first, FrameLoop::Current().Delay(100));
        }
        catch (...)
        {
        }
        log->push_back("went on");
    };
    CompletionSource<> answer, question;
    const Task<> done = wait(&log, answer.Task());
    Forget(wait(&log, question.Task()));
    // Waits for another waiter, so End also has to clear away a chain of tasks that hold each
    // other.
    Forget(wait(&log, done));
    answer.TryComplete(); // Its waiter would go on in the next frame, which never comes.
    frames.End();
    EXPECT_EQ(log, (std::vector<std::string>{"tidied", "tidied", "tidied"}));
    EXPECT_TRUE(frames.Delay(1).HasFailed());
    // After the end, new waits do not hang: a delay has failed at once, and a new source counts as
    // done from the start.
    EXPECT_TRUE(CompletionSource<>().IsDone());
}

TEST_F(TaskTest, ASourceThatDiesCancelsItsWaiters)
{
    auto source = std::make_unique<CompletionSource<std::string>>();
    const Task<std::string> task = Ask(source->Task());
    source.reset();
    frames.Update(0.01);
    // HasFailed is also true for a cancelled task, which is how Ask ends when its source dies.
    EXPECT_TRUE(task.HasFailed());
}

TEST_F(TaskTest, AnErrorThatNobodyAwaitsReachesTheLogOnceAndACancellationDoesNot)
{
    int lost = 0;
    // The hook is shared by the whole process and captures a local here, so it has to be cleared
    // before the test returns.
    onLostError = [&](std::exception_ptr) { ++lost; };
    Forget(Fail());
    EXPECT_EQ(lost, 1);
    const Task<> seen = [](Task<int> task) -> Task<> { EXPECT_THROW(co_await task, std::runtime_error); }(Fail());
    CancellationSource source;
    Forget(Note(&log, "a", 5, source.Token()));
    source.Cancel();
    frames.Update(0.01);
    // Still one: the second error was awaited and caught, and the forgotten Note ended by
    // cancellation.
    EXPECT_EQ(lost, 1);
    onLostError = nullptr;
}

TEST_F(TaskTest, WhenAllEndsWithTheFirstErrorAndTheOthersGoOn)
{
    const Task<> broken = [](FrameLoop* frames) -> Task<> {
        co_await frames->Delay(0.1);
        throw std::runtime_error("broken");
    }(&frames);
    const Task<> all = WhenAll({Note(&log, "b", 0.3), broken});
    const Task<> seen = [](Task<> all) -> Task<> { EXPECT_THROW(co_await all, std::runtime_error); }(all);
    frames.Advance(0.2);
    // At 0.2 the error from 0.1 has ended the whole, although "b" needs until 0.3. The next step
    // goes to 0.4 and shows that "b" was left running.
    EXPECT_TRUE(seen.IsDone());
    frames.Advance(0.2);
    EXPECT_EQ(log.back(), "b ends");
}

TEST_F(TaskTest, ALimitedWaitTellsWhetherTheTaskWasInTime)
{
    const Task<bool> quick = EndsWithin(frames.Delay(0.1), 0.2);
    const Task<bool> slow = EndsWithin(frames.Delay(0.3), 0.2);
    // 0.25 lies beyond the limit of 0.2 but before the 0.3 of the slow delay, so its answer must
    // come from the limit and not from its end.
    frames.Advance(0.25);
    const Task<> check = [](Task<bool> quick, Task<bool> slow) -> Task<> {
        EXPECT_TRUE(co_await quick);
        EXPECT_FALSE(co_await slow);
    }(quick, slow);
    EXPECT_TRUE(check.IsDone());
}

TEST_F(TaskTest, ALockLetsOneInAtATimeInOrderAndSkipsWhoGaveUp)
{
    AsyncLock lock;
    const auto enter = [](AsyncLock* lock, std::vector<std::string>* log, std::string name,
                          CancellationToken token) -> Task<> {
        // The result has to stay in a named variable, since the lock is held until it is destroyed
        // at the end of the coroutine. A token cancelled while waiting makes Acquire throw, so
        // Note is never reached.
        const auto held = co_await lock->Acquire(token);
        co_await Note(log, name, 0.1);
    };
    CancellationSource impatient;
    Forget(enter(&lock, &log, "a", {}));
    Forget(enter(&lock, &log, "b", impatient.Token()));
    Forget(enter(&lock, &log, "c", {}));
    // "a" still holds the lock at this point, so "b" gives up while queued and the turn has to
    // pass to "c".
    impatient.Cancel();
    frames.Advance(1);
    EXPECT_EQ(log, (std::vector<std::string>{"a begins", "a ends", "c begins", "c ends"}));
    EXPECT_FALSE(lock.IsTaken());
}

TEST(SingleFlightTest, WorkRunsOnceForAllWhoAskAndOnlyItsStarterHearsItsError)
{
    FrameLoop frames;
    QStringList heard;
    const auto ask = [&heard](SingleFlight& flight, CompletionSource<>& source) {
        // The inner lambda captures nothing and gets references as parameters, so the coroutine
        // does not depend on a lambda object that is already gone. What they refer to must live as
        // long as it is used.
        return [](SingleFlight& flight, CompletionSource<>& source, QStringList& heard) -> Task<> {
            try
            {
                co_await flight.Run([&source] { return source.Task(); });
                heard << "done";
            }
            catch (const Cancelled&)
            {
                heard << "cancelled";
            }
            catch (const std::exception& e)
            {
                heard << e.what();
            }
        }(flight, source, heard);
    };
    auto flight = std::make_unique<SingleFlight>();
    CompletionSource<> first, second, third;
    Forget(ask(*flight, first));
    // Joins the work already running, so its own source is never used. If its work did start, it
    // would wait for second, which nobody completes, and "done" would be missing below.
    Forget(ask(*flight, second));
    first.TryFail(std::make_exception_ptr(std::runtime_error("broken")));
    frames.Advance(0.1);
    EXPECT_EQ(heard, (QStringList{"broken", "done"}));
    EXPECT_FALSE(flight->IsRunning());

    heard.clear();
    Forget(ask(*flight, third));
    Forget(ask(*flight, third));
    // The flight dies while two callers wait and the work is unfinished. One of them hears a
    // cancellation, the other still hears the end of the work.
    flight.reset();
    third.TryComplete();
    frames.Advance(0.1);
    EXPECT_EQ(heard, (QStringList{"cancelled", "done"}));
}

namespace {
/// Serves until it is gone.
struct Waiter
{
    CancellationSource life;
    // ServeAsync never mentions this token, yet its wait ends when the object dies, as the test
    // below checks.
    CancellationToken Life() const { return life.Token(); }
    // The destructor body runs before the members are destroyed, so the source still exists when
    // it cancels.
    ~Waiter() { life.Cancel(); }

    Task<> ServeAsync(std::vector<std::string>* served, Task<int> kitchen)
    {
        served->push_back("ordered");
        const int dishes = co_await kitchen;
        served->push_back(std::to_string(dishes));
    }
};
}

TEST_F(TaskTest, AMemberCoroutineEndsWithItsObject)
{
    CompletionSource<int> kitchen;
    auto waiter = std::make_unique<Waiter>();
    // Done(1) is already finished, so this call logs "ordered" and "1" without a pause. The next
    // one stops after "ordered".
    const Task<> quick = waiter->ServeAsync(&log, Done(1));
    const Task<> late = waiter->ServeAsync(&log, kitchen.Task());
    waiter.reset();
    // The value comes after the object has gone. A "2" in the log would mean that the coroutine
    // went on with a dead object.
    kitchen.TryComplete(2);
    frames.Advance(0.1);
    EXPECT_EQ(log, (std::vector<std::string>{"ordered", "1", "ordered"}));
    EXPECT_FALSE(quick.HasFailed());
    EXPECT_TRUE(late.HasFailed()) << "it ended as cancelled";
}
