/*
 * Checks small widgets built from QML snippets: banner pictures, the featured players strip,
 * energy colours, the settings button and two kinds of text. The shared fixture installs the
 * screens' bindings, and its helper turns a snippet into a typed element on the stage's canvas for
 * the test to drive. Tests advance the frames by hand, so animations can be read at chosen
 * moments.
 */
#include "foundation/screens/UIFactory.h"
#include "server/errors/GameServerExceptions.h"
#include "tests/support/FakePictures.h"
#include "tests/support/LogCapture.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/EnergyBarPalette.h"
#include "ui/common/FeaturedPlayersView.h"
#include "ui/common/SettingsButton.h"

namespace {
// Answers at once with a finished task holding a single banner, id 7. Its shadow address is left
// unset, which the banner test relies on to see that a picture without an address keeps its old
// source.
class OneBanner : public IBannerAssetApi
{
public:
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        BannerAssetModel banner;
        banner.Id = 7;
        banner.SmallBannerUrl = "small";
        banner.SmallGemOutlineUrl = "outline";
        return Done(Result<std::vector<BannerAssetModel>>::Ok({banner}));
    }
};

class CardWidgetsTest : public testing::Test
{
protected:
    CardWidgetsTest() { ScreensInstaller::InstallBindings(container); }
    // T must be the C++ type of the snippet's root element, or the cast yields null. The QObject
    // parent makes the canvas own the element, so tests never delete it; the item parent is set
    // separately because that is what places it in the scene.
    template <class T>
    T* Make(const char* qml)
    {
        QQmlComponent component(&stage.engine);
        component.setData(QByteArray("import QtQuick\nimport Engine\nimport Screens.Common\n") + qml, {});
        auto* made = qobject_cast<T*>(component.create());
        EXPECT_TRUE(made) << qUtf8Printable(component.errorString());
        made->setParent(&stage.canvas);
        made->setParentItem(&stage.canvas);
        return made;
    }
    static PlayerCardPointer Player(int overall)
    {
        PlayerCardModel card;
        card.DisplayName = "آرش";
        card.BaseOverall = overall;
        // The better score stands second on purpose: a view that merely took the first entry would
        // show CF-M instead of GK.
        card.Positions.Scores = {{"CF-M", 50}, {"GK", 60}};
        return std::make_shared<PlayerCardModel>(card);
    }

    FrameLoop frames;
    Container container;
    Stage stage;
    FakePictures pictures{true};
};
}

TEST_F(CardWidgetsTest, ABannerComesFromItsServiceOrFallsBack)
{
    OneBanner api;
    MemoryPreferences preferences;
    FakeLogger logger;
    BannerAssetService banners(api, preferences, logger);
    // The task can be dropped because the service's source has already answered; the first Render
    // below finds banner 7 without a frame being run.
    Forget(banners.EnsureLoadedAsync({}));
    auto* view = Make<BannerAssetView>("BannerAssetView { bannerImage: a; gemOutlineImage: b; shadowImage: c; "
                                       "severeInjuryIndicators: [d]; ImageElement { id: a } ImageElement { id: b } "
                                       "ImageElement { id: c; source: 'old' } VisualElement { id: d } }");
    const QList<QQuickItem*> parts = view->childItems();
    const auto* banner = qobject_cast<ImageElement*>(parts[0]);
    const auto* outline = qobject_cast<ImageElement*>(parts[1]);
    const auto* shadow = qobject_cast<ImageElement*>(parts[2]);
    const auto* injury = qobject_cast<VisualElement*>(parts[3]);

    view->Render(7, &banners, true, true, {});
    EXPECT_EQ(banner->Source(), "small");
    EXPECT_EQ(shadow->Source(), "old") << "without an address a picture stays as it is";
    EXPECT_EQ(outline->Source(), ":/cards/upgrade.svg");
    EXPECT_TRUE(injury->IsActive());
    // The upgrade outline pulses: 0.8 seconds in, it is 2.5 percent larger. Ending the progression
    // state must put the scale back to exactly 1 as well as restore the banner's own outline.
    frames.Advance(0.8);
    EXPECT_NEAR(outline->scale(), 1.025, 0.001);
    view->SetProgressionState(false);
    EXPECT_EQ(outline->scale(), 1);
    EXPECT_EQ(outline->Source(), "outline");

    LogCapture log;
    // Id 8 is unknown and no fallback is given, so the view warns and keeps the picture it had.
    // With a fallback, as in the next call, that picture replaces the banner and the outline,
    // shadow and injury parts are hidden.
    view->Render(8, &banners, true, true, {});
    EXPECT_EQ(log.lines, QStringList{"warning [WARN] BannerAssetView: banner asset 8 not found."});
    EXPECT_EQ(banner->Source(), "small");
    view->Render(8, &banners, true, true, ":/cards/gold.svg");
    EXPECT_EQ(banner->Source(), ":/cards/gold.svg");
    EXPECT_FALSE(outline->IsActive() || shadow->IsActive() || injury->IsActive());
}

