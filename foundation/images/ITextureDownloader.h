#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/tasks/Task.h"

/// The lower, the more urgent.
enum class DownloadPriority
{
    Interactive = 0, // somebody looks at it
    Preload = 1,
    Trickle = 2,
};

/// A decoded picture in memory; the image cache knows what it holds.
struct SpriteCacheEntry;
using SpriteCacheEntryPointer = std::shared_ptr<SpriteCacheEntry>;

/// Fetches remote pictures, by any road: memory, disk or network.
class ITextureDownloader
{
public:
    virtual ~ITextureDownloader() = default;

    /// True when the image shows the picture now. A picture that is in memory appears within the call. The indicator is
    /// active while something is downloaded; it may be null.
    virtual Task<bool> DownloadTextureAsync(QString link, QString category, QPointer<ImageElement> image,
                                            QPointer<VisualElement> indicator, DownloadPriority priority,
                                            CancellationToken token) = 0;
    /// Keeps a picture in memory while the image shows it. Null when it is not there.
    virtual SpriteCacheEntryPointer TryPin(const QString& link, const QString& category, ImageElement* holder) = 0;
    virtual void Unpin(const SpriteCacheEntryPointer& entry, ImageElement* holder) = 0;
};
