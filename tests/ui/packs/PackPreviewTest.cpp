/*
 * Tests the page that shows a pack before it is opened: what it offers, how buying, claiming or
 * tearing leads to the reveal, and what its info popup tells. Open gives the product to the server
 * and the shop before it shows the page, while OpenOwned takes a pack from the inventory. Offer
 * turns the visible controls into one line of text that can be compared. Whether a pack was really
 * opened is read from the "open" entries in server.calls. The seam of the tear is also tested by
 * itself, as plain geometry.
 */
#include "tests/ui/packs/PackStage.h"
#include "ui/packs/info/PackInfoPopup.h"
#include "ui/packs/preview/PackPreviewPage.h"
#include "ui/packs/reveal/PackOpeningPage.h"

#include <QPainter>

namespace {
struct PackPreviewTest : testing::Test, PackStage
{
    // For a pack paid with adverts the price is the number of adverts: 3 with one claimed is shown
    // as 1/3.
    static ShopProduct Pack(ShopPurchaseType type, std::optional<qint64> price)
    {
        ShopProduct pack;
        pack.Code = "PKG";
        pack.Action = ShopProduct::GRANT_PACK_ACTION;
        pack.TitleKey = QStringLiteral("حرفه‌ای‌ها");
        pack.ImageUrl = ":/prizes/pack.svg";
        pack.Colors = ProductColors{"#1e5ad9", "#4593e4"};
        pack.PurchaseType = type;
        pack.Price = price;
        return pack;
    }
    PackPreviewPageView* Open(DataModelPointer model)
    {
        Forget(world.pages.ShowAsync(std::move(model)));
        Pass(0.4);
        auto* view = Find<PackPreviewPageView>();
        // Reports a missing page but lets the test run on, since a gtest ASSERT can't be used in a
        // function that returns a value.
        EXPECT_TRUE(view);
        return view;
    }
    PackPreviewPageView* Open(const ShopProduct& pack)
    {
        // The server has to know the same product, or the refresh of the shop would bring one that
        // differs from the page's.
        server.product = pack;
        Forget(shop.RefreshAsync({}));
        return Open(std::make_shared<PackPreviewPageDataModel>(std::make_shared<ShopProduct>(pack)));
    }
    PackPreviewPageView* OpenOwned()
    {
        // Needs at least one pack in the cached inventory; front() of an empty list is undefined.
        return Open(std::make_shared<PackPreviewPageDataModel>(packs.GetCachedInventory().front()));
    }
    /// The controls that can be seen: "coin 1,400 red off, list 2,000".
    static QString Offer(const PackPreviewPageView* view)
    {
        // Each visible control gives its name and its text, then "red" if the text is pure red and
        // "off" if the button can't be pressed. The list price and the message come last.
        QStringList seen;
        for (const auto& [name, control] : {std::pair("coin", view->coin), std::pair("money", view->money),
                                            std::pair("ad", view->ad), std::pair("free", view->free)})
            if (control->IsActive())
                seen << QString(name) + ' ' + control->text->Text() +
                            (control->text->Color() == QColor(255, 0, 0) ? " red" : "") +
                            (control->button->IsInteractable() ? "" : " off");
        if (view->listPriceText->IsActive())
            seen << view->listPriceText->Text();
        if (view->messageObject->IsActive())
            seen << "message";
        return seen.join(", ");
    }
};
}

