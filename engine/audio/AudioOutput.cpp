/*
 * Plays sounds through OpenAL while each source keeps its own state and clock, so a device may be
 * absent, lost or replaced. Unless suspended, OnFrame moves the clocks of the playing sources,
 * which refill their own queues, then renders the loopback device or looks for a lost one. A
 * device that has opened goes to Use, which makes its context current before the sources create
 * their voices in it. Disconnect goes the other way: voices, buffers, context, device. Short clips
 * share one buffer per clip through BufferOf, while long ones are queued in pieces that belong to
 * their source.
 */
#include "engine/audio/AudioOutput.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/Background.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>

namespace {
constexpr double secondsBetweenDeviceChecks = 3;
// Together they outlast any stutter of the frames. One is decoded in a small part of a frame.
constexpr int pieceCount = 12;
// Twelve of these last 3 seconds at pitch 1, but only 1.5 at pitch 2.
constexpr double pieceSeconds = 0.25;

ALenum FormatOf(const AudioClip& clip)
{
    return clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

template <class Function>
Function Extension(ALCdevice* device, const char* name)
{
    return reinterpret_cast<Function>(alcGetProcAddress(device, name));
}
}

/// An open device and what plays on it.
struct AudioOutput::Line
{
    Line(ALCdevice* device, ALCcontext* context) : device(device), context(context) {}
    ~Line()
    {
        // The context goes first: OpenAL does not close a device that still has one.
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
    Line(const Line&) = delete;

    ALCdevice* const device;
    ALCcontext* const context;
};

AudioSource::AudioSource(AudioOutput& output, QString group) : output(&output), group(std::move(group))
{
    // A source made before the device is open stays without a voice here; Use finds it in this
    // list and connects it later.
    output.sources.push_back(this);
    Connect();
}

AudioSource::~AudioSource()
{
    // The output ended first and has already taken the voice down.
    if (!output)
        return;
    std::erase(output->sources, this);
    Disconnect();
}

// Builds a new voice from the remembered state. A sound that is playing goes on from where its
// clock stands, not from the beginning.
void AudioSource::Connect()
{
    voice = 0;
    if (!output->line)
        return;
    alGenSources(1, &voice);
    alSourcei(voice, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcei(voice, AL_DIRECT_CHANNELS_SOFT, AL_TRUE); // Music is mixed already; no virtual room around it.
    alSourcef(voice, AL_PITCH, float(pitch));
    ApplyGain();
    if (playing)
        Start();
}

void AudioSource::Disconnect()
{
    if (!voice)
        return;
    // The voice goes before its pieces, since OpenAL refuses to delete a buffer that is still
    // queued on a source.
    alDeleteSources(1, &voice);
    alDeleteBuffers(ALsizei(pieces.size()), pieces.data());
    pieces.clear();
    voice = 0;
}

void AudioSource::SetClip(AudioClipPointer value)
{
    Stop();
    clip = std::move(value);
    if (!voice)
        return;
    // A stopped voice still holds its buffer. It has to let go before the buffer of a clip that
    // nobody owns any more can be deleted.
    alSourcei(voice, AL_BUFFER, 0);
    output->DeleteUnusedBuffers();
}

void AudioSource::Play()
{
    if (!clip)
        return;
    playing = true;
    Start();
}

// Plays from the current time, whatever the voice did before. Play, SetTime and Connect use it,
// and so does Advance when the queue has run dry.
void AudioSource::Start()
{
    if (!voice)
        return;
    alSourceStop(voice);
    // On a stopped voice this also empties the queue, so all pieces may be counted as free below.
    alSourcei(voice, AL_BUFFER, 0);
    if (ComesInPieces())
    {
        if (pieces.empty())
        {
            pieces.resize(pieceCount);
            alGenBuffers(pieceCount, pieces.data());
        }
        freePieces = pieces;
        // Cut to a whole moment before the channels are counted, so that it begins on the left
        // one. In stereo at 44100, 4.00002 seconds give 176400 and then 352800; multiplying first
        // would give 352801 and swap the sides.
        sent = std::size_t(time * clip->rate) * std::size_t(clip->channels);
        // SendPieces does the looping. OpenAL would repeat the queue itself and never report a
        // piece as played.
        alSourcei(voice, AL_LOOPING, AL_FALSE);
        // Two are enough to begin with; each frame then adds one until all are in use.
        SendPieces(2);
    }
    else
    {
        alSourcei(voice, AL_BUFFER, int(output->BufferOf(clip)));
        alSourcei(voice, AL_LOOPING, loop);
        alSourcef(voice, AL_SEC_OFFSET, Offset());
    }
    alSourcePlay(voice);
}

bool AudioSource::ComesInPieces() const
{
    return clip->Length() > AudioClip::longestWhole;
}

// Takes back the pieces that have been played, then decodes and queues at most the given number of
// new ones.
void AudioSource::SendPieces(int most)
{
    ALint played = 0;
    alGetSourcei(voice, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played)
        alSourceUnqueueBuffers(voice, 1, &freePieces.emplace_back());
    const std::size_t whole = clip->Count();
    const std::size_t pieceLength = std::size_t(pieceSeconds * clip->rate) * std::size_t(clip->channels);
    for (; most > 0 && !freePieces.empty(); --most)
    {
        // A loop goes on with the first sample right behind the last one. The piece before it may
        // be short: 3.1 seconds make twelve full pieces and one of 0.1.
        if (sent >= whole && loop)
            sent = 0;
        if (sent >= whole)
            return;
        const std::vector<short> piece = clip->Read(sent, std::min(pieceLength, whole - sent));
        alBufferData(freePieces.back(), FormatOf(*clip), piece.data(), ALsizei(piece.size() * sizeof(short)),
                     clip->rate);
        alSourceQueueBuffers(voice, 1, &freePieces.back());
        freePieces.pop_back();
        sent += piece.size();
    }
}

// At the end of a clip of 2 seconds this gives 1.999; a clip shorter than a millisecond gives 0.
float AudioSource::Offset() const
{
    // OpenAL refuses the very end.
    return float(std::max(0.0, std::min(time, clip->Length() - 0.001)));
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
    // SendPieces reads this for long sounds, so only a whole buffer needs the voice to be told.
    loop = value;
    if (voice && playing && !ComesInPieces())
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
    // Without a clip the time is 0. While nothing plays it is only remembered, and the next Play
    // begins there.
    time = std::clamp(value, 0.0, clip ? clip->Length() : 0.0);
    if (playing)
        Start();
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
    // A frame of 0.02 seconds at pitch 1.5 moves the sound on by 0.03.
    time += seconds * pitch;
    const double length = clip->Length();
    if (time >= length && !loop)
    {
        // The loudspeaker is a moment behind the frames: it stops by itself, at the end of the sound.
        playing = false;
        time = 0;
        return;
    }
    // Keeps what a loop ran over its end: 2.03 in a clip of 2 seconds becomes 0.03.
    time = std::fmod(time, length);
    if (!voice || !ComesInPieces())
        return;
    SendPieces(1);
    ALint state = AL_PLAYING;
    alGetSourcei(voice, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING)
        Start(); // The frames have stood still for longer than the pieces lasted.
}

AudioOutput::AudioOutput(Device kind) : kind(kind)
{
    frames = FrameLoop::Current().Updating.Subscribe([this](double) { OnFrame(FrameLoop::Current().RealDeltaTime()); });
    Connect();
}

AudioOutput::~AudioOutput()
{
    // Comes first, so that a device still being opened in the background is not handed to an
    // output that is gone.
    life.Cancel();
    for (AudioSource* source : sources)
        source->Stop();
    Disconnect();
    // Sources belong to whoever created them and may live longer; their destructor looks at this.
    for (AudioSource* source : sources)
        source->output = nullptr;
}

void AudioOutput::Connect()
{
    if (kind == Device::Speakers)
        Forget(ConnectAsync());
    else if (kind == Device::Loopback)
        Use(Open(kind));
}

/// To open a device takes longer than a frame has.
Task<> AudioOutput::ConnectAsync()
{
    // The coroutine holds its own token, because the output may have ended by the time the device
    // is open. The opened line then closes itself.
    const CancellationToken alive = life.Token();
    isConnecting = true;
    LinePointer opened = co_await RunInBackground([] { return Open(Device::Speakers); });
    if (alive.IsCancelled())
        co_return;
    isConnecting = false;
    Use(std::move(opened));
}

// Uses no member, as it may run in the background. The wishes are pairs of name and value, closed
// by a 0.
AudioOutput::LinePointer AudioOutput::Open(Device kind)
{
    ALCdevice* opened = nullptr;
    std::vector<ALCint> wishes{ALC_HRTF_SOFT, ALC_FALSE};
    if (kind == Device::Speakers)
        opened = alcOpenDevice(nullptr);
    else if (const auto open = Extension<LPALCLOOPBACKOPENDEVICESOFT>(nullptr, "alcLoopbackOpenDeviceSOFT"))
    {
        opened = open(nullptr);
        wishes.insert(wishes.end(), {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
                                     ALC_FREQUENCY, LoopbackRate});
    }
    wishes.push_back(0);
    ALCcontext* made = opened ? alcCreateContext(opened, wishes.data()) : nullptr;
    if (made)
        return std::make_shared<Line>(opened, made);
    if (opened)
        alcCloseDevice(opened);
    return nullptr;
}

void AudioOutput::Use(LinePointer opened)
{
    if (!opened)
    {
        // While a device is lost, OnFrame tries again about every 3 seconds, and each failure
        // would add a line to the log.
        if (!lost)
            EngineLog::Warning(QStringLiteral("[Audio] No sound device here; the game plays on without sound."));
        return;
    }
    lost = false;
    line = std::move(opened);
    alcMakeContextCurrent(line->context);
    for (AudioSource* source : sources)
        source->Connect();
    // SetSuspended ignores a value that it already has, so the flag is cleared first to make the
    // new device pause.
    if (std::exchange(suspended, false))
        SetSuspended(true); // He left before it was open.
}

void AudioOutput::Disconnect()
{
    if (!line)
        return;
    for (AudioSource* source : sources)
        source->Disconnect();
    for (const auto& [clip, buffer] : buffers)
        alDeleteBuffers(1, &buffer.name);
    buffers.clear();
    // A context must not be current when the line destroys it.
    alcMakeContextCurrent(nullptr);
    line.reset();
}

void AudioOutput::Reconnect()
{
    Disconnect();
    Connect();
}

void AudioOutput::OnFrame(double realSeconds)
{
    if (suspended)
        return;
    for (AudioSource* source : sources)
        source->Advance(realSeconds);

    if (kind == Device::Loopback && line)
    {
        // At 0.016 seconds a frame is worth 705.6: 705 are rendered and 0.6 stays. The next one
        // has 706.2 and renders 706, so nothing drifts.
        unrendered += realSeconds * LoopbackRate;
        const int count = int(unrendered);
        unrendered -= count;
        const std::size_t before = heard.size();
        heard.resize(before + std::size_t(count) * 2);
        const static auto render = Extension<LPALCRENDERSAMPLESSOFT>(nullptr, "alcRenderSamplesSOFT");
        render(line->device, heard.data() + before, count);
    }
    sinceCheck += realSeconds;
    if (kind != Device::Speakers || sinceCheck < secondsBetweenDeviceChecks)
        return;
    sinceCheck = 0;
    // Headphones without a wire come and go.
    ALCint connected = ALC_TRUE;
    if (line)
        alcGetIntegerv(line->device, ALC_CONNECTED, 1, &connected);
    // Stays set until Use gets a device, for without a line there is nothing to ask.
    lost = lost || !connected;
    if (lost && !isConnecting)
        Reconnect();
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
    // A group at -20 gives 0.1 and a Master at -6 about 0.5, together about 0.05. A group that was
    // never set stands at 0 decibels, which changes nothing.
    const auto linear = [](double decibels) { return decibels <= -80 ? 0 : std::pow(10, decibels / 20); };
    return linear(GroupVolume(group)) * linear(GroupVolume(QStringLiteral("Master")));
}

void AudioOutput::SetSuspended(bool value)
{
    if (suspended == value)
        return;
    suspended = value;
    // Without a line the flag waits for Use. The loopback device needs no pause, since OnFrame
    // stops rendering it.
    if (kind != Device::Speakers || !line)
        return;
    if (const auto change = Extension<LPALCDEVICEPAUSESOFT>(line->device,
                                                            value ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"))
        change(line->device);
}

unsigned AudioOutput::BufferOf(const AudioClipPointer& clip)
{
    // A new clip can get the address of a dead one. The expired pointer shows that the buffer
    // found there holds the old sound.
    if (const auto found = buffers.find(clip.get()); found != buffers.end() && !found->second.clip.expired())
        return found->second.name;
    DeleteUnusedBuffers();
    unsigned name = 0;
    alGenBuffers(1, &name);
    alBufferData(name, FormatOf(*clip), clip->samples.data(), ALsizei(clip->samples.size() * sizeof(short)),
                 clip->rate);
    buffers.insert_or_assign(clip.get(), Buffer{clip, name});
    return name;
}

void AudioOutput::DeleteUnusedBuffers()
{
    std::erase_if(buffers, [](const auto& entry) {
        if (!entry.second.clip.expired())
            return false;
        // Clears an older error, which would make a successful deletion look refused and keep an
        // entry whose buffer is gone.
        alGetError();
        alDeleteBuffers(1, &entry.second.name);
        return alGetError() == AL_NO_ERROR; // A source may hold it for a moment longer.
    });
}
