/*
 * Runs HttpClient against a real TCP server on the local machine that plays back canned bytes. A
 * test sets `answer` and calls `Send`, which runs the loop until the coroutine has stored its
 * reply, while `received` collects the raw request for checking. Later tests keep the Task instead
 * and end requests by a token, by destroying the client or by killing a whole process. For that
 * last case the test binary starts itself again.
 */
#include "engine/http/HttpClient.h"
#include "tests/support/LateLine.h"
#include "tests/support/RealFrames.h"

#include <QProcess>
#include <QTcpServer>
#include <QTcpSocket>

#include <gtest/gtest.h>

namespace {
/// Answers every connection with the given bytes, or with silence.
struct HttpClientTest : testing::Test
{
    HttpClientTest()
    {
        server.listen(QHostAddress::LocalHost);
        QObject::connect(&server, &QTcpServer::newConnection, [this] {
            QTcpSocket* socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket] {
                received += socket->readAll();
                // With no answer set the connection stays open and silent, which is what the time
                // limit test needs.
                if (answer.isEmpty())
                    return;
                socket->write(answer);
                // Closes only after the written bytes are out. The close marks the end of an
                // answer without Content-Length and cuts short one that promised more.
                socket->disconnectFromHost();
            });
        });
    }
    HttpReply Send(HttpRequest request)
    {
        request.url = QUrl(QStringLiteral("http://127.0.0.1:%1/a?b=c").arg(server.serverPort()));
        HttpReply result;
        bool done = false;
        // The lambda captures nothing and gets all it needs as parameters: these live in the
        // coroutine's frame, while captures would die with the closure at the end of this
        // statement.
        Forget([](HttpClient* http, HttpRequest request, HttpReply* result, bool* done) -> Task<> {
            *result = co_await http->SendAsync(std::move(request));
            *done = true;
        }(&http, std::move(request), &result, &done));
        EXPECT_TRUE(RunUntil([&] { return done; }));
        return result;
    }
    FrameLoop frames;
    HttpClient http;
    QTcpServer server;
    QByteArray answer, received;
};
}

TEST_F(HttpClientTest, SendsWhatItIsGivenAndTellsEveryOutcomeApart)
{
    struct Case
    {
        const char* answer;
        HttpOutcome outcome;
        int status;
        const char* body;
    };
    // The third answer promises 9 bytes and brings 2: a connection error, yet status and body keep
    // what did arrive. The fourth has no status line, so its status stays 0.
    for (const Case& c :
         {Case{"HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi", HttpOutcome::Success, 200, "hi"},
          Case{"HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", HttpOutcome::ProtocolError, 404, "no"},
          Case{"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhi", HttpOutcome::ConnectionError, 200, "hi"},
          Case{"nonsense\r\n\r\n", HttpOutcome::ConnectionError, 0, ""}})
    {
        answer = c.answer;
        // The bytes add up over all connections, so without this `startsWith` would look at an
        // earlier request.
        received.clear();
        const HttpReply reply = Send({.method = "POST", .headers = {{"X-Test", "1"}}, .body = "ask"});
        EXPECT_EQ(reply.outcome, c.outcome) << c.answer;
        EXPECT_EQ(reply.status, c.status) << c.answer;
        EXPECT_EQ(reply.body, c.body) << c.answer;
        EXPECT_TRUE(received.startsWith("POST /a?b=c HTTP/1.1")) << received.toStdString();
        EXPECT_TRUE(received.toLower().contains("x-test: 1") && received.endsWith("ask"));
    }
}

TEST_F(HttpClientTest, ASilentServerRunsIntoTheTimeLimit)
{
    EXPECT_EQ(Send({.timeoutSeconds = 0.1}).outcome, HttpOutcome::TimedOut);
    // With nobody listening the request fails as a connection error, not as a time-out.
    server.close();
    EXPECT_EQ(Send({}).outcome, HttpOutcome::ConnectionError);
}

TEST_F(HttpClientTest, AnAnswerThatCameWhileTheGameSleptCounts)
{
    answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi";
    // Runs after the fixture's own slot, before the answer is sent: one frame of 3600 passes while
    // the request is under way, and it must not count as a time-out.
    QObject::connect(&server, &QTcpServer::newConnection, [this] { frames.Update(3600); });
    EXPECT_EQ(Send({}).outcome, HttpOutcome::Success);
}

TEST_F(HttpClientTest, AnAnswerWithoutEndIsNone)
{
    answer = "HTTP/1.1 200 OK\r\n\r\n" + QByteArray(3 << 20, 'x');
    // Without Content-Length the close ends the body, so all 3145728 bytes count. A limit of
    // 1048576 turns the same answer into an error.
    EXPECT_EQ(Send({}).body.size(), 3 << 20);
    EXPECT_EQ(Send({.maxBytes = 1 << 20}).outcome, HttpOutcome::ConnectionError);
}

