/*
 * Shows widgets on QML pages, fills them with sample players and input, steps the stage by set
 * amounts and saves what is then drawn as pictures to look at. Each test opens one page through
 * the fixture, finds items by their object names, feeds them, advances the stage and saves last.
 * Only the bench test also checks behaviour: it plays mouse moves through a gate that decides
 * whether a drag scrolls the list or lifts the card.
 */
#include "engine/elements/DragElement.h"
#include "foundation/widgets/DirectionalDragGate.h"
#include "foundation/widgets/NumberTicker.h"
#include "foundation/widgets/RecoveryBurstEffect.h"
#include "foundation/widgets/SnapScrollPager.h"
#include "foundation/widgets/UISparkBurst.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/FakePictures.h"
#include "tests/support/Picture.h"
#include "tests/support/SomeCards.h"
#include "tests/support/TierBanners.h"
#include "ui/ScreensInstaller.h"
#include "ui/common/BannerAssetView.h"
#include "ui/common/FeaturedPlayersView.h"

#include <QTest>

namespace {
/// Among all that is drawn below an item; copies made by a Repeater are no children in the other sense.
QQuickItem* FindItem(QQuickItem* item, const QString& name)
{
    // Depth first, with the item itself before what lies below it, so where a name repeats the
    // first match in that order wins. The item must not be null, since it is read at once.
    if (item->objectName() == name)
        return item;
    for (QQuickItem* child : item->childItems())
        if (QQuickItem* found = FindItem(child, name))
            return found;
    return nullptr;
}

class GalleryTest : public testing::Test
{
protected:
    // The members below are built before this body runs, and the body before the test, so the
    // bindings are in place when Open loads a page.
    GalleryTest() { ScreensInstaller::InstallBindings(container); }

    // A failed ASSERT leaves only this function, which is why the tests wrap the call in
    // ASSERT_NO_FATAL_FAILURE: otherwise they would go on with a null root.
    void Open(const char* page)
    {
        root = stage.Load(QUrl::fromLocalFile(QStringLiteral(TOLVAR_SOURCE "/tests/gallery/") + page));
        ASSERT_TRUE(root);
    }
    // An unknown name and an item of another type both end as null here, because qobject_cast
    // passes null through. The name is printed in either case.
    template <class T = QQuickItem>
    T* Find(const QString& name)
    {
        T* found = qobject_cast<T*>(FindItem(root, name));
        EXPECT_TRUE(found) << qUtf8Printable(name);
        return found;
    }

    // Destroyed in reverse order, so the frame loop and the container outlive the stage that uses
    // them.
    FrameLoop frames;
    Container container;
    Stage stage;
    FakePictures pictures{true};
    QQuickItem* root = nullptr;
};
}

TEST_F(GalleryTest, Cards)
{
    ASSERT_NO_FATAL_FAILURE(Open("Cards.qml"));
    TierBanners api;
    MemoryPreferences preferences;
    FakeLogger logger;
    BannerAssetService banners(api, preferences, logger);
    Forget(banners.EnsureLoadedAsync({}));
    // Cards 1 to 3 get players 4 to 6 and ratings 62, 76 and 90. The first flag of Render is set
    // for card 1 only, the second for card 3 only.
    for (int i = 1; i <= 3; ++i)
    {
        auto* card = Find(QStringLiteral("card%1").arg(i));
        const PlayerCardPointer player = SomeCard(i + 3);
        auto* face = card->property("face").value<QQuickItem*>();
        face->property("photo").value<ImageElement*>()->SetSource(player->PhotoUrl);
        face->property("nameText").value<TextElement*>()->SetText(player->DisplayName);
        face->property("ratingText").value<TextElement*>()->SetText(QString::number(48 + i * 14));
        card->property("banner").value<BannerAssetView*>()->Render(i, &banners, i == 1, i == 3, {});
    }
    std::vector<PlayerCardPointer> players;
    for (int i = 0; i < 7; ++i)
        players.push_back(SomeCard(i));
    Find<FeaturedPlayersView>("featured")->Render(players, 4);
    for (PlayerCardPointer& player : players)
    {
        // A copy loses its photo, not the shared model, which the list rendered above was given
        // too. The loop variable is a reference, so the new pointer replaces the one in the
        // vector.
        PlayerCardModel unseen = *player;
        unseen.PhotoUrl.clear();
        player = std::make_shared<PlayerCardModel>(unseen);
    }
    Find<FeaturedPlayersView>("unseen")->Render(players, 5);
    Pool<SquadPositionElement> chips(root->property("positionChip").value<QQmlComponent*>(), 0, Find("chips"));
    // Codes 0 to 7 come with the flag off, then 0, 1 and 2 again with it on.
    for (int i = 0; i < 11; ++i)
        chips.RequestActive()->Setup(PositionCode(i % 8), i >= 8);
    stage.Advance(0.45);
    stage.Save("gallery-cards");
}

