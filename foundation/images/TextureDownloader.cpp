/*
 * Brings a picture to its caller from memory, disk or network, tried in that order.
 * GetOrFetchSpriteAsync asks Images first, then DownloadBytesAsync, where later callers join a
 * running download of the same link; DownloadAndSaveAsync holds a slot while FetchAsync sends the
 * request, checks the reply and saves it. The maps and the slot count have no lock and rely on one
 * thread. The download steps keep a copy of the token of life across their waits, to learn whether
 * the object still exists before they touch its members.
 */
#include "foundation/images/TextureDownloader.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/tasks/Background.h"
#include "engine/tasks/Combine.h"
#include "foundation/images/ImageLoadHandle.h"

namespace {
/// For the log. A cancellation is no failure and goes on.
QString Reason(const std::exception_ptr& error)
{
    // Only throwing it again reveals the type behind an exception_ptr. A Cancelled leaves the
    // caller too, before its warning is written.
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Cancelled&)
    {
        throw;
    }
    catch (...)
    {
        return Describe(error);
    }
}

bool IsWebLink(const QString& link)
{
    // QUrl gives the scheme in lower case, so HTTPS passes too; a link without a scheme yields an
    // empty one and fails.
    const QString scheme = QUrl(link).scheme();
    return scheme == QStringLiteral("https") || scheme == QStringLiteral("http");
}
}

TextureDownloader::TextureDownloader(IHttp& http, const QString& dataFolder) : Images(dataFolder), http(http)
{
    TextureDownloaderExtensions::Shared = this;
}

TextureDownloader::~TextureDownloader()
{
    // A newer downloader may have taken this place and must keep it when an older one goes.
    if (TextureDownloaderExtensions::Shared == this)
        TextureDownloaderExtensions::Shared = nullptr;
    life.Cancel();
}

Task<bool> TextureDownloader::DownloadTextureAsync(QString link, QString category, QPointer<ImageElement> image,
                                                   QPointer<VisualElement> indicator, DownloadPriority priority,
                                                   CancellationToken token)
{
    const QImage sprite = co_await GetOrFetchSpriteAsync(link, category, priority, indicator, token);
    // During the wait the caller may have given up, or the element been destroyed, which empties
    // the QPointer.
    if (token.IsCancelled() || sprite.isNull() || !image)
        co_return false;
    image->SetImage(sprite);
    co_return true;
}

Task<bool> TextureDownloader::WarmSpriteAsync(QString link, QString category, DownloadPriority priority,
                                              CancellationToken token)
{
    const QImage sprite = co_await GetOrFetchSpriteAsync(link, category, priority, {}, token);
    co_return !sprite.isNull();
}

Task<bool> TextureDownloader::EnsureCachedAsync(QString link, QString category, DownloadPriority priority,
                                                CancellationToken token)
{
    if (link.isEmpty())
        co_return false;
    std::exception_ptr error;
    try
    {
        const bool isThere = co_await Images.ExistsOnDeviceAsync(link, category);
        if (isThere || token.IsCancelled())
            co_return isThere;
        const QByteArray bytes = co_await DownloadBytesAsync(link, category, priority, {}, token);
        co_return !bytes.isEmpty();
    }
    catch (...)
    {
        error = std::current_exception();
    }
    EngineLog::Warning(QStringLiteral("Image prefetch failed for %1: %2").arg(link, Reason(error)));
    co_return false;
}

Task<QImage> TextureDownloader::GetOrFetchSpriteAsync(QString link, QString category, DownloadPriority priority,
                                                      QPointer<VisualElement> indicator, CancellationToken token)
{
    std::exception_ptr error;
    try
    {
        const QImage sprite = co_await Images.GetSprite(link, category, token);
        if (token.IsCancelled())
            co_return QImage();
        if (!sprite.isNull())
            co_return sprite;
        const QByteArray bytes = co_await DownloadBytesAsync(link, category, priority, indicator, token);
        if (bytes.isEmpty() || token.IsCancelled())
            co_return QImage();
        co_return co_await Images.CreateAndCacheSpriteAsync(bytes, link, category, token);
    }
    catch (...)
    {
        error = std::current_exception();
    }
    EngineLog::Warning(QStringLiteral("Image load failed for %1: %2").arg(link, Reason(error)));
    co_return QImage();
}

Task<QByteArray> TextureDownloader::DownloadBytesAsync(QString link, QString category, DownloadPriority priority,
                                                       QPointer<VisualElement> indicator, CancellationToken token)
{
    if (IsCoolingDown(link))
        co_return QByteArray();
    const CancellationToken closed = life.Token();
    // Whoever finds the link here joins. Whoever does not becomes the owner and enters it before
    // the first await, so there is one owner per link at a time.
    if (const auto running = inFlightByUrl.find(link); running != inFlightByUrl.end())
    {
        const Task<Landing> download = running->second->Task();
        EscalateIfWaiting(link, priority);
        const Landing landed = co_await download;
        closed.ThrowIfCancelled(); // The picture came, and the game ended before the next frame.
        // Empty bytes mean a failure, which the joiner takes as its own answer. No value means
        // that the owner was cancelled: a joiner that still wants the picture starts over, and the
        // first to do so becomes the new owner.
        if (landed || token.IsCancelled())
            co_return landed.value_or(QByteArray());
        co_return co_await DownloadBytesAsync(link, category, priority, indicator, token);
    }
    const auto landing = std::make_shared<CompletionSource<Landing>>();
    inFlightByUrl.emplace(link, landing);
    QByteArray bytes;
    std::exception_ptr error;
    try
    {
        bytes = co_await DownloadAndSaveAsync(link, category, priority, indicator, token);
    }
    catch (...)
    {
        error = std::current_exception();
    }
    // The entry goes before the landing completes, or a joiner that starts over could find the
    // finished landing and get no value from it again.
    if (!closed.IsCancelled())
        inFlightByUrl.erase(link);
    // Who joined gets no error, just no picture.
    landing->TryComplete(bytes.isEmpty() && token.IsCancelled() ? Landing() : Landing(bytes));
    // Thrown only now, since the joiners would otherwise wait for a landing that never completes.
    if (error)
        std::rethrow_exception(error);
    co_return bytes;
}

