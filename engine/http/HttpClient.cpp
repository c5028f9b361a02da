#include "engine/http/HttpClient.h"

#include "engine/tasks/CompletionSource.h"

#include <QNetworkInterface>
#include <QNetworkReply>
#include <QPointer>

#include <algorithm>
#include <filesystem>

#include <netinet/in.h>
#include <sys/socket.h>

namespace {
/// The system goes on sending what a closed connection still holds, for minutes. The server would then act on a request
/// long after the game has given it up, and told the player so. Qt shows nobody its sockets: all that lead to this port
/// throw away what they hold when they are closed, also by the death of the game.
void ForgetUnsent(int port)
{
    std::error_code none;
    for (std::filesystem::directory_iterator entry("/proc/self/fd", none), end; entry != end; entry.increment(none))
    {
        const int socket = std::atoi(entry->path().filename().c_str());
        sockaddr_in6 peer{}; // An older address has its port in the same place.
        socklen_t size = sizeof peer;
        const linger atOnce{1, 0};
        if (getpeername(socket, reinterpret_cast<sockaddr*>(&peer), &size) == 0 && ntohs(peer.sin6_port) == port)
            setsockopt(socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    }
}

/// Ends a reply with its caller. The client may be gone by then, and its replies with it.
struct ReplyGuard
{
    QPointer<QNetworkReply> reply;
    ~ReplyGuard()
    {
        if (!reply)
            return;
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
    // In HTTP/2 all requests share one connection, and none of them can end it.
    sent.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    // Headers carry tokens and go along with a redirection, so it may not lead to somebody else.
    if (!request.headers.empty())
        sent.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);

    // The reply is done or too long, the time is up, or the caller gave up: the first of them ends the wait.
    CompletionSource<HttpOutcome> answered;
    const Subscription cancelled = stop.Token().Register([&answered] { answered.TryCancel(); });
    const ReplyGuard guard{manager.sendCustomRequest(sent, request.method, request.body)};
    // Only what listens here ends before the reply: Qt itself hears through its signals that it does. Else the
    // connection waits for the rest of the request for good, and after six of them the game never reaches its server
    // again.
    const QObject listener;
    // At once, and not when the game gives up: it may be killed before. A GET changes nothing when it comes late.
    if (request.method != "GET")
        QObject::connect(guard.reply, &QNetworkReply::requestSent, &listener,
                         [url = request.url] { ForgetUnsent(url.port(url.scheme() == "https" ? 443 : 80)); });
    QObject::connect(guard.reply, &QNetworkReply::finished, &listener,
                     [&answered] { answered.TryComplete(HttpOutcome::Success); });
    QObject::connect(guard.reply, &QNetworkReply::readyRead, &listener,
                     [&answered, reply = guard.reply.data(), most = request.maxBytes] {
                         if (reply->bytesAvailable() > most)
                             answered.TryComplete(HttpOutcome::ConnectionError);
                     });
    Subscription timer;
    if (request.timeoutSeconds > 0)
        timer = FrameLoop::Current().Updating.Subscribe([&answered, left = request.timeoutSeconds](double) mutable {
            // While the system lets the game sleep it does not listen: the answer may lie there already.
            left -= std::min(FrameLoop::Current().RealDeltaTime(), 1.0);
            if (left <= 0)
                answered.TryComplete(HttpOutcome::TimedOut);
        });

    HttpReply none;
    none.outcome = co_await answered.Task();
    if (none.outcome == HttpOutcome::Success)
    {
        if (!guard.reply)
            throw Cancelled{}; // The client died between the answer and this frame.
        co_return Read(*guard.reply);
    }
    none.errorText = none.outcome == HttpOutcome::TimedOut ? QStringLiteral("no answer in time")
                                                           : QStringLiteral("an answer without end");
    co_return none;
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
