/*
 * Opens the walkout page on the pack stage and checks what surrounds the show: texts, pictures,
 * light, taps and the buttons at the end. Open shows a page for a model and finds its view,
 * OpenCard does so for a player card, and SkipAll taps through to the footer. The stage owns two
 * packs under "PKG" and knows frames 1, 3 and 4, and the tests lean on both.
 */
#include "ui/packs/walkout/PackWalkoutPage.h"
#include "tests/ui/packs/PackStage.h"

namespace {
struct PackWalkoutPageTest : testing::Test, PackStage
{
    PackWalkoutPageTest() : PackStage(PackOpeningStyle::Walkout) {}

    PackWalkoutPageView* Open(DataModelPointer model)
    {
        Forget(world.pages.ShowAsync(std::move(model)));
        world.frames.Advance(1.0 / 60);
        auto* view = Find<PackWalkoutPageView>();
        EXPECT_TRUE(view);
        // What was heard while the page opened is dropped, so only later sounds are left.
        ears.lines.clear();
        return view;
    }
    PackWalkoutPageView* OpenCard(ShopProductPointer product = {}, int frame = 1)
    {
        PlayerCardModel card = *SomeCard(4);
        card.BaseOverall = 88;
        // Decides the light: 1 is gold, 3 silver and 4 bronze.
        card.BannerAssetId = frame;
        card.FlagUrl = ":/flags/ir.svg";
        card.LeagueLogoUrl = ":/club/logos/3.svg";
        card.LeagueSmallLogoUrl = ":/club/logos/4.svg";
        card.ClubLogoUrl = ":/club/logos/5.svg";
        return Open(std::make_shared<PackWalkoutPageDataModel>(std::make_shared<PlayerCardModel>(card), product,
                                                               QStringLiteral("PKG"),
                                                               QStringLiteral(":/prizes/pack.svg")));
    }
    /// Taps until the show is over.
    void SkipAll(PackWalkoutPageView* view)
    {
        // Six checkpoints and the end take seven taps. The limit keeps a show that never ends from
        // hanging the test.
        for (int i = 0; i < 8 && view->skipTapCatcher->IsActive(); ++i)
        {
            // Taps less than a fifth of a second apart count as one, so each waits a little longer
            // than that.
            world.frames.Advance(0.21);
            view->skipTapCatcher->Click();
        }
        world.frames.Advance(0.6);
    }
};
}

TEST_F(PackWalkoutPageTest, AnOwnedPackWalksOutAndOffersTheNext)
{
    PackWalkoutPageView* view = OpenCard();
    EXPECT_TRUE(view->skipTapCatcher->IsActive());
    EXPECT_FALSE(view->footer->IsActive());
    EXPECT_EQ(view->nameText->Text(), SomeCard(4)->DisplayName);
    EXPECT_EQ(view->overallText->Text(), "88");
    // The header takes the large league logo and the row the small one; two different files show
    // if they are mixed up.
    EXPECT_EQ(view->topLeagueImage->Source(), ":/club/logos/3.svg");
    EXPECT_EQ(view->rowLeagueImage->Source(), ":/club/logos/4.svg");
    EXPECT_EQ(view->lights->CurrentTier(), WalkoutColors::Tier::Gold);

    // Two taps within a fifth of a second are one.
    view->skipTapCatcher->Click();
    world.frames.Advance(0.1);
    const double position = view->director->Position();
    EXPECT_GT(position, 1.2);
    view->skipTapCatcher->Click();
    EXPECT_EQ(view->director->Position(), position);
    // Now 0.25 s after the first tap but only 0.15 s after the second. The third one works, so a
    // tap that was dropped doesn't start the wait anew.
    world.frames.Advance(0.15);
    view->skipTapCatcher->Click();
    EXPECT_GT(view->director->Position(), 2.4);

    SkipAll(view);
    EXPECT_FALSE(view->skipTapCatcher->IsActive());
    EXPECT_TRUE(view->footer->IsActive() && view->footer->isEnabled());
    EXPECT_TRUE(view->continueButton->IsActive() && view->oneMoreButton->IsActive());
    Pass(0.1);
    Save("walkout-card");
    SaveShortAndLong("walkout-card");
}

TEST_F(PackWalkoutPageTest, ADuplicateShowsWhatItIsWorth)
{
    // No owned pack has the code "GONE", so there is nothing to open next and only the continue
    // button appears.
    PackWalkoutPageView* view = Open(std::make_shared<PackWalkoutPageDataModel>(
        CurrencyKey::Token, 250, nullptr, QStringLiteral("GONE"), QStringLiteral(":/prizes/pack.svg")));
    SkipAll(view);
    EXPECT_TRUE(view->director->reveal->duplicateCard->IsActive());
    EXPECT_EQ(view->duplicateTokenReward->amountText->Text(), "250");
    EXPECT_TRUE(view->continueButton->IsActive());
    EXPECT_FALSE(view->oneMoreButton->IsActive()) << "there is none left";
    Pass(0.1);
    Save("walkout-duplicate");
}

TEST_F(PackWalkoutPageTest, EachTierHasItsLight)
{
    // Gold is covered by the first test, whose card has frame 1.
    for (const auto& [frame, tier] :
         {std::pair(3, WalkoutColors::Tier::Silver), std::pair(4, WalkoutColors::Tier::Bronze)})
        EXPECT_EQ(OpenCard({}, frame)->lights->CurrentTier(), tier);
}

TEST_F(PackWalkoutPageTest, WhoeverLeavesTheShowFindsTheCardWhenHeComesBack)
{
    PackWalkoutPageView* view = OpenCard();
    world.frames.Advance(3);
    PresenterBase* page = view->Presenter();
    // Hiding the page at 3 s cancels the show in the middle of its beats.
    page->Hide();
    world.frames.Advance(0.5);
    EXPECT_EQ(world.logger.Count("debug [PackWalkout] reveal animation canceled"), 1);
    page->Show();
    // Far too short for a replay: the page comes back straight to the card and its buttons.
    world.frames.Advance(0.6);
    EXPECT_TRUE(view->director->reveal->realCard->IsActive());
    EXPECT_FALSE(view->director->charge->packRoot->IsActive());
    EXPECT_TRUE(view->footer->IsActive() && view->continueButton->IsActive());
    EXPECT_FALSE(view->skipTapCatcher->IsActive());
}