Task<QByteArray> TextureDownloader::DownloadAndSaveAsync(QString link, QString category, DownloadPriority priority,
                                                         QPointer<VisualElement> indicator, CancellationToken token)
{
    if (indicator)
        indicator->SetActive(true);
    const CancellationToken closed = life.Token();
    co_await AcquireSlotAsync(link, priority);
    closed.ThrowIfCancelled(); // A slot became free, and the game ended before the next frame.
    QByteArray bytes;
    std::exception_ptr error;
    // An error is held back until the slot is returned and the indicator hidden; a slot not
    // returned would be lost to later downloads.
    try
    {
        bytes = co_await FetchAsync(link, category, token);
    }
    catch (...)
    {
        error = std::current_exception();
    }
    if (!closed.IsCancelled())
        ReleaseSlot();
    if (indicator)
        indicator->SetActive(false);
    if (error)
        std::rethrow_exception(error);
    co_return bytes;
}

Task<QByteArray> TextureDownloader::FetchAsync(QString link, QString category, CancellationToken token)
{
    const auto warn = [&link](const QString& why) {
        EngineLog::Warning(QStringLiteral("Error downloading image from %1: %2").arg(link, why));
    };
    if (!IsWebLink(link))
    {
        warn(QStringLiteral("not a web link"));
        co_return QByteArray();
    }
    HttpRequest request;
    request.url = QUrl(link);
    request.timeoutSeconds = RequestTimeoutSeconds;
    const CancellationToken closed = life.Token();
    // The request listens to life, not to the caller's token, so a caller that gives up does not
    // break off the transfer.
    const HttpReply reply = co_await http.SendAsync(request, closed);
    closed.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        warn(QStringLiteral("%1 %2").arg(reply.status).arg(reply.errorText));
        MarkFailed(link);
        co_return QByteArray();
    }
    // With the token fired, this empty result becomes a landing without value, and joiners fetch
    // the picture themselves.
    if (token.IsCancelled())
        co_return QByteArray();
    // Kept once, a broken file would stand in the way of the picture for ever.
    const Task<bool> look = UntilCancelled(
        RunInBackground([bytes = reply.body] { return !ImageService::Decode(bytes).isNull(); }), life.Token());
    const bool isPicture = co_await look;
    if (!isPicture)
    {
        warn(QStringLiteral("not a picture"));
        co_return QByteArray();
    }
    co_await Images.SaveBytesToDeviceAsync(reply.body, link, category);
    co_return reply.body;
}

bool TextureDownloader::IsCoolingDown(const QString& link)
{
    const auto retryAt = retryAtByUrl.find(link);
    if (retryAt == retryAtByUrl.end())
        return false;
    // A failure at second 100 sets 160: at 159 the link is refused, at 160 its entry is dropped
    // and it may be tried again.
    if (FrameLoop::Current().RealTime() < retryAt->second)
        return true;
    retryAtByUrl.erase(retryAt);
    return false;
}

void TextureDownloader::MarkFailed(const QString& link)
{
    retryAtByUrl[link] = FrameLoop::Current().RealTime() + FailureCooldownSeconds;
}

Task<> TextureDownloader::AcquireSlotAsync(const QString& link, DownloadPriority priority)
{
    if (activeSlots < MaxConcurrentDownloads)
    {
        ++activeSlots;
        return Done();
    }
    // The slots are all taken: the caller queues behind others of its priority, and the task ends
    // when ReleaseSlot reaches it.
    Waiters& list = waiters[std::size_t(priority)];
    const auto node = list.insert(list.end(), SlotWaiter{link, {}});
    pendingSlotByUrl.insert_or_assign(link, PendingSlot{node, priority});
    return node->Turn.Task();
}

void TextureDownloader::EscalateIfWaiting(const QString& link, DownloadPriority priority)
{
    const auto pending = pendingSlotByUrl.find(link);
    // Without an entry the download is not waiting. A lower number is more urgent, and a waiter is
    // only moved up.
    if (pending == pendingSlotByUrl.end() || priority >= pending->second.Priority)
        return;
    Waiters& better = waiters[std::size_t(priority)];
    // splice moves the node itself, so the stored iterator stays valid. The old priority names the
    // source list and may change only afterwards.
    better.splice(better.end(), waiters[std::size_t(pending->second.Priority)], pending->second.Node);
    pending->second.Priority = priority;
}

void TextureDownloader::ReleaseSlot()
{
    for (Waiters& list : waiters)
    {
        if (list.empty())
            continue;
        // Moved out first, because pop_front destroys the node while its Turn is still to be
        // completed.
        SlotWaiter next = std::move(list.front());
        list.pop_front();
        pendingSlotByUrl.erase(next.Url);
        next.Turn.TryComplete(); // The slot passes straight on.
        return;
    }
    // Reached only when nobody waits. A handover leaves the count alone: five active and two
    // waiting become five active and one waiting.
    --activeSlots;
}
