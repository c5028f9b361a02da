/*
 * Opens the three popups that help a player who is short of something, and checks what they show,
 * sell and answer. Fake servers and a fake app store stand behind them: a test changes their data,
 * raises a signal or refreshes the shop, and then reads the view. `Open` shows a model, lets time
 * pass for the entrance and finds the view. Between two popups the tests let time pass again, so
 * that the first is gone before the next comes.
 */
#include "tests/support/FakePictures.h"
#include "tests/support/MarketStage.h"
#include "ui/shop/popups/EnergyPopup.h"
#include "ui/shop/popups/InsufficientBalancePopup.h"
#include "ui/shop/popups/MiniShopPopup.h"

namespace {
struct EconomyPopupsTest : testing::Test, MarketStage
{
    template <class View>
    View* Open(DataModelPointer model)
    {
        Forget(world.popups.ShowAsync(std::move(model)));
        Pass(0.8);
        View* view = Find<View>();
        // An expectation and not an assertion, because gtest's assertions can't be used in a
        // function that returns a value.
        EXPECT_TRUE(view);
        return view;
    }
    // The code also serves as the SKU, so that the app store's signals can name a product by it. A
    // picture called "coin" leads to ":/goods/coin-4.svg".
    static ShopProduct Product(const char* code, ShopPurchaseType type, int price, const char* picture)
    {
        ShopProduct product;
        product.Code = product.Sku = code;
        product.PurchaseType = type;
        product.Price = price;
        product.ImageUrl = QStringLiteral(":/goods/%1-4.svg").arg(picture);
        product.TitleKey = QStringLiteral("کیسهٔ سکه");
        return product;
    }
    FakePictures pictures{true};
};
}

TEST_F(EconomyPopupsTest, TheOfferFollowsTheCoinsAndPayingOnlyAnswers)
{
    server.balances.Coin = 2;
    int paid = 0;
    // For a cost of 3 coins the price is 60 and 55 of it are missing, so the player has 5. The
    // popup shows the 55, the 3 and the coins he owns.
    const auto offer = [&](qint64 cost) {
        return InsufficientBalancePopupBuilder()
            .SetQuote({CurrencyKey::Money, cost * 20 - 5, cost, cost * 20, "money"})
            .SetCurrencyIcon(":/prizes/money.svg")
            .OnPay([&paid] { ++paid; })
            .Build();
    };
    SetCoins(2);
    auto* view = Open<InsufficientBalancePopupView>(offer(3));
    EXPECT_EQ(view->shortfallText->Text() + ' ' + view->coinCostText->Text() + ' ' + view->coinBalanceText->Text(),
              "55 3 2");
    // Red as long as the coins don't cover the cost. With exactly 3 of 3 it turns white below,
    // while the popup stays open.
    EXPECT_EQ(view->coinCostText->Color(), QColor::fromRgbF(1, 0.23F, 0.23F));
    Save("insufficient-balance");
    SetCoins(3);
    EXPECT_EQ(view->coinCostText->Color(), QColor(Qt::white));
    EXPECT_EQ(view->coinBalanceText->Text(), "3");
    ASSERT_TRUE(world.popups.HasActivePopup());
    // Paying calls the callback and no more; what happens with the coins is left to whoever opened
    // the popup.
    Tap(view->payButton);
    EXPECT_EQ(paid, 1);
    Pass(0.6);

    view = Open<InsufficientBalancePopupView>(offer(50));
    // 4 coins would cover the first offer of 3 but not this one of 50. A white text would mean
    // that the old cost was still compared.
    SetCoins(4);
    EXPECT_NE(view->coinCostText->Color(), QColor(Qt::white)) << "the first price is forgotten";
    Tap(view->cancelButton);
    Pass(0.6);
    EXPECT_EQ(paid, 1);
    EXPECT_FALSE(world.popups.HasActivePopup());
}

