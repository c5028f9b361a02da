/*
 * Plays a match half by half on a pitch and a simulation that it drives together. StartMatchAsync
 * resets what is kept for the whole match, ContinueSecondHalfAsync builds on it, and both go
 * through PlayHalfAsync, which allows one half at a time by means of `running`. Within a half the
 * order is pitch, subscriptions, walk-on, segments with the clock polled beside them, then
 * walk-off. Speed and skip may change during any wait, so the steps read them afresh.
 */
#include "simulation/match/MatchOrchestrator.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchSimulationService.h"

#include <algorithm>
#include <limits>

// The flow of a match. What it makes of goals, cards and statistics stands in MatchOrchestratorEvents.cpp.
//
// Every wait here may end after the orchestrator has gone. Its end cancels all tokens, so each `co_await` is followed
// by a look at the token before anything of `this` is touched.

MatchOrchestrator::MatchOrchestrator(IMatchFieldViewerLoader& loader, MatchSimulationService& simulation,
                                     CommentaryGenerator& commentary, IRandom& random, IRestLogger& logger)
    : loader(loader),
      simulation(simulation),
      commentary(commentary),
      random(random),
      logger(logger),
      commentaryLines(commentary.LineProduced.Subscribe(
          [this](const QString& line, bool isGoal) { Commentary.Raise(line, isGoal); }))
{
    // The callback holds `this` inside a service that the orchestrator does not own, which is why
    // the destructor takes it back.
    commentary.SetScorers([this](Possession team, std::optional<int> id) { return ScorerOf(team, id); });
}

MatchOrchestrator::~MatchOrchestrator()
{
    commentary.SetScorers(nullptr);
    // Comes before Teardown, so that a half which wakes because of it finds its life over and
    // leaves the members alone.
    lifetime.Cancel();
    Teardown();
}

Task<> MatchOrchestrator::StartMatchAsync(MatchDataPointer newMatch, MatchSetupPointer newSetup,
                                          CancellationToken token)
{
    if (running)
    {
        logger.Warn(QStringLiteral("[MatchOrchestrator] StartMatchAsync called while a match is running; ignoring."));
        co_return;
    }
    if (!newMatch || !newSetup)
    {
        logger.Error(QStringLiteral("[MatchOrchestrator] StartMatchAsync called with null match data; aborting."));
        co_return;
    }
    // The setup is kept because the second half is added to it later. The players are copied out
    // of it, since substitutions change these lists during the match.
    match = newMatch;
    setup = newSetup;
    homePlayers = setup->HomePlayers;
    awayPlayers = setup->AwayPlayers;
    homeColor = setup->HomeColor;
    awayColor = setup->AwayColor;
    userIsHome = setup->UserIsHome;
    removedPlayers.clear();
    replacedPlayers.clear();
    homeScore = awayScore = 0;
    goals.clear();
    firedIncidents.clear();
    namedScorers.clear();
    finishedRuns = {};
    skipRequested = isAwaitingSecondHalf = matchEndsThisHalf = endedByForfeit = false;
    forfeitMinute = 0;
    currentHalf = 1;
    co_await PlayHalfAsync(setup->FirstHalf, token);
}

Task<> MatchOrchestrator::ContinueSecondHalfAsync(HalfSetupPointer secondHalf, CancellationToken token)
{
    const CancellationSource waiting{token, lifetime.Token()};
    // Ends the first half's walk-off or the hold after it, also when that has still to begin.
    co_await FrameLoop::Current().WaitUntil(
        [this] {
            if (exit)
                exit->Cancel();
            return !running;
        },
        waiting.Token());
    waiting.Token().ThrowIfCancelled();
    // Asked again after the wait: two calls may have waited for the same half to end, and the
    // first to wake has started the next one.
    if (running)
    {
        logger.Warn(QStringLiteral("[MatchOrchestrator] ContinueSecondHalfAsync called while running; ignoring."));
        co_return;
    }
    if (!setup || currentHalf != 1)
    {
        logger.Warn(QStringLiteral("[MatchOrchestrator] ContinueSecondHalfAsync invalid state (setup null: %1, half: "
                                   "%2); aborting.")
                        .arg(setup ? QStringLiteral("False") : QStringLiteral("True"))
                        .arg(currentHalf));
        co_return;
    }
    setup->SecondHalf = secondHalf;
    isAwaitingSecondHalf = false;
    // Score, goals and removed players are deliberately not reset here. A skip asked for in the
    // first half is not cleared either and so carries over.
    currentHalf = 2;
    co_await PlayHalfAsync(secondHalf, token);
}

