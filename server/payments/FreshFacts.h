#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "engine/tasks/CompletionSource.h"
#include "server/connectivity/ConnectivityService.h"
#include "server/errors/Result.h"

#include <map>
#include <set>

/// What the game hears from the server, and asks for again when it may have changed or did not come.
enum class Fact
{
    Wallet,
    Shop,
    Packs,
    LuckyBoxes,
    League,
    LeagueOffers, // for who has none
    Squad,
    Conditions, // of the cards: stamina, injury, contract, level
    Profile,    // the club's name, crest and kit
    Quests,
    Calendar, // the daily presents
    // Asked for by the launch. On an open screen they change a price at most.
    Configuration,
    Experiments,
    Adverts,
};
using Facts = std::set<Fact>;

/// Asks for facts that may have changed until they have come. Each is asked for by itself, so that one without an
/// answer holds up no other. A reply that was asked for earlier does not count. The player hears of a lost line only
/// when somebody waits, and then once.
class FreshFacts
{
public:
    static constexpr double FIRST_PAUSE_SECONDS = 1; // Doubled with each failure, up to sixteen.

    FreshFacts(IConnectivityService& connectivity, IRandom& random, IRestLogger& logger,
               INetworkErrorNotifier& networkErrors)
        : connectivity(connectivity), random(random), logger(logger), networkErrors(networkErrors)
    {
    }
    ~FreshFacts() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Each service enrols what it keeps: `facts.Keep(Fact::Shop, *shop, &ShopService::RefreshAsync)`. What nobody
    /// keeps is never outdated. A service that wants to know when its facts are old names a function for that, too.
    template <class Service, class Reply>
    void Keep(Fact fact, Service& service, Task<Reply> (Service::*refresh)(CancellationToken),
              void (Service::*outdate)() = nullptr)
    {
        kept[fact].fetch = [&service, refresh] { return Outcome((service.*refresh)(CancellationToken().Quietly())); };
        if (outdate)
            kept[fact].outdate = [&service, outdate] { (service.*outdate)(); };
    }

    /// Brings them up to date. Ends when they have been asked for; what did not come then is asked for in silence.
    /// `isTold` when the player knows already that the line is lost.
    Task<> RefreshAsync(Facts facts, bool isTold = false);
    /// The same for facts that are outdated already. Those that are fresh are not waited for.
    Task<> CatchUpAsync(Facts facts, bool isTold = false);
    /// Without waiting, and without a word to the player. After a call without an answer, the first question waits for
    /// the line.
    void Outdate(const Facts& facts, bool isLineDown = false);

    bool AreFresh(const Facts& facts) const;
    /// Ends when all of them are fresh, however long that takes. The player hears nothing meanwhile: let him see
    /// something.
    Task<> UntilFreshAsync(Facts facts);

private:
    struct Kept
    {
        std::function<Task<Result<>>()> fetch;
        std::function<void()> outdate;
        int outdated = 0;      // how often
        int asked = 0;         // how often
        int answered = 0;      // the latest question that has ended
        GameServerError error; // what it ended with
        bool isFresh = true;
        bool isAsking = false;
        CompletionSource<> ended; // the running question
        CompletionSource<> hurry; // Ends the pause before the next one.
    };
    template <class Reply>
    static Task<Result<>> Outcome(Task<Reply> refresh)
    {
        const Reply reply = co_await refresh;
        if constexpr (std::is_same_v<Reply, bool>)
            co_return reply ? Result<>::Ok() : Result<>::Fail({});
        else
            co_return reply.IsSuccess() ? Result<>::Ok() : Result<>::Fail(reply.Error());
    }
    Task<> AskAsync(Kept& one, bool isLineDown);
    Task<bool> AskOnceAsync(Kept& one);
    Task<> WaitForLineAsync(Kept& one, int failures);
    Task<bool> ProbeAsync();

    IConnectivityService& connectivity;
    IRandom& random;
    IRestLogger& logger;
    INetworkErrorNotifier& networkErrors;
    std::map<Fact, Kept> kept;
    std::optional<Task<bool>> probe; // All facts wait for the same one.
    CancellationSource life;
};
