#pragma once

#include "engine/http/IHttp.h"
#include "engine/tasks/CompletionSource.h"
#include "foundation/images/ImageService.h"

#include <array>
#include <list>
#include <unordered_map>

/// Fetches remote pictures into the image cache: five at a time, each link once however many want it, the most urgent
/// first. A link that failed is left alone for a minute. Cancelling never stops a running transfer; its picture is then
/// dropped. The latest made is the one that screens load through. For the main thread.
class TextureDownloader : public ITextureDownloader
{
public:
    static constexpr int MaxConcurrentDownloads = 5;
    static constexpr double RequestTimeoutSeconds = 15;
    static constexpr double FailureCooldownSeconds = 60;

    /// `dataFolder`: where the game keeps its files.
    TextureDownloader(IHttp& http, const QString& dataFolder);
    ~TextureDownloader() override;

    ImageService Images;

    Task<bool> DownloadTextureAsync(QString link, QString category, QPointer<ImageElement> image,
                                    QPointer<VisualElement> indicator, DownloadPriority priority,
                                    CancellationToken token) override;
    SpriteCacheEntryPointer TryPin(const QString& link, const QString& category, ImageElement* holder) override
    {
        return Images.TryPin(link, category, holder);
    }
    void Unpin(const SpriteCacheEntryPointer& entry, ImageElement* holder) override
    {
        ImageService::Unpin(entry, holder);
    }

    /// True when the picture is decoded in memory.
    Task<bool> WarmSpriteAsync(QString link, QString category, DownloadPriority priority, CancellationToken token);
    /// True when the picture is on disk; nothing is decoded for memory.
    Task<bool> EnsureCachedAsync(QString link, QString category, DownloadPriority priority, CancellationToken token);
    /// From memory, disk or network; null when there is none.
    Task<QImage> GetOrFetchSpriteAsync(QString link, QString category, DownloadPriority priority,
                                       QPointer<VisualElement> indicator, CancellationToken token);

private:
    /// What a download came to: its bytes, none when it failed, and nothing at all when its owner gave it up.
    using Landing = std::optional<QByteArray>;
    struct SlotWaiter
    {
        QString Url;
        CompletionSource<> Turn;
    };
    using Waiters = std::list<SlotWaiter>;
    struct PendingSlot
    {
        Waiters::iterator Node;
        DownloadPriority Priority;
    };

    Task<QByteArray> DownloadBytesAsync(QString link, QString category, DownloadPriority priority,
                                        QPointer<VisualElement> indicator, CancellationToken token);
    Task<QByteArray> DownloadAndSaveAsync(QString link, QString category, DownloadPriority priority,
                                          QPointer<VisualElement> indicator, CancellationToken token);
    /// Empty when it failed or nobody wants it any more.
    Task<QByteArray> FetchAsync(QString link, QString category, CancellationToken token);
    bool IsCoolingDown(const QString& link);
    void MarkFailed(const QString& link);

    Task<> AcquireSlotAsync(const QString& link, DownloadPriority priority);
    void EscalateIfWaiting(const QString& link, DownloadPriority priority);
    void ReleaseSlot();

    IHttp& http;
    std::array<Waiters, 3> waiters; // by priority
    std::unordered_map<QString, PendingSlot> pendingSlotByUrl;
    int activeSlots = 0;
    std::unordered_map<QString, std::shared_ptr<CompletionSource<Landing>>> inFlightByUrl;
    std::unordered_map<QString, double> retryAtByUrl;
    CancellationSource life;
};
