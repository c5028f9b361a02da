/*
 * Shows a running match: it receives the simulation's steps, starts the visual for each event, and
 * gathers a picture of the pitch once a frame. Inject comes first, then Initialize, then
 * BeginMatchAsync, which opens a half and lets the teams walk on. Cancelling the half's token also
 * ends the event animation, whose source is linked to it. Counted pauses decide when the match
 * clock and the players' brains stand still, so that several visuals can ask for it at once.
 */
#include "simulation/visuals/MatchFieldViewer.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"
#include "engine/tasks/Combine.h"
#include "simulation/events/MatchEvent.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchSimulationService.h"
#include "simulation/visuals/events/EventVisualBehaviour.h"
#include "simulation/visuals/show/PlayerSpeedMonitor.h"

#include <algorithm>

namespace {
constexpr float speedTolerance = 1.15f;
}

MatchFieldViewer::~MatchFieldViewer()
{
    // Whoever still waits hears of it in a later frame, when none of this is there any more. So all that must be put in
    // order happens inside these calls.
    steps.Detach();
    animation.Cancel();
    exit.Cancel();
    if (half)
        half->Cancel();
}

void MatchFieldViewer::Inject(Container& container)
{
    services = std::make_unique<Services>(
        Services{container.Get<MatchSimulationService>(), container.Get<IFormationSource>(),
                 container.Get<SimulationPhysicsConfig>(), container.Get<::GoalOverlayGate>(), container.Get<IRandom>(),
                 container.Get<IRestLogger>()});
}

// Needs the services from Inject. The context it builds refers back to this viewer.
void MatchFieldViewer::Initialize()
{
    context = std::make_unique<MatchVisualContext>(*this, services->Physics, services->GoalOverlayGate,
                                                   services->Random, services->Logger);
    context->LogOffside = logOffside;
    if (logPlayerSpeeds)
    {
        context->SpeedMonitor = std::make_unique<PlayerSpeedMonitor>(*context, services->Logger,
                                                                     services->Physics.PlayerRunSpeed, speedTolerance);
        context->Ball.SetSpeedMonitor(context->SpeedMonitor.get());
    }
    context->Ball.Initialize();
    whistle.Hide();
    card.Hide();
    offsideLine.HideImmediate();
    // Emptied first, so that a second call does not leave each handler subscribed twice.
    subscriptions.Clear();
    // The side is looked up when a player enters, not now, because home may play on the other side
    // in the next half.
    subscriptions += context->LeftTeam.PlayerEntered.Subscribe(
        [this] { PlayerEnteredPitch.Raise(homeSide == FieldSide::Left ? Possession::Home : Possession::Away); });
    subscriptions += context->RightTeam.PlayerEntered.Subscribe(
        [this] { PlayerEnteredPitch.Raise(homeSide == FieldSide::Right ? Possession::Home : Possession::Away); });
    // The teams move in the update and the picture is gathered in the late update, so it shows
    // this frame's places.
    subscriptions += FrameLoop::Current().Updating.Subscribe([this](double) {
        context->LeftTeam.Tick();
        context->RightTeam.Tick();
    });
    subscriptions += FrameLoop::Current().LateUpdating.Subscribe([this](double seconds) { AfterFrame(seconds); });
    // Kept apart from the other subscriptions: the steps can be cut off while the work of each
    // frame goes on.
    steps = services->Simulation.NextStepReached.Subscribe(
        [this](const SimulationStep& step, const std::vector<SimulationStep>& upcoming) { OnStep(step, upcoming); });
}

void MatchFieldViewer::SetSlotResolver(IncidentSlotResolver resolver)
{
    context->SlotResolver = std::move(resolver);
}

TeamPositioningManager& MatchFieldViewer::TeamOf(bool isHome)
{
    // With home on the right, home gives the right team and away the left.
    return context->Team(isHome ? homeSide : PitchGeometry::Opposite(homeSide));
}

