/*
 * Turns the events of a match into single sounds. The constructor ties each event to a cue of the
 * catalogue, and nearly all pass through PlayUnlessSkipping, which drops them while the match is
 * skipped. Goals take their own way, so they are heard even then, and their cue depends on the
 * side the user plays.
 */
#include "services/match/sound/SoundReactor.h"

#include "foundation/text/TextUtility.h"

SoundReactor::SoundReactor(IAudioService& audio, const SoundCatalog& catalog, MatchOrchestrator& orchestrator,
                           IRestLogger& logger)
    : audio(audio), catalog(catalog), orchestrator(orchestrator), logger(logger)
{
    links += orchestrator.MatchStarted.Subscribe([this](const QString& home, const QString& away) {
        PlayUnlessSkipping(this->catalog.KickOff(), "MatchStarted " + home + " vs " + away + ": kick-off.");
    });
    links += orchestrator.GoalScored.Subscribe([this](const MatchGoal& goal) { OnGoalScored(goal); });
    links += orchestrator.FoulOccurred.Subscribe(
        [this] { PlayUnlessSkipping(this->catalog.Foul(), "FoulOccurred: foul sfx."); });
    // Passes and shots hand over no line, so they sound without an entry in the log.
    links += orchestrator.PassOccurred.Subscribe([this] { PlayUnlessSkipping(this->catalog.Pass()); });
    links += orchestrator.ShotOccurred.Subscribe([this] { PlayUnlessSkipping(this->catalog.Shoot()); });
    links += orchestrator.KickOffOccurred.Subscribe(
        [this] { PlayUnlessSkipping(this->catalog.KickOff(), "KickOffOccurred: kickoff whistle."); });
    links += orchestrator.HalfTimeReached.Subscribe(
        [this] { PlayUnlessSkipping(this->catalog.HalfTimeEnd(), "HalfTimeReached: half-time-end whistle."); });
    links += orchestrator.MatchFinished.Subscribe(
        [this] { PlayUnlessSkipping(this->catalog.GameEnd(), "MatchFinished: game-end."); });
    logger.Info(QStringLiteral("[SoundReactor] Subscribed to match events."));
}

void SoundReactor::OnGoalScored(const MatchGoal& goal)
{
    // True when scorer and user are on the same side. If the away team scores and the user is
    // away, false == false gives true, a cheer; a home goal against him gives true == false, a
    // boo.
    const bool playerScored = (goal.Team == Possession::Home) == orchestrator.UserIsHome();
    logger.Debug(
        QStringLiteral("[SoundReactor] GoalScored (playerScored=%1): cheer/boo.").arg(TrueOrFalse(playerScored)));
    audio.PlaySfx(playerScored ? catalog.GoalCheer() : catalog.GoalBoo());
}

void SoundReactor::PlayUnlessSkipping(const AudioCue* cue, const QString& line)
{
    // Asked at the moment of the event, so sound returns with the first event after skipping ends.
    // The log line is dropped as well.
    if (orchestrator.IsSkipping())
        return;
    if (!line.isEmpty())
        logger.Debug("[SoundReactor] " + line);
    audio.PlaySfx(cue);
}
