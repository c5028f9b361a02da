#include "localserver/store/StorePurchases.h"

#include "localserver/shop/Shop.h"
#include "localserver/store/AppStoreLedger.h"

namespace {
constexpr qint64 patienceMs = 2 * 60 * 1000;

/// Whether the store sold this product with this token, and says so in a record that nobody else can write.
bool IsGenuine(Call& call, const QString& product, const QString& token)
{
    const QString record = call.Get<QString>("purchaseData");
    if (!AppStoreLedger::HasSigned(call, record, call.Get<QString>("signature", {})))
        return false;
    const Json sale = ParseJson(record);
    return sale.at("productId") == Json(product) && sale.at("purchaseToken") == Json(token);
}

Json Validate(Call& call)
{
    const QString product = call.Get<QString>("productId");
    const QString token = call.Get<QString>("token");
    Json reply{{"valid", false}, {"productId", product}, {"token", token}};
    if (!IsGenuine(call, product, token) || !Shop::SellsForMoney(product))
        return reply;
    if (AppStoreLedger::StateOf(call, token) != AppStoreLedger::State::Purchased)
    {
        reply["terminal"] = true;
        return reply;
    }
    // Who shows a receipt first has paid. Another account gets no final "no": the game would then clear the purchase
    // at the store, and its owner would lose it.
    call.data.Run("INSERT OR IGNORE INTO store_purchases VALUES (?, ?, ?, ?, NULL)", token, call.account, product,
                  call.nowMs);
    const Row purchase = *call.data.First("SELECT account FROM store_purchases WHERE token = ?", token);
    reply["valid"] = purchase.Text("account") == call.account;
    return reply;
}

/// Delivers once. The reply is kept, for who asks again.
Json Settle(Call& call, const QString& product, const QString& token)
{
    const bool isPaid = AppStoreLedger::StateOf(call, token) == AppStoreLedger::State::Purchased;
    Json reply{{"consumed", isPaid}, {"granted", isPaid}, {"productId", product}, {"token", token}};
    if (isPaid)
        if (const Shop::Delivery delivery = Shop::Deliver(call, product); !delivery.currency.isEmpty())
        {
            reply["grantedCurrency"] = delivery.currency;
            reply["grantedAmount"] = delivery.amount;
        }
    call.data.Run("UPDATE store_purchases SET reply = ? WHERE token = ?", reply, token);
    return reply;
}

Json Consume(Call& call)
{
    const QString product = call.Get<QString>("productId");
    const QString token = call.Get<QString>("token");
    const auto purchase =
        call.data.First("SELECT * FROM store_purchases WHERE token = ? AND account = ?", token, call.account);
    if (!purchase || purchase->Text("product") != product)
        throw Refusal("PERMISSION_DENIED", "common.forbidden");
    if (call.Get<bool>("callConsumeApi"))
        AppStoreLedger::Consume(call, token);
    return purchase->IsNull("reply") ? Settle(call, product, token) : purchase->Parsed("reply");
}

Json RefuseStore(Call&)
{
    throw Refusal("PERMISSION_DENIED", "common.forbidden");
}

const Feature purchases{{
    .schema = "CREATE TABLE IF NOT EXISTS store_purchases (token TEXT PRIMARY KEY, account TEXT NOT NULL, "
              "product TEXT NOT NULL, at INTEGER NOT NULL, reply TEXT);"
              "CREATE INDEX IF NOT EXISTS store_purchases_open ON store_purchases (at) WHERE reply IS NULL",
    .procedures = {{"iap_validate_myket", Validate},
                   {"iap_consume_myket", Consume},
                   {"iap_validate_cafebazaar", RefuseStore},
                   {"iap_consume_cafebazaar", RefuseStore},
                   {"iap_verify_zarinpal",
                    [](Call&) -> Json {
                        return {{"verified", false}};
                    }}},
}};
}

void StorePurchases::DeliverForgotten(Call& call)
{
    // One that is still to come was paid before the clock was set back: he has waited for long enough.
    for (const Row& purchase :
         call.data.Rows("SELECT * FROM store_purchases WHERE reply IS NULL AND (at < ? OR at > ?)",
                        call.nowMs - patienceMs, call.nowMs))
    {
        if (!Shop::SellsForMoney(purchase.Text("product")))
            continue;
        Call forOwner = call;
        forOwner.account = purchase.Text("account");
        AppStoreLedger::Consume(forOwner, purchase.Text("token"));
        Settle(forOwner, purchase.Text("product"), purchase.Text("token"));
    }
}
