/*
 * Moves the match's music between a starting and a middle ambience. A start arms a random timer;
 * its end or a goal leads to the middle, and a break leads back. Every change goes through
 * CrossfadeTo, which hangs it behind the one before, so that two fades never run at once. Timer
 * and fades are coroutines that may wake after the reactor is gone, so they keep their own copy of
 * the lifetime token.
 */
#include "services/match/sound/MatchMusicReactor.h"

#include "engine/frames/FrameLoop.h"

MatchMusicReactor::MatchMusicReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                                     IRestLogger& logger, IRandom& random)
    : audio(audio), catalog(catalog), logger(logger), random(random)
{
    // Only this event arms the timer; a break cancels it and arms no new one. Inside the handler
    // the members need this->, as the constructor's parameters hide them and are not captured.
    links += orchestrator.MatchStarted.Subscribe([this](const QString&, const QString&) {
        this->logger.Debug(QStringLiteral("[MatchMusicReactor] MatchStarted: arming mid-game escalation timer."));
        ArmEscalationTimer();
    });
    links += orchestrator.GoalScored.Subscribe([this](const MatchGoal&) { OnGoalScored(); });
    links += orchestrator.HalfTimeReached.Subscribe([this] { OnBreak("HalfTimeReached"); });
    links += orchestrator.MatchFinished.Subscribe([this] { OnBreak("MatchFinished"); });
    logger.Info(QStringLiteral("[MatchMusicReactor] Subscribed to match events."));
}

MatchMusicReactor::~MatchMusicReactor()
{
    // First no event may begin anything new. The chain is looked at before the cancelling, which
    // could itself end the fade and keep it out of the log.
    links.Clear();
    if (!transitionChain.IsDone())
        logger.Debug(QStringLiteral("[MatchMusicReactor] Crossfade canceled (reactor disposed)."));
    lifetime.Cancel();
}

void MatchMusicReactor::OnGoalScored()
{
    // Without the null check, silence would equal a middle ambience that the catalogue lacks, and
    // the goal would duck nothing.
    if (audio.CurrentMusicCue() && audio.CurrentMusicCue() == catalog.MidGameAmbience())
    {
        logger.Debug(QStringLiteral("[MatchMusicReactor] GoalScored while already on Mid Game Ambience: duck only."));
        audio.DuckMusic(DuckAmount, DuckSeconds);
        return;
    }
    logger.Debug(QStringLiteral("[MatchMusicReactor] GoalScored: crossfading to Mid Game Ambience."));
    CancelEscalationTimer();
    CrossfadeTo(catalog.MidGameAmbience());
}

void MatchMusicReactor::OnBreak(const char* event)
{
    logger.Debug(QStringLiteral("[MatchMusicReactor] %1: crossfading back to Game Start Ambience.").arg(event));
    CancelEscalationTimer();
    CrossfadeTo(catalog.GameStartAmbience());
}

void MatchMusicReactor::ArmEscalationTimer()
{
    // At most one timer counts at a time. Each gets a new source, tied to the lifetime token, so
    // it can be stopped alone or together with the reactor.
    CancelEscalationTimer();
    escalation.emplace(std::initializer_list<CancellationToken>{lifetime.Token()});
    Forget(RunEscalationTimerAsync(escalation->Token()));
}

void MatchMusicReactor::CancelEscalationTimer()
{
    if (!escalation)
        return;
    escalation->Cancel();
    escalation.reset();
}

Task<> MatchMusicReactor::RunEscalationTimerAsync(CancellationToken own)
{
    const CancellationToken alive = lifetime.Token();
    const double delay = random.Range(catalog.MidGameMinDelaySeconds, catalog.MidGameMaxDelaySeconds);
    try
    {
        co_await FrameLoop::Current().Delay(delay, own);
    }
    catch (const Cancelled&)
    {
        // The local copy is asked before the logger is touched: if the reactor has ended, its
        // members must not be used.
        if (!alive.IsCancelled())
            logger.Debug(QStringLiteral("[MatchMusicReactor] Escalation timer canceled before elapsing."));
        co_return;
    }
    // A match may end without a word, when its page is left; the menu's music then plays already.
    const AudioCue* current = audio.CurrentMusicCue();
    // Silence counts as the match too; only a foreign cue, such as the menu's, holds the change
    // back.
    const bool matchIsHeard =
        !current || current == catalog.GameStartAmbience() || current == catalog.MidGameAmbience();
    // An older timer that still wakes finds no source, or one with another token than its own, and
    // leaves the music to its successor.
    if (!escalation || escalation->Token() != own || !matchIsHeard)
    {
        logger.Debug(
            QStringLiteral("[MatchMusicReactor] Escalation timer elapsed but was already superseded; ignoring."));
        co_return;
    }
    logger.Debug(QStringLiteral("[MatchMusicReactor] Escalation timer elapsed after %1s: crossfading to Mid Game "
                                "Ambience.")
                     .arg(delay, 0, 'f', 1));
    CrossfadeTo(catalog.MidGameAmbience());
}

void MatchMusicReactor::CrossfadeTo(const AudioCue* cue)
{
    // The old tail goes into the new run as its own copy before the member is overwritten.
    transitionChain = RunCrossfadeAsync(cue, transitionChain);
}

Task<> MatchMusicReactor::RunCrossfadeAsync(const AudioCue* cue, Task<> previous)
{
    const CancellationToken alive = lifetime.Token();
    std::exception_ptr failure;
    bool cancelled = false;
    try
    {
        co_await previous;
    }
    catch (const Cancelled&)
    {
        // What happened is only noted here. It is logged below, once it is known that the reactor
        // and its logger still live. A failed fade does not stop the next.
        cancelled = true;
    }
    catch (...)
    {
        failure = std::current_exception();
    }
    if (alive.IsCancelled())
        co_return;
    if (cancelled)
        logger.Debug(QStringLiteral("[MatchMusicReactor] Previous transition canceled; continuing to next."));
    if (failure)
        logger.Warn(failure, QStringLiteral("[MatchMusicReactor] Previous transition failed; continuing to next."));

    // Read after the wait, when the fade before has settled what plays. It must also come before
    // the lookup: a cue that follows itself then goes on from its present place. If the start
    // ambience is left at 40 seconds, the next break resumes it at 40; a cue never heard begins at
    // 0.
    if (const AudioCue* current = audio.CurrentMusicCue())
        lastPosition[current] = audio.MusicPlaybackTime();
    const auto left = lastPosition.find(cue);
    co_await audio.PlayMusicAsync(cue, catalog.MatchMusicCrossfadeSeconds, alive,
                                  left == lastPosition.end() ? 0 : left->second);
}
