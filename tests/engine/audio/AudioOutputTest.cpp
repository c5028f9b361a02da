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
    source->SetTime(0.3);
    frames.Advance(0.05);
    EXPECT_NEAR(source->Time(), 0.4, 0.001);
    frames.Advance(0.06);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_GT(output.TakeHeard().size(), 0);
    EXPECT_LE(Loudest(0.1), 1) << "silence after the end";
}

TEST_F(AudioOutputTest, SoundGoesOnWhereItWasWhenTheDeviceComesBack)
{
    source->SetClip(Tone(1));
    source->SetLoop(true);
    source->SetVolume(0.5);
    source->Play();
    const double before = Loudest(0.3);
    output.Reconnect();
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(Loudest(0.3), before, before / 50);
    EXPECT_NEAR(source->Time(), 0.6, 0.001);
    output.SetSuspended(true);
    frames.Advance(5);
    EXPECT_NEAR(source->Time(), 0.6, 0.001) << "the background takes no time";
}
