/*
 * Feeds a page's callback with hint texts from the config, one at a time, on a detached loop that
 * ends with its token. Each round draws from the hints of this service's type, which are filtered
 * once per config bundle and kept. The last text told is remembered to avoid a repeat.
 */
#include "services/match/MatchMakingService.h"

#include "engine/frames/FrameLoop.h"

void MatchMakingService::StartMessageUpdates(std::function<void(const QString&)> updateMessage, double intervalSeconds,
                                             CancellationToken token)
{
    if (updateMessage)
        Forget(RunAsync(std::move(updateMessage), intervalSeconds, std::move(token)));
}

Task<> MatchMakingService::RunAsync(std::function<void(const QString&)> updateMessage, double intervalSeconds,
                                    CancellationToken token)
{
    while (!token.IsCancelled())
    {
        updateMessage(NextMessage());
        if (intervalSeconds <= 0)
            co_return;
        co_await FrameLoop::Current().Delay(intervalSeconds, token);
    }
}

const std::vector<SplashHints>& MatchMakingService::VisibleMessages()
{
    // An empty list is kept like any other, so the warnings below come once per config bundle and
    // not at every interval.
    if (cachedMessages && messagesConfigSource == config.Current())
        return *cachedMessages;
    messagesConfigSource = config.Current();
    std::vector<SplashHints>& visible = cachedMessages.emplace();
    const auto all =
        config.TryGetValue<std::vector<std::optional<SplashHints>>>(SplashHints::CONFIG_GROUP, SplashHints::CONFIG_KEY);
    if (!all)
    {
        logger.Warn(QStringLiteral("[MatchMaking] no config messages at splash.hints"));
        return visible;
    }
    for (const std::optional<SplashHints>& hint : *all)
        if (hint && hint->Type == int(hintType))
            visible.push_back(*hint);
    if (visible.empty())
        logger.Warn(QStringLiteral("[MatchMaking] config splash.hints has no %1 hints")
                        .arg(hintType == SplashHintType::Halftime ? "Halftime" : "Matchmaking"));
    return visible;
}

QString MatchMakingService::NextMessage()
{
    const std::vector<SplashHints>& all = VisibleMessages();
    if (all.empty())
        return {};
    std::vector<SplashHints> fresh = all;
    // With hints A, A and B and A told last, only B is left to draw from. When Pick gives nothing,
    // the first visible hint is told, even if it repeats.
    std::erase_if(fresh, [this](const SplashHints& hint) { return hint.Message == lastMessage; });
    const SplashHints* hint = SplashHints::Pick(fresh, random);
    lastMessage = (hint ? *hint : all.front()).Message;
    return lastMessage;
}
