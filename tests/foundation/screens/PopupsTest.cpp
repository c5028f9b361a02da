/*
 * Runs real dialogs, toasts and the loading overlay in a window over an open page, and touches
 * them with taps and keys. Pass lets time go by and has the window drawn, while
 * world.frames.Advance moves the time alone, which matters wherever a picture of the page is
 * needed. Buttons and items placed in the page layer count what gets past a popup. Views are
 * reused between showings, so several tests open the same kind of dialog again to see that nothing
 * of the former one remains.
 */
#include "tests/support/ScreenStage.h"

namespace {
struct PopupsTest : testing::Test, ScreenStage
{
    PopupsTest() { ShowSomePage(); }
};
}

TEST_F(PopupsTest, AConfirmDialogRunsItsActionOnceBeforeItCloses)
{
    int yes = 0;
    auto model =
        ConfirmPopupBuilder()
            .SetTitle("خروج از بازی")
            .SetMessage(
                "می‌خواهی <b>تُلوار</b> را ببندی؟ ترکیب تیمت ذخیره شده است.")
            .AsYesNo("خروج",
                     [&] {
                         ++yes;
                         // Proves the order: the dialog is still active while its action runs.
                         EXPECT_TRUE(world.popups.HasActivePopup());
                     },
                     "می‌مانم", {})
            .WithBlur(true)
            .Build();
    const Task<> showing = world.popups.ShowAsync(model);
    Pass(1);
    Save("confirm");
    ButtonElement* button = Find<ConfirmPopupView>()->yesButton;
    ASSERT_TRUE(button && button->isVisible());
    ButtonElement behind(&world.pageLayer);
    // Covers the whole page behind the dialog, so every tap that the dialog lets through is
    // counted.
    behind.setSize(world.pageLayer.size());
    int fallenThrough = 0;
    const Subscription tapped = behind.Clicked.Subscribe([&] { ++fallenThrough; });
    Tap(button);
    // Arrives while the dialog is already closing. It must neither run the action again nor reach
    // the page.
    Tap(button);
    EXPECT_EQ(yes, 1);
    EXPECT_EQ(fallenThrough, 0) << "a fast finger's second tap belongs to the dialog";
    Pass(0.6);
    EXPECT_TRUE(showing.IsDone());
    // The dialog has gone, so a tap on the same spot now belongs to the page.
    Tap(button);
    EXPECT_EQ(fallenThrough, 1);

    Forget(world.popups.ShowAsync(
        ConfirmPopupBuilder().SetTitle("حذف").SetMessage("برگشتی ندارد.").AsInfo("باشه", {}).WithDangerOk().Build()));
    Pass(0.6);
    EXPECT_TRUE(Find<ConfirmPopupView>()->okButton->isVisible());
    // The dialog before this one had yes and no. An info dialog must hide them again and show only
    // its single button.
    EXPECT_FALSE(Find<ConfirmPopupView>()->yesButton->isVisible());
    Save("confirm-danger");
    world.popups.TryCloseActive();
    Pass(0.5);
    // The same dialog without the danger option, right after one that had it.
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).Build()));
    Pass(0.1);
    for (QQuickItem* item : world.popupLayer.childItems())
        EXPECT_FALSE(item->property("danger").toBool()) << "the danger look never leaks into the next dialog";
}

TEST_F(PopupsTest, AFastFingerOpensAScreenOnce)
{
    ButtonElement button(&world.pageLayer);
    button.setSize({400, 400});
    int opened = 0;
    const Subscription tapped = button.Clicked.Subscribe([&] {
        ++opened;
        Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).WithBlur(true).Build()));
    });
    // Taps 21 times over a third of a second, a frame apart, then gives the popup half a second to
    // settle.
    const auto tapsWhileItComes = [&] {
        Tap(&button);
        for (int frame = 0; frame < 20; ++frame)
        {
            Tap(&button);
            Pass(1.0 / 60);
        }
        Pass(0.5);
    };
    tapsWhileItComes();
    EXPECT_EQ(opened, 1);
    // Closing the popup must also release the button, or the second round would open nothing.
    Find<ConfirmPopupView>()->Presenter()->Hide();
    Pass(0.6);
    tapsWhileItComes();
    EXPECT_EQ(opened, 2) << "afterwards it can be tapped again";
}

TEST_F(PopupsTest, APageUnderAFinishedBlurIsNoLongerDrawn)
{
    const auto ask = [this] {
        Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).WithBlur(true).Build()));
        Pass(1);
    };
    ask();
    // A finished blur hides everything behind it, so the page is made fully transparent to save
    // the drawing.
    EXPECT_EQ(world.pageLayer.opacity(), 0);
    ask();
    world.popups.TryCloseActive();
    Pass(0.1);
    EXPECT_EQ(world.pageLayer.opacity(), 0) << "the lower one still covers it";
    Pass(0.5);
    Find<ConfirmPopupView>()->Presenter()->Hide();
    // Checked without a frame in between: the page must be back at once, because the blur starts
    // to fade and would otherwise uncover an empty layer.
    EXPECT_EQ(world.pageLayer.opacity(), 1) << "before the blur goes";
}

