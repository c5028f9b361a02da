/*
 * Puts the store and pack tabs on a stage with a shop server in memory and checks what they draw,
 * where they scroll and what they tell about purchases. A test puts sections on sale, makes a tab,
 * shows it and lets time pass; Refresh brings later changes of the server to the tab. A hidden tab
 * draws nothing until it is shown again. Outcomes of the app store are raised by hand as events,
 * so a test decides when a payment ends and what the player has done in the meantime. Effects are
 * read from the cells, the log, the server's calls, the toasts and the analytics.
 */
#include "doors/EconomyPopupModels.h"
#include "tests/support/ShopStage.h"
#include "tests/support/SomeCards.h"

namespace {
struct ShopTabsTest : testing::Test, ShopStage
{
    // Counts log lines since the test began, so the expected numbers add up over a test and depend
    // on the wording of that message.
    int Renders() const { return world.logger.Count("Shop sections tab render"); }
    // Goes through the direct children of the section's content and leaves out whatever is no cell
    // or is switched off, so cells that were put aside do not count. The section must exist; a
    // null one is not caught.
    static std::vector<ShopCellPresenterBase*> CellsOf(const SectionElement* section)
    {
        std::vector<ShopCellPresenterBase*> cells;
        for (QQuickItem* item : section->contentRoot->childItems())
            if (auto* cell = qobject_cast<ShopCellPresenterBase*>(item); cell && cell->IsActive())
                cells.push_back(cell);
        return cells;
    }
    /// How analytics were told of each opening.
    QStringList Entries() const
    {
        // An opening gives one entry of tab and origin, such as "Store Header". Both parameters
        // have to be present on a "shop_entry", as they are dereferenced unchecked.
        QStringList entries;
        for (const AnalyticsEvent& event : analytics.events)
            if (event.EventName == "shop_entry")
                entries << *event.Parameter("progression02") + ' ' + *event.Parameter("progression03");
        return entries;
    }
    // Puts a product on sale behind a closed shop and shows the tab without calling Refresh, so
    // the failed request is the tab's own.
    StoreTabView& OpensClosedStore()
    {
        server.isShopClosed = true;
        Sell("coin", {Product("a", ShopPurchaseType::Iap, 5, "coin")});
        auto& view = Make<StoreTabView>("Tab/Store");
        tab->Show();
        Pass(0.1);
        return view;
    }
};
}

TEST_F(ShopTabsTest, EachChangeOfTheShopIsDrawnOnceAndInTheTabsOrder)
{
    using enum ShopPurchaseType;
    Sell("coin", {Product("a", Iap, 5, "coin")});
    Sell("convert_money", {Product("b", Coin, 5, "money")});
    // A section that the test expects nothing of; its presence must not disturb the drawing of the
    // others.
    Sell("unknown", {Product("c", Coin, 5, "money")});
    auto& view = Make<StoreTabView>("Tab/Store");
    Refresh();
    Pass(0.05);
    EXPECT_EQ(Renders(), 0) << "nobody looks";
    tab->Show();
    Pass(0.1);
    EXPECT_EQ(Renders(), 1);

    Sell("coin", {});
    Refresh();
    Pass(0.1);
    EXPECT_FALSE(view.HasActiveSection("coin"));
    std::vector<ShopProduct> many;
    for (int i = 0; i < 12; ++i)
        many.push_back(Product("x", Iap, 5, "coin"));
    Sell("coin", many);
    // Twelve cells keep this run busy while ten more changes arrive. Those are gathered into one
    // following run, so the count goes from 2 to 4 and not to 13.
    Refresh(); // Takes some frames.
    for (int i = 0; i < 10; ++i)
        Refresh();
    Pass(0.3);
    EXPECT_EQ(Renders(), 4) << "ten changes during a run cost one more";
    // The coin section was emptied and filled again in between, yet it still stands above the
    // other one.
    EXPECT_LT(view.TryGetBoundSection("coin")->y(), view.TryGetBoundSection("convert_money")->y());
    EXPECT_EQ(CellsOf(view.TryGetBoundSection("coin")).size(), 12u);

    tab->Hide();
    // Changes to a hidden tab are not drawn one by one. The two of them cost a single run once the
    // tab is shown, which makes 5.
    Refresh();
    Refresh();
    Pass(0.1);
    EXPECT_EQ(Renders(), 4);
    tab->Show();
    Pass(0.3);
    EXPECT_EQ(Renders(), 5);
}

