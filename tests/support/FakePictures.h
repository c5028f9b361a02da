/*
 * Takes the place of the shared texture downloader for as long as it lives. A download either sets
 * the link itself as the image's source at once, or waits until the test completes its entry in
 * answers, where false leaves the image alone. Links asked for and links pinned are kept in
 * separate lists.
 */
#pragma once

#include "engine/tasks/CompletionSource.h"
#include "foundation/images/ImageLoadHandle.h"

#include <vector>

/// Downloads that end when the test says so, or at once: then every link is a file.
class FakePictures : public ITextureDownloader
{
public:
    explicit FakePictures(bool answersAtOnce = false) : answersAtOnce(answersAtOnce)
    {
        TextureDownloaderExtensions::Shared = this;
    }
    // Leaves null and not an earlier downloader, so the lives of two of these should not overlap.
    ~FakePictures() override { TextureDownloaderExtensions::Shared = nullptr; }

    Task<bool> DownloadTextureAsync(QString link, QString, QPointer<ImageElement> image, QPointer<VisualElement>,
                                    DownloadPriority, CancellationToken token) override
    {
        asked << link;
        if (!answersAtOnce)
        {
            // The source sits behind a pointer, so it stays in place for its waiting download when
            // later ones make the vector grow.
            auto& answer = answers.emplace_back(std::make_unique<CompletionSource<bool>>());
            const bool isLoaded = co_await answer->Task();
            if (!isLoaded)
                co_return false;
        }
        // Checked after the wait, because the image may have gone or the caller may have cancelled
        // in the meantime.
        if (token.IsCancelled() || !image)
            co_return false;
        image->SetSource(link);
        co_return true;
    }
    SpriteCacheEntryPointer TryPin(const QString& link, const QString&, ImageElement*) override
    {
        pinned << link;
        return {std::make_shared<int>(), reinterpret_cast<SpriteCacheEntry*>(this)}; // Nobody looks inside.
    }
    void Unpin(const SpriteCacheEntryPointer&, ImageElement*) override { pinned.removeLast(); }

    QStringList asked;
    QStringList pinned;
    std::vector<std::unique_ptr<CompletionSource<bool>>> answers;

private:
    bool answersAtOnce;
};
