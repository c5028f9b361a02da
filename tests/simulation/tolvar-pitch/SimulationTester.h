/*
 * Declares the bindings for a match on the pitch and the tester that plays it. PlayAsync does the
 * work, and the other methods steer the pitch and simulation that it uses.
 */
#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/Cancellation.h"
#include "simulation/match/MatchSimulationService.h"
#include "simulation/visuals/MatchFieldViewerLoader.h"

#include <map>

/// Binds what a match on the pitch needs, and no more.
struct SimulationSceneInstaller
{
    static void InstallBindings(Container& container);
};

/// Plays one scripted half on the real pitch.
class SimulationTester
{
public:
    SimulationTester(MatchSimulationService& simulationService, MatchFieldViewerLoader& matchFieldLoader,
                     IRandom& random, IRestLogger& logger);
    // A PlayAsync that is still waiting ends at its next look at the token.
    ~SimulationTester() { destroy.Cancel(); }

    // Read once, when PlayAsync has its pitch; a later change has no effect.
    bool showsZones = false;
    Task<> PlayAsync(std::optional<int> wantedSeed);
    void PressPause();
    void ChangeSpeed(double factor);
    void PressSkip();
    void LogSpeeds();

private:
    MatchSimulationService& simulationService;
    MatchFieldViewerLoader& matchFieldLoader;
    IRandom& random;
    IRestLogger& logger;
    MatchFieldViewerPointer matchFieldViewer;
    std::map<int, IncidentTarget> incidentTargets;
    bool paused = false;
    bool skips = false;
    CancellationSource destroy;
    // Declared last and so destroyed first, while the logger reference is still there.
    Subscriptions links;
};