Task<> MatchOrchestrator::PlayHalfAsync(HalfSetupPointer half, CancellationToken callersToken)
{
    // A local copy, because it must still answer after the orchestrator and its `lifetime` are
    // gone.
    const CancellationToken life = lifetime.Token();
    const CancellationSource source{callersToken, life};
    running = true;
    simulationStarted = false;
    bool isPlayedOut = false;
    try
    {
        isPlayedOut = co_await PlayOnPitchAsync(half, source.Token());
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        if (!life.IsCancelled())
            logger.Error(std::current_exception(), QStringLiteral("[MatchOrchestrator] Half failed"));
    }
    // Has to come before Teardown, which touches members. In this case the destructor has done the
    // clearing up.
    if (life.IsCancelled())
        co_return;
    Teardown();
    // Raised after Teardown, so a listener finds `running` false and may start anew. A half that
    // the caller cancelled is not a failure, but one without a pitch is.
    if (!isPlayedOut && !callersToken.IsCancelled())
        HalfFailed.Raise();
}

Task<bool> MatchOrchestrator::PlayOnPitchAsync(HalfSetupPointer half, CancellationToken token)
{
    // A first value only, for instance 45 + 45 = 90 minutes for a second half. PlaySegmentsAsync
    // replaces it once the last segment is known.
    matchDuration = half->InitialTime + half->Duration;
    moments.clear();
    pendingClockIncidents.clear();
    lastState.reset();
    segmentSource = half->SegmentSource;
    ApplySegment(half->FirstSegment);
    const QString homeName = match->Home.Name;
    const QString awayName = match->Away.Name;
    LineupsReady.Raise(homeName, awayName);

    // Held in a local until the token has been looked at, so a half cancelled meanwhile never puts
    // its pitch into `viewer`.
    const MatchFieldViewerPointer taken = co_await TakeFieldViewerAsync(token);
    token.ThrowIfCancelled();
    if (!taken)
        co_return false;
    viewer = taken;
    // Subscribed before the walk-on, or the first players to enter would be missed. Teardown drops
    // all these subscriptions together.
    halfSubscriptions += viewer->PlayerEnteredPitch.Subscribe([this](Possession side) { PlayerEnteredPitch(side); });
    halfSubscriptions += viewer->BallEnteredNet.Subscribe([this] { ResolvePendingGoal(); });
    halfSubscriptions += viewer->ShotLost.Subscribe([this] {
        commentary.NotifyShotLost();
        ShotLost.Raise();
    });
    halfSubscriptions += simulation.NextStepReached.Subscribe(
        [this](const SimulationStep& step, const auto&) { OnNextStepReached(step); });
    halfSubscriptions +=
        simulation.MatchEventOccurred.Subscribe([this](const MatchEventInfo& info) { OnMatchEventOccurred(info); });
    halfSubscriptions += simulation.SimulationFinished.Subscribe(
        [this](const SimulationOutput& output) { OnSimulationFinished(output); });
    viewer->Initialize();
    viewer->SetSlotResolver(half->SlotResolver);
    // A skip asked for while there was no pitch yet has only set the flag, so the new pitch must
    // be told now.
    viewer->SetSkipPresentation(skipRequested);
    if (!skipRequested)
    {
        co_await viewer->BeginMatchAsync(half->VisualConfig, token, speedMultiplier);
        token.ThrowIfCancelled();
    }
    if (skipRequested) // Perhaps only since the walk-on.
        viewer->StopSimulationVisuals();
    MatchStarted.Raise(homeName, awayName);
    ScoreChanged.Raise(homeScore, awayScore);

    commentary.Configure(homeName, awayName, StillPlaying(homePlayers), StillPlaying(awayPlayers),
                         half->InitialState.possession, homeScore, awayScore);
    commentary.SetSuppressed(skipRequested);
    simulation.StartMatch(half->InitialState, half->Seed);
    simulationStarted = true;
    logger.Info(QStringLiteral("[MatchOrchestrator] Half %1 started: %2 vs %3, seed %4")
                    .arg(QString::number(currentHalf), homeName, awayName, QString::number(half->Seed)));

    CancellationSource polling{token};
    // Runs beside the segments and uses the same members, so it must have ended before this method
    // goes on.
    const Task<> poll = PollClockAsync(half->InitialTime, polling.Token());
    std::exception_ptr error;
    try
    {
        co_await PlaySegmentsAsync(half, token);
    }
    catch (...)
    {
        // C++ allows no `co_await` in a catch block. The error is kept, the clock poll is stopped
        // and awaited, and only then is the error thrown on.
        error = std::current_exception();
    }
    polling.Cancel();
    co_await poll;
    if (error)
        std::rethrow_exception(error);
    token.ThrowIfCancelled();
    co_await PlayExitAsync(token);
    co_return true;
}

