/*
 * Looks ahead in the simulation for the next shot and starts the rising noise so that its peak
 * meets the kick. What follows, net or lost chance, comes from the orchestrator's events. All of
 * it is silent while the match is skipped.
 */
#include "services/match/sound/StandsReactor.h"

#include "simulation/events/ShotEvents.h"

#include <algorithm>

StandsReactor::StandsReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                             MatchSimulationService& simulation, const SimulationPhysicsConfig& physics)
    : audio(audio), catalog(catalog), orchestrator(orchestrator), simulation(simulation), physics(physics)
{
    links += simulation.NextStepReached.Subscribe(
        [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) {
            OnNextStep(step, upcoming);
        });
    links += orchestrator.GoalScored.Subscribe([this](const MatchGoal&) {
        if (!this->orchestrator.IsSkipping())
            this->audio.PlaySfx(this->catalog.Net());
    });
    links += orchestrator.ShotLost.Subscribe([this] {
        if (!this->orchestrator.IsSkipping())
            this->audio.PlaySfx(this->catalog.ChanceLost());
    });
}

void StandsReactor::OnNextStep(const SimulationStep& step, const std::vector<SimulationStep>& upcoming)
{
    if (orchestrator.IsSkipping())
        return;
    const auto shot = std::ranges::find_if(upcoming, Is<ShootEvent>, &SimulationStep::LastEvent);
    // The same shot stays in sight over several steps; its time marks it as already announced, so
    // the noise starts once.
    if (shot == upcoming.end() || shot->Time == awaitedShot)
        return;
    awaitedShot = shot->Time;
    // Whatever the match's speed, they are loudest when the ball leaves his foot.
    const MatchTime kick = shot->Time + shot->LastEvent()->LengthInMatch(step.matchState, physics);
    // Match time becomes real time: a kick 6 seconds ahead at speed 2 is 3 seconds away, so with a
    // peak at 5 the cue begins at 2. If the kick is further off than the peak, it begins at 0. The
    // lower bound of 1 keeps a speed of zero from dividing.
    const double left = ToSeconds(kick - step.Time) / double(std::max(simulation.MatchSpeed(), 1.0f));
    audio.PlaySfxHandle(catalog.Chance(), std::max(catalog.ChancePeakTime - left, 0.0));
}