Task<> MatchFieldViewer::BeginMatchAsync(MatchVisualConfig config, CancellationToken callersToken,
                                         float entranceSpeedMultiplier)
{
    // Ends what still runs for the half before, ahead of replacing its source.
    if (half)
        half->Cancel();
    half.emplace(std::initializer_list<CancellationToken>{callersToken});
    const CancellationToken token = half->Token();
    // Must be set before the first TeamOf below, which would otherwise pick teams by the former
    // half's ends.
    homeSide = config.InitialState.HomeSide;
    // The first step may need a state to measure its event by, before it brings its own.
    context->Brains.LatestState = config.InitialState;
    context->Ball.SetToPosition(PitchGeometry::GetZoneCenter(config.InitialState.fieldZone));
    for (const bool isHome : {true, false})
    {
        const TeamVisualConfig& team = isHome ? config.Home : config.Away;
        // Stored by side of the pitch, not by home and away, so the colours change places with the
        // teams.
        frame.Teams[std::size_t(TeamOf(isHome).Side())] = {team.TeamColor, team.OutlineColor,
                                                           isHome == config.UserIsHome};
    }

    const IFormationSource::Answer home =
        co_await services->Formations.FindFormationAsync(config.Home.FormationId, token);
    // The half may have been cancelled during the wait; a stale start must not put players on the
    // pitch.
    token.ThrowIfCancelled();
    const IFormationSource::Answer away =
        co_await services->Formations.FindFormationAsync(config.Away.FormationId, token);
    token.ThrowIfCancelled();
    // One missing formation keeps both teams off. The error is logged and the task ends without
    // throwing.
    if (!home.Formation || !away.Formation)
    {
        services->Logger.Error("Failed to load match formations: home=" + home.Error + " away=" + away.Error);
        co_return;
    }
    const auto walkOn = [&](bool isHome, const FormationModel& formation) {
        // The excluded slots are asked for only now, after the formations have loaded, so the
        // answer is as late as possible. No function means that nobody is left out.
        const TeamVisualConfig& team = isHome ? config.Home : config.Away;
        return TeamOf(isHome).SetupPlayersAsync(
            formation, team.ExcludedSlots ? team.ExcludedSlots() : std::vector<int>(), entranceSpeedMultiplier, token);
    };
    // Both walks are made before either is awaited, so that away need not wait for home to finish.
    const Task<> homeWalk = walkOn(true, *home.Formation);
    const Task<> awayWalk = walkOn(false, *away.Formation);
    co_await homeWalk;
    co_await awayWalk;
}

void MatchFieldViewer::OnStep(const SimulationStep& step, const std::vector<SimulationStep>& upcomingSteps)
{
    // Steps that come before any half has begun are dropped.
    if (!half)
        return;
    MatchVisualContext& c = *context;
    const MatchEventPointer& event = step.LastEvent();
    // The last one of a stretch lasts as long as such events do.
    const MatchTime length = !upcomingSteps.empty() ? upcomingSteps.front().Time - step.Time
                             : event                ? event->LengthInMatch(c.Brains.LatestState, services->Physics)
                                                    : MatchTime::zero();
    // In match seconds for each real second: a gap of 4 match seconds at speed 2 gives a
    // StepDuration of 2 real seconds.
    const double speed = services->Simulation.MatchSpeed();
    // Replaced only after the length is known, as that is measured from the state before this
    // step.
    c.Brains.LatestState = step.matchState;
    // Hands on the former step's event and keeps this one for the next call, even when it is null.
    c.PreviousEvent = std::exchange(previousStepEvent, step.LastEvent());
    c.StepBegan = FrameLoop::Current().GameTime();
    // The lower bound keeps a speed of zero from dividing by zero.
    c.StepDuration = ToSeconds(length) / std::max(speed, 0.0001);
    c.PlaybackTimeDivisor = speed;
    c.MatchSpeed = PresentSpeed();
    c.UpcomingSteps = upcomingSteps;
    if (c.SpeedMonitor)
        c.SpeedMonitor->NotifyPlaybackStarted();
    // The context is filled in first, so that these work with this step and not the last.
    c.Contests.Tick(step);
    c.Receivers.Tick(step);
    c.Support.Tick();

    // A step without an event does not cancel the animation under way; at most it starts a
    // kick-off.
    if (!event)
    {
        if (step.matchState.phase == Phase::KickOff)
            Forget(PlayKickOffAsync(step));
        return;
    }
    // Only a warning: the visual is still started below.
    if (length <= MatchTime::zero())
    {
        const QString next = upcomingSteps.empty()               ? QStringLiteral("<end>")
                             : upcomingSteps.front().LastEvent() ? upcomingSteps.front().LastEvent()->ToString()
                                                                 : QStringLiteral("<null>");
        services->Logger.Warn(QStringLiteral("[Viewer] zero-gap step t=%1 evt=%2 — visual may be cancelled immediately "
                                             "by next '%3'")
                                  .arg(ToText(step.Time), event->ToString(), next));
    }
    // One event visual at a time: the former is told to stop before its source is replaced.
    animation.Cancel();
    animation = CancellationSource{half->Token()};
    // Nobody waits for the visual. It runs until it is done, the next event cancels it, or the
    // half ends.
    Forget(EventVisualBehaviourRegistry::GetFor(*event)(c, step, animation.Token()));
}