TEST_F(CardWidgetsTest, FeaturedPlayersShowTheirTierAndPositions)
{
    auto* strip = Make<FeaturedPlayersView>("FeaturedPlayers { width: 1600 }");
    std::vector<PlayerCardPointer> players;
    // Ratings sit on both sides of the tier edges: 64 is bronze, 65 and 79 are silver, 80 is gold.
    // Seven players are passed with a limit of four, so 90 and above must not appear.
    for (const int overall : {64, 65, 79, 80, 90, 91, 92})
        players.push_back(Player(overall));
    // Looks the children up again on each call and skips inactive ones, so players left over from
    // an earlier Render are not counted.
    const auto shown = [&] {
        std::vector<PlayerElement*> all;
        for (QQuickItem* item : strip->playersContainer->childItems())
            if (auto* player = qobject_cast<PlayerElement*>(item); player && player->IsActive())
                all.push_back(player);
        return all;
    };
    strip->Render(players, 4);
    ASSERT_EQ(shown().size(), 4);
    const char* const tiers[] = {"bronze", "silver", "silver", "gold"};
    for (std::size_t i = 0; i < 4; ++i)
        EXPECT_EQ(shown()[i]->property("bannerImage").value<ImageElement*>()->Source(),
                  QStringLiteral(":/cards/%1.svg").arg(tiers[i]));
    EXPECT_EQ(shown()[0]->ratingTxt->Text(), "64");
    EXPECT_EQ(shown()[0]->playerImage->Source(), ":/cards/player.svg");
    const auto* first = qobject_cast<SquadPositionElement*>(shown()[0]->positionIconsContainer->childItems().first());
    EXPECT_EQ(first->categoryIcon->Source(), ":/cards/position-GK.svg") << "the best position comes first";

    // Fewer players than the limit must leave one visible element, not four with stale content; an
    // empty list hides the whole strip.
    strip->Render({Player(70)}, 4);
    EXPECT_EQ(shown().size(), 1);
    strip->Render({}, 4);
    EXPECT_FALSE(strip->IsActive());
}

TEST(EnergyBarPaletteTest, EveryBandHasItsColour)
{
    const EnergyBarPalette palette;
    EXPECT_EQ(palette.ColorFor(EnergyBand::High), palette.high);
    EXPECT_EQ(palette.ColorFor(EnergyBand::Mid), palette.mid);
    EXPECT_EQ(palette.ColorFor(EnergyBand::Low), palette.low);
    // A value outside the three bands falls back to the low colour.
    EXPECT_EQ(palette.ColorFor(EnergyBand(9)), palette.low);
}

