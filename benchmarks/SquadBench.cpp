/*
 * Plays the squad tab of the whole game with a simulated finger, against a server process of its
 * own. Each round opens the tab, counts the pictures until the eleven cards are drawn, drags one
 * card over the board while timing the picture after each move, and then leaves the tab again. A
 * counter raised by the window's rendering signal tells both parts when a new picture exists.
 */
#include "benchmarks/Promises.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/CardsIn.h"
#include "ui/squad/SquadTabView.h"

namespace {
double Median(std::vector<double> times)
{
    std::ranges::sort(times);
    return times[times.size() / 2];
}

/// The squad tab of the whole game, opened and used by a finger. What is drawn is counted.
void ACardOverTheFullBoard(benchmark::State& state)
{
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "bench"};
    player.JoinsAsGuest();
    int frames = 0;
    // With the window as context the counter changes in the window's thread, even where rendering
    // has a thread of its own, so the waiting code can read it without a lock.
    const QMetaObject::Connection drawn = QObject::connect(player.window.get(), &QQuickWindow::afterRendering,
                                                           player.window.get(), [&frames] { ++frames; });
    const auto request = [&player](MainMenuTab tab) { player.Get<MainMenuNavigator>().RequestTab(tab); };
    const auto squad = [&player] { return Player::Find<SquadTabView>(player.window->Canvas()); };
    QTest::qWait(1000); // What is made ahead is ready by now.
    int opening = 1000;
    std::vector<double> times;
    for (auto _ : state)
    {
        const int before = frames;
        request(MainMenuTab::Squad);
        EXPECT_TRUE(player.Waits([&] { return squad() && CardsIn(squad()->board->fieldContainer).size() == 11; }));
        const int there = frames;
        // That the cards exist does not mean they are drawn, so one more picture has to follow.
        // With 100 pictures before, 101 when the cards are there and 102 after this wait, the
        // opening took 2.
        EXPECT_TRUE(player.Waits([&] { return frames > there; }));
        opening = std::min(opening, frames - before);
        QTest::qWait(1200);

        const auto cards = CardsIn(squad()->board->fieldContainer);
        const auto middle = [](const QQuickItem* item) {
            return item->mapToScene({item->width() / 2, item->height() / 2});
        };
        const QPointF start = middle(cards.front());
        QTest::mousePress(player.window.get(), Qt::LeftButton, {}, start.toPoint());
        // The finger ends 540 above its start and swings up to 120 to either side on the way,
        // which gives 90 times per round.
        for (int step = 1; step <= 90; ++step)
        {
            // To and fro over the whole pitch.
            const QPointF way(120 * std::sin(step * 0.35), -6.0 * step);
            // Taken before the move, so that the wait below ends only with a picture counted after
            // it.
            const int last = frames;
            QElapsedTimer timer;
            timer.start();
            QTest::mouseMove(player.window.get(), (start + way).toPoint());
            EXPECT_TRUE(player.Waits([&] { return frames > last; }));
            times.push_back(double(timer.nsecsElapsed()) / 1e6);
        }
        QTest::mouseMove(player.window.get(), start.toPoint());
        QTest::mouseRelease(player.window.get(), Qt::LeftButton, {}, start.toPoint());
        QTest::qWait(500);
        player.PressesBack(); // Let go where it came from, the card opens.
        // Leaves the tab, so that the next round has to open it again.
        request(MainMenuTab::Play);
        EXPECT_TRUE(player.SeesNo<SquadTabView>());
    }
    // The slot refers to the local counter, which is destroyed before the player and its window.
    QObject::disconnect(drawn);
    Promises::Keep(state, "the prewarmed squad tab, until its eleven are drawn", opening, 2, "frames");
    Promises::Keep(state, "a picture while a card is dragged over the board", Median(times), 33, "ms");
}
BENCHMARK(ACardOverTheFullBoard)->Iterations(3)->Unit(benchmark::kSecond);
}
