/*
 * Builds small QML scenes on a stage, touches them with simulated mouse, wheel and keys, and
 * checks events, values and grabbed pixels. Make puts a scene on the canvas and hands back the
 * child called 'it'; Find reaches the others by name. A further Make deletes the former scene,
 * along with what earlier pointers refer to. Positions are canvas units until At turns them into
 * pixels. The second fixture draws on windows of several phone widths, since seams and uneven
 * edges depend on the scale.
 */
#include "engine/elements/ImageElement.h"
#include "engine/elements/InputElements.h"
#include "engine/elements/ScrollElement.h"
#include "engine/elements/TextElement.h"
#include "tests/support/Picture.h"

#include <QClipboard>
#include <QTest>

namespace {
/// A square canvas of 1800 units in a window of 600 pixels.
class ElementsTest : public testing::Test
{
protected:
    // The new root takes the canvas's size, so that 'anchors.fill: parent' covers all of it, and
    // pending events run before the test touches anything.
    template <class T>
    T* Make(const QByteArray& body)
    {
        QQmlComponent component(&stage.engine);
        component.setData("import QtQuick\nimport Engine\nItem {\n" + body + "\n}", QUrl("qrc:/Engine/Test.qml"));
        root.reset(qobject_cast<QQuickItem*>(component.create()));
        EXPECT_TRUE(root) << qUtf8Printable(component.errorString());
        root->setParentItem(&stage.canvas);
        root->setSize(stage.canvas.size());
        LayOutRightToLeft(root.get());
        QCoreApplication::processEvents();
        return root->findChild<T*>("it");
    }
    template <class T>
    T* Find(const char* name)
    {
        return root->findChild<T*>(name);
    }
    // Three units make a pixel, 1800 / 600: the point (900, 750) becomes pixel (300, 250).
    static QPoint At(double x, double y) { return QPointF(x / 3, y / 3).toPoint(); }
    void Tap(double x, double y) { QTest::mouseClick(&stage.window, Qt::LeftButton, {}, At(x, y)); }
    // Takes pixels, not units. Ten moves, the last of them on the goal, make a finger that travels
    // and does not leap.
    void Drag(QPoint from, QPoint to)
    {
        QTest::mousePress(&stage.window, Qt::LeftButton, {}, from);
        for (int i = 1; i <= 10; ++i)
            QTest::mouseMove(&stage.window, from + (to - from) * i / 10);
        QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, to);
    }
    QColor Pixel(double x, double y)
    {
        QCoreApplication::processEvents();
        return stage.window.grabWindow().pixelColor(At(x, y));
    }

    FrameLoop frames;
    Stage stage{{600, 600}};
    // Declared last and so destroyed first, while the engine and the canvas in stage still exist.
    std::unique_ptr<QQuickItem> root;
};

TEST_F(ElementsTest, AButtonIsTappedWhereTheFingerLeavesIt)
{
    auto* button = Make<ButtonElement>("ButtonElement { objectName: 'behind'; anchors.fill: parent }\n"
                                       "ButtonElement { objectName: 'it'; x: 600; y: 600; width: 600; height: 300 }");
    int taps = 0, tapsBehind = 0;
    const Subscription first = button->Clicked.Subscribe([&] { ++taps; });
    const Subscription second = Find<ButtonElement>("behind")->Clicked.Subscribe([&] { ++tapsBehind; });
    Tap(900, 750);
    EXPECT_EQ(taps, 1);
    // Ends 300 units beyond the button's right edge at 1200: a press let go outside is no tap.
    Drag(At(900, 750), At(1500, 750));
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(button->IsPressed());
    button->SetInteractable(false);
    Tap(900, 750);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(tapsBehind, 0) << "a grey button is no hole";
    button->SetActive(false);
    Tap(900, 750);
    EXPECT_EQ(tapsBehind, 1);
}