TEST_F(EconomyPopupsTest, TheMiniShopSellsCoinsUntilThereAreEnough)
{
    using enum ShopPurchaseType;
    ShopSection coins{"coin", {}};
    // Prices grow with the square: 22000, 88000, 198000 and so on up to 792000.
    for (int i = 1; i <= 6; ++i)
        coins.Products.push_back(Product(("Bundle_" + std::to_string(i)).c_str(), Iap, 22000 * i * i, "coin"));
    coins.Products[2].Metadata = ProductMetadata{ProductBadge{"red", "پرفروش"}};
    // Bundle_4 costs 352000, so this higher list price makes it a discounted one.
    coins.Products[3].ListPrice = 500000;
    // Costs coins itself, so it is no help to someone who lacks them. The popup has to leave it
    // out, although it is in the same section.
    coins.Products.push_back(Product("swap", Coin, 5, "money"));
    server.sections.push_back(coins);

    auto* view = Open<MiniShopPopupView>(MiniShopPopupBuilder().SetRequiredCoins(500).Build());
    // 500 are needed and 100 are there.
    EXPECT_EQ(view->shortfallText->Text(), "400");
    EXPECT_EQ(view->coinBalanceText->Color(), QColor::fromRgbF(1, 0.23F, 0.23F));
    EXPECT_FALSE(view->section->FindProduct("swap"));
    ShopCellPresenterBase* third = view->section->FindProduct("Bundle_3");
    ASSERT_TRUE(third);
    Save("mini-shop");
    Tap(third->view->iap->button);
    EXPECT_EQ(appStore.bought, QStringList("Bundle_3"));

    // Six signals leave just four toasts. Bundle_9 isn't among the products on show and still gets
    // the general failure text. The same failure of Bundle_1 is raised before and after
    // `validating`, since the answer may depend on how far the purchase had come.
    appStore.failed.Raise({"Bundle_9"});
    appStore.failed.Raise({"Bundle_1", true});
    appStore.validating.Raise({"Bundle_1"});
    appStore.failed.Raise({"Bundle_1", true});
    appStore.failed.Raise({"Bundle_1", false, false, true});
    appStore.failed.Raise({"Bundle_1", false, true});
    EXPECT_EQ(witness.toasts,
              (QStringList{PurchaseFailures::STORE_FAIL_TOAST, MiniShopPopupPresenter::STORE_CANCELED_TOAST,
                           MiniShopPopupPresenter::STORE_FAIL_TOAST, MiniShopPopupPresenter::PENDING_TOAST}))
        << "also of what was bought elsewhere";
    // The server's balance has to rise before the success is raised, because the popup looks at
    // the new balance then. 500 of 500 is enough to close it.
    server.balances.Coin = 500;
    appStore.succeeded.Raise({"Bundle_3"});
    EXPECT_EQ(witness.toasts.last(), MiniShopPopupPresenter::SUCCESS_TOAST);
    Pass(0.8);
    EXPECT_FALSE(world.popups.HasActivePopup()) << "the purchase has brought the balance up to date";
    EXPECT_EQ(world.logger.Count("[MiniShop] coins now cover 500; closing."), 1);
}

TEST_F(EconomyPopupsTest, EnergyIsSoldUntilTheDaysShareIsUsedUp)
{
    ShopProduct video = Product("energy-x2", ShopPurchaseType::Ad, 1, "energy");
    video.TitleKey = QStringLiteral("2 انرژی");
    video.MaxCount = 3;
    // All 3 of 3 are used up, so the button is shown but can't be pressed.
    video.Claimed = 3;
    ShopProduct full = Product("energy_full", ShopPurchaseType::Coin, 1500, "energy");
    full.TitleKey = QStringLiteral("6 انرژی");
    full.RewardCurrency = "energy";
    full.RewardAmount = 6;
    server.sections.push_back({"energy", {video, full}});

    auto* view = Open<EnergyPopupView>(std::make_shared<EnergyPopupDataModel>());
    ASSERT_EQ(view->Elements().size(), 2);
    // References into the open popup. After the refresh below they show that the same elements
    // were updated and no new ones were put in their place.
    const EnergyElementView& first = *view->Elements()[0]->view;
    const EnergyElementView& second = *view->Elements()[1]->view;
    EXPECT_EQ(first.usedCountText->Text(), "3/3");
    EXPECT_FALSE(first.ad->button->IsInteractable());
    EXPECT_FALSE(first.coin->IsActive());
    EXPECT_EQ(second.coin->text->Text(), "1,500");
    // Red, since the coins don't reach 1500.
    EXPECT_EQ(second.coin->text->Color(), QColor(255, 0, 0));
    Save("energy");
    server.sections.back().Products[0].Claimed = 1;
    Forget(shop.RefreshAsync({}));
    EXPECT_EQ(first.usedCountText->Text(), "1/3") << "the open popup follows the shop";
    // With the second product gone, its element stays in the list and is merely switched off. That
    // is why index 1 is still valid below.
    server.sections.back().Products.pop_back();
    Forget(shop.RefreshAsync({}));
    Tap(view->closeButton);
    Pass(0.6);
    view = Open<EnergyPopupView>(std::make_shared<EnergyPopupDataModel>());
    EXPECT_TRUE(view->Elements()[0]->IsActive());
    EXPECT_FALSE(view->Elements()[1]->IsActive()) << "nothing to sell, no button";
    server.sections.back().Products.push_back(full);

    // A price the player can pay. The popup is opened anew after the refresh and sells at it.
    full.Price = 50;
    server.sections.back().Products.back() = full;
    Forget(shop.RefreshAsync({}));
    Tap(view->closeButton);
    Pass(0.6);
    view = Open<EnergyPopupView>(std::make_shared<EnergyPopupDataModel>());
    Tap(view->Elements()[1]->view->coin->button);
    Pass(0.8);
    // Buying with coins is asked about first; the purchase reaches the server after this yes.
    Tap(Find<ConfirmPopupView>()->yesButton);
    Pass(1.5);
    EXPECT_TRUE(server.calls.contains("buy energy_full"));
    EXPECT_FALSE(world.popups.HasActivePopup());
}
