#pragma once

#include "flows/paying/RewardedAdWatcher.h"
#include "server/errors/Result.h"

/// An advert that is watched for a small favour to a card. While its favour has had no answer from the server, no other
/// film is asked for.
class CardAdvert
{
public:
    CardAdvert(RewardedAdWatcher& adverts, IRestLogger& logger, const AdUnitType& unit, QString tag)
        : adverts(adverts), logger(logger), unit(unit), tag(std::move(tag))
    {
    }
    ~CardAdvert() { life.Cancel(); }
    CancellationToken Life() const { return life.Token(); }

    /// `favour` names in the log what does not happen without it.
    Task<bool> WatchAsync(QString favour, CancellationToken token);
    /// With how the server answered. True when the favour had been done already, and only nobody heard of it.
    bool Settle(const GameServerError& answer);
    /// The card shows that its favour has been done.
    void SetDone() { isOwed = false; }

private:
    RewardedAdWatcher& adverts;
    IRestLogger& logger;
    const AdUnitType& unit;
    QString tag;
    bool isOwed = false;
    CancellationSource life;
};
