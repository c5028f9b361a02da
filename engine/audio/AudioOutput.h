#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/events/Event.h"
#include "engine/tasks/Task.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class AudioOutput;

/// One sound at a time, flat (without a place in space). Its time runs with the frames whether or not anybody can hear
/// it, so a device without a sound card keeps the same timing.
class AudioSource
{
public:
    ~AudioSource();
    AudioSource(const AudioSource&) = delete;

    void SetClip(AudioClipPointer value);
    const AudioClipPointer& Clip() const { return clip; }
    void Play();
    void Stop();
    bool IsPlaying() const { return playing; }

    void SetLoop(bool value);
    bool Loops() const { return loop; }
    void SetVolume(double value);
    double Volume() const { return volume; }
    void SetPitch(double value);
    double Pitch() const { return pitch; }
    void SetMuted(bool value);
    bool IsMuted() const { return muted; }
    /// Seconds into the clip.
    void SetTime(double value);
    double Time() const { return time; }

private:
    friend class AudioOutput;
    AudioSource(AudioOutput& output, QString group);
    void Connect();
    void Disconnect();
    void Advance(double seconds);
    void ApplyGain();
    void Start();
    float Offset() const;
    /// Long sounds reach the device in pieces, each decoded when its turn comes.
    bool ComesInPieces() const;
    void SendPieces(int most);

    AudioOutput* output;
    QString group;
    AudioClipPointer clip;
    unsigned voice = 0; // OpenAL's name for it; 0 without a device
    std::vector<unsigned> pieces;
    std::vector<unsigned> freePieces;
    std::size_t sent = 0; // samples of the clip
    bool playing = false;
    bool loop = false;
    bool muted = false;
    double volume = 1;
    double pitch = 1;
    double time = 0;
};

/// The way to the loudspeakers, with a mixer of groups. Every group also follows the group "Master". What the sources
/// are told is remembered here, so a sound card may be missing, or come and go. One at a time.
class AudioOutput
{
public:
    enum class Device
    {
        Speakers,
        Loopback, // Mixes into memory, in step with the frames.
        Silent,
    };
    explicit AudioOutput(Device kind = Device::Speakers);
    ~AudioOutput();
    AudioOutput(const AudioOutput&) = delete;

    std::unique_ptr<AudioSource> CreateSource(const QString& group);
    /// In decibels; -80 and below is silence.
    void SetGroupVolume(const QString& group, double decibels);
    double GroupVolume(const QString& group) const;
    bool IsAudible() const { return line != nullptr; }
    /// While the game is in the background.
    void SetSuspended(bool value);
    void SuspendWith(Event<bool>& paused)
    {
        pauses = paused.Subscribe([this](bool value) { SetSuspended(value); });
    }
    /// Opens the device anew; what plays goes on from its place.
    void Reconnect();

    static constexpr int LoopbackRate = 44100;
    /// What the loopback device has mixed since the last call: left and right in turn.
    std::vector<short> TakeHeard() { return std::exchange(heard, {}); }

private:
    friend class AudioSource;
    struct Line;
    using LinePointer = std::shared_ptr<Line>;
    /// Null where there is no device.
    static LinePointer Open(Device kind);
    void Connect();
    Task<> ConnectAsync();
    void Use(LinePointer opened);
    void Disconnect();
    void OnFrame(double realSeconds);
    unsigned BufferOf(const AudioClipPointer& clip);
    void DeleteUnusedBuffers();
    double GainOf(const QString& group) const;

    struct Buffer
    {
        std::weak_ptr<const AudioClip> clip;
        unsigned name;
    };
    Device kind;
    LinePointer line;
    bool isConnecting = false;
    bool suspended = false;
    bool lost = false;
    double sinceCheck = 0;
    double unrendered = 0; // samples, a fraction of one is left after each frame
    std::vector<short> heard;
    std::map<QString, double> groups;
    std::vector<AudioSource*> sources;
    std::unordered_map<const AudioClip*, Buffer> buffers;
    Subscription frames;
    Subscription pauses;
    CancellationSource life;
};
