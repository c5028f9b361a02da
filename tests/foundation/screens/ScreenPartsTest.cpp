/*
 * Builds small QML scenes from text and checks the parts that screens are put together from: a
 * closing button, a pulsing light, a picture that blurs, and a button whose handler fails. Make
 * compiles the text and puts the result on the stage's canvas. The tests then reach the inner
 * items by object name or child order, so the order in the QML text matters.
 */
#include "foundation/screens/ScreenParts.h"
#include "foundation/blur/BlurredBackdrop.h"
#include "tests/support/LogCapture.h"
#include "tests/support/ScreenStage.h"

namespace {
struct ScreenPartsTest : testing::Test, ScreenStage
{
    // The root element of the body must be a T, or the cast gives null. A failed expectation then
    // prints what the QML compiler had to say.
    template <class T>
    T* Make(const QByteArray& body)
    {
        QQmlComponent component(&stage.engine);
        component.setData("import QtQuick\nimport Engine\nimport Foundation\n" + body, {});
        T* made = qobject_cast<T*>(component.create());
        EXPECT_TRUE(made) << qUtf8Printable(component.errorString());
        // The two parents do different work: the first owns the object and deletes it, the second
        // places it in the scene, without which it would be neither drawn nor tapped.
        made->setParent(&stage.canvas);
        made->setParentItem(&stage.canvas);
        return made;
    }
};
}

TEST_F(ScreenPartsTest, AButtonThatClosesClosesTheNearestScreen)
{
    // The button lies inside both views, and the tab is the nearer one going outwards. Only that
    // one may close.
    auto* page = Make<ViewBase>(R"(ViewBase { width: 900; height: 900
        ViewBase { objectName: "tab"; anchors.fill: parent
            ButtonElement { objectName: "close"; width: 200; height: 200; Item { ClosePresenterOnClick {} } } } })");
    PresenterBase pagePresenter, tabPresenter;
    auto* tabView = page->findChild<ViewBase*>("tab");
    pagePresenter.Attach(page, false);
    tabPresenter.Attach(tabView, false);
    pagePresenter.Show();
    tabPresenter.Show();
    Tap(page->findChild<ButtonElement*>("close"));
    EXPECT_FALSE(tabPresenter.IsOpen());
    EXPECT_TRUE(pagePresenter.IsOpen());
}

TEST_F(ScreenPartsTest, APulseBeginsAnewAndRestsWhileItIsOff)
{
    auto* pulse = Make<CanvasGroupPulse>("CanvasGroupPulse { target: light; Item { id: light } }");
    const auto* light = pulse->childItems().first();
    EXPECT_NEAR(light->opacity(), 0.2, 1e-6);
    // Just before the end of a cycle the light is almost full. A tenth of a second later it is
    // dark again, so it jumps back instead of swinging down.
    world.frames.Advance(0.79);
    EXPECT_GT(light->opacity(), 0.95);
    world.frames.Advance(0.1);
    EXPECT_LT(light->opacity(), 0.4) << "every cycle starts from the dark";
    pulse->SetActive(false);
    const double rest = light->opacity();
    world.frames.Advance(0.3);
    EXPECT_EQ(light->opacity(), rest);
}

TEST_F(ScreenPartsTest, APagesOwnPictureBlursAndClears)
{
    auto* blur = Make<BackgroundBlur>(R"(BackgroundBlur { source: sharp; soft: over
        ImageElement { id: sharp; width: 400; height: 400 } ImageElement { id: over; width: 400; height: 400 } })");
    auto* sharp = qobject_cast<ImageElement*>(blur->childItems().at(0));
    auto* soft = qobject_cast<ImageElement*>(blur->childItems().at(1));
    QImage picture(256, 256, QImage::Format_RGB32);
    picture.fill(Qt::red);
    sharp->SetImage(picture);
    blur->SetLod(0);
    EXPECT_EQ(soft->opacity(), 0);
    blur->PlayIn();
    world.frames.Advance(0.4);
    EXPECT_EQ(soft->opacity(), 1);
    // Both sides shrink to a sixteenth: 256 / 16 = 16. The soft picture is stretched over the
    // sharp one.
    EXPECT_EQ(soft->Image().size(), QSize(16, 16));
    blur->PlayOut();
    world.frames.Advance(0.1);
    // Set while the clearing is still running. It has to stop that motion, or half a second later
    // the opacity would be 0 and not 0.5.
    blur->SetLod(1.5);
    world.frames.Advance(0.5);
    EXPECT_EQ(soft->opacity(), 0.5);
}

TEST_F(ScreenPartsTest, AnErrorInAnAnswerToATapDoesNotEndTheGame)
{
    LogCapture log;
    ButtonElement button;
    const Subscription broken = button.Clicked.Subscribe([] { throw std::runtime_error("no club"); });
    // The exception must be caught inside the click and logged. If it came out here, it would end
    // the test.
    button.Click();
    EXPECT_EQ(log.lines.filter("no club").size(), 1);
}
