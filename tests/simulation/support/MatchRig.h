#pragma once

#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/match/MatchSetupFactory.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/simulation/support/SampleMatch.h"

/// Everything that plays a match, with a stand-in for the pitch.
struct MatchRig
{
    explicit MatchRig(IRestLogger& logger, quint64 chance = 1)
        : random(chance),
          simulation(config, random, logger),
          commentary(simulation, lines, random, logger),
          loader(simulation, gate),
          orchestrator(loader, simulation, commentary, random, logger)
    {
    }

    FrameLoop frames;
    SeededRandom random;
    SimulationPhysicsConfig config;
    MatchSimulationService simulation;
    GoalOverlayGate gate;
    CommentaryMap lines = CommentaryMap::Load();
    CommentaryGenerator commentary;
    PitchLoaderStandIn loader;
    MatchOrchestrator orchestrator;

    MatchDataPointer match = SampleMatchData();
    MatchSetupFactory factory;

    /// A setup for the whole first half in one piece.
    MatchSetupPointer FirstHalf(int seed, const std::vector<MatchHighlight>& highlights) const
    {
        const MatchSetupPointer setup = factory.BuildFirstHalf(*match, seed, true, highlights);
        setup->UserIsHome = true;
        AddIncidents(*setup->FirstHalf);
        return setup;
    }
    HalfSetupPointer SecondHalf(int seed, const std::vector<MatchHighlight>& highlights) const
    {
        const HalfSetupPointer half = factory.BuildSecondHalf(*match, seed, true, highlights);
        AddIncidents(*half);
        return half;
    }

private:
    void AddIncidents(HalfSetup& half) const
    {
        for (const MatchHighlight& highlight : half.Highlights)
        {
            const int slot = 1 + (half.Seed + highlight.Id * 7) % 10;
            if (highlight.IsIncident())
                half.IncidentByHighlightId[highlight.Id] = IncidentOf(highlight, true, slot, *match);
            else if (highlight.Team == Possession::Home)
                half.ScorerByHighlightId[highlight.Id] = match->Home.StartingXI[std::size_t(11 - slot)].CardId;
        }
    }
};
