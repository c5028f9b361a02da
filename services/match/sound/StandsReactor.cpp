#include "services/match/sound/StandsReactor.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/visuals/events/EventVisualBehaviour.h"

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
        Forget(SitDownAsync(lifetime.Token()));

    const auto shot = std::ranges::find_if(upcoming, Is<ShootEvent>, &SimulationStep::LastEvent);
    if (shot == upcoming.end() || shot->Time == awaitedShot)
        return;
    awaitedShot = shot->Time;
    // Whatever the match's speed, they are loudest when the ball leaves his foot.
    const MatchTime runUp = MatchSeconds(20);
    const double left = ToSeconds(shot->Time + runUp - step.Time) / double(std::max(simulation.MatchSpeed(), 1.0f));
    audio.PlaySfxHandle(catalog.Chance(), std::max(catalog.ChancePeakTime - left, 0.0));
}

Task<> StandsReactor::SitDownAsync(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(EventVisualBehaviour::SHOT_SECONDS, token);
    if (!orchestrator.IsSkipping())
        audio.PlaySfx(catalog.ChanceLost());
}