TEST(SettingsButtonTest, ItIsShownWhereAPageAsksForItAndOpensTheSettings)
{
    ScreenWorld world;
    QQmlEngine engine;
    PrepareLook(engine);
    Container container;
    ScreensInstaller::InstallBindings(container);
    QQmlComponent component(&engine);
    component.setData("import Screens.Common\nGlobalSettingsButton {}", {});
    const std::unique_ptr<QObject> made(component.create());
    auto* button = qobject_cast<SettingsButton*>(made.get());
    ASSERT_TRUE(button);
    // The button follows the flag it is bound to: hidden while the flag is unset, shown as soon as
    // it is set.
    button->Bind(world.popups, world.logger, world.settingsButton);
    EXPECT_FALSE(button->IsActive());
    world.settingsButton.Set(true);
    EXPECT_TRUE(button->IsActive());
    // A plain presenter is put under the popup's key before the click, so that opening it has
    // something to find.
    world.registry.Replace<PresenterBase>("Popup/Setting");
    button->button->Click();
    EXPECT_EQ(world.logger.Count("info [Setting] Settings button clicked; opening Setting popup."), 1);
    // The popup is looked for after a short step of the frames, whereas the log line is expected
    // right after the click.
    world.frames.Advance(0.1);
    EXPECT_TRUE(world.popups.HasActivePopup());
}

TEST_F(CardWidgetsTest, ALongNameLosesItsFirstWordRatherThanItsEnd)
{
    // Text() keeps the whole name, while the "words" property holds what is drawn. The cases cover
    // a name that fits, one that loses its first word only, even when several words follow, a
    // single long word that has nothing to drop, and an empty name.
    auto* name = Make<TextElement>("NameCaption { width: 322; size: 58; leastScale: 0.55 }");
    const std::pair<QString, QString> cases[] = {
        {"آرش نیک", "آرش نیک"},
        {"سام نیک‌نژاد", "سام نیک‌نژاد"},
        {"محمدجواد مهرگان‌زاده", "مهرگان‌زاده"},
        {"عبدالعظیم د لا هیرمندنژاد", "د لا هیرمندنژاد"},
        {"محمدجوادمهرگان‌زادهٔ‌اصفهانی",
         "محمدجوادمهرگان‌زادهٔ‌اصفهانی"},
        {"", ""},
    };
    for (const auto& [whole, drawn] : cases)
    {
        name->SetText(whole);
        EXPECT_EQ(name->property("words").toString(), drawn) << qUtf8Printable(whole);
        EXPECT_EQ(name->Text(), whole);
    }
    name->SetText("محمدجواد مهرگان‌زاده");
    // Only the width changes here, so the drawn words must be worked out again without a new
    // SetText.
    name->setWidth(900);
    EXPECT_EQ(name->property("words").toString(), "محمدجواد مهرگان‌زاده")
        << "a wider place has room for all of it";
}

TEST_F(CardWidgetsTest, AFormerPriceIsCrossedOutOnTheSmallestScreen)
{
    // At this scale one canvas unit is a fifth of a scene pixel, so the five positions below shift
    // the line by 0, 0.2, 0.4, 0.6 and 0.8 of a pixel. A thin line could vanish at some of these
    // offsets and not at others.
    stage.canvas.setScale(0.2);
    auto* price = Make<TextElement>("FormerPrice { x: 100; size: 40 }");
    price->SetText("<s>1 1</s>");
    for (int at = 100; at < 105; ++at) // within one pixel
    {
        price->setY(at);
        stage.Advance(0.1);
        const QImage picture = stage.window.grabWindow();
        const QRect place = price->mapRectToScene(price->boundingRect()).toRect();
        bool isCrossedOut = false;
        for (int y = place.top(); y <= place.bottom(); ++y)
        {
            int lit = 0;
            for (int x = place.left() + 1; x < place.right(); ++x)
                lit += qRed(picture.pixel(x, y)) > 100;
            // The row must be lit from end to end, leaving out the outermost column on each side.
            // For a place 22 wide starting at 10, x runs from 11 to 30, which is 20 pixels, or
            // width minus 2. Glyphs alone leave gaps, such as the space between the digits.
            isCrossedOut |= lit == place.width() - 2;
        }
        EXPECT_TRUE(isCrossedOut) << at;
    }
}
