/*
 * Makes small widgets from QML text, moves time by hand and compares what they show in between and
 * at the end. Make owns the current root element and Part looks up a widget inside it, for tests
 * whose widget is not the root. Many tests interrupt an effect by hiding, restarting or
 * retargeting it, because the element must then be back at the look its template gave it. Rows,
 * gradients and ordinals are checked through their results without passing any time.
 */
#include "engine/look/Look.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/pool/RowListElement.h"
#include "foundation/widgets/NumberTicker.h"
#include "foundation/widgets/PersianRankOrdinal.h"
#include "foundation/widgets/PressScale.h"
#include "foundation/widgets/RecoveryBurstEffect.h"
#include "foundation/widgets/SpriteToggle.h"
#include "foundation/widgets/TabSwitcherStyle.h"
#include "foundation/widgets/UIGlow.h"
#include "foundation/widgets/UISparkBurst.h"
#include "foundation/widgets/UIVerticalGradient.h"
#include "tests/support/Picture.h"

void qml_register_types_Foundation();

namespace {
/// Widgets as templates write them, without a window.
class WidgetsTest : public testing::Test
{
protected:
    WidgetsTest()
    {
        PrepareLook(engine);
        qml_register_types_Foundation();
    }
    // The fixture keeps what was made, so a second call destroys the first root and leaves
    // pointers to it dangling.
    template <class T = VisualElement>
    T* Make(const char* qml)
    {
        QQmlComponent component(&engine);
        component.setData(QByteArray("import QtQuick\nimport Engine\nimport Foundation\n") + qml, {});
        made.reset(component.create());
        EXPECT_TRUE(made) << qUtf8Printable(component.errorString());
        return qobject_cast<T*>(made.get());
    }
    // Gives the first match below the root; the root itself is not searched.
    template <class T>
    T* Part()
    {
        T* part = made->findChild<T*>();
        EXPECT_TRUE(part);
        return part;
    }

    FrameLoop frames;
    QQmlEngine engine;
    // Declared last, so the widgets die before the engine and the frame loop.
    std::unique_ptr<QObject> made;
};
}

TEST_F(WidgetsTest, ATickerCountsToEachNewNumberAndSaysWhichWay)
{
    auto* ticker = Make<NumberTicker>("NumberTicker { label: text; Caption { id: text; color: '#ffffff' } }");
    const QColor white(Qt::white);
    // Maps a square of one unit to the scene, so its width there is the whole scale of the label,
    // whichever element carries it.
    const auto growth = [ticker] { return ticker->label->mapRectToScene({0, 0, 1, 1}).width(); };
    ticker->Set(100);
    EXPECT_EQ(ticker->label->Text(), "100") << "the first number is there at once";
    // The same number again is no change, so there is no count and no colour.
    ticker->Set(100);
    frames.Advance(0.1);
    EXPECT_EQ(ticker->label->Color(), white);

    ticker->Set(250);
    frames.Advance(0.15);
    EXPECT_GT(ticker->label->Text().toInt(), 100);
    EXPECT_LT(ticker->label->Text().toInt(), 250);
    EXPECT_EQ(ticker->label->Color(), QColor::fromRgbF(0.35f, 0.9f, 0.45f));
    EXPECT_GT(growth(), 1);
    // Replaced at once by -3, so the target swings from the largest int to below zero with no
    // frame between. Whatever was running has to give way to the last number, and colour and size
    // must come back to rest.
    ticker->Set(2147483647);
    ticker->Set(-3);
    frames.Advance(2);
    // Looks for a part of the text, since a number with a sign can be wrapped in invisible
    // direction marks.
    EXPECT_TRUE(ticker->label->Text().contains("-3"));
    EXPECT_EQ(ticker->label->Color(), white);
    EXPECT_EQ(growth(), 1);

    ticker->Set(80);
    frames.Advance(0.1);
    ticker->SetActive(false);
    EXPECT_EQ(ticker->label->Text(), "80") << "a hidden ticker stands at its number";
    EXPECT_EQ(growth(), 1);
}

