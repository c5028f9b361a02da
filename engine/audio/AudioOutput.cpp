#include "engine/audio/AudioOutput.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <cmath>

AudioSource::AudioSource(AudioOutput& output, QString group) : output(&output), group(std::move(group))
{
    output.sources.push_back(this);
    if (output.context)
    {
        alGenSources(1, &voice);
        alSourcei(voice, AL_SOURCE_RELATIVE, AL_TRUE);
    }
    ApplyGain();
}

AudioSource::~AudioSource()
{
    if (!output)
        return;
    std::erase(output->sources, this);
    if (voice)
        alDeleteSources(1, &voice);
}

void AudioSource::SetClip(AudioClipPointer value)
{
    Stop();
    clip = std::move(value);
    time = 0;
    if (voice)
        alSourcei(voice, AL_BUFFER, clip ? int(output->BufferOf(clip)) : 0);
}

void AudioSource::Play()
{
    if (!clip || !output)
        return;
    playing = true;
    if (!voice)
        return;
    alSourcef(voice, AL_SEC_OFFSET, float(std::min(time, clip->Length() - 0.001)));
    alSourcePlay(voice);
}

void AudioSource::Stop()
{
    playing = false;
    time = 0;
    if (voice)
        alSourceStop(voice);
}

void AudioSource::SetLoop(bool value)
{
    loop = value;
    if (voice)
        alSourcei(voice, AL_LOOPING, value);
}

void AudioSource::SetVolume(double value)
{
    volume = std::clamp(value, 0.0, 1.0);
    ApplyGain();
}

void AudioSource::SetPitch(double value)
{
    pitch = std::max(value, 0.01);
    if (voice)
        alSourcef(voice, AL_PITCH, float(pitch));
}

void AudioSource::SetMuted(bool value)
{
    muted = value;
    ApplyGain();
}

void AudioSource::SetTime(double value)
{
    time = std::clamp(value, 0.0, clip ? clip->Length() : 0.0);
    if (voice && playing)
        alSourcef(voice, AL_SEC_OFFSET, float(time));
}

void AudioSource::ApplyGain()
{
    if (voice)
        alSourcef(voice, AL_GAIN, muted ? 0.0f : float(volume * output->GainOf(group)));
}

void AudioSource::Advance(double seconds)
{
    if (!playing)
        return;
    time += seconds * pitch;
    const double length = clip->Length();
    if (time < length)
        return;
    if (loop)
        time = std::fmod(time, length);
    else
        Stop();
}

AudioOutput::AudioOutput(Device wanted)
{
    frames = FrameLoop::Current().Updating.Subscribe([this](double) {
        if (suspended)
            return;
        for (AudioSource* source : sources)
            source->Advance(FrameLoop::Current().RealDeltaTime());
    });
    if (wanted == Device::Silent)
        return;
    ALCdevice* opened = alcOpenDevice(nullptr);
    ALCcontext* made = opened ? alcCreateContext(opened, nullptr) : nullptr;
    if (!made || !alcMakeContextCurrent(made))
    {
        if (made)
            alcDestroyContext(made);
        if (opened)
            alcCloseDevice(opened);
        EngineLog::Warning(QStringLiteral("[Audio] No sound device here; the game plays on without sound."));
        return;
    }
    device = opened;
    context = made;
}

AudioOutput::~AudioOutput()
{
    for (AudioSource* source : sources)
    {
        source->Stop();
        if (source->voice)
            alDeleteSources(1, &source->voice);
        source->voice = 0;
        source->output = nullptr;
    }
    if (!context)
        return;
    for (const auto& [clip, buffer] : buffers)
        alDeleteBuffers(1, &buffer.name);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(static_cast<ALCcontext*>(context));
    alcCloseDevice(static_cast<ALCdevice*>(device));
}

std::unique_ptr<AudioSource> AudioOutput::CreateSource(const QString& group)
{
    return std::unique_ptr<AudioSource>(new AudioSource(*this, group));
}

void AudioOutput::SetGroupVolume(const QString& group, double decibels)
{
    groups[group] = decibels;
    for (AudioSource* source : sources)
        source->ApplyGain();
}

double AudioOutput::GroupVolume(const QString& group) const
{
    const auto found = groups.find(group);
    return found == groups.end() ? 0 : found->second;
}

double AudioOutput::GainOf(const QString& group) const
{
    const auto linear = [](double decibels) { return decibels <= -80 ? 0 : std::pow(10, decibels / 20); };
    return linear(GroupVolume(group)) * linear(GroupVolume(QStringLiteral("Master")));
}

void AudioOutput::SetSuspended(bool value)
{
    if (suspended == value)
        return;
    suspended = value;
    for (AudioSource* source : sources)
        if (source->voice && source->playing)
            value ? alSourcePause(source->voice) : alSourcePlay(source->voice);
}

unsigned AudioOutput::BufferOf(const AudioClipPointer& clip)
{
    if (const auto found = buffers.find(clip.get()); found != buffers.end() && !found->second.clip.expired())
        return found->second.name;
    // Music is released after use; its buffer goes when no source plays it any more.
    std::erase_if(buffers, [](const auto& entry) {
        if (!entry.second.clip.expired())
            return false;
        alGetError();
        alDeleteBuffers(1, &entry.second.name);
        return alGetError() == AL_NO_ERROR;
    });
    unsigned name = 0;
    alGenBuffers(1, &name);
    alBufferData(name, clip->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip->samples.data(),
                 ALsizei(clip->samples.size() * sizeof(short)), clip->rate);
    buffers.insert_or_assign(clip.get(), Buffer{clip, name});
    return name;
}
