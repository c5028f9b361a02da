#include "engine/audio/AudioClip.h"

#include "engine/log/EngineLog.h"

#include <QFile>

#include <sndfile.h>

AudioClipPointer AudioClip::Load(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
    {
        EngineLog::Error("[AudioClip] Cannot open " + path + ": " + file.errorString());
        return nullptr;
    }
    // Resources have no place on the disk, so the decoder reads through Qt.
    SF_VIRTUAL_IO io{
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
    SNDFILE* sound = sf_open_virtual(&io, SFM_READ, &info, &file);
    if (!sound)
    {
        EngineLog::Error("[AudioClip] Cannot decode " + path + ": " + QString::fromUtf8(sf_strerror(nullptr)));
        return nullptr;
    }
    auto clip = std::make_shared<AudioClip>();
    clip->name = path.section('/', -1).section('.', 0, 0);
    clip->channels = info.channels;
    clip->rate = info.samplerate;
    clip->samples.resize(std::size_t(info.frames * info.channels));
    const sf_count_t read = sf_readf_short(sound, clip->samples.data(), info.frames);
    clip->samples.resize(std::size_t(read * info.channels));
    sf_close(sound);
    return clip->samples.empty() ? nullptr : clip;
}
