#pragma once

#include "engine/random/Random.h"
#include "services/experiments/Experiments.h"
#include "services/match/MatchService.h"

/// A line-up with at least one substitution in it.
struct AutoSubstitutionPlan
{
    std::vector<int> FinalXi;
    std::vector<int> FinalBench; // who leaves takes the newcomer's place
    int Count = 0;
};

/// Decides on substitutions for a player who skips his match. It only plans: the match takes a plan over like any other
/// change. There is no plan when nothing is to be changed.
class AutoSubstitutionPlanner
{
public:
    static constexpr int MaxAutoSubstitutions = 5;
    static constexpr int MinStaminaToComeOn = 20; // percent, where players tire

    struct Services
    {
        MatchService& match;
        PlayerCardService& playerCards;
        ConditionConfigReader& conditions;
        EnergyStaminaExperiment& experiment;
        IRandom& random;
        IRestLogger& logger;
    };
    using Plan = std::optional<AutoSubstitutionPlan>;

    explicit AutoSubstitutionPlanner(Services services) : services(services) {}
    ~AutoSubstitutionPlanner() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// At half time: who is hurt, and some more as a coach would.
    Task<Plan> PlanAsync(CancellationToken token);
    Task<Plan> PlanInjuryReplacementAsync(int injuredCardId, CancellationToken token);
    Task<Plan> PlanMinorInjuryRemovalsAsync(CancellationToken token);

private:
    /// The line-up while it is being planned.
    struct Working
    {
        std::vector<int> xi;
        std::vector<int> bench;
        std::map<int, PlayerCardPointer> benchCards; // who stood on the bench at the beginning
        FormationModel formation;
        std::set<int> usedSlots;
        int budget = 0;
        int made = 0;

        Plan Result() const { return made > 0 ? Plan({xi, bench, made}) : std::nullopt; }
    };
    Task<std::optional<Working>> BeginAsync(QString reason, CancellationToken token);
    void ReplaceInjured(Working& plan, PlayerInjuryLevel level);
    bool TryReplaceSlot(Working& plan, int slot, bool requirePosition);
    bool TryOptionalSubstitution(Working& plan);
    std::optional<std::size_t> PickReplacement(const Working& plan, PositionCode position, bool inPositionOnly);
    bool CanComeOn(int card) const;
    int Freshness(int card) const;
    QString Describe(int card) const;

    Services services;
    CancellationSource life;
};
