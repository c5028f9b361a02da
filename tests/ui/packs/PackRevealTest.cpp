/*
 * Tests the page that reveals a drawn card: a show whose beats follow its music, and which taps
 * can skip. OpenCard makes a card with all its emblems, Open shows the page and forgets the
 * earlier sounds, and Pass moves the show along. The sounds are recorded in ears.lines, so that
 * comparing the whole list checks both their order and the places the music jumps to. The rest is
 * what comes after the show: the footer, the next pack and coming back to the page.
 */
#include "tests/ui/packs/PackStage.h"
#include "ui/packs/reveal/PackOpeningPage.h"

#include <QPainter>

namespace {
struct PackRevealTest : testing::Test, PackStage
{
    PackOpeningPageView* Open(DataModelPointer model)
    {
        ears.lines.clear();
        Forget(world.pages.ShowAsync(std::move(model)));
        // Just one frame, so that the tests meet the show at its very beginning.
        Pass(1.0 / 60);
        auto* view = Find<PackOpeningPageView>();
        EXPECT_TRUE(view);
        return view;
    }
    PackOpeningPageView* OpenCard(ShopProductPointer product = {}, int id = 2, std::optional<int> frame = 1)
    {
        // A copy, since the card is changed below. The flag and the logos give every emblem beat
        // something to show.
        PlayerCardModel card = *SomeCard(id);
        card.BaseOverall = 88;
        card.BannerAssetId = frame;
        card.FlagUrl = ":/flags/ir.svg";
        card.LeagueSmallLogoUrl = ":/club/logos/4.svg";
        card.LeagueWhiteLogoUrl = ":/icons/trophy.svg";
        card.ClubLogoUrl = ":/club/logos/5.svg";
        return Open(std::make_shared<PackOpeningPageDataModel>(std::make_shared<PlayerCardModel>(card), product,
                                                               QStringLiteral("PKG")));
    }
    void Skip(PackOpeningPageView* view)
    {
        // A tap soon after the last one is ignored. 0.21 seconds is long enough to count, while
        // the 0.1 used in a test below is not.
        Pass(0.21);
        view->skipTapCatcher->Click();
    }
    /// Pictures side by side, as a film.
    void SaveStrip(const QString& name, const std::vector<QImage>& pictures)
    {
        // A third of the first picture's size, so the list must not be empty.
        const QSize size = pictures.front().size() / 3;
        QImage strip(size.width() * int(pictures.size()), size.height(), QImage::Format_RGB32);
        QPainter painter(&strip);
        for (std::size_t i = 0; i < pictures.size(); ++i)
            painter.drawImage(QPoint(size.width() * int(i), 0),
                              pictures[i].scaled(size, Qt::KeepAspectRatio, Qt::SmoothTransformation));
        painter.end();
        EXPECT_TRUE(strip.save(QStringLiteral(TOLVAR_PICTURES "/") + name + ".png"));
    }
};
}

