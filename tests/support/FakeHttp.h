/*
 * Stands in for the network. SendAsync files each request as an Exchange, lets the rule answer it
 * if there is one, and then waits for the exchange's reply. A test ends the wait through Answer or
 * Break, and the caller can end it through the token. Finished exchanges stay in the list in the
 * order they were sent, so Last and Count look at the whole history.
 */
#pragma once

#include "engine/http/IHttp.h"
#include "engine/tasks/CompletionSource.h"

#include <deque>
#include <functional>
#include <memory>

/// Answers when the test says so, or by a rule. Keeps what was asked.
class FakeHttp : public IHttp
{
public:
    struct Exchange
    {
        HttpRequest request;
        CompletionSource<HttpReply> reply;
        QString Path() const { return request.url.path(); }
        QByteArray Header(const QByteArray& name) const
        {
            // The first header of that name wins. A missing header reads the same as an empty one.
            for (const auto& [key, value] : request.headers)
                if (key == name)
                    return value;
            return {};
        }
        void Answer(const QByteArray& body, int status = 200)
        {
            HttpReply answer;
            answer.status = status;
            // Integer division: 200 to 299 give 2 and count as success, while 304 gives 3 and 404
            // gives 4, both a ProtocolError.
            answer.outcome = status / 100 == 2 ? HttpOutcome::Success : HttpOutcome::ProtocolError;
            answer.body = body;
            reply.TryComplete(answer);
        }
        void Break(HttpOutcome outcome = HttpOutcome::ConnectionError)
        {
            HttpReply answer;
            answer.outcome = outcome;
            answer.errorText = "broken";
            reply.TryComplete(answer);
        }
    };

    std::vector<std::shared_ptr<Exchange>> exchanges;
    /// Called for each request; may answer it at once.
    std::function<void(Exchange&)> rule;
    bool hasRoute = true;

    Task<HttpReply> SendAsync(HttpRequest request, CancellationToken token) override
    {
        const auto exchange = std::make_shared<Exchange>();
        exchange->request = std::move(request);
        // Filed before the rule runs, so that a rule can already find its own request with Last or
        // Count.
        exchanges.push_back(exchange);
        if (rule)
            rule(*exchange);
        const Subscription link = token.Register([exchange] { exchange->reply.TryCancel(); });
        const HttpReply reply = co_await exchange->reply.Task();
        co_return reply;
    }
    bool IsInternetReachable() const override { return hasRoute; }
    // Needs at least one request, since back() of an empty vector is undefined.
    Exchange& Last() { return *exchanges.back(); }
    int Count(const QString& path) const
    {
        int count = 0;
        for (const auto& exchange : exchanges)
            count += exchange->Path() == path;
        return count;
    }
};
