/*
 * Sets real wallet, shop and purchasing code on a stage with real screens, over fakes for the
 * server, adverts, app store and configuration. The constructor writes the rates, fills the
 * world's container, installs the screens' bindings, shows a page and asks for the first balances.
 * A test then changes the fakes, for example through SetCoins, and looks at the calls, lines and
 * toasts that follow.
 */
#pragma once

#include "flows/paying/InsufficientCurrencyPrompt.h"
#include "flows/paying/PurchaseFailures.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"

/// The real screens with a wallet and a shop behind them: 100 coins, no money, and a coin buys 20 of it.
class MarketStage : public ScreenStage
{
public:
    MarketStage()
    {
        config.Set(R"({"economy":{"rates":{"coin_money":20,"coin_token":5}}})");
        Container& container = world.container;
        container.Instance(config.service);
        container.Instance(shop);
        container.Instance(wallet);
        container.Instance(affordability);
        container.Instance(purchaser);
        container.Instance(fresh.paid);
        container.Instance(fresh.facts);
        container.Instance<IRestLogger>(world.logger);
        // One witness stands behind three interfaces and is also handed to the prompt and the
        // purchaser, so a test finds what they report in one place.
        container.Instance<IToastService>(witness);
        container.Instance<ILoadingService>(witness);
        container.Instance<ICurrencyGainEffect>(witness);
        container.Instance<IAnalyticsReporter>(analytics);
        container.Instance<IInAppPurchaseSystem>(appStore);
        container.Instance(failures);
        ScreensInstaller::InstallBindings(container);
        ShowSomePage();
        // The 100 coins are only in the fake server until this refresh brings them to the wallet.
        Forget(wallet.RefreshAsync({}));
    }
    void SetCoins(qint64 coins)
    {
        // Changing the server is not enough: the wallet learns of the coins by the refresh, and
        // Pass then gives the screens a moment to follow.
        server.balances.Coin = coins;
        Forget(wallet.RefreshAsync({}));
        Pass(0.05);
    }

    // Order matters from here down. Members are built from top to bottom and many take references
    // to those above, so the fakes come first and the purchaser last; they are destroyed in
    // reverse.
    FakeShopServer server;
    FakeAnalytics analytics;
    FakeAdverts adverts;
    FakeAppStore appStore;
    FakeConfig config;
    PurchaseWitness witness;
    PurchaseFailures failures{appStore, witness};
    CurrencyConversionRates rates{config.service, world.logger};
    WalletService wallet{server, world.logger};
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
    ShopService shop{server, world.logger};
    PacksService packs{server, world.logger};
    // The same fake serves as both the advert system and the reward service, so one advert runs
    // from showing to claiming within it.
    VideoAdRewardHandler handler{adverts, adverts, adverts.preferences, adverts.sessions};
    RewardedAdWatcher watcher{handler, witness, world.audio, world.sounds, world.logger};
    MainMenuNavigator menu;
    CurrencyStoreNavigator storeNavigator{world.pages, world.popups, menu, world.logger};
    FreshMarket fresh{wallet, shop, packs};
    InsufficientCurrencyPrompt prompt{
        {world.With(witness, witness), storeNavigator, affordability, catalog, rates, wallet, fresh.paid}};
    // Gets the same paid and facts objects that the container holds, so the screens and the
    // purchaser share one record of payments.
    ShopProductPurchaser purchaser{{world.With(witness, witness),
                                    {fresh.paid, affordability, prompt, witness, witness},
                                    shop,
                                    fresh.facts,
                                    watcher,
                                    analytics,
                                    &appStore}};
};
