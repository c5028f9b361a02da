/*
 * Draws one squad card for each row of a table of states, saves them as one picture with a card
 * held in the hand, and then checks the marks the cards show. The row number ties it all together:
 * it picks the sample player, the items card0, name0 and so on from the page, and the cards that
 * later steps address by number. The drag goes to Hand, which refuses the card, so after the
 * release it has to return to its element. Last, all cards switch to one display mode, to see
 * whether anything of the earlier mode stays behind.
 */
#include "tests/support/FakeLogger.h"
#include "tests/support/FakePictures.h"
#include "tests/support/Picture.h"
#include "tests/support/SomeCards.h"
#include "tests/support/TierBanners.h"
#include "ui/ScreensInstaller.h"
#include "ui/common/squad/SquadPlayerElement.h"

#include <QTest>

namespace {
using Mode = SquadCardDisplayMode;

// Searches depth first through the visual children, the item itself first, and gives null when
// nothing bears the name.
QQuickItem* FindNamed(QQuickItem* item, const QString& name)
{
    if (item->objectName() == name)
        return item;
    for (QQuickItem* child : item->childItems())
        if (QQuickItem* found = FindNamed(child, name))
            return found;
    return nullptr;
}

/// Takes no card, and remembers what was over it.
struct Hand : ICardDragArea<SquadPlayerElement>
{
    explicit Hand(QQuickItem* root) : root(root) {}
    QQuickItem* DragRoot() override { return root; }
    void DragOver(SquadPlayerElement&, QPointF) override {}
    // This refusal is what sends the released card back to its own element, as the test expects at
    // the end of the drag.
    bool TryDrop(SquadPlayerElement&, QPointF) override { return false; }
    QQuickItem* root;
};

// One row of the table. The name becomes the label, change edits an otherwise plain player,
// onField goes into Setup, and mode is set after that. Rows that leave out the last two are off
// the field and have no mode.
struct State
{
    const char* name;
    std::function<void(SquadPlayerModel&)> change;
    bool onField = false;
    Mode mode = Mode::None;
};
}

