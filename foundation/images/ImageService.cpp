/*
 * Keeps remote pictures on two levels: files in a folder for each category, and decoded sprites in
 * a map under a byte budget. GetSprite asks the map first, then a load of the same key under way,
 * then the file, whose bytes are read and decoded on workers before the sprite enters the map.
 * Work handed to a worker gets copies and never touches the maps, the byte sum or the use stamps.
 * Every insert may push out the sprites unused for longest, except those pinned or used in the
 * current frame.
 */
#include "foundation/images/ImageService.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/Background.h"
#include "engine/tasks/Combine.h"

#include <QBuffer>
#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QImageReader>
#include <QSaveFile>

#include <algorithm>
#include <stdexcept>

namespace {
constexpr int largestSide = 4096; // Beyond any screen: somebody wants to fill the memory.

bool IsReservedFilenameChar(QChar c)
{
    return c < QChar(0x20) || QStringLiteral("\"*/:<>?\\|").contains(c);
}

/// The error, or nothing when all was written.
QString Write(const QString& path, const QByteArray& bytes)
{
    // QSaveFile writes to a temporary file that takes the real name only at commit, so a failed
    // write leaves no half picture behind.
    QSaveFile file(path);
    if (file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size() && file.flush() && file.commit())
        return {};
    return file.errorString();
}

struct FileContent
{
    QByteArray bytes;
    QString error;
};
FileContent Read(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {{}, file.errorString()};
    return {file.readAll(), {}};
}

// Deletes files, the longest unread first, until the rest fits. With a limit of 100 and sizes 60,
// 50 and 30 from the oldest on, the sum of 140 drops to 80 after the first, and the other two
// stay.
void Sweep(const QString& root, qint64 limit)
{
    struct Kept
    {
        QString path;
        qint64 size;
        QDateTime read;
    };
    std::vector<Kept> files;
    qint64 sum = 0;
    for (QDirIterator i(root, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); i.hasNext();)
    {
        i.next();
        const QFileInfo info = i.fileInfo();
        files.push_back({info.filePath(), info.size(), info.lastRead()});
        sum += info.size();
    }
    std::ranges::sort(files, {}, &Kept::read);
    for (const Kept& file : files)
    {
        if (sum <= limit)
            return;
        sum -= file.size;
        QFile::remove(file.path);
    }
}
}

// Tries once a frame until a slot is free. False means that the token fired; a token that fires
// during the wait is noticed when that wait ends.
Task<bool> TextureDecodeQueue::WaitForSlotAsync(CancellationToken token)
{
    while (!token.IsCancelled())
    {
        if (TryTakeSlot())
            co_return true;
        co_await FrameLoop::Current().NextFrame(life.Token());
    }
    co_return false;
}

bool TextureDecodeQueue::TryTakeSlot()
{
    const qint64 frame = FrameLoop::Current().FrameCount();
    // The first call in a new frame starts the count again. If decodesPerFrame were 2, a third
    // call in the same frame would get false.
    if (std::exchange(frameStamp, frame) != frame)
        decodedThisFrame = 0;
    if (decodedThisFrame == decodesPerFrame)
        return false;
    ++decodedThisFrame;
    return true;
}

ImageService::ImageService(const QString& dataFolder) : root(QDir(dataFolder).filePath(QStringLiteral("imagecache"))) {}

// The wait ends with the service, but work already begun may outlive it. So a lambda passed in
// must own what it uses and must not capture `this`.
template <class Work>
auto ImageService::OnWorker(Work work) const -> Task<std::invoke_result_t<Work>>
{
    return UntilCancelled(RunInBackground(std::move(work)), life.Token());
}

Task<> ImageService::SaveBytesToDeviceAsync(QByteArray bytes, QString link, QString category)
{
    if (bytes.isEmpty() || link.isEmpty())
    {
        EngineLog::Error(QStringLiteral("SaveBytesToDevice: Invalid image bytes or filename."));
        co_return;
    }
    // The capture is evaluated before the worker starts, so GetFilePath makes the folder and
    // changes ensuredDirectories on the caller's side.
    const Task<QString> writing = OnWorker([path = GetFilePath(link, category), bytes] { return Write(path, bytes); });
    const QString error = co_await writing;
    if (!error.isEmpty())
        EngineLog::Error(QStringLiteral("Failed to save image: ") + error);
}

Task<bool> ImageService::ExistsOnDeviceAsync(QString link, QString category)
{
    return OnWorker([path = ResolveFilePath(link, category)] { return QFileInfo(path).isFile(); });
}