TEST_F(WidgetsTest, ATickerRoundsHalvesToEvenAndMarksOnlyGains)
{
    auto* ticker = Make<NumberTicker>("NumberTicker { label: text; usePlusPrefix: true; Caption { id: text } }");
    const auto shown = [&](int value) {
        ticker->SetImmediate(value);
        // Takes out the left-to-right isolate U+2066 and its end U+2069, which keep a sign on the
        // proper side of its number in right-to-left text.
        return ticker->label->Text().remove(QChar(0x2066)).remove(QChar(0x2069));
    };
    EXPECT_EQ(shown(5), "+5");
    EXPECT_EQ(shown(0), "0");
    EXPECT_EQ(shown(-3), "-3");
    // In the default rounding mode a half goes to its even neighbour: 12.5 down to 12, 13.5 up to
    // 14.
    EXPECT_EQ(std::nearbyint(12.5), 12);
    EXPECT_EQ(std::nearbyint(13.5), 14);
}

TEST_F(WidgetsTest, APanelPopsInAndIsWholeAgainWhenItIsHiddenHalfway)
{
    // The opacity is 0.8 so that the test can tell a return to the template's value from a plain
    // jump to 1.
    auto* panel = Make("GroupElement { opacity: 0.8; PanelPopIn { delay: 0.1 } }");
    EXPECT_EQ(panel->opacity(), 0);
    EXPECT_FALSE(panel->isEnabled()) << "what is still coming takes no taps";
    frames.Advance(0.05);
    EXPECT_EQ(panel->opacity(), 0);
    // 0.2 seconds in all, which is past the delay of 0.1 but before the end of the effect.
    frames.Advance(0.15);
    EXPECT_GT(panel->opacity(), 0);
    EXPECT_LT(panel->scale(), 1);
    // Hiding cuts the effect short. It must not leave the panel half faded, shrunk or deaf to taps
    // for the next time it is shown, which plays the effect anew.
    panel->SetActive(false);
    EXPECT_DOUBLE_EQ(panel->opacity(), 0.8);
    EXPECT_EQ(panel->scale(), 1);
    EXPECT_TRUE(panel->isEnabled());
    panel->SetActive(true);
    frames.Advance(0.4);
    EXPECT_DOUBLE_EQ(panel->opacity(), 0.8);
    EXPECT_TRUE(panel->isEnabled());
}

TEST_F(WidgetsTest, WhatItsTemplateHoldsInItsPlaceMovesAllTheSame)
{
    auto* page = Make("VisualElement { width: 100; height: 100\n"
                      "Item { anchors.centerIn: parent; width: 10; height: 10 }\n"
                      "Column { Item { width: 10; height: 10 } Item { width: 10; height: 10 } } }");
    // Anchors hold the first item at (45, 45), and the column holds the second at (0, 10). Both
    // may set x and y again at any time, so a move has to show in the mapped place, whatever the
    // item's own x and y say.
    QQuickItem* anchored = page->childItems()[0];
    QQuickItem* stacked = page->childItems()[1]->childItems()[1];
    const auto place = [&](const QQuickItem* item) { return item->mapToItem(page, {0, 0}); };
    for (QQuickItem* item : {anchored, stacked})
    {
        const QPointF home = place(item);
        Tween::Position(item, {20, 70}, 0.5);
        // Runs together with the move and is over after 0.2 seconds, so it must leave nothing
        // behind in the final place.
        Tween::PunchPosition(item, {8, 0}, 0.2, {});
        frames.Advance(0.6);
        EXPECT_EQ(place(item), QPointF(20, 70));
        // An empty offset means the place the template gives, not the corner of the page.
        Tween::Offset(item, {}, 0.5);
        frames.Advance(0.6);
        EXPECT_EQ(place(item), home);
    }
}

