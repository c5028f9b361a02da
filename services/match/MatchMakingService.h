#pragma once

#include "engine/tasks/Task.h"
#include "server/config/ConfigService.h"
#include "server/config/SplashHints.h"

#include <functional>

/// Gives a page that passes the time before a half something to say. Each opening of such a page has its own.
class MatchMakingService
{
public:
    MatchMakingService(ConfigService& config, IRandom& random, IRestLogger& logger, SplashHintType hintType)
        : config(config), random(random), logger(logger), hintType(hintType)
    {
    }

    /// Tells a tip at once and another one after each interval, until the token fires; an empty text when there is
    /// none. Without an interval the first one stays.
    void StartMessageUpdates(std::function<void(const QString&)> updateMessage, double intervalSeconds,
                             CancellationToken token);

private:
    Task<> RunAsync(std::function<void(const QString&)> updateMessage, double intervalSeconds, CancellationToken token);
    const std::vector<SplashHints>& VisibleMessages();
    /// Never the same twice running, unless there is no other.
    QString NextMessage();

    ConfigService& config;
    IRandom& random;
    IRestLogger& logger;
    SplashHintType hintType;
    std::optional<std::vector<SplashHints>> cachedMessages;
    ConfigService::BundlePointer messagesConfigSource;
    QString lastMessage;
};
