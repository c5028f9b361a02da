/*
 * Plays made-up clips through a loopback output and checks the samples that come out. Time passes
 * when the frame loop is advanced, which moves the sources on and fills what was heard. TakeHeard
 * hands over the samples gathered since its last call, two values to a moment, so a test empties
 * it before it measures.
 */
#include "engine/audio/AudioOutput.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

namespace {
/// Counts upwards, so that each sample tells its place.
AudioClipPointer Ramp(double seconds)
{
    auto clip = std::make_shared<AudioClip>();
    for (int i = 0; i < int(seconds * clip->rate); ++i)
        clip->samples.push_back(short(i % 30000));
    return clip;
}
// 441 whole waves fit into a second, so a clip of whole seconds loops without a jump.
AudioClipPointer Tone(double seconds)
{
    auto clip = std::make_shared<AudioClip>();
    for (int i = 0; i < int(seconds * clip->rate); ++i)
        clip->samples.push_back(short(16000 * std::sin(2 * std::numbers::pi * 441 * i / clip->rate)));
    return clip;
}

struct AudioOutputTest : testing::Test
{
    double Loudest(double seconds)
    {
        output.TakeHeard();
        frames.Advance(seconds);
        double loudest = 0;
        for (const short sample : output.TakeHeard())
            loudest = std::max(loudest, std::abs(double(sample)));
        return loudest;
    }

    // Destroyed from the bottom up: the source goes before the output that made it, and the frame
    // loop goes last.
    FrameLoop frames;
    AudioOutput output{AudioOutput::Device::Loopback};
    std::unique_ptr<AudioSource> source = output.CreateSource("Sfx");
};
}

TEST_F(AudioOutputTest, WhatIsHeardFollowsVolumeMixerAndMute)
{
    ASSERT_TRUE(output.IsAudible());
    source->SetClip(Tone(1));
    source->SetLoop(true);
    source->Play();
    const double full = Loudest(0.2);
    EXPECT_GT(full, 8000);
    const auto expect = [&](double share, const char* why) {
        Loudest(0.1); // The mixer glides to a new level.
        EXPECT_NEAR(Loudest(0.2) / full, share, 0.02) << why;
    };
    source->SetVolume(0.5);
    expect(0.5, "volume");
    // -6.02 decibels halve the level once more: 0.5 * 0.5 = 0.25.
    output.SetGroupVolume("Sfx", -6.02);
    expect(0.25, "its group");
    output.SetGroupVolume("Music", -80);
    expect(0.25, "another group");
    output.SetGroupVolume("Master", -80);
    expect(0, "all groups");
    output.SetGroupVolume("Master", 0);
    source->SetMuted(true);
    expect(0, "mute");
}

TEST_F(AudioOutputTest, TimeIsTheSameForTheEarAndForTheGame)
{
    source->SetClip(Ramp(0.5));
    source->SetPitch(2);
    source->Play();
    frames.Advance(0.1);
    EXPECT_NEAR(source->Time(), 0.2, 0.001);
    EXPECT_EQ(output.TakeHeard().size(), 4410 * 2);
    // 0.05 seconds at double pitch lead from 0.3 to 0.4; the 0.06 after that would reach 0.52,
    // past the end at 0.5.
    source->SetTime(0.3);
    frames.Advance(0.05);
    EXPECT_NEAR(source->Time(), 0.4, 0.001);
    frames.Advance(0.06);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_GT(output.TakeHeard().size(), 0);
    EXPECT_LE(Loudest(0.1), 1) << "silence after the end";
}

TEST_F(AudioOutputTest, ALongSoundComesInPiecesThatNobodyHears)
{
    const auto sharpestBend = [this](double seconds) {
        output.TakeHeard();
        frames.Advance(seconds);
        const std::vector<short> heard = output.TakeHeard();
        int sharpest = 0;
        // The second difference within one channel: small along a smooth wave, large at a gap or a
        // jump between pieces.
        for (std::size_t i = 4; i < heard.size(); i += 2)
            sharpest = std::max(sharpest, std::abs(heard[i] - 2 * heard[i - 2] + heard[i - 4]));
        return sharpest;
    };
    source->SetClip(Tone(20));
    source->SetLoop(true);
    source->SetTime(16);
    source->Play();
    frames.Advance(0.1);
    const int calm = sharpestBend(0.3);
    EXPECT_GT(calm, 10);
    EXPECT_LE(sharpestBend(12), calm + 4) << "through the end and on from the beginning";
    // 16 + 0.1 + 0.3 + 12 = 28.4, less one round of 20.
    EXPECT_NEAR(source->Time(), 8.4, 0.01);

    frames.Update(30); // A game that hung: the pieces ran out.
    EXPECT_GT(Loudest(0.2), 8000);
    source->SetLoop(false);
    // A tenth of a second is left, so the next stretch holds both the tail and the stop.
    source->SetTime(19.9);
    EXPECT_GT(Loudest(0.2), 8000);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_LE(Loudest(0.2), 1);
}

TEST_F(AudioOutputTest, SoundGoesOnWhereItWasWhenTheDeviceComesBack)
{
    source->SetClip(Tone(1));
    source->SetLoop(true);
    source->SetVolume(0.5);
    source->Play();
    const double before = Loudest(0.3);
    // The stretches of 0.3 seconds before and after must add up to 0.6, at the volume set before.
    output.Reconnect();
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(Loudest(0.3), before, before / 50);
    EXPECT_NEAR(source->Time(), 0.6, 0.001);
    output.SetSuspended(true);
    frames.Advance(5);
    EXPECT_NEAR(source->Time(), 0.6, 0.001) << "the background takes no time";
}