Task<> MatchOrchestrator::PlaySegmentsAsync(HalfSetupPointer half, CancellationToken token)
{
    MatchState state = half->InitialState;
    MatchTime from = half->InitialTime;
    bool isContinuation = false;
    while (true)
    {
        // Keeps hold of the segment being played, as `segment` is a member that may be replaced
        // during the waits, and the incidents flushed afterwards must be those of this one.
        const HalfSegmentPointer played = segment;
        const bool isLast = played->EndsHalf || played->EndsMatch;
        const MatchTime end = SegmentEnd(*half, from);
        if (isLast)
            matchDuration = end;
        // Worked out again for each segment, so a new multiplier or a skip also holds for the next
        // one.
        const float speed = skipRequested ? SkipSpeed : speedMultiplier * BaseSpeed;
        co_await simulation.PlayAsync(state, from, end - from, played->PlayedHighlights(), speed, token,
                                      isContinuation);
        token.ThrowIfCancelled();
        FlushSegmentIncidents(*played);
        // Without a source there is nothing to follow, so the half ends here even if the segment
        // does not say so.
        if (isLast || !segmentSource)
            co_return;

        const HalfSegmentPointer next = co_await segmentSource->NextAsync(token);
        token.ThrowIfCancelled();
        ApplySegment(next);
        // Play goes on from what was shown last.
        state = lastState.value_or(state);
        from = simulation.CurrentMatchTime();
        isContinuation = true;
    }
}

MatchTime MatchOrchestrator::SegmentEnd(const HalfSetup& half, MatchTime playStart) const
{
    // The tail is added to the minute at which the segment stops. A segment that ends the match
    // has its own tail, and that case goes before the end of a half.
    MatchTime end = MatchMinutes(segment->StopMinute + SegmentTailMinutes);
    if (segment->EndsMatch)
        end = MatchMinutes(segment->StopMinute + ForfeitTailMinutes);
    else if (segment->EndsHalf)
    {
        // The regular end is moved back by late highlights: in a half from 45 to 90, one at minute
        // 90 puts the end MinMinutesAfterLastHighlight past 90.
        end = half.InitialTime + half.Duration;
        for (const MatchHighlight& highlight : segment->PlayedHighlights())
            end = std::max(end, highlight.Time + MatchMinutes(MinMinutesAfterLastHighlight));
    }
    // Leaves at least one minute to play, since the last segment may have run past this one's end:
    // starting at 31 with an end of 30 gives 32.
    return std::max(end, playStart + MatchMinutes(1));
}

Task<> MatchOrchestrator::PollClockAsync(MatchTime from, CancellationToken token)
{
    try
    {
        while (!token.IsCancelled())
        {
            // Until its first step the engine's clock shows nothing yet.
            const MatchTime clock = std::max(from, simulation.CurrentMatchTime());
            ClockChanged.Raise(clock);
            FireDueClockIncidents(clock);
            RequestPrefetchIfDue(clock);
            // Cancelling ends the poll without an exception reaching the caller: either the wait
            // throws and is caught below, or the loop looks at the token before touching a member
            // again.
            co_await FrameLoop::Current().Delay(ClockPollIntervalSeconds, token);
        }
    }
    catch (const Cancelled&)
    {
    }
}

