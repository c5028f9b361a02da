/*
 * Checks who gets a drag when draggable cards lie in a scrolling list, and how a pager of cards
 * follows a finger and snaps. The two gates share the list of the fixture: they are fed pointers
 * made by At and judged by their verdicts and by how far the list has moved. The pager tests reuse
 * the frames and the engine of that fixture, move the pager directly and compare its page, its
 * fractional position and the pages it told of.
 */
#include "engine/frames/FrameLoop.h"
#include "engine/look/Look.h"
#include "foundation/widgets/DirectionalDragGate.h"
#include "foundation/widgets/HoldToDragGate.h"
#include "foundation/widgets/SnapScrollPager.h"

#include <QQmlComponent>
#include <QQmlEngine>

#include <gtest/gtest.h>

// Qt's build generates this function for the QML module. It has to be called before a template
// that imports Foundation is made.
void qml_register_types_Foundation();

namespace {
class DragTest : public testing::Test
{
protected:
    DragTest()
    {
        PrepareLook(engine);
        qml_register_types_Foundation();
        list.reset(Make<ScrollElement>("Scroller { sideways: true; width: 300; height: 100; "
                                       "Item { width: 2000; height: 100 } }"));
        // Starts away from the edge, so that the list has room to scroll both ways.
        list->SetPosition({500, 0});
    }
    // The created object has no parent, so the caller owns it. A template error is reported with
    // its text, and the result is null then or when the root is no T.
    template <class T>
    T* Make(const char* qml)
    {
        QQmlComponent component(&engine);
        component.setData(QByteArray("import QtQuick\nimport Engine\nimport Foundation\n") + qml, {});
        T* made = qobject_cast<T*>(component.create());
        EXPECT_TRUE(made) << qUtf8Printable(component.errorString());
        return made;
    }
    // A pointer pressed at (100, 100) and since moved by x and y.
    static PointerDragPointer At(double x, double y)
    {
        auto pointer = std::make_shared<PointerDrag>();
        pointer->PressPosition = {100, 100};
        pointer->Position = {100 + x, 100 + y};
        return pointer;
    }

    FrameLoop frames;
    QQmlEngine engine;
    // Declared last, so the list is destroyed before the engine that made it.
    std::unique_ptr<ScrollElement> list;
};

using Verdict = DirectionalDragGate::Verdict;
}

TEST_F(DragTest, ADirectionBelongsToTheCardOrToTheList)
{
    DirectionalDragGate gate(1, 1.5);
    EXPECT_EQ(gate.Evaluate(At(1, 0)), Verdict::Card) << "without a list there is nothing to scroll";
    gate.EndDrag(At(1, 0));
    gate.SetOwnerScrollRect(list.get());
    // Equal ways decide nothing yet. In the next step 12 down is more than 1.5 times the 3 across,
    // so the card gets the drag, because the list moves sideways.
    EXPECT_EQ(gate.Evaluate(At(6, 6)), Verdict::Undecided);
    EXPECT_EQ(gate.Evaluate(At(3, 12)), Verdict::Card);
    EXPECT_EQ(gate.Evaluate(At(90, 0)), Verdict::Card) << "a drag is decided once";
    gate.EndDrag(At(90, 0));
    EXPECT_EQ(gate.Current(), Verdict::Undecided);
    // 15 is exactly 1.5 * 10 and must be more to win the drag for the card.
    EXPECT_EQ(gate.Evaluate(At(10, 15)), Verdict::Scroll) << "exactly the ratio is not enough";
    // The list took over at 10, so a pointer at 110 has moved it by 100: 500 - 100 = 400. Counting
    // from the press would give 390.
    gate.Drag(At(110, 0));
    EXPECT_DOUBLE_EQ(list->Position().x(), 400) << "it scrolls from where the list took over";
    gate.EndDrag(At(110, 0));
}

TEST_F(DragTest, AFingerThatRestsPicksTheCardUp)
{
    HoldToDragGate gate(300);
    int started = 0;
    const Subscription link = gate.DragAutoStarted.Subscribe([&](const PointerDragPointer& pointer) {
        EXPECT_TRUE(pointer->IsDragging);
        ++started;
    });
    EXPECT_FALSE(gate.TryBeginDrag(At(0, 0))) << "without a list the card moves by itself";

    gate.SetOwnerScrollRect(list.get());
    gate.OnInitializePotentialDrag(At(0, 0));
    frames.Advance(0.1);
    // 100 ms are less than the hold of 300, so the gate keeps this drag for the list, and 50 to
    // the right takes it from 500 to 450.
    EXPECT_TRUE(gate.TryBeginDrag(At(0, 0)));
    EXPECT_TRUE(gate.TryDrag(At(50, 0)));
    EXPECT_DOUBLE_EQ(list->Position().x(), 450);
    // Far longer than the hold time: the drag in progress must have ended the wait.
    frames.Advance(1);
    EXPECT_TRUE(gate.TryEndDrag(At(50, 0)));
    EXPECT_FALSE(gate.TryEndDrag(At(50, 0)));
    EXPECT_EQ(started, 0) << "a drag that began before the time scrolls the list";

    gate.OnInitializePotentialDrag(At(0, 0));
    frames.Advance(0.1);
    gate.CancelHold();
    frames.Advance(1);
    EXPECT_EQ(started, 0) << "a tap is no drag";

    gate.OnInitializePotentialDrag(At(0, 0));
    frames.Advance(0.35);
    EXPECT_EQ(started, 1);
    // Once the hold has fired, the gate no longer takes the drag, which leaves it to the card.
    EXPECT_FALSE(gate.TryDrag(At(50, 0)));

    const PointerDragPointer lifted = At(0, 0);
    gate.OnInitializePotentialDrag(lifted);
    // The finger is up before the time is over, without any call to the gate. It has to look at
    // the pointer itself when the hold ends.
    lifted->IsPressing = false;
    frames.Advance(0.35);
    EXPECT_EQ(started, 1);
}

