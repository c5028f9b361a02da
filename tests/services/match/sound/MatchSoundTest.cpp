/*
 * Checks which sounds follow from the events of a match. Three reactors listen to the match or its
 * simulation and call the audio service, here a FakeAudio that writes the requests into a journal.
 * The tests raise events by hand, advance the FrameLoop and compare the journal, which Take() also
 * empties, so each comparison sees only what came since the last one. The reactors are built
 * before the events they are to hear.
 */
#include "services/match/sound/MatchMusicReactor.h"
#include "services/match/sound/SoundReactor.h"
#include "services/match/sound/StandsReactor.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/events/ShotEvents.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

namespace {
/// Writes down what it is asked for. A track stands after its crossfade, and its time then runs.
struct FakeAudio : IAudioService
{
    QStringList journal;
    const AudioCue* music = nullptr;
    double startedAt = 0;

    void PlaySfx(const AudioCue* cue) override { journal << cue->name; }
    std::unique_ptr<ISfxHandle> PlaySfxHandle(const AudioCue* cue, double startTime) override
    {
        journal << QStringLiteral("%1 from %2").arg(cue->name).arg(startTime);
        return nullptr;
    }
    Task<> PlayMusicAsync(const AudioCue* cue, double fade, CancellationToken token, double startTime) override
    {
        journal << QStringLiteral("%1 from %2").arg(cue->name).arg(startTime, 0, 'f', 0);
        // Set back by the start time, so that playback goes on from there: a track started from 12
        // at game time 50 has begun at 38 and stands at 14 two seconds later.
        const double begun = FrameLoop::Current().GameTime() - startTime;
        co_await FrameLoop::Current().Delay(fade, token);
        // A fade that was cancelled must not make its track the current one; the old cue and its
        // time stay.
        token.ThrowIfCancelled();
        music = cue;
        startedAt = begun;
    }
    Task<> StopMusicAsync(double, CancellationToken) override { return Done(); }
    const AudioCue* CurrentMusicCue() const override { return music; }
    double MusicPlaybackTime() const override { return FrameLoop::Current().GameTime() - startedAt; }
    void SetBusVolume(AudioBus, double) override {}
    void SetBusMuted(AudioBus, bool) override {}
    void DuckMusic(double amount, double seconds) override
    {
        journal << QString("duck %1 %2").arg(amount).arg(seconds);
    }
    Task<> PlayAmbienceAsync(const AudioCue*, double, CancellationToken) override { return Done(); }
    Task<> StopAmbienceAsync(double, CancellationToken) override { return Done(); }
    void DuckAmbience(double, double) override {}
    void SeekAmbience(double) override {}
};

struct MatchSoundTest : testing::Test
{
    MatchSoundTest() { loader.isBroken = true; }

    void Score(Possession team) { match.GoalScored.Raise(MatchGoal{.Team = team}); }
    /// As the page of the match does when it opens.
    void OpenPage()
    {
        Forget(audio.PlayMusicAsync(catalog.GameStartAmbience(), 2, {}, 0));
        // Just longer than the crossfade of 2, so the opening track is current when the test
        // begins. Its journal entry is then thrown away.
        frames.Advance(2.1);
        audio.journal.clear();
    }
    QStringList Take() { return std::exchange(audio.journal, {}); }

    FrameLoop frames;
    FakeLogger logger;
    SeededRandom random{3};
    SimulationPhysicsConfig physics;
    MatchSimulationService simulation{physics, random, logger};
    GoalOverlayGate gate;
    CommentaryMap lines = CommentaryMap::Load();
    CommentaryGenerator commentary{simulation, lines, random, logger};
    PitchLoaderStandIn loader{simulation, gate};
    MatchOrchestrator match{loader, simulation, commentary, random, logger};
    FakeAudio audio;
    SoundCatalog catalog;
};
}

TEST_F(MatchSoundTest, TheGroundSoundsAsWhatHappensThere)
{
    const SoundReactor reactor(audio, catalog, match, logger);
    match.MatchStarted.Raise("Sepid", "Kavir");
    EXPECT_EQ(logger.lines.last(), "debug [SoundReactor] MatchStarted Sepid vs Kavir: kick-off.");
    for (const auto* event : {&match.PassOccurred, &match.ShotOccurred, &match.FoulOccurred, &match.KickOffOccurred,
                              &match.HalfTimeReached, &match.MatchFinished})
        event->Raise();
    // The first kickOff comes from MatchStarted above, the second from KickOffOccurred.
    EXPECT_EQ(Take(), (QStringList{"kickOff", "pass", "shoot", "foul", "kickOff", "halfTimeEnd", "gameEnd"}));

    Score(Possession::Home);
    Score(Possession::Away);
    EXPECT_EQ(Take(), (QStringList{"goalBoo", "goalCheer"})) << "the user plays away";
    // The least a match needs to start here: a first half with one empty segment. With UserIsHome
    // set, the same two goals now sound the other way round.
    const auto setup = std::make_shared<MatchSetup>();
    setup->FirstHalf = std::make_shared<HalfSetup>();
    setup->FirstHalf->FirstSegment = std::make_shared<HalfSegment>();
    setup->UserIsHome = true;
    Forget(match.StartMatchAsync(std::make_shared<MatchData>(), setup, {}));
    Score(Possession::Home);
    Score(Possession::Away);
    EXPECT_EQ(Take(), (QStringList{"goalCheer", "goalBoo"}));

    match.SkipToEnd();
    match.PassOccurred.Raise();
    match.MatchFinished.Raise();
    Score(Possession::Home);
    EXPECT_EQ(Take(), (QStringList{"goalCheer"})) << "only goals are heard while skipping";
}

