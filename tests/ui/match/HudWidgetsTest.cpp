/*
 * Checks the widgets of the match page on their own, without a match or a server: the rows of
 * statistics, the clock, the ratings that move during play and the popup of speeds. The fixture
 * loads the page's template onto a bare stage, and the tests feed values straight into its
 * elements and read back texts, shares and scales. If the template does not load, `view` stays
 * null, so a test asserts it before anything else.
 */
#include "engine/assets/AssetCatalog.h"
#include "tests/support/Picture.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/hud/PlayerRatingTicker.h"

#include <QTest>

#include <gtest/gtest.h>

#include <cmath>

namespace {
struct HudWidgetsTest : testing::Test
{
    HudWidgetsTest() { view = qobject_cast<HUDPageView*>(stage.Load(*AssetCatalog::FindTemplate("Page/HUD"))); }
    FrameLoop frames;
    Stage stage;
    HUDPageView* view = nullptr;
};
}

TEST_F(HudWidgetsTest, NumbersOfAMatchAreRoundedAndShared)
{
    ASSERT_TRUE(view);
    StatElement* row = view->statBoard->StatSlots().at(0);
    // Halves go to the even neighbour: 62.5 becomes 62 and 37.5 becomes 38, which still add up to
    // 100. A count takes its share of the sum, 3 of 3 + 0 being 1, while a percentage is divided
    // by 100, so 13.5 gives 0.135 whatever the other side has. Nothing against nothing,
    // not-a-number and negative values all come to 0.
    const struct
    {
        double home, away;
        bool isPercentage;
        const char *homeText, *awayText;
        double homeShare, awayShare;
    } cases[] = {
        {3, 0, false, "3", "0", 1, 0},
        {0, 0, false, "0", "0", 0, 0},
        {62.5, 37.5, true, "62", "38", 0.625, 0.375},
        {12.5, 13.5, true, "12", "14", 0.125, 0.135},
        {std::nan(""), -4, true, "0", "0", 0, 0},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.homeText);
        row->SetValue(one.home, one.away, {}, one.isPercentage);
        stage.Advance(0.5);
        EXPECT_EQ(row->homeText->Text(), one.homeText);
        EXPECT_EQ(row->awayText->Text(), one.awayText);
        EXPECT_NEAR(row->HomeShare(), one.homeShare, 1e-6);
        EXPECT_NEAR(row->AwayShare(), one.awayShare, 1e-6);
    }
    // Seconds are cut off, not rounded, and minutes run on past 90.
    view->SetTime(MatchMinutes(93) + MatchSeconds(7.9));
    EXPECT_EQ(view->clockText->Text(), "93:07");
}

TEST_F(HudWidgetsTest, RatingsComeToWhatTheServerGave)
{
    ASSERT_TRUE(view);
    SeededRandom random{7};
    PlayerRatingTicker ticker(random);
    // Two of them carry the number 3 on different sides, so a ticker that looked at the number
    // alone would mix them up.
    const PlayerRatingTicker::Man rising{Possession::Home, 3}, falling{Possession::Away, 3}, still{Possession::Away, 4};
    Hud::PlayerElement* home = view->RequestPlayer(Possession::Home);
    Hud::PlayerElement* away = view->RequestPlayer(Possession::Away);
    Hud::PlayerElement* other = view->RequestPlayer(Possession::Away);
    const auto shown = [](const Hud::PlayerElement* row) { return row->ratingText->Text().toInt(); };
    ticker.Bind(rising, 9, home);
    ticker.Bind(falling, 3, away);
    ticker.Bind(still, 5, other);
    ticker.BeginHalf(MatchTime::zero(), MatchMinutes(45));
    EXPECT_EQ(shown(home), 5);
    ticker.Boost(falling);
    EXPECT_EQ(shown(away), 5) << "only a rise comes earlier";
    ticker.Boost(rising);
    EXPECT_GT(shown(home), 5);

    // A change of one side leaves the other alone.
    ticker.BeginRebind(Possession::Home);
    ticker.Bind({Possession::Home, 12}, 7, home);
    ticker.EndRebind();
    ticker.OnClockChanged(MatchMinutes(45));
    EXPECT_EQ(shown(home), 7);
    EXPECT_EQ(shown(away), 3);
    EXPECT_EQ(shown(other), 5);

    // After a break his row is somebody else's.
    ticker.Bind({Possession::Away, 20}, 5, other);
    // A man may be bound without a row. His 9 must then not turn up in the row he had, which now
    // belongs to number 20.
    ticker.Bind(still, 9, nullptr);
    ticker.Bind(falling, 8, away);
    ticker.CompleteAll();
    EXPECT_EQ(shown(other), 5);
    EXPECT_EQ(shown(away), 8) << "at the end everybody is there";
}

TEST_F(HudWidgetsTest, ATapBesideTheSpeedsClosesThem)
{
    ASSERT_TRUE(view);
    SpeedPopup& speeds = *view->speedPopup;
    // The popup counts as open as soon as its scale is above zero, so the checks need not wait for
    // it to grow fully.
    const auto isOpen = [&] { return speeds.popupRoot->scale() > 0; };
    const auto press = [&](const QQuickItem* item) {
        const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
        QTest::mouseClick(&stage.window, Qt::LeftButton, {}, middle.toPoint());
    };
    speeds.SetColor(3);
    EXPECT_EQ(speeds.property("speed"), 2);
    speeds.Open();
    stage.Advance(0.1);
    press(speeds.openButton);
    EXPECT_TRUE(isOpen());
    press(speeds.popupRoot);
    EXPECT_TRUE(isOpen()) << "and its options decide for themselves";
    press(view->homePlayersParent);
    EXPECT_FALSE(isOpen());

    QPointingDevice* screen = QTest::createTouchDevice();
    const auto touch = [&](const QQuickItem* item) {
        // Press and release are separate statements because the sequence sends its event when the
        // temporary is destroyed at the end of each.
        const QPoint middle = item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
        QTest::touchEvent(&stage.window, screen).press(0, middle);
        QTest::touchEvent(&stage.window, screen).release(0, middle);
    };
    speeds.Open();
    touch(speeds.popupRoot);
    EXPECT_TRUE(isOpen());
    touch(view->homePlayersParent);
    EXPECT_FALSE(isOpen()) << "a finger is no mouse";
}