TEST_F(ShopTabsTest, WhatComesDuringTheFirstDrawingIsDrawnAfterwards)
{
    Sell("coin", std::vector<ShopProduct>(7, Product("old", ShopPurchaseType::Iap, 5, "coin")));
    auto& view = Make<StoreTabView>("Tab/Store");
    tab->Show(); // Five cells stand, two wait for the next frame.
    Sell("coin", {Product("new", ShopPurchaseType::Iap, 5, "coin")});
    Refresh();
    Pass(0.2);
    EXPECT_TRUE(view.FindProduct("new"));
    // A single cell means that the two old ones still waiting were dropped and the five that stood
    // already were put away.
    EXPECT_EQ(CellsOf(view.TryGetBoundSection("coin")).size(), 1u);
}

TEST_F(ShopTabsTest, AShopThatDoesNotComeIsAskedForAgain)
{
    StoreTabView& view = OpensClosedStore();
    EXPECT_TRUE(view.retry->IsActive());
    tab->Hide();
    server.isShopClosed = false;
    tab->Show();
    // Too short for the repeat that the tab makes by itself, so the products must have come from
    // showing it again.
    Pass(0.1);
    EXPECT_FALSE(view.retry->IsActive());
    EXPECT_TRUE(view.HasActiveSection("coin"));
}

TEST_F(ShopTabsTest, WhoDoesNotLikeToWaitForAShopAsksAgain)
{
    const GameServerError refusal("common.internal", "INTERNAL");
    server.isShopClosed = true;
    server.refusal = refusal;
    server.ownedPacks = {{"PKG", 2}};
    Sell("pack_permanent", {Product("PKG_PERM_1", ShopPurchaseType::Coin, 60)});
    auto& view = Make<PackTabView>("Tab/Pack");
    tab->Show();
    Pass(0.1);
    Save("packs-not-loaded");
    SaveShortAndLong("packs-not-loaded");
    // The first tap meets the same refusals, so the retry has to stay in place for a second one.
    Tap(view.retry->Button());
    Pass(0.1);
    EXPECT_TRUE(view.retry->IsActive());
    server.isShopClosed = false;
    server.refusal.reset();
    Tap(view.retry->Button());
    Pass(0.1);
    EXPECT_FALSE(view.retry->IsActive());
    EXPECT_TRUE(view.HasActiveSection("pack_permanent"));
    // One entry with a quantity of 2 makes one element, not two.
    EXPECT_EQ(view.OwnedPacks().size(), 1u);
}

TEST_F(ShopTabsTest, ALateShopComesByItself)
{
    StoreTabView& view = OpensClosedStore();
    server.isShopClosed = false;
    // Nobody taps or leaves the tab here; the time alone lets its own repeated request find the
    // shop open.
    Pass(2.5);
    EXPECT_FALSE(view.retry->IsActive());
    EXPECT_TRUE(view.HasActiveSection("coin"));
}

