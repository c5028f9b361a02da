#pragma once

#include "foundation/images/ITextureDownloader.h"

#include <map>

/// What screens do with remote pictures.
class TextureDownloaderExtensions
{
public:
    /// The one downloader of the run, while there is one. Without it every picture has its fallback.
    static inline ITextureDownloader* Shared = nullptr;

    /// The image is off while it loads. Afterwards it shows the picture, else the fallback, else nothing. A fired token
    /// leaves it off.
    static Task<> DownloadTextureAsync(QPointer<ImageElement> image, QString link, QString category, QString fallback,
                                       QPointer<VisualElement> indicator, DownloadPriority priority,
                                       CancellationToken token);
    static void ApplyFallback(ImageElement* image, const QString& fallback);
};

/// Loads the pictures of one image, the newest only, and keeps in memory what it shows. `fallback` is a resource, or
/// empty. A new load replaces the one before; its owner's end cancels it.
class ImageLoadHandle
{
public:
    ImageLoadHandle() = default;
    ~ImageLoadHandle() { Cancel(); }

    Task<> Load(QPointer<ImageElement> image, QString link, QString category, QString fallback,
                DownloadPriority priority = DownloadPriority::Interactive);
    /// For pages that are made ahead: until somebody looks, the picture takes up no memory.
    Task<> LoadWhenSeen(QPointer<ImageElement> image, QString link, QString category, QString fallback);
    void Cancel();
    void Unpin();

private:
    CancellationSource cts;
    SpriteCacheEntryPointer pinnedEntry;
    QPointer<ImageElement> pinnedImage;
};

/// One handle for each image, for screens that fill several.
class ImageLoadHandleSet
{
public:
    Task<> Load(ImageElement* image, QString link, QString category, QString fallback,
                DownloadPriority priority = DownloadPriority::Interactive);
    void Cancel(ImageElement* image);
    void CancelAll();

private:
    std::map<ImageElement*, ImageLoadHandle> handles;
};
