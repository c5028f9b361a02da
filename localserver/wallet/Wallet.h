#pragma once

#include "localserver/core/Procedures.h"

/// The six balances of an account. Other features pay and take through here.
class Wallet
{
public:
    /// "coin", "money", "token", "energy", "stamina_point" or "health_point". Refuses what is not there.
    static void Charge(Call& call, const char* currency, qint64 amount);
    /// Energy grows up to its cap.
    static void Add(Call& call, const char* currency, qint64 amount);
    static Json Balances(Call& call);
    /// In the past when it is full.
    static qint64 EnergyFullAtMs(Call& call);
};
