/*
 * Plays the wallet server from balances held in memory, so a conversion shows in later replies for
 * as long as the object lives. Convert gets its price from CurrencyConversionRates, books the
 * change and then answers by way of GetWallet, which fills in the energy that a whole reply needs.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/economy/WalletService.h"

/// A wallet without a server, for trying out a screen.
class WalletApiDummy : public IWalletApi
{
public:
    explicit WalletApiDummy(CurrencyConversionRates& rates) : rates(rates) {}

    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        constexpr qint64 untilNextEnergy = 54 * 60 * 1000;
        // Counted from now at each call, so the next energy stays 54 minutes (3,240,000 ms) away
        // however often the wallet is read.
        held.Energy = EnergyState{5, 6, FrameLoop::Current().WallTimeMs() + untilNextEnergy};
        return Done(Result<WalletResponse>::Ok(held));
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest request, CancellationToken token) override
    {
        const auto refuse = [](const char* key, const char* code, const char* why) {
            return Done(Result<WalletResponse>::Fail(GameServerError(key, code, why)));
        };
        const std::optional<qint64> granted = rates.TryGrantFor(request.To, request.Amount);
        if (request.From != "coin" || !granted)
            return refuse("economy.invalid_amount", "INVALID_ARGUMENT", "dummy: unsupported conversion");
        if (held.Coin < request.Amount)
            return refuse("economy.insufficient_funds", "RESOURCE_EXHAUSTED", "dummy: not enough coin");
        // The amount is in coins, the grant in the target currency: spending 300 of the first 1000
        // coins leaves 700.
        held.Coin -= request.Amount;
        (request.To == "money"           ? held.Money
         : request.To == "token"         ? held.Token
         : request.To == "stamina_point" ? held.Stamina
                                         : held.Health) += *granted;
        return GetWallet(std::move(token));
    }

private:
    CurrencyConversionRates& rates;
    WalletResponse held{1000, 500000, 500, {}, 100, 20};
};