TEST_F(ElementsTest, AListTakesTheFingerFromItsButtons)
{
    // The row fills the list, so the drag begins on a button; the list takes over and the button
    // must not fire.
    auto* scroller = Make<ScrollElement>("Scroller { objectName: 'it'; anchors.fill: parent\n"
                                         "PrimaryButton { objectName: 'row'; width: 1800; height: 4000 } }");
    int taps = 0;
    const Subscription tap = Find<ButtonElement>("row")->Clicked.Subscribe([&] { ++taps; });
    Drag(At(900, 1500), At(900, 300));
    EXPECT_EQ(taps, 0);
    EXPECT_GT(scroller->Position().y(), 300);
    // The furthest position is 4000 - 1800 = 2200; more is cut down to it.
    scroller->SetPosition({0, 9000});
    EXPECT_EQ(scroller->Position().y(), 2200);
}

TEST_F(ElementsTest, AGroupThatBlocksInputLetsNothingThrough)
{
    auto* group = Make<GroupElement>("ButtonElement { objectName: 'behind'; anchors.fill: parent }\n"
                                     "GroupElement { objectName: 'it'; anchors.fill: parent }");
    int taps = 0;
    const Subscription tap = Find<ButtonElement>("behind")->Clicked.Subscribe([&] { ++taps; });
    Tap(900, 900);
    EXPECT_EQ(taps, 1);
    group->SetBlocksInput(true);
    Tap(900, 900);
    EXPECT_EQ(taps, 1);
}

TEST_F(ElementsTest, ASliderGrowsToTheLeftAndKeepsItsFinger)
{
    auto* slider = Make<SliderElement>("Scroller { objectName: 'list'; anchors.fill: parent\n"
                                       "Item { width: 1800; height: 4000\n"
                                       "LevelSlider { objectName: 'it'; y: 900; width: 1800 } } }");
    std::vector<double> heard;
    const Subscription change = slider->Changed.Subscribe([&](double value) { heard.push_back(value); });
    slider->SetValueSilently(0.9);
    EXPECT_TRUE(heard.empty());
    // Zero lies at the right edge, so 450 of 1800 from the left gives 1 - 0.25 = 0.75. The finger
    // also travels 750 units upwards, and the list around the slider must not take that for
    // scrolling.
    Drag(At(1797, 950), At(450, 200));
    EXPECT_NEAR(slider->Value(), 0.75, 0.01);
    EXPECT_NEAR(heard.back(), 0.75, 0.01);
    EXPECT_EQ(Find<ScrollElement>("list")->Position().y(), 0);
}

TEST_F(ElementsTest, AToggleSpeaksOnlyOfChanges)
{
    auto* toggle = Make<ToggleElement>("Switch { objectName: 'it'; x: 600; y: 600 }");
    std::vector<bool> heard;
    const Subscription change = toggle->Changed.Subscribe([&](bool on) { heard.push_back(on); });
    // Neither call is heard: the first is silent, and the second finds the toggle already on. The
    // two taps are what remains.
    toggle->SetOnSilently(true);
    toggle->SetOn(true);
    Tap(650, 650);
    Tap(650, 650);
    EXPECT_EQ(heard, (std::vector<bool>{false, true}));
}

TEST_F(ElementsTest, AFieldKeepsItsLengthAndItsTextInStep)
{
    auto* field = Make<InputElement>("TextInputField { objectName: 'it'; width: 1200; maximumLength: 5 }");
    QStringList heard;
    int submitted = 0;
    const Subscription change = field->Changed.Subscribe([&](const QString& text) { heard << text; });
    const Subscription submit = field->Submitted.Subscribe([&] { ++submitted; });
    stage.window.requestActivate();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&stage.window));
    field->Focus();
    for (const char letter : {'a', 'b', 'c', 'd', 'e', 'f', 'g'})
        QTest::keyClick(&stage.window, letter);
    QTest::keyClick(&stage.window, Qt::Key_Return);
    EXPECT_EQ(field->Text(), "abcde");
    EXPECT_EQ(heard.size(), 5);
    EXPECT_EQ(submitted, 1);
    field->SetText("کاوه و دیگران");
    EXPECT_EQ(field->Text(), "کاوه ");
    // The cut text ends in a space, its fifth character. Backspace removes just that, so the
    // editor holds the same text, with the cursor at its end.
    QTest::keyClick(&stage.window, Qt::Key_Backspace);
    EXPECT_EQ(field->Text(), "کاوه") << "what the game wrote, the player goes on with";
}

