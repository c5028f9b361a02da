/*
 * Decodes sound files with libsndfile, which reads them through QFile. Load() opens a file and
 * decodes a clip up to longestWhole into memory at once; a longer one keeps its file open, and
 * Read() decodes each piece on demand. Positions and counts are in samples over all channels, so
 * they should be whole multiples of the channel count.
 */
#include "engine/audio/AudioClip.h"

#include "engine/log/EngineLog.h"

#include <sndfile.h>

std::unique_ptr<AudioFile> AudioFile::Open(const QString& path)
{
    std::unique_ptr<AudioFile> opened(new AudioFile(path));
    if (!opened->file.open(QIODevice::ReadOnly))
    {
        EngineLog::Error("[AudioFile] Cannot open " + path + ": " + opened->file.errorString());
        return nullptr;
    }
    // Resources have no place on the disk, so the decoder reads through Qt.
    static SF_VIRTUAL_IO io{
        [](void* user) { return sf_count_t(static_cast<QFile*>(user)->size()); },
        [](sf_count_t offset, int whence, void* user) {
            auto* source = static_cast<QFile*>(user);
            const qint64 base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source->pos() : source->size();
            source->seek(base + offset);
            return sf_count_t(source->pos());
        },
        [](void* to, sf_count_t count, void* user) {
            return sf_count_t(static_cast<QFile*>(user)->read(static_cast<char*>(to), count));
        },
        nullptr,
        [](void* user) { return sf_count_t(static_cast<QFile*>(user)->pos()); },
    };
    SF_INFO info{};
    // The decoder keeps this pointer to the QFile, which stays valid because the AudioFile lives
    // on the heap and does not move with its unique_ptr.
    opened->sound = sf_open_virtual(&io, SFM_READ, &info, &opened->file);
    if (!opened->sound || info.frames <= 0)
    {
        EngineLog::Error("[AudioFile] Cannot decode " + path + ": " + QString::fromUtf8(sf_strerror(opened->sound)));
        return nullptr;
    }
    opened->channels = info.channels;
    opened->rate = info.samplerate;
    // 1000 stereo frames count as 2000 samples.
    opened->count = std::size_t(info.frames * info.channels);
    return opened;
}

AudioFile::~AudioFile()
{
    // Null when opening failed. The body runs before the members are destroyed, so the decoder
    // closes while its QFile still exists.
    if (sound)
        sf_close(sound);
}

std::vector<short> AudioFile::Read(std::size_t from, std::size_t wanted)
{
    std::vector<short> samples(wanted);
    // Reading on from where the last call ended needs no seek. Seeking is by frame: sample 2000 in
    // stereo is frame 1000.
    if (from != place)
        sf_seek(sound, sf_count_t(from) / channels, SEEK_SET);
    // Advances only by what was really decoded. Past the end the rest of the buffer stays zero,
    // which is silence.
    place = from + std::size_t(sf_readf_short(sound, samples.data(), sf_count_t(wanted) / channels) * channels);
    return samples;
}

std::vector<short> AudioClip::Read(std::size_t from, std::size_t count) const
{
    if (file)
        return file->Read(from, count);
    return {samples.begin() + std::ptrdiff_t(from), samples.begin() + std::ptrdiff_t(from + count)};
}

AudioClipPointer AudioClip::Load(const QString& path)
{
    auto clip = std::make_shared<AudioClip>();
    clip->file = AudioFile::Open(path);
    if (!clip->file)
        return nullptr;
    clip->name = path.section('/', -1).section('.', 0, 0);
    clip->channels = clip->file->Channels();
    clip->rate = clip->file->Rate();
    if (clip->Length() <= longestWhole)
    {
        clip->samples = clip->file->Read(0, clip->Count());
        // Closes the file; from here on Read() copies out of samples instead.
        clip->file.reset();
    }
    return clip;
}
