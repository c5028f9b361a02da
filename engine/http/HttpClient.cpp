#include "engine/http/HttpClient.h"

#include "engine/tasks/CompletionSource.h"

#include <QNetworkInterface>
#include <QNetworkReply>
#include <QPointer>

#include <algorithm>

namespace {
/// Ends a reply with its caller. The client may be gone by then, and its replies with it.
struct ReplyGuard
{
    QPointer<QNetworkReply> reply;
    QMetaObject::Connection answered;
    ~ReplyGuard()
    {
        if (!reply)
            return;
        // Nobody else: Qt itself hears through the reply's signals that it ends. Else the connection waits for the rest
        // of the request for good, and after six of them the game never reaches its server again.
        QObject::disconnect(answered);
        reply->abort();
        reply->deleteLater();
    }
};

HttpReply Read(QNetworkReply& reply)
{
    HttpReply result;
    result.status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    result.body = reply.readAll();
    for (const auto& [name, value] : reply.rawHeaderPairs())
        result.headers.emplace_back(name, value);
    if (reply.error() != QNetworkReply::NoError)
        result.errorText = reply.errorString();
    // A body that broke off half-way came with a good status all the same.
    const bool brokeOff = reply.error() != QNetworkReply::NoError && reply.error() < QNetworkReply::ContentAccessDenied;
    if (result.status == 0 || brokeOff)
        result.outcome = HttpOutcome::ConnectionError;
    else
        result.outcome = result.status / 100 == 2 ? HttpOutcome::Success : HttpOutcome::ProtocolError;
    return result;
}
}

HttpClient::HttpClient(bool serverIsLocal) : serverIsLocal(serverIsLocal)
{
    manager.setRedirectPolicy(QNetworkRequest::NoLessSafeRedirectPolicy);
}

HttpClient::~HttpClient()
{
    closing.Cancel();
}

Task<HttpReply> HttpClient::SendAsync(HttpRequest request, CancellationToken token)
{
    const CancellationSource stop{token, closing.Token()};
    stop.Token().ThrowIfCancelled();

    QNetworkRequest sent(request.url);
    for (const auto& [name, value] : request.headers)
        sent.setRawHeader(name, value);
    // Headers carry tokens and go along with a redirection, so it may not lead to somebody else.
    if (!request.headers.empty())
        sent.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);

    // The reply is done, the time is up, or the caller gave up: the first of them ends the wait.
    CompletionSource<bool> answered;
    const Subscription cancelled = stop.Token().Register([&answered] { answered.TryCancel(); });
    ReplyGuard guard{manager.sendCustomRequest(sent, request.method, request.body), {}};
    guard.answered = QObject::connect(guard.reply, &QNetworkReply::finished, guard.reply,
                                      [&answered] { answered.TryComplete(true); });
    Subscription timer;
    if (request.timeoutSeconds > 0)
        timer = FrameLoop::Current().Updating.Subscribe(
            [&answered, end = FrameLoop::Current().RealTime() + request.timeoutSeconds](double) {
                if (FrameLoop::Current().RealTime() >= end)
                    answered.TryComplete(false);
            });

    const bool inTime = co_await answered.Task();
    if (inTime && !guard.reply)
        throw Cancelled{}; // The client died between the answer and this frame.
    if (inTime)
        co_return Read(*guard.reply);
    HttpReply late;
    late.outcome = HttpOutcome::TimedOut;
    late.errorText = QStringLiteral("no answer in time");
    co_return late;
}

bool HttpClient::IsInternetReachable() const
{
    if (serverIsLocal)
        return true;
    const auto interfaces = QNetworkInterface::allInterfaces();
    return std::ranges::any_of(interfaces, [](const QNetworkInterface& one) {
        const auto flags = one.flags();
        return flags.testFlag(QNetworkInterface::IsRunning) && !flags.testFlag(QNetworkInterface::IsLoopBack) &&
               !one.addressEntries().isEmpty();
    });
}
