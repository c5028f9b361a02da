#pragma once

#include "engine/preferences/IPreferences.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "services/ads/AdResult.h"
#include "services/ads/VideoAdSystem.h"

struct ClaimRewardResponse
{
    bool Success = false; // Nobody asks: a call that succeeds has granted the reward.
    static constexpr auto Fields() { return FieldList(Field("Success", &ClaimRewardResponse::Success)); }
};

class IVideoAdRewardService
{
public:
    virtual ~IVideoAdRewardService() = default;
    virtual Task<AdResult<ClaimRewardResponse>> ClaimReward(int adUnitCode, QString adProviderName,
                                                            CancellationToken token) = 0;
};

class GameServerVideoAdRewardService : public IVideoAdRewardService
{
public:
    GameServerVideoAdRewardService(const RpcServices& services, const AdResultMapper& mapper)
        : caller(services), mapper(mapper)
    {
    }
    Task<AdResult<ClaimRewardResponse>> ClaimReward(int adUnitCode, QString adProviderName,
                                                    CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    const AdResultMapper& mapper;
};

/// Between the adverts and the server: whenever the player has earned a reward it is claimed, whether or not anybody
/// still waits for it. A claim without an answer is remembered for its account, also when the game ends.
class VideoAdRewardHandler
{
public:
    VideoAdRewardHandler(IVideoAdSystem& videoAdSystem, IVideoAdRewardService& rewardService, IPreferences& preferences,
                         ISessionStore& sessions);
    ~VideoAdRewardHandler() { life.Cancel(); }

    /// Claims at once when the unit's last advert was watched and its claim has had no answer.
    void ShowAd(const AdUnitType& unit);
    /// Throws when no unit has this number.
    void ShowAd(int unitCode) { ShowAd(Enumeration::FromValue<DefaultAdUnitType>(unitCode)); }

    Event<const ClaimRewardResponse&> RewardClaimed;
    Event<int> RewardClaimFailed;          // the unit's number
    Event<const AdUnitType&> RewardEarned; // before the server is asked
    Event<const AdUnitType&> AdNotAvailable;
    Event<const AdErrorEventArgs&> FailedToLoad;
    Event<const VideoAdPlatform&, const AdErrorEventArgs&> FailedToShow;
    Event<const VideoAdPlatform&, const AdUnitType&> Closed;
    Event<const VideoAdPlatform&, const AdUnitType&> AdRewardConfirmed;

private:
    Task<> ClaimAsync(const VideoAdPlatform& platform, const AdUnitType& unit);
    /// Where this account watched the unit's last advert; null once the server has answered for it.
    const VideoAdPlatform* WatchedAt(const AdUnitType& unit) const;
    QString Account() const;

    IVideoAdSystem& videoAdSystem;
    IVideoAdRewardService& rewardService;
    IPreferences& preferences;
    ISessionStore& sessions;
    Subscriptions links;
    CancellationSource life;
};
