/*
 * Measures the store page filled with products: how fast it opens when made ahead, and how long a
 * frame takes while it scrolls. The constructor of the stage does all the preparation, from
 * selling the products to making the hidden tab ahead, so a benchmark only has to show the tab and
 * draw frames.
 */
#include "benchmarks/DrawnFrames.h"
#include "tests/support/ShopStage.h"

namespace {
/// The store as a player finds it, made ahead.
class FullStore : public DrawnFrames<ShopStage>
{
public:
    FullStore()
    {
        using enum ShopPurchaseType;
        const auto fill = [this](const char* section, int count, ShopPurchaseType type, const char* currency) {
            // All products of a section are copies of one, and only the last carries a badge. The
            // calls below put up 22 products in six sections.
            std::vector<ShopProduct> products(std::size_t(count), Product("some", type, 20, currency));
            products.back().Metadata = ProductMetadata{ProductBadge{"Green", "به‌صرفه"}};
            Sell(section, std::move(products));
        };
        fill("free_daily", 4, Ad, "coin");
        fill("coin", 6, Iap, "coin");
        fill("convert_money", 3, Coin, "money");
        fill("convert_token", 3, Coin, "token");
        fill("stamina_kit", 3, Coin, "stamina");
        fill("health_kit", 3, Coin, "health");
        Refresh();
        // Only the page that holds the store stays visible, so that other pages add nothing to the
        // frames.
        for (QQuickItem* page : world.pageLayer.childItems())
            page->setVisible(page == place.get());
        view = &Make<StoreTabView>("Tab/Store");
        view->Hide();
        // Made ahead while the view is hidden, as it has to be before Show is measured. The 40
        // frames give that work time to finish.
        Forget(dynamic_cast<IPrewarmable&>(*tab).PrewarmAsync({}));
        Slowest(40);
    }
    StoreTabView* view;
};

void PrewarmedStoreOpens(benchmark::State& state)
{
    std::vector<double> opening;
    for (auto _ : state)
    {
        // A new store each time, because only the first showing after making ahead is of interest.
        // Building it happens before the clock starts.
        FullStore store;
        QElapsedTimer timer;
        timer.start();
        store.tab->Show();
        store.Milliseconds();
        store.Milliseconds();
        opening.push_back(double(timer.nsecsElapsed()) / 1e6);
        // health_kit is the section filled last; finding it active shows that the store has got
        // that far within the two measured frames.
        if (!store.view->isVisible() || !store.view->HasActiveSection("health_kit"))
            state.SkipWithError("the store is not there after two frames");
    }
    Promises::Keep(state, "the store made ahead, from the call to its second frame", Median(opening), 66, "ms");
}
BENCHMARK(PrewarmedStoreOpens)->Iterations(5)->Unit(benchmark::kMillisecond);

void StoreScrolls(benchmark::State& state)
{
    FullStore store;
    store.tab->Show();
    // The frames of the opening are drawn here, so that they do not count as scrolling.
    store.Slowest(60);
    double position = 0, way = 45;
    std::vector<double> times;
    for (auto _ : state)
    {
        position += way;
        store.view->scrollRect->SetPosition({0, position});
        // The position was cut off at an end, so the next step goes back by 45.
        if (store.view->scrollRect->Position().y() != position)
            way = -way; // From end to end and back.
        times.push_back(store.Milliseconds());
    }
    Promises::Keep(state, "a frame of the scrolling store", Median(times), 33, "ms");
}
BENCHMARK(StoreScrolls)->Iterations(300)->Unit(benchmark::kMillisecond);
}
