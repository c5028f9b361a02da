#include "services/economy/IInsufficientCurrencyPrompt.h"
#include "tests/startup/journeys/Player.h"
#include "ui/header/CurrencyHeader.h"
#include "ui/mainmenu/MainMenuPageView.h"
#include "ui/onboarding/accountlogin/AccountLoginPage.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/popups/economy/EnergyPopup.h"
#include "ui/popups/economy/InsufficientBalancePopup.h"
#include "ui/popups/economy/MiniShopPopup.h"
#include "ui/splash/SplashPage.h"

TEST(ShopJourneyTest, APlayerWhoIsShortOfMoneyBuysSomeForCoins)
{
    ServerProcess server(TOLVAR_SERVER);
    Player player(server.Url(), "shop");
    player.Launch();
    player.Taps(player.Sees<AccountLoginPageView>()->guestButton);
    auto* contract = player.Sees<ContractPageView>();
    ASSERT_TRUE(contract);
    player.Taps(contract->coachNameInp);
    player.Types(QStringLiteral("آرش نیک"));
    player.Taps(contract->clubNameInp);
    player.Types(QStringLiteral("یاران باد"));
    player.Taps(contract->signBtn);
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());

    auto* header = player.Sees<CurrencyHeaderView>();
    player.Taps(header->TryGetGainTarget("energy"));
    auto* energy = player.Sees<EnergyPopupView>();
    ASSERT_TRUE(energy);
    player.TakesPicture("energy");
    player.Taps(energy->closeButton);
    ASSERT_TRUE(player.SeesNo<EnergyPopupView>());

    auto& prompt = player.host->Running().Get<IInsufficientCurrencyPrompt>();
    const Task<bool> some = prompt.ResolveAsync(CurrencyKey::Money, 60000);
    auto* offer = player.Sees<InsufficientBalancePopupView>();
    ASSERT_TRUE(offer);
    player.TakesPicture("money-for-coins");
    player.Taps(offer->payButton);
    EXPECT_TRUE(player.Waits([&] { return some.IsDone(); }));
    EXPECT_TRUE(player.Waits([&] { return header->TryGetGainTarget("money")->valueText->Text() == "60,000"; }));
    EXPECT_EQ(header->TryGetGainTarget("coin")->valueText->Text(), "500");

    const Task<bool> much = prompt.ResolveAsync(CurrencyKey::Money, 1000000);
    player.Taps(player.Sees<InsufficientBalancePopupView>()->payButton);
    auto* miniShop = player.Sees<MiniShopPopupView>();
    ASSERT_TRUE(miniShop);
    EXPECT_EQ(miniShop->shortfallText->Text(), "46500");
    QTest::qWait(600); // The goods are drawn and fetched.
    player.TakesPicture("mini-shop");
    player.PressesBack();
    player.Taps(player.Sees<InsufficientBalancePopupView>()->cancelButton);
    EXPECT_TRUE(player.Waits([&] { return much.IsDone(); }));
}
