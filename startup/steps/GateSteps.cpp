/*
 * Holds start-up back while the server is in maintenance, out of reach or refuses this build. The
 * first two gates wait and then answer true. The version gate asks the server for a verdict and
 * answers false after a hard update, the one case here that ends with false. Its popups work
 * through callbacks that capture the step, so the step must live as long as they can be pressed.
 */
#include "startup/steps/GateSteps.h"

#include "engine/tasks/CompletionSource.h"
#include "ui/popups/update/UpdatePopups.h"

#include <QCoreApplication>

Task<bool> MaintenanceGateStartupStep::ExecuteAsync()
{
    co_await gate.WaitUntilClearAsync();
    co_return true;
}

Task<bool> ConnectivityGateStartupStep::ExecuteAsync()
{
    // The gate is entered only after a failed probe, and its wait ends the step with true as well.
    if (co_await connectivity.ProbeAsync({}))
        logger.Debug(QStringLiteral("[ConnectivityGate] Server reachable — continuing startup."));
    else
        co_await gate.WaitForConnectionAsync({});
    co_return true;
}

Task<bool> VersionGateStartupStep::ExecuteAsync()
{
    const Result<CheckUpdateResponse> verdict =
        co_await api.CheckUpdate({version.GetBundleCode(), stores.GetStore().Name}, {});
    // A failed request tells nothing about the build, so it counts as permission to play.
    if (!verdict.IsSuccess())
    {
        logger.Warn("[VersionGate] check failed (" + verdict.Error().Key + ") — continuing (fail-open).");
        co_return true;
    }
    switch (UpdateGate::Decide(verdict.Value()))
    {
    case UpdateGateDecision::BlockHard:
        co_return co_await ShowHardUpdateAsync(verdict.Value());
    case UpdateGateDecision::ShowSoftThenContinue:
        co_return co_await ShowSoftUpdateAsync(verdict.Value());
    case UpdateGateDecision::Continue:
        break;
    }
    co_return true;
}

Task<bool> VersionGateStartupStep::ShowHardUpdateAsync(CheckUpdateResponse update)
{
    logger.Info("[VersionGate] hard update required (latest=" + update.LatestVersionName + ", url=" + update.StoreUrl +
                ").");
    const auto model = std::make_shared<HardUpdatePopupDataModel>();
    model->StoreUrl = update.StoreUrl;
    model->CurrentVersion = QCoreApplication::applicationVersion();
    model->LatestVersion = update.LatestVersionName;
    model->Message = update.Message;
    model->ChangeList = QStringList(update.ChangeList.begin(), update.ChangeList.end());
    model->OnUpdate = [this, url = update.StoreUrl] { OpenStore(url); };
    model->OnExit = [this] { platform.Quit(); };
    // Nobody waits for a button here: the answer is false whatever ShowAsync returns, and the two
    // callbacks do their work later.
    co_await popupFlow.ShowAsync(model);
    co_return false;
}

Task<bool> VersionGateStartupStep::ShowSoftUpdateAsync(CheckUpdateResponse update)
{
    logger.Info("[VersionGate] soft update available (latest=" + update.LatestVersionName + ", url=" + update.StoreUrl +
                ").");
    // Shared by both buttons and this coroutine, so it lives until the last of them lets go.
    // Either button completes it, and start-up goes on even when the player chose the update.
    const auto dismissed = std::make_shared<CompletionSource<>>();
    const auto model = std::make_shared<SoftUpdatePopupDataModel>();
    model->StoreUrl = update.StoreUrl;
    model->Message = update.Message;
    model->ChangeList = QStringList(update.ChangeList.begin(), update.ChangeList.end());
    model->OnUpdate = [this, dismissed, url = update.StoreUrl] {
        OpenStore(url);
        dismissed->TryComplete();
    };
    model->OnLater = [dismissed] { dismissed->TryComplete(); };
    co_await popupFlow.ShowAsync(model);
    co_await dismissed->Task();
    co_return true;
}

void VersionGateStartupStep::OpenStore(const QString& url)
{
    // Without an address the update button opens nothing, but on the soft popup it still lets
    // start-up go on.
    if (!url.isEmpty())
        platform.OpenUrl(url);
}
