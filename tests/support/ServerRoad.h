/*
 * Joins the real client, session, connectivity and payment code to a fake HTTP line, as a base for
 * tests that script the server. Tests sign in with made-up tokens, start a call and pass its task
 * to `Get`, which runs the frames. Clock and random numbers are fixed at the start, so a run can
 * be repeated.
 */
#pragma once

#include "engine/random/Random.h"
#include "server/client/GameServerClientImpl.h"
#include "server/connectivity/ConnectivityService.h"
#include "server/payments/PaidCalls.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "server/session/AuthTokenProvider.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/FakeNotifier.h"

class FakeBundle : public IBundleVersionProvider
{
public:
    int GetBundleCode() const override { return 57; }
};

/// The whole road to the server over a scripted line, in a stepped clock that begins at `start`.
class ServerRoad
{
public:
    // In milliseconds, while the tokens below count in seconds.
    static constexpr qint64 start = 1'800'000'000'000;

    ServerRoad() { frames.SetWallTime(start); }

    /// As the server makes them.
    static QString Token(const QString& user, qint64 expiresInSeconds, const char* use = "auth")
    {
        // Expiry is counted from `start`: 3600 gives 1,800,003,600, and a negative number makes a
        // token that has already run out.
        const Json claims{{"uid", user}, {"usn", "n-" + user}, {"exp", start / 1000 + expiresInSeconds}, {"use", use}};
        return WriteJson(claims).toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals) +
               ".signature";
    }
    static QByteArray Tokens(const QString& user, qint64 expiresInSeconds = 3600)
    {
        return WriteJson({{"token", Token(user, expiresInSeconds)}, {"refreshToken", Token(user, 2592000, "refresh")}});
    }
    void SignIn(qint64 expiresInSeconds = 3600, qint64 refreshExpiresInSeconds = 2592000)
    {
        // Goes straight into the store, without a request to the server.
        store.Save(GameServerTransport::RestoreSession(Token("u-1", expiresInSeconds),
                                                       Token("u-1", refreshExpiresInSeconds, "refresh")));
    }
    /// The result of a task that is over after a few frames.
    template <class T>
    T Get(Task<T> task, double seconds = 0.1)
    {
        // The frames run first, so the task must be over by then; otherwise `value()` below throws
        // on the empty result.
        frames.Advance(seconds);
        std::optional<T> result;
        // The lambda takes parameters and captures nothing, because captures would die with the
        // lambda while the coroutine may still run.
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        return std::move(result).value();
    }

    // Each member is built from those above it, so the order of these lines matters.
    FrameLoop frames;
    FakeHttp http;
    FakeLogger logger;
    FakeBundle bundle;
    FakeNotifier notifier;
    SeededRandom random{1};
    MemoryPreferences preferences;
    GameServerEndpoint endpoint = GameServerEndpoint::From(QUrl("https://game.test:443"), "server-key");
    GameServerTransport transport{http, endpoint, bundle, random};
    GameServerClientImpl client{transport, logger};
    SessionStore store{preferences};
    ConnectivityService connectivity{http, endpoint, logger};
    GameServerAuthTokenProvider tokens{client, store, logger, nullptr};
    RpcServices services{client, store, logger, tokens, connectivity, notifier};
    GameServerRpcCaller caller{services};
    FreshFacts facts{connectivity, random, logger, notifier};
    PaidCalls paid{facts, notifier, nullptr};
};