void MatchOrchestrator::RequestPrefetchIfDue(MatchTime clock)
{
    if (!segment || segment->EndsHalf || segment->EndsMatch || prefetchRequested || !segmentSource)
        return;
    // Turns real seconds into match minutes, so that faster play asks earlier. With a lead of 10
    // seconds, a base speed of 30 and a multiplier of 2 it is 600 / 60 = 10 minutes, and a stop at
    // 40 is prefetched from 30. A skip makes the lead boundless and asks at once.
    const double lead = skipRequested ? std::numeric_limits<double>::max()
                                      : double(speedMultiplier * float(PrefetchLeadRealSeconds) * BaseSpeed) / 60;
    if (ToMinutes(clock) < segment->StopMinute - lead)
        return;
    // The clock comes by again at each poll; the flag keeps it from asking twice.
    prefetchRequested = true;
    segmentSource->Prefetch();
}

Task<> MatchOrchestrator::PlayExitAsync(CancellationToken token)
{
    // Made only now, and kept as a member so that ContinueSecondHalfAsync can end this walk-off
    // without cancelling the half's own token.
    exit.emplace(std::initializer_list<CancellationToken>{token});
    const CancellationToken exitToken = exit->Token();
    const bool isFullTime = currentHalf == 2 || matchEndsThisHalf;
    viewer->FreezeBrains();
    try
    {
        // Returning at once lets PlayHalfAsync tear down, so the second half need not wait. No
        // result is raised for a skipped half-time.
        if (skipRequested && !isFullTime)
        {
            logger.Info(QStringLiteral("[MatchOrchestrator] Skip: half-time walk-off suppressed"));
            ActivatePrewarmedField();
            co_return;
        }
        if (skipRequested)
        {
            logger.Info(QStringLiteral("[MatchOrchestrator] Skip: full-time walk-off suppressed, result now"));
            ResultReady.Raise(true);
        }
        else
        {
            const MatchExitHandle walkOff = viewer->StartExit(speedMultiplier, exitToken);
            // The result appears while the players are still walking: with 10 seconds and a
            // fraction of 0.5 it comes after 5, and the rest is awaited below.
            const double reveal = double(walkOff.TotalDuration) * ResultRevealFraction;
            logger.Info(QStringLiteral("[MatchOrchestrator] Walk-off %1s at x%2, result page in %3s")
                            .arg(double(walkOff.TotalDuration), 0, 'f', 1)
                            .arg(double(speedMultiplier))
                            .arg(reveal, 0, 'f', 1));
            co_await FrameLoop::Current().Delay(reveal, exitToken);
            exitToken.ThrowIfCancelled();
            ResultReady.Raise(isFullTime);
            co_await walkOff.Completion;
        }
        // The empty pitch stays until the next half or the page lets it go.
        const CompletionSource<> never;
        // Nothing completes this task, so only a cancelled token ends the wait. The exception is
        // swallowed below, and the half therefore counts as played out.
        co_await UntilCancelled(never.Task(), exitToken);
    }
    catch (const Cancelled&)
    {
    }
}

Task<MatchFieldViewerPointer> MatchOrchestrator::TakeFieldViewerAsync(CancellationToken token)
{
    if (!prewarmedViewer)
        return loader.CreateAsync(nullptr, std::move(token));
    prewarmedViewer->SetActive(true);
    // The exchange empties the member, so that the same pitch is not handed out twice and a new
    // one can be prewarmed.
    return Done(std::exchange(prewarmedViewer, nullptr));
}

Task<> MatchOrchestrator::PrewarmFieldAsync(CancellationToken token)
{
    if (prewarmedViewer)
        co_return;
    // Copied before the wait. The check after it asks this token first, and `&&` then keeps
    // `prewarmedViewer` from being read once the orchestrator is gone.
    const CancellationToken life = lifetime.Token();
    try
    {
        const MatchFieldViewerPointer made = co_await loader.CreateAsync(nullptr, token);
        if (made)
            made->SetActive(false);
        // Another may have been made meanwhile; this one then goes again.
        if (!life.IsCancelled() && !token.IsCancelled() && !prewarmedViewer)
            prewarmedViewer = made;
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        if (!life.IsCancelled())
            logger.Warn(std::current_exception(),
                        QStringLiteral("[MatchOrchestrator] Field prewarm failed; the half will load its own pitch."));
    }
}