// Lists the folder once instead of asking for each link, and compares cleaned names, as files are
// stored under those. A folder that does not exist lists nothing, so every link counts as missing.
Task<QStringList> ImageService::GetMissingUrlsAsync(QString category, QStringList links)
{
    const Task<QSet<QString>> listing = OnWorker([folder = GetCategoryDirectory(category)] {
        const QStringList names = QDir(folder).entryList(QDir::Files | QDir::Hidden);
        return QSet<QString>(names.begin(), names.end());
    });
    const QSet<QString> present = co_await listing;
    links.removeIf([&present](const QString& link) { return present.contains(SanitizeFilename(link)); });
    co_return links;
}

Task<> ImageService::EvictCategoryAsync(QString category)
{
    const QString folder = GetCategoryDirectory(category);
    if (QFileInfo::exists(folder))
    {
        const Task<bool> deletion = OnWorker([folder] { return QDir(folder).removeRecursively(); });
        const bool isDeleted = co_await deletion;
        // Thrown before the memory is touched, so a failed deletion leaves the sprites in the map.
        if (!isDeleted)
            throw std::runtime_error("the pictures of " + category.toStdString() + " cannot be deleted");
    }
    // Otherwise GetFilePath would take the deleted folder for present and the next save would
    // fail.
    ensuredDirectories.remove(folder);
    // The map is sorted, so a category's keys lie side by side. The slash keeps "logos" from
    // taking the keys of "logosLarge" too.
    const QString prefix = category + '/';
    for (auto entry = entries.lower_bound(prefix); entry != entries.end() && entry->first.startsWith(prefix);)
        entry = Remove(entry);
}

Task<> ImageService::SweepIfOverCapAsync()
{
    return OnWorker([root = root] { Sweep(root, MaxCacheBytes); });
}

// A null picture means no file, a failed read or decode, or a token that fired during the load. A
// sprite already in memory is returned whatever the token says.
Task<QImage> ImageService::GetSprite(QString link, QString category, CancellationToken token)
{
    const QString key = CacheKey(link, category);
    if (const auto known = TryTouch(key))
        co_return known->Sprite;
    auto loading = inFlightByKey.find(key);
    if (loading == inFlightByKey.end())
    {
        const QString path = ResolveFilePath(link, category);
        if (!QFileInfo(path).isFile())
            co_return QImage();
        // Several may wait for the same file, so it is read whatever becomes of this caller.
        loading = inFlightByKey.emplace(key, LoadFromDeviceAsync(key, path)).first;
    }
    // Copied out of the map, because LoadFromDeviceAsync erases that entry before the wait is
    // over.
    const Task<QImage> load = loading->second;
    const QImage sprite = co_await load;
    co_return token.IsCancelled() ? QImage() : sprite;
}

Task<QImage> ImageService::LoadFromDeviceAsync(QString key, QString path)
{
    const Task<FileContent> reading = OnWorker([path] { return Read(path); });
    const FileContent content = co_await reading;
    if (!content.error.isEmpty())
        EngineLog::Error(QStringLiteral("Error reading texture file: ") + content.error);
    const QImage sprite = co_await CreateTexture(content.bytes, {});
    // Erased after a failure too, so that a later call can try the file again. A read error
    // arrives here as a null sprite, since it leaves no bytes to decode.
    inFlightByKey.erase(key);
    if (!sprite.isNull())
        Insert(key, sprite);
    co_return sprite;
}

Task<QImage> ImageService::CreateAndCacheSpriteAsync(QByteArray bytes, QString link, QString category,
                                                     CancellationToken token)
{
    const QString key = CacheKey(link, category);
    if (const auto known = TryTouch(key))
        co_return known->Sprite;
    const QImage sprite = co_await CreateTexture(bytes, token);
    if (sprite.isNull())
        co_return sprite;
    if (const auto known = TryTouch(key))
        co_return known->Sprite; // Another load was quicker.
    Insert(key, sprite);
    co_return sprite;
}

// Empty bytes cost no slot. The token can only end the wait for a slot; once decoding has begun,
// its result is returned even if the token fires.
Task<QImage> ImageService::CreateTexture(QByteArray bytes, CancellationToken token)
{
    if (bytes.isEmpty())
        co_return QImage();
    const bool hasSlot = co_await decodeQueue.WaitForSlotAsync(token);
    if (!hasSlot)
        co_return QImage();
    const Task<QImage> decoding = OnWorker([bytes] { return Decode(bytes); });
    co_return co_await decoding;
}

QImage ImageService::Decode(const QByteArray& bytes)
{
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer);
    reader.setDecideFormatFromContent(true);
    // The size comes from the header, so an oversized picture is refused before its pixels take up
    // memory: 4096 by 4096 passes, 4097 by 10 does not.
    const QSize size = reader.size();
    if ((reader.format() != "png" && reader.format() != "jpeg") || size.isEmpty() ||
        std::max(size.width(), size.height()) > largestSide)
        return {};
    // A broken picture reads as null and stays null through the conversion.
    return reader.read().convertToFormat(QImage::Format_ARGB32_Premultiplied); // What the window draws from.
}

