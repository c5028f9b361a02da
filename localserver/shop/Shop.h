#pragma once

#include "localserver/core/Procedures.h"

/// What is on sale. Prices and rewards stand in one table here; a request only ever names a product.
class Shop
{
public:
    /// Whether the app store's product is one of ours.
    static bool SellsForMoney(const QString& sku);

    struct Delivery
    {
        QString currency; // wallet key; empty for packs
        qint64 amount = 0;
    };
    /// Gives the caller what he has paid for at the app store. Whoever calls has seen to it that this happens once.
    static Delivery Deliver(Call& call, const QString& sku);
};
