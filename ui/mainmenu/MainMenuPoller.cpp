/*
 * Polls the shop list in a loop between Start and Stop and refreshes the shop when the reply
 * differs from the last one. Replies are compared as JSON text. The loop waits before it asks, so
 * the first look comes 60 seconds after Start.
 */
#include "ui/mainmenu/MainMenuPoller.h"

void MainMenuPoller::Start()
{
    // A second Start would otherwise run two loops side by side.
    if (running)
        return;
    running = std::make_unique<CancellationSource>();
    logger.Info(QStringLiteral("[MenuPoll] started (every %1s)").arg(POLL_INTERVAL_SECONDS));
    Forget(RunAsync(running->Token()));
}

void MainMenuPoller::Stop()
{
    // Taken out first, so a repeated Stop, also the one from the destructor, finds nothing to do.
    const auto last = std::exchange(running, nullptr);
    if (!last)
        return;
    last->Cancel();
    // Makes the first look after the next Start count as a change.
    lastFingerprint.clear();
    logger.Info(QStringLiteral("[MenuPoll] stopped"));
}

Task<> MainMenuPoller::RunAsync(CancellationToken token)
{
    IRestLogger& log = logger; // It outlives the menu.
    try
    {
        for (;;)
        {
            co_await FrameLoop::Current().Delay(POLL_INTERVAL_SECONDS, token);
            token.ThrowIfCancelled();
            co_await PollOnceAsync(token);
            token.ThrowIfCancelled();
        }
    }
    catch (const Cancelled&)
    {
        log.Debug(QStringLiteral("[MenuPoll] loop canceled"));
    }
    catch (...)
    {
        log.Error(std::current_exception(), QStringLiteral("[MenuPoll] loop failed"));
    }
}

Task<> MainMenuPoller::PollOnceAsync(CancellationToken token)
{
    const Result<ShopListResponse> reply = co_await api.ListAsync({}, token);
    // Stop may have run during the wait, even from the destructor, so check the token before
    // touching members.
    token.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        logger.Warn("[MenuPoll] shop_list failed (key=" + reply.Error().Key + ")");
        co_return;
    }
    const QByteArray fingerprint = WriteJson(Json(reply.Value()));
    if (fingerprint == lastFingerprint)
        co_return;
    lastFingerprint = fingerprint;
    logger.Info(QStringLiteral("[MenuPoll] shop data changed; applying"));
    const Result<ShopSections> applied = co_await shop.RefreshAsync(token);
    token.ThrowIfCancelled();
    if (!applied.IsSuccess())
        lastFingerprint.clear(); // The old shop is still shown: the next look has to bring the new one.
}
