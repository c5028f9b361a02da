/*
 * Serves the dummy's fixed asset answers, each after a delay of 0.2 through AnswerLater.
 */
#include "services/assets/AssetsApi.h"

#include "engine/frames/FrameLoop.h"

namespace {
// Takes answer and token by value: the coroutine keeps them in its own frame over the delay, when
// the caller's temporaries are gone.
template <class T>
Task<Result<T>> AnswerLater(T answer, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(0.2, token);
    co_return Result<T>::Ok(std::move(answer));
}
}

Task<Result<AssetManifestResponse>> AssetsApiDummy::GetManifest(CancellationToken token)
{
    return AnswerLater(AssetManifestResponse{AssetRevisions{1, 1, 1, 1, 1, 1, 1, 1}}, std::move(token));
}

Task<Result<PlayerPhotosResponse>> AssetsApiDummy::GetPlayerPhotos(CancellationToken token)
{
    // A list that is present but empty, not an absent one.
    return AnswerLater(PlayerPhotosResponse{std::vector<QString>()}, std::move(token));
}

Task<Result<CriticalPrefetchResponse>> AssetsApiDummy::GetCriticalPrefetchAssets(CancellationToken token)
{
    // contentUrl is read during the call itself, so the pending task no longer needs this object.
    return AnswerLater(CriticalPrefetchResponse{{{"kits", contentUrl + "/kits/1.png", true},
                                                 {"kits", contentUrl + "/kits/2.png", true},
                                                 {"logos", contentUrl + "/logos/1.png", false}}},
                       std::move(token));
}