TEST_F(PackPreviewTest, OneButtonFitsTheProduct)
{
    using enum ShopPurchaseType;
    // Takes the pack by value, so that each case changes a copy of its own.
    const auto with = [](ShopProduct pack, auto change) {
        change(pack);
        return pack;
    };
    // Red means that the coins don't suffice, or that the pack is already bought. A single advert
    // shows no counter, and is off once claimed. No price or a price of 0 makes the pack free
    // whatever its type, and a list price is then left out. A pack of type Free that has a price
    // offers nothing at all.
    const std::pair<ShopProduct, const char*> cases[] = {
        {with(Pack(Coin, 90), [](auto& pack) { pack.ListPrice = 2000; }), "coin 90, <s>2,000</s>"},
        {Pack(Coin, 1400), "coin 1,400 red"},
        {with(Pack(Coin, 90), [](auto& pack) { pack.Purchased = true; }), "coin 90 red off"},
        {with(Pack(Iap, 109000), [](auto& pack) { pack.ListPrice = 150000; }), "money 109,000, <s>150,000</s>"},
        {with(Pack(Ad, 3), [](auto& pack) { pack.Claimed = 1; }), "ad دریافت  1/3"},
        {Pack(Ad, 1), "ad دریافت"},
        {with(Pack(Ad, 1), [](auto& pack) { pack.Claimed = 1; }), "ad دریافت off"},
        {with(Pack(Ad, {}), [](auto& pack) { pack.ListPrice = 5; }), "free رایگان"},
        {Pack(Coin, 0), "free رایگان"},
        {Pack(Free, 2), ""},
    };
    int number = 0;
    for (const auto& [pack, offer] : cases)
    {
        const PackPreviewPageView* view = Open(pack);
        EXPECT_EQ(Offer(view), QString::fromUtf8(offer));
        // The number goes up before both comparisons, so pictures 1 and 3 to 7 are saved. The
        // second case and those from the eighth on are just compared.
        if (++number != 2 && number < 8)
            Save(QStringLiteral("pack-preview-%1").arg(number));
    }
    EXPECT_EQ(world.currencies.EnabledKeys(), std::set<QString>{"coin"});
    const PackPreviewPageView* view = Open(cases[0].first);
    SaveShortAndLong("pack-preview");
    Tap(view->tearAnimator);
    Pass(0.1);
    EXPECT_FALSE(server.calls.contains("open")) << "what isn't bought can't be opened";
    // 80 coins are less than the price of 90, and the page that is already open has to notice.
    SetCoins(80);
    EXPECT_EQ(Offer(view), "coin 90 red, <s>2,000</s>");
}

TEST_F(PackPreviewTest, ABoughtPackIsOpenedAndABundleIsNot)
{
    const PackPreviewPageView* view = Open(Pack(ShopPurchaseType::Coin, 90));
    Tap(view->coin->button);
    Pass(0.5);
    EXPECT_TRUE(server.calls.contains("buy PKG"));
    EXPECT_TRUE(Find<PackOpeningPageView>());
    // Buying goes straight on to opening, without a second tap.
    EXPECT_EQ(server.calls.count("open"), 1);

    ShopProduct bundle = Pack(ShopPurchaseType::Free, {});
    bundle.Action = ShopProduct::GRANT_BUNDLE_ACTION;
    view = Open(bundle);
    Tap(view->free->button);
    Pass(0.5);
    EXPECT_TRUE(server.calls.contains("claim PKG"));
    // Still the one opening of the pack before: a bundle is claimed and its page closes.
    EXPECT_EQ(server.calls.count("open"), 1);
    EXPECT_FALSE(Find<PackPreviewPageView>());
}

TEST_F(PackPreviewTest, EachAdvertCountsAndTheLastOneOpensThePack)
{
    ShopProduct pack = Pack(ShopPurchaseType::Ad, 2);
    pack.Code = "PKG_AD_1";
    pack.Claimed = 0;
    const PackPreviewPageView* view = Open(pack);
    // The server counts the adverts. The page has to take the new number from there, as nothing
    // here changes the page's own copy.
    server.onClaim = [this] { server.product.Claimed = *server.product.Claimed + 1; };
    Tap(view->ad->button);
    Pass(0.5);
    EXPECT_EQ(Offer(view), QString::fromUtf8("ad دریافت  1/2"));
    EXPECT_FALSE(server.calls.contains("open"));
    Tap(view->ad->button);
    Pass(0.5);
    EXPECT_EQ(server.calls.count("open"), 1);
}