TEST_F(ShopTabsTest, ACellSaysWhatItsProductTakes)
{
    using enum ShopPurchaseType;
    // Pairs a product with the words that the loop below gathers from its cell: the name of the
    // visible control, its text, then "red" or "claimed". The table order is also the cell order.
    struct Case
    {
        ShopProduct product;
        const char* shown; // the one control, and what it says
        const char* formerPrice = "";
    };
    // Works on a copy and returns it, so a row of the table can alter fields that Product has no
    // parameter for.
    const auto with = [](ShopProduct product, auto change) {
        change(product);
        return product;
    };
    // An ad that is watched once shows no count, one of three shows 1/3, and three of three is
    // claimed. A price of zero or none at all makes a product free even when its type asks for
    // payment. The type Free with a price of 4 shows no control.
    const Case cases[] = {
        {Product("money", Iap, 1091000, "coin"), "iap 1,091,000"},
        {with(Product("reduced", Iap, 546000, "coin"), [](auto& p) { p.ListPrice = 620000; }), "iap 546,000",
         "<s>620,000</s>"},
        {Product("coin", Coin, 100, "money"), "coin 100"},
        {Product("dear", Coin, 101, "money"), "coin 101 red"},
        {with(Product("bought", Coin, 5, "money"),
              [](auto& p) {
                  // A purchased product hides its price and also the former price, so the 9 must
                  // not appear.
                  p.Purchased = true;
                  p.ListPrice = 9;
              }),
         "claimed"},
        {Product("film", Ad, 1, "token"), "ad دریافت"},
        {with(Product("films", Ad, 3, "coin"), [](auto& p) { p.Claimed = 1; }), "ad دریافت  1/3"},
        {with(Product("watched", Ad, 3, "health"), [](auto& p) { p.Claimed = 3; }), "claimed"},
        {Product("gift", Iap, 0, "stamina"), "free رایگان"},
        {with(Product("nothing", Coin, 1, "money"),
              [](auto& p) {
                  // With no price there is nothing to compare with, so the former price of 5 stays
                  // hidden.
                  p.Price.reset();
                  p.ListPrice = 5;
              }),
         "free رایگان"},
        {Product("odd", Free, 4, "money"), ""},
    };
    std::vector<ShopProduct> products;
    for (const Case& one : cases)
        products.push_back(one.product);
    products[0].Metadata = ProductMetadata{ProductBadge{"GREEN", "به‌صرفه"}};
    products[2].Metadata = ProductMetadata{ProductBadge{"pink", "ویژه"}};
    // That is 2469.9 seconds. Even after the 0.3 seconds of drawing it is 41 minutes and 9
    // seconds, with the fraction cut off.
    products[1].OfferExpiresAt = world.frames.WallTimeMs() + 2469900;
    // Ended a millisecond ago: the cell stays, but without a countdown.
    products[3].OfferExpiresAt = world.frames.WallTimeMs() - 1;
    Sell("coin", products);
    auto& view = Make<StoreTabView>("Tab/Store");
    tab->Show();
    Pass(0.3);
    const auto cells = CellsOf(view.TryGetBoundSection("coin"));
    // Ends the test on a wrong count, because the loop pairs cells and cases by index.
    ASSERT_EQ(cells.size(), std::size(cases));
    for (std::size_t i = 0; i < cells.size(); ++i)
    {
        const ShopElementView& face = *cells[i]->view;
        QStringList shown;
        // The order of these pairs fixes the order of the words, should more than one control be
        // visible. A second control would thus show up as a difference.
        for (const auto& [name, control] : {std::pair("iap", face.iap), std::pair("coin", face.coin),
                                            std::pair("ad", face.ad), std::pair("free", face.free)})
            if (control->IsActive())
                shown << name << control->text->Text();
        if (face.coin->IsActive() && face.coin->text->Color() == QColor(255, 0, 0))
            shown << "red";
        if (face.claimedRoot->IsActive())
            shown << "claimed";
        EXPECT_EQ(shown.join(' '), cases[i].shown) << qUtf8Printable(cases[i].product.Code);
        EXPECT_EQ(face.listPriceText->IsActive() ? face.listPriceText->Text() : "", cases[i].formerPrice);
    }
    EXPECT_EQ(cells[0]->view->property("badgeColor").toInt(), int(ShopElementView::BadgeColor::Green));
    EXPECT_EQ(cells[1]->view->timerText->Text(), "۴۱ دقیقه و ۹ ثانیه");
    EXPECT_FALSE(cells[3]->view->expirePanelRoot->IsActive());
    Save("store-cells");
    // The product for 101 was red with fewer coins. Now it can be paid for and turns white without
    // a Refresh.
    SetCoins(101);
    EXPECT_EQ(cells[3]->view->coin->text->Color(), QColor(255, 255, 255));
    // Moves the clock on by an hour, more than the 41 minutes left. The 1.1 seconds that follow
    // give the countdown time to notice.
    world.frames.SetWallTime(world.frames.WallTimeMs() + 3600'000);
    Pass(1.1);
    EXPECT_FALSE(cells[1]->view->expirePanelRoot->IsActive()) << "the offer ended while the phone slept";
}

TEST_F(ShopTabsTest, TheStoreGoesWhereThePlayerWasSentAndOnceToNewGifts)
{
    using enum ShopPurchaseType;
    Sell("free_daily", {Product("shop-slot-1", Ad, 1, "coin")});
    // Five more sections of two cells make the page long enough to scroll well past 500.
    for (const char* section : {"coin", "convert_money", "convert_token", "stamina_kit", "health_kit"})
        Sell(section, {Product("some", Iap, 5, "coin"), Product("more", Iap, 5, "coin")});
    Refresh();
    auto& view = Make<StoreTabView>("Tab/Store");
    // A cast to a reference throws if the tab is no scroll target, which ends the test here.
    auto& target = dynamic_cast<IStoreScrollTarget&>(*tab);
    // Hands over the request while the tab is hidden, so it has to be kept until the tab is shown.
    // Without a request the tab decides for itself where to stand.
    const auto open = [&](const std::optional<StoreScrollRequest>& request) {
        tab->Hide();
        target.RequestScrollTo(request);
        tab->Show();
        Pass(0.8);
        return view.scrollRect->Position().y();
    };
    EXPECT_GT(open(StoreScrollRequest{"stamina_kit", true, "Header"}), 500) << "the sections were still to be made";
    EXPECT_FALSE(world.container.Get<StoreClaimNotifier>().HasUnseenClaim()) << "seen all the same";
    const QColor amber(244, 195, 36);
    // The title of the gifts is amber while one can be taken, and white at the end of the test,
    // when it has been claimed.
    EXPECT_EQ(view.TryGetBoundSection("free_daily")->titleTxt->Color(), amber);
    const double there = open({});
    EXPECT_GT(there, 500) << "no new gift, no way back";
    // A changed reset time makes the same product count as a new gift. The free section was sold
    // first, so it is at index 0, here and at the claim below.
    server.sections[0].Products[0].NextResetAt = 5;
    Refresh();
    EXPECT_EQ(open({}), 0) << "the next day's gift";
    target.RequestScrollTo(StoreScrollRequest{"health_kit", false, {}});
    Pass(0.8);
    EXPECT_GT(view.scrollRect->Position().y(), 100) << "also while the store is open";
    // Asked for while the store is open and followed by leaving it, so no opening is told with
    // "Badge". The three entries are those of the three calls of open.
    target.RequestScrollTo(StoreScrollRequest{"nowhere", true, "Badge"});
    tab->Hide();
    EXPECT_EQ(Entries(), (QStringList{"Store Header", "Store Direct", "Store Direct"}));

    server.sections[0].Products[0].Claimed = 1;
    tab->Show();
    Refresh();
    Pass(0.1);
    EXPECT_EQ(view.TryGetBoundSection("free_daily")->titleTxt->Color(), QColor(Qt::white));
}

TEST_F(ShopTabsTest, AShelfThatIsAskedForWhereItStandsAnswersAtOnce)
{
    for (const char* section : {"coin", "convert_money", "convert_token", "stamina_kit", "health_kit"})
        Sell(section, {Product("some", ShopPurchaseType::Iap, 5, "coin")});
    Refresh();
    auto& view = Make<StoreTabView>("Tab/Store");
    auto& target = dynamic_cast<IStoreScrollTarget&>(*tab);
    tab->Show();
    Pass(0.3);
    for (const char* section : {"health_kit", "coin"})
    {
        // Asks for the section and looks at its first cell 0.15 seconds later. The mapped
        // rectangle includes the scale, so a width more than one percent above the cell's own
        // means that it is pulsing.
        const auto pulses = [&] {
            target.RequestScrollTo(StoreScrollRequest{section, true, {}});
            Pass(0.15);
            const auto* cell = CellsOf(view.TryGetBoundSection(section)).at(0);
            return cell->mapRectToItem(cell->parentItem(), {{}, cell->size()}).width() > cell->width() * 1.01;
        };
        EXPECT_FALSE(pulses()) << section << " is still on its way";
        // Long enough for the scroll to arrive and the first pulse to end, so the next request
        // starts with the shelf in its place.
        Pass(1.5);
        EXPECT_TRUE(pulses()) << section;
        // Lets the pulse fade before the other shelf is asked for. That one lies at the far end of
        // the page, so it again has a way to go.
        Pass(1);
    }
}

TEST_F(ShopTabsTest, AGiftThatWasTakenLeavesNoHole)
{
    using enum ShopPurchaseType;
    std::vector<ShopProduct> gifts{Product("shop-slot-1", Ad, 3, "coin"), Product("shop-slot-2", Ad, 1, "money"),
                                   Product("shop-slot-3", Ad, 1, "token"), Product("daily_gift", Free, 0, "money")};
    Sell("free_daily", gifts);
    Sell("coin", std::vector<ShopProduct>(6, Product("Bundle_1", Iap, 22000, "coin")));
    auto& view = Make<StoreTabView>("Tab/Store");
    tab->Show();
    Pass(0.3);
    // isVisible also takes the parents into account, so a text that exists within a hidden panel
    // does not count.
    const auto announcesMore = [&view] {
        const auto texts = view.TryGetBoundSection("free_daily")->findChildren<TextElement*>();
        return std::ranges::any_of(texts, [](const TextElement* text) {
            return text->isVisible() && text->Text() == QStringLiteral("بعدی در راه است");
        });
    };
    EXPECT_FALSE(announcesMore());
    // Takes away the last of four gifts. The three that remain leave one place empty, and the
    // announcement fills it.
    gifts.pop_back();
    Sell("free_daily", gifts);
    Refresh();
    Pass(0.6);
    EXPECT_TRUE(announcesMore());
    Save("store-gifts");
    SaveShortAndLong("store-gifts");
}

TEST_F(ShopTabsTest, PurchasesForMoneyAreToldOnce)
{
    Sell("coin", {Product("Bundle_1", ShopPurchaseType::Iap, 5, "coin")});
    Make<StoreTabView>("Tab/Store");
    tab->Show();
    Pass(0.1);
    // Reads the message and taps the popup away so that the next step starts without it. An empty
    // text means that no popup came.
    const auto popup = [this] {
        Pass(0.6);
        auto* view = Find<ConfirmPopupView>();
        const QString text = view ? view->messageText->Text() : QString();
        if (view)
            Tap(view->okButton);
        Pass(0.5);
        return text;
    };
    // Four failures that differ in their flags leave three toasts, so one of them is passed over
    // in silence.
    appStore.failed.Raise({"Bundle_1", true});
    appStore.failed.Raise({"Bundle_1"});
    appStore.failed.Raise({"Bundle_1", false, false, true});
    appStore.failed.Raise({"Bundle_1", false, true});
    const QStringList told{PurchaseFailures::STORE_CANCELED_TOAST, PurchaseFailures::STORE_FAIL_TOAST,
                           PurchaseFailures::PENDING_TOAST};
    EXPECT_EQ(witness.toasts, told);
    // Once validation has begun, a failure is explained in a popup, and the list of toasts stays
    // as it was.
    appStore.validating.Raise({"Bundle_1"});
    appStore.failed.Raise({"Bundle_1"});
    EXPECT_EQ(popup(), ShopSectionsTabPresenter::SERVER_FAIL_BODY);
    EXPECT_EQ(witness.toasts, told);

    const auto asked = [this] { return server.calls.count("wallet"); };
    const auto before = asked();
    // A recovered purchase asks for the wallet but shows no popup. The ordinary one below does
    // both, and each of them asks once.
    appStore.succeeded.Raise({.ProductId = "Bundle_1", .Recovered = true});
    EXPECT_EQ(popup(), "");
    EXPECT_EQ(asked(), before + 1);
    appStore.succeeded.Raise({.ProductId = "Bundle_1"});
    EXPECT_EQ(popup(), ShopSectionsTabPresenter::SUCCESS_BODY);
    EXPECT_EQ(asked(), before + 2);
    EXPECT_EQ(witness.lines.filter("hold"), QStringList("hold coin"));

    // Another screen that sells the same stands in front.
    Forget(world.popups.ShowAsync(MiniShopPopupBuilder().SetRequiredCoins(500).Build()));
    // Both the popup and the tab behind it sell for money now. The count may grow by one, from 3
    // to 4, or the same failure was told twice.
    Pass(0.6);
    appStore.failed.Raise({"Bundle_1"});
    EXPECT_EQ(witness.toasts.size(), 4);
    world.popups.TryCloseActive();
    Pass(0.6);
    // With the popup closed and the tab hidden neither screen is in front, and the failure must
    // still be told.
    tab->Hide();
    appStore.failed.Raise({"Bundle_1"});
    EXPECT_EQ(witness.toasts.size(), 5) << "wherever he stands";
}

TEST_F(ShopTabsTest, APurchaseSoundsOnceAlsoInAStoreThatWasOpenedAgain)
{
    // Gives the catalogue an entry for the cue, so that playing it leaves the log line that is
    // counted below.
    world.sounds = SoundCatalog(Json{{"cues", {{"purchase", Json::object()}}}});
    Sell("coin", {Product("Bundle_1", ShopPurchaseType::Iap, 5, "coin")});
    auto& view = Make<StoreTabView>("Tab/Store");
    tab->Show();
    Pass(0.1);
    for (const bool isOpenedAgain : {false, true})
    {
        const auto sounds = [this] { return world.logger.Count("Sfx cue 'purchase'"); };
        // The log and the call list go on through both rounds, so a round is measured by its
        // difference.
        const auto soundsBefore = sounds();
        const auto asked = server.calls.count("wallet");
        CellsOf(view.TryGetBoundSection("coin")).at(0)->view->iap->button->Click();
        Pass(0.1);
        if (isOpenedAgain)
        {
            tab->Hide();
            tab->Show(); // Now it hears of the purchase after the one who waits for it.
            Pass(0.1);
        }
        appStore.succeeded.Raise({.ProductId = "Bundle_1"});
        Pass(0.6);
        EXPECT_EQ(sounds() - soundsBefore, 1) << isOpenedAgain;
        EXPECT_EQ(server.calls.count("wallet") - asked, 1) << isOpenedAgain;
        ASSERT_TRUE(Find<ConfirmPopupView>());
        Tap(Find<ConfirmPopupView>()->okButton);
        Pass(0.6);
    }
}

TEST_F(ShopTabsTest, APackIsOpenedAsSoonAsItIsPaidFor)
{
    using enum ShopPurchaseType;
    ShopProduct bundle = Product("case", Coin, 7);
    // The action sets it apart from the packs: it is bought on the server, but the launcher gets
    // nothing to open.
    bundle.Action = ShopProduct::GRANT_BUNDLE_ACTION;
    ShopProduct offer = Product("PKG_SPC_1", Coin, 9);
    for (int i = 0; i < 6; ++i)
        offer.FeaturedPlayers.push_back(*SomeCard(i));
    offer.ListPrice = 400;
    offer.Colors = ProductColors{"#1E0F4E", "#9B72FF"};
    Sell("pack_special_offer", {offer});
    Sell("pack_free", {Product("PKG_AD_1", Ad, 1)});
    Sell("pack_permanent", {Product("PKG_PERM_1", Coin, 60), Product("PKG_GIFT", Free, 0)});
    Sell("bundle", {bundle});
    QStringList shown;
    // Both addresses get a factory that notes the request and returns a bare presenter. The
    // address is captured by value because the loop variable changes, and the list by reference
    // because it is read at the end.
    for (const char* address : {PackPreviewPageDataModel::ADDRESS, PackInfoPopupDataModel::ADDRESS})
        world.registry.Replace(address, [&shown, address](Container&) {
            shown << address;
            return std::make_unique<PresenterBase>();
        });
    auto& view = Make<PackTabView>("Tab/Pack");
    tab->Show();
    Pass(1);
    const auto cell = [&view](const char* section, std::size_t at = 0) {
        return CellsOf(view.TryGetBoundSection(section)).at(at)->view;
    };
    Save("pack-offers");
    SaveShortAndLong("pack-offers");
    // Says yes if a question comes and goes on if none does, so the same steps serve coins, ads
    // and free packs.
    const auto buy = [this](const PurchaseControl* control) {
        control->button->Click();
        Pass(0.6);
        if (auto* question = Find<ConfirmPopupView>())
        {
            Save("purchase-question");
            Tap(question->yesButton);
        }
        Pass(0.3);
        Pass(0.8);
    };
    buy(cell("pack_permanent")->coin);
    EXPECT_EQ(launcher.opened, QStringList("PKG_PERM_1"));
    buy(cell("pack_permanent", 1)->free);
    buy(cell("pack_free")->ad);
    EXPECT_EQ(launcher.opened, (QStringList{"PKG_PERM_1", "PKG_GIFT", "PKG_AD_1"}));
    buy(cell("bundle")->coin);
    // Still the three from before, while the server did receive the purchase.
    EXPECT_EQ(launcher.opened.size(), 3);
    EXPECT_TRUE(server.calls.contains("buy case"));
    // What a tap on the picture shows has no template here, so asking for it is all that happens.
    for (const char* section : {"bundle", "pack_permanent"})
        cell(section)->property("iconButton").value<ButtonElement*>()->Click();
    Pass(0.1);
    EXPECT_EQ(shown, (QStringList{PackInfoPopupDataModel::ADDRESS, PackPreviewPageDataModel::ADDRESS}));
}

TEST_F(ShopTabsTest, APackThatIsPaidForAfterItsTabWasLeftStaysClosed)
{
    Sell("pack_permanent", {Product("PKG", ShopPurchaseType::Iap, 60)});
    auto& view = Make<PackTabView>("Tab/Pack");
    // The round in which the tab is left has to come first. The launcher's list is not cleared, so
    // after the other round it could no longer be empty.
    for (const bool leaves : {true, false})
    {
        tab->Show();
        Pass(1);
        CellsOf(view.TryGetBoundSection("pack_permanent")).at(0)->view->iap->button->Click();
        Pass(0.1);
        if (leaves)
            tab->Hide();
        appStore.succeeded.Raise({.ProductId = "PKG"});
        Pass(1);
        EXPECT_EQ(launcher.opened.isEmpty(), leaves) << "it would open over a match";
    }
}

TEST_F(ShopTabsTest, ThePacksOpenAtWhatTheirButtonAnnounced)
{
    using enum ShopPurchaseType;
    Sell("pack_free", {Product("PKG_AD_1", Ad, 1)});
    // Six packs push the bundle far enough down for the position to prove that the tab scrolled to
    // it.
    Sell("pack_permanent", std::vector<ShopProduct>(6, Product("PKG_PERM_1", Coin, 60)));
    Sell("bundle", {Product("case", Coin, 7)});
    const auto own = [](const char* code, int quantity) {
        return PackInventoryEntry{code, quantity, QStringLiteral("جوانان"), ":/prizes/pack.svg",
                                  ProductColors{"#07402E", "#2FB67C"}};
    };
    server.ownedPacks = {own("A", 1), own("B", 12)};
    Refresh();
    auto& view = Make<PackTabView>("Tab/Pack");
    const auto names = [&view] {
        QStringList names;
        for (const OwnedPackElement* pack : view.OwnedPacks())
            names << (pack->countText->IsActive() ? pack->countText->Text() : "");
        return names.join('|');
    };
    // The footer names the section before the tab has been shown. Showing it scrolls there and
    // clears the footer's state.
    EXPECT_EQ(world.container.Get<PackFooterNotifier>().SectionCode(), "bundle");
    tab->Show();
    Pass(1);
    EXPECT_GT(view.scrollRect->Position().y(), 500);
    EXPECT_EQ(world.container.Get<PackFooterNotifier>().State(), PackFooterState::None) << "seen";
    // A single pack shows no count, so A contributes an empty name and B gives "X12".
    EXPECT_EQ(names(), "|X12");
    EXPECT_TRUE(view.yourPacksRoot->IsActive());
    view.scrollRect->SetPosition({});
    Save("packs-own");

    server.ownedPacks = {own("A", 1)};
    // The colours may be dereferenced because own fills them in for each entry.
    server.ownedPacks.front().Colors->Preview = "#0A1220";
    // Fetches the owned packs alone, so what changes on the tab does not come from redrawn offers.
    Forget(packs.RefreshInventoryAsync({}));
    Pass(0.1);
    SaveShortAndLong("packs-one");
    Save("packs-one");

    server.ownedPacks = {own("A", 2), own("B", 1), own("C", 1), own("D", 1), own("E", 3)};
    Forget(packs.RefreshInventoryAsync({}));
    Pass(0.1);
    // A has 2 and E has 3; the three single packs between them leave empty names, hence four bars
    // in a row.
    EXPECT_EQ(names(), "X2||||X3");
    Save("packs-many");
    // Taken while five packs are owned. With none, their block is switched off and the sections
    // below take its room.
    const double before = view.TryGetBoundSection("bundle")->y();
    server.ownedPacks.clear();
    Forget(packs.RefreshInventoryAsync({}));
    Pass(0.1);
    EXPECT_FALSE(view.yourPacksRoot->IsActive());
    EXPECT_LT(view.TryGetBoundSection("bundle")->y(), before) << "the offers move up";
    // The tab was shown once, and being led to the bundle by the footer still counts as a direct
    // opening.
    EXPECT_EQ(Entries(), QStringList("Pack Direct"));
}

TEST_F(ShopTabsTest, WhatWasBoughtOnceStaysToBeSeen)
{
    ShopProduct offer = Product("PKG_SPC_1", ShopPurchaseType::Coin, 9);
    offer.Colors = ProductColors{"#1E0F4E", "#9B72FF"};
    // Two and a half hours ahead, so the offer does not run out during the test.
    offer.OfferExpiresAt = world.frames.WallTimeMs() + 9000000;
    // The same offer with the same code, bought. Standing next to the open one, it shows that the
    // state comes from the product and not from its code.
    ShopProduct sold = offer;
    sold.Purchased = true;
    Sell("pack_special_offer", {offer, sold});
    Sell("bundle", {sold});
    auto& view = Make<PackTabView>("Tab/Pack");
    tab->Show();
    Pass(0.3);
    view.scrollRect->SetPosition({});
    Save("packs-sold");
    const auto offers = CellsOf(view.TryGetBoundSection("pack_special_offer"));
    const auto bundles = CellsOf(view.TryGetBoundSection("bundle"));
    for (const auto& [cell, isSold] :
         {std::pair(offers.at(0), false), std::pair(offers.at(1), true), std::pair(bundles.at(0), true)})
    {
        EXPECT_EQ(cell->view->claimedRoot->IsActive(), isSold);
        // The opposite is expected: a sold cell has a button that does not react, and an open one
        // has a button that does.
        EXPECT_NE(cell->view->property("iconButton").value<ButtonElement*>()->IsInteractable(), isSold);
    }
}
