/*
 * Starts a server of its own and plays one guest against it, checking the energy and coin counts
 * through the texts of the header. One match played by direct calls leaves 5 energy, one advert in
 * the energy popup brings it to 6, and a try to buy more with coins ends in a toast. The steps
 * build on one another: the purchase is refused only because the advert has filled the energy
 * first.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/toast/ToastPopup.h"
#include "services/league/LeagueApi.h"
#include "tests/startup/journeys/Player.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/shop/popups/EnergyPopup.h"

TEST(ShopJourneyTest, AnAdvertBringsEnergyBackAndAFullClubPaysForNone)
{
    ServerProcess server(TOLVAR_SERVER);
    Player player(server.Url(), "energy");
    player.JoinsAsGuest();

    // A match costs energy.
    Game& game = player.host->Running();
    auto* header = player.Sees<CurrencyHeaderView>();
    const auto shows = [&](const char* currency, const char* text) {
        return player.Waits([&] { return header->TryGetGainTarget(currency)->valueText->Text() == text; });
    };
    const auto joined = game.Get<ILeagueApi>().JoinLeague("azadegan", {});
    ASSERT_TRUE(player.Waits([&] { return joined.IsDone(); }));
    const auto played = game.Get<ILeagueApi>().PlayNext({});
    ASSERT_TRUE(player.Waits([&] { return played.IsDone(); }));
    // The match was played by direct calls, so the balances are asked for anew. Nobody awaits
    // this, since the next line waits for the text itself.
    Forget(game.Get<ICurrencySource>().RefreshAsync({}));
    ASSERT_TRUE(shows("energy", "5"));

    player.Taps(header->TryGetGainTarget("energy"));
    auto* popup = player.Sees<EnergyPopupView>();
    ASSERT_TRUE(popup);
    player.TakesPicture("offers");
    ASSERT_TRUE(player.Waits([&] { return game.Get<IVideoAdSystem>().IsReadyToShow(DefaultAdUnitType::EnergyX2); }));
    player.Taps(popup->Elements()[0]->view->ad->button);
    auto* advert = player.Sees<TestAdvertPopupView>();
    ASSERT_TRUE(advert);
    ASSERT_TRUE(player.Waits([&] { return advert->secondsText->Text() == "0"; }));
    player.Taps(advert->closeButton);
    ASSERT_TRUE(player.SeesNo<EnergyPopupView>());
    EXPECT_TRUE(shows("energy", "6"));
    player.TakesPicture("gained");

    player.Taps(header->TryGetGainTarget("energy"));
    // The first popup closed after the advert, so its pointer must not be used again.
    popup = player.Sees<EnergyPopupView>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->Elements()[0]->view->usedCountText->Text(), "1/3");
    player.Taps(popup->Elements()[1]->view->coin->button);
    auto* toast = player.Sees<ToastPopupView>();
    ASSERT_TRUE(toast);
    player.TakesPicture("full");
    EXPECT_TRUE(player.Find<EnergyPopupView>(player.window->Canvas()));
    EXPECT_TRUE(shows("coin", "60"));
}