// Takes the step by value, since it runs on after the caller's reference may be gone.
Task<> MatchFieldViewer::PlayKickOffAsync(SimulationStep step)
{
    // The half's own token: the next step waits for the kick-off, and does not cut it off.
    const CancellationToken token = half->Token();
    // Leaves before any pause is taken, so that a half already over does not stop the clock.
    if (token.IsCancelled())
        co_return;
    StepRun run(*context, token);
    run.PauseEngine();
    co_await KickOffVisualBehaviour::Play(*context, step, token);
}

void MatchFieldViewer::UpdateBrains()
{
    // Any one of the three reasons is enough, so ending one does not wake brains that another
    // still holds.
    context->Brains.SetPaused(brainsFrozen || enginePauses > 0 || brainHolds > 0);
}

void MatchFieldViewer::UpdateClock()
{
    // Two counts, one clock: after PauseEngine and RestClock the sum is 2. ResumeEngine brings it
    // to 1 and the clock still stands; WakeClock brings it to 0 and it runs.
    if (enginePauses + clockRests > 0)
        services->Simulation.Pause();
    else
        services->Simulation.Resume();
}

// Stops both clock and brains. RestClock stops the clock alone, HoldBrains the brains alone. Each
// call needs its own counterpart.
void MatchFieldViewer::PauseEngine()
{
    ++enginePauses;
    UpdateBrains();
    UpdateClock();
}

void MatchFieldViewer::ResumeEngine()
{
    // Held at zero, because a surplus resume would otherwise give -1, and the next pause would
    // only bring it back to 0 and stop nothing.
    enginePauses = std::max(enginePauses - 1, 0);
    UpdateBrains();
    UpdateClock();
}

void MatchFieldViewer::RestClock()
{
    ++clockRests;
    UpdateClock();
}

void MatchFieldViewer::WakeClock()
{
    clockRests = std::max(clockRests - 1, 0);
    UpdateClock();
}

void MatchFieldViewer::HoldBrains()
{
    ++brainHolds;
    // Paused before the players are stopped, so that the brains do not set them moving again.
    UpdateBrains();
    for (const FieldSide side : {FieldSide::Left, FieldSide::Right})
        for (const PlayerPointer& player : context->Players(side))
            player->StopBrainMovement();
}

void MatchFieldViewer::ReleaseBrains()
{
    brainHolds = std::max(brainHolds - 1, 0);
    UpdateBrains();
}

// A flag and not a count: releases and resumes do not lift it. The event animation is cut off as
// well.
void MatchFieldViewer::FreezeBrains()
{
    brainsFrozen = true;
    UpdateBrains();
    animation.Cancel();
}

void MatchFieldViewer::SetEntranceSpeedMultiplier(float multiplier)
{
    context->LeftTeam.SetEntranceSpeedMultiplier(multiplier);
    context->RightTeam.SetEntranceSpeedMultiplier(multiplier);
}

MatchExitHandle MatchFieldViewer::StartExit(float speedMultiplier, CancellationToken token)
{
    // Linked to the caller's token and not to the half's, so the walk off can outlast the half.
    exit = CancellationSource{token};
    const MatchExitHandle left = context->LeftTeam.ExitPlayers(speedMultiplier, exit.Token());
    const MatchExitHandle right = context->RightTeam.ExitPlayers(speedMultiplier, exit.Token());
    // The slower team decides: 4 and 6 seconds give 6, and the completion waits for both.
    return {std::max(left.TotalDuration, right.TotalDuration), WhenAll({left.Completion, right.Completion})};
}