TEST_F(ElementsTest, WhatIsPastedIntoAFieldStaysOneLineOfWholeLetters)
{
    auto* field = Make<InputElement>("TextInputField { objectName: 'it'; width: 1200; maximumLength: 9 }");
    auto* input = field->property("editor").value<QQuickItem*>();
    // The limit counts UTF-16 units. In the first text the line break becomes a space: 5 + 1 + 3 =
    // 9. In the second, eight units precede the trophies and each trophy takes two, so the ninth
    // place stays empty rather than hold half a letter.
    for (const auto& [pasted, kept] :
         {std::pair("ستاره\nجنوب", "ستاره جنو"), std::pair("کاوه‌ها 🏆🏆", "کاوه‌ها ")})
    {
        field->SetText({});
        QGuiApplication::clipboard()->setText(pasted);
        QMetaObject::invokeMethod(input, "paste");
        EXPECT_EQ(field->Text(), kept);
        EXPECT_EQ(input->property("text"), kept);
    }
}

TEST_F(ElementsTest, NamesAreNeverMarkup)
{
    const QByteArray text = "text: '<b>x</b><br>y'";
    // Reads the number at once, since the next call deletes this element.
    const auto height = [&](const char* markup) {
        return Make<TextElement>("Caption { objectName: 'it'; " + text + "; markup: " + markup + " }")
            ->implicitHeight();
    };
    // As markup the text has two lines; otherwise the tags stand there as letters, on one line.
    EXPECT_GT(height("true"), 1.5 * height("false"));
    TextElement* caption = Make<TextElement>("Caption { objectName: 'it'; markup: true }");
    caption->SetText("<color=#ff0000>x</color>\ny");
    EXPECT_EQ(caption->property("shownText"), "<font color=\"#ff0000\">x</font><br>y");
    const auto width = [&](const QByteArray& part) {
        return Make<TextElement>("Caption { objectName: 'it'; size: 50; markup: true; text: '" + part + "' }")
            ->implicitWidth();
    };
    // A percentage is relative to the caption's size of 50, a bare number replaces it: 25 gives
    // half the width, 100 twice.
    EXPECT_NEAR(width("<size=50%>88888888</size>"), width("88888888") / 2, 4);
    EXPECT_NEAR(width("<size=100><b>88888888</b></size>"), width("<b>88888888</b>") * 2, 4);
}

TEST_F(ElementsTest, APictureIsTintedFilledAndFitted)
{
    auto* image = Make<ImageElement>("ImageElement { objectName: 'it'; width: 1800; height: 900 }");
    QImage picture(90, 90, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::white);
    image->SetImage(picture);
    image->SetTint(QColor(0, 0, 255));
    EXPECT_EQ(Pixel(90, 450), QColor(Qt::blue));
    image->SetTint(Qt::white);
    // A quarter of 1800 is 450 units, so the edge lies between 400 and 500. From the right, the
    // same quarter covers 1350 to 1800.
    image->SetFillAmount(0.25);
    EXPECT_EQ(Pixel(400, 450), QColor(Qt::white));
    EXPECT_EQ(Pixel(500, 450), QColor(Qt::black));
    image->setProperty("fillFrom", int(ImageElement::FillFrom::Right));
    EXPECT_EQ(Pixel(400, 450), QColor(Qt::black));
    EXPECT_EQ(Pixel(1400, 450), QColor(Qt::white));
    image->SetFillAmount(1);
    // The square picture keeps its shape inside 1800 by 900: it is 900 wide, from 450 to 1350.
    image->setProperty("fit", int(ImageElement::Fit::Inside));
    EXPECT_EQ(Pixel(400, 450), QColor(Qt::black));
    EXPECT_EQ(Pixel(500, 450), QColor(Qt::white));
    image->SetImage({});
    EXPECT_EQ(Pixel(900, 450), QColor(Qt::black));
}

