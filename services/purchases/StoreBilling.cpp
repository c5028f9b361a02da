/*
 * Stands in for a phone's app store by asking the local game server over HTTP. Each question
 * starts a coroutine and returns at once; AskAsync sends it with the stored account, and the
 * outcome is raised as an event. Destroying the object cancels life, and a question cancelled that
 * way ends without an event.
 */
#include "services/purchases/StoreBilling.h"

#include <QUrlQuery>
#include <QUuid>

namespace {
constexpr double listSeconds = 10;
constexpr double withoutLimit = 0; // A player may take his time to pay.
constexpr int buyTries = 3;

QString NewId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}
}

void LocalStoreBilling::Connect(const QString&)
{
    Forget(ConnectAsync());
}

void LocalStoreBilling::Buy(const QString& productId, const QString& developerPayload)
{
    Forget(BuyAsync(productId, developerPayload));
}

void LocalStoreBilling::Consume(const QString& productId)
{
    Forget(ConsumeAsync(productId));
}

void LocalStoreBilling::QueryPurchases()
{
    Forget(QueryAsync());
}

QString LocalStoreBilling::Account()
{
    const QString key = QStringLiteral("LocalStore.Account");
    // Made once and saved at once: a new id after a restart would lose sight of purchases that
    // still wait to be consumed.
    if (!preferences.HasKey(key))
    {
        preferences.SetString(key, NewId());
        preferences.Save();
    }
    return preferences.GetString(key);
}

template <class T>
Task<LocalStoreBilling::Answer<T>> LocalStoreBilling::AskAsync(QByteArray method, QString operation, Json question,
                                                               double timeoutSeconds)
{
    HttpRequest request;
    request.method = method;
    request.url = QUrl(endpoint.BaseUrl() + "/store/" + operation);
    request.timeoutSeconds = timeoutSeconds;
    question["account"] = Account();
    if (method == "GET")
    {
        QUrlQuery query;
        // Each value must be readable as a string here. Only ListAsync asks with GET, and its
        // question holds just the account.
        for (const auto& [name, value] : question.items())
            query.addQueryItem(QString::fromStdString(name), value.template get<QString>());
        request.url.setQuery(query);
    }
    else
    {
        request.headers = {{"Content-Type", "application/json"}};
        request.body = WriteJson(question);
    }
    // Copied before the wait, because the object may be gone afterwards. The check on the copy
    // then throws before any member is touched.
    const CancellationToken alive = life.Token();
    const HttpReply reply = co_await http.SendAsync(std::move(request), alive);
    alive.ThrowIfCancelled();
    Answer<T> answer;
    try
    {
        const Json body = reply.status ? ParseJson(reply.body) : Json();
        if (reply.IsSuccess())
            answer.value = body.get<T>();
        else if (reply.status)
            answer.failure = QString::fromStdString(body.value("message", std::string("refused")));
        else
            answer.failure = QStringLiteral("the store gave no answer");
    }
    catch (const std::exception&)
    {
        answer.failure = QStringLiteral("the store's answer cannot be read");
    }
    // Lost means that the store may have acted: status 0, or a success whose body cannot be read.
    // A 409 is a clear refusal, even with an unreadable body.
    answer.isLost = !answer.value && (reply.status == 0 || reply.IsSuccess());
    co_return answer;
}

Task<LocalStoreBilling::Answer<std::vector<StorePurchase>>> LocalStoreBilling::ListAsync()
{
    return AskAsync<std::vector<StorePurchase>>("GET", QStringLiteral("owned"), Json::object(), listSeconds);
}

Task<> LocalStoreBilling::ConnectAsync()
{
    // No separate question exists for connecting, so a readable list proves that the store is
    // there; its contents are dropped.
    const Answer<std::vector<StorePurchase>> answer = co_await ListAsync();
    if (answer.value)
        BillingSupported.Raise();
    else
        BillingNotSupported.Raise(answer.failure);
}

Task<> LocalStoreBilling::BuyAsync(QString productId, QString developerPayload)
{
    // A lost answer is asked for again under the same id: the store sells once for each.
    const Json question{{"productId", productId}, {"payload", developerPayload}, {"requestId", NewId()}};
    Answer<StorePurchase> answer;
    // The first turn needs its own condition, as isLost starts out false. Three lost answers end
    // the loop at tries=3 with PurchaseFailed, while a refusal ends it after one request.
    for (int tries = 0; tries == 0 || (answer.isLost && tries < buyTries); ++tries)
        answer = co_await AskAsync<StorePurchase>("POST", QStringLiteral("buy"), question, withoutLimit);
    if (answer.value)
        PurchaseSucceeded.Raise(*answer.value);
    else
        PurchaseFailed.Raise(answer.failure);
}

Task<> LocalStoreBilling::ConsumeAsync(QString productId)
{
    const Answer<StorePurchase> answer =
        co_await AskAsync<StorePurchase>("POST", QStringLiteral("consume"), {{"productId", productId}}, withoutLimit);
    if (answer.value)
        ConsumeSucceeded.Raise(*answer.value);
    else
        ConsumeFailed.Raise(answer.failure);
}

Task<> LocalStoreBilling::QueryAsync()
{
    const Answer<std::vector<StorePurchase>> answer = co_await ListAsync();
    // An empty list is raised too, but a failure raises nothing, so no listener may count on this
    // event.
    if (answer.value)
        PurchasesListed.Raise(*answer.value);
}
