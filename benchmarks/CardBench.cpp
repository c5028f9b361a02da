/*
 * Measures in a running game how long a tap takes to show on the screen. Each round opens a man's
 * popup from the squad, chooses every tab of it in turn and closes it again, so that the next
 * round starts from the same screen. UntilDrawn takes the single times, and the medians over all
 * rounds go to Promises::Keep.
 */
#include "benchmarks/Promises.h"
#include "doors/MainMenu.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "tests/startup/journeys/Player.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/squad/SquadTabView.h"

#include <algorithm>

namespace {
/// Milliseconds until a frame has been drawn in which that can be seen.
template <class Act, class Seen>
double UntilDrawn(Player& player, Act act, Seen isSeen)
{
    double taken = 0;
    QElapsedTimer timer;
    // The window is also the context object, so the handler runs in the window's thread even where
    // Qt renders in another one, and `taken` needs no lock.
    const QMetaObject::Connection drawn =
        QObject::connect(player.window.get(), &QQuickWindow::afterRendering, player.window.get(), [&] {
            // Zero stands for "not seen yet": the first frame that passes sets the time, and later
            // ones leave it alone.
            if (taken == 0 && isSeen())
                taken = double(timer.nsecsElapsed()) / 1e6;
        });
    // Started before the act, so that work done within the call itself counts too.
    timer.start();
    act();
    EXPECT_TRUE(player.Waits([&] { return taken > 0; }));
    // The handler refers to locals of this call and must be gone before they are.
    QObject::disconnect(drawn);
    return taken;
}

double Median(std::vector<double> rounds)
{
    std::ranges::sort(rounds);
    // Seven rounds give index 3, the fourth smallest. There must be at least one value.
    return rounds[rounds.size() / 2];
}

/// A man's popup over the whole squad, in the whole game with a server of its own.
void CardPopupOverTheSquad(benchmark::State& state)
{
    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "bench"};
    player.JoinsAsGuest();
    player.Get<MainMenuNavigator>().RequestTab(MainMenuTab::Squad);
    auto* squad = player.Sees<SquadTabView>();
    EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
    QTest::qWait(2000); // Its pictures come.
    const int card =
        qobject_cast<SquadPlayerElement*>(squad->board->fieldContainer->childItems().constFirst())->CardId();
    const auto popup = [&] { return Player::Find<PlayerCardDetailPopupView>(player.window->Canvas()); };
    std::vector<double> opening, switching;
    for (auto _ : state)
    {
        opening.push_back(UntilDrawn(
            player, [&] { squad->board->PlayerSelected.Raise(card); }, [&] { return popup() != nullptr; }));
        // Looked up anew in each round, since the last one waited until its popup was gone.
        PlayerCardDetailPopupView* view = popup();
        EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
        QTest::qWait(600);
        for (PlayerCardDetailTabEntry* entry : view->tabBar->Entries())
        {
            switching.push_back(UntilDrawn(
                player, [&] { entry->button->Click(); }, [&] { return entry->IsChosen(); }));
            EXPECT_TRUE(player.SeesNo<LoadingPopupView>());
            QTest::qWait(300);
        }
        view->closeButton->Click();
        EXPECT_TRUE(player.SeesNo<PlayerCardDetailPopupView>());
        QTest::qWait(300);
    }
    Promises::Keep(state, "a man's popup over the whole squad, until it is drawn", Median(opening), 50, "ms");
    Promises::Keep(state, "another tab of it, until it is drawn", Median(switching), 33, "ms");
}
BENCHMARK(CardPopupOverTheSquad)->Iterations(7)->Unit(benchmark::kSecond);
}