void MatchOrchestrator::ActivatePrewarmedField()
{
    if (!prewarmedViewer)
        return;
    prewarmedViewer->SetActive(true);
    // A prewarmed pitch was not there for SkipToEnd to tell, so it learns of the skip here.
    if (running && skipRequested)
        prewarmedViewer->SetSkipPresentation(true);
}

void MatchOrchestrator::Teardown()
{
    if (!running)
        return;
    // Cleared first, which makes a second call do nothing. Match data and the prewarmed pitch
    // stay, as the second half needs them.
    running = false;
    if (exit)
        exit->Cancel();
    exit.reset();
    // Dropped before the pitch, so that none of its events arrives while it goes.
    halfSubscriptions.Clear();
    pendingGoal.reset();
    viewer.reset();
}

void MatchOrchestrator::SetSpeedMultiplier(float multiplier)
{
    // Stored as well as passed on, because later segments and the walk-off read it when they
    // begin.
    speedMultiplier = multiplier;
    simulation.UpdateMatchSpeed(multiplier * BaseSpeed);
    if (viewer)
        viewer->SetEntranceSpeedMultiplier(multiplier);
}

void MatchOrchestrator::SkipToEnd()
{
    skipRequested = true;
    if (viewer)
        viewer->SetSkipPresentation(true);
    commentary.SetSuppressed(true);
    logger.Info(QStringLiteral("[MatchOrchestrator] Fast-forwarding to end"));
    // Before the simulation has started there is only a walk-on to hurry, and PlayOnPitchAsync
    // stops the visuals after it. Dividing by BaseSpeed turns the skip speed into a multiplier:
    // 600 over 30 would be 20.
    if (simulationStarted)
    {
        if (viewer)
            viewer->StopSimulationVisuals();
        ResolvePendingGoal(); // Its ball will not reach the net any more.
        simulation.Resume();
        simulation.UpdateMatchSpeed(SkipSpeed);
    }
    else if (viewer)
        viewer->SetEntranceSpeedMultiplier(SkipSpeed / BaseSpeed);
}

void MatchOrchestrator::Pause()
{
    // The pitch counts pauses, so each call needs its own Resume.
    if (viewer)
        viewer->PauseEngine();
    else
        simulation.Pause();
}

void MatchOrchestrator::Resume()
{
    if (viewer)
        viewer->ResumeEngine();
    else
        simulation.Resume();
}

void MatchOrchestrator::SetUserPlayers(MatchPlayers players)
{
    if (players.empty())
        return;
    MatchPlayers& eleven = userIsHome ? homePlayers : awayPlayers;
    // A goal that he has shot may still be to come.
    std::ranges::copy_if(eleven, std::back_inserter(replacedPlayers), [&](const MatchPlayerPointer& player) {
        // Compares by card: if card 12 comes in for card 7, only the player with card 7 is added
        // to the replaced ones. This must happen before the list is overwritten.
        return std::ranges::find(players, player->CardId, &MatchPlayer::CardId) == players.end();
    });
    eleven = std::move(players);
    TellCommentaryWhoPlays();
}

void MatchOrchestrator::SendOnUserSlots(const std::vector<int>& slots)
{
    if (slots.empty() || !viewer)
        return;
    // Fewer may come than were asked for, so the count is taken from the pitch.
    if (const int count = viewer->SendOnMany(userIsHome, slots); count > 0)
        logger.Info(QStringLiteral("[MatchOrchestrator] %1 substitute(s) walked on into user slots").arg(count));
}

Task<> MatchOrchestrator::RepositionFormationAsync(FormationModel formation, CancellationToken token)
{
    // Without a pitch there is nobody to move, and the caller gets a finished task.
    return viewer ? viewer->RepositionTeamAsync(userIsHome, std::move(formation), std::move(token)) : Done();
}