TEST_F(MatchSoundTest, TheStandsWarmUpAndGoOnWhereTheyWere)
{
    const MatchMusicReactor reactor(audio, catalog, match, logger, random);
    OpenPage();
    match.MatchStarted.Raise("Sepid", "Kavir");
    frames.Advance(10);
    Score(Possession::Home);
    EXPECT_EQ(Take(), (QStringList{"midGameAmbience from 0"}));
    // The goal's crossfade of two seconds is still running, so this change has to wait for it.
    match.HalfTimeReached.Raise();
    EXPECT_EQ(Take(), QStringList()) << "one crossfade after another";
    frames.Advance(2.1);
    // The opening track ran 2.1 seconds in OpenPage() and 10 more before the goal, so it goes on
    // from 12.
    EXPECT_EQ(Take(), (QStringList{"gameStartAmbience from 12"}));
    frames.Advance(100);
    EXPECT_EQ(Take(), QStringList()) << "the goal has ended the timer";

    match.MatchStarted.Raise("Sepid", "Kavir");
    // Together with the next step this brackets the random timer: it may not fire within 29.9
    // seconds and must have fired after 92.9. That is also why 100 quiet seconds above prove the
    // old timer gone.
    frames.Advance(29.9);
    EXPECT_EQ(Take(), QStringList());
    frames.Advance(63);
    // This track was heard for about two seconds after the goal in the first match, and it goes on
    // from there.
    EXPECT_EQ(Take(), (QStringList{"midGameAmbience from 2"}));
    Score(Possession::Away);
    // With midGameAmbience already chosen, a goal only ducks the music for a moment.
    EXPECT_EQ(Take(), (QStringList{"duck 0.6 1.5"}));
}

TEST_F(MatchSoundTest, AMatchThatWasLeftDoesNotComeBackInTheMenu)
{
    auto reactor = std::make_unique<MatchMusicReactor>(audio, catalog, match, logger, random);
    OpenPage();
    match.MatchStarted.Raise("Sepid", "Kavir");
    // Plays the part of the menu, which takes over the music while the reactor is still alive.
    Forget(audio.PlayMusicAsync(catalog.MenuMusic(), 0, {}, 0));
    // Longer than the 92.9 seconds within which the timer fires, yet the journal holds nothing but
    // the menu's own request.
    frames.Advance(95);
    EXPECT_EQ(Take(), (QStringList{"menuMusic from 0"}));

    Score(Possession::Home);
    frames.Advance(0.5);
    // Half a second into the crossfade that the goal began. FakeAudio takes over a cue only after
    // its fade, so the menu's track must still be current five seconds later.
    reactor.reset();
    EXPECT_EQ(logger.lines.last(), "debug [MatchMusicReactor] Crossfade canceled (reactor disposed).");
    frames.Advance(5);
    EXPECT_EQ(audio.music, catalog.MenuMusic());
}

TEST_F(MatchSoundTest, TheStandsRiseUntilTheShot)
{
    const StandsReactor reactor(audio, catalog, match, simulation, physics);
    // Builds a step at a given second of the match, with the event that is its last one there.
    const auto stepAt = [](double second, const MatchEventPointer& event) {
        SimulationStep step{.Time = MatchSeconds(second)};
        step.matchState.LastEvent = event;
        return step;
    };
    simulation.StartMatch(MatchState::HomeKickOff(FieldSide::Left), 1);
    simulation.UpdateMatchSpeed(MatchOrchestrator::BaseSpeed);
    // Two separate events, so that next counts as a new shot: its silence at the end can only come
    // from skipping.
    const auto shoot = std::make_shared<ShootEvent>(), next = std::make_shared<ShootEvent>();
    const SimulationStep shot = stepAt(100, shoot), save = stepAt(120, std::make_shared<SaveEvent>());
    simulation.NextStepReached.Raise(stepAt(30, nullptr), {});
    EXPECT_EQ(Take(), QStringList());
    // The coming steps hold a shot 40 match seconds ahead, which is one second of play at this
    // speed. Started at 1.25, the sound is at 2.25 when the ball is struck.
    simulation.NextStepReached.Raise(stepAt(60, nullptr), {shot, save});
    EXPECT_EQ(Take(), (QStringList{"chance from 1.25"})) << "loudest when the ball leaves his foot, one second later";
    simulation.NextStepReached.Raise(stepAt(80, nullptr), {shot, save});
    simulation.NextStepReached.Raise(shot, {save});
    EXPECT_EQ(Take(), QStringList()) << "once for each shot";
    simulation.NextStepReached.Raise(save, {});
    EXPECT_EQ(Take(), QStringList()) << "the ball is on its way";
    match.ShotLost.Raise();
    EXPECT_EQ(Take(), (QStringList{"chanceLost"}));
    Score(Possession::Home);
    EXPECT_EQ(Take(), (QStringList{"net"}));

    match.SkipToEnd();
    simulation.NextStepReached.Raise(stepAt(130, nullptr), {stepAt(140, next)});
    Score(Possession::Home);
    EXPECT_EQ(Take(), QStringList());
}
