/*
 * Measures how long single frames take while screens open or scroll: a popup over a blurred page,
 * a page made ahead, and a list of sixty cards. Each benchmark builds its own stage, first draws
 * untimed frames until the one-time work is done, and then times frames in the loop. What an
 * iteration opens it also closes or destroys, so that the next one starts from the same state. The
 * medians go to Promises, mostly against a limit of 33 ms.
 */
#include "benchmarks/DrawnFrames.h"
#include "engine/elements/ScrollElement.h"
#include "tests/support/FakePictures.h"
#include "tests/support/SomeCards.h"
#include "ui/ScreensInstaller.h"
#include "ui/common/FeaturedPlayersView.h"
#include "ui/splash/SplashPage.h"

namespace {
void CachedPopupOverABlurredPage(benchmark::State& state)
{
    DrawnFrames<> frames;
    const auto open = [&frames] {
        Forget(frames.world.popups.ShowAsync(ConfirmPopupBuilder()
                                                 .SetTitle("خروج")
                                                 .SetMessage("می‌مانی؟")
                                                 .AsInfo("بله", {})
                                                 .WithBlur(true)
                                                 .Build()));
    };
    // Closing draws 30 frames of its own, which keeps the work of closing out of the times of the
    // next opening.
    const auto close = [&frames] {
        frames.world.popups.TryCloseActive();
        frames.Slowest(30);
    };
    // One opening and closing before the loop, so that the measured openings find the popup in the
    // cache.
    open();
    frames.Slowest(40);
    close();
    std::vector<double> first, later;
    for (auto _ : state)
    {
        open();
        // Starts at 0 and is raised to the slowest frame until the popup is found. Frames of 5, 40
        // and 12 ms, with the popup there after the third, count as 40.
        first.push_back(0);
        while (!frames.Find<ConfirmPopupView>()) // It waits for the picture of the page behind it.
            first.back() = std::max(first.back(), frames.Milliseconds());
        // The slowest of the 40 frames after the popup has appeared, so one stutter within them is
        // enough to raise the value.
        later.push_back(frames.Slowest(40));
        close();
    }
    Promises::Keep(state, "a cached popup's first frame", Median(first), 100, "ms");
    Promises::Keep(state, "a cached popup's later frames", Median(later), 33, "ms");
}
BENCHMARK(CachedPopupOverABlurredPage)->Iterations(9)->Unit(benchmark::kMillisecond);

void PrewarmedPage(benchmark::State& state)
{
    DrawnFrames<> frames;
    ScreensInstaller::InstallBindings(frames.world.container);
    const QString address = QStringLiteral("Page/Splash");
    frames.world.registry.Replace<PresenterBase>(address); // The drawing alone.
    std::vector<double> opening;
    for (auto _ : state)
    {
        Forget(frames.world.pages.PrewarmAsync(address, {}));
        // These frames belong to the making ahead and are drawn before the clock starts.
        frames.Slowest(5);
        QElapsedTimer timer;
        // The clock covers the call to ShowAsync as well as the frame after it, so work done
        // inside the call counts too. The frame's own duration would leave that out.
        timer.start();
        Forget(frames.world.pages.ShowAsync(std::make_shared<DataModelBase>(address)));
        frames.Milliseconds();
        opening.push_back(double(timer.nsecsElapsed()) / 1e6);
        // Looked up only after the time is taken, so that the search is not part of it. Without
        // this check a page that comes late would look fast.
        if (!frames.Find<SplashPageView>())
            state.SkipWithError("the page is not there after one frame");
        frames.Slowest(30);
        // Removes the cached page, so that the next iteration has to make it ahead again instead
        // of showing one that was on the screen before.
        frames.world.factory.Destroy(frames.world.pages.TryGetCached(address));
    }
    Promises::Keep(state, "a prewarmed page, from the call to its first frame", Median(opening), 33, "ms");
}
BENCHMARK(PrewarmedPage)->Iterations(9)->Unit(benchmark::kMillisecond);

void ListOfSixtyCards(benchmark::State& state)
{
    DrawnFrames<> frames;
    ScreensInstaller::InstallBindings(frames.world.container);
    const FakePictures pictures(true);
    QQmlComponent component(&frames.stage.engine);
    component.setData(R"(
        import QtQuick
        import Engine
        import Screens.Common
        Item {
            readonly property ScrollElement list: scroller
            readonly property FeaturedPlayersView players: cards
            anchors.fill: parent
            PageBackground {}
            Scroller {
                id: scroller
                anchors.fill: parent
                FeaturedPlayersView {
                    id: cards
                    width: parent.width
                    height: grid.height
                    playersContainer: grid
                    playerElement: Component { PlayerCard { width: 400 } }
                    Grid { id: grid; columns: 4; spacing: 50 }
                }
            }
        })",
                      {});
    // Setting the parent item below changes only where it is drawn; this pointer stays the owner.
    // It is declared after the stage, so the list is destroyed before the layer and the engine it
    // uses.
    const std::unique_ptr<QObject> made(component.create());
    // Hides the pages that are already in the layer, so that the frames contain the work of the
    // list alone.
    for (QQuickItem* page : frames.world.pageLayer.childItems())
        page->setVisible(false);
    qobject_cast<QQuickItem*>(made.get())->setParentItem(&frames.world.pageLayer);
    auto* list = made->property("list").value<ScrollElement*>();
    std::vector<PlayerCardPointer> cards;
    for (int i = 0; i < 60; ++i)
        cards.push_back(SomeCard(i));
    // Sixty cards in four columns make fifteen rows. The frames that follow take up the first
    // drawing of the cards before scrolling is timed.
    made->property("players").value<FeaturedPlayersView*>()->Render(cards, 60);
    frames.Slowest(5);
    double position = 0, way = 45;
    std::vector<double> times;
    for (auto _ : state)
    {
        position += way;
        list->SetPosition({0, position});
        // A different position means that the list stopped at an end. If the end is at 1000, the
        // step to 1035 is cut to 1000, the direction turns, and the next step goes to 990.
        if (list->Position().y() != position)
            way = -way; // From end to end and back.
        times.push_back(frames.Milliseconds());
    }
    Promises::Keep(state, "a frame of a scrolling list of sixty cards", Median(times), 33, "ms");
}
BENCHMARK(ListOfSixtyCards)->Iterations(200)->Unit(benchmark::kMillisecond);
}