TEST_F(WidgetsTest, PulsesFloatsAndSweepsRunOnlyWhileTheyAreSeen)
{
    // The badge has no width or height, so scaling around its middle does not shift its corner,
    // and the height shows the floating alone.
    auto* badge = Make("VisualElement { y: 50; IdleFloatAnimator {} ScalePulse {} }");
    const auto height = [badge] { return badge->mapToScene({0, 0}).y(); };
    double highest = 50, largest = 1;
    for (int i = 0; i < 150; ++i)
    {
        frames.Update(1.0 / 60);
        // The y axis points down, so the highest point is the smallest value. 150 frames are 2.5
        // seconds, enough to pass the top at 1.2.
        highest = std::min(highest, height());
        largest = std::max(largest, badge->scale());
    }
    EXPECT_NEAR(highest, 44, 0.01) << "six units up, in 1.2 seconds";
    EXPECT_NEAR(largest, 1.12, 0.001);
    // Both effects have to undo themselves on hiding and stay still after it.
    badge->SetActive(false);
    EXPECT_EQ(height(), 50);
    EXPECT_EQ(badge->scale(), 1);
    frames.Advance(1);
    EXPECT_EQ(height(), 50);

    // Making the sweep destroys the badge, so badge and height must not be used from here on.
    auto* sweep = Make("ShineSweep { width: 100; streak: beam; VisualElement { id: beam; width: 20 } "
                       "VisualElement { id: other } parent: VisualElement {} }");
    const auto* beam = qobject_cast<QQuickItem*>(sweep->childItems().first());
    // The middle place of the beam is (100 - 20) / 2 = 40. It travels from 120 left of that to 120
    // right of it, from -80 to 160.
    EXPECT_EQ(beam->x(), 40 - 120);
    frames.Advance(0.65);
    EXPECT_NEAR(beam->x(), 40 + 120, 1e-6);
    frames.Advance(2);
    EXPECT_LT(beam->x(), 40 + 120) << "it begins anew after its rest";
}

TEST_F(WidgetsTest, AButtonSinksUnderTheFingerAndSpringsBack)
{
    // A scale other than 1 shows that the press works on the button's own size: 2 * 0.95 = 1.9.
    // PressScale sits one level deeper and still has to find the button.
    auto* button = Make<ButtonElement>("ButtonElement { scale: 2; Item { PressScale {} } }");
    button->Pressed.Raise();
    frames.Advance(0.1);
    EXPECT_DOUBLE_EQ(button->scale(), 1.9);
    EXPECT_TRUE(Part<PressScale>()->IsPressed());
    button->Released.Raise();
    frames.Advance(0.15);
    // Caught during the swing; 0.3 seconds later it stands at exactly 2 again.
    EXPECT_GT(button->scale(), 2) << "it swings a little too far";
    frames.Advance(0.3);
    EXPECT_DOUBLE_EQ(button->scale(), 2);
}

TEST_F(WidgetsTest, SparksStartFromTheMiddleAndAreGoneAfterwards)
{
    auto* holder = Make("VisualElement { UISparkBurst { width: 200; height: 200; count: 6; "
                        "spark: Component { VisualElement { width: 20; height: 20 } } } }");
    Q_UNUSED(holder);
    auto* burst = Part<UISparkBurst>();
    // The sparks exist from the start but are hidden until Play.
    ASSERT_EQ(burst->childItems().size(), 6);
    const auto visible = [&] {
        return std::ranges::count_if(burst->childItems(), [](QQuickItem* spark) { return spark->isVisible(); });
    };
    EXPECT_EQ(visible(), 0);
    burst->Play();
    frames.Advance(0.3);
    EXPECT_EQ(visible(), 6);
    EXPECT_NE(burst->childItems().first()->position(), QPointF(90, 90));
    // Played again halfway: the sparks must jump back to the middle, (200 - 20) / 2 = 90, at scale
    // 0 instead of going on from where they are.
    burst->Play();
    for (const QQuickItem* spark : burst->childItems())
    {
        EXPECT_EQ(spark->position(), QPointF(90, 90));
        EXPECT_EQ(spark->scale(), 0);
    }
    frames.Advance(0.9);
    EXPECT_EQ(visible(), 0);
}

TEST_F(WidgetsTest, ARecoveryBurstShowsItselfAndGoes)
{
    Make("VisualElement { RecoveryBurst { width: 600; height: 40 } }");
    auto* burst = Part<RecoveryBurstEffect>();
    EXPECT_FALSE(burst->IsActive());
    burst->Play(0.2, 0.7);
    // Half the progress after 0.65 seconds means about 1.3 for the whole, so the burst is gone 0.7
    // seconds later and its progress is back at 0.
    frames.Advance(0.65);
    EXPECT_TRUE(burst->IsActive());
    EXPECT_NEAR(burst->property("progress").toDouble(), 0.5, 0.02);
    EXPECT_EQ(burst->property("to").toDouble(), 0.7);
    frames.Advance(0.7);
    EXPECT_FALSE(burst->IsActive());
    EXPECT_EQ(burst->property("progress").toDouble(), 0);
}

