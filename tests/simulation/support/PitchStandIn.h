/*
 * Replaces the pitch in tests that care about the course of a match and not about its looks. After
 * Initialize it listens to the simulation's steps, but it answers them only once BeginMatchAsync
 * has been called. Each answer is a coroutine that waits for game time, raises the signal a real
 * pitch would raise and, for kick-offs and goals, holds the engine meanwhile. The loader at the
 * end makes such pitches and remembers them weakly, so a test can look at the latest one.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "simulation/data/SimulationPhysicsConfig.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/IMatchFieldViewer.h"
#include "simulation/match/MatchSimulationService.h"

#include <QStringList>

#include <algorithm>

/// Answers as the pitch does, without showing anything: players walk on and off, a kick-off and a celebration hold the
/// engine, and the ball of a shot takes its time.
class PitchStandIn : public IMatchFieldViewer
{
public:
    static constexpr double walkSeconds = 6;
    static constexpr double kickOffSeconds = 0.5;

    PitchStandIn(MatchSimulationService& simulation, GoalOverlayGate& gate) : simulation(simulation), gate(gate) {}
    // The animations run on a token derived from life. They check it right after each wait, before
    // they touch a member, so one that wakes up late stops there.
    ~PitchStandIn() override { life.Cancel(); }

    bool isActive = true;
    bool isSkipping = false;
    float entranceSpeed = 1;
    double ballSeconds = 0.1; // at full speed; a test may hold the ball back
    IncidentSlotResolver slotResolver;
    QStringList calls;

    void Inject(Container&) override {}
    void SetActive(bool active) override { isActive = active; }
    void Initialize() override
    {
        steps = simulation.NextStepReached.Subscribe([this](const SimulationStep& step, const auto&) { OnStep(step); });
    }
    void SetSlotResolver(IncidentSlotResolver resolver) override { slotResolver = std::move(resolver); }
    void SetSkipPresentation(bool active) override { isSkipping = active; }
    void SetEntranceSpeedMultiplier(float multiplier) override { entranceSpeed = multiplier; }
    void FreezeBrains() override { calls << "FreezeBrains"; }
    void LogSpeedReport() override {}
    void StopSimulationVisuals() override
    {
        // Detaching keeps new steps from starting an animation, and cancelling ends those under
        // way.
        calls << "StopSimulationVisuals";
        steps.Detach();
        animation.Cancel();
    }

    Task<> BeginMatchAsync(MatchVisualConfig, CancellationToken token, float entranceSpeedMultiplier) override
    {
        entranceSpeed = entranceSpeedMultiplier;
        // Set before the walk, so steps that arrive during the entrance are answered too.
        begun = true;
        // Adds up the distance in seconds at normal speed. At speed 2 the six seconds take three,
        // and a change of speed during the walk counts from the next frame on.
        for (double walked = 0; walked < walkSeconds;
             walked += FrameLoop::Current().DeltaTime() * double(entranceSpeed))
        {
            co_await FrameLoop::Current().NextFrame(token);
            token.ThrowIfCancelled();
        }
        // All twenty-two men are reported in the same frame, once the walk is over.
        for (int i = 0; i < 11; ++i)
        {
            PlayerEnteredPitch.Raise(Possession::Home);
            PlayerEnteredPitch.Raise(Possession::Away);
        }
    }
    MatchExitHandle StartExit(float speedMultiplier, CancellationToken token) override
    {
        // The handle tells the length beforehand and carries the task that takes that long: at
        // speed 2 it is 3 seconds.
        const double seconds = walkSeconds / double(speedMultiplier);
        return {float(seconds), FrameLoop::Current().Delay(seconds, std::move(token))};
    }
    // Reports every requested slot as sent on, without keeping track of who is on the pitch.
    int SendOnMany(bool, std::vector<int> slots) override { return int(slots.size()); }
    Task<> RepositionTeamAsync(bool, FormationModel, CancellationToken) override { return Done(); }

    void PauseEngine() override
    {
        // Holds are counted, since a kick-off and an outside caller may overlap. The simulation
        // resumes only when the last of them is released.
        ++pauses;
        simulation.Pause();
    }
    void ResumeEngine() override
    {
        // Never falls below zero, so a surplus call does not eat up a later pause; it still
        // resumes the simulation.
        pauses = std::max(pauses - 1, 0);
        if (pauses == 0)
            simulation.Resume();
    }

private:
    void OnStep(const SimulationStep& step)
    {
        if (!begun)
            return;
        // A step without an event is a kick-off. Events other than the ones below get no answer.
        if (!step.LastEvent())
            Forget(ShowKickOffAsync(animation.Token()));
        else if (Is<GoalEvent>(step.LastEvent()))
            Forget(ShowGoalAsync(animation.Token()));
        else if (Is<SaveEvent>(step.LastEvent()) || Is<GoalKickOutEvent>(step.LastEvent()))
            Forget(ShowLostShotAsync(animation.Token()));
    }
    Task<> ShowKickOffAsync(CancellationToken token)
    {
        PauseEngine();
        co_await FrameLoop::Current().Delay(kickOffSeconds, token);
        token.ThrowIfCancelled();
        ResumeEngine();
    }
    Task<> ShowLostShotAsync(CancellationToken token)
    {
        // The wait is fixed when the shot starts; changing ballSeconds later affects only the next
        // shot.
        co_await FrameLoop::Current().Delay(ballSeconds, token);
        token.ThrowIfCancelled();
        ShotLost.Raise();
    }
    Task<> ShowGoalAsync(CancellationToken token)
    {
        co_await FrameLoop::Current().Delay(ballSeconds, token);
        token.ThrowIfCancelled();
        // Listeners hear of the goal while the engine still runs. Then it is held until the gate
        // is dismissed, so a test that never dismisses the gate leaves the match standing here.
        BallEnteredNet.Raise();
        PauseEngine();
        co_await gate.WaitUntilDismissedAsync(token);
        token.ThrowIfCancelled();
        ResumeEngine();
    }

    MatchSimulationService& simulation;
    GoalOverlayGate& gate;
    Subscription steps;
    CancellationSource life;
    // Must stay below life, from whose token it is made.
    CancellationSource animation{life.Token()};
    int pauses = 0;
    bool begun = false;
};

/// Makes stand-ins, and remembers them.
class PitchLoaderStandIn : public IMatchFieldViewerLoader
{
public:
    /// It does without the rest of what a real one needs.
    template <class... More>
    PitchLoaderStandIn(MatchSimulationService& simulation, GoalOverlayGate& gate, More&&...)
        : simulation(simulation), gate(gate)
    {
    }

    std::vector<std::weak_ptr<PitchStandIn>> made;
    // When set, the loader answers with null and remembers nothing, which lets a test play a
    // failed load.
    bool isBroken = false;

    // Null if no pitch was made yet or if the latest has already been destroyed.
    std::shared_ptr<PitchStandIn> Last() const { return made.empty() ? nullptr : made.back().lock(); }

    Task<MatchFieldViewerPointer> CreateAsync(QQuickItem*, CancellationToken token) override
    {
        co_await FrameLoop::Current().NextFrame(token);
        if (isBroken)
            co_return nullptr;
        const auto pitch = std::make_shared<PitchStandIn>(simulation, gate);
        made.push_back(pitch);
        co_return pitch;
    }

private:
    MatchSimulationService& simulation;
    GoalOverlayGate& gate;
};