TEST_F(PackRevealTest, TheCardComesOnTheBeatsOfItsTrack)
{
    PackOpeningPageView* view = OpenCard();
    const PackOpeningAnimator& show = *view->animator;
    std::vector<QImage> film;
    double now = 0;
    // Turns times on the show's clock into steps: until(0.6) after until(0.1) passes 0.5. The
    // times have to rise.
    const auto until = [&](double time) {
        Pass(time - now);
        now = time;
    };
    until(0.1);
    EXPECT_FALSE(show.blackCard->IsActive());
    // Each picture is taken shortly after its beat, so that the emblem has had time to appear. The
    // beats are the places the taps jump to in the next test: nation at 1.4, league at 2.97, club
    // at 4.51 and the break at 5.71.
    for (const auto& [time, name] :
         {std::pair(0.6, "reveal-back"), std::pair(1.57, "reveal-nation"), std::pair(3.14, "reveal-league"),
          std::pair(4.68, "reveal-club"), std::pair(5.78, "reveal-break"), std::pair(5.95, "reveal-burst")})
    {
        until(time);
        film.push_back(Save(name));
    }
    EXPECT_FALSE(show.blackCard->IsActive());
    EXPECT_TRUE(show.card->IsActive());
    until(7);
    film.push_back(Save("reveal-card"));
    EXPECT_FALSE(view->footer->IsActive()) << "the card floats until its music is over";
    until(11.5);
    film.push_back(Save("reveal-new"));
    SaveShortAndLong("reveal-new");
    SaveStrip("reveal-film", film);
    EXPECT_TRUE(view->footer->IsActive() && view->footer->isEnabled());
    EXPECT_TRUE(view->continueButton->IsActive() && view->oneMoreButton->IsActive());
    EXPECT_FALSE(view->coin->IsActive() || view->money->IsActive() || view->skipTapCatcher->IsActive());
    // The music of the reveal has to stop before the loop begins, and the loop starts once.
    EXPECT_EQ(ears.lines, (QStringList{"packCardReveal", "silence", "packCardFloatingLoop"}));

    Tap(view->continueButton);
    view->OneMoreClicked.Raise(); // In the same frame: a page that is being left opens nothing.
    Pass(0.3);
    // Exactly one entry: the way back leads to the pack tab of the menu, and is taken once.
    EXPECT_EQ(menuTabs, std::vector<std::optional<MainMenuTab>>{MainMenuTab::Pack});
    EXPECT_FALSE(server.calls.contains("open"));
}

TEST_F(PackRevealTest, TapsSkipFromBeatToBeatAndTheSoundFollows)
{
    PackOpeningPageView* view = OpenCard();
    view->skipTapCatcher->Click();
    view->skipTapCatcher->Click(); // Too soon after the last one.
    EXPECT_TRUE(view->animator->topNational->IsActive());
    EXPECT_FALSE(view->animator->topLeague->IsActive());
    Pass(0.1);
    view->skipTapCatcher->Click(); // Still: the one before has moved nothing.
    Skip(view);
    EXPECT_TRUE(view->animator->topLeague->IsActive());
    // These three jump to 4.51, 5.71 and 6.41; the last is where the card stands at its full size.
    for (int taps = 0; taps < 3; ++taps)
        Skip(view);
    EXPECT_TRUE(view->animator->card->IsActive());
    Pass(0.1);
    EXPECT_EQ(view->animator->cardContainer->scale(), 1);
    EXPECT_FALSE(view->footer->IsActive());
    // One more tap ends the floating. The footer comes, and the sound changes to the loop.
    Skip(view);
    Pass(0.1);
    EXPECT_TRUE(view->footer->IsActive());
    EXPECT_EQ(ears.lines, (QStringList{"packCardReveal", "seek 1.4", "seek 2.97", "seek 4.51", "seek 5.71", "seek 6.41",
                                       "silence", "packCardFloatingLoop"}));
    Skip(view); // Nothing is left to skip.
    // The two quick taps at the beginning. The last one comes after the end and isn't counted
    // among them.
    EXPECT_EQ(world.logger.Count("Screen tap ignored (debounced)"), 2);
}

TEST_F(PackRevealTest, AManWhomTheClubHasIsPaidOutWithoutHisEmblems)
{
    // Made from a currency and an amount, without a card, so there are no emblems to show.
    auto* view = Open(std::make_shared<PackOpeningPageDataModel>(CurrencyKey::Money, 500, nullptr, "PKG"));
    Pass(0.4);
    view->skipTapCatcher->Click();
    EXPECT_EQ(ears.lines, (QStringList{"packCardReveal", "seek 1.4"}));
    // Looks before each tap, so that no beat on the way can show the emblems of nation or club
    // unnoticed.
    for (int taps = 0; taps < 5; ++taps)
    {
        EXPECT_FALSE(view->animator->topNational->IsActive() || view->animator->topClub->IsActive());
        Skip(view);
    }
    Pass(0.8);
    EXPECT_TRUE(view->animator->duplicateCard->IsActive());
    EXPECT_FALSE(view->animator->card->IsActive());
    EXPECT_EQ(view->duplicateTokenReward->amountText->Text(), "500");
    // A duplicate has no frame, and must not be reported as one of an unknown tier.
    EXPECT_EQ(world.logger.Count("maps to no tier color"), 0);
    Save("reveal-duplicate");
}

