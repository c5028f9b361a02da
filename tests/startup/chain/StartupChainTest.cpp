/*
 * Runs small chains of startup steps and checks their order, the progress they report and the
 * lines they log. A builder collects step types, the orchestrator made from it runs them as
 * coroutines, and a FrameLoop supplies the time they wait for. The steps write into a shared
 * journal, while a replaced log sink catches the messages.
 */
#include "startup/chain/StartupChain.h"
#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "foundation/progress/StartupProgress.h"

#include <QStringList>

#include <gtest/gtest.h>

namespace {
// Global because steps are named by type and constructed from a Container alone, so a test cannot
// hand them a list. The fixture empties it before each test.
QStringList journal;

// Waits a tenth of a second per number, so the number tells steps apart and also decides which of
// several parallel ones ends first.
template <int number>
class WaitingStep : public StartupStepBase
{
public:
    explicit WaitingStep(Container&) {}

protected:
    Task<bool> ExecuteAsync() override
    {
        journal << QStringLiteral("%1 begins").arg(number);
        co_await FrameLoop::Current().Delay(number * 0.1);
        journal << QStringLiteral("%1 ends").arg(number);
        co_return true;
    }
};
class RefusingStep : public StartupStepBase
{
public:
    explicit RefusingStep(Container&) {}

protected:
    Task<bool> ExecuteAsync() override { return Done(false); }
};
class BrokenStep : public StartupStepBase
{
public:
    explicit BrokenStep(Container&) {}

protected:
    Task<bool> ExecuteAsync() override
    {
        throw std::runtime_error("out of chalk");
        // Not reached, but it makes the function a coroutine, so the exception travels through the
        // Task and not straight out of the call.
        co_return true;
    }
};

class StartupChainTest : public testing::Test
{
protected:
    StartupChainTest()
    {
        journal.clear();
        former = EngineLog::Replace([this](LogChannel, const QString& line) { log << line; });
    }
    // The sink writes into a member of this fixture and must be gone before that member is.
    ~StartupChainTest() override { EngineLog::Replace(former); }

    void Run(StartupChainBuilder& builder)
    {
        // Kept in a member because RunStartup gets a bare pointer and may still be waiting when
        // the call returns.
        orchestrator = std::make_unique<StartupOrchestrator>(builder.Build(progress));
        Forget(RunStartup(orchestrator.get()));
        // Enough for the longest chain that runs to its end: 0.2 + 0.1 + 0.3 seconds.
        frames.Advance(1);
    }

    Container container;
    StartupProgressService progress;
    QStringList log;
    EngineLog::Sink former;
    std::unique_ptr<StartupOrchestrator> orchestrator;
    FrameLoop frames;
};
}

TEST_F(StartupChainTest, StepsRunOneAfterTheOtherAndMoveTheBar)
{
    StartupChainBuilder builder(container);
    builder.AddTracked<WaitingStep<2>>().Add<WaitingStep<1>>().AddTracked<WaitingStep<3>>();
    Run(builder);
    EXPECT_EQ(journal, (QStringList{"2 begins", "2 ends", "1 begins", "1 ends", "3 begins", "3 ends"}));
    // The step added without tracking runs but does not count.
    EXPECT_EQ(progress.Current().TotalSteps, 2);
    EXPECT_EQ(progress.Current().Percent, 100);
}

TEST_F(StartupChainTest, AFailedChildLetsTheOthersFinishAndThenStopsTheChain)
{
    StartupChainBuilder builder(container);
    builder.AddParallelTracked<WaitingStep<2>, RefusingStep, WaitingStep<1>>().Add<WaitingStep<4>>();
    Run(builder);
    EXPECT_EQ(journal, (QStringList{"2 begins", "1 begins", "1 ends", "2 ends"}));
    // The refusing child is not counted as completed, though its two neighbours are.
    EXPECT_EQ(progress.Current().CompletedSteps, 2);
    EXPECT_EQ(log, (QStringList{"[Startup] Step 'RefusingStep' failed. Sequence aborted.",
                                "[Startup] Step 'ParallelStartupStep' failed. Sequence aborted."}));
}

TEST_F(StartupChainTest, AnExceptionStopsTheChainWithItsOwnLineOnly)
{
    StartupChainBuilder builder(container);
    builder.Add<BrokenStep>().Add<WaitingStep<1>>();
    Run(builder);
    EXPECT_TRUE(journal.isEmpty());
    EXPECT_EQ(log, (QStringList{"[Startup] Exception: std::runtime_error: out of chalk"}));
}

TEST_F(StartupChainTest, AnEmptyChainEndsAtOnce)
{
    StartupChainBuilder builder(container);
    Run(builder);
    EXPECT_TRUE(log.isEmpty());
}

TEST(StartupProgressTest, ThePercentageStaysWithinItsBounds)
{
    struct Case
    {
        int total, completed;
        float fraction, percent;
    };
    // The percentage is (completed + fraction) / total, with the fraction held between 0 and 1: (1
    // + 0.5) / 4 gives 37.5, and a fraction of 5 counts as 1 and gives 50. A total of zero or less
    // gives 0 without dividing.
    for (const Case& c : {Case{15, 3, 0, 20}, Case{15, 20, 0, 100}, Case{4, 1, 0.5f, 37.5f}, Case{4, 1, -1, 25},
                          Case{4, 1, 5, 50}, Case{0, 3, 1, 0}, Case{-2, 1, 0, 0}})
        EXPECT_FLOAT_EQ(StartupProgress(c.total, c.completed, c.fraction).Percent, c.percent) << c.total << c.completed;
}