TEST_F(PackPreviewTest, AnOwnedPackIsTornAndThenItsCardRevealed)
{
    const PackPreviewPageView* view = OpenOwned();
    EXPECT_EQ(Offer(view), "message");
    Pass(0.6);
    Save("pack-preview-owned");
    Tap(view->tearAnimator);
    // Leaving is locked from the tap on, before the tear can be seen.
    EXPECT_FALSE(view->backButton->IsInteractable());
    std::vector<QImage> film;
    // Goes on frame by frame until the left half appears, so that the film starts with the tear
    // however long the opening took.
    while (film.empty() && !view->tearAnimator->leftHalf->isVisible())
        Pass(1.0 / 60);
    for (int picture = 0; picture < 7; ++picture)
    {
        // The fifth picture is kept as "pack-tear". The others overwrite each other, so
        // "pack-tear-last" ends up as the seventh.
        film.push_back(Save(picture == 4 ? "pack-tear" : "pack-tear-last"));
        Pass(0.05);
    }
    QImage strip(300 * int(film.size()), 650, QImage::Format_RGB32);
    QPainter painter(&strip);
    for (std::size_t i = 0; i < film.size(); ++i)
        painter.drawImage(QPoint(300 * int(i), 0),
                          film[i].scaled(300, 650, Qt::KeepAspectRatio, Qt::SmoothTransformation));
    // The painter has to let go of the image before it is saved.
    painter.end();
    EXPECT_TRUE(strip.save(TOLVAR_PICTURES "/pack-tear-film.png"));
    Pass(0.5);
    EXPECT_TRUE(Find<PackOpeningPageView>());
    EXPECT_FALSE(view->isVisible());
    EXPECT_TRUE(ears.lines.contains("packTear"));
    EXPECT_EQ(server.calls.count("open"), 1);
}

TEST_F(PackPreviewTest, AfterARefusalThePackCanBeTappedAgain)
{
    // A page underneath, so that the back key has somewhere to go at the end.
    Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
    Pass(0.1);
    server.refusal = GameServerError("packs.none_owned", "NOT_FOUND");
    const PackPreviewPageView* view = OpenOwned();
    Tap(view->tearAnimator);
    Pass(0.3);
    // A refused opening leaves the pack with the player: the halves stay hidden, and both the pack
    // and the back button work again.
    EXPECT_TRUE(view->tearAnimator->IsInteractable() && view->backButton->IsInteractable());
    EXPECT_FALSE(view->tearAnimator->leftHalf->isVisible());
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_EQ(world.logger.Count("[PackPreview] owned pack open returned nothing (code=PKG)"), 1);
    backKey.Pressed.Raise();
    Pass(0.4);
    EXPECT_FALSE(Find<PackPreviewPageView>());
}

TEST_F(PackPreviewTest, APackWhoseCardCannotBeShownIsNotOfferedOnceMore)
{
    Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
    // The last pack of its kind. The refresh has to come before OpenOwned, which reads the cached
    // list.
    server.ownedPacks.front().Quantity = 1;
    Forget(packs.RefreshInventoryAsync({}));
    Pass(0.1);
    server.drawn.Items.clear();
    const PackPreviewPageView* view = OpenOwned();
    // Emptied after the page was opened: the opening has used up the pack although it brought no
    // card. The page then has to close, where the refusal in the test above leaves it open.
    server.ownedPacks.clear();
    Tap(view->tearAnimator);
    Pass(0.8);
    EXPECT_EQ(witness.toasts.size(), 1);
    EXPECT_FALSE(Find<PackPreviewPageView>());
}

TEST(PackSeamTest, BothHalvesAreTheWholeAndNoneIsTooNarrow)
{
    // A fixed seed gives the same seam on every run.
    SeededRandom random(5);
    const std::vector<double> wild = PackTearAnimator::MakeSeam(48, 0.5, random);
    EXPECT_EQ(wild.size(), 48u);
    EXPECT_EQ(wild.front(), 0.5);
    // Between 0.15 and 0.85, each half keeps at least 15 percent of the width at every point of
    // the seam.
    EXPECT_GE(std::ranges::min(wild), 0.15);
    EXPECT_LE(std::ranges::max(wild), 0.85);
    const QPolygonF left = PackTearAnimator::BuildMask(wild, true), right = PackTearAnimator::BuildMask(wild, false);
    // About a hundred by a hundred points, and each must lie in exactly one half: in both would be
    // an overlap, in none a gap. The odd starting values keep the points off round coordinates
    // such as the outer edge, where containsPoint is ambiguous.
    for (double y = 0.0031; y < 1; y += 0.01)
        for (double x = 0.0017; x < 1; x += 0.01)
            EXPECT_NE(left.containsPoint({x, y}, Qt::OddEvenFill), right.containsPoint({x, y}, Qt::OddEvenFill))
                << x << ' ' << y;
}