TEST_F(GalleryTest, Motions)
{
    ASSERT_NO_FATAL_FAILURE(Open("Motions.qml"));
    Find<NumberTicker>("ticker")->Set(74);
    Find<NumberTicker>("bonus")->Set(3);
    Find<SnapScrollPager>("pager")->Rebuild(1);
    stage.Advance(0.12);
    auto* button = Find("pressed");
    // No release follows, so the button is still held down when the picture is saved. The point is
    // given in the button's own coordinates and must be mapped, because the window expects its
    // own.
    QTest::mousePress(&stage.window, Qt::LeftButton, {}, button->mapToScene({80, 80}).toPoint());
    Find<NumberTicker>("ticker")->Set(86);
    Find<UISparkBurst>("sparks")->Play();
    Find<RecoveryBurstEffect>("recovery")->Play(0.4, 0.85);
    stage.Advance(0.3);
    stage.Save("gallery-motions");
}

TEST_F(GalleryTest, ACardIsDraggedOutOfTheBench)
{
    ASSERT_NO_FATAL_FAILURE(Open("Bench.qml"));
    for (int i = 0; i < 12; ++i)
        qobject_cast<PlayerElement*>(FindItem(Find(QStringLiteral("card%1").arg(i)), "player"))->Setup(SomeCard(i));
    auto* bench = Find<ScrollElement>("bench");
    stage.Advance(0.1);

    auto* card = Find<DragElement>("card1");
    DirectionalDragGate gate(1, 1.5);
    gate.SetOwnerScrollRect(bench);
    Subscriptions links;
    links += card->DragPrepared.Subscribe([&](const PointerDragPointer&) { gate.Reset(); });
    // Evaluate comes first on each move, and Current then tells what is settled. A scroll goes on
    // to the gate, an undecided drag does nothing, and only a drag settled as the card's moves the
    // card.
    links += card->Dragged.Subscribe([&](const PointerDragPointer& pointer) {
        if (gate.Evaluate(pointer) == DirectionalDragGate::Verdict::Scroll)
            return gate.Drag(pointer);
        if (gate.Current() != DirectionalDragGate::Verdict::Card)
            return;
        // The parent changes before the position, since a position counts in the parent's
        // coordinates. Taking off half the size puts the card's middle under the finger.
        card->setParentItem(root);
        card->setPosition(root->mapFromScene(pointer->Position) - QPointF(card->width(), card->height()) / 2);
        card->setRotation(-6);
    });
    links += card->DragEnded.Subscribe([&](const PointerDragPointer& pointer) { gate.EndDrag(pointer); });

    // Goes the way in ten steps with a frame after each: {120, 4} gives (12, 0) first and (120, 4)
    // last. The button stays down, so releasing is up to the caller.
    const auto drag = [&](QPoint from, QPoint way) {
        QTest::mousePress(&stage.window, Qt::LeftButton, {}, from);
        for (int i = 1; i <= 10; ++i)
        {
            QTest::mouseMove(&stage.window, from + way * i / 10);
            stage.Advance(1.0 / 60);
        }
    };
    const QPoint middle = card->mapToScene({card->width() / 2, card->height() / 2}).toPoint();
    const double before = bench->Position().x();
    drag(middle, {120, 4});
    QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, middle + QPoint(120, 4));
    EXPECT_NE(bench->Position().x(), before) << "a finger that moves sideways scrolls the list";
    EXPECT_NE(card->parentItem(), root);

    stage.Advance(1);
    // The middle is worked out afresh, because the first drag has moved the list and the card with
    // it. This drag is not released: the picture shows the card in the hand.
    drag(card->mapToScene({card->width() / 2, card->height() / 2}).toPoint(), {-60, -620});
    EXPECT_EQ(card->parentItem(), root) << "a finger that moves upwards takes the card";
    stage.Advance(0.1);
    stage.Save("gallery-bench");
}
