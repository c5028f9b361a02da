/*
 * Puts the game's services together over real HTTP, for tests that talk to a running server. The
 * constructor binds this object's own line, preferences, logger and toasts, and then runs the
 * installers. `Wait` drives frames until a task is over, and `Ask` and `Switch` are built on it.
 * Replies pass through `Line`, where a test can alter them before the services read them.
 */
#pragma once

#include "engine/http/HttpClient.h"
#include "engine/random/Random.h"
#include "server/ServerInstallers.h"
#include "server/accounts/RegistrationService.h"
#include "server/errors/ErrorCatalog.h"
#include "services/cards/CardInstallers.h"
#include "services/club/ClubInstallers.h"
#include "services/league/LeagueService.h"
#include "services/packs/PacksService.h"
#include "services/shop/ShopService.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/RealFrames.h"
#include "tests/support/ServerProcess.h"

/// One install of the game without its screens: all services, bound as start-up binds them, over real HTTP.
class RealRoad
{
public:
    /// What the player read.
    struct Toasts : IToastService
    {
        // Messages in the order in which they were shown; kind and duration are dropped.
        QStringList shown;
        void Show(const QString& message, ToastType, std::optional<double>) override { shown << message; }
    };

    /// Over which the server's answers come. A test may change them.
    struct Line : HttpClient
    {
        using HttpClient::HttpClient;
        // Empty by default, and replies then pass through untouched. It gets the last part of the
        // request's path and the parsed body, which it edits in place.
        std::function<void(const QString& procedure, Json& reply)> change;
        Task<HttpReply> SendAsync(HttpRequest request, CancellationToken token = {}) override
        {
            // Read before the request is moved into the base class, after which its url can't be
            // relied on.
            const QString procedure = request.url.path().section('/', -1);
            HttpReply reply = co_await HttpClient::SendAsync(std::move(request), std::move(token));
            // Failed replies stay as they came, so `change` can't turn an error into a success.
            // The body of a successful one must be JSON once `change` is set.
            if (change && reply.IsSuccess())
            {
                Json body = ParseJson(reply.body);
                change(procedure, body);
                reply.body = WriteJson(body);
            }
            co_return reply;
        }
    };

    explicit RealRoad(const QString& serverUrl) : endpoint(GameServerEndpoint::From(QUrl(serverUrl), "server-key"))
    {
        // Bound under both names, so whoever asks for either gets the line that `change` can
        // alter.
        container.Instance<HttpClient>(http).As<IHttp>();
        container.Instance<MemoryPreferences>(preferences).As<IPreferences>();
        container.Instance<UnseededRandom>(random).As<IRandom>();
        container.Instance<FakeLogger>(logger).As<IRestLogger>();
        container.Instance<Toasts>(toasts).As<IToastService>();
        container.Single<NetworkErrorToaster, IToastService>().As<INetworkErrorNotifier>();
        container.Instance<GameServerEndpoint>(endpoint);
        for (const auto install : {GameStateInstaller::InstallBindings,     GameServerInstaller::InstallBindings,
                                   ConnectivityInstaller::InstallBindings,  RegistrationInstaller::InstallBindings,
                                   ConfigInstaller::InstallBindings,        ProfanityFilterInstaller::InstallBindings,
                                   PlayerProfileInstaller::InstallBindings, PlayerCardInstaller::InstallBindings,
                                   BannerAssetInstaller::InstallBindings,   OwnedCardInstaller::InstallBindings,
                                   OutOfSquadInstaller::InstallBindings,    PlayerConditionInstaller::InstallBindings,
                                   ProgressionInstaller::InstallBindings,   CardsConfigInstaller::InstallBindings,
                                   ClubInstaller::InstallBindings,          KitInstaller::InstallBindings,
                                   LogoInstaller::InstallBindings,          SquadSnapshotInstaller::InstallBindings,
                                   TrophyInstaller::InstallBindings,        WalletInstaller::InstallBindings,
                                   ShopInstaller::InstallBindings,          PacksInstaller::InstallBindings,
                                   LeagueInstaller::InstallBindings})
            install(container);
    }

    template <class T>
    T& Get()
    {
        return container.Get<T>();
    }
    /// Lets frames pass until the task is over, and gives its result. The game's clock may run faster than the world's.
    template <class T>
    T Wait(Task<T> task, double speed = 1)
    {
        // Filled by the small coroutine below once the task has a result; `RunUntil` looks at it
        // between frames.
        std::optional<T> result;
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        // The 20 seconds are real ones, whatever the speed: at speed 30 the game's clock can run
        // about 600 seconds in that time. If they run out, the expectation fails and `value()`
        // throws on the empty result.
        EXPECT_TRUE(RunUntil([&] { return result.has_value(); }, 20, speed));
        return std::move(result).value();
    }
    /// The smallest call of all.
    Result<PublicConfigBundle> Ask(double speed = 1) { return Wait(Get<IConfigApi>().GetPublicConfig({}), speed); }
    /// Works the server's test switches.
    void Switch(const QString& name, const Json& body)
    {
        // Posts the body to `/test/<name>` and waits for a success. The request takes the same
        // `http`, so a `change` that is set sees this reply too, with the switch's name as the
        // procedure.
        HttpRequest request;
        request.method = "POST";
        request.url = QUrl(endpoint.BaseUrl() + "/test/" + name);
        request.headers = {{"Content-Type", "application/json"}};
        request.body = WriteJson(body);
        EXPECT_TRUE(Wait(http.SendAsync(request)).IsSuccess());
    }

    Line http{true};
    MemoryPreferences preferences;
    UnseededRandom random;
    FakeLogger logger;
    Toasts toasts;
    GameServerEndpoint endpoint;
    // Declared last and so destroyed first, while the objects that were bound into it still exist.
    Container container;
};
