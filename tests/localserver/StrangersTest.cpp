/*
 * Puts the server before callers and data it must not put up with: requests that a browser sends
 * on behalf of a page, a client that asks without ever reading, and a database file with a wiped
 * page. Each test also shows the opposite case, in which an ordinary request or the restored file
 * is accepted, so that a server refusing everything would fail too.
 */
#include "localserver/core/Database.h"
#include "tests/localserver/ServerTest.h"

#include <QTcpSocket>
#include <QThread>

TEST_F(ServerTest, APageInABrowserCommandsNothing)
{
    const QByteArray token = SignIn("install-0001");
    // Builds the request by hand because Post would fix the method. A GET goes out without a body.
    const auto ask = [&](const char* method, const QString& path, const Headers& headers) {
        HttpRequest request = Request(path, {{"value", 0}}, headers);
        request.method = method;
        if (request.method == "GET")
            request.body.clear();
        return Send(request).status;
    };
    const struct
    {
        const char* method;
        const char* path;
    } wishes[] = {{"POST", "/session/custom"},     {"POST", "/test/energy"},
                  {"POST", "/test/silent"},        {"GET", "/status"},
                  {"GET", "/test/energy?value=0"}, {"GET", "/test/chests"},
                  {"GET", "/images/kits/1.png"},   {"GET", "/store/owned?account=x"}};
    // Eight paths with four headers each make 32 requests. Even "null" as origin and "same-origin"
    // as site are refused, since the mere presence of a page behind the request is enough.
    for (const auto& [method, path] : wishes)
        for (const auto& [name, value] : Headers{{"Origin", "http://somewhere.example"},
                                                 {"Origin", "null"},
                                                 {"Sec-Fetch-Site", "cross-site"},
                                                 {"Sec-Fetch-Site", "same-origin"}})
            EXPECT_EQ(ask(method, path, {{name, value}}), 403) << method << ' ' << path << ' ' << value.data();
    // Browsers that don't say where a picture is asked from change nothing by it.
    EXPECT_EQ(ask("GET", "/test/chests", {}), 409);
    // Several of the refused requests asked for an energy of 0. The 6 shows that they were turned
    // away before they did anything.
    EXPECT_EQ(Rpc(token, "wallet_get").body["energy"]["value"], 6);
    EXPECT_EQ(ask("GET", "/store/owned?account=x", {}), 200);
    EXPECT_EQ(ask("GET", "/status", {{"Sec-Fetch-Site", "none"}}), 200) << "typed by whoever runs the server";
}

TEST_F(ServerTest, WhoeverAsksAndNeverReadsIsHungUpOn)
{
    const QByteArray token = SignIn("install-0001");
    const QByteArray body = R"({"pageSize":200})";
    const QByteArray question = "POST /rpc/cards_list_players HTTP/1.1\r\nHost: x\r\nAuthorization: Bearer " + token +
                                "\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body;
    QTcpSocket deaf;
    // Qt stops taking bytes from the system once this one-byte buffer is full, so the answers pile
    // up on the server's side.
    deaf.setReadBufferSize(1);
    deaf.connectToHost("127.0.0.1", server.port);
    ASSERT_TRUE(deaf.waitForConnected());
    int asked = 0;
    // Ends early when the server hangs up. Otherwise 300 questions at 30 ms or more apart take at
    // least nine seconds, and the test fails.
    for (; asked < 300 && deaf.state() == QTcpSocket::ConnectedState; ++asked)
    {
        deaf.write(question);
        // No event loop runs here, so this wait is what sends the bytes and lets the socket notice
        // that it was closed.
        deaf.waitForBytesWritten();
        QThread::msleep(30);
    }
    EXPECT_LT(asked, 300);
    EXPECT_EQ(Rpc(token, "wallet_get").status, 200);
}

TEST_F(ServerTest, ADamagedDataFileIsRefusedAtTheStart)
{
    SignIn("install-0001");
    server.Kill();
    {
        // Closed again at the end of the scope, so that no Database holds the file while its pages
        // are counted and overwritten.
        Database whole(server.dataFile);
    }
    constexpr qint64 pageSize = 4096;
    QFile file(server.dataFile);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    const qint64 pages = file.size() / pageSize;
    // Makes sure that the first, second, middle and last page are four different ones.
    ASSERT_GT(pages, 20);
    for (const qint64 page : {qint64(0), qint64(1), pages / 2, pages - 1})
    {
        file.seek(page * pageSize);
        const QByteArray kept = file.read(pageSize);
        const auto write = [&](const QByteArray& bytes) {
            file.seek(page * pageSize);
            file.write(bytes);
            // Database opens the file by itself and would not see bytes still waiting in this
            // object's buffer.
            file.flush();
        };
        write(QByteArray(pageSize, 0));
        EXPECT_THROW(Database{server.dataFile}, std::runtime_error) << page;
        write(kept);
        // With the old bytes back the file opens again, so the refusal was due to this page alone,
        // and the next round starts from a whole file.
        EXPECT_NO_THROW(Database{server.dataFile}) << page;
    }
}
