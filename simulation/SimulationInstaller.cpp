/*
 * Registers the match physics config, the simulation service, the field viewer loader, the goal
 * overlay gate and the commentary parts with the container as single bindings.
 */
#include "simulation/SimulationInstaller.h"

#include "engine/container/Wire.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchSimulationService.h"
#include "simulation/visuals/MatchFieldViewerLoader.h"

#include <QQmlEngine>

void SimulationInstaller::InstallBindings(Container& container)
{
    container.Single<SimulationPhysicsConfig>();
    container.Single<MatchSimulationService>(&Wire<MatchSimulationService>);
    // Built by hand, since its constructor is given the container itself beside the QML engine and
    // the logger.
    container
        .Single<MatchFieldViewerLoader>([](Container& c) {
            return std::make_unique<MatchFieldViewerLoader>(c.Get<QQmlEngine>(), c, c.Get<IRestLogger>());
        })
        .As<IMatchFieldViewerLoader>();
    container.Single<GoalOverlayGate>();
    container.Single<CommentaryMap>([](Container&) { return std::make_unique<CommentaryMap>(CommentaryMap::Load()); });
    container.Single<CommentaryGenerator>(&Wire<CommentaryGenerator>);
}
