/*
 * Registers the services that a match is played with, from the injury tracker to the orchestrator,
 * each as a single in the container.
 */
#include "services/match/MatchInstaller.h"

#include "engine/container/Wire.h"
#include "services/club/SquadSnapshot.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/match/AutoSubstitutionPlanner.h"
#include "services/packs/PacksService.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/match/MatchSimulationService.h"

void MatchInstaller::InstallBindings(Container& container)
{
    container.Single<InMatchInjuryTracker>();
    container.Single<MatchHighlightMapper>(&Wire<MatchHighlightMapper>);
    container.Single<MatchRemovalLedger>();
    container.Single<MatchTeamBuilder>(&Wire<MatchTeamBuilder>);
    // Its Services include LuckyBoxService and LuckyBoxAutoOpenQueue, which are not bound here but
    // in LuckyBoxInstaller.
    container.Single<MatchAftermath>(&Wire<MatchAftermath>);
    container.Single<MatchService>(&Wire<MatchService>);
    container.Single<MatchSetupFactory>();
    container.Single<AutoSubstitutionPlanner>(&Wire<AutoSubstitutionPlanner>);
    container.Single<MatchOrchestrator>(&Wire<MatchOrchestrator>);
}
