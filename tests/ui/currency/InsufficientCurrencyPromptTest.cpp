/*
 * Takes a player whose balance is too low from the question to the answer that the caller awaits.
 * A test starts ResolveAsync, lets stage time pass until a popup stands, taps a button and reads
 * the result through Answer, which stays empty while the question is open. The server's balances
 * and refusals belong to the stage and are shared by prompt and test, so they must be set before
 * the tap that brings them into play.
 */
#include "tests/support/MarketStage.h"
#include "ui/shop/popups/EnergyPopup.h"
#include "ui/shop/popups/InsufficientBalancePopup.h"
#include "ui/shop/popups/MiniShopPopup.h"

namespace {
struct InsufficientCurrencyPromptTest : testing::Test, MarketStage
{
    /// The answer, or nothing while the player is asked.
    std::optional<bool> Answer(const Task<bool>& question)
    {
        std::optional<bool> answer;
        // Awaiting a finished task does not suspend, so the coroutine writes through the pointer
        // before Answer returns. With an open task it would resume after the local answer has
        // gone, hence the check.
        if (question.IsDone())
            Forget([](Task<bool> question, std::optional<bool>* answer) -> Task<> {
                *answer = co_await question;
            }(question, &answer));
        return answer;
    }
    InsufficientBalancePopupView* Offer()
    {
        // Gives the popup time to come up; null then means that no offer was made.
        Pass(0.9);
        return Find<InsufficientBalancePopupView>();
    }
    void Pay()
    {
        InsufficientBalancePopupView* offer = Offer();
        // A missing offer ends Pay, but not the test that called it.
        ASSERT_TRUE(offer);
        Tap(offer->payButton);
        Pass(0.9);
    }
};
}

TEST_F(InsufficientCurrencyPromptTest, WhatIsMissingIsBoughtForCoins)
{
    server.onConvert = [this](const ConvertRequest& request) {
        // A coin brings 20 money, so 50 would take 2.5 coins; rounded up, 3 coins bring 60.
        EXPECT_EQ(request.Amount, 3);
        server.balances.Money += 60;
    };
    const Task<bool> question = prompt.ResolveAsync(CurrencyKey::Money, 50);
    EXPECT_EQ(Answer(prompt.ResolveAsync(CurrencyKey::Token, 2000)), false) << "one question at a time";
    // Expects an empty answer, not an answer of false: the first question is still open.
    EXPECT_FALSE(Answer(question));
    Pay();
    EXPECT_EQ(Answer(question), true);
    // The 60 just bought covers 50, so the answer is there without an offer.
    EXPECT_EQ(Answer(prompt.ResolveAsync(CurrencyKey::Money, 50)), true);

    const Task<bool> declined = prompt.ResolveAsync(CurrencyKey::Money, 500);
    Tap(Offer()->cancelButton);
    Pass(0.9);
    EXPECT_EQ(Answer(declined), false);
}

TEST_F(InsufficientCurrencyPromptTest, AnotherPriceIsAskedForAgain)
{
    server.onConvert = [this](const ConvertRequest& request) { server.balances.Money += request.Amount * 20; };
    const Task<bool> question = prompt.ResolveAsync(CurrencyKey::Money, 100);
    ASSERT_TRUE(Offer());
    // Changed while the offer stands. With 40 held, 60 of the 100 are missing, so the price falls
    // from 5 coins to 3, and the first payment leads to a new offer instead of an answer.
    server.balances.Money = 40;
    SetCoins(100);
    Pay();
    EXPECT_FALSE(Answer(question));
    EXPECT_EQ(Offer()->coinCostText->Text(), "3");
    Pay();
    EXPECT_EQ(Answer(question), true);
}

