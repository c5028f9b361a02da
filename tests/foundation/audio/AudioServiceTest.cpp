/*
 * Runs an AudioService on simulated time: the output is silent, clips come from a map, and
 * playback moves when a test steps the frame loop. Play and stop calls are coroutines started with
 * Forget, so they run up to their first wait inside the call and go on during frames.Advance. The
 * tests then read source volumes, playback times and the cue in charge. The loader's journal shows
 * when clips are asked for and given back, and the logger's lines show which requests were turned
 * down.
 */
#include "foundation/audio/AudioService.h"
#include "engine/random/Random.h"
#include "foundation/audio/SoundServices.h"
#include "tests/support/FakeLogger.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <sndfile.h>

namespace {
// Hands out clips from a map and notes loads and releases in the order they are called. A load
// completes within the call unless its key has a delay.
struct FakeClips : IClipLoader
{
    std::map<QString, AudioClipPointer> clips;
    QStringList journal;
    std::map<QString, double> delays;
    Task<AudioClipPointer> LoadAsync(QString key, CancellationToken) override
    {
        // Noted before the delay, so a load counts from the moment it is asked for, even if nobody
        // wants the clip when it arrives.
        journal << "load " + key;
        // A key without an entry gets 0 here, which skips the wait.
        if (const double delay = delays[key])
            co_await FrameLoop::Current().Delay(delay);
        co_return clips[key];
    }
    void Release(const QString& key) override { journal << "release " + key; }
};

struct AudioServiceTest : testing::Test
{
    AudioServiceTest()
    {
        for (const char* key : {"a", "b"})
        {
            auto clip = std::make_shared<AudioClip>();
            // 60,000 samples at a rate of 1000 last 60 seconds, the length behind the positions
            // expected for music and ambience.
            clip->samples.resize(60 * 1000);
            clip->rate = 1000;
            loader.clips[key] = clip;
            AudioCue& cue = key[0] == 'a' ? a : b;
            cue.name = key;
            cue.Streamed = true;
            cue.LoadKey = key;
            cue.Loop = true;
        }
        // b keeps its default volume, so after a fade 0.8 tells a from b.
        a.Volume = 0.8;
        SF_INFO info{.samplerate = 1000, .channels = 1, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
        const QString file = folder.filePath("kick.wav");
        SNDFILE* sound = sf_open(file.toUtf8(), SFM_WRITE, &info);
        // 3000 zero samples at 1000 a second make an effect of 3 seconds.
        const std::vector<short> samples(3000);
        sf_write_short(sound, samples.data(), 3000);
        // Closing completes the WAV header, so the file must be closed before a cue plays it.
        sf_close(sound);
        kick.name = "kick";
        kick.clips = {file};
    }
    // The first music played on a fresh service lands on source 1 and the next one on source 0,
    // which is why the tests look at Music(1) for the first track.
    AudioSource& Music(int index) { return *audio.SourcesOf(AudioBus::Music)[std::size_t(index)]; }
    int Sounding() const
    {
        int count = 0;
        for (const AudioSource* source : const_cast<AudioService&>(audio).SourcesOf(AudioBus::Sfx))
            count += source->IsPlaying();
        return count;
    }

    QTemporaryDir folder;
    // The service is declared after the output, loader, logger and random source it is given, so
    // it is destroyed before them. Keep this order.
    FrameLoop frames;
    AudioOutput output{AudioOutput::Device::Silent};
    FakeClips loader;
    FakeLogger logger;
    SeededRandom random{1};
    AudioService audio{AudioMixerConfig(output), loader, logger, random};
    AudioCue a, b, kick;
};
}

TEST_F(AudioServiceTest, TheThirteenthEffectTakesTheEarliestOfTheLowestVoices)
{
    std::vector<std::unique_ptr<ISfxHandle>> handles;
    for (int i = 0; i < 12; ++i)
    {
        handles.push_back(audio.PlaySfxHandle(&kick, 0));
        // A small step between the starts gives the twelve voices different ages, so it is clear
        // which one is the earliest.
        frames.Update(0.01);
    }
    EXPECT_EQ(Sounding(), 12);
    // With every voice taken, a cue of lower priority than those sounding is dropped and gets no
    // handle.
    kick.Priority = -1;
    EXPECT_FALSE(audio.PlaySfxHandle(&kick, 0));
    EXPECT_EQ(logger.Count("No free voice for 'kick' (priority -1); dropped."), 1);
    kick.Priority = 0;
    // Moves the earliest voice away from 0, so that a time of 0 afterwards proves a restart.
    audio.SourcesOf(AudioBus::Sfx)[0]->SetTime(1);
    EXPECT_TRUE(audio.PlaySfxHandle(&kick, 0));
    EXPECT_EQ(audio.SourcesOf(AudioBus::Sfx)[0]->Time(), 0) << "voice 1 began anew";
    handles[0]->Stop();
    EXPECT_EQ(Sounding(), 11) << "an old handle speaks for its voice";
    // Longer than the 3 seconds of the file, so even the voice that was restarted last runs out.
    frames.Advance(3.1);
    EXPECT_EQ(Sounding(), 0) << "time runs without a sound card";
}

TEST_F(AudioServiceTest, ASoundIsNotRepeatedTooSoonAndStartsWhereItIsTold)
{
    kick.MinRetriggerInterval = 0.2;
    // A start beyond the end is held at the length of the file: 10 becomes 3.
    EXPECT_TRUE(audio.PlaySfxHandle(&kick, 10));
    EXPECT_EQ(audio.SourcesOf(AudioBus::Sfx)[0]->Time(), 3);
    frames.Advance(0.1);
    const auto lines = logger.lines.size();
    // 0.1 seconds is less than the interval of 0.2. The refusal is silent, unlike a dropped voice,
    // which is logged.
    EXPECT_FALSE(audio.PlaySfxHandle(&kick, 0));
    EXPECT_EQ(logger.lines.size(), lines);
    // Now 0.25 seconds after the accepted play but 0.15 after the refused one, so success shows
    // that a refusal does not restart the interval.
    frames.Advance(0.15);
    EXPECT_TRUE(audio.PlaySfxHandle(&kick, -1));
    audio.PlaySfx(nullptr);
    EXPECT_EQ(logger.Count("PlaySfx called with null cue; ignoring."), 1);
}

TEST_F(AudioServiceTest, BusesHaveDecibelsInTheMixerAndMutesOnTheirSources)
{
    struct Case
    {
        double linear, decibels;
    };
    // Half volume is 20 * log10(0.5) = -6.02 dB. 0.00005 would be about -86 dB and is held at the
    // floor of -80, as is 0, which has no logarithm. 1.7 is held at 0 dB.
    for (const Case& c : {Case{0.5, -6.02}, Case{0, -80}, Case{0.00005, -80}, Case{1.7, 0}})
    {
        audio.SetBusVolume(AudioBus::Music, c.linear);
        EXPECT_NEAR(output.GroupVolume("Music"), c.decibels, 0.01);
    }
    audio.SetBusMuted(AudioBus::Music, true);
    audio.SetBusMuted(AudioBus::Master, true);
    EXPECT_TRUE(audio.SourcesOf(AudioBus::Sfx)[11]->IsMuted());
    // Lifting the master mute frees the effects, but the music bus keeps the mute it was given
    // itself.
    audio.SetBusMuted(AudioBus::Master, false);
    EXPECT_FALSE(audio.SourcesOf(AudioBus::Sfx)[11]->IsMuted());
    EXPECT_TRUE(Music(1).IsMuted());
    // Muting leaves the mixer alone: the group still has the 0 dB of the last case.
    EXPECT_NEAR(output.GroupVolume("Music"), 0, 0.01);
}

TEST_F(AudioServiceTest, MusicCrossfadesAndGivesBackWhatItNoLongerPlays)
{
    // The start wraps around in a looping cue: 130 - 2 * 60 = 10.
    Forget(audio.PlayMusicAsync(&a, 0, {}, 130));
    EXPECT_EQ(audio.MusicPlaybackTime(), 10);
    Forget(audio.PlayMusicAsync(&b, 1, {}, 0));
    frames.Advance(0.5);
    EXPECT_TRUE(Music(0).IsPlaying() && Music(1).IsPlaying());
    // Until the fade is over, the outgoing cue still counts as the current one.
    EXPECT_EQ(audio.CurrentMusicCue(), &a);
    frames.Advance(0.6);
    EXPECT_EQ(audio.CurrentMusicCue(), &b);
    EXPECT_NEAR(Music(0).Volume(), 1, 0.01);
    EXPECT_FALSE(Music(1).IsPlaying());
    // The clip of a goes back once its fade has ended, and b is still held.
    EXPECT_EQ(loader.journal, (QStringList{"load a", "load b", "release a"}));
    Forget(audio.PlayMusicAsync(&b, 1, {}, 0));
    EXPECT_EQ(logger.Count("already playing; skipping restart."), 1);
}

TEST_F(AudioServiceTest, TheTrackThatFadesOutComesBackWhenItIsAskedForAgain)
{
    Forget(audio.PlayMusicAsync(&a, 0, {}, 0));
    frames.Advance(5);
    Forget(audio.PlayMusicAsync(&b, 1, {}, 0));
    frames.Advance(0.5);
    // Asks for a halfway through its fade-out, while its source still plays.
    Forget(audio.PlayMusicAsync(&a, 0.5, {}, 0));
    frames.Advance(1);
    EXPECT_EQ(audio.CurrentMusicCue(), &a);
    // 5 seconds alone, 0.5 fading out and 1 after its return make 6.5.
    EXPECT_NEAR(audio.MusicPlaybackTime(), 6.5, 0.05) << "it went on and did not begin anew";
    EXPECT_NEAR(Music(1).Volume(), 0.8, 0.01);
    EXPECT_EQ(loader.journal.last(), "release b");

    Forget(audio.StopMusicAsync(1, {}));
    frames.Advance(0.5);
    // A stop clears the current cue at once, although the sound is still fading.
    EXPECT_EQ(audio.CurrentMusicCue(), nullptr);
    // The new request overtakes the running stop, which must then leave the volume and the source
    // alone.
    Forget(audio.PlayMusicAsync(&a, 0.2, {}, 0));
    frames.Advance(2);
    EXPECT_EQ(audio.CurrentMusicCue(), &a);
    EXPECT_NEAR(Music(1).Volume(), 0.8, 0.01);
    EXPECT_EQ(logger.Count("Stop superseded by a newer cue"), 1);
}

TEST_F(AudioServiceTest, DuckingGoesDownAndBackInTwoHalves)
{
    Forget(audio.PlayMusicAsync(&a, 0, {}, 0));
    audio.DuckMusic(0.5, 1);
    frames.Advance(0.5);
    // Halfway through the second the volume is at its lowest, 0.8 * 0.5 = 0.4, and the other half
    // brings it back.
    EXPECT_NEAR(Music(1).Volume(), 0.4, 0.01);
    frames.Advance(0.5);
    EXPECT_NEAR(Music(1).Volume(), 0.8, 0.01);
    audio.DuckAmbience(0.5, 1); // Nothing plays there.
}

TEST_F(AudioServiceTest, AmbienceRevivesAndStopsAndSeeks)
{
    Forget(audio.PlayAmbienceAsync(&a, 0, {}));
    const AudioSource& source = *audio.SourcesOf(AudioBus::Ambience)[0];
    Forget(audio.StopAmbienceAsync(1, {}));
    frames.Advance(0.5);
    Forget(audio.PlayAmbienceAsync(&a, 0.1, {}));
    frames.Advance(2);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Volume(), 0.8, 0.01);
    // A seek is held at the end of the clip, 60, where a music start would wrap around.
    audio.SeekAmbience(500);
    EXPECT_EQ(source.Time(), 60);
    Forget(audio.PlayAmbienceAsync(&b, 1, {}));
    Forget(audio.PlayAmbienceAsync(&a, 0.5, {}));
    frames.Advance(2);
    // A stop without a fade gives the clip back within the call, so no frame is needed before the
    // checks.
    Forget(audio.StopAmbienceAsync(0, {}));
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(loader.journal.filter("release"), (QStringList{"release b", "release a"}));
}