TEST_F(PackRevealTest, EachTierHasItsLight)
{
    for (const auto& [frame, name] : {std::pair<std::optional<int>, const char*>(3, "reveal-silver"),
                                      std::pair<std::optional<int>, const char*>(4, "reveal-bronze"),
                                      std::pair<std::optional<int>, const char*>(2, nullptr)})
    {
        const PackOpeningAnimator& show = *OpenCard({}, 5, frame)->animator;
        EXPECT_EQ(show.TierColor(), show.ResolveTierColor(frame, false));
        // Frame 2 has no tier; it is there for the log line below and needs no picture.
        if (!name)
            continue;
        for (int taps = 0; taps < 6; ++taps)
            Skip(Find<PackOpeningPageView>());
        Pass(0.7);
        Save(name);
    }
    // Twice for one card: once from the show itself, and once from the expectation above, which
    // resolves the color again.
    EXPECT_EQ(world.logger.Count("Banner asset id '2' maps to no tier color"), 2);
}

TEST_F(PackRevealTest, TheNextPackOpensInItsPlaceUntilNoneIsLeft)
{
    PackOpeningPageView* view = OpenCard();
    for (int taps = 0; taps < 6; ++taps)
        Skip(view);
    Pass(0.6);
    ASSERT_TRUE(view->oneMoreButton->IsActive());
    // Emptied before the tap: the page still offers one more from the list it knows, and the list
    // fetched with that opening is empty.
    server.ownedPacks.clear();
    Tap(view->oneMoreButton);
    Pass(0.5);
    EXPECT_EQ(server.calls.count("open"), 1);
    // The page isn't replaced but starts over in the same view, so everything from the end of the
    // last show has to be reset.
    EXPECT_EQ(Find<PackOpeningPageView>(), view);
    EXPECT_FALSE(view->footer->IsActive()) << "the show begins anew";
    EXPECT_TRUE(view->skipTapCatcher->IsActive());
    for (int taps = 0; taps < 6; ++taps)
        Skip(view);
    Pass(0.6);
    EXPECT_TRUE(view->footer->IsActive());
    // The second show ends without the button, since no pack is left.
    EXPECT_FALSE(view->oneMoreButton->IsActive());
}

TEST_F(PackRevealTest, ComingBackReplaysNothingAndABoughtPackOffersNoOther)
{
    // With a product the card counts as coming from a bought pack, which takes away the offer of
    // one more.
    const auto product = std::make_shared<ShopProduct>();
    PackOpeningPageView* view = OpenCard(product);
    Pass(2);
    // Something else comes in between, in the middle of the show.
    Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
    Pass(0.4);
    EXPECT_FALSE(view->isVisible());
    // Forgets what was heard before, so that the empty list below proves that coming back makes no
    // sound.
    ears.lines.clear();
    world.pages.GoBack();
    Pass(0.8);
    ASSERT_EQ(Find<PackOpeningPageView>(), view);
    // The show was broken off after two seconds and isn't resumed: the page stands at its end,
    // with the card at full size and the footer ready.
    EXPECT_TRUE(view->animator->card->IsActive());
    EXPECT_EQ(view->animator->cardContainer->scale(), 1);
    EXPECT_TRUE(view->footer->IsActive() && view->continueButton->IsActive());
    EXPECT_FALSE(view->oneMoreButton->IsActive());
    EXPECT_TRUE(ears.lines.isEmpty());
    EXPECT_EQ(world.logger.Count("[PackOpening] reveal animation canceled"), 1);
}
