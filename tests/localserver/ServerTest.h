/*
 * Starts a server process for each test and lets the test talk to it as a client would. A call
 * goes down from Rpc through Post, Raw and Send, and Send keeps running until the reply has
 * arrived, so tests read as plain sequential code. SignIn turns an id into the token that Rpc
 * sends along as a bearer. The server's rules and clock are changed over the same HTTP, through
 * paths under /test/.
 */
#pragma once

#include "engine/http/HttpClient.h"
#include "engine/json/Json.h"
#include "tests/support/RealFrames.h"
#include "tests/support/ServerProcess.h"

#include <gtest/gtest.h>

/// The real server in a process of its own, spoken to over plain HTTP.
struct ServerTest : testing::Test
{
    struct Reply
    {
        int status;
        QByteArray text;
        Json body;
        // Gives "" when the body has no "__error", so comparing with "" is how the tests ask for
        // success.
        std::string Error() const { return body.contains("__error") ? body["__error"]["key"].get<std::string>() : ""; }
    };
    using Headers = std::vector<std::pair<QByteArray, QByteArray>>;
    HttpRequest Request(const QString& path, const Json& body, Headers headers = {})
    {
        HttpRequest request;
        request.method = "POST";
        request.url = QUrl(server.Url() + path);
        request.headers = std::move(headers);
        request.headers.emplace_back("Content-Type", "application/json");
        request.body = WriteJson(body);
        return request;
    }
    HttpReply Raw(const QString& path, const Json& body, Headers headers = {})
    {
        return Send(Request(path, body, std::move(headers)));
    }
    HttpReply Send(HttpRequest request)
    {
        std::optional<HttpReply> reply;
        // The lambda captures nothing. What it needs is passed as arguments, which live in the
        // coroutine's frame, while captures would be gone with the temporary lambda at the first
        // suspension.
        Forget([](HttpClient* http, HttpRequest request, std::optional<HttpReply>* reply) -> Task<> {
            *reply = co_await http->SendAsync(std::move(request));
        }(&http, std::move(request), &reply));
        EXPECT_TRUE(RunUntil([&] { return reply.has_value(); }, 15));
        return *reply;
    }
    Reply Post(const QString& path, const Json& body, Headers headers = {})
    {
        const HttpReply reply = Raw(path, body, std::move(headers));
        // Parsing is told not to throw: text that is no JSON becomes a discarded value, and status
        // and raw text can still be checked.
        return {reply.status, reply.body, Json::parse(reply.body.begin(), reply.body.end(), nullptr, false)};
    }
    QByteArray SignIn(const QString& id, const QString& kind = "custom")
    {
        return Post("/session/" + kind, {{"id", id}, {"create", true}}).body.at("token").get<QString>().toUtf8();
    }
    /// With plenty of everything, and contracts of one length.
    QByteArray SignInRich(const QString& id)
    {
        // Has to come before the sign-in, because it sets what a new player starts with.
        Post("/test/newcomers",
             {{"wallet", {{"coin", 1000}, {"money", 50000}, {"token", 500}, {"health_point", 20}}}, {"contract", 30}});
        return SignIn(id);
    }
    Reply Rpc(const QByteArray& token, const QString& procedure, const Json& body = Json::object(),
              const QByteArray& requestId = {})
    {
        // An empty requestId still sends the header. Two calls with the same non-empty id are
        // expected to get the same answer.
        return Post("/rpc/" + procedure, body, {{"Authorization", "Bearer " + token}, {"X-Request-Id", requestId}});
    }
    QString Code()
    {
        EXPECT_TRUE(server.WaitFor("code for \\S+ is (\\d{4})\n"));
        // Forgotten once read, so that the next call waits for a new code and doesn't find this
        // one again.
        server.output.clear();
        return server.match.captured(1);
    }

    // Built in this order and torn down in reverse: the server goes first and the frame loop last.
    FrameLoop frames;
    HttpClient http{true};
    ServerProcess server{TOLVAR_SERVER};
};
