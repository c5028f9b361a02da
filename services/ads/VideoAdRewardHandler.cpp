/*
 * Carries an earned reward from the ad system to the server and reports how that went. ShowAd
 * either repeats a claim that is still stored for the unit or has a video shown; both ways end in
 * ClaimAsync, which stores the claim, asks the server, and deletes the claim once it has an
 * answer. The remaining ad events are passed on to this class's own subscribers.
 */
#include "services/ads/VideoAdRewardHandler.h"

#include <algorithm>

Task<AdResult<ClaimRewardResponse>> GameServerVideoAdRewardService::ClaimReward(int adUnitCode, QString adProviderName,
                                                                                CancellationToken token)
{
    const QString procedure = QStringLiteral("ad_claim_reward");
    const QByteArray request = WriteJson({{"adUnitCode", adUnitCode}, {"adProviderName", adProviderName}});
    const Result<ClaimRewardResponse> reply =
        co_await caller.CallOnceAsync<ClaimRewardResponse>(procedure, request, procedure, token);
    // Throws on cancellation instead of returning an error, so ClaimAsync stops at its wait and
    // the stored claim survives for the next ShowAd.
    token.ThrowIfCancelled();
    co_return mapper.FromGameServer(reply);
}

static QString KeyOf(const AdUnitType& unit)
{
    // One slot per unit, shared by all accounts: unit 3 uses Ad_Unanswered_3, and a new claim
    // overwrites what was there.
    return QStringLiteral("Ad_Unanswered_%1").arg(unit.Value);
}

VideoAdRewardHandler::VideoAdRewardHandler(IVideoAdSystem& videoAdSystem, IVideoAdRewardService& rewardService,
                                           IPreferences& preferences, ISessionStore& sessions)
    : videoAdSystem(videoAdSystem), rewardService(rewardService), preferences(preferences), sessions(sessions)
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
    if (const VideoAdPlatform* platform = WatchedAt(unit))
    {
        // No video runs here, but subscribers get the same sequence as after one: earned first,
        // then claimed or failed.
        RewardEarned(unit);
        Forget(ClaimAsync(*platform, unit));
    }
    else if (videoAdSystem.IsInitialized() && videoAdSystem.IsReadyToShow(unit))
        videoAdSystem.Show(unit);
    else
        AdNotAvailable(unit);
}

const VideoAdPlatform* VideoAdRewardHandler::WatchedAt(const AdUnitType& unit) const
{
    // The stored form is the platform's name, a space and the account, so a platform's name must
    // not contain a space. Without a session the account is empty, and the claim then matches only
    // while nobody is logged in. Splitting an empty string still gives one element, so claim[0]
    // exists.
    const QStringList claim = preferences.GetString(KeyOf(unit)).split(' ');
    if (claim.size() > 1 && claim[1] != Account()) // Older versions wrote no account.
        return nullptr;
    const std::vector<const VideoAdPlatform*> platforms = VideoAdPlatform::Members();
    const auto found = std::ranges::find(platforms, claim[0], &VideoAdPlatform::Name);
    return found == platforms.end() ? nullptr : *found;
}

QString VideoAdRewardHandler::Account() const
{
    const SessionPointer session = sessions.Load();
    return session ? session->UserId : QString();
}

Task<> VideoAdRewardHandler::ClaimAsync(const VideoAdPlatform& platform, const AdUnitType& unit)
{
    // A copy that lives in the coroutine, so it can be checked after the wait even if this object
    // is gone by then.
    const CancellationToken alive = life.Token();
    // Stored before the server is asked, so that a game that ends during the call still knows of
    // the claim.
    preferences.SetString(KeyOf(unit), platform.Name + ' ' + Account());
    preferences.Save();
    const AdResult<ClaimRewardResponse> reply = co_await rewardService.ClaimReward(unit.Value, platform.Name, alive);
    if (alive.IsCancelled())
        co_return;
    // An error whose code starts with "client." doesn't count as the server's answer, so the claim
    // stays and the next ShowAd repeats it. Any other error settles it for good.
    if (reply.IsSuccess() || !reply.Error().Code.startsWith("client."))
    {
        preferences.DeleteKey(KeyOf(unit));
        preferences.Save();
    }
    if (reply.IsSuccess())
    {
        RewardClaimed(reply.Value());
        AdRewardConfirmed(platform, unit);
    }
    else
        RewardClaimFailed(unit.Value);
}
