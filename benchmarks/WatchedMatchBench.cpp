/*
 * Measures running matches in the whole game: the time of a frame while a match is watched, and
 * the memory and waiting time when ten matches are skipped one after the other. Both start a match
 * through the service, open its page and wait for the page's own elements to tell how far it is.
 * Frames are timed by listening to the window's signals, memory by asking the allocator.
 */
#include "benchmarks/Contender.h"
#include "benchmarks/Promises.h"
#include "doors/MainMenu.h"
#include "doors/Match.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/match/MatchService.h"
#include "ui/match/hud/HUDPageView.h"

#include <malloc.h>

namespace {
/// What the window needs for each frame, from its first look at the page to the picture on the screen.
class FrameCosts
{
public:
    explicit FrameCosts(QQuickWindow& window)
    {
        // Both slots run directly where the signal is emitted, which can be the render thread. A
        // queued call would wait for the event loop and add that wait to the time.
        begun = QObject::connect(
            &window, &QQuickWindow::beforeSynchronizing, &window, [this] { timer.start(); }, Qt::DirectConnection);
        ended = QObject::connect(
            &window, &QQuickWindow::frameSwapped, &window,
            [this] { costs.push_back(double(timer.nsecsElapsed()) / 1e6); }, Qt::DirectConnection);
    }
    ~FrameCosts()
    {
        // The slots hold this object's address and the window lives longer, so they must be gone
        // before the members are.
        QObject::disconnect(begun);
        QObject::disconnect(ended);
    }
    double Median()
    {
        std::ranges::sort(costs);
        // Without a single frame the result is huge and breaks the promise, instead of passing as
        // a fast 0. Sorting in place loses the order of the frames.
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
    Contender contender;
    Player& player = contender.player;
    double play = 1e9;
    for (auto _ : state)
    {
        contender.Awaits(player.Get<MatchService>().StartNextMatchAsync({}));
        Forget(player.Get<PageFlow>().ShowAsync(HUDPageBuilder().Build()));
        auto* page = player.Sees<HUDPageView>();
        // The page fades in or is still being made until this button is fully opaque. The costs
        // are gathered only from then on.
        EXPECT_TRUE(player.Waits([&] { return page->managePlayersButton->opacity() == 1; }, 30));
        FrameCosts costs(*player.window);
        QTest::qWait(6000);
        play = std::min(play, costs.Median());
    }
    Promises::Keep(state, "a frame of the running match with both elevens", play, 33, "ms");
}
BENCHMARK(AWatchedMatch)->Iterations(1)->Unit(benchmark::kSecond);

/// One match after the other, each skipped to its result.
void SkippedMatches(benchmark::State& state)
{
    Contender contender;
    Player& player = contender.player;
    const MatchService& match = player.Get<MatchService>();
    std::vector<double> megabytes;
    double toResult = 0;
    for (auto _ : state)
        for (int played = 0; played < 10; ++played)
        {
            // Sets the energy before every match, so that ten in a row can be started.
            player.SwitchServer("energy", {{"value", 6}});
            player.ChoosesBestEleven();
            contender.Awaits(player.Get<MatchService>().StartNextMatchAsync({}));
            Forget(player.Get<PageFlow>().ShowAsync(HUDPageBuilder().Build()));
            auto* page = player.Sees<HUDPageView>();
            if (!page)
                return state.SkipWithError("no match could be started");
            page->skipProgress->skipButton->Click();
            player.Sees<ConfirmPopupView>()->yesButton->Click();
            // The lock marks the moment from which the time to the result counts. What the server
            // needed before it is left out.
            EXPECT_TRUE(player.Waits([&] { return match.IsLocked(); }, 60));
            QElapsedTimer sinceAnswer;
            sinceAnswer.start();
            EXPECT_TRUE(player.Waits([&] { return page->bottomBar->resultRoot->isEnabled(); }, 60));
            // Milliseconds turned into seconds; the slowest of the ten matches counts.
            toResult = std::max(toResult, double(sinceAnswer.elapsed()) / 1000);
            Forget(player.Get<PageFlow>().ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Play)));
            EXPECT_TRUE(player.SeesNo<HUDPageView>());
            QTest::qWait(1500);
            ImageElement::ForgetDrawings(); // Which of them are kept is a matter of chance.
            // uordblks is the number of bytes handed out by malloc and not yet freed, here as
            // megabytes.
            megabytes.push_back(double(mallinfo2().uordblks) / 1e6);
        }
    // Index 4 is the state after the fifth match, the last entry the one after the tenth. The
    // first five may fill caches without being counted: 210 MB and then 216 MB means 6 kept.
    Promises::Keep(state, "memory that the last five of ten skipped matches keep", megabytes.back() - megabytes[4], 10,
                   "MB");
    Promises::Keep(state, "a skipped match, from the server's last answer to the result", toResult, 3, "s");
}
BENCHMARK(SkippedMatches)->Iterations(1)->Unit(benchmark::kSecond);
}
