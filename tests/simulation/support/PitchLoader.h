/*
 * Supplies formations from the game's data and creates real pitches that have no item to draw
 * into. Both asynchronous methods wait one frame before they answer, so callers meet a real
 * suspension and a frame loop must be running.
 */
#pragma once

#include "engine/assets/AssetCatalog.h"
#include "engine/frames/FrameLoop.h"
#include "simulation/visuals/MatchFieldViewer.h"

#include <algorithm>

/// The formations that the game brings along.
class BuiltInFormations : public IFormationSource
{
public:
    std::vector<FormationModel> all =
        AssetCatalog::LoadData("BuiltInFormations").value_or(Json::array()).get<std::vector<FormationModel>>();

    // The id must exist, as the result of find is used unchecked. FindFormationAsync looks first
    // and answers with an error text instead.
    const FormationModel& Of(int id) const { return *std::ranges::find(all, id, &FormationModel::Id); }
    Task<Answer> FindFormationAsync(int id, CancellationToken token) override
    {
        co_await FrameLoop::Current().NextFrame(token);
        if (std::ranges::find(all, id, &FormationModel::Id) == all.end())
            co_return Answer{std::nullopt, "no formation " + QString::number(id)};
        co_return Answer{Of(id), {}};
    }
};

/// Makes the real pitch, which nobody draws.
class PitchLoader : public IMatchFieldViewerLoader
{
public:
    PitchLoader(MatchSimulationService& simulation, GoalOverlayGate& gate, const SimulationPhysicsConfig& physics,
                IRandom& random, IRestLogger& logger)
        : services{simulation, formations, physics, gate, random, logger}
    {
    }

    // Declared above services, which is built from it.
    BuiltInFormations formations;
    // Weak, so that watching the pitch does not keep it alive; lock() gives null once its owner
    // has let go.
    std::weak_ptr<MatchFieldViewer> last;

    Task<MatchFieldViewerPointer> CreateAsync(QQuickItem*, CancellationToken token) override
    {
        co_await FrameLoop::Current().NextFrame(token);
        const auto pitch = std::make_shared<MatchFieldViewer>(services);
        last = pitch;
        co_return pitch;
    }

private:
    MatchFieldViewer::Services services;
};
