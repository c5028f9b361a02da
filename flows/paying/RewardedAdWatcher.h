#pragma once

#include "engine/tasks/Busy.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/popups/toast/IToastService.h"
#include "services/ads/VideoAdRewardHandler.h"

/// Lets the player watch an advert for a reward. Start-up binds it in its advert step; later on every screen finds it.
///
///     const bool isEarned = co_await watcher.WatchAsync(DefaultAdUnitType::PlayerStats, UntilClosed());
class RewardedAdWatcher
{
public:
    RewardedAdWatcher(VideoAdRewardHandler& handler, IToastService& toasts, IAudioService& audio,
                      const SoundCatalog& sounds, IRestLogger& logger)
        : handler(handler), toasts(toasts), audio(audio), sounds(sounds), logger(logger)
    {
    }
    ~RewardedAdWatcher() { life.Cancel(); }

    /// True when the advert was watched to its end and the server granted its reward. The player has then heard and
    /// read all there is to say, also when it is false. The token ends the wait with false and without a word, but not
    /// once the reward is earned: what it was watched for should then follow, whoever still looks. So does a second
    /// watch while one is open: two taps are one.
    Task<bool> WatchAsync(const AdUnitType& unit, CancellationToken token);

private:
    VideoAdRewardHandler& handler;
    IToastService& toasts;
    IAudioService& audio;
    const SoundCatalog& sounds;
    IRestLogger& logger;
    Busy watching;
    CancellationSource life;
};
