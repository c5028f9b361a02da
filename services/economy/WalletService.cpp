/*
 * Fetches the balances from the game server, turns them into a CurrencyState and tells the
 * listeners; a conversion from coin brings its new balances by the same path. AskAsync does a
 * single fetch for both RefreshAsync and RefreshWithRetryAsync. Fetches and conversions draw
 * numbers from one shared counter before they wait, and a reply is applied only if no newer one
 * was taken, so replies that overtake one another can't bring back old balances.
 */
#include "services/economy/WalletService.h"

#include "engine/container/Wire.h"
#include "engine/frames/FrameLoop.h"
#include "foundation/header/HeaderState.h"
#include "server/errors/KeyAndMessage.h"
#include "services/analytics/RevenueBackends.h"
#include "services/analytics/clients/AnalyticsClients.h"
#include "services/economy/Affordability.h"

Task<Result<WalletResponse>> WalletGameServerApi::GetWallet(CancellationToken token)
{
    return caller.CallAsync<WalletResponse>(QStringLiteral("wallet_get"), std::move(token));
}

Task<Result<WalletResponse>> WalletGameServerApi::Convert(ConvertRequest request, CancellationToken)
{
    const QString logText = QStringLiteral("from=%1 to=%2 amount=%3").arg(request.From, request.To).arg(request.Amount);
    // The token is not handed on, so cancelling does not reach a conversion that has been asked
    // for.
    return paid.AskAsync<WalletResponse>(caller, QStringLiteral("wallet_convert"), request, logText);
}

CurrencyStatePointer WalletCurrencyMapper::Map(const WalletResponse& reply)
{
    // AskAsync and ConvertAsync check for energy before they come here, as this fallback would
    // show 0 of 0. Stamina and health have shorter keys here than in the reply, which says
    // stamina_point and health_point.
    const EnergyState energy = reply.Energy.value_or(EnergyState());
    return std::make_shared<CurrencyState>(CurrencyState::Amounts{
        {"coin", {reply.Coin}},
        {"money", {reply.Money}},
        {"token", {reply.Token, DEFAULT_TOKEN_CAP}},
        {"energy", {energy.Value, energy.Cap, energy.NextRegenAt}},
        {"stamina", {reply.Stamina}},
        {"health", {reply.Health}},
    });
}

Task<bool> WalletService::RefreshAsync(CancellationToken token)
{
    const Result<> reply = co_await AskAsync(token.Quietly());
    // A failed refresh marks the wallet outdated, so that FreshFacts can have it fetched again. A
    // cancelled one says nothing about the balances and leaves the mark alone.
    if (!reply.IsSuccess() && facts && !token.IsCancelled())
        facts->Outdate({Fact::Wallet}, true);
    co_return reply.IsSuccess();
}

Task<Result<>> WalletService::AskAsync(CancellationToken token)
{
    // Drawn before the wait, so it gives the order of asking: if refresh #1 is answered after
    // convert #2 was taken, Take(1) refuses it.
    const int number = balances.Ask();
    const Result<WalletResponse> reply = co_await api.GetWallet(token);
    if (token.IsCancelled())
    {
        logger.Debug(QStringLiteral("WalletService refresh #%1 canceled before applying result.").arg(number));
        co_return Result<>::Fail(reply.Error());
    }
    // A reply that came but lacks energy is turned into a client error, so RefreshWithRetryAsync
    // tries again as after a failed call.
    const bool isWhole = reply.IsSuccess() && reply.Value().Energy;
    if (!isWhole)
    {
        const GameServerError error =
            reply.IsSuccess() ? GameServerError::Client(QStringLiteral("client.wallet_incomplete"), "no energy")
                              : reply.Error();
        logger.Error(QStringLiteral("WalletService refresh #%1 failed ").arg(number) + KeyAndMessage(error));
        co_return Result<>::Fail(error);
    }
    if (balances.Take(number))
        Apply(reply.Value());
    else
        logger.Warn(QStringLiteral("WalletService refresh #%1 arrived after #%2; discarding the older balances.")
                        .arg(number)
                        .arg(balances.Taken()));
    // Success also when the reply was discarded: newer balances are in place, and another try
    // would gain nothing.
    co_return Result<>::Ok();
}