TEST_F(ElementsTest, APictureIsFoundAgainWhereItIsShownInAnotherSize)
{
    auto* image = Make<ImageElement>(R"(
        ImageElement { objectName: "small"; width: 300; height: 300 }
        ImageElement { objectName: "large"; x: 300; width: 600; height: 600 }
        Item { objectName: "place"; y: 900; width: 300; height: 300; transformOrigin: Item.TopLeft
            ImageElement { objectName: "it"; width: 300; height: 300; visible: false } })");
    QImage picture(90, 90, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::white);
    for (const char* name : {"small", "large", "it"})
        Find<ImageElement>(name)->SetImage(picture);
    EXPECT_EQ(Pixel(150, 150), QColor(Qt::white));
    image->setVisible(true);
    image->ensurePolished(); // The small one shows what it needs, but goes before it is drawn.
    delete Find<ImageElement>("small");
    // The point (450, 1350) lies outside the 300 units that the element covered so far and inside
    // the doubled 600, so it is white only if the picture is found and shown at the new size.
    Find<QQuickItem>("place")->setScale(2);
    EXPECT_EQ(Pixel(450, 1350), QColor(Qt::white));
}

TEST_F(ElementsTest, ASmallButtonIsTouchedAroundItAndTheNearerOneIsMeant)
{
    Make<ButtonElement>(R"(
        ButtonElement { objectName: "behind"; anchors.fill: parent }
        ButtonElement { objectName: "wide"; x: 300; y: 900; width: 900; height: 240 }
        ButtonElement { objectName: "it"; x: 1200; y: 960; width: 90; height: 90 }
        ButtonElement { objectName: "next"; x: 1350; y: 960; width: 90; height: 90 })");
    // The small buttons catch touches beside them: at 1300 'it' is 10 units away and 'next' 50, at
    // 1340 the other way round. At 1190 the finger is on 'wide' itself, which wins over its near
    // neighbour. 'behind' lies under every point but gets just the last two: 140 units above 'it',
    // and 20 above 'wide', which does not reach out that far.
    struct
    {
        double x, y;
        const char* meant;
    } const touches[] = {{1245, 1005, "it"},  {1245, 915, "it"},    {1300, 1005, "it"},    {1340, 1005, "next"},
                         {1470, 930, "next"}, {1190, 1005, "wide"}, {1245, 820, "behind"}, {600, 880, "behind"}};
    for (const auto& touch : touches)
    {
        QString tapped;
        std::vector<Subscription> heard;
        for (const char* name : {"behind", "wide", "it", "next"})
            heard.push_back(Find<ButtonElement>(name)->Clicked.Subscribe([&tapped, name] { tapped += name; }));
        Tap(touch.x, touch.y);
        EXPECT_EQ(tapped, touch.meant) << touch.x << ' ' << touch.y;
    }
}

TEST_F(ElementsTest, AnOrdinaryWheelTurnsARowUntilItEnds)
{
    auto* row = Make<ScrollElement>(R"(
        Scroller { objectName: "it"; sideways: true; width: 900; height: 300
            Item { width: 1500; height: 300 } })");
    const auto turn = [&](int notches) {
        QWheelEvent event(At(450, 150), At(450, 150), {}, {0, 120 * notches}, Qt::NoButton, {}, Qt::NoScrollPhase,
                          false);
        QCoreApplication::sendEvent(&stage.window, &event);
    };
    turn(-1);
    const double once = row->Position().x();
    EXPECT_GT(once, 100);
    for (int i = 0; i < 9; ++i)
        turn(-1);
    // The end is 1500 - 900 = 600. Ten notches of more than 100 would pass it; the surplus must
    // not be stored, or the turn back would not show at once.
    EXPECT_EQ(row->Position().x(), 600);
    turn(1);
    EXPECT_EQ(row->Position().x(), 600 - once);
}

TEST_F(ElementsTest, APictureKeepsItsPlaceWhateverSizeItWasDrawnFor)
{
    auto* image = Make<ImageElement>(R"(
        Item { objectName: "place"; scale: 2; x: 600; y: 600; width: 300; height: 300
            ImageElement { objectName: "it"; anchors.fill: parent } })");
    QImage picture(90, 90, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::white);
    image->SetImage(picture);
    image->ensurePolished(); // It is drawn for twice the size in which it is seen first.
    // Scaled by 2 around its middle, the place spans 450 to 1050; at 1 it spans 600 to 900, so 960
    // must now be empty.
    Find<QQuickItem>("place")->setScale(1);
    EXPECT_EQ(Pixel(750, 750), QColor(Qt::white));
    EXPECT_EQ(Pixel(960, 750), QColor(Qt::black));
    // And it grows without being drawn anew.
    Find<QQuickItem>("place")->setScale(2);
    // The fill ends at 450 + 0.99 * 600 = 1044, just right of the point checked.
    image->SetFillAmount(0.99);
    EXPECT_EQ(Pixel(1020, 750), QColor(Qt::white));
}

