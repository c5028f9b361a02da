#include "localserver/store/AppStoreLedger.h"

#include "localserver/core/ServerSettings.h"
#include "localserver/core/Tokens.h"
#include "localserver/shop/Shop.h"

#include <QUuid>

namespace {
using State = AppStoreLedger::State;

SecretKey Key(Call& call)
{
    return {call.data, "store"};
}

Json Describe(const Row& sale)
{
    return {{"productId", sale.Text("product")},     {"developerPayload", sale.Text("payload")},
            {"purchaseState", sale.Number("state")}, {"purchaseToken", sale.Text("token")},
            {"signature", sale.Text("signature")},   {"originalJson", sale.Text("record")}};
}

std::optional<Row> FindOwned(Call& call, const QString& account, const QString& product)
{
    return call.data.First(
        "SELECT * FROM app_store_sales WHERE account = ? AND product = ? AND state = ? AND consumed = 0", account,
        product, State::Purchased);
}

Json Buy(Call& call)
{
    const QString account = call.Get<QString>("account");
    const QString product = call.Get<QString>("productId");
    QString payload = call.Get<QString>("payload");
    const QString request = call.Get<QString>("requestId", "");
    if (const auto earlier =
            call.data.First("SELECT * FROM app_store_sales WHERE account = ? AND request = ?", account, request);
        earlier && !request.isEmpty())
        return Describe(*earlier); // He has paid; only our answer was lost.
    if (!Shop::SellsForMoney(product))
        throw Refusal("NOT_FOUND", "there is no such product");
    if (FindOwned(call, account, product))
        throw Refusal("CONFLICT", "the product is owned already");
    const QString wish = std::exchange(call.settings.nextSale, {});
    if (wish == "wrong_payload")
        payload += " of somebody else";
    const State state = wish == "refunded" ? State::Refunded : State::Purchased;
    const QString token = QUuid::createUuid().toString(QUuid::Id128);
    const QByteArray record = WriteJson({{"productId", product},
                                         {"purchaseToken", token},
                                         {"purchaseState", state},
                                         {"developerPayload", payload},
                                         {"purchaseTime", call.nowMs}});
    call.data.Run("INSERT INTO app_store_sales VALUES (?, ?, ?, ?, ?, ?, ?, ?, 0)", token, account, product, payload,
                  state, QString::fromUtf8(record), QString::fromLatin1(Key(call).Sign(record)), request);
    return Describe(*call.data.First("SELECT * FROM app_store_sales WHERE token = ?", token));
}

Json Consume(Call& call)
{
    const auto sale = FindOwned(call, call.Get<QString>("account"), call.Get<QString>("productId"));
    if (!sale)
        throw Refusal("CONFLICT", "the product is not owned");
    AppStoreLedger::Consume(call, sale->Text("token"));
    return Describe(*sale);
}

Json Owned(Call& call)
{
    Json all = Json::array();
    for (const Row& sale :
         call.data.Rows("SELECT * FROM app_store_sales WHERE account = ? AND consumed = 0 ORDER BY rowid",
                        call.Get<QString>("account")))
        all.push_back(Describe(sale));
    return all;
}

/// How the next operation ends: a test's way to have a bad day at the store.
Json Next(Call& call)
{
    const QString result = call.Get<QString>("result");
    ServerSettings::Mishap mishap;
    if (result == "wrong_payload" || result == "refunded")
    {
        call.settings.nextSale = result;
        return Json::object();
    }
    if (result == "fail")
        mishap.status = 409;
    else if (result == "silent")
        mishap.silent = true;
    else if (result == "late")
        mishap.delayMs = call.Get<int>("delayMs", 40'000);
    else
        throw Refusal("VALIDATION_ERROR", "there is no such result");
    call.settings.mishaps["store/" + call.Get<QString>("operation")] = mishap;
    return Json::object();
}

const Feature store{{
    .schema = "CREATE TABLE IF NOT EXISTS app_store_sales (token TEXT PRIMARY KEY, account TEXT NOT NULL, "
              "product TEXT NOT NULL, payload TEXT NOT NULL, state INTEGER NOT NULL, record TEXT NOT NULL, "
              "signature TEXT NOT NULL, request TEXT NOT NULL, consumed INTEGER NOT NULL);"
              "CREATE INDEX IF NOT EXISTS app_store_sales_owned ON app_store_sales (account) WHERE consumed = 0",
    .localPaths = {{"store/buy", Buy}, {"store/consume", Consume}, {"store/owned", Owned}, {"store/next", Next}},
}};
}

bool AppStoreLedger::HasSigned(Call& call, const QString& record, const QString& signature)
{
    return Key(call).HasSigned(record.toUtf8(), signature.toUtf8());
}

AppStoreLedger::State AppStoreLedger::StateOf(Call& call, const QString& token)
{
    const auto sale = call.data.First("SELECT state FROM app_store_sales WHERE token = ?", token);
    return sale ? State(sale->Number("state")) : State::Cancelled;
}

void AppStoreLedger::Consume(Call& call, const QString& token)
{
    call.data.Run("UPDATE app_store_sales SET consumed = 1 WHERE token = ?", token);
}
