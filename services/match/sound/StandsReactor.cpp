#include "services/match/sound/StandsReactor.h"

#include "simulation/events/ShotEvents.h"

#include <algorithm>

StandsReactor::StandsReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                             MatchSimulationService& simulation)
    : audio(audio), catalog(catalog), orchestrator(orchestrator), simulation(simulation)
{
    links += simulation.NextStepReached.Subscribe(
        [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) {
            OnNextStep(step, upcoming);
        });
    links += orchestrator.GoalScored.Subscribe([this](const MatchGoal&) {
        if (!this->orchestrator.IsSkipping())
            this->audio.PlaySfx(this->catalog.Net());
    });
}

void StandsReactor::OnNextStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming)
{
    if (orchestrator.IsSkipping())
        return;
    if (Is<SaveEvent>(step.LastEvent()) || Is<GoalKickOutEvent>(step.LastEvent()))
        audio.PlaySfx(catalog.ChanceLost());

    const auto shot = std::ranges::find_if(upcoming, Is<ShootEvent>, &SimulationStep::LastEvent);
    if (shot == upcoming.end() || shot->Time == awaitedShot)
        return;
    awaitedShot = shot->Time;
    // Whatever the match's speed, they are loudest when he shoots.
    const double left = ToSeconds(shot->Time - step.Time) / double(std::max(simulation.MatchSpeed(), 1.0f));
    audio.PlaySfxHandle(catalog.Chance(), std::max(catalog.ChancePeakTime - left, 0.0));
}
