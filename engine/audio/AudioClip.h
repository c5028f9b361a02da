#pragma once

#include <QFile>

#include <memory>
#include <vector>

struct sf_private_tag;

/// A sound file, decoded from any place on.
class AudioFile
{
public:
    /// A file or a resource; null, with a line in the log, when it cannot be read.
    static std::unique_ptr<AudioFile> Open(const QString& path);
    ~AudioFile();
    AudioFile(const AudioFile&) = delete;

    int Channels() const { return channels; }
    int Rate() const { return rate; }
    std::size_t Count() const { return count; }
    /// Always as many as asked for: what is damaged is silent.
    std::vector<short> Read(std::size_t from, std::size_t wanted);

private:
    explicit AudioFile(const QString& path) : file(path) {}

    QFile file;
    sf_private_tag* sound = nullptr;
    int channels = 0;
    int rate = 0;
    std::size_t count = 0; // samples of all channels
    std::size_t place = 0;
};

/// A sound to play. A short one is decoded whole. Cheers and music would fill a phone's memory, so they are decoded
/// while they play.
struct AudioClip
{
    static constexpr double longestWhole = 3; // seconds

    QString name;
    std::vector<short> samples; // of all channels in turn
    std::unique_ptr<AudioFile> file;
    int channels = 1;
    int rate = 44100;

    std::size_t Count() const { return file ? file->Count() : samples.size(); }
    double Length() const { return double(Count()) / channels / rate; }
    std::vector<short> Read(std::size_t from, std::size_t count) const;

    /// From a file or a resource; null, with a line in the log, when it cannot be read.
    static std::shared_ptr<const AudioClip> Load(const QString& path);
};
using AudioClipPointer = std::shared_ptr<const AudioClip>;