Task<Result<>> WalletService::ConvertAsync(ConversionQuote quote, CancellationToken token)
{
    const int number = balances.Ask();
    const QString what = QStringLiteral("WalletService convert #%1 %2 coin→%3 ")
                             .arg(QString::number(number), QString::number(quote.CoinCost), quote.ServerTarget);
    const Result<WalletResponse> reply =
        co_await api.Convert({QStringLiteral("coin"), quote.ServerTarget, quote.CoinCost}, token);
    if (!reply.IsSuccess())
    {
        logger.Warn(what + "failed (key=" + reply.Error().Key + ").");
        co_return Result<>::Fail(reply.Error());
    }
    logger.Info(what + "ok.");
    // The conversion has gone through by now, so a reply without energy still ends in success; the
    // shown balances then wait for the next refresh. Cancellation is not looked at here, so the
    // new balances are applied even if the caller has lost interest.
    if (reply.Value().Energy && balances.Take(number))
        Apply(reply.Value());
    co_return Result<>::Ok();
}

Task<Result<>> WalletService::RefreshWithRetryAsync(CancellationToken token)
{
    for (int attempt = 1;; ++attempt)
    {
        const Result<> reply = co_await AskAsync(token);
        if (reply.IsSuccess() || token.IsCancelled())
            co_return reply;
        // Checked before the delay, so the last failure is returned at once.
        if (attempt == RETRY_ATTEMPTS)
        {
            logger.Error(QStringLiteral("WalletService refresh gave up after %1 attempts; balances stay stale until "
                                        "the next refresh.")
                             .arg(RETRY_ATTEMPTS));
            co_return reply;
        }
        logger.Warn(QStringLiteral("WalletService refresh attempt %1/%2 did not apply; retrying.")
                        .arg(attempt)
                        .arg(RETRY_ATTEMPTS));
        // The wait grows with the attempt: 0.7 s after the first, 1.4 s after the second. Dividing
        // by 1000.0 keeps the fraction, which whole numbers would cut to 0 and 1.
        co_await FrameLoop::Current().Delay(attempt * RETRY_BASE_DELAY_MS / 1000.0, token);
    }
}

void WalletService::Apply(const WalletResponse& reply)
{
    // Set before the event, so a listener that reads Current() finds the same balances it is told
    // of. The second pointer keeps them alive if a listener causes another Apply while the event
    // is still running.
    current = WalletCurrencyMapper::Map(reply);
    const CurrencyStatePointer told = current; // A listener may bring newer ones.
    changed.Raise(*told);
}

void WalletInstaller::InstallBindings(Container& container)
{
    container.Single<WalletGameServerApi>(&Wire<WalletGameServerApi>).As<IWalletApi>();
    container
        .Single<WalletService>([](Container& c) {
            auto wallet = Wire<WalletService>(c);
            // Registered while the wallet is built, so FreshFacts knows it from the start. The
            // retrying refresh is the one to give: RefreshAsync would mark the fact outdated again
            // on failure.
            c.Get<FreshFacts>().Keep(Fact::Wallet, *wallet, &WalletService::RefreshWithRetryAsync);
            return wallet;
        })
        .As<ICurrencySource>();
    container.Single<CurrencyVisibilityService>().As<ICurrencyVisibility>();
    container.Single<CurrencyHeaderForegroundService>().As<ICurrencyHeaderForeground>();
    container.Single<CurrencyCatalog>();
    container.Single<CurrencySpendGuard>(&Wire<CurrencySpendGuard>);
    container.Single<PurchaseAffordability>(&Wire<PurchaseAffordability>);
    container.Single<CurrencyConversionRates>(&Wire<CurrencyConversionRates>);
    container.Single<GameMetricsCurrencyResourceEventReporter>(&Wire<GameMetricsCurrencyResourceEventReporter>)
        .As<ICurrencyResourceEventReporter>();
}