TEST_F(ElementsTest, NinePartsKeepTheirCorners)
{
    // A red frame, ten pixels wide, around green.
    auto* image = Make<ImageElement>("ImageElement { objectName: 'it'; width: 1800; height: 900; border: 10 }");
    QImage picture(30, 30, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::red);
    for (int y = 10; y < 20; ++y)
        for (int x = 10; x < 20; ++x)
            picture.setPixelColor(x, y, Qt::green);
    image->SetImage(picture);
    // The picture's ten border pixels are shown 60 units wide. Plain stretching would make them
    // 1800 / 3 = 600 wide and turn the point at 90 red.
    image->SetBorderWidth(60);
    EXPECT_EQ(Pixel(30, 450), QColor(Qt::red));
    EXPECT_EQ(Pixel(90, 450), QColor(Qt::green));
    EXPECT_EQ(Pixel(1700, 90), QColor(Qt::green));
    EXPECT_EQ(Pixel(1770, 870), QColor(Qt::red));
    image->setProperty("fillsCenter", false);
    EXPECT_EQ(Pixel(900, 450), QColor(Qt::black));
}

/// How wide the screens of phones are, in pixels.
class PhoneWidthTest : public testing::TestWithParam<int>
{
protected:
    // The picture is grabbed before root goes out of scope and takes its items off the canvas, so
    // each call starts without the former scene.
    QImage Draw(const QByteArray& body)
    {
        QQmlComponent component(&stage.engine);
        component.setData("import QtQuick\nimport Engine\nItem {\n" + body + "\n}", QUrl("qrc:/Engine/Test.qml"));
        const std::unique_ptr<QObject> root(component.create());
        EXPECT_TRUE(root) << qUtf8Printable(component.errorString());
        qobject_cast<QQuickItem*>(root.get())->setParentItem(&stage.canvas);
        QCoreApplication::processEvents();
        return stage.window.grabWindow();
    }

    FrameLoop frames;
    Stage stage{{GetParam(), 1200}};
};
INSTANTIATE_TEST_SUITE_P(Phones, PhoneWidthTest, testing::Values(720, 900, 1080, 1170, 1206, 1290));

TEST_P(PhoneWidthTest, APlateIsWholeWhateverItsHeight)
{
    // The radius is half the height, so the height decides where the round ends meet the straight
    // part. The middle row is scanned to six units from each end; as both tones are red, a weaker
    // pixel is a seam.
    for (int height = 28; height < 230; height += 3)
    {
        const QImage picture = Draw(QStringLiteral("PlateElement { x: 100; y: 100; width: 1600; height: %1; "
                                                   "radius: height / 2; tone: 'red'; toneDeep: 'red' }")
                                        .arg(height)
                                        .toUtf8());
        const double unit = stage.canvas.scale();
        const int y = int((100 + height / 2.0) * unit), first = int(106 * unit), last = int(1694 * unit);
        for (int x = first; x < last; ++x)
            ASSERT_GT(qRed(picture.pixel(x, y)), 250) << height << " units high, at " << x;
    }
}

TEST_P(PhoneWidthTest, AThinLineIsEquallyStrongWhereverItLies)
{
    // Twenty pieces of 90 units lie side by side, each 0.37 lower, so that they meet the pixel
    // rows at different fractions.
    const QImage picture = Draw("Repeater { model: 20\n"
                                "Flat { required property int index; x: index * 90; y: 100 + index * 0.37; "
                                "width: 90; height: 2 } }");
    for (int i = 0; i < 20; ++i)
    {
        int light = 0;
        for (int y = 0; y < picture.height(); ++y)
            light += qRed(picture.pixel(int((i * 90 + 45) * stage.canvas.scale()), y));
        // The light of a whole column is added up, so it does not matter which row is lit. At 0.4
        // pixels to a unit the line counts as lround(0.8) = 1 full row, 255, wherever it lies.
        EXPECT_EQ(light, 255 * std::lround(2 * stage.canvas.scale())) << i;
    }
}
}
