#include "benchmarks/Promises.h"
#include "services/league/LeagueService.h"
#include "services/match/MatchService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/doors/Match.h"
#include "ui/match/hud/HUDPageView.h"

namespace {
/// What the window needs for each frame, from its first look at the page to the picture on the screen.
class FrameCosts
{
public:
    explicit FrameCosts(QQuickWindow& window)
    {
        begun = QObject::connect(&window, &QQuickWindow::beforeSynchronizing, &window, [this] { timer.start(); },
                                 Qt::DirectConnection);
        ended = QObject::connect(&window, &QQuickWindow::frameSwapped, &window,
                                 [this] { costs.push_back(double(timer.nsecsElapsed()) / 1e6); }, Qt::DirectConnection);
    }
    ~FrameCosts()
    {
        QObject::disconnect(begun);
        QObject::disconnect(ended);
    }
    double Median()
    {
        std::ranges::sort(costs);
        return costs.empty() ? 1e9 : costs[costs.size() / 2];
    }

private:
    QElapsedTimer timer;
    std::vector<double> costs;
    QMetaObject::Connection begun, ended;
};

/// The page of a running match in the whole game, with a server of its own.
void AWatchedMatch(benchmark::State& state)
{
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "bench"};
    player.JoinsAsGuest();
    const auto wait = [&player](auto task) { EXPECT_TRUE(player.Waits([&] { return task.IsDone(); })); };
    wait(player.Get<ILeagueApi>().JoinLeague("azadegan", {}));
    wait(player.Get<LeagueService>().RefreshAsync({}));
    double play = 1e9;
    for (auto _ : state)
    {
        wait(player.Get<MatchService>().StartNextMatchAsync({}));
        Forget(player.Get<PageFlow>().ShowAsync(HUDPageBuilder().Build()));
        auto* page = player.Sees<HUDPageView>();
        EXPECT_TRUE(player.Waits([&] { return page->managePlayersButton->opacity() == 1; }, 30));
        FrameCosts costs(*player.window);
        QTest::qWait(6000);
        play = std::min(play, costs.Median());
    }
    Promises::Keep(state, "a frame of the running match with both elevens", play, 33, "ms");
}
BENCHMARK(AWatchedMatch)->Iterations(1)->Unit(benchmark::kSecond);
}
