/*
 * Spends and earns in the store and on the shelf of packs, each test with a fresh server and a
 * fresh guest. Customer adds to the player what a buyer does: finding a cell, confirming, sitting
 * through an advert and looking at a card. Results are read mostly from the header and the cells,
 * which follow the server with a delay and are therefore waited for. The expected balances run on
 * from step to step, so the order of the purchases matters.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/packs/PacksService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/packs/reveal/PackRevealPage.h"
#include "ui/shop/PackTab.h"
#include "ui/shop/StoreTab.h"

namespace {
/// Somebody who has come to spend.
struct Customer : Player
{
    using Player::Player;

    // Must come before anything that uses the header or the menu, which are null until then.
    void Enters()
    {
        JoinsAsGuest();
        header = Sees<CurrencyHeaderView>();
        menu = Sees<MainMenuPageView>();
    }
    // Reads the balance that the game holds at this moment, without waiting. Reads() below waits
    // for the header and compares its text exactly, with separators as in "1,750".
    qint64 Has(const char* currency) { return Get<ICurrencySource>().Current()->TryGet(currency)->Value; }
    bool Reads(const char* currency, const char* amount)
    {
        return Waits([&] { return header->TryGetGainTarget(currency)->valueText->Text() == amount; });
    }
    /// The cell of a product, in the middle of the screen.
    template <class Tab>
    ShopElementView* Finds(Tab* tab, const char* section, int at)
    {
        SectionElement* shelf = tab->TryGetBoundSection(section);
        EXPECT_TRUE(shelf) << section;
        if (!shelf)
            return nullptr;
        // The wait lets the scrolling and the cells settle, so that a tap lands where the cell
        // really is.
        tab->ScrollToSection(section, false);
        QTest::qWait(900);
        QList<ShopElementView*> cells;
        // Hidden cells do not count: of shown, hidden, shown, the place 1 means the third child. A
        // place beyond the last gives null.
        for (QQuickItem* cell : shelf->contentRoot->childItems())
            if (cell->isVisible())
                cells << cell->findChild<ShopElementView*>();
        return cells.value(at);
    }
    void Confirms()
    {
        auto* question = Sees<ConfirmPopupView>();
        ASSERT_TRUE(question);
        Taps(question->yesButton);
        ASSERT_TRUE(SeesNo<ConfirmPopupView>());
    }
    void WatchesFilm()
    {
        auto* advert = Sees<TestAdvertPopupView>();
        ASSERT_TRUE(advert);
        // He closes the advert only once its countdown reads 0.
        ASSERT_TRUE(Waits([&] { return advert->secondsText->Text() == "0"; }));
        Taps(advert->closeButton);
        ASSERT_TRUE(SeesNo<TestAdvertPopupView>());
    }
    /// Impatient, as players are, and then on to where he was.
    void LooksAtCard()
    {
        auto* page = Sees<PackRevealPageView>();
        ASSERT_TRUE(page);
        // Taps until the footer appears, ten times at most, so a reveal that never ends cannot
        // hold the test for ever.
        for (int taps = 0; !page->footer->IsActive() && taps < 10; ++taps)
        {
            Taps(page->skipTapCatcher);
            QTest::qWait(250);
        }
        QTest::qWait(700);
        Taps(page->continueButton);
        ASSERT_TRUE(SeesNo<PackRevealPageView>());
    }
    CurrencyHeaderView* header = nullptr;
    MainMenuPageView* menu = nullptr;
};
}

TEST(StoreJourneyTest, ANewPlayerTakesHisGiftsAndChangesCoins)
{
    ServerProcess server(TOLVAR_SERVER);
    Customer player(server.Url(), "store");
    player.Enters();
    player.Taps(player.menu->storeTabButton);
    auto* store = player.Sees<StoreTabView>();
    ASSERT_TRUE(store);
    QTest::qWait(1200); // The gifts pulse.
    player.TakesPicture("gifts");
    player.TakesPictureShortAndLong("gifts");

    const ShopElementView* gift = player.Finds(store, "free_daily", 3);
    ASSERT_TRUE(gift);
    player.Taps(gift->free->button);
    EXPECT_TRUE(player.Reads("money", "650"));
    // The third film stands apart below, because after it the cell shows that it is claimed
    // instead of a count.
    for (const char* seen : {"1/3", "2/3"})
    {
        const ShopElementView* films = player.Finds(store, "free_daily", 0);
        player.Taps(films->ad->button);
        player.WatchesFilm();
        EXPECT_TRUE(player.Waits([&] { return films->ad->text->Text().endsWith(seen); }));
    }
    player.TakesPicture("films");
    player.Taps(player.Finds(store, "free_daily", 0)->ad->button);
    player.WatchesFilm();
    EXPECT_TRUE(player.Reads("coin", "75"));
    // Each look finds the cell again, scrolling and waiting included, so it does not rest on a
    // cell from before the claim.
    EXPECT_TRUE(player.Waits([&] { return player.Finds(store, "free_daily", 0)->claimedRoot->IsActive(); }));

    player.Taps(player.Finds(store, "convert_money", 1)->coin->button);
    player.Confirms();
    // Money goes from 650 to 1,750 and coins from 75 to 25: the exchange gives 1,100 for 50. The
    // 25 that remain are too few for the next one.
    EXPECT_TRUE(player.Reads("money", "1,750"));
    EXPECT_TRUE(player.Reads("coin", "25"));
    player.TakesPicture("changed");

    // Too few coins lead to where they are sold.
    player.Taps(player.Finds(store, "convert_money", 2)->coin->button);
    player.TakesPicture("too-dear");
    player.Confirms();
    EXPECT_TRUE(player.Waits([&] {
        const SectionElement* coins = store->TryGetBoundSection("coin");
        // The middle of the coin section must come within 400 of the middle of the store. In a
        // store 1600 high that is anywhere between 400 and 1200.
        return std::abs(coins->mapToItem(store, {0, coins->height() / 2}).y() - store->height() / 2) < 400;
    }));
    QTest::qWait(900);
    player.TakesPicture("coins");
    player.Taps(player.Finds(store, "coin", 0)->iap->button);
    auto* thanks = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(thanks);
    player.TakesPicture("bought");
    // This popup is left by its ok button, so Confirms(), which taps yes, does not fit here.
    player.Taps(thanks->okButton);
    EXPECT_TRUE(player.Reads("coin", "325"));

    // A tap on a balance asks for its shelf.
    player.Taps(player.menu->playTabButton);
    player.Taps(player.header->TryGetGainTarget("money"));
    store = player.Sees<StoreTabView>();
    ASSERT_TRUE(store);
    QTest::qWait(1000);
    player.TakesPicture("money");
    // Near the top it would prove nothing: the store has to have scrolled down to the shelf of the
    // tapped balance.
    EXPECT_GT(store->scrollRect->Position().y(), 500);
    // Fails only when both spellings have nothing to tell.
    EXPECT_FALSE(player.Told("Header").isEmpty() && player.Told("header").isEmpty());
}

TEST(StoreJourneyTest, PacksAreBoughtEarnedAndKept)
{
    ServerProcess server(TOLVAR_SERVER);
    Customer player(server.Url(), "shelf");
    player.Enters();
    player.Taps(player.menu->packTabButton);
    auto* shelf = player.Sees<PackTabView>();
    ASSERT_TRUE(shelf);
    QTest::qWait(1500); // The offer pulses.
    player.TakesPicture("offers");
    EXPECT_FALSE(shelf->yourPacksRoot->IsActive());
    const auto cell = [&](const char* section) {
        const ShopElementView* found = player.Finds(shelf, section, 0);
        EXPECT_TRUE(found) << section;
        return found;
    };
    player.Taps(cell("pack_permanent")->coin->button);
    player.TakesPicture("question");
    player.Confirms();
    player.LooksAtCard();
    EXPECT_EQ(player.Has("coin"), 0);

    ASSERT_TRUE(player.Sees<PackTabView>());
    player.Taps(cell("pack_free")->ad->button);
    player.WatchesFilm();
    player.LooksAtCard();
    ASSERT_TRUE(player.Sees<PackTabView>());
    EXPECT_TRUE(cell("pack_free")->claimedRoot->IsActive());
    player.TakesPicture("earned");

    for (const char* code : {"PKG_RWD_3", "PKG_SPC_1", "PKG_PERM_3", "PKG_QST_1", "PKG_AD_2"})
        player.SwitchServer("packs", {{"code", code}, {"count", code[4] == 'R' ? 12 : 1}});
    // The packs were put on the server behind the game's back, so it has to ask for them.
    player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({}));
    shelf->scrollRect->SetPosition({});
    QTest::qWait(500);
    player.TakesPicture("own");
    player.TakesPictureShortAndLong("own");
    ASSERT_EQ(shelf->OwnedPacks().size(), 5u);
    player.Taps(shelf->OwnedPacks()[0]);
    ASSERT_TRUE(player.SeesNo<PackTabView>());
    QTest::qWait(800);
    player.TakesPicture("preview");
    player.PressesBack();
    ASSERT_TRUE(player.Sees<PackTabView>());
    // Called for its scrolling alone, to bring the bundles into the picture.
    player.Finds(shelf, "bundle", 0);
    player.TakesPicture("bundle");
}