// Counts as a use, and enters a holder only once however often it pins.
SpriteCacheEntryPointer ImageService::TryPin(const QString& link, const QString& category, ImageElement* holder)
{
    const SpriteCacheEntryPointer entry = holder ? TryTouch(CacheKey(link, category)) : nullptr;
    if (entry && !entry->Holders.contains(holder))
        entry->Holders.append(holder);
    return entry;
}

void ImageService::Unpin(const SpriteCacheEntryPointer& entry, ImageElement* holder)
{
    if (entry && holder)
        entry->Holders.removeAll(holder);
}

// A holder counts only while its image still shows this very sprite; copies of a QImage share the
// cache key. Holders that are null or show something else are dropped on the way, so asking also
// tidies the list.
bool ImageService::IsPinned(SpriteCacheEntry& entry)
{
    while (!entry.Holders.isEmpty())
    {
        const ImageElement* holder = entry.Holders.back();
        if (holder && holder->Image().cacheKey() == entry.Sprite.cacheKey())
            return true;
        entry.Holders.removeLast();
    }
    return false;
}

void ImageService::Insert(const QString& key, const QImage& sprite)
{
    // Replacing goes through Remove so that the old bytes leave the sum before the new ones are
    // added.
    if (const auto former = entries.find(key); former != entries.end())
        Remove(former);
    const auto entry = std::make_shared<SpriteCacheEntry>(sprite);
    // Must come before the eviction below: the stamp of this frame keeps the new sprite from being
    // thrown out by its own insert.
    Touch(*entry);
    totalBytes += entry->Bytes;
    entries.emplace(key, entry);
    EvictIfOverBudget();
}

SpriteCacheEntryPointer ImageService::TryTouch(const QString& key)
{
    const auto found = entries.find(key);
    if (found == entries.end())
        return nullptr;
    Touch(*found->second);
    return found->second;
}

// The sequence orders uses even within one frame; the frame number protects what was used just
// now.
void ImageService::Touch(SpriteCacheEntry& entry)
{
    entry.LastUsedSequence = ++accessSequence;
    entry.LastUsedFrame = FrameLoop::Current().FrameCount();
}

ImageService::Entries::iterator ImageService::Remove(Entries::iterator entry)
{
    totalBytes -= entry->second->Bytes;
    return entries.erase(entry); // Whoever still shows the picture keeps it for itself.
}

// The sum may stay above the budget when what is left is pinned or was used in this frame.
void ImageService::EvictIfOverBudget()
{
    if (totalBytes <= MaxMemoryBytes)
        return;
    const qint64 frame = FrameLoop::Current().FrameCount();
    // These iterators are kept while others are erased, so Entries must be a container whose erase
    // leaves the rest valid.
    std::vector<Entries::iterator> candidates;
    for (auto entry = entries.begin(); entry != entries.end(); ++entry)
        if (entry->second->LastUsedFrame != frame && !IsPinned(*entry->second))
            candidates.push_back(entry);
    std::ranges::sort(candidates, {}, [](const auto& entry) { return entry->second->LastUsedSequence; });
    for (const auto& entry : candidates)
    {
        if (totalBytes <= MaxMemoryBytes)
            return;
        Remove(entry);
    }
}

// Swaps characters one for one, so "a/b?c=1" becomes "a_b_c=1" and can never name a subfolder.
QString ImageService::SanitizeFilename(const QString& text)
{
    QString name = text;
    for (QChar& c : name)
        if (IsReservedFilenameChar(c))
            c = '_';
    return name;
}

QString ImageService::CacheKey(const QString& link, const QString& category)
{
    return category + '/' + SanitizeFilename(link);
}

QString ImageService::GetCategoryDirectory(const QString& category) const
{
    // A category may come from the server: it must not lead anywhere else.
    const QString name = SanitizeFilename(category);
    // Dots are not reserved characters, so "." and ".." come through the cleaning unchanged and
    // need this check.
    const bool isFolderName = !name.isEmpty() && name != QStringLiteral(".") && name != QStringLiteral("..");
    return root + '/' + (isFolderName ? name : QString::fromLatin1(UncategorizedFolder));
}

QString ImageService::ResolveFilePath(const QString& link, const QString& category) const
{
    return GetCategoryDirectory(category) + '/' + SanitizeFilename(link);
}

// For writing only: it makes the folder on first use and remembers it, while ResolveFilePath
// leaves the disk alone.
QString ImageService::GetFilePath(const QString& link, const QString& category)
{
    const QString folder = GetCategoryDirectory(category);
    if (!ensuredDirectories.contains(folder))
    {
        ensuredDirectories.insert(folder);
        QDir().mkpath(folder);
    }
    return ResolveFilePath(link, category);
}