TEST_F(InsufficientCurrencyPromptTest, CoinsThatAreMissingTooAreSoldFirst)
{
    SetCoins(1);
    server.onConvert = [this](const ConvertRequest& request) { server.balances.Money += request.Amount * 20; };
    const Task<bool> question = prompt.ResolveAsync(CurrencyKey::Money, 100);
    Pay();
    auto* miniShop = Find<MiniShopPopupView>();
    ASSERT_TRUE(miniShop);
    // The 100 money cost 5 coins and 1 is held.
    EXPECT_EQ(miniShop->shortfallText->Text(), "4");
    SetCoins(100);
    Pay();
    EXPECT_EQ(Answer(question), true);
}

TEST_F(InsufficientCurrencyPromptTest, ARefusedConversionIsToldUnlessTheCoinsWereWrong)
{
    server.refusal = GameServerError("economy.insufficient_funds", "RESOURCE_EXHAUSTED");
    const Task<bool> question = prompt.ResolveAsync(CurrencyKey::Money, 100);
    ASSERT_TRUE(Offer());
    server.calls.clear();
    Pay();
    // A refusal for lack of coins reads the wallet again, silently, and keeps the question open,
    // so the next Pay still finds an offer.
    EXPECT_EQ(server.calls, (QStringList{"convert", "wallet"}));
    EXPECT_TRUE(witness.toasts.isEmpty());
    server.refusal = GameServerError("client.no_internet", GameServerError::CODE_NETWORK);
    Pay();
    EXPECT_EQ(Answer(question), false);
    EXPECT_TRUE(witness.toasts.isEmpty());
    server.refusal = GameServerError("economy.invalid_amount", "VALIDATION_ERROR");
    const Task<bool> again = prompt.ResolveAsync(CurrencyKey::Money, 100);
    Pay();
    EXPECT_EQ(Answer(again), false);
    EXPECT_EQ(witness.toasts, QStringList("مقدار وارد شده نامعتبر است."));
}

TEST_F(InsufficientCurrencyPromptTest, WhatCoinsCannotBuyIsFoundInTheStore)
{
    std::vector<StoreScrollRequest> requests;
    const Subscription taps =
        menu.TabRequested.Subscribe([&](MainMenuTab tab, const std::optional<StoreScrollRequest>& request) {
            EXPECT_EQ(tab, MainMenuTab::Store);
            requests.push_back(*request);
        });
    menu.SetOpen(true);
    int left = 0;
    // Coins cannot be bought for coins, so the player is asked to go to the store. Agreeing
    // answers false, as nothing has been bought yet, and runs the callback once.
    const Task<bool> coins = prompt.ResolveAsync(CurrencyKey::Coin, 500, [&] { ++left; });
    Pass(0.9);
    auto* question = Find<ConfirmPopupView>();
    ASSERT_TRUE(question);
    EXPECT_EQ(question->messageText->Text(), "موجودی «سکه» شما کافی نیست.\nبرای تهیه آن به فروشگاه برویم؟");
    Save("redirect-to-store");
    Tap(question->yesButton);
    Pass(0.9);
    EXPECT_EQ(Answer(coins), false);
    EXPECT_EQ(left, 1);
    EXPECT_EQ(requests, (std::vector<StoreScrollRequest>{{"coin", true, "InsufficientBalanceRedirect"}}));

    const Task<bool> energy = prompt.ResolveAsync(CurrencyKey::Energy, 2);
    Pass(0.9);
    Tap(Find<ConfirmPopupView>()->yesButton);
    Pass(0.9);
    EXPECT_TRUE(Find<EnergyPopupView>());
    EXPECT_FALSE(Answer(energy)) << "until that popup has gone";
    EXPECT_FALSE(storeNavigator.HasDestination("cash"));
    // Going elsewhere closes the energy popup, and that ends the open question with false. The key
    // "health" arrives as the section "health_kit".
    Forget(storeNavigator.GoToAsync("health", "CurrencyHeaderTap"));
    Pass(0.9);
    EXPECT_FALSE(world.popups.HasActivePopup());
    EXPECT_EQ(Answer(energy), false);
    EXPECT_EQ(requests.back().SectionCode, "health_kit");
}
