/*
 * Buys a better lineup from the server and tells the player what came of it. OptimizeAsync makes
 * sure of the money, takes a payment turn, sends the request and refreshes the wallet and squad;
 * Settle then reads the reply. The caller's token counts only up to the request and before the
 * last shortfall offer.
 */
#include "flows/lineup/LineupOptimizer.h"

#include "engine/text/Isolate.h"
#include "server/errors/KeyAndMessage.h"
#include "server/errors/ShowError.h"

std::optional<qint64> LineupOptimizer::Price() const
{
    const auto prices = services.config.TryGetValue<ActionPrices>("pricing", "actions");
    // Empty when no prices are configured, so that a missing price is not taken for zero.
    return prices ? std::optional<qint64>(prices->OptimizeLineup) : std::nullopt;
}

Task<OptimizeOutcome> LineupOptimizer::OptimizeAsync(qint64 cost, CancellationToken token)
{
    if (!services.affordability.CanAfford(CurrencyKey::Money, cost))
    {
        services.logger.Info(QStringLiteral("[Optimize] blocked: insufficient money (cost=%1)").arg(cost));
        const bool canPay = co_await services.shortfall.ResolveAsync(CurrencyKey::Money, cost);
        if (!canPay || token.IsCancelled())
            co_return OptimizeOutcome::Cancelled;
    }
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad});
    // Without a turn no request goes out, and the player is told nothing.
    if (!turn)
        co_return OptimizeOutcome::Cancelled;
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    if (token.IsCancelled())
        co_return OptimizeOutcome::Cancelled;
    services.logger.Info(QStringLiteral("[Optimize] optimizing lineup"));
    // The caller's token is not passed on: once sent, the purchase runs to its reply and the
    // refresh, even if the screen is left.
    const Result<OptimizeLineupResponse> reply = co_await services.clubs.OptimizeLineupAsync({});
    // Done on success and failure alike, while the overlay and the turn are still held, so the new
    // wallet and squad are there before either is released.
    co_await turn->RefreshAsync();
    overlay.Dispose();
    turn.reset();
    if (reply.IsSuccess())
        co_return Settle(reply.Value(), cost);
    const GameServerError& error = reply.Error();
    services.logger.Error("[Optimize] failed " + KeyAndMessage(error));
    // The server can find too little money although the check above passed. The shortfall is then
    // offered, but the purchase is not repeated and the outcome stays Failed.
    if (error.Key != INSUFFICIENT_FUNDS)
        ShowError(services.toasts, error);
    else if (!token.IsCancelled())
        co_await services.shortfall.ResolveAsync(CurrencyKey::Money, cost);
    co_return OptimizeOutcome::Failed;
}

OptimizeOutcome LineupOptimizer::Settle(const OptimizeLineupResponse& reply, qint64 cost)
{
    const OptimizeOutcome outcome = outcomeReader.OutcomeOf(reply);
    if (outcome == OptimizeOutcome::Unchanged)
    {
        services.logger.Info(QStringLiteral("[Optimize] no better lineup; nothing charged"));
        services.toasts.Show(NO_BETTER_LINEUP, ToastType::Info);
        return outcome;
    }
    services.logger.Info(QStringLiteral("[Optimize] lineup changed (gain=%1)").arg(reply.Gain));
    // A change with a gain below 1 counts as a repair: 0 shows LINEUP_FIXED, 3 shows
    // LINEUP_IMPROVED with the 3 filled in.
    services.toasts.Show(reply.Gain < 1 ? LINEUP_FIXED : LINEUP_IMPROVED.arg(reply.Gain), ToastType::Success);
    // Reached only when the lineup changed, as an unchanged one costs nothing. The amount is the
    // caller's `cost`, not a figure from the reply.
    services.resources.ReportSink(CurrencyKey::Money, cost, QStringLiteral("squad_optimize"),
                                  QStringLiteral("optimize_lineup"));
    return outcome;
}
