/*
 * Binds the simulation's parts into a container, beside a logger, a random source and a QML engine
 * supplied by the test, then resolves the main services to show that nothing they need is left
 * unbound.
 */
#include "simulation/SimulationInstaller.h"

#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/match/MatchSimulationService.h"
#include "tests/support/FakeLogger.h"

#include <QQmlEngine>

#include <gtest/gtest.h>

TEST(SimulationInstallerTest, EverythingFindsWhatItNeeds)
{
    // Declared before the container, so these objects are destroyed after it.
    FakeLogger logger;
    SeededRandom random(1);
    QQmlEngine engine;
    Container container;
    container.Instance<FakeLogger>(logger).As<IRestLogger>();
    container.Instance<SeededRandom>(random).As<IRandom>();
    container.Instance<QQmlEngine>(engine);
    SimulationInstaller::InstallBindings(container);
    container.Single<MatchOrchestrator, IMatchFieldViewerLoader, MatchSimulationService, CommentaryGenerator, IRandom,
                     IRestLogger>();
    EXPECT_FALSE(container.Get<MatchOrchestrator>().IsSkipping());
    EXPECT_TRUE(container.Has<GoalOverlayGate>());
}
