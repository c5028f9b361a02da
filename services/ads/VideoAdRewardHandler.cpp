#include "services/ads/VideoAdRewardHandler.h"

#include "server/client/GameServerTransport.h"

Task<AdResult<ClaimRewardResponse>> GameServerVideoAdRewardService::ClaimReward(int adUnitCode, QString adProviderName,
                                                                                CancellationToken token)
{
    const QString procedure = QStringLiteral("ad_claim_reward");
    const QByteArray request = WriteJson({{"adUnitCode", adUnitCode}, {"adProviderName", adProviderName}});
    const auto [claim, isNew] = unanswered.try_emplace(request, NewRequestId());
    const Result<ClaimRewardResponse> reply =
        co_await caller.CallAsync<ClaimRewardResponse>(procedure, request, procedure, token, claim->second);
    token.ThrowIfCancelled();
    if (!reply.Error().IsNetwork())
        unanswered.erase(request);
    co_return mapper.FromGameServer(reply);
}

VideoAdRewardHandler::VideoAdRewardHandler(IVideoAdSystem& videoAdSystem, IVideoAdRewardService& rewardService)
    : videoAdSystem(videoAdSystem), rewardService(rewardService)
{
    links +=
        videoAdSystem.PlayerEarnedReward.Subscribe([this](const VideoAdPlatform& platform, const AdUnitType& unit) {
            RewardEarned(unit);
            Forget(ClaimAsync(platform, unit));
        });
    links += videoAdSystem.FailedToLoad.Subscribe([this](const AdErrorEventArgs& error) { FailedToLoad(error); });
    links += videoAdSystem.FailedToShow.Subscribe(
        [this](const VideoAdPlatform& platform, const AdErrorEventArgs& error) { FailedToShow(platform, error); });
    links += videoAdSystem.Closed.Subscribe(
        [this](const VideoAdPlatform& platform, const AdUnitType& unit) { Closed(platform, unit); });
}

void VideoAdRewardHandler::ShowAd(const AdUnitType& unit)
{
    if (const auto owed = unanswered.find(unit.Value); owed != unanswered.end())
    {
        RewardEarned(unit);
        Forget(ClaimAsync(*owed->second, unit));
    }
    else if (videoAdSystem.IsInitialized() && videoAdSystem.IsReadyToShow(unit))
        videoAdSystem.Show(unit);
    else
        AdNotAvailable(unit);
}

Task<> VideoAdRewardHandler::ClaimAsync(const VideoAdPlatform& platform, const AdUnitType& unit)
{
    const CancellationToken alive = life.Token();
    const AdResult<ClaimRewardResponse> reply = co_await rewardService.ClaimReward(unit.Value, platform.Name, alive);
    if (alive.IsCancelled())
        co_return;
    unanswered.erase(unit.Value);
    if (!reply.IsSuccess() && reply.Error().Code.startsWith("client."))
        unanswered[unit.Value] = &platform;
    if (reply.IsSuccess())
    {
        RewardClaimed(reply.Value());
        AdRewardConfirmed(platform, unit);
    }
    else
        RewardClaimFailed(unit.Value);
}
