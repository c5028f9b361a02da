/*
 * Asks the server's health address whether it answers. Without a device route the result is false
 * at once, and a probe cancelled by the caller's token also ends in false.
 */
#include "server/connectivity/ConnectivityService.h"

#include "foundation/text/TextUtility.h"

Task<bool> ConnectivityService::ProbeAsync(CancellationToken token)
{
    if (!HasDeviceRoute())
    {
        logger.Info(QStringLiteral("[Connectivity] No device route — probe skipped."));
        co_return false;
    }
    HttpRequest request;
    request.url = QUrl(endpoint.HealthCheckUrl());
    request.timeoutSeconds = ProbeTimeoutSeconds;
    logger.Debug("[Connectivity] Probing " + endpoint.HealthCheckUrl());
    // Copied before the wait, as the service may be destroyed during it; the token is tested
    // before logger is touched again.
    const CancellationToken alive = life.Token();
    HttpReply reply;
    try
    {
        reply = co_await http.SendAsync(request, token);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        if (!token.IsCancelled())
            throw;
        logger.Debug(QStringLiteral("[Connectivity] Probe canceled."));
        co_return false;
    }
    alive.ThrowIfCancelled();
    if (reply.IsSuccess())
    {
        logger.Debug(QStringLiteral("[Connectivity] Probe reachable (success response)."));
        co_return true;
    }
    // An error status still proves that a server answered: a 503 is reachable, a failed connection
    // is not.
    const bool reachable = reply.outcome == HttpOutcome::ProtocolError;
    logger.Warn(QStringLiteral("[Connectivity] Probe failed (result=%1, reachable=%2): %3")
                    .arg(reachable ? QStringLiteral("ProtocolError") : QStringLiteral("ConnectionError"),
                         TrueOrFalse(reachable), reply.errorText));
    co_return reachable;
}