void MatchFieldViewer::StopSimulationVisuals()
{
    // Detached first, so that no further step can start a visual while the rest is taken down.
    steps.Detach();
    brainsFrozen = true;
    UpdateBrains();
    animation.Cancel();
    // A kick-off that is left alone would never give its pause back.
    if (half)
        half->Cancel();
    context->LeftTeam.DestroyPlayers();
    context->RightTeam.DestroyPlayers();
    // Cleared with the players, so that the context does not point to a man who has left the
    // pitch.
    context->Carrier = nullptr;
    // The ball no longer exists after this, and the frames that are still gathered leave it out.
    context->Ball.Dispose();
    whistle.Hide();
    card.Hide();
    offsideLine.HideImmediate();
}

int MatchFieldViewer::SendOnMany(bool isHome, std::vector<int> slots)
{
    return TeamOf(isHome).SendOnMany(slots);
}

Task<> MatchFieldViewer::RepositionTeamAsync(bool isHome, FormationModel formation, CancellationToken token)
{
    return TeamOf(isHome).RepositionPlayersAsync(std::move(formation), std::move(token));
}

void MatchFieldViewer::LogSpeedReport()
{
    // There is no context before Initialize, and no monitor unless speeds are logged.
    if (context && context->SpeedMonitor)
        context->SpeedMonitor->LogReport();
}

void MatchFieldViewer::FlashWhistleAt(WhistleType type, QPointF place)
{
    whistle.Flash(type, place);
}

void MatchFieldViewer::FlashCardAt(CardColor color, const PlayerPointer& player)
{
    // Remembered so that the card can follow him from frame to frame.
    booked = player;
    card.Flash(color, player->Position());
}

void MatchFieldViewer::ShowOffsideLineAt(double x, double offenceY)
{
    offsideLine.Show(x, 0, PitchMeasures::Width, offenceY);
}

double MatchFieldViewer::PresentSpeed() const
{
    // The match speed relative to the duration scale: 30 with a scale of 15 gives 2.
    return double(services->Simulation.MatchSpeed()) / double(services->Physics.DurationScale);
}

void MatchFieldViewer::AfterFrame(double seconds)
{
    if (context->SpeedMonitor)
        context->SpeedMonitor->Tick(float(seconds));
    context->OffsideLines.Tick(context->Brains.LatestState);
    // Repeated each frame, because the match speed can change while players are walking off.
    context->LeftTeam.RescaleDepartures(PresentSpeed());
    context->RightTeam.RescaleDepartures(PresentSpeed());
    // The booked player is let go as soon as his card is no longer shown.
    if (booked && card.Look().IsShown)
        card.Follow(booked->Position());
    else
        booked = nullptr;
    // Last, so that the picture includes the changes made above.
    FillFrame();
}

void MatchFieldViewer::FillFrame()
{
    frame.IsBlurred = skipPresentation;
    frame.Discs.clear();
    frame.TheBall.reset();
    // Set before the early return: a goal celebration stays in the frame even when the
    // presentation is skipped, while discs, ball and spotlight are left empty.
    frame.Goal = context->Celebration;
    frame.Spotlight.reset();
    if (skipPresentation)
        return;
    const auto add = [this](const PlayerAIController& player) {
        // The tremor shifts only the drawn place; the player's own position stays as it is.
        frame.Discs.push_back({.Id = player.Id(),
                               .Side = player.Side(),
                               .Number = player.Number,
                               .Place = player.Position() + player.Tremor,
                               .HasBall = &player == context->Carrier.get()});
    };
    for (const TeamPositioningManager* team : {&context->LeftTeam, &context->RightTeam})
    {
        // Departing players are no longer in the team's list, so they are added separately, ahead
        // of those on the pitch.
        team->ForEachDeparting(add);
        for (const PlayerPointer& player : team->Players())
            add(*player);
    }
    // A hidden ball is still passed on, marked as hidden. The placement count lets a reader tell a
    // jump from a roll.
    if (context->Ball.Exists())
        frame.TheBall = {context->Ball.BallPosition(), context->Ball.Placements(), !context->Ball.IsVisible()};
    if (context->InSpotlight)
        frame.Spotlight = context->InSpotlight->Position();
}
