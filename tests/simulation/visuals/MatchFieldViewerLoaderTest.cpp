/*
 * Checks how the loader turns a template into a pitch: what it reports when the template is
 * broken, where the item is placed, when its services arrive and when it is deleted. The template
 * beside the test names a type of the module PitchTest, and each test registers another class for
 * it. Load drives the asynchronous creation to its end and returns what came out.
 */
#include "simulation/visuals/MatchFieldViewerLoader.h"

#include "tests/simulation/support/PitchStandIn.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/RealFrames.h"

#include <QCoreApplication>
#include <QQmlEngine>

#include <gtest/gtest.h>

namespace {
/// A template makes its items without arguments.
struct
{
    SimulationPhysicsConfig config;
    SeededRandom random{1};
    FakeLogger logger;
    // Built from the three members above, which therefore have to be declared before it.
    MatchSimulationService simulation{config, random, logger};
    GoalOverlayGate gate;
} stadium;

/// Stands in the template MatchField.qml beside this file.
class TestPitch : public QQuickItem, public PitchStandIn
{
    Q_OBJECT
public:
    TestPitch() : PitchStandIn(stadium.simulation, stadium.gate) {}
    void Inject(Container& container) override { logger = &container.Get<IRestLogger>(); }
    void componentComplete() override
    {
        // QML calls this once the item is built. A logger that is already set proves that Inject
        // ran before completion and not after it.
        wasReadyInTime = logger != nullptr;
        QQuickItem::componentComplete();
    }
    IRestLogger* logger = nullptr;
    bool wasReadyInTime = false;
};
// A plain item that loads well but is no viewer.
class NoPitch : public QQuickItem
{
    Q_OBJECT
};
}

class MatchFieldViewerLoaderTest : public testing::Test
{
protected:
    MatchFieldViewerLoaderTest()
    {
        container.Instance<FakeLogger>(logger).As<IRestLogger>();
        loader.SetContainer(&page);
    }
    MatchFieldViewerPointer Load(QQuickItem* parent = nullptr)
    {
        MatchFieldViewerPointer pitch;
        // Task and pointer are parameters and not captures: parameters live in the coroutine's
        // frame, while captures would be gone with the temporary lambda at its first suspension.
        const Task<> loading = [](Task<MatchFieldViewerPointer> task, MatchFieldViewerPointer* pitch) -> Task<> {
            *pitch = co_await task;
        }(loader.CreateAsync(parent, stop.Token()), &pitch);
        EXPECT_TRUE(RunUntil([&] { return loading.IsDone(); })); // The template is read on another thread.
        return pitch;
    }

    FrameLoop frames;
    FakeLogger logger;
    QQmlEngine engine;
    Container container;
    QQuickItem page;
    CancellationSource stop;
    MatchFieldViewerLoader loader{engine, container, logger};
};

TEST_F(MatchFieldViewerLoaderTest, ABrokenTemplateGivesNoPitch)
{
    // No type is registered yet, so the template cannot be built.
    EXPECT_FALSE(Load());
    EXPECT_EQ(logger.Count("error [MatchFieldViewerLoader] The template 'Simulation/MatchField' failed to load."), 1);
    qmlRegisterType<NoPitch>("PitchTest", 1, 0, "TestPitch");
    // Without this the engine could answer from its cache and never see the type that was just
    // registered.
    engine.clearComponentCache();
    EXPECT_FALSE(Load());
    EXPECT_EQ(logger.Count("The template 'Simulation/MatchField' has no MatchFieldViewer."), 1);
}

TEST_F(MatchFieldViewerLoaderTest, ThePitchStandsWhereItShouldWithItsServices)
{
    // Registrations last for the whole process, so this takes a higher version than the 1.0 that
    // the other test gives to NoPitch.
    qmlRegisterType<TestPitch>("PitchTest", 2, 0, "TestPitch");
    MatchFieldViewerPointer pitch = Load();
    ASSERT_TRUE(pitch) << qPrintable(logger.lines.join('\n'));
    // Becomes null by itself when the item is deleted, which is checked below.
    QPointer<TestPitch> item = dynamic_cast<TestPitch*>(pitch.get());
    EXPECT_EQ(item->parentItem(), &page);
    EXPECT_TRUE(item->wasReadyInTime);
    QQuickItem other;
    // A parent that is passed in comes before the page. The pitch lives until the end of this
    // statement, long enough to be asked.
    EXPECT_EQ(dynamic_cast<TestPitch&>(*Load(&other)).parentItem(), &other);
    pitch.reset();
    // The item is deleted by a posted event, which is delivered by hand here.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(item);

    stop.Cancel();
    EXPECT_FALSE(Load());
    // Neither the two good loads nor the cancelled one may log anything.
    EXPECT_TRUE(logger.lines.isEmpty());
}

#include "MatchFieldViewerLoaderTest.moc"
