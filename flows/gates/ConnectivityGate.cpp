/*
 * Holds the player behind a no-connection popup whose retry handler probes the server; a probe
 * that succeeds cancels the popup's own token, which ends the wait.
 */
#include "flows/gates/ConnectivityGate.h"

#include "doors/Popups.h"

Task<> ConnectivityGate::WaitForConnectionAsync(CancellationToken token)
{
    logger.Info(QStringLiteral("[ConnectivityGate] Showing no-connection gate."));
    const auto model = std::make_shared<NoConnectionPopupDataModel>();
    model->Title = GATE_TITLE;
    model->Body = GATE_BODY;
    model->OnExit = [this] { platform.Quit(); };
    // Shared, as the handler kept in the model needs it too. It is separate from `token`, which is
    // passed to the probe alone.
    const auto gate = std::make_shared<CancellationSource>();
    model->OnRetryAsync = [this, gate, token] { return RetryAsync(gate, token); };
    co_await popups.ShowAsync(model, gate->Token());
    logger.Info(QStringLiteral("[ConnectivityGate] Gate dismissed — connection available."));
}

Task<bool> ConnectivityGate::RetryAsync(std::shared_ptr<CancellationSource> gate, CancellationToken token)
{
    const bool isReachable = co_await connectivity.ProbeAsync(token);
    if (isReachable)
        gate->Cancel();
    else
        logger.Info(QStringLiteral("[ConnectivityGate] Retry probe failed — gate stays up."));
    co_return isReachable;
}