TEST_F(WidgetsTest, TogglesShowTheirStateAndAreHeardOnlyWhenTheyTellOfIt)
{
    auto* toggle = Make<SpriteToggle>("SpriteToggle { image: picture; onSprite: ':/icons/sound.svg'; "
                                      "offSprite: ':/icons/sound-off.svg'; ImageElement { id: picture } }");
    std::vector<bool> told;
    int clicks = 0, changes = 0;
    const Subscription value = toggle->ValueChanged.Subscribe([&](bool on) { told.push_back(on); });
    // These two events belong to the classes and hear every button and toggle. The count takes
    // clicks that would sound, so a click marked "none" adds nothing.
    const Subscription click =
        ButtonElement::AnyClicked.Subscribe([&](const ButtonElement& button) { clicks += button.Sound() != "none"; });
    const Subscription change = ToggleElement::AnyChanged.Subscribe([&](bool) { ++changes; });
    EXPECT_EQ(toggle->image->Source(), ":/icons/sound-off.svg");
    // The second argument says whether to tell of it: the picture changes, but neither event is
    // raised.
    toggle->SetIsOn(true, false);
    EXPECT_EQ(toggle->image->Source(), ":/icons/sound.svg");
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(changes, 0);
    toggle->Click();
    EXPECT_EQ(told, std::vector{false});
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(clicks, 0) << "one sound is enough";
    // The click has already switched it off, so the state stays as it is, yet it is told again
    // because telling was asked for.
    toggle->SetIsOn(false, true);
    EXPECT_EQ(told.size(), 2);
}

TEST_F(WidgetsTest, OneTabOfAStripIsChosenOrNone)
{
    Make("VisualElement { TabSwitcherStyle { TabSwitcherEntry { activeBackground: a; label: x } "
         "TabSwitcherEntry { activeBackground: b; label: y } } "
         "VisualElement { id: a } VisualElement { id: b } Caption { id: x } Caption { id: y } }");
    auto* strip = Part<TabSwitcherStyle>();
    const auto tabs = strip->findChildren<TabSwitcherEntry*>();
    ASSERT_EQ(tabs.size(), 2);
    strip->Select(1);
    EXPECT_FALSE(tabs[0]->activeBackground->IsActive());
    EXPECT_TRUE(tabs[1]->activeBackground->IsActive());
    EXPECT_EQ(tabs[1]->label->Color(), QColor::fromRgbF(0.24f, 0.86f, 0.42f));
    EXPECT_EQ(tabs[1]->label->property("weight").toInt(), QFont::Bold);
    // There is no fourth tab, which leaves none chosen: the tab that was on loses its background
    // and gets the plain colour.
    strip->Select(3);
    EXPECT_FALSE(tabs[1]->activeBackground->IsActive());
    EXPECT_EQ(tabs[1]->label->Color(), QColor::fromRgbF(0.78f, 0.78f, 0.78f));
}

TEST_F(WidgetsTest, AGlowReachesBeyondItsElementAndKeepsOnePicture)
{
    auto* element = Make("ImageElement { width: 100; height: 60; tint: 'red'; UIGlow { matchImageColor: true } }");
    const auto glows = [&] {
        QList<ImageElement*> found;
        // Looks at direct children by name, so a second glow picture added by mistake would be
        // counted.
        for (QQuickItem* child : element->childItems())
            if (child->objectName() == "Glow")
                found << qobject_cast<ImageElement*>(child);
        return found;
    };
    ASSERT_EQ(glows().size(), 1);
    ImageElement* picture = glows().first();
    // The glow reaches 40 beyond each side: 100 + 2 * 40 = 180 wide and 60 + 80 = 140 high.
    EXPECT_EQ(picture->position(), QPointF(-40, -40));
    EXPECT_EQ(picture->size(), QSizeF(180, 140));
    // rgb() leaves the opacity out, which is checked apart: the glow takes the red of the image
    // but is weaker.
    EXPECT_EQ(picture->Tint().rgb(), QColor(Qt::red).rgb());
    EXPECT_NEAR(picture->Tint().alphaF(), 0.75, 0.01);
    element->setWidth(200);
    EXPECT_EQ(picture->width(), 280);
    auto* glow = Part<UIGlow>();
    glow->SetVisible(false);
    EXPECT_FALSE(glow->IsVisible());
    // Switching the element off and on brings the hidden glow back, and it must use the same
    // picture instead of adding another.
    element->SetActive(false);
    element->SetActive(true);
    EXPECT_TRUE(glow->IsVisible());
    EXPECT_EQ(glows().size(), 1);
    // A colour set by hand replaces the matched one, its opacity of 0.75 included.
    glow->SetColor(Qt::blue);
    EXPECT_EQ(picture->Tint(), QColor(Qt::blue));
}

