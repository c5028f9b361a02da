/*
 * Opens packs as a player does, against a server process of its own: bought with his first coins,
 * received as a gift, and with a club too full to take another man. A test brings up the preview
 * with LooksAt or IsGiven, buys or tears the pack there, and lets SeesCard tap through the reveal.
 * What the screens show is then checked against the game's own wallet, squad and inventory.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingPopup.h"
#include "services/club/SquadSnapshot.h"
#include "services/shop/ShopService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/cards/sell/SellPlayersPageView.h"
#include "ui/packs/info/PackInfoPopup.h"
#include "ui/packs/preview/PackPreviewPageView.h"
#include "ui/packs/reveal/PackRevealPage.h"

namespace {
struct PackJourneyTest : testing::Test
{
    // Takes a product from the shop as well as a pack he owns, since the page's data model can be
    // made from either.
    template <class Pack>
    PackPreviewPageView* LooksAt(Pack pack)
    {
        Forget(player.Get<PageFlow>().ShowAsync(std::make_shared<PackPreviewPageDataModel>(std::move(pack))));
        return player.Sees<PackPreviewPageView>();
    }
    /// The server gives him some packs; he looks at the first kind.
    PackPreviewPageView* IsGiven(const Json& packs)
    {
        // The packs appear on the server only, so the inventory is refreshed before the first is
        // taken. It must not be empty by then.
        player.SwitchServer("packs", packs);
        const auto owned = player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({}));
        return LooksAt(owned.Value().front());
    }
    /// Impatient, as players are. Whichever page the game reveals cards on.
    PackRevealPageView* SeesCard()
    {
        // Taps at most 10 times, with a pause of 250 ms after each, until the footer shows that
        // the reveal is over. Without a page the loop is skipped, the EXPECT fails and the caller
        // gets null.
        auto* page = player.Sees<PackRevealPageView>();
        for (int taps = 0; page && !page->footer->IsActive() && taps < 10; ++taps)
        {
            player.Taps(page->skipTapCatcher);
            QTest::qWait(250);
        }
        QTest::qWait(700);
        EXPECT_TRUE(page && page->footer->isEnabled());
        return page;
    }

    ServerProcess server{TOLVAR_SERVER};
    Player player{server.Url(), "packs"};
};
}

TEST_F(PackJourneyTest, TheFirstCoinsBuyAPackAndMorePacksWait)
{
    player.JoinsAsGuest();
    const ShopProductPointer youth = player.Get<ShopService>().FindByCode("PKG_PERM_1");
    ASSERT_TRUE(youth);
    auto* preview = LooksAt(youth);
    ASSERT_TRUE(preview);
    player.TakesPicture("on-sale");
    player.Taps(preview->infoButton);
    auto* info = player.Sees<PackInfoPopupView>();
    ASSERT_TRUE(info);
    ASSERT_TRUE(player.Waits([&] { return info->featuredPlayersView->IsActive(); }));
    QTest::qWait(300);
    player.TakesPicture("info");
    player.Taps(info->closeButton);
    ASSERT_TRUE(player.SeesNo<PackInfoPopupView>());

    // Counted before the purchase, as the check after it needs the old number.
    const int men = player.Get<SquadSnapshotService>().GetSnapshot()->OwnedCardCount();
    player.Taps(preview->coin->button);
    auto* reveal = SeesCard();
    ASSERT_TRUE(reveal);
    player.TakesPicture("revealed");
    EXPECT_FALSE(reveal->oneMoreButton->IsActive());
    EXPECT_EQ(player.Get<ICurrencySource>().Current()->TryGet("coin")->Value, 0);
    // Asks for the snapshot on each call, so that the wait below sees the new one when it comes.
    const auto squad = [&] { return player.Get<SquadSnapshotService>().GetSnapshot(); };
    // The visible name counts as 1: with 20 men before, a new player makes 21, while a card that
    // shows no name leaves 20.
    EXPECT_TRUE(player.Waits([&] { return squad()->OwnedCardCount() == men + reveal->nameText->isVisible(); }));
    player.Taps(reveal->continueButton);
    ASSERT_TRUE(player.Sees<MainMenuPageView>());

    // Two packs as a present. In the first is somebody who plays for him already.
    const int known = squad()->PlayersByInstanceId().begin()->second->Id;
    preview = IsGiven({{"code", "PKG_PERM_3"}, {"count", 2}, {"player", known}});
    ASSERT_TRUE(preview);
    player.TakesPicture("owned");
    player.Taps(preview->tearAnimator);
    reveal = SeesCard();
    ASSERT_TRUE(reveal);
    player.TakesPicture("duplicate");
    EXPECT_TRUE(reveal->duplicateTokenReward->isVisible());
    ASSERT_TRUE(reveal->oneMoreButton->IsActive());
    player.Taps(reveal->oneMoreButton);
    // One more pack is revealed on the same page, whose footer is still active from the last one.
    // Without this wait SeesCard could take the old card for the new.
    ASSERT_TRUE(player.Waits([&] { return reveal->skipTapCatcher->IsActive(); }));
    reveal = SeesCard();
    ASSERT_TRUE(reveal);
    player.TakesPicture("one-more");
    EXPECT_FALSE(reveal->oneMoreButton->IsActive());
    EXPECT_TRUE(player.Get<PacksService>().GetCachedInventory().empty());
}

// With a full club the pack is not opened at once: he is asked, sells a man, goes back, and the
// same pack opens after all.
TEST_F(PackJourneyTest, AFullClubSellsAManAndGoesOnWithItsPack)
{
    player.name = "packs-full";
    player.JoinsAsGuest();
    player.SwitchServer("packs", {{"code", "PKG_AD_1"}, {"count", 60}});
    // Opens packs by the API until the server refuses. The 60 are more than the 32 places in the
    // club, so some are left over for the rest of the test.
    while (player.Awaits(player.Get<IPacksApi>().OpenPack("PKG_AD_1", {})).IsSuccess())
        ;
    const auto owned = player.Awaits(player.Get<PacksService>().RefreshInventoryAsync({}));
    const int left = owned.Value().front().Quantity;
    auto* preview = LooksAt(owned.Value().front());
    ASSERT_TRUE(preview);
    player.Taps(preview->tearAnimator);
    auto* question = player.Sees<ConfirmPopupView>();
    ASSERT_TRUE(question);
    player.TakesPicture("question");
    player.Taps(question->yesButton);
    auto* sale = player.Sees<SellPlayersPageView>();
    ASSERT_TRUE(sale);
    const auto first = [&] { return player.Find<SellPlayerCardElement>(sale->gridContainer); };
    // A line may have nobody to sell, so the filters are tried in turn until a card appears. The
    // loading popup has to be gone first, or the cards of the new line may not be there yet.
    for (const PositionCategory line : CategoryFilters::All)
    {
        player.Taps(sale->categoryFilters->Button(line));
        ASSERT_TRUE(player.SeesNo<LoadingPopupView>());
        if (first())
            break;
    }
    player.Taps(first());
    player.Taps(sale->sellButton);
    player.Taps(sale->confirmButton);
    // The club was full at 32, so 31 shows that the sale has gone through.
    ASSERT_TRUE(player.Waits([&] { return sale->capCounterText->Text().contains("31/32"); }));
    ASSERT_TRUE(player.SeesNo<LoadingPopupView>());
    // Back leads to the reveal without another tear of the pack.
    player.PressesBack();
    ASSERT_TRUE(SeesCard());
    player.TakesPicture("revealed");
    // Exactly one pack is used up: the attempt that was stopped by the full club has cost him
    // none.
    EXPECT_EQ(player.Get<PacksService>().GetCachedInventory().front().Quantity, left - 1);
}
