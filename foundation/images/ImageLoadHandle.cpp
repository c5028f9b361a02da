/*
 * Puts remote pictures into images and pins what they show. A load runs from the handle through
 * the shared downloader to the image, and at its end the handle asks for the pin; Cancel fires the
 * token and gives the pin back. Each new load of a handle cancels the one before, so after every
 * wait the token is asked before anything else is touched.
 */
#include "foundation/images/ImageLoadHandle.h"

#include "engine/tasks/CompletionSource.h"

void TextureDownloaderExtensions::ApplyFallback(ImageElement* image, const QString& fallback)
{
    if (!fallback.isEmpty())
        image->SetSource(fallback);
    image->SetActive(!fallback.isEmpty());
}

Task<> TextureDownloaderExtensions::DownloadTextureAsync(QPointer<ImageElement> image, QString link, QString category,
                                                         QString fallback, QPointer<VisualElement> indicator,
                                                         DownloadPriority priority, CancellationToken token)
{
    bool isLoaded = false;
    if (!link.isEmpty() && Shared)
    {
        image->SetActive(false); // Nobody should see the last card's face.
        isLoaded = co_await Shared->DownloadTextureAsync(link, category, image, indicator, priority, token);
    }
    // The image may have died during the wait, which its QPointer shows as null.
    if (token.IsCancelled() || !image)
        co_return;
    if (isLoaded)
        image->SetActive(true);
    else
        ApplyFallback(image, fallback);
}

Task<> ImageLoadHandle::Load(QPointer<ImageElement> image, QString link, QString category, QString fallback,
                             DownloadPriority priority)
{
    Cancel();
    // A fired source stays fired, so the new load needs one of its own.
    cts = {};
    const CancellationToken token = cts.Token();
    co_await TextureDownloaderExtensions::DownloadTextureAsync(image, link, category, fallback, {}, priority, token);
    // The handle's destructor also fires this token, so it is asked, from a local copy, before any
    // member is used.
    if (token.IsCancelled() || !image || !TextureDownloaderExtensions::Shared)
        co_return;
    pinnedImage = image;
    pinnedEntry = TextureDownloaderExtensions::Shared->TryPin(link, category, image);
}

Task<> ImageLoadHandle::LoadWhenSeen(QPointer<ImageElement> image, QString link, QString category, QString fallback)
{
    const QQuickItem* place = image ? image->parentItem() : nullptr;
    if (place && !place->isVisible())
    {
        Cancel();
        cts = {};
        const CancellationToken token = cts.Token();
        image->SetActive(false);
        auto seen = std::make_shared<CompletionSource<>>();
        // Taken before the lambda moves the source away, since `seen` is empty after that.
        const Task<> waiting = seen->Task();
        // Only the image holds the source: with it ends the wait.
        QObject::connect(
            place, &QQuickItem::visibleChanged, image, [seen = std::move(seen)] { seen->TryComplete(); },
            Qt::SingleShotConnection);
        co_await waiting;
        if (token.IsCancelled())
            co_return;
    }
    co_await Load(image, link, category, fallback);
}

void ImageLoadHandle::Cancel()
{
    cts.Cancel();
    Unpin();
}

void ImageLoadHandle::Unpin()
{
    // Without a downloader the pin is simply forgotten.
    if (pinnedEntry && TextureDownloaderExtensions::Shared)
        TextureDownloaderExtensions::Shared->Unpin(pinnedEntry, pinnedImage);
    pinnedEntry.reset();
    pinnedImage.clear();
}

Task<> ImageLoadHandleSet::Load(ImageElement* image, QString link, QString category, QString fallback,
                                DownloadPriority priority)
{
    // The first load of an image makes its handle. A std::map never moves its elements, so loads
    // under way keep a valid handle while others are added.
    return image ? handles[image].Load(image, link, category, fallback, priority) : Done();
}

void ImageLoadHandleSet::Cancel(ImageElement* image)
{
    if (const auto handle = handles.find(image); handle != handles.end())
        handle->second.Cancel();
}

void ImageLoadHandleSet::CancelAll()
{
    for (auto& [image, handle] : handles)
        handle.Cancel();
}
