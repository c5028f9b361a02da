#pragma once

#include "services/club/SquadSnapshot.h"
#include "services/formation/FormationService.h"
#include "services/lineup/LineupModels.h"
#include "simulation/positions/PositionAffinityCalculator.h"

/// What is known of the cards of a line-up. The pointers and functions may be left out; nothing then speaks against a
/// card.
struct LineupFacts
{
    template <class T>
    using ByInstance = std::unordered_map<int, T>;

    const ByInstance<PlayerCardPointer>& PlayersByInstanceId;
    const SquadConditionLookup& ConditionLookup;
    const ByInstance<bool>* ReadyToUpgradeByInstanceId = nullptr;
    const ByInstance<bool>* IsNewByInstanceId = nullptr; // the bench alone shows it
    const ByInstance<bool>* WasSubstitutedByInstanceId = nullptr;
    const ByInstance<CardProgressionSummary>* ProgressionByInstanceId = nullptr;
    std::function<bool(int cardId)> IsSentOff;
    std::function<PlayerInjuryLevel(int cardId)> InjuryFor; // takes the place of the lookup's
    std::function<bool(int cardId)> HasYellowCard;
};

/// Turns a formation and eleven cards into what a squad board shows, and says what such a line-up is worth.
class LineupService
{
public:
    struct Services
    {
        SquadSnapshotService& snapshot;
        FormationService& formation;
        PlayerCardService& playerCards;
        PositionAffinityCalculator& affinity;
        IRestLogger& logger;
        ConditionConfigReader& conditionConfig;
        IPlayerConditionApi& conditionApi;
    };
    explicit LineupService(Services services) : services(services) {}
    ~LineupService() { life.Cancel(); }
    CancellationToken Life() const { return life.Token(); }

    /// One model for each filled slot, in the order of the slots.
    std::vector<SquadPlayerModel> BuildLineup(const FormationModel& formation, const std::vector<int>& xi,
                                              int captainId, const LineupFacts& facts) const;
    /// In the order of the bench.
    std::vector<SquadPlayerModel> BuildBench(const std::vector<int>& bench, int captainId,
                                             const LineupFacts& facts) const;
    TeamStrength AggregateStrength(const std::vector<SquadPlayerModel>& lineup) const;
    static std::optional<SquadCardProgression>
    ProgressionFor(const std::unordered_map<int, CardProgressionSummary>* progressionByInstanceId, int cardId);

    // Of the line-up that the server has.
    /// Nothing when it cannot be said now; 0 for a club without an eleven.
    Task<std::optional<int>> GetTeamStrengthAsync(CancellationToken token);
    Task<std::vector<SquadPlayerModel>> BuildCurrentLineupAsync(CancellationToken token,
                                                                SquadConditionLookup conditionLookup);
    Task<std::vector<SquadPlayerModel>> GetOutOfPositionStartersAsync(CancellationToken token);
    Task<std::vector<StarterInfo>> GetStartersAsync(CancellationToken token);

private:
    using Lineup = std::vector<SquadPlayerModel>;
    SquadPlayerModel BuildCard(int cardId, const PlayerCardModel& card, int captainId, const LineupFacts& facts) const;
    Task<std::optional<Lineup>> TryBuildCurrentAsync(CancellationToken token, SquadConditionLookup conditionLookup);

    Services services;
    CancellationSource life;
};