TEST_F(PackPreviewTest, WhereItIsAllowedAFingerTearsAndAHalfNeverComesBack)
{
    const PackPreviewPageView* view = OpenOwned();
    PackTearAnimator& tear = *view->tearAnimator;
    const auto finger = std::make_shared<PointerDrag>();
    // Moves the one shared finger to a share of the width and hands it back by reference, so that
    // it can be passed straight to an event.
    const auto at = [&](double share) {
        finger->Position = tear.mapToScene({tear.width() * share, tear.height() / 2});
        return std::cref(finger);
    };
    finger->PressPosition = at(0.7).get()->Position;
    tear.DragBegan.Raise(finger);
    EXPECT_FALSE(tear.leftHalf->isVisible()) << "not here";
    // The same drag did nothing before this property was set.
    tear.setProperty("dragEnabled", true);
    tear.DragBegan.Raise(finger);
    tear.Dragged.Raise(at(0.9));
    tear.Dragged.Raise(at(0.75));
    // From 0.7 to 0.9 and back to 0.75: the half stays at the farthest point, 0.2 of the width,
    // and doesn't return to 0.05. The left half hasn't moved yet.
    EXPECT_NEAR(ItemOffset::Of(tear.rightHalf).x(), tear.width() * 0.2, 1);
    EXPECT_EQ(ItemOffset::Of(tear.leftHalf), QPointF());
    int torn = 0;
    const Subscription end = tear.Torn.Subscribe([&torn] { ++torn; });
    tear.DragEnded.Raise(finger);
    Pass(0.4);
    // Letting go finishes the tear, which is reported once, and the left half now flies off too.
    EXPECT_EQ(torn, 1);
    EXPECT_NEAR(ItemOffset::Of(tear.leftHalf).x(), -1400, 1);
}

TEST_F(PackPreviewTest, WhatThePackMayHoldIsToldByTheServerOrTheProduct)
{
    server.packDetail = {.Code = "PKG",
                         .Description = QStringLiteral("یک بازیکن شانسی، نقره‌ای یا بهتر")};
    for (int id = 1; id <= 10; ++id)
        server.packDetail.FeaturedPlayers.push_back(*SomeCard(id));
    Tap(OpenOwned()->infoButton);
    Pass(0.8);
    auto* popup = Find<PackInfoPopupView>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->packNameTxt->Text(), packs.GetCachedInventory().front().TitleKey);
    EXPECT_EQ(popup->descriptionTxt->Text(), server.packDetail.Description);
    EXPECT_TRUE(popup->featuredPlayersView->IsActive());
    Save("pack-info");
    SaveShortAndLong("pack-info");
    Tap(popup->closeButton);
    Pass(0.5);

    ShopProduct bundle = Pack(ShopPurchaseType::Coin, 90);
    bundle.TitleKey = QStringLiteral("چمدان هواداری");
    // Forgets the calls of the first popup, so that a "get" found below could come from the second
    // alone.
    server.calls.clear();
    Forget(world.popups.ShowAsync(std::make_shared<PackInfoPopupDataModel>(std::make_shared<ShopProduct>(bundle))));
    Pass(0.6);
    // The view found above is used again for the new model, so the old description and players
    // must be gone. A popup made from a product asks the server for nothing.
    EXPECT_EQ(popup->descriptionTxt->Text(), "");
    EXPECT_FALSE(popup->featuredPlayersView->IsActive());
    EXPECT_FALSE(server.calls.contains("get"));
    Tap(popup->closeButton);
    Pass(0.5);

    server.refusal = GameServerError("packs.not_found", "NOT_FOUND");
    Forget(world.popups.ShowAsync(std::make_shared<PackInfoPopupDataModel>("OLD", "قدیمی")));
    Pass(1);
    EXPECT_EQ(witness.toasts, QStringList(ErrorCatalog::ToMessage(*server.refusal)));
    // If the details can't be had, the popup closes by itself after the toast.
    EXPECT_FALSE(world.popups.HasActivePopup());
}
