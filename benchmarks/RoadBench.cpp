/*
 * Measures the way from the client's services to a server and back: one call against a bare
 * request, 32 players playing at once, a new club's first squad, and a squad whose answers are
 * cached already. The first three start a server process and log guests in before the clock runs;
 * the last gets its answers from a scripted server. Each benchmark gathers its times in a vector
 * and hands a median, a ratio or a count to Promises. The number of iterations is fixed, so the
 * vectors have a known size.
 */
#include "benchmarks/Promises.h"
#include "services/club/SquadSnapshot.h"
#include "tests/support/RealRoad.h"
#include "tests/support/ScriptedServer.h"

#include <QElapsedTimer>

#include <algorithm>

namespace {
template <class Action>
double Milliseconds(Action action)
{
    QElapsedTimer timer;
    timer.start();
    action();
    return double(timer.nsecsElapsed()) / 1e6;
}

/// One hiccup of the machine decides nothing.
double Median(std::vector<double> times)
{
    // Only the middle element has to land in its place, so nothing is fully sorted. For an even
    // count it is the upper of the two in the middle: index 250 of 500. There must be at least one
    // time. The vector is a copy, so the caller's order stays.
    std::ranges::nth_element(times, times.begin() + int(times.size() / 2));
    return times[times.size() / 2];
}

void CallThroughTheWholeRoad(benchmark::State& state)
{
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
    road.Wait(road.Get<RegistrationService>().GuestLoginAsync());
    HttpRequest bare;
    bare.method = "POST";
    bare.url = QUrl(road.endpoint.HealthCheckUrl());
    bare.headers = {{"Content-Type", "application/json"}};
    bare.body = "{}";
    std::vector<double> requests, calls;
    for (auto _ : state)
    {
        // The bare request and the full call alternate within each iteration, so a slow spell of
        // the machine falls on both series and mostly cancels out in their ratio.
        requests.push_back(Milliseconds([&] { road.Wait(road.http.SendAsync(bare)); }));
        calls.push_back(Milliseconds([&] { road.Ask(); }));
    }
    state.counters["bare request, ms"] = Median(requests);
    // A ratio of medians: if a bare request takes 3 ms, a call through the whole road may take 6
    // ms.
    Promises::Keep(state, "a call through the whole road, to a bare request", Median(calls) / Median(requests), 2,
                   "times");
}
BENCHMARK(CallThroughTheWholeRoad)->Iterations(500)->Unit(benchmark::kMillisecond);

void ThirtyTwoPlayersAtOnce(benchmark::State& state)
{
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    std::vector<std::unique_ptr<RealRoad>> players;
    for (int i = 0; i < 32; ++i)
    {
        players.push_back(std::make_unique<RealRoad>(server.Url()));
        players.back()->Wait(players.back()->Get<RegistrationService>().GuestLoginAsync());
    }
    constexpr int callsOfEach = 30;
    std::vector<double> times;
    int refusals = 0;
    // A coroutine's captures live in the lambda object and not in its own frame, so everything it
    // needs across a co_await comes in as a parameter. All players append to the same vector and
    // counter without a lock, which requires that they resume on one thread.
    const auto play = [](RealRoad& player, std::vector<double>& times, int& refusals) -> Task<> {
        // Calls 0, 3, 6 and so on save the profile and the others read it: 10 saves and 20 reads
        // for each player.
        for (int call = 0; call < callsOfEach; ++call)
        {
            QElapsedTimer timer;
            timer.start();
            // Reading and changing take turns, as in a game.
            const bool isFine =
                call % 3 ? (co_await player.Get<IPlayerProfileApi>().GetClubProfileAsync({})).IsSuccess()
                         : (co_await player.Get<IPlayerProfileApi>().SaveClubProfileAsync("آرش", "ستاره", 1, 1, {}))
                               .IsSuccess();
            // A refused call adds its time too, because the end of a round is recognised by the
            // number of times alone.
            refusals += !isFine;
            times.push_back(double(timer.nsecsElapsed()) / 1e6);
        }
    };
    for (auto _ : state)
    {
        // The vector keeps growing over the iterations, so the goal is counted from its present
        // size: 960 after the first round, 1920 after the second, 2880 after the third.
        const std::size_t all = times.size() + players.size() * callsOfEach;
        for (const auto& player : players)
            Forget(play(*player, times, refusals));
        RunUntil([&] { return times.size() == all; }, 60);
    }
    // Both indices below need the order. Of 2880 times, index 2851 starts the slowest hundredth
    // and index 1440 is the median.
    std::ranges::sort(times);
    Promises::Keep(state, "32 players at once: refused calls", refusals, 0, "calls");
    Promises::Keep(state, "32 players at once: the slowest hundredth, to the median",
                   times[times.size() * 99 / 100] / times[times.size() / 2], 10, "times");
}
BENCHMARK(ThirtyTwoPlayersAtOnce)->Iterations(3)->Unit(benchmark::kMillisecond);

void FirstSquadOverTheLocalServer(benchmark::State& state)
{
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    std::vector<double> times;
    for (auto _ : state)
    {
        // A new road and a new guest for each iteration, so every refresh is the first one of its
        // club. Connecting and logging in stay outside the measured time.
        RealRoad road{server.Url()};
        road.Wait(road.Get<RegistrationService>().GuestLoginAsync());
        times.push_back(Milliseconds([&] { road.Wait(road.Get<SquadSnapshotService>().RefreshAsync({})); }));
    }
    Promises::Keep(state, "a new club's first squad over the local server", Median(times), 150, "ms");
}
BENCHMARK(FirstSquadOverTheLocalServer)->Iterations(9)->Unit(benchmark::kMillisecond);

void SquadFromWarmCaches(benchmark::State& state)
{
    ScriptedServer server;
    Json owned = Json::array(), squad = Json::array();
    for (int id = 1; id <= 32; ++id)
    {
        // Cards 1 to 11 get status 0 and cards 12 to 32 get status 1, in slots 0 to 31. The cardId
        // here has to match an id in the owned list.
        squad.push_back({{"cardId", id}, {"squadStatus", id > 11 ? 1 : 0}, {"slotIndex", id - 1}});
        owned.push_back({{"id", id},
                         {"playerCardId", 100 + id},
                         {"stats", Json(OwnedCardStats{})},
                         {"progression", Json(CardProgressionSummary{})}});
    }
    server.answers["userclub_get"] = WriteJson({{"club", Json(ClubModel{})}, {"squad", squad}});
    server.answers["cards_owned_list"] = WriteJson({{"items", owned}});
    server.answers["cards_get_player_card"] = WriteJson(Json(PlayerCardModel{}));
    ClubGameServerApi clubApi(server.services, server.paid);
    ClubService clubs(clubApi, server.logger);
    OwnedCardGameServerApi ownedApi(server.services, server.paid);
    OwnedCardService ownedCards(ownedApi);
    PlayerCardGameServerApi cardApi(server.services);
    PlayerCardService cards(cardApi, server.logger);
    SquadSnapshotService snapshots(clubs, ownedCards, cards, server.logger);
    const auto load = [&] { return server.Get(snapshots.RefreshAsync({})).Value()->PlayersByInstanceId().size(); };
    // This load is not timed. It fills the caches that the measured loads read, and shows that all
    // 32 squad entries found their owned card.
    if (load() != 32)
        state.SkipWithError("the squad is not whole");
    std::vector<double> times;
    for (auto _ : state)
        times.push_back(Milliseconds(load));
    Promises::Keep(state, "a squad of 32 cards from warm caches", Median(times), 2, "ms");
}
BENCHMARK(SquadFromWarmCaches)->Iterations(100)->Unit(benchmark::kMillisecond);
}
