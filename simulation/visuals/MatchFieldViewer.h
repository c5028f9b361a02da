#pragma once

#include "simulation/match/IMatchFieldViewer.h"
#include "simulation/positions/IFormationSource.h"
#include "simulation/visuals/MatchVisualContext.h"
#include "simulation/visuals/PitchFrame.h"
#include "simulation/visuals/show/PitchMarkers.h"

class MatchSimulationService;

/// The pitch of one half without its picture. It shows each step of the match as an animation, lets all men move by
/// themselves in between, and holds the match clock while something has to be seen to its end.
///
/// In a frame, first whoever has waited goes on; then the match may bring its next step; then men think, and everything
/// moves; at last lines and speeds are taken, and the frame can be drawn.
class MatchFieldViewer : public IMatchFieldViewer
{
public:
    struct Services
    {
        MatchSimulationService& Simulation;
        IFormationSource& Formations;
        const SimulationPhysicsConfig& Physics;
        ::GoalOverlayGate& GoalOverlayGate;
        IRandom& Random;
        IRestLogger& Logger;
    };

    MatchFieldViewer() = default;
    explicit MatchFieldViewer(const Services& given) : services(std::make_unique<Services>(given)) {}
    ~MatchFieldViewer() override;

    /// Watches for men who run too fast. Before `Initialize`.
    void SetLogPlayerSpeeds(bool value) { logPlayerSpeeds = value; }
    /// Says of each pass how its receiver stood to the offside line. Before `Initialize`.
    void SetLogOffside(bool value) { logOffside = value; }

    void Inject(Container& container) override;
    void SetActive(bool) override {}
    void Initialize() override;
    void SetSlotResolver(IncidentSlotResolver resolver) override;
    void SetSkipPresentation(bool active) override { skipPresentation = active; }
    Task<> BeginMatchAsync(MatchVisualConfig config, CancellationToken token, float entranceSpeedMultiplier) override;
    void SetEntranceSpeedMultiplier(float multiplier) override;
    void PauseEngine() override;
    void ResumeEngine() override;
    void StopSimulationVisuals() override;
    void FreezeBrains() override;
    MatchExitHandle StartExit(float speedMultiplier, CancellationToken token) override;
    int SendOnMany(bool isHome, std::vector<int> slots) override;
    Task<> RepositionTeamAsync(bool isHome, FormationModel formation, CancellationToken token) override;
    void LogSpeedReport() override;

    // For the drawing, from the end of a frame on.
    const PitchFrame& Frame() const { return frame; }
    const WhistleIcon& Whistle() const { return whistle; }
    const CardIcon& Card() const { return card; }
    const OffsideLineIcon& OffsideLine() const { return offsideLine; }

    // For the animations.
    /// Counted, like the pauses.
    void HoldBrains();
    void ReleaseBrains();
    bool BrainsHeld() const { return context->Brains.IsPaused(); }
    /// The match clock stands still, but the men go on. Counted.
    void RestClock();
    void WakeClock();
    void NotifyBallEnteredNet() { BallEnteredNet.Raise(); }
    void NotifyShotLost() { ShotLost.Raise(); }
    void SendOff(FieldSide side, int slot, double walkSeconds) { context->Team(side).SendOff(slot, walkSeconds); }
    void FlashWhistleAt(WhistleType type, QPointF place);
    void FlashCardAt(CardColor color, const PlayerPointer& player);
    void ShowOffsideLineAt(double x, double offenceY);
    void HideOffsideLine() { offsideLine.Hide(); }
    double OffsideLineFadeOutDuration() const { return OffsideLineIcon::FadeOutDuration; }

    const MatchVisualContext& Context() const { return *context; }
    /// How many pauses, holds and rests nobody has given back yet.
    int HeldBy() const { return enginePauses + clockRests + brainHolds; }

private:
    void OnStep(const SimulationStep& step, const std::vector<SimulationStep>& upcomingSteps);
    Task<> PlayKickOffAsync(SimulationStep step);
    void UpdateBrains();
    void UpdateClock();
    void AfterFrame(double seconds);
    void FillFrame();
    double PresentSpeed() const;
    TeamPositioningManager& TeamOf(bool isHome);

    std::unique_ptr<Services> services;
    bool logPlayerSpeeds = false;
    bool logOffside = false;
    WhistleIcon whistle;
    CardIcon card;
    OffsideLineIcon offsideLine;
    std::unique_ptr<MatchVisualContext> context;
    PlayerPointer booked;
    FieldSide homeSide = FieldSide::Left;
    PitchFrame frame;
    Subscriptions subscriptions;
    Subscription steps;

    std::optional<CancellationSource> half; // No step is shown before there is one.
    CancellationSource animation;
    CancellationSource exit;
    MatchEventPointer previousStepEvent;

    bool skipPresentation = false;
    bool brainsFrozen = false;
    int brainHolds = 0;
    int enginePauses = 0;
    int clockRests = 0;
};
