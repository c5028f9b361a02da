#pragma once

#include "doors/Popups.h"
#include "tests/startup/journeys/Wanderer.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/shop/ShopSectionsTabPresenter.h"

/// Somebody who buys, claims and opens whatever there is.
class Customer : public Wanderer
{
public:
    using Wanderer::Wanderer;

    /// Founds a club that can afford everything, and joins a league.
    void SettlesIn()
    {
        Launch(); // He reaches the server only from within the game.
        SwitchServer("newcomers", {{"wallet", {{"coin", 2000}, {"money", 20000}, {"token", 500}}}});
        Leave();
        BeginsInLeague();
    }
    template <class View>
    View* Opens(DataModelPointer screen)
    {
        if (screen->AssetCatalogAddress.startsWith("Popup/"))
            Forget(Get<PopupFlow>().ShowAsync(std::move(screen)));
        else
            Forget(Get<PageFlow>().ShowAsync(std::move(screen)));
        return Finds<View>();
    }
    template <class View>
    View* Finds()
    {
        View* view = Player::Sees<View>();
        EXPECT_TRUE(SeesNo<LoadingPopupView>());
        QTest::qWait(500); // What it shows has come.
        return view;
    }
    template <class View>
    View* Chooses(MainMenuTab tab)
    {
        Get<MainMenuNavigator>().RequestTab(tab);
        return Finds<View>();
    }
    /// The cell of a product, in the middle of the screen.
    static ShopElementView* FindsProduct(ShopSectionsTabView* tab, const char* shelf, int at)
    {
        tab->ScrollToSection(shelf, false);
        QTest::qWait(900);
        QList<ShopElementView*> cells;
        for (QQuickItem* cell : tab->TryGetBoundSection(shelf)->contentRoot->childItems())
            if (cell->isVisible())
                cells << cell->findChild<ShopElementView*>();
        return cells.value(at);
    }
    /// What is not there any more is not tapped.
    void TapsIfThere(const QQuickItem* item)
    {
        if (!item || !item->isVisible())
            return;
        const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
        const QQuickItem* touched = TouchedAt(window->contentItem(), middle);
        if (touched && (touched == item || item->isAncestorOf(touched) || touched->isAncestorOf(item)))
            Taps(item);
        QTest::qWait(350);
    }
    void SaysYes()
    {
        if (Waits([this] { return Find<ConfirmPopupView>(window->Canvas()); }, 1))
            Taps(Player::Sees<ConfirmPopupView>()->yesButton);
    }
    /// To the end of the film that he has asked for.
    void WatchesAdvert()
    {
        if (!Waits([this] { return Find<TestAdvertPopupView>(window->Canvas()); }, 5))
            return;
        const auto* film = Find<TestAdvertPopupView>(window->Canvas());
        EXPECT_TRUE(Waits([film] { return film->secondsText->Text() == "0"; }));
        Taps(film->closeButton);
    }
    void WaitsForAnswer()
    {
        QTest::qWait(300);
        EXPECT_TRUE(Waits([this] { return !Get<LoadingService>().IsShown(); }, 40));
        Waits([this] { return Get<PaidCalls>().TryBegin({}).has_value(); }, 40);
    }
};