TEST(SquadCards, TellEveryStateApart)
{
    FrameLoop frames;
    Container container;
    ScreensInstaller::InstallBindings(container);
    Stage stage({900, 1950});
    const FakePictures pictures{true};
    QQuickItem* page = stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/gallery/SquadCards.qml"));
    ASSERT_TRUE(page);
    TierBanners api;
    MemoryPreferences preferences;
    FakeLogger logger;
    BannerAssetService banners(api, preferences, logger);
    Forget(banners.EnsureLoadedAsync({}));

    // Captures by value, because the returned function runs long after the arguments are gone.
    // Percent and band are set separately and nothing here compares them, so a row has to name a
    // pair that fits.
    const auto energy = [](int percent, EnergyBand band) {
        return [=](SquadPlayerModel& player) {
            player.Stamina = percent;
            player.EnergyBand = band;
        };
    };
    // The third number is fixed: level(4, 65, false) gives a progression of {4, 65, 100, false}.
    // Being ready is a flag of its own and does not follow from the points.
    const auto level = [](int rank, int xp, bool isReady, bool isHighest = false) {
        return [=](SquadPlayerModel& player) {
            player.Progression = SquadCardProgression{rank, xp, 100, isHighest};
            player.ReadyToUpgrade = isReady;
        };
    };
    // CM is not among the preferred RM and RB. This holds only because change runs after the loop
    // has put the player in his first preferred position.
    const auto misplaced = [](SquadPlayerModel& player) {
        player.PreferredPositions = {PositionCode::RM, PositionCode::RB};
        player.Position = PositionCode::CM;
    };
    // The order counts: the checks below use rows 0, 9, 12, 20 and 22 by number, and rows 24 to 26
    // are selected, targeted and lifted. A row put in before them shifts those numbers, and the
    // page needs a card and a name item for each row.
    const std::vector<State> states{
        {"انرژی بالا", energy(90, EnergyBand::High), false, Mode::Energy},
        {"انرژی متوسط", energy(50, EnergyBand::Mid), false, Mode::Energy},
        {"انرژی کم", energy(15, EnergyBand::Low), false, Mode::Energy},
        {"در راه سطح بعد", level(4, 65, false), false, Mode::Level},
        {"آمادهٔ ارتقا", level(3, 100, true), false, Mode::Level},
        {"بالاترین سطح", level(15, 0, false, true), false, Mode::Level},
        {"آماده، نمای وضعیت", level(3, 100, true), false, Mode::Energy},
        {"کاپیتان", [](SquadPlayerModel& player) { player.IsCaptain = true; }},
        {"کاپیتان و ارتقا",
         [&](SquadPlayerModel& player) {
             // Builds on the helper and then adds its own flag. The helper is captured by
             // reference, so it has to outlive the table.
             level(12, 100, true)(player);
             player.IsCaptain = true;
         },
         true, Mode::Level},
        {"بازیکن جدید", [](SquadPlayerModel& player) { player.IsNew = true; }},
        {"جدید و آماده",
         [&](SquadPlayerModel& player) {
             level(2, 100, true)(player);
             player.IsNew = true;
         },
         false, Mode::Level},
        {"کارت زرد", [](SquadPlayerModel& player) { player.HasYellowCard = true; }, true},
        {"محروم", [](SquadPlayerModel& player) { player.IsBanned = true; }},
        {"محروم در زمین", [](SquadPlayerModel& player) { player.IsBanned = true; }, true},
        {"مصدومیت سبک", [](SquadPlayerModel& player) { player.InjuryLevel = PlayerInjuryLevel::Minor; }},
        {"مصدومیت شدید", [](SquadPlayerModel& player) { player.InjuryLevel = PlayerInjuryLevel::Severe; }, true},
        {"قرارداد رو به پایان", [](SquadPlayerModel& player) { player.Contract = ContractStatus::Expiring; }, true},
        {"قرارداد تمام‌شده",
         [](SquadPlayerModel& player) { player.Contract = ContractStatus::Expired; }, true},
        {"تمام‌شده در نیمکت",
         [](SquadPlayerModel& player) { player.Contract = ContractStatus::Expired; }},
        {"تعویض‌شده", [](SquadPlayerModel& player) { player.WasSubstituted = true; }},
        {"در پست خودش", [](SquadPlayerModel&) {}, true},
        {"خارج از پست", misplaced, true},
        {"چند نشان با هم",
         [&](SquadPlayerModel& player) {
             // Four things are set here, but only three badges are expected of this card later:
             // the yellow card, the injury and the contract count, the energy does not.
             energy(18, EnergyBand::Low)(player);
             player.HasYellowCard = true;
             player.InjuryLevel = PlayerInjuryLevel::Minor;
             player.Contract = ContractStatus::Expiring;
         },
         true, Mode::Energy},
        {"نام بلند",
         [](SquadPlayerModel& player) { player.Name = "امیرمحمدرضا شایسته‌فر اصفهانی"; }},
        {"انتخاب‌شده", [](SquadPlayerModel&) {}, true},
        {"مقصد کارت", [](SquadPlayerModel&) {}, true},
        {"در دست", [](SquadPlayerModel&) {}, true},
    };
    std::vector<SquadPlayerElement*> cards;
    // The counter rises at the end of the body, so a continue added in between would give two
    // states the same card.
    for (int i = 0; const State& state : states)
    {
        const PlayerCardPointer someone = SomeCard(i);
        SquadPlayerModel player;
        player.CardId = i + 1;
        player.Name = someone->DisplayName;
        player.ImageUrl = someone->PhotoUrl;
        player.OverallRating = someone->BaseOverall;
        // Equal to the rating above, so no row starts with an adjusted value that differs.
        player.AdjustedOverall = someone->BaseOverall;
        // Goes round the ids 1, 2, 3: row 0 gets 1, row 2 gets 3 and row 3 gets 1 again.
        player.BannerAssetId = i % 3 + 1;
        player.PreferredPositions = someone->PreferredPositions();
        // Needs at least one preferred position, as front of an empty list is undefined. The
        // player starts in his own place, so only the misplaced row differs.
        player.Position = player.PreferredPositions.front();
        // Comes after all the defaults, so that a row can override them, as the long name and the
        // misplaced player do.
        state.change(player);
        auto* card = qobject_cast<SquadPlayerElement*>(FindNamed(page, QStringLiteral("card%1").arg(i)));
        ASSERT_TRUE(card) << i;
        card->Setup(player, banners, state.onField);
        card->SetDisplayMode(state.mode);
        qobject_cast<TextElement*>(FindNamed(page, QStringLiteral("name%1").arg(i)))
            ->SetText(QString::fromUtf8(state.name));
        cards.push_back(card);
        ++i;
    }
    qobject_cast<SquadPlayerHolder*>(FindNamed(page, "place0"))->Setup(PositionCode::CB);
    qobject_cast<SquadPlayerHolder*>(FindNamed(page, "place1"))->SetLabelVisible(false);
    stage.Advance(0.1);

    cards[24]->SetSelected(true);
    cards[25]->SetTargeted(true);
    Hand hand(FindNamed(page, "hand"));
    SquadPlayerElement* lifted = cards[26];
    // Set before the press, so the drag has its area from the first move on.
    lifted->SetDragArea(&hand);
    const QPoint at = lifted->mapToScene({lifted->width() / 2, lifted->height() / 2}).toPoint();
    QTest::mousePress(&stage.window, Qt::LeftButton, {}, at);
    // Ten moves of 3 downwards with a frame after each, 30 in all. The release below uses the same
    // end point, so the hand does not jump.
    for (int step = 1; step <= 10; ++step)
    {
        QTest::mouseMove(&stage.window, at + QPoint(0, step * 3));
        stage.Advance(1.0 / 60);
    }
    EXPECT_TRUE(lifted->IsDragging());
    // The button is still down here, so the picture shows the card lifted.
    stage.Advance(0.3);
    stage.Save("squad-card-states");
    QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, at + QPoint(0, 30));
    stage.Advance(0.4);
    EXPECT_EQ(lifted->cardRoot->parentItem(), lifted) << "nobody took the card, so it flew home";

    // What a card says must not depend on what it said before.
    for (SquadPlayerElement* card : cards)
        card->SetDisplayMode(Mode::Energy);
    // Rows 3, 4, 5, 8 and 10 were in level mode until now. A badge or an upgrade icon left over
    // from it fails here.
    EXPECT_TRUE(std::ranges::none_of(cards, [](const SquadPlayerElement* card) {
        return card->levelBadgeRoot->IsActive() || card->upgradeIcon->IsActive();
    }));
    const auto marks = [&](int index) { return cards[std::size_t(index)]->ActiveBadges().size(); };
    EXPECT_EQ(marks(0), 0u);
    // Row 12 is only banned, so it bears one mark; row 0 above has nothing but high energy and
    // bears none.
    EXPECT_EQ(marks(12), 1u);
    EXPECT_EQ(marks(22), 3u);
    // Row 9 was marked as new, while row 20 changes nothing and shows that the badge is not simply
    // on everywhere.
    EXPECT_TRUE(cards[9]->newBadge->IsActive());
    EXPECT_FALSE(cards[20]->newBadge->IsActive());
}