namespace {
class PagerTest : public DragTest
{
protected:
    PagerTest()
    {
        pager.reset(Make<SnapScrollPager>("Pager { width: 1000; height: 100; spacing: 20; "
                                          "Repeater { model: 5; VisualElement { width: 300; height: 100 } } }"));
        // Linked before Rebuild, so that the page it tells of is the first in the list.
        links += pager->PageChanged.Subscribe([this](int page) { pages.push_back(page); });
        pager->Rebuild(2);
    }
    QQuickItem* Content() const { return pager->childItems().first(); }
    /// At an even speed, in units a second.
    void Drag(double way, double speed)
    {
        pager->BeginDrag(500);
        // The number of 60th-second frames for the way at this speed: 64 units at 100 make 38. A
        // very short way still gets one step, which also keeps the division below from dividing by
        // zero.
        const int steps = std::max(1, int(std::abs(way) / speed * 60));
        for (int i = 1; i <= steps; ++i)
        {
            pager->DragTo(500 + way * i / steps);
            frames.Update(1.0 / 60);
        }
        pager->EndDrag();
    }

    std::unique_ptr<SnapScrollPager> pager;
    std::vector<int> pages;
    Subscriptions links;
};
}

TEST_F(PagerTest, CardsStandInTheMiddle)
{
    EXPECT_EQ(pages, std::vector{2});
    EXPECT_EQ(pager->PageCount(), 5);
    // The first card is centred by (1000 - 300) / 2 = 350. One page is a card and its gap, 300 +
    // 20 = 320, so page 2 moves the content by -640.
    EXPECT_EQ(Content()->childItems().first()->x(), 350);
    EXPECT_EQ(Content()->x(), -2 * 320);
    EXPECT_DOUBLE_EQ(pager->FractionalIndex(), 2);
    // Past the end, so the last of the five pages is taken.
    pager->Rebuild(9);
    EXPECT_EQ(pages, (std::vector{2, 4}));
    pager->Clear();
    // Without cards there is no page to go to and nothing is told.
    pager->SnapTo(1);
    EXPECT_EQ(pager->PageCount(), 0);
    EXPECT_EQ(pages.size(), 2);
}

TEST_F(PagerTest, ASlowDragNeedsAShareOfTheWayAndAFlickOnlySpeed)
{
    struct
    {
        const char* what;
        double way, speed;
        int page;
    } const cases[] = {{"a fifth of the way to the left", -64, 100, 3},
                       {"a tenth", -32, 100, 2},
                       {"a fifth to the right", 64, 100, 1},
                       {"a flick", -40, 900, 3},
                       {"a long way", -900, 2000, 3}};
    // A page is 320 wide, so 64 is a fifth and turns it, while 32 is a tenth and does not. The
    // flick covers just an eighth but is fast enough, and 900, almost three pages, still turns
    // only one. Dragging left raises the index.
    for (const auto& one : cases)
    {
        pager->Rebuild(2);
        // Forgets what Rebuild told, so that the count below belongs to the drag.
        pages.clear();
        Drag(one.way, one.speed);
        EXPECT_EQ(pager->CurrentIndex(), one.page) << one.what;
        EXPECT_EQ(pages.size(), one.page == 2 ? 0 : 1) << "told when the snap begins";
        frames.Advance(0.3);
        EXPECT_DOUBLE_EQ(pager->FractionalIndex(), one.page) << one.what;
    }
}

TEST_F(PagerTest, ADragStopsAtTheNeighboursAndComesBackFromTheEnds)
{
    std::vector<double> progress;
    links += pager->ScrollProgressChanged.Subscribe([&](double now) { progress.push_back(now); });
    pager->BeginDrag(500);
    // 1400 units to the left would be more than four pages; the content stops one page from where
    // the drag began.
    pager->DragTo(-900);
    frames.Update(1.0 / 60);
    EXPECT_DOUBLE_EQ(pager->FractionalIndex(), 3);
    EXPECT_FALSE(progress.empty());
    pager->EndDrag();
    pager->Rebuild(4);
    // Fast enough to turn a page, but there is none after the last.
    Drag(-200, 2000);
    EXPECT_EQ(pager->CurrentIndex(), 4);
    frames.Advance(0.3);
    EXPECT_DOUBLE_EQ(pager->FractionalIndex(), 4);
}

TEST_F(PagerTest, AFingerStopsASnapAtTheNearestCard)
{
    pager->SnapTo(4, 1);
    // The page is told as the snap begins, while the content has hardly left card 2. The touch
    // then takes it back and tells of 2 again.
    frames.Advance(0.05);
    EXPECT_EQ(pages.back(), 4);
    pager->BeginDrag(500);
    EXPECT_EQ(pager->CurrentIndex(), 2);
    EXPECT_EQ(pages.back(), 2);
    pager->EndDrag();
    frames.Advance(0.3);
    EXPECT_DOUBLE_EQ(pager->FractionalIndex(), 2);
}
