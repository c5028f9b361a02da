#pragma once

#include "foundation/images/ITextureDownloader.h"

#include <QImage>
#include <QSet>
#include <QStringList>

#include <map>
#include <memory>

/// One picture in memory.
struct SpriteCacheEntry
{
    explicit SpriteCacheEntry(QImage sprite)
        : Sprite(std::move(sprite)), Bytes(qint64(Sprite.width()) * Sprite.height() * 4)
    {
    }

    const QImage Sprite;
    const qint64 Bytes;
    qint64 LastUsedSequence = 0;
    qint64 LastUsedFrame = 0;
    QList<QPointer<ImageElement>> Holders; // what pinned it; only those that still show it count
};

/// Spreads the decoding of a full screen over its frames.
class TextureDecodeQueue
{
public:
    static constexpr int DEFAULT_DECODES_PER_FRAME = 2;

    explicit TextureDecodeQueue(int decodesPerFrame = DEFAULT_DECODES_PER_FRAME)
        : decodesPerFrame(std::max(decodesPerFrame, 1))
    {
    }
    ~TextureDecodeQueue() { life.Cancel(); }
    /// False when the token fired.
    Task<bool> WaitForSlotAsync(CancellationToken token);
    bool TryTakeSlot();

private:
    int decodesPerFrame;
    qint64 frameStamp = -1;
    int decodedThisFrame = 0;
    CancellationSource life;
};

/// The game's remote pictures, as files by category and, of those lately seen, decoded in memory. It knows no network:
/// the downloader fills it. A picture is known by its whole link, so a new revision takes the deletion of its category.
/// For the main thread; files are read, written and decoded on others.
class ImageService
{
public:
    static constexpr const char* UncategorizedFolder = "_uncategorized";
    static constexpr qint64 MaxCacheBytes = 300 * 1024 * 1024;
    static constexpr qint64 MaxMemoryBytes = 96 * 1024 * 1024;

    /// `dataFolder`: where the game keeps its files.
    explicit ImageService(const QString& dataFolder);
    ~ImageService() { life.Cancel(); }

    // Files.
    Task<> SaveBytesToDeviceAsync(QByteArray bytes, QString link, QString category);
    Task<bool> ExistsOnDeviceAsync(QString link, QString category);
    /// Those without a file, in their order. One look at the folder serves them all.
    Task<QStringList> GetMissingUrlsAsync(QString category, QStringList links);
    /// Also from memory. No category means the pictures that were saved without one.
    Task<> EvictCategoryAsync(QString category);
    /// Above 300 MiB the files go that were not read for the longest time.
    Task<> SweepIfOverCapAsync();

    // Memory. A null image stands for none.
    Task<QImage> GetSprite(QString link, QString category, CancellationToken token);
    Task<QImage> CreateAndCacheSpriteAsync(QByteArray bytes, QString link, QString category, CancellationToken token);
    SpriteCacheEntryPointer TryPin(const QString& link, const QString& category, ImageElement* holder);
    static void Unpin(const SpriteCacheEntryPointer& entry, ImageElement* holder);
    static bool IsPinned(SpriteCacheEntry& entry);
    void Insert(const QString& key, const QImage& sprite);
    qint64 MemoryBytes() const { return totalBytes; }

    /// A PNG or JPEG no larger than any screen; null for anything else. For worker threads.
    static QImage Decode(const QByteArray& bytes);
    static QString SanitizeFilename(const QString& text);
    static QString CacheKey(const QString& link, const QString& category);
    /// The link itself with what no file name may have as "_", in a folder of its category.
    QString ResolveFilePath(const QString& link, const QString& category) const;

private:
    using Entries = std::map<QString, SpriteCacheEntryPointer>;

    /// On another thread; its caller is cancelled when this dies.
    template <class Work>
    auto OnWorker(Work work) const -> Task<std::invoke_result_t<Work>>;
    QString GetCategoryDirectory(const QString& category) const;
    QString GetFilePath(const QString& link, const QString& category);
    Task<QImage> LoadFromDeviceAsync(QString key, QString path);
    Task<QImage> CreateTexture(QByteArray bytes, CancellationToken token);
    SpriteCacheEntryPointer TryTouch(const QString& key);
    void Touch(SpriteCacheEntry& entry);
    Entries::iterator Remove(Entries::iterator entry);
    void EvictIfOverBudget();

    QString root;
    QSet<QString> ensuredDirectories;
    Entries entries;
    std::map<QString, Task<QImage>> inFlightByKey;
    TextureDecodeQueue decodeQueue;
    qint64 totalBytes = 0;
    qint64 accessSequence = 0;
    CancellationSource life;
};
