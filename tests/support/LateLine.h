#pragma once

#include "engine/random/Random.h"

#include <QByteArray>
#include <QElapsedTimer>
#include <QList>
#include <QString>

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <atomic>
#include <list>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

/// The way between game and server as it is in a tunnel: it takes what the game asks, and passes it on later. Only what
/// the game has dropped by then stays away, and closing a connection is not enough for that.
class LateLine
{
public:
    explicit LateLine(quint16 server) : server(server), listener(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address = Loopback(0);
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
        EXPECT_EQ(listen(listener, 100), 0);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        clock.start();
        // A thread of its own: the game's may stand still.
        carrier = std::jthread([this](const std::stop_token& stop) {
            while (!stop.stop_requested())
                Carry();
        });
    }
    ~LateLine()
    {
        carrier.request_stop();
        carrier.join();
        for (const Connection& one : connections)
            End(one);
        close(listener);
    }
    QString Url() const { return QStringLiteral("http://127.0.0.1:%1").arg(port); }

    /// So many of a hundred requests arrive up to so much later, until it is 0 of them.
    void Delays(int ofHundred, int milliseconds)
    {
        delay = milliseconds;
        late = ofHundred;
    }
    /// The procedure that is asked for next answers nobody for so long, and all others do.
    void HangsNext(int milliseconds) { hang = milliseconds; }
    /// What is still on its way arrives now.
    void Clears()
    {
        late = 0;
        hang = 0;
        clears = true;
    }

    std::atomic<int> held = 0;
    std::atomic<int> dropped = 0;
    std::atomic<int> unwanted = 0; // came to the server although the game had given them up

private:
    struct Connection
    {
        int game;
        int server = -1; // Nobody has asked yet.
        QByteArray waiting;
        qint64 until = 0;
        bool hasGameEnded = false;
    };

    static sockaddr_in Loopback(quint16 port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }
    static void End(const Connection& one)
    {
        close(one.game);
        if (one.server >= 0)
            close(one.server);
    }
    static short StateOf(int socket, short wanted)
    {
        pollfd one{socket, wanted, 0};
        poll(&one, 1, 0);
        return one.revents;
    }

    void Carry()
    {
        std::vector<pollfd> ears{{listener, POLLIN, 0}};
        for (const Connection& one : connections)
        {
            ears.push_back({one.waiting.isEmpty() && !one.hasGameEnded ? one.game : -1, POLLIN, 0});
            ears.push_back({one.server, POLLIN, 0});
        }
        poll(ears.data(), ears.size(), 5);
        if (clears.exchange(false))
        {
            hangsUntil = 0;
            for (Connection& one : connections)
                one.until = 0;
        }
        std::size_t ear = 1;
        for (auto one = connections.begin(); one != connections.end(); ear += 2)
        {
            const bool lives = (one->waiting.isEmpty() || clock.elapsed() < one->until || Arrives(*one)) &&
                               (!ears[ear].revents || HearsGame(*one)) && (!ears[ear + 1].revents || HearsServer(*one));
            if (!lives)
                End(*one);
            one = lives ? std::next(one) : connections.erase(one);
        }
        if (ears[0].revents)
            connections.push_back({.game = accept(listener, nullptr, nullptr), .waiting = {}});
    }

    bool HearsGame(Connection& one)
    {
        char bytes[65536];
        const ssize_t size = recv(one.game, bytes, sizeof bytes, 0);
        if (size > 0)
        {
            const QByteArray asked(bytes, size);
            one.until = HeldUntil(asked);
            if (one.until == 0)
                return PassesOn(one, asked);
            one.waiting = asked;
            ++held;
            return true;
        }
        one.hasGameEnded = true;
        return size == 0 && one.server >= 0 && shutdown(one.server, SHUT_WR) == 0;
    }
    static bool HearsServer(const Connection& one)
    {
        char bytes[65536];
        const ssize_t size = recv(one.server, bytes, sizeof bytes, 0);
        return size > 0 && (one.hasGameEnded || send(one.game, bytes, std::size_t(size), MSG_NOSIGNAL) == size);
    }
    bool Arrives(Connection& one)
    {
        const short state = StateOf(one.game, POLLRDHUP);
        if (state & POLLERR)
        {
            ++dropped;
            return false;
        }
        unwanted += (state & POLLRDHUP) != 0;
        return PassesOn(one, std::exchange(one.waiting, {}));
    }
    bool PassesOn(Connection& one, const QByteArray& asked) const
    {
        if (one.server < 0)
        {
            one.server = socket(AF_INET, SOCK_STREAM, 0);
            const sockaddr_in address = Loopback(server);
            if (connect(one.server, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
                return false;
        }
        return send(one.server, asked.constData(), std::size_t(asked.size()), MSG_NOSIGNAL) == asked.size();
    }

    /// 0 for what goes on at once. What players ask carries an id; who tests them has a good line.
    qint64 HeldUntil(const QByteArray& asked)
    {
        if (!asked.contains("X-Request-Id"))
            return 0;
        const qint64 now = clock.elapsed();
        const QByteArray procedure = asked.left(asked.indexOf(" HTTP/")).split('?').first();
        if (const int length = hang.exchange(0))
        {
            hanging = procedure;
            hangsUntil = now + length;
        }
        if (procedure == hanging && now < hangsUntil)
            return hangsUntil;
        return chance.Range(0, 100) < late.load() ? now + chance.Range(delay / 4, delay.load()) : 0;
    }

    const quint16 server;
    const int listener;
    quint16 port = 0;
    std::atomic<int> late = 0;
    std::atomic<int> delay = 0;
    std::atomic<int> hang = 0;
    std::atomic<bool> clears = false;
    // The carrier's alone.
    std::list<Connection> connections;
    SeededRandom chance{24};
    QElapsedTimer clock;
    QByteArray hanging;
    qint64 hangsUntil = 0;
    std::jthread carrier;
};
