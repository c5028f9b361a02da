#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/Newest.h"
#include "server/payments/PaidCalls.h"
#include "services/currency/Currency.h"
#include "services/economy/ConversionQuote.h"

struct EnergyState
{
    qint64 Value = 0;
    qint64 Cap = 0;
    std::optional<qint64> NextRegenAt; // UTC milliseconds
    static constexpr auto Fields()
    {
        return FieldList(Field("value", &EnergyState::Value), Field("cap", &EnergyState::Cap),
                         Field("nextRegenAt", &EnergyState::NextRegenAt));
    }
};

/// The balances as the server writes them, also inside other replies.
struct WalletResponse
{
    qint64 Coin = 0;
    qint64 Money = 0;
    qint64 Token = 0;
    std::optional<EnergyState> Energy; // Without it the reply is broken.
    qint64 Stamina = 0;
    qint64 Health = 0;
    static constexpr auto Fields()
    {
        using W = WalletResponse;
        return FieldList(Field("coin", &W::Coin), Field("money", &W::Money), Field("token", &W::Token),
                         Field("energy", &W::Energy), Field("stamina_point", &W::Stamina),
                         Field("health_point", &W::Health));
    }
};

struct ConvertRequest
{
    QString From;
    QString To;
    qint64 Amount = 0; // coins to spend
    static constexpr auto Fields()
    {
        return FieldList(Field("from", &ConvertRequest::From), Field("to", &ConvertRequest::To),
                         Field("amount", &ConvertRequest::Amount));
    }
};

class IWalletApi
{
public:
    virtual ~IWalletApi() = default;
    virtual Task<Result<WalletResponse>> GetWallet(CancellationToken token) = 0;
    virtual Task<Result<WalletResponse>> Convert(ConvertRequest request, CancellationToken token) = 0;
};
class WalletGameServerApi : public IWalletApi
{
public:
    WalletGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<WalletResponse>> GetWallet(CancellationToken token) override;
    Task<Result<WalletResponse>> Convert(ConvertRequest request, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

struct WalletCurrencyMapper
{
    static constexpr qint64 DEFAULT_TOKEN_CAP = 900; // The server sends none.
    /// Of a whole reply.
    static CurrencyStatePointer Map(const WalletResponse& reply);
};

/// Keeps the balances in step with the server.
class WalletService : public ICurrencySource
{
public:
    static constexpr int RETRY_ATTEMPTS = 3;
    static constexpr int RETRY_BASE_DELAY_MS = 700;

    /// `facts` may be null: then nobody asks on for balances that did not come.
    WalletService(IWalletApi& api, IRestLogger& logger, FreshFacts* facts = nullptr)
        : api(api), logger(logger), facts(facts)
    {
    }
    ~WalletService() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    const CurrencyStatePointer& Current() const override { return current; }
    Event<const CurrencyState&>& Changed() override { return changed; }
    /// In silence: those that are shown stay until others come. True when some came, also when newer ones were there.
    Task<bool> RefreshAsync(CancellationToken token) override;
    Task<Result<>> ConvertAsync(ConversionQuote quote, CancellationToken token);
    /// For after a purchase, when the new balances matter.
    Task<Result<>> RefreshWithRetryAsync(CancellationToken token);

private:
    Task<Result<>> AskAsync(CancellationToken token);
    void Apply(const WalletResponse& reply);

    IWalletApi& api;
    IRestLogger& logger;
    FreshFacts* const facts;
    Newest balances;
    CurrencyStatePointer current = CurrencyState::Empty();
    Event<const CurrencyState&> changed;
    CancellationSource life;
};

/// Balances, prices and what the currency header shows.
struct WalletInstaller
{
    static void InstallBindings(Container& container);
};