TEST_F(HttpClientTest, WhoeverGivesUpEndsAsCancelledAndSoDoesWhoeverOutlivesTheClient)
{
    HttpRequest request;
    request.url = QUrl(QStringLiteral("http://127.0.0.1:%1/").arg(server.serverPort()));
    CancellationSource source;
    // `answer` is empty here, so neither request can end by being answered.
    const Task<HttpReply> given = http.SendAsync(request, source.Token());
    auto shortLived = std::make_unique<HttpClient>();
    const Task<HttpReply> orphan = shortLived->SendAsync(request);
    source.Cancel();
    shortLived.reset();
    frames.Update(0.01);
    EXPECT_TRUE(given.HasFailed());
    EXPECT_TRUE(orphan.HasFailed());
}

TEST_F(HttpClientTest, ManyWhoGiveUpLeaveTheWayFree)
{
    answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi";
    HttpRequest request{.method = "POST", .body = "ask"};
    request.url = QUrl(QStringLiteral("http://127.0.0.1:%1/").arg(server.serverPort()));
    for (int i = 0; i < 60; ++i)
    {
        CancellationSource source;
        const Task<HttpReply> given = http.SendAsync(request, source.Token());
        // `i % 5` gives 0 to 4 rounds of events before the cancel, so the requests are given up at
        // different stages.
        for (int step = 0; step < i % 5; ++step)
            QCoreApplication::processEvents();
        source.Cancel();
        frames.Update(0.01);
        EXPECT_TRUE(given.HasFailed());
    }
    // Sixty abandoned requests must not keep this one from getting through.
    EXPECT_EQ(Send({.method = "POST", .body = "ask", .timeoutSeconds = 5}).outcome, HttpOutcome::Success);
}

namespace {
Task<HttpReply> Pays(HttpClient& http, const QString& server, double timeoutSeconds = 0)
{
    return http.SendAsync({.method = "POST",
                           .url = QUrl(server + "/pay"),
                           .headers = {{"X-Request-Id", "1"}},
                           .body = "ten",
                           .timeoutSeconds = timeoutSeconds});
}
constexpr const char* lineOfKilled = "TOLVAR_TEST_LINE";
}

/// The game that `WhatTheGameHasDroppedNeverArrives` kills.
TEST_F(HttpClientTest, DISABLED_PaysUntilItIsKilled)
{
    // The address comes through the environment, as the parent process sets it before starting
    // this one.
    const Task<HttpReply> paying = Pays(http, qEnvironmentVariable(lineOfKilled));
    // The condition is never true, so the request stays pending until the process is killed or the
    // limit of 60 is reached.
    RunUntil([] { return false; }, 60);
}

TEST_F(HttpClientTest, WhatTheGameHasDroppedNeverArrives)
{
    LateLine line(server.serverPort());
    // Waits until the line holds that many requests, then lets the loop run on for 0.5. For the
    // first request this also outlasts its limit of 0.2, so it is done afterwards.
    const auto isOnItsWay = [&line](int requests) {
        EXPECT_TRUE(RunUntil([&] { return line.held == requests; }, 30));
        RunUntil([] { return false; }, 0.5);
    };
    line.HangsNext(60'000);
    const Task<HttpReply> givenUp = Pays(http, line.Url(), 0.2);
    isOnItsWay(1);
    EXPECT_TRUE(givenUp.IsDone());

    // A client of its own, so that it can be destroyed with its request pending while `http` lives
    // on.
    auto game = std::make_unique<HttpClient>();
    const Task<HttpReply> quit = Pays(*game, line.Url());
    isOnItsWay(2);
    game.reset();

    QProcess killed;
    qputenv(lineOfKilled, line.Url().toUtf8());
    // The child inherits the variable set above. The disabled test runs only with the first flag,
    // and the filter keeps the child from running the other tests.
    killed.start(QCoreApplication::applicationFilePath(),
                 {"--gtest_also_run_disabled_tests", "--gtest_filter=*PaysUntilItIsKilled"});
    isOnItsWay(3);
    killed.kill();
    killed.waitForFinished();

    const Task<HttpReply> wanted = Pays(http, line.Url());
    isOnItsWay(4);
    line.Clears();
    // Three of the four requests were given up and must be accounted for; the fourth has to reach
    // the server, where exactly one POST may show up.
    EXPECT_TRUE(RunUntil([&] { return line.dropped + line.unwanted == 3 && !received.isEmpty(); }));
    EXPECT_EQ(line.unwanted, 0);
    EXPECT_EQ(received.count("POST"), 1);
}
