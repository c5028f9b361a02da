#pragma once

#include "localserver/core/Procedures.h"

/// The app store of this machine, small but with a ledger: what it has sold, to which of its own accounts, and what is
/// used up. The game talks to it as to a phone's store; the game server asks it about receipts. Money is play money.
class AppStoreLedger
{
public:
    enum class State
    {
        Purchased = 0,
        Cancelled = 1,
        Refunded = 2,
    };
    /// Whether the store itself has written this record.
    static bool HasSigned(Call& call, const QString& record, const QString& signature);
    static State StateOf(Call& call, const QString& token);
    /// From now on the same product can be bought again. Asking twice does no harm.
    static void Consume(Call& call, const QString& token);
};