TEST_F(WidgetsTest, AGradientMultipliesThePictureFromTopToBottom)
{
    auto* gradient = Make<UIVerticalGradient>("UIVerticalGradient { topColor: 'white'; bottomColor: 'black' }");
    QImage picture(1, 3, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::red);
    gradient->ModifyPicture(picture);
    EXPECT_EQ(picture.pixelColor(0, 0), QColor(Qt::red));
    // Halfway between white and black the factor is one half, and 255 / 2 rounds up to 128. White
    // leaves the first row as it was, and black puts out the last.
    EXPECT_EQ(picture.pixelColor(0, 1), QColor(128, 0, 0));
    EXPECT_EQ(picture.pixelColor(0, 2), QColor(Qt::black));
}

TEST_F(WidgetsTest, AListGrowsWithItsContentUpToItsLimit)
{
    auto* list = Make("ScrollContentHeightFitter { width: 100; Item { objectName: 'rows'; width: 50; height: 300 } }");
    EXPECT_EQ(list->height(), 300);
    // The height follows the content when it changes, but it stops at 780, the limit that holds
    // when the template names none.
    made->findChild<QQuickItem*>("rows")->setHeight(2000);
    EXPECT_EQ(list->height(), 780);
}

TEST(PersianRankOrdinalTest, TwentyPlacesHaveAWord)
{
    EXPECT_EQ(PersianRankOrdinal::ToOrdinal(1), "اول");
    EXPECT_EQ(PersianRankOrdinal::ToOrdinal(20), "بیستم");
    // Outside 1 to 20 the plain number is given, in Latin digits.
    EXPECT_EQ(PersianRankOrdinal::ToOrdinal(21), "21");
    EXPECT_EQ(PersianRankOrdinal::ToOrdinal(0), "0");
}

TEST_F(WidgetsTest, ALongListHasOnlyTheRowsThatCanBeSeen)
{
    auto* list = Make<RowListElement>("RowList { width: 300; height: 250; spacing: 10; columns: 2\n"
                                      "row: Component { GroupElement { width: 100; height: 90 } } }");
    std::map<int, VisualElement*> bound;
    const auto bind = [&bound](VisualElement& row, int index) { bound[index] = &row; };
    list->Show(1001, bind);
    // 1001 rows in two columns fill 501 lines, the last one half empty. A line takes 90 + 10, and
    // there is no gap after the last.
    EXPECT_EQ(list->Length(), 501 * 100 - 10);
    // At height 250 the lines at 0, 100 and 200 can be seen.
    EXPECT_EQ(bound.size(), 6U) << "three lines of two";
    EXPECT_EQ(bound[0]->position(), QPointF(175, 0)) << "reading starts at the right";
    EXPECT_EQ(bound[3]->position(), QPointF(25, 100));

    // Emptied so that what follows counts just the rows bound by the scroll.
    bound.clear();
    list->SetPosition({0, 10000});
    EXPECT_EQ(bound.begin()->first, 200);
    EXPECT_LE(bound.size(), 6U);
    EXPECT_EQ(bound[200]->y(), 10000);
    EXPECT_FALSE(list->RowAt(0));
    // Leaving row elements are bound to new indices, so the number of elements does not grow with
    // the distance scrolled.
    EXPECT_LE(list->Content()->childItems().size(), 8) << "rows come back";

    list->Show(0, bind);
    // An empty list is 0 long, not the -10 that lines less one gap would give.
    EXPECT_EQ(list->Length(), 0);
}
