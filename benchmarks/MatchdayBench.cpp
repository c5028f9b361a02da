/*
 * Measures two moments on a guest's way into a league match: the frames until the prewarmed
 * next-match page is drawn, and the time from the tap on start until the matchmaking page is.
 * League and prewarming are prepared once. Each round then opens the page, taps start and waits
 * until matchmaking has left the screen again, and the best round counts.
 */
#include "benchmarks/Promises.h"
#include "doors/NextMatch.h"
#include "services/experiments/Experiments.h"
#include "services/league/LeagueService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/prematch/matchmaking/MatchMakingPageView.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

namespace {
/// From the play tab into the match, in the whole game with a server of its own.
void TheRoadToTheMatch(benchmark::State& state)
{
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "bench"};
    player.JoinsAsGuest();
    Game& game = player.host->Running();
    const auto wait = [&player](auto task) { EXPECT_TRUE(player.Waits([&] { return task.IsDone(); })); };
    wait(game.Get<ILeagueApi>().JoinLeague("azadegan", {}));
    // openPage dereferences NextMatch, so the league has to be joined and loaded before the first
    // round.
    wait(game.Get<LeagueService>().RefreshAsync({}));
    const auto openPage = [&] {
        Forget(game.Get<PageFlow>().ShowAsync(
            NextMatchPageBuilder().SetMatch(*game.Get<LeagueService>().NextMatch()).Build()));
    };
    /// Milliseconds and frames until a screen of that kind has been drawn.
    const auto measure = [&]<class View>(auto act, View*) {
        int frames = 0;
        const QMetaObject::Connection drawn = QObject::connect(player.window.get(), &QQuickWindow::afterRendering,
                                                               player.window.get(), [&] { ++frames; });
        QElapsedTimer timer;
        timer.start();
        act();
        EXPECT_TRUE(player.Waits([&] { return Player::Find<View>(player.window->Canvas()) != nullptr; }));
        // A view that can be found need not have been painted yet, so one more frame is awaited.
        // If it is found after the first frame, `before` is 1 and the result is 2.
        const int before = frames;
        EXPECT_TRUE(player.Waits([&] { return frames > before; }));
        // The handler counts into a local of this call.
        QObject::disconnect(drawn);
        return std::pair(double(timer.nsecsElapsed()) / 1e6, frames);
    };
    // Done once and outside the measured span, so that the rounds see only the showing of the
    // page.
    wait(game.Get<PageFlow>().PrewarmAsync(QString::fromLatin1(NextMatchPageDataModel::ADDRESS), {}));
    QTest::qWait(500);
    double start = 1e9;
    int frames = 1000;
    for (auto _ : state)
    {
        // The null pointer only carries the type of the view to wait for; it is not read.
        frames = std::min(frames, measure(openPage, static_cast<NextMatchPageView*>(nullptr)).second);
        auto* page = player.Sees<NextMatchPageView>();
        // Awaited before the clock starts, so that the time until the button is enabled does not
        // count as part of the tap.
        EXPECT_TRUE(player.Waits([&] { return page->IsStartEnabled(); }));
        start = std::min(
            start, measure([&] { page->startButton->Click(); }, static_cast<MatchMakingPageView*>(nullptr)).first);
        EXPECT_TRUE(player.SeesNo<MatchMakingPageView>(20));
        QTest::qWait(1000);
    }
    Promises::Keep(state, "the prewarmed next-match page, until it is drawn", frames, 2, "frames");
    Promises::Keep(state, "from the tap on start to the first picture of the show", start, 100, "ms");
}
BENCHMARK(TheRoadToTheMatch)->Iterations(3)->Unit(benchmark::kSecond);
}
