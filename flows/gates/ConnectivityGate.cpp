#include "flows/gates/ConnectivityGate.h"

#include "doors/Popups.h"

Task<> ConnectivityGate::WaitForConnectionAsync(CancellationToken token)
{
    logger.Info(QStringLiteral("[ConnectivityGate] Showing no-connection gate."));
    const auto model = std::make_shared<NoConnectionPopupDataModel>();
    model->Title = GATE_TITLE;
    model->Body = GATE_BODY;
    model->OnExit = [this] { platform.Quit(); };
    model->OnRetryAsync = [this, token] { return RetryAsync(token); };
    co_await popups.ShowAsync(model);
    logger.Info(QStringLiteral("[ConnectivityGate] Gate dismissed — connection available."));
}

Task<bool> ConnectivityGate::RetryAsync(CancellationToken token)
{
    const bool isReachable = co_await connectivity.ProbeAsync(token);
    if (isReachable)
        popups.TryCloseActive();
    else
        logger.Info(QStringLiteral("[ConnectivityGate] Retry probe failed — gate stays up."));
    co_return isReachable;
}