TEST_F(PopupsTest, AWindowThatDrawsLateIsBlurredAllTheSame)
{
    Pass(0.1);
    // Tells "no answer yet" from "answered with an empty picture", which a plain QImage could not.
    std::optional<QImage> picture;
    Forget([](Task<QImage> capture, std::optional<QImage>* taken) -> Task<> {
        *taken = co_await capture;
    }(world.blur.CaptureAsync(&world.pageLayer, {}), &picture));
    // However much time goes by, the capture must wait for a drawn frame instead of giving up.
    world.frames.Advance(1.5); // The machine is busy: nothing is drawn.
    EXPECT_FALSE(picture);
    Pass(0.2);
    ASSERT_TRUE(picture);
    EXPECT_FALSE(picture->isNull());
}

TEST_F(PopupsTest, ADialogWithoutABackdropStillKeepsTapsAndLettersFromThePage)
{
    stage.window.requestActivate();
    // Qt gives active focus to an item only in an active window, so the focus checks below need
    // this.
    ASSERT_TRUE(QTest::qWaitForWindowActive(&stage.window));
    ButtonElement beside(&world.pageLayer);
    beside.setSize({200, 200});
    int fallenThrough = 0;
    const Subscription tapped = beside.Clicked.Subscribe([&] { ++fallenThrough; });
    QQuickItem field(&world.pageLayer);
    field.forceActiveFocus();
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).WithoutBackdrop().Build()));
    Pass(0.6);
    Tap(&beside);
    EXPECT_EQ(fallenThrough, 0);
    // Taking the focus away is what keeps typed letters from the page.
    EXPECT_FALSE(field.hasActiveFocus());
    world.popups.TryCloseActive();
    Pass(0.6);
    EXPECT_TRUE(field.hasActiveFocus()) << "the player goes on where he was";
    Tap(&beside);
    EXPECT_EQ(fallenThrough, 1);
}

TEST_F(PopupsTest, ANewToastTakesThePlaceOfTheOldAndItsTime)
{
    const char* texts[] = {"پیشنهادهای فروشگاه تازه شد", "ترکیب ذخیره شد", "ظرفیت تیم رو به پایان است",
                           "اینترنت دستگاه قطع است. لطفاً اتصال خود را بررسی کنید و دوباره تلاش کنید."};
    for (int type = 0; type < 4; ++type)
    {
        toasts.Show(texts[type], ToastType(type));
        world.frames.Advance(0.4);
        Save(QString("toast-%1").arg(type));
    }
    // Four toasts of different types have used one and the same popup.
    EXPECT_EQ(world.factory.LivingCount(), 1);
    // The fourth toast has now been up for 1.9 s. Its remaining time must not cut short the toast
    // that follows.
    world.frames.Advance(1.5);
    toasts.Show("کوتاه", ToastType::Info, 5);
    // Just before the five seconds are over, counted from the new toast. Half a second later it
    // must be gone.
    world.frames.Advance(4.9);
    const TextElement* text = Find<ToastPopupView>()->messageText;
    EXPECT_TRUE(text->isVisible());
    EXPECT_EQ(text->Text(), "کوتاه");
    world.frames.Advance(0.5);
    EXPECT_FALSE(text->isVisible());
}

TEST_F(PopupsTest, TheLoadingOverlayStaysUntilTheLastHoldAndTakesEveryKey)
{
    // Takes one hold on the overlay. The handle is filled before the lambda returns, provided that
    // ShowAsync finishes at once.
    const auto hold = [this] {
        LoadingHandle handle;
        Forget([](LoadingService* loading, LoadingHandle* handle) -> Task<> {
            *handle = co_await loading->ShowAsync();
        }(&loading, &handle));
        return handle;
    };
    LoadingHandle first = hold(), second = hold();
    struct KeyCounter : QQuickItem
    {
        int count = 0;
        void keyPressEvent(QKeyEvent*) override { ++count; }
    } keys;
    keys.setParentItem(&world.pageLayer);
    keys.forceActiveFocus();
    // Stops game time, so a spinner that followed it would stand still.
    world.frames.SetTimeScale(0);
    world.frames.Advance(0.2);
    const double turned = Find<LoadingPopupView>()->property("spinner").value<QQuickItem*>()->rotation();
    // A full turn per second makes 0.2 * 360 = 72 degrees.
    EXPECT_NEAR(turned, 72, 10) << "it turns while the game stands still";
    QTest::keyClick(&stage.window, Qt::Key_Escape);
    EXPECT_EQ(keys.count, 0);
    QTest::qWait(450); // It shows itself only to those who have to wait.
    Save("loading");
    first.Dispose();
    // Disposing a handle twice gives back one hold only. Otherwise the second hold would be lost
    // and the overlay would go too early.
    first.Dispose();
    world.frames.Advance(0.3);
    EXPECT_TRUE(loading.IsShown());
    second.Dispose();
    world.frames.Advance(0.05);
    // Falls into the short delay between the last release and the hiding, and has to call the
    // hiding off.
    LoadingHandle third = hold();
    world.frames.Advance(0.3);
    EXPECT_TRUE(loading.IsShown());
    EXPECT_EQ(world.logger.Count("Pending hide canceled by a new ShowAsync."), 1);
    third.Dispose();
    world.frames.Advance(0.15);
    EXPECT_FALSE(loading.IsShown());
    QTest::keyClick(&stage.window, Qt::Key_Escape);
    // With the overlay gone, the same key reaches the page again, so the focus has been given
    // back.
    EXPECT_EQ(keys.count, 1);
}