TEST_F(AudioServiceTest, ASoundThatLoadsSlowlyNeverReplacesANewerWish)
{
    // b takes a second to load while a is there at once, so both loads of b finish after a newer
    // request has overruled them.
    loader.delays["b"] = 1;
    Forget(audio.PlayMusicAsync(&a, 0, {}, 0));
    Forget(audio.PlayMusicAsync(&b, 0, {}, 0));
    Forget(audio.PlayMusicAsync(&a, 0, {}, 0));
    Forget(audio.PlayAmbienceAsync(&b, 0, {}));
    Forget(audio.StopAmbienceAsync(0, {}));
    frames.Advance(2);
    EXPECT_EQ(audio.CurrentMusicCue(), &a);
    EXPECT_FALSE(audio.SourcesOf(AudioBus::Ambience)[0]->IsPlaying()) << "its page has gone already";
    // Clips that arrive too late are still given back, one for music and one for ambience.
    EXPECT_EQ(loader.journal.filter("release b").size(), 2);
}

TEST_F(AudioServiceTest, TheServiceMayDieInTheMiddleOfAFade)
{
    auto shortLived = std::make_unique<AudioService>(AudioMixerConfig(output), loader, logger, random);
    Forget(shortLived->PlayMusicAsync(&a, 0, {}, 0));
    Forget(shortLived->PlayMusicAsync(&b, 1, {}, 0));
    frames.Advance(0.1);
    shortLived.reset();
    // Lets the interrupted fade's time pass after the service has gone. The test passes if nothing
    // touches the dead service.
    frames.Advance(2);
}

