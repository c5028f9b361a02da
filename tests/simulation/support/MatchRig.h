#pragma once

#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/match/MatchSetupFactory.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/simulation/support/SampleMatch.h"

/// Everything that plays a match.
template <class Loader>
struct MatchRigWith
{
    // Members are built in the order of their declaration, not of this list. The random source,
    // config, gate and lines must therefore stay declared above the objects that receive them.
    explicit MatchRigWith(IRestLogger& logger, quint64 chance = 1)
        : random(chance),
          simulation(config, random, logger),
          commentary(simulation, lines, random, logger),
          loader(simulation, gate, config, random, logger),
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
    Loader loader;
    MatchOrchestrator orchestrator;

    MatchDataPointer match = SampleMatchData();
    MatchSetupFactory factory;

    /// A setup for the whole first half in one piece.
    MatchSetupPointer FirstHalf(int seed, const std::vector<MatchHighlight>& highlights) const
    {
        const MatchSetupPointer setup = factory.BuildFirstHalf(*match, seed, true, WholeHalf(highlights));
        setup->UserIsHome = true;
        NameMen(*setup->FirstHalf);
        return setup;
    }
    HalfSetupPointer SecondHalf(int seed, const std::vector<MatchHighlight>& highlights) const
    {
        const HalfSetupPointer half = factory.BuildSecondHalf(*match, seed, true, WholeHalf(highlights));
        NameMen(*half);
        return half;
    }

private:
    // Derives a slot from 1 to 10 from the seed and the highlight, so the same half names the same
    // men each time. Seed 3 and Id 2 give 1 + 17 % 10 = 8, and a home scorer is then taken from
    // index 11 - 8 = 3 of the starting eleven. Slot 0 is never chosen.
    void NameMen(HalfSetup& half) const
    {
        std::map<int, IncidentTarget> targets;
        std::vector<MatchMoment> moments = half.FirstSegment->Moments;
        for (MatchMoment& moment : moments)
        {
            const MatchHighlight& highlight = moment.Highlight;
            const int slot = 1 + (half.Seed + highlight.Id * 7) % 10;
            if (highlight.IsIncident())
            {
                moment.Incident = IncidentOf(highlight, true, slot, *match);
                targets[highlight.Id] = {highlight.Team, slot};
            }
            else if (highlight.Team == Possession::Home)
                moment.ScorerCard = match->Home.StartingXI[std::size_t(11 - slot)].CardId;
        }
        half.FirstSegment = WholeHalfOf(std::move(moments));
        // The resolver holds its own copy of the targets because it outlives this call. An Id that
        // is no incident gives an empty result.
        half.SlotResolver = [targets](int id) {
            const auto found = targets.find(id);
            return found == targets.end() ? std::nullopt : std::optional(found->second);
        };
    }
};

/// With a stand-in for the pitch.
using MatchRig = MatchRigWith<PitchLoaderStandIn>;
