#include "services/match/MatchInstaller.h"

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
    container.Single<MatchHighlightMapper, IRestLogger>();
    container.Single<MatchRemovalLedger>();
    container.Single<MatchService>([](Container& c) {
        return std::make_unique<MatchService>(MatchService::Services{
            c.Get<ILeagueApi>(), c.Get<LeagueService>(), c.Get<MatchSetupFactory>(), c.Get<ClubService>(),
            c.Get<KitService>(), c.Get<PlayerCardService>(), c.Get<OwnedCardService>(), c.Get<IProgressionApi>(),
            c.Get<LogoService>(), c.Get<FormationService>(), c.Get<SquadSnapshotService>(),
            c.Get<IPlayerConditionApi>(), c.Get<InMatchInjuryTracker>(), c.Get<IRestLogger>(),
            c.Get<MatchHighlightMapper>(), c.Get<MatchRemovalLedger>(), c.Get<PacksService>(), c.Get<LuckyBoxService>(),
            c.Get<LuckyBoxAutoOpenQueue>()});
    });
    container.Single<MatchSetupFactory>();
    container.Single<AutoSubstitutionPlanner>([](Container& c) {
        return std::make_unique<AutoSubstitutionPlanner>(AutoSubstitutionPlanner::Services{
            c.Get<MatchService>(), c.Get<PlayerCardService>(), c.Get<ConditionConfigReader>(),
            c.Get<EnergyStaminaExperiment>(), c.Get<IRandom>(), c.Get<IRestLogger>()});
    });
    container.Single<MatchOrchestrator, IMatchFieldViewerLoader, MatchSimulationService, CommentaryGenerator, IRandom,
                     IRestLogger>();
}