TEST_F(AudioServiceTest, TheSwitchesMuteTheirBuses)
{
    MemoryPreferences preferences;
    // A stored 2 is read as switched off.
    preferences.SetInt("tolvar.settings.music", 2);
    SettingsService settings(preferences, logger);
    SoundSettingsBridge bridge(settings, audio, logger);
    // The values logged are the switches, not the mutes: music=False goes with a muted music bus.
    EXPECT_EQ(logger.lines.last(), "info [SoundSettingsBridge] Applied initial mute: music=False, sfx=True.");
    EXPECT_TRUE(Music(0).IsMuted());
    EXPECT_FALSE(audio.SourcesOf(AudioBus::Ambience)[0]->IsMuted());
    // The effects switch governs the ambience bus as well.
    settings.SetSfx(false);
    EXPECT_TRUE(audio.SourcesOf(AudioBus::Ambience)[0]->IsMuted());
    EXPECT_EQ(preferences.GetInt("tolvar.settings.sfx", 1), 0);
    int told = 0;
    const Subscription link = settings.MusicChanged.Subscribe([&](bool) { ++told; });
    settings.SetMusic(false);
    EXPECT_EQ(told, 1) << "also when nothing changes";
}

TEST_F(AudioServiceTest, AClipIsLoadedOnceUntilItIsGivenBack)
{
    int loads = 0;
    // Counts the lookups that get past the loader's own cache. The loader puts "Audio/" before the
    // key, and only "Audio/a" has a clip.
    AssetCatalogClipLoader clips(logger, [&](QString address) {
        ++loads;
        return Done(address == "Audio/a" ? loader.clips["a"] : AudioClipPointer());
    });
    const auto load = [&](const char* key, CancellationToken token = {}) {
        AudioClipPointer result;
        // The coroutine captures nothing and takes everything as parameters, because the lambda
        // object is gone after this statement while parameters live in the coroutine's frame. The
        // result is a local, so the load has to finish within the call.
        Forget([](AssetCatalogClipLoader* clips, QString key, CancellationToken token,
                  AudioClipPointer* result) -> Task<> {
            *result = co_await clips->LoadAsync(key, token);
        }(&clips, key, token, &result));
        return result;
    };
    EXPECT_TRUE(load("a"));
    EXPECT_TRUE(load("a"));
    EXPECT_EQ(loads, 1);
    // Two loads are matched by two releases.
    clips.Release("a");
    clips.Release("a");
    CancellationSource cancelled;
    cancelled.Cancel();
    // A token cancelled beforehand yields no clip.
    EXPECT_FALSE(load("a", cancelled.Token()));
    EXPECT_FALSE(load("x"));
    EXPECT_EQ(logger.Count("[AssetCatalogClipLoader] Failed to load 'Audio/x'."), 1);
}
