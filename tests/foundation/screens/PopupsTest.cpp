#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "tests/support/Picture.h"
#include "tests/support/RealFrames.h"
#include "tests/support/ScreenWorld.h"

#include <QTest>

void qml_register_types_Foundation();

namespace {
/// The real templates in a window.
struct PopupsTest : testing::Test
{
    PopupsTest()
    {
        qml_register_types_Foundation();
        world.registry.Add<ConfirmPopupPresenter>("Popup/Confirm");
        world.registry.Add<ToastPopupPresenter>("Popup/Toast");
        world.registry.Add<LoadingPopupPresenter>("Popup/Loading");
        world.pageLayer.setParentItem(&stage->canvas);
        world.popupLayer.setParentItem(&stage->canvas);
        world.pageLayer.setSize(stage->canvas.size());
        world.popupLayer.setSize(stage->canvas.size());
        stage->Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/engine/look/LookSheet.qml"))
            ->setParentItem(&world.pageLayer);
        toasts.SetContainer(&world.popupLayer);
        loading.SetContainer(&world.popupLayer);
    }
    template <class T>
    T* Find(const char* property)
    {
        for (QQuickItem* item : world.popupLayer.childItems())
            if (T* found = item->property(property).value<T*>())
                return found;
        return nullptr;
    }
    void Pass(double seconds)
    {
        // The picture of the screen comes from the window, in its own time.
        RunUntil([end = world.frames.RealTime() + seconds] { return FrameLoop::Current().RealTime() >= end; });
    }

    std::unique_ptr<Stage> stage = std::make_unique<Stage>();
    QmlTemplateSource templates{stage->engine};
    ScreenWorld world{&templates};
    ToastService toasts{world.factory, world.logger, world.audio, world.sounds};
    LoadingService loading{world.factory, world.logger};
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
                         EXPECT_TRUE(world.popups.HasActivePopup());
                     },
                     "می‌مانم", {})
            .WithBlur(true)
            .Build();
    const Task<> showing = world.popups.ShowAsync(model);
    Pass(1);
    stage->Save("confirm");
    auto* button = Find<ButtonElement>("yesButton");
    ASSERT_TRUE(button && button->isVisible());
    const QPoint middle = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
    ButtonElement behind(&world.pageLayer);
    behind.setSize(world.pageLayer.size());
    int fallenThrough = 0;
    const Subscription tapped = behind.Clicked.Subscribe([&] { ++fallenThrough; });
    QTest::mouseClick(&stage->window, Qt::LeftButton, {}, middle);
    QTest::mouseClick(&stage->window, Qt::LeftButton, {}, middle);
    EXPECT_EQ(yes, 1);
    EXPECT_EQ(fallenThrough, 0) << "a fast finger's second tap belongs to the dialog";
    Pass(0.6);
    EXPECT_TRUE(showing.IsDone());
    QTest::mouseClick(&stage->window, Qt::LeftButton, {}, middle);
    EXPECT_EQ(fallenThrough, 1);

    Forget(world.popups.ShowAsync(
        ConfirmPopupBuilder().SetTitle("حذف").SetMessage("برگشتی ندارد.").AsInfo("باشه", {}).WithDangerOk().Build()));
    Pass(0.6);
    EXPECT_TRUE(Find<ButtonElement>("okButton")->isVisible());
    EXPECT_FALSE(Find<ButtonElement>("yesButton")->isVisible());
    stage->Save("confirm-danger");
    world.popups.TryCloseActive();
    Pass(0.5);
    Forget(world.popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).Build()));
    Pass(0.1);
    for (QQuickItem* item : world.popupLayer.childItems())
        EXPECT_FALSE(item->property("danger").toBool()) << "the danger look never leaks into the next dialog";
}

TEST_F(PopupsTest, ANewToastTakesThePlaceOfTheOldAndItsTime)
{
    const char* texts[] = {"پیشنهادهای فروشگاه تازه شد", "ترکیب ذخیره شد", "ظرفیت تیم رو به پایان است",
                           "اینترنت دستگاه قطع است. لطفاً اتصال خود را بررسی کنید و دوباره تلاش کنید."};
    for (int type = 0; type < 4; ++type)
    {
        toasts.Show(texts[type], ToastType(type));
        world.frames.Advance(0.4);
        stage->Save(QString("toast-%1").arg(type));
    }
    EXPECT_EQ(world.factory.LivingCount(), 1);
    world.frames.Advance(1.5);
    toasts.Show("کوتاه", ToastType::Info, 5);
    world.frames.Advance(4.9);
    auto* text = Find<TextElement>("messageText");
    EXPECT_TRUE(text->isVisible());
    EXPECT_EQ(text->Text(), "کوتاه");
    world.frames.Advance(0.5);
    EXPECT_FALSE(text->isVisible());
}

TEST_F(PopupsTest, TheLoadingOverlayStaysUntilTheLastHoldAndTakesEveryKey)
{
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
    world.frames.SetTimeScale(0);
    world.frames.Advance(0.2);
    auto* ball = Find<QQuickItem>("spinner");
    EXPECT_NEAR(ball->rotation(), 72, 10) << "it turns while the game stands still";
    QTest::keyClick(&stage->window, Qt::Key_Escape);
    EXPECT_EQ(keys.count, 0);
    stage->Save("loading");
    first.Dispose();
    first.Dispose();
    world.frames.Advance(0.3);
    EXPECT_TRUE(loading.IsShown());
    second.Dispose();
    world.frames.Advance(0.05);
    LoadingHandle third = hold();
    world.frames.Advance(0.3);
    EXPECT_TRUE(loading.IsShown());
    EXPECT_EQ(world.logger.Count("Pending hide canceled by a new ShowAsync."), 1);
    third.Dispose();
    world.frames.Advance(0.15);
    EXPECT_FALSE(loading.IsShown());
    QTest::keyClick(&stage->window, Qt::Key_Escape);
    EXPECT_EQ(keys.count, 1);
}
